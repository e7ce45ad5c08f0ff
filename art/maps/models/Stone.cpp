/*
 * Builds stone, lava and crystal scenery out of formulas. The functions start from an empty Thing,
 * or in one case from another's model, and shape the mesh by sampling noise over a parametrised
 * sheet or by setting faces one at a time; then they mark blocked ground and add flames where it
 * glows. Variants work as seeds and as offsets into the noise. Draws come from one running
 * sequence per model, so a new one in the middle shifts those after it.
 */
#include "art/maps/models/Stone.h"

#include "art/common/Numbers.h"
#include "art/maps/models/Fire.h"

namespace art {
// One to three stones: variant 5 gives 1 + 5 % 3 = 3. The first stands at the origin in full size,
// the others are 0.35 to 0.65 as large.
Thing boulder(int variant, float size, const Stone& stone) {
    Thing model;
    Random dice(variant * 7 + 3);
    const Skin skin = rock(stone.face, stone.top);
    const int count = 1 + variant % 3;
    for (int i = 0; i < count; ++i) {
        const float s = size * (i ? dice(0.35f, 0.65f) : 1), seed = dice(0, 50);
        const Vec at = i ? Vec{dice(-1, 1) * size, 0, dice(-0.3f, 0.8f) * size} : Vec{};
        const float tall = dice(0.7f, 1.15f);
        model.mesh.sheet(
            22, 12,
            [&](float u, float t) {
                // b runs from 0 at the top to 0.62 pi, a little below the widest ring, so the
                // stone is open underneath.
                const float a = -2 * pi * u, b = pi * 0.62f * t;
                const Vec out{std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)};
                const float bumps = roughness(out.x * 1.4f + out.y + seed, out.z * 1.4f - out.y * 0.7f + seed, 61, 3);
                const float r = s * (0.62f + 0.75f * bumps);
                // The floor of -0.05 hides that opening in the ground: with s, r and tall at 1 the
                // last ring would lie at -0.37 + 0.22 = -0.15 and is raised to it.
                return at + Vec{out.x * r, std::max(-0.05f, out.y * r * tall + 0.22f * s), out.z * r * 0.8f};
            },
            skin);
        model.blocked.push_back(circle(at.x, at.z, s * 0.85f));
    }
    return model;
}

Thing gravel(int variant, const Stone& stone) {
    Thing model;
    Random dice(variant * 11 + 5);
    for (int i = 0; i < 16; ++i) {
        // The root spreads stones evenly over the disc: a quarter of the draws fall within half
        // the reach, which has a quarter of the area.
        const float a = dice(0, 2 * pi), r = std::sqrt(dice()) * 0.9f, size = dice(0.03f, 0.13f);
        model.mesh.ball({r * std::cos(a), 0, r * std::sin(a)}, {size * dice(0.8f, 1.5f), size * 0.7f, size},
                        plain(mix(stone.face, stone.top, dice(0, 0.5f)) * dice(0.7f, 1.05f)), 7);
    }
    return model;
}

Thing cliff(int variant, const Stone& stone) {
    Thing model;
    const float seed = 17.3f * float(variant) + 5, high = 4.4f + 1.2f * random(variant, 7);
    model.mesh.sheet(
        140, 90,
        [&](float u, float t) {
            // few rows for its back, and as many at its foot as below its top: else the face is stretched
            const float rise = std::sin(pi * (t < 0.25f ? 2 * t : (t + 0.5f) / 1.5f)),
                        flat = std::sqrt(std::max(0.f, 1 - std::pow(std::max(0.f, rise), 5.2f)));
            // `end` is 1 in the middle and 0 at both ends; at u = 0.9 it is still 0.77, so the
            // stretch falls off late.
            const float x = (u - 0.5f) * 7, end = std::sqrt(std::max(0.f, 1 - std::pow(std::abs(u * 2 - 1), 4.f)));
            // towers of stone beside each other, each with a height of its own and clefts between them
            const float bent = x + 1.5f * swell(x * 0.7f, seed, 309) + 0.5f * (swell(t * 6 + seed, x, 310) - 0.5f);
            // The whole part names the tower, about 1.6 wide, and the fraction is the place within
            // it; a cleft opens within 0.16 of either border.
            const float tower = bent * 0.62f + seed, in = tower - std::floor(tower);
            const float cleft = smooth(0, 0.16f, std::min(in, 1 - in));
            const float tall =
                high * end * (0.74f + 0.34f * random(int(std::floor(tower)), variant, 313)) * (0.93f + 0.07f * cleft);
            // from the back over the top and down the face
            const float y = tall * std::max(0.f, rise);
            // One more step for 0.8 of height, and each sets the face back by 0.14 * 0.6 = 0.084.
            const float step = std::floor(y / 0.8f + random(int(std::floor(tower)), 3, 314)) * 0.14f;  // ledges
            const float out = 1.35f * std::pow(flat, 0.4f) * end - step * 0.6f + 0.22f * cleft +
                              1.3f * (roughness(x * 1.2f + seed, y * 1.1f, 315, 4) - 0.5f) -
                              0.3f * smooth(0.045f, 0, std::abs(roughness(x * 0.9f + seed, y * 0.8f, 320, 3) - 0.5f));
            // Before the ends draw them together, front and back keep at least 0.05 from the
            // middle plane. The sign changes at t = 0.25, where the top is.
            return Vec{x, std::max(0.f, y), (t > 0.25f ? 1.f : -1.f) * std::max(0.05f, out) * std::pow(end, 0.3f)};
        },
        rock(stone.face, stone.top));
    model.blocked = {rectangle(-3.2f, -1.5f, 3.2f, 1.7f)};
    return model;
}

// A height field in polar form, with t = 0 at the summit and 1 at the foot. Sheet and trees use
// the same `at`, which is what puts the trees on the slope.
Thing peak(int variant, const Stone& stone, const std::vector<Mesh>& trees) {
    Thing model;
    const float seed = float(variant) * 13.7f, height = 7 + 2.5f * random(variant, 1), radius = 4.6f;
    const auto at = [&](float a, float t) {
        const float wide = radius * (0.82f + 0.36f * roughness(std::cos(a) * 1.2f + seed, std::sin(a) * 1.2f, 131, 3));
        const float x = std::cos(a) * t * wide, z = std::sin(a) * t * wide;
        // Folded noise: 0.5 becomes a crest of 1, while 0.2 and 0.8 become 0.4.
        const float ridges = 1 - std::abs(2 * roughness(x * 0.4f + seed, z * 0.4f, 111, 4) - 1);
        const float cliffs = roughness(x * 1.3f + seed, z * 1.3f, 121, 4);
        // Reaches 0 at t = 1 whatever the exponent, so the foot meets the ground. Half way out a
        // crest has 0.62 and a hollow 0.84; the factor for ridges in the next line then lifts
        // crests above hollows.
        const float steep = 1 - std::pow(t, 2.6f - 1.2f * ridges);
        return Vec{x, std::max(0.f, height * steep * (0.3f + 0.8f * ridges) * (0.65f + 0.7f * cliffs)), z * 0.8f};
    };
    model.mesh.sheet(
        110, 60, [&](float u, float t) { return at(-2 * pi * u, t); }, rock(stone.face, stone.top));
    Random dice(variant + 31);
    // Without trees the loop doesn't run, so the remainder by their number is never taken by 0.
    for (int i = 0; i < 30 && !trees.empty(); ++i) {  // they cling to every ledge
        const Vec foot = at(dice(0, 2 * pi), dice(0.1f, 0.98f));
        model.mesh.add(trees[size_t(i) % trees.size()], foot - Vec{0, 0.1f, 0}, dice(0, 6), dice(0.25f, 0.42f));
    }
    model.blocked = {circle(0, 0, radius * 0.9f)};
    return model;
}

Thing volcano() {
    Thing model;
    // From the open crater at t = 0 to the foot at t = 1; the streams use it too, so a change of
    // shape carries them along.
    const auto at = [&](float a, float t) {
        const float rough = roughness(std::cos(a) * 2 + 4, std::sin(a) * 2 + t * 2, 331, 4);
        const float gully = std::abs(roughness(std::cos(a) * 5, std::sin(a) * 5, 335, 3) - 0.5f);
        const float r = 1.5f + t * 6.5f, y = 8.5f * std::pow(1 - t, 1.5f) * (0.85f + 0.3f * rough) - 1.3f * gully * t;
        return Vec{std::cos(a) * r * (0.85f + 0.3f * rough), std::max(0.f, y), std::sin(a) * r * 0.8f};
    };
    model.mesh.sheet(
        120, 60, [&](float u, float t) { return at(-2 * pi * u, t); }, rock(Rgb(0x4e413b), Rgb(0x6a5a50)));
    // Closes the open crater, from 6.7 in its middle up to 7.4 at the edge.
    model.mesh.lathe({0, 6.2f, 0}, {{1.7f, 1.2f}, {1.5f, 0.6f}, {0, 0.5f}}, plain(Rgb(0xff7a22), 1.1f));
    Random dice(12);
    for (const float way : {0.55f, 1.35f, 2.3f, 2.9f}) {  // what runs down
        std::vector<Vec> points;
        std::vector<float> radii;
        float a = way;
        // 24 points, from t = 0 to 0.92. The angle drifts by at most 0.05 at a step, and the lift
        // of 0.03 keeps the stream's middle above the rock.
        for (float t = 0; t < 0.95f; t += 0.04f, a += dice(-0.05f, 0.05f))
            points.push_back(at(a, t) + Vec{0, 0.03f, 0}), radii.push_back(0.17f + 0.2f * t * dice());
        model.mesh.tube(points, radii, plain(Rgb(0xf2561a), 0.95f), 6);
    }
    model.blocked = {circle(0, 0, 6)};
    model.flames = {{{0, 7, 1}, 10, {1, 0.7f, 0.5f}}, {{0, 1, 4}, 7, {1, 0.6f, 0.4f}}};
    return model;
}

Thing basalt(int variant, float high) {
    Thing model;
    Random dice(variant * 17 + 11);
    // Six-sided columns packed close: at sqrt(3) * radius they would touch, 1.74 leaves a hair
    // between them; rows lie 1.5 radii apart.
    constexpr float radius = 0.46f, wide = radius * 1.74f, deep = radius * 1.5f;
    const float seed = 9.1f * float(variant);
    for (int row = -1; row <= 1; ++row)
        for (int column = -2; column <= 2; ++column) {
            if (std::abs(column) == 2 && (row + column + variant) % 3 == 0) continue;  // no two rows end alike
            // row & 1 is 1 for -1 as well, so both outer rows shift by half a column.
            const Vec foot{(float(column) + 0.5f * float(row & 1)) * wide, 0, float(row) * deep};
            // Falls from 1 in the back row over 0.84 to 0.68 in front, and further toward both
            // sides, so the rows behind stay in sight.
            const float out = std::abs(foot.x) / (2.4f * wide), step = 1 - 0.16f * float(row + 1) - 0.45f * out * out;
            const float tall = std::max(
                0.2f, high * step * (0.55f + 0.7f * swell(foot.x * 1.3f + seed, foot.z, 351)) + dice(-0.3f, 0.3f));
            const Rgb tone = mix(Rgb(0x39322f), Rgb(0x665b53), dice());
            const auto at = [&](int i, float y) {
                const float a = -(float(i) + 0.5f) * pi / 3;
                return foot + Vec{radius * std::cos(a), y, radius * std::sin(a)};
            };
            for (int i = 0; i < 6; ++i) {  // joints across the column, none at the same height as its neighbour's
                float from = 0;
                while (from < tall) {
                    const float to = std::min(tall, from + dice(0.7f, 1.5f));
                    model.mesh.quad(at(i, to), at(i + 1, to), at(i + 1, from), at(i, from),
                                    rock(tone * dice(0.82f, 1.1f), tone));
                    from = to;
                }
                // Two corners coincide in the middle, 0.04 higher, which makes a triangle of the
                // quad and a low point of the top.
                model.mesh.quad(at(i, tall), foot + Vec{0, tall + 0.04f, 0}, foot + Vec{0, tall + 0.04f, 0},
                                at(i + 1, tall), rock(tone * 1.25f, tone * 1.35f));
            }
        }
    for (int i = 0; i < 22; ++i) {  // broken pieces lie around its foot, most at its ends
        const float side = i & 1 ? 1.f : -1.f, size = dice(0.1f, 0.3f);
        const Vec foot = i < 14 ? Vec{side * dice(2.3f, 3.1f) * wide, 0, dice(-1.3f, 1.9f) * deep}
                                : Vec{dice(-2.4f, 2.4f) * wide, 0, dice(1.6f, 2.1f) * deep};
        const Rgb tone = mix(Rgb(0x39322f), Rgb(0x665b53), dice());
        const Vec lean{dice(-0.25f, 0.25f), size * dice(0.7f, 2.2f), dice(-0.1f, 0.25f)};
        const float turn = dice(0, 1);
        const auto at = [&](int k, const Vec& middle) {
            const float a = -(float(k) + turn) * pi / 3;
            return middle + Vec{size * std::cos(a), 0, size * std::sin(a)};
        };
        for (int k = 0; k < 6; ++k) {
            model.mesh.quad(at(k, foot + lean), at(k + 1, foot + lean), at(k + 1, foot), at(k, foot), rock(tone, tone));
            model.mesh.quad(at(k, foot + lean), foot + lean, foot + lean, at(k + 1, foot + lean),
                            rock(tone * 1.25f, tone * 1.35f));
        }
    }
    model.blocked = {rectangle(-2.4f * wide, -1.5f * deep, 2.4f * wide, 1.5f * deep)};
    return model;
}

Thing vent() {
    // The fires below are set by hand against this bundle: its front row reaches z = 0.69 + 0.46 =
    // 1.15, and they stand at 1.1 to 1.14.
    Thing model = basalt(1, 2.2f);
    Random dice(31);
    for (int i = 0; i < 26; ++i) {  // what boils over stays around its foot
        // Angles from 0 to pi cover the front half, one piece to each of 26 slots.
        const float a = pi * (float(i) + dice()) / 26, r = dice(0.9f, 1.25f), size = dice(0.16f, 0.34f);
        model.mesh.ball({2.1f * r * std::cos(a), 0.02f, 1.25f * r * std::sin(a)}, {size * 1.5f, size * 0.3f, size},
                        i % 3 ? plain(Rgb(0xe8501a), 0.9f) : rock(Rgb(0x39322f), Rgb(0x4a403a)), 9);
    }
    fire(model.mesh, {-0.95f, 1.1f, 1.1f}, 0.46f, 1.25f);
    fire(model.mesh, {0.1f, 1.5f, 1.12f}, 0.6f, 1.8f);
    fire(model.mesh, {1.05f, 0.95f, 1.14f}, 0.42f, 1.1f);
    model.flames = {{{0.1f, 1.7f, 1.2f}, 6, {1, 1, 1}, true}};
    return model;
}

Thing lavaStream(int variant) {
    Thing model;
    const float seed = 3.7f * float(variant);
    constexpr int layers = 14;
    for (int i = 0; i < layers; ++i) {  // the hotter, the narrower
        const float t = float(i) / (layers - 1), wide = 0.5f * (1 - t) + 0.02f;
        const Rgb light =
            t < 0.5f ? mix(Rgb(0x8c2a0e), Rgb(0xc8480f), 2 * t) : mix(Rgb(0xc8480f), Rgb(0xf49a3c), 2 * t - 1);
        model.mesh.sheet(
            60, 2,
            [&](float u, float v) {
                const float x = (2 * u - 1) * (3.6f - 1.1f * t),
                            thin = std::sqrt(std::max(0.f, 1 - (2 * u - 1) * (2 * u - 1)));
                const float half = wide * thin * (0.45f + 1.1f * roughness(x * 0.7f + seed, 0.2f * t + seed, 361, 3));
                // Depends on x but not on the layer, so the 14 share one course; `thin` closes
                // them to a point at both ends.
                const float middle = 2.6f * (roughness(x * 0.6f + seed, seed, 365, 3) - 0.5f);
                // 0.004 between layers keeps them from fighting for the same depth; the last lies
                // at 0.062.
                return Vec{x, 0.01f + 0.004f * float(i), middle + (2 * v - 1) * half};
            },
            plain(light, 0.6f + 0.25f * t));
    }
    for (const float x : {-1.8f, 1.8f}) model.flames.push_back({{x, 0, 0}, 3.4f, {0.7f, 0.55f, 0.45f}});
    return model;
}

Thing stalagmites(int variant) {
    Thing model;
    Random dice(variant * 13 + 6);
    const Skin skin = rock(Rgb(0x8a8078), Rgb(0xa89c8c));
    for (int i = 0; i < 5 + variant % 3; ++i) {
        const float high = dice(0.7f, 3.2f) * (i ? 0.7f : 1), wide = 0.2f + 0.13f * high, seed = dice(0, 40);
        const Vec foot = i ? Vec{dice(-1.1f, 1.1f), 0, dice(-0.7f, 0.7f)} : Vec{};
        model.mesh.sheet(
            14, 18,
            [&](float u, float t) {
                const float a = -2 * pi * u, rings = 0.85f + 0.35f * swell(t * 9 + seed, std::cos(a) + seed, 341);
                // The radius is 0 at the tip, where t is 0; past t = 0.9 it flares, up to 1.5
                // times at the foot.
                const float r = wide * std::pow(t, 0.8f) * rings * (t > 0.9f ? 1 + (t - 0.9f) * 5 : 1);
                return foot + Vec{r * std::cos(a), high * (1 - t), r * std::sin(a)};
            },
            skin);
    }
    model.blocked = {circle(0, 0, 0.9f)};
    return model;
}

/// Six-sided; every face has a light of its own.
void crystal(Mesh& mesh, Vec foot, Vec way, float radius, Rgb colour, Random& dice) {
    // `way` must have a length and must not run along (0.3, 0.1, 1), or the cross product has no
    // direction to give.
    const Vec up = way.unit(), side = up.cross({0.3f, 0.1f, 1}).unit(), other = up.cross(side), tip = foot + way;
    const Vec shoulder = foot + way * dice(0.68f, 0.82f);
    const float turn = dice(0, 1);
    const auto at = [&](int i, Vec middle, float r) {
        const float a = (float(i) + turn) * pi / 3;
        return middle + side * (r * std::cos(a)) + other * (r * std::sin(a));
    };
    for (int i = 0; i < 6; ++i) {
        const Rgb tone = mix(colour * 0.5f, mix(colour, Rgb{1, 1, 1}, 0.35f), dice());
        const Rgb bright = mix(tone, mix(colour, Rgb{1, 1, 1}, 0.45f), 0.6f);
        mesh.quad(at(i, shoulder, radius), at(i + 1, shoulder, radius), at(i + 1, foot, radius * 0.7f),
                  at(i, foot, radius * 0.7f), art::crystal(tone * 0.72f, bright));
        mesh.quad(at(i, shoulder, radius), at(i + 1, shoulder, radius), tip, tip,
                  crystal(mix(tone, bright, 0.5f), mix(bright, Rgb{1, 1, 1}, 0.3f)));
        // A quad adds two triangles, so the last four belong to this face; their u and v are
        // pushed to 0 or 1.
        for (size_t k = mesh.triangles.size() - 4; k < mesh.triangles.size(); ++k)
            for (auto& c : mesh.triangles[k].corners) c.u = c.u > 0, c.v = c.v > 0;
    }
}

Thing crystals(int variant, float size) {
    static const Rgb colours[] = {Rgb(0x5cc8ff), Rgb(0xa66bff), Rgb(0x55e08a), Rgb(0xff9a3c), Rgb(0xf2475a)};
    const Rgb colour = colours[variant % 5];
    Thing model;
    Random dice(variant * 19 + 2);
    for (int i = 0; i < 9; ++i) {
        // For the first, `out` is 0: it stands straight in the middle, 2.3 high, while the others
        // lean away the more, the farther out they stand.
        const float a = dice(0, 2 * pi), out = i ? dice(0.25f, 0.75f) : 0, high = i ? dice(0.5f, 1.5f) : 2.3f;
        crystal(model.mesh, Vec{std::cos(a) * out, -0.1f, std::sin(a) * out * 0.8f} * size,
                Vec{std::cos(a) * out * 0.9f, high, std::sin(a) * out * 0.7f} * size,
                (i ? dice(0.1f, 0.2f) : 0.27f) * size, colour, dice);
    }
    const Skin foot = rock(Rgb(0x6b6a80), Rgb(0x82819a));
    for (int i = 0; i < 6; ++i)
        model.mesh.ball(Vec{dice(-0.9f, 0.9f), 0, dice(-0.5f, 0.7f)} * size, Vec{0.3f, 0.2f, 0.28f} * size, foot, 8);
    model.blocked = {circle(0, 0, 0.8f * size)};
    // Grows with the cluster: size 2 gives 5.5.
    model.flames = {{{0, size, 0.4f}, 2.5f + 1.5f * size, mix(colour, Rgb{1, 1, 1}, 0.1f)}};
    return model;
}

}  // namespace art
