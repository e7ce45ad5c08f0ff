#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/TalkPad.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "proto/chat.h"
#include "tests/harness/TestClient.h"

using VoiceController::End;

namespace {

/// A member of a guild with a phone that understands him.
struct Voice : testing::Test {
    Voice() : client{{.role = level(50), .phone = "android", .edition = "nyra_store_1"}} {
        myRole().base.family_id = 7;
        client.receive(m_chat_auth_toc{.chat_tokens = {"token"}});
    }
    void speak(float seconds, End end = End::Stop) {
        VoiceController::openView();
        client.seconds(seconds);
        VoiceController::closeView(end);
        client.frames();
    }
    /// The server names what was understood.
    void name(const std::string& guid) {
        client.receive(m_chat_req_voice_toc{
            .succ = true, .local_voice_id = client.sent<m_chat_req_voice_tos>().local_voice_id, .voice_guid = guid});
    }
    int count(const char* method) {
        return int(std::count_if(phone.calls.begin(), phone.calls.end(), [&](auto& c) { return c.method == method; }));
    }
    static bool sees(const char* text) { return Drive::find(text); }
    TestClient client;
    StandInPhone& phone = StandInPhone::here();
};

TEST_F(Voice, IsSentWithItsWords) {
    speak(1.2f);
    phone.press("听懂了");
    name("abc-1");
    EXPECT_TRUE(phone.last("doPutVoice")->value(1).ends_with("/voice/abc-1.amr"));
    phone.press("上传成功");
    const auto line = client.sent<m_chat_in_channel_tos>();
    EXPECT_EQ(line.channel_sign + " " + line.voice_guid + " " + std::to_string(line.voice_len),
              "channel_family_7 abc-1 2");
    EXPECT_EQ(line.msg, "今晚八点攻城，大家准时集合");
    VoiceController::openView();
    client.frames(2);
    EXPECT_FALSE(sees("VoiceView")) << "not again within five seconds";
    VoiceController::playVoice("abc-1");
    EXPECT_EQ(count("playVoice"), 1) << "the own voice is here already";
}

TEST_F(Voice, IsDroppedWhenTooShortOrLeft) {
    speak(0.9f);
    speak(3, End::Cancel);
    EXPECT_EQ(count("startFeskoRecognize"), 0);
    EXPECT_EQ(count("deleteFile"), 2);
    VoiceController::openView();
    client.seconds(15.5f);
    EXPECT_FALSE(sees("VoiceView"));
    EXPECT_EQ(count("startFeskoRecognize"), 1) << "what the countdown ends is sent";
    phone.press("没听清");
    client.frames(2);
    EXPECT_TRUE(sees("无效的语音!"));
    VoiceController::openView();
    client.seconds(3);
    phone.press("一直没声音");
    client.frames(2);
    EXPECT_TRUE(sees("静音时间过长，录音结束"));
    EXPECT_EQ(count("startFeskoRecognize"), 2) << "what was said before the silence is sent";
    EXPECT_TRUE(client.allSent<m_chat_req_voice_tos>().empty());
}

TEST_F(Voice, LettingGoDoesWhatThePictureTold) {
    const Vec2 corner{300, 300};
    LayerManager().topLayer->addChild(
        make<TalkPad>(TalkPad::Look{"#common/commonBtn1.png", "#common/greenBtn1.png", {200, 50}, ""}), corner);
    const struct {
        Vec2 to;
        int sent, dropped;
    } cases[] = {{{210, 60}, 1, 0}, {{100, 120}, 1, 1}};
    for (const auto& c : cases) {
        Touches::down(0, corner + Vec2{100, 25});
        client.seconds(2);
        Touches::move(0, corner + c.to);
        Touches::up(0, corner + c.to);
        EXPECT_EQ(count("startFeskoRecognize"), c.sent) << c.to.y;
        EXPECT_EQ(count("deleteFile"), c.dropped) << c.to.y;
    }
    Touches::down(0, corner + Vec2{100, 25});
    client.seconds(2);
    Touches::cancelAll();  // the phone rings
    EXPECT_FALSE(Drive::find("VoiceView"));
    client.seconds(15);
    EXPECT_EQ(count("startFeskoRecognize"), 1);
    EXPECT_EQ(count("deleteFile"), 2);
}

TEST_F(Voice, TwoInARowKeepTheirOwnWordsAndLengths) {
    speak(2);
    speak(4);
    Bridge::tell("VoiceController.onVoiceResult", "第一句");
    Bridge::tell("VoiceController.onVoiceResult", "第二句");
    const auto names = client.allSent<m_chat_req_voice_tos>();
    ASSERT_EQ(names.size(), 2u);
    for (const int i : {1, 0})  // the answers come the other way round
        client.receive(m_chat_req_voice_toc{
            .succ = true, .local_voice_id = names[size_t(i)].local_voice_id, .voice_guid = i ? "b" : "a"});
    EXPECT_EQ(count("doPutVoice"), 1) << "one after the other";
    phone.press("上传成功");
    client.frames(2);
    phone.press("上传失败");
    client.frames(2);
    EXPECT_TRUE(sees("语音发送失败"));
    const auto lines = client.allSent<m_chat_in_channel_tos>();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].msg + lines[0].voice_guid + std::to_string(lines[0].voice_len), "第二句b4");
}

TEST_F(Voice, WhatThePhoneForgetsHoldsUpNothing) {
    speak(2);
    speak(2);
    EXPECT_EQ(count("startFeskoRecognize"), 1) << "one after the other";
    client.seconds(20);
    speak(2);
    EXPECT_EQ(count("startFeskoRecognize"), 2);
    phone.press("听懂了");
    name("own");
    const auto play = [&] {
        VoiceController::playVoice("own");
        return count("playVoice");
    };
    EXPECT_EQ(play(), 1);
    EXPECT_EQ(play(), 1) << "it is still heard";
    client.seconds(21);
    EXPECT_EQ(play(), 2);
}

TEST(VoiceToken, WithoutItNothingIsRecorded) {
    TestClient client{{.role = level(50), .phone = "android", .edition = "nyra_store_1"}};
    client.receive(m_chat_auth_toc{.chat_tokens = {""}});
    VoiceController::openView();
    client.seconds(2);
    EXPECT_TRUE(Drive::find("VoiceView"));
    VoiceController::closeView(End::Stop);
    for (const char* never : {"setAccessToken", "startRecord", "startFeskoRecognize"})
        EXPECT_FALSE(StandInPhone::here().last(never)) << never;
}

TEST_F(Voice, OfOthersIsFetchedAndANameIsNoPath) {
    for (const char* bad : {"", "../settings", "a/b", "a.b", "a b"}) VoiceController::playVoice(bad);
    EXPECT_EQ(count("doGetVoice"), 0);
    VoiceController::playVoice("theirs");
    VoiceController::playVoice("theirs");
    EXPECT_EQ(count("doGetVoice"), 1);
    phone.press("下载失败");
    client.frames(2);
    VoiceController::playVoice("theirs");
    EXPECT_EQ(count("doGetVoice"), 2) << "another touch tries again";
    client.receive(m_chat_in_channel_toc{.succ = true,
                                         .channel_sign = "channel_family_7",
                                         .role_info = {.roleid = 5, .rolename = "张三"},
                                         .msg = "在",
                                         .voice_guid = "theirs"});
    EXPECT_TRUE(VoiceController::getUnread("theirs"));
    phone.press("下载成功");
    EXPECT_EQ(count("playVoice"), 1);
    EXPECT_FALSE(VoiceController::getUnread("theirs"));
    speak(2);
    phone.press("听懂了");
    name("../../x");
    EXPECT_EQ(count("renameFile"), 0);
}

}  // namespace
