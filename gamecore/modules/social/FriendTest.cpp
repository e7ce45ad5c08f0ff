/*
 * Feeds server messages to a client in the game and checks what becomes of the lists, the menu and
 * the messages sent back. The tests read the same FriendModel singleton that the controller writes
 * to, so they see the whole way from message to list. Several steps build on the ones before them
 * within a test, and their order matters.
 */
#include "engine/drive/Drive.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/TableView.h"
#include "proto/friend.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

namespace {

struct Friends : testing::Test {
    TestClient client{inGame(level(60))};
    FriendModel& model = FriendModel::getInstance();

    static p_friend who(int64_t id, int type = 1, int level = 30, bool isOnline = true) {
        return {.roleid = id,
                .rolename = "甲" + std::to_string(id),
                .type = type,
                .is_online = isOnline,
                .level = level,
                .category = 1};
    }
    /// "2 1|3||" : friends 2 and 1, blocked 3, no enemies, no strangers
    std::string lists() {
        // Each id is followed by a blank and each list after the first is led in by a bar, so
        // friends 2 and 1 with 3 blocked read "2 1 |3 ||". Requests are not in it.
        std::string all;
        for (int type = 1; type <= 4; ++type) {
            if (type > 1) all += '|';
            for (auto& f : model.getFriendListByType(type)) all += std::to_string(f.roleid) + ' ';
        }
        return all;
    }
};

TEST_F(Friends, EveryMessageLeavesEachPersonWhereHeBelongs) {
    // Person 1 has the highest level but is offline and comes last; 3 with level 50 stands before
    // 2 with 30. Person 5 has type 5, which this message puts in no list.
    client.receive(m_friend_list_toc{
        .succ = true, .friend_list = {who(1, 1, 80, false), who(2, 1, 30), who(3, 1, 50), who(4, 2), who(5, 5)}});
    EXPECT_EQ(lists(), "3 2 1 |4 ||") << "who is there, then the higher level";
    // Person 4 was blocked until now: becoming an enemy takes him out of that list.
    client.receive(m_friend_enemy_toc{.enemy_info = who(4)});
    client.receive(m_friend_enemy_toc{.enemy_info = who(4)});
    EXPECT_EQ(lists(), "3 2 1 ||4 |") << "he killed twice and stands there once";
    // He leaves the enemies, and with level 90 he goes before the other friends.
    client.receive(m_friend_accept_toc{.succ = true, .friend_info = who(4, 1, 90)});
    EXPECT_EQ(lists(), "4 3 2 1 |||");
    client.receive(m_friend_black_toc{.succ = true, .friend_info = who(3)});
    EXPECT_EQ(lists(), "4 3 2 1 |||") << "somebody else blocked him";
    client.receive(m_friend_black_toc{.succ = true, .return_self = true, .friend_info = who(3)});
    EXPECT_EQ(lists(), "4 2 1 |3 ||");
    // Nobody has the id 77, so nothing may change and the notice must do without a type.
    client.receive(m_friend_delete_toc{.succ = true, .return_self = true, .roleid = 77});
    client.receive(m_friend_delete_toc{.succ = true, .return_self = true, .roleid = 3});
    EXPECT_EQ(lists(), "4 2 1 |||");
}

TEST_F(Friends, ARequestThatCannotBeAcceptedComesBack) {
    client.receive(m_friend_request_toc{.succ = true, .friend_info = who(1)});
    // The same name again: the list must still count him once, which makes two entries in the end.
    client.receive(m_friend_request_toc{.succ = true, .friend_info = who(1)});
    client.receive(m_friend_request_toc{.succ = true, .friend_info = who(2)});
    ASSERT_EQ(model.request_list.size(), 2u);
    EXPECT_EQ(HudEntries::feature("friend").notice().text, "2") << "nothing else tells of them";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FRIEND_VIEW, OpenClose{.index = FriendModel::REQUEST});
    client.frames(30);
    client.tap("FriendPage/甲2");
    client.frames(5);
    client.tap("DropDownMenu/同意");
    EXPECT_EQ(client.sent<m_friend_accept_tos>().name, "甲2");
    // The entry is gone as soon as the player agrees, before any answer has come.
    EXPECT_EQ(model.request_list.size(), 1u);
    // succ is left out and so false: the client has to ask for the requests again, since it has
    // already dropped this one.
    client.receive(m_friend_accept_toc{.reason = "好友已满"});
    client.sent<m_friend_request_list_tos>();
}

TEST_F(Friends, AfterAllAreAnsweredAtOnceTheListsAreAskedForAnew) {
    // A refusal has changed nothing on the server, so no list may be asked for.
    client.receive(m_friend_quick_request_toc{.reason = "好友已满"});
    EXPECT_TRUE(client.allSent<m_friend_list_tos>().empty());
    client.receive(m_friend_quick_request_toc{.succ = true});
    client.sent<m_friend_list_tos>();
    client.sent<m_friend_request_list_tos>();
}

TEST_F(Friends, TheMenuIsAboutWhomOneTapped) {
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {who(1, 1, 50), who(2, 1, 40)}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FRIEND_VIEW, kOpen);
    client.sent<m_friend_list_tos>();  // who is there now?
    client.frames(30);
    client.tap("FriendPage/甲2");
    client.frames(5);
    // With level 99 person 3 goes to the front and person 2 slips from second place to third. A
    // menu that remembered the place would now look up person 1.
    client.receive(m_friend_accept_toc{.succ = true, .friend_info = who(3, 1, 99)});  // the list moves meanwhile
    Somebody looked;
    Dispatcher::addEventListener(EventType::REQUEST_LOOKUP_PLAYER, [&looked](const Somebody& s) { looked = s; });
    client.tap("DropDownMenu/查看");
    EXPECT_EQ(looked.role_id, 2);
}

TEST_F(Friends, UnblockingSomebodyEndsNoFriendship) {
    // Opens the target menu for person 2, picks the unblocking line and gives back how many
    // deletes have been sent.
    const auto unblock = [&] {
        constexpr int kUnblock = 11;
        Node* menu = LayerManager().windowLayer->addChild(TargetMenu::create({.role_id = 2, .role_name = "甲2"}));
        for (const auto& child : menu->getChildren())
            if (auto* list = dynamic_cast<TableView*>(child.get())) {
                list->setItemSelected(kUnblock);
                break;
            }
        client.frames(30);
        // The question need not come up; the deletes are counted either way.
        if (Drive::find("AlertView")) client.tap("AlertView/确 定");
        return client.allSent<m_friend_delete_tos>().size();
    };
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {who(2)}});
    EXPECT_EQ(unblock(), 0u);
    // The new list replaces the old one whole, so person 2 is now blocked and no longer a friend,
    // and the same pick must send one delete.
    client.receive(m_friend_list_toc{.succ = true, .friend_list = {who(2, FriendModel::BLACK)}});
    EXPECT_EQ(unblock(), 1u);
}

}  // namespace
