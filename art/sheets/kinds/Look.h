#pragma once
#include <string>

#include "art/sheets/paint/Canvas.h"

/// The one look of the game: lacquered wood, carved stone, gold, and gems for what can be pressed.
namespace art::look {

extern const Ramp gold, paleGold, bronze, wood, lacquer, stone, iron, silver, ruby, sapphire, emerald, amber, violet,
    fire, ice;
const Ramp& ramp(const std::string& name);  // "red" and "ruby" are one; gold for an unknown name

/// The glow of a named colour.
Tint light(const std::string& name);
Tint qualityColor(int quality);  // 1 white … 9 gold, as the client's palette has them

inline constexpr Tint ink{0x120806u};  // darkest line around things

/// A raised rim along the inner edge of a shape, with dark lines on both sides. Returns what is left inside.
Mask rim(Canvas& canvas, const Mask& shape, float width, const Ramp& metal = gold);
/// The reading surface: dark and warm, darker towards its edges.
void surface(Canvas& canvas, const Mask& shape, Tint top, Tint bottom, float shade = 0.5f);
/// Clouds and thunder as old bronzes have them: squares that turn in on themselves, in rows all over the picture.
Mask thunder(const Canvas& canvas, float size, float width);
/// A meander in an upper left corner; the others are mirrored.
void frets(Canvas& canvas, float inset, float size, float width, const Ramp& metal, bool top = true,
           bool bottom = true);
/// A glossy upper half, as on polished gems; `light` is what they mirror.
void gloss(Canvas& canvas, const Mask& shape, float strength, Tint light = {1, 1, 1});
/// Metal letters with a dark rim and a soft shadow.
void letters(Canvas& canvas, const Mask& text, const std::string& style, float rimWidth = 2);
/// Light behind a thing, gone before the picture's edge.
void halo(Canvas& canvas, Tint color, float strength = 0.8f);
/// A floor that runs away from the viewer: joints between slabs in rows, or between boards.
struct Paving {
    float x0, top;         // where its lines meet, and where it ends at the back
    float reach, horizon;  // how fast it runs away, and how far above its end it would vanish
    float slab;            // a slab's width where depth is 1
    float rows;            // rows for each depth; 0 for boards
    bool bonded = false;   // every other row is moved by half a slab

    struct Spot {
        float column, row;  // which slab it is
        float near;         // 1 where slabs are easily told apart, 0 where they melt together
        float joint;        // how much of this point is joint
    };
    Spot at(float x, float y) const;
};
/// The dark board, with a golden edge, in which a wall ends above the floor.
void skirting(Canvas& canvas, float foot);
/// The floor below its top, lit around x0.
void pave(Canvas& canvas, const Paving& paving, Tint dark, Tint lit);
/// A sign cast in metal and polished: rounded edges, a bright shoulder, a dark rim and a shadow on its ground.
void cast(Canvas& canvas, const Mask& sign, const Ramp& metal, float bevel);
/// A symbol or object with a dark rim, standing out of its ground.
void objectOn(Canvas& canvas, const std::string& code, float x, float y, float size, float degrees = 0);

}  // namespace art::look
