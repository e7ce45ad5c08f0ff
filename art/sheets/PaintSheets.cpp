// Paints every recipe whose pictures are missing or out of date: paint_sheets SOURCES TABLES PACKAGES ASSETS [--first LIST]
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <map>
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

struct Job {
    std::string stamp, key;
    Recipe recipe;
    std::vector<Painted> pictures;
    std::vector<std::string> fresh;  // keys of what was painted now
};

/// The file that shows a recipe's pictures to be there.
std::string target(const Recipe& recipe) {
    switch (recipe.form) {
        case Recipe::Form::Sheet:
            return "allPlist/" + recipe.name + ".atlas";
        case Recipe::Form::Pack:
            return recipe.name + ".atlas";
        default:
            return recipe.entries.empty() ? recipe.name : recipe.entries.back().frame;
    }
}

bool write(Job& job, const std::string& assets) {
    const Recipe& recipe = job.recipe;
    if (recipe.form == Recipe::Form::Files) {
        for (size_t i = 0; i < recipe.entries.size(); ++i) {
            const std::string path = assets + "/" + recipe.entries[i].frame;
            const Picture& picture = job.pictures[i].picture;
            if (!(path.ends_with(".jpg") ? picture.saveJpg(path, 92) : picture.savePng(path))) return false;
        }
        return true;
    }
    Atlas atlas;
    for (size_t i = 0; i < recipe.entries.size(); ++i)
        atlas.add(recipe.entries[i].frame, std::move(job.pictures[i].picture), job.pictures[i].caps,
                  job.pictures[i].border, {0, 0, recipe.entries[i].w, recipe.entries[i].h});
    const fs::path file = fs::path(assets) / target(recipe);
    fs::create_directories(file.parent_path());
    return atlas.write(file.parent_path().string(), file.stem().string());
}

/// Sums up the code that paints these kinds. That of figures counts with what they wear.
std::string markOf(const std::set<std::string>& painters, const std::string& tree) {
    static std::map<std::set<std::string>, std::string> marks;
    std::string& mark = marks[painters];
    if (!mark.empty()) return mark;
    // the list of kinds leads to all of them: it counts for those who paint with the work of others
    const std::string list = "art/sheets/kinds/Kinds";
    std::map<std::string, std::string> known{{list + ".cpp", ""}};
    for (const std::string& file : painters) follow(tree, file, known);
    if (std::ranges::any_of(known,
                            [](const auto& file) { return file.second.find("kinds().") != std::string::npos; })) {
        known.erase(list + ".cpp");
        follow(tree, list, known);
    }
    // forms, women and what still lives are made of have no headers of their own
    for (const auto& [header, folder] : {std::pair{"Ware.h", "art/sheets/wares/"},
                                         {"Ladies.h", "art/sheets/ladies/"},
                                         {"Props.h", "art/sheets/studio/"}})
        if (known.contains(std::string(folder) + header))
            for (const auto& part : fs::directory_iterator(tree + folder))
                follow(tree, folder + part.path().stem().string(), known);
    std::string all;
    for (const auto& [file, text] : known)
        if (!file.starts_with("art/figures/") && !file.ends_with("kinds/Kinds.h")) all += text;
    return mark = std::to_string(std::hash<std::string>{}(all));
}

bool showsFigures(const Entry& line) {
    for (const char* value : {"look", "ware", "bust", "face"})
        if (line.values.contains(value)) return true;
    return line.kind == "portrait" || line.kind == "cameo" || line.kind == "keyart" || line.kind == "absent";
}

bool showsHeroes(const Entry& line) { return line.values.contains("chosen"); }

/// Sums up the heroes' photographs.
std::string photographs(const std::string& folder) {
    std::map<std::string, size_t> marks;
    for (const auto& file : fs::directory_iterator(folder))
        marks[file.path().filename()] = std::hash<std::string>{}(readText(file.path()));
    std::string all;
    for (const auto& [name, mark] : marks) all += name + ' ' + std::to_string(mark) + ' ';
    return all;
}

/// All that shapes one picture. `worn`: what shapes figures; `heroes`: their photographs.
std::string keyOf(const Entry& line, const std::string& tree, const std::string& worn, const std::string& heroes) {
    std::ostringstream key;
    key << line.frame << ' ' << line.w << 'x' << line.h << ' ' << line.kind << ' ' << line.step << '/' << line.steps;
    for (const std::string& word : line.words) key << ' ' << word;
    for (const auto& [name, value] : line.values) key << ' ' << name << '=' << value;
    key << '"' << line.text << '"' << markOf({sourceOf(line.kind)}, tree);
    if (showsFigures(line)) key << worn;
    if (showsHeroes(line)) key << heroes;
    return std::move(key).str();
}

/// False when something that cannot be painted without is not there.
bool prepare(const std::string& sources, const std::string& packages, const std::string& assets) {
    for (const char* package : {"flare", "fluent-3d", "game-icons", "ma-shan-zheng"})
        if (!fs::exists(packages + "/" + package))
            return std::cerr << "art: the package " << package << " is missing in " << packages << "; run art/fetch\n",
                   false;
    const std::string brush = assets + "/fonts/title.ttf", text = assets + "/fonts/text.ttf";
    const std::string collection = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
    if (!fs::exists(text) && !extractFace(collection, "WenQuanYi Micro Hei", text))
        return std::cerr << "art: " << collection << " is missing; install what art/packages.txt lists\n", false;
    const std::string stamp = assets + "/.stamps/fonts/title", key = codeMark({sources + "/sheets/fonts"});
    if (!isFresh(stamp, key) || !fs::exists(brush)) {
        if (!joinTitleFont(packages + "/ma-shan-zheng/files", brush))
            return std::cerr << "art: cannot join the slices of the brush face\n", false;
        remember(stamp, key);
    }
    return true;
}

}  // namespace

int main(int count, char** arguments) {
    const bool isFirst = count == 7 && std::string_view(arguments[5]) == "--first";
    if (count != 5 && !isFirst) return std::cerr << "paint_sheets SOURCES TABLES PACKAGES ASSETS [--first LIST]\n", 2;
    const std::string sources = arguments[1], tables = arguments[2], packages = arguments[3], assets = arguments[4];
    const auto begin = std::chrono::steady_clock::now();
    if (!prepare(sources, packages, assets)) return 1;

    const std::string common = codeMark({sources + "/common/Atlas", sources + "/common/Picture",
                                         sources + "/common/Scale", sources + "/common/Sun", sources + "/common/Vec",
                                         sources + "/sheets/Recipe", sources + "/sheets/fonts"});
    const std::string looks = sources + "/figures/players.txt",
                      worn = codeMark({sources + "/figures/model", sources + "/figures/beasts"}) + readText(looks) +
                             readText(sources + "/figures/people.txt") + readText(sources + "/figures/creatures.txt");
    const std::string faces = photographs(sources + "/heroes/photographs");
    const auto isWanted = chosen(isFirst ? arguments[6] : "", "sheets");
    std::vector<Job> jobs;
    for (const auto& entry : fs::directory_iterator(sources + "/sheets/recipes")) {
        if (entry.path().extension() != ".sheet" || !isWanted(entry.path().stem())) continue;
        const std::string text = expandTables(readText(entry.path().string()), tables);
        Job job{.stamp = assets + "/.stamps/sheets/" + entry.path().stem().string(), .key = common + ' ' + text};
        job.recipe = readRecipe(text);
        if (!job.recipe.error.empty()) return std::cerr << entry.path().string() << ": " << job.recipe.error << '\n', 1;
        std::set<std::string> painters;
        for (const Entry& line : job.recipe.entries) painters.insert(sourceOf(line.kind));
        if (std::any_of(job.recipe.entries.begin(), job.recipe.entries.end(), showsFigures)) job.key += worn;
        if (std::any_of(job.recipe.entries.begin(), job.recipe.entries.end(), showsHeroes)) job.key += faces;
        job.key += markOf(painters, sources + "/../");
        if (isFresh(job.stamp, job.key) && fs::exists(assets + "/" + target(job.recipe))) continue;
        for (const Entry& line : job.recipe.entries)
            if (!kinds().contains(line.kind))
                return std::cerr << entry.path().string() << ": " << line.frame << ": no kind \"" << line.kind
                                 << "\"\n",
                       1;
        job.pictures.resize(job.recipe.entries.size());
        job.fresh.resize(job.recipe.entries.size());
        jobs.push_back(std::move(job));
    }
    if (jobs.empty()) return 0;
    openSupplies({.packages = packages,
                  .brushFont = assets + "/fonts/title.ttf",
                  .plainFont = assets + "/fonts/text.ttf",
                  .looks = looks});

    // the largest first, so that no core is left alone with one at the end
    std::vector<std::pair<int, std::function<bool()>>> painting;
    for (Job& job : jobs)
        for (size_t i = 0; i < job.pictures.size(); ++i) {
            const Entry& line = job.recipe.entries[i];
            painting.emplace_back(line.w * line.h,
                                  [&job, i, &line, key = common + keyOf(line, sources + "/../", worn, faces)] {
                                      if (auto known = kept::load(key)) job.pictures[i] = std::move(*known);
                                      else job.pictures[i] = kinds().at(line.kind)(line), job.fresh[i] = key;
                                      return true;
                                  });
        }
    std::stable_sort(painting.begin(), painting.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<std::function<bool()>> tasks;
    for (auto& [size, task] : painting) tasks.push_back(std::move(task));
    inParallel(tasks);
    const auto missing = takeMissing();
    for (const std::string& what : missing) std::cerr << "art: not in the packages: " << what << '\n';
    if (!missing.empty()) return 1;

    tasks.clear();
    for (Job& job : jobs)
        tasks.push_back([&job, &assets] {
            for (size_t i = 0; i < job.fresh.size(); ++i)
                if (!job.fresh[i].empty()) kept::save(job.fresh[i], job.pictures[i]);
            const bool good = write(job, assets);
            if (good) remember(job.stamp, job.key);
            else std::cerr << "art: cannot write " << job.recipe.name << '\n';
            return good;
        });
    const bool good = inParallel(tasks);
    kept::sweep();
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
    std::printf("art: %zu pictures in %.1f s\n", painting.size(), time.count());
    return good ? 0 : 1;
}
