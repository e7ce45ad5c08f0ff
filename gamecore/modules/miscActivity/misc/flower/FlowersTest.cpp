/*
 * Plays the giving, receiving and falling of flowers from outside: messages and events go in,
 * buttons are tapped by the names of their nodes, and the tests look at what is on the screen and
 * what was sent. The fixture gives each test a player of level 60 with one friend and two bouquets
 * of a single kind. Frames are run after opening and closing, so that panels are in place before
 * the next tap.
 */
#include "engine/drive/Drive.h"
#include "engine/node/EditBox.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/miscActivity/misc/flower/FallingFlowers.h"
#include "gamecore/modules/miscActivity/misc/flower/FlowerEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/chat.h"
#include "proto/fair.h"
#include "proto/friend.h"
#include "proto/goods.h"
#include "tests/harness/TestClient.h"

namespace {

// Only kMany is in the bag; kNine is the kind that he lacks.
constexpr int kNine = 20503001, kMany = 20503002;

struct Flowers : testing::Test {
    Flowers() {
        client.receive(
            m_goods_update_toc{.goods = {{.id = 71, .typeid_ = kMany, .num = 2, .bagid = 1, .position = 1}}});
        client.receive(m_friend_list_toc{
            .succ = true,
            .friend_list = {{.roleid = 9, .rolename = "楚长歌", .type = 1, .is_online = true, .level = 50}}});
    }
    // Takes a node's name as well as a text shown on the screen, such as a refusal.
    static bool sees(std::string_view what) { return Drive::find(what) != nullptr; }
    TestClient client{inGame(level(60))};
};

TEST_F(Flowers, GoToWhoeverStandsInTheField) {
    struct Case {
        const char* typed;
        bool picksFriend;
        const char* refusal;  // none: the flowers go to …
        int64_t id;
        const char* name;
    };
    // Spaces around a name are dropped, but one inside is refused. A name typed after picking a
    // friend wins over him, so his id 9 gives way to 0 and only the name is sent.
    for (const Case& c :
         {Case{"", false, "名字不能为空", 0, ""}, Case{"  听雨 ", false, nullptr, 0, "听雨"},
          Case{"", true, nullptr, 9, "楚长歌"}, Case{"听雨", true, nullptr, 0, "听雨"},
          Case{"听 雨", false, "角色名字包含敏感字符", 0, ""}, Case{"a<b", false, "角色名字包含特殊字符", 0, ""},
          Case{"一二三四五六", false, "名字长度超过显示，请重新输入", 0, ""},
          Case{"勇者", false, "不能给自己送花", 0, ""}}) {
        SCOPED_TRACE(c.typed);
        client.seconds(6);  // what was said before is gone
        // This one row is replaced by the player's own name, so the check for oneself is met
        // whatever he is called.
        const std::string typed = c.typed == std::string("勇者") ? myRole().attr.role_name : c.typed;
        Dispatcher::dispatchEvent(EventType::OPEN_SELECT_FLOWER_TARGET_VIEW, ItemWindow{{}, 71, kMany});
        client.frames(30);
        if (c.picksFriend) {
            client.tap("SelectFlowerTarget/friendBtn");
            client.frames(5);
            client.tap("DropDownMenu/楚长歌");
        }
        // Nothing is typed in the row that picks a friend only, or it would wipe out the name just
        // picked.
        if (!typed.empty()) dynamic_cast<EditBox&>(*Drive::find("SelectFlowerTarget/name")).setString(typed);
        client.tap("SelectFlowerTarget/giveBtn");
        client.frames(30);
        EXPECT_EQ(sees("FlowerView"), !c.refusal);
        if (c.refusal) {
            EXPECT_TRUE(sees(c.refusal));
            // A refusal leaves the panel open, so it is closed by hand before the next row opens
            // its own.
            client.tap("SelectFlowerTarget/cancelBtn");
            client.frames(30);
            continue;
        }
        client.tap("FlowerView/unnamed");
        client.tap("FlowerView/giveBtn");
        const auto sent = client.sent<m_item_use_tos>();
        EXPECT_EQ(sent.itemid, 71) << "the kind that was used in the bag";
        EXPECT_EQ(sent.usenum, 1);
        // The box was ticked above, hence the 2.
        EXPECT_EQ(sent.effect_ids, (std::vector<int64_t>{c.id, 2}));
        EXPECT_EQ(sent.extra_params, std::vector<std::string>{c.name});
        EXPECT_FALSE(sees("FlowerView"));
    }
}

TEST_F(Flowers, OfAKindThatHeLacksGoToNobody) {
    Dispatcher::dispatchEvent(EventType::OPEN_FLOWER_ACTIVITY_VIEW, Somebody{{.index = kNine}, 9, "楚长歌"});
    client.frames(30);
    client.tap("FlowerView/giveBtn");
    EXPECT_TRUE(sees("该类型的玫瑰不足") && sees("FlowerView"));
    client.tap("FlowerView/type99Btn");
    // The refused tap has started the button's pause of one second; without the wait the next tap
    // would be lost.
    client.seconds(1.1f);
    client.tap("FlowerView/giveBtn");
    // Here the box is left alone, so the second effect is 1, and the id is that of the menu's
    // player.
    EXPECT_EQ(client.sent<m_item_use_tos>().effect_ids, (std::vector<int64_t>{9, 1}));
}

TEST_F(Flowers, AreReceivedOneAfterTheOther) {
    const auto tells = [](std::string_view name) {
        const Node* words = Drive::find("ReceiveFlowerView/words");
        return words && words->getText().find(name) != std::string::npos;
    };
    client.receive(m_jieri_kesmor_toc{.num = 9, .role_name = "楚长歌", .role_id = 9});
    // Comes while the first is still on the screen and has to wait until that one is answered.
    client.receive(m_jieri_kesmor_toc{.num = 999, .model = 2, .role_name = "沈惊鸿", .role_id = 8});
    client.seconds(2);
    EXPECT_TRUE(tells("楚长歌"));
    myRole().attr.level = 5;  // he may not write yet, but thank
    client.tap("ReceiveFlowerView/谢 谢");
    EXPECT_EQ(client.sent<m_chat_in_pairs_tos>().to_rolename, "楚长歌");
    client.seconds(2);
    // Model 2 hides the name even though the message carries one.
    EXPECT_TRUE(tells("一位爱慕者") && !tells("沈惊鸿"));
    EXPECT_TRUE(sees("ReceiveFlowerView/谢 谢") && !sees("ReceiveFlowerView/联 系")) << "thanks reach him unseen";
    client.tap("ReceiveFlowerView/回 吻");
    // The kiss goes to the giver's id, although the player isn't told who it is.
    EXPECT_EQ(client.sent<m_jieri_kesmor_hw_tos>().role_id, 8);
    client.seconds(2);
    EXPECT_FALSE(sees("ReceiveFlowerView"));
}

TEST_F(Flowers, FallOnceAtATimeAndAgainAfterAShowerThatWasCutShort) {
    const auto shower = [] { return static_cast<FallingFlowers*>(Drive::find("fallingFlowers")); };
    const auto begin = [](int time) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FLOWER_EFFECT_VIEW, FlowerEffect{.type = 411, .time = time});
    };
    begin(20);
    client.seconds(3);
    ASSERT_TRUE(shower());
    // Ten flowers a second for three seconds. Type 411 has only petals that fall for five, so none
    // has landed yet.
    EXPECT_NEAR(shower()->getFalling(), 30, 2);
    const Node* first = shower();
    begin(20);
    EXPECT_EQ(shower(), first);
    // Now at 15.5 seconds: the last petal started at about 10 and was down by 15, while the node
    // itself stays until 19.5.
    client.seconds(12.5f);
    EXPECT_TRUE(shower() && !shower()->getFalling()) << "these take five seconds, and none comes in the last ten";
    client.seconds(5);
    EXPECT_FALSE(shower());
    begin(20);
    // Taken away from outside, long before its end. The next one must still begin, so the module
    // may not hold on to a shower that is gone.
    shower()->removeSelf();
    begin(20);
    EXPECT_TRUE(shower());
}

}  // namespace
