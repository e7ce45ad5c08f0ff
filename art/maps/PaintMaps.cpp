// Paints the game's maps: paint_maps ASSETS RECIPES [--first LIST]
#include <cstdio>
#include <filesystem>
#include <set>
#include <sstream>

#include "art/common/Work.h"
#include "art/maps/Painting.h"
#include "art/maps/Proof.h"

namespace {

/// A layout's lines; those of another one stand where it says "like NAME". A name that nobody has stays, and is told.
std::string layoutText(const std::string& recipes, const std::string& name) {
    std::istringstream in(art::readText(recipes + "/layouts/" + name + ".txt"));
    std::string all;
    for (std::string line; std::getline(in, line);) {
        // References resolve by recursion, so a chain of them must end at a layout without such a
        // line. If the other text is empty, the line itself goes on to the parser.
        const std::string other = line.starts_with("like ") ? layoutText(recipes, line.substr(5)) : "";
        all += other.empty() ? line + '\n' : other;
    }
    return all;
}

/// Sums up the code that every picture of a map goes through.
std::string rendering(const std::string& recipes) {
    // The mark goes both to the sprite store and into painters_, so a change here outdates sprites
    // and finished pictures alike.
    return art::codeMark({recipes + "/render", recipes + "/../common/Numbers"});
}

// Work is skipped in two steps: a stamp for each site, made from its input, saves building the
// land; a stamp for each url, made from how the land looks, saves painting it.
class Painter {
public:
    Painter(std::string assets, std::string recipes)
        : assets_(std::move(assets)),
          recipes_(std::move(recipes)),
          code_(art::codeMark({recipes_, recipes_ + "/../common/Numbers", recipes_ + "/../figures/beasts",
                               recipes_ + "/../figures/model", recipes_ + "/../mesh"})),
          store_(assets_ + "/.stamps/maps/sprites", rendering(recipes_)) {
        // This is narrower than code_, which covers the whole recipes folder. Code that changes
        // the pixels must be named here, or a change to it rebuilds the land but keeps the old
        // pictures.
        std::string painters = rendering(recipes_);
        for (const char* name : {"models/Carving", "Canvas", "Emblem", "Floors", "Ground", "Layout", "Light",
                                 "Painting", "Paving", "Piece", "../mesh/Texture"})
            for (const char* ending : {".cpp", ".h"}) painters += art::codeText(recipes_ + "/" + name + ending);
        painters_ = std::to_string(std::hash<std::string>{}(painters));
    }

    /// A site whose rows, layout and code are the same as last time is left alone at once. Otherwise its land is made
    /// anew, and painted if it looks different: a new model changes only the maps on which it stands.
    bool paint(const art::Site& site) const {
        const std::string text = layoutText(recipes_, site.layout);
        std::string key = code_ + '\n' + text;
        // Whatever ends up in the pictures or the map files belongs in the key: a map that only
        // becomes safe looks the same, but its .mcm needs other letters.
        for (const auto& map : site.maps) {
            key += '\n' + std::to_string(map.mapId) + ' ' + map.url + ' ' + std::to_string(map.cols) + ' ' +
                   std::to_string(map.rows) + (map.isSafe ? " safe" : "");
            for (const auto& p : map.places)
                key += '\n' + p.what + ' ' + std::to_string(p.tx) + ' ' + std::to_string(p.ty);
        }
        const std::string stamp = assets_ + "/.stamps/maps/" + site.layout;
        return art::isFresh(stamp, key) || art::paintOnce(stamp, key, [&] { return paint(site, text); });
    }

private:
    bool paint(const art::Site& site, const std::string& text) const {
        std::string error;
        const auto layout = art::Layout::parse(text, error);
        // An empty text is refused even if the parser would take it; the error may then be blank.
        if (text.empty() || !layout) {
            std::fprintf(stderr, "paint_maps: cannot read the layout %s %s\n", site.layout.c_str(), error.c_str());
            return false;
        }
        const art::Land land(site.maps, *layout);
        // All faults are told before giving up, under the id of the site's first map, so a site
        // needs at least one.
        for (const std::string& fault : land.faults())
            std::fprintf(stderr, "paint_maps: map %d: %s\n", site.maps[0].mapId, fault.c_str());
        // The pictures come first: writeMap copies the things.txt that painting leaves in the
        // picture folder.
        if (!land.faults().empty() || !paintScenes(site, *layout, land, text)) return false;
        for (const auto& map : site.maps)
            if (!art::writeMap(map, land, assets_)) return false;
        return true;
    }

    bool paintScenes(const art::Site& site, const art::Layout& layout, const art::Land& land,
                     const std::string& text) const {
        std::string looks = painters_ + '\n' + text;
        // Things name their kind by its index, so the order of the kinds counts as well as their
        // meshes.
        for (const auto& kind : land.kinds()) {
            looks += '\n' + art::markOf(kind.model.mesh);
            for (const art::Flame& f : kind.model.flames)
                for (const float part : {f.at.x, f.at.y, f.at.z, f.reach, f.colour.r, f.colour.g, f.colour.b,
                                         float(f.isLarge), float(f.isUnseen)})
                    looks += ' ' + std::to_string(part);
        }
        for (const auto& thing : land.things())
            looks +=
                '\n' + std::to_string(thing.kind) + ' ' + std::to_string(thing.at.x) + ' ' + std::to_string(thing.at.z);
        // Walkable tiles decide which things are lifted off the ground's picture to be walked
        // behind, so a tile that opens or closes can change the pictures though nothing has moved.
        for (int ty = 0; ty < land.rows(); ++ty)
            for (int tx = 0; tx < land.cols(); ++tx) looks += land.isWalkable(tx, ty) ? '.' : '#';
        looks = std::to_string(std::hash<std::string>{}(looks));

        const auto stamp = [&](const std::string& url) { return assets_ + "/.stamps/maps/looks/" + url; };
        std::vector<art::Scene> due;
        for (const std::string& url : site.urls()) {
            const std::string word = art::lightOf(url);
            // A url without a word for its light takes the layout's. An unknown light ends the
            // method before any stamp is forgotten.
            const art::Light* light = art::lightNamed(word.empty() ? layout.light : word);
            if (!light) return std::fprintf(stderr, "paint_maps: no light for %s\n", url.c_str()), false;
            if (!art::isFresh(stamp(url), looks)) due.push_back({url, *light});
        }
        for (const auto& scene : due) art::forget(stamp(scene.url));  // it may be stopped half-way
        // With nothing due this succeeds without painting.
        if (!art::paintLand(layout, land, due, store_, assets_)) {
            std::fprintf(stderr, "paint_maps: cannot write %s into %s\n", site.layout.c_str(), assets_.c_str());
            return false;
        }
        // Stamps return only when all scenes are written: if one of three fails, all three are due
        // again next time.
        for (const auto& scene : due) art::remember(stamp(scene.url), looks);
        return true;
    }

    // Members are initialised in the order they stand here: code_ and store_ read assets_ and
    // recipes_, which must stay before them.
    const std::string assets_, recipes_, code_;
    const art::SpriteStore store_;
    std::string painters_;
};

/// Players would download what maps left behind that are gone or lie elsewhere now.
void sweep(const std::string& assets, const std::vector<art::Site>& sites) {
    namespace fs = std::filesystem;
    // One set serves all three folders, since entries are compared by their bare name: a url for
    // pictures and stamps, "7.mcm" for map 7.
    std::set<std::string> used;
    for (const auto& site : sites) {
        for (const std::string& url : site.urls()) used.insert(url);
        for (const auto& map : site.maps) used.insert(std::to_string(map.mapId) + ".mcm");
    }
    std::error_code ignored;
    for (const char* folder : {"/map/image", "/map/mcm", "/.stamps/maps/looks"}) {
        // Names are gathered before anything is removed, so that the folder does not change while
        // it is being read.
        std::vector<fs::path> old;
        for (const auto& entry : fs::directory_iterator(assets + folder, ignored))
            if (!used.contains(entry.path().filename().string())) old.push_back(entry.path());
        for (const auto& path : old) fs::remove_all(path, ignored);
    }
}

}  // namespace

int main(int argc, char** argv) {
    // The program's own name counts, so 3 means two words. Wrong usage exits with 2, failed work
    // with 1.
    if (argc < 3)
        return std::puts(
                   "paint_maps ASSETS RECIPES [--first LIST | --proof MAP FILE.png | --try URL COLUMNS ROWS FILE.png]"),
               2;
    const std::vector<std::string> words(argv + 1, argv + argc);
    const Painter painter(words[0], words[1]);
    if (words.size() == 7 && words[2] == "--try") {  // one layout, whether maps use it or not
        art::Facts map{.url = words[3], .cols = std::atoi(words[4].c_str()), .rows = std::atoi(words[5].c_str())};
        // The trial map borrows the places of all maps on the same layout, so they are tried as
        // well.
        for (const auto& other : art::mapFacts())
            if (art::layoutOf(other.url) == art::layoutOf(map.url))
                map.places.insert(map.places.end(), other.places.begin(), other.places.end());
        // Without any, somebody arrives in the middle: at 20, 15 on a map of 40 by 30.
        if (map.places.empty()) map.places = {{"arrival", map.cols / 2, map.rows / 2}};
        return painter.paint({art::layoutOf(map.url), {map}}) && art::drawMapProof(words[0], "0", words[6]) ? 0 : 1;
    }
    bool good = true;
    const auto isWanted = art::chosen(words.size() == 4 && words[2] == "--first" ? words[3] : "", "maps");
    const std::vector<art::Site> sites = art::sitesOf(art::mapFacts());
    // A site that fails does not stop the others, but still makes the exit code 1.
    for (const auto& site : sites)
        if (isWanted(site.layout)) good &= painter.paint(site);
    // Only a full run without failures sweeps; after a failure the old files stay.
    if (good && words.size() == 2) sweep(words[0], sites);
    // The proof is drawn after all wanted sites are painted, so it shows their present state.
    if (good && words.size() == 5 && words[2] == "--proof") good = art::drawMapProof(words[0], words[3], words[4]);
    return good ? 0 : 1;
}
