#pragma once
#include "gamecore/manager/Event.h"

struct GoldBuy {
    double rmb = 0;  // 元
    int goods_id = 0;
    bool isCross = false;  // for a game of all servers
};

/// Pages of the recharge window, whichever of them there are.
namespace RechargePage {
enum { Gold = 1, Investment, Fund, MonthCard };
}

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_RECHARGE_VIEW{"OPEN_CLOSE_RECHARGE_VIEW"};  // index: a RechargePage
inline constexpr Event<GoldBuy> REQUEST_GOLD_BUY{"REQUEST_GOLD_BUY"};
inline constexpr Event<> QQGOLD_SHOP_BUY_SUCCESS{"QQGOLD_SHOP_BUY_SUCCESS"};
inline constexpr Event<> GOLD_NOT_BOUGHT{"GOLD_NOT_BOUGHT"};  // an order was refused, or is not paid
/// The gold page is looked at: who pays more for some packages asks its server (RechargeModel::extras).
inline constexpr Event<> REQUEST_GOLD_EXTRAS{"REQUEST_GOLD_EXTRAS"};
/// How far an order of gold has come. It ends with QQGOLD_SHOP_BUY_SUCCESS, GOLD_NOT_BOUGHT, or gold from the server.
inline constexpr Event<GoldBuy> GOLD_ORDERED{"GOLD_ORDERED"};        // it has left
inline constexpr Event<int64_t> GOLD_BEING_PAID{"GOLD_BEING_PAID"};  // that much: the publisher takes the money
}  // namespace EventType

/// For buttons that lead there.
void openRecharge(int page = RechargePage::Gold);
void openVip();
