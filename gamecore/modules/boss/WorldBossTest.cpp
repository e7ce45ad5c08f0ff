/*
 * Checks how bosses and the hero trial behave for the player: which kind a map number has, which
 * world boss belongs to a day, how a list of bosses is ordered, and when the trial is entered and
 * left. The boss tests call the functions directly and compare their results. The trial tests play
 * the server through a TestClient: they feed in events and replies, then count the messages sent
 * in return. In the last test one client serves every case, so the order of arrivals and replies
 * matters.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/boss/BossView.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/boss.h"
#include "proto/mission.h"
#include "tests/harness/TestClient.h"

TEST(WorldBoss, KindsOfMaps) {
    // Ranges are probed on both sides of their ends: 60811 and 60830 are CrossTower while 60810
    // and 60831 are Other, and 850008 is still Invasion while 850009 is not.
    const struct {
        int map;
        MapKind kind;
    } cases[] = {{kCity, MapKind::Other},  {830001, MapKind::WorldBoss}, {840008, MapKind::GuildBoss},
                 {300001, MapKind::Quiz},  {850001, MapKind::Invasion},  {850008, MapKind::Invasion},
                 {850009, MapKind::Other}, {65001, MapKind::Trial},      {66001, MapKind::Honour},
                 {60810, MapKind::Other},  {60811, MapKind::CrossTower}, {60830, MapKind::CrossTower},
                 {60831, MapKind::Other},  {300003, MapKind::CrossDuel}, {1, MapKind::Other}};
    for (const auto& c : cases) EXPECT_EQ(mapKind(c.map), c.kind) << c.map;
}

TEST(WorldBoss, TheMapFollowsTheAgeOfTheServer) {
    TestClient client{inGame(level(80))};
    const auto on = [](int day) {
        // Day 1 is the opening itself, hence day - 1: day 12 sets the clock 11 * 86400 = 950400
        // seconds after openedTime.
        GameGlobal().serverTime = GameGlobal().openedTime + (day - 1) * 86400;
        return BossModel::getCurBossVo(BossModel::WORLD_BOSS)->map_id;
    };
    EXPECT_EQ(on(1), 830001);
    EXPECT_EQ(on(12), 830004);
    EXPECT_EQ(on(25), 830007);
    GameGlobal().isMerge = true;
    EXPECT_EQ(on(25), 830008);
}

TEST(WorldBoss, TheLivingFirstThenTheStrongest) {
    const auto boss = [](int type, int alive, int of = 1) {
        return p_monster_statistic{.typeid_ = type, .cur_num = alive, .max_num = of};
    };
    // the same level; 8300010x are 6, 4 and 4 in colour, the deer is nobody for a guild
    const std::vector all = {boss(83000102, 0), boss(51002101, 1), boss(83000101, 1), boss(83000103, 2, 3)};
    const auto types = [](const auto& list) {
        std::vector<int> ids;
        for (const auto& b : list) ids.push_back(b.typeid_);
        return ids;
    };
    // 83000102 comes first in the input and equals 83000103 in colour, yet it goes last because
    // none of it is alive.
    EXPECT_EQ(types(BossView::sorted(all, false)), (std::vector{83000101, 83000103, 51002101, 83000102}))
        << "two of three alive is not dead";
    EXPECT_EQ(types(BossView::sorted(all, true)), (std::vector{83000101, 83000103, 83000102}));
    EXPECT_EQ(BossView::sorted({boss(51002101, 1)}, true).size(), 1u) << "there is nobody else";
}

TEST(HeroTrial, ItsWindowTakesTheQuestOnAndPaysForIt) {
    constexpr int kKeeper = 10000243, kQuest = 20000130;
    using enum MissionConstant::Status;
    // The two flags are the expected numbers of messages, 0 or 1: an acceptable quest sends both,
    // a finished one is only handed in, and the other two states go straight into the trial.
    for (const auto& [status, does, enters] : {std::tuple{STATUS_CANNOT_ACCEPT, false, true},
                                               {STATUS_ACCEPT, true, true},
                                               {STATUS_INDO, false, true},
                                               {STATUS_FINISH, true, false}}) {
        TestClient client{inGame(level(80))};
        client.receive(m_mission_list_toc{.list = {{.id = kQuest, .current_status = status}}});
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, NpcTalk{.npcid = kKeeper});
        client.seconds(0.5);
        client.tap("HeroTrialView/enter");
        EXPECT_EQ(client.allSent<m_mission_do_tos>().size(), size_t(does)) << status;
        EXPECT_EQ(client.allSent<m_exam_enter_tos>().size(), size_t(enters)) << status;
        client.receive(m_exam_enter_toc{});
        client.frames(2);
        EXPECT_FALSE(Drive::find("HeroTrialView")) << status;
    }
}

TEST(HeroTrial, IsLeftAsATrialWhereverItIsFought) {
    constexpr int kPlaces[] = {57001, 620007};
    TestClient client{inGame(level(80))};
    const auto arrive = [](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    };
    // The flag also picks the place: at 57001 the server's word comes before the arrival, at
    // 620007 after it. Either order must make leaving send exactly one quit.
    for (const bool isToldThere : {false, true}) {
        arrive(kCity);
        if (!isToldThere) client.receive(m_exam_enter_toc{});
        arrive(kPlaces[isToldThere]);
        if (isToldThere) client.receive(m_exam_enter_toc{});
        WaysOut::leave();
        EXPECT_EQ(client.allSent<m_exam_quit_tos>().size(), 1u) << isToldThere;
    }
    // 620007 was a trial a moment ago, but without a new m_exam_enter_toc it is an ordinary map,
    // so the number alone must not decide.
    for (const int map : {640001, kCity, kPlaces[1]}) {
        arrive(map);
        WaysOut::leave();
        EXPECT_TRUE(client.allSent<m_exam_quit_tos>().empty()) << map << " is no trial this time";
    }
}
