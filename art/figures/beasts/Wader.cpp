/*
 * Builds the figure of one wading bird for a single moment of its action. The amounts in `now`
 * first become a few numbers, such as how far the wings are open, and a tilt for the trunk. Neck
 * root, shoulders, hips and tail are placed through that tilt, while the feet are set apart from
 * it and so do not bob with the body. The head sits at the neck's end with a tilt of its own,
 * which carries bill and eyes. Thin parts gather in `slight`, which must join `s` before the fall
 * is applied, or they would stay standing.
 */
#include "art/figures/beasts/Body.h"

namespace art::beasts {

/// An ibis walks on long legs; it spreads its wings and stabs with its bill.
Sculpture wader(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const Colour hide = skin.hide, edge = skin.edge, ink{0.09f, 0.06f, 0.08f},
                 skinny = mixed(edge, {0.85f, 0.35f, 0.30f}, 0.5f);
    // `gait` stills the legs when the bird stands, while the breath goes on. The sum in `open` is
    // capped at 1 before the fall shrinks it: drawn 1 with hurt 1 makes 1.45, counts as 1, and
    // ends at 0.4 once fallen is 1. Running alone swings it between 0.25 and 0.65, two beats to a
    // cycle.
    const float gait = now.moves ? 1.f : 0.f, breath = 0.010f * std::sin(now.phase),
                open = std::min(1.f, 0.95f * now.drawn + 0.85f * now.hit +
                                         (now.runs ? 0.45f + 0.20f * std::sin(2 * now.phase) : 0) + 0.5f * now.hurt) *
                       (1 - 0.6f * now.fallen);
    const Tilt body{{0, 0.86f, 0},
                    {0, breath + 0.025f * gait * std::sin(2 * now.phase), -0.12f * now.drawn + 0.26f * now.hit},
                    0.05f - 0.28f * now.drawn + 0.34f * now.hit - 0.15f * now.hurt};
    const auto at = [&](float x, float y, float z) { return body.at({x, y, z}); };
    const Surface plumage = shortFeathers(hide, edge);
    std::vector<Ring> rings;
    // z, y, half width and half height of the rings from tail to breast; the first and last shrink
    // to 0.01 so that the tube closes almost to a point.
    for (const auto& [z, y, wide, high] : std::vector<std::array<float, 4>>{{-0.46f, 0.80f, 0.01f, 0.01f},
                                                                            {-0.42f, 0.80f, 0.05f, 0.04f},
                                                                            {-0.22f, 0.84f, 0.125f, 0.125f},
                                                                            {0.02f, 0.87f, 0.170f, 0.180f},
                                                                            {0.20f, 0.92f, 0.135f, 0.155f},
                                                                            {0.30f, 0.97f, 0.080f, 0.090f},
                                                                            {0.34f, 1.00f, 0.01f, 0.01f}})
        rings.push_back({at(0, y, z), {wide, 0, 0}, body.way({0, high, 0})});
    s.tube(rounder(rings, 5), plumage, 22);

    // a neck like an S, drawn back before the blow
    const Vec root = at(0, 0.96f, 0.24f),
              head = at(0, 1.44f, 0.42f) +
                     Vec{0, breath + 0.06f * now.drawn - 0.62f * now.hit - 0.30f * now.fallen,
                         0.04f * gait * std::sin(2 * now.phase) - 0.20f * now.drawn + 0.42f * now.hit};
    // The bend stands 0.12 forward at rest, 0.07 when drawn back and 0 at a full hit, so the neck
    // straightens into the stab.
    const Vec bend = mix(root, head, 0.45f) + Vec{0, -0.02f, 0.12f - 0.05f * now.drawn - 0.12f * now.hit};
    slight.limb({root, bend, mix(bend, head, 0.6f) + Vec{0, 0, -0.02f}, head}, {0.095f, 0.062f, 0.050f, 0.056f},
                plumage);
    const float nod = 0.10f + 0.55f * now.hit - 0.10f * now.drawn;
    const Tilt skull{{}, head, nod};
    const auto inHead = [&](float x, float y, float z) { return skull.at({x, y, z}); };
    s.ball(head, {0.074f, 0, 0}, skull.way({0, 0.076f, 0}), skull.way({0, 0, 0.105f}), plain(hide * 1.05f, 0.15f));
    slight.limb({inHead(0, -0.005f, 0.06f), inHead(0, 0.005f, 0.22f), inHead(0, -0.055f, 0.38f),
                 inHead(0, -0.17f, 0.50f), inHead(0, -0.25f, 0.54f)},
                {0.046f, 0.034f, 0.026f, 0.018f, 0.004f}, [=](float, float v) {
                    return Finish{mixed(skinny, ink, softly(0.15f, 0.60f, v)), 0.5f};
                });
    for (const float side : {-1.f, 1.f}) {
        // Three balls, one within the other, each reaching a little further out: 0.080, 0.084 and
        // 0.088 from the middle. With equal reach the inner ones would be hidden.
        s.ball(inHead(side * 0.050f, 0.010f, 0.062f), {0.030f, 0.034f, 0.045f}, plain(skinny, 0.3f));
        s.ball(inHead(side * 0.066f, 0.024f, 0.050f), {0.018f, 0.020f, 0.020f}, plain({1, 0.82f, 0.25f}, 0.6f, 0.8f));
        s.ball(inHead(side * 0.080f, 0.025f, 0.056f), {0.008f, 0.011f, 0.011f}, plain(ink, 0.8f));
    }

    // `inked` is the share of the length at which the dark tip begins; 2 lies beyond the end and
    // leaves the feather without one.
    const auto feather = [&](Vec from, Vec way, float length, float width, Vec face, Colour colour, float inked) {
        slight.leaf(
            {from, from + way * (0.5f * length), from + way * (0.86f * length), from + way * length},
            {0.55f * width, width, 0.80f * width, 0.004f}, face,
            [=](float u, float v) {
                const float across = std::abs(std::cos(2 * pi * u));
                const Colour c = mixed(colour, ink, softly(inked, inked + 0.12f, v)) * (0.86f + 0.16f * v);
                return Finish{across < 0.10f ? c * 1.2f : c, 0.15f};
            },
            0.008f);
    };
    for (const float side : {-1.f, 1.f}) {
        // the wings lie along the back until they open
        const auto out = [&](float x, float y, float z) { return Vec{side * x, y, z}; };
        // Folded places follow the trunk, open ones are measured from the joint before. The tip
        // builds on the wrist already blended, so the wrist must come first.
        const Vec shoulder = at(side * 0.115f, 0.98f, 0.16f),
                  wrist = mix(at(side * 0.175f, 0.94f, -0.02f), shoulder + out(0.40f, 0.34f, 0.06f), open),
                  tip = mix(at(side * 0.135f, 0.89f, -0.26f), wrist + out(0.36f, 0.26f, -0.10f), open);
        // Walks the arm from shoulder to tip: 0.25 is halfway to the wrist, 0.75 halfway from
        // there to the tip.
        const auto bone = [&](float t) { return t < 0.5f ? mix(shoulder, wrist, 2 * t) : mix(wrist, tip, 2 * t - 1); };
        const Vec face = mix(body.way(out(1, 0.55f, 0)), Vec{side * -0.35f, 0.65f, 0.75f}, open).unit();
        struct Row {
            int count;
            float length, width, lift;
            Colour colour;
        };
        // From the long flight feathers to the short coverts; a larger lift lays a shorter row
        // over the longer one. A row needs two feathers or more, since its count less one is a
        // divisor.
        for (const Row& row : {Row{13, 0.40f, 0.050f, 0, hide * 0.86f}, Row{11, 0.25f, 0.048f, 0.014f, hide},
                               Row{9, 0.14f, 0.044f, 0.026f, mixed(hide, edge, 0.40f)}})
            for (int i = 0; i < row.count; ++i) {
                const float t = float(i) / float(row.count - 1);
                // Open feathers fan out: at the shoulder they point down and back, at the tip
                // (1.00, 0.13, -0.37), which is almost straight outward.
                const Vec folded = body.way(out(-0.05f, -0.16f + 0.12f * t, -1)),
                          spread = out(0.05f + 0.95f * t * t, -0.62f + 0.75f * t, -0.62f + 0.25f * t);
                // Odd feathers lie 0.003 higher so that neighbours do not share a plane. In the
                // lowest row the ink starts at 0.95 of the length near the body and at 0.42
                // towards the wing tip.
                feather(bone(t) + face * (row.lift + 0.003f * float(i % 2)), mix(folded, spread, open).unit(),
                        row.length * (0.85f + 0.30f * t * open), row.width, face, row.colour,
                        row.lift > 0 ? 2 : std::lerp(0.95f, 0.42f, softly(0.45f, 0.9f, t)));
            }
        slight.limb({shoulder, wrist, tip}, {0.055f, 0.044f, 0.016f}, plain(mixed(hide, edge, 0.3f), 0.1f));

        // legs that bend backward
        const float phase = now.phase + (side > 0 ? pi : 0), lift = gait * std::max(0.f, std::cos(phase)),
                    stride = now.runs ? 0.27f : 0.19f;
        // The foot goes forward with the sine while the lift is the positive cosine, so it is
        // raised just while it swings ahead: at phase 0 it is highest, at pi it is down and
        // sliding back.
        const Vec hip = at(side * 0.075f, 0.76f, -0.06f),
                  foot{side * 0.085f, 0.020f + 0.20f * lift, 0.02f + stride * gait * std::sin(phase) + 0.10f * now.hit},
                  joint = mix(hip, foot, 0.52f) + Vec{0, 0.02f, -0.055f - 0.16f * lift};
        slight.limb({hip + Vec{0, 0.05f, 0}, mix(hip, joint, 0.55f)}, {0.070f, 0.030f}, plumage);
        // Starts at 0.4 of the way to the joint, inside the feathered thigh that ends at 0.55,
        // which hides the seam.
        slight.limb({mix(hip, joint, 0.4f), joint}, {0.024f, 0.022f}, plain(skinny, 0.3f));
        slight.limb({joint, foot}, {0.026f, 0.019f}, plain(skinny * 0.92f, 0.3f));
        for (int i = -1; i <= 2; ++i) {
            const Vec toe = i == 2 ? Vec{0, 0, -0.08f} : Vec{0.060f * float(i), 0, 0.13f};
            slight.limb({foot, foot + toe * (1 - 0.4f * lift) + Vec{0, -0.008f - 0.05f * lift, 0}}, {0.018f, 0.008f},
                        plain(skinny * 0.85f, 0.3f));
        }
    }
    for (int i = -2; i <= 2; ++i)
        feather(at(0.02f * float(i), 0.83f, -0.32f), body.way({0.16f * float(i) * (0.5f + open), -0.12f, -1}).unit(),
                0.26f, 0.042f, body.way({0, 1, 0}), hide * 0.9f, 2);
    s.add(slight);
    if (now.fallen > 0)
        s.turn({0, 0, 1}, 1.40f * now.fallen, {0.10f, 0, 0}), s.shift({-0.3f * now.fallen, 0.10f * now.fallen, 0});
    return s;
}

}  // namespace art::beasts
