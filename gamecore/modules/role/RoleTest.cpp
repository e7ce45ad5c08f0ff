#include <gtest/gtest.h>

#include "gameconfig/levelVO.h"
#include "gamecore/common/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TestStage.h"
#include "proto/role.h"

namespace {

class Role : public Stage {
protected:
    Role() {
        Modules::init("role");
        myRole().base.role_id = 5;
        for (const auto& event : {EventType::ROLE_MP_HP_CHANGED, EventType::ROLE_SUB_HP_CHANGED,
                                  EventType::ROLE_GOLD_CHANGED, EventType::ROLE_SOUL_CHANGED})
            Dispatcher::addEventListener(event, [this, name = event.name](const RoleChange& c) {
                heard += std::string(name) + " " + std::string(c.fieldName) + " " + std::to_string(c.oldValue) + ">" +
                         std::to_string(c.newValue) + "\n";
            });
        Dispatcher::addEventListener(EventType::ROLE_EXP_CHANGED, [this](const ExpChange& c) {
            heard += "exp " + std::to_string(c.changeExpValue) + " levels " + std::to_string(c.lvGap) + "\n";
        });
        Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange& c) {
            heard += "level " + std::to_string(c.oldValue) + ">" + std::to_string(c.newValue) + "\n";
        });
    }
    std::string change(std::vector<p_attr_change> changes, int64_t role = 5) {
        heard.clear();
        TestServer::tell(m_role2_attr_change_toc{.roleid = role, .changes = std::move(changes)});
        return heard;
    }
    TestServer server;
    std::string heard;
};

TEST_F(Role, EveryCodeFindsItsField) {
    const auto record = [] {
        const RoleModel& r = myRole();
        return encodeBody(p_role_details{.base = r.base, .attr = r.attr, .fight = r.fight, .pos = r.pos, .ext = r.ext});
    };
    std::string written;
    for (int code = 1; code <= 80; ++code) {
        const std::string before = record();
        change({{code, 1000 + code, {{.buff_id = 1}}}});
        if (record() != before) written += std::to_string(code) + " ";
    }
    EXPECT_EQ(written,
              "1 2 5 6 7 8 9 11 12 13 14 15 16 17 18 19 20 22 37 39 43 44 45 46 47 48 49 50 51 52 53 54 55 56 57 58 59 "
              "60 61 63 64 65 66 67 68 69 73 ");
    EXPECT_EQ(PlayerFacts::getInstance().gold, 1008);
}

TEST_F(Role, TellsWhatChanged) {
    myRole().attr.gold = 10;
    myRole().fight.hp = 50;
    EXPECT_EQ(change({{8, 30}, {8, 25}}), "ROLE_GOLD_CHANGED gold 10>30\nROLE_GOLD_CHANGED gold 30>25\n");
    EXPECT_EQ(change({{8, 25}}), "") << "nothing new";
    EXPECT_EQ(change({{999, 1}, {73, 40}, {1, 60}}), "ROLE_SUB_HP_CHANGED hp 50>40\nROLE_MP_HP_CHANGED hp 40>60\n")
        << "an unknown code stops nothing";
    EXPECT_EQ(change({{8, 1}}, 77), "") << "somebody else's";
    EXPECT_EQ(myRole().attr.gold, 25);
}

TEST_F(Role, LevelsComeAndGo) {
    const auto levelUp = [&](m_role2_levelup_toc m) {
        heard.clear();
        TestServer::tell(m);
        return heard;
    };
    const int64_t lost = gameconfig::levelVO[3]->exp + gameconfig::levelVO[4]->exp;
    myRole().attr.level = 3;
    EXPECT_EQ(levelUp({.level = 3, .exp = 40}), "exp 40 levels 0\n");
    EXPECT_EQ(levelUp({.level = 5, .exp = 10, .total_add_exp = 900}), "exp 900 levels 2\nlevel 3>5\n");
    EXPECT_EQ(levelUp({.level = 3, .exp = 10}), "exp -" + std::to_string(lost) + " levels -2\nlevel 5>3\n");
    EXPECT_EQ(levelUp({.level = 3, .exp = 10}), "");
}

}  // namespace
