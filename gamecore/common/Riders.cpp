/*
 * Stands one picture at each lower corner of the visible area, anchored at its outer edge so that
 * it grows inwards.
 */
#include "gamecore/common/Riders.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

void ui::addRiders(Node& to, const Rect& visible, float calm, int z) {
    constexpr float kWide = 400;  // either group
    // Half of what `calm` leaves, against the group's width: 1280 with 600 calm gives 340 / 400 =
    // 0.85.
    const float scale = std::clamp((visible.width - calm) / 2 / kWide, 0.6f, 1.1f);
    for (const bool atRight : {false, true}) {
        Node* group = to.addChild(newSpr(atRight ? "#host/right.png" : "#host/left.png"),
                                  {atRight ? visible.right() : visible.x, visible.y}, z);
        if (!group) continue;
        group->setAnchorPoint({atRight ? 1.f : 0.f, 0});
        group->setScale(scale);
    }
}
