// Which pieces a grade takes, and where each of them stands on the grades' pages.
#include "gameconfig/equip_wuhun_attr.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wuHun/WuHunModel.h"
#include "gamecore/modules/wuHun/WuHunView.h"
#include "proto/wuhun.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPlain = 1880001, kKings = 1880010;
p_goods piece(int type, int step, int grade) {
    return {.id = 7, .typeid_ = type, .num = 1, .loadposition = 188, .wuhun_level = step, .wuhun_class = grade};
}

TEST(MartialSouls, EachGradeBeginsWhenTheOneBelowIsFull) {
    const struct {
        int type, step, grade, page;
        bool listed, blocked;
        int level, star, next;  // the row of the next step; 0: none
    } cases[] = {{kPlain, 0, 0, 0, true, false, 0, 0, 1},    {kPlain, 10, 0, 0, true, false, 0, 10, 11},
                 {kPlain, 11, 0, 0, true, false, 1, 1, 12},  {kPlain, 60, 0, 0, false, false, 5, 10, 0},
                 {kPlain, 5, 0, 1, false, true, 0, 0, 101},  {kKings, 59, 0, 1, true, true, 0, 0, 101},
                 {kKings, 60, 0, 1, true, false, 0, 0, 101}, {kKings, 60, 0, 2, true, true, 0, 0, 201},
                 {kKings, 3, 1, 0, true, false, 5, 10, 0},   {kKings, 60, 2, 2, true, false, 5, 10, 0}};
    TestClient client{inGame(level(80))};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.type) + " at " + std::to_string(c.grade) + "/" + std::to_string(c.step) +
                     " on page " + std::to_string(c.page));
        GoodsModel goods(piece(c.type, c.step, c.grade));
        EXPECT_EQ(WuHunModel::getCurWuHunEquip(c.page, {&goods}).size(), size_t(c.listed));
        const auto soul = WuHunModel::look(goods, c.page);
        EXPECT_EQ(soul.isBlocked, c.blocked);
        EXPECT_EQ(soul.level, c.level);
        EXPECT_EQ(soul.star, c.star);
        EXPECT_EQ(soul.next ? soul.next->id : 0, c.next);
    }
}

TEST(MartialSouls, OnlyAPieceWhoseGradeHasBegunIsSent) {
    TestClient client{inGame(level(80))};
    myRole().loadEquip(piece(kKings, 59, 0));
    OpenClose sun;
    sun.index = 2;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WUHUN_VIEW, sun);
    client.frames();
    client.tap("WuHunView/强 化");
    EXPECT_TRUE(client.allSent<m_equip_wuhun_up_tos>().empty());
    myRole().loadEquip(piece(kKings, 2, 1));
    client.frames();
    EXPECT_NE(client.tree("WuHunView").find("95.5%"), std::string::npos) << "half a percent counts, too";
    myRole().loadEquip(piece(kKings, 60, 0));
    client.frames();
    client.seconds(1);
    for (int i = 0; i < 2; ++i) client.tap("WuHunView/强 化");
    const auto asked = client.allSent<m_equip_wuhun_up_tos>();
    ASSERT_EQ(asked.size(), 1u) << "two taps pay for one step";
    EXPECT_TRUE(asked[0].is_loaded);
    client.receive(m_equip_wuhun_up_toc{.err_code = 1, .reason = "强化失败"});
    EXPECT_NE(client.tree().find("强化失败"), std::string::npos) << "he reads why nothing changed";
}

}  // namespace
