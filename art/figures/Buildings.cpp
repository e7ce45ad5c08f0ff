// Buildings that can fall: one drawing for each side serves whatever happens to them.
#include "art/figures/Buildings.h"

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Puppet.h"

namespace art {

static bool paint(const Folders& folders, const std::vector<std::string>& row) {
    const Portrait still = Puppet(folders.packages, row, 2).pose("stand", 0);
    int girth = 0;
    for (const std::string& word : row)
        if (word.starts_with("giant:")) girth = std::stoi(word.substr(6));
    Figure figure;
    for (const int direction : {0, 1, 2, 3, 4}) {
        const Portrait::View view{.direction = direction, .pixels = heroPixels};
        const int drawing = figure.add(over(still.drawShadow(view), still.draw(view)));
        for (const char* action : {"stand", "walk", "run", "attack", "hurt", "dead"})
            figure.frame(std::string(action) + "_d" + std::to_string(direction), drawing, 60);
    }
    return figure.writeSheets(folders.assets, row[0]) &&
           figure.define(folders.assets, row[0], {.directional = true, .tint = 0xffffff, .girth = girth});
}

std::vector<Job> buildingJobs(const Folders& folders) {
    std::vector<Job> jobs;
    eachRecipe(folders.recipes + "/buildings.txt", [&](const std::vector<std::string>& row) {
        jobs.push_back({row[0], joined(row), [=] { return paint(folders, row); }, {"model/Puppet"}});
    });
    return jobs;
}

}  // namespace art
