/*
 * Keeps the missed runs by weekday, 1 to 7, and works out counts, prices, rewards and the day to
 * show from them. Server answers replace or shrink days_ and then fire changed, on which the views
 * read their lists anew. They get copies from getCurData, so a list on screen stays as it was
 * until its view asks again.
 */
#include "gamecore/modules/findBack/FindBackModel.h"

#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/retrieve.h"
#include "gameconfig/sendNpcExp.h"
#include "gameconfig/starMission.h"
#include "gameconfig/tdFb.h"
#include "gameconfig/teamBoss.h"
#include "gamecore/modules/escort/EscortModel.h"

// Dereferences the config row unchecked. initData keeps only types that have one; an Entry made
// elsewhere must bring a known type too.
const retrieveRow& FindBackModel::Entry::row() const { return *gameconfig::retrieve[type]; }
int64_t FindBackModel::Entry::price(Choice choice) const {
    return choice == Coins ? row().silver : choice == Once ? row().gold : row().gold2;
}

void FindBackModel::initData(const std::vector<p_retrieve_day>& days) {
    days_.clear();
    for (const auto& day : days)
        for (const auto& missed : day.list)
            if (missed.remain_times > 0 && gameconfig::retrieve[missed.type])
                days_[day.week].push_back({day.week, missed.type, missed.id, missed.remain_times});
    // Stable, so entries with the same numberid stay in the order the server sent.
    for (auto& [week, list] : days_)
        std::ranges::stable_sort(list, {}, [](const Entry& entry) { return entry.row().numberid; });
    changed();
}
void FindBackModel::updateData(const m_retrieve_reward_toc& done) {
    // With 3 runs left, getting back 2 leaves 1, and getting back 3 removes the entry. A day
    // emptied this way stays in the map as an empty list, which counts as 0.
    std::erase_if(days_[done.week], [&](Entry& entry) {
        if (entry.type != done.type || entry.id != done.id) return false;
        return (entry.remain_times -= done.num) <= 0;
    });
    changed();
}
void FindBackModel::clearDay(int week) {
    days_.erase(week);
    changed();
}
void FindBackModel::belongTo(int64_t role) {
    if (std::exchange(whose_, role) != role) initData({});
}

std::vector<FindBackModel::Entry> FindBackModel::getCurData(int week) const {
    const auto it = days_.find(week);
    return it == days_.end() ? std::vector<Entry>() : it->second;
}
int FindBackModel::countOf(int week) const {
    int count = 0;
    for (const Entry& entry : getCurData(week)) count += entry.remain_times;
    return count;
}
int FindBackModel::countAll() const {
    int count = 0;
    for (int week = 1; week <= 7; ++week) count += countOf(week);
    return count;
}

int FindBackModel::dayToShow(int chosen, int today) const {
    if (chosen && countOf(chosen)) return chosen;
    // Steps back through the week and wraps at Monday: today 3 with back 1 gives 8 % 7 + 1 = 2,
    // today 1 gives 6 % 7 + 1 = 7. Today itself is not tried, only returned when the other six are
    // empty.
    for (int back = 1; back < 7; ++back)
        if (const int week = (today - back + 6) % 7 + 1; countOf(week)) return week;
    return today;
}

GoodsList FindBackModel::getItemsByCfgtype(const retrieveRow& row) {
    enum Source { Escort = 1, Errand, Altar, Dungeon, TeamBoss };
    constexpr int64_t kAltar = 20000000;
    std::vector<Reward> rewards;
    // Leaves out gains without an id or amount, so the result can hold fewer than two things.
    const auto add = [&](int id, int64_t count) {
        if (id && count) rewards.push_back({id, count, true});
    };
    if (row.cfgType == Escort) {
        const auto& pay = EscortModel::getPay();
        add(kExperience, pay.m5exp), add(pay.reward, pay.num);
    } else if (row.cfgType == Errand) {
        const auto& best = gameconfig::starMission.rows().back();
        // Each of these branches needs both the type and a config row. A row whose map or boss is
        // not found falls through to an empty list.
        add(kExperience, best.exp), add(best.reward, best.num);
    } else if (const auto* altar = gameconfig::tdFb[row.mapId]; altar && row.cfgType == Altar) {
        add(kExperience, kAltar), add(altar->reward_item, altar->reward_num);
    } else if (const auto* dungeon = gameconfig::everyDayFBVO[row.mapId]; dungeon && row.cfgType == Dungeon) {
        add(kExperience, dungeon->award_exp), add(dungeon->award_item, dungeon->award_itemNum);
    } else if (const auto* boss = gameconfig::teamBoss[row.teamBossFbId]; boss && row.cfgType == TeamBoss) {
        add(kExperience, boss->exp);
        if (!boss->item.empty()) add(boss->item.front().id, boss->item.front().count);
    }
    return rewards;
}
