/*
 * Dresses a horse from a list of words: a repainted hide, hair or flames, harness or armour, and a
 * saddle. The horse is measured once at rest, and places on it are kept as a face with weights
 * inside that face. Each piece of tack becomes a function that finds its places again on the horse
 * as it is posed for an action and moment. Asking for a moment therefore poses the horse, runs
 * those functions in the order they were added, and moves the result so that the seat is the
 * origin. The costly searches and pictures belong to construction and not to that path.
 */
#include "art/figures/model/Tack.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <sstream>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Horsetail.h"
#include "art/figures/model/Pelts.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;
// No painted colour has a red of -1, so an exact comparison with this is enough to tell a gap from
// paint.
constexpr Colour bare{-1, 0, 0};  // where the hide shows
constexpr Coat (*solid)(Colour colour, float glow) = plain;

/// Places on a horse: how far along its body from the loins to the muzzle, and the angle around it from its spine.
struct Along {
    // The angle is 0 on the spine and grows to pi at the belly; its sign follows x, so it tells
    // the two flanks apart.
    float s, angle;
};
// Values of `s` at the ends of the three bones in `alongOf`. On the trunk, from `tail` to
// `withers`, `s` equals z on a horse of size 1, which is why `seat` can be compared with it
// directly.
constexpr float tail = -1.0f, withers = 0.75f, poll = 1.62f, muzzle = 2.25f;
constexpr Along eye{1.83f, 0.88f};

/// The horse below the harness, as it moves.
class Horse {
public:
    // A point on a face of the horse at rest: `b` and `c` are the weights of its second and third
    // corner, and the first one gets 1 - b - c. It stays valid in every pose because poses share
    // the numbering of the corners.
    struct Spot {
        uint32_t face = 0;
        float b = 0, c = 0;
    };
    struct Place {
        Vec at, normal;
    };

    // The first word names the model and must be there. Size, girth and shift have to be read
    // before the first call of `posed`, which applies them, and `rest_` has to be ready before
    // anything is measured on it.
    Horse(const std::string& packages, const std::vector<std::string>& words)
        : model_(refined(Model::load(packages, words.at(0), motionsOf(words)))) {
        for (const std::string& word : words) {
            // Factors multiply: x1.2 makes `size_` 0.528 and `size()` 1.2, and a second such word
            // would enlarge that again. Whatever follows the x must be a number, or `std::stof`
            // throws.
            if (word[0] == 'x' && word.size() > 1) size_ *= std::stof(word.substr(1));
            if (word.starts_with("stout:")) stout_ = std::stof(word.substr(6));
            if (word.starts_with("shift:")) shift_ = std::stof(word.substr(6));
        }
        rest_ = posed("stand", 0);
        // Only faces go, never corners. The indices left in `rest_` must keep fitting the corners
        // of every later pose.
        std::erase_if(rest_.faces, [](const Still::Face& face) { return face.coat != 0; });
        for (const auto& corner : rest_.corners) along_.push_back(alongOf(corner.at));
        // Here the flat map is the view from above, x and z, with height as the third value, so
        // the search returns the topmost face at that point: the back and not the belly below it.
        seat_ = find({0.012f, -0.04f}, [&](uint32_t k) {
            return std::array{rest_.corners[k].at.x, rest_.corners[k].at.z, rest_.corners[k].at.y};
        });
    }

    // A horse without any x word has size 1; the measures of tack in this code are multiplied by
    // this to grow with the beast.
    float size() const { return size_ / 0.44f; }
    /// How far along its body somebody sits.
    float seat() const { return (-0.04f - shift_) / size(); }
    const Still& rest() const { return rest_; }
    Along along(uint32_t corner) const { return along_[corner]; }
    /// A place on it as if it were as large as all of them are born.
    Vec freed(Vec at) const { return (at - Vec{0, 0, shift_}) * (1 / size()); }
    // Finds the nearest of three bones, trunk, neck and head, and reads both coordinates off it.
    // `up` is square to the bone within the plane x = 0, so the angle turns with the neck and the
    // head. For (0, 1.5, 0) the trunk is nearest with t = 1 / 1.75, which gives s = 0 and angle 0.
    // At equal distance the earlier bone wins.
    Along alongOf(Vec at) const {
        const Vec p = freed(at);
        static constexpr Vec joints[] = {{0, 1.38f, -1.0f}, {0, 1.38f, 0.75f}, {0, 1.97f, 1.39f}, {0, 1.48f, 1.79f}};
        static constexpr float starts[] = {tail, withers, poll, muzzle};
        Along best{};
        float nearest = 1e9f;
        for (int i = 0; i < 3; ++i) {
            const Vec way = joints[i + 1] - joints[i], ahead = way.unit(), up{0, ahead.z, -ahead.y},
                      from = p - joints[i];
            const float t = std::clamp(from.dot(way) / way.dot(way), 0.f, 1.f), far = (from - way * t).length();
            if (far >= nearest) continue;
            nearest = far;
            best = {std::lerp(starts[i], starts[i + 1], t), std::atan2(p.x, from.dot(up))};
        }
        return best;
    }
    // `place` is measured on a horse of size 1 without shift. The nearest corner is returned as an
    // index, which holds in every pose.
    uint32_t cornerAt(Vec place) const {
        const auto off = [&](const auto& corner) {
            return ((corner.at - Vec{0, 0, shift_}) * (1 / size()) - place).length();
        };
        return uint32_t(std::ranges::min_element(rest_.corners, {}, off) - rest_.corners.begin());
    }
    // Searches the map of `s` and angle. Where several faces lie over the same place, the one
    // farther from the line x = 0, y = 0 is taken.
    Spot on(Along place) const {
        return find({place.s, place.angle}, [&](uint32_t k) {
            return std::array{along_[k].s, along_[k].angle, std::hypot(rest_.corners[k].at.x, rest_.corners[k].at.y)};
        });
    }

    /// At that height around its chest, turned so far from straight ahead.
    Spot chest(float high, float turn) const {
        // The map here is height and the turn around an upright axis at z = 0.35, with the
        // distance from that axis as the third value, so the front of the chest wins over whatever
        // lies behind it.
        return find({high, turn}, [&](uint32_t k) {
            const Vec p = (rest_.corners[k].at - Vec{0, 0, shift_}) * (1 / size()) - Vec{0, 0, 0.35f};
            return std::array{p.y, std::atan2(p.x, p.z), std::hypot(p.x, p.z)};
        });
    }

    // Whatever is not a run, walk, attack or magic holds the idle motion. Only "stand" breathes;
    // the others freeze at its first moment. Magic borrows the attack.
    Still posed(const std::string& action, float moment) const {
        const bool waits = action != "run" && action != "walk" && action != "attack" && action != "magic";
        // Keeps one breath to at most 1.6 seconds' worth of the idle motion: if that lasts 3.2
        // seconds, moment 1 is handed on as 0.5. A shorter motion is used whole.
        const float breath = std::min(1.f, 1.6f / model_->seconds("idle"));
        Still still = model_->at(waits               ? "idle"
                                 : action == "magic" ? "attack"
                                                     : action,
                                 action == "stand" ? moment * breath
                                 : waits           ? 0
                                                   : moment);
        // Stoutness pushes each corner out along its normal, which would press the soles into the
        // ground by the same amount; raising everything by `stout_` makes up for it.
        for (auto& corner : still.corners)
            corner.at = corner.at * size_ + corner.normal * stout_ + Vec{0, stout_, shift_};
        return still;
    }
    // `still` must come from `posed`, since the face is looked up in `rest_` and its corner
    // numbers are then used in `still`. The mixed normal is shorter than 1 where the corners
    // disagree, hence `unit()`.
    Place placeOf(const Still& still, const Spot& spot) const {
        const auto [a, b, c] = rest_.faces[spot.face].corners;
        const auto between = [&](Vec Still::Corner::*what) {
            return still.corners[a].*what * (1 - spot.b - spot.c) + still.corners[b].*what * spot.b +
                   still.corners[c].*what * spot.c;
        };
        return {between(&Still::Corner::at), between(&Still::Corner::normal).unit()};
    }
    Vec seatOf(const Still& still) const { return placeOf(still, seat_).at; }

private:
    static std::vector<std::string> motionsOf(const std::vector<std::string>& words) {
        std::vector<std::string> motions{"hair=none"};
        std::ranges::copy_if(words, std::back_inserter(motions),
                             [](const std::string& word) { return word.find("=quadraped/") != std::string::npos; });
        return motions;
    }
    /// The outermost face over a place of the flat map that `flat` makes: two coordinates, and how far out it lies.
    template <typename Flat>
    Spot find(std::array<float, 2> at, Flat&& flat) const {
        Spot best, corner;
        float highest = -1e9f, nearest = 1e9f;
        for (uint32_t i = 0; i < rest_.faces.size(); ++i) {
            const auto& k = rest_.faces[i].corners;
            const auto a = flat(k[0]), b = flat(k[1]), c = flat(k[2]);
            // Remembers the nearest first corner of a face as a fallback. `{i}` leaves both
            // weights at 0, which means exactly that corner.
            if (const float far = std::hypot(at[0] - a[0], at[1] - a[1]); far < nearest) nearest = far, corner = {i};
            const float bx = b[0] - a[0], by = b[1] - a[1], cx = c[0] - a[0], cy = c[1] - a[1], px = at[0] - a[0],
                        py = at[1] - a[1], area = bx * cy - by * cx;
            // Skips faces that are mere lines on the map and those whose second coordinate jumps
            // by more than 3. In the maps with an angle, such a face crosses the seam between -pi
            // and pi and would seem to cover the whole way round.
            if (std::abs(area) < 1e-9f || std::max(std::abs(by), std::abs(cy)) > 3) continue;
            // Weights of the second and third corner, from ratios of areas. The point is inside if
            // none of the three weights is negative; the small tolerance below keeps a point on a
            // shared edge from slipping between both faces.
            const float wb = (px * cy - py * cx) / area, wc = (bx * py - by * px) / area,
                        high = a[2] * (1 - wb - wc) + b[2] * wb + c[2] * wc;
            if (std::min({wb, wc, 1 - wb - wc}) < -1e-4f || high <= highest) continue;
            highest = high, best = {i, wb, wc};
        }
        return highest < -1e8f ? corner : best;  // where the map of its hide is torn
    }

    std::shared_ptr<const Model> model_;
    float size_ = 0.44f, stout_ = 0, shift_ = 0;
    Still rest_;
    std::vector<Along> along_;
    Spot seat_;
};

/// A surface of our own, bent as `at` tells, seen from both sides.
Still sheet(int columns, int rows, Coat coat, const std::function<Vec(float u, float v)>& at) {
    coat.alpha = Coat::Alpha::Holes;
    Still still{.coats = {std::move(coat)}};
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) {
            const float u = float(x) / float(columns), v = float(y) / float(rows), e = 0.02f;
            const Vec across = at(u + e, v) - at(u - e, v), down = at(u, v + e) - at(u, v - e);
            still.corners.push_back({at(u, v), across.cross(down).unit(), u, v, u, v});
        }
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            // `b` is the corner one row below `a`. With 10 columns, the cell at x = 2, y = 1 has a
            // = 13 and b = 24; its two triangles share the edge from a + 1 to b.
            const auto a = uint32_t(y * (columns + 1) + x), b = a + uint32_t(columns) + 1;
            still.faces.push_back({{a, a + 1, b}, 0});
            still.faces.push_back({{a + 1, b + 1, b}, 0});
        }
    return still;
}

Coat yielding(Coat coat) {
    coat.yields = true;
    return coat;
}

// Owns the measured horse and a list of parts, each of which adds its own shapes to a still. Many
// parts hold `this`, so an object must stay at the address where it was built: copies or moves
// would carry functions that still point to the old one.
class Tack {
public:
    // Words are split at colons: coat:dark:light:pattern, locks:from:to:length with an optional
    // further number, locks:fire:length, and tack:kind:cloth:metal:tassel with an optional plate
    // colour. Colours are hexadecimal. The order of the words is the order of the parts.
    Tack(const std::string& packages, const std::vector<std::string>& words) : horse_(packages, words) {
        const auto has = [&](const char* start) {
            return std::ranges::any_of(words, [=](const std::string& word) { return word.starts_with(start); });
        };
        // With a loong word the coat leaves out the head, and the eyes are left out with it.
        const bool isHeadless = has("loong:");
        for (const std::string& word : words) {
            std::vector<std::string> parts;
            std::istringstream in(word);
            for (std::string part; std::getline(in, part, ':');) parts.push_back(part);
            const auto colour = [&](size_t i) { return Colour::of(uint32_t(std::stoul(parts.at(i), nullptr, 16))); };
            if (parts[0] == "coat") addCoat(colour(1), colour(2), parts.at(3), isHeadless);
            if (parts[0] == "locks" && !isHeadless) addEyes();
            if (parts[0] == "locks" && parts[1] == "fire") addBlaze(std::stof(parts.at(2)));
            else if (parts[0] == "locks") {
                const float length = std::stof(parts.at(3));
                Locks hair;  // no two beside each other catch the same light
                // The three coats differ only in their light: 0.8, 1.15 and 1.5. Squaring t keeps
                // the first colour for longer; halfway along a lock only a quarter of the second
                // is mixed in.
                for (size_t i = 0; i < hair.size(); ++i)
                    hair[i] = clay::hairOf([from = colour(1), to = colour(2), light = 0.8f + 0.35f * float(i)](
                                               float t) { return mixed(from, to, t * t) * light; },
                                           parts.size() > 4 ? std::stof(parts[4]) : 0);
                addMane(hair, length), addTail(hair, length);
                // Under war gear the forehead is covered by the head plate, so no hair is laid
                // there.
                if (!has("tack:war")) addForelock(hair);
            }
            if (parts[0] == "tack") {
                // Without a fifth colour the plates take the metal's, at index 3.
                const Kit kit{colour(2), colour(3), colour(4), colour(parts.size() > 5 ? 5 : 3)};
                // The armour goes without plumes if there are wings or fiery locks. The kind
                // "seat" gets neither armour nor harness, but the saddle below is added for every
                // kind.
                if (parts[1] == "war") addArmour(kit, !has("wings:") && !has("locks:fire"));
                else if (parts[1] != "seat") addHarness(kit, parts[1] == "court", parts[1] == "storm");
                addSaddle(kit, parts[1] == "road");
            }
        }
    }

    // Parts work in the horse's own coordinates and all receive the same pose. Only at the end is
    // everything moved so that the seat lies at the origin, which keeps a rider's place still
    // while the horse moves beneath it.
    Still at(const std::string& action, float moment) const {
        const Still now = horse_.posed(action, moment);
        Still all;
        for (const auto& part : parts_) part(all, now, action, moment);
        const Vec seat = horse_.seatOf(now);
        for (auto& corner : all.corners) corner.at = corner.at - seat;
        return all;
    }

private:
    struct Kit {
        Colour cloth, metal, tassel, plate;
    };
    using Part = std::function<void(Still& all, const Still& horse, const std::string& action, float moment)>;
    using Paint = std::function<Colour(float s, float angle)>;
    using Locks = std::array<Coat, 3>;

    /// Lies on the hide wherever `paint` finds a colour.
    void cover(float off, const Paint& paint) {
        constexpr int wide = 512, high = 832;
        Picture picture(wide, high);
        const auto at = [&](float u, float v) {
            // The spine is at u = 0.5 and the belly at 0 and 1. For u = 0.75 the angle is a
            // quarter of a circle; u = 1.25 is wrapped to 0.25 and gives the same.
            return paint(std::lerp(tail, muzzle, v), std::abs(u - std::floor(u) - 0.5f) * circle);
        };
        for (int y = 0; y < high; ++y)
            for (int x = 0; x < wide; ++x) {
                const Colour c = at((float(x) + 0.5f) / wide, (float(y) + 0.5f) / high);
                picture.at(x, y) = c == bare ? Pixel{} : pixelOf(c);
            }
        Coat coat{.colour = Texture::of(picture), .alpha = Coat::Alpha::Holes};
        const Still& rest = horse_.rest();
        std::vector<Still::Face> faces;
        std::vector<std::array<float, 2>> flat;
        for (uint32_t i = 0; i < rest.corners.size(); ++i)
            flat.push_back({horse_.along(i).angle / circle + 0.5f, (horse_.along(i).s - tail) / (muzzle - tail)});
        const auto count = uint32_t(flat.size());
        // Every corner gets a twin, `count` places later, with u one higher. It is the same point
        // of the body under another map coordinate.
        for (uint32_t i = 0; i < count; ++i) flat.push_back({flat[i][0] + 1, flat[i][1]});  // beyond the belly's seam
        for (auto face : rest.faces) {
            const float knee = std::min({rest.corners[face.corners[0]].at.y, rest.corners[face.corners[1]].at.y,
                                         rest.corners[face.corners[2]].at.y});
            // Faces reaching lower than this are left out, so paint that runs far around the body
            // does not end up on the legs.
            if (knee < 0.93f * horse_.size()) continue;
            const auto [left, right] = std::ranges::minmax(face.corners, {}, [&](uint32_t k) { return flat[k][0]; });
            // A face with corners at u = 0.98 and 0.02 crosses the seam. Its low corners are
            // swapped for their twins, here at 1.02, so it spans 0.04 of the picture and not
            // nearly all of it backwards.
            if (flat[right][0] - flat[left][0] > 0.5f)
                for (uint32_t& k : face.corners) k += flat[k][0] < 0.5f ? count : 0;
            const auto &a = flat[face.corners[0]], &b = flat[face.corners[1]], &c = flat[face.corners[2]];
            bool seen = false;
            // Tries 15 weightings spread over the face, corners and edges included. Step 7, for
            // instance, gives wb = 0.5, wc = 0.25 and wa = 0.25. The first one that finds paint
            // keeps the face.
            for (int i = 0; i < 15 && !seen; ++i) {
                const float wb = float(i % 5) / 4, wc = (1 - wb) * float(i / 5) / 2, wa = 1 - wb - wc;
                seen = at(a[0] * wa + b[0] * wb + c[0] * wc, a[1] * wa + b[1] * wb + c[1] * wc) != bare;
            }
            if (seen) faces.push_back(face);
        }
        std::vector<uint32_t> used;  // each corner costs time whenever the horse moves
        std::map<uint32_t, uint32_t> places;
        for (auto& face : faces)
            for (uint32_t& k : face.corners) {
                // The first sight of a corner gives it the next free number and notes it in
                // `used`; later sights reuse that number. The faces thus end up counting within
                // the small skin that is built for each moment.
                const auto [it, isNew] = places.try_emplace(k, uint32_t(used.size()));
                if (isNew) used.push_back(k);
                k = it->second, face.coat = 0;
            }
        parts_.push_back([=, size = horse_.size()](Still& all, const Still& horse, const std::string&, float) {
            Still skin{{}, faces, {coat}};
            for (const uint32_t k : used) {
                // The remainder leads a twin back to the real corner for its position, while
                // `flat[k]` still supplies the twin's own u.
                auto corner = horse.corners[k % count];
                corner.at = corner.at + corner.normal * (off * size);
                corner.u = corner.u2 = flat[k][0], corner.v = corner.v2 = flat[k][1];
                skin.corners.push_back(corner);
            }
            all.add(skin);
        });
    }

    /// Painted over the package's skin, whose light and dark tell muscles, sinews and folds.
    void addCoat(Colour dark, Colour light, const std::string& pattern, bool isHeadless) {
        const auto lightOf = [](const auto& c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
        const Still& rest = horse_.rest();
        float usual = 0;
        // The average lightness over all corners is the yardstick for `relief`, so a dark and a
        // pale package skin both come out near 1 on the whole.
        for (const auto& corner : rest.corners)
            usual += lightOf(rest.coats[0].colour->at(corner.u, corner.v, 2)) / float(rest.corners.size());
        const auto hide = repainted(rest, [&](Vec place, Colour own) {
            const Vec at = horse_.freed(place);
            if (at.z < -0.84f || (at.z < -0.66f && at.y > 1.60f)) return dark * 0.8f;  // its tail, below the hair
            const auto [s, turn] = horse_.alongOf(place);
            // The power deepens the package's shading and the clamp bounds it: a spot half as
            // light as usual would come to 0.31 and is held at 0.5.
            const float relief = std::clamp(std::pow(lightOf(own) / usual, 1.7f), 0.5f, 1.25f);
            return furAt({s, std::abs(turn)}, at, {dark, light}, pattern) * (relief * features(at) * muscles(at));
        });
        std::vector<Still::Face> faces = rest.faces;
        // Drops the faces whose first corner lies beyond s = 1.50, a little behind the poll. The
        // corners stay, so the numbering still fits the pose.
        if (isHeadless)
            std::erase_if(faces, [&](const auto& face) { return horse_.along(face.corners[0]).s > poll - 0.12f; });
        parts_.push_back([=, size = horse_.size()](Still& all, const Still& horse, const std::string&, float) {
            Still skin{horse.corners, faces, {Coat{.colour = hide}}};
            for (auto& corner : skin.corners) corner.at = corner.at + corner.normal * (0.003f * size);
            all.add(skin);
        });
    }

    /// How light its muscles are, and how dark the furrows between them.
    static float muscles(Vec at) {
        struct Furrow {
            float z, y, toZ, toY, deep;
        };
        constexpr Furrow furrows[] = {
            {0.72f, 1.70f, 1.00f, 1.52f, 0.7f},   {1.00f, 1.52f, 1.13f, 1.38f, 0.9f},  // shoulder
            {0.66f, 1.66f, 0.58f, 1.30f, 0.7f},   {0.58f, 1.30f, 0.66f, 1.00f, 1.0f},
            {-0.14f, 1.56f, -0.17f, 1.25f, 0.6f}, {-0.17f, 1.25f, -0.26f, 1.04f, 1.0f},  // flank
            {-0.70f, 1.42f, -0.58f, 1.15f, 0.6f}, {-0.58f, 1.15f, -0.42f, 0.98f, 0.8f},  // thigh
            {1.13f, 1.48f, 1.42f, 1.74f, 0.8f},   {0.80f, 1.20f, 0.98f, 1.06f, 0.7f}};   // neck, arm
        float dark = 0;
        for (const auto& [z, y, toZ, toY, deep] : furrows) {
            const float off = clay::rod({0, at.y, at.z}, {0, y, z}, {0, toY, toZ}, 0, 0);
            dark = std::max(dark, deep * softly(0.075f, 0, off));
        }
        const auto bulge = [&](float z, float y, float wide, float high) {
            return softly(1, 0.1f, std::hypot((at.z - z) / wide, (at.y - y) / high));
        };
        return 1 - 0.48f * dark +
               0.25f * std::max({bulge(0.86f, 1.42f, 0.20f, 0.26f), bulge(-0.44f, 1.46f, 0.24f, 0.24f),
                                 bulge(1.10f, 1.78f, 0.24f, 0.16f), bulge(0.20f, 1.40f, 0.30f, 0.18f)});
    }

    /// What is dark on every horse: sockets, nostrils, the mouth.
    static float features(Vec at) {
        const auto spot = [&](float z, float y, float wide, float high, float slant) {
            const float dz = at.z - z, dy = at.y - y - slant * dz;
            return std::hypot(dz / wide, dy / high);
        };
        // Fades the marks out toward the middle plane, so they stay on the sides of the head and
        // do not run across its front.
        const float aside = softly(0.02f, 0.05f, std::abs(at.x)),
                    socket = softly(1.5f, 0.6f, spot(1.635f, 1.895f, 0.055f, 0.036f, -0.3f)),
                    nostril = softly(1.2f, 0.7f, spot(1.755f, 1.615f, 0.018f, 0.032f, 0.5f)),
                    mouth = softly(0.014f, 0.004f, std::abs(at.y - 1.545f + 0.25f * (at.z - 1.70f))) *
                            softly(1.62f, 1.66f, at.z);
        return 1 - aside * std::max({0.65f * socket, 0.85f * nostril, 0.6f * mouth});
    }

    // Expects the angle without its sign. The patterns are told apart by name, and any other name
    // gets the soft blend of both colours at the end.
    static Colour furAt(Along place, Vec at, const std::array<Colour, 2>& colours, const std::string& pattern) {
        const auto [s, a] = place;
        const auto& [dark, light] = colours;
        const float fur = 0.94f + 0.12f * mottle(s * 60, a * 14, 3);
        if (pattern == "scales") {  // they lie over each other toward the tail; the legs are dark
            // Adding 2 keeps `row` positive, so cutting it to an int rounds down. Odd rows are
            // moved by half a scale: s = 0 gives row 22 without a shift, s = 0.1 gives row 23 with
            // one. Subtracting the square of `off` bends the straight rows into rounded rims.
            const float row = 11 * (s + 2), across = 3.4f * a + 0.5f * float(int(row) % 2), in = row - std::floor(row),
                        off = across - std::floor(across) - 0.5f, edge = in - 1.5f * off * off;
            const Colour scale = edge < 0.02f   ? dark * 0.6f
                                 : edge < 0.20f ? mixed(light, {1, 1, 1}, 0.30f)
                                                : mixed(light, dark, std::min(1.f, 0.1f + 1.1f * edge));
            return mixed(scale, dark * 0.8f, softly(1.9f, 2.8f, a));
        }
        if (pattern == "dappled") {
            // pale coins in the grey, fewer toward belly and head
            const float coin = softly(0.48f, 0.66f, mottle(s * 17 + 40, a * 6.5f, 4)),
                        there = softly(2.6f, 1.6f, a) * softly(1.2f, 0.6f, s),
                        pale = 0.30f + 0.25f * mottle(s * 3, a * 2, 7) + 0.6f * softly(0.8f, 1.6f, s);
            return mixed(dark, light, std::min(1.f, pale + 0.5f * coin * there)) * fur;
        }
        if (pattern == "thunder") {  // bolts run through its hide
            // Noise crosses its middle value along thin winding lines, and the distance from 0.5
            // draws those. The finer second net is handicapped by 0.012, so its bolts come out
            // thinner.
            const float bolt = std::min(std::abs(mottle(s * 5 + 3, a * 2.2f + 3, 4) - 0.5f),
                                        std::abs(mottle(s * 9 + 7, a * 4 + 1, 9) - 0.5f) + 0.012f);
            return mixed(dark * fur, light, softly(0.045f, 0.008f, bolt));
        }
        if (pattern == "points") {  // feet and muzzle are dark, the belly is pale, a star shines on the forehead
            // Heights are measured on a horse of size 1, with noise added so that the dark
            // stockings end unevenly. The star needs all its factors at once: near the middle
            // plane, between poll and nose, and on the upper side.
            const float high = at.y + 0.16f * (mottle(at.z * 9, at.y * 4, 6) - 0.5f),
                        points = std::max(softly(0.95f, 0.50f, high), 0.8f * softly(1.98f, 2.16f, s)),
                        belly = softly(1.7f, 2.6f, a) * softly(1.5f, 0.8f, s),
                        star = softly(0.034f, 0.022f, std::abs(at.x) + 0.02f * mottle(at.y * 30, at.x * 30, 2)) *
                               softly(1.70f, 1.74f, s) * softly(2.02f, 1.90f, s) * softly(1.2f, 0.8f, a);
            const Colour trunk =
                mixed(light * (0.86f + 0.22f * mottle(s * 5, a * 3, 4)), {0.56f, 0.38f, 0.24f}, 0.5f * belly);
            const Colour hoof = Colour::of(0x5c4c40), leg = mixed(dark, hoof, softly(0.13f, 0.11f, at.y));
            return mixed(mixed(trunk, leg, points), {0.95f, 0.92f, 0.86f}, star) * fur;
        }
        return mixed(dark, light, std::clamp(1.5f * mottle(s * 4, a * 2.5f, 7) - 0.3f, 0.f, 1.f)) * fur;
    }

    /// Dark and moist: its hide covers those that the package painted.
    void addEyes() {
        // The spots are searched once, when the captures are made; each moment then only follows
        // them.
        for (const float side : {-1.f, 1.f})
            parts_.push_back([=, this, size = horse_.size(), spot = horse_.on({eye.s, side * eye.angle}),
                              dark = solid(Colour::of(0x140a08), 0), light = solid({0.8f, 0.85f, 0.9f}, 0.3f)](
                                 Still& all, const Still& horse, const std::string&, float) {
                const auto [at, out] = horse_.placeOf(horse, spot);
                // On either side this yields a forward and an upward axis. For an `out` of (side,
                // 0, 0), `ahead` is (0, 0, 1) and `up` is (0, 1, 0); without the factor `side` the
                // glint on one eye would sit below its middle.
                const Vec ahead = out.cross({0, side, 0}).unit(), up = ahead.cross(out) * side;
                all.add(ball(at, ahead * (0.036f * size), up * (0.025f * size), out * (0.012f * size), dark));
                all.add(ball(at + (ahead * 0.008f + up * 0.010f + out * 0.009f) * size, ahead * (0.006f * size),
                             up * (0.004f * size), out * (0.003f * size), light));
            });
    }

    // Two covers, straps first and the saddle cloth higher above the hide, then tassels for the
    // rich kind and a breast strap for both. Straps and cloth are placed relative to the seat, so
    // they follow a shifted or resized horse.
    void addHarness(const Kit& kit, bool isRich, bool isStorm) {
        const float seat = horse_.seat();
        const auto strap = [=](float s, float a) {  // how far off the nearest strap
            // A 9 stands for "no such strap here" and loses in the minimum. The rump strap runs
            // along the flank and rises from angle 1.25 toward 1.0 near the tail. Girth and croup
            // strap run around the body; their distance along it is tripled, so 0.085 there means
            // about 0.028 of `s`.
            const float rump = s < seat - 0.1f ? std::abs(a - 1.25f + 0.25f * softly(-0.2f, -0.9f, s)) : 9,
                        girth = a > 1.2f ? 3 * std::abs(s - seat - 0.10f) : 9,
                        over = isRich && a < 1.25f ? 3 * std::abs(s + 0.55f) : 9;
            return std::min({rump, girth, over});
        };
        cover(0.012f, [=](float s, float a) {
            const float off = strap(s, a);
            if (off > 0.085f) return bare;
            const Colour leather = isStorm ? kit.cloth : kit.tassel * 0.32f;
            // Slanting studs take 0.38 of each period. As with the scales, adding 2 keeps the
            // value positive, which `std::fmod` needs to give a fraction from 0 to 1.
            if (isRich && std::fmod((s + 2) * 9 + a * 3, 1.f) < 0.38f && off < 0.06f) return kit.metal;
            return leather * (off > 0.065f ? 0.5f : 1.f);
        });
        // a cloth with round corners; a courtier's reaches down to his heels
        const float half = isRich ? 0.40f : 0.34f, low = isRich ? 0.74f : 0.56f;
        cover(0.020f, [=](float s, float a) {
            if (isStorm) {  // torn by the wind into points that look back
                // `back` counts from the front edge toward the tail and `end` down the flank.
                // `rim` is above 0 outside the cloth, so its largest term decides. On the spine
                // `jag` is 0.5 and the cloth ends at back = 0.33; where `jag` falls to 0, at end =
                // 0.077, it reaches 0.56, which makes the points.
                const float back = seat + 0.30f - s, end = 0.36f * a, jag = std::abs(std::fmod(end * 6.5f, 1.f) - 0.5f),
                            rim =
                                std::max({-back, back - 0.50f - 0.75f * end + 0.34f * jag, end - 0.66f + 0.25f * back});
                if (rim > 0) return bare;
                if (rim > -0.035f) return kit.metal * (rim > -0.010f ? 0.5f : 1.f);
                return mixed(kit.cloth, kit.tassel, std::clamp(back * 0.9f - 0.1f, 0.f, 0.85f)) *
                       (0.75f + 0.5f * mottle(s * 5 + 9, a * 24, 5));
            }
            // Distance to a rectangle with corners rounded by 0.16, negative inside. The factor
            // 0.36 turns the angle into a length like that of `s`. On the spine, at `half` in
            // front of the cloth's middle, x is 0.16 and y negative, so `rim` is 0. The tests
            // below peel off outline, border and inner line in that order, from the outside in.
            const float x = std::abs(s - seat + 0.03f) - half + 0.16f, y = 0.36f * a - low + 0.16f,
                        rim = std::hypot(std::max(0.f, x), std::max(0.f, y)) + std::min(0.f, std::max(x, y)) - 0.16f;
            if (rim > 0) return bare;
            const float weave = 0.90f + 0.14f * mottle(s * 90, a * 40, 5);
            if (rim > -0.014f) return kit.metal * 0.45f;
            if (rim > -0.050f) return kit.metal * (0.92f + 0.12f * std::sin(90 * (s + 0.36f * a)));
            if (rim > -0.066f) return kit.cloth * 0.4f;
            const float cloud = clouds(0.36f * a * 2.2f, (s - seat) * 2.2f, 2, 2);
            return mixed(kit.cloth, isRich ? kit.metal : kit.cloth * 0.6f, (isRich ? 0.75f : 0.6f) * cloud) * weave;
        });
        // pendants swing below the straps
        if (isRich)
            for (const float side : {-1.f, 1.f})
                for (int i = 0; i < 4; ++i) {
                    // The lower bound keeps the last pendants from sliding past the croup. The
                    // angle repeats the line of the rump strap above; if one is changed, the other
                    // has to follow.
                    const float s = std::max(-0.92f, seat - 0.46f - 0.12f * float(i));
                    addTassel(horse_.on({s, side * (1.25f - 0.25f * softly(-0.2f, -0.9f, s))}), kit, 0.17f, float(i));
                }
        addBreastStrap(kit, isRich, isStorm ? kit.cloth : kit.tassel * 0.32f);
    }

    /// From one side of the saddle around the chest to the other.
    void addBreastStrap(const Kit& kit, bool isRich, Colour leather) {
        constexpr int steps = 12;
        std::vector<Horse::Spot> way;
        for (int i = -steps; i <= steps; ++i) {
            // The strap climbs with the square of the turn: from 1.25 in the middle of the chest
            // to about 1.45 at a turn of 1.3, or 1.37 for the rich one, which ends at 0.98.
            const float turn = (isRich ? 0.98f : 1.3f) * float(i) / steps;
            way.push_back(horse_.chest(1.25f + 0.12f * turn * turn, turn));
            // The rich strap has seven tassels, at every third step from -9 to 9, the middle one
            // longest at 0.30. The plain one has four short ones, at 4 and 7 on either side. The
            // loop's ends carry none.
            if (isRich ? i % 3 == 0 && std::abs(i) < steps : std::abs(i) == 4 || std::abs(i) == 7)
                addTassel(way.back(), kit, i ? isRich ? 0.17f : 0.13f : 0.30f, float(i));
        }
        Picture bands(1, isRich ? 96 : 1);
        // On the rich strap two rows of metal take turns with two of leather; the plain one needs
        // a single pixel.
        for (int y = 0; y < bands.h; ++y) bands.at(0, y) = pixelOf(y % 4 < 2 && isRich ? kit.metal : leather);
        parts_.push_back([=, this, size = horse_.size(), coat = Coat{.colour = Texture::of(std::move(bands))}](
                             Still& all, const Still& horse, const std::string&, float) {
            std::vector<Vec> strap;
            for (const auto& spot : way) {
                const auto place = horse_.placeOf(horse, spot);
                strap.push_back(place.at + place.normal * (0.008f * size));
            }
            strap = smooth(strap, 3);
            // The radii are counted after smoothing, because there must be one for each point of
            // the line as it is then.
            all.add(tube(strap, std::vector<float>(strap.size(), 0.009f * size), coat, 8, 3.6f));
        });
    }

    // `luck` only shifts the swing in time, so neighbours do not move as one. The sine goes
    // through a whole turn while `moment` runs from 0 to 1, so the swing closes on itself. At a
    // run the tassel also trails backward.
    void addTassel(const Horse::Spot& spot, const Kit& kit, float length, float luck) {
        const float size = horse_.size();
        parts_.push_back([=, this, gold = solid(kit.metal, 0.08f), silk = solid(kit.tassel, 0)](
                             Still& all, const Still& horse, const std::string& action, float moment) {
            const auto place = horse_.placeOf(horse, spot);
            const float l = length * size, swing = (action == "run" ? 0.45f : 0.08f) * std::sin(circle * moment + luck);
            const Vec from = place.at + place.normal * (0.03f * size),
                      way = Vec{0, -1, -swing - 0.15f * float(action == "run")};
            all.add(ball(from, {0.024f * size, 0, 0}, {0, 0.024f * size, 0}, {0, 0, 0.024f * size}, gold));
            all.add(tube({from, from + way * (0.3f * l), from + way * (0.75f * l), from + way * l},
                         {0.010f * size, 0.020f * size, 0.026f * size, 0.018f * size}, silk, 6));
        });
    }

    /// High before and behind whoever sits in it, with stirrups.
    void addSaddle(const Kit& kit, bool travels) {
        constexpr float size = 0.92f;  // riders are no larger on larger beasts
        parts_.push_back(
            [=, this, wood = yielding(solid(kit.metal, 0.05f)), leather = yielding(solid(kit.tassel * 0.45f, 0)),
             wool = yielding(solid(kit.cloth * 0.8f, 0)),
             dark = yielding(solid(kit.tassel * 0.28f, 0))](Still& all, const Still& horse, const std::string&, float) {
                const Vec seat = horse_.seatOf(horse);
                const auto at = [&](float x, float y, float z) { return seat + Vec{x, y, z} * size; };
                // Height of the arches, 0.14 in front and 0.11 behind, falling off to the sides.
                // Both the leather and the wooden rims ask this function with x from -1 to 1, so
                // they meet.
                const auto bow = [](float x, float z) { return (z > 0 ? 0.14f : 0.11f) - 0.27f * x * x; };
                all.add(sheet(10, 10, leather, [&](float u, float v) {
                    // The fourth power keeps the seat's hollow flat for most of its length and
                    // lifts it steeply at both ends: halfway to an arch `end` is only 0.06, at the
                    // arch it is 1 and the leather lies 0.015 under the rim.
                    const float x = 2 * u - 1, z = 2 * v - 1, end = z * z * z * z;
                    return at(0.23f * x, std::lerp(0.04f - 0.17f * x * x, bow(x, z) - 0.015f, end), 0.27f * z);
                }));
                for (const float end : {-1.f, 1.f}) {
                    std::vector<Vec> rim;
                    for (int i = -5; i <= 5; ++i)
                        rim.push_back(at(0.046f * float(i), bow(0.2f * float(i), end), end * 0.28f));
                    all.add(tube(rim, std::vector<float>(rim.size(), 0.027f * size), travels ? dark : wood, 7));
                }
                for (const float side : {-1.f, 1.f}) {
                    const float out = side * 0.37f;
                    all.add(tube({at(side * 0.22f, -0.08f, 0.08f), at(out, -0.26f, 0.09f), at(out, -0.46f, 0.10f)},
                                 {0.014f * size, 0.014f * size, 0.012f * size}, dark, 5));
                    std::vector<Vec> ring;
                    // Step 12 repeats step 0, which closes the stirrup's ring.
                    for (int i = 0; i <= 12; ++i)
                        ring.push_back(at(out, -0.53f + 0.075f * std::cos(circle * float(i) / 12),
                                          0.10f + 0.060f * std::sin(circle * float(i) / 12)));
                    all.add(tube(ring, std::vector<float>(ring.size(), 0.013f * size), wood, 5));
                    if (!travels) continue;
                    all.add(ball(at(side * 0.37f, -0.18f, -0.40f), Vec{0.085f, 0, 0} * size, Vec{0, 0.15f, 0} * size,
                                 Vec{0, 0, 0.14f} * size, leather));
                    all.add(ball(at(side * 0.375f, -0.11f, -0.40f), Vec{0.092f, 0, 0} * size, Vec{0, 0.09f, 0} * size,
                                 Vec{0, 0, 0.15f} * size, dark));  // its flap, and the buckle
                    all.add(ball(at(side * 0.46f, -0.20f, -0.40f), Vec{0.012f, 0, 0} * size, Vec{0, 0.02f, 0} * size,
                                 Vec{0, 0, 0.02f} * size, wood));
                }
                if (!travels) return;
                // The blanket roll lies across, behind the saddle. The radius drops to 0.01 at
                // both ends, so the tube looks closed.
                all.add(tube({at(-0.34f, 0.02f, -0.40f), at(-0.33f, 0.03f, -0.40f), at(-0.15f, 0.12f, -0.40f),
                              at(0.15f, 0.12f, -0.40f), at(0.33f, 0.03f, -0.40f), at(0.34f, 0.02f, -0.40f)},
                             {0.01f * size, 0.075f * size, 0.08f * size, 0.08f * size, 0.075f * size, 0.01f * size},
                             wool, 9));
                for (const float x : {-0.2f, 0.2f})
                    all.add(tube({at(x, 0.10f, -0.48f), at(x, 0.19f, -0.40f), at(x, 0.10f, -0.31f)},
                                 std::vector<float>(3, 0.016f * size), dark, 5));
            });
    }

    /// Small plates laced in rows, each part with a rim of its own, and a skirt of cloth below them.
    void addArmour(const Kit& kit, bool isPlumed) {
        const float size = horse_.size();
        cover(0.030f, [=](float s, float a) {
            const bool isHead = s > poll + 0.03f;
            // How far around the body the armour reaches: 1.25 on the head, 2.6 on the neck and
            // 1.95 on the trunk. `edge` is the distance left to that rim and turns negative beyond
            // it.
            const float low = isHead ? 1.25f : s > withers ? 2.6f : 1.95f, edge = 0.34f * (low - a);
            // Leaves holes for the eyes, and keeps clear of the tail and the end of the muzzle.
            if (std::hypot(s - eye.s, 0.20f * (a - eye.angle)) < 0.036f || edge < 0 || s < -0.93f || s > muzzle - 0.16f)
                return bare;
            const float joint = std::min({std::abs(s - 0.62f), std::abs(s + 0.36f), std::abs(s - poll + 0.06f)});
            if (edge < 0.035f || joint < 0.020f) return kit.metal * (edge < 0.010f || joint > 0.014f ? 0.5f : 1.05f);
            if (isHead)  // one forged plate with a ridge
                return mixed(kit.plate, kit.metal, 0.35f) * (0.7f + 0.7f * softly(0.16f, 0.02f, std::abs(a)) +
                                                             0.2f * float(std::abs(std::sin(14 * s)) < 0.12f));
            if (edge < 0.075f) return kit.cloth * 0.8f;
            // Rows run along the body, one above the other down the flank, with every other row
            // moved by half a plate. `in` grows from 0 at a row's upper edge to 1 at its lower
            // one.
            const float row = a * 4.6f, along = s * 12 + 0.5f * float(int(row) % 2), in = row - std::floor(row),
                        off = std::abs(along - std::floor(along) - 0.5f);
            // The shade depends on row and plate number only, so a plate has one tone all over and
            // differs from its neighbours.
            const Colour plate = kit.plate * (0.85f + 0.3f * chance(int(row), int(along)));
            if (in + 1.1f * off * off > 0.97f) return plate * 0.2f;
            if (std::abs(in - 0.20f) < 0.05f && off < 0.16f) return kit.tassel * 0.9f;  // the lace
            return plate * (off > 0.46f ? 0.4f : 0.55f + 1.0f * in * in * (1 - 2 * off * off));
        });
        // the skirt hangs from the armour's rim, in folds that the wind takes
        Picture cloth(96, 96);
        for (int y = 0; y < 96; ++y)
            for (int x = 0; x < 96; ++x) {
                // The hem is cut into nine scallops between 0.90 and 1.00 of the height; beyond
                // `jag` the pixel stays empty. The metal band is measured from `jag` too, so it
                // follows the curve.
                const float u = float(x) / 96, v = float(y) / 96, jag = 0.90f + 0.10f * std::abs(std::sin(u * 9 * pi));
                const bool isHem = v > jag - 0.13f;
                cloth.at(x, y) =
                    v > jag ? Pixel{}
                            : pixelOf((isHem ? (v > jag - 0.03f || v < jag - 0.10f ? kit.metal * 0.5f : kit.metal)
                                             : mixed(kit.cloth, kit.metal, 0.5f * clouds(v, u * 3, 2, 3))) *
                                      (0.85f + 0.2f * std::sin(u * 14 * pi)));
            }
        const Coat coat{.colour = Texture::of(std::move(cloth))};
        constexpr int folds = 14;
        // The gaps between the three lengths lie around -0.35 and 0.63, close to the joints of the
        // armour at -0.36 and 0.62. Each starts at angle 1.80, above the trunk's rim at 1.95, so
        // cloth and plates overlap there.
        for (const auto& [from, to] : {std::pair{-0.90f, -0.36f}, {-0.34f, 0.62f}, {0.64f, 0.80f}})
            for (const float side : {-1.f, 1.f}) {
                std::array<Horse::Spot, folds + 1> rim;
                for (int i = 0; i <= folds; ++i)
                    rim[size_t(i)] = horse_.on({std::lerp(from, to, float(i) / folds), side * 1.80f});
                const float length = (from < -0.5f ? 0.46f : from < 0 ? 0.34f : 0.42f) * size;
                parts_.push_back([=, this](Still& all, const Still& horse, const std::string& action, float moment) {
                    std::array<Vec, folds + 1> top;
                    for (size_t i = 0; i <= folds; ++i) {
                        const auto place = horse_.placeOf(horse, rim[i]);
                        top[i] = place.at + place.normal * (0.05f * size);
                    }
                    const float wind = action == "run" ? 0.22f : 0.03f;
                    all.add(sheet(folds, 7, coat, [&](float u, float v) {
                        // `sheet` also asks slightly beyond both ends, hence the clamp. The last
                        // index is held at 13, so that u = 1 gives top[13] and top[14] with a
                        // fraction of 1 and does not read past the array.
                        const float t = std::clamp(u, 0.f, 1.f) * folds;
                        const auto i = std::min<size_t>(size_t(t), folds - 1);
                        const float wave = std::sin(circle * (2.5f * u + moment) + 2 * v);
                        // The upper edge stays on the horse because every term has v as a factor.
                        // Wind grows with its square, so mostly the lower part is blown back.
                        return mix(top[i], top[i + 1], t - float(i)) +
                               Vec{side * (0.10f + 0.05f * wave) * v * length, -v * length, -wind * v * v * length};
                    }));
                });
            }
        // a plume between the ears, and one that stands on the croup
        if (!isPlumed) return;
        addPlume(horse_.on({poll - 0.02f, 0.01f}), kit, 0.34f);
        addPlume(horse_.on({-0.62f, 0.01f}), kit, 0.62f);
    }

    // A metal socket with eleven hairs in a ring. Each hair rises until t is about 0.77 and then
    // droops a little, while wind pulls its tip back.
    void addPlume(const Horse::Spot& spot, const Kit& kit, float length) {
        const float size = horse_.size();
        parts_.push_back([=, this, gold = solid(kit.metal, 0.05f),
                          hair = clay::hairOf([=](float t) { return mixed(kit.tassel * 0.6f, kit.tassel * 1.2f, t); })](
                             Still& all, const Still& horse, const std::string& action, float moment) {
            const Vec from = horse_.placeOf(horse, spot).at;
            const float l = length * size, wind = action == "run" ? 0.55f : 0.25f;
            all.add(tube({from, from + Vec{0, 0.35f * l, 0}}, {0.10f * l, 0.045f * l}, gold, 7));
            for (int i = 0; i < 11; ++i) {
                const float way = circle * float(i) / 11, sway = 0.06f * std::sin(circle * moment + float(i));
                const Vec out{0.30f * std::sin(way), 0, 0.30f * std::cos(way)};
                const auto at = [&](float t) {
                    return from + (Vec{0, 0.30f + 0.85f * t - 0.55f * t * t, -wind * t * t + sway * t} + out * t) * l;
                };
                all.add(leaf({at(0), at(0.35f), at(0.7f), at(1)}, {0.03f * l, 0.09f * l, 0.08f * l, 0.005f},
                             Vec{std::cos(way), 0.2f, -std::sin(way)}, hair));
            }
        });
    }

    // Plants 220 single locks along the crest, each as a part of its own. Two out of three fall to
    // the side of negative x.
    void addMane(const Locks& hair, float length) {
        constexpr int locks = 220;
        const float size = horse_.size(), wide = 0.030f * length * size;
        for (int i = 0; i < locks; ++i) {
            // `saddle` caps the length so that hair near the withers stays clear of the seat: 0.25
            // at s = 0.84, but about 1.18 at the upper end. `luck` varies the length below that
            // cap and shifts the wave in time.
            const float s = std::lerp(0.84f, poll - 0.04f, float(i) / (locks - 1)), side = i % 3 ? -1.f : 1.f,
                        luck = chance(i, 2), saddle = 1.25f * (s - 0.64f),
                        l = std::min(1.5f * length * (0.7f + 0.5f * luck), saddle) * size;
            const auto spot = horse_.on({s, side * 0.05f});
            const Vec way{side * (0.26f + 0.2f * chance(i)), -1.05f, -0.30f - 0.35f * chance(i, 1)};
            parts_.push_back([=, this](Still& all, const Still& horse, const std::string& action, float moment) {
                const auto place = horse_.placeOf(horse, spot);
                const float blown = action == "run" ? 1.f : 0.15f;
                const auto at = [&](float t) {
                    const float wave = 0.10f * t * std::sin(circle * (moment + 0.4f * luck) - 4 * t);
                    // The root is sunk slightly into the hide to hide its end. `blown` weakens the
                    // fall at a run and strengthens the pull backward.
                    return place.at - place.normal * (0.01f * size) +
                           Vec{way.x * std::sqrt(t), 0.22f * t * (1 - t) + way.y * t * t * (1 - 0.5f * blown) + wave,
                               way.z * t * blown} *
                               l;
                };
                // The detour over 7 matters: the side already depends on i % 3, so picking one of
                // three coats by i % 3 would give all locks on one side the same coat.
                all.add(leaf({at(0), at(0.25f), at(0.5f), at(0.75f), at(1)},
                             {0.8f * wide, wide, wide, 0.6f * wide, 0.003f}, Vec{way.x, 0.35f, 0},
                             hair[size_t(i % 7) % hair.size()]));
            });
        }
    }

    /// Lies on the forehead, between the eyes.
    void addForelock(const Locks& hair) {
        const float size = horse_.size();
        // Nine locks fan out from the poll. At k = 3 the outermost lies at an angle of 0.48 from
        // the middle, while the one for i = 0 stays on it.
        for (int i = -4; i <= 4; ++i) {
            std::array<Horse::Spot, 4> way;
            for (int k = 0; k < 4; ++k)
                way[size_t(k)] = horse_.on({poll + 0.05f + (0.055f + 0.02f * chance(i + 4, 3)) * float(k),
                                            (0.03f + 0.03f * float(k)) * float(i)});
            parts_.push_back([=, this](Still& all, const Still& horse, const std::string&, float) {
                std::vector<Vec> lock;
                for (int k = 0; k < 4; ++k) {
                    const auto place = horse_.placeOf(horse, way[size_t(k)]);
                    // Lifts the four points by 0, 1, 2 and 1 times 0.016, so each lock arches over
                    // the forehead and does not lie flat in the hide.
                    lock.push_back(place.at + place.normal * (0.016f * size * float(std::min(k, 4 - k))));
                }
                all.add(leaf(lock, {0.010f * size, 0.018f * size, 0.014f * size, 0.002f},
                             horse_.placeOf(horse, way[1]).normal, hair[size_t(i + 4) % hair.size()]));
            });
        }
    }

    // Hangs 90 locks along the horse's own tail, so they swing with the model's motion. `chance`
    // is asked anew at every moment here, so it has to answer alike for the same numbers, or the
    // hair would flicker.
    void addTail(const Locks& hair, float length) {
        const float l = 2.1f * length * horse_.size();
        const auto root = horse_.on({-0.78f, 0.02f});
        for (int i = 0; i < 90; ++i)
            parts_.push_back([=, this](Still& all, const Still& horse, const std::string&, float moment) {
                const float luck = chance(i, 6), x = chance(i, 5) - 0.5f, y = chance(i, 7) - 0.5f;
                std::vector<Vec> lock{horse_.placeOf(horse, root).at, horse_.placeOf(horse, dock_).at};
                for (const uint32_t corner : tail_) lock.push_back(horse.corners[corner].at);
                // At this point the lock holds root, dock and three corners of the tail, so
                // indices 3 and 4 are its last two. A sixth point carries on in their direction by
                // 0.1 to 0.7 of that step, which makes the ends ragged. The six widths given to
                // `leaf` belong to these six points.
                lock.push_back(lock[4] + (lock[4] - lock[3]) * (0.1f + 0.6f * luck));
                // Starts at 1, so the wave and the spread leave the root where it is.
                for (size_t k = 1; k < lock.size(); ++k) {
                    const float t = float(k) / float(lock.size() - 1),
                                wave = 0.07f * t * std::sin(circle * (moment + 0.2f * luck) - 5 * t);
                    lock[k] = lock[k] + Vec{0.40f * x * std::sqrt(t) + wave, 0.35f * y * t + wave, 0} * l;
                }
                for (Vec& at : lock)  // around the tail it was born with
                    at = at + Vec{std::sin(circle * luck), 0, std::cos(circle * luck)} * (0.035f * horse_.size());
                all.add(leaf(lock, {0.015f * l, 0.035f * l, 0.032f * l, 0.026f * l, 0.018f * l, 0.003f},
                             Vec{x > 0 ? 1.f : -1.f, 0.4f, 0}, hair[size_t(i) % hair.size()]));
            });
    }

    /// Mane and tail of fire: it never touches saddle nor face.
    void addBlaze(float length) {
        const float size = horse_.size();
        // One flame that follows a spot on the hide. Its backward lean is halved unless the horse
        // runs; its root is sunk a little so it does not float.
        const auto burn = [&](const Horse::Spot& spot, Vec way, float luck, float thick) {
            parts_.push_back([=, this](Still& all, const Still& horse, const std::string& action, float moment) {
                const auto place = horse_.placeOf(horse, spot);
                const float wind = action == "run" ? 1 : 0.5f;
                all.add(burning(Tongue::of(place.at - place.normal * (0.02f * size),
                                           Vec{way.x, way.y, way.z * wind} * (length * size), thick * length * size,
                                           moment, luck)));
            });
        };
        for (int i = 0; i < 30; ++i)
            burn(horse_.on({std::lerp(0.72f, poll, float(i) / 29), 0.12f * (chance(i) - 0.5f)}),
                 Vec{0.3f * (chance(i, 1) - 0.5f), 0.45f + 0.2f * chance(i, 2), -0.65f - 0.4f * chance(i, 3)},
                 chance(i, 4), 0.13f);
        for (int i = 0; i < 32; ++i)
            parts_.push_back([=, this](Still& all, const Still& horse, const std::string&, float moment) {
                // `tail_[2]` is the lowest of the three tail corners, so `bone` spans the tail
                // from dock to end and follows its swing.
                const Vec from = horse_.placeOf(horse, dock_).at, bone = horse.corners[tail_[2]].at - from;
                // the first ones begin inside the croup, where they are full already: its own tail must not show
                const bool isRoot = i < 12;
                // The first twelve begin 0.26 ahead of the dock, and subtracting `start` from
                // their way turns them back out along the tail. The other twenty begin anywhere on
                // the upper three quarters of `bone` and drift backward.
                const Vec drift{0.4f * (chance(i, 6) - 0.5f), 0.1f * chance(i, 7) - 0.50f, -0.65f},
                    start = isRoot ? Vec{0, -0.05f, 0.26f} * size : bone * (0.75f * chance(i, 5)),
                    way = isRoot ? (bone.unit() * 0.9f - start) * 1.3f : drift + bone.unit() * 0.7f;
                all.add(burning(Tongue::of(from + start, way * (length * size * (0.9f + 0.7f * chance(i, 7))),
                                           (isRoot ? 0.18f : 0.15f) * length * size, moment, chance(i, 8))));
            });
    }

    // Must stay declared before the next two members, whose initial values are searched on it.
    Horse horse_;
    Horse::Spot dock_ = horse_.on({-0.93f, 0.02f});  // where the tail begins
    // Three corners down the tail from top to bottom. `addTail` strings its locks through them in
    // this order and `addBlaze` takes the last as the end.
    std::array<uint32_t, 3> tail_{horse_.cornerAt({0, 1.46f, -0.90f}), horse_.cornerAt({0, 1.06f, -0.90f}),
                                  horse_.cornerAt({0, 0.59f, -0.99f})};
    std::vector<Part> parts_;
};

}  // namespace

// Makes the plain puppet first and returns it as it is when no word asks for tack, locks or coat;
// the second model is then never loaded.
Puppet groomed(const std::string& packages, const std::vector<std::string>& words) {
    Puppet puppet(packages, words, 0);
    const auto isOurs = [](const std::string& word) {
        return word.starts_with("tack:") || word.starts_with("locks:") || word.starts_with("coat:");
    };
    if (std::ranges::none_of(words, isOurs)) return puppet;
    // The function given to the puppet shares ownership, so the tack lives as long as that
    // function does. It also stays at one address, which its parts rely on.
    const auto tack = std::make_shared<const Tack>(packages, words);
    puppet.seat(
        [tack](const std::string& action, float moment) {
            Still still = tack->at(action, moment);
            // `Tack::at` leaves the seat at the origin, and this moves it to a fixed point for
            // every horse, whatever its size.
            for (auto& corner : still.corners) corner.at = corner.at + Vec{0, 0.88f, -0.04f};  // as riders are measured
            return still;
        },
        1);
    return puppet;
}

}  // namespace art
