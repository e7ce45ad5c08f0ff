/*
 * Makes an armed man and the rock under him. His body is found by marching along sight lines
 * through a field of distances, his neck, hair and cloak are bars and cloth, and the blade is laid
 * flat on the painting. The parts share one measure and pass through `at` into the scene's points,
 * so they move and lean together; addArmour undoes that step for each point and must match it. The
 * place of the hand and the two directions of the sword tie hilt, fingers, tassel and blade to
 * each other.
 */
#include "art/sheets/title/Hero.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Shapes.h"
#include "art/sheets/title/Town.h"

namespace art {
namespace {

constexpr float size =
    2.18f;  // points for a hundredth of his height; he is made in those, y up from his shins, z toward whoever looks
constexpr float ground = -9;  // under his soles

// Starts at 45, so his legs stay upright; at a height of 100 the shift is 0.09 * 55 = 4.95. The
// whole sword lies above 45, where the shift grows evenly, and so it stays straight.
float lean(float y) { return 0.09f * std::max(0.f, y - 45); }  // toward whom he fights
// y is turned over because the scene counts it downward, and `ground` lands on kHeroY. The reverse
// of this stands in addArmour, so change both together.
Vec at(float x, float y, float z) {
    return {kHeroX + (x + lean(y)) * size, kHeroY - (y - ground) * size, kBeforeAll + 100 + z * size};
}

struct Stuff {
    Colour color;
    float gloss = 0, plates = 0;  // rows of plates along a limb
};
const Stuff leather{Colour::of(0x38282c), 0.4f}, skin{Colour::of(0xb06c48), 0.1f}, gold{Colour::of(0xe0a040), 0.9f},
    brass{Colour::of(0xc87430), 0.9f}, hair{Colour::of(0x1c1620), 0.12f}, mail{Colour::of(0x54545c), 0.8f},
    cloth{Colour::of(0x4c2c34), 0.1f}, linen{Colour::of(0x807060), 0.1f}, silk{Colour::of(0xb82420)};

/// His sword, from the middle of the hand that holds it: so far toward its point, so far aside.
const Vec hand{40.5f, 71, -4}, toPoint{0.866f, 0.5f, 0}, acrossBlade{-0.5f, 0.866f, 0};
constexpr float guardAt = 5.6f, ringAt = -11.6f;
// Both directions have length 1 and are at a right angle, so `along` and `aside` are true lengths.
// onSword(5.6, 0) is about 45.3 across and 73.8 up.
Vec onSword(float along, float aside) { return hand + toPoint * along + acrossBlade * aside; }

struct Joint {
    float x, y, z, radius;
};
void addLimb(Stage& stage, std::initializer_list<Joint> joints, const Stuff& stuff) {
    std::vector<Girth> way;
    for (const Joint& joint : joints) way.push_back({at(joint.x, joint.y, joint.z), joint.radius * size});
    stage.add(barOf(way, 6, 18), [&](Seen& seen, float u, float v, Vec along) {
        seen.color = stuff.color, seen.gloss = stuff.gloss;
        if (stuff.plates == 0) return;
        const float row = v * stuff.plates, down = row - std::floor(row), plate = u * 14 + float(int(row) & 1) / 2;
        seen.color = seen.color * (0.45f + 0.55f * std::min({1.f, down * 3, std::abs(plate - std::round(plate)) * 9}));
        seen.normal = (seen.normal + along * (0.7f * (down - 0.5f))).unit();
    });
}

/// It hangs from his shoulders, and the storm takes its hem. `s` runs across, `t` down.
Vec cloakAt(float s, float t) {
    // Both edges need equally many points, since one row index serves for the two. Being static,
    // they are smoothed once and not for each point of the cloth.
    static const std::vector<Vec> left =
        smooth({{-13, 84, 0}, {-20, 78, 0}, {-29, 72, 0}, {-40, 69, 0}, {-52, 69, 0}, {-64, 63, 0}}, 12);
    static const std::vector<Vec> right =
        smooth({{10, 84, 0}, {8, 74, 0}, {2, 62, 0}, {-6, 50, 0}, {-16, 38, 0}, {-30, 27, 0}}, 12);
    const float far = t * float(left.size() - 1);
    // At t = 1 `far` is the last index; the cap then takes the piece before it with a share of 1,
    // where `row + 1` would otherwise run past the end.
    const size_t row = std::min(size_t(far), left.size() - 2);
    const Vec edge =
        mix(mix(left[row], left[row + 1], far - float(row)), mix(right[row], right[row + 1], far - float(row)), s);
    // some folds run into each other
    const float way = 2.6f * s + 0.5f * std::sin(3 * t + 4 * s) + 1.1f * mottle(s * 3 + 9, t * 1.5f + 9, 3.f),
                fold = std::sin(2 * pi * way) + 0.16f * std::sin(5.3f * pi * way + 2 * t),
                deep = 0.8f + 4.2f * std::pow(t, 0.7f),
                sag = (20 * s * (1 - s) + 1.6f * fold + 1.5f * std::sin(11 * s)) * t * t;
    // `sag` grows with the square of `t` and `deep` from 0.8 to 5.0, so the cloth is held at the
    // shoulders and moves most at the hem. Adding a quarter of the square lifts a fold of 1 to
    // 1.25 and lets one of -1 sink only to -0.75.
    return at(edge.x - 0.35f * sag, edge.y - sag, 9 + 5 * std::sin(pi * s) + deep * (fold + 0.25f * fold * fold));
}

void addCloak(Stage& stage) {
    const auto silken = [](Seen& seen, float s, float t, Vec) {
        const bool isHem = t > 0.955f || (t > 0.925f && t < 0.94f) || s < 0.012f || s > 0.985f;
        seen.color =
            isHem ? Colour::of(0xb8682c) : Colour::of(0x90181a) * (0.9f + 0.2f * mottle(s * 90 + 9, t * 70 + 9, 7.f));
        seen.gloss = isHem ? 0.8f : 0.12f;
    };
    stage.add(clothOf(cloakAt), silken);
    stage.add(clothOf([](float s, float t) {  // an end of his belt between the skirts
                  const float fold = std::sin(9 * s + 2 * t);
                  return at(-4.5f + 9 * s + t * (5 * s - 6 + fold), 56 - 31 * t - 2 * t * fold,
                            10.5f + 1.6f * t * fold);
              }),
              silken);
}

/// What he wears, kneaded like the dragon's head.
enum class Part { Leather, Skin, Cloth, Wraps, Lamellar, Gold, Hilt };
struct Worn {
    float far = 1e3f, trim = 0;  // 1 at the lower edge of a part
    Part part = Part::Leather;
    Vec own;  // the place, seen from the middle of that part
    // Keeping the smallest distance joins the parts with sharp seams; of two equally near the
    // earlier one stays. `from` and `edge` are stored only with the winner, so pattern and trim
    // belong to the surface that is met.
    void put(float d, Part what, Vec from = {}, float edge = 0) {
        if (d < far) far = d, part = what, own = from, trim = edge;
    }
};
/// A beast's mask, out of whose mouth the blade comes; a cord around the grip, and a ring at its end.
void addHilt(Worn& worn, Vec p) {
    using clay::egg, clay::rod, clay::join;
    // The place is measured along the blade, across it and in depth. The absolute value folds one
    // side onto the other, so one ear, one jaw and one eye are enough for two.
    const Vec from = p - hand, own{from.dot(toPoint), std::abs(from.dot(acrossBlade)), from.z};
    // The mask is modelled small and shown 1.3 times as large: places shrink here, and its
    // distances are multiplied by 1.3 below. Without the latter they would not compare with those
    // of the other parts.
    const Vec mask = (own - Vec{guardAt, 0, 0}) * (1 / 1.3f);
    const float ear = join(rod(mask, {-0.4f, 1.8f, 0}, {-0.6f, 3.8f, 0}, 1.7f, 1.2f),
                           rod(mask, {-0.6f, 3.8f, 0}, {2.8f, 4.8f, 0}, 1.2f, 0.35f), 0.6f),
                jaw = rod(mask, {0.6f, 1.5f, 0.4f}, {3.0f, 1.8f, 0.2f}, 1.2f, 0.6f);
    worn.put(1.3f * join(join(egg(mask, {}, {2.2f, 2.8f, 2}), ear, 0.8f), jaw, 0.5f), Part::Hilt);
    worn.put(1.3f * rod(mask, {1.0f, 0.9f, 1.7f}, {-0.1f, 2.1f, 1.5f}, 0.45f, 0.25f), Part::Leather);  // its eyes
    // Only y is filled, because the bands are cut along it: the factor 1.6 gives one band for each
    // 2.8 / 1.6 = 1.75 of the grip.
    worn.put(rod(own, {-9, 0, 0}, {guardAt, 0, 0}, 1.2f, 1.3f), Part::Wraps, {0, 1.6f * own.x, 0});
    // The way to a circle of radius 3 in the plane of the sword; joined with the depth and less
    // 0.95 it becomes the distance to a round ring.
    const float around = std::hypot(own.x - ringAt, own.y) - 3.0f;
    worn.put(std::hypot(around, own.z) - 0.95f, Part::Hilt);
}
// Gives the distance to the nearest part, negative inside it, and what that part is. The march,
// the normal and the shading each call it again, so a part added here shows up in all three.
Worn wornAt(Vec p) {
    using clay::egg, clay::rod, clay::join;
    Worn worn;
    struct Leg {
        Vec hip, knee, ankle, toe;
    };
    for (const Leg& leg : {Leg{{-6, 50, 0}, {-15, 25, 3}, {-21, -3, -1}, {-27, -7, -6}},
                           Leg{{6, 50, 0}, {17, 27, -7}, {19, -3, -2}, {26, -7, -8}}}) {
        const Vec calf = mix(leg.knee, leg.ankle, 0.34f), below = mix(leg.knee, leg.ankle, 0.10f);
        // trousers that hang over the cord below his knees
        worn.put(join(rod(p, leg.hip, leg.knee, 7.8f, 6.4f), egg(p, below, {7, 5.4f, 7}), 2) +
                     0.35f * std::sin(1.1f * (p.x - leg.knee.x) + 0.5f * p.y),
                 Part::Cloth);
        worn.put(join(rod(p, leg.knee, leg.ankle, 5.2f, 4.2f), egg(p, calf, {6.2f, 10, 6.4f}), 2), Part::Wraps,
                 p - leg.knee);
        worn.put(join(rod(p, leg.ankle + Vec{0, 2.5f, 0}, leg.ankle - Vec{0, 3.4f, 0}, 4.3f, 3.6f),
                      rod(p, leg.ankle - Vec{0, 3.2f, 0}, leg.toe, 3.2f, 2), 2),
                 Part::Leather);
        // the skirt of his armour, in a half for each leg
        const Vec side = mix(leg.hip, leg.knee, 0.66f);
        // The larger of two distances keeps only what lies in both shapes, so the skirt ends at
        // `hem`. For the first leg that is 50 - 0.66 * 25 = 33.5, falling by 0.1 for each step
        // aside, and the lowest 1.4 above it carry the full trim.
        const float hem = side.y - 0.1f * std::abs(p.x - side.x);
        worn.put(std::max(rod(p, leg.hip + Vec{0, 5, 0}, side, 8.6f, 10.2f), hem - p.y), Part::Lamellar, p,
                 softly(hem + 1.9f, hem + 1.4f, p.y));
    }
    worn.put(join(egg(p, {0, 73, 0}, {13.5f, 12.5f, 8.5f}), rod(p, {0, 66, 0}, {0, 55, 0}, 9.4f, 8.6f), 4),
             Part::Lamellar, p);
    worn.put(egg(p, {0, 56, 0}, {10.4f, 2.2f, 10}), Part::Gold);
    const Vec elbow{27, 73.5f, -3}, wrist{36.5f, 71, -4};
    worn.put(rod(p, {15, 79, 0}, elbow, 5.6f, 4.8f), Part::Cloth);
    // The forearm lies nearly along x, so x is handed on as y; the bands then wind around the arm
    // and not along it.
    worn.put(rod(p, elbow, wrist, 4.6f, 3.3f), Part::Wraps, {0, p.x, 0});
    worn.put(join(egg(p, hand, {3.4f, 3.4f, 3.2f}), rod(p, wrist, hand, 2.5f, 2.8f), 1), Part::Skin);
    worn.put(rod(p, onSword(-0.5f, 2.2f) + Vec{0, 0, 2}, onSword(3.2f, 0.6f) + Vec{0, 0, 1.6f}, 1.1f, 0.9f),
             Part::Skin);
    addHilt(worn, p);
    worn.put(rod(p, {-15, 78, 0}, {-24, 66, 1}, 5.2f, 4.2f), Part::Cloth);
    // Each plate passes the place from its own middle, so its pattern starts there and its trim
    // follows its own lower edge.
    for (const float k : {-1.f, 1.f})  // three rows of plates over each shoulder, that one above the next
        for (const auto& [middle, half] : {std::pair{Vec{k * 18.5f, 75.5f, 0}, Vec{7, 6, 7.5f}},
                                           {{k * 17, 79, 0}, {8, 5.6f, 8.6f}},
                                           {{k * 14, 82.4f, 0}, {8.6f, 5, 9.4f}}})
            worn.put(egg(p, middle, half), Part::Lamellar, p - middle,
                     softly(-0.25f, -0.45f, (p.y - middle.y) / half.y));
    worn.put(egg(p, {0, 85.5f, 0}, {6.4f, 2.6f, 6}), Part::Gold);
    return worn;
}
void addArmour(Stage& stage) {
    const Window& window = stage.window;
    // How far before and behind his middle the march searches, and how near counts as touching.
    constexpr float reach = 24, fine = 0.02f;
    eachRow(window.h, [&](int row) {
        const float y = ground + (kHeroY - window.y(row)) / size;
        // Leaves only this row, as the lambda runs once for each. This bound and the one on x
        // spare the search; a part put outside them would be cut off.
        if (y < ground - 3 || y > 92) return;
        for (int column = 0; column < window.w; ++column) {
            const float x = (window.x(column) - kHeroX) / size - lean(y);
            if (std::abs(x) > 50) continue;
            Vec p{x, y, reach};
            Worn worn = wornAt(p);
            // A true distance could be stepped in full without passing through anything. Ripples
            // and blended shapes make it only roughly true, and 0.85 leaves room for that. The
            // count ends rays that graze an edge and creep along.
            for (int i = 0; i < 60 && worn.far > fine && p.z > -reach; ++i) p.z -= worn.far * 0.85f, worn = wornAt(p);
            Seen& seen = stage.px[size_t(row) * window.w + column];
            const float depth = at(0, 0, p.z).z;
            // A larger depth is nearer, so whatever already stands before him here is kept.
            if (worn.far > fine || depth < seen.depth) continue;
            const auto away = [&](Vec by) { return wornAt(p + by).far; };
            const float here = away({}), e = 0.12f;
            // The distance grows fastest straight away from the surface, so its change along the
            // three axes gives the normal. No division by `e` is needed, since the length is set
            // to 1 anyway.
            Vec normal = Vec{away({e, 0, 0}) - here, away({0, e, 0}) - here, away({0, 0, e}) - here}.unit();
            float open = 0;
            // Asks how much room there is along the normal. Free distances of 0.8, 1.2 and 1.3
            // give shares of 1, 0.75 and 0.5, so `open` is 0.75; a narrow gap between parts comes
            // out darker.
            for (const float out : {0.8f, 1.6f, 2.6f}) open += std::clamp(away(normal * out) / out, 0.f, 1.f) / 3;
            Colour color = leather.color;
            float gloss = 0.35f, glow = 0;
            if (worn.part == Part::Gold) color = gold.color, gloss = 1;
            if (worn.part == Part::Hilt) color = brass.color, gloss = 1, glow = 0.55f;  // in the light of the blade
            if (worn.part == Part::Skin) color = skin.color, gloss = skin.gloss, glow = 0.35f;
            if (worn.part == Part::Cloth) color = cloth.color, gloss = cloth.gloss;
            if (worn.part == Part::Wraps) {  // bands of linen, wound upward
                // The share of x slants the bands. `down` is 0 at the lower edge of a band and
                // grows upward, so the dark line sits where it meets the next one below.
                const float line = (worn.own.y + 0.35f * worn.own.x) / 2.8f, down = line - std::floor(line);
                color = linen.color * (0.40f + 0.60f * softly(0, 0.35f, down)), gloss = linen.gloss;
                normal = (normal + Vec{0, 0.6f * (0.45f - down), 0}).unit();
            }
            if (worn.part == Part::Lamellar) {  // small plates in rows, laced to each other with red cords
                // Plates are counted by the angle around the part, a tenth of a radian for each.
                // Without the 6 the angle would jump from side to side where z is 0 and x changes
                // its sign.
                const float line = worn.own.y / 3.6f, down = line - std::floor(line),
                            plate = std::atan2(worn.own.x, std::abs(worn.own.z) + 6) * 10,
                            aside = plate - std::round(plate);
                color = mail.color * (0.30f + 0.70f * softly(0.5f, 0.36f, std::abs(aside)) * softly(0, 0.22f, down));
                color = clay::mixed(color, silk.color, 0.5f * softly(0.76f, 0.84f, down));
                color = clay::mixed(color, brass.color, worn.trim);
                normal = (normal + Vec{1.1f * aside, 0.75f * (0.45f - down), 0}).unit(), gloss = 0.9f;
            }
            // The normal's y changes its sign because the scene counts it downward. A quarter of
            // the colour stays even where nothing is open, while the gloss goes out.
            seen = {depth, {normal.x, -normal.y, normal.z}, color * (0.25f + 0.75f * open), gloss * open, glow};
        }
    });
}

}  // namespace

void addHero(Stage& stage) {
    addArmour(stage);
    addLimb(stage, {{0, 83, 0, 3.8f}, {0.6f, 88, 0, 3.2f}, {1, 94, 0, 3.2f}}, skin);
    addLimb(stage, {{1, 90.5f, 1, 2.8f}, {1, 93.5f, 1, 5}, {1, 98, 1, 5.6f}, {1, 102, 1, 4}, {0.8f, 104, 1, 1}}, hair);
    addLimb(stage, {{0.4f, 102.5f, 0, 1.7f}, {0.2f, 105.7f, 0, 2.8f}, {0, 108.5f, 0, 0.6f}},
            hair);  // a knot with its pin
    addLimb(stage, {{-6, 106.5f, 1, 0.7f}, {6, 104.7f, 1, 0.7f}}, gold);
    for (uint32_t i = 0; i < 26; ++i) {  // two ribbons and his hair in the wind
        const bool isRibbon = i < 2;
        // These seeds run from 600 to 677 and those of the tassel from 700 to 731, so the two do
        // not share dice.
        const float luck = dice(i * 3 + 600), y = isRibbon ? 105 : 93 + 7 * luck, wave = 4 * dice(i * 3 + 602) - 2,
                    far = isRibbon ? 42 + 6 * float(i) : 20 + 18 * dice(i * 3 + 601), thick = isRibbon ? 1.1f : 1.7f;
        addLimb(stage,
                {{-1, y, 3, thick},
                 {-1 - 0.3f * far, y + 1.5f + wave, 3, thick},
                 {-1 - 0.65f * far, y - 3 + wave, 3, 0.8f * thick},
                 {-1 - far, y - 4 - wave + 5 * luck, 3, 0.15f}},
                isRibbon ? silk : hair);
    }
    // Lies 2.8 behind the middle of the ring, near its outer edge. Only x and y are used below:
    // the tassel hangs at z = 0, nearer to the viewer than the hand at -4.
    const Vec ring = onSword(ringAt - 2.8f, 0);
    for (uint32_t i = 0; i < 11; ++i) {  // the tassel of his sword
        const float luck = dice(i * 3 + 700), far = 9 + 4 * dice(i * 3 + 701), down = 7 + 6 * luck;
        addLimb(stage,
                {{ring.x, ring.y, 0, 0.8f},
                 {ring.x - 0.15f * far, ring.y - 0.45f * down, 0, 0.8f},
                 {ring.x - 0.50f * far, ring.y - 0.85f * down, 0, 0.8f},
                 {ring.x - far, ring.y - down, 0, 0.25f}},
                silk);
    }
    addCloak(stage);
}

float crestAt(float x) {
    // Smaller is higher. Between x = 291 and 386 the full 52 are taken off, leaving 514 before the
    // noise; the edge is back at its common level by 146 and 491. The field's stones are seated by
    // this too.
    return 566 - 52 * softly(491, 386, x) * softly(146, 291, x) - 20 * softly(1080, 1400, x) + 30 * softly(200, 0, x) +
           9 * layeredNoise(x / 60, 2, 4, 300);
}

void paintRock(Painting& p) {
    p.paint([&](float x, float y) {
        const float under = y - crestAt(x);
        if (under < 0) return Tint(0, 0, 0, 0);
        const auto high = [](float ax, float ay) {
            return std::abs(layeredNoise(ax / 90 + ay / 160, ay / 34, 5, 310));
        };
        // Compares the relief with a place three points to the right and up: what stands higher
        // than that is brighter, as if lit from there.
        const float lit = std::clamp((high(x, y) - high(x + 3, y - 3)) * 6 + 0.35f, 0.f, 1.f);
        const Tint rock = mix(Tint(0x0a0c14), Tint(0x2a3040), lit * softly(220, 0, under));
        // The warm edge falls to about a third with each 5 points of depth and fades with the
        // distance from the fire. Over the first point below the crest the rock turns from clear
        // to solid, which smooths its outline.
        return mix(rock, Tint(0xe08840), std::exp(-under / 5) * 0.8f * softly(900, 200, std::abs(x - kFireX)))
            .with(std::min(1.f, under));
    });
    p.spot(kHeroX - 20, kHeroY - 95, 210, Tint(0xffa868, 0.42f));  // the haze behind him is lit
}

void paintSword(Painting& p) {
    struct Corner {
        float along, aside;
    };
    const auto place = [](Corner c) {
        const Vec on = onSword(c.along, c.aside), v = at(on.x, on.y, 0);
        return std::pair{v.x, v.y};
    };
    const auto lay = [&](std::initializer_list<Corner> corners, Tint color) {
        // The box has to hold the whole blade. With the lean the tip comes out about 199 points to
        // the right of kHeroX and 232 above kHeroY, within the 260 and 280 given.
        p.lay(p.cut({kHeroX, kHeroY - 280, 260, 280},
                    [&](cairo_t* k) {
                        // With no current point cairo takes the first line as a move, and the fill
                        // closes the outline.
                        for (const Corner& corner : corners)
                            cairo_line_to(k, place(corner).first, place(corner).second);
                        cairo_fill(k);
                    }),
              color);
    };
    const auto shine = [&](Corner at, float radius, Tint color) {
        const auto [x, y] = place(at);
        p.spot(x, y, radius, color);
    };
    constexpr float root = guardAt + 2.6f, bend = 48, tip = 53;
    // The glow goes down first, so that the blade laid next keeps clear edges over it.
    for (float along = root + 3; along < tip; along += 4.7f) shine({along, 0}, 17, Tint(0xff8c30, 0.30f));
    lay({{root, 2.0f}, {bend, 1.5f}, {tip, 0}, {bend, -1.5f}, {root, -2.0f}}, Tint(0x96543a));
    // Covers only the upper half, from the middle line to the edge, and leaves the darker colour
    // beneath as the lower half; the order of the two matters.
    lay({{root, 2.0f}, {bend, 1.5f}, {tip, 0}, {root, 0.1f}}, Tint(0xfff4d0));
    shine({39, 0}, 20, Tint(0xffe0a0, 0.9f));
}

}  // namespace art
