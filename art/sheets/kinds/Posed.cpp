/*
 * Prepares a posed figure for the studio's camera: body, dress and head are built separately and
 * brought together in one studio::Body. The bones are laid out unturned, and `before` carries
 * places from there to the camera's side by a turn and a tilt about the middle of the head, which
 * therefore stays where it is. `aimed` looks at that same point, and `seenBy` needs a shot whose
 * eye and target are already set, because the gaze is worked out from them.
 */
#include "art/sheets/kinds/Posed.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Sun.h"
#include "art/figures/model/Bust.h"
#include "art/figures/model/Headgear.h"
#include "art/sheets/studio/Heroes.h"

namespace art {
namespace {

constexpr float eyeLevel = -0.42f;  // seen from the height of the eyes, not from above

/// What the figures' surfaces are made of.
studio::Stuff stuffOf(const Finish& f, float u, float v) {
    studio::Stuff s{f.colour, 0.9f};
    s.glow = f.shine > 0.45f ? 2 * f.shine : 0, s.height = std::max(0.f, f.height), s.flesh = f.flesh;
    if (f.flesh) s.rough = 0.66f;
    else if (f.gloss > 0.45f) {  // beaten with a hammer
        // The glossier, the smoother: a gloss of 0.9 gives a roughness of 0.22, while one of 0.5
        // would give 0.62 and is held at 0.5.
        s.metal = true, s.rough = std::clamp(1.12f - f.gloss, 0.20f, 0.5f);
        s.height += 0.0013f * mottle(u * 34, v * 21, 3);
    } else {  // silk: light runs along its small folds
        s.rough = 0.56f, s.thin = 0.12f;
        s.height += 0.0055f * mottle(u * 13 + 2 * v, v * 6, 4) + 0.0022f * mottle(u * 37, v * 17, 5);
    }
    return s;
}

/// Nothing but bare skin: her hands.
void addHands(studio::Body& body, const Sculpture& person) {
    person.visit([&](const std::vector<Sculpture::Corner>& corners, int around, const Surface& surface) {
        // One sample from the middle decides for the whole surface.
        if (!surface(0.5f, 0.5f).flesh) return;
        const auto row = size_t(around + 1);
        // Corners lie in rows of `around + 1`, so this is the number of steps between rows; `u`
        // and `v` are rounded to the nearest corner.
        const float along = float(corners.size() / row - 1);
        body.sheet(
            around, int(along),
            [&](float u, float v) {
                return corners[size_t(std::lround(v * along)) * row + size_t(std::lround(u * float(around)))].at;
            },
            [=](float u, float v) { return stuffOf(surface(u, v), u, v); });
    });
}

}  // namespace

Posed::Posed(const Outfit& outfit, const Pose& pose, float turn)
    : outfit_(outfit), pose_(pose), bones_(pose, outfit.female), turn_(turn) {
    outfit_.close = outfit_.portrait = outfit_.headless = true;
}

studio::Place Posed::before(const studio::Place& place) const {
    const auto way = [&](Vec v) { return turned(turned(v, {0, 1, 0}, turn_), {1, 0, 0}, eyeLevel); };
    return {way(place.at - bones_.head) + bones_.head, way(place.x), way(place.y), way(place.z)};
}

studio::Place Posed::head() const {
    const auto on = [places = placesOnHead(outfit_, bones_, pose_), this](Vec v) { return before({places(v)}).at; };
    // smaller than that of a figure on a map, and her neck is seen
    const float size = outfit_.female ? 0.86f : 0.89f, neck = outfit_.female ? 1.26f : 1.00f;
    // Each axis is the difference of two mapped points. The upward one is measured over 0.4 and
    // multiplied by 2.5 to stand for a whole unit.
    const Vec middle = on({}), up = (on({0, 0.4f, 0}) - middle) * (2.5f * size);
    return {on({0, -1, 0}) + up * neck, (on({1, 0, 0}) - middle) * size, up, (on({0, 0, 1}) - middle) * size};
}

studio::Shot Posed::aimed(studio::Shot shot, float pixels, float x, float y) const {
    constexpr float far = 40;  // from so far nothing is foreshortened
    shot.at = bones_.head, shot.eye = bones_.head + viewer * far;
    // Half the picture's height over the distance: 800 pixels at 100 to the unit show 4 units
    // either way, and 4 / 40 gives 0.1. `shot.h` must be set before.
    shot.lens = float(shot.h) / (2 * pixels * far), shot.across = x, shot.down = y;
    return shot;
}

studio::Body Posed::seenBy(const studio::Shot& shot) const {
    const std::string who = faceName(outfit_);
    const studio::Place place = head();
    // The way to the eye in the head's own axes, made unit length first because they carry its
    // size.
    const Vec eye = (shot.eye - shot.at).unit(),
              gaze{eye.dot(place.x.unit()), eye.dot(place.y.unit()), eye.dot(place.z.unit())};
    studio::Body all;
    all.add(studio::headOf(who, gaze, pose_.wind != 0), place);
    all.add(studio::dressOf(who, bones_), before({}));
    Sculpture person = heroBody(outfit_, pose_);
    // The same turns in the same order as in `before`, or body and head would part.
    person.turn({0, 1, 0}, turn_, bones_.head), person.turn({1, 0, 0}, eyeLevel, bones_.head);
    if (outfit_.female) addHands(all, person);
    else all.add(person, stuffOf);
    return all;
}

}  // namespace art
