// 限时抢购: an offer that runs out.
#include "engine/base/Singleton.h"
#include "gameconfig/timer_buy.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/timerBuy/TimerBuyEvents.h"
#include "gamecore/modules/timerBuy/TimerBuyModel.h"
#include "gamecore/modules/timerBuy/TimerBuyView.h"
#include "gamecore/ui/OfRole.h"

// Counts by the server's clock, so a wrong clock on the phone changes nothing. With over_time 5000
// and serverTime 4400 it gives 600; at 5100 the clamp gives 0. Icon, window and timers take 0 for
// "no offer".
int64_t TimerBuyModel::getLeft() const {
    const bool isKnown =
        gameconfig::timer_buy[data.show_id];  // a newer server may offer what this phone has no words for
    return isKnown ? std::max<int64_t>(0, data.over_time - GameGlobal().serverTime) : 0;
}

namespace {

constexpr float kAgain = 600;  // seconds until a closed offer comes back

// Timer handles, where 0 means that none is running. They live outside the model, so a new info
// can stop what the last one started.
struct State {
    int reminder = 0, end = 0;
};
TimerBuyModel& model() { return TimerBuyModel::getInstance(); }
void open() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIMERBUY_VIEW, kOpen); }

/// Nobody asked for it: it waits until nothing else is going on.
void openByItself() {
    // The condition goes along as a function, because the offer may end, or the player open the
    // window himself, while the invitation waits.
    Unasked::invite("timerBuy", open, [] { return model().getLeft() && !PanelManager::getView<TimerBuyView>(); });
}

// Stops the old timer before a new one takes its slot, so that a slot holds one timer at most.
// With 0 seconds it only stops.
void restart(int& timer, float seconds, void (*fn)()) {
    TimerManager::clearTimeOut(timer);
    timer = seconds > 0 ? TimerManager::addTimeOut([fn](float) { fn(); }, seconds) : 0;
}

void openFromIcon();
void updateIcon() {
    if (model().getLeft()) MainUIPushView::addPush(PushType::GiftOffer, openFromIcon);
    else MainUIPushView::removePush(PushType::GiftOffer);
}
/// A phone that slept has missed the end.
void openFromIcon() {
    if (model().getLeft()) return open();
    NotifyOnScreen::add("该礼包的优惠时间已结束");
    updateIcon();
}

// The wait is 600 seconds even if less is left; openByItself then looks at the time again.
void remindLater() { restart(singleton<State>().reminder, model().getLeft() ? kAgain : 0, openByItself); }

void showInfo(const m_timer_buy_info_toc& m) {
    // Comes first, since what follows reads getLeft from the new data.
    model().setModel(&TimerBuyModel::data, m, true);
    const auto* view = PanelManager::getView<TimerBuyView>();
    // An id of 0 means that the offer is gone, bought or withdrawn.
    if (!m.show_id) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIMERBUY_VIEW, kClose);
    else if (!view && m.is_direct_show) openByItself();
    updateIcon();
    const int64_t left = model().getLeft();
    // One second past the end, so that getLeft is surely 0 when the icon is looked at: 900 left
    // fires at 901.
    restart(singleton<State>().end, left ? float(left) + 1 : 0, updateIcon);
    remindLater();
}

}  // namespace

MODULE(timerBuy) {
    // Whoever dispatches the event, no window opens without time left.
    PanelManager::opens<TimerBuyView>(EventType::OPEN_CLOSE_TIMERBUY_VIEW,
                                      {.may = [](const OpenClose&) { return model().getLeft() > 0; }});
    ProtoManager::addListenServer(showInfo);
    // The answer itself changes nothing here; the window goes when an info with show_id 0 follows.
    ProtoManager::addListenServer([](const m_timer_buy_fetch_toc&) {});
    // Starts the 600 seconds afresh from the moment of closing.
    Dispatcher::addEventListener(EventType::VIEW_POPPED, [](StackedWindow* view) {
        if (dynamic_cast<TimerBuyView*>(view)) remindLater();
    });
    // An empty info takes the same path as one from the server: it wipes the data, closes the
    // window, removes the icon and stops both timers.
    RoleEntry::add({[] { showInfo({}); }, [] {}});  // the next role has offers of his own
}
