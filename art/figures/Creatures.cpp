// Monsters and things from the art package, townspeople from our own wardrobe.
#include <cmath>
#include <map>
#include <numeric>
#include <optional>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/SourceAnimation.h"
#include "art/figures/Wardrobe.h"

namespace art {
namespace {

struct Action {
    std::string name, source;
    int pass;        // 1/60 seconds from the first frame to the last
    bool backForth;  // breathing goes back the way it came
};
const std::vector<Action> actions = {
    {"stand", "stance", 72, true},  {"walk", "run", 36, false},   {"run", "run", 32, false},
    {"attack", "swing", 32, false}, {"magic", "cast", 32, false}, {"dead", "die", 36, false},
    {"hurt", "hit", 6, false},
};

struct Creature {
    std::string id;  // with its folder
    SourceAnimation animation;
    double scale = figureScale;
    std::optional<Pixel> halo;

    Cel draw(const std::string& action, int frame, int direction) const {
        Cel body = animation.cel(action, frame, direction);
        const Cel ground{takeShadow(body.picture), body.x, body.y};
        brighten(body.picture, 1.25f);  // painted for dungeons; ours is a sunny land
        Cel above = enlarged(body, scale);
        if (halo) above = withHalo(above, *halo);
        return over(enlargedSoftly(ground, scale), above);
    }
};

/// A monster acts in all directions.
void act(Figure& figure, const Creature& creature) {
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        const std::string from = creature.animation.frames(action.source) ? action.source : "stance";
        const int count = creature.animation.frames(from);
        std::vector<int> order(count);
        std::iota(order.begin(), order.end(), 0);
        if (action.backForth)
            for (int i = count - 2; i > 0; --i) order.push_back(i);
        const int interval = std::max(2, int(std::lround(double(action.pass) / double(order.size()))));
        for (int direction = 0; direction <= 4; ++direction) {
            const std::string towards = "_d" + std::to_string(direction);
            for (const int frame : order) {
                const auto [it, isNew] = drawn.try_emplace(from + std::to_string(frame) + towards);
                if (isNew) it->second = figure.add(creature.draw(from, frame, direction));
                figure.frame(action.name + towards, it->second, interval);
            }
        }
    }
}

/// Everything else stands where it is; the entry is named like the figure.
void stand(Figure& figure, const Creature& creature) {
    for (int i = 0; i < creature.animation.frames("stance"); ++i)
        figure.frame(nameOf(creature.id), figure.add(creature.draw("stance", i, 3)), 12);
}

bool paint(const Folders& folders, const std::vector<std::string>& row) {
    auto animation = SourceAnimation::load(folders.sources, row.at(1));
    if (!animation) return false;
    Creature creature{.id = row[0], .animation = std::move(*animation)};
    uint32_t tint = 0xffffff;
    for (size_t i = 2; i < row.size(); ++i) {
        const auto [name, colour] = nameAndColour(row[i]);
        if (name == "tint") tint = colour;
        if (name == "halo") creature.halo = pixelOf(colour);
        if (name[0] == 'x') creature.scale *= std::stod(name.substr(1));
    }
    const bool isMonster = creature.id.starts_with("scene/monster/");
    Figure figure;
    isMonster ? act(figure, creature) : stand(figure, creature);
    return figure.writeSheets(folders.assets, creature.id) &&
           figure.define(folders.assets, creature.id, {.directional = isMonster, .tint = tint});
}

/// People of the town breathe and look toward the player.
bool paintTownsman(const Folders& folders, const Look& look) {
    const std::string id = "scene/npc/" + look.name;
    constexpr int frames = 8;
    Figure figure;
    for (int i = 0; i < frames; ++i)
        figure.frame(look.name, figure.add(look.draw(poseOf("rest", float(i) / frames), 4, heroPixels, false)), 10);
    return figure.writeSheets(folders.assets, id) && figure.define(folders.assets, id, {.directional = false});
}

}  // namespace

std::vector<Job> creatureJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const auto& row : readRecipes(folders.recipes + "/creatures.txt"))
        jobs.push_back({row[0], joined(row), [=] { return paint(folders, row); }});
    for (const Look& look : readLooks(folders.recipes + "/townspeople.txt"))
        jobs.push_back({"scene/npc/" + look.name, look.recipe, [=] { return paintTownsman(folders, look); }});
    return jobs;
}

}  // namespace art
