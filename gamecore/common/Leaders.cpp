#include "gamecore/common/Leaders.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gamecore/ui/ui.h"

void ui::addLeaders(Node& to, const Rect& visible, float calm, int z) {
    constexpr float kHigh = 720;                // the screen that they are painted for
    constexpr float kOuter = 60, kInner = 365;  // between them somebody stands, from the edge of his picture
    const float room = (visible.width - calm) / 2;
    // where there is room they stand so near that the screen ends at their knees
    constexpr float kNear = 1.3f;
    const float scale = std::min(kNear * visible.height / kHigh, room / (kInner - kOuter)),
                below = std::min(0.f, visible.height - scale * kHigh);
    const float beyond = std::clamp(kInner * scale - room, 0.f, kOuter * scale);  // only his hill goes on there
    const Size size{visible.width, visible.height};
    Node* stage = to.addChild(make<ClipNode>(size), {visible.x, visible.y}, z);
    for (const bool atRight : {false, true}) {
        Node* leader = stage->addChild(newSpr(atRight ? "#host/right.png" : "#host/left.png"),
                                       {atRight ? size.width + beyond : -beyond, below});
        if (!leader) continue;
        leader->setAnchorPoint({atRight ? 1.f : 0.f, 0});
        leader->setScale(scale);
    }
}
