/*
 * Turns the server's chat messages into ChatRecords and keeps them. The handlers write tag, title
 * and words as markup; add then files the record under its channel and in the common list, tells
 * the listeners of chatRecord and, unless told otherwise, has the main screen show it.
 * Loudspeakers also wait in laba_ until getMsgFromTmpLabaRecord takes them out one by one. The
 * switches for receiving are only stored and read here: add files a line whatever they say.
 */
#include "gamecore/modules/chat/ChatModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gameconfig/titleVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/role/RoleModel.h"

using ChatMarkup::bracketed, ChatMarkup::cleaned, ChatMarkup::colored, ChatMarkup::somebody;

namespace {

// The space is there without a VIP level, too; level 0 gives nothing else.
std::string vipMark(int level) { return (level > 0 ? colored("VIP" + std::to_string(level), "#FFD700") : "") + " "; }

/// The weightiest title that may be seen.
std::string titleMark(const std::vector<int32_t>& ids) {
    const titleVORow* best = nullptr;
    for (const int id : ids) {
        const auto* row = gameconfig::titleVO[id];
        // Titles with isvisible 2 or weight 0 are passed over. Of equal weights the first one
        // stays: with 5, 9 and 9 it is the second title.
        if (row && row->isvisible != 2 && row->weight != 0 && (!best || row->weight > best->weight)) best = row;
    }
    return best ? colored("★" + std::string(best->name) + "★", "#" + std::string(best->color)) : "";
}

/// He may speak of himself: his name is no markup there either.
std::string withCleanName(std::string text, const std::string& name) {
    const std::string clean = cleaned(name);
    // An empty name returns here as well; the loop below would find it at every place and never
    // get on. The rest of the text is left alone, since it can hold wanted markup such as the link
    // to a position.
    if (clean == name) return text;
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + name.size()))
        text.replace(at, name.size(), clean);
    return text;
}

struct Tone {
    const char *sign, *tag, *tagColor, *bodyColor;
    ChatChannel channel;
};
// The sign is searched for within the channel_sign of a message, so "channel_family_12" finds
// "family". The first match in this order counts.
constexpr Tone kTones[] = {{"world", "【世】", "#f39800", "#f39800", ChatChannel::World},
                           {"family", "【行】", "#8cf72e", "#8cf72e", ChatChannel::Family},
                           {"team", "【队】", "#37b1ff", "#37b1ff", ChatChannel::Team},
                           {"cross", "【跨】", "#12CC12", "#f39800", ChatChannel::Cross}};

// These words are part of the keys in the settings, their spelling included. With a changed one
// the stored choice would no longer be found and the switch would be on again. Null stands for a
// channel that has no switch.
const char* switchName(ChatChannel channel) {
    switch (channel) {
        case ChatChannel::World:
            return "isRecvWorldMsg";
        case ChatChannel::Family:
            return "isRecvFamilyMsg";
        case ChatChannel::Team:
            return "isRecvTeamMsg";
        case ChatChannel::System:
            return "isRecvSystomMsg";
        case ChatChannel::Near:
            return "isRecvNormalMsg";
        case ChatChannel::Private:
            return "isRecvPrivateMsg";
        default:
            return nullptr;
    }
}
// Call this only for a channel with a switch, because a null name must not be appended. Role 12
// and World give "1212isRecvWorldMsg", so each role on a device has its own switches.
std::string switchKey(ChatChannel channel) {
    const std::string id = std::to_string(DataGlobal().myId);
    return id + id + switchName(channel);  // the form that devices have stored
}

}  // namespace

void ChatModel::add(ChatRecord record, bool show) {
    // The new line goes in first and then the oldest leaves: the 31st pushes out the first.
    const auto keep = [&](std::deque<ChatRecord>& list) {
        list.push_back(record);
        if (list.size() > kKept) list.pop_front();
    };
    keep(records_[record.channel]);
    // Silent records stay in their channel's list but do not enter the common one.
    if (!record.silent) keep(all_);
    // Listeners are told after the filing, so they find the line in the lists already.
    chatRecord(record);
    if (show) Dispatcher::dispatchEvent(EventType::MAINUI_CHATMESSAGE_ADD, record);
}

void ChatModel::onChatInChannel(const m_chat_in_channel_toc& m) {
    const auto tone = std::find_if(std::begin(kTones), std::end(kTones),
                                   [&](auto& t) { return m.channel_sign.find(t.sign) != std::string::npos; });
    // A message whose sign fits no tone is dropped.
    if (tone == std::end(kTones)) return;
    const p_chat_role& who = m.role_info;
    // The flag counts in the guild channel only. A notice gets no title and speaker id 0, so
    // newChatLine draws it as an announcement, and its words are taken as they come.
    const bool isNotice = tone->channel == ChatChannel::Family && m.system_flag;
    add({.channel = tone->channel,
         .channeltag = colored(tone->tag, tone->tagColor),
         .titlemsg = isNotice ? ""
                              : (tone->channel == ChatChannel::World || tone->channel == ChatChannel::Family
                                     ? vipMark(who.super_vip_level)
                                     : "") +
                                    titleMark(who.titles) + bracketed(who.rolename, who.roleid),
         .contentmsg = colored(isNotice ? m.msg : withCleanName(m.msg, who.rolename), tone->bodyColor),
         .speakerId = isNotice ? 0 : who.roleid,
         .speaker = who.rolename,
         .head = who.head,
         .vip = who.vip,
         .silent = isNotice,
         .voice_guid = m.voice_guid,
         .voice_len = m.voice_len});
}

void ChatModel::onChatInPairs(const m_chat_in_pairs_toc& m) {
    if (m.msg.empty()) return;
    // The player's own messages arrive here as well. The title then names the one he wrote to,
    // while the record's speaker remains the sender.
    const bool mine = m.from_role_info.roleid == DataGlobal().myId;
    const p_chat_role& other = mine ? m.to_role_info : m.from_role_info;
    // The shown name may keep its quotes; somebody cleans the one in the link fully.
    const std::string name = colored(somebody(cleaned(other.rolename, false), other.rolename, other.roleid), "#ffffff");
    // Whoever has written to the player is remembered, so that ChatPage::send lets him answer
    // below the VIP level that private chat asks for.
    partners_.insert(m.from_role_info.rolename);
    add({.channel = ChatChannel::Private,
         .channeltag = colored("【私】", "#e27fff"),
         .titlemsg = mine ? colored("你对", "#ff4a79") + name + colored("说：", "#ff4a79")
                          : name + colored("对你说：", "#ff4a79"),
         .contentmsg = colored(m.msg, "#ff4a79"),
         .speakerId = m.from_role_info.roleid,
         .speaker = m.from_role_info.rolename,
         .head = m.from_role_info.head});
}

void ChatModel::onBubbleMessage(const m_bubble_msg_toc& m) {
    if (m.msg.empty()) return;
    add({.channel = ChatChannel::Near,
         .channeltag = colored("【近】", "#e1c59d"),
         .titlemsg = bracketed(m.actor_name, m.actor_id, false),
         .contentmsg = colored(m.msg, "#e1c59d"),
         .speakerId = m.actor_id,
         .speaker = m.actor_name,
         .head = m.actor_head});
}

void ChatModel::onBroadcast(const std::string& markup) {
    // Filed with the World lines under the system's tag. It names no speaker and is drawn as an
    // announcement.
    add({.channel = ChatChannel::World, .channeltag = colored("【系统】", "#f39800"), .contentmsg = markup});
}

void ChatModel::addSystemMessage(ChatRecord record) {
    // Whatever channel the caller has set is overwritten.
    record.channel = ChatChannel::System;
    if (!record.contentmsg.empty()) add(std::move(record));
}
void ChatModel::addSystemMessageManul(const std::string& markup) {
    if (!markup.empty()) add({.channel = ChatChannel::System, .contentmsg = markup}, false);
}

void ChatModel::forget() {
    // The lists are emptied but stay in the map, so references that getRecord has given out remain
    // valid. The switches need no reset, as their keys hold the role's id.
    for (auto& [channel, lines] : records_) lines.clear();
    all_.clear(), laba_.clear(), partners_.clear(), labaHistory.clear();
    lastChannel = ChatChannel::System;
}

void ChatModel::onLabaShowOff(const m_broadcast_laba_toc& m) {
    const p_chat_role& who = m.role_info;
    ChatRecord record{.channel = ChatChannel::Laba,
                      .speakerId = who.roleid,
                      .speaker = who.rolename,
                      .head = who.head,
                      .vip = who.vip,
                      .silent = m.type != 0};  // no player's: it has nothing to read
    if (m.type == 0) {
        record.titlemsg = vipMark(who.super_vip_level) + bracketed(who.rolename, who.roleid);
        record.contentmsg = m.content;
    }
    // The queue gets its copy before the record is moved away, and the event comes last so that
    // whoever handles it finds the queue filled. Loudspeakers of another type are queued as well,
    // with neither title nor words.
    laba_.push_back(record);
    add(std::move(record), false);
    Dispatcher::dispatchEvent(EventType::CHAT_LABA_DISPLAY);
}

// The record leaves the queue for good; it can still be read in the Laba channel's list while it
// is among the last thirty.
std::optional<ChatRecord> ChatModel::getMsgFromTmpLabaRecord() {
    if (laba_.empty()) return {};
    ChatRecord first = std::move(laba_.front());
    laba_.pop_front();
    return first;
}

bool ChatModel::isReceived(ChatChannel channel) const {
    // A channel without a switch is received in any case, and testing that first keeps switchKey
    // from a null name.
    return !switchName(channel) || Settings::getBool(switchKey(channel), true);
}
void ChatModel::setReceived(ChatChannel channel, bool on) {
    if (switchName(channel)) Settings::setBool(switchKey(channel), on);
}

std::string ChatModel::whyTooYoung(ChatChannel channel) {
    constexpr int kSpeakingLevel = 45;
    const char* name = channel == ChatChannel::Near      ? "附近"
                       : channel == ChatChannel::Private ? "私聊"
                       : channel == ChatChannel::World   ? "世界"
                                                         : nullptr;
    // Level 44 gets the reason, 45 may speak. Channels other than these three have no such limit.
    if (!name || myRole().attr.level >= kSpeakingLevel) return {};
    return name + std::string("频道发言需") + std::to_string(kSpeakingLevel) + "级以上";
}
// Family 12 gives "channel_family_12", in which onChatInChannel finds its sign again. Channels
// without a sign of this kind give an empty text.
std::string ChatModel::getChannelSignByChannel(ChatChannel channel) {
    switch (channel) {
        case ChatChannel::Family:
            return "channel_family_" + std::to_string(myRole().base.family_id);
        case ChatChannel::World:
            return "channel_world";
        case ChatChannel::Cross:
            return "channel_cross";
        default:
            return {};
    }
}
