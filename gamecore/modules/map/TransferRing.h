#pragma once
#include "gamecore/scene/map/Coordinate.h"
#include "gamecore/ui/BaseLayer.h"

class GoodsModel;
class Label;
class UIButton;

/// The ring that carries its bearer to any place of his map, when it is not resting: what it is doing, and the button
/// that lets taps fly instead of walk.
class TransferRing : public Node {
public:
    TransferRing();
    void onEnter() override;
    bool carryTo(Tile to);  // false: he has to walk

private:
    void show();
    static const GoodsModel* worn();  // nothing without a ring
    static int secondsLeft();

    bool flies_ = false;
    Label* line_;
    UIButton* mode_;
};
