#pragma once

/// Reminds the player on the main screen that his bag is nearly full, or that he has no medicine left.
namespace BagNotices {
void init();
/// Opens what takes spare gear from him, or his bag.
void makeRoom();
}  // namespace BagNotices
