#include <gtest/gtest.h>

#include "gamecore/common/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TestStage.h"
#include "gameconfig/levelVO.h"
#include "proto/role.h"

namespace {

class Role : public Stage {
protected:
    Role() {
        Modules::init("role");
        myRole().base.role_id = 5;
        for (const auto& event : {EventType::ROLE_MP_HP_CHANGED, EventType::ROLE_SUB_HP_CHANGED, EventType::ROLE_GOLD_CHANGED, EventType::ROLE_SOUL_CHANGED})
            Dispatcher::addEventListener(event, [this, name = event.name](const RoleChange& c) {
                heard += std::string(name) + " " + std::string(c.fieldName) + " " + std::to_string(c.oldValue) + ">" + std::to_string(c.newValue) + "\n";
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

TEST_F(Role, EveryCodeWritesItsField) {
    struct Code {
        int code;
        const char* field;
    };
    int64_t value = 100;
    for (const Code& c : {Code{1, "hp"}, {2, "mp"}, {5, "exp"}, {6, "silver"}, {7, "silver_bind"}, {8, "gold"}, {9, "gold_bind"}, {11, "gongxun"},
                          {12, "family_contribute"}, {13, "family_id"}, {14, "charm"}, {15, "active_points"}, {16, "energy_remain"}, {17, "sum_prestige"},
                          {18, "cur_prestige"}, {20, "jingjie"}, {22, "recruitment_type_id"}, {37, "reincarnation"}, {39, "vip_level"}, {43, "war_soul"},
                          {44, "wild_soul"}, {45, "wing_soul"}, {46, "grade"}, {47, "star"}, {48, "max_hp"}, {49, "pk_points"}, {50, "next_level_cultivation"},
                          {51, "douqi"}, {52, "red_elite"}, {53, "blue_elite"}, {54, "yellow_elite"}, {55, "agate_elite"}, {56, "mystery_elite"},
                          {57, "sun_elite"}, {58, "moon_elite"}, {59, "star_elite"}, {60, "jade_elite"}, {61, "zhuling"}, {63, "category"}, {64, "team_id"},
                          {65, "super_vip_level"}, {67, "ling_soul"}, {68, "xing_soul"}, {69, "blood_soul"}, {73, "hp"}}) {
        change({{c.code, ++value}});
        EXPECT_EQ(myRole().getValueByFieldName(c.field), value) << c.code;
    }
    EXPECT_EQ(PlayerFacts::getInstance().gold, myRole().attr.gold);
}

TEST_F(Role, TellsWhatChanged) {
    myRole().attr.gold = 10;
    myRole().fight.hp = 50;
    EXPECT_EQ(change({{8, 30}, {8, 25}}), "ROLE_GOLD_CHANGED gold 10>30\nROLE_GOLD_CHANGED gold 30>25\n");
    EXPECT_EQ(change({{8, 25}}), "") << "nothing new";
    EXPECT_EQ(change({{999, 1}, {73, 40}, {1, 60}}), "ROLE_SUB_HP_CHANGED hp 50>40\nROLE_MP_HP_CHANGED hp 40>60\n") << "an unknown code stops nothing";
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
