/*
 * Checks how pictures are found by name, drawn, counted and let go, using small images and sheet
 * files that each test writes itself. A sheet line names a piece of a page; finding that name
 * gives a picture, a sprite shows it, and after a drawing the colours at chosen points tell where
 * the pixels went. The tests lean on state kept by Pictures: the sheets it holds, its list of
 * misses and its users and megabytes. Removed nodes have to be buried before those counts are
 * read.
 */
#include <thread>

#include "engine/app/Clock.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/tests/DrawFixture.h"

static const auto red = [](int, int) { return Color{255, 0, 0, 255}; };

TEST_F(Drawing, BrokenLinesOfASheetAreNamedAndTheRestWorks) {
    paint("allPlist/t0.png", 32, 32, red);
    write("allPlist/t.atlas",
          "# a sheet\n"
          "page t0.png 32 32\n"
          "t/good.png 0 0 0 16 16 2 4 20 24 0 0 0 0\n"
          "t/fine.png 0 0 0 24 24 3 6 20 24 0 0 0 0 150\n"
          "t/short.png 0 0 0 16\n"
          "t/word.png 0 0 x 16 16 0 0 16 16 0 0 0 0\n"
          "t/page.png 7 0 0 16 16 0 0 16 16 0 0 0 0\n"
          "t/outside.png 0 20 0 16 16 0 0 16 16 0 0 0 0\n"
          "\n");
    // A sheet that does not exist is told by the result alone; the exact list expected below has
    // no entry for it.
    EXPECT_FALSE(Pictures::addSheet("none"));
    ASSERT_TRUE(Pictures::addSheet("t"));
    EXPECT_EQ(Pictures::takeMissing(), (std::vector<std::string>{"allPlist/t.atlas:5", "allPlist/t.atlas:6",
                                                                 "allPlist/t.atlas:7", "allPlist/t.atlas:8"}));
    const PicturePtr good = Pictures::find("#t/good.png");
    ASSERT_TRUE(good);
    EXPECT_EQ(good->size, (Size{20, 24}));

    // trimmed pixels stand at their place in the whole picture
    root.addChild(std::make_unique<Sprite>(good), {100, 100});
    look();
    // The whole picture is 20 × 24 around 100, 100, so it begins at 90, 88. The piece of 16 × 16
    // is set in by 2 and 4 and covers 92 to 108 both ways: 93 is red, 91 and 109 are ground.
    EXPECT_TRUE(isLike(at(93, 107), kRed));
    EXPECT_TRUE(isLike(at(91, 107), kGround));
    EXPECT_TRUE(isLike(at(93, 109), kGround));
    EXPECT_TRUE(isLike(at(107, 93), kRed));

    // three pixels for two points: as large, and at the same place
    root.addChild(std::make_unique<Sprite>(Pictures::find("#t/fine.png")), {50, 100});
    look();
    // At 1.5 pixels for a point, 24 pixels become 16 points and the insets 3 and 6 become 2 and 4.
    // Around 50, 100 the red therefore covers 42 to 58 across and 92 to 108 upwards.
    EXPECT_TRUE(isLike(at(44, 106), kRed));
    EXPECT_TRUE(isLike(at(40, 107), kGround));
    EXPECT_TRUE(isLike(at(56, 94), kRed));
    EXPECT_TRUE(isLike(at(59, 94), kGround));
}

TEST_F(Drawing, ASheetStaysAsLongAsAnybodyNeedsIt) {
    paint("allPlist/t0.png", 32, 32, red);
    write("allPlist/t.atlas", "page t0.png 32 32\nt/a.png 0 0 0 16 16 0 0 16 16 0 0 0 0\n");
    auto* first = root.addChild(std::make_unique<Sprite>(Pictures::find("#t/a.png")), {50, 50});
    auto* second = root.addChild(std::make_unique<Sprite>(Pictures::find("#t/a.png")), {100, 100});
    // Nobody called addSheet here; finding the picture brought the sheet in. What keeps it after
    // this line are the two sprites.
    Pictures::removeSheet("t");  // a window that is done with it
    first->removeSelf();
    // A removed node still holds its picture until it is buried, so the checks on the sheet have
    // to come after this.
    Node::bury();
    EXPECT_TRUE(Pictures::hasSheet("t"));
    EXPECT_EQ(Pictures::find("#t/a.png")->texture, second->getPicture()->texture) << "not loaded twice";
    look();
    EXPECT_TRUE(isLike(at(100, 100), kRed));
    second->removeSelf();
    Node::bury();
    EXPECT_FALSE(Pictures::hasSheet("t"));

    // Here addSheet itself is the hold, without any picture in use, and removeSheet gives it back.
    ASSERT_TRUE(Pictures::addSheet("t"));
    EXPECT_TRUE(Pictures::hasSheet("t")) << "kept, although nobody shows it";
    Pictures::removeSheet("t");
    EXPECT_FALSE(Pictures::hasSheet("t"));
}

TEST_F(Drawing, WhatIsPaintedLaterIsFound) {
    EXPECT_FALSE(Pictures::find("#t/a.png"));
    EXPECT_FALSE(Pictures::find("icon/late/1.png"));
    paint("allPlist/t0.png", 32, 32, red);
    write("allPlist/t.atlas", "page t0.png 32 32\nt/a.png 0 0 0 16 16 0 0 16 16 0 0 0 0\n");
    write("icon/late.atlas", "page t0.png 32 32\nicon/late/1.png 0 0 0 16 16 0 0 16 16 0 0 0 0\n");
    // Both names were missed a moment ago. Success is expected only once the clock has moved on by
    // 5; nothing is promised for asking sooner.
    Clock::advance(5);
    EXPECT_TRUE(Pictures::find("#t/a.png"));
    EXPECT_TRUE(Pictures::find("icon/late/1.png"));
}

/// The head of one without transparency, 24 × 16.
constexpr char kSolidWebp[] = "RIFF\x46\0\0\0WEBPVP8 \x3a\0\0\0\x10\x03\0\x9d\x01\x2a\x18\0\x10\0";

TEST_F(Drawing, LoosePicturesComeFromTheirFoldersSheetOrTheirOwnFile) {
    paint("icon/goods0.png", 16, 16, red);
    write("icon/goods.atlas", "page goods0.png 16 16\nicon/goods/1.png 0 0 0 16 16 0 0 16 16 0 0 0 0\n");
    paint("icon/goods/2.png", 8, 8, red);
    paint("icon/title.png", 30, 10, red);
    // The first lies in the sheet named like its folder, the second is absent from that sheet and
    // comes from its own file, and the third has no sheet at all.
    EXPECT_EQ(Pictures::find("icon/goods/1.png")->size, (Size{16, 16}));
    EXPECT_EQ(Pictures::find("icon/goods/2.png")->size, (Size{8, 8}));
    EXPECT_EQ(Pictures::find("icon/title.png")->size, (Size{30, 10}));
    // The iterators carry the zero bytes along, where a plain C string would end at the first; the
    // 1 taken off is the literal's own closing zero. With only a head in the file, the size has to
    // come from there.
    write("land.webp", {std::begin(kSolidWebp), std::end(kSolidWebp) - 1});
    EXPECT_EQ(Pictures::find("land.webp")->size, (Size{24, 16}));
    EXPECT_FALSE(Pictures::exists("icon/goods/3.png"));
    EXPECT_TRUE(Pictures::takeMissing().empty()) << "only asking is no fault";
    EXPECT_FALSE(Pictures::find("icon/goods/3.png"));
    EXPECT_FALSE(Pictures::find("../secret.png"));
    // The list comes sorted, not in the order of asking: icon/goods/3.png was asked for first.
    EXPECT_EQ(Pictures::takeMissing(), (std::vector<std::string>{"../secret.png", "icon/goods/3.png"}));
}

TEST_F(Drawing, LoadingTellsHowItWent) {
    paint("good.png", 64, 64, red);
    // The file begins with a proper PNG signature, so the failure has to come from reading what
    // follows.
    write("bad.png", "\x89PNG\r\n\x1a\n and then nothing that would be a picture at all");
    std::string told;
    Scope scope, closed;
    Pictures::load(scope, "good.png", [&](bool ok) { told += ok ? "good " : "no good "; });
    Pictures::load(scope, "bad.png", [&](bool ok) { told += ok ? "bad " : "no bad "; });
    Pictures::load(scope, "none.png", [&](bool ok) { told += ok ? "none " : "no none "; });
    Pictures::load(closed, "good.png", [&](bool) { told += "too late"; });
    closed.end();
    EXPECT_EQ(told, "") << "never at once";
    // The three answers hold five blanks: one in "good " and two each in "no bad " and "no none ".
    // The limit of 5000 rounds, at least ten seconds of sleep, ends the test when an answer stays
    // out.
    for (int i = 0; i < 5000 && std::count(told.begin(), told.end(), ' ') < 5; ++i) {
        app.frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    // Only the presence of each answer is checked, as the loads may finish in any order.
    EXPECT_NE(told.find("good "), told.npos);
    EXPECT_NE(told.find("no bad "), told.npos);
    EXPECT_NE(told.find("no none "), told.npos);
    EXPECT_EQ(told.find("too late"), told.npos);
}

TEST_F(Drawing, TexturesAreCountedAndOutliveTheirDevice) {
    paint("red.png", 512, 512, red);
    const double before = Pictures::cachedMegabytes();
    auto* sprite = root.addChild(std::make_unique<Sprite>(Pictures::find("red.png")), {150, 100});
    look();
    EXPECT_EQ(Pictures::users("red.png"), 1);
    // 512 × 512 pixels of 4 bytes are 1048576 bytes, one megabyte. The difference is taken because
    // other textures may already be counted.
    EXPECT_NEAR(Pictures::cachedMegabytes() - before, 1, 0.01);

    Renderer::start({nullptr, 300, 200});  // the phone took the graphics away and gave them back
    // The label puts a second texture on the new device, so red in the sprite's middle means that
    // the sprite got its own pixels back.
    root.addChild(std::make_unique<Label>("字", TextStyle{.size = 40}), {20, 180});
    look();
    EXPECT_TRUE(isLike(at(150, 100), kRed));

    sprite->removeSelf();
    Node::bury();
    EXPECT_EQ(Pictures::users("red.png"), 0);
    EXPECT_NEAR(Pictures::cachedMegabytes(), before, 0.01);
}
