#pragma once
#include <string>

#include "engine/node/Node.h"

/// The one arrow that leads through the windows: above all of them, beside its control wherever that goes, and gone
/// with it. A touch takes it away and still reaches what it hit.
namespace GuideArrow {
struct Look {
    std::string text = "点击这里";
    int dir = 0;        // of its bubble, as GuideTip::Dir; 0: by the place on the screen
    bool dark = false;  // all else turns dark; that ends with the arrow
};
void pointAt(Node& control, const Look& look);
void remove();
bool isShown();
}  // namespace GuideArrow
