/*
 * Decides whether the player may fly: the month card or one pair of shoes is enough. Nothing is
 * used up here.
 */
#include "gamecore/common/tell/Flying.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"

bool Helper::isMyRoleCanFly() {
    return DataGlobal().month_vip || BagModel::getInstance().getGoodsNumByTypeId(kFlyShoes) > 0;
}
bool Helper::checkMyRoleCanFly() {
    const bool may = isMyRoleCanFly();
    if (!may) NotifyOnScreen::add("您当前不是月卡会员或者身上飞鞋不足！");
    return may;
}
