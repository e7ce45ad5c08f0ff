#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Head.h"
#include "art/figures/model/Hero.h"

namespace art {

struct Features;

/// Whose features (model/Face) somebody has.
std::string faceName(const Outfit& o);

/// The line on a head, by the angle from its front, where something begins.
struct Brim {
    std::vector<std::pair<float, float>> points;
    float at(float angle) const;
};

/// The place of somebody's head, and the tools for all that grows or is worn on it (Visage, Hair, Helmets, Crowns). They
/// measure in tenths of a person, from between his ears: aside to his left, up, ahead.
class Bust {
public:
    Bust(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
    /// The same head, made into another sculpture.
    Bust(Sculpture& s, const Bust& as);

    Vec at(float side, float high, float front) const;
    Vec at(Vec v) const { return at(v.x, v.y, v.z); }
    /// The same for those who outlive it.
    std::function<Vec(Vec)> places() const;
    /// A hoop about the head, a little lower behind.
    Ring around(float high, float r) const;

    void limb(const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) const;
    void ball(Vec middle, Vec half, const Surface& surface) const;
    /// A blade whose broad side looks along `broad`.
    void leaf(const std::vector<Vec>& points, std::vector<float> widths, Vec broad, const Surface& surface,
              float thick = 0.035f) const;
    /// What covers the head from a line upward; `out` says how far from the skin at `t` from the line to the crown.
    void cap(const Brim& brim, const std::function<float(float u, float v, float t)>& out, const Surface& surface,
             float top = pi / 2) const;

    /// Hair seen from afar, so many strands around the head.
    Surface strands(float count) const;
    /// A single hair; `root` is the colour that it grows out of.
    void strand(Sculpture& hairs, const std::vector<Vec>& points, float thick, Colour colour, float tone, Colour root,
                float gleam = 1) const;
    /// Loose hair along a way, `radii` around it and `flat` times as deep; no two hairs end alike.
    void tuft(const std::vector<Vec>& way, const std::vector<float>& radii, int count, float thick, Colour colour,
              float flat = 1) const;
    /// A number of its own for each hair, from 0 to 1.
    static float chance(int hair, float seed);

    /// The place of the head's surface that lies that way.
    static std::pair<float, float> placeOf(Vec way);
    /// How far the hair reaches that way.
    float covered(Vec way, float thick) const;
    /// Where hair begins to grow: with the years it leaves the temples.
    static Brim hairline(const Outfit& o);
    /// Whether each hair of it is thin: of men whom players lead, in windows.
    static bool isFine(const Outfit& o);
    /// The lower edge of a headband.
    static const Brim& bandline();

    const Features& features() const;
    /// By a helmet.
    bool isCovered() const;

protected:
    Sculpture& s;
    const Outfit& o;
    const Bones& b;
    const Head& head;
    float size;
    Vec up, right, face;
};

}  // namespace art
