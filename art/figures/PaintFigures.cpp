// Paints everything that moves: paint_figures PACKAGES ASSETS RECIPES [--first LIST | --proof FILE.png | --try LOOKS@FILE.png]
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "art/common/Work.h"
#include "art/companions/Companions.h"
#include "art/figures/Buildings.h"
#include "art/figures/Children.h"
#include "art/figures/Guardian.h"
#include "art/figures/Job.h"
#include "art/figures/Proof.h"
#include "art/figures/Riders.h"
#include "art/figures/Sides.h"
#include "art/figures/Strikes.h"
#include "art/figures/Trails.h"

namespace {

/// Takes away sheets that no figure shows any more. New ones stay: their figure may be on its way.
void sweep(const std::string& assets) {
    namespace fs = std::filesystem;
    // Young sheets are spared by their time of writing, so one that loses its figure may stay
    // until a later run.
    const auto before = fs::file_time_type::clock::now() - std::chrono::minutes(10);
    std::set<std::string> shown;
    std::vector<fs::path> sheets;
    for (const char* folder : {"scene", "effect"})
        for (const auto& entry : fs::recursive_directory_iterator(assets + "/" + folder)) {
            const auto type = entry.path().extension();
            // Only gathered here: a figure read later, even in the other folder, may still name
            // this sheet.
            if (type == ".webp" || type == ".png") sheets.push_back(entry.path());
            if (type != ".fig") continue;
            std::istringstream lines(art::readText(entry.path()));
            // A sheet is named by the word after "sheet", as a path relative to the assets, which
            // is how the files are compared below.
            for (std::string word; lines >> word;)
                if (word == "sheet" && lines >> word) shown.insert(word);
        }
    // A file that vanishes meanwhile must not stop the run: with this, neither asking its time nor
    // removing it throws.
    std::error_code ignored;
    for (const fs::path& sheet : sheets)
        if (!shown.contains(sheet.lexically_relative(assets).string()) && fs::last_write_time(sheet, ignored) < before)
            fs::remove(sheet, ignored);
}

/// Sums up the code that shapes a job. One of our own beasts counts only where it is named.
std::string markOf(const art::Job& job, const std::string& recipes) {
    // Many jobs share the same code, so each sum is made once. paint calls this before its work
    // goes parallel, so the map needs no lock.
    static std::map<std::vector<std::string>, std::string> marks;
    std::vector<std::string> key = job.code;
    std::map<std::string, std::string> known;
    for (const auto& [name, file] : {std::pair{"loong", "Loong"},
                                     {"phoenix", "Phoenix"},
                                     {"maneater", "ManEater"},
                                     {"treant", "Treant"},
                                     {"serpent", "Serpent"},
                                     {"ninetail", "NineTails"}}) {
        // A named beast joins the key, so that jobs with and without it do not share one mark.
        if (job.recipe.find(name) != std::string::npos) key.push_back(name);
        else known[std::string("art/figures/model/") + file + ".cpp"];
    }
    // A reference into the map: filling it in below stores the result. Empty means not yet summed.
    std::string& mark = marks[key];
    if (!mark.empty()) return mark;
    for (const std::string& file : job.code) art::follow(recipes + "/../../", "art/figures/" + file, known);
    std::string all;
    // The map goes by path, so the order in which files were found does not change the sum.
    for (const auto& [file, text] : known) all += art::bareCode(text);
    if (known.contains("art/figures/model/Likeness.cpp"))
        all += art::filesMark(recipes + "/../heroes/photographs", "-face.webp");
    return mark = std::to_string(std::hash<std::string>{}(all));
}

// Jobs that share files. These are summed once for the whole family; what only a single job
// depends on stands in its own code, which markOf sums.
struct Family {
    std::vector<art::Job> jobs;
    std::vector<std::string> code;  // a change of it paints anew what it shapes
};

std::vector<Family> familiesOf(const art::Folders& folders) {
    return {
        {art::playerJobs(folders), {"Players", "Acts", "Blows", "Figure", "Retouch"}},
        {art::sideJobs(folders), {"Sides", "Figure", "Retouch"}},
        {art::riderJobs(folders), {"Riders", "Acts", "Figure", "Retouch"}},
        {art::strikeJobs(folders), {"Strikes", "Acts", "Blows", "Figure", "Retouch"}},
        {art::childJobs(folders), {"Children", "Acts", "Figure", "Retouch"}},
        {art::companionJobs(folders), {"Acts", "Figure", "Retouch"}},
        {art::creatureJobs(folders), {"Creatures", "SourceAnimation", "Figure", "Retouch"}},
        {art::guardianJobs(folders), {"Guardian", "Figure", "Retouch"}},
        {art::buildingJobs(folders), {"Buildings", "Figure", "Retouch"}},
        {art::effectJobs(folders), {"Effects", "EffectLayers", "Light", "Figure", "Retouch"}},
        {art::trailJobs(folders), {"Trails", "Light", "Figure"}},
        {art::soundJobs(folders), {"Sounds", "Recording", "Orchestra"}},
    };
}

// The name alone decides the path, so names must differ in more than "/", " " and "_": "player a
// 1" and "player_a_1" would share a stamp.
std::string stampOf(const art::Job& job, const std::string& assets) {
    std::string name = job.name;
    for (char& c : name)
        if (c == '/' || c == ' ') c = '_';
    return assets + "/.stamps/figures/" + name;
}

/// Paints what is due; false when anything could not be painted.
bool paint(const art::Folders& folders, const std::function<bool(const std::string&)>& isWanted) {
    // Gathered first and painted together afterwards, so that jobs of all families share the
    // parallel work.
    std::vector<std::function<bool()>> due;
    std::map<std::string, std::string> recipes;  // of what is due, by its stamp
    for (const Family& family : familiesOf(folders)) {
        std::string code;
        for (const std::string& file : family.code)
            for (const char* ending : {".cpp", ".h"})
                code += art::bareCode(art::codeText(folders.recipes + "/" + file + ending));
        const std::string mark = std::to_string(std::hash<std::string>{}(code));
        for (const art::Job& job : family.jobs) {
            if (!isWanted(job.name)) continue;
            // Family code, the job's own code and its recipe: a change in any of them makes the
            // stamp stale, and the job is painted again.
            const std::string stamp = stampOf(job, folders.assets),
                              key = mark + " " + markOf(job, folders.recipes) + " " + job.recipe;
            if (art::isFresh(stamp, key)) continue;
            recipes[stamp] = job.recipe;
            // Copies, not references: the families of this loop are gone by the time the work
            // runs.
            due.push_back([job, stamp, key] {
                // Told when painting fails without an exception; an exception brings its own
                // words. Either way only this job fails, and the others go on.
                std::string why = "it cannot be written, or nothing is there";
                try {
                    if (art::paintOnce(stamp, key, job.paint)) return true;
                } catch (const std::exception& error) {
                    why = error.what();
                }
                std::fprintf(stderr, "paint_figures: cannot paint %s: %s\n  %s\n", job.name.c_str(), why.c_str(),
                             job.recipe.c_str());
                return false;
            });
        }
    }
    // With nothing due, the recipes are not read again and no sheets are swept.
    if (due.empty()) return true;
    const bool good = art::inParallel(due);
    // a photograph or a recipe that changed meanwhile may be in some of them: those are due again
    for (const Family& family : familiesOf(folders))
        for (const art::Job& job : family.jobs)
            if (const auto it = recipes.find(stampOf(job, folders.assets));
                it != recipes.end() && it->second != job.recipe)
                art::forget(it->first);
    // After painting, when the new figures no longer name their old sheets. It happens even if
    // some jobs failed; the result still tells of them.
    sweep(folders.assets);
    return good;
}

}  // namespace

// Returns 2 for a wrong call, 1 when something could not be painted or drawn, and 0 otherwise.
int main(int argc, char** argv) {
#ifdef __GLIBC__
    // pictures come and go by the thousand: asking the system for each takes a seventh of all the time
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    // Freed memory goes back to the system only once a gigabyte lies unused at the top of the
    // heap; until then the next pictures take it.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    // Whenever the heap grows, it takes 16 MB more than was asked for, so it has to grow less
    // often.
    mallopt(M_TOP_PAD, 16 << 20);
#endif
    if (argc < 4)
        return std::puts(
                   "paint_figures PACKAGES ASSETS RECIPES [--first LIST | --proof FILE.png | --try LOOKS@FILE.png]"),
               2;
    const art::Folders folders{argv[1], argv[2], argv[3]};
    if (!std::filesystem::exists(folders.drawings() + "/fantasycore")) {
        std::fprintf(stderr, "paint_figures: no art packages in %s; run art/fetch first\n", folders.packages.c_str());
        return 1;
    }
    try {
        // A trial ends here, before paint, so it neither looks at stamps nor sweeps sheets.
        if (argc > 5 && std::string_view(argv[4]) == "--try") {
            const std::string_view companions = "companions@", wanted = argv[5];
            if (wanted.starts_with(companions))
                return art::tryCompanions(folders, std::string(wanted.substr(companions.size()))) ? 0 : 1;
            return art::drawTrial(folders, argv[5]) ? 0 : 1;
        }
        const bool isFirst = argc > 5 && std::string_view(argv[4]) == "--first";
        // A failure ends the run here, so a proof is drawn only from a complete set of figures.
        if (!paint(folders, art::chosen(isFirst ? argv[5] : "", "figures"))) return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "paint_figures: %s\n", error.what());
        return 1;
    }
    return argc > 5 && std::string_view(argv[4]) == "--proof" && !art::drawProof(folders.assets, argv[5]) ? 1 : 0;
}
