/*
 * Fills FriendModel with made-up people and opens the friend window on them, once full, once empty
 * and once with the menu over it. The people are computed from their number alone, so each run
 * shows the same.
 */
#include "engine/app/Screen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/social/FriendMenu.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/FriendView.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamShow.h"
#include "gamecore/ui/ViewRegistry.h"

void gatherSampleFriends(int people) {
    std::vector<p_friend> all;
    // i % 13 / 11 is 1 only for remainders 11 and 12, so 16 people make 14 friends and 2 blocked.
    // Every third one is offline.
    for (int i = 0; i < people; ++i)
        all.push_back({.roleid = 10 + i,
                       .rolename = ViewRegistry::somebody(i),
                       .type = 1 + i % 13 / 11,
                       .is_online = i % 3 != 2,
                       .level = 20 + i * 7 % 90,
                       .category = 1 + i / 2 % 3});
    FriendModel& model = FriendModel::getInstance();
    model.updateFriend(all);
    // Takes the first three, so people must be 0 or at least 3; with 0 the requests stay as they
    // were.
    if (people) model.setModel(&FriendModel::request_list, std::vector<p_friend>(all.begin(), all.begin() + 3));
}

static void open(int people, int list) {
    gatherSampleFriends(people);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FRIEND_VIEW, OpenClose{.index = list});
}
SHOW_VIEW(FriendView) { open(16, FriendModel::FRIEND); }
SHOW_VIEW(FriendViewEmpty) { open(0, FriendModel::ENEMY); }
SHOW_VIEW(FriendMenu) {
    open(25, FriendModel::FRIEND);
    FriendMenu::show(FriendModel::FRIEND, FriendModel::getInstance().friend_list[0],
                     Vec2{Screen::size().width, Screen::size().height} / 2 + Vec2{-180, 110});  // on his row
}
