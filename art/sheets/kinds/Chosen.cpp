// The three heroes among whom a player chooses, as `art/heroes` photographed them: to the hips, and from near for talks and
// portraits.
#include <filesystem>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Medallion.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

Painted chosen(const Entry& e) {
    const bool near = e.has("head") || e.has("speaks");
    const std::string name = e.value("chosen") + (near ? "-near" : "");
    const auto folder = std::filesystem::path(supplies().looks).parent_path().parent_path() / "heroes/photographs";
    const auto hero = Picture::load(folder / (name + ".webp"));
    if (!hero) return missing("photograph " + name), Painted{};
    if (!near) return {*hero, {}};
    if (e.has("speaks")) {  // as wide as the place, cut off below by the strip of words
        const int h = std::min(hero->h, hero->w * e.h / e.w);
        return speaking(e, hero->cut({0, hero->h - h, hero->w, h}));
    }
    return medallion(e, [&](Canvas& c, float x, float y, float r) {
        const Mask disc = c.circle(x, y, r);
        c.fade(disc, Tint(0x3c6474), Tint(0x0c1a24));
        c.fill(c.circle(x, y - r * 0.1f, r * 0.45f).blurred(r * 0.5f * float(c.detail())) * disc,
               Tint(0x8cc4d0, 0.45f));
        const float side = 3.1f * r;  // the face fills the ring
        paintWithin(c, disc, [&](Canvas& inner) { inner.picture(*hero, x - side / 2, y - side * 0.46f, side, side); });
        c.innerShadow(disc, r * 0.22f, 0, 2, 0.6f);
    });
}

}  // namespace

KindTable chosenKinds() { return {{"chosen", chosen}}; }

}  // namespace art
