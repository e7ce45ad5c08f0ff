/*
 * Lays drawings of figures out on one large picture and saves it as PNG. One way in reads finished
 * figures from their .fig text and sheets and poses them in a grid; the other draws recipe looks
 * directly, with mounts, weapons and blows, and sets the results beside each other. In both, the
 * text before '@' says what to draw and the text after it where to save. Cells are placed by the
 * point a figure stands on, with y growing downwards, and parts drawn later cover earlier ones.
 */
#include "art/figures/Proof.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <functional>
#include <map>
#include <sstream>

#include "art/common/Picture.h"
#include "art/common/Scale.h"
#include "art/common/Work.h"
#include "art/figures/Acts.h"
#include "art/figures/Blows.h"
#include "art/figures/Children.h"
#include "art/figures/Creatures.h"
#include "art/figures/Mounts.h"
#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Tack.h"

namespace art {
namespace {

// A finished figure read from a text whose lines are told apart by their first word. Frame lines
// belong to the latest "action" line, so an action has to be opened before its frames.
struct Finished {
    struct Frame {
        int sheet, sx, sy, w, h, x, y, interval;
    };
    // In the order of the "sheet" lines, since frames refer to a sheet by its index here.
    std::vector<Picture> sheets;
    std::map<std::string, std::vector<Frame>> actions;
    // The map sorts actions by name; this keeps the order of the text, which reel follows for its
    // rows.
    std::vector<std::string> order;
    // Pixels by which heroes lifts a rider; stays 0 if no "figure" line gives it.
    int seat = 0;

    Finished(const std::string& assets, const std::string& figure) {
        std::istringstream in(readText(assets + "/" + figure + ".fig"));
        for (std::string line; std::getline(in, line);) {
            std::istringstream words(line);
            std::string kind, word;
            words >> kind;
            if (kind == "sheet") {
                words >> word;
                // A sheet that cannot be loaded still takes its place as a single pixel, so that
                // the indices of later sheets hold.
                sheets.push_back(Picture::load(assets + "/" + word).value_or(Picture(1, 1)));
                uint32_t tint = 0;
                // The tint is optional and follows one more word. It scales each colour as a share
                // of 255 and leaves alpha alone: a red of 200 under a tint with red 80 (hex, so
                // 128) becomes 200 * 128 / 255 = 100.
                if (words >> word && words >> std::hex >> tint)
                    for (Pixel& p : sheets.back().px)
                        p = {uint8_t(p.r * (tint >> 16 & 255) / 255), uint8_t(p.g * (tint >> 8 & 255) / 255),
                             uint8_t(p.b * (tint & 255) / 255), p.a};
            } else if (kind == "action") {
                words >> word;
                order.push_back(word);
            } else if (kind == "figure") {
                // Looks for "seat" among the words and takes the number after it; other words are
                // passed over.
                while (words >> word)
                    if (word == "seat") words >> seat;
            } else {
                // The first word of a frame line is already its sheet index. std::stoi throws on a
                // word that does not begin with a number, and on a blank line too.
                Frame f{std::stoi(kind)};
                words >> f.sx >> f.sy >> f.w >> f.h >> f.x >> f.y >> f.interval;
                actions[order.back()].push_back(f);
            }
        }
    }

    // Draws the frame that lies at `moment`, a share of the action from 0 to 1: 0.9 of eight
    // frames is 7.2, so index 7, and 1 is held to the last frame. An unknown action draws nothing.
    // Mirroring also turns the offset round the standing point: a frame 50 wide at -20 covers x -
    // 20 to x + 30, and mirrored x - 30 to x + 20.
    void draw(Picture& on, const std::string& action, float moment, int x, int y, bool mirrored = false) const {
        const auto it = actions.find(action);
        if (it == actions.end()) return;
        const Frame& f = it->second[std::min(it->second.size() - 1, size_t(moment * float(it->second.size())))];
        const Picture part = sheets[f.sheet].cut({f.sx, f.sy, f.w, f.h});
        if (mirrored) on.draw(part.mirrored(), x - f.x - f.w, y + f.y);
        else on.draw(part, x + f.x, y + f.y);
    }
};

Picture meadow(int width, int height) {
    Picture picture(width, height);
    for (Pixel& p : picture.px) p = {104, 128, 84, 255};
    return picture;
}

/// "body+wings+weapon", in the order they are drawn.
Picture heroes(const std::string& assets, const std::vector<std::string>& people) {
    const std::vector<std::pair<const char*, float>> poses = {
        {"stand", 0}, {"run", 0.3f}, {"attack", 0.6f}, {"magic", 0.9f}, {"dead", 0.9f}};
    constexpr int w = 170, h = 150;
    // Room for each person in each pose; the rows that are skipped below are cut off at the end.
    Picture picture = meadow(8 * w, int(people.size() * poses.size()) * h);
    int row = 0;
    for (const std::string& person : people) {
        std::vector<Finished> parts;
        std::istringstream in(person);
        std::vector<int> rise;
        for (std::string part; std::getline(in, part, '+');) {
            parts.emplace_back(assets, "scene/player/" + part);
            // Parts whose name begins with 'h' are lifted by the seat of the first part, so what
            // carries them has to be named first.
            rise.push_back(part[0] == 'h' ? parts[0].seat : 0);
        }
        for (const auto& [action, moment] : poses) {
            // The first part alone decides whether a pose is shown. The row is not advanced for a
            // skipped pose, so no gap is left.
            if (!parts[0].actions.contains(action + std::string("_d0"))) continue;  // in the saddle nobody fights
            for (int direction = 0; direction < 8; ++direction) {
                // Drawings exist for directions 0 to 4; 5, 6 and 7 are 3, 2 and 1 mirrored.
                const bool mirrored = direction > 4;
                const std::string key =
                    std::string(action) + "_d" + std::to_string(mirrored ? 8 - direction : direction);
                for (size_t i = 0; i < parts.size(); ++i)
                    parts[i].draw(picture, key, moment, direction * w + w / 2, row * h + h - 40 - rise[i], mirrored);
            }
            ++row;
        }
    }
    return picture.cut({0, 0, picture.w, row * h});
}

/// Six moments of every entry.
Picture reel(const std::string& assets, const std::vector<std::string>& figures) {
    constexpr int w = 210, h = 210, columns = 6;
    std::vector<std::pair<Finished, std::string>> rows;
    for (const std::string& figure : figures) {
        const Finished one(assets, figure);
        // Actions without directions are taken as they are; of those with directions, two are
        // enough to judge them by.
        for (const std::string& action : one.order)
            if (action.find("_d") == std::string::npos || action.ends_with("_d2") || action.ends_with("_d3"))
                rows.emplace_back(one, action);
    }
    const int side = 2;  // entries beside each other
    // Rounds up, so an odd last entry gets its line: five entries need (5 + 1) / 2 = 3.
    Picture picture = meadow(side * columns * w, int(rows.size() + 1) / side * h);
    // The moments run from 0.4 / 6 = 0.07 to 5.4 / 6 = 0.9, inside each sixth rather than on its
    // edge. Entry 3 at c = 2 lands in column 1 * 6 + 2 = 8 of the second line.
    for (size_t i = 0; i < rows.size(); ++i)
        for (int c = 0; c < columns; ++c)
            rows[i].first.draw(picture, rows[i].second, (float(c) + 0.4f) / columns,
                               (int(i) % side * columns + c) * w + w / 2, int(i) / side * h + h - 50);
    return picture;
}

/// Run, blow and spell of somebody, each drawing of them: "film:warrior3+blade3".
Picture film(const std::vector<const Look*>& parts, bool female) {
    constexpr int w = 190, h = 220, longest = 13;
    const double pixels = 1.5 * heroPixels;
    // Points into the list that actsOnFoot hands out, which therefore has to outlive the drawing
    // below.
    std::vector<const Action*> rows;
    for (const Action& action : actsOnFoot())
        if (action.name == "run" || action.name == "attack" || action.name == "magic") rows.push_back(&action);
    Picture picture = meadow(longest * w, int(rows.size()) * h);
    for (size_t row = 0; row < rows.size(); ++row)
        for (int i = 0; i < rows[row]->frames; ++i)
            for (const Look* look : parts) {
                const Action& action = *rows[row];
                const float moment = action.moment(i);
                constexpr int direction = 3;
                Cel cel = look->draw({poseOf(action.name, moment, look->school()), direction, pixels, female});
                // A weapon gets its blow drawn at the same moment, direction and size as the body,
                // or the two would drift apart. Other looks go on as they are.
                if (const auto* weapon = std::get_if<Weapon>(&look->what))
                    cel = withBlow(cel, *weapon, {action.name, moment, direction, female, pixels, look->school()});
                picture.draw(cel.picture, i * w + 80 + cel.x, int(row) * h + h - 40 + cel.y);
            }
    return picture;
}

/// Somebody in the saddle, from all sides: "ride:shark+mage2/2" stands, then runs.
Picture ridden(const std::string& packages, const Look& steed, const Look& rider, bool female) {
    constexpr int w = 400, h = 380;
    constexpr double pixels = 1.5 * heroPixels;
    const Puppet puppet = groomed(packages, steed.mount()->words);
    const MountBelowRider mount(puppet, steed);
    const auto& acts = actsInTheSaddle();
    Picture picture = meadow(5 * w, 3 * h);
    for (int row = 0; row < 3; ++row)
        for (int direction = 0; direction <= 4; ++direction) {
            // The first row stands, the other two show the last action in the list, at its
            // beginning and halfway through.
            const Action& action = row ? acts.back() : acts.front();
            const float moment = row == 2 ? 0.5f : 0;
            const int x = direction * w + w / 2, y = row * h + h - 100;
            // `up` lifts a drawing off the ground point; the mount itself is drawn with 0.
            const auto draw = [&](const Cel& cel, int up) { picture.draw(cel.picture, x + cel.x, y + cel.y - up); };
            // The rider goes between the two halves of the mount, so that what belongs in front of
            // the legs covers them. Changing this order would put the rider behind or before the
            // whole animal.
            draw(mount.below(action, moment, direction, pixels), 0);
            draw(rider.draw({ridingPose(action.name, moment), direction, pixels, female, true, true}),
                 mount.seat(pixels));
            draw(mount.above(action, moment, direction, pixels), 0);
        }
    return picture;
}

/// The run of a mount, each drawing of it, from its side and from ahead: "film:snowfox".
Picture canter(const std::string& packages, const Look& steed) {
    constexpr int w = 400, h = 300;
    constexpr double pixels = 1.5 * heroPixels;
    const Puppet puppet = groomed(packages, steed.mount()->words);
    const MountBelowRider mount(puppet, steed);
    const Action& run = actsInTheSaddle().back();
    Picture picture = meadow(run.frames / 2 * w, 4 * h);
    for (int i = 0; i < run.frames; ++i)
        for (const int row : {0, 1}) {
            const Cel cel = mount.below(run, run.moment(i), row ? 3 : 2, pixels);
            picture.draw(cel.picture, i % 4 * w + w / 2 + cel.x, (2 * (i / 4) + row + 1) * h - 80 + cel.y);
        }
    return picture;
}

/// Looks of a recipe file worn together, "warrior3/2+wing1+blade2", as the woman wears them: large, then as in play.
Picture tried(const std::string& packages, const std::vector<Look>& looks, std::string person) {
    constexpr int w = 560, h = 620;
    // A mount named alone is shown on a stage of its own. This comes before the name is split, so
    // that prefixes and '+' lead on to the other ways of drawing.
    if (const Look* look = findLook(looks, person); look && look->mount()) {
        const Puppet puppet = groomed(packages, look->mount()->words);
        const Cel cel = MountOnStage(puppet, *look).draw(0);
        Picture stage(w, 480);
        for (Pixel& p : stage.px) p = {62, 52, 46, 255};
        stage.draw(cel.picture, w / 2 + cel.x, 400 + cel.y);
        return stage;
    }
    std::vector<const Look*> parts;
    // Both prefixes have five letters, so one erase serves either.
    const bool moves = person.starts_with("film:"), rides = person.starts_with("ride:");
    if (moves || rides) person.erase(0, 5);
    std::istringstream in(person);
    bool female = false;
    for (std::string part; std::getline(in, part, '+');) {
        const size_t sex = part.find("/2");
        // One "/2" on a single part makes the whole figure a woman. The look is then sought
        // without it: "warrior3/2" becomes "warrior3".
        female |= sex != std::string::npos;
        parts.push_back(findLook(looks, part.substr(0, sex)));
        // Stops here, so that the drawing below can use each pointer unchecked.
        if (!parts.back()) throw std::runtime_error("no look " + part);
    }
    if (moves) return parts[0]->mount() ? canter(packages, *parts[0]) : film(parts, female);
    // The mount is named first and its rider second; at() throws if either is missing, and further
    // parts are ignored.
    if (rides) return ridden(packages, *parts.at(0), *parts.at(1), female);
    Picture picture = meadow(w, h + 300);
    const auto draw = [&](const Pose& pose, int direction, double pixels, int x, int y) {
        // Judged by size alone, so the limit has to lie between heroPixels and 4.5 times that.
        const bool large = pixels > 100;  // where wings are whole, and lie behind
        std::vector<const Look*> order = parts;
        // Wings move to the front of the list and are thus drawn first, behind the rest, which
        // keeps its order. Small figures are drawn in the order given.
        if (large) std::stable_partition(order.begin(), order.end(), [](const Look* look) { return look->isWings(); });
        for (const Look* look : order) {
            const Cel cel = look->draw({.pose = pose,
                                        .direction = direction,
                                        .pixels = pixels,
                                        .female = female,
                                        .onMap = !large,
                                        .unarmed = large && parts.size() == 1});
            picture.draw(cel.picture, x + cel.x, y + cel.y);
        }
    };
    // The last part named sets the school of the large pose, so a weapon belongs at the end.
    const School school = parts.back()->school();
    draw(poseOf(female ? "graceful" : "proud", 0, school), 4, 4.5 * heroPixels, w / 2, h - 40);
    constexpr int small = 130;
    // Directions 4, 3, 2 and 1, standing; the row below shows actions in directions 3, 4, 0 and 1.
    for (int i = 0; i < 4; ++i) draw(poseOf("stand", 0), 4 - i, heroPixels, small * i + small / 2 + 10, h + 110);
    for (int i = 0; i < 4; ++i) {
        const char* actions[] = {"attack", "run", "magic", "run"};
        draw(poseOf(actions[i], 0.6f), (i + 3) % 5, heroPixels, small * i + small / 2 + 10, h + 250);
    }
    return picture;
}

}  // namespace

// Draws each listed name as a job of its own and joins the pictures from left to right in the
// order of the list, whichever job ends first.
bool drawTrial(const Folders& folders, const std::string& file) {
    const size_t at = file.find('@');
    const std::vector<Look> looks = readLooks(folders.recipes + "/players.txt");
    std::istringstream in(file.substr(0, at));
    std::vector<std::string> people;
    for (std::string one; std::getline(in, one, ',');) people.push_back(one);
    // Given its full size beforehand, so that each job writes to its own place and nothing moves
    // while they run.
    std::vector<Picture> pictures(people.size());
    std::vector<std::function<bool()>> jobs;
    // The index is captured by value because it changes with the loop; the rest is shared by
    // reference and lives until the jobs are done.
    for (size_t i = 0; i < people.size(); ++i)
        jobs.push_back([&, i] {
            // A name made up of nothing but digits and 'n' is a creature, one beginning with
            // "child" a child, and the rest are looks to be worn.
            const bool isCreature = people[i].find_first_not_of("n0123456789") == std::string::npos;
            pictures[i] = isCreature                       ? tryCreature(folders, people[i])
                          : people[i].starts_with("child") ? tryChild(folders, people[i])
                                                           : tried(folders.packages, looks, people[i]);
            return true;
        });
    if (!inParallel(jobs)) return false;
    Picture row(0, 0);
    // Widths add up and the greatest height counts: 560 x 920 beside 400 x 300 needs 960 x 920.
    // The pixels have to be resized to match before anything is drawn.
    for (const Picture& one : pictures) row.w += one.w, row.h = std::max(row.h, one.h);
    row.px.resize(size_t(row.w) * row.h);
    for (int x = 0; const Picture& one : pictures) row.draw(one, x, 0), x += one.w;
    return row.savePng(file.substr(at + 1));
}

// Without '@' the whole text is the target and a default list of heroes is drawn. The first name
// alone chooses the layout: with a '/' in it, the list is taken as paths for reel, otherwise as
// player parts for heroes.
bool drawProof(const std::string& assets, const std::string& file) {
    const size_t at = file.find('@');
    std::vector<std::string> names;
    std::istringstream in(file.substr(0, at == std::string::npos ? 0 : at));
    for (std::string name; std::getline(in, name, ',');) names.push_back(name);
    const std::string target = file.substr(at == std::string::npos ? 0 : at + 1);
    if (names.empty()) names = {"11021003+11011004", "21022001+21012001", "21023007+21013004"};
    return (names[0].find('/') == std::string::npos ? heroes(assets, names) : reel(assets, names)).savePng(target);
}

}  // namespace art
