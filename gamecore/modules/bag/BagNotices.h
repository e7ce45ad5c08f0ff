#pragma once

/// Reminds the player on the main screen that his bag is nearly full, or that he has no medicine left.
namespace BagNotices {
void init();
}
