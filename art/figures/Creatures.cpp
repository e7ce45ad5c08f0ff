// Monsters, NPCs and the things that stand on a map: one animation of the package each.
#include <cmath>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/SourceAnimation.h"

namespace art {
namespace {

struct Action {
    std::string name, source;
    int pass;        // 1/60 seconds from the first frame to the last
    bool backForth;  // breathing goes back the way it came
};
const std::vector<Action> actions = {
    {"stand", "stance", 72, true}, {"walk", "run", 36, false},  {"run", "run", 32, false},
    {"attack", "swing", 32, false}, {"magic", "cast", 32, false}, {"dead", "die", 36, false},
    {"hurt", "hit", 6, false},
};

Cel drawing(const SourceAnimation& animation, const std::string& action, int frame, int direction, double scale) {
    Cel body = animation.cel(action, frame, direction);
    Cel ground{takeShadow(body.picture), body.x, body.y};
    shade(body.picture, {255, 255, 255, 255}, 1.2f);
    const Cel above = enlarged(body, scale);
    Cel whole = enlargedSoftly(ground, scale);
    whole.picture.draw(above.picture, above.x - whole.x, above.y - whole.y);
    return whole;
}

bool paint(const Folders& folders, const std::string& id, const std::string& source, double scale, uint32_t tint) {
    const auto animation = SourceAnimation::load(folders.sources, source);
    if (!animation) return false;
    Figure figure;
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        const std::string from = animation->frames(action.source) ? action.source : "stance";
        const int count = animation->frames(from);
        std::vector<int> order(count);
        for (int i = 0; i < count; ++i) order[i] = i;
        if (action.backForth)
            for (int i = count - 2; i > 0; --i) order.push_back(i);
        const int interval = std::max(2, int(std::lround(double(action.pass) / double(order.size()))));
        for (int direction = 0; direction <= 4; ++direction) {
            for (const int frame : order) {
                const auto [it, isNew] =
                    drawn.try_emplace(from + std::to_string(frame) + "d" + std::to_string(direction));
                if (isNew) it->second = figure.add(drawing(*animation, from, frame, direction, scale));
                figure.frame(action.name + "_d" + std::to_string(direction), it->second, interval);
            }
        }
    }
    return figure.writeSheets(folders.assets, id) && figure.define(folders.assets, id, {.tint = tint});
}

}  // namespace

std::vector<Job> creatureJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const auto& row : readRecipes(folders.recipes + "/creatures.txt")) {
        const std::string id = row[0] + "/" + row[1];
        const auto [source, tint] = nameAndColour(row[2]);
        const double scale = figureScale * (row.size() > 3 ? std::stod(row[3]) : 1.0);
        jobs.push_back({id, joined(row), [=] { return paint(folders, id, source, scale, tint); }});
    }
    return jobs;
}

}  // namespace art
