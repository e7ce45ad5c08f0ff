#pragma once
#include <functional>
#include <optional>
#include <string>

#include "gamecore/common/tell/GuideTip.h"

/// Points new players at a widget. The arrow is a child of its target: it moves, hides and goes with it, and a widget
/// has one at most.
namespace SystemGuideModule {

inline constexpr int kLevelLimit = 100;  // from here on nobody needs arrows

struct Arrow {
    std::string text = "点击这里";
    std::optional<GuideTip::Dir> dir;  // none: by the place on the screen
    Vec2 offset;
    std::optional<Vec2> point;  // in the target; none: its middle
    Size around;                // of what lies there, a row of a list
    /// Given on a button: a click on it takes the arrow away. False: nothing else does; else the first touch anywhere.
    std::optional<bool> touchDismiss;
    bool levelCheck = true;       // false: shown at any level
    std::function<bool()> waits;  // it comes when this is over
};
void addGuideOnViewChild(Node* target, const Arrow& arrow = {});
void removeGuideOnViewChild(Node* target);

}  // namespace SystemGuideModule
