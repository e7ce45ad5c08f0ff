// The VIP window of somebody who has just begun to pay, of one in the middle, and of the greatest.
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void openAs(int level, int64_t charged, int index = 0) {
    myRole().attr.super_vip_level = level;
    VipModel::getInstance().info = {.super_vip_level = level, .total_charge = charged};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_VIP_VIEW, OpenClose{.index = index});
}

SHOW_VIEW(VipNewView) { openAs(1, 1800); }
SHOW_VIEW(VipNobody) { openAs(0, 0); }
SHOW_VIEW(VipFive) { openAs(1, 1800, 5); }
SHOW_VIEW(VipClothes) { openAs(1, 1800, 12); }
SHOW_VIEW(VipTop) { openAs(15, 5680000); }
SHOW_VIEW(VipTeQuanView) {
    myRole().attr.super_vip_level = 5;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_VIP_TEQUAN_VIEW, kOpen);
}
SHOW_VIEW(SuperVipView) {
    VipModel::getInstance().frechangeInfo = {.vip_qq = "100000000003|practice"};
    Dispatcher::dispatchEvent(EventType::OPEN_SUPER_VIP_VIEW, kOpen);
}
