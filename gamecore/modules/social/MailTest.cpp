/*
 * Plays the server to a test client: messages are fed in, buttons and letters are tapped by their
 * words, and the checks look at the model and at the requests that went out. The fixture enters
 * the game before each test. Where a letter is read, the list comes first, then a tap, then the
 * answer from show, as the page shows a letter only once it is chosen.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/MailModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPotion = 24000101;

struct Letters : testing::Test {
    TestClient client{inGame(level(60))};
    const std::string me = myRole().base.role_name;
    MailModel& model = MailModel::getInstance();

    // The id serves as send_time, so a higher id is a newer letter. State 1 is unread, 2 read and
    // 3 taken; the type is left out, and the titles expected below are those of private letters.
    p_letter_simple from(const std::string& sender, int64_t id, int state = 1, bool isFull = false) {
        return {.id = id,
                .sender = sender,
                .receiver = sender == me ? "乙" : me,
                .state = state,
                .send_time = id,
                .is_have_goods = isFull};
    }
    void open(LetterWindow::Tab tab, const std::string& name = {}) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, LetterWindow{{.index = tab}, name});
        client.frames(30);
    }
    // Answers a request to open, as the server would. State 2 is read but not taken, so goods in
    // the letter still keep it from being deleted.
    void show(int64_t id, std::vector<p_goods> goods = {}, const std::string& sender = "甲") {
        client.receive(m_letter_open_toc{
            .succ = true,
            .result = {.id = id, .sender = sender, .state = 2, .letter_content = "信", .goods_list = goods}});
        client.frames(5);
    }
    std::vector<int64_t> ids() {
        std::vector<int64_t> all;
        for (auto& letter : model.simple_mail_list) all.push_back(letter.id);
        return all;
    }
};

TEST_F(Letters, TheReminderShowsWhatOthersSentAndIsNotSettled) {
    const int city = GameGlobal().map.mapId;
    const struct {
        const char* what;
        std::vector<p_letter_simple> letters;
        bool isSettled;
    } cases[] = {{"none", {}, true},
                 {"unread", {from("甲", 1)}, false},
                 {"only own ones", {from(me, 1), from(me, 2, 2, true)}, true},
                 {"read, but full", {from("甲", 1, 2, true)}, false},
                 {"read and empty", {from("甲", 1, 2), from("乙", 2, 3)}, true}};
    // The last case is settled, so it takes down a reminder pushed by an earlier one, and the plot
    // below starts without any.
    for (const auto& c : cases) {
        client.receive(m_letter_get_toc{.letters = c.letters});
        EXPECT_EQ(model.checkMailList(), c.isSettled) << c.what;
    }
    LayerManager().windowLayer->addChild(make<MainUIPushView>());
    const auto go = [](int map) {
        // The id has to change before the event, because leaveMap reads it from there.
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    };
    go(100005);
    // In the plot letter_send adds the letter, but remind sets isHeldBack instead of pushing. Back
    // in the city leaveMap clears the flag and pushes, as letter 9 is still unread.
    client.receive(m_letter_send_toc{.succ = true, .letter = from("甲", 9)});
    EXPECT_EQ(ids().back(), 9) << "it joins the list, at its end";
    EXPECT_FALSE(Drive::find("push1")) << "nothing disturbs the story";
    go(city);
    EXPECT_TRUE(Drive::find("push1")) << "then it is told";
}

TEST_F(Letters, UnreadOnesFirstThenTheNewest) {
    // Letters 3 and 1 are unread, 5 and 4 are read, and each pair comes newest first. The own
    // letter 5 thus stands third and is named after its receiver.
    client.receive(m_letter_get_toc{.letters = {from("甲", 4, 2), from("甲", 1), from(me, 5, 2), from("甲", 3)}});
    EXPECT_EQ(ids(), (std::vector<int64_t>{3, 1, 5, 4}));
    EXPECT_EQ(model.simple_mail_list[2].title, "您发给乙的信件");
    EXPECT_EQ(model.simple_mail_list[0].title, "甲发给您的信件");
}

TEST_F(Letters, OnlyWhatTheServerDeletedIsGone) {
    open(LetterWindow::Read);
    client.receive(m_letter_get_toc{.letters = {from("甲", 3, 2), from("丙", 2, 2), from("丁", 1, 2)}});
    client.frames(5);
    client.tap("MailReadPage/丙发给您的信件");
    EXPECT_EQ(client.sent<m_letter_open_tos>().letter_id, 2);
    // With succ left out this is a refusal. The letter is chosen but has not come, so choose asks
    // once more at the next tap.
    client.receive(m_letter_open_toc{.reason = "稍后再试"});
    client.tap("MailReadPage/丙发给您的信件");
    EXPECT_EQ(client.sent<m_letter_open_tos>().letter_id, 2) << "it is asked for again";
    show(2);
    client.tap("MailReadPage/删 除");
    EXPECT_EQ(client.sent<m_letter_delete_tos>().letters.at(0).letter_id, 2);
    client.receive(m_letter_delete_toc{.reason = "稍后再试"});
    EXPECT_EQ(ids().size(), 3u);
    // Two letters stay and row_ is 2, so refresh selects row 2, which is now letter 1, and
    // choosing it sends the request checked below.
    client.receive(m_letter_delete_toc{.succ = true, .letters = {{.letter_id = 2}}});
    client.frames(5);
    EXPECT_EQ(ids(), (std::vector<int64_t>{3, 1}));
    EXPECT_EQ(client.sent<m_letter_open_tos>().letter_id, 1) << "near the end the last one is next";
    show(1);
    client.tap("MailReadPage/删 除");
    EXPECT_TRUE(client.allSent<m_letter_delete_tos>().empty()) << "a hurried thumb meant the other one";
}

TEST_F(Letters, TakingWhatIsInItStaysWithTheLetter) {
    open(LetterWindow::Read);
    client.receive(m_letter_get_toc{.letters = {from("甲", 3), from("丙", 2, 1, true)}});
    client.frames(5);
    client.tap("MailReadPage/丙发给您的信件");
    const p_goods potion{.id = 70, .typeid_ = kPotion, .num = 2}, sword{.id = 71, .typeid_ = kPotion, .num = 1};
    show(2, {potion, sword});
    // Takes out what was sent so far, so that the check further down sees only later requests.
    client.allSent<m_letter_open_tos>();
    client.tap("MailReadPage/删 除");
    EXPECT_TRUE(client.allSent<m_letter_delete_tos>().empty()) << "something is in it";
    for (int tap = 0; tap < 2; ++tap) client.tap("MailReadPage/提 取");
    const auto asked = client.allSent<m_letter_accept_goods_tos>();
    ASSERT_EQ(asked.size(), 1u) << "a second one would be refused";
    EXPECT_EQ(asked[0].letters.at(0).key, 2);
    client.receive(m_letter_accept_goods_toc{.succ = true, .goods_take = {potion}, .goods_list = {sword}});
    EXPECT_EQ(model.mail_info.goods_list.size(), 1u) << "no room for all";
    client.seconds(1);  // over a window one notice follows the other
    EXPECT_NE(client.tree().find("背包已满"), std::string::npos);
    // The first answer took the only request off the queue, so this one goes to the opened letter.
    // Nothing is left in goods_list, which empties the letter and makes it TAKEN.
    client.receive(m_letter_accept_goods_toc{.succ = true, .goods_take = {sword}});
    // the list comes in another order, with a new one on top
    client.receive(m_letter_get_toc{.letters = {from("丁", 9), from("甲", 3), from("丙", 2, 3)}});
    client.frames(5);
    // Letter 2 went from row 2 to row 3 and is found by its id, so the choice stays.
    EXPECT_TRUE(client.allSent<m_letter_open_tos>().empty()) << "no other one is opened";
    EXPECT_EQ(model.mail_info.id, 2);

    // Put in by hand to be an own letter; updateRecvMailGoods turns back before it touches the
    // goods.
    model.mail_info = {.id = 4, .sender = myRole().base.role_name, .goods_list = {potion}};
    client.receive(m_letter_accept_goods_toc{.succ = true, .goods_take = {sword}});
    EXPECT_EQ(model.mail_info.goods_list.size(), 1u) << "what he has sent himself is not his to take";
}

TEST_F(Letters, WhatIsTakenLateComesOutOfItsOwnLetter) {
    open(LetterWindow::Read);
    client.receive(m_letter_get_toc{.letters = {from("甲", 3, 1, true), from("丙", 2, 1, true)}});
    client.frames(5);
    client.tap("MailReadPage/丙发给您的信件");
    show(2, {{.id = 70, .typeid_ = kPotion, .num = 2}});
    client.tap("MailReadPage/提 取");
    client.tap("MailReadPage/甲发给您的信件");
    show(3, {{.id = 71, .typeid_ = kPotion, .num = 1}});
    // The queue names letter 2 while letter 3 is open, so goods 71 stay. If they were removed,
    // letter 3 would count as TAKEN and the deletion below would go out.
    client.receive(m_letter_accept_goods_toc{.succ = true, .goods_take = {{.id = 70}}});
    client.tap("MailReadPage/删 除");
    EXPECT_TRUE(client.allSent<m_letter_delete_tos>().empty()) << "its own goods are still in it";
}

TEST_F(Letters, OneTapSendsOneLetterAndARefusalKeepsIt) {
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 30}});
    client.receive(m_goods_update_toc{
        .goods = {{.id = 7, .typeid_ = kPotion, .num = 1, .bagid = 1, .position = 1},
                  {.id = 8, .typeid_ = kPotion, .num = 1, .bind = true, .bagid = 1, .position = 2}}});
    const std::string longest = "DragonSlayerXIV";  // that a name may be
    open(LetterWindow::Write, longest);
    client.tap("MailWritePage/send");
    EXPECT_TRUE(client.allSent<m_letter_p2p_send_tos>().empty()) << "nothing is written";
    // A space and angle brackets are typed on purpose: the text sent is expected without the space
    // and with stars for the brackets.
    client.type("MailWritePage/text", "你 好<b>");
    client.tap("MailWritePage/疗伤药");
    client.tap("MailWritePage/send");
    client.tap("MailWritePage/send");
    const auto sent = client.allSent<m_letter_p2p_send_tos>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].receiver, longest);
    EXPECT_EQ(sent[0].text, "你好*b*");
    ASSERT_EQ(sent[0].goods_list.size(), 1u);
    EXPECT_EQ(sent[0].goods_list[0].goods_id, 7);
    // A refusal signals answered(false), and the written text has to stay for another try.
    client.receive(m_letter_send_toc{.reason = "对方信箱已满"});
    client.tap("MailWritePage/send");
    EXPECT_EQ(client.sent<m_letter_p2p_send_tos>().text, "你好*b*");
    client.receive(m_letter_send_toc{.succ = true, .letter = from(me, 12, 2)});
    client.tap("MailWritePage/send");
    EXPECT_TRUE(client.allSent<m_letter_p2p_send_tos>().empty()) << "the page is empty again";
}

TEST_F(Letters, AnAnswerThatComesLateLeavesTheNextOneAlone) {
    open(LetterWindow::Write, "甲");
    client.type("MailWritePage/text", "一");
    client.tap("MailWritePage/send");
    open(LetterWindow::Write, "乙");
    client.type("MailWritePage/text", "二");
    // This answers the letter to 甲 while the one to 乙 is being written, whose text must stay.
    client.receive(m_letter_send_toc{.succ = true, .letter = from(me, 12, 2)});
    client.allSent<m_letter_p2p_send_tos>();
    client.tap("MailWritePage/send");
    EXPECT_EQ(client.sent<m_letter_p2p_send_tos>().text, "二");
}

TEST_F(Letters, AnotherRoleFindsNoneOfThem) {
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.receive(m_letter_get_toc{.letters = {from("甲", 1)}});
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_EQ(ids().size(), 1u) << "the same one comes back";
    // The same role kept its list above; with another role id the model is expected to hold no
    // letters.
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_TRUE(ids().empty());
}

}  // namespace
