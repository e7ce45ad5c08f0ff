#pragma once
#include "gamecore/ui/BaseLayer.h"

/// A page that slides in over its window from one side; a touch beside it sends it back.
class SidePanel : public BaseLayer {
public:
    enum class From { Left, Right };
    /// Fills `room` of the window.
    SidePanel(Size room, From side, Owned<Node> page);
    void onEnter() override;
    bool onTouchBegan(const Touch& touch) override { return isHit(touch.at); }
    void onTouchEnded(const Touch& touch) override;

private:
    Vec2 placeOf(bool isShown) const;
    void slide(bool in);
    Node *veil_, *page_;
    const From side_;
    bool moves_ = false;
};
