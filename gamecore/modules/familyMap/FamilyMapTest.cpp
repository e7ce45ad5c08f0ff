#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/familyMap/FamilyMapModel.h"
#include "tests/harness/TestClient.h"

TEST(SupplyCart, WhoWentAheadIsCalledBackUntilItIsThere) {
    TestClient client{inGame(level(80))};
    FamilyMapModel& model = FamilyMapModel::getInstance();
    for (const auto& [follows, hasArrived] : {std::pair{true, false}, {false, false}, {false, true}, {false, false}}) {
        client.receive(m_family_yabiao_info_toc{
            .remain_times = 2, .end_time = GameGlobal().serverTime + 300, .has_arrived = hasArrived, .map_id = 51002});
        model.follows = follows;
        client.seconds(1.5);
        EXPECT_EQ(Drive::find("FamilyMapYunSongTaskInfoView/guideTip") != nullptr, !follows && !hasArrived);
    }
    client.tap("点击跟随");
    EXPECT_TRUE(model.follows);
    client.seconds(1.5);
    EXPECT_FALSE(Drive::find("点击跟随"));
}
