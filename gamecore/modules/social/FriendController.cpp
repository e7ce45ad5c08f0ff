// 好友: friends, foes, and who is shut out.
#include "gamecore/modules/social/FriendController.h"

#include <utility>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/FriendView.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "proto/friend.h"

namespace {

constexpr float kAfterEntering = 3.5f;

FriendModel& model() { return FriendModel::getInstance(); }

// People and pending requests come in separate answers: the first refills the lists of friends,
// blocked, enemies and strangers, the second replaces request_list.
void askForLists() {
    FriendController::refresh();
    ProtoManager::send(m_friend_request_list_tos{});
}
void enter() {
    TimerManager::addTimeOut([](float) { askForLists(); }, kAfterEntering);
}

// return_self tells the two ends apart: who asked gets a notice, who is asked gets an entry in
// request_list.
void friend_request(const m_friend_request_toc& m) {
    if (m.return_self) NotifyOnScreen::add("请求添加好友[" + HtmlUtil::plain(m.name) + "]已发送.");
    else model().addRequestList(m.friend_info);
}

/// It was taken off the list when the player agreed: the server knows who still waits.
void friend_accept(const m_friend_accept_toc& m) {
    if (!m.succ) {
        NotifyOnScreen::add(m.reason);
        ProtoManager::send(m_friend_request_list_tos{});
        return;
    }
    // Does nothing if accept() has already dropped the name; add() below then also takes him out
    // of the blocked and the enemies.
    model().removeRequestList(m.friend_info.rolename);
    model().add(FriendModel::FRIEND, m.friend_info);
    NotifyOnScreen::add("恭喜[" + HtmlUtil::plain(m.friend_info.rolename) + "]与你结为好友，成为点头之交。");
}

void friend_refuse(const m_friend_refuse_toc& m) {
    // refuse() drops the entry before the answer is known, so after a failure the list is fetched
    // again and replaces the local one.
    if (!m.succ) {
        NotifyOnScreen::add(m.reason);
        ProtoManager::send(m_friend_request_list_tos{});
        return;
    }
    NotifyOnScreen::add(m.return_self ? "您拒绝了[" + HtmlUtil::plain(m.name) + "]的好友请求。"
                                      : "不好意思，[" + HtmlUtil::plain(m.name) + "]拒绝了您的好友请求。");
}

void friend_black(const m_friend_black_toc& m) {
    // The message also comes when somebody else did the blocking, and that must not move anybody
    // in this player's lists.
    if (!m.return_self) return;
    model().add(FriendModel::BLACK, m.friend_info);
    NotifyOnScreen::add("玩家【" + HtmlUtil::plain(m.friend_info.rolename) + "】已经被屏蔽！");
    // index picks the friends in the social window and subindex the list among them, so the player
    // sees where the blocked one went.
    SocialWindow list{{.index = SocialWindow::Friends}};
    list.subindex = FriendModel::BLACK;
    Dispatcher::dispatchEvent(EventType::REQUEST_CHANGE_SOCIAL_CHANNEL, list);
}

void friend_delete(const m_friend_delete_toc& m) {
    // The entry goes even if the other side did the deleting; only the notice is kept for the one
    // who asked.
    const auto gone = model().remove(m.roleid);
    if (!m.return_self) return;
    // Indexed by the type of the removed entry, so the order must follow ITEMTYPE: a friend is 1,
    // a blocked one 2, an enemy 3, a stranger 4. Place 0 serves an id that stood in no list.
    constexpr const char* kTexts[] = {"成功删除", "成功删除好友", "已经将对方从黑名单移除", "成功删除仇人!",
                                      "成功删除陌生人!"};
    NotifyOnScreen::add(kTexts[gone ? gone->type : 0]);
}

}  // namespace

void FriendController::refresh() { ProtoManager::send(m_friend_list_tos{}); }
void FriendController::recommend() { ProtoManager::send(m_friend_recommend_tos{}); }
void FriendController::add(const std::string& name, int64_t id) {
    ProtoManager::send(m_friend_request_tos{.name = name, .target_id = id});
}
void FriendController::accept(const std::string& name) {
    ProtoManager::send(m_friend_accept_tos{.name = name});
    // Dropped without waiting for the server; friend_accept() asks for the list anew if the answer
    // is no.
    model().removeRequestList(name);
}
void FriendController::refuse(const std::string& name) {
    ProtoManager::send(m_friend_refuse_tos{.name = name});
    model().removeRequestList(name);
}
void FriendController::remove(int64_t id) { ProtoManager::send(m_friend_delete_tos{.roleid = id}); }
void FriendController::block(const std::string& name, int64_t id) {
    ProtoManager::send(m_friend_black_tos{.name = name, .target_id = id});
}

MODULE(friends) {
    PanelManager::opens<FriendView>(EventType::OPEN_CLOSE_FRIEND_VIEW);
    HudEntries::provide("friend", {.notice = [] { return RedMark(int(model().request_list.size())); }});
    // The count on the HUD must follow the requests while no friend window is open, so this scope
    // belongs to a singleton and not to a view.
    struct Watch {
        Scope scope;
    };
    model().registerModelChanged(singleton<Watch>().scope, &FriendModel::request_list,
                                 [] { HudEntries::noticeChanged("friend"); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, enter);
    Dispatcher::addEventListener(EventType::REQUEST_ADD_FRIEND,
                                 [](const Somebody& who) { FriendController::add(who.role_name, who.role_id); });
    Dispatcher::addEventListener(EventType::REQUEST_ADD_BLACK,
                                 [](const Somebody& who) { FriendController::block(who.role_name, who.role_id); });
    // The delete carries only an id and means whatever list he is in, so who sends this event must
    // know that the person is blocked.
    Dispatcher::addEventListener(EventType::REQUEST_DELETE_BLACK,
                                 [](const Somebody& who) { FriendController::remove(who.role_id); });
    ProtoManager::addListenServer([](const m_friend_list_toc& m) { model().updateFriend(m.friend_list); });
    ProtoManager::addListenServer(
        [](const m_friend_request_list_toc& m) { model().setModel(&FriendModel::request_list, m.request_list); });
    ProtoManager::addListenServer([](const m_friend_enemy_toc& m) { model().add(FriendModel::ENEMY, m.enemy_info); });
    ProtoManager::addListenServer(friend_request);
    // This handler and the next have a branch for succ being false, so they are registered to hear
    // refusals too.
    ProtoManager::addListenServer(friend_accept, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(friend_refuse, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(
        [](const m_friend_quick_request_toc& m) {
            // One answer settles many requests and doesn't say which, so both lists are fetched
            // again. The reason is shown after success as well, if there is one.
            if (m.succ) askForLists();
            if (!m.reason.empty()) NotifyOnScreen::add(m.reason);
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(
        [](const m_friend_recommend_toc& m) { model().setModel(&FriendModel::recommended, m.friend_info); });
    ProtoManager::addListenServer(friend_black);
    ProtoManager::addListenServer(friend_delete);
}
