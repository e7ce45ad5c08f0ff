// The guardian of a guild: its leaders win him over, its members' coins make him stronger, each day costs him some of it.
#include <algorithm>

#include "gameconfig/family_defensor_attr.h"
#include "gameconfig/family_defensor_kv.h"
#include "gameconfig/monsterVO.h"
#include "practice/Dungeons.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Refusals.h"
#include "proto/defensor.h"

namespace {

constexpr int kAltar = 59003;
// day is the last day whose cost has been taken, 0 for a guild that has just got its entry.
struct Guardian {
    int64_t value = 0, day = 0;
    bool isActive = false;
};
const Kept<std::map<int64_t, Guardian>> guardians{"guardians"};  // by guild

// Takes the highest level whose need_value is reached, whatever the order of the rows. Row 0
// answers when no other fits, so it must exist.
const family_defensor_attrRow& levelOf(int64_t value) {
    const family_defensor_attrRow* best = gameconfig::family_defensor_attr[0];
    for (const auto& row : gameconfig::family_defensor_attr.rows())
        if (row.need_value <= value && row.level > best->level) best = &row;
    return *best;
}
// The daily cost is taken late, when somebody asks: the loop makes up for each day since the last
// visit, at the rate of the level he has sunk to by then. 100 with a cost of 40 a day goes to 60,
// 20 and 0 in three days. Go through here before reading value, or it may be days old.
Guardian& guardianOf(World& world, const Guild& guild) {
    Guardian& g = guardians(world)[guild.id];
    if (!g.day) g.day = today();
    for (; g.day < today() && g.value > 0; ++g.day)
        g.value = std::max<int64_t>(0, g.value - levelOf(g.value).day_consumes_value);
    // The loop stops early at 0, so the day is set here too; otherwise the next donation would pay
    // for days long past.
    g.day = today();
    return g;
}
m_family_defensor_info_toc describe(World& world, const Guild& guild) {
    const Guardian& g = guardianOf(world, guild);
    return {.level = levelOf(g.value).level, .is_active = g.isActive, .current_value = g.value};
}
// Strength is shown again to those present because the guardian's row is part of it, through the
// strength hook below.
void tell(World& world, const Guild& guild) {
    Guilds::tell(world, guild, describe(world, guild));
    for (Player* p : Guilds::present(world, guild))
        if (p->account) world.showStrength(*p);
}

std::string challenge(World& world, Player& p) {
    const auto& rules = *gameconfig::family_defensor_kv[1];
    constexpr int kBlows = 40;
    const Guild* guild = Guilds::of(world, p);
    if (!guild || guild->level < rules.family_level_limit) return "行会等级不足";
    if (Guilds::titleOf(world, p) > Guilds::ViceLeader) return "只有会长、副会长才可以进行激活操作!";
    if (guardianOf(world, *guild).isActive) return "守护神已激活";
    const auto* boss = gameconfig::monsterVO[rules.boss_id];
    // The boss has at most forty times the player's attack as health: attack 100 brings 10000 hp
    // down to 4000. A boss without a row counts as 1000.
    const int64_t strength = std::min<int64_t>(boss ? boss->hp : 1000, int64_t(std::max(p.attack, 1)) * kBlows);
    Instance::Plan plan{.name = "guardian",
                        .map = kAltar,
                        .seconds = 300,
                        .waves = {{{rules.boss_id, {rules.boss_pos_x, rules.boss_pos_y}, strength}}},
                        .stay = 6,
                        .endsWithDeath = true};
    plan.onArrive = [](Instance& here, Player& hero) { Dungeons::tellEnd(hero, here.secondsLeft()); };
    // Keeps the guild's id, not its pointer, and looks it up again, as the guild may be gone when
    // the fight ends. The flag is set before tell(), which sends it on.
    plan.onEnd = [&world, id = guild->id](Instance&, Player& hero, bool won) {
        Guild* his = Guilds::find(world, id);
        if (won && his) guardianOf(world, *his).isActive = true, tell(world, *his);
        hero.send(m_family_defensor_quit_toc{.is_active = won});
    };
    return Instance::open(world, {&p}, plan) ? "" : "现在不能进入副本";
}

}  // namespace

FAMILY(guardian) {
    world.onDay.push_back([&world](Player& p) {  // he may protect them less than yesterday
        const Guild* guild = Guilds::of(world, p);
        if (!guild || !guardians(world)[guild->id].isActive) return;
        // The first member handled on a new day makes describe() take the cost; the others find it
        // already taken.
        p.send(describe(world, *guild));
        world.showStrength(p);
    });
    requests.on<m_family_defensor_info_tos>([&world](Player& p, const m_family_defensor_info_tos&) {
        if (const Guild* guild = Guilds::of(world, p)) p.send(describe(world, *guild));
    });
    requests.on<m_family_defensor_active_tos>([&world](Player& p, const m_family_defensor_active_tos&) {
        const std::string why = challenge(world, p);
        p.send(m_family_defensor_active_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why});
    });
    requests.on<m_family_defensor_quit_tos>([&world](Player& p, const m_family_defensor_quit_tos&) {
        Instance* here = Instance::of(world, p);
        if (!here || here->plan().map != kAltar) return;
        const bool wasOver = here->isOver();
        here->leave(p);
        if (!wasOver) p.whenThere([&p] { p.send(m_family_defensor_quit_toc{}); });
    });
    requests.on<m_family_defensor_donate_tos>([&world](Player& p, const m_family_defensor_donate_tos& m) {
        constexpr int64_t kMost = 1'000'000;
        const auto refuse = [&](int code, const char* why) {
            p.send(m_family_defensor_donate_toc{.err_code = code, .reason = why});
        };
        const Guild* guild = Guilds::of(world, p);
        if (!guild || !guardianOf(world, *guild).isActive) return refuse(Refusal::Failed, "守护神尚未激活");
        // Without the lower bound a negative number would lower the guardian's value instead of
        // raising it.
        if (m.value < 1 || m.value > kMost) return refuse(Refusal::Failed, "请输入要捐赠的金币数额");
        const int64_t price = m.value * gameconfig::family_defensor_kv[1]->donate_unit;
        // Bound silver must cover the whole price, or plain silver is asked for all of it. The
        // value grows only after one of them has paid.
        if (world.pay(p, Money::BoundSilver, price))
            if (const int missing = world.pay(p, Money::Silver, price)) return refuse(missing, "");
        guardianOf(world, *guild).value += m.value;
        p.send(m_family_defensor_donate_toc{.value = m.value});
        tell(world, *guild);
    });
    world.strength.push_back([&world](Player& p, p_role_fight& f) {
        const Guild* guild = Guilds::of(world, p);
        // contains() comes before guardianOf(), so that reckoning strength makes no entries for
        // guilds without a guardian.
        if (!guild || !guardians(world).contains(guild->id) || !guardianOf(world, *guild).isActive) return;
        const auto& row = levelOf(guardianOf(world, *guild).value);
        // Category 3 takes the third number, daoshi, which goes into max_magic just as magic does
        // for category 2.
        const int attacks[] = {row.attack, row.magic, row.daoshi};
        (p.category == 1 ? f.max_attack : f.max_magic) += attacks[std::clamp(p.category, 1, 3) - 1];
        f.amplify += row.amplify, f.immune += row.immune;
        f.combat_power += row.power;
    });
}
