#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/npcActivity/ActivityTip.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/npcActivity/NpcActivityView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kStable = 630003, kScroll = 20000702;

TEST(NpcActivity, DungeonsAreEnteredAndSweptAsTheirScrollsAllow) {
    TestClient client{inGame(level(60))};
    DungeonModel::getInstance().saveCopyProgress({kStable, 0, 0});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, OpenClose{.index = NpcActivityView::RCFB});
    client.seconds(0.5);
    ASSERT_NE(client.tree("NpcActivityView").find("光明宫"), std::string::npos);
    client.tap("NpcActivityView/enterBtn");
    client.seconds(0.2);
    EXPECT_TRUE(client.allSent<m_copy_enter_tos>().empty()) << "no scroll";
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 9, .bagid = 1, .position = 1}}});
    client.seconds(0.2);
    EXPECT_EQ(client.tree("NpcActivityView").find("购买卷轴"), std::string::npos);
    client.tap("NpcActivityView/enterBtn");
    client.seconds(0.5);
    client.tap("AlertView/进入副本");
    client.seconds(0.5);
    EXPECT_EQ(client.sent<m_copy_enter_tos>().map_id, kStable);

    client.receive(m_copy_sweep_toc{.action_type = 2, .map_id = kStable, .exp = 5, .items = {kScroll, 1, 3, 7}});
    EXPECT_NE(client.tree("NpcActivityView").find("ActivityTip"), std::string::npos);
    client.tap("NpcActivityView/ActivityTip/closeBtn");
    client.frames(2);
    EXPECT_EQ(client.tree("NpcActivityView").find("ActivityTip"), std::string::npos);
}

TEST(NpcActivity, WhoeverIsTooYoungStaysWithTheBossThatHeSees) {
    TestClient client{inGame(level(20))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, OpenClose{.index = NpcActivityView::GUIDEBOSS});
    client.seconds(0.5);
    const auto shown = [&](const char* name) {
        return client.tree("NpcActivityView/detail").find(name) != std::string::npos;
    };
    EXPECT_TRUE(shown("山寨头领"));
    client.tap("NpcActivityView/list/狂牛妖王");
    client.seconds(0.2);
    EXPECT_TRUE(shown("山寨头领"));
    myRole().attr.level = 22;
    client.tap("NpcActivityView/list/狂牛妖王");
    client.seconds(0.2);
    EXPECT_TRUE(shown("狂牛妖王"));
}

TEST(NpcActivity, ASweepTellsWholeDropsOnly) {
    TestClient client{inGame()};
    const std::string text = ActivityTip::textOf({.map_id = kStable, .items = {kScroll, 1, 3, kScroll, 1, 2, 9}});
    size_t drops = 0;
    for (size_t at = 0; (at = text.find("掉落", at)) != text.npos; ++at) ++drops;
    EXPECT_EQ(drops, 2u);
}

}  // namespace
