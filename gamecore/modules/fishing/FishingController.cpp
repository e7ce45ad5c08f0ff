// 神秘鱼塘: casting for fish, and for what they bring.
#include "gamecore/modules/fishing/FishingController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/fishing/FishingEvents.h"
#include "gamecore/modules/fishing/FishingHistoryView.h"
#include "gamecore/modules/fishing/FishingModel.h"
#include "gamecore/modules/fishing/FishingRewardView.h"
#include "gamecore/modules/fishing/FishingView.h"

namespace {

using Line = FishingModel::Line;
using Catch = FishingRewardView::Catch;
FishingModel& model() { return FishingModel::getInstance(); }

// Keeps the key of the running timeout between calls; 0 means that none is running.
struct Patience {
    int key = 0;
};

// Declared ahead because the two need each other: the timeout in waitForAnswer calls setLine, and
// setLine calls waitForAnswer.
void setLine(Line line);
/// An answer that never comes must not hold him at the pond.
void waitForAnswer(bool waits) {
    constexpr float kLongest = 30;
    int& key = singleton<Patience>().key;
    // The old timeout goes first, so at most one runs. The key is emptied in the same step, also
    // when the timeout itself has fired and comes back here through setLine.
    TimerManager::clearTimeOut(std::exchange(key, 0));
    if (!waits) return;
    key = TimerManager::addTimeOut(
        [](float) {
            setLine(Line::Idle);
            NotifyOnScreen::add("鱼儿跑掉了");
        },
        kLongest);
}
/// While he fights it is his turn, however late the fish has bitten.
void setLine(Line line) {
    // Cast alone starts the wait; Idle and Fight end it. A bite after 25 seconds drops the last 5
    // of the 30.
    waitForAnswer(line == Line::Cast);
    model().setModel(&FishingModel::line, line);
}

void landed(const Catch& what) {
    // The line is free at once, though the window may have to wait behind another announcement. By
    // then the message is gone, hence the copy of what.
    setLine(Line::Idle);
    Announcements::show([what]() -> Node* { return PanelManager::push(make<FishingRewardView>(what)); });
}

void listen() {
    ProtoManager::addListenServer([](const m_hefu_fish_info_toc& m) { model().setInfo(m); });
    ProtoManager::addListenServer([](const m_hefu_fish_do_toc& m) {
        // The line goes out when the server answers the cast, not when the button is pressed. The
        // count is carried on here without asking anew: with 7 so far, type 1 gives 8 and the
        // other type 17.
        setLine(Line::Cast);
        model().setModel(&FishingModel::daily_times, model().daily_times + (m.type == 1 ? 1 : 10));
    });
    ProtoManager::addListenServer([](const m_hefu_fish_event_toc& m) {
        constexpr int kBite = 2;
        // Types 1 and 3 bring a catch without a fight; 2 is a bite, which counts only while the
        // pond is open. Otherwise the line stays as it is and the wait runs on.
        if (m.type == 1 || m.type == 3) landed({m.type == 1 ? Catch::Fish : Catch::Rich, m.item_id, m.item_num});
        else if (m.type == kBite && PanelManager::getView<FishingView>()) setLine(Line::Fight);
    });
    ProtoManager::addListenServer(
        [](const m_hefu_fish_struggle_toc& m) {
            landed({m.succ ? Catch::Won : Catch::Lost, m.item_id, m.item_num});
        },
        ProtoManager::Refusals::Heard);  // a lost fish is no refusal
    ProtoManager::addListenServer([](const m_hefu_fish_record_toc& m) {
        // The model comes first, as the window reads its rows from there.
        model().setHistory(m.logs);
        PanelManager::pushAnew(make<FishingHistoryView>());
    });
}

}  // namespace

void FishingController::askInfo() { ProtoManager::send(m_hefu_fish_info_tos{}); }
void FishingController::cast(int type) { ProtoManager::send(m_hefu_fish_do_tos{.type = type}); }
void FishingController::struggle(bool won) {
    ProtoManager::send(m_hefu_fish_struggle_tos{.succ = won});
    // The line stays at Fight while the result is awaited; a silence of 30 seconds then sets it to
    // Idle.
    waitForAnswer(true);
}
void FishingController::askRecord() { ProtoManager::send(m_hefu_fish_record_tos{}); }

MODULE(fishing) {
    using namespace EventType;
    PanelManager::opens<FishingView>(OPEN_CLOSE_FISHING_VIEW);
    Dispatcher::addEventListener(OPEN_CLOSE_FISHING_VIEW, [](const OpenClose& what) {
        if (what.close) setLine(Line::Idle);  // the event is over
    });
    // A cast does not outlive the connection it was made on; going Idle also drops its timeout.
    for (const auto& end : {GAME_NET_DISCONNECT, GAME_ENTER})
        Dispatcher::addEventListener(end, [] { setLine(Line::Idle); });
    listen();
}
