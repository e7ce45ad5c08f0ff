#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Gives a seal other luck for seal stones.
class MagicSealRecastView : public BaseLayer {
public:
    explicit MagicSealRecastView(Size room);

private:
    void show(const GoodsModel* seal);
    void recast();

    Layout layout_;
    class GoodsItem* seal_;
    class MaterialItem* stones_;
    class Label *name_, *material_;
    Node *luck_ = nullptr, *about_;  // what it does, for who has none
    class UIButton* recast_;
    class PieceGrid* seals_;
};
