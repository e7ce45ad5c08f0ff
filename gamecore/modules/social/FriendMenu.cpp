/*
 * Shows a drop-down menu for one person, its lines chosen by the list he stands in. Each line
 * pairs a text with a deed, and the deed either calls FriendController, dispatches an event for
 * another module, or first asks for confirmation. Nothing here changes FriendModel directly. The
 * menu keeps its own copy of the person, so it stays about him whatever happens to the lists.
 */
#include "gamecore/modules/social/FriendMenu.h"

#include <string>
#include <vector>

#include "gamecore/common/MenuAt.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/SocialEvents.h"

namespace {

// act is a plain function pointer, so the lambdas given to it can capture nothing; the person
// comes in as the argument.
struct Deed {
    const char* name;
    void (*act)(const p_friend&);
};

Somebody somebody(const p_friend& who) { return {{}, who.roleid, who.rolename}; }

// The deed hangs on the second button; the first is left without an action, so pressing it does
// nothing from here.
void ask(const std::string& text, const char* tag, std::function<void()> yes) {
    ui::createAlertView({.btns = {{}, {.action = std::move(yes)}},
                         .text = text,
                         .alertTag = tag,
                         .silence = AlertView::Silence::Offer});
}
// Only the id goes into the button's action, by value, because the reference to who may be dead
// when the player answers.
void askToRemove(const p_friend& who, const char* before, const char* after, const char* tag) {
    ask(before + HtmlUtil::plain(who.rolename) + after, tag, [id = who.roleid] { FriendController::remove(id); });
}

const Deed kLook{"查看", [](auto& who) { Dispatcher::dispatchEvent(EventType::REQUEST_LOOKUP_PLAYER, somebody(who)); }};
const Deed kTalk{"聊天", [](auto& who) {
                     Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FRIEND_VIEW, kClose);
                     Dispatcher::dispatchEvent(EventType::REQUEST_PRIVATE_CHAT, somebody(who));
                 }};
const Deed kInvite{"邀请组队", [](auto& who) {
                       // Without a team there is nothing to invite to, so the player is told and
                       // no event goes out.
                       if (!myRole().base.team_id) return NotifyOnScreen::add("您当前还没有队伍，不能邀请他人入队");
                       Dispatcher::dispatchEvent(EventType::REQUEST_TEAM_INVITE, somebody(who));
                   }};
const Deed kApply{"申请入队",
                  [](auto& who) { Dispatcher::dispatchEvent(EventType::REQUEST_TEAM_APPLY, somebody(who)); }};
const Deed kAdd{"添加好友", [](auto& who) { FriendController::add(who.rolename, who.roleid); }};
const Deed kRemove{"删除好友",
                   [](auto& who) { askToRemove(who, "您确定将好友", "从列表中删除么？", "deletefriendview5"); }};
const Deed kForgive{"删除仇人", [](auto& who) {
                        // of one who is both, the friendship ends first
                        const bool isFriend = FriendModel::getInstance().has(FriendModel::FRIEND, who.roleid);
                        // The delete names no list, and FriendModel::remove() looks among friends
                        // before enemies; so the question calls him a friend if he is in both.
                        askToRemove(who, isFriend ? "您确定将好友" : "您确定将", "从列表中删除么？",
                                    "deletefriendview5");
                    }};
const Deed kUnblock{"移出黑名单",
                    [](auto& who) { askToRemove(who, "您确定将", "从黑名单中移除么？", "deletefriendview8"); }};
// Blocking sends name and id, so the whole person is copied for the time the question is open.
const Deed kBlock{"添加黑名单", [](auto& who) {
                      ask("您确定将" + HtmlUtil::plain(who.rolename) + "加为黑名单？", "addBlackview",
                          [who] { FriendController::block(who.rolename, who.roleid); });
                  }};
const Deed kAccept{"同意", [](auto& who) { FriendController::accept(who.rolename); }};
const Deed kRefuse{"拒绝", [](auto& who) { FriendController::refuse(who.rolename); }};
const Deed kCopy{"复制人名", [](auto& who) { Dispatcher::dispatchEvent(EventType::REQUEST_COPY_NAME, somebody(who)); }};
const Deed kWrite{"写信", [](auto& who) {
                      Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW,
                                                LetterWindow{{.index = LetterWindow::Write}, who.rolename});
                  }};

// type must be 1 to 5, in the order of ITEMTYPE: 1 gives the friends' lines, 5 the two answers to
// a request. The lists are static, so the reference returned outlives the menu.
const std::vector<const Deed*>& actionsOf(int type) {
    static const std::vector<const Deed*> all[] = {
        {&kLook, &kTalk, &kInvite, &kApply, &kRemove, &kBlock, &kCopy, &kWrite},
        {&kLook, &kAdd, &kUnblock, &kCopy, &kWrite, &kInvite, &kApply},
        {&kLook, &kTalk, &kForgive, &kBlock, &kCopy, &kWrite, &kInvite, &kApply},
        {&kLook, &kTalk, &kAdd, &kBlock},
        {&kAccept, &kRefuse}};
    return all[type - 1];
}

}  // namespace

void FriendMenu::show(int type, const p_friend& who, Vec2 at) {
    const auto& actions = actionsOf(type);
    DropDownMenu::Options menu{.title = who.rolename};
    for (const Deed* action : actions) menu.names.emplace_back(action->name);
    // picked counts from 1: a 3 in the friends' menu runs actions[2], the invitation to a team.
    menu.listener = [&actions, who](int picked) { actions[size_t(picked) - 1]->act(who); };
    ui::showMenuAt(std::move(menu), at);
}
