#pragma once
#include "engine/node/Node.h"

/// The shade under the topmost window: what lies below, the map or another window, steps back. It follows the stack by
/// itself and lets every touch through. `DataGlobal().blackLayer` is it.
class WindowVeil : public Node {
public:
    /// Right under this window, which has just become the topmost.
    static void lieUnder(Node& window, bool isOverAnother);
    static void leave();

    void onEnter() override;
    void visit(Painter& painter) override;
    void draw(Painter& painter) override;

private:
    Ref<> window_;
    Color shade_;
};

namespace ui {
/// The soft shadow that a frame of this size throws on what lies behind it; goes under the frame, at (0, 0).
Owned<Node> newShadow(Size frame);
}  // namespace ui
