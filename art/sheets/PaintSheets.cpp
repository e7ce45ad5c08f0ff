// Paints every recipe whose pictures are missing or out of date: paint_sheets SOURCES TABLES PACKAGES ASSETS [--first LIST]
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include "art/common/Work.h"
#include "art/sheets/Kept.h"
#include "art/sheets/Recipe.h"
#include "art/sheets/Tables.h"
#include "art/sheets/fonts/TitleFont.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/paint/Brush.h"

namespace fs = std::filesystem;
using namespace art;

namespace {

// One recipe on its way from check to file. pictures[i] belongs to recipe.entries[i], and both
// lists must keep the same length and order.
struct Job {
    std::string stamp, key;
    Recipe recipe;
    std::vector<Painted> pictures;
};

/// The file that shows a recipe's pictures to be there.
std::string target(const Recipe& recipe) {
    switch (recipe.form) {
        case Recipe::Form::Sheet:
            return "allPlist/" + recipe.name + ".atlas";
        case Recipe::Form::Pack:
            return recipe.name + ".atlas";
        default:
            // write() saves single files in the order of the entries and stops at the first
            // failure, so the last one stands for all.
            return recipe.entries.empty() ? recipe.name : recipe.entries.back().frame;
    }
}

bool write(Job& job, const std::string& assets) {
    const Recipe& recipe = job.recipe;
    if (recipe.form == Recipe::Form::Files) {
        for (size_t i = 0; i < recipe.entries.size(); ++i) {
            const std::string path = assets + "/" + recipe.entries[i].frame;
            const Picture& picture = job.pictures[i].picture;
            // The ending of the frame's name picks the format; whatever is not .jpg becomes a png.
            if (!(path.ends_with(".jpg") ? picture.saveJpg(path, 92) : picture.savePng(path))) return false;
        }
        return true;
    }
    Atlas atlas;
    // The pictures are moved into the atlas, so a job can be written only once.
    for (size_t i = 0; i < recipe.entries.size(); ++i)
        atlas.add(recipe.entries[i].frame, std::move(job.pictures[i].picture), job.pictures[i].caps,
                  job.pictures[i].border, {0, 0, recipe.entries[i].w, recipe.entries[i].h});
    const fs::path file = fs::path(assets) / target(recipe);
    fs::create_directories(file.parent_path());
    return atlas.write(file.parent_path().string(), file.stem().string());
}

/// Sums up the code that paints these kinds. That of figures counts with what they wear.
std::string markOf(const std::set<std::string>& painters, const std::string& tree) {
    // Remembered for each set of painters, as many entries share one. There is no lock: main asks
    // for marks only before it starts tasks in parallel.
    static std::map<std::set<std::string>, std::string> marks;
    std::string& mark = marks[painters];
    if (!mark.empty()) return mark;
    // the list of kinds leads to all of them: it counts for those who paint with the work of others
    const std::string list = "art/sheets/kinds/Kinds";
    // Entered beforehand with empty text, so that a painter that merely includes the list does not
    // depend on every kind.
    std::map<std::string, std::string> known{{list + ".cpp", ""}};
    for (const std::string& file : painters) follow(tree, file, known);
    if (std::ranges::any_of(known,
                            [](const auto& file) { return file.second.find("kinds().") != std::string::npos; })) {
        // Some painter calls others through the list, so the entry is taken out and followed in
        // earnest. The mark then changes with the other kinds too.
        known.erase(list + ".cpp");
        follow(tree, list, known);
    }
    // forms, women, what still lives are made of and strokes have no headers of their own
    for (const auto& [header, folder] : {std::pair{"Ware.h", "art/sheets/wares/"},
                                         {"Ladies.h", "art/sheets/ladies/"},
                                         {"Props.h", "art/sheets/studio/"},
                                         {"Painting.h", "art/sheets/paint/"}})
        if (known.contains(std::string(folder) + header))
            for (const auto& part : fs::directory_iterator(tree + folder))
                follow(tree, folder + part.path().stem().string(), known);
    std::string all;
    // The map is sorted by path, so the sum does not depend on the order in which files were
    // found. Code of figures is left out here because Shown adds it, and only for entries that
    // need it.
    for (const auto& [file, text] : known)
        if (!file.starts_with("art/figures/") && !file.ends_with("kinds/Kinds.h")) all += text;
    return mark = std::to_string(std::hash<std::string>{}(all));
}

bool showsFigures(const Entry& line) {
    for (const char* value : {"look", "ware", "bust", "face", "own"})
        if (line.values.contains(value)) return true;
    // These kinds count as showing figures even when their line has none of the values above.
    static const std::set<std::string> kinds{"portrait", "cameo", "keyart", "absent", "pond"};
    return kinds.contains(line.kind);
}

/// What pictures show beside what their recipes and kinds say, summed up.
class Shown {
public:
    // Reads everything at construction and never again. A second object made later therefore
    // differs if a file changed in between, which is how main notices new photographs.
    explicit Shown(const std::string& sources)
        : figures_(sum(codeMark({sources + "/figures/model", sources + "/figures/beasts", sources + "/figures/Wardrobe",
                                 sources + "/figures/Light", sources + "/figures/Retouch", sources + "/mesh"}) +
                       readText(sources + "/figures/players.txt") + readText(sources + "/figures/people.txt") +
                       readText(sources + "/figures/creatures.txt") +
                       filesMark(sources + "/heroes/photographs", "-face.webp"))),
          things_(codeMark({sources + "/figures/model/Cloth", sources + "/figures/model/Sculpture",
                            sources + "/figures/model/Shapes"})),
          heroes_(sum(filesMark(sources + "/heroes/photographs", ".webp"))) {}
    std::string of(const Entry& line) const {
        // Adds only the marks this line depends on. A line with "chosen" alone gets just the
        // photographs' mark, so new code for figures leaves it untouched; a line that needs none
        // gets an empty text.
        return (showsFigures(line) ? figures_ : "") + (line.values.contains("of") ? things_ : "") +
               (line.values.contains("chosen") ? heroes_ : "");
    }

private:
    static std::string sum(const std::string& all) { return std::to_string(std::hash<std::string>{}(all)); }
    const std::string figures_, things_, heroes_;
};

/// All that shapes one picture.
std::string keyOf(const Entry& line, const std::string& tree, const Shown& shown) {
    // A frame "a.png" of 64 by 32, kind "cameo", step 1 of 2, starts as "a.png 64x32 cameo 1/2".
    // Whatever a painter reads from its line has to be in here, or an old picture would be taken
    // for the new one.
    std::ostringstream key;
    key << line.frame << ' ' << line.w << 'x' << line.h << ' ' << line.kind << ' ' << line.step << '/' << line.steps;
    for (const std::string& word : line.words) key << ' ' << word;
    for (const auto& [name, value] : line.values) key << ' ' << name << '=' << value;
    // The mark covers this entry's own painter only, so changing one kind leaves the kept pictures
    // of other kinds valid, even within the same sheet.
    key << '"' << line.text << '"' << markOf({sourceOf(line.kind)}, tree) << shown.of(line);
    return std::move(key).str();
}

/// False when something that cannot be painted without is not there.
bool prepare(const std::string& sources, const std::string& packages, const std::string& assets) {
    // Only these four are demanded up front. 0ad and megaglest count in main's key, but their
    // absence does not stop the program here.
    for (const char* package : {"flare", "fluent-3d", "game-icons", "ma-shan-zheng"})
        if (!fs::exists(packages + "/" + package))
            return std::cerr << "art: the package " << package << " is missing in " << packages << "; run art/fetch\n",
                   false;
    const std::string brush = assets + "/fonts/title.ttf", text = assets + "/fonts/text.ttf";
    const std::string collection = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
    if (!fs::exists(text) && !extractFace(collection, "WenQuanYi Micro Hei", text))
        return std::cerr << "art: " << collection << " is missing; install what art/packages.txt lists\n", false;
    const std::string stamp = assets + "/.stamps/fonts/title", key = codeMark({sources + "/sheets/fonts"});
    // The key sums up the code alone and cannot tell that the font is gone, so the stamp has to go
    // with it.
    if (!fs::exists(brush)) forget(stamp);
    if (!isFresh(stamp, key) &&
        !paintOnce(stamp, key, [&] { return joinTitleFont(packages + "/ma-shan-zheng/files", brush); }))
        return std::cerr << "art: cannot join the slices of the brush face\n", false;
    return true;
}

}  // namespace

int main(int count, char** arguments) {
    // The count is tested first, so arguments[5] is read only when it exists.
    const bool isFirst = count == 7 && std::string_view(arguments[5]) == "--first";
    if (count != 5 && !isFirst) return std::cerr << "paint_sheets SOURCES TABLES PACKAGES ASSETS [--first LIST]\n", 2;
    const std::string sources = arguments[1], tables = arguments[2], packages = arguments[3], assets = arguments[4];
    const auto begin = std::chrono::steady_clock::now();
    // Comes before all painting, since the fonts it puts into the assets are handed to
    // openSupplies below.
    if (!prepare(sources, packages, assets)) return 1;

    // Part of the key of every sheet and every picture: a change to any of this code repaints
    // everything.
    std::string common = codeMark({sources + "/common/Atlas", sources + "/common/Picture", sources + "/common/Scale",
                                   sources + "/common/Sun", sources + "/common/Vec", sources + "/sheets/Recipe",
                                   sources + "/sheets/fonts"});
    for (const char* package : {"0ad", "flare", "fluent-3d", "game-icons", "ma-shan-zheng", "megaglest"})
        common += ' ' + fs::weakly_canonical(packages + "/" + package).filename().string();  // with its version
    const Shown shown(sources);
    const auto isWanted = chosen(isFirst ? arguments[6] : "", "sheets");
    std::vector<Job> jobs;
    for (const auto& entry : fs::directory_iterator(sources + "/sheets/recipes")) {
        if (entry.path().extension() != ".sheet" || !isWanted(entry.path().stem())) continue;
        // Tables are filled in before the key is made, so a changed row makes exactly those sheets
        // due whose text it alters.
        const std::string text = expandTables(readText(entry.path().string()), tables);
        Job job{.stamp = assets + "/.stamps/sheets/" + entry.path().stem().string(), .key = common + ' ' + text};
        job.recipe = readRecipe(text);
        if (!job.recipe.error.empty()) return std::cerr << entry.path().string() << ": " << job.recipe.error << '\n', 1;
        // Sets, so that each painter and each mark counts once and the order of the entries does
        // not matter here; their order is in the text already.
        std::set<std::string> painters, seen;
        for (const Entry& line : job.recipe.entries) painters.insert(sourceOf(line.kind)), seen.insert(shown.of(line));
        for (const std::string& one : seen) job.key += one;
        job.key += markOf(painters, sources + "/../");
        // As with the title font, the key knows nothing of a deleted result.
        if (!fs::exists(assets + "/" + target(job.recipe))) forget(job.stamp);
        if (isFresh(job.stamp, job.key)) continue;
        // Checked before any painting starts, because the tasks look the kind up with at(), which
        // would throw in the middle of the parallel work.
        for (const Entry& line : job.recipe.entries)
            if (!kinds().contains(line.kind))
                return std::cerr << entry.path().string() << ": " << line.frame << ": no kind \"" << line.kind
                                 << "\"\n",
                       1;
        // Every task writes to its own place in this list, so it gets its full size now and does
        // not grow while they run.
        job.pictures.resize(job.recipe.entries.size());
        jobs.push_back(std::move(job));
    }
    // Nothing is due: the supplies are not opened and the kept pictures are not swept.
    if (jobs.empty()) return 0;
    openSupplies({.packages = packages,
                  .brushFont = assets + "/fonts/title.ttf",
                  .plainFont = assets + "/fonts/text.ttf",
                  .looks = sources + "/figures/players.txt"});

    std::mutex asking;
    std::vector<std::string> missing;
    // Gathers what painters asked for in vain, under a lock because many tasks call it. The names
    // do not tell which picture lacked them, so after the first one it answers false for the rest
    // of the run and no further picture is kept.
    const auto isWhole = [&] {  // nothing that was asked for is missing
        const std::lock_guard lock(asking);
        for (const std::string& what : takeMissing()) missing.push_back(what);
        return missing.empty();
    };
    // the largest first, so that no core is left alone with one at the end
    std::vector<std::pair<int, std::function<bool()>>> painting;
    // The tasks hold references into jobs, which must not grow from here on.
    for (Job& job : jobs)
        for (size_t i = 0; i < job.pictures.size(); ++i) {
            const Entry& line = job.recipe.entries[i];
            // The key is made right here, one task after the other, and stored in the task;
            // markOf's table is thus not touched in parallel. The index is copied too, as the loop
            // moves on.
            painting.emplace_back(line.w * line.h, [&, i, key = common + keyOf(line, sources + "/../", shown)] {
                Painted& picture = job.pictures[i];
                // A kept picture needs neither painter nor packages, and is neither checked nor
                // saved again.
                if (auto known = kept::load(key)) return picture = std::move(*known), true;
                picture = kinds().at(line.kind)(line);
                // a photograph may have changed meanwhile
                const std::string seen = shown.of(line);
                // The key describes the files as they were at the start. If they differ now, the
                // picture may show the newer ones and must not be kept under the old key, though
                // this run still uses it. Lines that depend on no such files skip the costly
                // second look.
                if (isWhole() && (seen.empty() || Shown(sources).of(line) == seen)) kept::save(key, picture);
                return true;
            });
        }
    // By area: 512 by 512 makes 262144 and comes before 64 by 64 with 4096. Equal sizes keep their
    // order.
    std::stable_sort(painting.begin(), painting.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<std::function<bool()>> tasks;
    for (auto& [size, task] : painting) tasks.push_back(std::move(task));
    inParallel(tasks);
    // Called only to gather what is still waiting, so that the list printed below is complete.
    isWhole();
    for (const std::string& what : missing) std::cerr << "art: not in the packages: " << what << '\n';
    // Leaves before any sheet is written or stamped, so all of them are due next time. Pictures
    // kept before the first miss need no second painting.
    if (!missing.empty()) return 1;

    // a photograph that came while they were painted may be in some of them: those are due again
    const Shown now(sources);
    // The painting tasks must go, or they would run a second time along with the writing.
    tasks.clear();
    for (Job& job : jobs)
        tasks.push_back([&] {
            // The sheet is still written, but with an emptied key. No later run arrives at that
            // one, as every job's key starts with the common part.
            for (const Entry& line : job.recipe.entries)
                if (shown.of(line) != now.of(line)) job.key.clear();
            const bool good = paintOnce(job.stamp, job.key, [&] { return write(job, assets); });
            if (!good) std::cerr << "art: cannot write " << job.recipe.name << '\n';
            return good;
        });
    const bool good = inParallel(tasks);
    // Comes last, after load has renewed the time of every kept picture this run used.
    kept::sweep();
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
    // Counts all pictures of the sheets that were due, those taken from the cache as well.
    std::printf("art: %zu pictures in %.1f s\n", painting.size(), time.count());
    return good ? 0 : 1;
}
