/*
 * Puts skin, beard, brows and burnt marks on a head that a Bust has already laid out. Each
 * function at the end wraps the given Bust in a short-lived Visage and calls one method, and none
 * of these methods reads what another has made. Three levels of detail run through the code: plain
 * bodies from afar, single hairs close by, and in a portrait a finer skin with stubble and grey
 * hairs. Skin and hair roots both take their place from the head's radius, which keeps the hairs
 * on the skin.
 */
#include "art/figures/model/Visage.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/Face.h"

namespace art {
namespace {

// Holds nothing beyond the copied Bust, so one can be made for a single call and dropped.
class Visage : public Bust {
public:
    explicit Visage(const Bust& on) : Bust(on) {}

    void skin() const {
        const float level = o.close ? 0.f : 2.4f;
        // portrait is asked before close, so a portrait gets the finest grid whether or not close
        // is set.
        s.shell(
            o.portrait ? 230
            : o.close  ? 140
                       : 22,
            o.portrait ? 220
            : o.close  ? 150
                       : 26,
            [&](float u, float v) {
                // Leaves out the lowest twentieth of v. The colour function below squeezes v in
                // the same way; if only one of the two changed, eyes, lips and beard would slide
                // off their places on the shape.
                const float low = std::lerp(0.05f, 1.f, v);
                return at(Head::way(u, low).direction() * head.radius(u, low));
            },
            [&skin = head, level, close = o.close, portrait = o.portrait, beard = o.beard, hair = o.hair,
             line = hairline(o), cut = o.wears("beard"), shorn = o.wears("hair") == "shorn"](float u, float v) {
                const float low = std::lerp(0.05f, 1.f, v);
                Colour c = skin.skin(u, low, level);
                if (beard) {  // short hair on jaw and cheeks
                    const Head::Way at = Head::way(u, low);
                    // mouth is 1 in the middle of the face and fades to the sides. It lowers the
                    // height at which the shade begins, in the middle from -0.50 to -0.72, so the
                    // skin around the mouth stays clear.
                    const float mouth = std::exp(-at.around * at.around / 0.2f);
                    const float jaw =
                        softly(-0.50f, -0.92f, at.high + 0.22f * mouth) * softly(1.5f, 1.1f, std::abs(at.around));
                    const float grown = bearded(cut, std::abs(at.around));
                    c = mixed(c, hair, 0.6f * jaw * grown);
                    if (portrait) c = mixed(c, mixed(hair, c * 0.6f, 0.45f), 0.62f * grown * stubble(at, u));
                }
                if (close && !shorn) {  // the scalp darkens toward the hair
                    const Head::Way at = Head::way(u, low);
                    // Begins 0.10 below the hairline and is full 0.06 above it, so that no hard
                    // edge shows where the hair starts.
                    c = mixed(c, hair * 0.8f, 0.55f * softly(-0.10f, 0.06f, at.high - line.at(at.around)));
                }
                if (!close)  // from afar eyes and lips have to be seen, too
                    c = c + (c + Colour{-0.80f, -0.62f, -0.52f}) * 0.5f;
                // By now a far head has had its contrast raised: each channel moves away from a
                // middle tone by half its distance. Red at 0.80 stays, while 0.40 becomes 0.20.
                return Finish{c, 0.18f, close ? 0.f : 0.02f, -1, true};
            });
        if (o.close && !o.female && !(o.portrait && isCovered()))  // her hair lies over them
            for (const float side : {-1.f, 1.f}) {
                const Surface ear = [colour = mixed(features().skin, {0.80f, 0.36f, 0.30f}, 0.22f)](float, float) {
                    return Finish{colour, 0.15f, 0, -1, true};
                };
                // The ball fills the ear, and the limb is its rim, from the front over the top and
                // down behind to the lobe.
                ball({side * 0.83f, 0.00f, -0.04f}, {0.05f, 0.19f, 0.10f}, ear);
                limb({{side * 0.82f, -0.04f, 0.06f},
                      {side * 0.86f, 0.15f, 0.04f},
                      {side * 0.91f, 0.20f, -0.10f},
                      {side * 0.90f, 0.02f, -0.18f},
                      {side * 0.83f, -0.20f, -0.04f}},
                     {0.026f, 0.034f, 0.036f, 0.031f, 0.038f}, ear);
            }
        s.limb({b.neck - b.up * 0.06f, b.neck + up * 0.03f, at(0, -0.7f, -0.15f)},
               o.female ? std::vector{0.052f, 0.046f, 0.046f} : std::vector{0.064f, 0.057f, 0.056f},
               [skin = features().skin](float, float) {
                   return Finish{skin * 0.93f, 0.1f, 0, -1, true};
               });
    }
    /// How much of a beard grows at an angle from the middle of the face.
    static float bearded(const std::string& cut, float aside) {
        // With "lip" nothing grows but the moustache, which does not ask here. With "chin" the
        // beard is whole up to 0.22 and gone past 0.42; any other name counts as a beard all
        // round.
        return cut == "lip" ? 0.f : cut == "chin" ? softly(0.42f, 0.22f, aside) : 1.f;
    }
    /// How dark stubble makes the skin around a beard: up the cheeks, on the lip, below the mouth.
    static float stubble(const Head::Way& at, float u) {
        // over is the height above the line where the beard gets dense. The cheeks' part is full
        // just below that line and gone 0.26 above it. The largest of the three parts counts, so
        // they do not add up to a dark patch where they overlap.
        const float aside = std::abs(at.around), over = at.high - beardline().at(aside);
        const float cheek = softly(0.26f, -0.04f, over) * softly(1.45f, 1.15f, aside) * softly(0.10f, 0.40f, aside),
                    lip = 0.6f * softly(0.36f, 0.14f, aside) * softly(-0.43f, -0.50f, at.high) *
                          softly(-0.63f, -0.58f, at.high),
                    chin = 0.8f * softly(0.55f, 0.25f, aside) * softly(-0.70f, -0.86f, at.high);
        // Lies between -1 and 1, so the shade is multiplied by 0.55 to 1.15.
        const float grain =
            std::sin(u * 1400 + 5 * std::sin(at.high * 90)) * std::sin(at.high * 260 + 3 * std::sin(u * 310));
        return std::max({cheek, lip, chin}) * (0.85f + 0.3f * grain);
    }
    Vec onSkin(float u, float high) const {
        // Turns a height back into v: -1.25 gives 0 and half of pi gives 1. A height of -0.83,
        // where the beard begins in the middle, gives about 0.15.
        const float v = (high + 1.25f) / (pi / 2 + 1.25f);
        return Head::way(u, v).direction() * head.radius(u, v);
    }
    /// Where a beard begins to be dense.
    static const Brim& beardline() {
        static const Brim line{{{0, -0.83f}, {0.16f, -0.84f}, {0.36f, -0.74f}, {0.70f, -0.62f}, {1.25f, -0.26f}}};
        return line;
    }
    /// The years turn some hairs of a beard grey.
    Colour greying(int hair) const {
        // The test depends on the hair's number and the age, so a hair keeps its colour however
        // often the head is made. Age 1 puts the limit at 0.16.
        const bool grey = o.portrait && chance(hair, 44.7f) < 0.16f * features().age;
        return grey ? mixed(o.hair, {0.62f, 0.60f, 0.58f}, 0.45f) : o.hair;
    }
    /// Thin single hairs around a beard, fewer the farther they are from it, so that nobody sees where it begins.
    void sparse(Sculpture& hairs) const {
        for (int k = 0; k < 900; ++k) {
            const float side = k % 2 ? 1.f : -1.f, from = chance(k, 12.98f), rare = chance(k, 78.23f),
                        own = chance(k, 93.99f), tone = 0.3f + 0.5f * chance(k, 39.35f);
            const bool lip = k % 6 == 0;
            const float off = lip ? 0.004f + 0.105f * from : 0.27f * std::pow(from, 0.8f),
                        aside = Head::way(0.5f + off, 0).around;
            // The numbers are drawn from k alone, so leaving out a hair does not change the
            // others. Loose hairs grow only where the cut is at its full density; those on the lip
            // are spared this test.
            if (!lip && bearded(o.wears("beard"), aside) < 1) continue;
            // Squaring rare crowds the hairs near the line: 0.5 puts one at a quarter of the
            // reach, 1 at the whole of it. The reach is 0.27 at the sides and 0.4 of that in the
            // middle.
            const float high =
                lip ? -0.47f - 0.04f * rare - 0.6f * off
                    : beardline().at(aside) - 0.05f + 0.27f * rare * rare * std::max(0.4f, softly(0, 0.5f, aside));
            const float length = (lip ? 0.03f : 0.06f) + 0.03f * own,
                        drift = (lip ? 0.016f : -0.006f) + 0.016f * (chance(k, 51.7f) - 0.5f);
            const auto on = [&](float t) {
                // The hair starts just inside the skin and ends 0.02 above it, so it neither
                // floats at its root nor sinks in at its tip.
                return onSkin(0.5f + side * (off + drift * t), high - length * t) * (0.998f + 0.022f * t);
            };
            strand(hairs, {on(0), on(0.5f), on(1)}, 0.0034f, greying(k), tone, o.hair);
        }
    }
    /// Each hair grows out of the skin, short on the cheeks and longest at the chin.
    void beard() const {
        const std::string cut = o.wears("beard");
        const float length = cut == "short" || cut == "chin" ? 0.34f
                             : cut == "full"                 ? 0.56f
                             : cut == "long"                 ? 1.25f
                                                             : 0.90f;
        const bool broad = cut == "full" || cut == "short";
        // From afar one tapering body stands for all hairs, and nothing below is run.
        if (!o.close) {
            const float wide = cut == "full" ? 1.08f : cut == "short" ? 0.92f : 0.8f;
            return limb({{0, -0.84f, 0.84f},
                         {0, -1.00f, 0.97f},
                         {0, -1.02f - 0.45f * length, 0.99f},
                         {0, -1.02f - 0.80f * length, 0.93f},
                         {0, -1.02f - 1.05f * length, 0.96f}},
                        {0.27f * wide, 0.29f * wide, 0.24f * wide, 0.16f * wide, 0.07f * wide}, strands(9));
        }
        const Colour skin = features().skin;  // shows between the uppermost hairs of the cheeks
        Sculpture hairs(false);
        for (int k = 0; k < 1100; ++k) {
            // The power crowds the hairs toward the chin: an aside of 0.5 becomes 0.29, or 0.35
            // with a broad beard, which therefore has more on the cheeks.
            const float aside = 2 * chance(k, 12.98f) - 1, cheek = std::pow(std::abs(aside), broad ? 1.5f : 1.8f),
                        u = 0.5f + std::copysign(0.29f * cheek, aside), grown = chance(k, 78.23f),
                        tone = 0.3f + 0.5f * chance(k, 39.35f), own = 0.50f + 0.50f * chance(k, 93.99f);
            // Leaves out more hairs the thinner the beard is there, so the "chin" cut fades at its
            // sides. With "lip" the left side is 0 and no hair passes.
            if (bearded(cut, std::abs(Head::way(u, 0).around)) <= chance(k, 15.3f)) continue;
            const float line = beardline().at(Head::way(u, 0).around) +
                               0.12f * (chance(k, 63.1f) - 0.4f) * (o.portrait ? std::max(cheek, 0.6f) : cheek);
            // Roots spread from the line to 0.45 below it but stop at -1.18, short of the lowest
            // height that onSkin knows.
            const Vec root = onSkin(u, std::lerp(line, std::max(-1.18f, line - 0.45f), grown));
            // 1 around the chin and 0 far out on the cheeks. It blends the end of a hair from low,
            // close to its root, to tip, which hangs 1.00 + length * own below the middle of the
            // head.
            const float hangs = softly(broad ? 0.80f : 0.62f, 0.12f, cheek);
            const Vec low = root + Vec{-0.05f * root.x, -0.10f - 0.12f * own, 0.02f},
                      tip{root.x * (broad ? 0.66f : 0.42f) + 0.16f * (chance(k, 51.7f) - 0.5f), -1.00f - length * own,
                          0.80f + 0.20f * chance(k, 27.1f)},
                      end = mix(low, tip, hangs);
            const Vec out = root * 1.04f + Vec{0, -0.05f, 0};
            strand(hairs, {root * 0.99f, out, mix(out, end, 0.5f) + Vec{0.20f * root.x * hangs, 0, 0.07f * hangs}, end},
                   0.0125f - 0.005f * cheek, mixed(greying(k), skin, 0.5f * softly(0.35f, 0, grown) * (1 - hangs)),
                   tone, o.hair);
        }
        for (int k = 0; k < 130; ++k) {  // from below the nose past the corners of the mouth; the lip stays free
            const float side = k % 2 ? 1.f : -1.f, from = chance(k, 12.98f), high = chance(k, 78.23f),
                        tone = 0.3f + 0.5f * chance(k, 39.35f), own = chance(k, 93.99f);
            const auto lip = [&](float u, float y) { return onSkin(0.5f + side * u, y); };
            // All hairs of the moustache start beside the middle and are led past the corner of
            // the mouth. side mirrors them, since the places are written for one half.
            const float start = 0.010f + 0.070f * from;
            strand(hairs,
                   {lip(start, -0.490f - 0.040f * high), lip(start + 0.030f, -0.510f - 0.040f * high) * 1.03f,
                    lip(0.100f + 0.030f * own, -0.575f - 0.03f * high) * 1.03f,
                    lip(0.125f + 0.040f * own, -0.64f - 0.07f * own) * 1.02f},
                   0.0062f, greying(k), tone, o.hair);
        }
        if (o.portrait) sparse(hairs);
        s.add(hairs);
    }
    /// An old man's: long white hairs that hang over the corners of his eyes.
    void brows() const {
        const Features& f = features();
        Sculpture hairs(false);
        for (int k = 0; k < 240; ++k) {
            const float side = k % 2 ? 1.f : -1.f, t = chance(k, 12.98f), tone = 0.45f + 0.5f * chance(k, 39.35f),
                        own = chance(k, 93.99f), far = t * t * (0.4f + 0.6f * own);
            // Hairs at the outer end of the brow get the droop, as far grows with the square of t:
            // the tip sinks by up to 0.24 at t = 1, but by no more than 0.07 halfway.
            const float x = 0.13f + 0.43f * t, y = browAt(f, t) + 0.040f * (chance(k, 78.23f) - 0.5f);
            const auto at = [&](float ax, float ay, float off) {
                // Only the direction counts, as the head's radius is put in afterwards. The floor
                // of 0.1 keeps the root real should ax grow too large.
                const Vec way = Vec{side * ax, ay, std::sqrt(std::max(0.1f, 0.92f - ax * ax))}.unit();
                const auto [u, v] = placeOf(way);
                return way * (head.radius(u, v) + off);
            };
            strand(hairs,
                   {at(x, y, -0.01f), at(x + 0.03f, y + 0.022f * (1 - t), 0.022f), at(x + 0.07f, y - 0.03f * t, 0.034f),
                    at(x + 0.09f + 0.05f * far, y - 0.04f * t - 0.20f * far, 0.040f)},
                   0.0075f, f.brows, tone, f.brows);
        }
        s.add(hairs);
    }
    void vows() const {
        // i % 2 chooses the side and i / 2, a whole division, the row: three pairs that climb from
        // 0.90 to 1.10 while they run back over the head.
        for (int i = 0; i < 6; ++i)
            ball({i % 2 ? 0.20f : -0.20f, 0.90f + 0.10f * float(i / 2), 0.72f - 0.22f * float(i / 2)},
                 {0.05f, 0.03f, 0.05f}, plain({0.45f, 0.28f, 0.20f}));
    }
};

}  // namespace

void addSkin(const Bust& on) { Visage(on).skin(); }
void addBeard(const Bust& on) { Visage(on).beard(); }
void addVows(const Bust& on) { Visage(on).vows(); }
void addBrows(const Bust& on) { Visage(on).brows(); }

}  // namespace art
