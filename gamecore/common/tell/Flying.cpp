#include "gamecore/common/tell/Flying.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"

bool Helper::isMyRoleCanFly() {
    return DataGlobal().month_vip || BagModel::getInstance().getGoodsNumByTypeId(kFlyShoes) > 0;
}
