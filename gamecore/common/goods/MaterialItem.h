#pragma once
#include "gamecore/ui/BaseLayer.h"

class CountTag;
class GoodsItem;
class Label;

/// What something costs of an item: "12/20", how many are in the bag of how many it takes. Short of it, the item is
/// grey and the number red. It follows the bag by itself; a tap tells what it is.
///     material = layout.add(this, make<MaterialItem>(), "material");
///     material->setNeed(row.itemId, row.num);
class MaterialItem : public BaseLayer {
public:
    explicit MaterialItem(int typeid_ = 0, int64_t need = 0, float scale = 1);
    void setNeed(int typeid_, int64_t need);  // 0: an empty cell
    void tellCountIn(Label& beside);          // in full print, in place of its own
    bool isEnough() const;
    void onEnter() override;
    void onExit() override { bag_.end(); }

private:
    void observe();
    void refresh() override;

    int type_;
    int64_t need_;
    GoodsItem* item_;
    CountTag* count_;
    Label* beside_ = nullptr;
    Scope bag_;
};
