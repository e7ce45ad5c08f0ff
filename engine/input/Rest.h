#pragma once

namespace Touches {
/// Seconds since the last finger left the screen; none while one is down.
double rest();
}  // namespace Touches
