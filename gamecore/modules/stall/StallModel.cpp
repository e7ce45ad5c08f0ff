#include "gamecore/modules/stall/StallModel.h"

#include <cstdio>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/HiddenEquips.h"

bool StallModel::isLoadedMoHe(const GoodsModel& goods) {
    if (!GameUtil::isGoodEquip(goods.getKind()) && !GameUtil::isGoodClothes(goods.getKind())) return false;
    const auto& cores = HiddenEquips::getCannotSeeEquips();
    return std::any_of(goods.p_goods.stones.begin(), goods.p_goods.stones.end(), [&](int64_t stone) {
        return std::any_of(cores.begin(), cores.end(), [&](auto& core) { return core.id == stone; });
    });
}

std::vector<GoodsModel*> StallModel::getBagGoods() {
    return BagModel::getInstance().goods(
        [](const GoodsModel& g) { return g.p_goods.id > 0 && !g.p_goods.bind && !isLoadedMoHe(g); });
}

std::string StallModel::nameForSale(const GoodsModel& goods) {
    const std::string name = goods.itemConfig ? std::string(goods.itemConfig->name) : "";
    return GameUtil::getNameWithRonglian(GameUtil::getNameWithSuit(name, goods.p_goods.shenhua_level > 0),
                                         goods.p_goods.ronglian);
}

std::string StallModel::unitPriceOf(const p_stall_goods& offer) {
    const int64_t num = std::max(1, offer.num);
    if (offer.price % num == 0) return std::to_string(offer.price / num);
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", double(offer.price) / double(num));
    return text;
}
