/*
 * Puts the window of the opening week on screen with made-up data, so that its pages can be looked
 * at without a server. `showPage` sets the clock, the opening date and the hero, builds a record
 * of goals from today's config rows, hands it to the model with `told` and then dispatches the
 * event that opens the window. The globals come first, because rows, goals and the system of the
 * day depend on them. The entries at the end pick a type and, where needed, a day; the last one
 * shows a side card instead.
 */
#include "gameconfig/openServerActivity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/events/SideTip.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerAct/OpenServerActEvents.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

using Model = OpenServerActModel;

/// `isKnown`: the server has answered, with every state that there is.
static void showPage(int type, int day = 3, bool isKnown = true) {
    constexpr int64_t kToday = 1750000000;  // a clock that has begun somewhere
    // A clock that is already later is kept; a lower one, such as 0, is raised so that the opening
    // date below stays positive.
    GameGlobal().serverTime = std::max(GameGlobal().serverTime, kToday);
    GameGlobal().isMerge = false;
    // The opening day counts as day 1: day 3 puts the opening 2 * 86400 = 172800 seconds back.
    GameGlobal().openedTime = GameGlobal().serverTime - (day - 1) * 86400;
    myRole().attr.level = 80, myRole().attr.category = 1;
    reloadOpenServerConfig(3);
    // `Advancement` only stands in for the system of the day, so it is resolved here, after the
    // date and config are set; the record must be stored under the type that is really on.
    if (type == Model::Advancement) type = Model::getAdvancement();
    EventRecord record{.start = GameGlobal().openedTime, .end = GameGlobal().serverTime + 400000, .total = 700};
    const auto goals = Model::getGoals(type);
    auto rows = Model::getRows(type);
    if (!rows.empty() && rows.front()->startDay > 1) {  // an offer of the last days
        record.start += (rows.front()->startDay - 1) * 86400;
        // The end falls one hour into `endDay`. Shown on day 6, a row with `endDay` 7 ends in 25
        // hours. `startDay` is read before the rows are reversed below.
        record.end = GameGlobal().openedTime + (rows.front()->endDay - 1) * 86400 + 3600;
    }
    if (Model::isAdvancement(type)) std::ranges::reverse(rows);  // its highest order stands first
    const int count = int(rows.size());
    const auto stateOf = [&](int i, bool hasPlaces) {
        if (count == 1 || type == Model::Rebate) return Goal::Ahead;  // of a rebate there is nothing to fetch
        // With 7 rows, indices 0 to 4 are taken, 5 is ready and 6 is still ahead.
        if (Model::isAdvancement(type))                               // he has climbed nearly all of it
            return i + 2 < count ? Goal::Taken : i + 2 == count ? Goal::Ready : Goal::Ahead;
        if (i == 0) return Goal::Taken;
        if (i == 1 || (type == Model::Recharge && goals[size_t(i)].target <= record.total)) return Goal::Ready;
        // Where places are limited, the sixth goal and those after it are gone, so that this state
        // can be seen too.
        return hasPlaces && i > 4 ? Goal::Gone : Goal::Ahead;
    };
    int i = 0;
    for (const auto* row : rows) {
        const bool hasPlaces = row->maxFetchNum > 0;
        const Goal::State state = stateOf(i, hasPlaces);
        const int64_t target = goals[size_t(i)].target;
        // Counted up before `left` is worked out: a first row with 10 places shows 10 - 1 = 9, and
        // the lowest number shown is 1 unless the goal is gone.
        ++i;
        record.goals.push_back({.id = row->id,
                                .state = state,
                                .progress = type == Model::Recharge ? record.total
                                            : state == Goal::Ahead  ? target / 2
                                                                    : target,
                                .left = !hasPlaces            ? -1
                                        : state == Goal::Gone ? 0
                                                              : std::max(1, row->maxFetchNum - i)});
    }
    // Told before the window opens, so that it finds the record at once; without it the page
    // stands as it does before an answer.
    if (isKnown) Model::getInstance().told(type, record);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, OpenClose{.index = type});
}

SHOW_VIEW(OpenServerActView) { showPage(Model::Login); }
SHOW_VIEW(OpenServerActUnknown) { showPage(Model::Bounties, 3, false); }
SHOW_VIEW(OpenServerActRecharge) { showPage(Model::Recharge); }
SHOW_VIEW(OpenServerActRebate) { showPage(Model::Rebate); }
SHOW_VIEW(OpenServerActAdvancement) { showPage(Model::Advancement); }
SHOW_VIEW(OpenServerActRace) { showPage(Model::RebirthRace); }
SHOW_VIEW(OpenServerActBounties) { showPage(Model::Bounties); }
SHOW_VIEW(OpenServerActCastle) { showPage(Model::Castle); }
SHOW_VIEW(OpenServerActRandomBoss) { showPage(Model::RandomBoss); }
SHOW_VIEW(OpenServerActPrivileges) { showPage(Model::Privileges); }
SHOW_VIEW(OpenServerActInvestments) { showPage(Model::Investments); }
SHOW_VIEW(OpenServerActIngotBoss) { showPage(Model::IngotBoss); }
// Day 6, since this type has no tab on the default day 3.
SHOW_VIEW(OpenServerActIngotRebate) { showPage(Model::IngotRebate, 6); }
SHOW_VIEW(OpenServerSideTip) {
    SideTip::show(
        "sample",
        {.text = "再充值300元宝", .prize = "可得结缘礼包", .rewards = sampleGoods(4), .way = "查看详情", .go = [] {}});
}
