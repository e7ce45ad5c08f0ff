#include "gamecore/common/Leaders.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

void ui::addLeaders(Node& to, const Rect& visible, float calm, int z) {
    constexpr float kHigh = 720;                // the screen that they are painted for
    constexpr float kOuter = 60, kInner = 365;  // between them somebody stands, from the edge of his picture
    const float room = (visible.width - calm) / 2;
    const float scale = std::min(visible.height / kHigh, room / (kInner - kOuter));
    const float beyond = std::clamp(kInner * scale - room, 0.f, kOuter * scale);  // only his hill goes on there
    for (const bool atRight : {false, true}) {
        Node* leader = to.addChild(newSpr(atRight ? "#host/right.png" : "#host/left.png"),
                                   {atRight ? visible.right() + beyond : visible.x - beyond, visible.y}, z);
        if (!leader) continue;
        leader->setAnchorPoint({atRight ? 1.f : 0.f, 0});
        leader->setScale(scale);
    }
}
