// 聊天: what people say to each other.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/chat/ChatLaBaView.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/ChatView.h"
#include "gamecore/modules/chat/ShowOff.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/ui/ui.h"

namespace {

ChatModel& model() { return ChatModel::getInstance(); }

// Looks for a word anywhere in the sign, so "channel_world" gives World. A sign with none of the
// three words counts as Cross, and the listener for channel lines then decides by that whether to
// drop it.
ChatChannel channelOf(const std::string& sign) {
    const auto has = [&](const char* word) { return sign.find(word) != std::string::npos; };
    return has("world")    ? ChatChannel::World
           : has("family") ? ChatChannel::Family
           : has("team")   ? ChatChannel::Team
                           : ChatChannel::Cross;
}

// Used for lines of every channel. Markup of emotes goes back to codes before sending, the reverse
// of what prepared does on arrival. Near and Private have messages of their own; the rest share
// one and differ by its sign. Only that shared one carries a recording's guid and length.
void send(const ChatMessage& message) {
    // An empty reason means the player may speak there; otherwise he reads why not and nothing is
    // sent.
    if (const std::string why = ChatModel::whyTooYoung(message.channel); !why.empty()) return NotifyOnScreen::add(why);
    const std::string text = HtmlUtil::replaceHtmlExpression(message.msg);
    if (message.channel == ChatChannel::Near)
        ProtoManager::send(m_bubble_send_tos{.msg = text, .shield = message.shield});
    else if (message.channel == ChatChannel::Private)
        ProtoManager::send(
            m_chat_in_pairs_tos{.to_rolename = message.privateChatName, .msg = text, .shield = message.shield});
    else
        ProtoManager::send(m_chat_in_channel_tos{.channel_sign = ChatModel::getChannelSignByChannel(message.channel),
                                                 .voice_guid = message.voice_guid,
                                                 .voice_len = message.voice_len,
                                                 .shield = message.shield,
                                                 .msg = text});
}

/// If it is open, in front of whatever covered it.
ChatView* openChat() {
    // The result doubles as the answer to whether the window is open: null tells the callers to
    // push a new one.
    auto* view = PanelManager::getView<ChatView>();
    if (view) PanelManager::raise(*view);
    return view;
}
// A window that is already open is only raised; the tab and names in the request take effect just
// when a new one is made. Listeners that need more from an open window call it directly.
void openCloseChat(const ChatWindow& how) {
    if (how.close) PanelManager::popView(PanelManager::getView<ChatView>());
    else if (!openChat()) PanelManager::push(make<ChatView>(how));
}
void openCloseLaba(const ItemWindow& how) {
    // Unlike the chat window, an open one is neither raised nor given the new item: it keeps the
    // id it was made with.
    auto* view = PanelManager::getView<ChatLaBaView>();
    if (how.close) PanelManager::popView(view);
    else if (!view) PanelManager::push(make<ChatLaBaView>(how.id));
}

/// Somebody else's item, as it was when it was shown.
void showGoods(const m_chat_get_goods_toc& m) {
    // Comes before the check for success, so a refusal ends the waiting too.
    model().itemAsked.answered();
    if (!m.succ) return;
    GoodsModel goods(m.goods_info);
    // A list of stones sent beside the item takes the place of those in it; an empty list leaves
    // them as they are.
    if (!m.inlay_list.empty()) goods.p_goods.stones.assign(m.inlay_list.begin(), m.inlay_list.end());
    goods.is_other_equip = m.goods_info.roleid != DataGlobal().myId;
    // These have a card of their own, which takes the raw data instead of the GoodsModel built
    // here.
    if (goods.isHorcrux())
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW,
                                         HorcruxCard{.data = m.goods_info});
    GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
}

/// What needs no word: the line itself follows.
template <class... M>
void ignore() {
    (ProtoManager::addListenServer([](const M&) {}), ...);
}

/// The message with its emote codes as markup.
template <class M>
M prepared(const M& m) {
    // Works on a copy because listeners get the message as const. It serves any message with a msg
    // field, so channel, private and nearby lines share it.
    M out = m;
    out.msg = HtmlUtil::createHtmlExpression(m.msg);
    return out;
}

/// The link to the shown item leads to that of the speaker, in its colour.
m_chat_in_channel_toc withItem(m_chat_in_channel_toc m) {
    // The one colour number of the message yields two colours for the link. The speaker's role id
    // goes into it as well, since the item is his and not the reader's.
    const auto [first, second] = ChatMarkup::itemColors(m.color);
    m.msg = HtmlUtil::createHtmlChatItem(m.msg, std::to_string(m.role_info.roleid), first, second);
    return m;
}

}  // namespace

// Wires the chat to the rest of the game: events from other modules open windows or send lines,
// and server messages are filtered by channel, turned into markup and handed to the ChatModel or
// ShowOff.
MODULE(chat) {
    Dispatcher::addEventListener(EventType::GAME_ENTER, BroadcastMessage::notifyOn);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CHAT_VIEW, openCloseChat);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, openCloseLaba);
    // Using this item from the bag opens the loudspeaker window.
    ItemUse::opens(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, {.items = {2450004}});
    Dispatcher::addEventListener(EventType::REQUEST_PRIVATE_CHAT, [](const Somebody& who) {
        // An open window is switched to this person; otherwise a new one starts with him.
        if (auto* view = openChat()) view->talkTo(who.role_name);
        else openCloseChat({.index = ChatChannel::Private, .role_name = who.role_name});
    });
    Dispatcher::addEventListener(EventType::REQUEST_COPY_NAME, [](const Somebody& who) {
        if (auto* view = openChat()) view->write(who.role_name);
        else openCloseChat({.index = ChatChannel::None, .copy_name = who.role_name});
    });
    Dispatcher::addEventListener(EventType::REQUEST_SHOW_EQUIP, [](int64_t goods) {
        ProtoManager::send(m_goods_show_goods_tos{.channel_sign = "channel_world", .goods_id = goods});
    });
    Dispatcher::addEventListener(EventType::SEND_CHAT_MESSAGE, send);
    ProtoManager::addListenServer([](const m_chat_in_channel_toc& m) {
        const ChatChannel channel = channelOf(m.channel_sign);
        // Cross is not asked about in isReceived: its lines pass only while the player is on a
        // cross server. As unknown signs count as Cross, they are dropped elsewhere too.
        if (channel == ChatChannel::Cross ? !DataGlobal().is_cross_server : !model().isReceived(channel)) return;
        // One's own recording is not marked as unread.
        if (!m.voice_guid.empty() && m.role_info.roleid != DataGlobal().myId)
            VoiceController::setUnread(m.voice_guid, true);
        // A colour above 0 marks a line that shows an item. Emotes become markup first, and the
        // link to the item is then set into that text.
        model().onChatInChannel(m.color > 0 ? withItem(prepared(m)) : prepared(m));
    });
    ProtoManager::addListenServer(
        [](const m_chat_in_pairs_toc& m) {
            // whoever closed his ear reads that, also when his own line was refused
            if (!model().isReceived(ChatChannel::Private)) return NotifyOnScreen::add("您已屏蔽私聊频道");
            if (m.succ) {
                // The server sends one's own line back by the same message, so the sound is kept
                // for those of others.
                if (m.from_role_info.roleid != DataGlobal().myId) ui::playSound("s_newMessage.mp3");
                return model().onChatInPairs(prepared(m));
            }
            // Reached only when the line was refused, which is why this listener registers to hear
            // refusals as well.
            if (!m.reason.empty()) NotifyOnScreen::add(m.reason);
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_bubble_msg_toc& m) {
        if (model().isReceived(ChatChannel::Near)) model().onBubbleMessage(prepared(m));
    });
    ProtoManager::addListenServer([](const m_broadcast_laba_toc& m) {
        auto shown = m;
        // The text is cleaned before its emote codes become markup, so the cleaning never meets
        // the markup made here.
        shown.content = HtmlUtil::createHtmlExpression(ChatMarkup::cleaned(m.content, false));
        model().onLabaShowOff(shown);
    });
    ProtoManager::addListenServer([](const m_broadcast_general_toc& m) { ShowOff::show(m); });
    ProtoManager::addListenServer([](const m_broadcast_show_off_toc& m) { ShowOff::show(m); });
    ProtoManager::addListenServer(showGoods);
    ignore<m_goods_show_goods_toc, m_bubble_send_toc, m_chat_join_channel_toc, m_chat_leave_channel_toc,
           m_chat_add_black_toc>();
}
