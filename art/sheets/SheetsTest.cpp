/*
 * Checks the way from recipe text to picture: reading recipes, filling them from tables, and
 * painting. The first tests work on short texts written out here, the painting tests on small
 * scenes measured by brightness or single pixels instead of stored pictures. The test of the real
 * recipes opens paths relative to the working directory, so it has to run where art/ and gamecore/
 * lie.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "art/common/Work.h"
#include "art/sheets/Recipe.h"
#include "art/sheets/Tables.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/studio/Studio.h"

using namespace art;

TEST(Recipe, SaysWhatEachPictureIs) {
    // The first "#" starts its line and hides it; the one after the title stands within a line, so
    // it and what follows become ordinary words of that entry.
    const Recipe recipe = readRecipe(
        "# shared\nsheet hurts folder hwn\n"
        "title.png  140x40  caption red \"消 费 提示\"  # not a comment here\n"
        "bg{01-03}.png 80x60 slot quality={} glow=gold\n");
    ASSERT_EQ(recipe.error, "");
    // One title and three pictures from the series 01 to 03.
    ASSERT_EQ(recipe.entries.size(), 4u);
    const Entry& title = recipe.entries[0];
    EXPECT_EQ(title.frame, "hwn/title.png");
    EXPECT_EQ(title.w, 140);
    EXPECT_EQ(title.kind, "caption");
    EXPECT_EQ(title.text, "消 费 提示");
    EXPECT_TRUE(title.has("red"));
    const Entry& last = recipe.entries[3];
    EXPECT_EQ(last.frame, "hwn/bg03.png");
    EXPECT_EQ(last.number("quality", 0), 3);
    EXPECT_EQ(last.value("glow"), "gold");
    // Steps count from 0, so the last of three is 2.
    EXPECT_EQ(last.step, 2);
    EXPECT_EQ(last.steps, 3);
}

TEST(Recipe, NamesTheLineThatCannotBeRead) {
    // In turn: no text at all, no heading, a word where the size belongs, and a width of 0.
    for (const char* text :
         {"", "title.png 1x1 caption", "sheet a\ntitle.png caption \"x\"", "sheet a\n\nt.png 0x4 fill"})
        EXPECT_NE(readRecipe(text).error, "") << text;
    // The blank second line counts as well.
    EXPECT_EQ(readRecipe("sheet a\n\nt.png 0x4 fill").error.substr(0, 7), "line 3:");
}

// Each row tries one rule of the expansion. Pictures 1001 and 1003 take the first and third flare
// by their last digits; rows 3 and 4 share picture 12, which is written once; row 5 has picture 0
// and gets no line; row 6 would reach the last rule, but 13.png already stands in the recipe, so
// emoji=b does not appear.
TEST(Tables, GiveEveryRowTheFirstLookThatFits) {
    const std::string folder = (std::filesystem::temp_directory_path() / "sheets_test").string();
    writeIfChanged(
        folder + "/itemVO.tsv",
        "typeid:int\tkind:int\tname:text\tlevelNeed:int\tpic:int\n%index kinds lists by kind\n"
        "1\t101\t木剑\t1\t1001\n2\t101\t屠龙\t80\t1003\n3\t201\t红药水\t1\t12\n4\t201\t红药水\t1\t12\n5\t9\t空\t"
        "1\t0\n6\t9\t石\t1\t13\n");
    // This file has its columns in another order and no kind, so its row misses the first rule and
    // fits the second by its name.
    writeIfChanged(folder + "/itemVO/more.tsv", "typeid\tpic\tname\n7\t14\t丹药\n");
    const std::string text = expandTables(
        "pack icon/goods\n13.png 8x8 empty\nfrom itemVO pic\n kind=100|101 -> 68x68 goods flare=1,2,3 look={name}\n "
        "name~药 -> "
        "68x68 goods emoji=a\n"
        " -> 68x68 goods emoji=b\n",
        folder);
    EXPECT_EQ(text,
              "pack icon/goods\n13.png 8x8 empty\n1001.png 68x68 goods flare=1 look=木剑\n1003.png 68x68 goods flare=3 "
              "look=屠龙\n"
              "12.png 68x68 goods emoji=a\n14.png 68x68 goods emoji=a\n");
    // A failed EXPECT_EQ does not leave the test, so the folder is removed in that case too.
    std::filesystem::remove_all(folder);
}

TEST(Recipes, UseOnlyKindsThatExistAndNameNothingTwice) {
    // Shared by all recipe files, so a frame named in two of them fails as well. Frames include
    // their folder; the same file name in two folders is no clash.
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator("art/sheets/recipes")) {
        const Recipe recipe = readRecipe(expandTables(readText(file.path().string()), "gamecore/config/auto"));
        EXPECT_EQ(recipe.error, "") << file.path();
        for (const Entry& entry : recipe.entries) {
            EXPECT_TRUE(kinds().contains(entry.kind)) << entry.frame << ": " << entry.kind;
            EXPECT_TRUE(names.insert(entry.frame).second) << entry.frame;
        }
    }
}

TEST(Keyart, KeepsItsLowerQuarterDarkForWordsAndShowsPartsOfOneScene) {
    const Recipe recipe = readRecipe("sheet a\nall.png 480x240 keyart\npart.png 240x120 keyart at=720:240:480\n");
    ASSERT_EQ(recipe.error, "");
    const auto paint = [&](int i) { return kinds().at("keyart")(recipe.entries[size_t(i)]).picture; };
    // Average of the three colour channels over a box, so that single bright pixels weigh little.
    const auto mean = [](const Picture& picture, Box box) {
        float sum = 0;
        for (int y = box.y; y < box.y + box.h; ++y)
            for (int x = box.x; x < box.x + box.w; ++x)
                sum += float(picture.at(x, y).r + picture.at(x, y).g + picture.at(x, y).b) / 3;
        return sum / float(box.w * box.h);
    };
    const Picture all = paint(0), part = paint(1);
    // The box covers rows 198 to 239, down to the bottom edge of the picture.
    EXPECT_LT(mean(all, {60, 198, 360, 42}), 40);
    EXPECT_GT(mean(all, {60, 40, 360, 130}), 60);
    // The part shows columns 240 to 399 and rows 80 to 159 of the whole, enlarged from 160x80 to
    // 240x120. A tile of 40 pixels there thus matches one of 60 here: for i = 5 the corners are
    // 280,120 and 60,60. Both are painted separately at their own size, hence averages and a
    // tolerance.
    for (int i = 0; i < 8; ++i)
        EXPECT_NEAR(mean(all, {240 + i % 4 * 40, 80 + i / 4 * 40, 40, 40}),
                    mean(part, {i % 4 * 60, i / 4 * 60, 60, 60}), 14)
            << i;
}

TEST(Paving, JointsAreLinesNearbyAndMeltTogetherFarAway) {
    for (const float rows : {0.f, 1.6f}) {  // boards, slabs
        const look::Paving floor{.x0 = 720, .top = 448, .reach = 192, .horizon = 12, .slab = 190, .rows = rows};
        // The difference between the strongest and the weakest joint in a band of rows. The
        // starting values take joint to lie between 0 and 1.
        const auto contrast = [&](float from, float to) {
            float least = 1, most = 0;
            for (float y = from; y < to; ++y)
                for (float x = 0; x < 1440; ++x) {
                    const float joint = floor.at(x, y).joint;
                    least = std::min(least, joint), most = std::max(most, joint);
                }
            return most - least;
        };
        // Well below the top edge at 448 some points must lie almost fully on a joint and others
        // almost fully off; just under that edge the two have to blend.
        EXPECT_GT(contrast(600, 640), 0.95f) << rows;
        EXPECT_LT(contrast(448, 454), 0.4f) << rows;
    }
}

TEST(Studio, ThingsHideEachOtherAndMirrorWhatStandsBeside) {
    using namespace studio;
    // Two photographs of one scene that differ only in the colour of the box beside the ball, so a
    // difference on the ball must come from the box.
    const auto shown = [](Colour neighbour) {
        Body b;
        b.ball({}, {1, 1, 1}, all(gold(1, 0)));
        b.ball({0, 0, -4}, {1.5f, 1.5f, 1.5f}, all({{0, 0, 1}}));  // behind the first
        b.box({2.2f, 0, 0}, {0.2f, 2, 2}, 0.05f, all({neighbour, 1, false, 1}));
        return photograph(b, {.w = 60, .h = 40, .eye = {0, 0, 9}, .lens = 0.25f, .rays = 16});
    };
    const Picture red = shown({1, 0, 0}), dark = shown({0, 0, 0});
    EXPECT_EQ(red.at(0, 0).a, 0) << "nothing is there";
    EXPECT_EQ(red.at(30, 20).a, 255);
    // The hidden ball is pure blue; if it showed through, blue would outweigh red here.
    EXPECT_GT(red.at(30, 20).r, red.at(30, 20).b) << "gold, not what it hides";
    EXPECT_GT(red.at(36, 20).r, dark.at(36, 20).r + 20) << "its right side shows the wall";
}
