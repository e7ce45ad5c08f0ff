// Monsters, NPCs and the things that stand on a map: one animation of the package each.
#include <cmath>
#include <map>
#include <numeric>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Layers.h"
#include "art/figures/Retouch.h"

namespace art {
namespace {

struct Action {
    std::string name, source;
    int pass;  // 1/60 seconds from the first frame to the last
    bool backForth;  // breathing goes back the way it came
};
const std::vector<Action> actions = {
    {"stand", "stance", 72, true}, {"walk", "run", 36, false},  {"run", "run", 32, false},
    {"attack", "swing", 32, false}, {"magic", "cast", 32, false}, {"dead", "die", 36, false},
    {"hurt", "hit", 6, false},
};

struct Creature {
    std::string id;  // with its folder
    double scale = figureScale;
    uint32_t tint = 0xffffff;
    std::optional<Pixel> halo;
    std::vector<std::string> layers;
};

/// A monster acts in all directions.
void act(Figure& figure, const Layers& layers, const Layers::Finish& finish) {
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        const std::string from = layers.frames(action.source) ? action.source : "stance";
        const int count = layers.frames(from);
        std::vector<int> order(count);
        std::iota(order.begin(), order.end(), 0);
        if (action.backForth)
            for (int i = count - 2; i > 0; --i) order.push_back(i);
        const int interval = std::max(2, int(std::lround(double(action.pass) / double(order.size()))));
        for (int direction = 0; direction <= 4; ++direction) {
            const std::string towards = "_d" + std::to_string(direction);
            for (const int frame : order) {
                const auto [it, isNew] = drawn.try_emplace(from + std::to_string(frame) + towards);
                if (isNew) it->second = figure.add(layers.draw(from, frame, direction, finish));
                figure.frame(action.name + towards, it->second, interval);
            }
        }
    }
}

/// Everything else stands where it is; the entry is named like the figure.
void stand(Figure& figure, const std::string& name, const Layers& layers, const Layers::Finish& finish) {
    constexpr int facing = 3;
    const std::string from = layers.frames("stance") ? "stance" : "power";
    for (int i = 0; i < layers.frames(from); ++i)
        figure.frame(name, figure.add(layers.draw(from, i, facing, finish)), layers.frames(from) > 8 ? 10 : 14);
}

bool paint(const Folders& folders, const Creature& creature) {
    const auto layers = Layers::load(folders.sources, creature.layers);
    if (!layers) return false;
    const Layers::Finish finish{.scale = creature.scale, .halo = creature.halo};
    const bool isMonster = creature.id.starts_with("scene/monster/");
    Figure figure;
    if (isMonster)
        act(figure, *layers, finish);
    else
        stand(figure, creature.id.substr(creature.id.rfind('/') + 1), *layers, finish);
    return figure.writeSheets(folders.assets, creature.id) &&
           figure.define(folders.assets, creature.id, {.directional = isMonster, .tint = creature.tint});
}

}  // namespace

std::vector<Job> creatureJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const auto& row : readRecipes(folders.recipes + "/creatures.txt")) {
        Creature creature{.id = row[0]};
        for (size_t i = 1; i < row.size(); ++i) {
            const auto [name, colour] = nameAndColour(row[i]);
            if (row[i].starts_with("x"))
                creature.scale = figureScale * std::stod(row[i].substr(1));
            else if (name == "tint")
                creature.tint = colour;
            else if (name == "halo")
                creature.halo = pixelOf(colour);
            else
                creature.layers.push_back(row[i]);
        }
        jobs.push_back({creature.id, joined(row), [=] { return paint(folders, creature); }});
    }
    return jobs;
}

}  // namespace art
