/*
 * Models the hair of a head and adds it to the sculpture that the given Bust draws into. A shell
 * over the skull comes first, near figures get single hairs laid over it, and a style chosen from
 * sex, outfit and ornaments is set on top. Below a helmet just the hanging parts are built,
 * without the shell. The styles are lists of points in the measure of the head, x to the left, y
 * up and z ahead, which the helpers of Bust carry into the model. Hair down the back also takes
 * points from the body, so that it joins the two.
 */
#include "art/figures/model/Hair.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/Visage.h"

namespace art {
namespace {

// Holds a copy of the Bust it is given. Its methods can be const and still add to the caller's
// sculpture, which they reach through s.
class Hair : public Bust {
public:
    explicit Hair(const Bust& on) : Bust(on) {}

    // The hair ornament is asked before the sex, so "buns" and "bun" go to anyone who wears them.
    // Without them a woman gets loops and a man a knot, which is left out under the five crowns
    // named here. A woman in armour gets the tail besides her style.
    void all() const {
        combedBack();
        if (o.portrait && !o.female && features().age >= 1) addBrows(*this);
        if (o.close && o.cut != Outfit::Cut::Armour) locks();
        if (o.female && o.cut == Outfit::Cut::Armour) tail();
        const std::string kind = o.wears("hair"), crown = o.wears("crown");
        if (kind == "buns") buns();
        else if (kind == "bun") bun();
        else if (o.female) loops();
        else if (!std::set<std::string>{"official", "kerchief", "hat", "lofty", "board"}.contains(crown)) knot();
    }
    void belowHelmet() const {
        tail();
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.74f, 0.2f, 0.55f},
                  {side * 0.90f, -0.7f, 0.5f},
                  {side * 0.96f, -1.7f, 0.80f},
                  {side * 0.84f, -2.7f, 1.0f}},
                 {0.07f, 0.13f, 0.13f, 0.01f}, strands(5));
    }

private:
    /// From the forehead.
    void combedBack() const {
        // The brim is the one that hairlineOf() reports, and combed() roots its hairs along it, so
        // shell and hairs begin at the same place.
        const Brim line = hairline(o);
        // For a near figure the shell is sunk by 0.028, which leaves room for the hairs of
        // combed().
        const float full = o.female ? 0.17f : 0.13f, under = o.close ? 0.028f : 0;  // single hairs lie over it
        if (o.close) combed(line, full);
        cap(
            line,
            [&](float u, float v, float t) {
                // The wave has about 25 crests around the head (160 / 2 pi). Near figures do
                // without it, as their hairs give the relief.
                const float wave = o.close ? 0 : 0.012f * std::sin(u * 160), angle = std::abs(Head::way(u, v).around);
                const bool ear = angle > 1.2f && angle < 2.f && v < 0.6f;  // it lies over the hair
                // The skull is smoothed and may lie below the real skin, so away from the ears the
                // hair is kept at least 0.05 above the skin, or 0.022 for a near figure. At the
                // ear that floor is dropped, otherwise the hair would swell over it.
                const float thick = head.skull(u, v) + full + wave - under, skin = head.radius(u, v);
                // At the brim the shell starts 0.02 under the skin for a near figure and 0.004
                // above it for others, and has its full thickness by t = 0.26. That way it has no
                // visible step at the forehead.
                return std::lerp(skin + (o.close ? -0.02f : 0.004f),
                                 ear ? thick : std::max(thick, skin + 0.05f - under), softly(0, 0.26f, t));
            },
            [hair = strands(o.close ? 60 : 14), close = o.close, fine = isFine(o), scalp = features().skin * 0.80f](
                float u, float v) {
                Finish f = hair(u, v);
                if (close) {
                    // Darkened, because it is the ground seen between the hairs. With fine hair
                    // the lowest part takes on the scalp's colour, so the hairline thins out
                    // instead of ending at an edge.
                    f.colour = mixed(f.colour * 0.74f, scalp, fine ? softly(0.18f, 0.03f, v) : 0);
                    return f;
                }
                const float brow = softly(0.62f, 0.5f, std::abs(2 * u - 1));  // it begins softly there
                f.colour = mixed(f.colour, {0.72f, 0.54f, 0.44f}, 0.5f * brow * softly(0.07f, 0, v));
                return f;
            });
    }
    /// Hair by hair from the forehead and the neck up to where it is bound. Neighbours share a lock and its tone, a few
    /// have slipped out of it.
    void combed(const Brim& line, float thick) const {
        // Gathered in a sculpture of their own and added to s in one go at the end.
        Sculpture hairs(false);
        const Vec bound = Vec{0, 1, -0.35f}.unit();
        const Colour skin = features().skin * 0.86f;
        constexpr float deep = 0.020f, sunk = 0.012f;  // how far locks lie apart
        const bool fine = o.portrait || isFine(o);
        // The coarse setting has fewer hairs but makes them twice as wide, 0.025 against 0.0125,
        // so that they still cover the shell.
        for (int k = 0; k < (fine ? 1500 : 400); ++k) {
            // The second argument of chance() differs from use to use, so that place, tone and
            // root of one hair do not follow each other. The middle half of u spans just 51
            // degrees to either side of the face, so the forehead gets the densest hair.
            const float u = chance(k, 12.98f), around = Head::way(u, 0).around, own = chance(k, 39.35f);
            // About 46 locks go around the head. The hair's own share blurs their borders: at u =
            // 0.49 the product is 22.54, so a hair with own = 0.2 stays in lock 22 and one with
            // 0.95 joins lock 23.
            const int lock = int(u * 46 + 0.5f * own);
            // One hair in 37 is loose, which makes 41 of 1500.
            const float tone = 0.45f * own + 0.55f * chance(lock, 57.3f), loose = k % 37 ? 0 : 0.035f + 0.05f * own;
            // Roots scatter about the brim. The cube keeps most hairs near it and lets few grow
            // lower: 0.5 takes off 0.0125, 1 takes off 0.10. The product of two chances spreads
            // roots up to 0.42 further up, thinning out with the distance.
            const float grown = chance(k, 27.1f), from = line.at(around) - 0.10f * grown * grown * grown + 0.03f +
                                                         (isFine(o) ? 0.09f * chance(k, 63.1f) : 0) +
                                                         0.42f * chance(k, 78.23f) * chance(k, 51.7f);
            // The sideways shift belongs to the lock and the shift in depth to the single hair, so
            // a lock stays together on its way up.
            const Vec start = Head::Way{around, from}.direction(),
                      drawn = (bound + Vec{0.16f * (chance(lock, 93.99f) - 0.5f), 0, 0.1f * (own - 0.5f)}).unit();
            std::vector<Vec> hair;
            // The path stops at 0.88, short of the binding point, so the hairs of a lock do not
            // all run into one spot.
            for (const float t : {0.f, 0.08f, 0.20f, 0.40f, 0.64f, 0.88f}) {
                const Vec way = mix(start, drawn, t).unit();
                const float rise = softly(-0.04f, 0.20f, t);  // close to the skin where it grows
                // Tone also sets the depth: tone 0 lies 0.012 below the hair's surface and tone 1
                // lies 0.008 above it, so that locks overlap. A loose hair bows out most at
                // mid-length, where sin(3t) is near 1, and still starts at the skin, where it is
                // 0.
                hair.push_back(way * (covered(way, thick * rise) - 0.050f * (1 - rise) - sunk + deep * tone +
                                      loose * std::sin(3 * t)));
            }
            // Hairs that grow low on the forehead are also thinner, by up to 0.006. The
            // subtraction belongs to the bound hairs alone; a loose one is 0.005 wide throughout.
            strand(hairs, hair, loose > 0 ? 0.005f : (fine ? 0.0125f : 0.025f) - 0.006f * grown * grown * grown, o.hair,
                   tone, skin);
        }
        s.add(hairs);
    }
    /// What frames a face seen from near: a lady's hair swept aside from its parting, a man's loose locks.
    void locks() const {
        const Surface hair = strands(12);
        for (const float side : {-1.f, 1.f})
            if (o.female) {
                // Two strands to a side. The second is drawn 5.5% of the way towards v = 0.2 and
                // lies 0.055 deeper, so the first overlaps it: its start at v = 0.795 becomes
                // about 0.762.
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
                // With a bun the hair is pinned up, so nothing hangs before the ears or shoulders.
                if (o.wears("hair") == "bun") continue;
                tuft({{side * 0.60f, 0.68f, 0.76f},
                      {side * 0.86f, 0.24f, 0.64f},
                      {side * 0.92f, -0.35f, 0.52f},
                      {side * 0.80f, -0.95f, 0.60f},
                      {side * 0.92f, -1.55f, 0.66f}},
                     {0.03f, 0.055f, 0.060f, 0.070f, 0.04f}, 26, 0.020f, o.hair);
                flowing(side, side > 0 ? 1 : 0.6f);  // before each shoulder, not alike
            } else if (!o.beard && o.wears("hair").empty()) {
                // Fine hair has fewer hairs as well as thinner ones: int(16 * 0.6) gives 9.
                const float thin = isFine(o) ? 0.6f : 1;
                tuft({{side * 0.66f, 0.44f, 0.52f},
                      {side * 0.77f, 0.20f, 0.46f},
                      {side * 0.80f, -0.15f, 0.36f},
                      {side * 0.72f, -0.70f, 0.40f}},
                     {0.02f, 0.045f * thin, 0.050f * thin, 0.030f}, int(16 * thin), 0.018f * thin, o.hair);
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
        // Length moves just the last two points. At 1 the hair ends at y = -3.5, at 0.6 at -2.78,
        // while the way around the shoulder stays the same.
        const std::vector<Vec> way{{side * 0.74f, 0.10f, -0.10f},
                                   {side * 0.98f, -0.75f, 0.22f},
                                   {side * 0.98f, -1.45f, 0.86f},
                                   {side * 0.90f, -1.6f - 0.9f * length, 1.26f},
                                   {side * 1.04f, -1.7f - 1.8f * length, 1.24f}};
        limb(way, {0.08f, 0.150f, 0.155f, 0.115f, 0.006f}, strands(12));
        // Single hairs follow the same path with slightly larger radii, so that they lie on the
        // solid strand and not inside it. Keep the two lists in step.
        tuft(way, {0.10f, 0.165f, 0.175f, 0.15f, 0.03f}, 80, 0.018f, o.hair, 0.9f);
    }
    void knot() const {  // with its crown and pin
        const Colour gold = mixed(o.metal, {0.95f, 0.72f, 0.32f}, 0.4f);
        const Surface hair = strands(o.close ? 13 : 6);
        ball({0, 1.42f, -0.28f}, {0.26f, 0.34f, 0.26f}, hair);
        // Must get the same middle and half as the ball above, or the hairs float off it or sink
        // into it.
        if (o.portrait) coiled({0, 1.42f, -0.28f}, {0.26f, 0.34f, 0.26f});
        const auto named = o.ornaments.find("crown");
        const std::string kind = named == o.ornaments.end() ? "" : named->second;
        // A splendid figure without any crown ornament has kind "" and so still gets the gold
        // crown; "none" is what turns it off.
        const bool crown = o.splendour >= 3 && kind != "none" && kind != "scarf" && kind != "plum";
        const float high = crown ? 0.34f : 0.14f;
        const auto ring = [&](float y, float wide, float shift) {
            return Ring{at(0, y, -0.28f + shift), right * (-wide * size), face * (wide * 0.9f * size)};
        };
        const Colour wrap = crown ? gold : o.cloth;
        // Heights hang on high: the rim ends at 1.57 with a crown and at 1.37 with a plain cloth
        // wrap. The last ring is narrower, which turns the edge inwards.
        s.tube({ring(1.22f, 0.29f, 0), ring(1.24f, 0.33f, 0), ring(1.22f + high * 0.5f, 0.30f, 0.01f),
                ring(1.22f + high, 0.36f, 0.03f), ring(1.23f + high, 0.30f, 0.03f)},
               [=](float u, float v) {
                   // The sine passes zero seven times around, which gives seven dark slots in the
                   // middle of the crown's height.
                   const bool cut = crown && std::abs(std::sin(u * pi * 7)) < 0.16f && v > 0.3f && v < 0.75f;
                   return Finish{wrap * (cut ? 0.45f : 1.f), crown ? 0.85f : 0.15f};
               });
        if (crown)  // a plate before it, rounded as a cloud is
            leaf({{0, 1.28f, 0.05f}, {0, 1.52f, 0.09f}, {0, 1.74f, 0.07f}, {0, 1.90f, 0.02f}},
                 {0.10f, 0.19f, 0.16f, 0.03f}, {0, 0.1f, 1}, plain(gold, 0.85f));
        limb({{-0.62f, 1.36f, -0.28f}, {0.62f, 1.40f, -0.28f}}, {0.035f, 0.035f}, plain(gold, 0.85f));
    }
    /// Hairs wound about a knot, some of them loose.
    void coiled(Vec middle, Vec half) const {
        Sculpture hairs(false);
        // Hairs run from -1.25 to 1.35 radians, short of both poles, and turn as they climb. Lean
        // reaches from -0.27 to 0.63, so most wind the same way. Ten of the 170, one in 17, stand
        // off at 1.12 times the knot's size. Tone is partly shared by up to nineteen sectors,
        // since turn * 3 stays below 18.9.
        for (int k = 0; k < 170; ++k) {
            const float turn = 2 * pi * chance(k, 12.98f), lean = 0.9f * (chance(k, 78.23f) - 0.3f),
                        tone = 0.5f * chance(k, 39.35f) + 0.5f * chance(int(turn * 3), 57.3f),
                        off = k % 17 ? 1.01f + 0.05f * tone : 1.12f;
            std::vector<Vec> hair;
            for (int i = 0; i < 6; ++i) {
                const float t = float(i) / 5, high = std::lerp(-1.25f, 1.35f, t), around = turn + lean * 2.2f * t;
                hair.push_back(middle + Vec{std::cos(high) * std::cos(around) * half.x, std::sin(high) * half.y,
                                            std::cos(high) * std::sin(around) * half.z} *
                                            off);
            }
            strand(hairs, hair, k % 17 ? 0.013f : 0.005f, o.hair, tone, o.hair * 0.7f);
        }
        s.add(hairs);
    }
    void buns() const {  // a girl's: two, tied with ribbons
        for (const float side : {-1.f, 1.f}) {
            ball({side * 0.66f, 1.12f, -0.10f}, {0.34f, 0.33f, 0.34f}, strands(9));
            limb({{side * 0.42f, 0.92f, 0.10f}, {side * 0.60f, 0.86f, 0.16f}, {side * 0.84f, 0.86f, 0.06f}},
                 {0.035f, 0.045f, 0.035f}, plain(o.cloth, 0.1f));
            leaf({{side * 0.80f, 0.90f, 0.04f}, {side * 1.00f, 0.45f, 0.06f}, {side * 0.98f, -0.10f, 0.10f}},
                 {0.03f, 0.06f, 0.05f}, {side, 0, 0.6f}, plain(o.cloth, 0.1f));
        }
        // Buns can also be worn by one who is not female; the long hair behind is then left out.
        if (o.female) downTheBack();
    }
    void bun() const {  // a grandmother's, on the back of her head
        ball({0, 0.98f, -0.78f}, {0.44f, 0.42f, 0.40f}, strands(9));
        for (const float side : {-1.f, 1.f})
            limb({{0, 1.05f, -0.70f}, {side * 0.78f, 1.22f, -0.74f}}, {0.035f, 0.035f}, plain(o.metal, 0.7f));
    }
    void loops() const {  // a lady's hair, pinned up in two loops, and long down her back
        const Colour gold = mixed(o.metal, {1.0f, 0.78f, 0.36f}, 0.5f);
        const Surface hair = strands(o.close ? 13 : 6);
        ball({0, 1.25f, -0.35f}, {0.42f, 0.34f, 0.38f}, hair);
        // Decides between two high loops and a single coil over the crown; one of the two is
        // drawn.
        const bool grand = o.splendour >= 3;
        for (const float side : {-1.f, 1.f}) {
            if (grand)
                limb({{side * 0.12f, 1.3f, -0.3f},
                      {side * 0.36f, 1.95f, -0.3f},
                      {side * 0.74f, 2.05f, -0.32f},
                      {side * 0.72f, 1.5f, -0.36f},
                      {side * 0.3f, 1.18f, -0.36f}},
                     {0.13f, 0.12f, 0.11f, 0.12f, 0.12f}, hair);
            // A near figure has its front hair from locks(), so these simple strands would double
            // it.
            if (!o.close)
                limb({{side * 0.70f, 0.55f, 0.50f},
                      {side * 0.83f, 0.05f, 0.42f},
                      {side * 0.80f, -0.6f, 0.40f},
                      {side * 0.66f, -1.45f, 0.52f}},
                     {0.05f, 0.085f, 0.075f, 0.008f}, hair);
            // pins with beads
            const float out = grand ? 0.62f : 0.55f;
            // The beads hang 0.02 inside the pin's end, so their x depends on out as the pin's
            // does.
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
    // The upper three points move with the head and the lower three with the chest, so the hair
    // stays joined when the head turns. As they are already places in the model, they go straight
    // to s.limb, and the widths are in the model's measure too.
    void downTheBack() const {
        const Vec back = b.chest - b.ahead * 0.165f;
        s.limb({at(0, 0.35f, -0.62f), at(0, -0.35f, -0.78f), at(0, -1.0f, -0.84f), back + b.up * 0.02f,
                back - b.up * 0.14f, back - b.up * 0.36f - b.ahead * 0.03f},
               {0.085f, 0.100f, 0.096f, 0.090f, 0.078f, 0.012f}, strands(o.close ? 13 : 6));
    }
};

}  // namespace

void addHair(const Bust& on) { Hair(on).all(); }
void addHairBelowHelmet(const Bust& on) { Hair(on).belowHelmet(); }

}  // namespace art
