// Effects of light from recipes: layers of light over each other, one entry or several to an effect.
#include "art/figures/Effects.h"

#include <sstream>

#include "art/figures/Figure.h"
#include "art/figures/Job.h"

namespace art {
namespace {

struct Entry {
    std::string name;
    int frames = 12, interval = 4;
    bool once = false;
    std::vector<EffectLayer> layers;
};

/// kind:colour:size[:x,y]
std::optional<EffectLayer> parseLayer(const std::string& word) {
    std::istringstream in(word);
    std::string kind, colour, size, x, y;
    if (!std::getline(in, kind, ':') || !std::getline(in, colour, ':') || !std::getline(in, size, ':')) return {};
    EffectLayer layer{kind, Colour::of(uint32_t(std::stoul(colour, nullptr, 16))), std::stof(size), {}};
    if (std::getline(in, x, ',') && std::getline(in, y)) layer.at = {std::stof(x), std::stof(y)};
    return layer;
}

bool paint(const Folders& folders, const std::string& id, const std::vector<Entry>& entries) {
    bool directional = false;
    for (const Entry& entry : entries)
        for (const EffectLayer& layer : entry.layers) directional |= layer.directional();
    Figure figure;
    for (const Entry& entry : entries) {
        for (int direction = directional ? 0 : 4; direction <= 4; ++direction) {
            const std::string key = directional ? entry.name + "_d" + std::to_string(direction) : entry.name;
            for (int i = 0; i < entry.frames; ++i) {
                float reach = 0;
                for (const EffectLayer& l : entry.layers)
                    reach = std::max(reach, l.size * 1.2f + std::max(std::abs(l.at.x), std::abs(l.at.y)) + 24);
                const int side = int(reach);
                Light light(-side, -2 * side, side, side);
                const Moment now{float(i) / float(entry.frames), entry.once, direction};
                for (const EffectLayer& layer : entry.layers)
                    if (!drawLayer(light, layer, now)) return false;
                figure.frame(key, figure.add(light.cel()), entry.interval);
            }
        }
    }
    return figure.writeSheets(folders.assets, id) &&
           figure.define(folders.assets, id, {.directional = directional});
}

}  // namespace

std::vector<Job> effectJobs(const Folders& folders) {
    struct Effect {
        std::vector<Entry> entries;
        std::string recipe;
    };
    std::map<std::string, Effect> effects;
    for (const auto& row : readRecipes(folders.recipes + "/effects.txt")) {
        // ID entry once|loop frames interval layer…
        Effect& effect = effects[row[0].find('/') == std::string::npos ? "effect/" + row[0] : row[0]];
        Entry entry{row.at(1) == "=" ? row[0].substr(row[0].rfind('/') + 1) : row[1], std::stoi(row.at(3)), std::stoi(row.at(4)), row[2] == "once", {}};
        for (size_t i = 5; i < row.size(); ++i)
            if (auto layer = parseLayer(row[i])) entry.layers.push_back(*layer);
        effect.entries.push_back(std::move(entry));
        effect.recipe += joined(row);
    }
    std::vector<Job> jobs;
    for (const auto& [id, effect] : effects)
        jobs.push_back({id, effect.recipe,
                        [=, entries = effect.entries] { return paint(folders, id, entries); }});
    return jobs;
}

}  // namespace art
