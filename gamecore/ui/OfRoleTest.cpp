#include "gamecore/common/rules/City.h"
#include "gamecore/ui/OfRole.h"

#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/yueka.h"
#include "tests/harness/Arrival.h"

namespace {

TEST(AnotherRole, FindsNothingOfTheFormerOneAndWhoLooksIsTold) {
    TestClient client{inGame(level(80))};
    MissionModel::getInstance().setAutoDoMissionId(10000147);
    SkillModel::getInstance().addCurExp(3, 500);
    SettingModel::getInstance().loadedpackage = {1};
    EscortModel::getInstance().remain = 2;
    TrialModel::getInstance().info.task_id = 7;
    ShopModel::getInstance().vipGifts = {1};
    StallModel::getInstance().m_stall_goods_list.resize(1);
    TreasureHunterModel::getInstance().missionInfo.use_num = 1;
    TreasureFBModel::getInstance().bossInfo.monster_id = 5;
    RankingModel::getInstance().updateRankingRewardList({105});
    const auto kept = [] {
        return std::vector<bool>{MissionModel::getInstance().getAutoDoMissionId() != 0,
                                 !SettingModel::getInstance().loadedpackage.empty(),
                                 EscortModel::getInstance().remain != 0,
                                 TrialModel::getInstance().hasTask(),
                                 !ShopModel::getInstance().vipGifts.empty(),
                                 !StallModel::getInstance().m_stall_goods_list.empty(),
                                 TreasureHunterModel::getInstance().missionInfo.use_num != 0,
                                 TreasureFBModel::getInstance().bossInfo.monster_id != 0,
                                 RankingModel::getInstance().getRankingRewardByKey(105)};
    };
    Scope scope;
    int seen = -1;
    StallModel::getInstance().registerModelChanged(scope, &StallModel::m_stall_goods_list,
                                                   [&](const auto& now) { seen = int(now.size()); });
    const std::vector<bool> all(kept().size(), true), none(all.size(), false);

    RoleEntry(DataGlobal().myId);
    EXPECT_EQ(kept(), all) << "the same one comes back";
    EXPECT_EQ(seen, -1);
    {
        const RoleEntry entry(DataGlobal().myId + 1);
        EXPECT_EQ(kept(), none);
        EXPECT_EQ(seen, -1) << "who he is comes first";
    }
    EXPECT_EQ(seen, 0);
}

// What he was asked, shown and promised, and where he was going.
TEST(AnotherRole, FindsAnEmptyScreen) {
    TestClient client{inGame(level(80))};
    myRole().titleLimit = 3;
    DataGlobal().month_vip = true;
    client.open("BagView");
    ui::createAlertView({.text = "是否接受求婚？"});
    Unasked::personAsks([] { ui::createAlertView({.text = "邀请你加入行会"}); });
    GreatCountDown::show(60);
    client.receive(m_send_npc_info_toc{.countdown = 600});
    client.receive(m_vip_info_toc{.vip_level = 2});
    SkillModule::mapMove(kCity, 40, 104);
    GameUtil::setArrivalAction([] { ADD_FAILURE() << "that was the other one's way"; });
    CoolingManager::startCooling(101, 60'000, 0, true);
    client.seconds(0.5f);
    EXPECT_TRUE(SkillModule::isTravelling());
    const auto seen = [] {
        std::string all;
        for (const char* part : {"BagView", "是否接受求婚？", "邀请你加入行会", "greatCountDown", "autoWayTip",
                                 "NpcEscortPrisonerInfoView"})
            if (Drive::find(part)) all += std::string(part) + " ";
        return all;
    };
    EXPECT_NE(seen(), "");

    p_role_details other = level(80);
    other.base.role_id = 2;
    comeBackAs(client, other);
    client.seconds(0.5f);
    EXPECT_EQ(seen(), "");
    EXPECT_TRUE(Drive::find("MainUIView"));
    EXPECT_FALSE(SkillModule::isTravelling());
    EXPECT_FALSE(CoolingManager::isSkillCooling(101));
    EXPECT_FALSE(DataGlobal().month_vip);
    EXPECT_EQ(myRole().titleLimit, 1);
    client.seconds(8);
    EXPECT_EQ(seen(), "") << "nor does anything come later";
}

}  // namespace
