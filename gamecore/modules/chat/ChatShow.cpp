// A busy evening: every channel has something to say, with the longest names and texts.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/chat/ChatLinks.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/ShowOff.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

const p_chat_role kHero{.roleid = 77, .rolename = "独孤求败天下", .head = 11};
const p_chat_role kMage{
    .roleid = 5, .rolename = "慕容剑心无极", .super_vip_level = 12, .vip = 2, .head = 22, .titles = {1014}};
const p_chat_role kTaoist{.roleid = 6, .rolename = "清风", .head = 32};

// Hands the model a line in the shape of the server's own message, so it is recorded the way a
// received one is.
void say(const char* channel, const p_chat_role& who, const std::string& text) {
    ChatModel::getInstance().onChatInChannel(
        {.succ = true, .channel_sign = channel, .role_info = who, .msg = HtmlUtil::createHtmlExpression(text)});
}

// Makes the player kHero of guild 52 before anything is said; the guild line below carries the
// same 52 in its sign. This identity is set on every call, while the lines are added only when the
// joint record is still empty, so showing several views does not pile them up.
void talk() {
    DataGlobal().myId = kHero.roleid;
    myRole().base.role_name = kHero.rolename;
    myRole().base.family_id = 52;
    ChatModel& chat = ChatModel::getInstance();
    if (!chat.getAllChatRecord().empty()) return;  // it has been shown before, or shows something else
    // The values follow the template's order: a role takes two of them, name and id, and the "5"
    // is kMage's id as text.
    ShowOff::show(m_broadcast_show_off_toc{.template_ = 13, .params = {kMage.rolename, "5", "80"}});
    say("channel_world", kTaoist,
        "晚上八点城里集合，一起去打首领，迟到的自己过来！谁还缺药水的先跟我说一声，我这里多得很$01$20");
    chat.onBubbleMessage({.actor_id = 6, .actor_name = kTaoist.rolename, .actor_head = 32, .msg = "有人吗？"});
    chat.onLabaShowOff({.role_info = kMage, .content = "天下第一大行会招人，等级不限，每晚活动，福利多多！"});
    // The pair runs in both directions, so the private page has a line from the partner as well as
    // one of the player's own.
    chat.onChatInPairs({.succ = true, .from_role_info = kMage, .to_role_info = kHero, .msg = "在吗？一起去狂牛洞？"});
    chat.onChatInPairs({.succ = true, .from_role_info = kHero, .to_role_info = kMage, .msg = "马上到！"});
    say("channel_family_52", kMage, "收到$34");
    ShowOff::show(m_broadcast_show_off_toc{.template_ = 2, .params = {kMage.rolename, "5", "1011103"}});
    say("channel_world", kHero, HtmlUtil::link("[咸阳城,35,52]", "mappos_100002_35_52", true) + "在这里等你们");
}

// The talk comes first, so that the window finds its lines when it is built.
void open(const ChatWindow& how) {
    talk();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, how);
}

}  // namespace

SHOW_VIEW(ChatView) { open({}); }
// The partner's name goes along, because a private page built without one greets the player with a
// notice that nobody is chosen.
SHOW_VIEW(ChatViewPrivate) { open({.index = ChatChannel::Private, .role_name = kMage.rolename}); }
SHOW_VIEW(ChatViewAnnouncements) {
    const std::string name = kMage.rolename, id = "5";
    // Each row is a template's number and the values that fill it, in the order of its
    // placeholders.
    const m_broadcast_show_off_toc all[] = {{10, {name, id, "51002", "狂牛妖王", "1011103"}},
                                            {4, {name, id, "1011103", "0", "0", "0", "4"}},
                                            {14, {name, id, "105", "3"}},
                                            {20, {"1", "江湖夜雨", "行会"}},
                                            {21, {name, id}},
                                            {102, {name, id, "1011103", "0", "0", "0", "4", "0", "0", "0", "1"}},
                                            {240, {name, id, "3", "灵翼"}},
                                            {249, {name, id, "1011103", "6"}},
                                            {367, {name, id, "1011103", "8", "5"}}};
    // Shown before open(), because talk() adds nothing once the joint record has lines; the
    // announcements then stand alone.
    for (const auto& m : all) ShowOff::show(m);
    open({});
}
SHOW_VIEW(ChatViewSettings) { open({.index = ChatChannel::Setting}); }
SHOW_VIEW(ChatPlayerMenu) {
    open({});
    ChatLinks::showPlayerMenu({kMage.roleid, kMage.rolename}, {420, 560});
}
SHOW_VIEW(ChatShownToken) {
    // One stone is listed twice and the others once, so the card has a repeated stone to deal
    // with.
    GoodsModel token(p_goods{.typeid_ = 910003, .stones = {811002, 811002, 811003, 811011, 811041}, .power = 1830});
    GoodsTip::showGoodsTip(&token, {.hideButtons = true, .noCompare = true});
}
SHOW_VIEW(ChatLaBaView) {
    // Replaces the whole history before the window opens. The lines differ in length, and one
    // begins with emote marks.
    ChatModel::getInstance().labaHistory = {"天下第一大行会招人，等级不限，每晚活动，福利多多，快来吧！",
                                            "&01&02收强效金创药", "晚上八点城里集合", "有人组队吗"};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, ItemWindow{.id = 7});
}
