#include "art/figures/model/NineTails.h"

#include "art/figures/beasts/Body.h"

namespace art {

Still NineTails::at(const std::string& motion, float moment) const {
    const std::string action = motion == "idle" ? "stand" : motion == "death" ? "dead" : motion;
    Still still = beasts::quadruped({.form = "ninetail", .hide = hide_, .edge = edge_, .light = light_, .shines = true},
                                    {action, moment})
                      .painted();
    const Vec rump{0, 0.60f, -0.52f};
    const float back = action == "run" ? -0.85f : action == "walk" ? -0.65f : -0.55f;
    for (auto& corner : still.corners) {
        const Vec from = corner.at - rump;
        if (from.z > -0.02f || from.y < -0.12f) continue;
        const float far = from.length(), tail = beasts::softly(0.12f, 0.34f, far),
                    angle = back * tail * (0.35f + 0.65f * std::max(0.f, from.y / far));
        corner.at = rump + turned({from.x * (1 - 0.25f * tail), from.y, from.z}, {1, 0, 0}, angle);
        corner.normal = turned(corner.normal, {1, 0, 0}, angle);
    }
    return still;
}

}  // namespace art
