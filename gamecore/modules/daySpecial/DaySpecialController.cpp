#include "gamecore/modules/daySpecial/DaySpecialController.h"

#include <utility>

#include "engine/base/Singleton.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/daySpecial/DaySpecialModel.h"
#include "gamecore/modules/daySpecial/DaySpecialView.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "proto/shop.h"

namespace {

struct State {
    bool listens = false;
};

void daySpecialShopItemsReturn(const m_shop_items_toc& m) {
    std::vector<DaySpecialModel::Goods> goods;
    for (size_t i = 0; i < m.sale_list.size(); ++i)
        goods.push_back({.id = m.sale_list[i],
                         .sale_num = i < m.amount_list.size() ? m.amount_list[i] : 0,
                         .time = i < m.time_list.size() ? m.time_list[i] : 0});
    DaySpecialModel::getInstance().updateDaySpecialShopItemList(m.shop_id, std::move(goods));
}

}  // namespace

void DaySpecialController::requestDaySpecialItem(int shopId) { ShopController::requestShopItems(shopId); }
void DaySpecialController::buyAll(int shopId) { ProtoManager::send(m_shop_auto_buy_tos{.shop_id = shopId}); }

void DaySpecialController::init() {
    if (std::exchange(singleton<State>().listens, true)) return;
    PanelManager::opens<DaySpecialView>(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW);
    ShopController::shownBy(6001, 6004, daySpecialShopItemsReturn);
    renewDaily([] { DaySpecialModel::getInstance().forgetGoods(); });
    ProtoManager::addListenServer([](const m_shop_auto_buy_toc& m) { requestDaySpecialItem(m.shop_id); });
}
