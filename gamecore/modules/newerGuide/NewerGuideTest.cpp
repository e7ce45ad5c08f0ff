/*
 * Drives the newcomers' story and guide through a test client: events and server messages go in,
 * and the nodes on the screen and the requests sent are checked. The Plot tests enter map 100004
 * and follow the story by taps, deaths and waiting, so their steps must keep their order. Of the
 * NewerGuide tests some call the model's functions with given numbers, some check the tables
 * against each other, and others open the views.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gameconfig/guide_bianqiang.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/modules/newerGuide/NewerGuideEvents.h"
#include "gamecore/modules/newerGuide/NewerGuideModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/dungeon.h"
#include "proto/guide.h"
#include "proto/mission.h"
#include "proto/newcomer.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

TEST(Plot, WhoFallsAtTheGateReadsTheEndAndWakesInTheCity) {
    TestClient client{inGame(level(2))};
    const auto enter = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    };
    enter(100004);
    // A skill in slot 2 that must be gone at the end, when the slot reads 0.
    SettingModel::getInstance().setSystemSkillkey(2, 103);
    client.seconds(1.5);
    ASSERT_TRUE(Drive::find("PlotTalkView"));
    client.tap("plotSkip/点击跳过剧情引导");
    // Cancelling must let the talk go on, or the four taps below would find no PlotTalkView.
    client.tap("AlertView/取消");
    for (int line = 0; line < 4; ++line) client.tap("PlotTalkView");
    // This question stays open through his death, so that the change to the city has something to
    // clear away.
    client.tap("plotSkip/点击跳过剧情引导");
    EXPECT_TRUE(Drive::find("AlertView"));
    client.receive(m_role2_dead_toc{.killer = "乱军"});
    client.seconds(8);
    EXPECT_EQ(client.allSent<m_common_fb_quit_tos>().size(), 1u);
    enter(kCity);
    client.frames();
    EXPECT_FALSE(Drive::find("AlertView")) << "there is no story left to skip";
    EXPECT_EQ(SettingModel::getInstance().getSystemSkillkeyByIndex(2), 0) << "he has yet to learn that";
}

// Enters the map a second time before the server has answered the first call for the lord. The
// dead guards are not reported again, so the story has to remember them and call once more after a
// tap.
TEST(Plot, ABrokenLineLeavesTheFallenWhereTheyLie) {
    TestClient client{inGame(level(2))};
    const auto arrive = [&] {
        GameGlobal().map.mapId = 100004;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.seconds(1.5);
    };
    const auto callsTheLord = [&] {
        client.tap("PlotTalkView");
        return client.allSent<m_newbie_king_appear_tos>().size() == 1;
    };
    arrive();
    for (int line = 0; line < 4; ++line) client.tap("PlotTalkView");
    // The six guards of his category: with category 1 the ids run from 10000411 to 10000416.
    for (int guard = 1; guard <= 6; ++guard)
        Dispatcher::dispatchEvent(EventType::MONSTER_INFO_DEAD, 10000010 + (DataGlobal().myCategory + 3) * 100 + guard);
    client.seconds(1.5);
    EXPECT_TRUE(callsTheLord());
    arrive();  // before there was an answer
    EXPECT_TRUE(callsTheLord()) << "nobody else is left to fight";
}

TEST(Plot, TheTrackerSaysWhatIsLeftUntilTheLordHasFallen) {
    TestClient client{inGame(level(2))};
    GameGlobal().map.mapId = 100004;
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    const auto fall = [](int number) {
        Dispatcher::dispatchEvent(EventType::MONSTER_INFO_DEAD,
                                  10000000 + (DataGlobal().myCategory + 3) * 100 + number);
    };
    const auto says = [](const char* text) {
        const Node* goal = Drive::find("FakeMissionView/goal");
        return goal && goal->getText().find(text) != std::string::npos;
    };
    // Four have fallen, but 11 is the only guard among them, so the tracker shows 1 of 6; he
    // counts although soldier 3 falls after him.
    for (const int soldier : {1, 2, 11, 3}) fall(soldier);
    EXPECT_TRUE(says("1/6"));
    // With the sixth guard down the goal names the lord; he is number 7, and his fall removes the
    // tracker.
    for (const int guard : {12, 13, 14, 15, 16}) fall(guard);
    EXPECT_TRUE(says("赤煞"));
    fall(7);
    EXPECT_FALSE(Drive::find("FakeMissionView"));
}

TEST(NewerGuide, OpenWaysComeFirstAndOnlyTheyCount) {
    TestClient client{inGame(level(50))};
    const std::map<int, p_strong> advice = {{2, {2, 100, 300}}, {5, {5, 50, 1000}}};
    const auto young = NewerGuideModel::rank({.level = 35, .serverDay = 9, .power = 1000}, advice);
    EXPECT_EQ(young.ways.front()->id, 2) << "strengthening opens at 30";
    // 1000 - 100 + 300; way 5, closed at level 35, adds nothing.
    EXPECT_EQ(young.recommended, 1200) << "the mount's advice waits for level 39";
    const auto rider = NewerGuideModel::rank({.level = 35, .serverDay = 9, .power = 1000, .known = {5}}, advice);
    // Being known opens way 5 in spite of the level: 1000 - 150 + 1300.
    EXPECT_EQ(rider.recommended, 2150) << "he has one already";
    const auto grown = NewerGuideModel::rank({.level = 50, .serverDay = 9, .power = 1000}, advice);
    EXPECT_EQ(grown.recommended, 2150);
    std::map<int, int> seen;
    for (const auto* way : grown.ways) {
        // The count is raised before it is compared, so a second row of the same id fails.
        EXPECT_EQ(++seen[way->id], 1);
        EXPECT_LE(way->lv_min, 50);
        EXPECT_GE(way->lv_max, 50);
    }
}

TEST(NewerGuide, OpensWhereSomethingIsOpen) {
    const std::pair<int, const char*> cases[] = {{14, "新手打宝地图"}, {30, "强化"}};
    for (const auto& [now, first] : cases) {
        TestClient client{inGame(level(now))};
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWER_GUIDE_VIEW, kOpen);
        client.receive(m_guide_strong_info_toc{.list = {{2, 100, 300}}});
        client.frames();
        EXPECT_TRUE(Drive::find(std::string("NewerGuideView/") + first)) << now;
    }
}

TEST(NewerGuide, RatesFromSToD) {
    // Each power but the first lies one below a limit, 80, 70, 60 or 40 percent of 10000, and must
    // drop to the next mark.
    const std::pair<int, char> cases[] = {{8000, 'S'}, {7999, 'A'}, {6999, 'B'}, {5999, 'C'}, {3999, 'D'}};
    for (const auto& [power, mark] : cases) EXPECT_EQ(NewerGuideModel::rating(power, 10000), mark) << power;
    EXPECT_EQ(NewerGuideModel::rating(0, 0), 'D');
}

// From level 80 on nothing in the fields belongs to the main line any more: each of its quests has a window, and in the
// lists of dungeons its own place.
TEST(NewerGuide, TheLaterStoryLeadsToTheRightPlaceOfTheRightWindow) {
    constexpr int kMainLine = 1, kGrown = 80;
    int listed = 0;
    for (const auto& quest : gameconfig::mission.rows()) {
        if (quest.type != kMainLine || quest.level <= kGrown) continue;
        SCOPED_TRACE(std::string(quest.displayName));
        const GuideRow* guide = GuideConfig::find(quest.id);
        // Stops here on a missing row, since guide is read right after.
        ASSERT_TRUE(guide);
        EXPECT_FALSE(guide->onAccept.empty());
        if (guide->viewname != "CaiLiaoFBView" && guide->viewname != "EveryDayFBView") continue;
        // The expected place is found from the quest's target: the monster leads to its map, and
        // the map to its place in the list.
        EXPECT_EQ(guide->param, DungeonModel::placeOf(gameconfig::monsterVO[quest.taskTarget]->findMapName));
        ++listed;
    }
    // Without this the test would pass if no quest reached the comparison above.
    EXPECT_GT(listed, 0);
}

TEST(NewerGuide, WhoDoesNotTouchWhatHasExpiredStaysWhereHeIs) {
    TestClient client{inGame(level(30))};
    client.receive(m_mission_list_toc{.list = {{.id = 10000101, .current_status = 2}}});
    int sentOff = 0;
    Dispatcher::addEventListener(EventType::AUTO_DO_MISSION, [&] { ++sentOff; });
    // The untouched view comes first, while nothing has been sent off: after 9 seconds its timer
    // of 8 has closed it and the count is still 0. The second is tapped after 1 second and brings
    // it to 1.
    for (const bool isHere : {false, true}) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_EXPIRE_VIEW, JipinExpire{{}, {1021019}});
        client.seconds(isHere ? 1 : 9);
        EXPECT_EQ(Drive::find("JipinExpireView") != nullptr, isHere);
        if (isHere) client.tap("JipinExpireView");
        EXPECT_EQ(sentOff, int(isHere));
    }
}

TEST(NewerGuide, KnownPlacesLeadToSomebodyOrToAWindow) {
    TestClient client;
    // gongchengzhan is left out, as it has neither a townsperson nor an event.
    for (const char* key : {"expTask",
                            "daycopy",
                            "yasongqiufan",
                            "tdboss",
                            "guideboss",
                            "youmingdad",
                            "goldtask",
                            "guyutai",
                            "ssfb",
                            "xunbao",
                            "chengzhudiaoxiang",
                            "chengzhuactivy",
                            "guajixiulian",
                            "family",
                            "equipzhuzao",
                            "equipronglian",
                            "dabaoditu",
                            "shengbingboss",
                            "darkboss",
                            "worldboss",
                            "herocopy",
                            "onlinegift",
                            "shop",
                            "fetchreward",
                            "equipstrong",
                            "wearchenghao",
                            "tishengjingjie",
                            "shiwangdian",
                            "sqjh",
                            "sqqh",
                            "cjxz",
                            "jinengshengji",
                            "czgz",
                            "bsjf",
                            "bxzdz"}) {
        const auto* place = NewerGuideModel::getConfigByName(key);
        ASSERT_TRUE(place) << key;
        // A place with a townsperson needs him in the table; otherwise somebody must listen for
        // its event, or dispatching it would open nothing.
        EXPECT_TRUE(place->npcId ? gameconfig::npcBaseVo[place->npcId] != nullptr
                                 : Dispatcher::hasListener(place->event))
            << key;
    }
    EXPECT_FALSE(NewerGuideModel::getConfigByName("nowhere"));
}
