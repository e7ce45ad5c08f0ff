#pragma once
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/common/goods/GoodsRules.h"

/// What a catch consists of: everything in its gift, several times over.
inline std::vector<GameUtil::GiftGoods> giftOf(int gift, int times) {
    auto goods = GameUtil::getGiftGoodsIdByGiftId({gift});
    for (auto& some : goods) some.count *= times;
    return goods;
}
