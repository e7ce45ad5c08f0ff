// 首充: packs for the first recharges.
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/rechargePacks/RebateView.h"
#include "gamecore/modules/rechargePacks/RechargePacksEvents.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"

using enum RechargePacksModel::Type;

namespace {

// Ties a type of record to its button and its window. The event is held by reference, and the
// lambdas below keep references to the offers, which works because kOffers lives as long as the
// program.
struct Offer {
    int type;
    const char* button;  // beside the head
    const Event<OpenClose>& event;
};
// The order is a rule, not a matter of taste: getBest prefers the earlier offer, openNext takes
// the first two, and other code picks offers by index.
constexpr Offer kOffers[] = {{First, "firstrecharge", EventType::OPEN_CLOSE_FIRST_RECHARGE_VIEW},
                             {Second, "secondrecharge", EventType::OPEN_CLOSE_ER_RECHARGE_VIEW},
                             {Daily, "dailyoffer", EventType::OPEN_CLOSE_EVERYDAY_RECHARGE}};

constexpr const char* kBegun = "rechargepacks";  // among the events

RechargePacksModel& model() { return RechargePacksModel::getInstance(); }

/// Beside the head is room for one: what can be taken, else what a recharge would still bring.
const Offer* getBest() {
    // Something ready ends the search at once. Otherwise the first offer not yet paid for wins,
    // then the first that has a record at all. If First is paid and waits for its second day while
    // Second stands at 0, Second is chosen. Without records the result is null.
    const Offer *ahead = nullptr, *any = nullptr;
    for (const Offer& offer : kOffers) {
        const auto* record = model().getRechargeData(offer.type);
        if (!record) continue;
        if (model().isReady(offer.type)) return &offer;
        if (!ahead && record->pay_money < 1) ahead = &offer;
        if (!any) any = &offer;
    }
    return ahead ? ahead : any;
}
void openSome() {
    if (const Offer* best = getBest()) Dispatcher::dispatchEvent(best->event, kOpen);
}

void showOnMainScreen() {
    // All buttons are told, not just that of the changed record, since one new record can move the
    // place beside the head from one offer to another.
    for (const Offer& offer : kOffers) HudEntries::noticeChanged(offer.button);
    HudEntries::noticeChanged(kBegun);
}

void openUnasked(const Offer& offer) {
    Unasked::window(
        offer.button,
        [&offer] {
            Dispatcher::dispatchEvent(offer.event, kOpen);
            // The view exists only once the event has opened it, so the flag comes after the
            // dispatch. It makes the window fly to its button on closing; a window that did not
            // open is skipped.
            if (auto* first = PanelManager::getView<FirstRechargeView>()) first->showsButton = true;
        },
        [type = offer.type] { return model().isReady(type); });
}

void pay_rebate_info(const m_pay_rebate_info_toc& m) {
    // The record is stored before anyone is told, because the listeners and the buttons read it
    // back from the model.
    model().records[m.pay_type] = m;
    model().modelChanged(&RechargePacksModel::records);
    showOnMainScreen();
    for (const Offer& offer : kOffers)
        if (offer.type == m.pay_type && model().isReady(m.pay_type)) openUnasked(offer);
}

bool isUntouched(const Offer& offer) {
    // A missing record is not untouched: an offer that is gone must not be opened or advertised.
    const auto* record = model().getRechargeData(offer.type);
    return record && record->fetch_lst.empty();
}

/// Who has had of the first gift sees, once he has looked at the rest of it, what a second recharge brings.
void offerSecond() {
    // As a constexpr reference it can be named in both lambdas without being captured.
    constexpr const Offer& kNext = kOffers[1];
    Unasked::window(
        "secondoffer", [] { Dispatcher::dispatchEvent(kNext.event, kOpen); }, [] { return isUntouched(kNext); });
}

void askForTotal() { ProtoManager::send(m_pay_rebate_info_tos{.pay_type = Total}); }

void pay_rebate_fetch(const m_pay_rebate_fetch_toc& m) {
    // Everything below looks at the model after the gift was entered. If that was the last of the
    // offer and its record is gone, the window has nothing left to show and is closed.
    model().take(m.pay_type, m.pay_id);
    if (m.pay_type == Total) askForTotal();
    showOnMainScreen();
    for (const Offer& offer : kOffers)
        if (offer.type == m.pay_type && !model().getRechargeData(m.pay_type))
            Dispatcher::dispatchEvent(offer.event, kClose);
    if (m.pay_type == First) offerSecond();
}

/// The rest of the first gift waits for its days while another offer stands beside the head.
bool waitsForItsDays() {
    // Once a part of the first gift was fetched and Second takes the place beside the head, the
    // button among the events keeps the rest in reach. When First is best itself, this one stays
    // hidden.
    const auto* first = model().getRechargeData(First);
    return first && !first->fetch_lst.empty() && getBest() != &kOffers[0];
}

void openDaily() {
    // When the daily offer has no record any more, the recharge window opens in its place.
    const bool isLeft = model().getRechargeData(Daily);
    Dispatcher::dispatchEvent(isLeft ? kOffers[2].event : EventType::OPEN_CLOSE_RECHARGE_VIEW, kOpen);
}
/// Quests and letters lead to the first recharge; who has had of that gift, to the next one that is left.
void openNext() {
    // Daily is left out of the search, because openDaily has its own answer for the case that it
    // is gone.
    for (const Offer& offer : std::span(kOffers).first(2))
        if (isUntouched(offer)) return Dispatcher::dispatchEvent(offer.event, kOpen);
    openDaily();
}

/// Who boasts of such a gift leads to it, while it is still to be had.
void provide(int link, int type, const char* taken) {
    Links::provide(Links::Chat, link, [type, taken](const Links::Values&) {
        if (!model().getRechargeData(type)) return NotifyOnScreen::add(taken);
        // Opens the best offer of the moment, which need not be the one that was boasted of.
        Dispatcher::dispatchEvent(EventType::OPEN_SOME_FIRST_RECHARGE_VIEW, kOpen);
    });
}

// The record guards the window however it is asked for. The button is stricter: getBest names one
// offer, so no two of these buttons are open together.
template <class View>
void opens(const Offer& offer) {
    PanelManager::opens<View>(
        offer.event, {.may = [&offer](const OpenClose&) { return model().getRechargeData(offer.type) != nullptr; }});
    HudEntries::provide(offer.button, {.notice = [&offer] { return model().isReady(offer.type); },
                                       .isOpen = [&offer] { return getBest() == &offer; }});
}

}  // namespace

MODULE(rechargePacks) {
    constexpr float kAfterEntering = 3.5f;
    opens<FirstRechargeView>(kOffers[0]);
    opens<ErRechargeView>(kOffers[1]);
    opens<DailyFirstRechargeView>(kOffers[2]);
    HudEntries::provide(kBegun, {.isOpen = waitsForItsDays});
    Dispatcher::addEventListener(EventType::OPEN_SOME_FIRST_RECHARGE_VIEW, openSome);
    ProtoManager::addListenServer(pay_rebate_info);
    ProtoManager::addListenServer(pay_rebate_fetch);
    ProtoManager::addListenServer([](const m_pay_rebate_notice_toc&) { askForTotal(); });
    Dispatcher::addEventListener(EventType::QQGOLD_SHOP_BUY_SUCCESS, askForTotal);
    // The second offer is asked for 3.5 seconds after entering, not at once.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_pay_rebate_info_tos{.pay_type = Second}); },
                                 kAfterEntering);
    });
    Dispatcher::addEventListener(EventType::NEW_DAY, [] {
        const auto* first = model().getRechargeData(First);  // a part of its gift on each of three days
        const bool isBegun = first && !first->fetch_lst.empty();
        // Asks again only for a gift that is begun and whose current part is still to be fetched;
        // the new day may have made that part ready.
        if (isBegun && model().stateOf(First, model().getCurrent(First)) != RechargePacksModel::Taken)
            ProtoManager::send(m_pay_rebate_info_tos{.pay_type = First});
    });
    Links::provide("FIRST_CHARGE", [](auto&) { openNext(); });
    // While the first gift is untouched this link does nothing. Without a record of it, the link
    // goes on to the second offer or the daily one.
    Links::provide("ER_CHONG", [](auto&) {
        if (!isUntouched(kOffers[0])) openNext();
    });
    Links::provide("DAILY__SHOU_CHARGE", [](auto&) { openDaily(); });
    provide(46, First, "已领取过首充奖励！");
    provide(208, Second, "已领取过连充奖励！");
}
