#pragma once
#include "engine/draw/Font.h"
#include "engine/draw/Picture.h"

/// One character as it was drawn for the device.
struct Glyph {
    Picture picture;  // no texture: nothing to see
    Vec2 offset;      // of its upper-left corner from the pen on the baseline, device pixels, y up
};

/// Glyphs are drawn once per face, size and stroke at device resolution and then live in shared textures.
namespace Glyphs {
struct Strike {
    Face face = Face::Text;
    Vec2 size;         // of the em, device pixels
    float stroke = 0;  // device pixels
};
/// `shift` moves it to the right by quarters of a pixel, 0 to 3.
const Glyph& find(char32_t code, const Strike& strike, int shift);
float advance(char32_t code, Face face);  // per em
/// A white place beside the glyphs.
const Picture& whiteSpot();
/// Between two frames: starts afresh when there are far more than are in use. A line that begins after so many new ones
/// shows those it lacks in the next frame: a new window has hundreds.
void tidy(int newOnes);
void beginLine();
}  // namespace Glyphs
