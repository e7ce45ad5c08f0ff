/*
 * Poses soldiers according to their weapon and puts that weapon into their hands. armsOf reads
 * kind and wood from a word; `soldier` takes a pose from poseFor, builds the body from it and adds
 * gear at the hands of bones made from the same pose. Action and moment steer everything, with
 * moment running from 0 to 1 through an action. The pose and the bow both ask drawnAt, so hand,
 * string and arrow move together.
 */
#include "art/figures/Soldiers.h"

#include <algorithm>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/Job.h"
#include "art/figures/beasts/Body.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/HornedHead.h"

namespace art {
namespace {

/// How far the string is drawn, until it is let go.
float drawnAt(const std::string& action, float moment) {
    // The draw lasts from moment 0.05 to 0.43, with a soft start and end: 0.24 gives t = 0.5 and a
    // half-drawn string. It is held until 0.60 and then drops to 0 at once, as a released string
    // does.
    const float t = std::clamp((moment - 0.05f) / 0.38f, 0.f, 1.f);
    return (action == "attack" || action == "magic") && moment < 0.60f ? t * t * (3 - 2 * t) : 0;
}

/// He waits behind his shield, draws the shaft back and thrusts.
Pose thrusting(Pose pose, bool strikes, float moment) {
    pose.rightHand = {-0.30f, -0.22f, 0.14f}, pose.blade = {-0.06f, 1, 0.10f};
    pose.leftHand = {0.24f, -0.14f, 0.30f};
    if (!strikes) return pose;
    const auto softly = [&](float from, float to) { return art::softly(from, to, moment); };
    // `drawn` gives way to `hit` between 0.36 and 0.50, which is the thrust itself. Both are 0 at
    // the start and at the end, so the strike begins and ends in the waiting pose.
    const float drawn = softly(0, 0.30f) * (1 - softly(0.36f, 0.50f)),
                hit = softly(0.36f, 0.50f) * (1 - softly(0.74f, 1));
    Pose aims = pose;
    // The head turns back by 0.8 of the twist and so keeps facing the foe: a twist of -0.70 gives
    // a look of 0.56.
    aims.twist = -0.70f * drawn + 0.45f * hit, aims.lean = -0.06f * drawn + 0.30f * hit, aims.look = -0.8f * aims.twist;
    aims.hips = {0, 0.84f, -0.08f * drawn + 0.20f * hit};
    aims.rightHand = mix(Vec{-0.32f, -0.08f, -0.02f}, Vec{-0.12f, -0.04f, 0.52f}, hit);
    aims.blade = {0.02f, 0.03f, 1};
    aims.rightFoot = {-0.15f, 0, -0.34f}, aims.leftFoot = {0.13f, 0, 0.22f + 0.16f * hit};
    // The factor 1.4 makes the aiming pose complete once the sum passes about 0.71. During the
    // thrust the two shares add up to 1, so the waiting pose does not shine through halfway.
    return mix(pose, aims, std::min(1.f, 1.4f * (drawn + hit)));
}

/// Stiff as a board, his arms stretched ahead, he hops; then he tears with both hands.
Pose hopping(Pose pose, const std::string& action, float moment) {
    const bool hops = action == "walk" || action == "run", strikes = action == "attack" || action == "magic";
    const auto softly = [&](float from, float to) { return art::softly(from, to, moment); };
    // Without its sign the sine gives two hops in a cycle, highest at 0.25 and 0.75 and on the
    // ground at 0, 0.5 and 1.
    const float high = hops ? std::abs(std::sin(2 * 3.1416f * moment)) : 0,
                drawn = strikes ? softly(0, 0.32f) * (1 - softly(0.38f, 0.52f)) : 0,
                hit = strikes ? softly(0.38f, 0.52f) * (1 - softly(0.74f, 1)) : 0;
    // At the top of a hop the hips rise by 0.20 and the feet by 0.18, so the legs hardly bend and
    // he stays stiff.
    pose.hips = {0, 0.90f + 0.20f * high - 0.10f * hit, 0.16f * hit - 0.06f * drawn};
    pose.lean = 0.04f - 0.14f * drawn + 0.42f * hit, pose.twist = 0, pose.nod = 0;
    // The hands rise to 0.36 when he draws back and come down to -0.28 when he tears.
    const float reach = 0.50f - 0.16f * drawn, lift = 0.02f + 0.34f * drawn - 0.30f * hit;
    pose.rightHand = {-0.15f, lift, reach}, pose.leftHand = {0.15f, lift + 0.04f, reach};
    pose.rightFoot = {-0.08f, 0.18f * high, -0.04f - 0.10f * hit},
    pose.leftFoot = {0.08f, 0.18f * high, 0.02f + 0.16f * hit};
    pose.drag = hops ? 0.03f : 0;
    return pose;
}

// The order of the tests matters. A wand leaves all to poseOf. Others start their attack from
// "stand", since the arms are placed here, and dead, toppling or hurt soldiers leave before a
// weapon could set their limbs again.
Pose poseFor(const Arms& arms, const std::string& action, float moment) {
    if (arms.kind == Arms::Kind::Wand) return poseOf(action, moment, School::Staff);
    Pose pose = poseOf(action == "attack" || action == "magic" ? "stand" : action, moment);
    if (action == "dead" || action == "topple" || action == "hurt") return pose;
    const bool shoots = action == "attack" || action == "magic", runs = action == "walk" || action == "run";
    if (arms.kind == Arms::Kind::Claws) return hopping(pose, action, moment);
    if (arms.isShaft()) return thrusting(pose, shoots, moment);
    if (arms.kind == Arms::Kind::Crossbow) {
        pose.rightHand = {-0.10f, -0.24f, 0.24f}, pose.leftHand = {0.10f, -0.20f, 0.46f};
        if (!shoots) return pose;
        // The recoil starts at full strength after 0.55 and ebbs away until 0.90. At 0.725 it is
        // one half: the hips are at z -0.02 and the lean is 0.01.
        const float kick = moment > 0.55f ? std::max(0.f, 1 - (moment - 0.55f) / 0.35f) : 0;
        pose.twist = -0.35f, pose.look = 0.30f, pose.hips = {0, 0.80f, 0.02f - 0.08f * kick},
        pose.lean = 0.12f - 0.22f * kick;
        pose.rightHand = {-0.06f, -0.02f, 0.16f}, pose.leftHand = {0.16f, 0.02f, 0.44f};
        pose.rightFoot = {-0.16f, 0, -0.30f}, pose.leftFoot = {0.14f, 0, 0.26f};
        return pose;
    }
    if (!shoots) {
        pose.leftHand = runs ? Vec{0.32f, -0.30f, 0.16f} : Vec{0.36f, -0.26f, 0.20f};
        return pose;
    }
    // his side turned to the foe, whom he looks at over the arm that holds the bow
    const float drawn = drawnAt(action, moment), raised = std::min(1.f, 8 * std::min(moment + 0.05f, 1.05f - moment));
    Pose aims = pose;
    aims.twist = -1.15f, aims.look = 1.0f, aims.hips = {0, 0.82f, 0}, aims.lean = -0.04f;
    aims.leftHand = {0.70f, 0.06f, 0.12f};
    // The hand goes from the bow back to his own side as the string is drawn; addBow puts the nock
    // into this hand.
    aims.rightHand = mix(Vec{0.42f, 0.02f, 0.24f}, Vec{-0.12f, 0.10f, 0.16f}, drawn);
    // drawnAt is 0 again from here on, and the mix above would put the hand back at the bow.
    if (moment >= 0.60f) aims.rightHand = {-0.36f, 0.12f, 0.06f};  // it flies back when the string is gone
    aims.rightFoot = {-0.14f, 0, -0.30f}, aims.leftFoot = {0.10f, 0, 0.30f};
    return mix(pose, aims, raised);
}

// Serves all shafts, which run from 0.78 behind the right hand to 1.02 ahead of it. Trident and
// fork return after their points, so the shield at the end belongs to the spear alone. `way` may
// have any length but zero.
void addSpear(Sculpture& s, const Arms& arms, const Outfit& outfit, const Bones& b, Vec way) {
    way = way.unit();
    // The small y in the second vector keeps `side` level when the shaft points straight ahead:
    // for {0.02, 0.03, 1} the product is about (-0.17, -0.02, 0). With {0, 0, 1} it would be
    // (0.03, -0.02, 0) and slant.
    const Vec hand = b.hand[0], tip = hand + way * 1.02f, side = way.cross({0, 0.2f, 1}).unit();
    const Surface steel = [](float u, float) {
        return Finish{Colour{0.80f, 0.83f, 0.88f} * (std::abs(std::cos(2 * 3.1416f * u)) > 0.5f ? 1.1f : 0.8f), 0.85f};
    };
    s.limb({hand - way * 0.78f, tip}, {0.019f, 0.018f}, [&arms](float u, float v) {
        return Finish{arms.wood * (0.85f + 0.3f * mottle(u * 8, v * 70, 3)), 0.3f};
    });
    if (arms.kind == Arms::Kind::Trident) {  // barbed, and gilt where its points part
        const Surface gilt = plain(outfit.colour("trim", outfit.metal), 0.85f);
        for (const float x : {-1.f, 0.f, 1.f}) {
            const float length = x == 0 ? 0.46f : 0.36f;
            // A place `far` along the shaft and `out` to the side. For the middle point x is 0, so
            // the same curve becomes straight, and its greater length puts it ahead of the others.
            const auto at = [&](float far, float out) { return tip + way * far + side * (x * out); };
            s.limb({at(-0.02f, 0), at(0.02f, 0.09f), at(0.12f, 0.135f), at(length - 0.10f, 0.12f)},
                   {0.024f, 0.026f, 0.022f, 0.018f}, gilt);
            s.leaf({at(length - 0.14f, 0.12f), at(length - 0.06f, 0.12f), at(length + 0.12f, 0.12f)},
                   {0.020f, 0.052f, 0.002f}, side.cross(way), steel, 0.018f);
        }
        s.ball(tip - way * 0.03f, Vec{1, 1, 1} * 0.044f, gilt);
        s.ball(tip - way * 0.10f, Vec{0.055f, 0.075f, 0.055f}, plain({0.75f, 0.12f, 0.08f}));
        return;
    }
    if (arms.kind == Arms::Kind::Fork) {
        for (const float x : {-1.f, 0.f, 1.f})
            s.limb({tip, tip + side * (0.085f * x) + way * 0.05f, tip + side * (0.095f * x) + way * 0.30f},
                   {0.016f, 0.015f, 0.003f}, steel);
        return;
    }
    s.leaf({tip - way * 0.02f, tip + way * 0.07f, tip + way * 0.30f}, {0.022f, 0.050f, 0.003f}, side, steel, 0.016f);
    s.ball(tip - way * 0.06f, Vec{0.045f, 0.060f, 0.045f},
           plain({0.75f, 0.12f, 0.08f}));  // horse hair keeps the shaft dry
    // on the other arm a shield of lacquer, its sides drawn in twice
    const Vec face = (b.ahead + b.right * -0.35f).unit(), across = Vec{0, 1, 0}.cross(face).unit(),
              up = face.cross(across), boss = b.hand[1] + face * 0.09f;
    const Colour field = outfit.cloth, rim = outfit.colour("trim", outfit.metal);
    // Bends the shield back towards top and bottom with the square of the height: by 0.065 at 0.36
    // and by 0.054 at -0.33.
    const auto at = [&](float high) { return boss + up * high - face * (0.5f * high * high); };
    s.leaf(
        {at(-0.33f), at(-0.22f), at(-0.10f), at(0.04f), at(0.16f), at(0.27f), at(0.36f)},
        {0.205f, 0.215f, 0.175f, 0.200f, 0.150f, 0.140f, 0.045f}, face,
        [=](float u, float v) {
            // `edge` is near 1 at both sides and near 0 along the middle, so the rim's colour also
            // forms a ridge down the centre.
            const float edge = std::abs(std::cos(2 * pi * u));
            if (edge > 0.86f || edge < 0.07f || v < 0.04f) return Finish{rim, 0.75f, 0, 0.012f};
            return Finish{clouds(edge, v, 1, 4) > 0.5f ? mixed(field, rim, 0.6f) : field * 0.8f, 0.45f};
        },
        0.030f);
}

/// Horns on a stick hold a light.
void addWand(Sculpture& s, const Arms& arms, const Outfit& outfit, const Bones& b, Vec way) {
    way = way.unit();
    const Vec hand = b.hand[0], tip = hand + way * 0.74f, side = way.cross({0, 0.2f, 1}).unit();
    const Colour light = outfit.colour("gem", {0.5f, 1, 0.8f});
    // The two inner points lean to opposite sides by 0.02, which gives the stick its crook.
    s.limb({hand - way * 0.62f, hand - way * 0.2f + side * 0.02f, hand + way * 0.3f - side * 0.02f, tip},
           {0.018f, 0.023f, 0.022f, 0.030f}, [wood = arms.wood](float u, float v) {
               return Finish{wood * (0.8f + 0.4f * mottle(u * 8, v * 40, 3)), 0.3f};
           });
    for (int i = 0; i < 4; ++i) {  // claws hold the light
        // The half step puts the four claws between the axes. They bulge to 0.085 around a light
        // of radius 0.058 and close in to 0.06 beyond it, so it looks held.
        const float a = 2 * pi * (float(i) + 0.5f) / 4;
        const Vec out = side * std::cos(a) + side.cross(way) * std::sin(a);
        s.limb({tip - way * 0.02f, tip + out * 0.085f + way * 0.07f, tip + out * 0.06f + way * 0.19f},
               {0.022f, 0.020f, 0.003f}, plain(outfit.hair, 0.3f));
    }
    s.ball(tip + way * 0.085f, Vec{1, 1, 1} * 0.058f, plain(light, 0.4f, 1.8f));
}

/// Nails as long as fingers, and a charm that ought to have kept him still.
void addClaws(Sculpture& s, const Arms& arms, const Bones& b, const Pose& pose) {
    for (int side = 0; side < 2; ++side) {
        // All directions come from the forearm, so nails and hands follow the arm however it is
        // stretched.
        const Vec along = (b.hand[side] - b.elbow[side]).unit(), wide = along.cross({0, 1, 0}).unit(),
                  down = along.cross(wide);
        s.ball(b.hand[side] + along * 0.01f, wide * 0.050f, along * 0.062f, down * 0.042f,
               plain({0.50f, 0.62f, 0.62f}, 0.2f));
        for (int i = 0; i < 4; ++i) {
            const Vec root = b.hand[side] + along * 0.04f + wide * (0.022f * (float(i) - 1.5f));
            // `down` may point either way, depending on how the arm lies. Choosing the sign by its
            // y makes the nails curve towards the ground on both hands.
            s.limb({root, root + along * 0.08f, root + along * 0.15f + down * (down.y > 0 ? -0.05f : 0.05f)},
                   {0.014f, 0.012f, 0.002f}, plain(arms.wood, 0.5f));
        }
    }
    // Tilted by nod and 0.6 of the lean, so the charm moves with the brow. It hangs further
    // forward the lower it gets, or it would sink into the face.
    const Vec up = turned(b.up, b.right, pose.nod + 0.6f * pose.lean), front = b.right.cross(up) * -1,
              brow = b.head + up * 0.10f + front * 0.155f;
    s.leaf(
        {brow, brow - up * 0.08f + front * 0.025f, brow - up * 0.19f + front * 0.045f}, {0.040f, 0.042f, 0.040f}, front,
        [](float u, float v) {
            const float x = std::abs(std::cos(2 * pi * u));
            // Five short strokes and one line down the middle make the writing, which leaves the
            // borders and the last tenth empty.
            const bool written = x < 0.55f && (std::abs(std::fmod(v * 5, 1.f) - 0.5f) < 0.20f || x < 0.15f) && v < 0.9f;
            return written ? Finish{{0.78f, 0.10f, 0.06f}, 0.1f} : Finish{{1.f, 0.82f, 0.26f}, 0.1f, 0.15f};
        },
        0.004f);
}

// Draws bow or crossbow, its string, the arrow and the quiver. A crossbow points along the line
// between the hands. A bow points straight ahead once it is raised, just after moment 0.08, and is
// carried slanted otherwise.
void addBow(Sculpture& s, const Arms& arms, const Bones& b, const std::string& action, float moment) {
    const bool crossed = arms.kind == Arms::Kind::Crossbow;
    const float drawn = drawnAt(action, moment);
    const bool aims = (action == "attack" || action == "magic") && (crossed || moment > 0.08f);
    const Vec left = b.hand[1], right = b.hand[0],
              toward = crossed ? (left - right).unit()
                       : aims  ? Vec{0, 0, 1}
                               : Vec{0.35f, 0.35f, 1}.unit();
    const Vec aside = Vec{0, 1, 0}.cross(toward).unit(),
              up = crossed ? aside : (toward.cross(aside) + aside * (aims ? 0.12f : 0.30f)).unit();
    const Vec grip = crossed ? left + toward * 0.16f + Vec{0, 0.05f, 0} : left;
    // `long_` is half the length. Drawing bends the ends further back, from 0.17 to 0.30.
    const float long_ = crossed ? 0.38f : 0.64f, bent = 0.17f + 0.13f * drawn;
    // t runs from -1 to 1 between the ends, slightly beyond for the tips, and `back` leads towards
    // the archer.
    const auto at = [&](float t, float back) { return grip + up * (t * long_) - toward * back; };
    const Surface wood = [=](float u, float v) {
        const bool bound = std::abs(v - 0.5f) < 0.07f || std::abs(v - 0.25f) < 0.015f || std::abs(v - 0.75f) < 0.015f;
        return Finish{bound ? Colour{0.72f, 0.54f, 0.24f} : arms.wood * (0.85f + 0.3f * mottle(u * 9, v * 50, 2)),
                      bound ? 0.6f : 0.35f};
    };
    s.limb({at(-1.04f, bent - 0.06f), at(-0.93f, bent), at(-0.5f, 0.02f), at(0, 0.03f), at(0.5f, 0.02f),
            at(0.93f, bent), at(1.04f, bent - 0.06f)},
           {0.010f, 0.016f, 0.025f, 0.027f, 0.025f, 0.016f, 0.010f}, wood);
    // A drawn bow has its nock in the right hand. A crossbow's string is pulled back on its own by
    // up to 0.16, since the hand stays at the stock. With `drawn` at 0 the nock is midway between
    // the ends and the string is straight.
    const Vec nock = drawn > 0 && !crossed
                         ? right
                         : mix(at(-0.95f, bent), at(0.95f, bent), 0.5f) - toward * (crossed ? 0.16f * drawn : 0);
    for (const float end : {-0.95f, 0.95f})
        s.limb({at(end, bent), nock}, {0.0055f, 0.0055f}, plain({0.94f, 0.90f, 0.80f}));
    const auto arrow = [&](Vec tail, Vec tip) {
        const Vec way = (tip - tail).unit();
        s.limb({tail, tip}, {0.009f, 0.009f}, plain({0.80f, 0.66f, 0.42f}));
        s.limb({tip, tip + way * 0.09f}, {0.026f, 0.003f}, plain({0.80f, 0.84f, 0.90f}, 0.8f));
        for (const Vec& face : {Vec{1, 0, 0.1f}, Vec{0, 1, 0.1f}})
            s.leaf({tail, tail + way * 0.05f, tail + way * 0.13f}, {0.020f, 0.030f, 0.008f}, face,
                   plain({0.90f, 0.30f, 0.22f}), 0.003f);
    };
    if (crossed) s.limb({right - toward * 0.20f, right + Vec{0, 0.03f, 0}, grip}, {0.046f, 0.034f, 0.026f}, wood);
    // Once the string is let go `drawn` is 0, so the arrow vanishes from the bow in that moment.
    if (drawn > 0) arrow(nock, nock + toward * (crossed ? 0.36f : 0.80f));
    const Vec mouth = b.at(-0.17f, 0.20f, -0.19f), foot = b.at(0.10f, -0.24f, -0.19f);
    s.limb({foot, mouth}, {0.058f, 0.072f}, [=](float, float v) {
        return Finish{v > 0.80f || v < 0.16f ? Colour{0.70f, 0.52f, 0.24f} : Colour{0.34f, 0.18f, 0.10f}, 0.35f};
    });
    for (int i = 0; i < 5; ++i) {
        // The arrows stand 0.15 to 0.19 out of the quiver and up to 0.06 to either side, within
        // its mouth of 0.072. The tail is passed first, so the points are down.
        const Vec tip =
            mouth + (mouth - foot).unit() * (0.15f + 0.02f * float(i % 3)) + b.right * (0.030f * float(i - 2));
        arrow(tip, foot);
    }
}

}  // namespace

std::optional<Arms> armsOf(const std::string& word) {
    static const std::map<std::string, Arms::Kind> kinds = {
        {"bow", Arms::Kind::Bow},        {"crossbow", Arms::Kind::Crossbow}, {"spear", Arms::Kind::Spear},
        {"fork", Arms::Kind::Fork},      {"wand", Arms::Kind::Wand},         {"claws", Arms::Kind::Claws},
        {"trident", Arms::Kind::Trident}};
    const auto [name, wood] = nameAndColour(word);
    const auto kind = kinds.find(name);
    // A word without a colour equals its own name and gets the brown given here. An unknown name
    // yields nothing, whatever its colour.
    const Colour own = Colour::of(word == name ? 0x6c4424 : wood);
    return kind == kinds.end() ? std::nullopt : std::optional<Arms>({kind->second, own});
}

Sculpture soldier(const Outfit& outfit, const Arms& arms, const std::string& action, float moment, bool rides) {
    Pose pose = poseFor(arms, action, moment);
    if (rides) {  // only his upper body fights
        // The weapon's pose is kept while the saddle's takes its place; then twist, look, blade
        // and hands return. Hips, lean and feet stay the saddle's, or he would step out of the
        // stirrups when he thrusts.
        const Pose fights = pose;
        pose = stirruped(ridingPose(action == "walk" || action == "run" ? action : "stand", moment));
        pose.twist = fights.twist, pose.look = fights.look, pose.blade = fights.blade;
        pose.rightHand = fights.rightHand, pose.leftHand = fights.leftHand;
    }
    Sculpture he = heroBody(outfit, pose), gear(outfit.close);
    // Made from the final pose, after riding has changed it, or the gear would miss the hands.
    // Broad soldiers have their hands moved as well, for the same reason.
    Bones bones(pose, outfit.female);
    if (isBroad(outfit))
        for (Vec& hand : bones.hand) hand = broadened(hand, bones);
    if (pose.fall != 0) return he;  // it has dropped from his hand
    if (arms.isShaft()) addSpear(gear, arms, outfit, bones, pose.blade);
    else if (arms.kind == Arms::Kind::Wand) addWand(gear, arms, outfit, bones, pose.blade);
    else if (arms.kind == Arms::Kind::Claws) addClaws(gear, arms, bones, pose);
    else addBow(gear, arms, bones, action, moment);
    // Gear is built apart and joined at the end, so a falling soldier can be returned without it.
    he.add(gear);
    return he;
}

}  // namespace art
