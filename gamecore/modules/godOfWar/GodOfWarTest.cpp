/*
 * Plays server messages to a client whose player is level 80 and checks what the model keeps, what
 * the window shows and what is sent back. The helper there() replaces the companion record, so a
 * test can start from a known state or jump to another one midway.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

struct Companions : testing::Test {
    TestClient client{inGame(level(80))};
    GodOfWarModel& model = GodOfWarModel::getInstance();
    // Companions 1 and 3 have joined in each record sent here, so 4 can stand for one who has not.
    void there(int id, int state) {
        client.receive(m_zhanshen_info_toc{.list = {1, 3}, .zhanshen_id = id, .state = state, .timesec = -1});
    }
};

// Both records carry the same state and differ in the id, so the state alone must not decide who
// can merge.
TEST_F(Companions, OnlyOneWhoCanMergeOffersIt) {
    there(1, GodOfWarModel::KE_HE_TI);
    EXPECT_FALSE(model.canMerge());
    there(3, GodOfWarModel::KE_HE_TI);
    EXPECT_TRUE(model.canMerge());
    client.receive(m_zhanshen_merge_start_toc{});
    EXPECT_EQ(model.info.state, GodOfWarModel::YI_HE_TI);
}

TEST_F(Companions, WhoDoesNotJoinSaysWhy) {
    constexpr int kTooPoor = 4;
    there(3, GodOfWarModel::KE_ZHAO_HUAN);
    client.receive(m_zhanshen_active_toc{.err_code = kTooPoor, .op_type = 1, .zhanshen_id = 4});
    client.frames();
    EXPECT_FALSE(model.has(4));
    EXPECT_NE(client.tree().find("元宝不足"), std::string::npos);
}

TEST_F(Companions, ADeathNoticeTakesHerUnlessTheyAreOne) {
    // The first pass loses her, the second keeps 3 because they are merged. That leaves a merged
    // pair for the end message below, which must take her away.
    for (const auto& [state, left] : {std::pair{GodOfWarModel::KE_HE_TI, 0}, {GodOfWarModel::YI_HE_TI, 3}}) {
        there(3, state);
        client.receive(m_zhanshen_notice_toc{});
        EXPECT_EQ(model.info.zhanshen_id, left);
    }
    client.receive(m_zhanshen_merge_end_toc{});
    EXPECT_FALSE(model.isCalled());
}

TEST_F(Companions, WhoIsOneWithHimStaysWhileHeLooksAtAnother) {
    there(3, GodOfWarModel::YI_HE_TI);
    client.open("GodOfWarView");
    client.tap("GodOfWarView/cell4");
    client.tap("GodOfWarView/合 体");
    EXPECT_TRUE(client.allSent<m_zhanshen_merge_end_tos>().empty());
    // The merge button has a cooling time of one second, so the next press has to wait it out.
    client.seconds(1);
    client.tap("GodOfWarView/cell3");
    client.tap("GodOfWarView/解除合体");
    client.sent<m_zhanshen_merge_end_tos>();
}

TEST_F(Companions, OneWhomNoTableKnowsIsNotShown) {
    // 99 is the highest id but has no row, so the window must fall back to companion 1, whose
    // skills can then be tapped.
    client.receive(m_zhanshen_info_toc{.list = {1, 99}, .timesec = -1});
    client.open("GodOfWarView");
    client.tap("GodOfWarView/skill1");
    EXPECT_TRUE(Drive::find("GodOfWarSkillTipView"));
}

TEST_F(Companions, EachLooksLikeNobodyElse) {
    std::vector<FigureParts> looks;
    for (const auto& row : gameconfig::zhanshen_shuxing.rows()) {
        const auto look = getHeroLook(gameconfig::monsterVO[row.monsterId]->npcPicId);
        ASSERT_TRUE(look) << row.name;
        const FigureParts parts = getFigureParts(look->sex, look->skin);
        EXPECT_EQ(parts.body, "2" + std::to_string(look->skin.clothes)) << "no stand-in for " << row.name;
        // Counted before her own parts are added, or she would match herself.
        EXPECT_EQ(std::ranges::count(looks, parts), 0) << row.name;
        looks.push_back(parts);
    }
    EXPECT_FALSE(getHeroLook("10005")) << "a beast";
}

TEST_F(Companions, SheFallsWithHim) {
    there(3, GodOfWarModel::KE_HE_TI);
    client.receive(m_role2_dead_toc{});
    EXPECT_TRUE(model.isCalled()) << "nobody killed him";
    client.receive(m_role2_dead_toc{.killer = "赤眼狼王"});
    EXPECT_FALSE(model.isCalled());
}

}  // namespace
