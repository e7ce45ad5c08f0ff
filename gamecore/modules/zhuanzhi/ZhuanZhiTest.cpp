/*
 * Drives the class change through a TestClient: replies are fed in as if they had come from the
 * server, then the refusal text of the open view and the number of app restarts are read back.
 */
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiView.h"
#include "gamecore/platform/Abilities.h"
#include "proto/career.h"
#include "tests/harness/TestClient.h"

namespace {

TEST(ClassChange, SaysWhyNot) {
    TestClient client{inGame(level(80, 2))};
    client.open("ZhuanZhiView");
    const auto* view = PanelManager::getView<ZhuanZhiView>();
    ASSERT_TRUE(view);
    const auto gem = [](bool set) {
        p_goods sword{.id = 9, .typeid_ = 1012001, .num = 1, .loadposition = 101, .type = 101};
        if (set) sword.baoshi_list = {{.typeid_ = 801034}};
        myRole().loadEquip(sword);
    };
    struct Case {
        int cooldown, grade;
        bool hasGem;
        const char* why;
    };
    // Each row removes the obstacle that the row before it reported, in the order in which
    // whyNot() tests them. The first has all three, yet only the cooldown is told.
    for (const Case& c : {Case{60, 3, true, "转职冷却中，无法进行转职"},
                          {0, 9, true, "角色需要达到10转才可进行转职"},
                          {0, 10, true, "需要卸下装备的宝石才可以转职"},
                          {0, 10, false, ""}}) {
        myRole().attr.grade = c.grade;
        gem(c.hasGem);
        client.receive(m_role2_tranf_career_info_toc{.cool_cd = c.cooldown});
        EXPECT_EQ(view->whyNot(), c.why);
    }
}

TEST(ClassChange, OnlyAGrantedOneBeginsAnew) {
    TestClient client{inGame(level(80))};
    int restarts = 0;
    platformAbilities().rebootApp = [&] { ++restarts; };
    client.receive(m_role2_tranf_career_toc{.reason = "转职之证不足"});
    client.seconds(5);
    EXPECT_EQ(restarts, 0);
    client.receive(m_role2_tranf_career_toc{.succ = true});  // its window is closed
    client.seconds(5);
    EXPECT_EQ(restarts, 1);
    // The hook captures the local counter by reference, so it must not outlive this test.
    platformAbilities().rebootApp = nullptr;
}

}  // namespace
