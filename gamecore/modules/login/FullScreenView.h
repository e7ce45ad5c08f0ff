#pragma once
#include <string_view>

#include "gamecore/ui/BaseLayer.h"

/// A screen of the login road: the 960 × 640 design in the middle, as large as fits, with its background filling the
/// whole screen whatever its shape.
class FullScreenView : public BaseLayer {
public:
    static constexpr int kZ = 0;
    FullScreenView();
    bool onTouchBegan(const Touch&) override { return true; }  // nothing below is reached
    virtual void leave() { removeSelf(); }

protected:
    Node* setBackground(std::string_view picture);
    /// The picture of the whole game, as before everything else.
    Node* setTitle() { return setBackground("platform/loginBj.jpg"); }
    /// The visible area in this view's own coordinates.
    Rect getVisible() const;
};
