// Making medicine. Its skills are kept beside the others.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/skillIdToScoreId.h"
#include "gameconfig/zhiyao_jineng.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/role.h"
#include "proto/system.h"

// One point returns each minute, so empty energy takes 12000 seconds to fill. From monthCard 3 on,
// a making costs nine tenths.
static constexpr int kMostEnergy = 200, kSecondsForOne = 60, kLearned = 300,  // experience from one making
    kSavingCard = 3;

/// One skill is still to be learned. From this level on he has practised enough, and was paid for it.
static constexpr int kLesson = 11105, kTaught = 30, kPractised = 1200, kPay = 200000;

// Finds a skill or creates it; null only for an id without a row for level 1. Creating one may
// move the whole list, so an earlier pointer or reference must not be used afterwards.
static p_role_skill* find(Player& p, int id) {
    if (!gameconfig::zhiyao_jineng(id, 1)) return nullptr;
    auto& skills = p.account->skills;
    const auto it = std::find_if(skills.begin(), skills.end(), [&](auto& s) { return s.skill_id == id; });
    if (it != skills.end()) return &*it;
    // The lesson starts unlearned, unlike the others, which start at level 1. Whoever first gets
    // it at level 30 or above has the practice at once, which makes onRise pass him by.
    if (id == kLesson)
        return &skills.emplace_back(p_role_skill{.skill_id = id, .skill_exp = p.level >= kTaught ? kPractised : 0});
    return &skills.emplace_back(p_role_skill{.skill_id = id, .cur_level = 1});
}

// Stores what was spent, not what is left, so a fresh record means full energy.
struct Energy {
    int spent = 0;
    int64_t since = 0;  // the last point came back, or the first was spent
    // Credits the minutes gone by and returns what is left. With 5 spent and 130 seconds gone, 2
    // come back, 3 stay spent, and since moves on by 120, so the odd 10 seconds still count. Call
    // it before changing spent: at full energy it sets since to the present, where the next wait
    // must begin.
    int now() {
        const int64_t back = spent > 0 ? (unixTime() - since) / kSecondsForOne : 0;
        spent = int(std::max<int64_t>(0, spent - back));
        since = spent > 0 ? since + back * kSecondsForOne : unixTime();
        return kMostEnergy - spent;
    }
    m_zhiyao_huoli_toc tell() {
        // This comes first because now() moves since, from which the wait is reckoned: 10 seconds
        // into a minute leaves 50.
        const int left = now();
        return {.huoli = left,
                .max_huoli = kMostEnergy,
                .recovery_huoli = 1,
                .next_update_time = left < kMostEnergy ? since + kSecondsForOne - unixTime() : 0};
    }
};

static const Kept<Energy> energies{"medicine energy"};

FAMILY(drug) {
    const auto refuse = [](Player& p, const char* why) { p.send(m_common_error_toc{.error_str = why}); };
    // False passes the item on as not ours; true says it has been dealt with.
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        constexpr int kPotion = 21000401;
        if (item.typeid_ != kPotion) return false;
        Energy& energy = energies(p);
        energy.now();
        // More than was spent is lost, since energy cannot rise above its maximum.
        energy.spent = std::max(0, energy.spent - item.reserveField * count);
        p.send(energy.tell());
        return true;
    });
    // Sends the change, not the total; the totals go out on entering. A negative amount is allowed
    // and serves to pay for a level.
    const auto gainExp = [](Player& p, p_role_skill& skill, int exp) {
        skill.skill_exp += exp;
        if (const auto* score = gameconfig::skillIdToScoreId[skill.skill_id])
            p.send(m_role_score_change_toc{.type = score->scoreId, .score = exp});
    };
    world.onUse.push_back([=](Player& p, const itemVORow& item, int count) {
        constexpr int kNotes = 2000421, kTeaches = 5000;  // of every medicine
        if (item.typeid_ != kNotes) return false;
        // Each listed id must have a row for level 1, since the result of find is used unchecked.
        // Two notes give 10000 to each skill.
        for (const int id : gameconfig::zhiyao_ids) gainExp(p, *find(p, id), kTeaches * count);
        return true;
    });
    world.onRise.push_back([=, &world](Player& p) {
        p_role_skill& skill = *find(p, kLesson);
        // Any level or practice ends it here. The practice given below is itself such a mark, so
        // the silver comes once.
        if (p.level < kTaught || skill.cur_level || skill.skill_exp) return;
        gainExp(p, skill, kPractised);
        world.gain(p, Money::Silver, kPay);
    });
    world.onEnter.push_back([](Player& p) {
        m_zhiyao_skills_toc levels;
        m_role_score_list_toc scores;
        for (const int id : gameconfig::zhiyao_ids) {
            // Used up within this round, because the next find may move the list.
            const p_role_skill& skill = *find(p, id);
            levels.skills.push_back({.key = id, .val = skill.cur_level});
            if (const auto* score = gameconfig::skillIdToScoreId[id])
                scores.score_list.push_back({.key = score->scoreId, .val = skill.skill_exp});
        }
        p.send(levels);
        p.send(scores);
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            if (!p->session || !p->isThere) continue;
            Energy& energy = energies(*p);
            const int before = energy.spent;
            energy.now();
            // Told only when a point has come back, not every second.
            if (energy.spent != before) p->send(energy.tell());
        }
    });
    requests.on<m_zhiyao_huoli_tos>([](Player& p, const m_zhiyao_huoli_tos&) { p.send(energies(p).tell()); });
    requests.on<m_zhiyao_make_tos>([=, &world](Player& p, const m_zhiyao_make_tos& m) {
        p_role_skill* skill = find(p, m.skill_id);
        // At the present level the row may be missing or name no item; either way he is told to
        // learn first.
        const auto* row = skill ? gameconfig::zhiyao_jineng(m.skill_id, skill->cur_level) : nullptr;
        Energy& energy = energies(p);
        // Whole numbers round down in his favour: 15 becomes 13.
        const int cost = !row ? 0 : p.account->monthCard >= kSavingCard ? row->huoli * 9 / 10 : row->huoli;
        if (!row || !row->item) return refuse(p, "请先学习该技能");
        if (energy.now() < cost) return refuse(p, "活力不足");
        // The item comes before the energy is charged, so a full bag costs nothing.
        if (!world.gainItem(p, row->item, 1)) return refuse(p, "背包已满");
        energy.spent += cost;
        gainExp(p, *skill, kLearned);
        p.send(m_zhiyao_make_toc{});
        p.send(energy.tell());
    });
    requests.on<m_zhiyao_up_skill_tos>([=, &world](Player& p, const m_zhiyao_up_skill_tos& m) {
        p_role_skill* skill = find(p, m.skill_id);
        const auto* row = skill ? gameconfig::zhiyao_jineng(m.skill_id, skill->cur_level) : nullptr;
        if (!row || !gameconfig::zhiyao_jineng(m.skill_id, skill->cur_level + 1))
            return refuse(p, "该技能无法继续升级");
        // Practice must exceed maxExp; reaching it exactly is not enough. What lies above it is
        // kept: 1300 against 1000 leaves 300.
        if (skill->skill_exp <= row->maxExp) return refuse(p, "熟练度不足，无法升级该技能");
        if (world.pay(p, Money::BoundSilver, row->cost_silver)) return refuse(p, "金币不足");
        ++skill->cur_level;
        // The row still belongs to the level just left, so its own price is deducted.
        gainExp(p, *skill, -row->maxExp);
        p.send(m_zhiyao_up_skill_toc{.skill_id = m.skill_id, .skill_lv = skill->cur_level});
    });
}
