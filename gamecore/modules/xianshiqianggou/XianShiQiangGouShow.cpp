#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouEvents.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/shop.h"

static void open(int shop, int icon, int64_t seconds) {
    PlayerFacts::getInstance().gold = 1288666;
    XianShiQiangGouModel::getInstance().setXianShiData({.shop_id = shop,
                                                        .sale_list = {shop * 1000 + 1, shop * 1000 + 3},
                                                        .amount_list = {1, 5},
                                                        .time_list = {seconds, seconds}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_XIANSHIQIANGGOU_VIEW, OpenFlashSale{.icon = icon});
}
SHOW_VIEW(XianShiQiangGouView) { open(9001, 2080, 99 * 3600 + 59 * 60); }
SHOW_VIEW(XianShiQiangGouLastMinute) { open(9004, 2100, 42); }
