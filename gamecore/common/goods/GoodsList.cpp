#include "gamecore/common/goods/GoodsList.h"

#include <algorithm>

#include "gameconfig/itemVO.h"

void GoodsList::add(int typeid_, int64_t count, bool bind) {
    if (typeid_)
        goods_.push_back({.typeid_ = typeid_, .num = int32_t(std::clamp<int64_t>(count, 0, INT32_MAX)), .bind = bind});
}

GoodsList::GoodsList(const std::vector<IdCount>& pairs) {
    for (const auto& [id, count] : pairs) {
        const auto* row = gameconfig::itemVO[id];
        add(id, count, row && row->bind);
    }
}
GoodsList::GoodsList(const std::vector<Reward>& rewards) {
    for (const Reward& reward : rewards) add(reward.id, reward.count, reward.isBound());
}
GoodsList::GoodsList(const std::vector<GameUtil::GiftGoods>& gift) {
    for (const auto& goods : gift) add(goods.typeid_, goods.count, goods.bind);
}
GoodsList::GoodsList(const std::vector<p_reward>& rewards) {
    for (const p_reward& reward : rewards) add(reward.key, reward.val, reward.val2 == 1);
}

std::vector<p_goods> sampleGoods(int count) {
    const auto& rows = gameconfig::itemVO.rows();
    const size_t step = std::max<size_t>(1, rows.size() / size_t(std::max(count, 1)));
    std::vector<p_goods> goods;
    for (size_t i = 0; i < rows.size() && int(goods.size()) < count; i += step) {
        const auto& row = rows[i];
        const int n = int(goods.size()) + 1;
        p_goods one{.id = 1000 + n,
                    .typeid_ = row.typeid_,
                    .num = row.diejiaNum > 1 ? std::min(row.diejiaNum, n * n) : 1,
                    .bind = n % 3 == 0,
                    .bagid = 1,
                    .position = n,
                    .name = std::string(row.name)};
        if (row.naijiudu > 0) one.endurance = row.naijiudu, one.current_endurance = n % 8 ? row.naijiudu : 0;
        goods.push_back(std::move(one));
    }
    return goods;
}
