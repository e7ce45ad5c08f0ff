/*
 * Fills the sight with drifting copies of one soft picture, tinted and stretched into mist, snow,
 * embers or petals. A land's name selects a Kind, and drawing hands its two Drifts to drift(), the
 * large veils before the small lights. No positions are stored: each frame works them out anew
 * from the clock, the index of the copy and the point the map view looks at, so frames may be
 * skipped without harm.
 */
#include "gamecore/scene/map/Weather.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "gamecore/scene/map/MapView.h"

struct Weather::Kind {
    /// Many of one kind that drift together.
    struct Drift {
        int count = 0;
        Size size;          // of the largest; the smallest has half of it
        // Holds for the nearest; the farthest go at half of it, so snow with -95 falls there at
        // 47.5.
        Vec2 speed;         // points a second
        float sway = 0;     // to either side
        float turn = 0;     // degrees a second
        float flicker = 0;  // 0…1: how much of its light comes and goes
        Color color;
    };
    bool isLight = false;  // the small ones glow
    Drift small, veils;
};

namespace {

using Kind = Weather::Kind;
// sizes are those of a soft light: what one sees of it is a third
const Kind kMist{
    .small = {.count = 12, .size = {22, 22}, .speed = {9, 5}, .sway = 14, .flicker = 1, .color = {230, 240, 214, 150}},
    .veils = {.count = 9, .size = {1500, 420}, .speed = {22, 0}, .sway = 20, .color = {206, 222, 216, 68}}};
const Kind kFog{
    .small = {.count = 12, .size = {22, 22}, .speed = {9, 5}, .sway = 14, .flicker = 1, .color = {230, 240, 214, 150}},
    .veils = {.count = 15, .size = {1500, 300}, .speed = {26, 0}, .sway = 40, .color = {222, 232, 228, 128}}};
const Kind kVapour{
    .isLight = true,
    .small = {.count = 34, .size = {30, 30}, .speed = {8, 34}, .sway = 22, .flicker = 1, .color = {150, 255, 70, 220}},
    .veils = {.count = 9, .size = {1300, 360}, .speed = {20, 8}, .sway = 30, .color = {96, 190, 50, 70}}};
const Kind kDust{
    .small = {.count = 46, .size = {150, 15}, .speed = {420, -26}, .sway = 12, .color = {255, 246, 214, 215}},
    .veils = {.count = 6, .size = {1500, 330}, .speed = {230, -6}, .sway = 10, .color = {232, 200, 140, 120}}};
const Kind kSnow{
    .small = {.count = 110, .size = {36, 36}, .speed = {-40, -95}, .sway = 16, .color = {255, 255, 255, 255}},
    .veils = {.count = 4, .size = {1500, 360}, .speed = {-90, -10}, .color = {235, 243, 255, 90}}};
const Kind kEmbers{
    .isLight = true,
    .small =
        {.count = 44, .size = {26, 26}, .speed = {16, 62}, .sway = 22, .flicker = 0.8f, .color = {255, 140, 50, 255}},
    .veils = {.count = 4, .size = {1400, 360}, .speed = {18, 10}, .color = {84, 44, 30, 90}}};
const Kind kSmoke{
    .isLight = true,
    .small =
        {.count = 60, .size = {28, 28}, .speed = {22, 74}, .sway = 26, .flicker = 0.8f, .color = {255, 130, 40, 255}},
    .veils = {.count = 7, .size = {900, 420}, .speed = {26, 34}, .sway = 30, .color = {26, 14, 14, 44}}};
// Without veils their count stays 0, and drift() draws nothing for them.
const Kind kPetals{
    .small = {
        .count = 18, .size = {46, 22}, .speed = {-30, -34}, .sway = 26, .turn = 70, .color = {255, 150, 166, 255}}};
const Kind kFireflies{
    .isLight = true,
    .small = {.count = 24, .size = {30, 30}, .speed = {5, 4}, .sway = 46, .flicker = 1, .color = {200, 255, 120, 255}}};

/// The first line whose word is in the land's name.
constexpr std::pair<std::string_view, const Kind*> kLands[] = {
    {"-ice", &kSnow},       {"-fire", &kEmbers},     {"woodway", &kFog},
    {"wood", &kFireflies},  {"-ghost", &kFireflies}, {"paradise-night", &kFireflies},
    {"paradise", &kPetals}, {"51007", &kDust},       {"51012", &kSnow},
    {"marsh", &kMist},      {"bridge", &kMist},      {"700001", &kEmbers},
    {"volcano", &kEmbers},  {"crater", &kSmoke},     {"valley", &kPetals},
    {"academy", &kPetals},  {"100002", &kPetals},    {"wedding", &kPetals},
    {"magma", &kEmbers},    {"feast", &kPetals},     {"foxden", &kPetals},
    {"yew", &kFireflies},   {"wilds", &kMist},       {"venom", &kVapour},
    {"antnest", &kVapour},  {"wolfsmoke", &kSmoke},  {"oldroad", &kPetals},
    {"51003", &kFog},       {"sandfort", &kDust},    {"fort", &kMist},
};

/// 0…1, always the same one.
float dice(int thing, int side) {
    // Unsigned numbers, because these products overflow and must wrap round. The side tells apart
    // the properties of one thing: drift() uses 1 to 6, and a number used twice would tie two
    // properties together.
    uint32_t n = uint32_t(thing) * 374761393u + uint32_t(side) * 668265263u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return float((n ^ (n >> 16)) & 0xffff) / 65535.f;
}
// Wraps into 0…length, also from below: -30 with a length of 100 gives 70, where fmod would leave
// -30. The subtraction is done in double, since clock times speed keeps growing and a float would
// lose the fine steps.
float around(double at, float length) { return float(at - length * std::floor(at / length)); }

void drift(Painter& painter, const Picture& light, const Kind::Drift& all, Vec2 look) {
    const Size screen = Screen::size();
    const double now = Clock::seconds();
    for (int i = 0; i < all.count; ++i) {
        const float near =
            0.5f + 0.5f * dice(i, 1);  // those farther off are smaller, slower and move less with the ground
        const float width = all.size.width * near, height = all.size.height * near;
        const float phase = dice(i, 2) * 6.2831853f;
        // A turning picture may stand upright, so its width counts in both directions: a petal of
        // 46 by 22 gets 23 each way.
        const Vec2 margin = all.turn ? Vec2{width, width} / 2 : Vec2{width, height} / 2;
        // The screen and a margin on both sides, so that the jump from one edge to the other
        // happens out of sight.
        const Vec2 room{screen.width + 2 * margin.x, screen.height + 2 * margin.y};
        const float swing = float(std::sin(now * (0.5 + dice(i, 3)) + phase));
        // Subtracting the look lets the air pass by as the ground does: when the view moves 100
        // points, one with near 0.5 shifts by 50. Sway is added before wrapping, so it can't push
        // anything out of the room.
        const Vec2 at{
            around(dice(i, 4) * room.x + all.speed.x * near * now - look.x * near + swing * all.sway, room.x) -
                margin.x,
            around(dice(i, 5) * room.y + all.speed.y * near * now - look.y * near, room.y) - margin.y};
        Color color = all.color;
        // Swings between 1 - flicker and 1: with 0.8 an alpha of 255 sinks to about 51. A flicker
        // above 1 would make it negative, which the cast to uint8_t below can't hold.
        const float lit = 1 - all.flicker * (0.5f + 0.5f * float(std::sin(now * (1.2 + 2 * dice(i, 6)) + phase * 3)));
        color.a = uint8_t(float(color.a) * lit);
        const float angle = (all.turn * float(std::fmod(now, 360.)) * near + phase * 57.29578f) * 0.01745329f;
        // Without a turn the random starting angle is dropped as well, so wide veils and streaks
        // of dust lie level.
        const float c = all.turn ? std::cos(angle) : 1, s = all.turn ? std::sin(angle) : 0;
        const Painter::State outside = painter.enter({c, s, -s, c, at.x, at.y}, 255, false, false);
        painter.picture(light, {-width / 2, -height / 2, width, height}, color);
        painter.leave(outside);
    }
}

}  // namespace

Owned<Weather> Weather::over(std::string_view land, const MapView& map) {
    // The order of kLands decides: "woodway" must stand before "wood", or its fog would become
    // fireflies, and "sandfort" before "fort".
    for (const auto& [word, kind] : kLands)
        if (land.find(word) != std::string_view::npos) return std::make_unique<Weather>(*kind, map);
    return nullptr;
}

// Both references are kept, so the map must outlive this node.
Weather::Weather(const Kind& kind, const MapView& map)
    : kind_(kind), map_(map), light_(Pictures::find("particle/spark.png")) {
    setName("weather");
}

void Weather::draw(Painter& painter) {
    if (!light_) return;
    drift(painter, *light_, kind_.veils, map_.getLook());
    const Painter::State outside = painter.enter({}, 255, false, kind_.isLight);
    drift(painter, *light_, kind_.small, map_.getLook());
    painter.leave(outside);
}
