/*
 * Tests the figures, their shadows, sounds and source animations, mostly through what a player
 * would see or hear. Those of the fixture write small recipes or sheets into a folder of their
 * own, run the code on them and read the results back. Others check the real recipes against the
 * game's tables, by paths relative to the working directory. The rest build a simple shape or tone
 * and measure what becomes of it.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>

#include "art/common/Work.h"
#include "art/figures/Job.h"
#include "art/figures/Recording.h"
#include "art/figures/SourceAnimation.h"
#include "art/figures/model/OnStage.h"
#include "art/figures/model/Sculpture.h"
#include "art/figures/model/Shapes.h"
#include "gameconfig/beastCry.h"
#include "gameconfig/footing.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/skillVO.h"

namespace {

// Gives each test an empty folder named after it, so that tests don't meet in each other's files.
class Figures : public testing::Test {
protected:
    void SetUp() override {
        folder = std::filesystem::temp_directory_path() /
                 (std::string("figures-") + testing::UnitTest::GetInstance()->current_test_info()->name());
        // A run that broke off never came to TearDown; what it left must not pass for a result of
        // this one.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    std::string path(const std::string& name) const { return (folder / name).string(); }

    std::filesystem::path folder;
};

// What the tests need of a figure's text: the intervals of each action, in order, and how many
// frames point beyond their sheet.
struct Definition {
    std::map<std::string, std::vector<int>> intervals;
    int outside = 0;  // frames that leave their sheet
};

// Reads what Figure::define writes. Sheets are loaded in order, as frames name them by number, and
// a frame belongs to the action line before it.
Definition read(const std::string& assets, const std::string& figure) {
    Definition result;
    std::istringstream in(art::readText(assets + "/" + figure + ".fig"));
    std::vector<art::Picture> sheets;
    std::string action;
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line);
        std::string first;
        words >> first;
        if (first == "sheet") {
            words >> first;
            // Throws when the sheet can't be loaded, which fails the test at once.
            sheets.push_back(art::Picture::load(assets + "/" + first).value());
        } else if (first == "action") {
            words >> action;
        } else if (first != "figure") {
            int sx = 0, sy = 0, w = 0, h = 0, x = 0, y = 0, interval = 0;
            words >> sx >> sy >> w >> h >> x >> y >> interval;
            const art::Picture& sheet = sheets.at(std::stoi(first));
            result.outside += sx < 0 || sy < 0 || w < 1 || h < 1 || sx + w > sheet.w || sy + h > sheet.h;
            result.intervals[action].push_back(interval);
        }
    }
    return result;
}

// Body, weapon and wings are separate figures laid over each other, so each needs the same actions
// with the same intervals, or they would drift apart.
TEST_F(Figures, BodyWeaponAndWingsStayInStep) {
    art::writeIfChanged(path("players.txt"),
                        "body b armour 2 c03028 403038 c0c8dc 1a1410\nb 1020009 1020001/2\nriding b 1020009\n"
                        "weapon w sword 2 d8e8ff d0a040\nw 1010001-1010002\n"
                        "wings v feathers f4f6ff c8d8f0\nv 1230001:ff8080\n"
                        "mount m loong\nm 1240001\n");
    std::vector<std::function<bool()>> jobs;
    for (const art::Job& job : art::playerJobs({.assets = path("assets"), .recipes = folder.string()}))
        jobs.push_back(job.paint);
    ASSERT_TRUE(art::inParallel(jobs));

    const Definition body = read(path("assets"), "scene/player/11020009");
    // Six actions in five directions each.
    EXPECT_EQ(body.intervals.size(), 6u * 5);
    // Thirteen frames: 2, 2, 3 four times over and a last one held for 11, together 39 counts.
    EXPECT_EQ(body.intervals.at("attack_d2"), (std::vector{2, 2, 3, 2, 2, 3, 2, 2, 3, 2, 2, 3, 11}));
    EXPECT_EQ(body.outside, 0);
    // Intervals are compared as whole maps, so a missing action fails as much as a wrong count.
    for (const char* part : {"11010001", "11010002", "11230001", "21020009", "21010001", "21230001"}) {
        const Definition other = read(path("assets"), std::string("scene/player/") + part);
        EXPECT_EQ(other.intervals, body.intervals) << part;
        EXPECT_EQ(other.outside, 0) << part;
    }
    // The riding body must keep step with the mount beneath it.
    EXPECT_EQ(read(path("assets"), "scene/player/h11020009").intervals,
              read(path("assets"), "scene/player/1240001").intervals);
    // "1020001/2" in the recipe asks for only one of the two variants: the figure that begins with
    // 2 is there, the one that begins with 1 is not.
    EXPECT_TRUE(std::filesystem::exists(path("assets/scene/player/21020001.fig")));
    EXPECT_FALSE(std::filesystem::exists(path("assets/scene/player/11020001.fig")));
    EXPECT_EQ(read(path("assets"), "effect/1230001_1").intervals.at("1230001_1").size(), 8u);
}

// The second row uses a look "c" that no row declares. The message must quote that row, so that
// whoever wrote it can find it.
TEST_F(Figures, AWrongRecipeIsNamed) {
    art::writeIfChanged(path("players.txt"), "# fine\nbody b armour 2 c03028 403038 c0c8dc 1a1410\nc 1020009\n");
    try {
        art::playerJobs({.recipes = folder.string()});
        // Reached only if nothing was thrown.
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("c 1020009"), std::string::npos);
    }
}

/// Nor does a thin tail push it aside.
TEST(OnStage, ABodyStandsOverTheFootPointWhereverItsModelBegins) {
    using art::Vec;
    // An egg with half-axes `wide` and `high`, so its full width is twice `wide`.
    const auto egg = [](Vec at, float wide, float high) {
        return art::ball(at, {wide, 0, 0}, {0, high, 0}, {0, 0, high}, art::plain({0.6f, 0.5f, 0.4f}));
    };
    // The same beast once at the origin of its model and once well away from it; the stage must
    // make up for the difference.
    for (const Vec at : {Vec{0, 0.5f, 0}, Vec{2, 0.5f, -1}}) {
        art::Still still = egg(at, 0.6f, 0.5f);
        // The tail reaches 2 to the left of the egg's middle, far past the egg's own 0.6, but is
        // only 0.03 thick.
        still.add(egg(at - Vec{1.2f, 0, 0}, 0.8f, 0.015f));
        const art::Portrait beast(std::move(still));
        const art::OnStage stage({&beast}, float(M_PI) / 4);  // seen from ahead
        constexpr double pixels = 50;
        const art::Cel body = stage.body(beast, pixels), shadow = stage.shadow(beast, pixels);
        const art::Box seen = body.picture.opaqueBox(), dark = shadow.picture.opaqueBox();
        // The egg's right edge belongs at 0.6 * 50 = 30. Were the beast centred with its tail,
        // from -2 to 0.6, the edge would be near 65.
        EXPECT_NEAR(body.x + seen.x + seen.w, 0.6 * pixels, 5);
        // The middle of the shadow lies on the foot point, whatever the depth of the model.
        EXPECT_NEAR(shadow.y + dark.y + dark.h / 2., 0, 5);
    }
}

// Each monster's picture must have a recipe among creatures, buildings or the ways in, unless its
// ID holds a '|'.
TEST(Looks, EveryMonstersRowNamesOne) {
    std::set<std::string> known;
    for (const char* file : {"art/figures/creatures.txt", "art/figures/buildings.txt"})
        art::eachRecipe(file, [&](const std::vector<std::string>& row) { known.insert(art::nameOf(row[0])); });
    art::eachRecipe("art/figures/effects.txt", [&](const std::vector<std::string>& row) {  // ways in are made of light
        // 14 is the length of "scene/collect/", so the bare name is left.
        if (row[0].starts_with("scene/collect/")) known.insert(row[0].substr(14));
    });
    for (const auto& row : gameconfig::monsterVO.rows())
        EXPECT_TRUE(known.contains(std::string(row.npcPicId)) ||
                    row.npcPicId.find('|') != row.npcPicId.npos)  // dressed as heroes are
            << row.displayName;
}

// Collects the names that have a recipe, then asks for each that the tables can call for. A
// missing one is reported by name and the test goes on to the next.
TEST(Sounds, AreThereForAllThatTheTablesName) {
    std::set<std::string> known;
    art::eachRecipe("art/figures/sounds.txt", [&](const std::vector<std::string>& row) { known.insert(row[0]); });
    const auto expect = [&](const char* folder, std::string_view name, const char* ending = "") {
        // Too short for a name: this passes over an empty field as well as "0".
        if (name.size() < 2) return;  // "0" is none
        EXPECT_TRUE(known.contains(folder + std::string(name) + ending)) << name << ending;
    };
    for (const auto& row : gameconfig::mapClientVO.rows()) expect("music/", row.s5_musicSrc);
    for (const auto& row : gameconfig::itemVO.rows()) expect("sounds/", row.useSound);
    for (const auto& row : gameconfig::skillVO.rows()) expect("sounds/", row.sound_id);
    for (const auto& row : gameconfig::beastCry.rows()) {
        // One cry stands for three sounds, and all three must be there.
        for (const char* when : {"_attack", "_hit", "_die"}) expect("sounds/", row.cry, when);
        expect("sounds/hit_", row.body);
    }
    for (const auto& row : gameconfig::footing.rows()) expect("sounds/step_", row.ground);
    // of who has no row, and of those who are many
    for (const char* voice : {"man", "man2", "man3", "man4", "woman2", "lord2", "lord3", "dragon2", "spirit2"})
        for (const char* when : {"_attack", "_hit", "_die"}) expect("sounds/", voice, when);
}

/// A tone that lasts, with silence around it.
art::Recording tone(float pitch, float before, float lasts, float after) {
    // The samples start as silence, and only the stretch after `before` is filled, with a sine
    // that peaks at 0.5.
    art::Recording sound;
    const auto samples = [&](float seconds) { return size_t(seconds * float(sound.rate)); };
    sound.samples.resize(samples(before + lasts + after));
    for (size_t i = 0; i < samples(lasts); ++i)
        sound.samples[samples(before) + i] = 0.5f * std::sin(6.2832f * pitch * float(i) / float(sound.rate));
    return sound;
}

// A low drum of 60 Hz is mostly lost on a phone and must be lifted; a bell of 2000 Hz is not. Its
// samples are compared exactly, so even a slight change in loudness would fail.
TEST(Sounds, AreHeardOutOfAPhone) {
    art::Recording drum = tone(60, 0, 0.5f, 0), bell = tone(2000, 0, 0.5f, 0);
    const std::vector<float> before = bell.samples;
    EXPECT_GT(art::lostOnPhone(drum), 20);
    art::speakUp(drum), art::speakUp(bell);
    EXPECT_LT(art::lostOnPhone(drum), 8);
    EXPECT_EQ(bell.samples, before) << "what is heard anyway stays as it was recorded";
}

// Of 3 + 30 + 5 seconds only the 30 that sound may remain, give or take 0.3.
TEST(Music, GoesOnWhereItsEndRingsOut) {
    art::Recording music = tone(800, 3, 30, 5);
    art::closeLoop(music);
    EXPECT_NEAR(music.seconds(), 30, 0.3) << "neither waits for its beginning nor for its end";
}

// A small flame stands just before or just behind a ball of radius 0.45, and the pixels that look
// like fire are counted: rather opaque, bright in red and more than twice as red as blue.
TEST(Fire, IsSeenOnlyBeforeWhatIsSolid) {
    const auto burning = [](float ahead) {
        art::Sculpture s;
        s.ball({}, art::Vec{1, 1, 1} * 0.45f, [](float, float) { return art::Finish{}; });
        s.burn(art::Tongue::of({0, -0.1f, ahead}, {0, 0.15f, 0}, 0.1f, 0, 0));
        const art::Picture picture = s.draw({.pixels = 60}).picture;
        return std::count_if(picture.px.begin(), picture.px.end(),
                             [](const art::Pixel& p) { return p.a > 128 && p.r > 120 && p.r > 2 * p.b; });
    };
    EXPECT_GT(burning(0.5f), 20);
    // The ball is larger than the flame and must hide it entirely.
    EXPECT_EQ(burning(-0.5f), 0);
}

/// A strip of lit floor between two legs looks like a stick that lies there; a wide gap stays open.
TEST(Shadow, ClosesOnlyNarrowGaps) {
    // Two flat plates stand for the legs, each of two triangles, with the gap centred on the
    // origin. At 50 pixels to the unit, 0.04 is a gap of 2 pixels and 0.6 one of 30.
    const auto litBetween = [](float gap) {
        constexpr float thick = 0.3f, high = 0.4f;
        std::vector<std::array<art::Vec, 3>> legs;
        for (const float x : {-thick - gap / 2, gap / 2}) {
            const art::Vec a{x, high, -1}, b{x + thick, high, -1}, c{x + thick, high, 1}, d{x, high, 1};
            legs.push_back({a, b, c}), legs.push_back({a, c, d});
        }
        const art::Cel shadow = art::shadowOf(legs, 50, {0, 1, 0});
        // The pixel at the origin, found by taking off the cel's own place; an alpha below 64
        // counts as lit.
        return shadow.picture.at(-shadow.x, -shadow.y).a < 64;
    };
    EXPECT_FALSE(litBetween(0.04f));
    EXPECT_TRUE(litBetween(0.6f));
}

/// It is seen before the foot, which hides the rest.
TEST(Shadow, IsDarkRightAroundWhatTouchesTheFloor) {
    // A square of 0.2 at the given height stands for the sole of a foot.
    const auto darkBefore = [](float high) {
        const art::Vec a{-0.1f, high, -0.1f}, b{0.1f, high, -0.1f}, c{0.1f, high, 0.1f}, d{-0.1f, high, 0.1f};
        const art::Cel touch = art::touchOf({{a, b, c}, {a, c, d}}, 100, 0.5f);
        // Looks 7 pixels below the origin. A sole too high to touch may leave an empty picture,
        // which has no pixel to read and counts as no darkness.
        return touch.picture.w ? int(touch.picture.at(-touch.x, 7 - touch.y).a) : 0;
    };
    EXPECT_GT(darkBefore(0), 100);
    EXPECT_EQ(darkBefore(0.3f), 0);
}

// The sheet has one red pixel at the corner of its first cell and a green one at that of the
// second, so the colour found tells which cell was cut out. Both ways of describing frames are
// tried, each frame by its own box and a regular grid.
TEST_F(Figures, ReadsThePackagesAnimations) {
    art::Picture sheet(40, 10);
    sheet.at(0, 0) = {255, 0, 0, 255}, sheet.at(10, 0) = {0, 255, 0, 255};
    ASSERT_TRUE(sheet.savePng(path("fantasycore/sheet.png")));
    // Each call overwrites the same description, so only one is there at a time.
    const auto load = [&](const std::string& text) {
        art::writeIfChanged(path("fantasycore/animations/a.txt"), text);
        return art::SourceAnimation::load(folder.string(), "a");
    };
    // their direction 2 is our 0
    const auto packed = load("image=sheet.png\n[run]\nframe=0,2,0,0,10,10,3,8\nframe=0,3,10,0,10,10,4,9\n");
    ASSERT_TRUE(packed);
    EXPECT_EQ(packed->frames("run"), 1);
    EXPECT_EQ(packed->cel("run", 0, 0).picture.at(0, 0).r, 255);
    EXPECT_EQ(packed->cel("run", 0, 1).picture.at(0, 0).g, 255);
    // The offset 4 of the second frame is how far its left edge lies from the foot point, hence
    // -4.
    EXPECT_EQ(packed->cel("run", 0, 1).x, -4);
    const auto grid = load("image=sheet.png\nrender_size=10,10\nrender_offset=5,8\n[stance]\nposition=0\nframes=2\n");
    ASSERT_TRUE(grid);
    // The second frame of the grid is the green cell. Its row 0 is our direction 6, as two steps
    // back from 0 wrap around among eight.
    EXPECT_EQ(grid->cel("stance", 1, 6).picture.at(0, 0).g, 255);

    // A frame cut short, a missing image and a missing description each give an empty result
    // instead of an exception.
    EXPECT_FALSE(load("image=sheet.png\n[run]\nframe=0,2,0\n"));
    EXPECT_FALSE(load("image=missing.png\n[run]\nframe=0,0,0,0,10,10,3,8\n"));
    EXPECT_FALSE(art::SourceAnimation::load(folder.string(), "nothing"));
}

}  // namespace
