#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

constexpr int kSpeakingLevel = 45;
ChatModel& model() { return ChatModel::getInstance(); }

ChatChannel channelOf(const std::string& sign) {
    const auto has = [&](const char* word) { return sign.find(word) != std::string::npos; };
    return has("world")    ? ChatChannel::World
           : has("family") ? ChatChannel::Family
           : has("team")   ? ChatChannel::Team
                           : ChatChannel::Cross;
}

void send(const ChatMessage& message) {
    const char* needsLevel = message.channel == ChatChannel::Near      ? "附近"
                             : message.channel == ChatChannel::Private ? "私聊"
                             : message.channel == ChatChannel::World   ? "世界"
                                                                       : nullptr;
    if (needsLevel && myRole().attr.level < kSpeakingLevel)
        return NotifyOnScreen::add(std::string(needsLevel) + "频道发言需" + std::to_string(kSpeakingLevel) + "级以上");
    const std::string text = HtmlUtil::replaceHtmlExpression(message.msg);
    if (message.channel == ChatChannel::Near)
        ProtoManager::send(m_bubble_send_tos{.msg = text, .shield = message.shield});
    else if (message.channel == ChatChannel::Private)
        ProtoManager::send(
            m_chat_in_pairs_tos{.to_rolename = message.privateChatName, .msg = text, .shield = message.shield});
    else
        ProtoManager::send(m_chat_in_channel_tos{.channel_sign = ChatModel::getChannelSignByChannel(message.channel),
                                                 .shield = message.shield,
                                                 .msg = text});
}

/// The message with its emote codes as markup.
template <class M>
M prepared(const M& m) {
    M out = m;
    out.msg = HtmlUtil::createHtmlExpression(m.msg);
    return out;
}

}  // namespace

MODULE(chat) {
    Dispatcher::addEventListener(EventType::SEND_CHAT_MESSAGE, send);
    ProtoManager::addListenServer([](const m_chat_in_channel_toc& m) {
        if (!Helper::errorHandler(m.succ, m.reason)) return;
        const ChatChannel channel = channelOf(m.channel_sign);
        if (channel == ChatChannel::Cross ? DataGlobal().is_cross_server : model().isReceived(channel))
            model().onChatInChannel(prepared(m));
    });
    ProtoManager::addListenServer([](const m_chat_in_pairs_toc& m) {
        if (!model().isReceived(ChatChannel::Private)) return NotifyOnScreen::add("您已屏蔽私聊频道");
        if (Helper::errorHandler(m.succ, m.reason)) model().onChatInPairs(prepared(m));
    });
    ProtoManager::addListenServer([](const m_bubble_msg_toc& m) {
        if (model().isReceived(ChatChannel::Near)) model().onBubbleMessage(prepared(m));
    });
    ProtoManager::addListenServer([](const m_broadcast_laba_toc& m) {
        auto shown = m;
        shown.content = HtmlUtil::createHtmlExpression(m.content);
        model().onLabaShowOff(shown);
    });
    ProtoManager::addListenServer([](const m_broadcast_general_toc& m) {
        if (model().isReceived(ChatChannel::System)) model().onBroadcast(m.content);
    });
}
