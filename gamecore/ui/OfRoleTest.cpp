#include "gamecore/ui/OfRole.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "tests/harness/TestClient.h"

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

}  // namespace
