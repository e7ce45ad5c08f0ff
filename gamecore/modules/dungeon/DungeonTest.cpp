/*
 * Plays the server against the dungeon code: each test starts a client, feeds it replies, moves
 * time on and checks the model, the windows on the screen or the requests that went out. Much of
 * the state lives in singletons such as the model and the current map, so a test sets the map
 * before it sends what belongs to it. Requests are taken out as they are read, which lets a later
 * check see just what was sent since. The last tests cover the boss floors and the counter of
 * flying experience.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/everyDayFBVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/BossFloors.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/ExpFly.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/scene/TestMap.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/mission.h"
#include "proto/temple.h"
#include "tests/harness/TestClient.h"

using DungeonRules::Step;

namespace {
DungeonModel& model() { return DungeonModel::getInstance(); }
// Each of these gives two free entries a day, so 1 used and 0 bought leave 1.
constexpr int kTotem = 640001, kMount = 630003, kWings = 630004, kPersonal = 620001;
// kTotem costs two of these.
constexpr int kScroll = 20000701;
}  // namespace

TEST(Dungeon, EveryMapHasAWayOut) {
    TestClient client{inGame(level(80))};
    // Three ways leave by a quit message of their own; Walk leaves by a transfer to a place in a
    // city.
    enum Way { Copy, Common, Cross, Walk };
    const struct {
        int map;
        Way way;
        int to = 0, x = 0, y = 0;
    } cases[] = {{kTotem, Copy},
                 {530001, Copy},
                 {640012, Copy},
                 {400007, Copy},  // a festival
                 {660001, Copy},
                 {52102, Copy},
                 {520005, Common},  // a temple
                 {620007, Common},  // a boss of the reborn
                 {100005, Common},  // a story
                 {300001, Common},
                 {300003, Cross},
                 {300008, Cross},
                 {11001, Cross},
                 {12004, Cross},
                 {60811, Cross},
                 {60830, Cross},
                 {12005, Cross},
                 {61001, Walk, kCity, 61, 180},  // to the townsman of the idle maps
                 {810005, Walk, kCity, 95, 104},
                 {210002, Walk, kCity, 95, 104},  // the war of the gods
                 {810013, Walk, kCity, 95, 104},
                 {850001, Walk, kCity, 75, 87},
                 {51002, Walk, kCity, 95, 104}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.map);
        GameGlobal().map.mapId = c.map;
        WaysOut::leave();
        // The bool becomes 0 or 1, so exactly one message of the right kind must go out and none
        // of the others. As reading takes them out, no map sees those of the one before.
        EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), c.way == Copy);
        EXPECT_EQ(client.allSent<m_common_fb_quit_tos>().size(), c.way == Common);
        EXPECT_EQ(client.allSent<m_cross_server_quit_tos>().size(), c.way == Cross);
        const auto trips = client.allSent<m_map_transfer_tos>();
        ASSERT_EQ(trips.size(), c.way == Walk);
        if (c.way == Walk) {
            EXPECT_EQ(trips[0], (m_map_transfer_tos{.map_id = c.to, .tx = int16_t(c.x), .ty = int16_t(c.y)}));
            client.seconds(1.1);  // the same trip at once would be a second tap
            Awaited::refused();
        }
    }
}

TEST(Dungeon, EntriesFollowEveryReply) {
    TestClient client{inGame(level(80))};
    const auto left = [](int map) { return model().getFBRemainNum(map); };
    // Triples of map, used and bought. kWings and 999999 report the same zeros, yet only kWings
    // has entries, because the free ones come from the dungeon and not from the report.
    client.receive(
        m_copy_progress_toc{.enter_list = {kTotem, 1, 0, kMount, 3, 1, kWings, 0, 0, kPersonal, 0, 0, 999999, 0, 0}});
    EXPECT_EQ(left(kTotem), 1);
    EXPECT_EQ(left(kMount), 0);  // two free, one bought, three used
    EXPECT_EQ(left(999999), 0);

    // Counted at once, without a new report: 2 become 1.
    client.receive(m_copy_enter_toc{.map_id = kWings});
    EXPECT_EQ(left(kWings), 1);
    client.receive(m_copy_enter_toc{.map_id = kTotem});  // counted when it ends
    EXPECT_EQ(left(kTotem), 1);
    // Throws away what was asked so far, so that the request read below must come from the
    // quitting.
    client.allSent<m_copy_progress_tos>();
    client.receive(m_copy_quit_toc{.map_id = kTotem});
    client.sent<m_copy_progress_tos>();
    client.receive(m_copy_enter_toc{.map_id = kPersonal});
    EXPECT_EQ(left(kPersonal), 1);
    // A reply with an error code must leave the count alone, whether it answers an entry or a
    // sweep.
    client.receive(m_copy_enter_toc{.err_code = 1, .reason = "不行", .map_id = kWings});  // refused
    client.receive(m_copy_sweep_toc{.err_code = 1, .reason = "不行", .action_type = 1, .map_id = kWings});
    EXPECT_EQ(left(kWings), 1);

    // One entry is left and two sweeps arrive. What remains is shown as 0 and not as -1, while the
    // used ones go on from 1 to 3.
    for (int i = 0; i < 2; ++i) client.receive(m_copy_sweep_toc{.action_type = 1, .map_id = kWings});
    EXPECT_EQ(left(kWings), 0);
    EXPECT_EQ(model().getFBEnterNum(kWings), 3) << "the tracker shows how many of all are used";
    client.receive(m_copy_progress_toc{});
    EXPECT_EQ(left(kTotem), 0);  // every report is complete
}

TEST(Dungeon, ARewardIsTakenOnlyWhenTheServerSaysSo) {
    TestClient client{inGame(level(30))};
    GameGlobal().map.mapId = kTotem;
    // Triples of monster, needed and fallen: 64000102 stands at 2 of 3, so a single death finishes
    // it. It is sent first to show that the model sorts.
    client.receive(m_copy_enter_toc{.map_id = kTotem, .monster_list = {64000102, 3, 2, 64000101, 1, 0}});
    ASSERT_EQ(model().run.targets.size(), 2u);
    EXPECT_EQ(model().run.targets[0].monsterType, 64000101);  // fewest first
    client.receive(m_copy_monster_toc{.typeid_ = 64000102});
    EXPECT_FALSE(model().run.isCleared());
    client.receive(m_copy_monster_toc{.typeid_ = 64000101});
    client.receive(m_copy_monster_toc{.typeid_ = 51002101});  // nobody's target
    EXPECT_TRUE(model().run.isCleared());
    // A refused claim must not mark the run as rewarded, or he could not try again.
    client.receive(m_copy_reward_toc{.err_code = 1, .reason = "元宝不足"});
    EXPECT_FALSE(model().run.isRewarded);
    client.receive(m_copy_reward_toc{.copy_type = 7});
    EXPECT_TRUE(model().run.isRewarded);
}

TEST(Dungeon, OnlyTheLastWaveClearsIt) {
    constexpr int kWaves = 640007, kGuard = 64000702;
    TestClient client{inGame(level(90))};
    GameGlobal().map.mapId = kWaves;
    // No number of waves is told here, so the model has to assume one.
    client.receive(m_copy_enter_toc{.map_id = kWaves, .monster_list = {kGuard, 1, 0}, .cur_wave_num = 1});
    EXPECT_EQ(model().run.waves, 5) << "nobody counted them";
    // Pairs of monster and number this time, with nobody fallen yet. The total of 3 replaces the
    // assumed 5.
    client.receive(m_copy_next_wave_toc{.monster_list = {{kGuard, 2}}, .cur_wave_num = 2, .total_wave_num = 3});
    // Both guards of wave 2 fall, so every target is done, but 2 of 3 waves do not clear the
    // dungeon.
    for (int i = 0; i < 2; ++i) client.receive(m_copy_monster_toc{.typeid_ = kGuard});
    EXPECT_FALSE(model().run.isCleared());
    // Tells no total; the 3 must not fall back to 5.
    client.receive(m_copy_next_wave_toc{.monster_list = {{kGuard, 1}}, .cur_wave_num = 3});
    EXPECT_EQ(model().run.waves, 3) << "once told, their number stays";
    EXPECT_FALSE(model().run.isCleared());
    client.receive(m_copy_monster_toc{.typeid_ = kGuard});
    EXPECT_TRUE(model().run.isCleared());

    // No monsters are listed and the wave is 1 again, so only is_rewarded can make this run count
    // as cleared. It must not set isRewarded, or the claim would be lost.
    client.receive(m_copy_enter_toc{.map_id = kWaves, .is_rewarded = true, .cur_wave_num = 1});
    EXPECT_TRUE(model().run.isCleared() && !model().run.isRewarded) << "back after a lost line, his reward waits";
    // The claim carries the dungeon's own type, 10, and not the number passed in.
    DungeonController::requestReward(1);
    EXPECT_EQ(client.sent<m_copy_reward_tos>().copy_type, 10);
}

TEST(Dungeon, OnANarrowScreenThePanelIsThereWhenItIsNeeded) {
    TestClient client{inGame(level(30))};
    GameGlobal().map.mapId = kTotem;
    client.receive(m_copy_enter_toc{.map_id = kTotem, .monster_list = {64000101, 1, 0}});
    MapPanels::showFor(kTotem);
    const auto isThere = [] { return Drive::find("OneSelfFBMsgView/foldBtn") != nullptr; };
    const auto unfolds = [] { Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold); };
    // The two waits lie on either side of the moment when the panel folds: after 3 seconds it is
    // open, after 6 it is not.
    client.seconds(3);
    EXPECT_TRUE(isThere()) << "it can be read";
    client.seconds(3);
    EXPECT_FALSE(isThere()) << "the fight has the place";
    client.receive(m_copy_monster_toc{.typeid_ = 64000101});
    // Twice the time after which it was still open, and past the moment at which it folded before,
    // so it stays because of the reward.
    client.seconds(6);
    EXPECT_TRUE(isThere()) << "his reward waits in it";
    client.receive(m_copy_reward_toc{.copy_type = 7});
    client.seconds(6);
    EXPECT_FALSE(isThere());
    unfolds();
    // The same wait folded it a moment ago; what he unfolded himself has to outlast it.
    client.seconds(6);
    EXPECT_TRUE(isThere()) << "he wanted it so";
}

TEST(Dungeon, NoHandLeadsAwayFromWhatLiesThere) {
    constexpr int kTemple = 520003;
    TestClient client{inGame(level(80))};
    SettingModel::getInstance().config.auto_pick7 = true;
    // He stands at 50, 50, and the drop below lies three cells away at 53, 50.
    ElementsManager::setMyPlayer({.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .pos = {50, 50}});
    for (const auto& [map, button] : {std::pair{kTotem, "fetchBtn"}, {kTemple, "nextBtn"}}) {
        SCOPED_TRACE(button);
        GameGlobal().map.mapId = map;
        MapPanels::showFor(map);
        // Both replies are sent on both maps, which lets one loop serve the dungeon and the
        // temple: each panel finds its own target fallen.
        client.receive(m_copy_enter_toc{.map_id = map, .monster_list = {64000101, 1, 1}});
        client.receive(m_common_fb_boss_list_toc{.monster_statistic = {{52000301, "青羊", 0, 1}}});
        client.receive(m_map_sight_toc{.drops = {{.id = 7, .ismoney = true, .tx = 53, .ty = 50}}});
        const auto isPointedAt = [&] { return Drive::find(button + std::string("/guideTip")) != nullptr; };
        client.seconds(2);
        EXPECT_FALSE(isPointedAt());
        // Takes drop 7 off the map. The hand must appear without another second passing.
        client.receive(m_map_quit_toc{.drops = {7}});
        EXPECT_TRUE(isPointedAt()) << "as soon as it is his";
    }
}

struct BossOnAMap : OpenMap {};
TEST_F(BossOnAMap, NoPanelHidesHim) {
    // A fixed size, because the test depends on where the panel and the boss lie on the screen.
    Screen::setPixels(1280, 720);
    // Claims only map 51002, so the panel under test is a plain BossBaseView.
    MapPanels::provide([](int map) { return map == 51002; }, [] { return make<BossBaseView>(); });
    MapPanels::showFor(51002);
    const Node& panel = *MapPanels::current();
    const auto isThere = [&] { return panel.getChildByName("layer")->isVisible(); };
    Monster* boss = monster(7, 3, {.typeid_ = 51002301});
    ASSERT_TRUE(boss->isBoss());
    frames(6);
    EXPECT_TRUE(isThere()) << "he is far away";
    // Shifts the scene by the gap between the boss and the middle of the panel, which puts him
    // right behind it.
    LayerManager().sceneLayer->setPosition(panel.toScreen()(panel.getBox().center()) - boss->toScreen()({0, 0}));
    frames(2);
    EXPECT_FALSE(isThere());
    MyPlayer* me = ElementsManager::getMyPlayer();
    const Vec2 before = LayerManager().sceneLayer->getPosition();
    // Dies and rises while the panel is hidden, and the scene is then moved 5000 away. The panel
    // must come back although the boss still lives.
    me->isDead = true;
    frames(2);
    me->isDead = false;
    LayerManager().sceneLayer->setPosition(before + Vec2{5000, 0});
    frames(4);
    EXPECT_TRUE(isThere()) << "he has risen far from him, and reads the way back";
    // Back behind the panel he hides it again, so the return above was due to the distance.
    LayerManager().sceneLayer->setPosition(before);
    frames(2);
    EXPECT_FALSE(isThere());
    // A dead boss needs no room, even though the scene has not moved.
    boss->toDie();
    frames(6);
    EXPECT_TRUE(isThere());
}

TEST(Dungeon, TheChoiceOfARewardClosesWithTheClaimAndNothingIsClaimedTwice) {
    TestClient client{inGame(level(80))};
    // Enters with the one target already fallen, 1 of 1, and lets the server report the end. That
    // report is what may open the choice.
    const auto clear = [&](int map) {
        GameGlobal().map.mapId = map;
        client.receive(m_copy_enter_toc{.map_id = map, .monster_list = {51002201, 1, 1}});
        client.receive(m_copy_finish_toc{.map_id = map});
    };
    clear(kTotem);
    EXPECT_FALSE(Drive::find("ActivityRewardView")) << "materials are claimed at the map's edge";
    clear(kMount);
    // The repeated report must not lead to a second window or a second claim.
    client.receive(m_copy_finish_toc{.map_id = kMount});  // after a lost line it may be told once more
    client.tap("ActivityRewardView/三倍领取");
    EXPECT_TRUE(client.allSent<m_copy_reward_tos>().empty()) << "without gold";
    PlayerFacts::getInstance().gold = 60, PlayerFacts::getInstance().gold_bind = 40;
    client.seconds(1);
    // The window must have survived the try without gold, or this tap would find nothing.
    client.tap("ActivityRewardView/三倍领取");
    // Tapped before any reply has come: the choice is closed to him from the first claim on, not
    // from the answer.
    client.tap("ActivityRewardView/免费领取");
    EXPECT_EQ(client.sent<m_copy_reward_tos>().reward_type, 3);
    EXPECT_TRUE(client.allSent<m_copy_reward_tos>().empty()) << "he has chosen";
    client.receive(m_copy_reward_toc{.copy_type = 1});
    EXPECT_FALSE(Drive::find("ActivityRewardView"));
    // Leaving claims what is still open; here that is nothing.
    WaysOut::leave();
    EXPECT_TRUE(client.allSent<m_copy_reward_tos>().empty());

    clear(kWings);  // and whoever goes without a word takes the plain one with him
    WaysOut::leave();
    EXPECT_EQ(client.sent<m_copy_reward_tos>().reward_type, 1);
}

TEST(Dungeon, EverySweepIsRewarded) {
    TestClient client{inGame()};
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 30}});
    // The server's word that a map was swept, action type 1. The reward is a second step, type 2,
    // which claim below asks for and confirms.
    const auto sweep = [&](int map) { client.receive(m_copy_sweep_toc{.action_type = 1, .map_id = map}); };
    const auto asks = [] { return Drive::find("RewardConfirmView") != nullptr; };
    const auto claim = [&] {
        client.frames(30);
        client.tap("RewardConfirmView/领取奖励");
        // The map is read from the request and returned, so the callers can check in which order
        // the rewards are claimed.
        const int map = client.sent<m_copy_sweep_tos>().map_id;
        client.receive(m_copy_sweep_toc{.action_type = 2, .map_id = map});
        return map;
    };
    // Both sweeps wait in a queue: the second must neither replace the first nor overtake it.
    sweep(kMount);
    sweep(kWings);  // before the first one was answered
    EXPECT_EQ(claim(), kMount);
    EXPECT_EQ(claim(), kWings);
    EXPECT_FALSE(asks());

    sweep(kTotem);
    // Closes the windows without a claim. The reward must stay pending until the list opens again.
    PanelManager::clearView();  // somebody trades with him
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
    client.frames(60);
    EXPECT_TRUE(asks()) << "the list reminds him";
    // The close button does not get rid of a reward that is known to be open.
    client.tap("RewardConfirmView/closeBtn");
    EXPECT_TRUE(asks());
    PanelManager::clearView();
    // After a new entry it is unknown whether the reward of kTotem was taken, so that one may be
    // closed for good. The sweep of kWings comes later and is certain, which is why it is the one
    // left after two closings.
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);  // the line broke: was it taken?
    sweep(kWings);
    client.frames(30);
    client.tap("RewardConfirmView/closeBtn");
    client.frames(30);
    client.tap("RewardConfirmView/closeBtn");
    EXPECT_TRUE(asks()) << "this one waits for sure";
    EXPECT_EQ(claim(), kWings);
    EXPECT_FALSE(asks());

    sweep(kMount);
    PanelManager::clearView();
    // Another role logs in while the sweep of kMount is pending; its reward must not be offered to
    // him.
    RoleEntry(DataGlobal().myId + 1);  // who enters now has swept nothing
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
    client.frames(60);
    EXPECT_FALSE(asks());
}

TEST(Dungeon, TheEndBelongsToItsMap) {
    TestClient client{inGame()};
    GameGlobal().map.mapId = kTotem;
    // countdown is a moment on the server's clock, whereas remain_time below is a span. Both end
    // up as seconds left, with 1 of tolerance for the time that passes.
    client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + 90});
    EXPECT_NEAR(double(MapTime::left()), 90, 1);
    GameGlobal().map.mapId = kMount;
    EXPECT_EQ(MapTime::left(), 0);
    client.receive(m_copy_enter_toc{.map_id = kMount, .remain_time = 30});
    EXPECT_NEAR(double(MapTime::left()), 30, 1);
    const auto goTo = [](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    };
    client.seconds(4);
    // Leaving and coming back: the old end must be gone even though the map is the same again.
    goTo(kCity), goTo(kMount);
    EXPECT_EQ(MapTime::end(), 0) << "what was told of an earlier visit";
    MapTime::set(GameGlobal().serverTime + 90, kMount);
    goTo(kCity);
    EXPECT_EQ(MapTime::end(), 0) << "told in the last moment there";
}

TEST(Dungeon, WhatTheListsShowFirst) {
    TestClient client{inGame()};
    // kTotem opens at level 25 and costs two scrolls, and the cases break one condition after
    // another. With 1 scroll the step is Buy; at 40 the second card makes it Sweep, but at 28 the
    // same card still gives Enter, since sweeping needs a higher level.
    const struct {
        const char* what;
        int level, scrolls, used, card;
        Step step;
    } cases[] = {
        {"too young", 20, 2, 0, 0, Step::None},      {"no scroll", 25, 1, 0, 0, Step::Buy},
        {"ready", 25, 2, 0, 0, Step::Enter},         {"a small card", 40, 2, 0, 1, Step::Enter},
        {"a king's card", 40, 2, 0, 2, Step::Sweep}, {"the card, too young to sweep", 28, 2, 0, 2, Step::Enter},
        {"no entry left", 40, 2, 2, 2, Step::None}};
    const auto& totem = *gameconfig::everyDayFBVO[kTotem];
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        DataGlobal().month_vip_lv = c.card;
        // The same id each time, so the stack is replaced and the scrolls do not add up.
        client.receive(
            m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = c.scrolls, .bagid = 1, .position = 1}}});
        model().saveCopyProgress({kTotem, c.used, 0});
        EXPECT_EQ(DungeonRules::nextStep(totem), c.step) << c.what;
        // One scroll held gives 2 - 1 = 1, and two give 0, which is raised to 1.
        EXPECT_EQ(DungeonRules::costOf(totem).toBuy(), 1) << c.what;
    }
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 0, .bagid = 1, .position = 1}}});
    EXPECT_EQ(DungeonRules::costOf(totem).toBuy(), 2) << "one more would not let him in";
    const auto rows = DungeonModel::getCailLiaoFBVO();
    EXPECT_EQ(rows[0]->mapId, kTotem);
    EXPECT_EQ(DungeonRules::firstRow(rows), 1);  // nothing is left anywhere
    // Only the third row gets an entry, so the search has to pass the first two.
    model().saveCopyProgress({rows[2]->mapId, 0, 0});
    EXPECT_EQ(DungeonRules::firstRow(rows), 3);
}

TEST(Dungeon, AQuestWantsTheFightWhereOthersWouldSweep) {
    TestClient client{inGame(level(40))};
    DataGlobal().month_vip_lv = 2;
    // With level, card, scrolls and an entry in place, nextStep says Sweep. Only the quest can
    // move the arrow to entering.
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 2, .bagid = 1, .position = 1}}});
    client.receive(m_copy_progress_toc{.enter_list = {kTotem, 0, 0}});
    const auto pointsAt = [&](const char* button, int questStatus) {
        client.receive(m_mission_list_toc{.list = {{.id = 10000125, .current_status = questStatus}}});
        // Closed and opened again, so that the arrow is placed anew for the changed quest.
        PanelManager::clearView();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
        client.frames();
        const Node* detail = Drive::find("CaiLiaoFBView/detail");
        return detail && detail->getChildByName(button)->getChildByName("guideTip");
    };
    EXPECT_TRUE(pointsAt("enterBtn", MissionConstant::STATUS_INDO));
    EXPECT_TRUE(pointsAt("sweepBtn", MissionConstant::STATUS_FINISH));
}

TEST(Dungeon, OnlyARebirthThatIsMissingIsSpokenOf) {
    TestClient client{inGame(level(72))};
    GameGlobal().isMerge = true;  // open, whatever the day
    // Without free cells the last check below would end in the text about the bag.
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 30}});
    constexpr int kAncient = 640007;
    model().saveCopyProgress({kWings, 0, 0, kAncient, 0, 0});
    const auto why = [](int map) { return DungeonRules::refuseSweep(*gameconfig::everyDayFBVO[map]); };
    EXPECT_EQ(why(kWings), "75级才可以扫荡副本") << "to be swept from 70 on, but closed until 75";
    // refuseSweep asks for the level before the rebirth, so the level has to be met for the second
    // text to come up.
    myRole().attr.level = 90;
    EXPECT_EQ(why(kAncient), "开服8天后，转生达到4转才可扫荡");
    myRole().attr.grade = 4;
    EXPECT_EQ(why(kAncient), "");
}

TEST(Dungeon, WhatARebirthStillClosesIsNothingToDoToday) {
    constexpr int kChildren = 640012;  // a material dungeon without a scroll
    TestClient client{inGame(level(90))};
    GameGlobal().isMerge = true;  // open, whatever the day
    // Only this dungeon is reported, so no other one has entries that could make the answer true.
    // Having no scroll it is gated, and level 90 does not help until the rebirth is reached.
    model().saveCopyProgress({kChildren, 0, 0});
    EXPECT_FALSE(model().checkCaiLiaoFbTimes());
    myRole().attr.grade = 7;
    EXPECT_TRUE(model().checkCaiLiaoFbTimes());
}

TEST(Dungeon, WhoHasNoScrollIsNotSentThereToRise) {
    TestClient client{inGame(level(50))};
    // Two entries are free before and after, so the scrolls alone make the difference.
    client.receive(m_copy_progress_toc{.enter_list = {kTotem, 0, 0}});
    EXPECT_FALSE(TrackerRows::getDutyOfToday()) << "he hunts";
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kScroll, .num = 2, .bagid = 1, .position = 1}}});
    EXPECT_TRUE(TrackerRows::getDutyOfToday());
}

TEST(Dungeon, TwoTapsSweepOnce) {
    TestClient client{inGame(level(80))};
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 30}});
    // The card makes the sweep free, so the tap sends it without an alert that could swallow the
    // second one.
    DataGlobal().month_vip_lv = 2;  // nobody asks him
    model().saveCopyProgress({kTotem, 0, 0});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
    for (int i = 0; i < 2; ++i) client.tap("CaiLiaoFBView/扫荡副本");
    EXPECT_EQ(client.allSent<m_copy_sweep_tos>().size(), 1u);
}

TEST(Dungeon, AnEntryIsBoughtOnceByWhoMay) {
    for (const int member : {0, 1, 3}) {
        TestClient client{inGame(level(80))};
        myRole().attr.super_vip_level = member;
        // 2 used of 2 free and 1 bought. Member 0 may buy none and member 1 has used up his share,
        // so both get a notice; member 3 is asked.
        model().saveCopyProgress({kTotem, 2, 1});  // he has bought one
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
        for (int i = 0; i < 2; ++i) {
            // Tapped and confirmed twice without a reply between, yet only one purchase may go
            // out.
            client.tap("CaiLiaoFBView/more");
            if (member == 3) client.tap("AlertView/确 定");
        }
        EXPECT_EQ(client.allSent<m_copy_buy_tos>().size(), member == 3 ? 1u : 0u) << member;
    }
}

TEST(Dungeon, ACelebrationHasItsOwnMultiple) {
    TestClient client{inGame()};
    const auto& totem = *gameconfig::everyDayFBVO[kTotem];
    EXPECT_EQ(DungeonRules::multipleOf(totem).times, 3);
    // The icon on the main screen is what tells the client of a celebration; from then on
    // multipleOf reads the other cell.
    MainUIModel::getInstance().onSaveIconList({HudEntries::find("qingdianhuodong")->id});
    EXPECT_EQ(DungeonRules::multipleOf(totem).times, 5);
}

TEST(Dungeon, BossesOnTwoFloors) {
    using enum BossFloor::State;
    // Given out of order on purpose. Within a floor the living come first, then those that return,
    // the sooner one ahead (90 before 200), and the dead last. The boss of map 670010 belongs to
    // neither floor and drops out.
    const auto rows = bossFloors({{81000601, Alive, 0},
                                  {81000501, Dead, 0},
                                  {81000504, Returns, 90},
                                  {81000502, Returns, 200},
                                  {81000503, Alive, 0},
                                  {67001001, Alive, 0}});
    std::vector<int> order;
    // A row with a layer is the heading of a floor; the others are shown by their boss.
    for (const BossFloor& row : rows) order.push_back(row.layer ? row.layer : row.boss.typeid_);
    EXPECT_EQ(order, (std::vector<int>{1, 81000503, 81000504, 81000502, 81000501, 2, 81000601}));
    EXPECT_EQ(bossFloors({{81000501, Alive, 0}}).size(), 1u);  // a single floor needs no name
}

TEST(BossFloors, AFloorHasTheNumberOfItsMap) {
    constexpr int kSecond = 720002;  // nobody great lives on the first one
    TestClient client{inGame(level(90))};
    GameGlobal().map.mapId = kSecond;
    MapPanels::showFor(kSecond);
    // The first boss belongs to map 720002 and must be headed as second floor, although no floor
    // comes before it in the list.
    client.receive(m_dabao_fb_boss_toc{{{720002301, 2, 0}, {720003301, 2, 0}}});
    client.frames(2);
    const std::string shown = client.tree("NewerDaBaoFbInfoView");
    for (const auto& [floor, isThere] : {std::pair{"一层BOSS", false}, {"二层BOSS", true}, {"三层BOSS", true}})
        EXPECT_EQ(shown.find(floor) != std::string::npos, isThere) << floor;
}

TEST(BossFloors, NoRoadLeadsToAnotherFloorHeIsCarried) {
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = 810005;
    // This boss lives on map 810006, so from 810005 a transfer has to go out.
    goToBossOfFloor(81000601);
    const auto way = client.sent<m_map_transfer_tos>();
    EXPECT_EQ((std::vector<int>{way.map_id, way.tx, way.ty}), (std::vector<int>{810006, 40, 40}));
    GameGlobal().map.mapId = 810006;
    goToBossOfFloor(81000601);
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty()) << "here he walks";
}

TEST(ExpFly, CountsUp) {
    const ExpFly::Count two(2000000);
    // Large numbers run in ten ticks, and half of them bring the leading digit from 0 to 1 of 2. A
    // small number such as 7 takes as many ticks as it has units, so each tick adds one.
    EXPECT_EQ(two.ticks, 10);
    EXPECT_EQ(two.leading(5), 1);
    EXPECT_EQ(two.leading(10), 2);
    EXPECT_EQ(two.rest(10), 999900);
    const ExpFly::Count seven(7);
    EXPECT_EQ(seven.ticks, 7);
    EXPECT_EQ(seven.leading(1), 1);
    EXPECT_EQ(seven.leading(7), 7);
    EXPECT_EQ(ExpFly::Count(20).rest(10), 0);
}
