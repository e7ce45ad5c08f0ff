#pragma once

namespace NewerGuideController {
/// Whatever he has earned by his minutes online and not fetched yet: the next gift, without a look at the list.
void requestOnLineReward();
}  // namespace NewerGuideController
