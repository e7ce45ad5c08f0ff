#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class GoodsModel;
class Label;
namespace ArsenalModel {
struct Set;
}

/// Sets crystals into beast-soul gear: ten of one kind and grade wake their set.
class ArsenalInlayView : public BaseLayer {
public:
    explicit ArsenalInlayView(Size room);

private:
    void show(const GoodsModel* piece);
    void showSet(const GoodsModel* piece);
    void showGems(const ArsenalModel::Set& set, int crystal);
    void tapCrystal(GoodsModel& crystal);
    void takeOut();

    Layout layout_;
    GoodsItem *piece_, *crystal_;
    Label *name_, *crystalName_, *set_, *rule_, *hint_;
    class CostLine* price_;
    class UIButton* takeOut_;
    Node *here_, *setBand_, *attributes_ = nullptr, *gems_ = nullptr;
    class PieceGrid* gear_;
};
