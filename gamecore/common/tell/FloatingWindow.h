#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/RedPoint.h"

/// A small grid of icon buttons that points at the button it came from. Picking one runs it and closes the window, a
/// touch outside only closes it.
class FloatingWindow : public BaseLayer {
public:
    struct Entry {
        std::string normal, pressed;  // icon
        std::function<void()> click;
        bool glows = false;
        RedMark red;
        std::string group = {};  // two words beside the rows of all that follow each other in one
    };
    struct Options {
        Vec2 button;          // its middle on the screen
        float distance = 40;  // from there to the arrow's tip
        bool below = false;   // hangs below the button; else stands above it
        std::vector<Entry> entries;
        int columns = 4;
        bool aside = false;  // begins at its button and goes on to the right: whoever stands in the middle stays free
        float free = 0;      // at the right edge of the screen: the skills
        Size itemSize{74, 74};
        Vec2 gap{5, 5};
    };
    explicit FloatingWindow(Options options);
    void onEnter() override;

private:
    Node *panel_ = nullptr, *arrow_ = nullptr;
};

namespace ui {
FloatingWindow* createFloatingWindow(FloatingWindow::Options options);
}
