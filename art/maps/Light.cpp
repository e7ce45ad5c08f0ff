#include "art/maps/Light.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/render/Daylight.h"

namespace art {
namespace {

const Light lights[] = {
    {.name = "day", .sun = sunlight, .sky = skylight},
    {.name = "morning",  // between clouds: warm where it falls, cool beside it
     .sun = {1.22f, 1.06f, 0.80f},
     .sky = {0.46f, 0.55f, 0.72f},
     .broken = 0.62f},
    {.name = "dusk",  // the last sun between clouds, blue shade
     .sun = {1.32f, 0.96f, 0.66f},
     .sky = {0.32f, 0.39f, 0.62f},
     .flame = {1.2f, 0.68f, 0.26f},
     .mist = {0.40f, 0.37f, 0.52f},
     .dense = 0.08f,
     .broken = 0.85f},
    {.name = "night",
     .sun = {0.46f, 0.58f, 0.80f},
     .sky = {0.19f, 0.24f, 0.38f},
     .flame = {1.25f, 0.70f, 0.28f},
     .mist = {0.12f, 0.17f, 0.30f},
     .dense = 0.12f,
     .saturation = 0.85f,
     .broken = 0.85f},
    {.name = "cave",  // no sun reaches down here
     .sun = {0.20f, 0.20f, 0.22f},
     .sky = {0.40f, 0.39f, 0.43f},
     .flame = {1.3f, 0.76f, 0.32f},
     .saturation = 0.9f},
    {.name = "torch",  // a hall
     .sun = {0.25f, 0.21f, 0.17f},
     .sky = {0.32f, 0.31f, 0.35f},
     .flame = {1.2f, 0.72f, 0.31f},
     .window = {0.85f, 0.95f, 1.05f}},
    {.name = "gold",  // a hall with a thousand lamps
     .sun = {0.46f, 0.38f, 0.26f},
     .sky = {0.52f, 0.46f, 0.42f},
     .flame = {0.9f, 0.6f, 0.30f},
     .window = {0.9f, 0.85f, 0.7f}},
    {.name = "fire",  // something large burns nearby
     .sun = {1.08f, 0.74f, 0.50f},
     .sky = {0.31f, 0.32f, 0.43f},
     .flame = {1.25f, 0.66f, 0.27f},
     .reach = 1.2f,
     .mist = {0.34f, 0.20f, 0.18f},
     .dense = 0.1f,
     .broken = 0.95f},
    {.name = "lava",  // the evening sun through smoke, and a lake of fire below
     .sun = {0.76f, 0.54f, 0.43f},
     .sky = {0.26f, 0.29f, 0.42f},
     .flame = {0.56f, 0.22f, 0.09f},
     .reach = 1.2f,
     .mist = {0.3f, 0.12f, 0.08f},
     .dense = 0.14f},
    {.name = "ice",
     .sun = {0.70f, 0.86f, 1.02f},
     .sky = {0.42f, 0.58f, 0.80f},
     .flame = {0.30f, 0.30f, 0.28f},
     .mist = {0.72f, 0.86f, 0.98f},
     .dense = 0.08f,
     .frost = 0.85f,
     .saturation = 0.92f},
    {.name = "ghost",  // a green moon behind mist
     .sun = {0.66f, 0.78f, 0.70f},
     .sky = {0.23f, 0.29f, 0.46f},
     .flame = {1.25f, 0.86f, 0.42f},
     .mist = {0.24f, 0.34f, 0.42f},
     .dense = 0.16f,
     .saturation = 0.9f,
     .broken = 0.8f},
};

/// The lattice of a window, in the light that it lets fall on the floor.
float barsAt(float u, float v) {
    const auto bar = [](float at) { return std::abs(at - std::round(at)); };
    return 0.35f + 0.65f * smooth(0.03f, 0.09f, std::min(bar(u / 2), bar(v / 1.1f)));
}

Rgb divided(Rgb a, Rgb b) { return {a.r / b.r, a.g / b.g, a.b / b.b}; }

/// Eyes get used to much light: where many fires meet, stone keeps its carving, and white turns neither yellow nor red.
/// 1 is the sun by day.
Rgb borne(Rgb light) {
    constexpr float free = 0.85f, room = 0.4f;
    const float most = std::max({light.r, light.g, light.b});
    if (most <= free) return light;
    const float over = 1 - std::exp((free - most) / room), seen = free + room * over;
    return mix(light * (seen / most), Rgb{1, 0.92f, 0.78f} * seen, 0.55f * over);
}

}  // namespace

const Light* lightNamed(const std::string& name) {
    const auto it = std::find_if(std::begin(lights), std::end(lights), [&](const Light& l) { return l.name == name; });
    return it == std::end(lights) ? nullptr : it;
}

Relight::Relight(const Light& light, const std::vector<Layout::Clearing>& sunny) : light_(light), clearings_(sunny) {
    for (int i = 0; i < 256; ++i) {
        const float sun = float(i) / 255 / brightness(sunlight), sky = (1 - float(i) / 255) / brightness(skylight);
        const Rgb byDay = sunlight * sun + skylight * sky;
        sunny_[i] = divided(light.sun * sun, byDay);
        shady_[i] = divided(light.sky * sky, byDay);
        // what the sky sees well, a flame reaches well; sunny places keep a little
        day_[i] = std::min(1.f, 0.42f / (1.001f - float(i) / 255));
        open_[i] = divided(Rgb{1, 1, 1} * (0.8f * sky + 0.35f * sun), byDay);
    }
}

Rgb Relight::frosted(Rgb c, float rime) const {
    // what is painted in strong colours is kept free of snow
    const float most = std::max({c.r, c.g, c.b}), least = std::min({c.r, c.g, c.b});
    rime *= 1 - 0.9f * smooth(0.45f, 0.7f, (most - least) / std::max(0.05f, most));
    return mix(c, Rgb{0.84f, 0.92f, 1} * (0.55f + 0.5f * brightness(c)), rime);
}

float Relight::mistAt(int x, int y) const {
    if (light_.dense <= 0) return 0;
    return light_.dense * smooth(0.25f, 0.75f, roughness(float(x) / 420, float(y) / 170, 201, 3));
}

float Relight::sunAt(int x, int y) const {
    if (light_.broken <= 0) return 1;
    // shafts run the way shadows fall
    const float tx = float(x) / unitPixels, tz = float(y) / aheadPixels;
    const float sky = 0.7f * float(light_.name[0]);  // each has clouds of its own
    const float along = 0.56f * tx - 0.83f * tz, across = 0.83f * tx + 0.56f * tz;
    float shade = light_.broken * smooth(0.6f, 0.42f, roughness(along * 0.035f + sky, across * 0.13f, 211, 3));
    for (const auto& c : clearings_)
        shade *= 0.33f + 0.67f * smooth(0.5f, 1.05f, std::hypot(tx - c.at.x, tz - c.at.z) / c.radius);
    return 1 - shade;
}

Rgb Relight::seen(Rgb c, float mist) const {
    const float grey = brightness(c);
    return mix(mix(Rgb{grey, grey, grey}, c, light_.saturation), light_.mist, mist);
}

Rgb Relight::thing(Rgb byDay, Share share, Rgb flames, float mist, float sun) const {
    const float glow = float(share.glow) / 255;
    Rgb c = byDay * (1 - glow);
    const float day = day_[share.sun];
    c = c * (borne((sunny_[share.sun] * sun + shady_[share.sun] + open_[share.sun] * flames) * day) * (1 / day));
    if (light_.frost > 0) c = frosted(c, light_.frost * smooth(0.5f, 0.8f, float(share.sun) / 255));
    return seen(c, mist) + byDay * glow;
}

Rgb Relight::ground(Rgb colour, Rgb falling, float open, int x, int y) const {
    static const float byDay = brightness(sunlight * sunward.y + skylight);
    Rgb lit = colour * (borne(falling * (1 / byDay)) * byDay);
    if (light_.frost > 0)
        lit = frosted(lit, light_.frost * open * smooth(0.4f, 0.6f, roughness(float(x) / 130, float(y) / 65, 205, 4)));
    return seen(lit, mistAt(x, y));
}

Flames::Flames(const std::vector<Fire>& all, Box part) {
    for (const Fire& f : all) {
        const float x = f.at.x * unitPixels, y = f.at.z * aheadPixels, across = f.reach * unitPixels;
        if (x + across > float(part.x) && x - across < float(part.x + part.w) && y + across > float(part.y) &&
            y - across - 500 < float(part.y + part.h))  // tall things have their feet far below
            fires_.push_back(f);
    }
}

Rgb Flames::at(float x, float y, float foot) const {
    Rgb sum;
    const float tx = x / unitPixels, high = std::max(0.f, foot - y) / upPixels, tz = std::max(y, foot) / aheadPixels;
    for (const Fire& f : fires_) {
        const float dx = f.at.x - tx, dy = f.at.y - high, dz = f.at.z - tz;
        if (f.half.x > 0) {
            const float u = (dx + dz) * 0.70710678f, v = (dz - dx) * 0.70710678f;
            const float inside = std::min(f.half.x - std::abs(u), f.half.z - std::abs(v));
            if (inside > 0) sum += f.colour * (smooth(0, 0.3f, inside) * (0.55f + 0.45f * u / f.half.x) * barsAt(u, v));
            continue;
        }
        const float near = 1 - (dx * dx + dy * dy * 0.5f + dz * dz) / (f.reach * f.reach);
        if (near <= 0) continue;
        // things turn their lit side away from us when the fire burns behind them
        const float facing = std::lerp(1.f, 0.25f + 0.75f * smooth(-0.9f, 0.5f, dz), std::min(1.f, high));
        sum += f.colour * (near * near * facing);
    }
    return sum;
}

}  // namespace art
