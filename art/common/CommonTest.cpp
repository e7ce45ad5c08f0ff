/*
 * Checks pictures, the atlas, the file and job helpers and bareCode on tiny inputs whose results
 * can be worked out by hand. Tests that touch the disk hold a Folder, which clears one fixed
 * temporary path before and after. Since they share that path, they must not run at the same time.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <random>
#include <sstream>

#include "art/common/Atlas.h"
#include "art/common/Picture.h"
#include "art/common/Work.h"

using namespace art;

namespace {

Picture filled(int w, int h, Pixel pixel) {
    Picture picture(w, h);
    std::fill(picture.px.begin(), picture.px.end(), pixel);
    return picture;
}

// Clears the path at the start as well, for a run that broke off may have left files. It does not
// create the folder; the writers under test have to do that, deeper levels included.
struct Folder {
    std::string path = (std::filesystem::temp_directory_path() / "artcommon_test").string();
    Folder() { std::filesystem::remove_all(path); }
    ~Folder() { std::filesystem::remove_all(path); }
};

}  // namespace

TEST(Picture, KeepsItsPixelsThroughAFile) {
    const Folder folder;
    Picture picture = filled(5, 3, {10, 200, 30, 128});
    // One odd pixel in the last corner shows swapped axes or lost rows, and the half transparent
    // rest shows whether colours survive beside their alpha.
    picture.at(4, 2) = {1, 2, 3, 255};
    ASSERT_TRUE(picture.savePng(folder.path + "/deep/a.png"));
    const auto again = Picture::load(folder.path + "/deep/a.png");
    ASSERT_TRUE(again);
    EXPECT_EQ(again->px, picture.px);

    const Picture plain = filled(32, 16, {200, 100, 50, 255});
    ASSERT_TRUE(plain.saveJpg(folder.path + "/a.jpg"));
    ASSERT_TRUE(plain.saveWebp(folder.path + "/a.webp", 84));
    for (const char* name : {"/a.jpg", "/a.webp"}) {
        const auto loaded = Picture::load(folder.path + name);
        ASSERT_TRUE(loaded);
        EXPECT_EQ(loaded->w, 32);
        // These formats lose a little, so a plain area is compared with a tolerance of 3.
        EXPECT_NEAR(loaded->at(9, 9).r, 200, 3);
    }
    EXPECT_FALSE(Picture::load(folder.path + "/none.png"));
}

TEST(Picture, ScalesWithoutDarkEdges) {
    Picture half = filled(8, 8, {255, 255, 255, 255});
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 3; ++x) half.at(x, y) = {};
    const Picture small = half.scaled(4, 4), large = half.scaled(19, 19);
    // Column 1 of the small picture covers columns 2 and 3 of the large one, one empty and one
    // white. Alpha is halved to 128, but the colour stays 255: empty pixels must not darken it.
    EXPECT_EQ(small.at(1, 1), (Pixel{255, 255, 255, 128}));
    EXPECT_EQ(small.at(0, 0).a, 0);
    for (const Pixel p : large.px) EXPECT_EQ(p.r, p.a ? 255 : 0);
}

TEST(Picture, DrawsClippedAndBlended) {
    Picture under = filled(4, 4, {0, 0, 0, 255});
    // At height -3 only the last row of the drawn picture lands, on row 0, and only in columns 2
    // and 3. Alpha 51 is a fifth, so white over black gives 51.
    under.draw(filled(4, 4, {255, 255, 255, 51}), 2, -3);
    EXPECT_EQ(under.at(3, 0), (Pixel{51, 51, 51, 255}));
    EXPECT_EQ(under.at(1, 0), (Pixel{0, 0, 0, 255}));
    EXPECT_EQ(under.at(3, 1), (Pixel{0, 0, 0, 255}));
}

TEST(Atlas, PlacesEveryFrameOnceAndWithinItsPage) {
    // The fixed seed gives the same sizes in every run. Red and green together spell the number i,
    // so no two of the 400 pictures are equal and none shares its place.
    std::mt19937 random(7);
    Atlas atlas;
    for (int i = 0; i < 400; ++i)
        atlas.add("f" + std::to_string(i),
                  filled(1 + int(random() % 60), 1 + int(random() % 60), {uint8_t(i), uint8_t(i / 256), 9, 255}));
    const auto pages = atlas.pack(256);
    ASSERT_GT(pages.size(), 1u);
    std::vector<Picture> seen;
    // Blank twins of the pages, where alpha 1 marks a pixel as taken; a second frame on it would
    // fail the test.
    for (const auto& page : pages) seen.emplace_back(page.w, page.h);
    for (const auto& f : atlas.frames())
        for (int y = 0; y < f.visible.h; ++y)
            for (int x = 0; x < f.visible.w; ++x) {
                ASSERT_LT(f.x + x, pages[f.page].w);
                ASSERT_EQ(pages[f.page].at(f.x + x, f.y + y), f.picture.at(0, 0)) << f.name;
                ASSERT_EQ(seen[f.page].at(f.x + x, f.y + y).a, 0) << f.name;
                seen[f.page].at(f.x + x, f.y + y).a = 1;
            }
}

TEST(Atlas, TrimsWritesAndSharesEqualPictures) {
    const Folder folder;
    Picture dot(9, 7);
    dot.at(4, 5) = {1, 2, 3, 255};
    Atlas atlas;
    atlas.add("a/dot.png", dot);
    atlas.add("a/twin.png", dot);
    // The same pixels as the dot, but caps keep it whole, so it must get a place of its own
    // instead of sharing one.
    atlas.add("a/panel.png", dot, {2, 2, 2, 2});
    atlas.add("a/nothing.png", Picture(6, 6));
    ASSERT_TRUE(atlas.write(folder.path, "a"));
    std::istringstream text(readText(folder.path + "/a.atlas"));
    std::string page, dotLine, twin, panel, nothing;
    std::getline(text, page), std::getline(text, dotLine), std::getline(text, twin), std::getline(text, panel);
    std::getline(text, nothing);
    EXPECT_EQ(page.substr(0, 13), "page a0.webp ");
    // From the left: visible size 1 x 1, found at 4, 5 of the picture, shown as 9 x 7, no caps.
    // The twin must match in all numbers, page and place included.
    EXPECT_TRUE(dotLine.ends_with(" 1 1 4 5 9 7 0 0 0 0")) << dotLine;
    EXPECT_EQ(twin.substr(twin.find(' ')), dotLine.substr(dotLine.find(' ')));
    EXPECT_TRUE(panel.ends_with(" 9 7 0 0 9 7 2 2 2 2")) << panel;
    // An empty frame keeps its line, so that its name can be found; only its size is not zero.
    EXPECT_EQ(nothing, "a/nothing.png 0 0 0 0 0 0 0 6 6 0 0 0 0");
    EXPECT_TRUE(Picture::load(folder.path + "/a0.webp"));
}

TEST(Work, TellsWhetherAJobFailed) {
    std::atomic<int> done = 0;
    EXPECT_TRUE(inParallel({50, [&] { return ++done > 0; }}));
    EXPECT_EQ(done, 50);
    EXPECT_FALSE(inParallel({[] { return true; }, [] { return false; }, [] { return true; }}));
}

TEST(Work, PaintsFirstWhatAListNames) {
    const Folder folder;
    const std::string list = folder.path + "/first.txt";
    // The second field of a maps line may be a name or a number that the last word follows. A line
    // behind # does not count, a star matches any ending, and without a star "yards" is not
    // "yard". An empty path chooses everything, a kind the list lacks chooses nothing.
    ASSERT_TRUE(writeIfChanged(list, "# maps none\nmaps 100002 yard\nfigures scene/npc/*  # all\nmaps hall\n"));
    const auto maps = chosen(list, "maps"), figures = chosen(list, "figures"), all = chosen("", "maps");
    EXPECT_TRUE(maps("yard") && maps("hall") && figures("scene/npc/n001") && all("none"));
    EXPECT_FALSE(maps("none") || maps("yards") || figures("scene/monster/1") || chosen(list, "badges")("yard"));
}

TEST(Work, NobodyReadsHalfAFile) {
    const Folder folder;
    const std::string path = folder.path + "/deep/a.txt";
    ASSERT_TRUE(writeIfChanged(path, "old"));
    const auto write = [&](bool good) {
        // The callback writes to another path than the final one, which must keep its old text
        // until the callback has returned true.
        return writeWhole(path, [&](const std::string& fresh) {
            EXPECT_TRUE(writeIfChanged(fresh, "new"));
            EXPECT_EQ(readText(path), "old");
            return good;
        });
    };
    EXPECT_FALSE(write(false));
    EXPECT_EQ(readText(path), "old");
    EXPECT_TRUE(write(true));
    EXPECT_EQ(readText(path), "new");
    // One file is left after a failed and a good attempt, so neither leaves its temporary file
    // behind.
    const auto left = std::filesystem::directory_iterator(folder.path + "/deep");
    EXPECT_EQ(std::distance(begin(left), end(left)), 1);
}

TEST(Work, RemembersOnlyWhatWasPaintedWhole) {
    const Folder folder;
    const std::string stamp = folder.path + "/stamps/a";
    int painted = 0;
    const auto paint = [&](const std::string& key, bool good = true) {
        return paintOnce(stamp, key, [&] {
            // The old stamp must be gone before painting starts; otherwise a run that breaks off
            // midway would pass for finished.
            EXPECT_FALSE(isFresh(stamp, "old")) << "pictures may be half new from now on";
            return ++painted, good;
        });
    };
    EXPECT_TRUE(paint("old") && isFresh(stamp, "old"));
    EXPECT_TRUE(paint("old"));
    EXPECT_EQ(painted, 1) << "another painter was faster";
    EXPECT_FALSE(paint("new", false));
    // After a failure neither key counts, for the old pictures may already be partly replaced.
    EXPECT_FALSE(isFresh(stamp, "old") || isFresh(stamp, "new"));
    EXPECT_TRUE(paint("new") && isFresh(stamp, "new"));
}

TEST(Work, CodeThatTheProgramMayLackIsPaintedAnewLater) {
    const Folder folder;
    // This file exists only in the temporary folder and was never built into the test, so codeText
    // must answer with something other than its bare content.
    ASSERT_TRUE(writeIfChanged(folder.path + "/Edited.cpp", "int a;"));
    EXPECT_NE(codeText(folder.path + "/Edited.cpp"), "int a;");
}

TEST(BareCode, IsTheSameHoweverItIsExplainedAndLaidOut) {
    const std::string plain = "int a = f(1, \"x // y\"); return a - -b;\n";
    EXPECT_EQ(bareCode(plain), bareCode("// why\nint a =\n    f(1,  // one\n      \"x // y\");\nreturn a - -b;"));
    // Each differs in a way that counts: a space within a string, two minus signs joined into one
    // operator, two words run together, a string that never ends.
    for (const char* other : {"int a = f(1, \"x  // y\"); return a - -b;", "int a = f(1, \"x // y\"); return a--b;",
                              "inta = f(1, \"x // y\"); return a - -b;", "int a = f(1, \"x"})
        EXPECT_NE(bareCode(plain), bareCode(other)) << other;
    // The first apostrophe separates digits and opens no literal; misread, it would shift the
    // quotes after it.
    EXPECT_EQ(bareCode("1'000 + '\"' + a"), "1'000+'\"'+a");
}
