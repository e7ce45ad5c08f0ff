// 活动大厅: all events of these days behind one button.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/errorCode.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activity/ActivityView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/activity.h"

namespace {

constexpr int kJustNow = 300;  // seconds: who was asked isn't asked again because his line was cut

ActivityState& state() { return ActivityState::getInstance(); }

/// Several that begin together give one answer.
void tellNoticeSoon() {
    // Ending the pending timer first makes the half second count from the last start: three starts
    // within it send one event.
    state().noticeSoon.end();
    TimerManager::after(state().noticeSoon, 0.5f,
                        [] { Dispatcher::dispatchEvent(EventType::MAINUI_ACTNOTICE_CHANGE); });
}

/// The chests lie in the city: whoever is there sees their panel.
void openBoxSoon(bool isWished = false) {
    // A newer call replaces one that still waits, and its isWished is the one the panel gets.
    state().boxSoon.end();
    if (!state().hasActivityBox || GameGlobal().map.mapId != kCity) return;
    // The flag and the map are read again when the second is over, for he may have left the city
    // or the chests may have ended meanwhile.
    TimerManager::after(state().boxSoon, 1, [isWished] {
        if (state().hasActivityBox && GameGlobal().map.mapId == kCity)
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_BOX, OpenChests{kOpen, isWished});
    });
}

/// True: he is asked when he has time.
bool ask(const activityRow& row) {
    // Asked at second 1000, he is passed over at 1299 (299 < 300) and may be asked again at 1300.
    if (!ActivityCalls::concerns(row) || GameGlobal().serverTime - state().asked[row.id] < kJustNow) return false;
    // Both lambdas keep a reference to the row and may run after this method has returned, so row
    // must be one of the table, not a local copy. The time is noted when the question is really
    // put: an invitation that another replaced does not count as asked.
    const auto ask = [&row] {
        state().asked[row.id] = GameGlobal().serverTime;
        ActivityCalls::ask(row);
    };
    // of several that began during a long fight the newest is told; the button beside the head knows the others
    Unasked::invite("activity", ask,
                    [&row] { return state().isActivityOpenedById(row.id) && ActivityCalls::concerns(row); });
    return true;
}
/// Whoever comes while something goes on is asked about one of them.
void askNewcomer() {
    // Ended activities stay in the list as false and are skipped. The first one that ask() accepts
    // ends the loop; one that is refused lets the next have its turn.
    for (const auto& [id, runs] : state().actlist_list)
        if (const auto* row = runs ? gameconfig::activity[id] : nullptr; row && ask(*row)) return;
}

/// Who grows old enough while they fall finds them, too.
void seeChests() {
    const auto falls = [](const auto& one) {
        const auto* row = one.second ? gameconfig::activity[one.first] : nullptr;
        return row && row->icon == ActivityCalls::kChestsIcon && row->level <= myRole().attr.level;
    };
    // Once the flag is set, further levels change nothing, so the panel isn't opened anew with
    // each of them.
    if (state().hasActivityBox || !std::ranges::any_of(state().actlist_list, falls)) return;
    state().hasActivityBox = true;
    openBoxSoon();
}

void activity_start(const m_activity_start_toc& m) {
    // Noted before the event goes out, so that listeners who read the list find it running. An id
    // without a row in the table is noted, too, but goes no further.
    state().actlist_list[m.id] = true;
    Dispatcher::dispatchEvent(EventType::ICON_STATUS_CHANGE);
    const auto* row = gameconfig::activity[m.id];
    if (!row) return;
    state().start(*row);
    tellNoticeSoon();
    if (row->icon == ActivityCalls::kChestsIcon) {
        // Chests ask no question, they have their panel. Who is too young gets false here, which
        // makes openBoxSoon() return at once; seeChests() makes up for it when his level rises.
        state().hasActivityBox = row->level <= myRole().attr.level;
        return openBoxSoon();
    }
    // What is announced before he has entered the game is left to askNewcomer(), which runs on
    // GAME_ENTER.
    if (GameGlobal().alreadyEnterGame) ask(*row);
}

void activity_stop(const m_activity_stop_toc& m) {
    // Set to false rather than erased, hence whoever walks the list must look at the value, not
    // just at the id. Both changes of state come before the events that make others read them.
    state().actlist_list[m.id] = false;
    state().stop(m.id);
    Dispatcher::dispatchEvent(EventType::ICON_STATUS_CHANGE);
    Dispatcher::dispatchEvent(EventType::MAINUI_ACTNOTICE_CHANGE);
    const auto* row = gameconfig::activity[m.id];
    if (!row || row->icon != ActivityCalls::kChestsIcon) return;
    state().hasActivityBox = false;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_BOX, OpenChests{kClose});
}

void activity_deliver(const m_activity_deliver_toc& m) {
    if (const auto* row = gameconfig::activity[m.id]) ActivityCalls::arrive(*row);
}

// Reached at once when the check finds nothing, or by "确 定" in its warning. Two ids lead straight
// to a page of a larger window; the others are asked about by their row, and an id without one
// does nothing.
void proceed(int id) {
    constexpr int kOpeningDaysBoss = 66, kMergedBoss = 69;
    if (id == kOpeningDaysBoss) ActivityCalls::openWindow("OPEN_CLOSE_OPEN_SERVER_ACT_VIEW", 33);
    else if (id == kMergedBoss) ActivityCalls::openWindow("OPEN_CLOSE_HE_FU_HUO_DONG_VIEW", 6);
    else if (const auto* row = gameconfig::activity[id]) ActivityCalls::ask(*row);
}

/// A warning, not a ban: he may go on.
void activity_check(const m_activity_check_toc& m) {
    if (m.err_code == 0) return proceed(m.id);
    const auto* error = gameconfig::errorCode[m.err_code];
    // The id is copied into the button's handler, since the message may be gone when he presses
    // it. An error code without a row gives a warning with empty text.
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", [id = m.id] { proceed(id); }}},
                         .text = error ? std::string(error->codeReason) : std::string()});
}

/// The server tells anew what goes on, to a line that comes back at once, too: that one is never told as lost.
void netConnected(bool connected) {
    if (connected) return;
    // Cleared first, so that the button beside the head finds nothing left when the event makes it
    // look again.
    state().clear();
    Dispatcher::dispatchEvent(EventType::MAINUI_ACTNOTICE_CHANGE);
}

void activity_list(const m_activity_list_toc& m) {
    ActivityModel::getInstance().saveActivityList(m.actlist);
    // The exchange hands on the old value and leaves false behind: the first list is sent out with
    // true, later ones with false.
    Dispatcher::dispatchEvent(EventType::ACTIVITY_LIST_UPDATE, std::exchange(state().isFirstList, false));
}
void activity_addtimes(const m_activity_addtimes_toc& m) {
    ActivityModel::getInstance().updateActivityList({m.id, m.join_times, m.buy_times});
    Dispatcher::dispatchEvent(EventType::ACTIVITY_LIST_UPDATE, false);
}

}  // namespace

MODULE(activity) {
    PanelManager::opens<ActivityView>(EventType::OPEN_CLOSE_ACTIVITY_VIEW);
    ProtoManager::addListenServer(activity_list);
    ProtoManager::addListenServer(activity_addtimes);
    // The answer comes back through activity_list(), which replaces the counts of the day before.
    renewDaily([] { ProtoManager::send(m_activity_list_tos{}); });
    ProtoManager::addListenServer(activity_start);
    ProtoManager::addListenServer(activity_stop);
    ProtoManager::addListenServer(activity_deliver);
    // activity_check() reads err_code itself and turns a refusal into a question, so refusals have
    // to reach it.
    ProtoManager::addListenServer(activity_check, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::SCENE_NET_CONNECTED, netConnected);
    Dispatcher::addEventListener(EventType::MAINUI_CREATE_ACTNOTICE, [](int id) {
        if (const auto* row = gameconfig::activity[id]) ActivityCalls::ask(*row);
    });
    Dispatcher::addEventListener(EventType::GAME_ENTER, askNewcomer);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, seeChests);
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        const bool isThere = GameGlobal().map.mapId == kCity;
        // The wish is used up by the exchange, which runs only once he is in the city: maps on the
        // way there leave it standing, and a second arrival doesn't open the panel as wished.
        if (isThere && std::exchange(state().comesForBox, false)) openBoxSoon(true);
        // Only the panel is closed. hasActivityBox stays as it is, for the chests still fall while
        // he is away.
        if (!isThere) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_BOX, OpenChests{kClose});
    });
}
