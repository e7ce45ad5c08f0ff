#pragma once

namespace art {

/// The art package's heroes are 52 pixels tall and its floor tiles 64 × 32: too small for a phone held at arm's length.
inline constexpr double mapScale = 1.5;
/// Figures stand out a little from their surroundings, as in most games of this kind: heroes come to about 86 pixels.
inline constexpr double figureScale = 1.65;

}  // namespace art
