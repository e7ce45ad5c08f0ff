// What an event is about, on a table of lacquer before silk.
#include "art/sheets/kinds/StillLife.h"

#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/studio/Props.h"

namespace art {
namespace {

using namespace studio;

constexpr Colour kGoldSilk{0.98f, 0.76f, 0.34f};

Colour clothOf(const std::string& name) {
    static const std::map<std::string, Colour> all = {{"red", {0.46f, 0.05f, 0.045f}},
                                                      {"gold", {0.42f, 0.21f, 0.055f}},
                                                      {"violet", {0.27f, 0.10f, 0.38f}},
                                                      {"green", {0.10f, 0.42f, 0.26f}},
                                                      {"blue", {0.10f, 0.24f, 0.56f}}};
    const auto it = all.find(name);
    return it == all.end() ? all.at("red") : it->second;
}

/// What lies there, as wide as two and high as one, its foot at 0.
Body things(const Entry& e) {
    Body b;
    const std::string of = e.value("of");
    const bool isBeside = e.number("at", 0.5f) > 0.7f && e.w < 3 * e.h;  // words have the other side
    const auto scatter = [&](int count, float near, float far, const Body& what, float size, uint32_t seed) {
        for (int i = 0; i < count; ++i) {
            const float turn = 2 * pi * chance(i, int(seed)), out = std::lerp(near, far, chance(i, int(seed) + 1));
            b.add(what, Place::of({out * std::cos(turn), 0.005f, 0.6f * out * std::sin(turn)},
                                  size * (0.8f + 0.4f * chance(i, int(seed) + 2)), 6 * chance(i, int(seed) + 3),
                                  0.2f * (chance(i, int(seed) + 4) - 0.5f)));
        }
    };
    if (of == "gift") {
        b.add(casket({0.74f, 0.06f, 0.05f}, kGoldSilk), Place::of({}, 0.92f, 0.45f));
        if (!isBeside)
            b.add(casket({0.10f, 0.30f, 0.26f}, {0.94f, 0.90f, 0.80f}), Place::of({-1.05f, 0, -0.30f}, 0.50f, -0.3f));
        b.add(hoard(7, 12, 1.5f, 4), Place::of({1.12f, 0, 0.25f}, 0.34f));
    } else if (of == "newyear") {
        b.add(casket({0.78f, 0.52f, 0.14f}, {0.86f, 0.05f, 0.05f}), Place::of({0, 0, -0.1f}, 0.78f, 0.45f));
        for (const float side : {-1.f, 1.f}) b.add(doorLantern(), Place::of({side * 1.12f, 0, -0.25f}, 0.92f, side));
        b.add(crackers(2.0f), Place::of({0.15f, 0, 0.72f}, 0.9f, 0.12f));
        b.add(hoard(5, 10, 1.2f, 6), Place::of({-1.30f, 0, 0.55f}, 0.26f));
    } else if (of == "presents") {
        b.add(casket({0.05f, 0.34f, 0.24f}, {0.96f, 0.90f, 0.74f}), Place::of({0, 0, -0.15f}, 0.95f, 0.40f));
        b.add(casket({0.90f, 0.86f, 0.76f}, {0.10f, 0.46f, 0.34f}), Place::of({-1.02f, 0, 0.20f}, 0.58f, -0.35f));
        b.add(casket({0.10f, 0.20f, 0.46f}, kGoldSilk), Place::of({1.02f, 0, 0.10f}, 0.66f, 0.9f));
        b.add(casket({0.70f, 0.48f, 0.12f}, {0.08f, 0.36f, 0.28f}), Place::of({0.62f, 0, 0.72f}, 0.34f, 0.2f));
    } else if (of == "trove") {
        b.add(hoard(70, 50, 4.0f, 9), Place::of({0, 0, 0.05f}, 0.36f));
        b.add(casket({0.07f, 0.09f, 0.16f}, {0.90f, 0.12f, 0.09f}), Place::of({0, 0.20f, 0}, 0.80f, 0.45f, 0.05f));
    } else if (of == "ingots") {
        b.add(hoard(150, 60, 3.5f, 2), Place::of({}, isBeside ? 0.33f : 0.42f));
    } else if (of == "crown") {
        b.add(crown(), Place::of({0, -0.06f, 0.1f}, 0.98f, 0.72f));
    } else if (of == "roses") {
        const Body red = rose({0.82f, 0.04f, 0.09f}), pink = rose({0.96f, 0.42f, 0.52f}, 0.9f),
                   white = rose({1, 0.92f, 0.82f}, 0.8f);
        // each turned on its stem before it leans toward whoever looks, its lowest petals on the table
        const auto put = [&](const Body& what, float x, float y, float z, float size, float around, float forward,
                             float aside) {
            b.add(what, Place::of({x, y, z + 0.45f}, size, 0, forward, aside) * Place::of({}, 1, around));
        };
        put(red, 0, 0.46f, 0.30f, 0.80f, 0, 0.62f, 0), put(pink, -0.82f, 0.36f, 0.05f, 0.62f, 1, 0.6f, 0.3f);
        put(pink, 0.84f, 0.36f, 0.05f, 0.62f, 2, 0.6f, -0.3f);
        put(white, 0.46f, 0.74f, -0.50f, 0.56f, 3, 0.6f, -0.1f);
        put(red, -0.46f, 0.74f, -0.50f, 0.58f, 4, 0.6f, 0.1f);
        put(white, -1.42f, 0.25f, 0.10f, 0.42f, 1, 0.6f, 0.4f), put(red, 1.42f, 0.26f, 0.10f, 0.44f, 5, 0.6f, -0.4f);
        scatter(16, 1.0f, 2.6f, petal({0.86f, 0.08f, 0.12f}), 0.26f, 31);
    } else if (of == "rose") {
        b.add(rose({0.86f, 0.04f, 0.09f}), Place::of({0, 0.40f, 0}, 0.95f, 0.4f, 0.55f));
    } else if (of == "bouquet") {
        b.add(bouquet(3, {0.86f, 0.04f, 0.09f}, {0.55f, 0.30f, 0.75f}), Place::of({0, 0.36f, 0}, 0.64f, 0, 0.35f));
    } else if (of == "heart") {
        b.add(heartOfRoses({0.86f, 0.04f, 0.09f}), Place::of({0, 0.57f, 0}, 0.51f, 0, 1.05f));
    } else if (of == "shadowblade") {
        b.add(shadowBlade(), Place::of({0, 0.14f, 0}, 0.58f, 0, -0.33f));
    } else if (of == "casket") {
        b.add(casket({0.74f, 0.06f, 0.05f}, kGoldSilk), Place::of({}, 0.95f, 0.5f));
    } else if (of == "feast") {
        b.add(feast(), Place::of({}, 0.95f));
    } else if (of == "hares") {
        b.add(hareLantern(), Place::of({-0.25f, 0, 0.1f}, 0.80f, -0.55f));
        b.add(hareLantern(), Place::of({0.95f, 0, -0.35f}, 0.58f, -2.5f));
        b.add(hareLantern(), Place::of({-1.35f, 0, -0.45f}, 0.50f, -0.2f));
    } else if (of == "money") {  // two heaps with room for an offer between them
        for (const float k : {-1.f, 1.f})
            b.add(hoard(60, 50, 2.6f, k > 0 ? 3 : 5), Place::of({2.55f * k, 0, 0.2f}, 0.40f));
        b.add(hoard(0, 40, 4.6f, 7), Place::of({0, 0, 0.9f}, 0.40f));
    } else missing("still life " + of);
    return b;
}

/// A cross of red ink, as somebody marked it on his map.
Painted inkCross(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h();
    Mask ink = c.whole() * 0.f;
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i <= 60; ++i) {
            const float t = float(i) / 60, bow = 0.05f * std::sin(pi * t) * k;
            const float r = w * (0.045f + 0.055f * std::sin(pi * (0.15f + 0.8f * (k > 0 ? t : 1 - t)))) *
                            (0.9f + 0.2f * chance(i / 4, int(k) + 5));
            ink = ink + c.circle(w * (0.5f + k * 0.34f * (2 * t - 1) + bow), h * (0.5f + 0.32f * (2 * t - 1)), r);
        }
    c.outline(ink, 2.2f, Tint(0xffe9b8, 0.95f));
    c.shadow(ink, 3, 1, 2, 0.6f);
    c.raise(ink, {.ramp = look::ruby, .bevel = 3, .light = 0.62f, .shine = 0.3f, .grain = 0.05f});
    return {c.finished(), {}};
}

Picture stillOnce(const Entry& e) {
    const bool bare = e.has("bare");
    Body b = things(e);
    const Colour silk = clothOf(e.word(0));
    if (bare) {
        Shot shot{.w = e.w * 3 / 2,
                  .h = e.h * 3 / 2,
                  .eye = {0, 2.0f, 4.4f},
                  .at = {0, 0.5f, 0},
                  .lens = e.number("lens", 19) / 100,
                  .rays = 48};
        return photograph(b, shot);
    }
    b.box({0, -0.05f, 0}, {17, 0.05f, 3.6f}, 0.02f, [](float, float) {
        return Stuff{Colour{0.15f, 0.035f, 0.03f}, 0.17f};
    });
    b.sheet(  // silk hangs behind it, gathered to folds
        1200, 24,
        [](float u, float v) {
            const float x = 34 * (u - 0.5f),
                        fold = std::sin(3.1f * x + 0.8f * std::sin(1.3f * x)) + 0.4f * std::sin(7.3f * x);
            return Vec{x, -1 + 6.5f * v, -2.7f + 0.20f * fold * (1.1f - 0.4f * v)};
        },
        [=](float u, float v) {
            const bool cloud = clouds(u, v, 87, 15) > 0.5f;
            return Stuff{cloud ? mixed(silk, kGoldSilk, 0.12f) : silk, 0.55f};
        });
    const bool low = e.w > 3 * e.h;
    const Shot shot{.w = e.w,
                    .h = e.h,
                    .eye = {0, 1.75f, 5.4f},
                    .at = {0, 0.50f, 0},
                    .lens = low ? 0.17f : 0.235f * float(e.h) / 372,
                    .across = e.number("at", 0.5f),
                    .down = low ? 0.5f : 0.36f * 372 / float(e.h),
                    .rays = int(e.number("rays", 20))};
    const Picture photo = photograph(b, shot);
    Canvas c(e.w, e.h, 1);
    c.picture(photo, 0, 0, c.w(), c.h());
    const float mx = c.w() * shot.across, my = c.h() * shot.down;
    c.paint([&](float x, float y) {  // the room is lit where it stands
        const float far = std::hypot((x - mx) / (c.h() * 1.25f), (y - my) / (c.h() * 0.85f));
        return Tint(0x0c0504, std::clamp(0.70f * (far - 0.50f), 0.f, 0.55f));
    });
    for (int i = 0; i < int(c.w() / 18); ++i) {  // golden dust in the air
        const float x = c.w() * chance(i, 61), y = c.h() * 0.75f * chance(i, 62), r = 0.7f + 1.3f * chance(i, 63);
        c.spot(x, y, r * 4, Tint(0xffc860, 0.16f)), c.spot(x, y, r, Tint(0xfff0c0, 0.6f));
    }
    return c.finished();
}

Painted still(const Entry& e) {
    std::string key = "still " + std::to_string(e.w) + "x" + std::to_string(e.h);
    for (const std::string& word : e.words) key += " " + word;
    for (const auto& [name, value] : e.values) key += " " + name + "=" + value;
    return {once(key, [&] { return stillOnce(e); }), {}};
}

}  // namespace

Painted hoardOf(int rank, int w, int h) {
    static constexpr int kIngots[] = {1, 2, 4, 7, 12, 18, 26, 38, 54, 76, 110};
    const int count = kIngots[std::clamp(rank, 1, 11) - 1];
    const float wide = (rank < 5 ? 1.0f : 0.66f) * std::pow(float(count), 0.36f);
    Body b;
    if (rank == 1) b.add(ingot(), Place::of({}, 1.5f, 0.25f, 0.15f));
    else if (rank == 2)
        b.add(ingot(), Place::of({-0.58f, 0, -0.1f}, 1.15f, 0.3f, 0.15f)),
            b.add(ingot(), Place::of({0.56f, 0, 0.15f}, 1.15f, -0.25f, 0.15f));
    else if (rank == 3)
        for (const Vec at : {Vec{-0.55f, 0, 0}, Vec{0.55f, 0, 0}, Vec{0, 0.27f, 0.05f}})
            b.add(ingot(), Place::of(at, 1.1f, 0.3f * at.x, 0.15f));
    else b.add(hoard(count, rank < 5 ? 0 : count * 2 / 3, wide, uint32_t(rank) + 3));
    // a quick look tells how near the camera may come; who pays more sees a larger pile
    Shot shot{.w = w / 3, .h = h / 3, .eye = {0, 4.4f, 8.0f}, .at = {0, 0.3f, 0}, .lens = 0.5f, .rays = 4};
    shot.above = {1.15f, 0.92f, 0.66f}, shot.below = {0.30f, 0.17f, 0.08f}, shot.exposure = 1.05f;
    const Box seen = photograph(b, shot).opaqueBox();
    const float fill = 0.58f + 0.030f * float(rank),
                nearer = fill * std::min(float(shot.w) / float(seen.w), float(shot.h) / float(seen.h));
    shot.across = 0.5f - nearer * ((float(seen.x) + float(seen.w) / 2) / float(shot.w) - 0.5f);
    shot.down = 0.5f - nearer * ((float(seen.y) + float(seen.h) / 2) / float(shot.h) - 0.5f);
    shot.lens /= nearer, shot.w = w * 3 / 2, shot.h = h * 3 / 2, shot.rays = 48;
    return {photograph(b, shot), {}};
}

Picture gifts(int w, int h) {
    return photograph(
        things({.values = {{"of", "trove"}}}),
        {.w = w, .h = h, .eye = {0, 1.75f, 5.4f}, .at = {0, 0.3f, 0}, .lens = 0.42f, .down = 0.55f, .rays = 40});
}

KindTable stillKinds() { return {{"still", still}, {"inkcross", inkCross}}; }

}  // namespace art
