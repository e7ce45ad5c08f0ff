/*
 * Checks the way from the text of a plan to a lit map: parsing, the ground with its steps, the
 * land with its walkable tiles and scattered things, the cutting of sprites, and colours under
 * another light. Plans and facts are written inside the tests, so no map has to be loaded for
 * them. Pictures are judged by comparing brightness or colour, with margins, rather than by stored
 * images. Where a loop checks every thing or triangle, a count is usually tested too, since an
 * empty list would pass unseen.
 */
#include <gtest/gtest.h>

#include <map>

#include "art/maps/Ground.h"
#include "art/maps/Land.h"
#include "art/maps/Light.h"
#include "art/maps/Piece.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Snow.h"

using namespace art;

namespace {

Layout plan(const std::string& text) {
    std::string error;
    auto layout = Layout::parse(text, error);
    // EXPECT and not ASSERT, which needs a function that returns void. After a bad plan the test
    // goes on with an empty Layout, and the parser's message tells why.
    EXPECT_TRUE(layout) << error;
    return layout.value_or(Layout{});
}

// One map of 24 by 24 tiles, with tiles 0 to 23 each way; the tests below place rivers and people
// by this size.
Facts map(std::vector<Facts::Place> places) {
    return {.mapId = 1, .url = "1", .cols = 24, .rows = 24, .places = std::move(places)};
}

}  // namespace

TEST(Layout, PlacesAreTilesOrStepsAlongTheStreets) {
    const Layout layout =
        plan("# a comment\norigin 10,10\nput lion,lantern:2 sw  3,4  0:2 # here\nrow wall se 6  0,0 12,0\n");
    // The lion, the lantern and three pieces of wall: 12 tiles at step 6 make two parts with three
    // ends, the last at 12.5.
    ASSERT_EQ(layout.things.size(), 5u);
    EXPECT_EQ(layout.things[0].model, "lion");
    EXPECT_FLOAT_EQ(layout.things[0].at.x, 3.5f);
    EXPECT_EQ(layout.things[1].variant, 2);
    // The origin 10,10 is itself the middle of a tile, 10.5, and two steps along the second
    // direction move x and z by 2 * 0.7071 each.
    EXPECT_NEAR(layout.things[1].at.x, 10.5f - 1.4142f, 0.001f);
    EXPECT_NEAR(layout.things[1].at.z, 10.5f + 1.4142f, 0.001f);
    EXPECT_FLOAT_EQ(layout.things[4].at.x, 12.5f);
}

TEST(Layout, NamesTheLineThatIsBent) {
    // Each line breaks in its own way: an unknown floor, turn or ink, no place at all, an outline
    // of two corners, a sign of one byte. Where a number is left out, the reader takes the 1 of
    // 1,1 for it and then fails on the rest, as in band earth 1,1 2,2.
    for (const std::string bent :
         {"band lawn 3 1,1 2,2", "band earth 1,1 2,2", "put lion north 1,1", "put lion s", "square earth 2 2",
          "land earth 1,1 2,2", "window 3 1,1", "seal A 5a2a22 9 1,1", "seal 武 5a2a22 1,1",
          "seal 武:wine 5a2a22 9 1,1", "dais jade 9 9 1,1", "fill x tree 1,1", "lion 1,1"}) {
        std::string error;
        EXPECT_FALSE(Layout::parse("origin 1,1\n" + bent, error)) << bent;
        // The origin in front makes the bent line the second, so the count of lines is tested as
        // well.
        EXPECT_EQ(error, "line 2: " + bent);
    }
}

TEST(Layout, ASealKeepsItsSignColourAndInk) {
    const Layout layout = plan("seal 武 5a2a22 9 4,4\nseal 炎:lava:6 5a2a22 9 4,4\n");
    ASSERT_EQ(layout.areas.size(), 2u);
    EXPECT_EQ(layout.areas[0].ink, Ink::Gilt);
    EXPECT_EQ(layout.areas[1].ink, Ink::Lava);
    // The wear 6 is stored as 0.6, and the length 9 as a half of 4.5.
    EXPECT_FLOAT_EQ(layout.areas[1].wear, 0.6f);
    EXPECT_EQ(layout.areas[0].sign, U'武');
    EXPECT_EQ(layout.areas[0].bed, 0x5a2a22u);
    EXPECT_FLOAT_EQ(layout.areas[0].half.x, 4.5f);
}

TEST(Ground, StepsAreSeenBeforeADaisAndNotBehindIt) {
    // The same dais with no steps serves as the measure, so a difference in brightness can come
    // from the steps alone.
    const Layout low = plan("dais marble 0 6 6 20,20\n"), high = plan("dais marble 2 6 6 20,20\n");
    const Ground flat(low), raised(high);
    const Ground::Part a(flat, 10, 10, 30, 30), b(raised, 10, 10, 30, 30);
    const auto differs = [&](float x, float z) {
        return std::abs(brightness(a.at(x, z).colour) - brightness(b.at(x, z).colour)) > 0.01f;
    };
    // The square is turned by 45 degrees, so its corners lie 3 * 1.414 = 4.24 from the middle at
    // 20.5. The lower one is at z 24.74 and the upper one at 16.26, and both probes lie just
    // outside them.
    EXPECT_TRUE(differs(20.5f, 25)) << "below its lower corner";
    EXPECT_FALSE(differs(20.5f, 15.5f)) << "behind its upper one";
    EXPECT_FALSE(differs(20.5f, 20.5f)) << "its top";
    EXPECT_FALSE(b.isBuiltFree(20.5f, 25)) << "nothing is scattered on the steps";
}

TEST(Snow, LiesOnTopOnly) {
    Thing box, ball;  // boards and round things are wound differently
    box.mesh.box({-1, 1, -1}, {1, 2, 1}, plain({}));
    ball.mesh.ball({0, 1.5f, 0}, {1, 0.5f, 1}, plain({}));
    for (const Thing& bare : {box, ball}) {
        const size_t before = bare.mesh.triangles.size();
        const Thing white = snowedIn(bare);
        EXPECT_GT(white.mesh.triangles.size(), before + 50);
        // Looks only at triangles after the bare ones, so snowedIn must keep the old triangles
        // first and append the snow. The height 1.5 is the middle of both shapes, hence no snow
        // may hang on a lower half.
        for (size_t i = before; i < white.mesh.triangles.size(); ++i)
            for (const auto& corner : white.mesh.triangles[i].corners) EXPECT_GT(corner.at.y, 1.5f);
    }
}

TEST(Moulded, IsClosedAndLooksOutward) {
    const Vec middle{0.1f, 0.9f, 0};
    // The function is the distance to a ball of radius 0.8, negative inside. The box leaves 0.3
    // free on every side of it, so the surface is not cut open at the border.
    const Mesh ball =
        moulded({-1, -0.2f, -1.1f}, {1.2f, 2, 1.1f}, 0.2f, [&](Vec p) { return (p - middle).length() - 0.8f; }, {});
    std::map<std::tuple<float, float, float, float, float, float>, int> sides;
    for (const auto& triangle : ball.triangles)
        for (int i = 0; i < 3; ++i) {
            const Mesh::Corner &a = triangle.corners[i], &b = triangle.corners[(i + 1) % 3];
            EXPECT_NEAR((a.at - middle).length(), 0.8f, 0.03f);
            EXPECT_GT(a.normal.dot((a.at - middle).unit()), 0.99f);
            // Two neighbours run along their common side in opposite directions. Ordering its ends
            // gives both the same key; the floats are compared exactly, so neighbours must agree
            // on a corner to the last bit.
            const bool isTurned = std::tie(a.at.x, a.at.y, a.at.z) > std::tie(b.at.x, b.at.y, b.at.z);
            const Vec from = isTurned ? b.at : a.at, to = isTurned ? a.at : b.at;
            ++sides[{from.x, from.y, from.z, to.x, to.y, to.z}];
        }
    EXPECT_GT(sides.size(), 100u);
    // In a closed surface every side belongs to two triangles: 1 would be a hole, and more than 2
    // a fold or a doubled face.
    for (const auto& [side, triangles] : sides) EXPECT_EQ(triangles, 2);
}

TEST(Land, TellsWhichPlacesCannotBeReached) {
    const Facts facts =
        map({{"arrival", 3, 12}, {"in the house", 9, 4}, {"beyond the river", 20, 12}, {"outside", 24, 3}});
    // The canal covers x 12.5 to 16.5 and runs past both edges of the map, so nobody can walk
    // around it. The house stands on the very tile of a place.
    const Layout layout = plan("band canal 4  14,-2 14,26\nput house s 9,4\nput dragon s 1,1\n");
    // The whole list is compared, so the order counts too: models first, then the places as the
    // facts list them.
    EXPECT_EQ(Land({facts}, layout).faults(),
              (std::vector<std::string>{"no model dragon", "in the house at 9,4 is not on walkable ground",
                                        "beyond the river at 20,12 cannot be reached",
                                        "outside at 24,3 lies outside the map"}));
}

TEST(Land, AStreetCrossesWaterWhenItIsLaidOverIt) {
    const Facts facts = map({{"arrival", 3, 12}, {"beyond the river", 20, 12}});
    // The two plans differ only in the order of their bands. What comes later lies on top, so the
    // paving is a bridge in the first and is cut by the canal in the second.
    EXPECT_TRUE(Land({facts}, plan("band canal 4 14,-2 14,26\nband paving 4 0,12 24,12\n")).faults().empty());
    EXPECT_FALSE(Land({facts}, plan("band paving 4 0,12 24,12\nband canal 4 14,-2 14,26\n")).faults().empty());
}

TEST(Land, ScatteredThingsKeepAwayFromPeopleAndStreets) {
    const Facts facts = map({{"arrival", 3, 12}, {"NPC", 12, 8}});
    const Land land({facts}, plan("band paving 3 0,12 24,12\nfill 2 tree,boulder,crag  0,0 24,0 24,24 0,24\n"));
    EXPECT_TRUE(land.faults().empty());
    EXPECT_GT(land.things().size(), 20u);
    for (const auto& thing : land.things()) {
        // The street is 3 wide around z 12.5, which leaves 1.5 on either side; the person stands
        // at 12.5, 8.5, the middle of the tile.
        EXPECT_GT(std::abs(thing.at.z - 12.5f), 1.5f);
        EXPECT_GT((thing.at - Vec{12.5f, 0, 8.5f}).length(), 2);
    }
}

TEST(Land, NoTreeIsScatteredBeforeAMonster) {
    const Facts facts = map({{"arrival", 3, 3}, {"monster", 12, 9, false}});
    const Land land({facts}, plan("fill 2 tree  0,0 24,0 24,24 0,24\n"));
    EXPECT_TRUE(land.faults().empty());
    EXPECT_GT(land.things().size(), 20u);
    for (const auto& thing : land.things())
        EXPECT_FALSE(std::abs(thing.at.x - 12.5f) < 1.5f && thing.at.z > 9.5f && thing.at.z < 15) << thing.at.z;
}

TEST(Site, MapsOnOneLayoutShareTheLandAndKeepTheirTiles) {
    const std::vector<Facts> maps{
        {.mapId = 1, .url = "yard", .cols = 24, .rows = 24, .places = {{"arrival", 3, 12}}},
        {.mapId = 2, .url = "yard-night", .cols = 24, .rows = 24, .places = {{"arrival", 20, 12}}},
        {.mapId = 3, .url = "cave", .cols = 9, .rows = 9, .places = {{"arrival", 3, 3}}}};
    const auto sites = sitesOf(maps);
    ASSERT_EQ(sites.size(), 2u);
    EXPECT_EQ(sites[0].layout, "yard");
    EXPECT_EQ(sites[0].urls(), (std::vector<std::string>{"yard", "yard-night"}));
    EXPECT_EQ(lightOf("yard-night"), "night");
    EXPECT_EQ(lightOf("yard"), "");

    // a ditch without a bridge: each map has its own side
    const Land land(sites[0].maps, plan("band canal 4 12,-2 12,26\nfill 2 boulder 0,0 24,0 24,24 0,24\n"));
    EXPECT_TRUE(land.faults().empty());
    const auto left = land.tilesOf(maps[0]), right = land.tilesOf(maps[1]);
    // Tiles are stored row by row, at z * cols + x. Each map keeps only the side on which its own
    // arrival lies, while the land counts both sides as walkable.
    EXPECT_TRUE(left[12 * 24 + 3] && !left[12 * 24 + 20]);
    EXPECT_TRUE(right[12 * 24 + 20] && !right[12 * 24 + 3]);
    EXPECT_TRUE(land.isWalkable(3, 12) && land.isWalkable(20, 12));
    EXPECT_FALSE(Land({maps[0], maps[2]}, plan("base earth\n")).faults().empty()) << "sizes differ";
}

TEST(Relight, NightKeepsLampsBrightAndFiresWarm) {
    const Light* night = lightNamed("night");
    ASSERT_TRUE(night);
    EXPECT_FALSE(lightNamed("noon"));
    // Relight keeps a reference to the light, so the light must outlive it; those from lightNamed
    // stand in a static table.
    const Relight relight(*night);
    const Rgb wall{0.7f, 0.68f, 0.6f};
    // The first share is sunlit and does not glow. The second glows fully, so thing returns its
    // colour by day untouched by the night.
    const Rgb dark = relight.thing(wall, {200, 0}, {}, 0), lamp = relight.thing(wall, {0, 255}, {}, 0);
    EXPECT_LT(brightness(dark), brightness(wall) * 0.6f);
    EXPECT_GT(dark.b, dark.r);
    EXPECT_NEAR(brightness(lamp), brightness(wall), 0.1f);

    const Flames flames({{{5, 1, 5}, 4, night->flame}}, {0, 0, 600, 400});
    // A tile is 60 pixels across and 30 in depth. The far point lies 5 tiles off with a reach of
    // 4, so at skips the fire and the sum is exactly zero.
    const Rgb near = flames.onGround(5 * 60, 5 * 30), far = flames.onGround(5 * 60, 10 * 30);
    EXPECT_GT(near.r, near.b);
    EXPECT_EQ(far, Rgb{});
    EXPECT_GT(brightness(relight.thing(wall, {200, 0}, near, 0)), brightness(dark) * 1.5f);
}

TEST(Relight, ABrokenSunLeavesCoolShade) {
    const Relight dusk(*lightNamed("dusk"));
    float most = 0, least = 1;
    for (int x = 0; x < 3000; x += 60)
        most = std::max(most, dusk.sunAt(x, 900)), least = std::min(least, dusk.sunAt(x, 900));
    EXPECT_GT(most, 0.9f);
    EXPECT_LT(least, 0.3f) << "within two screens there is both";
    // Each sample gets a clearing around itself. In its middle the shade falls to 0.33 of at most
    // 0.85, about 0.28, so at least 0.72 of the sun is left wherever the clouds are.
    for (int x = 0; x < 3000; x += 60)
        EXPECT_GT(Relight(*lightNamed("dusk"), {{{float(x) / 60, 0, 30}, 12}}).sunAt(x, 900), 0.7f)
            << "a beam keeps it";
    const Rgb wall{0.7f, 0.68f, 0.6f}, lit = dusk.thing(wall, {200, 0}, {}, 0, most),
                                       shade = dusk.thing(wall, {200, 0}, {}, 0, least);
    EXPECT_GT(brightness(lit), brightness(shade));
    // Shade must be cooler and not just darker: red falls off faster than blue once the sun is
    // gone.
    EXPECT_GT(lit.r / lit.b, 1.5f * shade.r / shade.b);
}

TEST(Relight, SnowLeavesStrongColoursFree) {
    const Relight ice(*lightNamed("ice"));
    const auto underSnow = [&](Rgb colour) {  // how much of a colour's strength is left
        for (int x = 0; x < 4000; x += 10) {
            const Rgb seen = ice.ground(colour, {1, 1, 1}, 1, x, 0);
            // Grey ground serves as the probe: where it turns bright there is rime, and the colour
            // is measured at that same place. If none is found, the 0 that is returned makes the
            // check of the red drum fail.
            if (ice.ground({0.4f, 0.4f, 0.4f}, {1, 1, 1}, 1, x, 0).r > 0.53f) return seen.r - seen.b;
        }
        return 0.f;
    };
    // The red has (0.7 - 0.1) / 0.7 = 0.86 of full strength, beyond 0.7, so frosted keeps a tenth
    // of the rime. The earth has 0.32, below 0.45, and takes all of it.
    EXPECT_GT(underSnow({0.7f, 0.12f, 0.1f}), 0.35f);   // a red drum
    EXPECT_LT(underSnow({0.5f, 0.42f, 0.34f}), 0.05f);  // earth
}

TEST(Relight, ManyFiresLeaveStoneItsCarving) {
    const Relight dusk(*lightNamed("dusk"));
    const Rgb fires{3, 1.8f, 0.8f}, bone{0.6f, 0.57f, 0.5f};
    const Rgb thing = dusk.thing(bone, {120, 0}, fires, 0), cleft = dusk.thing(bone * 0.8f, {120, 0}, fires, 0),
              floor = dusk.ground(bone, fires, 1, 0, 0);
    EXPECT_LT(thing.r, 1);
    // The limit is laid on the light and not on the lit colour, so paint of 0.8 stays at 0.8 of
    // its neighbour. Cutting off the results at 1 would make both alike.
    EXPECT_LT(cleft.r, 0.85f * thing.r);
    EXPECT_LT(floor.r, 1);
    // The fires hold only 0.27 as much blue as red; borne draws such strong light toward a pale
    // tone.
    EXPECT_GT(thing.b, 0.45f * thing.r) << "white stays white";
}

TEST(Flames, AreNeverCutByTheFaceTheyBurnOn) {
    for (const int tongues : {1, 3, 5}) {
        const Skin fire = flame({1, 0, 0}, {1, 1, 0}, tongues);
        for (int shape = 0; shape < 200; ++shape) {
            // Each whole number of u begins another shape, and the fraction runs across its face.
            const auto u = float(shape);
            float most = 0, foot = 0, tip = 0;  // the latter: how much of the edge burns
            // A hundred samples of 0.01 each, so foot and tip add up to shares of the edge. The
            // same t serves as height for the sides and as the way across for foot and tip.
            for (float t = 0.005f; t < 1; t += 0.01f) {
                for (const float side : {0.002f, 0.998f})
                    ASSERT_LT(fire.heat(u + side, t), 0.05f) << tongues << " tongues, shape " << shape << " at " << t;
                if (fire.heat(u + t, 0.001f) > 0.05f) foot += 0.01f;
                if (fire.heat(u + t, 0.999f) > 0.05f) tip += 0.01f;
                most = std::max(most, fire.heat(u + 0.5f, t));
            }
            ASSERT_LT(foot, 0.3f);
            ASSERT_LT(tip, 0.05f);
            // Keeps a flame that is dark everywhere from passing the checks of its edges.
            ASSERT_GT(most, 0.5f);
        }
    }
}

TEST(Flames, AWindowLightsOnlyItsPatchOfTheFloor) {
    const Flames flames({{{10, 0, 10}, 5, {1, 1, 1}, {3, 0, 1}}}, {0, 0, 1200, 600});
    // Undoes the turn made in Flames::at, where u becomes -along and v becomes -across.
    const auto at = [&](float along, float across) {  // steps from its middle, as streets run
        return brightness(
            flames.onGround((10 + (along - across) * 0.7071f) * 60, (10 + (along + across) * 0.7071f) * 30));
    };
    // At u = 2.5 of 3 the factor is 0.55 + 0.45 * 2.5 / 3 = 0.925, and at u = -2.5 it is 0.175.
    // Both points are equally far from the rim and the bars.
    EXPECT_GT(at(-2.5f, 0.5f), at(2.5f, 0.5f)) << "brighter near its wall";
    EXPECT_GT(at(2.5f, 0.5f), 0);
    // The half sizes are 3 and 1, so each point lies 0.1 outside, where the light must be exactly
    // zero.
    for (const auto& [along, across] : {std::pair{3.1f, 0.f}, {0.f, 1.1f}, {0.f, -1.1f}})
        EXPECT_EQ(at(along, across), 0);
}

/// Whoever stands behind a house is above the foot line of every strip that he touches; whoever stands before it,
/// below.
TEST(Piece, FootLinesSortPeopleAroundALongHouse) {
    // The turns are eighths, as in the plan: front on, and slanted to either side.
    for (const int turn : {0, 1, 7}) {
        const Facts facts = map({{"arrival", 1, 22}});
        const Land land({facts}, plan(std::string("put palace ") +
                                      (turn == 0   ? "s"
                                       : turn == 1 ? "se"
                                                   : "sw") +
                                      " 12,12\n"));
        ASSERT_EQ(land.kinds().size(), 1u);
        const auto& kind = land.kinds()[0];
        Sprite sprite;
        sprite.x = int(kind.low.x * 60);
        sprite.picture = Picture(int((kind.high.x - kind.low.x) * 60), 10);
        const auto pieces = cutUp(kind, sprite);
        EXPECT_LE(pieces.size(), 12u);
        // The pieces must cover the whole width of the sprite, each beginning where the last one
        // ended, or a strip of the house would be missing or drawn twice.
        EXPECT_EQ(pieces.front().left, sprite.x);
        EXPECT_EQ(pieces.back().right, sprite.x + sprite.picture.w);
        for (size_t i = 1; i < pieces.size(); ++i) EXPECT_EQ(pieces[i].left, pieces[i - 1].right);

        const auto isHouse = [&](float x, float z) {
            return std::any_of(kind.model.blocked.begin(), kind.model.blocked.end(),
                               [&](auto& p) { return isWithin(p, x, z); });
        };
        for (float x = kind.low.x; x < kind.high.x; x += 0.25f) {
            // Starts with back behind front, so a column without any house is recognised below and
            // skipped.
            float back = 1e9f, front = -1e9f;  // of the house near this place
            for (float z = kind.low.z - 1; z < kind.high.z + 1; z += 0.05f)
                if (isHouse(x, z)) back = std::min(back, z), front = std::max(front, z);
            if (back > front) continue;
            for (const Piece& piece : pieces) {
                // A person is taken as 20 pixels wide; only the pieces that he touches have to
                // sort him rightly.
                if (x * 60 + 10 < float(piece.left) || x * 60 - 10 > float(piece.right)) continue;
                // He stands half a tile off the wall. For a house from z 2 to 4 in this column,
                // the foot line must lie between 45 and 135 pixels.
                EXPECT_LT((back - 0.5f) * 30, float(piece.foot)) << turn << ' ' << x;
                EXPECT_GT((front + 0.5f) * 30, float(piece.foot)) << turn << ' ' << x;
            }
        }
    }
}
