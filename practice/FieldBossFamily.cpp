// The bosses of the field: who lives, for everybody; the stars that their scores light; loot that is diced for.
#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/bossScore.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jieri_boss.h"
#include "gameconfig/zuanShiBoss.h"
#include "practice/Dice.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Scores.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/bossfb.h"
#include "proto/role.h"

namespace {

constexpr int kScore = 4, kScroll = 25100403, kMonthCardMap = 650001, kThemeBoss = 87000101;
constexpr int kSoonest = 60, kLatest = 180;  // seconds until a boss is back: both states are seen in one sitting
enum State { Waits = 1, Alive };

m_dabao_fb_info_toc report(World& world) {
    m_dabao_fb_info_toc all;
    const auto add = [&](int typeId) {
        const auto* kind = gameconfig::monsterVO[typeId];
        Map* map = kind && kind->findMapName != kMonthCardMap ? world.map(kind->findMapName) : nullptr;
        if (!map) return;
        const auto beast = std::find_if(map->beasts.begin(), map->beasts.end(), [&](auto& b) { return b.row == kind; });
        if (beast == map->beasts.end()) return;
        const bool waits = beast->isDead();
        all.boss_info.push_back({.typeid_ = typeId,
                                 .state = waits ? Waits : Alive,
                                 .time = waits ? unixTime() + int64_t(beast->backAt - now()) : 0});
    };
    for (const auto& row : gameconfig::bossInfo.rows()) add(row.bossId);
    for (const auto& row : gameconfig::zuanShiBoss.rows()) add(row.bossId);
    for (const auto& row : gameconfig::jieri_boss.rows()) add(row.boss_id);
    add(kThemeBoss);
    return all;
}

/// Everybody hears at once that one fell or came back.
void tellChanges(World& world) {
    static std::vector<int> before;
    if (std::none_of(world.players.begin(), world.players.end(), [](auto& p) { return p->session && p->hasCome; }))
        return;
    const m_dabao_fb_info_toc all = report(world);
    std::vector<int> states;
    for (const auto& boss : all.boss_info) states.push_back(boss.state);
    if (std::exchange(before, states) != states) world.tell(all);
}

/// Who wanders about there strikes the boss, too, before his eyes.
void lendAHand(World& world, Player& p) {
    constexpr int kNear = 10;
    for (Beast& b : p.map->beasts) {
        if (!b.strikers.contains(p.id) || !gameconfig::bossInfo[b.row->typeid_]) continue;
        for (Player* other : std::vector(p.map->players))
            if (!other->session && !other->work && distance(other->tile, b.tile) <= kNear && b.hp > b.maxHp / 4 &&
                !b.strikers.contains(other->id))
                Teams::help(world, p, *other, b);
    }
}

/// Who is there to be played with has what three of the personal bosses ask, and the score for two stars.
const Kept<int> greeted{"boss gifts"};
void greet(World& world, Player& p) {
    constexpr int kPass = 20000702;
    if (!isGrown(world, p) || std::exchange(greeted(p), 1)) return;
    world.give(p, kPass, 2, true);
    world.gain(p, Money::BoundSilver, 600000);
    gainScore(p, kScore, 2600);
}

// --- scores ---

const Kept<int> stars{"boss stars"};
const Kept<int> exchanged{"boss trophies"};  // what they had on them, for scores

void addStars(Player& p, p_role_fight& fight) {
    for (const auto& row : gameconfig::bossScore.rows()) {
        if (row.level > stars(p)) continue;
        int32_t& least = p.category == 1 ? fight.min_attack : fight.min_magic;
        int32_t& most = p.category == 1 ? fight.max_attack : fight.max_magic;
        least += row.attack, most += row.attack;
        fight.defence += row.defence;
        fight.magic_defence += row.mofang;
        fight.combat_power += row.power;
    }
}

/// Why the next star stays dark, or nothing.
std::string lightStar(World& world, Player& p) {
    const auto* next = gameconfig::bossScore[stars(p) + 1];
    if (!next) return "BOSS积分已是最高等级";
    if (scores(p)[kScore] < next->needScore) return "BOSS积分不足";
    if (p.account->role.attr.grade < next->needGrade) return "转生等级不足，请先提升转生等级~";
    if (world.pay(p, Money::BoundSilver, next->cost_silver)) return "金币不足";
    gainScore(p, kScore, -next->needScore);
    ++stars(p);
    return {};
}

}  // namespace

FAMILY(fieldBoss) {
    world.strength.push_back(addStars);
    world.onEnter.push_back([&world](Player& p) { greet(world, p); });
    requests.on<m_dabao_fb_info_tos>([&world](Player& p, const m_dabao_fb_info_tos&) { p.send(report(world)); });
    Event::everySecond().push_back(tellChanges);
    world.onBlow.push_back([&world](Player& p, bool given) {
        if (given && !p.map->isCopy) lendAHand(world, p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* boss = gameconfig::bossInfo[typeId];
        if (!p.map || p.map->isCopy || !boss) return;
        std::set<int64_t> strikers;
        for (Beast& beast : p.map->beasts)
            if (beast.row->typeid_ == typeId && beast.isDead()) {
                beast.backAt = std::min(beast.backAt, now() + world.random(kSoonest, kLatest));
                strikers.merge(beast.strikers);
                beast.strikers.clear();
            }
        std::vector<int> loot{kScroll};
        for (size_t i = 0; i < boss->rewardsId.size() && i < 2; ++i) loot.push_back(boss->rewardsId[i]);
        if (!Dice::begin(world, p, loot, strikers)) world.drop(*p.map, p.tile, kScroll, 1, false, p.id);
    });

    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        constexpr int kOfScores = 251;
        if (item.kind != kOfScores) return false;
        gainScore(p, item.reserveField, int64_t(item.magic) * count);
        if (item.reserveField == kScore) exchanged(p) += count, p.send(m_boss_score_exchange_toc{});
        return true;
    });

    requests.on<m_boss_score_info_tos>([](Player& p, const m_boss_score_info_tos&) {
        p.send(m_boss_score_info_toc{.level = stars(p), .exchange_num = exchanged(p)});
    });
    requests.on<m_boss_score_level_up_tos>([&world](Player& p, const m_boss_score_level_up_tos&) {
        if (const std::string why = lightStar(world, p); !why.empty())
            return p.send(m_boss_score_level_up_toc{.err_code = 1, .reason = why});
        p.send(m_boss_score_level_up_toc{.level = stars(p)});
        world.showStrength(p);
    });
    requests.on<m_team_boss_info_tos>(
        [](Player& p, const m_team_boss_info_tos&) { p.send(m_team_boss_info_toc{.type = 5}); });
}
COMMAND(bossscore) { gainScore(p, kScore, words.number(0, 10000)); }  // scores of beaten bosses
