// The hall of fame: one boss after another, each as strong as its table says. Who is the fastest has his name there.
#include "gameconfig/blood.h"
#include "gameconfig/hallOfFameVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Announce.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "proto/blood.h"
#include "proto/fame.h"

using namespace gameconfig;

namespace {

constexpr int kADay = 10;
const std::string kName = "fame";

const Kept<int> climbed{"fame"};  // the highest place that he has cleared
struct Today {
    int used = 0;
    std::vector<int> won;  // stages
};
const KeptToday<Today> today_{"fameToday"};
const Kept<int> bloodline{"blood"};
// Filled by finish at a first clear and emptied by pay, so a reward goes out once, whether he asks
// for it or leaves the map first.
std::map<int64_t, int> unpaid;  // the stage that he won first, by player

struct Record {
    int64_t role = 0;
    std::string name;
    int seconds = 0;
};
const Kept<std::map<int, Record>> records{"fameRecords"};  // by stage

/// Others were here before: a little slower than a hero who is ready for the stage.
Record& recordOf(World& world, const hallOfFameVORow& stage) {
    // Places up to the twelfth get an invented record the first time somebody looks: place 7 has
    // name 7 % 4 = 3, the last of the four, and 52 - 7 % 5 = 50 seconds. Its role is the place
    // itself.
    constexpr int kTried = 12, kSlowest = 52;
    auto& known = records(world);
    // What is stored goes first, so a time that a player has set isn't replaced by an invented
    // one. The reference leads into the map, which is how finish can write through it.
    if (const auto it = known.find(stage.id); it != known.end()) return it->second;
    constexpr const char* kNames[] = {"剑舞红尘", "听雨轩主", "一笑倾城", "逍遥散人"};
    const int place = stage.arrayOrder;
    // Beyond them the record stays empty, and finish takes a role of 0 as beaten by whoever wins.
    if (place > kTried) return known[stage.id];
    return known[stage.id] = {place, kNames[place % int(std::size(kNames))], kSlowest - place % 5};
}

int left(Player& p) { return std::max(0, kADay - today_(p).used); }
// With 4 places cleared he may try 1 to 5. Only wins are listed, so a stage he lost stays open to
// him as long as he has tries left today.
bool mayFight(Player& p, const hallOfFameVORow& stage) {
    const auto& won = today_(p).won;
    return stage.arrayOrder <= climbed(p) + 1 && left(p) > 0 &&
           std::find(won.begin(), won.end(), stage.id) == won.end();
}

void tellStage(World& world, Player& p, int id) {
    const int highest = int(hallOfFameVO.rows().size());
    // An id of 0 asks for the next stage. This second table is read by place, not by id, and
    // whoever has cleared them all is shown the last one.
    const auto* stage = id ? hallOfFameVO[id] : hallOfFameVO2[std::min(climbed(p) + 1, highest)];
    if (!stage) return;
    const Record& record = recordOf(world, *stage);
    const Account* hero = world.accounts.ofRole(record.role);  // whatever he is called now
    // Used only where no account has the record's role: if a player in the world bears the
    // record's name, his id is sent with it.
    const auto holder =
        std::find_if(world.players.begin(), world.players.end(), [&](auto& one) { return one->name == record.name; });
    p.send(m_halloffame_fb_info_toc{.mission_id = stage->id,
                                    .remain_times = left(p),
                                    .status = stage->arrayOrder <= climbed(p),
                                    .has_challenge = mayFight(p, *stage),
                                    .fame_role_id = hero || holder == world.players.end() ? record.role : (*holder)->id,
                                    .fame_role_name = hero ? hero->role.base.role_name : record.name,
                                    .fame_use_time = record.seconds});
}

void finish(World& world, Player& p, const hallOfFameVORow& stage, bool won, int seconds) {
    enum { Cleared = 1, ClearedAgain, Lost };
    // Asked before climbed rises below; later on each win would look like a repeated one, with
    // neither reward nor announcement.
    const bool isFirst = stage.arrayOrder > climbed(p);
    p.send(m_halloffame_fb_status_toc{.status = !won      ? Lost
                                                : isFirst ? Cleared
                                                          : ClearedAgain,
                                      .mission_id = stage.id,
                                      .time = seconds});
    if (!won) return;
    today_(p).won.push_back(stage.id);
    if (isFirst) {
        climbed(p) = stage.arrayOrder, unpaid[p.id] = stage.id;
        announce(world, p, stage.showoff, {std::string(stage.name)});
    }
    Record& record = recordOf(world, stage);
    if (!record.role || seconds < record.seconds) record = {p.id, p.name, seconds};
}

/// Whoever is ready for the hall beats its first boss; from the second on each has all his strength.
int64_t strengthOf(const Player& p, const hallOfFameVORow& stage) {
    // With an attack of 500 the first boss gets at most 500 * 40 = 20000 life, or less if his
    // table says less. An attack below 1 counts as 1, since 0 would mean the table's full
    // strength.
    constexpr int kBlows = 40;
    const auto* boss = monsterVO[stage.mid[p.category]];
    return stage.arrayOrder > 1 || !boss ? 0 : std::min<int64_t>(boss->hp, int64_t(std::max(p.attack, 1)) * kBlows);
}

// The three functions run after this has returned, and two of them hold a reference to the stage:
// callers must pass a row of the table, as enter does, never a copy of their own.
Instance::Plan planOf(World& world, const hallOfFameVORow& stage, const Player& p) {
    const auto* rules = mapServerVO[stage.mapid];
    Instance::Plan plan{.name = kName,
                        .map = stage.mapid,
                        .seconds = rules ? rules->countdown : 300,
                        .waves = {{{stage.mid[p.category], {stage.tx, stage.ty}, strengthOf(p, stage)}}},
                        .stay = 40,
                        .endsWithDeath = true};
    plan.onArrive = [&world, &stage](Instance& here, Player& hero) {
        hero.send(m_halloffame_fb_enter_toc{.mission_id = stage.id});
        tellStage(world, hero, 0);
        Dungeons::tellEnd(hero, here.secondsLeft());
    };
    plan.onEnd = [&world, &stage](Instance& i, Player& hero, bool won) {
        finish(world, hero, stage, won, i.secondsUsed());
    };
    // Takes back the try that enter counted, without falling below zero. The empty list means that
    // no goods come back, as none were paid.
    plan.refund = [](Account& hero) {
        today_(hero).used = std::max(0, today_(hero).used - 1);
        return std::vector<Reward>();
    };
    return plan;
}

std::string enter(World& world, Player& p, int id) {
    const auto* stage = hallOfFameVO[id];
    if (!stage) return "该关卡尚未开放";
    if (p.level < stage->level) return "等级不足，需要达到" + std::to_string(stage->level) + "级";
    if (left(p) <= 0) return "今日挑战次数已用完";
    if (stage->arrayOrder > climbed(p) + 1) return "请先通过前面的关卡";
    // Tries and order were checked above, so only a win of today can be the reason here.
    if (!mayFight(p, *stage)) return "今日已挑战过该关卡";
    const Instance::Plan plan = planOf(world, *stage, p);
    Instance* fought = Instance::of(world, p);
    // Whoever stands alive in a finished hall goes on to the next boss in the same instance;
    // anybody else needs a new one.
    if (fought && fought->plan().name == kName && fought->isOver() && !p.isDead()) fought->goOn(plan);
    else if (!Instance::open(world, {&p}, plan)) return "现在不能进入副本";
    // Counted last, so that no refusal costs him a try.
    ++today_(p).used;
    return {};
}

void pay(World& world, Player& p) {
    const auto it = unpaid.find(p.id);
    if (it == unpaid.end()) return;
    const auto& stage = *hallOfFameVO[it->second];
    // The stage was read before, since the iterator dies here, and the entry goes before the
    // gifts, so a second request finds nothing.
    unpaid.erase(it);
    for (const auto& [item, count] : {std::pair{stage.reward1, stage.num1}, std::pair{stage.reward2, stage.num2},
                                      std::pair{stage.reward3, stage.num3}})
        if (item) world.give(p, item, count, true);
}

}  // namespace

FAMILY(fame) {
    requests.on<m_halloffame_fb_info_tos>(
        [&world](Player& p, const m_halloffame_fb_info_tos& m) { tellStage(world, p, m.mission_id); });
    requests.on<m_halloffame_fb_enter_tos>([&world](Player& p, const m_halloffame_fb_enter_tos& m) {
        const std::string why = enter(world, p, m.mission_id);
        if (!why.empty()) p.send(m_halloffame_fb_enter_toc{.err_code = 1, .reason = why, .mission_id = m.mission_id});
    });
    requests.on<m_halloffame_fb_quit_tos>([&world](Player& p, const m_halloffame_fb_quit_tos&) {
        if (Instance* i = Instance::of(world, p)) i->leave(p);
    });
    requests.on<m_halloffame_fb_reward_tos>([&world](Player& p, const m_halloffame_fb_reward_tos&) { pay(world, p); });
    requests.on<m_halloffame_fb_check_tos>([](Player& p, const m_halloffame_fb_check_tos& m) {
        const auto* stage = hallOfFameVO[m.mission_id];
        if (!stage) return p.send(m_halloffame_fb_check_toc{.err_code = 1, .reason = "该关卡尚未开放"});
        constexpr int kForging = 13;  // what helps; the first boss is as strong as whoever is ready for him
        p.send(m_halloffame_fb_check_toc{
            .condition = {{kForging, stage->arrayOrder == 1 || p.attack >= stage->force[p.category]}}});
    });
    world.onLeaveMap.push_back([&world](Player& p, Map&) { pay(world, p); });  // it goes with him all the same
    requests.on<m_blood2_info_tos>(
        [](Player& p, const m_blood2_info_tos&) { p.send(m_blood2_info_toc{.level = bloodline(p)}); });
    requests.on<m_blood2_up_tos>([&world](Player& p, const m_blood2_up_tos&) {
        const auto* now = blood[bloodline(p)];
        // The cost stands in the row of the level he has, but without a row for the next one
        // nothing is taken.
        if (!blood[bloodline(p) + 1]) return p.send(m_blood2_up_toc{.err_code = 1, .reason = "血脉已达最高等级"});
        if (!world.takeItems(p, now->need_item[0].id, now->need_item[0].count))
            return p.send(m_blood2_up_toc{.err_code = 1, .reason = "精血不足，可在名人堂中获得"});
        ++bloodline(p);
        p.send(m_blood2_up_toc{});
        world.showStrength(p);
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        // Needs a row for his level. Upgrading and the command both check for one before they
        // write it.
        const auto& row = *blood[bloodline(p)];
        f.max_hp += p.category == 1 ? row.hp1 : p.category == 2 ? row.hp2 : row.hp3;
        f.combat_power += row.fight_power;
    });
}
COMMAND(blood) {  // its level
    if (!gameconfig::blood[int(words.number(0))]) return words.refuse("没有这一级");
    bloodline(p) = int(words.number(0));
    p.send(m_blood2_info_toc{.level = bloodline(p)});
}
COMMAND(fame) {  // as if he had cleared that many places of the hall: fame 5
    climbed(p) = int(words.number(0));
    today_(p) = {};
    tellStage(world, p, 0);
}
