/*
 * Keeps the root node and works out how its points map to window pixels. setPixels() fixes the
 * size in points and then calls fitInto(); a later resize needs fitInto() alone, which changes
 * scale and margins but not that size.
 */
#include "engine/app/Screen.h"

#include "engine/base/Singleton.h"
#include "engine/node/Node.h"

namespace {
struct Root : Node {
    Root() {
        setName("screen");
        enterAsRoot();
    }
};
struct State {
    State() { root.setContentSize(Screen::kDesign); }
    Root root;
    float pixelsPerPoint = 1;
    Rect area{0, 0, Screen::kDesign.width, Screen::kDesign.height};
};
State& state() { return singleton<State>(); }
}  // namespace

Node& Screen::root() { return state().root; }
Size Screen::size() { return state().root.getContentSize(); }
float Screen::pixelsPerPoint() { return state().pixelsPerPoint; }
Rect Screen::area() { return state().area; }

void Screen::setPixels(int width, int height) {
    // 2560 × 1440 gives scale 2, so 1280 × 720 points.
    const float scale = std::max(1.f, std::min(float(width) / 1280, float(height) / 720));
    state().root.setContentSize({float(width) / scale, float(height) / scale});
    fitInto(width, height);
}

void Screen::fitInto(int width, int height) {
    State& s = state();
    const Size all = size();
    // The smaller ratio wins: 1280 × 720 points in 1600 × 720 pixels keep scale 1, with 160 pixels
    // free on either side.
    s.pixelsPerPoint = std::min(float(width) / all.width, float(height) / all.height);
    const float w = std::round(all.width * s.pixelsPerPoint), h = std::round(all.height * s.pixelsPerPoint);
    s.area = {std::floor((float(width) - w) / 2), std::floor((float(height) - h) / 2), w, h};
}
