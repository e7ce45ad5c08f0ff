#pragma once

namespace AnimationManager {
/// Megabytes of all figures and effects that somebody shows, also while they are on their way.
double shownMegabytes();
}  // namespace AnimationManager
