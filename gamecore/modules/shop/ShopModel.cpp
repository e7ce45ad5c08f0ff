#include "gamecore/modules/shop/ShopModel.h"

#include <algorithm>

#include "gameconfig/shop2.h"
#include "gamecore/modules/role/RoleModel.h"

void ShopModel::setDisCountInfos(const std::vector<int>& goodsIds, const std::vector<int>& amounts,
                                 const std::vector<int64_t>& endTimes) {
    disCountInfos_.clear();
    for (size_t i = 0; i < goodsIds.size() && i < amounts.size() && i < endTimes.size(); ++i)
        disCountInfos_.push_back({goodsIds[i], amounts[i], endTimes[i]});
    std::stable_sort(disCountInfos_.begin(), disCountInfos_.end(),
                     [](auto& a, auto& b) { return a.endTime < b.endTime; });
}

void ShopModel::addSelledGoods(const std::vector<p_goods>& records) {
    sellGoods_.insert(sellGoods_.begin(), records.rbegin(), records.rend());
    if (sellGoods_.size() > kKept) sellGoods_.resize(kKept);
}

void ShopModel::removeSelledGoodsById(int64_t id) {
    const auto it = std::find_if(sellGoods_.begin(), sellGoods_.end(), [&](auto& g) { return g.id == id; });
    if (it != sellGoods_.end()) sellGoods_.erase(it);
}

// --- money ---

Money ShopPrice::typeOf(int currency) {
    switch (currency) {
        case 1:
            return Money::Silver;
        case 2:
            return Money::Gold;
        case 3:
            return Money::BoundSilver;
        default:
            return Money::BoundGold;
    }
}

int64_t ShopPrice::held(int currency) {
    const p_role_attr& role = myRole().attr;
    switch (currency) {
        case 1:
            return role.silver;
        case 2:
            return role.gold;
        case 3:
            return role.silver_bind + role.silver;
        default:
            return role.gold_bind;
    }
}

int64_t ShopPrice::total(const shop2Row& offer, int num) {
    const int percent = offer.discount ? offer.discount : 100;
    return (int64_t(offer.price) * percent * num + 99) / 100;  // a part of a coin is a coin
}
