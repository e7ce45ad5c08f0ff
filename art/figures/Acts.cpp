/*
 * Gives each action its frames and times, draws a figure through all of them and files the result
 * under the picture ids that show it. A caller hands perform() one of the two tables and a
 * callback; the finished figure then moves into write(), which stores the sheets before it defines
 * any id.
 */
#include "art/figures/Acts.h"

#include <array>

namespace art {

const std::vector<Action>& actsOnFoot() {
    // The intervals before the last frame split `lasts` into whole numbers that still add up to
    // it: the 28 of an attack goes over 12 frames as 2, 2, 3 again and again, and with the 11 of
    // the last frame it takes 39.
    static const std::vector<Action> all = {{"stand", 4, 36, 12, true},    {"run", 12, 30, 2, true},
                                            {"attack", 13, 28, 11, false}, {"magic", 12, 22, 6, false},
                                            {"dead", 4, 18, 6, false},     {"hurt", 2, 5, 5, false}};
    return all;
}
const std::vector<Action>& actsInTheSaddle() {
    static const std::vector<Action> all = {{"stand", 8, 84, 12, true}, {"run", 8, 28, 4, true}};
    return all;
}

Figure perform(const std::vector<Action>& actions, const Draw& draw) {
    Figure figure;
    for (const Action& action : actions) {
        std::vector<std::array<int, 5>> drawings(action.frames);
        for (int i = 0; i < action.frames; ++i)  // one pose serves all directions
            for (int direction = 0; direction <= 4; ++direction)
                drawings[i][direction] = figure.add(draw(action, action.moment(i), direction));
        for (int direction = 0; direction <= 4; ++direction)
            for (int i = 0; i < action.frames; ++i)
                figure.frame(action.name + "_d" + std::to_string(direction), drawings[i][direction],
                             action.interval(i));
    }
    return figure;
}

bool write(const Folders& folders, Figure&& figure, const std::vector<Look::Shown>& pictures, const Names& names) {
    const auto seen = names.sheet.starts_with("scene/") ? Figure::Seen::OnMaps : Figure::Seen::Near;
    if (!figure.writeSheets(folders.assets, names.sheet, seen)) return false;
    for (const Look::Shown& shown : pictures) {
        // A zero on either side fits both sexes, so only two different nonzero values skip the
        // picture.
        if (shown.sex && names.sex && shown.sex != names.sex) continue;
        for (const std::string* before : {&names.before, &names.twin})
            if (!before->empty() &&
                !figure.define(
                    folders.assets, *before + shown.picture + names.after,
                    {.directional = names.directional, .tint = shown.tint, .seat = names.seat, .detail = names.detail}))
                return false;
    }
    return true;
}

}  // namespace art
