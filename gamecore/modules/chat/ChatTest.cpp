/*
 * Checks what the chat keeps, shows and sends, without opening the chat window. Lines arrive as
 * server messages through a test client, and the player's own go out as SEND_CHAT_MESSAGE events.
 * The tests then read the model's records, the messages sent or, for loudspeaker texts, the main
 * interface. The player starts at level 44, one below what the world channel asks for.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "tests/harness/TestClient.h"

namespace {

struct Chat : testing::Test {
    // The channel is given as the part of the sign after "channel_", so a guild needs its number
    // with it, as in "family_0".
    void say(const std::string& channel, const std::string& text, const std::string& name = "张三",
             bool notice = false) {
        client.receive(m_chat_in_channel_toc{.succ = true,
                                             .channel_sign = "channel_" + channel,
                                             .role_info = {.roleid = 5, .rolename = name},
                                             .msg = text,
                                             .system_flag = notice});
    }
    TestClient client{inGame(level(44))};
    ChatModel& model = ChatModel::getInstance();
};

// The guild gets 31 lines and a notice, 32 in all, and keeps the newest 30 with the notice last.
// The joint record is offered 20 + 31 = 51 lines, keeps 30 and leaves the notice out.
TEST_F(Chat, KeepsThirtyLinesOfAChannelAndOfAll) {
    for (int i = 0; i < 20; ++i) say("world", std::to_string(i));
    for (int i = 0; i < 31; ++i) say("family_0", std::to_string(i));
    say("family_0", "有人捐献", "", true);
    EXPECT_EQ(model.getRecord(ChatChannel::World).size(), 20u);
    EXPECT_EQ(model.getRecord(ChatChannel::Family).size(), 30u);
    EXPECT_EQ(model.getAllChatRecord().size(), 30u);
    EXPECT_NE(model.getRecord(ChatChannel::Family).back().contentmsg.find("有人捐献"), std::string::npos);
    EXPECT_EQ(model.getAllChatRecord().back().contentmsg.find("有人捐献"), std::string::npos)
        << "notices stay in their channel";
}

TEST_F(Chat, ANameNeverBecomesMarkup) {
    const std::string evil = "a<b href='x'>\"";
    say("world", "你好", evil);
    client.receive(m_chat_in_pairs_toc{.succ = true, .from_role_info = {.roleid = 5, .rolename = evil}, .msg = "你好"});
    client.receive(m_bubble_msg_toc{.actor_id = 5, .actor_name = evil, .msg = "你好"});
    // Titles have markup of their own, so only "<b", the piece the name would bring in, is looked
    // for, and only in lines of speaker 5.
    for (const ChatRecord& record : model.getAllChatRecord())
        EXPECT_TRUE(record.speakerId != 5 || record.titlemsg.find("<b") == std::string::npos) << record.titlemsg;
    say("world", evil + "来了", evil);
    // Each of the characters <, ', > and " turns into one star, which makes three in a row after
    // the x.
    EXPECT_NE(model.getRecord(ChatChannel::World).back().contentmsg.find("a*b href=*x***来了"), std::string::npos);
}

TEST_F(Chat, SwitchedOffChannelsAreSilent) {
    model.setReceived(ChatChannel::World, false);
    say("world", "听不见");
    // This channel was not switched off. It is silent because the player is not on a cross server,
    // and setting that flag is enough to open it.
    say("cross", "也听不见");
    EXPECT_TRUE(model.getRecord(ChatChannel::World).empty());
    EXPECT_TRUE(model.getRecord(ChatChannel::Cross).empty());
    DataGlobal().is_cross_server = true;
    say("cross", "听得见");
    EXPECT_EQ(model.getRecord(ChatChannel::Cross).size(), 1u);
}

TEST_F(Chat, NewcomersSpeakToTheirGuildOnly) {
    const auto send = [](ChatChannel channel) {
        Dispatcher::dispatchEvent(EventType::SEND_CHAT_MESSAGE, ChatMessage{.channel = channel, .msg = "$01"});
    };
    // At level 44 none of the three lets a line out, while the guild below asks for membership and
    // not for this level.
    for (const ChatChannel channel : {ChatChannel::World, ChatChannel::Near, ChatChannel::Private}) send(channel);
    EXPECT_TRUE(client.allSent<m_chat_in_channel_tos>().empty());
    EXPECT_TRUE(client.allSent<m_bubble_send_tos>().empty());
    EXPECT_TRUE(client.allSent<m_chat_in_pairs_tos>().empty());
    myRole().base.family_id = 52;
    send(ChatChannel::Family);
    const auto sent = client.sent<m_chat_in_channel_tos>();
    EXPECT_EQ(sent.channel_sign, "channel_family_52");
    // An emote is typed with $ and sent with &.
    EXPECT_EQ(sent.msg, "&01");
    myRole().attr.level = 45;
    send(ChatChannel::World);
    EXPECT_EQ(client.sent<m_chat_in_channel_tos>().channel_sign, "channel_world");
}

TEST_F(Chat, ALoudspeakerTextRunsThreeTimesOrUntilAnotherWaits) {
    const auto shout = [&](const char* text) {
        client.receive(m_broadcast_laba_toc{.role_info = {.roleid = 5, .rolename = "张三"}, .content = text});
    };
    const auto shows = [&](const char* text) { return client.tree("MainUIChatView").find(text) != std::string::npos; };
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.receive(m_broadcast_laba_toc{.type = 1, .content = "不是玩家"});
    EXPECT_EQ(model.getRecord(ChatChannel::Laba).size(), 1u);
    EXPECT_TRUE(model.getAllChatRecord().empty()) << "no bubble without words";
    shout("一");
    // A text alone is still there after 29 seconds and gone after 31, so its three runs take about
    // ten seconds each.
    client.seconds(29);
    EXPECT_TRUE(shows("一"));
    client.seconds(2);
    EXPECT_FALSE(shows("一"));
    shout("二");
    client.seconds(5);
    // The new text waits for the current run to end: the old one still shows 9 seconds after its
    // start, and the new one has taken over at 11.
    shout("三");
    client.seconds(4);
    EXPECT_TRUE(shows("二"));
    client.seconds(2);
    EXPECT_TRUE(shows("三"));
}

}  // namespace
