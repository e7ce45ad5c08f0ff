/*
 * Builds a golem for one moment of its movement out of broken rocks, splinters, balls and plates.
 * The skin's form picks a row of proportions, from which hips, chest and the frame of the back are
 * worked out; trunk, head, arms and growths hang on these. Mason turns a request such as a bone
 * between two joints into a rock shaped by Cuts, and the same cuts tell its surface where the
 * edges run. Rocks are numbered as they are laid, so the order of calls decides their shapes. The
 * squeeze of a fallen golem comes last, to press the whole heap.
 */
#include <array>
#include <map>
#include <optional>

#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {
namespace {

/// What a golem is built of decides how it is built.
struct Build {
    float legs, chest, shoulders, hunch;  // how high hips and chest are, half its width, how far it bends ahead
    float arm, fist;                      // how thick
    // Used as a height in the figure's space and not as a length from the shoulder: 0.20 hangs
    // lower than 0.66.
    float reach;                          // how deep its hands hang
};
// Looked up by the skin's form. Guard and bronze share one silhouette because their rows hold the
// same numbers, so a change to one has to be made in both.
const std::map<std::string, Build> builds = {{"guard", {0.78f, 1.36f, 0.56f, 0.02f, 0.17f, 0.21f, 0.66f}},
                                             {"bronze", {0.78f, 1.36f, 0.56f, 0.02f, 0.17f, 0.21f, 0.66f}},
                                             {"moss", {0.56f, 1.10f, 0.58f, 0.26f, 0.20f, 0.25f, 0.20f}},
                                             {"mesa", {0.62f, 1.32f, 0.66f, 0.02f, 0.16f, 0.30f, 0.60f}},
                                             {"ice", {0.82f, 1.42f, 0.46f, 0.10f, 0.13f, 0.15f, 0.50f}},
                                             {"lava", {0.50f, 1.08f, 0.70f, 0.22f, 0.22f, 0.31f, 0.24f}},
                                             {"peak", {0.60f, 1.18f, 0.64f, 0.14f, 0.22f, 0.28f, 0.34f}}};

/// Planes that a rock was broken along.
struct Cuts {
    // The draws below use channels i + 2, i + 20, i + 40 and i + 60, and the shade of a facet uses
    // plane + 80. Above 18 planes the first range would run into the second, and two draws would
    // repeat each other.
    static constexpr int count = 13;
    std::array<Vec, count> normals;
    std::array<float, count> depths;

    explicit Cuts(int seed) {
        for (int i = 0; i < count; ++i) {
            // Spreads the normals evenly in a spiral from top to bottom. The added half keeps y
            // off the poles: with 13 planes it runs from 0.923 to -0.923, so r never becomes zero.
            const float y = 1 - 2 * (float(i) + 0.5f) / count, a = 2.4f * float(i) + 6 * chance(seed, 1),
                        r = std::sqrt(1 - y * y);
            normals[size_t(i)] =
                (Vec{r * std::cos(a), y, r * std::sin(a)} +
                 Vec{chance(seed, i + 2) - 0.5f, chance(seed, i + 20) - 0.5f, chance(seed, i + 40) - 0.5f} * 0.5f)
                    .unit();
            depths[size_t(i)] = 0.74f + 0.20f * chance(seed, i + 60);
        }
    }
    struct Hit {
        float far, edge;  // how near the next plane is: 0 on an edge
        int plane;
    };
    // Follows a ray from the middle to the plane it meets first, which is the surface of the rock
    // there. The way must have length 1, or the distances are wrong. Where no plane is nearer than
    // 1.25, the rock ends at that cap, with plane 0 and an edge of 0.
    Hit hit(Vec way) const {
        float first = 1.25f, second = 1.25f;
        int plane = 0;
        for (int i = 0; i < count; ++i) {
            const float facing = way.dot(normals[size_t(i)]);
            // Planes that face away or lie nearly along the ray would give negative or huge
            // distances. Nothing is lost by skipping them: even a depth of 0.74 over 0.3 is 2.47,
            // well past the cap.
            if (facing < 0.3f) continue;
            const float far = depths[size_t(i)] / facing;
            // The old nearest must move to second before it is overwritten. Distances 0.9, 0.8,
            // 0.85 leave first at 0.8 and second at 0.85, so the edge is 0.05.
            if (far < first) second = first, first = far, plane = i;
            else second = std::min(second, far);
        }
        return {first, second - first, plane};
    }
};

// Lays stones into a sculpture it does not own. It keeps references to the sculpture and the skin,
// so both must outlive it.
class Mason {
public:
    Mason(Sculpture& s, const Skin& skin) : s_(s), skin_(skin) {}

    // The three axes are half extents, not unit vectors, and may point anywhere. Their lengths
    // stretch the cut shape, which itself reaches at most 1.25 along any way.
    void rock(Vec middle, Vec right, Vec up, Vec ahead) {
        const int seed = ++rocks_;
        const Cuts cuts(seed);
        const auto wayOf = [](float u, float v) {
            const float a = 2 * pi * u, high = pi * (v - 0.5f);
            return Vec{std::cos(high) * std::sin(a), std::sin(high), std::cos(high) * std::cos(a)};
        };
        s_.shell(
            12, 20,
            [&](float u, float v) {
                const Vec way = wayOf(u, v), p = way * cuts.hit(way).far;
                return middle + right * p.x + up * p.y + ahead * p.z;
            },
            [=, skin = skin_, rise = up.unit().y](float u, float v) {
                // Moss, snow and layers need v to grow with height in the world. A bone from hip
                // to knee has its up axis pointing down, so its v is turned over here.
                return finish(skin, cuts.hit(wayOf(u, v)), u, rise < 0 ? 1 - v : v, seed);
            });
    }
    void rock(Vec middle, Vec half) { rock(middle, {half.x, 0, 0}, {0, half.y, 0}, {0, 0, half.z}); }
    /// Between two joints.
    void bone(Vec from, Vec to, float thick, float over = 1.12f) {
        // The default of 1.12 makes a bone 12 percent longer than the gap, 6 at either end, so
        // that neighbours overlap at the joint. The two joints must differ and must not lie
        // exactly along z, where the cross product vanishes.
        const Vec along = (to - from) * (0.5f * over), side = along.cross({0, 0, 1}).unit();
        rock(mix(from, to, 0.5f), side * thick, along, side.cross(along.unit()) * thick);
    }
    /// A splinter with a sharp tip.
    void shard(Vec foot, Vec way, float thick) {
        // The odd slanted vector keeps the cross product from vanishing for ways that run straight
        // along an axis.
        const Vec side = way.cross({0.1f, 0.2f, 1}).unit(), other = way.unit().cross(side);
        const Colour root = skin_.form == "peak" ? skin_.hide : mixed(skin_.hide, skin_.edge, 0.15f);
        for (int i = 0; i < 5; ++i) {
            const auto at = [&](int k, float far, float wide) {
                // Corner 5 falls on corner 0 again, which closes the ring. Adding 7 * thick turns
                // splinters of different thickness differently.
                const float a = 2 * pi * float(k) / 5 + 7 * thick;
                return foot + way * far + (side * std::cos(a) + other * std::sin(a)) * (wide * thick);
            };
            // Steps through the shades as 0, 2, 4, 1, 3, giving 0.72, 1.00, 1.28, 0.86 and 1.14,
            // so neighbouring sides always differ by at least 0.28 and the corners stay visible.
            const float bright = 0.72f + 0.14f * float(i * 2 % 5);
            const bool isIce = skin_.form == "ice";
            // Both facets of a side measure t along the whole splinter, 0 to 0.42 below and 0.42
            // to 1 above, so the colour passes the seam without a jump.
            const auto surface = [=, edge = skin_.edge](float from, float to) {
                return [=](float u, float v) {
                    const float t = std::lerp(from, to, v), rim = std::min(u, 1 - u) < 0.07f ? 0.35f : 0.f;
                    return Finish{mixed(root, edge, std::min(1.f, softly(0.35f, 0.75f, t) + rim)) * bright,
                                  isIce ? 0.6f : 0.15f, isIce ? 0.15f + 0.2f * t : 0.f};
                };
            };
            const Vec inside = foot + way * 0.4f;
            s_.facet(at(i, -0.1f, 0.8f), at(i + 1, -0.1f, 0.8f), at(i + 1, 0.42f, 1), at(i, 0.42f, 1), inside,
                     surface(0, 0.42f));
            // The tip is given twice, which narrows the four-cornered facet to a triangle.
            s_.facet(at(i, 0.42f, 1), at(i + 1, 0.42f, 1), foot + way, foot + way, inside, surface(0.42f, 1));
        }
    }

private:
    // Here v is the height within the rock, already turned the right way up. The plane number
    // gives a whole facet one shade, while a small edge value marks the ridges where two planes
    // meet.
    static Finish finish(const Skin& skin, const Cuts::Hit& hit, float u, float v, int seed) {
        const float grain = mottle(u * 26, v * 13, float(seed)), worn = softly(0.10f, 0.01f, hit.edge),
                    facet = 0.80f + 0.32f * chance(seed, hit.plane + 80);
        const Colour stone = skin.hide * (facet * (0.84f + 0.32f * grain));
        if (skin.form == "lava") {  // a black crust that breaks where it bends
            // The grain is added to the distance from the edge, so the cracks vary in width
            // instead of running as even bands.
            const float crack = softly(0.075f, 0.015f, hit.edge + 0.05f * grain);
            return {mixed(stone, skin.light, crack), 0.2f, 1.5f * crack, 0.02f * (1 - crack)};
        }
        if (skin.form == "ice")
            return {mixed(stone, skin.edge, 0.75f * worn + 0.35f * v * v), 0.62f, 0.10f + 0.2f * worn};
        if (skin.form == "mesa") {  // layer upon layer
            const float layer = std::sin(v * 19 + 1.6f * mottle(u * 5, v * 3, 2) + float(seed));
            return {mixed(stone, skin.edge, 0.55f * softly(-0.2f, 0.4f, layer) + 0.2f * worn), 0.05f, 0,
                    0.012f * softly(-0.2f, 0.4f, layer)};
        }
        if (skin.form == "bronze") return {mixed(stone, skin.edge, 0.7f * worn), 0.74f, 0, 0.01f * grain};
        // A cover of 2 lies beyond any height v can reach, which leaves the guard bare; the other
        // forms without a cover have returned above.
        const float cover = skin.form == "moss" ? 0.62f : skin.form == "peak" ? 0.66f : 2;  // moss or snow lies on top
        const float over = softly(cover, cover + 0.10f, v + 0.22f * (mottle(u * 9, v * 7, float(seed) + 5) - 0.5f));
        return {mixed(mixed(stone, stone * 1.6f, 0.7f * worn), skin.edge * (0.7f + 0.5f * grain), over), 0.1f, 0,
                0.008f * grain + 0.02f * over};
    }

    Sculpture& s_;
    const Skin& skin_;
    int rocks_ = 0;
};

}  // namespace

/// Stones that walk.
Sculpture golem(const Skin& skin, const Moment& now) {
    Sculpture s;
    Mason mason(s, skin);
    // Throws std::out_of_range for a form that has no row in the table.
    const Build& b = builds.at(skin.form);
    // From here on bronze is shaped as a guard. Mason still reads the form from the skin, which is
    // how bronze keeps its own surface.
    const std::string form = skin.form == "bronze" ? "guard" : skin.form;
    const bool floats = form == "mesa";
    // The bend is an angle in radians: a moss golem stands at 0.26, straightens to 0.10 when fully
    // drawn and leans to 0.60 at the full hit.
    const float breath = 0.02f * std::sin(now.phase), sink = now.fallen, gait = now.moves ? 1.f : 0.f,
                bend = b.hunch - 0.16f * now.drawn + 0.34f * now.hit - 0.15f * now.hurt;
    const Vec hips{0.05f * gait * std::sin(now.phase),
                   b.legs - 0.10f * now.hit + 0.03f * gait * std::abs(std::cos(now.phase)), 0.12f * now.hit},
        chest = hips + Vec{0, (b.chest - b.legs) * std::cos(bend) + breath,
                           (b.chest - b.legs) * std::sin(bend) + 0.4f * b.hunch};
    // Hips and chest share the same x, so rise has no sideways part. That keeps the x axis, rise
    // and ahead at right angles, as the two helpers below need.
    const Vec rise = (chest - hips).unit(), ahead = Vec{1, 0, 0}.cross(rise);
    const auto on = [&](float x, float y, float z) { return chest + Vec{x, 0, 0} + rise * y + ahead * z; };
    const auto block = [&](Vec at, Vec half) { mason.rock(at, {half.x, 0, 0}, rise * half.y, ahead * half.z); };

    if (floats)  // a tower of flat stones that taper to the ground
        for (int i = 0; i < 4; ++i) {
            // Each slab lags 1.5 radians behind the one below, so the sway travels up the tower.
            const float t = float(i) / 3, turn = 0.05f * std::sin(now.phase + 1.5f * float(i));
            mason.rock(mix(Vec{turn, 0.12f, 0}, hips + Vec{turn, 0.12f, 0}, t),
                       {0.16f + 0.17f * t, 0.15f, 0.16f + 0.12f * t});
        }
    else
        for (const float side : {-1.f, 1.f}) {
            const Leg leg(now, hips, side);
            mason.bone(leg.hip, leg.knee, 0.17f), mason.bone(leg.knee, leg.foot, 0.155f);
            mason.rock(leg.foot + Vec{0, 0.01f, 0.07f}, {0.185f, 0.11f, 0.25f});
        }
    const float wide = b.shoulders;
    if (!floats) mason.rock(hips + Vec{0, 0.04f, 0}, {0.33f, 0.20f, 0.24f});
    block(mix(hips, chest, 0.52f), {0.62f * wide, 0.24f, 0.27f});
    // The halves overlap across the middle: with a width of 0.56 this one is centred at 0.224 and
    // reaches nominally from -0.12 to 0.57. Its numbers differ a little from the other side's, so
    // the back is not a mirror image.
    block(on(0.40f * wide, 0.02f, 0.02f), {0.62f * wide, 0.32f, 0.33f});
    block(on(-0.40f * wide, 0.03f, 0.02f), {0.62f * wide, 0.30f, 0.34f});

    // the head sits between the shoulders, and looks at whom it meets, however far the back is bent
    const float high = form == "guard"  ? 0.50f
                       : form == "ice"  ? 0.44f
                       : form == "mesa" ? 0.48f
                                        : 0.36f,
                front = form == "guard" || floats ? 0.08f : 0.34f;
    const Vec half = form == "guard" ? Vec{0.17f, 0.27f, 0.17f}
                     : floats        ? Vec{0.32f, 0.17f, 0.24f}
                                     : Vec{0.26f, 0.25f, 0.24f};
    // Counters the hunch of the build, not the current bend, so the head still follows the back
    // through a blow. For moss it is 0.30 + 0.8 * 0.26, about 0.51.
    const float raised = form == "guard" || floats ? 0 : 0.30f + 0.8f * b.hunch;
    const Vec head = on(0, high, front), up = turned(rise, {1, 0, 0}, -raised), face = Vec{1, 0, 0}.cross(up);
    // Measuring by the head's halves lets one set of numbers fit all three head shapes. At slant
    // 0, over is the same as up.
    const auto feature = [&](Vec at, Vec size, float slant = 0) {  // both in halves of the head
        const Vec right = Vec{1, 0, 0} * std::cos(slant) + up * std::sin(slant), over = face.cross(right);
        mason.rock(head + Vec{at.x * half.x, 0, 0} + up * (at.y * half.y) + face * (at.z * half.z),
                   right * (size.x * half.x), over * (size.y * half.y), face * (size.z * half.z));
    };
    feature({}, {1, 1, 1});
    feature({0, -0.62f, 0.52f}, {0.70f, 0.34f, 0.62f});  // its jaw
    feature({0, -0.06f, 0.92f}, {0.20f, 0.36f, 0.34f});  // and nose
    const auto dark = plain(skin.hide * 0.16f, 0);
    s.ball(head - up * (0.40f * half.y) + face * (0.82f * half.z), Vec{0.52f * half.x, 0, 0},
           up * (form == "guard" ? 0.012f : 0.085f * half.y), face * (0.30f * half.z), dark);
    for (const float side : {-1.f, 1.f}) {
        // The sign of the slant follows the side, so both outer ends rise and both inner ends sink
        // toward the nose. The eyes below use the same angle to lie along the brow.
        feature({side * 0.46f, 0.34f, 0.74f}, {0.56f, 0.20f, 0.40f}, side * 0.34f);  // a heavy brow frowns
        feature({side * 0.58f, -0.24f, 0.62f}, {0.28f, 0.24f, 0.34f});
        // two coals glow in their hollows
        const Vec eye = head + Vec{side * 0.44f * half.x, 0, 0} + up * (0.07f * half.y) + face * (0.86f * half.z),
                  along = Vec{1, 0, 0} * std::cos(side * 0.34f) + up * std::sin(side * 0.34f);
        s.ball(eye, along * (0.25f * half.x), up * (0.17f * half.y), face * (0.12f * half.z), dark);
        // Smaller than the dark ball and set slightly ahead of it, so the glow comes through and a
        // dark rim is left around it.
        s.ball(eye + face * (0.06f * half.z), along * (0.17f * half.x), up * (0.095f * half.y), face * (0.12f * half.z),
               [light = skin.light](float, float) {
                   return Finish{light, 0.1f, 0.9f};
               });
    }

    for (const float side : {-1.f, 1.f}) {
        // Half a turn between the sides makes the arms swing against each other.
        const float swing = 0.20f * gait * std::sin(now.phase + (side < 0 ? pi : 0));
        const Vec shoulder = on(side * (wide + 0.08f), 0.12f, 0), hang{side * (wide + 0.22f), b.reach, 0.20f + swing},
                  above = chest + Vec{side * 0.30f, 0.98f, 0.02f}, below{side * 0.24f, 0.20f, chest.z + 0.70f};
        // The later mixes win: a full hit puts the hand below whatever was drawn, and a full fall
        // lays it beside the body whatever came before.
        const Vec hand = mix(mix(mix(hang, above, now.drawn), below, now.hit), {side * 0.8f, 0.15f, 0.25f}, sink);
        const Vec elbow = mix(shoulder, hand, 0.48f) + Vec{side * 0.14f, 0, -0.10f};
        block(shoulder, {0.25f, 0.22f, 0.24f});
        if (!floats) mason.bone(shoulder, elbow, b.arm);
        if (form == "ice") {  // arms that end in blades
            mason.bone(elbow, hand, 0.14f);
            const Vec cut = (hand - elbow).unit();
            // Both blades start behind the hand, so their roots stay inside the forearm. The long
            // one ends 0.50 beyond the hand.
            mason.shard(hand - cut * 0.12f, cut * 0.62f, 0.10f),
                mason.shard(hand - cut * 0.10f, (cut + Vec{side * 0.4f, 0, 0}) * 0.36f, 0.07f);
        } else {
            if (!floats) mason.bone(elbow, hand, 1.15f * b.arm);
            // Runs from 0.8 of its thickness behind the hand to one whole thickness beyond. The
            // floating form gets it too, as hands without arms.
            mason.bone(hand + (hand - elbow).unit() * (-0.8f * b.fist), hand + (hand - elbow).unit() * b.fist, b.fist);
        }
        if (form == "guard" && side > 0) {  // a slab for a shield
            const Vec face = (Vec{0.45f, 0, 1}).unit(), across = Vec{0, 1, 0}.cross(face),
                      at = mix(elbow, hand, 0.7f) + face * 0.24f;
            s.facet(at - across * 0.30f - Vec{0, 0.46f, 0}, at + across * 0.30f - Vec{0, 0.46f, 0},
                    at + across * 0.30f + Vec{0, 0.46f, 0}, at - across * 0.30f + Vec{0, 0.46f, 0}, at - face,
                    [=](float u, float v) {
                        // Folds the plate about its middle, 0 there and 1 at the border, so one
                        // quarter of the sign serves for all four. At u 0.5 and v 0.775, x is 0
                        // and y is 0.55, which lies on the diamond.
                        const float x = std::abs(2 * u - 1), y = std::abs(2 * v - 1), rim = std::max(x, y);
                        const bool sign = rim < 0.62f && (std::abs(x + y - 0.55f) < 0.09f || (x < 0.09f && y < 0.62f));
                        const float grain = mottle(u * 20, v * 30, 7);
                        return sign ? Finish{skin.light, 0.2f, 1.1f, 0}
                                    : Finish{skin.hide * ((rim > 0.80f ? 1.5f : 1.05f) * (0.85f + 0.3f * grain)), 0.1f,
                                             0, rim > 0.80f ? 0.02f : 0.006f};
                    });
            mason.rock(at - face * 0.07f, across * 0.40f, {0, 0.60f, 0}, face * 0.10f);
        }
        const int shards = form == "ice" ? 4 : form == "peak" ? 4 : 0;
        for (int i = 0; i < shards; ++i) {
            // The draw depends on index and side and not on the moment, so a splinter keeps its
            // length while the golem moves. Dividing by 3 fits a row of four.
            const float luck = chance(i, side > 0 ? 3 : 4), t = float(i) / 3;
            mason.shard(on(side * (0.12f + 0.40f * t), 0.18f, -0.08f - 0.06f * float(i % 2)),
                        Vec{side * (0.06f + 0.52f * t), 0.66f - 0.30f * t + 0.20f * luck, -0.30f} *
                            (form == "peak" ? 1.15f : 1.f),
                        form == "peak" ? 0.20f : 0.105f);
        }
    }
    if (form == "peak") mason.shard(on(0, 0.10f, -0.20f), {0.03f, 0.98f, -0.16f}, 0.27f);
    if (form == "ice") mason.shard(head + up * 0.08f, {0, 0.36f, -0.10f}, 0.09f);
    if (form == "moss")
        for (int i = 0; i < 34; ++i) {  // ferns and grass grow on its back
            const float x = 1.5f * wide * (chance(i, 1) - 0.5f), z = -0.25f + 0.38f * chance(i, 2),
                        long_ = 0.16f + 0.20f * chance(i, 3);
            const Vec root = on(x, 0.25f - 0.2f * std::abs(x), z),
                      lean{0.7f * (chance(i, 4) - 0.5f), 1, 0.7f * (chance(i, 5) - 0.6f)};
            s.leaf({root, root + lean * (0.6f * long_), root + Vec{lean.x * 1.7f, 0.85f, lean.z * 1.7f} * long_},
                   {0.014f, 0.026f, 0.002f}, {0, 0.3f, 1},
                   plain(mixed(skin.edge, {0.75f, 0.85f, 0.35f}, 0.6f * chance(i, 6)), 0.05f));
        }
    if (form == "lava")
        for (int i = 0; i < 26; ++i) {
            const float x = 1.9f * wide * (chance(i, 1) - 0.5f);
            // Dividing the phase turns it into cycles: over 2 * pi the flames run once when
            // walking and twice when standing, a whole number either way.
            s.burn(Tongue::of(on(x, 0.20f - 0.12f * std::abs(x), -0.18f + 0.22f * chance(i, 2)),
                              Vec{0.2f * x, 0.42f + 0.3f * chance(i, 3), -0.20f}, 0.075f,
                              now.phase / (now.moves ? 2 * pi : pi), chance(i, 4)));
        }
    if (sink > 0)
        s.squeeze({0, 1, 0}, 1 - 0.70f * sink, {}), s.squeeze({1, 0, 0}, 1 + 0.22f * sink, {});  // it falls into a heap
    return s;
}

}  // namespace art::beasts
