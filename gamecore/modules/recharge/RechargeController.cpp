// 充值: buying gold.
#include "gamecore/modules/recharge/RechargeController.h"

#include <cmath>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/recharge/RechargeView.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/platform/Sdk.h"

using namespace EventType;

namespace {

// Used both ways: 6 yuan are ordered as 600 gold, and 600 gold are handed to the SDK as a price of
// 6.
constexpr int kGoldForYuan = 100;

/// Real money: nothing is ordered while an order is open, from whichever window.
struct Ordering {
    AskOnce once;
};
// One lock for all windows: buy takes it with may(), and every end of an order must call
// answered(), or no further order could be placed.
AskOnce& ordering() { return singleton<Ordering>().once; }

// A debug desktop buys by goods id straight from the shop. Otherwise only the amount of gold and
// the type are sent, and the server answers with payment_request. The result tells buy whether the
// message left.
bool sendOrder(const GoldBuy& what) {
    if (GameGlobal().isDebug && GameGlobal().targetPlatform == Platform::Desktop)
        return ProtoManager::send(
            m_qqgold_shop_buy_tos{.goods_id = what.goods_id, .goods_num = 1, .type = what.isCross ? 1 : 0});
    constexpr double kDearest = 10000, kTrial = 0.1;  // 元: whoever tests the largest one pays a dime
    // In a debug build 10000 becomes 0.1, so 10 gold are ordered instead of 1000000. Rounding
    // makes a whole number of a product that may lie a hair beside it.
    const double price = GameGlobal().isDebug && what.rmb == kDearest ? kTrial : what.rmb;
    return ProtoManager::send(
        m_payment_request_tos{.pay_gold = std::llround(price * kGoldForYuan), .type = what.isCross ? 1 : 0});
}
void buy(const GoldBuy& what) {
    if (!ordering().may()) return;
    // If sending fails no answer will come, so the lock is released here and the next tap can
    // order again.
    if (sendOrder(what)) Dispatcher::dispatchEvent(GOLD_ORDERED, what);
    else ordering().answered();
}

// Refusals, a missing SDK and an unpaid order all pass through this event. The listener in the
// module below releases the lock, and other listeners learn of it too.
void notBought() { Dispatcher::dispatchEvent(GOLD_NOT_BOUGHT); }

/// At its own price, whatever was tapped since.
void payment_request(const m_payment_request_toc& order) {
    if (!Helper::errorHandler(order.err_code, order.reason)) return notBought();
    SdkInterface* sdk = Sdk::getCurSdk();
    if (!sdk) return NotifyOnScreen::add("当前版本暂不支持充值"), notBought();
    // The price is worked out from the order the server sent back. The lock stays closed after
    // this call, until a payment result arrives or the SDK reports that nothing was paid.
    sdk->pay({.orderId = order.order_id,
              .notifyUrl = order.pay_conf_list.empty() ? "" : order.pay_conf_list.front().callback_url,
              .price = double(order.pay_gold) / kGoldForYuan,
              .gold = order.pay_gold,
              .payType = order.pay_type2,
              .rate = kGoldForYuan});
    Dispatcher::dispatchEvent(GOLD_BEING_PAID, order.pay_gold);
}

}  // namespace

void RechargeController::requestGoldShopList() { ProtoManager::send(m_qqgold_shop_list_tos{}); }

void openRecharge(int page) { Dispatcher::dispatchEvent(OPEN_CLOSE_RECHARGE_VIEW, OpenClose{.index = page}); }
void openVip() { Dispatcher::dispatchEvent(OPEN_CLOSE_VIP_VIEW, kOpen); }

MODULE(recharge) {
    PanelManager::opens<RechargeView>(OPEN_CLOSE_RECHARGE_VIEW);
    Dispatcher::addEventListener(REQUEST_GOLD_BUY, buy);
    Dispatcher::addEventListener(GOLD_NOT_BOUGHT, [] { ordering().answered(); });
    // Both handlers registered with Refusals::Heard check err_code themselves, because a refusal
    // has to end the order.
    ProtoManager::addListenServer(payment_request, ProtoManager::Refusals::Heard);
    if (SdkInterface* sdk = Sdk::getCurSdk()) sdk->notPaid.connect(notBought).keep();
    // The content of the result is not looked at: whatever it says, this order is over.
    ProtoManager::addListenServer([](const m_payment_pay_result_toc&) { ordering().answered(); });
    ProtoManager::addListenServer(
        [](const m_qqgold_shop_list_toc& m) { RechargeModel::getInstance().setPackages(m.all_goods); });
    ProtoManager::addListenServer(
        [](const m_qqgold_shop_buy_toc& m) {
            if (!Helper::errorHandler(m.err_code, m.reason)) return notBought();
            ordering().answered();
            NotifyOnScreen::add("购买元宝成功");
            Dispatcher::dispatchEvent(QQGOLD_SHOP_BUY_SUCCESS);
        },
        ProtoManager::Refusals::Heard);
}
