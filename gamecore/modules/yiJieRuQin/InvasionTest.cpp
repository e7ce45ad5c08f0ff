/*
 * Checks the invasion at two levels. The first test calls the model's functions with fixed times;
 * the others run a client, feed it server messages and look at what it shows and sends. Together
 * they cover the texts of waves, the repeated asking, the countdown's tie to its map and the level
 * needed to enter.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"
#include "proto/invade.h"
#include "tests/harness/TestClient.h"

static std::vector<std::string> textsOf(const std::vector<p_invade_boss>& waves, int64_t now) {
    std::vector<std::string> texts;
    for (const auto& word : YiJieRuQinModel::words(waves, now)) texts.push_back(word.text);
    return texts;
}

TEST(Invasion, WavesInAllStates) {
    using Model = YiJieRuQinModel;
    using Texts = std::vector<std::string>;
    // Each wave lasts 270 seconds from its start, so one that starts at 300 ends at 570.
    const auto wave = [](int state, int64_t start) {
        return p_invade_boss{.state = state, .start_time = start, .end_time = start + 270};
    };
    // At 400 the present wave has 570 - 400 = 170 seconds, that is 02:50. As it counts already,
    // the next one shows no time.
    EXPECT_EQ(textsOf({wave(Model::Dead, 0), wave(Model::Here, 300), wave(Model::ToCome, 600)}, 400),
              (Texts{"已死亡", "02:50后逃脱", "未刷新"}));
    const std::vector all = {wave(Model::Escaped, 0), wave(Model::ToCome, 600), wave(Model::ToCome, 900)};
    // Nobody is here, so the first wave to come counts: 600 - 400 = 200 seconds, 03:20.
    EXPECT_EQ(textsOf(all, 400), (Texts{"已逃脱", "03:20后刷新", "未刷新"}));
    EXPECT_EQ(textsOf(all, 601), (Texts{"已逃脱", "00:00后刷新", "未刷新"})) << "it counts to its end";
    // The start is returned though 601 was already tried above: `nextTurn` knows no clock and
    // leaves the comparison to its caller.
    EXPECT_EQ(Model::nextTurn(all), 600);
    EXPECT_EQ(Model::nextTurn({wave(Model::Dead, 0)}), 0);
}

TEST(Invasion, AsksUntilWhatWasToComeHasCome) {
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = 850001;
    MapPanels::showFor(850001);
    const int64_t start = GameGlobal().serverTime + 5;
    p_invade_boss wave{
        .round = 1, .typeid_ = 51002101, .state = YiJieRuQinModel::ToCome, .start_time = start, .end_time = start + 60};
    client.receive(m_invade_info_toc{.boss_info = {wave}});
    // Takes out the request sent when the panel opened, so that the checks below see just the
    // later ones.
    client.allSent<m_invade_info_tos>();
    client.seconds(3);
    EXPECT_TRUE(client.allSent<m_invade_info_tos>().empty());
    // Seven seconds have now passed, and the start lay at five. The panel has asked once, and its
    // wait of three seconds holds back a second request.
    client.seconds(4);
    EXPECT_EQ(client.allSent<m_invade_info_tos>().size(), 1u);
    client.receive(m_invade_info_toc{.boss_info = {wave}});  // the server's clock lags
    // The wave is still told as to come although its time is past, so the panel asks again, but
    // not at each tick.
    client.seconds(3);
    EXPECT_EQ(client.allSent<m_invade_info_tos>().size(), 1u);
    wave.state = YiJieRuQinModel::Here;
    client.receive(m_invade_info_toc{.boss_info = {wave}});
    // The wave is here and its end is about a minute off, so nothing is due in these seconds.
    client.seconds(8);
    EXPECT_TRUE(client.allSent<m_invade_info_tos>().empty());
}

TEST(Invasion, NewsOfAnotherMapLeaveTheCountdownAlone) {
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = 850001;
    const auto isShown = [&] { return client.tree().find("即将入侵") != std::string::npos; };
    client.receive(m_invade_notice_toc{.map_id = 850001, .type = 1, .time = TestApp::kStart + 600});
    EXPECT_TRUE(isShown());
    // Type 3 takes a countdown down, but this one names another map and must change nothing.
    client.receive(m_invade_notice_toc{.map_id = 850002, .type = 3});
    EXPECT_TRUE(isShown());
    client.receive(m_invade_notice_toc{.map_id = 850001, .type = 3});
    client.frames(2);
    EXPECT_FALSE(isShown());

    client.receive(m_invade_notice_toc{.map_id = 850001, .type = 1, .time = TestApp::kStart + 600});
    // The first round reports a change to the same map and the countdown has to stay; the second
    // really leaves it.
    for (const int map : {850001, 850002}) {  // first a jump within the fort
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        client.frames(2);
        EXPECT_EQ(isShown(), map == 850001);
    }
}

TEST(Invasion, FortsAreOpenAtAnyTimeToWhoeverIsStrongEnough) {
    // The two levels lie on either side of the limit: at 69 the button is grey and a tap sends
    // nothing, at 70 one request goes out.
    for (const int own : {69, 70}) {
        TestClient client{inGame(level(own))};
        Dispatcher::openByName("OPEN_CLOSE_YIJIERUQIN_VIEW", kOpen);
        client.frames(2);
        Node* enter = Drive::find("YiJieRuQinView/fortEnter");
        ASSERT_TRUE(enter);
        EXPECT_EQ(enter->isGrey(), own < 70) << "nobody has told yet whether the invasion goes on";
        client.tap("YiJieRuQinView/fortEnter");
        EXPECT_EQ(client.allSent<m_invade_enter_tos>().size(), own < 70 ? 0u : 1u);
    }
}
