#pragma once

/// Reminds the player on the main screen that his bag is nearly full, or that he has no medicine left.
namespace BagNotices {
void init();
/// Asks whether he wants to go where spare gear is taken.
void askForRecycling();
}  // namespace BagNotices
