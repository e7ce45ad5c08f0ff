#pragma once
#include <cstdint>
#include <string_view>

#include "engine/base/Geometry.h"

class Painter;

enum class Face : uint8_t { Text, Title };

/// How text looks; everything but the text itself.
struct TextStyle {
    float size = 20;
    Color color;
    Face face = Face::Text;
    float stroke = 0;  // width in points
    Color strokeColor{0, 0, 0, 255};
    Vec2 shadow;  // offset; none at (0, 0)
    Color shadowColor{0, 0, 0, 200};
    Color gradientEnd{0, 0, 0, 0};  // transparent: no gradient; else from `color` at the top down to this one
    bool operator==(const TextStyle&) const = default;
};

/// Text, sharp at any scale of the layers around it.
namespace Font {
float advance(char32_t glyph, Face face, float size);
float width(std::string_view utf8, Face face, float size);
float lineHeight(Face face, float size);  // about 1.25 × size
/// One line with its lower-left corner at `at`.
void drawLine(Painter& painter, std::string_view utf8, Vec2 at, const TextStyle& style, Color tint = {});
/// Steps over one character; a broken byte counts as one '?'.
char32_t next(std::string_view& utf8);
/// The same, as it is printed: a colon or comma after Chinese is a Chinese one, whichever was typed.
char32_t nextPrinted(std::string_view& utf8, char32_t before);
/// Whether a line may end between two characters: not inside a word or number, nor before a blank or closing
/// punctuation, nor after an opening bracket.
bool mayBreak(char32_t before, char32_t next);
}  // namespace Font
