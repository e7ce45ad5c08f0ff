/*
 * Adds to a drawn weapon the trail of its stroke and a burst of light, both worked out from the
 * hero's pose and not from the weapon's picture. withBlow() decides by action, school and moment
 * which of them show. smear() and burst() ask seen() for places in pixels from the foot point, so
 * their cels line up with the weapon. An action that is neither an attack nor a spell gives the
 * weapon back unchanged.
 */
#include "art/figures/Blows.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Raster.h"

namespace art {
namespace {

/// A place of the weapon, so far from the hand, as it is seen from the foot point; or one before the left hand.
Corner seen(const Blow& blow, float moment, float far, bool left = false) {
    const Pose pose = poseOf(blow.action, moment, blow.school);
    const Bones bones(pose, blow.female);
    // Direction 4 stays unturned, and each step below it turns the place by 45 degrees about the
    // upright axis.
    const Vec place = left ? bones.hand[1] + Vec{0, 0, far} : bones.hand[0] + pose.blade.unit() * far,
              at = turned(place, {0, 1, 0}, float(4 - blow.direction) * pi / 4) * float(blow.pixels);
    return {at.x, at.z * viewer.y - at.y * viewer.z, 0};
}

/// The eye still sees where it has just been.
Cel smear(const Weapon& weapon, const Blow& blow) {
    constexpr int steps = 14;
    // A share of the whole action. withBlow() wants a trail only past 0.37, so the oldest edge
    // lies past 0.21 and no moment turns negative.
    constexpr float before = 0.16f;
    const bool isStaff = weapon.kind == Weapon::Kind::Staff;
    const float from = isStaff ? 0.55f : 0.30f, to = isStaff ? 0.90f : 1.0f;
    const Colour bright = weapon.light.value_or(weapon.steel);
    std::vector<std::array<Corner, 2>> edges;
    float left = 1e6f, top = 1e6f, right = -1e6f, bottom = -1e6f;
    for (int i = 0; i <= steps; ++i) {
        auto& edge = edges.emplace_back();
        for (const int end : {0, 1}) {
            const Corner at = edge[size_t(end)] =
                seen(blow, blow.moment - before * (1 - float(i) / steps), end ? to : from);
            left = std::min(left, at.x), right = std::max(right, at.x);
            top = std::min(top, at.y), bottom = std::max(bottom, at.y);
        }
    }
    // The cast cuts toward zero, so one pixel more at the left and top keeps the places positive:
    // a left of -10.7 gives x = -11, and the edge starts at 0.3.
    Cel cel{Picture(int(right - left) + 3, int(bottom - top) + 3), int(left) - 1, int(top) - 1};
    for (auto& edge : edges)
        for (Corner& at : edge) at.x -= float(cel.x), at.y -= float(cel.y);
    for (int i = 0; i < steps; ++i) {
        const auto fill = [&](const Corner& a, const Corner& b, const Corner& c, std::array<float, 3> tip) {
            const Corner p[3] = {a, b, c};
            each(p, cel.picture.w, cel.picture.h, [&](size_t k, float wb, float wc) {
                // `high` runs from 0 at the inner end to 1 at the outer, and `age` is 0 for the
                // oldest strip, which therefore stays invisible. With both at 0.5 alpha comes to
                // 55; over the last tenth toward the tip it fades out.
                const float high = tip[0] * (1 - wb - wc) + tip[1] * wb + tip[2] * wc, age = float(i) / steps;
                const auto alpha =
                    uint8_t(240 * std::pow(age, 0.7f) * std::pow(high, 1.4f) * std::min(1.f, (1 - high) / 0.10f));
                const auto byte = [&](float v) {
                    return uint8_t(255 * std::clamp(std::lerp(v, 1.f, 0.8f * high * age), 0.f, 1.f));
                };
                // Where strips overlap the stronger alpha wins, so the light does not add up
                // there.
                if (alpha > cel.picture.px[k].a)
                    cel.picture.px[k] = {byte(bright.r), byte(bright.g), byte(bright.b), alpha};
            });
        };
        const auto &a = edges[size_t(i)], &b = edges[size_t(i) + 1];
        fill(a[0], a[1], b[1], {0, 1, 1}), fill(a[0], b[1], b[0], {0, 1, 0});
    }
    return cel;
}

/// A star of light; `age` runs from 0, when it breaks out, to 1, when it is gone.
Cel burst(const Weapon& weapon, const Blow& blow, float age) {
    const bool isStaff = weapon.kind == Weapon::Kind::Staff,
               signs = blow.school == School::Blade && blow.action == "magic";
    // A spell of the Blade school breaks out before the left hand, any other burst near the far
    // end of the weapon.
    const Corner at = signs ? seen(blow, blow.moment, 0.14f, true) : seen(blow, blow.moment, isStaff ? 0.80f : 0.95f);
    // The star opens fast and then slows: at age 0.5 it has 0.925 of its full reach and 0.75 of
    // its strength.
    const float grown = 1 - (1 - age) * (1 - age),
                reach = float(blow.pixels) * (isStaff ? 0.42f : 0.26f) * (0.70f + 0.30f * grown), fades = 1 - age * age;
    const int side = int(reach) + 1;
    Cel cel{Picture(2 * side, 2 * side), int(at.x) - side, int(at.y) - side};
    const Colour light = weapon.light.value_or(weapon.steel);
    for (int y = 0; y < 2 * side; ++y)
        for (int x = 0; x < 2 * side; ++x) {
            const float dx = float(x - side) + 0.5f, dy = float(y - side) + 0.5f, far = std::hypot(dx, dy) / reach;
            if (far >= 1) continue;
            // Eight rays stand 45 degrees apart, 0.25 radians off the axes; the test of cos(8 *
            // around) cuts away their weak feet. The ring travels from 0.25 to 0.80 of the reach
            // while the core shrinks.
            const float around = std::atan2(dy, dx) + 0.25f,
                        ray = std::pow(std::abs(std::cos(4 * around)), 10.f) * (std::cos(8 * around) > 0 ? 1.f : 0.f),
                        ring = std::exp(-std::pow((far - 0.25f - 0.55f * age) / 0.07f, 2.f)),
                        core = std::exp(-std::pow(far / (0.30f - 0.14f * age), 2.f)),
                        glow = 0.45f * (1 - far) * (1 - far),
                        all = std::min(1.f, core + glow + 0.85f * ray * (1 - far) + 0.55f * ring) * fades,
                        white = std::clamp(core + 0.6f * ray * (1 - far), 0.f, 1.f);
            const auto byte = [&](float v) {
                return uint8_t(255 * std::clamp(std::lerp(0.25f + 0.75f * v, 1.f, white), 0.f, 1.f));
            };
            cel.picture.at(x, y) = {byte(light.r), byte(light.g), byte(light.b), uint8_t(250 * all)};
        }
    return cel;
}

}  // namespace

Cel withBlow(const Cel& weapon, const Weapon& kind, const Blow& blow) {
    const float t = blow.moment;
    const bool casts = blow.action == "magic", pricks = !casts && blow.school == School::Blade;
    if (!casts && blow.action != "attack") return weapon;
    const bool cuts = !casts || blow.school == School::Staff;
    // Of the 13 frames of an attack, at moments i / 12, those with i from 5 to 7 get the trail.
    const Cel blurred = cuts && t > 0.37f && t < 0.62f ? over(smear(kind, blow), weapon) : weapon;
    constexpr float breaksOut = 0.44f;
    const float gone = pricks ? 0.72f : 0.93f;  // a point gleams where it stops
    const bool shines = (casts || pricks) && t > breaksOut && t < gone;
    return shines ? over(blurred, burst(kind, blow, (t - breaksOut) / (gone - breaksOut))) : blurred;
}

}  // namespace art
