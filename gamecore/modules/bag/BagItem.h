#pragma once
#include "gamecore/common/goods/GoodsItem.h"

class AnimationView;
class CellStore;

/// A cell of the bag: an item with its advice (better than what is worn), an empty cell, or a locked one that a tap
/// offers to open.
class BagItem : public GoodsItem {
public:
    enum class Place { Cell, Sorted };            // a sorted list neither moves things nor opens cells
    explicit BagItem(Place place = Place::Cell);  // of the bag
    BagItem(Place place, CellStore& store);
    void show(GoodsModel* goods, int position);
    void onEnter() override;

protected:
    void isTouchEnable() override;
    std::string getImgPath() const override;
    void createAndRemove() override;
    void clickedHandler() override;

private:
    bool hasGoods() const { return getModel() && getModel()->p_goods.id != 0; }
    bool isLocked() const;
    void offerExtension() const;

    Place place_;
    CellStore& store_;
    int position_ = 0;
    AnimationView* openGridAnimation_ = nullptr;
};
