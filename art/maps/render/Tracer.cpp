/*
 * Shoots rays through a mesh and works out the light on what they meet. The constructor turns the
 * triangles into faces and sorts them into a tree of boxes. hit and blocked pack rays by four and
 * send them down this tree in search, one for the nearest face, the other for whether there is a
 * face at all. light then turns a hit into colour and a ray towards sun or sky, which the caller
 * hands to blocked. These calls leave the tracer unchanged, so parallel jobs can share it.
 */
#include "art/maps/render/Tracer.h"

#include <algorithm>

#include "art/common/Numbers.h"
#include "art/maps/render/Daylight.h"

namespace art {
namespace {

constexpr float leafBlur = 1.5f;  // levels of a texture above what is sharp

Vec least(Vec a, Vec b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vec most(Vec a, Vec b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }
float along(Vec v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }
float surface(Vec l, Vec h) {
    const Vec s = h - l;
    return s.x * s.y + s.y * s.z + s.z * s.x;
}

/// Four numbers that are calculated at once.
using Four = float __attribute__((vector_size(16)));
using Mask = int __attribute__((vector_size(16)));
Four least(Four a, Four b) { return b < a ? b : a; }
Four most(Four a, Four b) { return a < b ? b : a; }
bool holds(Mask mask) {  // for one of them at least
    using Halves = int64_t __attribute__((vector_size(16)));
    const auto halves = Halves(mask);
    return halves[0] | halves[1];
}

struct Four3 {
    Four x, y, z;
    Four3 operator-(const Four3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    Four dot(const Four3& o) const { return x * o.x + y * o.y + z * o.z; }
    Four3 cross(const Four3& o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
};
Four3 four(Vec v) { return {Four{} + v.x, Four{} + v.y, Four{} + v.z}; }

/// Leaves let light through to their neighbours: only whole boughs throw shade, so that a crown is a soft mass and
/// stays calmer than whoever fights before it.
float boughOf(const Skin& skin) { return skin.pattern == Pattern::Leaves || skin.holes ? 0.5f : 0; }

}  // namespace

// Picks a direction around the unit vector n in proportion to its cosine with n, so callers can
// average rays without weighting them. u = 0 gives n itself, u = 0.25 a radius of 0.5 and a height
// of 0.866.
Vec scattered(Vec n, float u, float v) {
    const Vec side = (std::abs(n.y) < 0.9f ? n.cross({0, 1, 0}) : n.cross({1, 0, 0})).unit(), other = n.cross(side);
    const float r = std::sqrt(u), a = 2 * pi * v;
    return side * (r * std::cos(a)) + other * (r * std::sin(a)) + n * std::sqrt(std::max(0.f, 1 - u));
}

Vec towardSun(float u, float v) {
    const float r = 0.05f * std::sqrt(u), a = 2 * pi * v;
    const Vec side = sunward.cross({0, 1, 0}).unit();
    return sunward + side * (r * std::cos(a)) + sunward.cross(side) * (r * std::sin(a));
}

Tracer::Tracer(const Mesh& mesh) : mesh_(mesh) {
    std::vector<Vec> middles;
    for (size_t i = 0; i < mesh.triangles.size(); ++i) {
        const auto& k = mesh.triangles[i].corners;
        faces_.push_back(
            {k[0].at, k[1].at - k[0].at, k[2].at - k[0].at, int(i), mesh.skins[mesh.triangles[i].skin].holes != 0});
        // Found by triangle and not by place in faces_, since divide reorders the faces.
        middles.push_back((k[0].at + k[1].at + k[2].at) * (1.f / 3));
    }
    boxes_.reserve(faces_.size() + 1);
    boxes_.push_back({{}, {}, 0, int(faces_.size())});
    divide(0, middles);
    low = boxes_[0].low, high = boxes_[0].high;
}

// Fits a box around its faces and splits it until three or fewer are left or their middles
// coincide. It takes an index and no reference, because push_back may move boxes_.
void Tracer::divide(int index, std::vector<Vec>& middles) {
    const int first = boxes_[index].first, count = boxes_[index].count;
    Vec l{1e9f, 1e9f, 1e9f}, h = -l, ml = l, mh = h;
    for (int i = first; i < first + count; ++i) {
        const Face& f = faces_[i];
        l = least(least(l, f.at), least(f.at + f.b, f.at + f.c));
        h = most(most(h, f.at), most(f.at + f.b, f.at + f.c));
        ml = least(ml, middles[f.triangle]), mh = most(mh, middles[f.triangle]);
    }
    boxes_[index].low = l, boxes_[index].high = h;
    if (count <= 3) return;

    // the cut that leaves the smallest surfaces with the fewest triangles
    constexpr int bins = 12;
    float best = 1e30f;
    int bestAxis = -1, bestCut = 0;
    for (int axis = 0; axis < 3; ++axis) {
        const float from = along(ml, axis), size = along(mh, axis) - from;
        if (size < 1e-5f) continue;
        struct Bin {
            Vec l{1e9f, 1e9f, 1e9f}, h{-1e9f, -1e9f, -1e9f};
            int n = 0;
            void add(const Bin& o) { l = least(l, o.l), h = most(h, o.h), n += o.n; }
        } bin[bins], right[bins];
        for (int i = first; i < first + count; ++i) {
            const Face& f = faces_[i];
            // With size 2 a middle 0.5 from the start falls into bin 3; one at the far end would
            // get 12 and is held at 11.
            const int k = std::min(bins - 1, int((along(middles[f.triangle], axis) - from) / size * bins));
            bin[k].add({least(f.at, least(f.at + f.b, f.at + f.c)), most(f.at, most(f.at + f.b, f.at + f.c)), 1});
        }
        right[bins - 1] = bin[bins - 1];
        for (int k = bins - 2; k >= 0; --k) right[k] = right[k + 1], right[k].add(bin[k]);
        Bin left;
        for (int k = 0; k + 1 < bins; ++k) {
            left.add(bin[k]);
            // An empty side has inverted bounds and no valid surface, and cutting there would hand
            // divide the same faces again without end.
            if (!left.n || !right[k + 1].n) continue;
            // A ray meets a box roughly in proportion to its surface and then tests its faces: 2
            // faces in a surface of 3 and 4 in one of 5 cost 6 + 20 = 26.
            const float cost = surface(left.l, left.h) * float(left.n) +
                               surface(right[k + 1].l, right[k + 1].h) * float(right[k + 1].n);
            if (cost < best) best = cost, bestAxis = axis, bestCut = k;
        }
    }
    if (bestAxis < 0) return;
    const float from = along(ml, bestAxis), size = along(mh, bestAxis) - from;
    const auto middle = std::partition(faces_.begin() + first, faces_.begin() + first + count, [&](const Face& f) {
        // This must be the formula that filled the bins, so that the parts match the counts priced
        // above and neither is empty.
        return std::min(bins - 1, int((along(middles[f.triangle], bestAxis) - from) / size * bins)) <= bestCut;
    });
    const int left = int(middle - faces_.begin()) - first, next = int(boxes_.size());
    boxes_.push_back({{}, {}, first, left});
    boxes_.push_back({{}, {}, first + left, count - left});
    // A count of 0 marks an inner box, whose first is then its left child. The right one follows
    // directly, which is why both are pushed before either is divided.
    boxes_[index].first = next, boxes_[index].count = 0;
    divide(next, middles);
    divide(next + 1, middles);
}

struct Tracer::Rays {
    Four3 from, way;
    Four distance{}, b{}, c{};
    Mask triangle = Mask{} - 1;

    void set(int i, const Ray& ray) {
        from.x[i] = ray.from.x, from.y[i] = ray.from.y, from.z[i] = ray.from.z;
        way.x[i] = ray.direction.x, way.y[i] = ray.direction.y, way.z[i] = ray.direction.z;
        distance[i] = ray.distance;
    }
};

/// Finds the nearest face for each ray, or `any`: then the distance of a blocked one becomes negative.
template <bool any>
void Tracer::search(Rays& rays) const {
    // Without faces the root has a count of 0 and would pass for an inner box whose children don't
    // exist.
    if (faces_.empty()) return;
    const Four3 from = rays.from, d = rays.way, inverse{1 / d.x, 1 / d.y, 1 / d.z};
    const auto enters = [&](const Box& box, Four& in) {
        const Four x0 = (box.low.x - from.x) * inverse.x, x1 = (box.high.x - from.x) * inverse.x;
        const Four y0 = (box.low.y - from.y) * inverse.y, y1 = (box.high.y - from.y) * inverse.y;
        const Four z0 = (box.low.z - from.z) * inverse.z, z1 = (box.high.z - from.z) * inverse.z;
        in = most(most(least(x0, x1), least(y0, y1)), most(least(z0, z1), Four{}));
        // rays.distance caps the way out, so boxes behind a hit already found are skipped, and a
        // blocked ray with its -1 enters no more of them.
        const Four out = least(least(most(x0, x1), most(y0, y1)), least(most(z0, z1), rays.distance));
        return in <= out;
    };
    Four a, b;
    struct Visit {
        int box;
        Mask who;  // the rays that meet it
    } waiting[64], now{0, enters(boxes_[0], a)};
    if (!holds(now.who)) return;
    int size = 0;
    for (;;) {
        const Box& box = boxes_[now.box];
        if (!box.count) {
            Visit near{box.first, now.who & enters(boxes_[box.first], a)},
                far{box.first + 1, now.who & enters(boxes_[box.first + 1], b)};
            if (!holds(near.who) || holds(near.who & far.who & (a > b))) std::swap(near, far);
            if (holds(near.who)) {
                if (holds(far.who)) waiting[size++] = far;
                now = near;
                continue;
            }
        } else {
            for (int i = box.first; i < box.first + box.count; ++i) {
                const Face& f = faces_[i];
                // The Möller-Trumbore test; b and c become the weights of the second and third
                // corner. For edges (1, 0, 0) and (0, 1, 0) at the origin, a ray from (0.25, 0.5,
                // 1) along -z yields area 1, b = 0.25, c = 0.5 and distance 1.
                const Four3 side = four(f.b), other = four(f.c), p = d.cross(other), t = from - four(f.at);
                const Four area = side.dot(p), b = t.dot(p) / area;
                // An area near 0 means that the ray runs along the face, and the mask drops it.
                // Both signs pass, so faces are met from either side.
                Mask isHit = now.who & ((area >= 1e-9f) | (area <= -1e-9f)) & (b >= 0) & (b <= 1);
                if (!holds(isHit)) continue;
                const Four3 q = t.cross(side);
                const Four c = d.dot(q) / area, distance = other.dot(q) / area;
                isHit &= (c >= 0) & (b + c <= 1) & (distance > 1e-4f) & (distance < rays.distance);
                if (!holds(isHit)) continue;
                // Holes are looked up late and ray by ray, because this reads the coat or the
                // flame. A ray through a hole flies on with its distance unchanged.
                for (int k = 0; k < 4 && f.holes; ++k)
                    if (isHit[k] && isHole(f.triangle, b[k], c[k])) isHit[k] = 0;
                rays.distance = isHit ? any ? Four{} - 1 : distance : rays.distance;
                if (any && !holds(rays.distance >= 0)) return;
                rays.b = isHit ? b : rays.b, rays.c = isHit ? c : rays.c;
                rays.triangle = isHit ? Mask{} + f.triangle : rays.triangle;
            }
        }
        if (!size) return;
        now = waiting[--size];
    }
}

std::array<Tracer::Hit, 4> Tracer::hit(const std::array<Vec, 4>& from, Vec direction) const {
    Rays rays;
    for (int i = 0; i < 4; ++i) rays.set(i, {from[i], direction, 1e9f});
    search<false>(rays);
    std::array<Hit, 4> hits;
    for (int i = 0; i < 4; ++i) hits[i] = {rays.distance[i], rays.b[i], rays.c[i], rays.triangle[i]};
    return hits;
}

uint32_t Tracer::blocked(std::span<const Ray> all) const {
    uint32_t result = 0;
    for (size_t first = 0; first < all.size(); first += 4) {
        Rays rays;
        // The last group is filled up with copies of the last ray: of 6 rays the second group
        // holds 4, 5, 5, 5, and callers ignore bits 6 and 7. The result has room for 32 rays.
        for (size_t i = 0; i < 4; ++i) rays.set(int(i), all[std::min(first + i, all.size() - 1)]);
        search<true>(rays);
        for (size_t i = 0; i < 4; ++i) result |= uint32_t(rays.distance[i] < 0) << (first + i);
    }
    return result;
}

bool Tracer::isHole(int triangle, float b, float c) const {
    const auto& t = mesh_.triangles[triangle];
    const auto &k0 = t.corners[0], &k1 = t.corners[1], &k2 = t.corners[2];
    const float a = 1 - b - c, u = k0.u * a + k1.u * b + k2.u * c, v = k0.v * a + k1.v * b + k2.v * c;
    const Skin& skin = mesh_.skins[t.skin];
    if (skin.pattern != Pattern::Flame) return mesh_.coats[skin.coat].at(u, v, u, v, 0).a < 0.5f;
    // thin fire leaves out some of a pixel's 4 × 4 samples, in turn those that ask the sun and the sky
    const Vec at = k0.at * a + k1.at * b + k2.at * c;
    // Finds the sample's place on the 4 × 4 grid of its pixel, projected as in frame; this 4 must
    // match fine in Sprite.cpp.
    const int x = below(at.x * unitPixels * 4), y = below((at.z * aheadPixels - at.y * upPixels) * 4);
    // The 16 thresholds run from 1.5 / 17 to 16.5 / 17, so a smoothed heat of 0 leaves out all
    // samples, 0.5 keeps 8 of them and 1 keeps all.
    return smooth(0, 0.4f, skin.heat(u, v)) < (float((x & 3) * 4 + (y & 3)) + 1.5f) / 17;
}

/// Textures were made for darker screens; ours are painted in strong colours.
Rgb Tracer::textured(const Mesh::Triangle& t, float u, float v) const {
    const auto &a = t.corners[0], &b = t.corners[1], &c = t.corners[2];
    const Coat& coat = mesh_.coats[mesh_.skins[t.skin].coat];
    float level = 0;
    if (coat.colour) {  // as many texels as pixels
        // Both areas are taken twice over, so the 2 cancels out. A level has a quarter of the
        // texels of the one before, hence half the log2: 16 texels to a pixel give 2 - 0.7 = 1.3.
        const float texels = std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) *
                             float(coat.colour->width()) * float(coat.colour->height());
        const float pixels = (b.at - a.at).cross(c.at - a.at).length() * unitPixels * unitPixels;
        level = std::max(0.f, 0.5f * std::log2(texels / std::max(pixels, 1e-6f)) - 0.7f);
        if (mesh_.skins[t.skin].holes) level += leafBlur;
    }
    const auto texel = coat.at(u, v, u, v, level);
    const Rgb colour{texel.r, texel.g, texel.b};
    const float grey = brightness(colour);
    const bool isLeaf = mesh_.skins[t.skin].holes;  // light comes through leaves anyway
    // A weight above 1 pushes colours away from grey, perhaps below 0: a channel of 0.02 beside a
    // grey of 0.3 gets -0.036 before it is scaled, so the result is cut off at 0.
    const Rgb strong = mix(Rgb{grey, grey, grey}, colour, isLeaf ? 0.92f : 1.2f) * (isLeaf ? 0.95f : 1.2f);
    return {std::max(0.f, strong.r), std::max(0.f, strong.g), std::max(0.f, strong.b)};
}

Tracer::Light Tracer::light(Vec from, Vec direction, const Hit& hit, Source source, float u, float v) const {
    const auto& t = mesh_.triangles[hit.triangle];
    const auto &a = t.corners[0], &b = t.corners[1], &c = t.corners[2];
    const float wa = 1 - hit.b - hit.c;
    Spot3 spot{from + direction * hit.distance,
               a.normal * wa + b.normal * hit.b + c.normal * hit.c,
               {},
               {},
               a.u * wa + b.u * hit.b + c.u * hit.c,
               a.v * wa + b.v * hit.b + c.v * hit.c};
    const Vec e1 = b.at - a.at, e2 = c.at - a.at;
    const float u1 = b.u - a.u, u2 = c.u - a.u, v1 = b.v - a.v, v2 = c.v - a.v, area = u1 * v2 - u2 * v1;
    if (std::abs(area) > 1e-9f) {
        // Solves for the directions in which u or v grows alone. If the triangle has no area in
        // the texture, both stay zero.
        spot.along = ((e1 * v2 - e2 * v1) * (1 / area)).unit();
        spot.across = ((e2 * u1 - e1 * u2) * (1 / area)).unit();
    }
    Vec flat = e1.cross(e2).unit();
    // out is moved along flat, so flat must look to the viewer, or new rays would start behind the
    // face and hit it.
    if (flat.dot(direction) > 0) flat = -flat;
    if (spot.normal.dot(flat) < 0 && !mesh_.skins[t.skin].leafy) spot.normal = -spot.normal;

    const Skin& skin = mesh_.skins[t.skin];
    // skin.at may bend spot.normal, so n is taken only after it and after the second call below.
    Rgb colour = skin.coat < 0 ? skin.at(spot) : textured(t, spot.u, spot.v);
    if (skin.coat >= 0 && skin.pattern != Pattern::Plain) {  // the coat tells only its colour
        Skin made = skin;
        made.colour = colour;
        colour = made.at(spot);
    }
    const Vec n = spot.normal.unit(), out = spot.at + flat * 0.004f;

    if (source == Source::Sun) {
        // With leafy at 1 this runs from 0.2 with the back to the sun to 0.9 facing it; with 0 it
        // is dark from the side onwards.
        const float lit = n.dot(sunward), facing = std::lerp(std::max(0.f, lit), 0.55f + 0.35f * lit, skin.leafy);
        const Vec sun = towardSun(u, v);
        // For leaves the ray starts half a unit further on, past their neighbours. own, normal and
        // relief stay empty, so traced averages them over sky samples.
        return facing > 0 ? Light{colour * sunlight * facing, {}, {out + sun * boughOf(skin), sun, sunReach}} : Light{};
    }
    // If the bent normal leans too far off the face, flat takes its place, or many rays would go
    // into the surface.
    const Vec way = scattered(skin.leafy ? (flat + n).unit() : n.dot(flat) > 0.2f ? n : flat, u, v);
    const bool isSmooth = skin.pattern == Pattern::Metal || skin.pattern == Pattern::Crystal ||
                          skin.pattern == Pattern::Bronze || skin.pattern == Pattern::Ice;  // each ray would show
    const Rgb around = isSmooth    ? mix(groundlight, skylight * (0.94f + 0.11f * n.y), 0.5f + 0.5f * n.y)
                       : way.y > 0 ? skylight * (0.75f + 0.45f * way.y)
                                   : groundlight;
    // colour goes out both lit and alone, so that traced can divide it out of the light again.
    return {
        colour * around, colour * skin.glow + spot.glow, {out + way * (boughOf(skin) * 0.5f), way, skyReach}, colour, n,
        skin.relief};
}

}  // namespace art
