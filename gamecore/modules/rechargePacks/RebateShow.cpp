/*
 * Fills the models with sample records and opens each of the three rebate windows through its
 * usual event, so that they can be shown without a server.
 */
#include "gamecore/modules/rechargePacks/RechargePacksEvents.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/ViewRegistry.h"

using enum RechargePacksModel::Type;

// The record has to be stored before the event goes out: these windows refuse to open for a type
// that has no record.
static void show(const Event<OpenClose>& event, const m_pay_rebate_info_toc& record) {
    myRole().attr.super_vip_level = 1;
    VipModel::getInstance().info = {.super_vip_level = 1, .total_charge = 1800};
    RechargePacksModel::getInstance().records[record.pay_type] = record;
    Dispatcher::dispatchEvent(event, kOpen);
}
SHOW_VIEW(FirstRechargeView) {
    show(EventType::OPEN_CLOSE_FIRST_RECHARGE_VIEW, {.pay_type = First, .pay_money = 600, .can_fetch_list = {1}});
}
SHOW_VIEW(ErRechargeView) { show(EventType::OPEN_CLOSE_ER_RECHARGE_VIEW, {.pay_type = Second}); }
SHOW_VIEW(DailyFirstRechargeView) {
    show(EventType::OPEN_CLOSE_EVERYDAY_RECHARGE, {.pay_type = Daily, .pay_money = 600, .fetch_lst = {1, 2}});
}
