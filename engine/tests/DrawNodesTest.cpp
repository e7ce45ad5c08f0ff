/*
 * Checks on real pixels what nodes draw: stretched and tiled pictures, clips, fades, sweeps, blur,
 * particles. Each test paints its pictures, builds a tree over the grey ground of the fixture,
 * calls look and then reads points. After a change look is needed again, since `at` reads the last
 * drawing. The last test collects drawing commands with a painter of its own and counts
 * allocations instead.
 */
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "engine/node/Label.h"
#include "engine/node/Particles.h"
#include "engine/node/Progress.h"
#include "engine/node/ScrollArea.h"
#include "engine/node/Shapes.h"
#include "engine/node/Sprite.h"
#include "engine/tests/DrawFixture.h"
#include "tests/harness/Allocations.h"

TEST_F(Drawing, NineSliceKeepsItsCornersAndMirrors) {
    // 30 × 30: a red upper-left corner, green edges, a blue middle; its neighbour in the sheet is white
    paint("allPlist/t0.png", 40, 30, [](int x, int y) {
        // Lies right beside the box in the sheet, so a picture that reads past its edge would show
        // white.
        if (x >= 30) return Color{};
        return x < 10 && y < 10 ? kRed : x < 10 || y < 10 || x >= 20 || y >= 20 ? kGreen : kBlue;
    });
    write("allPlist/t.atlas", "page t0.png 40 30\nt/box.png 0 0 0 30 30 0 0 30 30 10 10 10 10\n");
    // Asked for as .plist, though the file written above is the .atlas.
    ASSERT_TRUE(Pictures::addSheet("allPlist/t.plist"));
    // Covers 50 to 250 across and 50 to 150 up. The corners stay 10 points wide, so the red one
    // ends at x = 60 and y = 140, and the points below lie just on either side of such borders.
    auto* box = root.addChild(std::make_unique<Sprite9>(Pictures::find("#t/box.png"), Size{200, 100}), {150, 100});
    look();
    EXPECT_TRUE(isLike(at(51, 148), kRed));
    EXPECT_TRUE(isLike(at(59, 141), kRed));
    EXPECT_TRUE(isLike(at(61, 148), kGreen));
    EXPECT_TRUE(isLike(at(61, 139), kBlue));
    EXPECT_TRUE(isLike(at(238, 61), kBlue));
    EXPECT_TRUE(isLike(at(249, 100), kGreen));
    EXPECT_TRUE(isLike(at(251, 100), kGround));

    // The red corner moves to the right, between 240 and 250, and green takes its place.
    box->setFlipped(true);
    look();
    EXPECT_TRUE(isLike(at(51, 148), kGreen));
    EXPECT_TRUE(isLike(at(248, 148), kRed));
}

TEST_F(Drawing, SlicesOfAMapMeetWithoutSeams) {
    // White at half strength over 40 gives 148. A gap would leave 40 and an overlap about 202, so
    // either stands out.
    paint("slice.png", 40, 30, [](int, int) { return Color{255, 255, 255, 128}; });  // shows gaps and overlaps alike
    // The broken position and the scales below put the borders between slices inside pixels, where
    // seams would show.
    auto* map = root.addChild(std::make_unique<Node>(), {20.3f, 20.6f});
    for (int x = 0; x < 4; ++x)
        for (int y = 0; y < 4; ++y)
            map->addChild(std::make_unique<Sprite>(Pictures::find("slice.png")),
                          {20 + float(x) * 40, 15 + float(y) * 30});
    for (const float scale : {1.f, 1.25f, 1.3333f, 0.77f}) {
        map->setScale(scale);
        look();
        int wrong = 0;
        // The map is 160 × 120 before scaling; the bounds stay a little inside it, so its outer
        // edge does not count.
        for (float x = 22; x < 20 + 158 * scale; ++x)
            for (float y = 22; y < 20 + 118 * scale; ++y) wrong += !isLike(at(x, y), {148, 148, 148}, 2);
        EXPECT_EQ(wrong, 0) << scale;
    }
}

TEST_F(Drawing, ScrolledContentFadesOnlyWhereThereIsMore) {
    // A view that scrolls up and down holds one that scrolls sideways. At first there is more
    // below and to the right, so the fades lie at y 50 to 70 and x 130 to 150.
    auto* outer = root.addChild(std::make_unique<ScrollArea>(Size{100, 100}), {50, 50});
    outer->setSoftEdge(20);
    Node* rows = outer->setContent(std::make_unique<Node>(Size{100, 200}));
    auto* row = rows->addChild(std::make_unique<ScrollArea>(Size{100, 200}, ScrollArea::Direction::Horizontal));
    row->setSoftEdge(20);
    row->setContent(std::make_unique<ColorBox>(Size{150, 200}, kBlue));
    // 2 is full blue, 0 the bare ground and 1 something between, that is, within a fade.
    const auto seen = [this](float x, float y) {
        return isLike(at(x, y), kBlue) ? 2 : isLike(at(x, y), kGround) ? 0 : 1;
    };
    look();
    EXPECT_EQ(seen(52, 148), 2) << "nothing above, nothing to the left";
    EXPECT_EQ(seen(100, 100), 2);
    EXPECT_EQ(seen(100, 60), 1);
    EXPECT_EQ(seen(140, 100), 1);
    // Close to the corner both fades are nearly at nothing, and multiplied they leave only the
    // ground.
    EXPECT_EQ(seen(149, 51), 0) << "both fades together";
    EXPECT_EQ(seen(100, 48), 0);
    // Now the hidden parts are above and to the left: the fades change sides, and the lower right
    // corner is whole.
    outer->scrollToBottom();
    row->scrollToRight();
    look();
    EXPECT_EQ(seen(148, 52), 2);
    EXPECT_EQ(seen(100, 140), 1);
    EXPECT_EQ(seen(60, 100), 1);
}

TEST_F(Drawing, RoundAndTurnedClipsCutWhatMovesInside) {
    auto* ball = root.addChild(std::make_unique<ClipNode>(Size{100, 100}), {50, 50});
    // On the screen the middle is (100, 100), so the circle reaches from 60 to 140.
    ball->setCircle({50, 50}, 40);
    // Starts wholly left of the circle. After half a second its right edge is at x = 100, after a
    // second it covers the box.
    auto* water = ball->addChild(std::make_unique<ColorBox>(Size{100, 100}, kBlue), {-100, 0});
    water->runAction(action::moveBy(1, {100, 0}));
    look();
    EXPECT_TRUE(isLike(at(70, 100), kGround));
    app.seconds(0.5);
    look();
    EXPECT_TRUE(isLike(at(95, 100), kBlue));
    EXPECT_TRUE(isLike(at(105, 100), kGround));
    app.seconds(0.5);
    look();
    EXPECT_TRUE(isLike(at(62, 100), kBlue));
    EXPECT_TRUE(isLike(at(100, 138), kBlue));
    // (30, 30) from the middle is a distance of 42.4, just over the radius of 40.
    EXPECT_TRUE(isLike(at(70, 130), kGround)) << "inside the box, outside the circle";
    EXPECT_TRUE(isLike(at(100, 145), kGround));

    // a turned box in the circle: both cut
    auto* turned = ball->addChild(std::make_unique<ClipNode>(Size{100, 100}), {50, 50});
    // Turns clockwise about its corner, which lies in the middle of the circle, so it covers the
    // wedge to the right between 45 degrees up and 45 down. (130, 110) is in it; (110, 120) is too
    // steep and stays blue.
    turned->setRotation(45);
    turned->addChild(std::make_unique<ColorBox>(Size{300, 300}, kRed), {-150, -150});
    look();
    EXPECT_TRUE(isLike(at(130, 110), kRed));
    EXPECT_TRUE(isLike(at(110, 120), kBlue));
    EXPECT_TRUE(isLike(at(90, 100), kBlue));
    EXPECT_TRUE(isLike(at(145, 100), kGround));
}

TEST_F(Drawing, RadialSweep) {
    paint("full.png", 40, 40, [](int, int) { return kRed; });
    auto* sweep =
        root.addChild(std::make_unique<Progress>(Progress::Kind::Radial, Pictures::find("full.png")), {100, 100});
    // which of the four quarters are filled: upper right, lower right, lower left, upper left
    const struct {
        float percent;
        bool reversed;
        float turned;
        const char* quarters;
    } cases[] = {{0, false, 0, "...."},   {25, false, 0, "#..."}, {50, false, 0, "##.."}, {75, false, 0, "###."},
                 {100, false, 0, "####"}, {25, true, 0, "...#"},  {50, true, 0, "..##"},  {25, false, 180, "..#."}};
    for (const auto& c : cases) {
        sweep->setPercentage(c.percent);
        sweep->setReversed(c.reversed);
        sweep->setRotation(c.turned);
        look();
        std::string seen;
        // One point 10 from the middle each way in every quarter, clockwise from the upper right,
        // in the order of the strings above. Reversed, the sweep begins at the upper left.
        for (const Vec2 p : {Vec2{110, 110}, Vec2{110, 90}, Vec2{90, 90}, Vec2{90, 110}})
            seen += isLike(at(p.x, p.y), kRed) ? '#' : '.';
        EXPECT_EQ(seen, c.quarters) << c.percent << (c.reversed ? " reversed" : "") << " turned " << c.turned;
    }
}

TEST_F(Drawing, FadedGreyAndGlowingPictures) {
    paint("red.png", 20, 20, [](int, int) { return kRed; });
    paint("soft.png", 20, 20, [](int, int) { return Color{255, 255, 255, 128}; });
    const auto show = [&](const char* name, float x) {
        return root.addChild(std::make_unique<Sprite>(Pictures::find(name)), {x, 100});
    };
    auto* group = root.addChild(std::make_unique<Node>(), {0, 0});
    // At half strength red over 40 gives 40 + 215 / 2, about 148, and the other channels fall to
    // 20.
    group->setOpacity(128);
    group->addChild(std::make_unique<Sprite>(Pictures::find("red.png")), {20, 100});
    show("red.png", 50)->setGrey(true);
    show("soft.png", 80);
    // Adds 128 to the ground without dimming it: 168, where the same picture drawn normally gives
    // 148.
    show("soft.png", 110)->setAdditive(true);
    show("red.png", 140)->setColor({128, 255, 255, 255});
    look();
    EXPECT_TRUE(isLike(at(20, 100), {148, 20, 20})) << "children fade with their parent";
    EXPECT_TRUE(isLike(at(50, 100), {154, 46, 46})) << "grey stays known by its colour";
    EXPECT_TRUE(isLike(at(80, 100), {148, 148, 148}));
    EXPECT_TRUE(isLike(at(110, 100), {168, 168, 168})) << "a glow only adds";
    EXPECT_TRUE(isLike(at(140, 100), {128, 0, 0}));
}

TEST_F(Drawing, LayerOfAnotherShapeIsDrawnWhereItIsHit) {
    auto* layer = root.addChild(std::make_unique<Node>(Size{100, 100}));
    // The button's 50 to 60 becomes 150 to 180 across and 100 to 120 up. Two points inside that
    // corner it is seen and touched; two points outside, it is not drawn.
    layer->setScale(3, 2);
    bool hit = false;
    auto* button = layer->addChild(std::make_unique<ColorBox>(Size{10, 10}, kGreen), {50, 50});
    button->setTouch({.ended = [&](const Touch&) { hit = true; }});
    look();
    EXPECT_TRUE(isLike(at(178, 118), kGreen));
    EXPECT_TRUE(isLike(at(182, 110), kGround));
    EXPECT_TRUE(isLike(at(160, 122), kGround));
    Touches::down(1, {178, 118});
    Touches::up(1, {178, 118});
    EXPECT_TRUE(hit);
}

TEST_F(Drawing, BlurredScreenAndPicturesOfTrees) {
    root.addChild(std::make_unique<ColorBox>(Size{150, 200}, Color{}));
    // Taken while the left half is white. The backdrop then covers the whole screen with it, and
    // where the halves meet it shows about their mean, (255 + 40) / 2.
    const PicturePtr blurred = Renderer::blurredScreen(root);
    ASSERT_TRUE(blurred);
    EXPECT_EQ(blurred->size, (Size{300, 200}));
    auto* backdrop = root.addChild(std::make_unique<Sprite>(blurred), {150, 100});
    look();
    EXPECT_TRUE(isLike(at(50, 100), {255, 255, 255}));
    EXPECT_TRUE(isLike(at(250, 100), kGround));
    EXPECT_TRUE(isLike(at(150, 100), {148, 148, 148}, 30)) << "the edge is soft";
    backdrop->removeSelf();

    Node tree(Size{40, 40});
    // Fills only the left half of the tree. In the middle of the screen's right part it shows at
    // 230 to 250, and the empty half must stay transparent. Alpha counts once: the colour is that
    // of the same red drawn directly.
    tree.addChild(std::make_unique<ColorBox>(Size{20, 40}, Color{255, 0, 0, 128}));
    root.addChild(std::make_unique<Sprite>(Renderer::render(tree, {40, 40})), {250, 100});
    look();
    EXPECT_TRUE(isLike(at(240, 100), {148, 20, 20})) << "half transparent, as in the tree";
    EXPECT_TRUE(isLike(at(260, 100), kGround));
}

TEST_F(Drawing, ParticlesFlyAndLeave) {
    paint("dot.png", 4, 4, [](int, int) { return kRed; });
    write("particle/burst.particles",
          "# a handful at once\npicture dot.png\ncount 20\nseconds 0.1\nlife 1 0.2\nangle 90 180\nsize 4\n"
          "speed 10 5\nendColor ffffffff\n");
    const auto options = Particles::read("particle/burst.particles");
    ASSERT_TRUE(options);
    EXPECT_FALSE(Particles::read("particle/none.particles"));
    // A Ref, since the node removes itself in the end: it then reads as empty, where a plain
    // pointer would dangle.
    const Ref<Particles> burst = root.addChild(std::make_unique<Particles>(*options), {150, 100});
    // The mean x of the red points, or -1 if there are none, which fails both checks that use it.
    const auto middle = [&] {
        look();
        float sum = 0, count = 0;
        for (float x = 0; x < 300; ++x)
            for (float y = 0; y < 200; ++y)
                if (isLike(at(x, y), kRed)) sum += x, ++count;
        return count > 0 ? sum / count : -1;
    };
    app.seconds(0.3);
    EXPECT_NEAR(middle(), 150, 10);
    burst->setGravity({600, 0});
    // 600 points per second squared over 0.4 seconds moves them by 48, so the mean of about 150
    // passes 180 with some room.
    app.seconds(0.4);
    EXPECT_GT(middle(), 180) << "those on their way turn, too";
    app.seconds(0.7);
    EXPECT_FALSE(burst) << "gone with its last particle";
}

TEST_F(Drawing, AnUnchangedFrameAllocatesNothing) {
    paint("red.png", 20, 20, [](int, int) { return kRed; });
    auto* clip = root.addChild(std::make_unique<ClipNode>(Size{100, 100}), {50, 50});
    clip->setCircle({50, 50}, 40);
    clip->addChild(std::make_unique<Sprite>(Pictures::find("red.png")), {20, 40})->setRotation(30);
    clip->addChild(std::make_unique<Label>("描边文字 123", TextStyle{.stroke = 1, .shadow = {1, -1}}), {50, 50});
    root.addChild(std::make_unique<DrawNode>())->line({0, 0}, {100, 50}, 2, kRed);
    root.addChild(std::make_unique<Progress>(Progress::Kind::Radial, Pictures::find("red.png")), {200, 50})
        ->setPercentage(60);
    root.addChild(std::make_unique<Spotlight>(Size{300, 200}, Vec2{100, 100}, 50));
    // Done once before counting, so that what the first drawing has to prepare is not counted.
    look();
    Painter painter;
    const auto collect = [&] {
        painter.begin(1, Screen::area());
        root.visit(painter);
    };
    // The first rounds may still grow the painter's buffers. It is the same painter throughout, so
    // the third round has to manage with what is there.
    collect();
    collect();
    const long before = allocations();
    collect();
    EXPECT_EQ(allocations(), before);
    // Guards the count: a round that collected nothing would allocate nothing, too.
    EXPECT_GT(painter.quads, 30);
}
