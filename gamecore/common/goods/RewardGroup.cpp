/*
 * Fits goods into a fixed room by trying one row, two rows and so on, and keeps the arrangement
 * with the largest cells. Where even those come out too small, one scrolling RewardRow takes over.
 * Each setGoods rebuilds the children and the used height, so getUsedHeight is read after it.
 */
#include "gamecore/common/goods/RewardGroup.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/ui/ui.h"

static constexpr float kGap = 10, kName = 28;

RewardGroup::RewardGroup(Size room, float largest, bool isNamed) : Node(room), largest_(largest), isNamed_(isNamed) {
    setAnchorPoint({0.5f, 0.5f});
}

void RewardGroup::setGoods(const GoodsList& goods) {
    constexpr float kLeast = 0.75f, kLarge = 1.1f;  // a single row of large ones is the calmest look
    removeAllChildren();
    used_ = 0;
    if (goods.empty()) return;
    const Size room = getContentSize();
    const float below = isNamed_ ? kName : 0;
    // The scale at which `count` cells fill a length. They have one gap fewer than cells, hence
    // the gap added first: three in 330 get 340 / 3 - 10, about 103 each.
    const auto fitting = [](float length, int count, float more = 0) {
        return ((length + kGap) / float(count) - kGap - more) / GoodsItem::kSize;
    };
    int columns = 0;
    float scale = 0;
    for (int rows = 1; rows <= goods.size() && scale < kLarge; ++rows) {
        const int beside = (goods.size() + rows - 1) / rows;
        const float now = std::min({largest_, fitting(room.width, beside), fitting(room.height, rows, below)});
        // One more row has to gain over 0.05, or fewer rows win. While columns is 0 so is scale,
        // and the RewardRow branch returns before anything is divided by it.
        if (now > scale + 0.05f) scale = now, columns = beside;
    }
    used_ = GoodsItem::kSize;
    if (scale < kLeast) {  // too many for one look
        addChild(make<RewardRow>(goods, RewardRow::Options{.width = room.width, .centered = true}), getBox().center());
        return;
    }
    const float step = GoodsItem::kSize * scale + kGap;
    const int rows = (goods.size() + columns - 1) / columns;
    const float down = step + below;
    used_ = down * float(rows) - kGap;
    for (int i = 0; i < goods.size(); ++i) {
        const int row = i / columns, inRow = std::min(columns, goods.size() - row * columns);
        // A short last row is centred by its own count: of 7 goods in 3 columns the last stands
        // alone at offset 0. Names hang below, so the cells move up by half of one.
        const Vec2 at{room.width / 2 + (float(i % columns) - float(inRow - 1) / 2) * step,
                      room.height / 2 + below / 2 + (float(rows - 1) / 2 - float(row)) * down};
        addChild(make<GoodsItem>(goods[size_t(i)],
                                 GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = scale}),
                 at);
        const auto* item = isNamed_ ? gameconfig::itemVO[goods[size_t(i)].typeid_] : nullptr;
        if (!item) continue;
        Node* name = addChild(ui::newLabelViaGoodsColor(std::string(item->name), 18, item->color),
                              at - Vec2{0, (GoodsItem::kSize * scale + kName) / 2 + 2});
        name->setScale(std::min(1.f, (step - 4) / std::max(1.f, name->getContentSize().width)));
    }
}
