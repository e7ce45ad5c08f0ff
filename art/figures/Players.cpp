// Heroes: bodies from layers of clothing, weapons from their own layer, all in step.
#include <map>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Layers.h"
#include "art/figures/Retouch.h"

namespace art {
namespace {

struct Action {
    std::string name, source;
    std::vector<int> frames;  // of the source
    int interval, last;       // the last frame of a stroke is held
};
const std::vector<Action> actions = {
    {"stand", "stance", {0, 2, 3, 1}, 12, 12},        {"walk", "run", {0, 1, 2, 3, 4, 5, 6, 7}, 5, 5},
    {"run", "run", {0, 1, 2, 3, 4, 5, 6, 7}, 4, 4},   {"attack", "swing", {0, 0, 1, 1, 2, 2, 3, 3}, 4, 11},
    {"magic", "cast", {0, 0, 1, 2, 2, 3, 3}, 4, 4},   {"dead", "die", {0, 2, 4, 5}, 6, 6},
    {"hurt", "hit", {0, 1}, 4, 4},
};

const std::vector<std::string> sexes = {"male", "female"};

Figure draw(const Layers& layers, const Layers::Finish& finish) {
    Figure figure;
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        for (int direction = 0; direction <= 4; ++direction) {
            const std::string towards = "_d" + std::to_string(direction);
            for (size_t i = 0; i < action.frames.size(); ++i) {
                const int frame = action.frames[i];
                const auto [it, isNew] = drawn.try_emplace(action.source + std::to_string(frame) + towards);
                if (isNew) it->second = figure.add(layers.draw(action.source, frame, direction, finish));
                const bool isLast = i + 1 == action.frames.size();
                figure.frame(action.name + towards, it->second, isLast ? action.last : action.interval);
            }
        }
    }
    return figure;
}

/// One drawing serves several pictures ids, each in a tint of its own.
struct Look {
    std::vector<std::string> parts;
    std::vector<std::pair<std::string, uint32_t>> pictures;
};

bool paint(const Folders& folders, const std::string& name, const Look& look, int sex, bool isWeapon) {
    Layers::Finish finish{.scale = figureScale, .shadow = !isWeapon};
    std::vector<std::string> parts;
    for (const std::string& part : look.parts) {
        if (part.starts_with("halo:"))
            finish.halo = pixelOf(nameAndColour(part).second);
        else
            parts.push_back("avatar/" + sexes[sex] + "/" + (part == "hair" ? sex ? "head_long" : "head_short" : part));
    }
    const auto layers = Layers::load(folders.sources, parts);
    if (!layers) return false;
    Figure figure = draw(*layers, finish);
    const std::string folder = "scene/player/";
    if (!figure.writeSheets(folders.assets, folder + name)) return false;
    for (const auto& [picture, tint] : look.pictures) {
        Figure::Definition definition{.tint = tint};
        if (isWeapon) definition.behind = 4;  // the sword hand is the far one when the hero faces us
        if (!figure.define(folders.assets, folder + std::to_string(sex + 1) + picture, definition)) return false;
    }
    return true;
}

}  // namespace

std::vector<Job> playerJobs(const Folders& folders) {
    std::map<std::string, Look> looks;
    std::map<std::string, bool> isWeapon;
    for (const auto& row : readRecipes(folders.recipes + "/players.txt")) {
        if (row[0] == "body" || row[0] == "weapon") {
            looks[row[1]].parts = {row.begin() + 2, row.end()};
            isWeapon[row[1]] = row[0] == "weapon";
        } else {  // look picture…
            for (size_t i = 1; i < row.size(); ++i) {
                const auto [ids, tint] = nameAndColour(row[i]);
                const size_t dash = ids.find('-');  // 1021003-1021005
                const int first = std::stoi(ids), last = dash == std::string::npos ? first : std::stoi(ids.substr(dash + 1));
                for (int id = first; id <= last; ++id) looks.at(row[0]).pictures.emplace_back(std::to_string(id), tint);
            }
        }
    }
    std::vector<Job> jobs;
    for (const auto& [name, look] : looks) {
        std::string recipe = joined(look.parts) + "|";
        for (const auto& [picture, tint] : look.pictures) recipe += " " + picture + ":" + std::to_string(tint);
        for (int sex = 0; sex < 2; ++sex) {
            const std::string sheet = name + "_" + sexes[sex];
            jobs.push_back({"player " + sheet, recipe,
                            [=, weapon = isWeapon.at(name)] { return paint(folders, sheet, look, sex, weapon); }});
        }
    }
    return jobs;
}

}  // namespace art
