#pragma once
#include <functional>

#include "engine/node/Node.h"
#include "gamecore/ui/Theme.h"

/// Covers the whole screen, wherever its parent stands and however that is scaled, and lets no touch through: what lies
/// behind a modal pop-up.
class ScreenCover : public Node {
public:
    struct Options {
        Color color = ui::color::veil;
        bool blurred = false;           // over a blurred copy of the screen as it is now
        std::function<void()> onTouch;  // for pop-ups that close when something beside them is touched
    };
    ScreenCover() : ScreenCover(Options{}) {}
    explicit ScreenCover(Options options);
    void onEnter() override;
};

namespace ui {
/// Everything dark but a round hole with all of a button. Goes at the first touch, which still reaches what it hit.
Node* createClippingCircleNode(const Node& button);
}  // namespace ui
