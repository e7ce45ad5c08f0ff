#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "art/common/Picture.h"

typedef struct _cairo cairo_t;

namespace art {

/// Where the painter finds what it paints with. Set once, before any painting.
struct Supplies {
    std::string packages;  // the folder of art packages
    std::string brushFont, plainFont;
    std::string looks;  // recipe of what heroes wear
};
void openSupplies(Supplies supplies);
const Supplies& supplies();

/// One line of letters, as large as the box allows, centred in it by what is visible.
void brushText(cairo_t* cairo, const std::string& utf8, float x, float y, float w, float h, float maxSize = 999);
/// The same in the upright heavy face of numbers.
void plainText(cairo_t* cairo, const std::string& utf8, float x, float y, float w, float h, float maxSize = 999,
               double slant = 0.12);
float plainSize(const std::string& utf8, float w, float h);  // at which a text fills such a box
/// A symbol of the icon set ("crossed-swords"), filled, in a square box.
void symbol(cairo_t* cairo, const std::string& name, float x, float y, float size);

/// Draws one half of a thing, from x = 0 outwards, and its mirror image on the other side of `axis`.
void mirrored(cairo_t* cairo, double axis, const std::function<void()>& half);

/// A painted object by its code ("1f381") or a file of the packages; none when missing.
const Picture* object(const std::string& code);
const Picture* packaged(const std::string& path);

void missing(const std::string& what);
/// Letters, symbols and objects that were asked for and not found; the run fails with them.
std::vector<std::string> takeMissing();

}  // namespace art
