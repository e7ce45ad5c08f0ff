/*
 * Paints one creature's breath as three drawings and writes them as a figure of its own detail.
 * Each matching row of creatures.txt becomes a job whose recipe text also takes in the looks the
 * row names, so a change to those shows there too. Its painter reads people.txt again, stacks
 * those looks for each moment and hands the results to Figure.
 */
#include "art/figures/Guardian.h"

#include "art/common/Scale.h"
#include "art/figures/Figure.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Stances.h"

namespace art {
namespace {

constexpr const char* guardian = "scene/monster/10004101";
constexpr int detail = 250;  // large phones show two pixels and a half for each point of him

/// Dressed and armed as on maps, by the same words.
bool paintGuardian(const Folders& folders, const std::vector<std::string>& row) {
    const std::vector<Look> looks = readLooks(folders.recipes + "/people.txt");
    // The third word has to name a look that holds an Outfit. The reference points into looks,
    // which must outlive the drawing below.
    const Outfit& outfit = std::get<Outfit>(findLook(looks, row.at(2))->what);
    double size = 1;
    std::string stance;
    for (const std::string& word : row) {
        // "x1.2" gives 1.2. A word that begins with x must go on with a number, or stod throws.
        if (word.starts_with("x")) size = std::stod(word.substr(1));
        if (word.starts_with("stance:")) stance = word.substr(7);
    }
    Figure figure;
    std::vector<int> drawings;
    for (const float moment : {0.f, 0.08f, 0.25f}) {  // he breathes in
        Pose pose = stanceOf(stance, moment);
        pose.nod = 0.24f;  // from so near he looks at whom he guards, with light in his eyes
        Cel whole;
        for (const std::string& word : row)
            if (const Look* look = findLook(looks, word))
                whole = over(whole, look->draw({.pose = pose,
                                                .pixels = heroPixels * size * detail / 100,
                                                .onMap = false,
                                                .threatens = true,
                                                .poised = true,
                                                .build = "",
                                                .bearer = &outfit}));
        drawings.push_back(figure.add(std::move(whole)));
    }
    // Three drawings make four steps, out and back, so starting over leads from 1 to 0 without a
    // jump.
    for (const size_t i : {0, 1, 2, 1}) figure.frame("", drawings[i], 18);
    const std::string name = row.at(0) + "_2";
    return figure.writeSheets(folders.assets, name + "_") &&
           figure.define(folders.assets, name, {.directional = false, .detail = detail});
}

}  // namespace

std::vector<Job> guardianJobs(const Folders& folders) {
    std::vector<Job> jobs;
    const std::vector<Look> people = readLooks(folders.recipes + "/people.txt");
    eachRecipe(folders.recipes + "/creatures.txt", [&](const std::vector<std::string>& row) {
        if (row[0] != guardian) return;
        std::string recipe = joined(row);
        for (const std::string& word : row)
            if (const Look* look = findLook(people, word)) recipe += look->recipe;
        // The lambda keeps copies of folders and row, because the row lives only while eachRecipe
        // handles its line.
        jobs.push_back(
            {"guardian " + row[0], recipe, [=] { return paintGuardian(folders, row); }, {"Wardrobe", "model/Stances"}});
    });
    return jobs;
}

}  // namespace art
