#include "engine/drive/Drive.h"
#include "gameconfig/errorCode.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/systemGlobal/RoleFeedback.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/role.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

struct System : testing::Test {
    TestClient client{inGame(level(80))};
    /// What stands on the notices since the last question, the newest last.
    std::string noticed(const m_common_error_toc& m) {
        client.seconds(5);
        client.receive(m);
        std::string texts;
        for (int look = 0; look < 2; ++look) {  // over a window one follows the other
            for (auto& node : LayerManager().alertLayer->getChildren()) {
                if (node->getName() != "notice") continue;
                const std::string text = "[" + node->getChildren()[0]->getText() + "]";
                if (texts.find(text) == texts.npos) texts += text;
            }
            client.seconds(1);
        }
        return texts;
    }
};

TEST_F(System, ErrorsOfTheServerInThePlayersWords) {
    const auto& item = gameconfig::itemVO.rows()[0];
    const std::string code8(gameconfig::errorCode[8]->codeReason);
    const struct {
        m_common_error_toc message;
        std::string noticed;
    } cases[] = {{{8, "", {std::to_string(item.typeid_)}}, "[" + std::string(item.name) + "不足]"},
                 {{8}, "[" + code8 + "]"},
                 {{27, "", {"50", "unused"}}, "[人物等级未到达50级]"},
                 {{27, "", {"|x|"}}, "[人物等级未到达|x|级]"},
                 {{27, "", {"<font size='90'>50</font>"}}, "[人物等级未到达<font size='90'>50</font>级]"},
                 {{0}, "[OK]"},
                 {{4, "没有钱"}, "[没有钱]"},
                 {{4}, "[元宝不足]"},
                 {{99999999}, "[未知错误码：99999999]"},
                 {{99999999, "甲"}, "[甲][未知错误码：99999999]"}};
    std::string opened;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_RECHARGE_VIEW,
                                 [&](const OpenClose& how) { opened += 'r' + std::to_string(how.index); });
    for (const auto& c : cases) EXPECT_EQ(noticed(c.message), c.noticed);
    EXPECT_EQ(opened, "r1") << "the server's own text opens nothing";

    DataGlobal().change_map_callback = [] {};
    client.receive(m_common_error_toc{1105, "不能传送"});
    EXPECT_FALSE(DataGlobal().change_map_callback);
}

TEST_F(System, NewsEndsNobodysWaitForAnAnswer) {
    const unsigned asked = Awaited::ask();
    client.receive(m_common_error_toc{.error_str = "爱意值增加10"});
    EXPECT_TRUE(Awaited::isOpen(asked));
    client.receive(m_common_error_toc{.error_code = 6});
    EXPECT_FALSE(Awaited::isOpen(asked));
}

TEST_F(System, WhoWaitsToKnowWhetherServersMergedIsTold) {
    std::string told;
    Dispatcher::addEventListener(EventType::GET_SYSTEM_INFOR,
                                 [&] { told += GameGlobal().isMerge.value_or(false) ? "merged " : "alone "; });
    for (const bool merged : {false, true}) client.receive(m_system_info_toc{.is_merge = merged});
    EXPECT_EQ(told, "alone merged ");
}

TEST_F(System, CountersGoThroughEveryPlace) {
    using Values = std::vector<int64_t>;
    EXPECT_EQ(RoleFeedback::countUp(1), Values{1});
    EXPECT_EQ(RoleFeedback::countUp(50), (Values{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 20, 30, 40, 50}));
    EXPECT_EQ(RoleFeedback::countUp(305), (Values{1, 2, 3, 4, 5, 15, 25, 35, 45, 55, 65, 75, 85, 95, 105, 205, 305}));
    EXPECT_EQ(RoleFeedback::countUp(1000).back(), 1000);
    EXPECT_EQ(RoleFeedback::countUp(INT64_MAX).back(), INT64_MAX);
    EXPECT_EQ(RoleFeedback::countUp(INT64_MIN), Values{0});
}

TEST_F(System, GainsAndLossesFloatAboveEachOther) {
    const auto numbers = [] {
        std::vector<std::pair<std::string, float>> all;
        for (auto& node : LayerManager().alertLayer->getChildren())
            if (node->getName() == "floatingNumber")
                all.emplace_back(node->getChildren().back()->getText(), node->getPosition().y);
        return all;
    };
    const auto change = [&](int code, int64_t value) { client.receive(m_role2_attr_change_toc{1, {{code, value}}}); };
    change(8, 100), change(8, 40), change(8, 40);
    const auto shown = numbers();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0].first, "100");
    EXPECT_EQ(shown[1].first, "60");
    EXPECT_GT(shown[1].second, shown[0].second);
    client.seconds(2);
    change(5, 7);
    ASSERT_EQ(numbers().size(), 1u);
    EXPECT_EQ(numbers()[0].second, shown[0].second);
}

TEST_F(System, WhatIsToldOverAWindowHidesNoWordOfIt) {
    ASSERT_TRUE(ViewRegistry::show("RoleStrongerUpgradeView"));
    client.seconds(3);  // what opening it told has gone
    const Node* window = Drive::find("RoleStrongerUpgradeView");
    ASSERT_TRUE(window);
    std::vector<Rect> words;
    const std::function<void(const Node&)> read = [&](const Node& node) {
        if (node.isShown() && !node.getText().empty()) words.push_back(node.toScreen().box(node.getBox()));
        for (auto& child : node.getChildren()) read(*child);
    };
    read(*window);
    ASSERT_GT(words.size(), 4u);
    p_role_fight fight = myRole().fight;
    fight.combat_power += 20, fight.crit += 5, fight.max_hp += 300, fight.defence += 7;
    client.receive(m_role2_fight_reload_toc{fight, true});
    client.receive(m_role2_attr_change_toc{myRole().base.role_id, {{8, 100}, {5, 7}, {50, 30}}});
    std::set<std::string> seen, numbers;
    for (int i = 0; i < 50; ++i) {
        client.seconds(0.1);
        for (auto& node : LayerManager().alertLayer->getChildren()) {
            if (node->getOpacity() < 100) continue;
            seen.insert(node->getName());
            if (node->getName() == "floatingNumber") numbers.insert(node->getChildren().back()->getText());
            for (auto& part : node->getChildren()) {
                const Rect box = part->toScreen().box(part->getBox());
                for (const Rect& word : words)
                    EXPECT_FALSE(box.intersects(word)) << node->getName() << " on " << word.y;
            }
        }
    }
    for (const char* name : {"attributes", "strength", "floatingNumber"}) EXPECT_TRUE(seen.contains(name)) << name;
    EXPECT_EQ(numbers.size(), 3u) << "each of them was read";
}

TEST_F(System, OfManyChangesOfStrengthTheLastIsCounted) {
    p_role_fight fight = myRole().fight;
    const auto become = [&](int power, bool shown) {
        fight.combat_power = power;
        fight.crit += 5;
        client.receive(m_role2_fight_reload_toc{fight, shown});
    };
    become(150, true), become(130, true);
    client.seconds(1.2);
    EXPECT_NE(client.tree("PowerPanel").find("\"20\""), std::string::npos) << client.tree("PowerPanel");
    client.seconds(2);
    EXPECT_EQ(client.tree("PowerPanel"), "");
    become(500, false);
    client.seconds(1);
    EXPECT_EQ(client.tree("PowerPanel"), "");
    EXPECT_EQ(client.tree("attributes"), "");

    Node* talk = LayerManager().topLayer->addChild(make<TalkLayer>(10000203, "…"));
    become(520, true), become(500, false);
    talk->removeSelf();
    client.seconds(1.2);
    EXPECT_NE(client.tree("PowerPanel").find("\"20\""), std::string::npos) << "what was to be seen waits for its turn";
}

}  // namespace
