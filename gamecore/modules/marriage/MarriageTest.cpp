#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"
#include "gameconfig/marriage.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/ui/OfRole.h"
#include "proto/children.h"
#include "proto/friend.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

struct Marriage : testing::Test {
    TestClient client{inGame(level(80))};
    Marriage() {
        GameGlobal().isMerge = true;
        myRole().attr.grade = 9, myRole().attr.gold = 60000;
    }

    void open(const Event<OpenClose>& window) {
        Dispatcher::dispatchEvent(window, kOpen);
        client.frames(30);
    }
    bool reads(const std::string& view, const std::string& words) {
        return client.tree(view).find(words) != std::string::npos;
    }
    static p_proposal from(int64_t id) {
        return {.op = 2, .role_id = id, .role_name = "甲" + std::to_string(id), .text = "嫁给我", .timestamp = 7 + id};
    }
    /// Who is on the screen and asks for his hand.
    std::string asking() {
        client.seconds(2);
        for (int id = 1; id < 9; ++id)
            if (Drive::find("MarriageReceiveProposeView/甲" + std::to_string(id))) return "甲" + std::to_string(id);
        return {};
    }
};

TEST_F(Marriage, WindowsSayHowTheTwoStand) {
    const m_marriage_info_toc single, engaged{.status = 1, .role_name = "乙", .category = 2, .intimacy = 77},
        married{.status = 2, .role_name = "乙", .category = 2, .marriage_stamp = 1772000000},
        parted{.children_list = {{.children_id = 3, .children_name = "丙", .children_sex = 1}}};
    const struct {
        const m_marriage_info_toc& record;
        const char *window, *envoy, *children;
    } kCases[] = {{single, "求 婚", "求 婚", "已婚玩家才可"},
                  {engaged, "取消订婚", "完 婚", "已婚玩家才可"},
                  {married, "离 婚", "离 婚", "生 育"},
                  {single, "暂无", "求 婚", "已婚玩家才可"},
                  {parted, "求 婚", "求 婚", "丙"}};
    open(OPEN_CLOSE_MARRIAGE_VIEW);
    open(OPEN_CLOSE_MARRIAGE_NPC_VIEW);
    for (const auto& c : kCases) {
        client.receive(c.record);
        client.receive(c.record);
        client.frames(5);
        EXPECT_TRUE(reads("MarriageInfoView", c.window)) << c.window;
        EXPECT_TRUE(reads("MarriageNPCView", c.envoy)) << c.envoy;
        EXPECT_TRUE(reads("MarriageChildrenView", c.children)) << c.children;
        EXPECT_FALSE(Drive::find(std::string("MarriageNPCView/") + c.envoy + "[3]"))
            << "a button and its text: once, whatever is told twice";
    }
}

TEST_F(Marriage, FlowersAreGivenAlsoWhileLoveGrowsUnderTheFinger) {
    m_marriage_info_toc record{.status = 1, .role_name = "乙", .category = 2, .intimacy = 99};
    client.receive(record);
    open(OPEN_CLOSE_MARRIAGE_VIEW);
    const Node* flowers = Drive::find("MarriageView/flowers");
    ASSERT_TRUE(flowers);
    const Vec2 at = flowers->toScreen()(flowers->getBox().center());
    Touches::down(0, at);
    ++record.intimacy;
    client.receive(record);
    EXPECT_TRUE(reads("MarriageView", "100"));
    Touches::up(0, at);
    client.frames(30);
    EXPECT_TRUE(Drive::find("MarriageFlowerView"));
}

TEST_F(Marriage, HeIsCalledToTheWeddingOnceAndNotAfterIt) {
    const auto questions = [&] {
        client.seconds(3);
        return std::pair(reads("", "正在请求完婚"), Drive::find("AlertView[2]") != nullptr);
    };
    client.receive(m_marriage_info_toc{.status = MarriageModel::Engaged, .role_name = "乙"});
    client.seconds(5);
    for (int i = 0; i < 3; ++i) client.receive(m_marriage_gather_toc{});
    EXPECT_EQ(questions(), std::pair(true, false));
    client.receive(m_marriage_gather_toc{});
    EXPECT_EQ(questions(), std::pair(true, false)) << "he has not answered yet";
    client.receive(m_marriage_info_toc{.status = MarriageModel::Married, .role_name = "乙"});
    client.receive(m_marriage_gather_toc{});
    EXPECT_EQ(questions(), std::pair(false, false));
}

TEST_F(Marriage, WhoeverAsksWaitsForTheOneBeforeHim) {
    const auto ask = [&](std::vector<p_proposal> who) {
        client.receive(m_marriage_propose_toc{.is_show = true, .info = std::move(who)});
    };
    const auto answer = [&](const char* button) {
        client.tap(std::string("MarriageReceiveProposeView/") + button);
        return client.sent<m_marriage_deal_propose_tos>();
    };
    ask({from(1), from(2)});
    EXPECT_EQ(asking(), "甲1");
    p_proposal again = from(1);
    again.timestamp = 20;
    ask({from(3), again});
    EXPECT_EQ(asking(), "甲1");
    const auto refused = answer("拒绝T_T");
    EXPECT_EQ(std::tuple(refused.op, refused.role_id, refused.timestamp), std::tuple(2, 1, 20)) << "his latest words";
    EXPECT_EQ(asking(), "甲2");
    EXPECT_EQ(answer("接受^o^").op, 1);
    EXPECT_EQ(asking(), "") << "until the server has said yes";
    client.receive(m_marriage_deal_propose_toc{.err_code = 1, .reason = "对方已有伴侣"});
    EXPECT_EQ(asking(), "甲3");
    answer("接受^o^");
    ask({from(4)});
    client.receive(m_marriage_deal_propose_toc{});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("MarriageProposeSuccView"));
    EXPECT_EQ(asking(), "") << "he is taken";

    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW, kClose);
    ask({from(5), from(6)});
    EXPECT_EQ(asking(), "甲5");
    { const RoleEntry another(4711); }
    EXPECT_TRUE(MarriageModel::getInstance().proposals.empty()) << "they mean somebody else";
}

TEST_F(Marriage, NobodyIsAskedInVain) {
    client.receive(m_marriage_info_toc{});
    open(OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW);
    const auto& rules = MarriageModel::rules();
    const auto tries = [&](const char* why) {
        client.tap("MarriageProposeView/低调表白");
        client.frames(2);
        EXPECT_TRUE(reads("", why)) << why;
        client.seconds(3);
    };
    const p_friend fit{
        .roleid = 1, .rolename = "甲1", .type = 1, .is_online = true, .grade = rules.level, .is_single = true};
    p_friend young = fit, away = fit, taken = fit;
    young.roleid = 2, --young.grade, away.roleid = 3, away.is_online = false, taken.roleid = 4, taken.is_single = false;
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {young, away, taken}});
    client.tap("MarriageProposeView/friend");
    client.frames(2);
    EXPECT_TRUE(reads("", "暂时没有达到条件的好友"));
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {young, fit, away, taken}});
    tries("请先选择好友");
    client.tap("MarriageProposeView/friend");
    client.frames(5);
    client.tap("DropDownMenu/甲1");
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {fit}});
    EXPECT_TRUE(Drive::find("MarriageProposeView/甲1")) << "his name stays when news come";

    EXPECT_TRUE(reads("MarriageProposeView", "11/33"));
    client.type("MarriageProposeView/vow", "　 ");
    myRole().attr.gold = rules.lower_pay - 1;
    tries("你的求婚不是真心的");
    std::string vow;
    for (int i = 0; i < 40; ++i) vow += "爱";
    client.type("MarriageProposeView/vow", vow);
    EXPECT_TRUE(reads("MarriageProposeView", "0/33"));
    tries("亲，你的元宝不足");
    myRole().attr.gold = rules.lower_pay;
    client.tap("MarriageProposeView/低调表白");
    client.frames(30);
    client.tap("AlertView/确 定");
    const auto request = client.sent<m_marriage_propose_tos>();
    EXPECT_EQ(std::tuple(request.op, request.role_id, request.text.size()), std::tuple(1, 1, size_t(33 * 3)));
    client.frames(30);
    EXPECT_FALSE(Drive::find("MarriageProposeView"));
}

TEST_F(Marriage, NobodyPaysTwiceForOneProposalOnASlowLine) {
    myRole().attr.gold = 1'000'000;
    const auto proposes = [&] {
        open(OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW);
        client.receive(m_friend_list_toc{
            .succ = true,
            .friend_list = {
                {.roleid = 1, .rolename = "甲1", .type = 1, .is_online = true, .grade = 20, .is_single = true}}});
        client.tap("MarriageProposeView/friend");
        client.frames(5);
        client.tap("DropDownMenu/甲1");
        client.tap("MarriageProposeView/低调表白");
        client.frames(30);
        client.tap("AlertView/确 定");
        client.frames(30);
        return client.allSent<m_marriage_propose_tos>().size();
    };
    EXPECT_EQ(proposes(), 1u);
    client.receive(m_marriage_propose_toc{.is_show = true});  // somebody else's
    EXPECT_EQ(proposes(), 0u);
    client.receive(m_marriage_propose_toc{.err_code = 1, .reason = "对方不在线"});
    EXPECT_EQ(proposes(), 1u);
}

TEST_F(Marriage, LoveDecidesAboutChildrenAndTheChosenOneStaysChosen) {
    const auto tell = [&](int children, int64_t love) {
        m_marriage_info_toc record{.status = 2, .role_name = "乙", .category = 2, .intimacy = love};
        for (int i = children; i > 0; --i)
            record.children_list.push_back(
                {.children_id = i, .children_name = "丙" + std::to_string(i), .children_sex = i});
        client.receive(record);
        client.frames(30);
    };
    const auto bears = [&](const char* answer) {
        client.tap("MarriageChildrenView/bear");
        client.frames(2);
        const bool isSaid = reads("", answer);
        client.seconds(3);
        return isSaid;
    };
    open(OPEN_CLOSE_MARRIAGE_VIEW);
    tell(0, 5199);
    EXPECT_TRUE(reads("MarriageView", "5199/5200"));
    EXPECT_TRUE(bears("爱意值不足"));
    client.tap("MarriageChildrenView/raise");
    client.frames(2);
    EXPECT_TRUE(reads("", "请先生育子女"));
    tell(0, 5200);
    EXPECT_FALSE(bears("爱意值不足"));
    EXPECT_TRUE(Drive::find("ChildrenBornView")) << "as much as is needed is enough";
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_BORN_VIEW, kClose);
    tell(2, 999999);
    EXPECT_TRUE(reads("MarriageView", "999999/131400")) << "that of the last child";
    EXPECT_TRUE(bears("您已拥有了二胎"));

    auto* list = Drive::find("MarriageChildrenView/list");
    ASSERT_TRUE(list);
    client.tap("MarriageChildrenView/list/child2");
    client.frames(5);
    EXPECT_TRUE(Drive::find("MarriageChildrenView/丙2"));
    tell(2, 999999);
    EXPECT_TRUE(Drive::find("MarriageChildrenView/丙2"));
    client.tap("MarriageChildrenView/battle");
    EXPECT_EQ(client.sent<m_children_battle_tos>().children_id, 2);
}

}  // namespace
