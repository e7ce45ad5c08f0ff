// How every kind of light looks. All of it is computed from the moment, so effects that run in a circle close smoothly.
#include <cmath>
#include <map>
#include <numbers>

#include "art/common/Scale.h"
#include "art/figures/Effects.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>, turn = 2 * pi;
constexpr float ground = 0.5f;  // the floor is seen at this slant
const Colour white{1, 1, 1};

float part(float v) { return v - std::floor(v); }
/// Comes quickly, goes slowly.
float flare(float t) { return t < 0.15f ? t / 0.15f : std::pow(std::max(0.f, 1 - (t - 0.15f) / 0.85f), 1.5f); }

struct Stage {
    Light& light;
    Colour colour;
    float size;
    Spot at;
    Moment now;

    float power() const { return now.once ? std::sin(pi * std::min(1.f, now.t * 1.02f)) : 1; }
    Spot around(float angle, float radius, float flat = ground) const {
        return {at.x + std::cos(angle) * radius, at.y + std::sin(angle) * radius * flat};
    }
    /// A point on the floor ahead of the caster.
    Spot ahead(float far, float side, float up = 0) const {
        const float a = float(now.direction) * pi / 4, sx = std::sin(a), sy = -std::cos(a);
        return {at.x + sx * far - sy * side, at.y + (sy * far + sx * side) * ground - up};
    }
};

/// A seal on the ground: the eight trigrams turn slowly around its middle.
void circle(const Stage& s) {
    constexpr int signs[] = {7, 3, 5, 1, 0, 4, 2, 6};  // a bit for each whole line, in their old order
    const float r = s.size / 2, power = s.power(), spin = s.now.t * turn / 8;
    s.light.ring(s.at, r * 0.96f, ground, 3.2f, s.colour * (0.9f * power));
    s.light.ring(s.at, r * 0.86f, ground, 2, s.colour * (0.6f * power));
    s.light.ring(s.at, r * 0.4f, ground, 2.4f, s.colour * (0.8f * power));
    s.light.glow(s.at, r, s.colour * (0.35f * power), ground);
    const Colour ink = (s.colour + white * 0.15f) * (0.95f * power);
    for (int i = 0; i < 8; ++i)
        for (int k = 0; k < 3; ++k) {
            const float middle = spin + float(i) * turn / 8, far = r * (0.76f - 0.11f * float(k)),
                        half = r * 0.17f / far;
            const float gap = signs[i] >> k & 1 ? 0 : half * 0.25f;
            s.light.line(s.around(middle - half, far), s.around(middle - gap, far), 3, ink, ink);
            s.light.line(s.around(middle + gap, far), s.around(middle + half, far), 3, ink, ink);
        }
}

void target(const Stage& s) {
    const float r = s.size / 2 * (1 + 0.04f * std::sin(s.now.t * turn * 2));
    s.light.ring(s.at, r * 0.8f, ground, 2.2f, s.colour * 0.7f);
    s.light.glow(s.at, r, s.colour * 0.3f, ground);
    for (int arm = 0; arm < 4; ++arm) {
        const float begin = s.now.t * turn / 4 + float(arm) * turn / 4;
        for (int i = 0; i < 9; ++i) {
            const float a = begin + float(i) * 0.1f, b = a + 0.1f;
            s.light.line(s.around(a, r), s.around(b, r), 4, s.colour * 1.2f, s.colour * 1.2f);
        }
        s.light.line(s.around(begin + 0.4f, r * 1.12f), s.around(begin + 0.4f, r * 0.72f), 4, s.colour, white * 0.9f);
    }
}

void pillar(const Stage& s) {
    const float half = s.size / 4, high = s.size * 2, power = s.power();
    for (int i = 0; i < 9; ++i) {
        const float x = (float(i) / 4 - 1) * half;
        const float strength = (1 - std::abs(x) / half * 0.75f) * (0.6f + 0.4f * noise(float(i), s.now.t * 6, 3));
        const Spot foot{s.at.x + x, s.at.y + std::sqrt(std::max(0.f, 1 - x * x / half / half)) * half * ground};
        s.light.line(foot, {s.at.x + x, s.at.y - high}, half * 0.5f, s.colour * (0.55f * strength * power), {});
    }
    s.light.glow(s.at, half * 2, s.colour * power, ground);
}

void rise(const Stage& s) {
    const int count = int(s.size / 6) + 8;
    for (int i = 0; i < count; ++i) {
        const float u = part(s.now.t + chance(i)), a = chance(i, 1) * turn, r = s.size / 2 * std::sqrt(chance(i, 2));
        const Spot foot = s.around(a + u * 0.8f, r);
        const float fade = std::sin(pi * u) * s.power();
        const Spot now{foot.x, foot.y - u * s.size * (0.7f + 0.6f * chance(i, 3))};
        s.light.glow(now, 3 + 4 * chance(i, 4), (s.colour + white * 0.3f) * (1.3f * fade));
        s.light.line(now, {now.x, now.y + 14}, 2, s.colour * fade, {});
    }
}

void sparks(const Stage& s) {
    const int count = 26;
    const float fade = std::pow(1 - s.now.t, 1.2f);
    for (int i = 0; i < count; ++i) {
        const float a = (float(i) + chance(i)) * turn / count, far = s.size / 2 * (0.45f + 0.55f * chance(i, 1));
        const float go = 1 - std::pow(1 - s.now.t, 2.4f), before = std::max(0.f, go - 0.16f);
        const auto spot = [&](float u) {
            return Spot{s.at.x + std::cos(a) * far * u, s.at.y + std::sin(a) * far * u * 0.8f + s.size * 0.18f * u * u};
        };
        s.light.line(spot(before), spot(go), 3, {}, (s.colour + white * 0.35f) * (1.5f * fade));
    }
}

void wave(const Stage& s) {
    const float go = 1 - std::pow(1 - s.now.t, 2.f), fade = 1 - s.now.t, r = s.size / 2 * go;
    s.light.ring(s.at, r, ground, 3 + 5 * fade, (s.colour + white * 0.7f) * (1.5f * fade));
    s.light.ring(s.at, r * 0.86f, ground, r * 0.2f + 3, s.colour * (0.9f * fade));
    s.light.ring(s.at, r * 0.62f, ground, 3 + 8 * fade, s.colour * (0.5f * fade));
}

void flash(const Stage& s) {
    const float power = s.now.once ? flare(s.now.t) : 0.75f + 0.25f * std::sin(s.now.t * turn);
    s.light.glow(s.at, s.size / 2, s.colour * (1.6f * power));
    s.light.glow(s.at, s.size / 5, white * (0.7f * power));
    for (int i = 0; i < 8; ++i) {
        const float a = float(i) * turn / 8 + s.now.t * turn / 8, far = s.size / 2 * (i % 2 ? 0.6f : 1.f);
        s.light.line(s.at, {s.at.x + std::cos(a) * far, s.at.y + std::sin(a) * far}, 3.5f, s.colour * power, {});
    }
}

/// Rings on water go out from whoever stands in it.
void ripple(const Stage& s) {
    for (int i = 0; i < 3; ++i) {
        const float u = part(s.now.t + float(i) / 3);
        s.light.ring(s.at, s.size / 2 * (0.3f + 0.7f * u), ground, 2.6f,
                     s.colour * (1.1f * (1 - u) * std::min(1.f, 5 * u)));
    }
}

/// The light of a lamp: it never stands quite still.
void glimmer(const Stage& s) {
    const float power = 0.6f + 0.14f * std::sin(s.now.t * turn) + 0.1f * std::sin(s.now.t * turn * 3 + 1);
    s.light.glow(s.at, s.size / 2, s.colour * (0.5f * power));
    s.light.glow(s.at, s.size / 5, s.colour * (0.5f * power));
}

/// What a spell throws on the floor around the place where it strikes.
void pool(const Stage& s) {
    const float power = s.now.once ? flare(s.now.t) : 0.85f + 0.15f * std::sin(s.now.t * turn);
    s.light.glow(s.at, s.size / 2, s.colour * (0.9f * power), ground);
    s.light.glow(s.at, s.size / 5, (s.colour + white * 0.3f) * (0.5f * power), ground);
}

/// A blade's crescent over the floor around the caster, as wide as it strikes: there at once, and slow to fade.
void slash(const Stage& s) {
    const float facing = float(s.now.direction) * pi / 4 - pi / 2,
                go = 1 - std::pow(1 - std::min(1.f, s.now.t * 3), 2.f);
    const float fade = std::min(1.f, 1.7f * (1 - s.now.t)), head = facing - 0.9f + 2.4f * go;
    const float length = 0.7f + 2.7f * go;
    s.light.crescent({s.at.x, s.at.y - 22}, {s.size / 2, 0}, {0, s.size * 0.28f}, head, length,
                     s.colour * (3.4f * fade), (s.colour + white * 1.6f) * (1.6f * fade));
}

/// One broad cut about the hero's hand, as his blade comes down. It runs in a plane that leans to his left: 0 upright,
/// `flat` along the floor. There almost at once; its end catches up with its point as it fades.
constexpr float flat = pi / 2;
void cut(const Stage& s, float lean, float from, float to, float power) {
    constexpr float hand = 48, down = 0.866f;
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 2.6f + 0.2f), 2.f),
                late = std::max(0.f, s.now.t - 0.35f) / 0.65f, fade = std::min(1.f, 2.6f * (1 - s.now.t)) * power;
    const float r = s.size / 2 * (1 + 0.06f * late), head = std::lerp(from, to, go);
    const Spot hub{s.at.x, s.at.y - hand}, far = s.ahead(r, 0), left = s.ahead(0, -r * std::sin(lean));
    s.light.crescent(hub, {far.x - s.at.x, far.y - s.at.y},
                     {left.x - s.at.x, left.y - s.at.y + r * down * std::cos(lean)}, head,
                     std::max(0.3f, (head - from) * (1 - 0.4f * late)), s.colour * (3.2f * fade),
                     (s.colour + white * 1.5f) * (1.7f * fade));
}
/// A plane that is seen from its edge shows nothing: facing the viewer a cut leans more.
float slant(const Stage& s) {
    return 0.95f * std::max(0.f, 1 - 1.25f * std::abs(std::sin(float(s.now.direction) * pi / 4)));
}

void swing(const Stage& s) { cut(s, slant(s), -2.1f, 1.1f, 1); }
void sweep(const Stage& s) { cut(s, flat, -2, 1.9f, 1); }
void backhand(const Stage& s) { cut(s, -0.2f - slant(s) * 0.8f, -2.1f, 1, 1); }

/// He turns on his heel: two blades of wind chase each other all around him.
void spin(const Stage& s) {
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 1.5f), 1.7f), fade = std::min(1.f, 2 * (1 - s.now.t));
    const float head = float(s.now.direction) * pi / 4 - pi / 2 + 1.6f * turn * go;
    for (int blade = 0; blade < 2; ++blade) {
        const float r = s.size / 2 * (1 - 0.12f * float(blade));
        s.light.crescent({s.at.x, s.at.y - 18 - 14 * float(blade)}, {r, 0}, {0, r * 0.56f}, head + pi * float(blade),
                         0.5f + 2.4f * go, s.colour * (3 * fade), (s.colour + white * 1.4f) * (1.5f * fade));
    }
}

/// Where steel or a spell meets a body: thorns of light, no two alike, around a white heart.
void burst(const Stage& s) {
    constexpr int thorns = 11;
    const float go = 1 - std::pow(1 - s.now.t, 3.f), fade = std::pow(1 - s.now.t, 1.3f);
    for (int i = 0; i < thorns; ++i) {
        const float a = (float(i) + 0.8f * chance(i)) * turn / thorns,
                    far = s.size / 2 * (i % 3 ? 0.35f + 0.3f * chance(i, 1) : 1);
        const auto spot = [&](float u) { return Spot{s.at.x + std::cos(a) * far * u, s.at.y + std::sin(a) * far * u}; };
        const float from = 0.55f * s.now.t, to = 0.55f + 0.45f * go;
        s.light.thorn(spot(from), spot(to), s.size * 0.1f * (1 - 0.6f * s.now.t), s.colour * (1.6f * fade));
        s.light.thorn(spot(from), spot(to * 0.9f), s.size * 0.05f, white * (2.4f * fade));
    }
    const float heart = std::max(0.f, 1 - 1.7f * s.now.t);
    s.light.glow(s.at, s.size * 0.34f, s.colour * (1.5f * heart));
    s.light.glow(s.at, s.size * 0.16f, white * (1.8f * heart));
}

/// The ground breaks open: jagged ways from the middle, each forks once.
void cracks(const Stage& s) {
    constexpr int ways = 9, steps = 5;
    const float go = std::min(1.f, 0.45f + s.now.t * 6), power = s.now.once ? std::min(1.f, 1.25f * (1 - s.now.t)) : 1;
    for (int i = 0; i < ways; ++i) {
        const float far = s.size / 2 * (0.6f + 0.4f * chance(i, 1)) * go;
        float angle = (float(i) + 0.7f * chance(i)) * turn / ways;
        Spot before = s.around(angle, far * 0.08f);
        for (int k = 1; k <= steps; ++k) {
            const float u = float(k) / steps, width = s.size * 0.016f * (1.2f - u);
            angle += (chance(i * steps + k, 2) - 0.5f) * 0.55f;
            const Spot next = s.around(angle, far * u);
            s.light.line(before, next, width + 1.2f, s.colour * (1.7f * power), s.colour * (1.7f * power));
            if (k == 2 + i % 2)
                s.light.line(next, s.around(angle + (i % 2 ? 0.5f : -0.5f), far * (u + 0.3f)), width + 1,
                             s.colour * (2 * power), {});
            before = next;
        }
    }
}

/// The way of a point: there at once, and slow to fade.
void thrust(const Stage& s) {
    constexpr float high = 50;  // of the outstretched hand
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 3 + 0.2f), 2.f),
                fade = std::min(1.f, 1.8f * (1 - s.now.t));
    const Spot hand = s.ahead(26, 0, high), tip = s.ahead(s.size * go, 0, high);
    for (int i = -2; i <= 2; ++i) {
        const float side = float(i) * (9 + 5 * s.now.t), lead = s.size * go * (0.94f - 0.13f * std::abs(float(i)));
        s.light.thorn(s.ahead(lead * 0.2f, side, high), s.ahead(lead, side * 0.5f, high), i ? 7 : 26,
                      s.colour * ((i ? 1.4f : 2.4f) * fade));
    }
    s.light.thorn(hand, tip, 11, white * (3 * fade));
    // the air gives way in rings around its path
    for (int i = 0; i < 3; ++i) {
        const float at = 0.35f + 0.25f * float(i);
        if (at > go) continue;
        const float r = 9 + 26 * s.now.t + 3 * float(i);
        std::vector<Spot> ring;
        for (int k = 0; k <= 16; ++k) {
            const float a = float(k) * turn / 16;
            const Spot side = s.ahead(s.size * at + std::cos(a) * r * 0.32f, std::cos(a) * r * 0.6f, high);
            ring.push_back({side.x, side.y - std::sin(a) * r});
        }
        for (size_t k = 1; k < ring.size(); ++k)
            s.light.line(ring[k - 1], ring[k], 3, s.colour * (0.35f * fade), s.colour * (0.35f * fade));
    }
    s.light.glow(tip, s.size / 9, s.colour * (1.1f * fade));
    s.light.glow(tip, s.size / 24, white * (1.3f * fade));
}

/// Blades of light that fly apart ahead of the caster.
void fan(const Stage& s) {
    const float go = 1 - std::pow(1 - s.now.t, 1.6f), fade = std::sin(pi * std::min(1.f, s.now.t + 0.08f));
    for (int i = -3; i <= 3; ++i) {
        const float a = float(i) * 0.3f, far = s.size * go, near = std::max(0.f, far - s.size * 0.4f);
        s.light.line(s.ahead(std::cos(a) * near, std::sin(a) * near, 30),
                     s.ahead(std::cos(a) * far, std::sin(a) * far, 30), 6, {},
                     (s.colour + white * 0.35f) * (1.4f * fade));
    }
}

void bolt(const Stage& s) {
    const int strike = int(s.now.t * 6);
    const float fade = (1 - part(s.now.t * 6) * 0.5f) * (s.now.once ? 1 - s.now.t * 0.6f : 1);
    const auto fork = [&](Spot from, Spot to, float width, int seed, float power) {
        Spot before = from;
        for (int i = 1; i <= 12; ++i) {
            const float u = float(i) / 12, wild = std::sin(pi * u) * s.size * 0.16f;
            const Spot next{std::lerp(from.x, to.x, u) + (chance(i, seed) - 0.5f) * 2 * wild,
                            std::lerp(from.y, to.y, u)};
            const Colour halo = s.colour * (0.7f * power);
            s.light.line(before, next, width * 3, halo, halo);
            const Colour core = (s.colour * 0.6f + white * 0.5f) * (1.4f * power);
            s.light.line(before, next, width, core, core);
            before = next;
        }
    };
    const Spot sky{s.at.x + (chance(strike, 9) - 0.5f) * s.size * 0.5f, s.at.y - s.size * 2};
    fork(sky, s.at, std::max(3.4f, s.size * 0.04f), strike, fade);
    for (int i = 0; i < 3; ++i) {
        const float u = 0.3f + 0.2f * float(i);
        const Spot from{std::lerp(sky.x, s.at.x, u), std::lerp(sky.y, s.at.y, u)};
        fork(from, {from.x + (chance(strike, 20 + i) - 0.5f) * s.size, from.y + s.size * 0.6f}, 1.8f,
             strike + 31 * (i + 1), fade * 0.55f);
    }
    s.light.glow(s.at, s.size / 2, (s.colour + white * 0.3f) * fade, ground);
}

void flame(const Stage& s) {
    const int count = 34;
    for (int i = 0; i < count; ++i) {
        const float u = part(s.now.t + chance(i)), side = (chance(i, 1) - 0.5f) * s.size * 0.62f;
        const float x = s.at.x + side * (1 - u * 0.75f) + std::sin(u * 5 + float(i)) * s.size * 0.05f;
        const float y = s.at.y - u * s.size * (0.75f + 0.45f * chance(i, 2)) * (1 - std::abs(side) / s.size);
        const float heat = (1 - u) * s.power();
        const Colour hot = s.colour + Colour{0.8f, 0.8f, 0.2f} * (heat * heat * 0.85f);
        s.light.haze({x, y}, s.size * (0.2f - 0.12f * u), hot * (0.75f * heat), float(i * 5 + int(u * 4)));
    }
    s.light.glow({s.at.x, s.at.y - s.size * 0.1f}, s.size * 0.5f, s.colour * (0.5f * s.power()), 0.6f);
}

/// Along the upper edge of a plate.
void blaze(const Stage& s) {
    const float high = 26 + s.size * 0.08f;
    s.light.blaze(s.at, s.size, high, s.colour * (0.9f * s.power()), s.now.t);
    s.light.blaze(s.at, s.size * 0.94f, high * 0.6f, Colour{0.75f, 0.5f, 0.12f} * s.power(), s.now.t);
}

/// Flies straight up; the game turns it toward its target.
void ball(const Stage& s) {
    const float r = s.size / 4;
    for (int i = 0; i < 18; ++i) {
        const float u = part(s.now.t * 2 + chance(i)), x = s.at.x + (chance(i, 1) - 0.5f) * r * 1.2f * (1 - u);
        s.light.haze({x, s.at.y + u * s.size * 0.75f}, r * (0.9f - 0.6f * u), s.colour * (0.7f * (1 - u)), float(i));
    }
    s.light.glow(s.at, r * 1.6f, s.colour * 1.2f);
    s.light.glow(s.at, r * 0.8f, white * 0.7f);
}

void ice(const Stage& s) {
    const float grow = s.now.once ? std::min(1.f, s.now.t * 5) : 1,
                fade = s.now.once ? std::min(1.f, 3 * (1 - s.now.t)) : 1;
    for (int i = 0; i < 11; ++i) {
        const float a = float(i) * turn / 11 + chance(i) * 0.4f, r = i < 7 ? s.size * 0.32f : s.size * 0.14f;
        const Spot base = s.around(a, r);
        const float high = s.size * (0.45f + 0.4f * chance(i, 1)) * grow * (i < 7 ? 0.8f : 1.2f);
        const Spot tip{base.x + (base.x - s.at.x) * 0.6f, base.y - high};
        s.light.shard(base, tip, s.size * 0.08f, s.colour * (0.8f * fade));
    }
    s.light.glow(s.at, s.size * 0.6f, s.colour * (0.6f * fade), ground);
}

void storm(const Stage& s) {
    for (int i = 0; i < 16; ++i) {
        const float u = float(i) / 15, r = s.size * (0.1f + 0.32f * u * u + 0.05f * u), y = s.at.y - u * s.size * 1.25f;
        const Spot middle{s.at.x + std::sin(s.now.t * turn + u * 3) * s.size * 0.05f * u, y};
        for (int arm = 0; arm < 2; ++arm) {
            std::vector<Spot> wisp;
            const float begin = s.now.t * turn + u * 8 + float(arm) * pi;
            for (int k = 0; k <= 8; ++k)
                wisp.push_back({middle.x + std::cos(begin + float(k) * 0.28f) * r,
                                middle.y + std::sin(begin + float(k) * 0.28f) * r * 0.35f});
            s.light.path(wisp, 7, s.colour * (0.75f * s.power()));
        }
    }
    s.light.glow(s.at, s.size * 0.4f, s.colour * (0.5f * s.power()), ground);
}

void cloud(const Stage& s) {
    for (int i = 0; i < 14; ++i) {
        const float u = part(s.now.t + chance(i)), a = chance(i, 1) * turn;
        const Spot spot = s.around(a + u, s.size * 0.3f * chance(i, 2));
        s.light.haze({spot.x, spot.y - u * s.size * 0.35f}, s.size * (0.16f + 0.16f * u),
                     s.colour * (0.75f * std::sin(pi * u) * s.power()), float(i), 0.75f);
    }
}

/// Bands of light that wind around a figure on the anchor; brighter before it than behind, and never over its face.
void shield(const Stage& s) {
    constexpr int steps = 26;
    constexpr float calm = 0.62f;  // it stays for minutes
    const float r = s.size * 0.42f, strength = calm * s.power();
    for (int band = 0; band < 3; ++band) {
        const float high = s.size * (0.16f + 0.25f * float(band)), tilt = 0.16f * float(band - 1);
        const float wide = r * (band == 1 ? 1 : 0.88f),
                    begin = (s.now.t + float(band) / 3) * turn * (band == 1 ? -1 : 1);
        const auto spot = [&](float a) {
            return Spot{s.at.x + std::cos(a) * wide,
                        s.at.y - high + std::sin(a) * wide * 0.3f + std::cos(a) * wide * tilt};
        };
        for (int i = 0; i < steps; ++i) {
            const float u = float(i) / steps, a = begin + u * 4.4f;
            const float near = 0.3f + 0.7f * std::clamp(0.5f + 0.6f * std::sin(a), 0.f, 1.f),
                        power = u * near * strength;
            const Spot from = spot(a), to = spot(a + 4.4f / steps);
            s.light.line(from, to, 9 * u + 3, s.colour * (1.1f * power), s.colour * (1.1f * power));
            s.light.line(from, to, 2.4f, (s.colour + white) * power, (s.colour + white) * power);
        }
        s.light.glow(spot(begin + 4.4f), 8, (s.colour + white) * strength);
    }
    s.light.ring(s.at, r, ground, 6, s.colour * (0.7f * strength));
    s.light.glow(s.at, r * 1.15f, s.colour * (0.5f * strength), ground);
}

void aura(const Stage& s) {
    for (int i = 0; i < 12; ++i) {
        const float u = part(s.now.t + chance(i)), a = float(i) * turn / 12;
        const Spot foot = s.around(a, s.size * 0.4f);
        s.light.line({foot.x, foot.y - u * s.size * 0.3f}, {foot.x, foot.y - s.size * (0.3f + 0.55f * u)}, 7,
                     s.colour * (0.7f * std::sin(pi * u) * s.power()), {});
    }
    s.light.ring(s.at, s.size * 0.42f, ground, 7, s.colour * (0.6f * s.power()));
}

/// Two lights that chase each other along a closed line; `at` gives the point for a way from 0 to 1.
template <typename Way>
void chase(const Stage& s, float width, Way&& at) {
    for (int light = 0; light < 2; ++light) {
        std::vector<Spot> trail;
        for (int i = 0; i <= 14; ++i)
            trail.push_back(at(part(s.now.t + float(light) / 2 - 0.3f * (1 - float(i) / 14))));
        s.light.path(trail, width, s.colour * 1.1f + white * 0.15f);
        s.light.glow(trail.back(), width * 1.8f, s.colour + white * 0.7f);
    }
}

void roll(const Stage& s) {
    const float r = s.size * 0.44f;
    s.light.ring(s.at, r, 1, 4, s.colour * 0.4f);
    chase(s, 7, [&](float u) { return s.around(u * turn, r, 1); });
}

/// Stars that go round over somebody's head.
void stun(const Stage& s) {
    constexpr float flat = 0.34f;
    const float r = s.size * 0.42f;
    s.light.ring(s.at, r, flat, 3, s.colour * 0.35f);
    for (int i = 0; i < 4; ++i) {
        const Spot star = s.around((s.now.t + float(i)) * turn / 4, r, flat);
        s.light.glow(star, s.size * 0.16f, s.colour * 1.2f);
        for (int ray = 0; ray < 2; ++ray) {
            const float x = ray ? 0 : s.size * 0.13f, y = ray ? s.size * 0.13f : 0;
            s.light.line({star.x - x, star.y - y}, {star.x + x, star.y + y}, 2.5f, s.colour + white * 0.5f,
                         s.colour + white * 0.5f);
        }
    }
}

/// The edge of a square cell that stands on the anchor.
/// Around an item. Runners make it shine, so only what is rare has them.
void edges(const Stage& s, bool runs) {
    const float half = s.size / 2 - 5;
    const Spot middle{s.at.x, s.at.y - s.size / 2};
    const auto edge = [&](float u) {
        const float side = u * 4, along = part(side) * 2 - 1;
        switch (int(side) & 3) {
            case 0:
                return Spot{middle.x + along * half, middle.y - half};
            case 1:
                return Spot{middle.x + half, middle.y + along * half};
            case 2:
                return Spot{middle.x - along * half, middle.y + half};
            default:
                return Spot{middle.x - half, middle.y - along * half};
        }
    };
    const Colour calm = s.colour * (runs ? 0.45f : 0.32f + 0.12f * std::sin(s.now.t * turn));
    for (int side = 0; side < 4; ++side)
        s.light.line(edge(float(side) / 4), edge(float(side) / 4 + 0.2499f), 4, calm, calm);
    if (runs) chase(s, 6, edge);
}
void frame(const Stage& s) { edges(s, true); }
void rim(const Stage& s) { edges(s, false); }

void arrow(const Stage& s) {
    const float drop = s.size * 0.12f * (1 + std::sin(s.now.t * turn));
    for (int i = 0; i < 2; ++i) {
        const float y = s.at.y + drop + float(i) * s.size * 0.3f, half = s.size * 0.34f;
        const Colour c = s.colour * (i ? 1.3f : 0.8f);
        const Spot tip{s.at.x, y + s.size * 0.3f};
        s.light.line({s.at.x - half, y}, tip, 6, c, c + white * 0.5f);
        s.light.line({s.at.x + half, y}, tip, 6, c, c + white * 0.5f);
    }
}

void meteor(const Stage& s) {
    for (int i = 0; i < 7; ++i) {
        const float u = part(s.now.t * 1.5f + chance(i)), fall = std::min(1.f, u * 1.6f);
        const Spot land = s.around(float(i) * 2.4f, s.size * 0.38f * std::sqrt(float(i) / 6));
        const Spot now{land.x + (1 - fall) * s.size * 0.5f, land.y - (1 - fall) * s.size * 1.3f};
        if (fall < 1) {
            s.light.line({now.x + s.size * 0.16f, now.y - s.size * 0.42f}, now, 9, {}, s.colour + white * 0.3f);
            s.light.glow(now, 12, s.colour + white * 0.6f);
        } else {
            const float left = (1 - u) / 0.375f;
            s.light.haze(land, s.size * (0.28f - 0.12f * left), s.colour * (1.5f * left), float(i), 0.7f);
            s.light.glow(land, s.size * 0.16f, (s.colour + white * 0.4f) * left, 0.6f);
        }
    }
}

/// Swords of light that fall and stay in the ground for a moment.
void rain(const Stage& s) {
    for (int i = 0; i < 9; ++i) {
        const float u = std::clamp(s.now.t * 1.6f - chance(i) * 0.5f, 0.f, 1.f), fall = std::min(1.f, u * 3);
        if (u <= 0) continue;
        const Spot land = s.around(float(i) * 2.4f, s.size * 0.42f * std::sqrt(float(i) / 8));
        const float y = land.y - (1 - fall) * s.size * 1.2f, fade = std::min(1.f, 3 * (1 - u));
        s.light.shard({land.x, y - s.size * 0.55f}, {land.x, y}, 5, (s.colour + white * 0.3f) * (1.1f * fade));
        s.light.line({land.x - 9, y - s.size * 0.4f}, {land.x + 9, y - s.size * 0.4f}, 3, s.colour * fade,
                     s.colour * fade);
        s.light.line({land.x, y - s.size}, {land.x, y - s.size * 0.4f}, 4, {}, s.colour * (0.8f * fade));
        if (fall >= 1) s.light.ring(land, s.size * 0.16f * u, ground, 4, s.colour * (fade * 0.8f));
    }
}

/// A doorway to another map.
void portal(const Stage& s) {
    const float r = s.size / 2;
    for (int arm = 0; arm < 5; ++arm) {
        std::vector<Spot> swirl;
        for (int i = 0; i <= 18; ++i) {
            const float u = float(i) / 18, a = s.now.t * turn / 5 + float(arm) * turn / 5 + (1 - u) * 2.6f;
            swirl.push_back(s.around(a, r * (0.12f + 0.85f * u)));
        }
        s.light.path(swirl, r * 0.13f + 1, s.colour * 0.75f);
    }
    s.light.ring(s.at, r * 0.97f, ground, 3 + r * 0.05f, s.colour + white * 0.25f);
    s.light.glow(s.at, r * 0.9f, s.colour * 0.8f, ground);
}

}  // namespace

bool drawLayer(Light& light, const EffectLayer& layer, const Moment& moment) {
    static const std::map<std::string, void (*)(const Stage&)> kinds = {
        {"circle", circle}, {"target", target}, {"pillar", pillar},   {"rise", rise},     {"sparks", sparks},
        {"wave", wave},     {"flash", flash},   {"slash", slash},     {"thrust", thrust}, {"fan", fan},
        {"bolt", bolt},     {"flame", flame},   {"blaze", blaze},     {"ball", ball},     {"ice", ice},
        {"storm", storm},   {"cloud", cloud},   {"shield", shield},   {"aura", aura},     {"roll", roll},
        {"stun", stun},     {"frame", frame},   {"rim", rim},         {"arrow", arrow},   {"meteor", meteor},
        {"rain", rain},     {"portal", portal}, {"glimmer", glimmer}, {"burst", burst},   {"cracks", cracks},
        {"spin", spin},     {"swing", swing},   {"ripple", ripple},   {"sweep", sweep},   {"backhand", backhand},
        {"pool", pool}};
    const auto it = kinds.find(layer.kind);
    if (it == kinds.end()) return false;
    it->second({light, layer.colour, layer.size, layer.at, moment});
    return true;
}

}  // namespace art
