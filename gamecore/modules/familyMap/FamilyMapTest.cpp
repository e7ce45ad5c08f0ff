/*
 * Checks the supply cart from the hero's side: the button that calls him back, the walk beside the
 * cart and the row in the tracker. Two tests send the server's message through a TestClient, so
 * cartTold() does its work; the one on the map writes the model itself and puts up the panel by
 * hand.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/familyMap/FamilyMapModel.h"
#include "gamecore/modules/familyMap/FamilyYunSongViews.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/TestMap.h"
#include "tests/harness/TestClient.h"

TEST(SupplyCart, WhoWentAheadIsCalledBackUntilItIsThere) {
    TestClient client{inGame(level(80))};
    FamilyMapModel& model = FamilyMapModel::getInstance();
    // The last case goes back from arrived to under way, so the reward button has to give way to
    // the one that is tapped below.
    for (const auto& [follows, hasArrived] : {std::pair{true, false}, {false, false}, {false, true}, {false, false}}) {
        client.receive(m_family_yabiao_info_toc{
            .remain_times = 2, .end_time = GameGlobal().serverTime + 300, .has_arrived = hasArrived, .map_id = 51002});
        // Set after the message, since the first one puts up the panel, which turns follows on.
        model.follows = follows;
        // The button changes in tick(), not with the message, so time has to pass.
        client.seconds(1.5);
        EXPECT_EQ(Drive::find("FamilyMapYunSongTaskInfoView/guideTip") != nullptr, !follows && !hasArrived);
        const std::string told = Drive::find("FamilyMapYunSongTaskInfoView/text")->getText();
        EXPECT_EQ(told.find("您的物资车在") == told.npos, hasArrived) << "nobody seeks what is there: " << told;
    }
    client.tap("点击跟随");
    EXPECT_TRUE(model.follows);
    client.seconds(1.5);
    EXPECT_FALSE(Drive::find("点击跟随"));
}

using BesideTheCart = OpenMap;
TEST_F(BesideTheCart, WhoStrikesARobberFromAfarIsNotLedBackToHisCart) {
    DataGlobal().myCategory = 2;
    FamilyMapModel::getInstance().cart = {
        .end_time = GameGlobal().serverTime + 300, .map_id = GameGlobal().map.mapId, .x = 80, .y = 50};
    put(make<FamilyMapYunSongTaskInfoView>());
    // The panel has turned follows on, yet tick() must not lead him off while he strikes.
    SkillModule::attack(*monster(5, -5, {.typeid_ = 67001902}));
    frames(5);
    EXPECT_TRUE(SkillModule::isStriking());
    ElementsManager::removeMonster(5, false);
    frames(5);
    EXPECT_TRUE(SkillModule::isTravelling()) << "now it goes on";
}

// Grade 1, guild level 3 and one trip left give a row. The next three cases each lower one of
// these; the last has no trip left but an end time ahead, which is enough.
TEST(SupplyCart, HasARowAsLongAsOneIsLeftAndHeMaySendIt) {
    TestClient client{inGame(level(80))};
    myRole().base.family_id = 5;
    const auto isShown = [&](int grade, int guildLevel, int left, int64_t end) {
        myRole().attr.grade = grade;
        FamilyModel::getInstance().family_info.level = guildLevel;
        client.receive(m_family_yabiao_info_toc{.remain_times = left, .end_time = end});
        return std::ranges::any_of(TrackerRows::all(),
                                   [](auto& row) { return row.title.find("行会镖车") != row.title.npos; });
    };
    EXPECT_TRUE(isShown(1, 3, 1, 0));
    EXPECT_FALSE(isShown(0, 3, 1, 0)) << "not reborn";
    EXPECT_FALSE(isShown(1, 2, 1, 0)) << "a young guild";
    EXPECT_FALSE(isShown(1, 3, 0, 0));
    EXPECT_TRUE(isShown(1, 3, 0, GameGlobal().serverTime + 300)) << "the last one is on its way";
}
