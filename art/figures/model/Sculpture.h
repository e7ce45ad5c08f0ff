#pragma once
#include <functional>
#include <vector>

#include "art/common/Sun.h"
#include "art/figures/Cel.h"
#include "art/figures/Light.h"
#include "art/figures/model/Fire.h"
#include "art/mesh/Model.h"

namespace art {

/// What a surface looks like at a place: u runs around it, v along it, both from 0 to 1.
struct Finish {
    Colour colour;
    float gloss = 0;     // 0 cloth … 1 polished metal
    float shine = 0;     // gives light of its own
    float height = -1;   // how far it stands out there: light catches the edges; negative ones are smooth
    bool flesh = false;  // light sinks in and comes back red
    bool matt = false;   // worn cloth: no light runs along its folds
    float dense = 1;     // of what drifts in the air: 0 is clear
};
using Surface = std::function<Finish(float u, float v)>;

/// One cross-section of a tube: its middle and two half axes.
struct Ring {
    Vec middle, a, b;
    Ring operator+(const Ring& o) const { return {middle + o.middle, a + o.a, b + o.b}; }
    Ring operator-(const Ring& o) const { return {middle - o.middle, a - o.a, b - o.b}; }
    Ring operator*(float f) const { return {middle * f, a * f, b * f}; }
};
/// More of them, in a smooth curve through all.
std::vector<Ring> rounder(const std::vector<Ring>& rings, int steps);

/// A body made of tubes, drawn from above at the slant of the game's maps.
class Sculpture {
public:
    /// From afar a bar needs fewer sides.
    explicit Sculpture(bool near = true) : sides_(near ? 14 : 8), steps_(near ? 6 : 2) {}

    /// `relief` makes it thicker or thinner at a place: 1 leaves it as it is.
    void tube(const std::vector<Ring>& rings, const Surface& surface, int around = 18,
              const std::function<float(float u, float v)>& relief = {});
    /// A tube that runs smoothly through the points with round cross-sections.
    void limb(const std::vector<Vec>& points, const std::vector<float>& radii, const Surface& surface);
    /// A thin blade through the points, its broad side toward `face`: feathers, flags, ribbons, horns.
    void leaf(const std::vector<Vec>& points, const std::vector<float>& widths, Vec face, const Surface& surface,
              float thick = 0.005f);
    void ball(Vec middle, Vec halfAxes, const Surface& surface);
    void ball(Vec middle, Vec right, Vec up, Vec ahead, const Surface& surface);
    void burn(const Tongue& tongue);
    /// A flat piece with sharp edges; it looks away from `inside`. `u` runs from a to b, `v` from a to d.
    void facet(Vec a, Vec b, Vec c, Vec d, Vec inside, const Surface& surface);
    /// A closed surface of any shape: `at` gives the place for u around and v along it, both from 0 to 1.
    void shell(int along, int around, const std::function<Vec(float u, float v)>& at, const Surface& surface);
    /// The same of sand or mist: one sees through it as far as it is not `dense`, and least where it faces the viewer.
    void drift(int along, int around, const std::function<Vec(float u, float v)>& at, const Surface& surface);

    void paint(const std::function<Finish(const Finish&)>& anew);  // everything made so far
    void add(const Sculpture& other) { parts_.insert(parts_.end(), other.parts_.begin(), other.parts_.end()); }
    void turn(Vec axis, float angle, Vec around = {});  // everything made so far
    void scale(Vec around, float by);
    void shift(Vec by);
    void squeeze(Vec axis, float by, Vec around);  // shorter along one axis
    void reshape(const std::function<Vec(Vec)>& place);
    /// What hangs drifts aside, and `behind`: `by` at the height `low`, nothing from `high` upward. Parts before `first` stay.
    void blow(float by, float high, float low, size_t first, float behind = 0);
    size_t count() const { return parts_.size(); }
    Vec middle(float* reach = nullptr) const;  // of the smallest box around it; `reach` is half of its longest side
    /// Finds out where the rest of the body keeps off the light of the sky; nothing is in that shade before.
    /// `least` of that light comes through everywhere.
    void shade(float least = 0);

    /// As a part of a model of the art packages: its surfaces painted onto pictures.
    Still painted() const;
    /// Each of its solid surfaces by itself: rows of `around` + 1 corners.
    struct Corner {
        Vec at, normal;
        float u, v;
    };
    void visit(const std::function<void(const std::vector<Corner>&, int around, const Surface&)>& part) const;
    /// The plain shape, `fat` thicker than it is drawn.
    std::vector<std::array<Vec, 3>> triangles(float fat = 0) const;

    struct View {
        int direction = 4;
        double pixels = 50;                // for one unit
        const Sculpture* hider = nullptr;  // stands in front without being drawn
        Box part = {};                     // in pixels from the anchor; without a size all is drawn
        bool jewel = false;                // with `portrait`: a jeweller's lamps instead of the window
        bool portrait = false;  // by a window, with light behind and lines of ink, not under the sun of the maps
    };
    Cel draw(const View& view) const;
    Cel drawShadow(const View& view, const Vec& sun = sunward) const;
    Cel drawTouch(const View& view) const;  // where it touches the floor

private:
    struct Vertex {
        Vec at, normal;
        float u, v;
        float open = 1;  // to the sky
    };
    struct Part {
        std::vector<Vertex> vertices;
        int around;
        Surface surface;  // none: it is fire
        bool drifts = false;
        bool isSolid() const { return surface && !drifts; }
    };
    Still still(const Turn& turn) const;

    std::vector<Part> parts_;
    int sides_, steps_;
    friend class Raster;
};

}  // namespace art
