// What a member does for his guild each day, and what his contribution makes of him: missions, the reward of a
// position, skills, tokens.
#include <algorithm>

#include "gameconfig/equipToken.h"
#include "gameconfig/familySkill2.h"
#include "gameconfig/family_mission.h"
#include "gameconfig/family_mission_job.h"
#include "gameconfig/itemVO.h"
#include "gamecore/modules/family/LandBoss.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Refusals.h"
#include "proto/familylife.h"
#include "proto/role.h"

namespace {

using Skills = std::map<int, int>;                              // by type
const Kept<Skills> skills{"guild skills"};                      // they stay with him
const KeptToday<std::set<int>> fetched{"guild missions"};       // missions
const KeptToday<std::map<int, int>> salary{"guild positions"};  // how often, by row

// --- missions ---
enum Kind {
    // These numbers are matched against the type of a family_mission row, so the order must stay.
    // 16 and 17 have no name here and fall to the default of deedsFor(), with no deeds.
    Login = 1,
    Boss,
    LandBoss,
    Event,
    Recycle,
    RecycleReborn,
    Give,
    Strengthen,
    Sublime,
    Recharge,
    ShareSoul,
    ReceiveSoul,
    TrainSoul,
    Cultivate,
    Hunt,
    Demons = 18
};
/// What counts for a mission, as the world calls it; nothing: there is no way to do it yet.
std::vector<std::string> deedsFor(const family_missionRow& row) {
    // The strings are keys of the world's daily counts and must match, letter by letter, what is
    // counted elsewhere; the "slain" ones are written by the onKill hook below.
    std::vector<std::string> deeds;
    switch (row.type) {
        case Login:
            return {"login"};
        case Boss:
            for (const int target : row.taskTarget) deeds.push_back("slain " + std::to_string(target));
            return deeds;
        case LandBoss:
            return {"slain " + std::to_string(landBossOf(row))};
        // The first target divided by 1000 chooses: 821005 gives 821, a guild boss, and what is
        // neither 850 nor 821 counts as a world boss. Such a row needs at least one target.
        case Event:
            // by their map: the invasions, then the bosses of guilds and of the world
            if (row.taskTarget[0] / 1000 == 850) return {"event 54", "event 55", "event 56"};
            return {row.taskTarget[0] / 1000 == 821 ? "guild boss" : "world boss"};
        case Recycle:
            for (const int level : row.taskTarget) deeds.push_back("recycled level " + std::to_string(level));
            return deeds;
        case RecycleReborn:
            for (const int grade : row.taskTarget) deeds.push_back("recycled grade " + std::to_string(grade));
            return deeds;
        case Give:
            return {"guild gift"};
        case Strengthen:
            return {"strengthen"};
        case Sublime:
            return {"sublime"};
        case Recharge:
            return {"recharge"};
        case ShareSoul:
            return {"soul shared"};
        case ReceiveSoul:
            return {"soul received"};
        case TrainSoul:
            return {"soul trained"};
        case Cultivate:
            return {"cultivate"};
        case Hunt:
            return {"hunt"};
        case Demons:
            return {"zhumo"};
        default:
            return {};
    }
}

// Adds up today's counts of all deeds of the row, so two kills of one target and one of another
// make 3 together. Fetched is asked before ready: status 2 is fetched, 1 ready to fetch, 0 still
// open.
p_family_mission stateOf(World& world, Player& p, const family_missionRow& row) {
    int64_t done = 0;
    for (const std::string& deed : deedsFor(row)) done += world.counted(p, deed, today());
    // whose gear stands as high as his level allows has done what he could
    const int forging = row.type == Strengthen ? 1 : row.type == Sublime ? 2 : 0;
    if (forging && !canForgeFurther(p, forging)) done = row.num;
    const int now = int(std::min<int64_t>(done, row.num));
    return {.id = row.index,
            .status = fetched(p).contains(row.index) ? 2
                      : now >= row.num               ? 1
                                                     : 0,
            .progress = {{.curr_num = now, .target_num = row.num}}};
}
// Counts up to the coming midnight, so the number steps at midnight and not at the hour of
// opening. A server opened at midnight has day 1 until the next one.
int serverDay(World& world) { return int((nextMidnight() - world.openedTime()) / 86400); }

// Sends nothing to a player without a guild. Missions that have no deeds or aren't open on this
// server day are left out.
void tellMissions(World& world, Player& p) {
    if (!Guilds::of(world, p)) return;
    m_family_mission_info_toc reply;
    for (const auto& row : gameconfig::family_mission.rows())
        if (!deedsFor(row).empty() && row.open_day.holds(serverDay(world), world.isMerged()))
            reply.list.push_back(stateOf(world, p, row));
    p.send(reply);
}
// The state is worked out again here, so an unknown id, an unfinished mission and one already
// fetched get the same refusal. Inserting the id turns the state to 2, which stops a second reward
// that day.
void fetch(World& world, Player& p, int id) {
    const auto* row = gameconfig::family_mission[id];
    if (!row || !Guilds::of(world, p) || stateOf(world, p, *row).status != 1)
        return p.send(m_family_mission_fetch_toc{.err_code = Refusal::NothingToFetch});
    fetched(p).insert(id);
    Guilds::contribute(world, p, row->reward);
    p.send(m_family_mission_fetch_toc{});
    tellMissions(world, p);
}

// --- the reward of a position ---
void tellSalary(World& world, Player& p) {
    m_family_job_reward_info_toc reply;
    const int title = Guilds::titleOf(world, p);
    for (const auto& row : gameconfig::family_mission_job.rows()) {
        const int left = row.num - salary(p)[row.index];
        // Status 0 marks a position he doesn't hold, 1 something left, 2 all fetched. With num 2
        // and one fetched, 1 is left.
        reply.list.push_back({.id = row.index, .status = title != row.type ? 0 : left > 0 ? 1 : 2, .remain_num = left});
    }
    p.send(reply);
}
// The count goes by row: after a change of position the new row has its own count, and going back
// the same day finds the old one as it was.
void fetchSalary(World& world, Player& p, int id) {
    const auto* row = gameconfig::family_mission_job[id];
    if (!row || Guilds::titleOf(world, p) != row->type || salary(p)[id] >= row->num)
        return p.send(m_family_job_reward_fetch_toc{.err_code = Refusal::NothingToFetch});
    ++salary(p)[id];
    Guilds::contribute(world, p, row->reward);
    p.send(m_family_job_reward_fetch_toc{});
    tellSalary(world, p);
}

// --- skills ---
void tellSkills(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    m_family_skill_list_toc reply;
    for (const int type : gameconfig::familyNewSkill2.keys())
        reply.role_list.push_back(
            {.id = type,
             .level = skills(p)[type],
             .active = guild && gameconfig::familyNewSkill2[type][0]->familylevel <= guild->level});
    p.send(reply);
}
// Rows stand by level: row 0 holds the guild level needed, row next the grade and the price, so a
// skill at 0 is bought with rows[1]. The size is checked before any row is read, which also stops
// him at the highest level.
void learn(World& world, Player& p, int type) {
    const auto refuse = [&](int why) { p.send(m_family_skill_upgrade_toc{.err_code = why, .id = type}); };
    constexpr int kNoContribution = 11;
    const Guild* guild = Guilds::of(world, p);
    const auto& rows = gameconfig::familyNewSkill2[type];
    const size_t next = size_t(skills(p)[type]) + 1;
    if (!guild || next >= rows.size() || rows[0]->familylevel > guild->level ||
        rows[next]->needGrade > p.account->role.attr.grade)
        return refuse(Refusal::Failed);
    if (p.account->role.attr.family_contribute < rows[next]->payvalua) return refuse(kNoContribution);
    // A negative contribution is the payment. The level goes up before showStrength(), since
    // addSkills() reads it.
    Guilds::contribute(world, p, -rows[next]->payvalua);
    ++skills(p)[type];
    p.send(m_family_skill_upgrade_toc{.succ = true, .id = type});
    world.showStrength(p);
}
void addSkills(Player& p, p_role_fight& f) {
    // Asks for no guild, so the skills work without one. Entries at level 0, which merely listing
    // the skills creates, take row 0.
    for (const auto& [type, level] : skills(p)) {
        const auto& rows = gameconfig::familyNewSkill2[type];
        if (size_t(level) >= rows.size()) continue;
        const familySkill2Row& s = *rows[size_t(level)];
        // Only the larger of magic and daoshu counts: 30 and 50 add 50.
        f.max_attack += s.attack, f.max_magic += std::max(s.magic, s.daoshu);
        f.max_hp += p.category == 3 ? s.hp3 : p.category == 2 ? s.hp2 : s.hp;
        f.defence += s.defence, f.magic_defence += s.magic_defence;
        f.amplify += s.amplify, f.immune += s.immune;
        f.combat_power += s.combatPower;
    }
}

// --- tokens ---
void forgeToken(World& world, Player& p, int type) {
    const auto refuse = [&](int why) { p.send(m_equip_token_level_up_toc{.err_code = why, .type = type}); };
    auto& goods = p.account->goods;
    auto worn = std::ranges::find(goods, type, &p_goods::loadposition);
    const auto* item = worn == goods.end() ? nullptr : gameconfig::itemVO[worn->typeid_];
    const auto* next = gameconfig::equipToken(p.category, type, item ? item->level + 1 : 0);
    if (!next) return refuse(Refusal::Failed);
    if (next->item_count && !world.takeItems(p, next->itemId, next->item_count)) return refuse(Refusal::NoSuchItem);
    worn = std::ranges::find(goods, type, &p_goods::loadposition);  // the bag has moved
    // The first token is appended as a bound item; loadposition, set below, lets the next search
    // find it. Later steps change that same entry and keep its id.
    if (worn == goods.end()) worn = goods.insert(worn, {.id = world.newId(), .num = 1, .bind = true});
    worn->typeid_ = next->id, worn->loadposition = worn->type = type;
    worn->name = gameconfig::itemVO[next->id]->name;
    p.send(m_equip_token_level_up_toc{.type = type});
    p.send(m_equip_update_toc{.equips = {*worn}});
    world.showStrength(p);
}

}  // namespace

FAMILY(guildDuties) {
    world.strength.push_back(addSkills);
    // Missions and salary both go by the day, so at a new one the lists he holds are out of date.
    world.onDay.push_back([&world](Player& p) { tellMissions(world, p), tellSalary(world, p); });
    world.onEnter.push_back([&world](Player& p) { tellMissions(world, p); });
    // Returns at the first match, so a kill named by several missions counts once; they all read
    // the same key.
    world.onKill.push_back([&world](Player& p, int typeId) {
        for (const auto& row : gameconfig::family_mission.rows())
            if (p.account && (std::ranges::count(row.taskTarget, typeId) || landBossOf(row) == typeId))
                return world.count(p, "slain " + std::to_string(typeId));
    });
    // The list goes out only for deeds that some mission counts. Joining is handled apart because
    // tellMissions() sends nothing to a player without a guild.
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what == "join guild") return tellMissions(world, p);
        for (const auto& row : gameconfig::family_mission.rows())
            if (std::ranges::count(deedsFor(row), what)) return tellMissions(world, p);
    });
    requests.on<m_family_mission_info_tos>(
        [&world](Player& p, const m_family_mission_info_tos&) { tellMissions(world, p); });
    requests.on<m_family_mission_fetch_tos>(
        [&world](Player& p, const m_family_mission_fetch_tos& m) { fetch(world, p, m.id); });
    requests.on<m_family_job_reward_info_tos>(
        [&world](Player& p, const m_family_job_reward_info_tos&) { tellSalary(world, p); });
    requests.on<m_family_job_reward_fetch_tos>(
        [&world](Player& p, const m_family_job_reward_fetch_tos& m) { fetchSalary(world, p, m.id); });
    requests.on<m_family_skill_list_tos>([&world](Player& p, const m_family_skill_list_tos&) { tellSkills(world, p); });
    requests.on<m_family_skill_upgrade_tos>(
        [&world](Player& p, const m_family_skill_upgrade_tos& m) { learn(world, p, m.id); });
    requests.on<m_equip_token_level_up_tos>(
        [&world](Player& p, const m_equip_token_level_up_tos& m) { forgeToken(world, p, m.type); });
}
