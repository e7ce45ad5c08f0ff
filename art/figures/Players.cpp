// Heroes: bodies from layers of clothing, weapons from their own layer, all in step.
#include <filesystem>
#include <map>

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/SourceAnimation.h"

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

struct Layer {
    SourceAnimation animation;
    uint32_t colour;
};

Pixel pixel(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255}; }

/// Lays the layers over each other; their ground shadows become one.
Cel compose(const std::vector<Layer>& layers, const Action& action, int frame, int direction, bool withShadow) {
    constexpr int reach = 128;
    Cel body{Picture(2 * reach, 2 * reach), -reach, -reach}, ground = body;
    for (const Layer& layer : layers) {
        Cel cel = layer.animation.cel(action.source, frame, direction);
        const Picture shadow = takeShadow(cel.picture);
        if (layer.colour != 0xffffff) dye(cel.picture, pixel(layer.colour));
        body.picture.draw(cel.picture, cel.x - body.x, cel.y - body.y);
        for (int y = 0; y < shadow.h; ++y) {
            for (int x = 0; x < shadow.w; ++x) {
                uint8_t& a = ground.picture.at(x + cel.x - ground.x, y + cel.y - ground.y).a;
                a = std::max(a, shadow.at(x, y).a);
            }
        }
    }
    shade(body.picture, {255, 255, 255, 255}, 1.25f);  // painted for dungeons; ours is a sunny land
    Cel result = enlarged(body, figureScale);
    if (!withShadow) return result;
    Cel whole = enlargedSoftly(ground, figureScale);
    whole.picture.draw(result.picture, result.x - whole.x, result.y - whole.y);
    return whole;
}

Figure draw(const std::vector<Layer>& layers, bool withShadow) {
    Figure figure;
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        for (int direction = 0; direction <= 4; ++direction) {
            for (size_t i = 0; i < action.frames.size(); ++i) {
                const int frame = action.frames[i];
                const auto [it, isNew] =
                    drawn.try_emplace(action.source + std::to_string(frame) + "d" + std::to_string(direction));
                if (isNew) it->second = figure.add(compose(layers, action, frame, direction, withShadow));
                figure.frame(action.name + "_d" + std::to_string(direction), it->second,
                             i + 1 == action.frames.size() ? action.last : action.interval);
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
    std::vector<Layer> layers;
    for (const std::string& part : look.parts) {
        auto [layer, colour] = nameAndColour(part);
        if (layer == "hair") layer = sex == 0 ? "head_short" : "head_long";
        auto animation = SourceAnimation::load(folders.sources, "avatar/" + sexes[sex] + "/" + layer);
        if (!animation) return false;
        layers.push_back({std::move(*animation), colour});
    }
    Figure figure = draw(layers, !isWeapon);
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
            for (size_t i = 1; i < row.size(); ++i) looks.at(row[0]).pictures.push_back(nameAndColour(row[i]));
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
