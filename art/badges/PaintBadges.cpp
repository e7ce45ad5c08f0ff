// paint_badges: titles, seals and magic rings, each only when its recipe or the code changed.
#include <cstdio>
#include <filesystem>

#include "art/badges/Badges.h"
#include "art/common/Work.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/sheets/Recipe.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Brush.h"

namespace {

using art::Cel, art::Picture;

// Appended to the recipes folder both by plateOf, which paints from it, and by main, which puts
// its text into the key of titles.
constexpr const char* titles = "/../sheets/recipes/titles.sheet";

// All cels become one unnamed action, each shown for `interval`. The figure is defined only after
// its sheets were written.
bool write(const std::string& assets, const std::string& id, const std::vector<Cel>& cels, int interval,
           int detail = 100) {
    art::Figure figure;
    for (const Cel& cel : cels) figure.frame("", figure.add(cel), interval);
    return figure.writeSheets(assets, "effect/" + id) &&
           figure.define(assets, "effect/" + id, {.directional = false, .detail = detail});
}

// Spreads the frames evenly and leaves out moment 1, which would repeat moment 0 in a loop: a
// count of 4 draws 0, 0.25, 0.5 and 0.75.
std::vector<Cel> moments(int count, const std::function<Cel(float moment)>& draw) {
    std::vector<Cel> cels;
    for (int i = 0; i < count; ++i) cels.push_back(draw(float(i) / float(count)));
    return cels;
}

/// As it stands still in windows and over heads.
const Picture* plateOf(const std::string& recipes, const std::string& id) {
    // Built by the first call and kept for the whole run, so a later call with other recipes would
    // still get these. Jobs may arrive here in parallel; the language lets one of them build while
    // the others wait. The map never changes afterwards, so pointers into it stay valid.
    static const std::map<std::string, Picture> plates = [&] {
        std::map<std::string, Picture> all;
        const std::string text = art::readText(recipes + titles);
        // Reads only what stands before the first line that begins with "from ", or the whole text
        // if there is none. Of two entries with the same frame the first one stays.
        for (const art::Entry& entry : art::readRecipe(text.substr(0, text.find("\nfrom "))).entries)
            all.emplace(entry.frame, art::kinds().at(entry.kind)(entry).picture);
        return all;
    }();
    const auto it = plates.find("title/" + id + ".png");
    return it == plates.end() ? nullptr : &it->second;
}

// Paints one row of the recipe: its kind, its id, then fields that depend on the kind. A field
// that is absent or no number throws; an unknown plate or look returns false.
bool paint(const std::string& recipes, const std::string& assets, const std::vector<std::string>& row) {
    const std::string &kind = row.at(0), &id = row.at(1);
    if (kind == "title") {
        const Picture* plate = plateOf(recipes, id);
        const int frames = std::stoi(row.at(2));
        constexpr int detail = 150;  // as sheets are painted
        if (!plate) return false;
        // Three quarters of the height lie above the anchor: a plate 80 high starts at -60 and
        // reaches 20 below it.
        const Cel still{*plate, -plate->w / 2, -plate->h * 3 / 4};  // its anchor lies in the lower part
        return write(assets, id, moments(frames, [&](float moment) { return withGleam(still, moment); }),
                     frames > 1 ? 8 : 6, detail);
    }
    if (kind == "weapon") {
        constexpr int detail = 200;
        const std::vector<art::Look> looks = art::readLooks(recipes + "/../figures/players.txt");
        const art::Look* look = art::findLook(looks, row.at(2));
        if (!look) return false;
        const int frames = std::stoi(row.at(3));  // so few of them: each begins where the last one ended
        const auto gleams = [&](const Cel& still, const char* after) {
            // withGleam moves its band by 1.5 * (w + h / 2) / frames from frame to frame, and this
            // width follows that step. A picture of 160 x 80 in 8 frames steps 37.5 and gets 32.5
            // to each side; a fixed width would leave gaps when frames are few.
            const float width = 1.3f * float(still.picture.w + still.picture.h / 2) / float(frames);
            return write(assets, id + after,
                         moments(frames, [&](float moment) { return withGleam(still, moment, width); }),
                         std::stoi(row.at(4)), detail);
        };
        return gleams(art::drawWeapon(*look, detail), "_gleam") && gleams(art::drawHeld(*look, detail), "_held");
    }
    if (kind == "show") {
        const std::vector<art::Look> looks = art::readLooks(recipes + "/../figures/players.txt");
        const art::Look* look = art::findLook(looks, row.at(2));
        const auto colour = art::Colour::of(uint32_t(std::stoul(row.at(5), nullptr, 16)));
        // The look is tested first, since the drawing lambda dereferences it.
        return look &&
               write(assets, id, moments(std::stoi(row.at(3)), [&](float m) { return drawShow(*look, colour, m); }),
                     std::stoi(row.at(4)));
    }
    // Only counted kinds come this far; the ids of titles, weapons and shows have returned above
    // and need not be numbers.
    const int first = std::stoi(id), count = std::stoi(row.at(2));
    for (int i = 0; i < count; ++i) {
        if (kind == "seal" && !write(assets, std::to_string(first + i), {art::drawSeal(i + 1)}, 6)) return false;
        if (kind != "ring") continue;
        static constexpr int frames[] = {8, 8, 8, 8, 6, 8, 6, 6};
        // Ring ids lie 100 apart, while seals take consecutive ones: from 10 on, rings become 10,
        // 110, 210 and seals 10, 11, 12.
        const std::string ring = std::to_string(first + 100 * i);
        for (const bool isWide : {false, true}) {
            if (isWide && i + 1 == count) continue;  // the last order has none
            const auto cels = moments(frames[i % 8], [&](float m) { return art::drawRing(i + 1, isWide, m); });
            if (!write(assets, ring + (isWide ? "_1" : ""), cels, 6)) return false;
        }
    }
    return true;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 4) return std::puts("paint_badges RECIPES PACKAGES ASSETS"), 2;
    const std::string recipes = argv[1], packages = argv[2], assets = argv[3];
    art::openSupplies({packages, assets + "/fonts/title.ttf", assets + "/fonts/text.ttf", ""});
    try {
        // The code and data are split into marks so that a change repaints only what depends on
        // it: `mark` enters every key, `models` those of weapons, shows and seals, `plates` those
        // of titles. Rings are pure light and need no more than `mark`. Later strings use earlier
        // ones, so their order matters.
        const std::string room = recipes + "/../", figures = room + "figures/", sheets = room + "sheets/",
                          mark = art::codeMark({recipes, figures + "Light", figures + "Retouch"}),
                          models = art::codeMark({figures + "model", figures + "Wardrobe", room + "mesh",
                                                  sheets + "wares", sheets + "studio/Studio"}) +
                                   art::filesMark(room + "heroes/photographs", "-face.webp") +
                                   art::readText(figures + "players.txt"),
                          plates = art::codeMark({sheets + "kinds/Honours", sheets + "kinds/Look", sheets + "paint",
                                                  sheets + "fonts"}) +
                                   art::readText(recipes + titles);
        std::vector<std::function<bool()>> due;
        art::eachRecipe(recipes + "/badges.txt", [&](const std::vector<std::string>& row) {
            // The stamp is named by the id alone, so an id must be unique across all kinds, or two
            // rows would overwrite each other's stamp.
            const std::string stamp = assets + "/.stamps/badges/" + row.at(1), key = mark + " " + art::joined(row) +
                                                                                     (row[0] == "title"  ? plates
                                                                                      : row[0] == "ring" ? ""
                                                                                                         : models);
            if (art::isFresh(stamp, key)) return;
            // Copies what it captures: the row and the key are gone by the time inParallel runs
            // the job.
            due.push_back([=] {
                if (art::paintOnce(stamp, key, [&] { return paint(recipes, assets, row); })) return true;
                return std::fprintf(stderr, "paint_badges: cannot paint %s\n", row[1].c_str()), false;
            });
        });
        if (!art::inParallel(due)) return 1;
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "paint_badges: %s\n", error.what()), 1;
    }
    // What is missing is reported but does not change the exit code; failed painting has returned
    // 1 before.
    for (const std::string& what : art::takeMissing())
        std::fprintf(stderr, "paint_badges: %s is missing\n", what.c_str());
    return 0;
}
