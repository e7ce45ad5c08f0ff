#pragma once
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "gamecore/common/AskOnce.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/chat.h"

/// What was said in this run, per channel and all together, thirty lines each.
class ChatModel : public BaseModel<ChatModel> {
public:
    static constexpr size_t kKept = 30;

    const std::deque<ChatRecord>& getRecord(ChatChannel channel) { return records_[channel]; }
    const std::deque<ChatRecord>& getAllChatRecord() const { return all_; }
    Signal<const ChatRecord&> chatRecord;

    /// Files a line and shows it on the main screen.
    void onChatInChannel(const m_chat_in_channel_toc& m);
    void onChatInPairs(const m_chat_in_pairs_toc& m);
    void onBubbleMessage(const m_bubble_msg_toc& m);
    void onBroadcast(const std::string& markup);
    void addSystemMessage(ChatRecord record);
    void addSystemMessageManul(const std::string& markup);  // the client's own; only the window shows it
    void onLabaShowOff(const m_broadcast_laba_toc& m);

    std::optional<ChatRecord> getMsgFromTmpLabaRecord();  // the oldest that nobody has seen
    bool isHaveNextTmpLabaRecord() const { return !laba_.empty(); }
    bool getMyPrivateList(const std::string& name) const { return partners_.contains(name); }

    /// The player's switches by channel; on until he turned them off.
    bool isReceived(ChatChannel channel) const;
    void setReceived(ChatChannel channel, bool on);

    /// Another role reads nothing of what the former one, his guild and his team have said.
    void forget();

    static std::string getChannelSignByChannel(ChatChannel channel);
    /// Why he may not speak there yet. Empty: he may.
    static std::string whyTooYoung(ChatChannel channel);

    ChatChannel lastChannel = ChatChannel::System;  // that the window showed
    std::deque<std::string> labaHistory;            // shouted in this run, newest first
    AskOnce itemAsked;                              // one card for two quick taps on a shown item

private:
    void add(ChatRecord record, bool show = true);
    std::map<ChatChannel, std::deque<ChatRecord>> records_;
    std::deque<ChatRecord> all_, laba_;
    std::set<std::string> partners_;
};
