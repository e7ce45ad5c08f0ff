// Paints everything that moves: paint_figures SOURCES ASSETS RECIPES [--proof FILE.png]
#include <cstdio>
#include <filesystem>

#include "art/common/Work.h"
#include "art/figures/Job.h"
#include "art/figures/Proof.h"

namespace {

/// Paints what is due; false when anything could not be painted.
bool paint(const art::Folders& folders) {
    const std::string mark = art::codeMark({folders.recipes, folders.recipes + "/../common"});
    std::vector<std::function<bool()>> due;
    for (const auto& jobs :
         {art::playerJobs(folders), art::creatureJobs(folders), art::effectJobs(folders), art::soundJobs(folders)}) {
        for (const art::Job& job : jobs) {
            std::string stamp = job.name;
            for (char& c : stamp)
                if (c == '/' || c == ' ') c = '_';
            stamp = folders.assets + "/.stamps/figures/" + stamp;
            const std::string key = mark + " " + job.recipe;
            if (art::isFresh(stamp, key)) continue;
            due.push_back([job, stamp, key] {
                bool isPainted = false;
                try {
                    isPainted = job.paint();
                } catch (const std::exception&) {  // a number or name that is none
                }
                if (isPainted) art::remember(stamp, key);
                else
                    std::fprintf(stderr, "paint_figures: cannot paint %s (%s)\n", job.name.c_str(), job.recipe.c_str());
                return isPainted;
            });
        }
    }
    return art::inParallel(due);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 4) return std::puts("paint_figures SOURCES ASSETS RECIPES [--proof FILE.png]"), 2;
    const art::Folders folders{argv[1], argv[2], argv[3]};
    if (!std::filesystem::exists(folders.sources + "/fantasycore")) {
        std::fprintf(stderr, "paint_figures: no art package in %s; run art/fetch first\n", folders.sources.c_str());
        return 1;
    }
    try {
        if (!paint(folders)) return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "paint_figures: %s\n", error.what());
        return 1;
    }
    return argc > 5 && std::string_view(argv[4]) == "--proof" && !art::drawProof(folders.assets, argv[5]) ? 1 : 0;
}
