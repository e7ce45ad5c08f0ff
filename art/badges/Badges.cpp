/*
 * Draws each badge as a Cel: a picture plus the offset x, y from its anchor. Looks and seals are
 * rendered as models and then placed by that offset, while rings and the pillar of light are
 * composed on a Light canvas around the point 0, 0. Where a moment is taken, 0 to 1 is one loop,
 * and the motions are chosen so that its end meets its beginning. withGleam changes colours only,
 * so it can run over a finished cel without moving it.
 */
#include "art/badges/Badges.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Scale.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Shapes.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/wares/Ware.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;

// The three channels read the same cosine a third of a turn apart. At turn 0 and light 1 red is
// 0.62 + 0.5 = 1.12, clamped to 1, and green and blue are 0.62 - 0.25 = 0.37.
Colour hue(float turn, float light) {  // around the colour circle
    const auto channel = [&](float shift) {
        return std::clamp(light * (0.62f + 0.5f * std::cos(circle * (turn + shift))), 0.f, 1.f);
    };
    return {channel(0), channel(-1.f / 3), channel(1.f / 3)};
}

}  // namespace

Cel withGleam(Cel cel, float moment, float width) {
    constexpr float kSlant = 0.5f, kLight = 0.6f;
    Picture& picture = cel.picture;
    // Along the slant a pixel lies between 0 and `whole`; the band's middle travels from -0.25 to
    // 1.25 of it. A 100 x 100 picture has whole = 150 and starts at -37.5, so a width of 30 lights
    // nothing at first and the loop closes unseen.
    const float whole = float(picture.w) + kSlant * float(picture.h), at = (moment * 1.5f - 0.25f) * whole;
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x) {
            const float shine = kLight * std::max(0.f, 1 - std::abs(float(x) + float(y) * kSlant - at) / width);
            Pixel& p = picture.at(x, y);
            // Moves a channel by the share `shine`, at most 0.6, towards a warm white: 100 becomes
            // 100 + 0.6 * 155 = 193. Alpha is left alone, so the outline stays as it was.
            const auto lit = [shine](uint8_t from, int to) { return uint8_t(float(from) + shine * float(to - from)); };
            p.r = lit(p.r, 255), p.g = lit(p.g, 246), p.b = lit(p.b, 208);
        }
    return cel;
}

Cel drawWeapon(const Look& look, int detail) {
    Pose pose = poseOf("proud", 0);
    pose.blade = {0.10f, 1, 0};
    Cel cel = look.draw({.pose = pose, .pixels = 0.0282 * detail * heroPixels, .onMap = false, .alone = true});
    cel.picture = cel.picture.cut(cel.picture.opaqueBox());
    // Set anew from the size after the cut: centred, with the lower edge a tenth of `detail` above
    // the anchor, 20 pixels at detail 200.
    cel.x = -cel.picture.w / 2, cel.y = -cel.picture.h - detail / 10;  // it hovers over its anchor
    return cel;
}

Cel drawHeld(const Look& look, int detail) {
    Cel cel =
        look.draw({.pose = poseOf("proud", 0, look.school()), .pixels = 0.0282 * detail * heroPixels, .onMap = false});
    // Taken before the cut, because the offset must grow by what is cut off at the left and top.
    // Only so does the anchor that draw() chose stay at the same spot of the figure.
    const Box seen = cel.picture.opaqueBox();
    cel.picture = cel.picture.cut(seen);
    cel.x += seen.x, cel.y += seen.y;
    return cel;
}

Cel drawSeal(int order) {
    // Orders count from 1, or the remainders below would be negative indices. Order 5 gives tier
    // 1: the second stone at 0.91 of its brightness, with the second ribbon.
    const int tier = (order - 1) / 3;  // every three orders another stone
    const Colour stones[] = {Colour::of(0x9aa890), Colour::of(0x58a878), Colour::of(0x4890c8),
                             Colour::of(0x8058c8), Colour::of(0xd0a040), Colour::of(0xd05030),
                             Colour::of(0xe8e8f0), Colour::of(0xe83878), Colour::of(0xffc830)};
    const Colour ribbons[] = {Colour::of(0x705030), Colour::of(0x3060a0), Colour::of(0xa02828)};
    const Colour stone = stones[tier % 9] * (0.82f + 0.09f * float((order - 1) % 3)), ribbon = ribbons[(order - 1) % 3];
    const Sculpture seal = modelled({.form = "seal",
                                     .rank = 1 + tier / 2,
                                     .metal = stone,
                                     .trim = Colour::of(order > 6 ? 0xf0c050 : 0xb08850),
                                     .gem = Colour::of(0xe83020),
                                     .cloth = ribbon});
    Cel cel = seal.draw({.direction = 4, .pixels = 62});
    if (order > 9) cel = withHalo(cel, pixelOf(stone * 1.2f));
    cel.y = -cel.picture.h;  // it stands on its anchor
    return cel;
}

Cel drawRing(int order, bool isWide, float moment) {
    const float radius = (isWide ? 74.f + 7 * float(order) : 36.f + 4.6f * float(order)), flat = isWide ? 0.28f : 0.5f;
    const Colour colour = hue(0.08f + 0.13f * float(order), 1.1f), pale = colour * 0.5f + Colour{0.5f, 0.45f, 0.35f};
    // A third more than the radius leaves room for the outer ring at 1.1 and for the glow of the
    // stones.
    const int reach = int(radius * 1.35f);
    Light light(-reach, -reach, reach, reach);
    light.ring({0, 0}, radius, flat, 3.2f, pale);
    light.ring({0, 0}, radius * 0.86f, flat, 1.6f, colour * 0.8f);
    if (order > 2) light.ring({0, 0}, radius * 1.1f, flat, 1.4f, colour * 0.6f);
    light.ring({0, 0}, radius * 0.95f, flat, 15, colour * 0.22f);
    const int stones = 3 + order;
    for (int i = 0; i < stones; ++i) {  // a full turn brings each stone to the next one's place
        const float angle = circle * (float(i) + moment) / float(stones);
        const art::Spot at{radius * std::cos(angle), radius * flat * std::sin(angle)};
        light.glow(at, 7 + 0.5f * float(order), colour);
        light.glow(at, 3, {1, 1, 1});
        // The angle grows with the moment, so a smaller one lies where the stone has just been;
        // the line starts there without colour and ends pale at the stone.
        const float trail = angle - 0.28f;
        light.line({radius * std::cos(trail), radius * flat * std::sin(trail)}, at, 3, {}, pale);
    }
    if (order > 4)  // signs within
        for (int i = 0; i < order; ++i) {
            // The minus turns the signs against the stones. Each point is joined to the one after
            // the next: order 5 gives a five-pointed star, order 6 two triangles.
            const float angle = -circle * (float(i) + moment) / float(order), r = radius * 0.62f;
            const art::Spot a{r * std::cos(angle), r * flat * std::sin(angle)};
            const float next = angle + circle * 2 / float(order);
            light.line(a, {r * std::cos(next), r * flat * std::sin(next)}, 1.6f, colour * 0.7f, colour * 0.7f);
        }
    return light.cel();
}

Cel drawShow(const Look& look, Colour colour, float moment) {
    const float beat = 0.5f + 0.5f * std::sin(circle * moment);
    Light light(-110, -300, 110, 30);
    light.ring({0, 0}, 78, 0.35f, 4, colour);
    light.glow({0, 0}, 95, colour * (0.4f + 0.2f * beat), 0.35f);
    light.haze({0, -130}, 100, colour * 0.35f, moment);
    for (int i = 0; i < 22; ++i) {
        // Each spark has its own start and column, the same in every frame. With chance 0.8 at
        // moment 0.5 its age is 0.3. The sine below is 0 at ages 0 and 1, which hides the jump
        // from the top back to the ground.
        const float age = std::fmod(moment + chance(i), 1.f), x = (chance(i, 1) - 0.5f) * 150;
        light.glow({x, -age * 270}, 3 + 3 * chance(i, 2), colour * std::sin(pi * age));
    }
    Cel shown;
    // A weapon keeps one pose and only bobs by up to 6 pixels with the beat; any other look gets
    // its motion from the pose at this moment.
    if (const auto* weapon = std::get_if<Weapon>(&look.what)) {
        Pose pose = poseOf("stand", 0);
        pose.blade = {0.12f, 1, 0};
        shown = heroWeapon(*weapon, pose, 4).draw({.direction = 4, .pixels = 170});
        shown.picture = shown.picture.cut(shown.picture.opaqueBox());
        shown.x = -shown.picture.w / 2, shown.y = -shown.picture.h - 16 - int(6 * beat);
    } else {
        shown = look.draw({.pose = poseOf("stand", moment), .pixels = 140, .onMap = false});
    }
    if (look.halo) shown = withHalo(shown, *look.halo);
    return over(light.cel(), shown);
}

}  // namespace art
