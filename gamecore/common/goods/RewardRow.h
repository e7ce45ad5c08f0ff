#pragma once
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;

/// Rewards side by side, each with its count and bound mark; a tap tells what it is. What is too long scrolls.
///     layout.add(this, make<RewardRow>(row.rewards, RewardRow::Options{.width = 420}), "rewards");
class RewardRow : public Node {
public:
    struct Options {
        float width = 350;
        float scale = 1;  // of the cells
        float gap = 8;
        bool centered = false;
    };
    explicit RewardRow(GoodsList goods) : RewardRow(std::move(goods), Options{}) {}
    RewardRow(GoodsList goods, Options options);
    /// Cells are used again: made for rows of long lists. Centred ones begin where the longest of those, of so many, does.
    void setGoods(GoodsList goods, int longest = 0);

private:
    GoodsList goods_;
    Options options_;
    bool tellsGrades_ = false;
    TableView* list_ = nullptr;
    Node* more_ = nullptr;  // "there is more to the right"
};
