#include "gamecore/modules/daySpecial/DaySpecialModel.h"

#include "gameconfig/shop2.h"
#include "gamecore/modules/shop/ShopModel.h"

void DaySpecialModel::updateDaySpecialShopItemList(int shopId, std::vector<Goods> goods) {
    shops_[shopId] = std::move(goods);
    shop_updated(shopId);
}

void DaySpecialModel::forgetGoods() {
    shops_.clear();
    shop_updated(0);
}

const std::vector<DaySpecialModel::Goods>* DaySpecialModel::getDaySpecialShopItemList(int shopId) const {
    const auto it = shops_.find(shopId);
    return it == shops_.end() ? nullptr : &it->second;
}

std::optional<int> DaySpecialModel::getDaySpecialShopItemNum(int shopId) const {
    const auto* goods = getDaySpecialShopItemList(shopId);
    if (!goods) return {};
    int num = 0;
    for (const Goods& g : *goods) num += g.sale_num;
    return num;
}

std::vector<const shop2Row*> DaySpecialModel::getCityShopItem() {
    constexpr int kShop = 6001;
    std::vector<const shop2Row*> offers;
    for (const auto* offer : gameconfig::shopIds[kShop]) offers.push_back(offer);
    return offers;
}

int64_t DaySpecialModel::getOneKeyTotal(int shopId) const {
    int64_t total = 0;
    if (const auto* goods = getDaySpecialShopItemList(shopId))
        for (const Goods& g : *goods)
            if (const auto* offer = gameconfig::shop3[g.id]) total += oneKeyShare(ShopPrice::total(*offer), g.sale_num);
    return total;
}
