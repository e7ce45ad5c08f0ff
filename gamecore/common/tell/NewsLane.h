#pragma once
#include <string_view>

#include "engine/base/Geometry.h"

class Node;

/// While one plays, what is told for a moment stands between the hero's feet and the chat, each kind in its row:
/// notices (NotifyOnScreen), the plate of strength, things on their way into the bag, "auto-fight". No window lies
/// under it.
namespace NewsLane {
bool isOpen();          // neither a window nor a speaker has the middle of the screen
Node& layer();          // below the windows; above them while one is open, as it tells of what one does there
float noticeRow();      // middle of the uppermost row; experience that counts up stays free
float tipRow();         // of the lowest one
float besideTracker();  // the left edge of the column that tells what one gains
Vec2 gainsRow();        // where money and experience gained begin, from the middle of the screen
bool hasCard();         // a new thing is offered where the lower rows are
/// The plate of strength and what flies into the bag take turns; a card waits for both kinds of growth.
bool isTaken(std::string_view name);
inline constexpr std::string_view kStrength = "strength", kAttributes = "attributes", kGained = "gained",
                                  kCounter = "counter";
}  // namespace NewsLane
