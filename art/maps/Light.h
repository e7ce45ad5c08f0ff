#pragma once
#include <string>
#include <vector>

#include "art/maps/Layout.h"
#include "art/maps/render/Sprite.h"

namespace art {

inline namespace lands {  // the figures, whose beasts stand on maps, have a Light of their own

/// The light over a map. Pictures are lit by day; another light is laid upon them when they are put together.
struct Light {
    std::string name;
    Rgb sun, sky;     // in place of the day's
    Rgb flame;        // of every fire, lamp and glowing stone; none by day
    float reach = 1;  // how far flames are seen
    Rgb mist;         // hangs over the ground
    float dense = 0;  // of the mist
    float frost = 0;  // rime on everything that looks up
    float saturation = 1;
    float broken = 0;  // of the sun: it comes from one side in long shafts, with cool shade between them
    Rgb window;        // falls through those of halls

    bool isDay() const { return name == "day"; }  // pictures stay as they are
};

}  // namespace lands

/// By its name; null if there is none.
const Light* lightNamed(const std::string& name);

/// The fires near a part of the map.
class Flames {
public:
    struct Fire {
        Vec at;  // tiles
        float reach;
        Rgb colour;
        Vec half{};  // of the patch on the floor that a window lights, turned like the streets; 0: it shines all around
        bool isLarge = false;
        bool isUnseen = false;
    };
    Flames() = default;
    Flames(const std::vector<Fire>& all, Box part);  // pixels of the map
    /// Their light at a pixel of something that stands with its foot at that line, or lies on the ground.
    Rgb at(float x, float y, float foot) const;
    Rgb onGround(float x, float y) const { return at(x, y, y); }

private:
    std::vector<Fire> fires_;
};

/// Colours seen in another light.
class Relight {
public:
    /// Clouds leave the sun to those places, where people meet.
    explicit Relight(const Light& light, const std::vector<Layout::Clearing>& sunny = {});
    /// A pixel of a picture that was lit by day, behind so much mist.
    Rgb thing(Rgb byDay, Share share, Rgb flames, float mist, float sun = 1) const;
    float mistAt(int x, int y) const;  // pixels of the map
    float sunAt(int x, int y) const;   // how much of it falls there
    /// Ground on which so much light falls; `open`: how much sun and sky reach it.
    Rgb ground(Rgb colour, Rgb falling, float open, int x, int y) const;

private:
    Rgb frosted(Rgb c, float rime) const;
    Rgb seen(Rgb c, float mist) const;

    const Light& light_;
    const std::vector<Layout::Clearing> clearings_;
    Rgb sunny_[256], shady_[256], open_[256];  // by share of the sun: its new light, the sky's, what a flame would add
    float day_[256];                           // how bright such a place is by day
};

}  // namespace art
