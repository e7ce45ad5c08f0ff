#pragma once
#include <functional>
#include <string>

#include "gameconfig/shop2.h"
#include "gamecore/manager/Event.h"

struct m_shop_buy_toc;
struct m_shop_items_toc;

struct OpenShop : OpenClose {  // index: the page; 0: the one with the item, else the first
    int typeId = 0;            // an item the player looks for
    bool isNeedGuide = false;  // an arrow points at it
};
/// The one dialog in which things are bought, whoever sells them:
///     Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data =
///     *gameconfig::shop3[2001054]});
struct OpenGoodsBuy : OpenClose {
    shop2Row data;  // of the table, or made by the caller
    bool isBind = false;
    bool isDiscount = false;  // of an offer that runs out
    int num = 1, limitNum = 1000;
    std::string tips;
    std::function<void(int num)> buyHandler;  // instead of buying it in its shop
};

namespace EventType {
inline constexpr Event<OpenShop> OPEN_CLOSE_SHOP_VIEW{"OPEN_CLOSE_SHOP_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ROLE_SHOP_VIEW{// 1 medicine, 2 sundries, 3 what was sold
                                                            "OPEN_CLOSE_ROLE_SHOP_VIEW"};
inline constexpr Event<OpenGoodsBuy> OPEN_CLOSE_GOODS_BUY_VIEW{"OPEN_CLOSE_GOODS_BUY_VIEW"};

inline constexpr Event<m_shop_buy_toc> RECV_BUY_SHOP_SUCESS_TOC_1{"RECV_BUY_SHOP_SUCESS_TOC_1"};
inline constexpr Event<> GOODS_NOT_BOUGHT{"GOODS_NOT_BOUGHT"};  // a shop refused
inline constexpr Event<m_shop_buy_toc> BAG_GOODS_CHANGE{"BAG_GOODS_CHANGE"};
inline constexpr Event<bool> BUY_BACK_GOODS_RES{"BUY_BACK_GOODS_RES"};
inline constexpr Event<int> VIP_SHOP_BUY_GIFT_RETUREN{"VIP_SHOP_BUY_GIFT_RETUREN"};          // the shop
inline constexpr Event<int> REQUEST_FESTIVAL_SHOP_REFRESH{"REQUEST_FESTIVAL_SHOP_REFRESH"};  // 0

inline constexpr Event<m_shop_items_toc> M_SHOP_ITEMS_TOC{"M_SHOP_ITEMS_TOC"};
}  // namespace EventType
