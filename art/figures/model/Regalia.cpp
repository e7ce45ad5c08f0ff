/*
 * Dresses a figure in ornaments, adding tubes, limbs, leaves and balls to a Sculpture for
 * shoulders, breast, cape and back. The four add functions ask the Outfit by name what is worn,
 * take positions and directions from Bones, and share trimOf and gemOf so that the gilding and
 * stones of the pieces agree. Colour patterns are functions of u, around a shape, and v, along it,
 * which return a Finish and carry copies of the colours they need. A `close` flag chooses finer
 * shapes for near views. Nothing is kept between calls except what was added to the Sculpture.
 */
#include "art/figures/model/Regalia.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/HeroWear.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Writing.h"

namespace art {
namespace {

/// A thin ring in the plane of two axes.
void hoop(Sculpture& s, Vec middle, Vec side, Vec high, float r, float thick, const Surface& surface, bool close) {
    std::vector<Ring> rings;
    const int steps = close ? 72 : 32;
    // The axis of the ring. Only this vector is brought to unit length; `side` and `high` are used
    // as given, so the hoop is round if they are of unit length and perpendicular, and otherwise
    // becomes an ellipse.
    const Vec across = side.cross(high).unit();
    // Runs to `steps` inclusive: the last ring falls on the first, at `high`, and so closes the
    // hoop. With `<` one segment would stay open.
    for (int i = 0; i <= steps; ++i) {
        const float a = 2 * pi * float(i) / float(steps);
        const Vec out = side * std::sin(a) + high * std::cos(a);
        rings.push_back({middle + out * r, out * thick, across * thick});
    }
    s.tube(rings, surface, 10);
}

// Armour and other clothes hand in different defaults, so that gilding on armour keeps some of the
// colour of its metal.
Colour trimOf(const Outfit& o) {
    return o.colour("trim", o.cut == Outfit::Cut::Armour ? mixed(brass, o.metal, 0.25f) : o.metal);
}
Colour gemOf(const Outfit& o) {
    return o.colour("gem", o.cut == Outfit::Cut::Armour ? Colour{0.85f, 0.10f, 0.07f} : Colour{0.35f, 0.85f, 0.62f});
}

Surface furry(Colour colour) {
    return [=](float u, float v) {
        // Two sines multiplied stay between -1 and 1, so the brightness below runs from 0.84 to
        // 1.00 of the colour. The sines inside them bend the lines, without which the hair would
        // lie in a straight grid.
        const float hair = std::sin(v * 260 + 4 * std::sin(u * 19)) * std::sin(u * 44 + 3 * std::sin(v * 90));
        return Finish{colour * (0.92f + 0.08f * hair), 0.05f, 0.16f};
    };
}

/// A roll of fur through the points; from near one sees its tufts.
void pelt(Sculpture& s, const std::vector<Vec>& path, const std::vector<float>& radii, Colour colour, bool close) {
    // The smooth roll is added at any distance, and the tufts grow out of it. `radii` needs an
    // entry for each point of `path`.
    s.limb(path, radii, furry(colour));
    if (!close) return;
    const auto last = int(path.size()) - 1;
    // 24 tufts for each span between two points. A path with one point gives 0 and an empty one
    // -24, so the loop does not run in either case.
    const int count = 24 * last;
    for (int i = 0; i < count; ++i) {
        // The place on the path in spans: with 3 points there are 48 tufts, and number 36 gets 36
        // / 48 * 2 = 1.5, the middle of the second span. As i stays below count, from + 1 is still
        // a point of the path.
        const float along = float(i) / float(count) * float(last), t = along - std::floor(along);
        const int from = int(along);
        const Vec at = mix(path[from], path[from + 1], t), way = (path[from + 1] - path[from]).unit();
        const float r = std::lerp(radii[from], radii[from + 1], t), turn = 2 * pi * chance(i, 7);
        // Any direction across the path will do to start from, but a cross product with a nearly
        // parallel axis would be close to zero. A steep span therefore takes z instead of y.
        // `turn` then swings the tuft around the path.
        const Vec side = way.cross(std::abs(way.y) < 0.7f ? Vec{0, 1, 0} : Vec{0, 0, 1}).unit(),
                  out = side * std::cos(turn) + way.cross(side) * std::sin(turn);
        // Tufts grow with the roll, so a thin end has short ones. Their root lies at 0.75 of the
        // radius, inside the roll, which hides where they begin; the tip falls by a full length
        // and makes them droop.
        const float length = r * (0.24f + 0.22f * chance(i, 8));
        s.leaf({at + out * (0.75f * r), at + out * (r + 0.5f * length) - Vec{0, 0.3f * length, 0},
                at + out * (r + 0.7f * length) - Vec{0, length, 0}},
               {0.30f * r, 0.24f * r, 0.001f}, out + Vec{0, 0.4f, 0},
               plain(colour * (0.82f + 0.12f * chance(i, 9)), 0.02f, 0.16f), 0.10f * r);
    }
}

/// A thin cloth that hangs down the back, `wide` at its top and its end; some have a hem of `fur`.
void mantle(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose, float top, float end, float length,
            float ragged, const Surface& outside, Colour lining, std::optional<Colour> fur = {}) {
    const int across = o.close ? 130 : 44, along = o.close ? 26 : 9;
    const float off = fur ? 0.095f : 0;  // thick cloth does not cling
    // Folds the sheet into two faces: u from 0 to 0.5 carries x from -1 to 1 on the outside, and u
    // from 0.5 to 1 carries it back on the lining. So u = 0.25 and u = 0.75 both lie in the
    // middle, x = 0, one behind the other.
    const auto place = [&](float u, float v) {
        const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u,
                    out = std::sin(2 * pi * u);  // out along one side, back on the other
        // The share of the length that remains at x. With ragged = 0.26 the middle is cut to 0.74,
        // while at x = 0.2, where the cosine is -1, it reaches 1.013; the last term makes the
        // corners longest.
        const float tail = 1 - ragged * (0.5f + 0.5f * std::cos(x * 5 * pi)) + 0.25f * ragged * std::abs(x);
        // The cut takes effect in step with v, so the top edge stays straight and the rows between
        // are stretched evenly towards the ragged end. `lies` is the length beyond 0.42 if he
        // rides: that part sinks half as fast and runs backward instead.
        const float t = v * length * (ragged > 0 ? std::lerp(1.f, tail, v) : 1),
                    lies = b.astride ? std::max(0.f, t - 0.42f) : 0;  // over the back of what carries him
        const float fold = 0.022f * softly(0, 0.7f, v) * std::sin(x * 13 + 1.5f * std::sin(x * 4));
        // Subtracted from the distance behind the back, so it brings the side edges forward: by
        // 0.09 at the top and 0.036 at the end, and not at all in the middle.
        const float round = 0.09f * (1 - v * 0.6f) * x * x;  // it goes around the shoulders
        // The root of v widens the cloth early: a quarter of the way down it already has half of
        // its extra width. `out` moves the two faces 0.006 to either side of the same sheet, which
        // gives it its thickness.
        return b.chest + b.up * (0.125f - t + 0.50f * lies) - b.right * (x * std::lerp(top, end, std::sqrt(v))) -
               b.ahead * (0.125f + 0.10f * v + off * softly(0, 0.3f, v) * (0.6f + v) + pose.lean * 0.42f * v +
                          0.42f * lies + 0.03f * std::sin(9 * lies + 2 * x) - round + fold + 0.006f * out);
    };
    s.shell(along, across, place, [=](float u, float v) {
        // Unfolds u again, so that both faces count x from 0 to 1 from the same edge. This must
        // match the fold in `place`, or a pattern would be drawn on the wrong half.
        const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
        if (u >= 0.5f) return Finish{lining * (0.85f + 0.1f * std::sin(x * 26)), 0.1f, o.close ? 0.06f : 0.f};
        return outside(x, v);
    });
    if (!fur) return;
    std::vector<Vec> hem;  // down one side, along the end, up the other
    // Walks the edge with the same `place` as the cloth, so the fur follows its folds. u = 0 is
    // the one side and u = 0.5 the other; 8 points down, 11 along the end and 8 up make 27. The
    // top edge gets none, and the sides stop at 0.86 since the end row supplies the corners.
    for (int i = 0; i < 8; ++i) hem.push_back(place(0, 0.02f + 0.12f * float(i)));
    for (int i = 0; i <= 10; ++i) hem.push_back(place(0.05f * float(i), 1));
    for (int i = 7; i >= 0; --i) hem.push_back(place(0.5f, 0.02f + 0.12f * float(i)));
    pelt(s, hem, std::vector<float>(hem.size(), 0.028f), *fur, o.close);
}

/// It lies on the shoulders and narrows to where it closes before the breast.
void fur(Sculpture& s, const Outfit& o, const Bones& b, Colour colour) {
    std::vector<Vec> path;
    std::vector<float> radii;
    const int steps = o.close ? 24 : 14;
    const float wide = o.female ? 0.120f : 0.145f;
    for (int i = 0; i <= steps; ++i) {
        // The angle runs from -pi to pi, so the path starts and ends before the breast and its
        // seam lies there. `front` is 1 at that place and 0 for the whole back half, where the
        // cosine is positive.
        const float a = 2 * pi * (float(i) / float(steps) - 0.5f), front = std::max(0.f, -std::cos(a));
        // Behind the neck the roll lies 0.040 below it, before the breast 0.040 + 0.040 + 0.075 =
        // 0.155. The cube keeps the last part close to the front, so it dips there and not over
        // the shoulders.
        path.push_back(b.neck - b.up * (0.040f + 0.040f * (1 - std::cos(a)) * 0.5f + 0.075f * front * front * front) +
                       b.right * (std::sin(a) * wide * (1 - 0.25f * front)) -
                       b.ahead * (std::cos(a) * (0.098f + 0.012f * std::cos(a))));
        // 0.047 behind, and 0.047 * 0.52, about 0.024, where the ends meet.
        radii.push_back(0.047f * (1 - 0.48f * front * front));
    }
    pelt(s, path, radii, colour, o.close);
}

/// A general's: a triangle of cloth from its pole to the tip, toothed like flames, with his order on it.
void pennant(Sculpture& s, const Bones& b, Vec low, Vec top, Vec tip, Colour cloth, Colour trim) {
    constexpr int teeth = 9, last = 2 * teeth;
    constexpr float size = 0.160f;
    // A wave that is 0 at even rings and 1 at odd ones, on top of a straight taper. Ring 0 gets
    // 0.84, ring 1 about 0.79 + 0.17 = 0.96, ring 2 about 0.75. `last` is even, so the tip gets 0
    // and ends in a point.
    const auto wide = [](float v) {  // of half the pole: every second ring reaches out
        const float at = v * last, odd = 1 - std::abs(1 - std::fmod(at, 2.f));
        return 0.84f * (1 - v) + 0.17f * odd;
    };
    // `foot` is the middle of the edge at the pole and `half` reaches from there to its upper end,
    // so widths are given in halves of that edge.
    const Vec foot = mix(low, top, 0.5f), half = (top - low) * 0.5f, far = tip - foot;
    std::vector<Ring> rings;
    for (int i = 0; i <= last; ++i) {
        const float v = float(i) / last;
        // The sine is zero at the pole and at the tip: the cloth waves between them but stays
        // fastened and ends where it was told to.
        rings.push_back({foot + far * v + b.ahead * (0.022f * std::sin(2 * pi * v)), half * wide(v), b.ahead * 0.004f});
    }
    // The sign must stand out from its ground: on light cloth the trim is darkened, on dark cloth
    // it is made lighter.
    const Colour ink = cloth.g > 0.5f ? trim * 0.55f : mixed(trim, {1, 0.95f, 0.75f}, 0.3f);
    // The sign's own upright, between that of the body and that of the pole, so it tilts less than
    // a slanting flag does.
    const Vec lean = (b.up * 1.5f + half.unit()).unit(), right = lean.cross(b.ahead).unit();
    s.tube(
        rings,
        [=](float u, float v) {
            // Uses the same `wide` as the rings, so the drawing keeps to the toothed outline.
            // `inside` measures from a plain triangle a little smaller than the cloth: what is
            // beyond it, the teeth, is trim, and a thin line follows at 0.04 to 0.09 within.
            const float across = std::cos(2 * pi * u) * wide(v), inside = 0.80f * (1 - v) - std::abs(across);
            if (inside < 0 || v < 0.05f) return Finish{trim, 0.4f};
            if (inside > 0.04f && inside < 0.09f) return Finish{trim * 0.8f, 0.4f};
            // The sign is centred 0.27 of the way to the tip. Dividing by `size` measures the
            // offset in units of the sign, so a larger `size` makes the sign larger.
            const Vec at = (far * (v - 0.27f) + half * (across - 0.04f)) * (1 / size);
            // The sine of u tells the two faces apart. On one of them left and right are
            // exchanged, else the sign would appear there in mirror writing.
            const float seen = std::sin(2 * pi * u) > 0 ? 1.f : -1.f;  // it can be read from both sides
            return isLing({at.dot(right) * seen, at.dot(lean), 0}) ? Finish{ink, 0.3f, 0.1f} : Finish{cloth, 0.12f};
        },
        28);
}

}  // namespace

// Builds a head from balls, limbs and leaves in a frame of its own, measured in units of `r`, so
// that one set of numbers serves any size. `up` and `front` should be of unit length and
// perpendicular, since only `side` is worked out and normalised here. A dragon gets horns where
// other beasts get round ears.
void beastHead(Sculpture& s, Vec at, Vec front, Vec up, float r, Colour metal, Colour eyes, bool dragon) {
    const Vec side = up.cross(front).unit();
    const auto place = [&](float x, float y, float z) { return at + side * (x * r) + up * (y * r) + front * (z * r); };
    const Surface skin = plain(metal, 0.88f), dark = plain(metal * 0.35f, 0.4f),
                  bone = plain({0.98f, 0.94f, 0.84f}, 0.5f);
    s.ball(at, side * (0.82f * r), up * (0.72f * r), front * (0.85f * r), skin);
    s.ball(place(0, -0.10f, 0.72f), side * (0.46f * r), up * (0.30f * r), front * (0.52f * r), skin);
    // its jaws are closed: with open ones it is a skull
    s.ball(place(0, -0.33f, 0.66f), side * (0.43f * r), up * (0.05f * r), front * (0.49f * r), dark);
    s.ball(place(0, -0.41f, 0.63f), side * (0.40f * r), up * (0.15f * r), front * (0.52f * r), skin);
    s.ball(place(0, 0.10f, 1.16f), side * (0.17f * r), up * (0.12f * r), front * (0.14f * r), skin);
    // Both halves of the face come from the same numbers: k turns the sign of x and leaves height
    // and depth alone.
    for (const float k : {-1.f, 1.f}) {
        s.ball(place(k * 0.42f, 0.26f, 0.66f), side * (0.15f * r), up * (0.12f * r), front * (0.12f * r),
               plain(mixed(eyes, metal, 0.3f), 0.8f, 0.45f));
        s.limb({place(k * 0.14f, 0.36f, 0.82f), place(k * 0.44f, 0.52f, 0.72f), place(k * 0.78f, 0.62f, 0.30f)},
               {0.10f * r, 0.13f * r, 0.03f * r}, skin);
        s.limb({place(k * 0.30f, -0.28f, 1.00f), place(k * 0.32f, -0.43f, 1.03f)}, {0.05f * r, 0.01f * r}, bone);
        if (dragon)
            s.limb({place(k * 0.42f, 0.58f, 0.10f), place(k * 0.72f, 1.05f, -0.35f), place(k * 0.86f, 1.7f, -0.55f),
                    place(k * 0.74f, 2.1f, -0.4f)},
                   {0.17f * r, 0.15f * r, 0.10f * r, 0.01f * r}, skin);
        else s.ball(place(k * 0.62f, 0.70f, 0.02f), side * (0.22f * r), up * (0.26f * r), front * (0.12f * r), skin);
        // Three on each side, and each starts 0.3 lower than the one before. They run backward
        // from the cheek, from z = 0.1 to -0.95.
        for (int i = 0; i < 3; ++i)  // whiskers and mane
            s.leaf({place(k * 0.66f, 0.1f - 0.3f * float(i), 0.1f),
                    place(k * (1.15f - 0.1f * float(i)), 0.15f - 0.42f * float(i), -0.35f),
                    place(k * (1.32f - 0.15f * float(i)), 0.35f - 0.55f * float(i), -0.95f)},
                   {0.16f * r, 0.17f * r, 0.01f * r}, front + side * k, skin, 0.05f * r);
    }
}

// Makes a round plate as a tube whose rings grow from nothing at the middle to `r` at the rim, so
// a surface gets v = 0 in the middle and v = 1 at the rim. `thick` is how far the middle stands
// out along `front`. `up` need not be perpendicular to `front`, but must not be parallel to it.
void disc(Sculpture& s, Vec middle, Vec front, Vec up, float r, float thick, const Surface& surface, bool close,
          bool pointed) {
    const Vec side = up.cross(front).unit(), high = front.cross(side);
    std::vector<Ring> rings;
    const int steps = close ? 24 : 6;
    for (int i = 0; i <= steps; ++i) {
        // Height over the rim's plane. Pointed, it falls from 1 through 0.475 halfway to 0, a
        // slightly hollow cone. Otherwise it is a dome with 0.866 halfway; the factor 0.999 leaves
        // about 0.03 at the rim, and std::max keeps the root from a negative number.
        const float t = float(i) / float(steps),
                    bend = pointed ? 1 - t * (1.1f - 0.1f * t) : std::sqrt(std::max(0.f, 1 - t * t * 0.999f));
        rings.push_back({middle + front * (thick * bend), side * (r * t), high * (r * t)});
    }
    s.tube(rings, surface, close ? 60 : 20);
}

void strawHat(Sculpture& s, Vec middle, Vec front, Vec up, float r, float high, bool close) {
    disc(
        s, middle, front, up, r, high,
        [](float u, float v) {
            // `ring` climbs from 0 to 1 in each of 13 bands and then drops, which draws the steps
            // of the plait. The sine passes through zero 28 times around the hat, and near those
            // places `rib` is small.
            const float ring = v * 13 - std::floor(v * 13), rib = std::abs(std::sin(u * 2 * pi * 14));
            if (v > 0.94f) return Finish{Colour{0.42f, 0.28f, 0.13f}, 0.2f, 0, 0.004f};
            // The comparison counts as 1 or 0, so near a rib the straw is 0.12 brighter.
            return Finish{Colour{0.86f, 0.70f, 0.40f} * (0.72f + 0.22f * ring + 0.12f * (rib < 0.2f)), 0.2f, 0,
                          0.002f * ring};
        },
        close, true);
}

/// Seen from near, rows of plates run from the neck over the shoulder down the upper arm.
static void lacedShoulder(Sculpture& s, const Outfit& o, const Bones& b, int side, float grow) {
    // `side` is 0 or 1, and `out` turns it into a direction along b.right: plus for 0, minus for
    // 1.
    const Vec &a = b.shoulder[side], down = (b.elbow[side] - a).unit();
    const float out = side ? -1.f : 1.f;
    // b.right with its part along the arm taken away, so it is perpendicular to the arm whatever
    // way that points.
    const Vec outward = (b.right * out - down * down.dot(b.right * out)).unit(),
              slope = (b.up + b.right * (out * 0.9f)).unit();
    const auto ring = [&](Vec middle, Vec top, float r) {
        return Ring{middle, top * (r * grow), b.ahead * (1.08f * r * grow)};
    };
    const auto inward = [&](float far, float high) { return a - b.right * (out * far * grow) + b.up * high; };
    // The rings turn by steps from upright beside the neck, through `slope`, to `outward` on the
    // arm. Jumping from the first to the last would crease the sleeve at the joint. Their radii
    // grow from 0.078 to 0.126, so it flares downward.
    const std::vector<Ring> way =
        rounder({ring(inward(0.125f, 0.022f), b.up, 0.078f), ring(inward(0.070f, 0.012f), b.up, 0.086f),
                 ring(inward(0.012f, -0.012f), slope, 0.094f), ring(a + down * 0.060f, outward, 0.104f),
                 ring(a + down * 0.130f, outward, 0.114f), ring(a + down * 0.200f, outward, 0.126f)},
                8);
    // The same sleeve at 0.87 of its size, in dark cloth: it is what one sees between the plates.
    std::vector<Ring> lining = way;
    for (Ring& r : lining) r.a = r.a * 0.87f, r.b = r.b * 0.87f;
    const Colour plate = o.colour("plate", o.metal);
    s.tube(lining, plain(o.cloth * 0.35f, 0.1f), 44);
    const auto on = [&](float u, float v) {
        // Angle 0 is the top of a ring, and 1.9 to either side leaves the part next to the body
        // without plates. v is held below 1 so that way[i + 1] exists: with 41 rings v = 1 gives
        // 39.96, thus rings 39 and 40.
        const float along = std::min(v, 0.999f) * float(way.size() - 1), around = std::lerp(-1.9f, 1.9f, u);
        const size_t i = size_t(along);
        const Ring r = way[i] + (way[i + 1] - way[i]) * (along - float(i));
        return r.middle + r.a * std::cos(around) + r.b * std::sin(around);
    };
    layPlates(s, on, a, 7, 13, plate, o.cloth);
}

// Adds what is worn on one shoulder, so it is called for each `side`, 0 and 1. The pieces add up
// rather than exclude each other: armour first gets its pauldron, and a dragon has both a head and
// blades. Without a name for the shoulders nothing is added.
void addShoulders(Sculpture& s, const Outfit& o, const Bones& b, int side) {
    const std::string kind = o.wears("shoulders");
    if (kind.empty()) return;
    const float out = side ? -1.f : 1.f, grow = shoulderGrowth(o);
    const Vec &a = b.shoulder[side], down = (b.elbow[side] - a).unit();
    const Colour trim = trimOf(o), gem = gemOf(o);
    // Places are given outward, up and ahead from the joint. `out` mirrors the first, so the same
    // numbers serve both shoulders, and `grow` scales all three.
    const auto at = [&](float far, float high, float ahead) {
        return a + b.right * (out * far * grow) + b.up * (high * grow) + b.ahead * (ahead * grow);
    };
    const Surface gilt = rimmed(trim, mixed(trim, {1, 1, 1}, 0.35f), 0.2f);
    const bool plated = o.cut == Outfit::Cut::Armour;
    // Single plates are built only for portraits and replace everything below, the pauldron too.
    // At other times lamellar armour goes on with the ordinary pauldron.
    if (plated && kind == "lamellar" && o.portrait) return lacedShoulder(s, o, b, side, grow);
    if (plated) addPauldron(s, o, b, side);
    const bool dragon = kind == "dragon";
    if (dragon || kind == "beast" || (plated && o.wears("build") == "hero")) {  // out of its jaws come the scales
        // The head sits outward, ahead and above the joint and looks a little further ahead and
        // down the arm. `crown` is b.up without its part along the snout, which gives beastHead
        // the perpendicular pair it builds on.
        const Vec seat = (b.right * (out * 0.62f) + b.ahead * 0.62f + b.up * 0.48f).unit(),
                  snout = (seat + b.ahead * 0.45f + down * 0.30f).unit(),
                  crown = (b.up - snout * b.up.dot(snout)).unit();
        beastHead(s, a + seat * (0.056f * grow), snout, crown,
                  (0.056f + 0.003f * float(std::min(o.splendour, 6))) * grow, mixed(trim, {0.58f, 0.32f, 0.12f}, 0.40f),
                  gem, dragon);
    }
    if (kind == "wings" || kind == "dragon")  // blades sweep outward and up
        for (int i = 0; i < 3; ++i) {
            // Each further blade starts lower and rises less: the tips stand at 0.205, 0.135 and
            // 0.065.
            const float k = float(i);
            s.leaf(
                {at(0.00f, 0.045f - 0.02f * k, -0.02f * k),
                 at(0.060f + 0.010f * k, 0.070f - 0.024f * k, -0.02f - 0.03f * k),
                 at(0.110f + 0.016f * k, 0.115f - 0.045f * k, -0.05f - 0.04f * k),
                 at(0.140f + 0.024f * k, 0.205f - 0.070f * k, -0.10f - 0.05f * k)},
                {0.024f, 0.032f, 0.026f, 0.001f}, b.ahead + b.up * 0.5f,
                [=, blade = o.colour("plate", o.metal)](float u, float) {
                    const float edge = std::abs(std::cos(2 * pi * u));  // a ridge in the middle, a golden rim
                    return edge > 0.80f ? Finish{trim, 0.85f, 0, 0.004f}
                                        : Finish{blade * (edge < 0.2f ? 1.15f : 0.85f), 0.8f, 0, 0.004f * (1 - edge)};
                },
                0.012f);
        }
    if (kind == "cloud") {  // a mantle's corner that hangs like an eave: higher up it would cover the mouth
        // Two layers: the gilt one on top, then a plain one 0.02 lower that reaches 0.015 further
        // out, so that its edge shows beneath.
        for (int i = 0; i < 2; ++i) {
            const float k = float(i);
            s.leaf({at(-0.10f, 0.040f - 0.02f * k, 0), at(0.01f, 0.030f - 0.02f * k, 0),
                    at(0.078f + 0.015f * k, -0.030f - 0.035f * k, 0), at(0.130f + 0.015f * k, -0.085f - 0.045f * k, 0)},
                   {0.064f, 0.092f, 0.080f, 0.004f}, b.up * out + b.right * 0.5f,
                   i ? plain(mixed(o.under, o.cloth, 0.3f), 0.15f) : gilt, 0.010f);
        }
        s.ball(at(0.030f, 0.024f, 0.045f), b.right * 0.020f, b.up * 0.020f, b.ahead * 0.020f, plain(gem, 0.85f, 0.5f));
    }
    if (kind == "flames" || kind == "feathers")
        for (int i = 0; i < 5; ++i) {
            const float k = float(i), bright = 1 - 0.12f * k;
            const bool flame = kind == "flames";
            // Opens the five like a fan. Flames rise 0.26 at first and 0.04 at last, so they stand
            // up; feathers go from 0.17 to -0.05 and reach further out, so the last of them point
            // slightly down.
            const float rise = flame ? 0.26f - 0.055f * k : 0.17f - 0.055f * k,
                        far = flame ? 0.10f + 0.03f * k : 0.20f + 0.012f * k;
            s.leaf(
                {at(-0.04f + 0.018f * k, 0.035f, 0.01f - 0.012f * k),
                 at(0.05f + 0.02f * k, 0.07f - 0.012f * k, -0.01f - 0.02f * k),
                 at(0.3f * 0.05f + far, 0.5f * rise + 0.04f, -0.03f - 0.025f * k),
                 at(far + (flame ? 0.03f : 0.075f), rise + 0.05f, -0.06f - 0.03f * k)},
                {0.030f, 0.042f, 0.034f, 0.002f}, b.ahead + b.up * 0.35f,
                [=](float u, float v) {
                    // The cosine of u is 1 at both edges of a leaf and 0 along its middle, so its
                    // absolute value measures the distance from the quill on both halves alike.
                    const float across = std::abs(std::cos(2 * pi * u));
                    const Colour c = mixed(trim, flame ? gem : mixed(o.cloth, {1, 1, 1}, 0.3f), softly(0.2f, 0.9f, v));
                    if (across > 0.90f) return Finish{mixed(trim, {1, 1, 1}, 0.2f), 0.8f, 0, 0.003f};
                    // Adding `across` to the phase slants the stripes, and as it is the same on
                    // both halves they meet at the quill in a V.
                    const float barb = std::sin(70 * v - 9 * across);  // off a quill in its middle
                    return Finish{c * (bright * (across < 0.10f ? 1.1f : 0.72f + 0.12f * barb)), flame ? 0.7f : 0.35f,
                                  flame ? 0.10f * v : 0.05f, 0.0015f * barb};
                },
                0.008f);
        }
}

Surface bandaged(Colour linen, float turns, float lean) {
    return [=](float u, float v) {
        // Counts strips along the limb: the whole part is the number of the strip and the rest the
        // place across it. With 9 turns and a lean of 0.9, u = 0 and v = 0.5 give about 4.68,
        // strip 4 at 0.68 of its width. The parts with u repeat after a full turn, so the strips
        // meet at the seam.
        const float at = turns * v + lean * std::sin(2 * pi * u) + 0.3f * std::sin(2 * pi * u + 5 * v),
                    across = at - std::floor(at), own = 0.90f + 0.12f * chance(int(std::floor(at)), 3);
        // The first 0.13 of a strip is the shadow under the one before. From there it brightens
        // across its width, and `own` gives each strip its shade.
        if (across < 0.13f) return Finish{linen * 0.46f, 0.05f, 0, 0};
        return Finish{linen * (own * std::lerp(0.82f, 1.06f, across)), 0.08f, 0, 0.006f * across};
    };
}

/// The dead are wound in clean strips from the waist to the neck and down to the hands; two ends have come loose.
static void windings(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep) {
    const Colour linen = o.colour("silk", {0.90f, 0.85f, 0.74f});
    const auto strips = [=](float turns, float lean) { return bandaged(linen, turns, lean); };
    // Sizes are shares of the body's `wide` and `deep`, so the same list fits different builds.
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * (-wide * w), b.ahead * (deep * d)}; };
    const Vec waist = b.waist();
    s.tube(rounder({ring(waist, 0.84f, 1.02f), ring(mix(waist, b.chest, 0.35f), 0.88f, 1.03f),
                    ring(mix(waist, b.chest, 0.75f) + b.ahead * 0.01f, 1.06f, 1.26f),
                    ring(b.chest + b.up * 0.04f, 1.12f, 1.20f), ring(b.chest + b.up * 0.095f, 0.96f, 1.00f),
                    ring(b.chest + b.up * 0.135f, 0.68f, 0.84f), ring(b.neck, 0.46f, 0.64f)},
                   3),
           strips(9, 0.9f), o.close ? 72 : 28);
    // Upper arm and forearm are wound apart but meet at the elbow with the same radius, 0.058. The
    // lower one runs 0.08 past the hand's point, so no gap shows at the wrist.
    for (int side = 0; side < 2; ++side) {
        const Vec &a = b.shoulder[side], &e = b.elbow[side], &h = b.hand[side];
        s.limb({mix(a, e, 0.15f), mix(a, e, 0.6f), e}, {0.060f, 0.066f, 0.058f}, strips(5, 0.4f));
        s.limb({e, mix(e, h, 0.5f), mix(e, h, 0.92f), mix(e, h, 1.08f)}, {0.058f, 0.060f, 0.046f, 0.040f},
               strips(8, 0.4f));
        // Down in the world and not along the body: the loose ends hang straight however he leans.
        const Vec from = mix(e, h, 0.8f), down{0, -1, 0};
        s.leaf({from, from + down * 0.10f - b.ahead * 0.03f, from + down * 0.22f - b.ahead * 0.05f,
                from + down * 0.32f - b.ahead * 0.02f},
               {0.016f, 0.020f, 0.022f, 0.018f}, b.ahead + b.right * 0.6f, plain(linen, 0.05f), 0.005f);
    }
    // Legs under a longer skirt are not seen, so they and the rags are left out.
    if (o.wears("skirt") != "short") return;
    for (int side = 0; side < 2; ++side) {  // his legs, too; what has torn hangs from the belt
        const Vec &hip = b.hip[side], &knee = b.knee[side], &foot = b.foot[side];
        s.limb({mix(hip, knee, 0.1f), mix(hip, knee, 0.5f), knee}, {0.094f, 0.092f, 0.072f}, strips(6, 0.4f));
        s.limb({knee, mix(knee, foot, 0.3f), mix(knee, foot, 0.75f), mix(knee, foot, 1.05f)},
               {0.074f, 0.082f, 0.062f, 0.058f}, strips(7, 0.4f));
    }
    for (int i = 0; i < 11; ++i) {
        // Even steps of an eleventh of the circle, each pushed on by up to 0.4 of a step if chance
        // stays within 0 and 1, so the rags look torn at random but do not change places.
        const float angle = 2 * pi * (float(i) + 0.4f * chance(i, 1)) / 11, long_ = 0.26f + 0.30f * chance(i, 2);
        const Vec out{std::sin(angle), 0, std::cos(angle)},
            root = waist + Vec{out.x * 1.02f * wide, -0.03f, out.z * 1.3f * deep},
            swing = out * (0.10f + 0.05f * chance(i, 3));
        s.leaf({root, root + swing * 0.7f - Vec{0, 0.5f * long_, 0}, root + swing - Vec{0, long_, 0}},
               {0.034f, 0.038f, 0.014f}, out, plain(linen * (0.62f + 0.4f * chance(i, 4)), 0.05f), 0.006f);
    }
}

/// A master's sign of office: two bands from his neck down to the knees, and a yoke that makes his shoulders broad.
void stole(Sculpture& s, const Outfit& o, const Bones& b, float deep) {
    const Colour trim = trimOf(o), cloth = o.colour("silk", mixed(o.cloth * 0.42f, o.under, 0.10f));
    // `edge` is 0 in the middle of the band and 1 at its borders. Dividing by 0.82 keeps the
    // fret's argument below 1, since what lies beyond 0.80 has already become trim.
    const Surface bordered = [=, rich = o.splendour >= 2](float u, float v) {
        const float edge = std::abs(std::cos(2 * pi * u));
        if (edge > 0.80f || v > 0.965f) return Finish{trim, 0.5f, 0, 0.003f};
        return rich && fret(v, edge / 0.82f, 10) ? Finish{trim * 0.9f, 0.5f, 0, 0.002f} : Finish{cloth, 0.12f, 0, 0};
    };
    for (const float k : {-1.f, 1.f}) {
        // The sign of k is turned for b.right but not for b.at, so that both mean the same side.
        // With equal signs the bands would cross from one side to the other at the belt.
        const Vec belt = b.waist() + b.right * (-k * 0.088f) + b.ahead * (deep * 1.20f);
        s.leaf({b.at(k * 0.075f, 0.165f, -0.03f), b.at(k * 0.088f, 0.125f, deep * 0.74f),
                b.at(k * 0.092f, 0.02f, deep * 1.20f), belt, belt - Vec{0, 0.22f, 0} + b.ahead * 0.050f,
                belt - Vec{-k * 0.02f, 0.48f, 0} + b.ahead * 0.095f},
               {0.034f, 0.040f, 0.042f, 0.040f, 0.046f, 0.052f}, b.ahead + b.up * 0.3f, bordered, 0.007f);
        // The yoke lies where a shoulder piece would, so it is added only if none is worn.
        if (o.wears("shoulders").empty())
            s.leaf({b.at(k * 0.06f, 0.138f, 0), b.at(k * 0.15f, 0.132f, 0), b.at(k * 0.245f, 0.105f, 0),
                    b.at(k * 0.300f, 0.050f, 0)},
                   {0.070f, 0.098f, 0.100f, 0.070f}, b.up + b.right * (-k * 0.4f), bordered, 0.012f);
    }
}

// Adds the breast's ornaments and then the collar, which is chosen apart from them. `wide` and
// `deep` are the measures of the body, by which the pieces are moved out to its surface. A beast
// needs two places here: it brings the mirrors as well as the head at the belt.
void addChest(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep) {
    const std::string kind = o.wears("chest");
    const Colour trim = trimOf(o), gem = gemOf(o);
    if (kind == "mirrors" || kind == "beast") {  // polished plates ward off what aims at the heart
        const Colour bronze = mixed(trim, {0.62f, 0.60f, 0.56f}, 0.60f);
        const auto mirror = [&](float aside, float r) {
            // The body curves away to the sides, so a plate beside the middle sits further back
            // and is turned outward. On a breast 0.15 wide, aside = 0.078 gives far = 0.52 and
            // 0.92 of the full depth. `aside` must stay below about 1.35 times `wide`, where the
            // root would become negative.
            const float far = aside / wide,
                        ahead = deep * (o.female ? 1.38f : 1.22f) * std::sqrt(1 - 0.55f * far * far);
            disc(
                s, b.at(aside, o.female ? -0.012f : 0.012f, ahead),
                (b.ahead + b.up * (o.female ? 0.5f : 0.16f) - b.right * (0.45f * far)).unit(), b.up, r, 0.012f,
                [=](float u, float v) {
                    // From the rim inward: a gilt border, a dark groove that sets it off, and then
                    // the polished metal.
                    if (v > 0.78f) return Finish{trim, 0.85f, 0, 0.008f};
                    if (v > 0.71f) return Finish{trim * 0.35f, 0.4f, 0, 0};
                    const float sky = v * std::sin(2 * pi * u + 0.5f);  // they mirror it, and the dark earth below
                    return Finish{bronze * std::lerp(0.62f, 1.28f, softly(-0.22f, 0.30f, sky)), 0.95f, 0, 0.003f};
                },
                o.close);
        };
        // above a narrow waist two would be a bodice; a strap from the collar to the belt holds those of heroes
        if (!isGeneral(o)) mirror(0, o.female ? 0.050f : 0.074f);
        else {
            // The centres are 0.156 apart and the radii take 0.128 of that, which leaves a gap of
            // 0.028 for the strap.
            for (const float k : {-1.f, 1.f}) mirror(k * 0.078f, 0.064f);
            s.leaf({b.at(0, 0.110f, deep * 0.86f), b.at(0, 0.040f, deep * 1.20f), b.at(0, -0.060f, deep * 1.17f),
                    b.at(0, -0.150f, deep * 1.00f)},
                   {0.009f, 0.010f, 0.010f, 0.009f}, b.ahead, plain(trim, 0.7f), 0.008f);
        }
    } else if (o.cut == Outfit::Cut::Armour && kind != "leather" && kind != "lamellar" && kind != "linen") {
        // Other armour has one round plate in the middle. Leather, lamellar and linen go without
        // it.
        const float r = o.female ? 0.046f : 0.058f;
        const Colour metal = o.metal;
        disc(
            s, b.at(0, -0.01f, deep * (o.female ? 1.25f : 1.13f)), b.ahead, b.up, r, 0.024f,
            [=](float, float v) {
                return v > 0.74f ? Finish{trim, 0.85f, 0, 0.006f} : Finish{mixed(metal, {1, 1, 1}, 0.3f), 0.95f, 0, 0};
            },
            o.close);
    }
    if (kind == "linen") windings(s, o, b, wide, deep);
    if (kind == "beads")  // a monk's, as large as plums
        for (int i = 0; i < 22; ++i) {
            // `low` is 0 behind the neck and 1 at bead 11, opposite it, which hangs lowest and is
            // the coloured one. Height falls from 0.150 to -0.085.
            const float angle = 2 * pi * float(i) / 22, low = 0.5f - 0.5f * std::cos(angle);
            // The power brings the string forward early: halfway down, at low = 0.5, it has come
            // 0.68 of the way to the front and so lies on the breast instead of passing through
            // it.
            s.ball(b.at(0.118f * std::sin(angle), 0.150f - 0.235f * low,
                        std::lerp(-0.06f, 1.24f * deep, std::pow(low, 0.55f))),
                   {0.022f, 0.022f, 0.022f}, plain(i == 11 ? gem : Colour{0.42f, 0.10f, 0.06f}, 0.7f));
        }
    if (kind == "stole" && !o.female) stole(s, o, b, deep);
    if (kind == "beast")  // it holds the belt in its mouth
        beastHead(s, b.waist() + b.ahead * (deep * 1.02f) + b.up * 0.035f, (b.ahead - b.up * 0.1f).unit(), b.up, 0.056f,
                  trim, gem, false);
    if (const std::string collar = o.wears("collar"); collar == "high") {  // it stands up behind the neck
        const Colour inside = o.under;
        for (const float k : {-1.f, 1.f})
            s.leaf(
                {b.neck + b.right * (-k * 0.060f) + b.ahead * 0.070f - b.up * 0.055f,
                 b.neck + b.right * (-k * 0.105f) - b.up * 0.005f,
                 b.neck + b.right * (-k * 0.105f) - b.ahead * 0.075f + b.up * 0.055f,
                 b.neck + b.right * (-k * 0.04f) - b.ahead * 0.115f + b.up * 0.075f},
                {0.020f, 0.050f, 0.085f, 0.090f}, b.right * -k - b.ahead * 0.3f,
                [=](float u, float) {
                    const float edge = std::abs(std::cos(2 * pi * u));
                    return edge > 0.86f ? Finish{trim, 0.7f} : Finish{inside, 0.15f};
                },
                0.006f);
    } else if (collar == "cloud") {
        // A ring of the collar: `up` is its height from the neck and `grow` its size as a share of
        // the body. The four below sink and widen together, which lays the cloth over the
        // shoulders.
        const auto edge = [&](float up, float grow) {
            return Ring{b.neck + b.up * up, b.right * (-wide * grow), b.ahead * (deep * grow * 1.12f)};
        };
        const Colour under = o.under, cloth = o.cloth;
        std::vector<Ring> rings{edge(-0.012f, 0.56f), edge(-0.040f, 0.92f), edge(-0.075f, 1.14f), edge(-0.112f, 1.20f)};
        s.tube(
            rings,
            [=](float u, float v) {
                // The absolute sine has eight humps around the neck. The border starts 0.12 before
                // this line, thus between v = 0.68 and 0.84, and gives the collar its lobes
                // although its real edge is round.
                const float lobe = 0.80f + 0.16f * std::abs(std::sin(u * 2 * pi * 4));
                // The function is called at once, in its own branch: the cloud pattern is worked
                // out once for a sample and not at all on the border.
                return v > lobe - 0.12f ? Finish{trim, 0.6f, 0, 0.004f} : [&, thread = clouds(u, v, 8, 2)] {
                    return Finish{mixed(mixed(under, cloth, 0.25f), trim, 0.7f * thread), 0.1f + 0.3f * thread, 0,
                                  0.002f * thread};
                }();
            },
            o.close ? 72 : 28);
    } else if (collar == "fur") fur(s, o, b, o.colour("fur", {0.94f, 0.92f, 0.90f}));
}

// Chooses the cut and the pattern of the cape and leaves its shape to mantle: the numbers are the
// width at the top, the width at the end, the length and the raggedness. The patterns get x from 0
// to 1 across the cloth and v from the shoulders to the end. A name not listed here adds nothing.
void addCape(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const std::string kind = o.wears("cape");
    if (kind.empty()) return;
    const Colour trim = trimOf(o), cloth = o.cloth, gem = gemOf(o);
    const Colour down = mixed(cloth, {1, 1, 1}, 0.55f);
    const Surface bordered = [=](float x, float v) {
        // Distance to the nearest side or to the end; the top edge is left out and gets no border.
        // The factor 1.6 makes up for the cloth being longer than wide, so that the border looks
        // equally broad on both.
        const float edge = std::min({x, 1 - x, (1 - v) * 1.6f});
        if (edge < 0.035f) return Finish{trim, 0.55f, 0, 0.004f};
        // Along the sides the fret runs with v, along the end with x. Its second argument spreads
        // the strip from 0.045 to 0.115 over 0 to 1: an edge of 0.08 gives 0.5.
        if (edge < 0.12f && fret(x < 0.12f || x > 0.88f ? v : x, std::min(0.99f, (edge - 0.045f) / 0.07f), 16))
            return Finish{trim * 0.9f, 0.5f, 0, 0.003f};
        // x grows against b.right, so it is subtracted from the middle to keep the sign from being
        // mirrored. The factors 1.54 and 3 bring width and length to one scale, or the sign would
        // be stretched.
        if (o.splendour >= 3 && o.wears("build") == "hero" && isQin({(0.5f - x) * 1.54f, (0.40f - v) * 3, 0}))
            return Finish{trim, 0.5f, 0, 0.003f};
        return Finish{cloth, 0.12f, 0, 0};
    };
    if (kind == "short") mantle(s, o, b, pose, 0.15f, 0.23f, 0.62f, 0, bordered, cloth * 0.55f);
    else if (kind == "long") mantle(s, o, b, pose, 0.165f, 0.34f, 1.08f, 0, bordered, cloth * 0.55f);
    else if (kind == "flame")
        mantle(
            s, o, b, pose, 0.175f, 0.42f, 1.14f, 0.26f,
            [=](float x, float v) {
                // The wave grows with v, so the boundary between the two colours is quiet above
                // and breaks into tongues towards the end.
                const float lick = v + 0.10f * std::sin(x * 40) * v;
                return Finish{mixed(cloth, gem, softly(0.45f, 1.05f, lick)), 0.15f, 0.55f * softly(0.6f, 1.1f, lick)};
            },
            cloth * 0.4f);
    else if (kind == "snow") {  // for who walks in it: thick cloth, edged with fur
        const Colour thick = o.colour("plume", cloth);
        mantle(
            s, o, b, pose, 0.165f, 0.38f, 1.06f, 0,
            [=](float x, float v) {
                // The inner sine shifts the folds a little as they go down, so they do not run as
                // straight stripes.
                const float fold = std::sin(26 * x + 3 * std::sin(5 * v));
                return Finish{thick * (0.92f + 0.10f * fold), 0.08f};
            },
            thick * 0.72f, o.colour("fur", {0.94f, 0.92f, 0.90f}));
    } else if (kind == "torn")  // by years of sand, which lies in its hem
        mantle(
            s, o, b, pose, 0.185f, 0.25f, 0.84f, 0.48f,
            [=](float x, float v) {
                const float fold = std::sin(26 * x + 3 * std::sin(5 * v));
                return Finish{mixed(cloth * (0.9f + 0.14f * fold), o.under, 0.5f * softly(0.55f, 1, v)), 0.05f};
            },
            cloth * 0.5f);
    else if (kind == "crane")
        mantle(
            s, o, b, pose, 0.18f, 0.36f, 1.0f, 0.10f,
            [=, isNear = o.close, tips = o.colour("plume", {0.10f, 0.13f, 0.16f}),
             white = feathers(down, mixed(down, trim, 0.45f), 9, 12),
             dark = feathers(down, o.colour("plume", {0.10f, 0.13f, 0.16f}), 9, 12)](float x, float v) {
                // From afar three plain bands stand for the feathers. The two feather patterns are
                // made once, with the captures, and not anew for every sample.
                if (!isNear) return Finish{v < 0.74f ? down : v < 0.80f ? trim : tips, 0.15f};
                return v < 0.67f ? white(x, v) : dark(x, v);
            },
            mixed(down, trim, 0.55f) * 0.75f);
}

// Adds one thing worn behind the back, chosen by name, and after it the floating ribbon, which is
// asked for separately and so can go with any of them. Most pieces are laid out around one root
// behind the chest, and `sway` moves what is far from it further back as the body leans.
void addBack(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const std::string kind = o.wears("back");
    const Colour trim = trimOf(o), gem = gemOf(o), cloth = o.cloth;
    const float sway = pose.lean * 0.35f;
    const Vec root = b.at(0, 0.02f, -0.17f);
    // Polar places around `root`: a positive angle goes against b.right. With sway = 0.1, a point
    // 0.6 away lies 0.06 further behind than one at the root, so the whole fan tilts.
    const auto ray = [&](float angle, float far, float behind) {  // around the back, 0 is up
        return root + b.right * -(std::sin(angle) * far) + b.up * (std::cos(angle) * far) -
               b.ahead * (behind + sway * far);
    };
    if (kind == "flags") {
        for (const float angle : {-1.10f, -0.52f, 0.52f, 1.10f}) {
            s.limb({ray(angle, 0, 0), ray(angle, 0.68f, 0.06f)}, {0.009f, 0.006f}, plain(trim, 0.7f));
            s.ball(ray(angle, 0.70f, 0.06f), {0.014f, 0.022f, 0.014f}, plain(trim, 0.9f));
            // The cloth takes the pole's upper half, from 0.33 to 0.66 of its 0.68, and its tip is
            // turned 0.42 further from the middle: the flag at 0.52 points to 0.94. So the flags
            // on both sides fly outward.
            pennant(s, b, ray(angle, 0.33f, 0.033f), ray(angle, 0.66f, 0.060f),
                    ray(angle + (angle < 0 ? -0.42f : 0.42f), 0.73f, 0.14f), cloth, trim);
        }
    } else if (kind == "trigrams") {
        constexpr float r = 0.33f;
        const Vec shift = b.up * -0.06f;
        // The middle is at distance 0, where `ray` adds no sway, so the sway for the radius is
        // added by hand. Otherwise a leaning body would part the hoop from the signs around it.
        hoop(s, ray(0, 0, 0.04f + sway * r) + shift, b.right, b.up, r, 0.013f, plain(trim, 0.7f, 0.55f), o.close);
        for (int i = 0; i < 8; ++i) {
            const float a = pi * float(i) / 4;
            for (int line = 0; line < 3; ++line)  // whole or broken, as the eight signs are
                for (const float half : {-1.f, 1.f}) {
                    // The three bits of i are the lines, from the inside outward, and a set bit
                    // breaks a line. i = 5, binary 101, has its first and third broken and the
                    // second whole. A whole line is also made of two halves, but they start at the
                    // same point.
                    const float far = r + 0.035f + 0.030f * float(line), gap = (i >> line & 1) ? 0.012f : 0.f;
                    const Vec across = (b.right * -std::cos(a) - b.up * std::sin(a)) * half,
                              at = ray(a, far, 0.045f) + shift;
                    s.limb({at + across * gap, at + across * 0.042f}, {0.009f, 0.009f}, plain(gem, 0.6f, 1.0f));
                }
        }
    } else if (kind == "crags") {  // he carries a mountain: sharp peaks, veins of light at their feet
        const Colour stone{0.46f, 0.45f, 0.44f};
        constexpr float peaks[][4] = {{0, 0.98f, 0.15f, 0.05f},      {-0.21f, 0.76f, 0.13f, 0.02f},
                                      {0.20f, 0.70f, 0.13f, 0.01f},  {-0.38f, 0.46f, 0.11f, 0.06f},
                                      {0.37f, 0.52f, 0.11f, 0.07f},  {0.09f, 0.56f, 0.10f, -0.06f},
                                      {-0.11f, 0.50f, 0.10f, -0.07f}};
        // Each row gives the place to the side, the height, the width and how far behind. The top
        // takes 1.35 of x and the foot 0.75, so the outer peaks lean away from the middle.
        for (const auto& [x, high, wide, deep] : peaks) {
            const Vec foot = b.at(0.75f * x, -0.16f, -0.26f - deep),
                      top = b.at(1.35f * x, 1.2f * high - 0.16f, -0.30f - deep - sway * high),
                      inside = mix(foot, top, 0.3f);
            const auto corner = [&](int i) {
                // Five corners, 72 degrees apart; corner 5 is a full turn from corner 0 and closes
                // the foot. Adding x turns each peak a little differently.
                const float a = pi * (0.4f * float(i) + x);
                return foot + b.right * (wide * std::sin(a)) + b.ahead * (0.75f * wide * std::cos(a));
            };
            for (int i = 0; i < 5; ++i)
                s.facet(corner(i), corner(i + 1), top, top, inside,
                        [=, luck = chance(i, int(40 * wide))](float u, float v) {
                            const float rough = mottle(u * 5 + 9 * luck, v * 14 + 9, 5);
                            // Veins run where the noise passes 0.5. The strip around it narrows
                            // from 0.029 at the foot to 0.006 at v = 0.7, and from 0.8 on there
                            // are none.
                            if (v < 0.8f && std::abs(rough - 0.5f) < 0.032f * (0.9f - v))
                                return Finish{gem, 0.2f, 0.9f, 0};
                            return Finish{stone * (0.62f + 0.45f * rough + 0.20f * luck + 0.25f * v), 0.15f, 0,
                                          0.004f * rough};
                        });
        }
    } else if (kind == "orbits") {  // stars circle around him
        const Vec middle = b.at(0, -0.05f, 0);
        for (int i = 0; i < 3; ++i) {
            // Radii of 0.52, 0.59 and 0.66 and slants of -0.55, 0 and 0.55 keep the three rings
            // apart.
            const float r = 0.52f + 0.07f * float(i), slant = 0.55f * float(i - 1);
            const Vec side = b.right * std::cos(slant) + b.up * std::sin(slant),
                      deep = (b.ahead + b.up * (0.25f * float(1 - i))).unit();
            hoop(s, middle, side, deep, r, 0.007f, plain(mixed(trim, gem, 0.4f), 0.85f, 0.6f), o.close);
            for (int star = 0; star < 2; ++star) {
                const float a = 2.1f * float(i) + (star ? 2.6f : 0.4f), big = star ? 0.036f : 0.062f;
                // The same sum of sine and cosine as in `hoop`, so each star lies on its ring.
                s.ball(middle + side * (r * std::sin(a)) + deep * (r * std::cos(a)), {big, big, big},
                       plain(star ? trim : gem, 0.7f, 0.8f));
            }
        }
    } else if (kind == "arms") {  // four more of them, raised like a fan, each with a blade or a wheel of light
        const Surface skin = isHorned(o) ? hideOf(o) : plain(mixed({0.84f, 0.60f, 0.48f}, cloth, 0.25f), 0.2f),
                      cuff = plain(trim, 0.85f);
        for (const float k : {-1.f, 1.f})
            for (const int i : {0, 1}) {
                // i = 0 is the lower pair, which reaches out sideways, and i = 1 the upper, which
                // starts further back and is raised higher.
                const float high = i ? 0.12f : 0.02f, deep = -0.07f - 0.05f * float(i);
                const Vec shoulder = b.at(k * 0.13f, high, deep),
                          elbow = b.at(k * (i ? 0.34f : 0.44f), high + (i ? 0.20f : -0.02f), deep - 0.06f),
                          hand = b.at(k * (i ? 0.42f : 0.66f), high + (i ? 0.47f : 0.17f), deep);
                s.limb({shoulder, mix(shoulder, elbow, 0.5f), elbow}, {0.058f, 0.062f, 0.048f}, skin);
                s.limb({elbow, mix(elbow, hand, 0.4f), hand}, {0.048f, 0.050f, 0.034f}, skin);
                s.limb({mix(elbow, hand, 0.55f), mix(elbow, hand, 0.85f)}, {0.050f, 0.044f}, cuff);
                s.ball(hand, {0.044f, 0.044f, 0.044f}, skin);
                const Vec up = (b.up + b.right * (-k * (i ? 0.25f : 0.7f)) + b.ahead * 0.15f).unit();
                if (i)
                    s.leaf({hand - up * 0.10f, hand + up * 0.10f, hand + up * 0.36f, hand + up * 0.56f},
                           {0.012f, 0.030f, 0.036f, 0.002f}, b.ahead,
                           rimmed(mixed(trim, {0.9f, 0.92f, 1}, 0.6f), gem, 0.3f), 0.012f);
                else {
                    // The middle is 0.13 from the hand and the radius 0.115, so the wheel's lower
                    // edge runs through the hand, whose ball has 0.044.
                    hoop(s, hand + up * 0.13f, b.right, b.up, 0.115f, 0.014f, plain(gem, 0.6f, 0.9f), o.close);
                    s.ball(hand + up * 0.13f, {0.035f, 0.035f, 0.035f}, plain(mixed(gem, {1, 1, 1}, 0.4f), 0.6f, 0.9f));
                }
            }
    } else if (kind == "swords") {                   // they float behind him, ready to fly
        for (const int i : {-3, -2, -1, 1, 2, 3}) {  // three at each side, as wings would be
            // The added 0.26 opens a gap in the middle for his head: the swords stand at 0.66,
            // 1.06 and 1.46 to each side instead of starting at 0.40. Further out they are
            // shorter, from 0.72 down to 0.60.
            const float a = (i > 0 ? 0.26f : -0.26f) + 0.40f * float(i), lift = 0.02f * float(std::abs(i));
            const auto along = [&](float far) { return ray(a, far, 0.06f) + b.up * lift; };
            const float length = 0.78f - 0.06f * float(std::abs(i));
            s.leaf({along(0.20f), along(0.5f * length), along(0.86f * length), along(length)},
                   {0.026f, 0.027f, 0.025f, 0.001f}, b.ahead, ethereal(gem), 0.009f);
            s.limb({along(0.08f), along(0.19f)}, {0.010f, 0.011f}, plain(trim, 0.7f));
            s.leaf({along(0.19f) - b.right * 0.045f, along(0.20f), along(0.19f) + b.right * 0.045f},
                   {0.008f, 0.016f, 0.008f}, b.ahead, plain(trim, 0.8f), 0.01f);
        }
    } else if (kind == "sheath") {  // a straight sword across his back, its hilt and tassel over the right shoulder
        const Vec low = b.at(0.24f, -0.40f, -0.21f), high = b.at(-0.17f, 0.20f, -0.20f), way = (high - low).unit(),
                  across = way.cross(b.ahead).unit(), end = high + way * 0.17f;
        const Surface fitted = [=, lacquer = mixed(cloth * 0.3f, {0.34f, 0.10f, 0.06f}, 0.7f)](float u, float v) {
            // Gilt fittings at both ends and two narrow bands between them, each 0.05 of the
            // length.
            const bool gilt = v < 0.10f || v > 0.90f || std::abs(v - 0.62f) < 0.025f || std::abs(v - 0.36f) < 0.025f;
            return gilt ? Finish{trim, 0.85f, 0, 0.004f}
                        : Finish{lacquer * (0.9f + 0.2f * std::abs(u - 0.5f)), 0.6f, 0, 0};
        };
        s.leaf({low, mix(low, high, 0.5f), high}, {0.028f, 0.030f, 0.030f}, b.ahead, fitted, 0.016f);
        s.leaf({high - across * 0.062f + way * 0.028f, high + way * 0.004f, high + across * 0.062f + way * 0.028f},
               {0.010f, 0.026f, 0.010f}, b.ahead, plain(trim, 0.85f), 0.018f);
        s.limb({high, end}, {0.015f, 0.014f}, [=, bound = o.under * 0.6f](float, float v) {
            return Finish{bound * (0.7f + 0.5f * std::abs(std::sin(v * 30))), 0.3f};
        });
        s.ball(end + way * 0.012f, across * 0.030f, way * 0.020f, b.ahead * 0.016f, plain(trim, 0.9f));
        const Surface silk = plain(o.colour("plume", {0.82f, 0.12f, 0.08f}), 0.1f);
        // Knot and threads hang by the world's down, while the sword itself slants with the body.
        const Vec knot = end + b.right * 0.045f - Vec{0, 0.075f, 0};
        s.limb({end + way * 0.03f, end + b.right * 0.035f + way * 0.02f, knot}, {0.005f, 0.006f, 0.006f}, silk);
        s.ball(knot, {0.015f, 0.017f, 0.015f}, plain(trim, 0.8f));
        for (int i = 0; i < 7; ++i) {
            const float a = 2 * pi * float(i) / 7;
            const Vec out{0.016f * std::sin(a), 0, 0.016f * std::cos(a)};
            s.limb({knot, knot + out * 0.8f - Vec{0, 0.06f, 0},
                    knot + out * 1.3f - Vec{0, 0.18f + 0.02f * chance(i, 4), 0}},
                   {0.006f, 0.009f, 0.005f}, silk);
        }
    } else if (kind == "whisk") {  // a white horsetail at his belt
        const Vec grip = b.waist() + b.right * -0.175f + b.ahead * 0.06f, top = grip + b.up * 0.16f + b.ahead * 0.05f;
        s.limb({top, grip, grip - b.up * 0.06f - b.right * 0.02f}, {0.013f, 0.014f, 0.020f}, plain(trim, 0.8f));
        // The same point at which the handle's limb ends; if one is moved the other must follow,
        // or the hair comes off.
        const Vec root = grip - b.up * 0.06f - b.right * 0.02f;
        for (int i = 0; i < 9; ++i) {
            const float k = float(i) - 4, long_ = 0.56f + 0.10f * chance(i, 1);
            // At t = 0 each strand is at the root. k, from -4 to 4, spreads them in proportion to
            // t, and the square of t bends them backward more and more towards the end.
            const auto strand = [&](float t) {
                return root + b.right * (-0.05f * t + 0.011f * k * t) + b.ahead * (0.016f * k * t - 0.10f * t * t) -
                       Vec{0, long_ * t, 0};
            };
            s.limb({root, strand(0.25f), strand(0.6f), strand(1)}, {0.012f, 0.015f, 0.012f, 0.002f},
                   plain(Colour{0.96f, 0.96f, 0.92f} * (0.80f + 0.2f * chance(i, 2)), 0.2f, 0.05f));
        }
    } else if (kind == "hat") {  // of bamboo, hung over the back
        // Its front looks backward, so the hollow side lies against the back and the point away
        // from it.
        strawHat(s, b.at(0, 0.03f, -0.155f), (b.ahead * -1 + b.up * 0.12f).unit(), b.up, 0.235f, 0.075f, o.close);
    }
    if (o.wears("ribbon") == "floating") {  // a long scarf: slack behind the back, over both arms, its ends in the wind
        const Surface silk = [silk = o.colour("silk", mixed(o.cloth, {1, 1, 1}, 0.5f)), trim](float u, float v) {
            const float across = std::cos(2 * pi * u);
            if (std::abs(across) > 0.93f) return Finish{trim, 0.35f, 0.02f};
            const float fold = std::sin(across * 7 + 3 * std::sin(v * 11) + v * 9);
            return Finish{silk * (0.88f + 0.12f * fold), 0.25f, 0.20f, 0.003f * fold};
        };
        std::vector<Vec> path;
        std::vector<float> widths;
        // One loose end, from the elbow at t = 0 to its tip at t = 1. The first side is only 0.8
        // as long and its waves start elsewhere, so the two ends do not look mirrored.
        const auto tail = [&](int side, float t) {  // from the arm outward and down
            const float out = side ? -1.f : 1.f, far = side ? 1.f : 0.8f;
            return b.elbow[side] +
                   b.right * (out * (0.045f + 0.26f * far * t + 0.055f * std::sin(t * 7.5f + float(side)))) -
                   b.up * (0.86f * far * t - 0.05f * std::sin(t * 6)) -
                   b.ahead * (0.02f + 0.10f * std::sin(t * 5) + 0.3f * sway * t);
        };
        constexpr int steps = 7;
        const auto width = [](float t) { return 0.026f + 0.040f * std::sin(pi * std::min(1.f, 0.15f + 0.75f * t)); };
        // The scarf is a single leaf, so its points must follow each other from tip to tip: the
        // first tail is walked backward to the arm, then come 9 points behind the back, then the
        // other tail outward, 23 in all. Both tails leave out t = 0, where the middle part joins
        // on. A width is pushed with each point to keep the lists equally long.
        for (int i = steps; i > 0; --i)
            path.push_back(tail(0, float(i) / steps)), widths.push_back(width(float(i) / steps));
        for (int i = 0; i <= 8; ++i) {  // higher behind one shoulder than behind the other
            // `slack` is 0 at both arms and 1 in the middle, where the scarf is widest and stands
            // 0.16 further off the back.
            const float x = float(i) / 4 - 1, slack = 1 - x * x;
            path.push_back(b.at(0.40f * x, 0.02f + 0.10f * slack + 0.07f * slack * std::sin(2.2f * x + 0.4f),
                                -0.10f - 0.16f * slack - sway * 0.3f));
            widths.push_back(0.030f + 0.045f * slack);
        }
        for (int i = 1; i <= steps; ++i)
            path.push_back(tail(1, float(i) / steps)), widths.push_back(width(float(i) / steps));
        s.leaf(path, widths, b.ahead + b.up * 0.25f, silk, 0.004f);
    }
}

}  // namespace art
