#pragma once
#include <functional>
#include <string>
#include <vector>

#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"

namespace art {

/// What figures of heroes do, in the same frames and times for all their parts. They never walk.
struct Action {
    std::string name;
    int frames, lasts, last;  // 1/60 seconds up to the last frame, and of that: in a stroke it is held
    bool loops;

    int interval(int frame) const {
        const int before = frames - 1;
        return frame == before ? last : lasts * (frame + 1) / before - lasts * frame / before;
    }
    float moment(int frame) const { return float(frame) / float(loops ? frames : frames - 1); }
};
const std::vector<Action>& actsOnFoot();
const std::vector<Action>& actsInTheSaddle();

using Draw = std::function<Cel(const Action& action, float moment, int direction)>;
Figure perform(const std::vector<Action>& actions, const Draw& draw);

struct Names {
    std::string sheet, before, after;  // what stands around the picture id
    int sex = 0;
    bool directional = true;
    int seat = 0, detail = 100;
    std::string twin = {};  // stands before the picture id as well: both sexes have the same wings
};
/// A figure under every picture id that shows it.
bool write(const Folders& folders, Figure&& figure, const std::vector<Look::Shown>& pictures, const Names& names);

}  // namespace art
