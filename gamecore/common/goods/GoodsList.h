#pragma once
#include <vector>

#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/config/Cells.h"
#include "proto/p_goods.h"
#include "proto/p_reward.h"

/// Goods in whatever form somebody lists them: records of the server, pairs or rewards of a table, the content of a
/// gift.
class GoodsList {
public:
    GoodsList() = default;
    GoodsList(std::vector<p_goods> records) : goods_(std::move(records)) {}
    GoodsList(const std::vector<IdCount>& pairs);  // bound as their items are
    GoodsList(const std::vector<Reward>& rewards);
    GoodsList(const std::vector<GameUtil::GiftGoods>& gift);
    GoodsList(const std::vector<p_reward>& rewards);

    auto begin() const { return goods_.begin(); }
    auto end() const { return goods_.end(); }
    const p_goods& operator[](size_t i) const { return goods_[i]; }  // from 0
    int size() const { return int(goods_.size()); }
    bool empty() const { return goods_.empty(); }

private:
    void add(int typeid_, int64_t count, bool bind);
    std::vector<p_goods> goods_;
};

/// Something of every kind and quality, also bound, worn out or many of it: what a full bag looks like.
std::vector<p_goods> sampleGoods(int count = 26);
