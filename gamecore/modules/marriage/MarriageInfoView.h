#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class Sprite;

/// The two beside each other, how they stand, and what can be done about it.
class MarriageInfoView : public BaseLayer {
public:
    static constexpr Size kSize{330, 502};
    MarriageInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void showSingle();
    void showBound();

    Layout layout_{"MarriageInfoView"};
    Sprite *lover_, *bond_;
    Label *name_, *asks_;
    Node* now_ = nullptr;  // what depends on how they stand
};
