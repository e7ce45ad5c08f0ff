#include "art/figures/model/Headgear.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/Head.h"
#include "art/figures/model/HeroWear.h"
#include "art/figures/model/Regalia.h"
#include "art/figures/model/Skull.h"

namespace art {
namespace {

/// The line on a head, by the angle from its front, where something begins.
struct Brim {
    std::vector<std::pair<float, float>> points;
    float at(float angle) const {
        angle = std::abs(angle);
        for (size_t i = 1; i < points.size(); ++i)
            if (angle <= points[i].first)
                return std::lerp(points[i - 1].second, points[i].second,
                                 softly(points[i - 1].first, points[i].first, angle));
        return points.back().second;
    }
};

/// A head, hair and what is worn on it, in its own measure: a tenth of a person.
class Bust {
public:
    Bust(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose)
        : s(s),
          o(o),
          b(b),
          head(Head::named(faceName(o), o.portrait)),
          size(o.female ? 0.117f : 0.122f),
          isLow(isByHand() && !isCovered()) {
        if (isByHand()) size = 0.132f;  // armour makes others look small
        // it looks up a little, toward the player; soldiers who speak bear it level
        const std::string name = faceName(o);
        const float raised = pose.fall != 0            ? 0.f
                             : featuresOf(name).byHand ? 0.07f
                             : o.female || o.portrait  ? 0.20f
                                                       : 0.32f,
                    tilt = pose.nod + pose.lean * 0.6f + raised;
        up = turned(b.up, b.right, tilt);
        right = turned(b.right, up, pose.look);
        face = right.cross(up).dot(b.ahead) > 0 ? right.cross(up) : up.cross(right);
        up = turned(up, face, -pose.tilt), right = turned(right, face, -pose.tilt);
    }
    /// The same head, made into another sculpture.
    Bust(Sculpture& s, const Bust& as)
        : s(s),
          o(as.o),
          b(as.b),
          head(as.head),
          size(as.size),
          up(as.up),
          right(as.right),
          face(as.face),
          isLow(as.isLow) {}
    /// `side` is his left.
    Vec at(float side, float high, float front) const {
        if (isLow) high = lowered(high);
        return b.head + right * (-side * size) + up * (high * size) + face * (front * size);
    }
    Vec at(Vec v) const { return at(v.x, v.y, v.z); }
    /// The same for those who outlive it.
    std::function<Vec(Vec)> places() const {
        return [isLow = isLow, middle = b.head, side = right * -size, high = up * size, front = face * size](Vec v) {
            return middle + side * v.x + high * (isLow ? lowered(v.y) : v.y) + front * v.z;
        };
    }
    void limb(const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) const {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(at(p));
        for (float& r : radii) r *= size;
        s.limb(places, radii, surface);
    }
    void ball(Vec middle, Vec half, const Surface& surface) const {
        s.ball(at(middle), right * (-half.x * size), up * (half.y * size), face * (half.z * size), surface);
    }
    /// What covers the head from a line upward; `out` says how far from the skin at `t` from the line to the crown.
    void cap(const Brim& brim, const std::function<float(float u, float v, float t)>& out, const Surface& surface,
             float top = pi / 2) const {
        s.shell(
            o.close ? 22 : 9, o.close ? 96 : 30,
            [&](float u, float t) {
                const float angle = Head::way(u, 0).around, high = std::lerp(brim.at(angle), top, t);
                const float v = (high + 1.25f) / (pi / 2 + 1.25f);
                const Head::Way way{angle, high};
                return at(way.direction() * out(u, v, t));
            },
            surface);
    }

    void skin() const {
        const float level = o.close ? 0.f : 2.4f;
        s.shell(
            o.portrait ? 230
            : o.close  ? 140
                       : 22,
            o.portrait ? 220
            : o.close  ? 150
                       : 26,
            [&](float u, float v) {
                const float low = std::lerp(0.05f, 1.f, v);
                return at(Head::way(u, low).direction() * head.radius(u, low));
            },
            [&skin = head, level, close = o.close, portrait = o.portrait, beard = o.beard, hair = o.hair,
             line = hairline(), cut = beardCut(), shorn = o.wears("hair") == "shorn"](float u, float v) {
                const float low = std::lerp(0.05f, 1.f, v);
                Colour c = skin.skin(u, low, level);
                if (beard) {  // short hair on jaw and cheeks
                    const Head::Way at = Head::way(u, low);
                    const float mouth = std::exp(-at.around * at.around / 0.2f);
                    const float jaw =
                        softly(-0.50f, -0.92f, at.high + 0.22f * mouth) * softly(1.5f, 1.1f, std::abs(at.around));
                    const float grown = bearded(cut, std::abs(at.around));
                    c = mixed(c, hair, 0.6f * jaw * grown);
                    if (portrait) c = mixed(c, mixed(hair, c * 0.6f, 0.45f), 0.62f * grown * stubble(at, u));
                }
                if (close && !shorn) {  // the scalp darkens toward the hair
                    const Head::Way at = Head::way(u, low);
                    c = mixed(c, hair * 0.8f, 0.55f * softly(-0.10f, 0.06f, at.high - line.at(at.around)));
                }
                if (!close)  // from afar eyes and lips have to be seen, too
                    c = c + (c + Colour{-0.80f, -0.62f, -0.52f}) * 0.5f;
                return Finish{c, 0.18f, close ? 0.f : 0.02f, -1, true};
            });
        if (o.close && !o.female && !(o.portrait && isCovered()))  // her hair lies over them
            for (const float side : {-1.f, 1.f}) {
                const Surface ear = [colour = mixed(featuresOf(faceName(o)).skin, {0.80f, 0.36f, 0.30f}, 0.22f)](
                                        float, float) {
                    return Finish{colour, 0.15f, 0, -1, true};
                };
                if (featuresOf(faceName(o)).byHand) ball({side * 0.83f, 0.01f, -0.06f}, {0.055f, 0.22f, 0.14f}, ear);
                else ball({side * 0.83f, 0.00f, -0.04f}, {0.05f, 0.19f, 0.10f}, ear);
                limb({{side * 0.82f, -0.04f, 0.06f},
                      {side * 0.86f, 0.15f, 0.04f},
                      {side * 0.91f, 0.20f, -0.10f},
                      {side * 0.90f, 0.02f, -0.18f},
                      {side * 0.83f, -0.20f, -0.04f}},
                     {0.026f, 0.034f, 0.036f, 0.031f, 0.038f}, ear);
            }
        s.limb({b.neck - b.up * 0.06f, b.neck + up * 0.03f, at(0, -0.7f, -0.15f)},
               o.female                         ? std::vector{0.052f, 0.046f, 0.046f}
               : featuresOf(faceName(o)).byHand ? std::vector{0.078f, 0.072f, 0.072f}
                                                : std::vector{0.064f, 0.057f, 0.056f},
               [skin = featuresOf(faceName(o)).skin](float, float) {
                   return Finish{skin * 0.93f, 0.1f, 0, -1, true};
               });
    }
    std::string beardCut() const {
        const std::string& near = featuresOf(faceName(o)).beard;
        return near.empty() ? o.wears("beard") : near;
    }
    /// How much of a beard grows at an angle from the middle of the face.
    static float bearded(const std::string& cut, float aside) {
        return cut == "lip" ? 0.f : cut == "chin" ? softly(0.42f, 0.22f, aside) : 1.f;
    }
    /// How dark stubble makes the skin around a beard: up the cheeks, on the lip, below the mouth.
    static float stubble(const Head::Way& at, float u) {
        const float aside = std::abs(at.around), over = at.high - beardline().at(aside);
        const float cheek = softly(0.26f, -0.04f, over) * softly(1.45f, 1.15f, aside) * softly(0.10f, 0.40f, aside),
                    lip = 0.6f * softly(0.36f, 0.14f, aside) * softly(-0.43f, -0.50f, at.high) *
                          softly(-0.63f, -0.58f, at.high),
                    chin = 0.8f * softly(0.55f, 0.25f, aside) * softly(-0.70f, -0.86f, at.high);
        const float grain =
            std::sin(u * 1400 + 5 * std::sin(at.high * 90)) * std::sin(at.high * 260 + 3 * std::sin(u * 310));
        return std::max({cheek, lip, chin}) * (0.85f + 0.3f * grain);
    }
    Surface strands(float count) const {
        const Colour hair = o.hair;
        return [=](float u, float v) {
            const float coarse = 0.5f + 0.5f * std::sin(u * count * 6.28f + 3 * std::sin(u * 31) +
                                                        1.5f * std::sin(v * 5 + u * 17)),
                        fine = 0.5f + 0.5f * std::sin(u * count * 16.9f + 4 * std::sin(u * 43 + v * 2)),
                        strand = 0.6f * coarse + 0.4f * fine, sheen = std::exp(-std::pow((v - 0.55f) / 0.16f, 2.f));
            return Finish{hair * (0.78f + 0.34f * strand) + Colour{0.16f, 0.15f, 0.17f} * (sheen * strand * 0.6f),
                          0.30f};
        };
    }
    Brim hairline() const { return hairline(o); }
    /// Where hair begins to grow: with the years it leaves the temples.
    static Brim hairline(const Outfit& o) {
        const Features& f = featuresOf(faceName(o));
        const float front = o.female ? 0.64f : 0.76f, bare = o.female ? 0 : (f.byHand ? 0.12f : 0.05f) + 0.10f * f.age;
        const float hidden = f.byHand && o.wears("helm") == "band" ? 0.62f : 2;  // no skin shows above the cloth
        return {{{0, std::min(hidden, front + (o.female ? 0.05f : -0.03f) + 0.6f * bare)},
                 {0.32f, std::min(hidden, front + 0.9f * bare)},
                 {0.68f, std::min(hidden, front + 1.1f * bare)},
                 {1.04f, 0.42f + bare},
                 {1.24f, o.female ? -0.25f : -0.06f},
                 {1.42f, 0.05f},
                 {1.75f, 0.22f},
                 {2.1f, -0.30f},
                 {3.15f, -0.72f}}};
    }
    /// Combed back from the forehead.
    void hair() const {
        const Brim line = hairline();
        const float full = o.female ? 0.17f : 0.13f, under = o.close ? 0.028f : 0;  // single hairs lie over it
        if (o.close) combed(line, full);
        cap(
            line,
            [&](float u, float v, float t) {
                const float wave = o.close ? 0 : 0.012f * std::sin(u * 160), angle = std::abs(Head::way(u, v).around);
                const bool ear = angle > 1.2f && angle < 2.f && v < 0.6f;  // it lies over the hair
                const float thick = head.skull(u, v) + full * lying(Head::way(u, v)) + wave - under,
                            skin = head.radius(u, v);
                return std::lerp(skin + (o.close ? -0.02f : 0.004f),
                                 ear ? thick : std::max(thick, skin + 0.05f - under), softly(0, 0.26f, t));
            },
            [hair = strands(o.close ? 60 : 14), close = o.close](float u, float v) {
                Finish f = hair(u, v);
                if (close) return f.colour = f.colour * 0.74f, f;
                const float brow = softly(0.62f, 0.5f, std::abs(2 * u - 1));  // it begins softly there
                f.colour = mixed(f.colour, {0.72f, 0.54f, 0.44f}, 0.5f * brow * softly(0.07f, 0, v));
                return f;
            });
    }
    /// What frames a face seen from near: a lady's hair swept aside from its parting, a man's loose locks.
    void locks() const {
        const Surface hair = strands(12);
        for (const float side : {-1.f, 1.f})
            if (o.female) {
                for (const float lower : {0.f, 0.055f}) {
                    std::vector<Vec> sweep;
                    for (const auto& [u, v] : {std::pair{0.006f, 0.795f},
                                               {0.10f, 0.735f},
                                               {0.19f, 0.655f},
                                               {0.265f, 0.560f},
                                               {0.33f, 0.455f},
                                               {0.39f, 0.37f}})
                        sweep.push_back(Head::way(0.5f + side * u, v - lower * (v - 0.2f)).direction() *
                                        (head.skull(0.5f + side * u, v) + 0.15f - lower));
                    limb(sweep, {0.03f, 0.075f, 0.10f, 0.10f, 0.08f, 0.03f}, hair);
                }
                if (o.wears("hair") == "bun") continue;
                tuft({{side * 0.60f, 0.68f, 0.76f},
                      {side * 0.86f, 0.24f, 0.64f},
                      {side * 0.92f, -0.35f, 0.52f},
                      {side * 0.80f, -0.95f, 0.60f},
                      {side * 0.92f, -1.55f, 0.66f}},
                     {0.03f, 0.055f, 0.060f, 0.070f, 0.04f}, 26, 0.020f, o.hair);
                flowing(side, side > 0 ? 1 : 0.6f);  // before each shoulder, not alike
            } else if (!o.beard && o.wears("hair").empty()) {
                tuft({{side * 0.66f, 0.44f, 0.52f},
                      {side * 0.77f, 0.20f, 0.46f},
                      {side * 0.80f, -0.15f, 0.36f},
                      {side * 0.72f, -0.70f, 0.40f}},
                     {0.02f, 0.045f, 0.050f, 0.030f}, 16, 0.018f, o.hair);
            }
    }
    /// Bound together behind the head, down to the waist.
    void tail() const {
        limb({{0, 0.55f, -0.95f},
              {0, -0.2f, -1.35f},
              {0.1f, -1.7f, -1.55f},
              {0.05f, -3.1f, -1.50f},
              {0.2f, -4.1f, -1.60f}},
             {0.16f, 0.30f, 0.36f, 0.28f, 0.02f}, strands(12));
    }
    /// Long open hair from behind an ear down over the breast.
    void flowing(float side, float length) const {
        const std::vector<Vec> way{{side * 0.74f, 0.10f, -0.10f},
                                   {side * 0.98f, -0.75f, 0.22f},
                                   {side * 0.98f, -1.45f, 0.86f},
                                   {side * 0.90f, -1.6f - 0.9f * length, 1.26f},
                                   {side * 1.04f, -1.7f - 1.8f * length, 1.24f}};
        limb(way, {0.08f, 0.150f, 0.155f, 0.115f, 0.006f}, strands(12));
        tuft(way, {0.10f, 0.165f, 0.175f, 0.15f, 0.03f}, 80, 0.018f, o.hair, 0.9f);
    }
    /// A number of its own for each hair, from 0 to 1.
    static float chance(int hair, float seed) {
        const float x = std::sin(float(hair + 1) * seed) * 4375.85f;
        return x - std::floor(x);
    }
    void strand(Sculpture& hairs, const std::vector<Vec>& points, float thick, Colour colour, float tone, Colour root,
                float gleam = 1) const {
        std::vector<Vec> places;
        std::vector<float> widths;
        for (const Vec& p : points) {
            const float t = float(places.size()) / float(points.size() - 1);
            places.push_back(at(p)), widths.push_back(size * thick * (t < 1 ? 1.1f - 0.4f * t : 0.15f));
        }
        hairs.limb(places, widths, [=](float u, float v) {
            const float sheen = std::exp(-std::pow((v - 0.40f) / 0.14f, 2.f)) * std::abs(std::sin(2 * pi * u));
            const Colour own = colour * (0.58f + 0.50f * tone) + Colour{0.10f, 0.09f, 0.085f} * (gleam * sheen * tone);
            return Finish{mixed(own, root, 0.7f * softly(0.16f, 0, v)), 0.28f};
        });
    }
    /// Loose hair along a way, `radii` around it and `flat` times as deep; no two hairs end alike.
    void tuft(const std::vector<Vec>& way, const std::vector<float>& radii, int count, float thick, Colour colour,
              float flat = 1) const {
        const size_t last = way.size() - 1;
        Sculpture hairs(o.portrait && o.female);  // else so thin that few sides are enough
        for (int k = 0; k < count; ++k) {
            const float angle = 2 * pi * chance(k, 12.98f), far = std::sqrt(chance(k, 78.23f)),
                        tone = chance(k, 39.35f), length = 0.72f + 0.32f * chance(k, 93.99f);
            std::vector<Vec> hair;
            for (size_t i = 0; i <= last; ++i) {
                const Vec along = (way[std::min(i + 1, last)] - way[i ? i - 1 : 0]).unit(),
                          across = along.cross({1, 0, 0}).unit();
                const float wave = 0.07f * std::sin(2.1f * float(i) + 9 * tone),
                            aside = radii[i] * (far * std::cos(angle) + wave);
                const Vec middle = i ? mix(way[i - 1], way[i], i == last ? std::min(1.f, length) : 1) : way[i];
                hair.push_back(middle + Vec{aside, 0, 3 * (flat - 1) * aside * aside} +
                               across * (radii[i] * flat * (far * std::sin(angle) + wave)));
            }
            strand(hairs, hair, thick, colour, tone, colour * 0.8f);
        }
        s.add(hairs);
    }
    Vec onSkin(float u, float high) const {
        if (high < 0) high *= featuresOf(faceName(o)).length;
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
        const bool grey = o.portrait && chance(hair, 44.7f) < 0.16f * featuresOf(faceName(o)).age;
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
            if (!lip && bearded(beardCut(), aside) < 1) continue;
            const float high =
                lip ? -0.47f - 0.04f * rare - 0.6f * off
                    : beardline().at(aside) - 0.05f + 0.27f * rare * rare * std::max(0.4f, softly(0, 0.5f, aside));
            const float length = (lip ? 0.03f : 0.06f) + 0.03f * own,
                        drift = (lip ? 0.016f : -0.006f) + 0.016f * (chance(k, 51.7f) - 0.5f);
            const auto on = [&](float t) {
                return onSkin(0.5f + side * (off + drift * t), high - length * t) * (0.998f + 0.022f * t);
            };
            strand(hairs, {on(0), on(0.5f), on(1)}, 0.0034f, greying(k), tone, o.hair);
        }
    }
    /// Each hair grows out of the skin, short on the cheeks and longest at the chin.
    void beard() const {
        const std::string cut = beardCut();
        const float length = cut == "short" || cut == "chin" ? 0.34f
                             : cut == "full"                 ? 0.56f
                             : cut == "long"                 ? 1.25f
                                                             : 0.90f;
        const bool broad = cut == "full" || cut == "short";
        if (!o.close) {
            const float wide = cut == "full" ? 1.08f : cut == "short" ? 0.92f : 0.8f;
            return limb({{0, -0.84f, 0.84f},
                         {0, -1.00f, 0.97f},
                         {0, -1.02f - 0.45f * length, 0.99f},
                         {0, -1.02f - 0.80f * length, 0.93f},
                         {0, -1.02f - 1.05f * length, 0.96f}},
                        {0.27f * wide, 0.29f * wide, 0.24f * wide, 0.16f * wide, 0.07f * wide}, strands(9));
        }
        const Colour skin = featuresOf(faceName(o)).skin;  // shows between the uppermost hairs of the cheeks
        Sculpture hairs(false);
        for (int k = 0; k < 1100; ++k) {
            const float aside = 2 * chance(k, 12.98f) - 1, cheek = std::pow(std::abs(aside), broad ? 1.5f : 1.8f),
                        u = 0.5f + std::copysign(0.29f * cheek, aside), grown = chance(k, 78.23f),
                        tone = 0.3f + 0.5f * chance(k, 39.35f), own = 0.50f + 0.50f * chance(k, 93.99f);
            if (bearded(cut, std::abs(Head::way(u, 0).around)) <= chance(k, 15.3f)) continue;
            const float line = beardline().at(Head::way(u, 0).around) +
                               0.12f * (chance(k, 63.1f) - 0.4f) * (o.portrait ? std::max(cheek, 0.6f) : cheek);
            const Vec root = onSkin(u, std::lerp(line, std::max(-1.18f, line - 0.45f), grown));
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
    /// Hair by hair from the forehead and the neck up to where it is bound. Neighbours share a lock and its tone, a few
    /// have slipped out of it.
    void combed(const Brim& line, float thick) const {
        Sculpture hairs(false);
        const Vec bound = Vec{0, 1, -0.35f}.unit();
        const Colour skin = featuresOf(faceName(o)).skin * 0.86f;
        const float deep = isByHand() ? 0.050f : 0.020f,
                    sunk = isByHand() ? 0.027f : 0.012f;  // how far locks lie apart
        for (int k = 0; k < (o.portrait ? 1500 : 400); ++k) {
            const float u = chance(k, 12.98f), around = Head::way(u, 0).around, own = chance(k, 39.35f);
            const int lock = int(u * 46 + 0.5f * own);
            const float tone = 0.45f * own + 0.55f * chance(lock, 57.3f), loose = k % 37 ? 0 : 0.035f + 0.05f * own;
            const float grown = chance(k, 27.1f), from = line.at(around) - 0.10f * grown * grown * grown + 0.03f +
                                                         0.42f * chance(k, 78.23f) * chance(k, 51.7f);
            const Vec start = Head::Way{around, from}.direction(),
                      drawn = (bound + Vec{0.16f * (chance(lock, 93.99f) - 0.5f), 0, 0.1f * (own - 0.5f)}).unit();
            std::vector<Vec> hair;
            for (const float t : {0.f, 0.08f, 0.20f, 0.40f, 0.64f, 0.88f}) {
                const Vec way = mix(start, drawn, t).unit();
                const float rise = softly(-0.04f, 0.20f, t);  // close to the skin where it grows
                const float lies = lying({std::atan2(way.x, way.z), std::asin(way.y)});
                hair.push_back(way * (covered(way, thick * rise * lies) - 0.050f * (1 - rise) - sunk +
                                      deep * lies * tone + loose * std::sin(3 * t)));
            }
            strand(hairs, hair, loose > 0 ? 0.005f : (o.portrait ? 0.0125f : 0.025f) - 0.006f * grown * grown * grown,
                   isByHand() ? o.hair * (0.8f + 0.5f * tone) + Colour{0.06f, 0.045f, 0.035f} * tone : o.hair, tone,
                   skin, isByHand() ? 1.7f : 1.f);
        }
        s.add(hairs);
    }
    /// The place of the head's surface that lies that way.
    static std::pair<float, float> placeOf(Vec way) {
        const float around = std::abs(std::atan2(way.x, way.z)) / pi, v = (std::asin(way.y) + 1.25f) / (pi / 2 + 1.25f);
        float low = 0, high = 1;
        for (int i = 0; i < 10; ++i) {
            const float t = (low + high) / 2;
            (t * (0.42f + 0.58f * t * t) < around ? low : high) = t;
        }
        return {0.5f + std::copysign(low / 2, way.x), v};
    }
    /// How far the hair reaches that way.
    float covered(Vec way, float thick) const {
        const auto [u, v] = placeOf(way);
        return std::max(head.skull(u, v) + thick, head.radius(u, v) + 0.05f);
    }
    /// An old man's: long white hairs that hang over the corners of his eyes.
    void brows() const {
        const Features& f = featuresOf(faceName(o));
        Sculpture hairs(false);
        for (int k = 0; k < 240; ++k) {
            const float side = k % 2 ? 1.f : -1.f, t = chance(k, 12.98f), tone = 0.45f + 0.5f * chance(k, 39.35f),
                        own = chance(k, 93.99f), far = t * t * (0.4f + 0.6f * own);
            const float x = 0.13f + 0.43f * t, y = browAt(f, t) + 0.040f * (chance(k, 78.23f) - 0.5f);
            const auto at = [&](float ax, float ay, float off) {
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
    /// A blade on the head; `face` is where its broad side looks.
    void leaf(const std::vector<Vec>& points, std::vector<float> widths, Vec broad, const Surface& surface,
              float thick = 0.035f) const {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(at(p));
        for (float& w : widths) w *= size;
        s.leaf(places, widths, right * -broad.x + up * broad.y + face * broad.z, surface, thick * size);
    }
    /// The lower edge of a headband.
    static const Brim& bandline() {
        static const Brim line{{{0, 0.44f}, {0.9f, 0.41f}, {1.5f, 0.31f}, {3.15f, 0.12f}}};
        return line;
    }
    /// How much of its thickness hair keeps there: a band presses it down.
    float lying(Head::Way way) const {
        if (!isByHand() || o.wears("helm") != "band") return 1;
        const float over = way.high - bandline().at(way.around);
        return 1 - 0.8f * softly(-0.14f, 0.04f, over) * softly(0.40f, 0.26f, over) +
               0.5f * softly(0.30f, 0.52f, over) * softly(1.05f, 0.60f, over);
    }
    /// A strip of linen pressed on brow and hair, its folds running together in a knot behind his right ear.
    void wound(Colour cloth) const {
        const Brim& low = bandline();
        constexpr float knot = -1.75f;
        const Surface linen = weave(cloth);
        s.shell(
            48, 300,
            [&](float u, float t) {
                const float angle = Head::way(u, 0).around, far = std::remainder(angle - knot, 2 * pi),
                            near = softly(1.1f, 0.1f, std::abs(far)), wide = 0.30f - 0.10f * near,
                            across = 1.1f * t - 0.05f;
                const Vec way = Head::Way{angle, low.at(angle) + 0.05f * near + wide * across}.direction();
                // three turns of it, that cross each other on the way around
                const float turn = 2.4f * across + 0.42f * std::sin(angle + 0.6f) + 0.10f * std::sin(3 * angle),
                            fold = std::abs(std::sin(pi * turn)),
                            crease = std::sin(34 * across + 7 * std::sin(1.7f * angle + 2) + 5 * far);
                const float edge = softly(0, 0.12f, t) * softly(1, 0.88f, t);
                return at(way * (covered(way, 0.05f) - 0.015f +
                                 edge * (0.030f + 0.050f * std::sqrt(fold) + 0.007f * crease * (0.5f + near))));
            },
            linen);
        for (const float side : {-1.f, 1.f})  // what has slipped out of it
            tuft({{side * 0.70f, 0.38f, 0.36f},
                  {side * 0.79f, 0.16f, 0.36f},
                  {side * 0.82f, -0.10f, 0.32f},
                  {side * 0.77f, -0.42f, 0.36f}},
                 {0.03f, 0.05f, 0.06f, 0.07f}, 7, 0.0055f, o.hair);
        const Vec tied = Head::Way{knot, low.at(knot) + 0.16f}.direction() * 1.12f;
        s.shell(
            24, 48,
            [&](float u, float t) {
                const float fold = std::abs(std::sin(3 * pi * u + 2.5f * t));  // drawn tight around itself
                return at(tied +
                          Head::Way{2 * pi * u, pi * (t - 0.5f)}.direction() * (0.095f + 0.040f * std::sqrt(fold)));
            },
            linen);
        const Surface hanging = [linen](float u, float v) {
            Finish f = linen(u, v);
            f.height = 0.010f + 0.007f * (1 - 0.4f * v) * std::sin(6 * pi * u + 2 * std::sin(4 * v));
            return f;
        };
        for (const float end : {0.f, 1.f})
            leaf({tied, tied + Vec{-0.10f, 0.02f - 0.12f * end, -0.12f - 0.10f * end},
                  tied + Vec{-0.10f - 0.05f * end, -0.34f - 0.10f * end, -0.20f - 0.16f * end},
                  tied + Vec{-0.02f - 0.16f * end, -0.80f - 0.25f * end, -0.16f - 0.22f * end}},
                 {0.06f, 0.10f, 0.13f, 0.15f}, {-1, 0.1f, 0.5f - 0.5f * end}, hanging, 0.05f);
    }
    /// Coarse threads, faded where they are worn.
    static Surface weave(Colour cloth) {
        return [=](float u, float v) {
            const float thread = std::sin(u * 1900) * std::sin(v * 260),
                        fade = std::sin(u * 23 + 3 * std::sin(v * 7)) * std::sin(v * 9 + 2 * std::sin(u * 31));
            return Finish{mixed(cloth * (1 + 0.07f * thread), Colour{0.62f, 0.40f, 0.32f}, 0.10f + 0.10f * fade),
                          0.05f,
                          0,
                          -1,
                          false,
                          true};
        };
    }
    /// Cloth around the hair, its ends hanging down the back.
    void band(Colour cloth, bool wide) const {
        if (o.portrait && !wide) return wound(cloth);
        cap(
            {{{0, wide ? 0.50f : 0.62f}, {1.f, wide ? 0.42f : 0.55f}, {1.7f, 0.28f}, {3.15f, 0.10f}}},
            [&](float u, float v, float t) {
                return head.skull(u, v) + 0.22f + 0.02f * std::sin(t * 24 + 3 * std::sin(u * 12));
            },
            plain(cloth, 0.1f), wide ? 1.25f : 0.86f);
        for (const float side : {-1.f, 1.f})
            leaf({{side * 0.08f, 0.35f, -1.08f},
                  {side * 0.28f, 0.0f, -1.45f},
                  {side * 0.36f, -0.9f, -1.62f},
                  {side * 0.62f, -1.8f, -1.75f}},
                 {0.10f, 0.17f, 0.20f, 0.24f}, {0, 0.2f, -1}, plain(cloth, 0.1f));
    }
    /// A dead man's: linen over hair, cheeks and mouth; only his eyes are free.
    void shroud() const {
        const Colour linen = o.colour("silk", {0.90f, 0.85f, 0.74f});
        const auto around = [&](float thick) {
            return [&, thick](float u, float v, float) {
                const float ear = std::abs(std::abs(Head::way(u, v).around) - 1.6f);  // pressed to his head
                return covered(Head::way(u, v).direction(), thick + 0.16f * softly(0.5f, 0.1f, ear));
            };
        };
        cap({{{0, 0.17f}, {0.5f, 0.15f}, {0.85f, -0.16f}, {3.15f, -0.18f}}}, around(0.10f), bandaged(linen, 7, 0.35f));
        cap({{{0, -1.2f}, {3.15f, -1.2f}}}, around(0.03f), bandaged(linen, 5, 0.25f), -0.17f);
        for (const float side : {-1.f, 1.f})
            ball({side * 0.33f, 0, 0.90f}, {0.10f, 0.035f, 0.05f}, plain(o.colour("gem", {0.4f, 1, 0.8f}), 0.1f, 0.9f));
        for (const float side : {0.f, 1.f})
            leaf({{-0.2f, 0.3f, -1.1f}, {-0.4f - 0.2f * side, -0.3f, -1.5f}, {-0.7f - 0.5f * side, -1.4f, -1.7f}},
                 {0.12f, 0.14f, 0.08f}, {0, 0.2f, -1}, plain(linen * 0.85f, 0.05f));
    }
    /// A soldier's: iron plates sewn around the skull, red horsehair falling from its point.
    void ironCap(Colour metal, Colour trim, Colour lace, Colour plumes) const {
        cap(
            {{{0, 0.42f}, {0.9f, 0.39f}, {1.3f, 0.28f}, {3.15f, 0.06f}}},
            [&](float u, float v, float t) {
                return head.skull(u, v) + 0.22f + (t < 0.14f ? 0.045f : 0.f) + 0.07f * t;
            },
            [=, plates = lamellae(metal, lace, 3, 30)](float u, float v) {
                if (v < 0.15f) return Finish{trim, 0.75f, 0, std::abs(v - 0.075f) < 0.05f ? 0.004f : 0.008f};
                return v > 0.86f ? Finish{trim, 0.75f, 0, 0.008f} : plates(u, (v - 0.15f) / 0.71f);
            });
        limb({{0, 1.25f, -0.05f}, {0, 1.55f, -0.05f}, {0, 1.92f, -0.05f}}, {0.17f, 0.09f, 0.03f}, plain(trim, 0.8f));
        horsehair(plumes);
    }
    void horsehair(Colour plumes) const {
        const int locks = o.close ? 14 : 7;
        for (int i = 0; i < locks; ++i) {  // it falls to all sides, longest behind
            const float a = 2 * pi * float(i) / float(locks), x = std::sin(a), z = std::cos(a), back = 0.5f * (1 - z);
            const std::vector<Vec> way{{0, 1.74f, -0.05f},
                                       {0.20f * x, 1.74f, 0.20f * z - 0.07f},
                                       {0.44f * x, 1.54f - 0.05f * back, 0.44f * z - 0.12f},
                                       {0.62f * x, 1.36f - 0.30f * back, 0.60f * z - 0.16f - 0.35f * back},
                                       {0.70f * x, 1.22f - 0.95f * back, 0.68f * z - 0.20f - 0.60f * back}};
            if (o.close) tuft(way, {0.03f, 0.08f, 0.11f, 0.12f, 0.11f}, 18, 0.017f, plumes * 0.9f, 0.5f);
            else limb(way, {0.04f, 0.11f, 0.16f, 0.14f, 0.02f}, plain(plumes, 0.1f));
        }
    }
    /// A hoop about the head, a little lower behind.
    Ring around(float high, float r) const {
        return {at(0, high, -0.05f), right * (-1.04f * r * size), face * (1.15f * r * size) + up * (0.12f * r * size)};
    }
    /// By a helmet.
    bool isCovered() const {
        const std::string helm = o.wears("helm");
        return !helm.empty() && helm != "band";
    }
    bool isByHand() const { return featuresOf(faceName(o)).byHand; }
    /// What every helmet is from near: a bowl of eight plates, a rim with rivets, a curtain of plates that open before the face.
    void forged(Colour metal, Colour trim, Colour lace) const {
        const auto ring = [&](float high, float r) { return around(0.40f + high, r); };
        const bool lacquer = std::max({metal.r, metal.g, metal.b}) > 2 * std::min({metal.r, metal.g, metal.b});
        s.tube({ring(0.02f, 1.0f), ring(0.06f, 0.88f), ring(0.10f, 0.72f)}, plain(lace * 0.30f, 0.1f),
               96);  // its lining
        s.tube(
            rounder({ring(0.05f, 1.00f), ring(0.20f, 1.00f), ring(0.42f, 0.93f), ring(0.62f, 0.78f), ring(0.78f, 0.56f),
                     ring(0.88f, 0.30f), ring(0.91f, 0.06f)},
                    6),
            [=](float u, float v) {
                const float rib = std::abs(u * 8 - std::round(u * 8)) / 8;  // of a ring
                if (rib < 0.011f * (1 - 0.4f * v)) return Finish{trim, 0.8f, 0, 0.006f};
                if (rib < 0.015f) return Finish{metal * 0.35f, 0.4f, 0, 0};
                const float soot = std::max(softly(0.030f, 0.015f, rib), softly(0.24f, 0.10f, v));
                return Finish{mixed(metal, {0.46f, 0.45f, 0.47f}, lacquer ? 0.05f : 0.4f) * (1 - 0.45f * soot), 0.80f,
                              0, 0.002f};
            },
            96);
        for (int rib = 0; rib < 8; ++rib)
            for (const auto& [high, r] : {std::pair{0.30f, 0.985f}, {0.48f, 0.905f}, {0.64f, 0.765f}}) {
                const Ring at = ring(high, r);
                s.ball(at.middle + at.a * std::cos(pi * float(rib) / 4) + at.b * std::sin(pi * float(rib) / 4),
                       right * (0.022f * size), up * (0.022f * size), face * (0.022f * size),
                       plain(mixed(trim, {1, 1, 1}, 0.15f), 0.85f));
            }
        s.tube(
            rounder({ring(0.02f, 0.98f), ring(-0.03f, 1.03f), ring(-0.03f, 1.07f), ring(0.02f, 1.06f),
                     ring(0.15f, 1.045f), ring(0.19f, 1.055f), ring(0.21f, 1.03f), ring(0.21f, 0.99f)},
                    4),
            [=](float u, float v) {  // a groove below and above; soot stays in it and around the rivets
                const float edge = std::abs(v - 0.57f) / 0.13f, rivet = 24 * u - std::floor(24 * u) - 0.5f,
                            groove = std::exp(-std::pow((edge - 0.66f) / 0.15f, 2.f)),
                            round = std::exp(-std::pow(std::hypot(rivet * 2.6f, edge * 0.7f) / 0.36f, 2.f));
                return Finish{mixed(trim * (edge > 0.9f ? 1.08f : 0.86f), trim * 0.25f,
                                    std::min(0.85f, 0.70f * groove + 0.40f * round)),
                              0.82f - 0.3f * groove, 0, 0.004f - 0.002f * groove};
            },
            96);
        for (int i = 0; i < 24; ++i) {
            const float around = 2 * pi * (float(i) + 0.5f) / 24;
            const Ring r = ring(0.085f, 1.055f);
            s.ball(r.middle + r.a * std::cos(around) + r.b * std::sin(around), right * (0.030f * size),
                   up * (0.030f * size), face * (0.030f * size), plain(mixed(trim, {1, 1, 1}, 0.25f), 0.9f));
        }
        const auto curtain = [&](float u, float v) {
            const float around = std::lerp(0.98f, 2 * pi - 0.98f, u), back = 0.5f - 0.5f * std::cos(around);
            const float r = 0.95f + 0.24f * v * back, high = 0.40f - (0.95f + 0.25f * back) * v;
            return at(1.00f * r * std::sin(around), high + 0.12f * std::cos(around),
                      1.08f * r * std::cos(around) - 0.05f);
        };
        layPlates(s, curtain, at(0, 0, 0), 4, 19, metal, lace);
    }
    /// A soldier's, with horsehair about its point.
    void ironHelmet(Colour metal, Colour trim, Colour lace, Colour plumes) const {
        forged(metal, trim, lace);
        limb({{0, 1.28f, -0.05f}, {0, 1.36f, -0.05f}, {0, 1.50f, -0.05f}, {0, 1.74f, -0.05f}},
             {0.15f, 0.10f, 0.07f, 0.02f}, plain(trim, 0.85f));
        if (o.ornaments.contains("gem")) {  // a commander's: a gilded flame before the brow
            const Surface gilt = chased(trim);
            for (const float side : {-1.f, 0.f, 1.f})
                leaf({{side * 0.06f, 0.52f, 1.19f},
                      {side * 0.22f, 0.70f - 0.05f * std::abs(side), 1.20f - 0.04f * std::abs(side)},
                      {side * 0.40f, 1.06f - 0.16f * std::abs(side), 1.08f}},
                     {0.07f, 0.10f, 0.01f}, {side * 0.3f, 0, 1}, gilt, 0.05f);
            ball({0, 0.66f, 1.25f}, {0.065f, 0.085f, 0.05f}, plain(o.colour("gem", {}), 0.9f, 0.3f));
        }
        Sculpture hair;
        Bust(hair, *this).horsehair(plumes);
        hair.squeeze(up, 0.78f, at(0, 0.5f, 0));
        s.add(hair);
    }
    /// A warlord's: a buffalo's horns, a tail of dyed hair between them, gilded flames before the brow.
    void horned(Colour trim, Colour gem, Colour plumes) const {
        for (const float side : {-1.f, 1.f}) horn(side, trim);
        const Surface gilt = chased(trim);
        for (const float k : {-2.f, 2.f, -1.f, 1.f, 0.f}) {
            const float aside = std::abs(k), side = k < 0 ? -1.f : 1.f;
            leaf({{0.07f * k, 0.50f, 1.20f - 0.02f * aside},
                  {0.17f * k + 0.03f * side * aside, 0.68f - 0.03f * aside, 1.20f - 0.06f * aside},
                  {0.20f * k, 0.92f - 0.05f * aside, 1.12f - 0.09f * aside},
                  {0.27f * k, 1.22f - 0.17f * aside, 0.98f - 0.10f * aside}},
                 {0.07f, 0.105f, 0.07f, 0.005f}, {0.25f * k, 0.1f, 1}, gilt, 0.05f);
        }
        ball({0, 0.62f, 1.24f}, {0.115f, 0.135f, 0.05f}, plain(trim * 0.45f, 0.6f));
        std::vector<Vec> setting;
        for (int i = 0; i <= 12; ++i)
            setting.push_back(
                {0.105f * std::sin(pi * float(i) / 6), 0.62f + 0.125f * std::cos(pi * float(i) / 6), 1.27f});
        limb(setting, std::vector<float>(setting.size(), 0.020f), plain(trim, 0.85f));
        ball({0, 0.62f, 1.27f}, {0.070f, 0.090f, 0.05f}, plain(gem * 0.7f, 0.95f, 0.12f));
        limb({{0, 1.26f, -0.05f}, {0, 1.34f, -0.05f}, {0, 1.42f, -0.05f}, {0, 1.56f, -0.05f}},
             {0.20f, 0.12f, 0.10f, 0.13f}, chased(trim));
        for (int i = 0; i < 9; ++i) {  // it blows back and to his right
            const float a = 0.24f * float(i - 4), x = std::sin(a), own = chance(i, 12.98f);
            tuft({{0.05f * x, 1.50f, -0.05f},
                  {0.14f * x - 0.02f, 1.76f + 0.03f * own, -0.08f},
                  {0.34f * x - 0.16f, 1.95f - 0.10f * x * x + 0.05f * own, -0.28f},
                  {0.52f * x - 0.50f, 1.84f - 0.20f * own, -0.58f},
                  {0.60f * x - 0.86f, 1.52f - 0.28f * own, -0.82f}},
                 {0.05f, 0.07f, 0.10f, 0.12f, 0.13f}, 60, 0.0095f, plumes * (0.62f + 0.3f * own), 0.8f);
        }
    }
    /// Ringed where it grew, worn pale at its sides, dark at the tip; it sits in a riveted socket.
    void horn(float side, Colour trim) const {
        const auto ring = [side](float x, float y, float z, float r) { return Ring{{side * x, y, z}, {r, 0, 0}, {}}; };
        const std::vector<Ring> grown = rounder(
            {ring(0.88f, 0.80f, 0.22f, 0.165f), ring(1.18f, 0.84f, 0.26f, 0.155f), ring(1.52f, 1.02f, 0.26f, 0.130f),
             ring(1.74f, 1.36f, 0.18f, 0.095f), ring(1.74f, 1.72f, 0.08f, 0.055f), ring(1.58f, 2.00f, 0.04f, 0.008f)},
            8);
        std::vector<Vec> way;
        std::vector<float> radii;
        for (size_t i = 0; i < grown.size(); ++i) {
            const float t = float(i) / float(grown.size() - 1);
            way.push_back(grown[i].middle);
            radii.push_back(grown[i].a.x * (1 + 0.045f * softly(0.75f, 0.3f, t) * (i % 2 ? 1.f : -1.f)));
        }
        limb(way, radii, [](float u, float v) {
            const float old = softly(0.80f, 0.35f, v), a = 2 * pi * u,
                        ridge = std::sin(130 * v + 0.7f * std::sin(a) + 0.8f * std::sin(17 * v)),
                        grain = std::sin(19 * a + 9 * std::sin(5 * v)) * std::sin(7 * a + 4 * v),
                        worn = 0.5f + 0.5f * std::sin(2 * a + 6 * v);
            Colour c = mixed({0.50f, 0.37f, 0.23f}, {0.70f, 0.58f, 0.41f}, 0.6f * worn);
            c = mixed(c, {0.10f, 0.075f, 0.065f}, softly(0.42f, 0.88f, v + 0.05f * grain));
            return Finish{c * (1 + 0.10f * grain + 0.20f * old * ridge), 0.45f, 0,
                          0.004f + 0.0022f * old * ridge + 0.0006f * grain};
        });
        const auto collar = [&](float from, float to, float r, float more) {
            limb({mix(way[0], way[8], from), mix(way[0], way[8], (from + to) / 2), mix(way[0], way[8], to)},
                 {r + more, r, r - more}, chased(trim));
        };
        collar(-0.05f, 0.62f, 0.195f, 0.015f);
        collar(0.60f, 0.70f, 0.205f, 0);
        collar(0.00f, 0.12f, 0.235f, 0.01f);
        for (int i = 0; i < 10; ++i) {
            const float a = 2 * pi * float(i) / 10;
            ball(mix(way[0], way[8], 0.38f) + Vec{0, 0.195f * std::cos(a), 0.195f * std::sin(a)},
                 {0.026f, 0.026f, 0.026f}, plain(mixed(trim, {1, 1, 1}, 0.25f), 0.9f));
        }
    }
    void helmet(const std::string& kind) const {
        const Colour metal = o.colour("plate", o.metal), trim = o.colour("trim", mixed(brass, o.metal, 0.25f)),
                     lace = o.cloth, gem = o.colour("gem", {0.85f, 0.08f, 0.06f}),
                     plumes = o.colour("plume", {0.86f, 0.09f, 0.06f});
        const bool iron = kind == "iron";
        const Surface guard = iron ? lamellae(metal, lace, 4, 40) : scales(metal * 0.9f, lace, 9, 44);
        const bool isNear = o.portrait && (iron || isByHand());
        if (isNear && (iron || kind == "tassel")) return ironHelmet(metal, trim, lace, plumes);
        if (isNear) forged(metal, trim, lace);
        else {
            // the neck guard of scales lies under the bowl
            cap(
                {{{0, 0.40f}, {1.02f, 0.36f}, {1.12f, -0.50f}, {1.5f, -0.72f}, {3.15f, -0.92f}}},
                [&](float u, float v, float t) {
                    return head.skull(u, v) + 0.16f +
                           0.34f * softly(0.75f, 0, t) * softly(0.9f, 1.6f, std::abs(Head::way(u, v).around));
                },
                [=](float u, float v) {
                    return v < 0.06f ? Finish{trim, 0.7f} : guard(u, v);
                },
                0.7f);
            if (iron) return ironCap(metal, trim, lace, plumes);
            cap(
                {{{0, 0.40f}, {0.9f, 0.37f}, {1.3f, 0.26f}, {3.15f, 0.06f}}},
                [&](float u, float v, float t) {
                    const float ridge = 0.02f * std::max(0.f, std::cos(u * 2 * pi * 8));
                    return head.skull(u, v) + 0.23f + (t < 0.12f ? 0.05f : 0.f) + ridge + 0.10f * t;
                },
                [=](float u, float v) {
                    if (v < 0.13f) return Finish{trim, 0.8f};
                    return Finish{std::cos(u * 2 * pi * 8) > 0.86f ? trim : metal, 0.85f};
                });
        }
        if (isNear && kind == "dragon") return horned(trim, gem, plumes);
        // a flame before the brow
        ball({0, 0.72f, 1.16f}, {0.16f, 0.24f, 0.06f}, plain(trim, 0.9f));
        ball({0, 0.70f, 1.21f}, {0.07f, 0.10f, 0.05f}, plain(gem, 0.9f, 0.4f));
        const Surface gilt = rimmed(trim, mixed(trim, {1, 1, 1}, 0.4f));
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.10f, 0.64f, 1.16f}, {side * 0.34f, 0.80f, 1.13f}, {side * 0.46f, 1.16f, 1.02f}},
                 {0.05f, 0.06f, 0.01f}, plain(trim, 0.9f));
        if (kind == "phoenix" || kind == "pheasant")  // wings rise from the temples
            for (const float side : {-1.f, 1.f})
                for (int i = 0; i < 4; ++i) {
                    const float k = float(i), far = 1.25f - 0.18f * k;
                    leaf({{side * 0.98f, 0.45f - 0.06f * k, 0.42f - 0.12f * k},
                          {side * (1.22f + 0.06f * k), 0.55f + 0.45f * far - 0.14f * k, 0.20f - 0.22f * k},
                          {side * (1.30f + 0.12f * k), 0.60f + 1.05f * far - 0.26f * k, -0.15f - 0.36f * k}},
                         {0.10f, 0.19f, 0.02f}, {side, 0.1f, 0.5f}, gilt);
                }
        if (kind == "dragon") {  // horns sweep back, spines follow the crown
            for (const float side : {-1.f, 1.f}) {
                limb({{side * 0.62f, 0.85f, 0.62f},
                      {side * 1.05f, 1.25f, 0.35f},
                      {side * 1.28f, 1.85f, -0.25f},
                      {side * 1.14f, 2.35f, -0.62f},
                      {side * 1.24f, 2.68f, -0.56f}},
                     {0.17f, 0.17f, 0.14f, 0.09f, 0.01f}, plain(trim, 0.85f));
                limb({{side * 1.22f, 1.7f, -0.12f}, {side * 1.52f, 1.95f, -0.22f}, {side * 1.66f, 2.3f, -0.2f}},
                     {0.08f, 0.07f, 0.01f}, plain(trim, 0.85f));
                leaf({{side * 0.98f, 0.32f, 0.35f},
                      {side * 1.28f, 0.42f, 0.05f},
                      {side * 1.52f, 0.80f, -0.35f},
                      {side * 1.62f, 1.22f, -0.75f}},
                     {0.10f, 0.20f, 0.14f, 0.01f}, {side, 0.2f, 0.6f}, gilt);
            }
            for (int i = 0; i < 4; ++i) {
                const float a = 0.55f - 0.55f * float(i);
                const Vec root{0, 1.22f * std::cos(a), 1.15f * std::sin(a)};
                leaf({root, root * 1.25f, root * 1.6f + Vec{0, 0.1f, -0.25f}}, {0.22f, 0.16f, 0.01f}, {1, 0, 0},
                     plain(gem, 0.6f, 0.5f), 0.05f);
            }
            return;
        }
        limb({{0, 1.3f, -0.05f}, {0, 1.62f, -0.05f}, {0, 1.95f, -0.05f}}, {0.16f, 0.08f, 0.05f}, plain(trim, 0.85f));
        if (kind == "pheasant") {  // two feathers as long as an arm
            ball({0, 1.95f, -0.05f}, {0.16f, 0.16f, 0.16f}, plain(plumes, 0.1f));
            const Surface barred = [=](float, float v) {
                const float bar = std::sin(v * 60);
                return Finish{v > 0.88f    ? plumes
                              : bar > 0.3f ? Colour{0.95f, 0.80f, 0.48f}
                                           : Colour{0.45f, 0.24f, 0.10f},
                              0.2f};
            };
            for (const float side : {-1.f, 1.f})
                leaf({{side * 0.42f, 1.2f, 0.25f},
                      {side * 0.95f, 2.15f, 0.1f},
                      {side * 2.0f, 2.85f, -0.7f},
                      {side * 3.2f, 2.75f, -1.9f},
                      {side * 4.0f, 1.9f, -2.9f}},
                     {0.07f, 0.13f, 0.15f, 0.13f, 0.02f}, {side * 0.3f, 0.4f, 1}, barred, 0.06f);
            return;
        }
        const Surface plume = [=](float u, float v) {
            return Finish{plumes * (0.65f + 0.4f * std::abs(std::sin(u * 25)) + 0.1f * v), 0.1f};
        };
        const float grand = kind == "phoenix" ? 1.35f : 1.f;
        const std::vector<Vec> way{{0, 1.85f, -0.05f},
                                   {0, 1.85f + 0.35f * grand, -0.25f},
                                   {0, 1.85f + 0.25f * grand, -0.75f * grand},
                                   {0, 1.5f, -1.25f * grand},
                                   {0, 0.6f, -1.45f * grand}};
        const std::vector<float> radii{0.06f, 0.17f * grand, 0.24f * grand, 0.20f * grand, 0.02f};
        if (!o.close) return limb(way, radii, plume);
        tuft(way, {radii[0], radii[1], radii[2], radii[3], 0.14f}, 90, 0.030f, plumes);
    }
    /// What stands on the hair of the learned: a scholar's cloth, a lotus, a phoenix, a crown of rays.
    void crown(const std::string& kind) const {
        const Colour gold = o.colour("trim", mixed(o.metal, {1.0f, 0.78f, 0.36f}, 0.4f)),
                     gem = o.colour("gem", {0.35f, 0.85f, 0.62f});
        const Surface gilt = o.portrait ? petalOf(gold, gold * 0.4f) : rimmed(gold, mixed(gold, {1, 1, 1}, 0.4f));
        const float thin = o.portrait ? 0.018f : 0.035f, y = o.female ? 1.05f : 1.18f, z = o.female ? 0.42f : -0.05f;
        if (kind == "scarf") {
            const Surface cloth = plain(o.colour("plume", o.cloth), 0.1f);
            ball({0, 1.28f, -0.28f}, {0.46f, 0.44f, 0.46f}, cloth);
            for (const float side : {-1.f, 1.f})
                leaf({{side * 0.2f, 1.15f, -0.68f},
                      {side * 0.42f, 0.5f, -1.25f},
                      {side * 0.46f, -0.9f, -1.5f},
                      {side * 0.75f, -2.4f, -1.75f}},
                     {0.14f, 0.17f, 0.19f, 0.23f}, {0, 0.2f, -1}, cloth);
        } else if (kind == "hat") {
            const bool isHeros = isHero(o);  // his face is to be seen
            strawHat(s, isHeros ? at(0, 0.70f, -0.18f) : at(0, 0.64f, -0.04f),
                     (up + face * (isHeros ? -0.24f : 0.03f)).unit(), face, (isHeros ? 2.1f : 2.35f) * size,
                     1.05f * size, o.close);
        } else if (kind == "official") {  // a judge's black cap, its two wings as straight as the law
            const Surface cloth = plain(o.colour("plume", {0.07f, 0.06f, 0.08f}), 0.35f);
            ball({0, 0.88f, -0.12f}, {0.96f, 0.50f, 0.98f}, cloth);
            ball({0, 1.34f, -0.38f}, {0.66f, 0.56f, 0.50f}, cloth);
            for (const float side : {-1.f, 1.f})
                leaf({{side * 0.5f, 0.98f, -0.72f},
                      {side * 1.2f, 1.02f, -0.76f},
                      {side * 2.1f, 1.08f, -0.76f},
                      {side * 2.35f, 1.08f, -0.76f}},
                     {0.07f, 0.12f, 0.24f, 0.10f}, {0, 0.1f, 1}, cloth, 0.03f);
            ball({0, 0.98f, 0.82f}, {0.15f, 0.18f, 0.07f}, plain(gem, 0.85f, 0.5f));
        } else if (kind == "lotus") {
            for (int i = -3; i <= 3; ++i) {
                const float a = 0.42f * float(i), high = 0.62f - 0.06f * std::abs(float(i));
                const Vec out{std::sin(a), 0, std::cos(a)};
                leaf({Vec{0, y, z} + out * 0.28f, Vec{0, y + 0.5f * high, z} + out * 0.48f,
                      Vec{0, y + high, z} + out * 0.42f},
                     {0.08f, 0.16f, 0.01f}, out, gilt);
            }
            ball({0, y + 0.42f, z + 0.2f}, {0.13f, 0.16f, 0.13f}, plain(gem, 0.8f, 0.6f));
        } else if (kind == "phoenix" || kind == "rays") {
            const float slim = o.portrait ? 0.62f : 1;
            for (int i = -4; i <= 4; ++i) {  // a band, higher in the middle
                const float a = 0.24f * float(i);
                ball({0.82f * std::sin(a), y + 0.06f, z - 0.42f + 0.55f * std::cos(a)},
                     {0.12f, (0.10f + 0.05f * std::cos(2 * a)) * slim, 0.05f}, plain(gold, 0.88f));
            }
            leaf({{0, y, z + 0.12f}, {0, y + 0.5f, z + 0.10f}, {0, y + (kind == "rays" ? 1.35f : 1.1f), z - 0.05f}},
                 {0.10f, 0.17f * slim, 0.01f}, {0, 0, 1}, gilt, thin);
            const int wings = o.portrait ? 5 : kind == "rays" ? 3 : 2;
            const float apart = o.portrait ? 0.5f : 1;
            for (const float side : {-1.f, 1.f})
                for (int i = 0; i < wings; ++i) {  // wings beside the flame
                    const float k = apart * float(i);
                    leaf({{side * (0.18f + 0.05f * k), y + 0.02f, z + 0.08f - 0.05f * k},
                          {side * (0.52f + 0.14f * k), y + 0.26f - 0.10f * k, z - 0.05f},
                          {side * (0.62f + 0.30f * k), y + 0.92f - 0.27f * k, z - 0.28f}},
                         {0.07f * slim, 0.12f * slim, 0.01f}, {0, 0.1f, 1}, gilt, thin);
                }
            ball({0, y + 0.12f, z + 0.16f}, {0.14f, 0.18f, 0.08f}, plain(gem, 0.85f, 0.5f));
            for (const float side : {-1.f, 1.f})  // strings of beads from a lady's
                for (int i = 0; i < (o.female ? 5 : 0); ++i)
                    ball({side * (0.95f + 0.02f * float(i)), 0.95f - 0.24f * float(i), 0.25f}, {0.05f, 0.075f, 0.05f},
                         plain(i % 2 ? gem : gold, 0.85f));
        }
    }
    /// Thin stone or gold, darker where it grows, with a bright edge and veins.
    static Surface petalOf(Colour stone, Colour gem) {
        return [=](float u, float v) {
            const float aside = std::abs(2 * u - 1), vein = std::pow(std::abs(std::sin(9 * pi * u)), 6.f);
            Colour c = mixed(mixed(stone * 0.62f, gem * 0.75f, 0.45f), stone, softly(0.05f, 0.75f, v));
            c = mixed(c, stone * 0.72f, 0.35f * vein * (1 - v));
            return Finish{mixed(c, {1, 0.97f, 0.92f}, 0.5f * std::max(softly(0.72f, 0.95f, aside), softly(0.8f, 1, v))),
                          0.6f, 0.06f};
        };
    }
    void knot() const {  // with its crown and pin
        const Colour gold = mixed(o.metal, {0.95f, 0.72f, 0.32f}, 0.4f);
        const Surface hair = strands(o.close ? 13 : 6);
        ball({0, 1.42f, -0.28f}, {0.26f, 0.34f, 0.26f}, hair);
        if (o.portrait) coiled({0, 1.42f, -0.28f}, {0.26f, 0.34f, 0.26f});
        const auto named = o.ornaments.find("crown");
        const bool crown =
            o.splendour >= 3 && (named == o.ornaments.end() || (named->second != "none" && named->second != "scarf"));
        if (isByHand() && !crown) return corded();
        const float high = crown ? 0.34f : 0.14f;
        const auto ring = [&](float y, float wide, float shift) {
            return Ring{at(0, y, -0.28f + shift), right * (-wide * size), face * (wide * 0.9f * size)};
        };
        const Colour wrap = crown ? gold : o.cloth;
        s.tube({ring(1.22f, 0.29f, 0), ring(1.24f, 0.33f, 0), ring(1.22f + high * 0.5f, 0.30f, 0.01f),
                ring(1.22f + high, 0.36f, 0.03f), ring(1.23f + high, 0.30f, 0.03f)},
               [=](float u, float v) {
                   const bool cut = crown && std::abs(std::sin(u * pi * 7)) < 0.16f && v > 0.3f && v < 0.75f;
                   return Finish{wrap * (cut ? 0.45f : 1.f), crown ? 0.85f : 0.15f};
               });
        if (crown)
            for (const float side : {-0.2f, 0.f, 0.2f})
                limb({{side, 1.45f, 0.06f}, {side * 1.5f, side == 0 ? 2.1f : 1.85f, 0.08f}}, {0.07f, 0.015f},
                     plain(gold, 0.85f));
        limb({{-0.62f, 1.36f, -0.28f}, {0.62f, 1.40f, -0.28f}}, {0.035f, 0.035f}, plain(gold, 0.85f));
    }
    /// A plain man's knot is tied with a cord and held by a wooden pin.
    void corded() const {
        for (int turn = 0; turn < 3; ++turn) {
            std::vector<Vec> way;
            for (int i = 0; i <= 16; ++i) {
                const float a = pi * float(i) / 8;
                way.push_back({0.30f * std::sin(a), 1.29f + 0.065f * float(turn) + 0.02f * std::sin(a + float(turn)),
                               -0.28f + 0.29f * std::cos(a)});
            }
            limb(way, std::vector<float>(way.size(), 0.040f), plain(o.cloth, 0.15f));
        }
        limb({{-0.60f, 1.44f, -0.28f}, {0.40f, 1.50f, -0.28f}, {0.50f, 1.51f, -0.28f}, {0.58f, 1.52f, -0.28f}},
             {0.022f, 0.030f, 0.026f, 0.046f}, plain({0.40f, 0.25f, 0.14f}, 0.4f));
    }
    /// Hairs wound about a knot, some of them loose.
    void coiled(Vec middle, Vec half) const {
        Sculpture hairs(false);
        for (int k = 0; k < (isByHand() ? 420 : 170); ++k) {
            const float turn = 2 * pi * chance(k, 12.98f), lean = 0.9f * (chance(k, 78.23f) - 0.3f),
                        tone = 0.5f * chance(k, 39.35f) + 0.5f * chance(int(turn * 3), 57.3f),
                        lock = isByHand() ? std::abs(std::sin(2.5f * turn)) : 0,  // five of them, twisted together
                off = k % 17 ? 1.01f + 0.05f * tone : 1.12f;
            std::vector<Vec> hair;
            for (int i = 0; i < 6; ++i) {
                const float t = float(i) / 5, high = std::lerp(-1.25f, 1.35f, t),
                            around = turn + (isByHand() ? 2.4f + 0.3f * lean : lean * 2.2f) * t;
                hair.push_back(middle + Vec{std::cos(high) * std::cos(around) * half.x, std::sin(high) * half.y,
                                            std::cos(high) * std::sin(around) * half.z} *
                                            (off + 0.20f * lock * softly(0.40f, 0.65f, t)));  // not below the cord
            }
            strand(hairs, hair, k % 17 ? 0.013f : 0.005f,
                   o.hair * (1 + 0.5f * lock) + Colour{0.06f, 0.045f, 0.035f} * lock, tone, o.hair * 0.7f, 1 + lock);
        }
        s.add(hairs);
    }
    /// A king of the dead has no flesh left.
    void death(const Pose& pose) const {
        const float large = 1.16f * size;
        addSkull(s, {at(0, 0.02f, 0.06f), right * -large, up * large, face * large}, o.hair,
                 o.colour("gem", {0.4f, 1, 0.8f}), 0.05f + 0.30f * std::max(0.f, pose.lean));
        if (const std::string helm = o.wears("helm"); !helm.empty()) helmet(helm);
    }
    /// A spirit's: two eyes burn in the darkness below it.
    void hood(const Pose& pose) const {
        const Colour cloth = o.colour("scarf", o.cloth);
        const auto ring = [&](float front, float high, float wide, float tall) {
            return Ring{at(0, high, front), right * (-wide * size), up * (tall * size)};
        };
        const std::vector<Ring> folds{
            ring(0.30f, 0.02f, 0.78f, 0.90f),  ring(0.86f, 0.04f, 0.82f, 0.98f),  ring(1.10f, 0.08f, 0.90f, 1.10f),
            ring(1.00f, 0.10f, 1.02f, 1.22f),  ring(0.50f, 0.10f, 1.10f, 1.26f),  ring(-0.10f, 0.12f, 1.08f, 1.24f),
            ring(-0.66f, 0.16f, 0.92f, 1.06f), ring(-1.12f, 0.30f, 0.58f, 0.66f), ring(-1.50f, 0.50f, 0.02f, 0.02f)};
        s.tube(
            rounder(folds, o.close ? 6 : 2),
            [=, hem = o.colour("trim", o.metal)](float u, float v) {
                const float crease = std::sin(7 * v + 2 * pi * (5 * u + 0.5f * std::sin(4 * pi * u)));
                if (v > 0.27f && v < 0.33f) return Finish{hem, 0.6f, 0, 0.006f};
                return Finish{
                    cloth * (v < 0.27f ? 0.10f : 0.92f + 0.16f * crease), 0, 0, 0.004f * (1 + crease), false, true};
            },
            o.close ? 72 : 24, [](float u, float v) {  // drawn up to a point over the brow
                const float peak = u - 0.25f;
                return 1 + 0.16f * std::exp(-peak * peak / 0.004f) +
                       0.035f * softly(0.1f, 0.4f, v) * std::sin(2 * pi * 7 * u + 9 * v);
            });
        ball({0, -1.08f, 0}, {0.84f, 0.42f, 0.84f}, plain(cloth * 0.9f));
        shadowedFace(pose);
    }
    void shadowedFace(const Pose& pose) const {
        s.shell(
            o.close ? 90 : 16, o.close ? 90 : 20,
            [&](float u, float v) {
                const float low = std::lerp(0.05f, 1.f, v);
                return at(Head::way(u, low).direction() * (0.96f * head.radius(u, low)));
            },
            [](float, float) {
                return Finish{{0.17f, 0.09f, 0.06f}, 0.1f, 0, -1, false, true};
            });
        const Surface fiery = plain(mixed(o.colour("gem", {1, 0.5f, 0.1f}), {1, 1, 0.7f}, 0.45f), 0.1f, 2.6f);
        for (const float side : {-1.f, 1.f}) {
            limb({{side * 0.16f, -0.06f, 0.74f}, {side * 0.36f, 0.05f, 0.76f}, {side * 0.60f, 0.24f, 0.66f}},
                 {0.05f, 0.125f, 0.02f}, fiery);
            s.burn(Tongue::of(at(side * 0.42f, 0.06f, 0.84f), (right * -side * 0.5f + up * 0.8f) * (0.75f * size),
                              0.11f * size, pose.whirl, 0.5f * side));
        }
    }
    void vows() const {  // burnt into a monk's head
        for (int i = 0; i < 6; ++i)
            ball({i % 2 ? 0.20f : -0.20f, 0.90f + 0.10f * float(i / 2), 0.72f - 0.22f * float(i / 2)},
                 {0.05f, 0.03f, 0.05f}, plain({0.45f, 0.28f, 0.20f}));
    }
    void buns() const {  // a girl's: two, tied with ribbons
        for (const float side : {-1.f, 1.f}) {
            ball({side * 0.66f, 1.12f, -0.10f}, {0.34f, 0.33f, 0.34f}, strands(9));
            limb({{side * 0.42f, 0.92f, 0.10f}, {side * 0.60f, 0.86f, 0.16f}, {side * 0.84f, 0.86f, 0.06f}},
                 {0.035f, 0.045f, 0.035f}, plain(o.cloth, 0.1f));
            leaf({{side * 0.80f, 0.90f, 0.04f}, {side * 1.00f, 0.45f, 0.06f}, {side * 0.98f, -0.10f, 0.10f}},
                 {0.03f, 0.06f, 0.05f}, {side, 0, 0.6f}, plain(o.cloth, 0.1f));
        }
        if (o.female) downTheBack();
    }
    void bun() const {  // a grandmother's, on the back of her head
        ball({0, 0.98f, -0.78f}, {0.44f, 0.42f, 0.40f}, strands(9));
        for (const float side : {-1.f, 1.f})
            limb({{0, 1.05f, -0.70f}, {side * 0.78f, 1.22f, -0.74f}}, {0.035f, 0.035f}, plain(o.metal, 0.7f));
    }
    void downTheBack() const {
        const Vec back = b.chest - b.ahead * 0.165f;
        s.limb({at(0, 0.35f, -0.62f), at(0, -0.35f, -0.78f), at(0, -1.0f, -0.84f), back + b.up * 0.02f,
                back - b.up * 0.14f, back - b.up * 0.36f - b.ahead * 0.03f},
               {0.085f, 0.100f, 0.096f, 0.090f, 0.078f, 0.012f}, strands(o.close ? 13 : 6));
    }
    void loops() const {  // a lady's hair, pinned up in two loops, and long down her back
        const Colour gold = mixed(o.metal, {1.0f, 0.78f, 0.36f}, 0.5f);
        const Surface hair = strands(o.close ? 13 : 6);
        ball({0, 1.25f, -0.35f}, {0.42f, 0.34f, 0.38f}, hair);
        const bool grand = o.splendour >= 3;
        for (const float side : {-1.f, 1.f}) {
            if (grand)
                limb({{side * 0.12f, 1.3f, -0.3f},
                      {side * 0.36f, 1.95f, -0.3f},
                      {side * 0.74f, 2.05f, -0.32f},
                      {side * 0.72f, 1.5f, -0.36f},
                      {side * 0.3f, 1.18f, -0.36f}},
                     {0.13f, 0.12f, 0.11f, 0.12f, 0.12f}, hair);
            if (!o.close)
                limb({{side * 0.70f, 0.55f, 0.50f},
                      {side * 0.83f, 0.05f, 0.42f},
                      {side * 0.80f, -0.6f, 0.40f},
                      {side * 0.66f, -1.45f, 0.52f}},
                     {0.05f, 0.085f, 0.075f, 0.008f}, hair);
            // pins with beads
            const float out = grand ? 0.62f : 0.55f;
            limb({{side * 0.2f, 1.2f, 0.1f}, {side * (out + 0.35f), 1.28f, 0.1f}}, {0.03f, 0.025f}, plain(gold, 0.85f));
            for (int i = 0; i < 3; ++i)
                ball({side * (out + 0.33f), 1.14f - 0.15f * float(i), 0.1f}, {0.045f, 0.055f, 0.045f},
                     plain(i == 2 ? Colour{0.9f, 0.2f, 0.25f} : gold, 0.8f));
        }
        if (!grand)  // a coil over the crown
            limb({{0.34f, 1.12f, -0.30f},
                  {0.40f, 1.62f, -0.26f},
                  {0.02f, 1.98f, -0.28f},
                  {-0.38f, 1.66f, -0.32f},
                  {-0.26f, 1.14f, -0.40f}},
                 {0.16f, 0.20f, 0.22f, 0.19f, 0.14f}, hair);
        // a flower of gold over the forehead
        for (int i = -2; i <= 2; ++i)
            ball({0.17f * float(i), 1.16f - 0.03f * float(i * i), 0.62f - 0.035f * float(i * i)},
                 {0.085f, i == 0 ? 0.17f : 0.11f, 0.05f}, plain(i == 0 ? Colour{0.9f, 0.2f, 0.3f} : gold, 0.85f));
        downTheBack();
    }

private:
    /// Skulls are modelled as high as helmets need them; from near, hair would make a cone of one.
    static float lowered(float high) { return high > 0.5f ? 0.5f + 0.82f * (high - 0.5f) : high; }

    Sculpture& s;
    const Outfit& o;
    const Bones& b;
    const Head& head;
    float size;
    Vec up, right, face;
    bool isLow;
};

}  // namespace

std::string faceName(const Outfit& o) {
    if (const std::string likeness = o.wears("likeness"); o.portrait && !likeness.empty()) return likeness;
    static const char* const faces[3][2] = {{"hero", "heroine"}, {"mage", "sorceress"}, {"taoist", "fairy"}};
    return o.face.empty() ? faces[int(o.cut)][o.female] : o.face;  // each school has faces of its own
}

std::function<Vec(Vec)> placesOnHead(const Outfit& o, const Bones& b, const Pose& pose) {
    Sculpture none;
    const Bust bust(none, o, b, pose);
    return bust.places();
}

float hairlineOf(const Outfit& o, float around) { return Bust::hairline(o).at(around); }

void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const Bust bust(s, o, b, pose);
    if (o.face == "djinn") return bust.hood(pose);
    if (o.face != "bones") bust.skin();
    if (o.beard && !o.shaven) bust.beard();
    const std::string helm = o.wears("helm"), crown = o.wears("crown");
    if (helm == "linen") return bust.shroud();
    if (o.face == "bones") return bust.death(pose);
    if (o.wears("hair") == "shorn") return bust.vows();
    if (!helm.empty() && helm != "band") {
        bust.helmet(helm);
        if (!o.female) return;
        bust.tail();
        for (const float side : {-1.f, 1.f})  // she shows some hair
            bust.limb({{side * 0.74f, 0.2f, 0.55f},
                       {side * 0.90f, -0.7f, 0.5f},
                       {side * 0.96f, -1.7f, 0.80f},
                       {side * 0.84f, -2.7f, 1.0f}},
                      {0.07f, 0.13f, 0.13f, 0.01f}, bust.strands(5));
        return;
    }
    bust.hair();
    if (o.portrait && !o.female && featuresOf(faceName(o)).age >= 1) bust.brows();
    if (o.close && o.cut != Outfit::Cut::Armour) bust.locks();
    if (o.female && o.cut == Outfit::Cut::Armour) bust.tail();
    if (o.wears("hair") == "buns") bust.buns();
    else if (o.wears("hair") == "bun") bust.bun();
    else if (o.female) bust.loops();
    else if (crown != "official" && crown != "hat") bust.knot();
    if (helm == "band") bust.band(o.colour("plume", {0.72f, 0.12f, 0.08f}), false);
    if (!crown.empty()) bust.crown(crown);
}

void addBeard(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) { Bust(s, o, b, pose).beard(); }

Sculpture emptyHelmet(const Outfit& o) {
    Sculpture s;
    const Pose pose;
    const Bones bones(pose, o.female);
    const Bust bust(s, o, bones, pose);
    bust.helmet(o.wears("helm"));
    bust.ball({0, 0.05f, -0.04f}, {0.98f, 1.10f, 1.0f}, plain({0.05f, 0.03f, 0.03f}));
    return s;
}

}  // namespace art
