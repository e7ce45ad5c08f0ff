#include "gamecore/common/goods/RewardGroup.h"

#include <algorithm>

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"

static constexpr float kGap = 10;

RewardGroup::RewardGroup(Size room, float largest) : Node(room), largest_(largest) { setAnchorPoint({0.5f, 0.5f}); }

void RewardGroup::setGoods(const GoodsList& goods) {
    constexpr float kLeast = 0.75f, kLarge = 1.1f;  // a single row of large ones is the calmest look
    removeAllChildren();
    used_ = 0;
    if (goods.empty()) return;
    const Size room = getContentSize();
    const auto fitting = [](float length, int count) {
        return ((length + kGap) / float(count) - kGap) / GoodsItem::kSize;
    };
    int columns = 0;
    float scale = 0;
    for (int rows = 1; rows <= goods.size() && scale < kLarge; ++rows) {
        const int beside = (goods.size() + rows - 1) / rows;
        const float now = std::min({largest_, fitting(room.width, beside), fitting(room.height, rows)});
        if (now > scale + 0.05f) scale = now, columns = beside;
    }
    used_ = GoodsItem::kSize;
    if (scale < kLeast) {  // too many for one look
        addChild(make<RewardRow>(goods, RewardRow::Options{.width = room.width, .centered = true}), getBox().center());
        return;
    }
    const float step = GoodsItem::kSize * scale + kGap;
    const int rows = (goods.size() + columns - 1) / columns;
    used_ = step * float(rows) - kGap;
    for (int i = 0; i < goods.size(); ++i) {
        const int row = i / columns, inRow = std::min(columns, goods.size() - row * columns);
        addChild(make<GoodsItem>(goods[size_t(i)],
                                 GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = scale}),
                 {room.width / 2 + (float(i % columns) - float(inRow - 1) / 2) * step,
                  room.height / 2 + (float(rows - 1) / 2 - float(row)) * step});
    }
}
