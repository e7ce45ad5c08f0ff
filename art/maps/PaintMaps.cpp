// Paints the game's maps: paint_maps ASSETS RECIPES [--proof MAP FILE.png]
#include <cstdio>
#include <filesystem>

#include "art/common/Work.h"
#include "art/maps/Painting.h"
#include "art/maps/Proof.h"

namespace {

bool paint(const art::Facts& facts, const std::string& assets, const std::string& recipes, const std::string& mark) {
    const std::string file = recipes + "/layouts/" + facts.url + ".txt", text = art::readText(file);
    std::string key = mark + '\n' + text + '\n' + std::to_string(facts.cols) + ' ' + std::to_string(facts.rows) +
                      (facts.isSafe ? " safe" : "");
    for (const auto& p : facts.places) key += '\n' + p.what + ' ' + std::to_string(p.tx) + ' ' + std::to_string(p.ty);
    const std::string stamp = assets + "/.stamps/maps/" + std::to_string(facts.mapId);
    if (art::isFresh(stamp, key)) return true;

    std::string error;
    const auto layout = art::Layout::parse(text, error);
    if (text.empty() || !layout) {
        std::fprintf(stderr, "paint_maps: cannot read %s %s\n", file.c_str(), error.c_str());
        return false;
    }
    const art::Land land(facts, *layout);
    for (const std::string& fault : land.faults())
        std::fprintf(stderr, "paint_maps: map %d: %s\n", facts.mapId, fault.c_str());
    if (!land.faults().empty()) return false;
    const art::SpriteStore store(assets + "/.stamps/maps/sprites", art::codeMark({recipes + "/render"}));
    if (!art::paintMap(facts, *layout, land, store, assets)) {
        std::fprintf(stderr, "paint_maps: cannot write map %d into %s\n", facts.mapId, assets.c_str());
        return false;
    }
    art::remember(stamp, key);
    return true;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 3) return std::puts("paint_maps ASSETS RECIPES [--proof MAP FILE.png]"), 2;
    const std::string assets = argv[1], recipes = argv[2], mark = art::codeMark({recipes});
    bool good = true;
    for (const auto& facts : art::mapFacts()) good &= paint(facts, assets, recipes, mark);
    if (good && argc > 5 && std::string_view(argv[3]) == "--proof") good = art::drawMapProof(assets, argv[4], argv[5]);
    return good ? 0 : 1;
}
