// Buildings and statues that can fall: one drawing for each side serves whatever happens to them.
#include "art/figures/Buildings.h"

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Puppet.h"
#include "art/figures/model/Statue.h"

namespace art {

/// Somebody of people.txt cast in bronze, or only what he stands on.
static bool paintStatue(const Folders& folders, const std::vector<std::string>& row) {
    const std::vector<Look> people = readLooks(folders.recipes + "/people.txt");
    // Without a third word, or with a name that is not found, this is null and only the plinth is
    // cast. A look that is found must hold an Outfit, or std::get throws.
    const Look* lord = row.size() > 2 ? findLook(people, row[2]) : nullptr;
    Sculpture statue = lord ? statueOf(std::get<Outfit>(lord->what)) : plinth();
    statue.shade(0.25f);
    const bool isMonster = row[0].starts_with("scene/monster/");
    constexpr int detail = 150;
    // The size goes with the detail given to define() below: 1.5 times heroPixels with 150. A
    // monster is drawn at 1.35 times heroPixels but keeps a detail of 100.
    const Sculpture::View view{.direction = 4, .pixels = heroPixels * (isMonster ? 1.35 : 0.01 * detail)};
    Figure figure;
    const int drawing = figure.add(over(statue.drawShadow(view), statue.draw(view)));
    if (!isMonster) figure.frame("", drawing, 60);
    // The one drawing fills 30 sequences, five directions by six actions, so each of these names
    // finds a frame.
    for (int direction = 0; isMonster && direction < 5; ++direction)  // it turns toward nobody
        for (const char* action : {"stand", "walk", "run", "attack", "hurt", "dead"})
            figure.frame(std::string(action) + "_d" + std::to_string(direction), drawing, 60);
    return figure.writeSheets(folders.assets, row[0]) &&
           figure.define(folders.assets, row[0], {.directional = isMonster, .detail = isMonster ? 100 : detail});
}

static bool paint(const Folders& folders, const std::vector<std::string>& row) {
    if (row.at(1) == "statue") return paintStatue(folders, row);
    const Portrait still = Puppet(folders.packages, row, 2).pose("stand", 0);
    int girth = 0;
    // giant:3 gives 3. The last such word wins, none leaves 0, and std::stoi throws if no number
    // follows the colon.
    for (const std::string& word : row)
        if (word.starts_with("giant:")) girth = std::stoi(word.substr(6));
    Figure figure;
    for (const int direction : {0, 1, 2, 3, 4}) {
        const Portrait::View view{.direction = direction, .pixels = heroPixels};
        // Unlike a statue, a building is drawn anew for each direction; its six actions there
        // share the drawing.
        const int drawing = figure.add(over(still.drawShadow(view), still.draw(view)));
        for (const char* action : {"stand", "walk", "run", "attack", "hurt", "dead"})
            figure.frame(std::string(action) + "_d" + std::to_string(direction), drawing, 60);
    }
    return figure.writeSheets(folders.assets, row[0]) &&
           figure.define(folders.assets, row[0], {.directional = true, .tint = 0xffffff, .girth = girth});
}

std::vector<Job> buildingJobs(const Folders& folders) {
    std::vector<Job> jobs;
    const std::vector<Look> people = readLooks(folders.recipes + "/people.txt");
    eachRecipe(folders.recipes + "/buildings.txt", [&](const std::vector<std::string>& row) {
        std::vector<std::string> code{"model/Puppet", "model/Statue"};
        const Look* lord = row.at(1) == "statue" && row.size() > 2 ? findLook(people, row[2]) : nullptr;
        if (lord) code.push_back("Wardrobe");
        // The text takes in the lord's recipe, so it changes when his does. The closure copies
        // folders and row and leaves out `lord`, since `people` ends with this function;
        // paintStatue() looks him up again.
        jobs.push_back({row[0], joined(row) + (lord ? lord->recipe : ""), [=] { return paint(folders, row); }, code});
    });
    return jobs;
}

}  // namespace art
