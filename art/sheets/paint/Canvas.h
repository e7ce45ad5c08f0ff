#pragma once
#include <functional>
#include <string>

#include "art/common/Picture.h"
#include "art/sheets/paint/Color.h"
#include "art/sheets/paint/Mask.h"

namespace art {

/// What a raised thing is made of and how it takes the light from the upper left.
struct Relief {
    const Ramp& ramp;
    float bevel = 3;     // width of the rounded edge, in points
    float swell = 0;     // 1: it arches over its whole breadth, not only at its edge
    float light = 0.5f;  // how bright the flat parts are
    float contrast = 0.9f;
    float slope = 0.25f;   // brighter above, darker below
    float shine = 0.35f;   // highlights
    float grain = 0;       // roughness of the surface
    float woodGrain = 0;   // fibres along x
    bool runsOff = false;  // goes on beyond the picture's edge
};

/// A picture in the making. All sizes are points of the finished picture; it is painted larger and scaled down.
class Canvas {
public:
    Canvas(int width, int height, int detail = 3);

    /// A shape drawn with Cairo in points.
    Mask shape(const std::function<void(cairo_t*)>& draw) const;
    Mask box(float x, float y, float w, float h, float radius = 0) const;
    /// Corners cut inwards by quarter circles, as on old plaques.
    Mask plaque(float x, float y, float w, float h, float notch) const;
    Mask circle(float x, float y, float radius) const;
    Mask ellipse(float x, float y, float rx, float ry) const;
    Mask line(std::initializer_list<std::pair<float, float>> points, float width, bool closed = false) const;
    /// Brush letters, one line, as large as the box allows, centred in it.
    Mask text(const std::string& utf8, float x, float y, float w, float h, float maxSize = 999) const;
    Mask whole() const { return Mask(pw(), ph(), 1); }

    void fill(const Mask& mask, Tint color);
    void fade(const Mask& mask, Tint top, Tint bottom);  // over the mask's own height
    void raise(const Mask& mask, const Relief& relief);
    /// Light or dark that adds to what is there (additive for light).
    void glow(const Mask& mask, Tint color);
    void shadow(const Mask& mask, float blur, float dx, float dy, float strength, Tint color = Tint(0u));
    void innerShadow(const Mask& mask, float blur, float dx, float dy, float strength, Tint color = Tint(0u));
    void outline(const Mask& mask, float width, Tint color);  // below a shape that is filled afterwards
    void picture(const Picture& from, float x, float y, float w, float h, float degrees = 0, float opacity = 1);
    /// Grains that darken and lighten what is there.
    void roughen(const Mask& mask, float strength, float size, uint32_t seed = 1, float stretchX = 1);
    void paint(const std::function<Tint(float x, float y)>& shade);  // every point anew, blended over
    void spot(float x, float y, float radius, Tint color);           // a soft round spot
    void color(const std::function<Tint(Tint)>& change);             // every point, straight colours

    void add(const Canvas& over);  // another canvas of the same size
    void keep(const Mask& mask);   // nothing outside of it
    Mask covered() const;          // where anything was painted

    float w() const { return float(width_); }
    float h() const { return float(height_); }
    int detail() const { return detail_; }
    int pw() const { return width_ * detail_; }
    int ph() const { return height_ * detail_; }
    /// One and a half pixels for each point where it was painted with three, for the sharp screens of phones; else one.
    Picture finished() const;

private:
    void blend(size_t i, Tint color, float cover);

    int width_, height_, detail_;
    std::vector<Tint> px_;  // premultiplied
};

}  // namespace art
