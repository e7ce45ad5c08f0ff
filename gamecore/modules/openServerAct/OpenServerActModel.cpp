/*
 * Decides which activities of a new server run today and turns their table rows into goals with
 * texts, targets and rewards. Nearly everything goes through getRows, which picks a group's rows
 * by the day since the server opened; an activity without rows today has no tab. Requests and
 * claims go out from here, and the answers come back through the module's listeners. Advancement
 * is a group whose actual type changes with the day, so it is looked up anew wherever a type is
 * needed.
 */
#include "gamecore/modules/openServerAct/OpenServerActModel.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"
#include "proto/openact.h"

using Row = openServerActivityRow;

OpenServerActModel& OpenServerActModel::getInstance() { return singleton<OpenServerActModel>(); }

void OpenServerActModel::ask(int type) { ProtoManager::send(m_open_server_act_info_tos{.type = type}); }
// Type and row id travel in one number; whoever reads it back divides by kOpenServerKind or takes
// the remainder.
void OpenServerActModel::claim(int type, int id) {
    ProtoManager::send(m_open_server_act_reward_tos{.id = type * kOpenServerKind + id});
}
std::vector<int> OpenServerActModel::asksAtLogin() const {
    return mayBeOn() ? std::vector<int>{Recharge} : std::vector<int>();
}

// Counts the days until the first of today's activities ends, today included. On day 3, end days
// of 5 and 3 give 3 and 1, so 1 is taken. getRows drops rows that have ended, so days is at least
// 1 and a left of 0 can mean that none was seen yet.
int64_t OpenServerActModel::getEnd() const {
    int left = 0;
    const int today = GameUtil::getFewDaysAfterOpenSever();
    for (const int type : getTypes()) {
        const int days = getRows(type).front()->endDay - today + 1;
        left = left ? std::min(left, days) : days;
    }
    return GameUtil::daysConvertToEndSec(left);
}

// A merge state that is not known yet counts as not merged, so questions can already be sent.
// isOpeningWeek is stricter and needs the state: on day 7 without it, this is true and that is
// false.
bool OpenServerActModel::mayBeOn() {
    constexpr int kDays = 7;
    return !GameGlobal().isMerge.value_or(false) && GameUtil::getFewDaysAfterOpenSever() <= kDays;
}
bool OpenServerActModel::isOpeningWeek() { return GameGlobal().isMerge.has_value() && mayBeOn(); }

std::vector<const Row*> OpenServerActModel::getRows(int type) {
    if (!isOpeningWeek()) return {};
    const auto& all = openServerSchedule().openServerAct;
    const auto group = all.find(openServerGroup(type));
    // A copy, since the rows of other days are erased from it and the schedule must keep them.
    auto rows = group == all.end() ? std::vector<const Row*>() : group->second;
    const int today = GameUtil::getFewDaysAfterOpenSever();
    // Both ends count: a row from day 2 to day 3 is there on days 2 and 3.
    std::erase_if(rows, [today](const Row* row) { return today < row->startDay || today > row->endDay; });
    if (type == RebirthRace) std::ranges::stable_sort(rows, {}, &Row::serial);
    return rows;
}

bool OpenServerActModel::isAdvancement(int type) { return openServerGroup(type) == Advancement; }
// The type of the group's first row today, or 0 when it has none.
int OpenServerActModel::getAdvancement() {
    const auto rows = getRows(Advancement);
    return rows.empty() ? 0 : rows.front()->type;
}

std::vector<int> OpenServerActModel::getTypes() {
    constexpr int kInOrder[] = {Recharge, Rebate,     Advancement, RebirthRace, Bounties,  Castle,
                                Login,    RandomBoss, Privileges,  Investments, IngotBoss, IngotRebate};
    std::vector<int> types;
    // The constant for Advancement names the group, so it is replaced by the type that runs today.
    for (const int type : kInOrder)
        if (!getRows(type).empty()) types.push_back(type == Advancement ? getAdvancement() : type);
    return types;
}

static std::string textOf(const Row& row) {
    const auto light = [](int32_t number) { return HtmlUtil::font(std::to_string(number), ui::color::yellow, 22); };
    const auto& goal = row.condition;
    switch (row.type) {
        case OpenServerActModel::Recharge: {
            const std::string_view texts[] = {row.showdesc1, row.showdesc2, row.showdesc3};
            // Categories count from 1 and the texts from 0; a category out of range, such as 0,
            // gets the nearest text.
            return std::string(texts[std::clamp(myRole().attr.category, 1, 3) - 1]);
        }
        case OpenServerActModel::RebirthRace:
            // The condition holds rebirths, then level: 2 and 0 read as 2转, 0 and 80 as 80级. With
            // fewer than two numbers the row's name must do.
            if (goal.size() < 2) return std::string(row.name);
            return "人物达到" + (goal[0] ? light(goal[0]) + "转" : light(goal[1]) + "级");
        case OpenServerActModel::Bounties:
            return goal.empty() ? std::string(row.name)
                                : "击杀" + HtmlUtil::font(std::to_string(goal[0]), "#70b6ff", 22) + "级BOSS";
        default:
            return std::string(row.desc1.empty() ? row.name : row.desc1);
    }
}

// Rewards of the hero's class come first, then those for everyone. The states are not set here;
// they come from the server's record.
std::vector<Goal> OpenServerActModel::getGoals(int type) {
    std::vector<Goal> goals;
    for (const Row* row : getRows(type)) {
        const std::vector<Reward>* ofClass[] = {&row->categoryReward1, &row->categoryReward2, &row->categoryReward3};
        std::vector<Reward> rewards = *ofClass[std::clamp(myRole().attr.category, 1, 3) - 1];
        rewards.insert(rewards.end(), row->reward.begin(), row->reward.end());
        Goal goal{.id = row->id, .text = textOf(*row), .rewards = rewards, .prize = std::string(row->libao)};
        if (type == Recharge && !row->condition.empty()) goal.target = row->condition[0];
        // A bounty's first number is the boss level in the text and the second is how many to
        // beat: 60 and 5 mean five bosses of level 60.
        if (type == Bounties && row->condition.size() > 1) goal.target = row->condition[1];
        if (type == Privileges) goal.picture = "#openServerAct/privilege" + std::to_string(row->id) + ".png";
        if (type == Investments) goal.picture = "#openServerAct/invest" + std::to_string(row->id) + ".png";
        goals.push_back(std::move(goal));
    }
    return goals;
}

// An advancement of another day has no tab today, and its mark would point to nothing that can be
// opened.
void OpenServerActModel::fetched(std::vector<int> types) {
    std::erase_if(types, [](int type) { return isAdvancement(type) && type != getAdvancement(); });
    setReady(types);
}
// Outside the opening week no mark stays. Within it, the listed types lose theirs, except the one
// that is today's advancement; isReady spares a change where there was no mark.
void OpenServerActModel::forgetFormerDays() {
    if (!isOpeningWeek()) return setReady(std::vector<int>());
    for (const int type : {2, 3, 4, 18, 19, 20, 21, 27})
        if (type != getAdvancement() && isReady(type)) setReady(type, false);
}
