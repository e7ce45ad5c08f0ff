#pragma once

namespace art {

/// The art package is drawn small, its floor tiles 64 × 32: too small for a phone held at arm's length.
inline constexpr double mapScale = 1.5;
/// Creatures stand out a little from their surroundings, as in most games of this kind.
inline constexpr double figureScale = 1.65;
/// Our own figures: pixels for one unit of the model, which makes a hero about 88 pixels tall.
inline constexpr double heroPixels = 54;

}  // namespace art
