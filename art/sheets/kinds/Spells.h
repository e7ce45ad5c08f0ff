#pragma once
#include <string>

#include "art/sheets/kinds/Look.h"

namespace art {

/// Paints into the disc of a skill: fire, ice, lightning, blades; Spellbook composes them. Everything is placed in a field that
/// reaches from -1 to 1, y down.
class Spell {
public:
    Spell(Canvas& canvas, float x, float y, float r, const Ramp& stuff) : c(canvas), x0(x), y0(y), r(r), stuff(stuff) {}

    void bolt(float x1, float y1, float x2, float y2, float width = 0.05f, int forks = 2, const Ramp& ramp = look::ice);
    void flames(float x, float foot, float width, float height, const Ramp& ramp = look::fire);
    void comet(float x, float y, float size, float degrees, float length,
               const Ramp& ramp = look::fire);  // its head lies at x, y
    void spike(float x, float y, float tipX, float tipY, float width, const Ramp& ramp = look::ice);
    void sword(float x, float y, float degrees, float length, const Ramp& blade = look::silver);  // 0 points up
    void slash(float x, float y, float radius, float from, float to, float width, const Ramp& ramp);
    void bubble(float x, float y, float radius, const Ramp& ramp);
    void burst(float x, float y, float radius, int spikes, const Ramp& ramp);
    void crack(float y, const Ramp& ramp);
    void leaf(float x, float y, float degrees, float length, const Ramp& ramp = look::emerald);
    void flute(float x, float y, float degrees, float length);
    void waterfall(float x, float top, float foot, float width);
    void lotus(float x, float y, float size, const Ramp& ramp);
    void talisman(float x, float y, float degrees, float height, const std::string& word);
    void picture(const Picture& from, float x, float y, float size,
                 float tint = 0);  // its middle; dyed in the spell's colour
    void sign(const std::string& symbol, float x, float y, float size,
              const Ramp* own = nullptr);  // in the spell's colour, or in its own
    /// The sign of somebody before whom others tremble, or his `head`.
    void might(const std::string& emblem, int rank, const Picture& head);
    void sparks(int count, const Ramp& ramp);

private:
    Mask shape(const std::function<void(cairo_t*)>& draw) const;  // in the field
    Mask polygon(std::initializer_list<std::pair<float, float>> points) const;
    /// Light with a white heart.
    void shine(const Mask& core, const Ramp& ramp, float glow);
    float random();  // 0 to 1, the same every time

    Canvas& c;
    const float x0, y0, r;
    const Ramp& stuff;
    uint32_t seed_ = 1;
};

}  // namespace art
