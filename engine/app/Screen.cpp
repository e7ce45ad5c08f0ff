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
    Root root;
    float pixelsPerPoint = 1;
};
State& state() {
    State& s = singleton<State>();
    if (s.root.getContentSize() == Size{}) s.root.setContentSize(Screen::kDesign);
    return s;
}
}  // namespace

Node& Screen::root() { return state().root; }
Size Screen::size() { return state().root.getContentSize(); }
float Screen::pixelsPerPoint() { return state().pixelsPerPoint; }

void Screen::setPixels(int width, int height) {
    const float scale = std::max(1.f, std::min(float(width) / 1280, float(height) / 720));
    state().pixelsPerPoint = scale;
    state().root.setContentSize({float(width) / scale, float(height) / scale});
}
