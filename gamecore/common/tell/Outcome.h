#pragma once
#include "engine/node/Node.h"
#include "gamecore/common/goods/GoodsList.h"

namespace ui {
/// "挑战成功" in light that turns, or "挑战失败" in embers, over the upper edge of whatever tells how a fight ended, and
/// below it the land that was fought for.
void addOutcome(Node& window, bool won, bool showsLand = true);   // not where the window has a picture of its own
Owned<Node> newOutcome(bool won, const std::string& words = "");  // alone; its own words: of what is no fight
/// "获得道具：" and the things, together in the middle of their line.
Owned<Node> newSpoils(const std::string& caption, GoodsList goods);
/// The same golden light alone: behind what somebody is about to take.
Owned<Node> newRays();
/// What a window is about that only asks for a number or a name, in that light.
Owned<Node> newInLight(std::string_view picture, float size = 110);
}  // namespace ui
