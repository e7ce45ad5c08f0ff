#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shenqi/ShenQiModel.h"
#include "gamecore/modules/shenqi/ShenQiReinforceView.h"
#include "proto/thor.h"
#include "tests/harness/TestClient.h"

namespace {

struct Hammer : testing::Test {
    TestClient client{inGame(level(90))};
    Hammer() { myRole().attr.grade = 4, GameGlobal().isMerge = true; }
    static ShenQiModel& model() { return ShenQiModel::getInstance(); }
    static void putIron(int64_t id, int count) {
        BagModel::getInstance().addGoods(
            {.id = id, .typeid_ = ShenQiModel::kIron, .num = count, .bagid = 1, .position = int(id)}, {.quiet = true});
    }
    bool reads(const char* text) { return client.tree().find(text) != std::string::npos; }
};

TEST_F(Hammer, ShowsTheStageThatComesNext) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEM_VIEW, kOpen);
    const struct {
        int level;
        const char* next;
        bool isTough;
    } cases[] = {{0, "1阶", false}, {14, "15阶", false}, {15, "16阶", true}, {20, "已满阶", true}};
    for (const auto& c : cases) {
        client.receive(m_thor_upgrade_info_toc{.level = c.level});
        client.frames();
        EXPECT_TRUE(reads(c.next)) << c.level;
        EXPECT_EQ(reads("韧性："), c.isTough) << c.level;
    }
    client.allSent<m_thor_upgrade_up_tos>();
    client.tap("ShenQiView/forge");
    EXPECT_TRUE(client.allSent<m_thor_upgrade_up_tos>().empty()) << "nothing comes after the top";
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST_F(Hammer, AllIronCountsAndOneTapPaysOneTry) {
    putIron(1, 6);
    EXPECT_FALSE(model().getNotice());
    putIron(2, 4);
    EXPECT_TRUE(model().getNotice());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEM_VIEW, kOpen);
    client.frames();
    for (int i = 0; i < 2; ++i) client.tap("ShenQiView/forge");
    const auto asked = client.allSent<m_thor_upgrade_up_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].op_type, 1);
    client.receive(m_thor_upgrade_up_toc{.err_code = 6, .level = 7});
    EXPECT_EQ(model().level, 0) << "refused";
    client.receive(m_thor_upgrade_up_toc{.is_upgrade_up_succ = true, .level = 1});
    client.seconds(1);
    EXPECT_EQ(model().getNowOpenIndex(), 1);
    EXPECT_TRUE(Drive::find("ShenQiOpenView")) << "its first skill";
}

TEST_F(Hammer, AWeaponIsReinforcedAsFarAsItsOwnLevelAllows) {
    constexpr int kMaterial = 2000055;
    using View = ShenQiReinforceView;
    std::vector<bool> asked;
    View* view =
        PanelManager::push(make<View>(View::Weapon{1, 2}, [&](bool isCertain) { asked.push_back(isCertain); }));
    const auto reinforce = [&] { client.frames(30), client.tap("ShenQiReinforceView/reinforce"); };
    reinforce();
    EXPECT_TRUE(reads("材料不足") && reads("80%") && reads("50元宝100%强化成功"));
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = kMaterial, .num = 999, .bagid = 1, .position = 1},
                                     {.quiet = true});
    reinforce();
    client.tap("ShenQiReinforceView/certain");
    reinforce();
    EXPECT_EQ(asked, (std::vector{false, true}));
    for (const auto& [weapon, why] : {std::pair{View::Weapon{1, 4}, "已达到本级神器最大强化等级"},
                                      {View::Weapon{5, 20}, "已经是本级神器最高强化等级"}}) {
        view->show(weapon);
        client.seconds(2);  // one notice after the other
        reinforce();
        EXPECT_TRUE(reads(why)) << why;
    }
    EXPECT_EQ(asked.size(), 2u);
}

}  // namespace
