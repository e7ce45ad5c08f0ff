// The air of a land for lands.py: sky, clouds and mist in front of whatever stands there, lit by one sun or moon; and the
// noise of which its rocks are made.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

namespace {

struct V {
    float x, y, z;
    V operator+(V o) const { return {x + o.x, y + o.y, z + o.z}; }
    V operator-(V o) const { return {x - o.x, y - o.y, z - o.z}; }
    V operator*(V o) const { return {x * o.x, y * o.y, z * o.z}; }
    V operator*(float s) const { return {x * s, y * s, z * s}; }
    float dot(V o) const { return x * o.x + y * o.y + z * o.z; }
    V unit() const { return *this * (1 / std::sqrt(dot(*this))); }
};
V mix(V a, V b, float t) { return a * (1 - t) + b * t; }
float softly(float a, float b, float x) {
    const float t = std::clamp((x - a) / (b - a), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
uint32_t dice(int x, int y, int z) {
    uint32_t h = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(z) * 0xcb1ab31fu;
    h = (h ^ (h >> 15)) * 0x2c1b3c6du;
    h = (h ^ (h >> 12)) * 0x297a2d39u;
    return h ^ (h >> 15);
}
// Keeps the upper 24 bits, as many as a float holds exactly, so the result can be 0 but never
// reaches 1. The same three numbers give the same luck again, in whatever order threads ask.
float luck(int x, int y, int z) { return float(dice(x, y, z) >> 8) / float(1 << 24); }

/// Between -1 and 1; `wrap`: after how many cells it begins anew. How fast it changes goes to `slope`.
float noise(V p, int wrap = 1 << 20, V* slope = nullptr) {
    const float fx = std::floor(p.x), fy = std::floor(p.y), fz = std::floor(p.z);
    const V w{p.x - fx, p.y - fy, p.z - fz};
    const auto curve = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const auto steep = [](float t) { return 30 * t * t * (t - 1) * (t - 1); };
    const V u{curve(w.x), curve(w.y), curve(w.z)}, du{steep(w.x), steep(w.y), steep(w.z)};
    float v[8];
    V g[8];
    for (int i = 0; i < 8; ++i) {
        const int dx = i & 1, dy = i >> 1 & 1, dz = i >> 2;
        // The second remainder brings cells below 0 back into range: with a wrap of 4, cell -1
        // becomes 3 and so shares its corners with the far side.
        const auto cell = [wrap](float f, int d) { return ((int(f) + d) % wrap + wrap) % wrap; };
        const uint32_t h = dice(cell(fx, dx), cell(fy, dy), cell(fz, dz));
        // Ten bits each make one part of the corner's gradient, from -1 to 1. The corner's value
        // is that gradient's rise from the corner to the point, which is 0 at the corner itself.
        g[i] = {float(h & 1023) / 511.5f - 1, float(h >> 10 & 1023) / 511.5f - 1, float(h >> 20 & 1023) / 511.5f - 1};
        v[i] = g[i].dot(w - V{float(dx), float(dy), float(dz)});
    }
    const auto blend = [&u](const auto* a) {
        auto x0 = a[0] * (1 - u.x) + a[1] * u.x, x1 = a[2] * (1 - u.x) + a[3] * u.x;
        auto x2 = a[4] * (1 - u.x) + a[5] * u.x, x3 = a[6] * (1 - u.x) + a[7] * u.x;
        return (x0 * (1 - u.y) + x1 * u.y) * (1 - u.z) + (x2 * (1 - u.y) + x3 * u.y) * u.z;
    };
    // The product rule: the gradients blend as the values do, and to that comes the change of the
    // weights times the difference between corners that differ in `bit` alone. `a` and `b` weigh
    // the other two axes, the lower bit first.
    if (slope) {
        const auto across = [&](int bit, float a, float b) {  // what changes along one axis
            const int one = bit == 1 ? 2 : 1, two = bit == 4 ? 2 : 4;
            const auto d = [&](int i) { return v[i | bit] - v[i]; };
            return (d(0) * (1 - a) + d(one) * a) * (1 - b) + (d(two) * (1 - a) + d(one | two) * a) * b;
        };
        *slope = blend(g) + V{du.x * across(1, u.y, u.z), du.y * across(2, u.x, u.z), du.z * across(4, u.x, u.y)};
    }
    return blend(v);
}

/// Heaps and wisps in a cube that can stand beside itself.
class Tile {
public:
    static const Tile& get() {
        static const Tile tile;
        return tile;
    }
    // The cube repeats every 1 in p. `& kLast` works as a remainder because kSide is a power of
    // two, also below 0: -1 & 127 is 127. Between cells it blends the eight around the point.
    float at(V p) const {
        const V q = p * float(kSide);
        const float fx = std::floor(q.x), fy = std::floor(q.y), fz = std::floor(q.z);
        const float u = q.x - fx, v = q.y - fy, w = q.z - fz;
        const int x0 = int(fx) & kLast, y0 = int(fy) & kLast, z0 = int(fz) & kLast;
        const int x1 = (x0 + 1) & kLast, y1 = (y0 + 1) & kLast, z1 = (z0 + 1) & kLast;
        const auto c = [this](int x, int y, int z) { return float(cells_[size_t((z * kSide + y) * kSide + x)]); };
        const auto row = [&](int y, int z) { return c(x0, y, z) * (1 - u) + c(x1, y, z) * u; };
        const auto plane = [&](int z) { return row(y0, z) * (1 - v) + row(y1, z) * v; };
        return (plane(z0) * (1 - w) + plane(z1) * w) * (1 / 65535.f);
    }

private:
    static constexpr int kSide = 128, kLast = kSide - 1;
    Tile() : cells_(size_t(kSide) * kSide * kSide) {
#pragma omp parallel for schedule(dynamic)
        for (int z = 0; z < kSide; ++z)
            for (int y = 0; y < kSide; ++y)
                for (int x = 0; x < kSide; ++x) {
                    const V p = V{float(x), float(y), float(z)} * (1.f / kSide);
                    const float heaps = 0.56f * heap(p, 4) + 0.28f * heap(p, 9) + 0.16f * heap(p, 19);
                    // Each wrap equals the number of cells that fit into the cube at that scale,
                    // so that the last cells join the first.
                    const float wisps =
                        0.5f + 0.55f * noise(p * 4, 4) + 0.28f * noise(p * 8, 8) + 0.14f * noise(p * 16, 16);
                    cells_[size_t((z * kSide + y) * kSide + x)] =
                        uint16_t(65535 * std::clamp(0.62f * heaps + 0.38f * wisps, 0.f, 1.f));
                }
    }
    // Squared distance to the nearest seed, one in each of n × n × n cells, turned over so that a
    // seed's own place is 1. A cell is wrapped to draw its seed but not to place it, so distances
    // across the cube's wall stay right.
    static float heap(V p, int n) {  // round bodies side by side
        const V q = p * float(n);
        const int x = int(q.x), y = int(q.y), z = int(q.z);
        float best = 9;
        for (int i = 0; i < 27; ++i) {
            const int cx = x + i % 3 - 1, cy = y + i / 3 % 3 - 1, cz = z + i / 9 - 1;
            const int wx = (cx + n) % n, wy = (cy + n) % n, wz = (cz + n) % n;
            const V d = V{float(cx) + luck(wx, wy, wz + 99), float(cy) + luck(wx, wy + 99, wz),
                          float(cz) + luck(wx + 99, wy, wz)} -
                        q;
            best = std::min(best, d.dot(d));
        }
        return std::clamp(1 - best, 0.f, 1.f);
    }
    std::vector<uint16_t> cells_;
};

}  // namespace

extern "C" {

struct Layer {  // clouds between two heights; a sea lies on its floor
    float low, high, size, flat, cover, soft, dense, sea, near, far;
};
struct Smoke {  // rises from its foot and leans with the wind
    V foot;
    float wide, high, lean, dense;
};
// Passed as plain memory through a C interface, so the caller must keep the same order and types.
// `layers` may be at most 4 and `fires` at most 8, the room in the arrays.
struct Air {
    V toSun, sun, face, top, edge, glow,
        shade;                 // light and whence; sky above, at its edge, around it; clouds in the shade
    float disc, spots, stars;  // the sun's half breadth (tangent), what a moon has on its face
    float haze, fall, floor;   // how thick it is at the floor, and how high it reaches
    float forward;             // how much clouds shine around the sun
    int layers, fires;
    Layer layer[4];
    Smoke smoke[8];
};

/// `kind`: 0 soft, 1 sharp ridges, 2 as water has worn it.
void fractal(const V* p, int n, int octaves, int kind, float* out) {
#pragma omp parallel for schedule(dynamic, 4096)
    for (int i = 0; i < n; ++i) {
        V q = p[i], worn{0, 0, 0};
        float sum = 0, much = 1, before = 1;
        for (int k = 0; k < octaves; ++k) {
            V slope;
            const float v = noise(q, 1 << 20, &slope);
            if (kind == 1) {
                // Ridges stand where the noise crosses 0. `before` lets finer detail grow only
                // where the coarser one is high: v = 0.3 gives a ridge of 0.46, adds 0.21 and
                // leaves the next octave 0.34 of its weight.
                const float ridge = 1 - std::min(1.f, 1.8f * std::abs(v));
                sum += much * ridge * ridge * before, before = std::min(1.f, 1.6f * ridge * ridge);
            } else if (kind == 2) {
                // Slopes add up over the octaves, so steep places take less of the finer detail
                // while flat ones keep it.
                worn = worn + slope * 0.8f;
                sum += much * v / (1 + worn.dot(worn));
            } else sum += much * v;
            much *= 0.5f;
            q = V{0.8f * q.x + 0.6f * q.y, -0.6f * q.x + 0.8f * q.y, q.z} * 2.03f + V{17.3f, 5.1f, 9.7f};
        }
        out[i] = sum;
    }
}

/// Puts the air in front of `w` × `h` places, each as far away as `depth` says along the view; light is linear. `across` and
/// `up` tell how far the picture's sides lie at a distance of 1.
void air(const Air* a, int w, int h, float across, float low, float high, const float* depth, float* colour) {
    // Fetched before the threads start, so that they find the cube filled.
    const Tile& tile = Tile::get();
    const V toSun = a->toSun.unit();
    const auto density = [&](const Layer& l, V p, bool fine) {
        const float up = (p.z - l.low) / (l.high - l.low);
        if (up <= 0 || up >= 1) return 0.f;
        const V q = V{p.x, p.y, p.z * l.flat} * (1 / l.size);
        float n = 0.62f * tile.at(q) + 0.38f * tile.at(V{q.y, q.x, q.z} * 0.23f + V{0.3f, 0.1f, 0.7f});
        if (fine) n += 0.22f * (tile.at(q * 3.7f) - 0.5f) + 0.10f * (tile.at(q * 11.3f) - 0.5f);
        // A sea thins upwards from its floor, other clouds from their middle to both sides. With n
        // = 0.6 and a cover of 0.7, halfway up leaves 0.3 for `softly`, but only 0.1 in a sea.
        const float out = l.sea > 0 ? up * up : (2 * up - 1) * (2 * up - 1);
        return l.dense * softly(0, l.soft, n + l.cover - 1 - 0.8f * out);
    };
    const auto sky = [&](V d) {
        const float near = std::max(0.f, d.dot(toSun)), rise = std::max(0.f, d.z);
        V c = mix(a->edge, a->top, 1 - std::exp(-5.5f * rise));
        return c + a->glow * (0.6f * std::pow(near, 50.f) + 0.9f * std::pow(near, 600.f));
    };
    // The Henyey-Greenstein law, times pi: with g = 0 all directions get 0.25, and a greater g
    // gathers the light around c = 1, towards the sun.
    const auto phase = [](float c, float g) { return (1 - g * g) / std::pow(1 + g * g - 2 * g * c, 1.5f) * 0.25f; };
#pragma omp parallel for schedule(dynamic)
    for (int j = 0; j < h; ++j)
        for (int i = 0; i < w; ++i) {
            const V way{(2 * (float(i) + 0.5f) / float(w) - 1) * across, 1,
                        low + (high - low) * (float(j) + 0.5f) / float(h)};
            const float length = std::sqrt(way.dot(way));
            const V d = way * (1 / length);
            const size_t at = size_t(j) * size_t(w) + size_t(i);
            const bool open = depth[at] > 1e8f;
            // `depth` runs along y, the view's axis, so the way along a slanted ray is longer: at
            // (1, 1, 0) a depth of 100 means 141.
            const float end = open ? 60000 : depth[at] * length;
            const float toward = d.dot(toSun), forward = phase(toward, a->forward), wide = phase(toward, 0.25f);
            const V behind = sky(d);
            V lit{0, 0, 0};
            float clear = 1;
            // Places start at different distances between 12 and 22, which breaks up the bands
            // that equal steps would leave; nearer air does not count.
            float t = 12 + 10 * luck(i, j, 5);
            // Walks from the eye outwards: `lit` gathers light, and `clear` is the share that
            // still gets through. It ends at the thing in the way or once no more than a hundredth
            // is left.
            while (t < end && clear > 0.01f) {
                const V p = d * t;
                float step = std::max(3.f, 0.018f * t);
                if (p.z < a->floor - 400) break;
                // haze has the sky's own colour: far things fade into it
                const float thick = a->haze * std::exp(-std::max(0.f, p.z - a->floor) / a->fall);
                float all = thick;
                V shine = behind * thick;
                for (int k = 0; k < a->layers; ++k) {
                    const Layer& l = a->layer[k];
                    float here = density(l, p, l.sea > 0);
                    if (here <= 0) continue;
                    // Fades in between half of `near` and `near`, and out between `far` and 1.4
                    // times `far`.
                    here *= softly(l.near * 0.5f, l.near, t) * softly(l.far * 1.4f, l.far, t);
                    if (here <= 0) continue;
                    float deep = 0, far = 0.06f * l.size;
                    V q = p;
                    // Five ever longer strides towards the sun add up what shades this point. They
                    // are 0.06 to 0.63 of the layer's size, 1.34 together; only the first looks at
                    // fine detail, and only this layer casts shade.
                    for (int s = 0; s < 5; ++s, far *= 1.8f) q = q + toSun * far, deep += far * density(l, q, s < 1);
                    // The slower terms stand for light that has been scattered about: at deep = 4
                    // the first is down to 0.018 of itself, but the last still has 0.62, so thick
                    // clouds do not turn black.
                    const float light = forward * std::exp(-deep) + 0.5f * wide * std::exp(-0.35f * deep) +
                                        0.20f * std::exp(-0.12f * deep);
                    const float high01 = std::clamp((p.z - l.low) / (l.high - l.low), 0.f, 1.f);
                    shine = shine + (a->sun * light + a->shade * (0.45f + 0.75f * high01)) * here;
                    all += here;
                    step = std::min(step, std::max(0.012f * t, (l.sea > 0 ? 0.03f : 0.06f) * l.size));
                }
                for (int k = 0; k < a->fires; ++k) {
                    const Smoke& f = a->smoke[k];
                    const float up = (p.z - f.foot.z) / f.high;
                    if (up <= 0 || up >= 1) continue;
                    const float r = f.wide * (0.4f + 3 * up), x = p.x - f.foot.x - f.lean * f.high * std::pow(up, 1.4f),
                                y = p.y - f.foot.y, off = std::sqrt(x * x + y * y) / r;
                    if (off > 4) continue;
                    // This comes before the next test so that a ray within 4 radii already slows
                    // down and does not leap across the plume.
                    step = std::min(step, 0.4f * r);
                    if (off > 1.6f) continue;
                    const V q = V{x, y, p.z - 2 * f.lean * x} * (0.11f / f.wide) + V{float(k) * 0.37f, 0, 0};
                    const float here = f.dense *
                                       softly(0, 0.5f, 1.55f * tile.at(q * 0.5f) + 0.35f * tile.at(q * 1.9f) - off) *
                                       softly(1, 0.5f, up) / (1 + 3 * up);
                    shine = shine + (a->sun * (0.06f * wide + 0.05f * forward) + a->shade * 0.7f +
                                     V{1.6f, 0.45f, 0.08f} * (0.25f * std::exp(-14 * up))) *
                                        here;
                    all += here;
                }
                // The last step ends at the thing itself; the 0.01 carries `t` past `end`, so that
                // the loop stops.
                step = std::min(step, end - t + 0.01f);
                if (all > 0) {
                    const float through = std::exp(-all * step);
                    // `shine / all` is the mixture's colour, and 1 - through is what this step
                    // covers with it, exact for even air however long the step. With all = 0.01
                    // and a step of 100 it covers 0.63.
                    lit = lit + shine * (clear * (1 - through) / all);
                    clear *= through;
                }
                t += step;
            }
            // The colour must come in already weighted by `solid`, since the sky is added with
            // only the rest of the weight. On return the fourth value means something else: how
            // much the air lets through.
            V back{colour[4 * at], colour[4 * at + 1], colour[4 * at + 2]};
            const float solid = colour[4 * at + 3];
            if (solid < 1) {
                V far = behind;
                const V s{toSun.x / toSun.y, 1, toSun.z / toSun.y};
                const float dx = (way.x - s.x) / a->disc, dz = (way.z - s.z) / a->disc,
                            r = std::sqrt(dx * dx + dz * dz);
                if (r < 1.1f) {
                    const float edge = softly(1.01f, 0.985f, r), ball = std::sqrt(std::max(0.f, 1 - r * r));
                    // Dividing by less at the rim than in the middle crowds the marks there, as on
                    // a ball.
                    const V face{1.5f * dx / (0.6f + 0.4f * ball), 1.5f * dz / (0.6f + 0.4f * ball), 3};
                    const float seas = softly(-0.05f, 0.35f,
                                              noise(face) + 0.5f * noise(face * 2.1f) + 0.25f * noise(face * 4.3f)),
                                dust = noise(face * 6) + 0.6f * noise(face * 13) + 0.4f * noise(face * 27);
                    far = mix(far, a->face * (1 - a->spots * (0.52f * seas + 0.16f * dust + 0.25f * (1 - ball))), edge);
                } else if (a->stars > 0) {
                    // At most one star in each cell, and only in about 6 of 100. Its middle keeps
                    // 0.2 of a cell away from the walls, so that it has nearly faded before it is
                    // cut off there.
                    const float cell = 0.005f;
                    const int sx = int(std::floor(way.x / cell)), sz = int(std::floor(way.z / cell));
                    const float big = luck(sx, sz, 7), px = (float(sx) + 0.2f + 0.6f * luck(sx, sz, 8)) * cell,
                                pz = (float(sz) + 0.2f + 0.6f * luck(sx, sz, 9)) * cell;
                    if (big > 0.94f) {
                        const float off =
                            std::hypot(way.x - px, way.z - pz) / (0.07f * cell * (0.7f + 14 * (big - 0.94f)));
                        far = far + V{0.85f, 0.9f, 1} * (a->stars * std::exp(-off * off) * softly(0.05f, 0.35f, way.z));
                    }
                }
                back = back + far * (1 - solid);
            }
            const V out = lit + back * clear;
            colour[4 * at] = out.x, colour[4 * at + 1] = out.y, colour[4 * at + 2] = out.z, colour[4 * at + 3] = clear;
        }
}

}  // extern "C"
