#include "gameconfig/shop2.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/daySpecial/DaySpecialController.h"
#include "gamecore/modules/daySpecial/DaySpecialModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(DaySpecialView) {
    DaySpecialController::init();
    PlayerFacts::getInstance().gold = 1288666;
    myRole().attr.super_vip_level = 1;
    for (const int shop : {6001, 6002}) {
        std::vector<DaySpecialModel::Goods> goods;
        for (const auto* offer : gameconfig::shopIds[shop])
            goods.push_back({.id = offer->goodsId, .sale_num = goods.size() == 1 ? 0 : offer->totalNum});
        DaySpecialModel::getInstance().updateDaySpecialShopItemList(shop, std::move(goods));
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW, kOpen);
}
