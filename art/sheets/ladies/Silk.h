#pragma once
#include <functional>
#include <vector>

#include "art/sheets/paint/Painting.h"

namespace art {

/// A line of the brush, through these places.
using Way = std::vector<Spot>;
Way smooth(const Way& places, bool closed = false, int steps = 12);  // between two of them
Way evenly(const Way& line, int steps = 40);                         // the same line in equal steps
Spot between(Spot a, Spot b, float t);
Spot placeOn(const Way& line, float t);  // 0 where it begins, 1 where it ends
Way part(const Way& line, float from, float to);
Way joined(Way line, const Way& backward);
Way moved(Way line, float x, float y);

/// How hard the brush is pressed along its way: width at the beginning, at the end, and where it is broadest.
struct Press {
    float begin = 0, end = 0, most = 0.5f;
};
/// The edges of such a stroke.
std::pair<Way, Way> sides(const Way& line, float wide, Press press = {1, 1});

constexpr Tint ink{0.20f, 0.10f, 0.08f};

/// Silk that is painted in fine lines and thin washes. It is empty where nothing covers it. Places are points.
class Silk {
public:
    using Cut = Painting::Cut;
    explicit Silk(const Window& window);

    Cut area(const Way& outline, float soft = 0) const;   // within a smooth closed line
    Cut shape(const Way& outline, float soft = 0) const;  // within these very places
    Cut stroke(const Way& line, float wide, Press press = {}, float soft = 0) const;
    Cut dot(Spot at, float wide, float high, float soft = 0, float lean = 0) const;

    /// Covers what is there, and makes the figure larger.
    void lay(const Cut& cut, Tint colour);
    void lay(const Cut& cut, const Painting::Shade& shade);
    /// Washes and lights change only what is there.
    void glaze(const Cut& cut, Tint colour);
    void light(const Cut& cut, Tint colour);
    void line(const Way& way, float wide, Tint colour, Press press = {}) { lay(stroke(way, wide, press), colour); }

    /// Everything goes only there until the next call.
    void within(const Cut& cut);
    void anywhere() { clip_.w = 0; }

    /// How far things stand out, in points: `raise` makes it higher under a shape, `lit` shows it in the light of a
    /// window at her left. Deep places take the colour of `shade`.
    Mask flat() const { return Mask(window.w, window.h); }
    void raise(Mask& relief, const Cut& cut, float high) const;
    void lit(const Cut& cut, const Mask& relief, Tint shade, Tint lamp);

    Mask body() const { return body_; }
    Picture finished() const;

    const Window window;

private:
    template <class F>
    void each(const Cut& cut, const F& change);

    Painting painting_;  // on black, so that its colours are premultiplied
    Mask body_, clip_;
};

}  // namespace art
