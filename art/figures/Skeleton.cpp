/*
 * Builds a skeleton as a Sculpture out of limbs, balls, tubes and leaves, placed along the Bones
 * that follow from a pose. skeletonBody creates the sculpture and lets Remains add trunk, rags,
 * limbs and skull to it; only then is the whole tipped over if he falls. The outfit decides on
 * colours, on the cut of what he still wears and, through `close`, on how fine some shapes are.
 * Whatever hangs loose also follows the pose's `drag`, so that it trails when he moves.
 */
#include "art/figures/Skeleton.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Skull.h"

namespace art {
namespace {

// Holds references to the sculpture, outfit and pose, so it must not outlive them; skeletonBody
// keeps it for one call. The bones are computed once, with false where living soldiers pass
// outfit.female, so both sexes leave the same skeleton.
class Remains {
public:
    Remains(Sculpture& s, const Outfit& o, const Pose& pose) : s_(s), o_(o), pose_(pose), b_(pose, false) {}

    void trunk() {
        // A ring around the chest in the body's own axes: `high` along the spine, `front` ahead of
        // it. Because it uses up, right and ahead rather than world axes, the ribs lean and turn
        // with the pose.
        const auto ring = [&](float high, float wide, float deep, float front = 0) {
            return Ring{b_.chest + b_.up * high + b_.ahead * front, b_.right * -wide, b_.ahead * deep};
        };
        s_.limb({b_.hips, b_.hips + Vec{0, 0.12f, -0.01f}, b_.chest - b_.up * 0.08f, b_.neck + b_.up * 0.06f},
                {0.050f, 0.044f, 0.044f, 0.040f}, [hair = o_.hair](float, float v) {
                    // Nine vertebrae along the spine, with a dark gap in the middle of each ninth:
                    // v = 0.5 gives 4.5, a distance of 0 and thus a gap, while v = 0.56 gives
                    // 5.04, a distance of 0.46 and bright bone.
                    const float joint = std::abs(std::fmod(v * 9, 1.f) - 0.5f);
                    return Finish{hair * (joint < 0.16f ? 0.35f : 0.9f), 0.2f, 0, joint < 0.16f ? 0.f : 0.01f};
                });
        s_.tube(
            rounder(
                {ring(-0.17f, 0.10f, 0.06f), ring(-0.13f, 0.155f, 0.110f, 0.01f), ring(-0.03f, 0.172f, 0.128f, 0.01f),
                 ring(0.06f, 0.155f, 0.110f), ring(0.12f, 0.09f, 0.07f), ring(0.135f, 0.01f, 0.01f)},
                o_.close ? 5 : 2),
            [hair = o_.hair](float u, float v) {  // ribs before a dark hollow, and the breastbone
                // `bow` shifts the ribs by 0.10 one way in front and the other way behind, so they
                // slope instead of lying in level hoops. About three and a half fit between bottom
                // and top.
                const float bow = 0.10f * std::sin(2 * pi * u), rib = std::sin(2 * pi * 3.6f * (v + bow));
                // The limit of -0.35 makes ribs wider than the gaps, about 61 to 39. The
                // breastbone lies at u = 0.25, the front of the ring, and begins above v = 0.3, so
                // the lower ribs stay open.
                const bool isBone = rib > -0.35f || (std::abs(u - 0.25f) < 0.035f && v > 0.3f);
                // On the breastbone `rib` can fall to -1, which still gives 0.55 of the bone
                // colour against 0.30 in the hollow, so it remains visible between the ribs.
                return isBone ? Finish{hair * (0.80f + 0.25f * rib), 0.2f, 0, 0.022f} : Finish{hair * 0.30f, 0, 0, 0};
            },
            o_.close ? 60 : 26);
        s_.ball(b_.hips + Vec{0, 0.02f, 0}, {0.135f, 0.075f, 0.090f}, bone());
        // what is left of his armour hangs around the lower ribs
        const auto belt = [&](float high, float wide, float deep) {
            // Heights are shares of the way from hips to chest, so the belt follows when the trunk
            // bends.
            return Ring{mix(b_.hips, b_.chest, high), b_.right * -wide, b_.ahead * deep};
        };
        s_.tube(
            {belt(0.12f, 0.150f, 0.112f), belt(0.35f, 0.146f, 0.110f), belt(0.62f, 0.170f, 0.130f),
             belt(0.66f, 0.150f, 0.110f)},
            [armour = plates(3, 15), gold = trim()](float u, float v) {
                return v < 0.10f || v > 0.88f ? Finish{gold, 0.7f, 0, 0.01f} : armour(u, v);
            },
            o_.close ? 60 : 26);
    }
    /// Torn strips of cloth, and some plates between them.
    void rags() {
        const int count = o_.cut == Outfit::Cut::Robe ? 16 : 12;
        for (int i = 0; i < count; ++i) {
            // Strips are spread evenly around the hips and then pushed along by up to about a
            // third of their spacing. `chance` gets just the index and a fixed number, nothing of
            // the pose, so the arrangement does not depend on the movement.
            const float angle = 2 * pi * (float(i) + 0.3f * chance(i, 1)) / float(count), luck = chance(i, 2);
            // With armour, strips 1, 4, 7 and 10 are cloth and the other eight are plates.
            const bool isPlate = o_.cut == Outfit::Cut::Armour && i % 3 != 1;
            const Vec out{std::sin(angle), 0, std::cos(angle)},
                root = b_.hips + Vec{out.x * 0.135f, 0.07f, out.z * 0.100f};
            // Knees that come forward push the front strips ahead of them, or the thighs would
            // come through. With knees at z 0.3 and -0.1, the strip right in front gets 0.15 and
            // swings 0.12 further; those behind get nothing. The local `long_` is a length and
            // hides the method of that name.
            const float knee =
                            0.5f * (std::max(0.f, b_.knee[0].z) + std::max(0.f, b_.knee[1].z)) * std::max(0.f, out.z),
                        long_ = isPlate ? 0.25f + 0.08f * luck : (count > 12 ? 0.52f : 0.34f) + 0.22f * luck;
            const Vec swing = out * (0.08f + 0.06f * luck) + Vec{0, 0, 0.8f * knee};
            // The middle point has half the drop but 0.6 of the swing, which bends the strip
            // outwards instead of letting it hang straight. Cloth narrows to a tatter, plates
            // widen a little.
            s_.leaf(
                {root, root + swing * 0.6f - Vec{0, 0.5f * long_, 0}, root + swing - Vec{0, long_, 0}},
                isPlate ? std::vector{0.042f, 0.050f, 0.052f} : std::vector{0.050f, 0.054f, 0.012f}, out,
                isPlate ? plates(3, 2) : Surface([c = mixed(o_.cloth, o_.under, i % 4 ? 0.f : 0.7f)](float u, float v) {
                    return Finish{c * (1.05f - 0.45f * v + 0.12f * std::sin(u * 40)), 0.05f};
                }),
                0.010f);
        }
    }
    void limbs() {
        for (int side = 0; side < 2; ++side) {
            const float out = side ? 1.f : -1.f;
            long_(b_.shoulder[side], b_.elbow[side], 0.036f), long_(b_.elbow[side], b_.hand[side], 0.033f);
            long_(b_.hip[side], b_.knee[side], 0.045f), long_(b_.knee[side], b_.foot[side], 0.040f);
            s_.limb({b_.neck - b_.ahead * 0.02f, b_.shoulder[side] + b_.up * 0.02f}, {0.030f, 0.034f}, bone());
            hand(side);
            // The heel lies below and behind the ankle and the toes point outwards. Three bones
            // leave the heel together and fan out to 0.034 on either side.
            const Vec heel = b_.foot[side] + Vec{0, -0.03f, -0.04f}, toe = heel + Vec{0.05f * out, -0.01f, 0.19f};
            for (int i = -1; i <= 1; ++i)
                s_.limb({heel, mix(heel, toe, 0.5f) + Vec{0.024f * float(i), 0.025f, 0},
                         toe + Vec{0.034f * float(i), 0, 0}},
                        {0.034f, 0.026f, 0.014f}, bone());
            // plates over the shoulders; one side has lost half of them
            const Vec way = b_.right * -out, top = b_.shoulder[side] + b_.up * 0.055f - way * 0.04f;
            const float deep = side ? 0.26f : 0.17f;
            if (o_.cut == Outfit::Cut::Armour)
                s_.leaf(
                    {top, top + way * 0.10f - b_.up * 0.03f, top + way * 0.135f - b_.up * (0.6f * deep),
                     top + way * 0.13f - b_.up * deep},
                    {0.080f, 0.100f, 0.100f, 0.092f}, way + b_.up * 0.9f,
                    [armour = plates(4, 4), gold = trim()](float u, float v) {
                        return v > 0.9f ? Finish{gold, 0.7f} : armour(u, v);
                    },
                    0.016f);
        }
        // a scarf that was red once
        const Colour scarf = o_.colour("scarf", o_.cloth);
        const auto ring = [&](float high, float wide) {
            return Ring{b_.neck + b_.up * high, b_.right * -wide, b_.ahead * wide};
        };
        s_.tube({ring(-0.055f, 0.075f), ring(-0.05f, 0.125f), ring(0.00f, 0.105f), ring(0.02f, 0.06f)}, plain(scarf),
                16, pleats(5, 0.12f));
        // Both ends of the scarf hang from one knot behind the neck. `drag` draws them back and
        // takes away their drop: at 0.4 the tip of the first lies 0.96 behind the knot and level
        // with it. The second is longer and darker, or they would look like one.
        const Vec knot = b_.neck - b_.ahead * 0.09f - b_.right * 0.05f;
        for (const float end : {0.f, 1.f})
            s_.leaf(
                {knot, knot - b_.ahead * (0.12f + 1.2f * pose_.drag) - Vec{0.05f * end, 0.14f - 0.3f * pose_.drag, 0},
                 knot - b_.ahead * (0.16f + 2.0f * pose_.drag) -
                     Vec{0.10f * end, 0.36f + 0.08f * end - 0.9f * pose_.drag, 0}},
                {0.030f, 0.050f, 0.008f}, {0.3f, 0, -1}, plain(scarf * (0.9f - 0.2f * end)));
    }
    void skull() {
        const float size = 0.150f * (o_.close ? 1.f : 1.14f);
        // The head is tilted first and then turned about its own tilted axis; this keeps the three
        // directions at right angles. In the other order, looking aside would skew the skull.
        // Unless `close` is set it is 14 percent larger and sits a little higher.
        const Vec middle = b_.head + b_.up * (o_.close ? 0.f : 0.018f),
                  up = turned(b_.up, b_.right, pose_.nod + 0.6f * pose_.lean + 0.22f),
                  left = turned(b_.right, up, pose_.look) * -1, front = left.cross(up);
        // From here on places are given in the head's own measure: x to his left, y up, z to the
        // front, with `size` as the unit. What is added through these helpers follows nods and
        // turns by itself.
        const auto way = [&](float x, float y, float z) {
            return left * (x * size) + up * (y * size) + front * (z * size);
        };
        const auto ball = [&](Vec at, Vec half, const Surface& surface) {
            s_.ball(middle + way(at.x, at.y, at.z), way(half.x, 0, 0), way(0, half.y, 0), way(0, 0, half.z), surface);
        };
        const auto limb = [&](const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) {
            std::vector<Vec> places;
            for (const Vec& p : points) places.push_back(middle + way(p.x, p.y, p.z));
            // The radii came by value, so they can be scaled here. They need the same factor as
            // the points, or a larger head would get thinner horns and hair.
            for (float& r : radii) r *= size;
            s_.limb(places, radii, surface);
        };
        // The last argument grows as he leans forward, from 0.05 to 0.14 at a lean of 0.3; leaning
        // back adds nothing.
        addSkull(s_, {middle, left * size, up * size, front * size}, o_.hair, o_.colour("gem", {0.4f, 1, 0.8f}),
                 0.05f + 0.30f * std::max(0.f, pose_.lean));
        if (const std::string helm = o_.wears("helm");
            helm == "iron") {  // a cap of iron plates, and what covered his neck
            const Surface iron = plates(3, 12);
            ball({0, 0.36f, -0.12f}, {0.90f, 0.74f, 0.98f}, iron);
            limb({{0, 1.05f, -0.12f}, {0, 1.42f, -0.14f}}, {0.10f, 0.05f}, plain(trim(), 0.8f));
            for (int i = 0; i < 7; ++i) {
                // Seven plates from 0.55 to 1.45 pi. The fourth, at pi, hangs right behind the
                // head, and the face stays free.
                const float a = pi * (0.55f + 0.9f * float(i) / 6);
                const Vec out{std::sin(a), 0, std::cos(a)};
                limb({Vec{out.x * 0.84f, 0.05f, out.z * 0.9f - 0.1f}, Vec{out.x * 1.02f, -0.66f, out.z * 1.06f - 0.1f}},
                     {0.20f, 0.16f}, iron);
            }
            const Colour plume = o_.colour("plume", {0.6f, 0.1f, 0.08f});
            for (int i = 0; i < 6; ++i) {
                // Six strands from -0.40 to 0.40, spread half as wide again at their ends and
                // carried back by twice the `drag`.
                const float x = 0.16f * (float(i) - 2.5f);
                limb({{0, 1.34f, -0.14f}, {x, 1.74f, -0.35f}, {1.5f * x, 1.30f, -0.95f - 2 * pose_.drag}},
                     {0.07f, 0.11f, 0.01f}, plain(plume * (0.8f + 0.1f * float(i % 3))));
            }
        } else {  // the knot of hair that soldiers wore aside, and a band
            const Colour band = o_.colour("plume", o_.cloth), hair{0.15f, 0.12f, 0.11f};
            if (o_.cut != Outfit::Cut::Robe) {
                ball({0, 0.42f, -0.22f}, {0.83f, 0.62f, 0.88f}, plain(hair));
                ball({-0.34f, 1.12f, -0.18f}, {0.30f, 0.34f, 0.30f}, plain(hair * 1.3f));
                limb({{-0.26f, 0.86f, -0.16f}, {-0.30f, 0.98f, -0.17f}}, {0.25f, 0.25f}, plain(band));
                limb({{-0.80f, 0.34f, 0.20f},
                      {-0.45f, 0.46f, 0.68f},
                      {0, 0.50f, 0.84f},
                      {0.45f, 0.46f, 0.68f},
                      {0.80f, 0.34f, 0.20f}},
                     {0.08f, 0.10f, 0.10f, 0.10f, 0.08f}, plain(band));
                // Soldiers without a helm are finished here; the crown and the long hair below
                // belong to the robe alone.
                return;
            }
            for (int i = -3; i <= 3; ++i) {  // a sorcerer's crown of horn
                // Seven horns reach 1.26 radians, about 72 degrees, to either side. The middle one
                // is tallest at 1.50, the outermost end at 1.20. For negative odd numbers i % 2 is
                // -1, which is still true, so both halves alternate alike.
                const float a = 0.42f * float(i);
                limb({{0.74f * std::sin(a), 0.50f, 0.74f * std::cos(a) - 0.1f},
                      {0.92f * std::sin(a), 0.95f, 0.86f * std::cos(a) - 0.1f},
                      {0.86f * std::sin(a), 1.50f - 0.10f * std::abs(float(i)), 0.74f * std::cos(a) - 0.1f}},
                     {0.12f, 0.09f, 0.01f}, plain(i % 2 ? o_.hair * 0.55f : trim(), 0.5f));
            }
            for (int i = 0; i < 13; ++i) {  // thin hair grows on in the grave
                // Thirteen strands from 0.42 to 1.58 pi, around the sides and the back but not
                // before the face. Here, too, `long_` is a length.
                const float a = pi * (0.42f + 1.16f * float(i) / 12), long_ = 1.5f + 0.9f * chance(i, 4);
                limb({{0.72f * std::sin(a), 0.45f, 0.8f * std::cos(a) - 0.1f},
                      {1.02f * std::sin(a), -0.3f, 1.0f * std::cos(a) - 0.15f},
                      {1.08f * std::sin(a), -long_, 1.1f * std::cos(a) - 0.2f - 3 * pose_.drag}},
                     {0.10f, 0.15f, 0.01f}, plain(Colour{0.62f, 0.64f, 0.62f} * (0.75f + 0.3f * chance(i, 5))));
            }
        }
    }

private:
    Surface bone(float light = 1) const { return weathered(o_.hair * light); }
    Colour trim() const { return o_.colour("trim", o_.metal); }
    Surface plates(float rows, float columns) const {
        return lamellae(o_.colour("plate", o_.metal), mixed(o_.cloth, {0.6f, 0.2f, 0.14f}, 0.5f), rows, columns);
    }
    /// A long bone with its knuckles.
    void long_(Vec from, Vec to, float thick) {
        // The bone stops 3 percent short of either joint, which leaves a gap between neighbours.
        // An upper arm of 0.036 is 0.045 thick at the shoulder, 0.026 in the middle and 0.043 at
        // the elbow.
        s_.limb({mix(from, to, 0.03f), mix(from, to, 0.18f), mix(from, to, 0.5f), mix(from, to, 0.82f),
                 mix(from, to, 0.97f)},
                {1.25f * thick, 0.85f * thick, 0.72f * thick, 0.85f * thick, 1.2f * thick}, bone());
    }
    void hand(int side) {
        // The hand continues the direction of the forearm, from which its breadth and palm are
        // derived, so the fingers need no pose of their own. They first rise slightly and then
        // curl the other way.
        const Vec at = b_.hand[side], along = (at - b_.elbow[side]).unit(), wide = along.cross(b_.up).unit(),
                  palm = wide.cross(along);
        s_.ball(at, {0.042f, 0.040f, 0.042f}, bone());
        for (int i = -1; i <= 1; ++i) {
            const Vec root = at + wide * (0.026f * float(i)) + along * 0.02f;
            s_.limb({root, root + along * 0.05f + palm * 0.01f, root + along * 0.075f - palm * 0.04f},
                    {0.016f, 0.015f, 0.006f}, bone());
        }
    }

    Sculpture& s_;
    const Outfit& o_;
    const Pose& pose_;
    const Bones b_;
};

}  // namespace

bool isSkeleton(const Outfit& o) { return o.face == "skull"; }

Sculpture skeletonBody(const Outfit& o, const Pose& pose) {
    Sculpture s(o.close);
    Remains he(s, o, pose);
    he.trunk(), he.rags(), he.limbs(), he.skull();
    // Done last, so that bones, rags and skull tip over as one piece. A `fall` of 1 turns him by
    // 0.47 pi, about 85 degrees, around a line just above the ground, which leaves him not quite
    // flat.
    if (pose.fall != 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

}  // namespace art
