#include "gameconfig/answer.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "proto/answer.h"
#include "tests/harness/TestClient.h"

namespace {

struct Quiz : testing::Test {
    TestClient client{inGame(level(20))};
    Quiz() { GameGlobal().map.mapId = 300001; }
    void ask(int question = 1) {
        client.receive(m_answer_question_toc{.npc_id = 7, .question_id = question});
        client.frames(30);
    }
    bool isOpen() { return client.tree().find("AnswerView") != std::string::npos; }
};

TEST_F(Quiz, OneAnswerHoweverOftenOneTaps) {
    ask();
    client.receive(m_answer_submit_toc{.result = 1});
    EXPECT_TRUE(isOpen()) << "that was about the question before";
    const std::string second = "AnswerView/" + std::string(gameconfig::answer[1]->selection_2);
    client.tap(second);
    const auto sent = client.sent<m_answer_submit_tos>();
    EXPECT_EQ(sent.npc_id, 7);
    EXPECT_EQ(sent.question_id, 1);
    EXPECT_EQ(sent.answer, 2);
    client.tap(second);
    client.tap("AnswerView/" + std::string(gameconfig::answer[1]->selection_1));
    EXPECT_TRUE(client.allSent<m_answer_submit_tos>().empty());
    client.receive(m_answer_submit_toc{.result = 1});
    client.frames(30);
    EXPECT_FALSE(isOpen());
}

TEST_F(Quiz, TooLateFromSixSecondsOn) {
    ask();
    client.receive(m_answer_ready_notify_toc{.left_seconds = 10});
    EXPECT_TRUE(isOpen());
    client.receive(m_answer_ready_notify_toc{.left_seconds = 5});
    client.frames(30);
    EXPECT_FALSE(isOpen());
    ask(99999);
    EXPECT_FALSE(isOpen()) << "a question that nobody knows";
}

TEST_F(Quiz, ItsWindowsEndWithTheMap) {
    ask();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_RANK_VIEW, kOpen);
    client.frames(30);
    GameGlobal().map.mapId = kCity;
    Dispatcher::dispatchEvent(EventType::MAP_ENTER);
    client.frames(30);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(client.tree().find("AnswerRankView"), std::string::npos);
}

TEST_F(Quiz, NewsTellOnlyWhatChanged) {
    client.receive(m_answer_info_toc{.my_score = 103, .my_rank = 2, .ranks = {{1, "甲", 120}}});
    client.receive(m_answer_info_toc{.my_score = 101});
    const auto& now = AnswerModel::getInstance().standing;
    EXPECT_EQ(now.my_score, 101);
    EXPECT_EQ(now.my_rank, 2);
    EXPECT_EQ(now.ranks.size(), 1u);
}

}  // namespace
