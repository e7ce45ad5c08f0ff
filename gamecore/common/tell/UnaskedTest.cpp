/*
 * Plays out through a test client when each kind of unasked entry may appear. An entry's show
 * function writes its letter into `seen`; after() lets time pass, then returns and empties those
 * letters, so an expectation covers what came since the previous one. Entries made by opens() also
 * push a window, which holds back invitations, persons and other windows until clearView(). The
 * waiting times are chosen around the limits in the queue: 4 seconds of rest, 20 of patience, 1
 * without a tap and looks every half second.
 */
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/Unasked.h"

#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/OfRole.h"
#include "proto/map.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

struct WhoComesUnasked : testing::Test {
    TestClient client{inGame(level(80))};
    std::string seen;
    Unasked::Show opens(char name) {
        return [this, name] { seen += name, PanelManager::push(make<StackedWindow>()); };
    }
    void enter(int map, int16_t x, int16_t y) {
        SceneModule::preEnterMap(map, x, y);
        client.receive(m_map_enter_toc{
            .map_id = map,
            .roles = {{.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .move_speed = 600, .pos = {x, y}}}});
        // Longer than the rest after a blow and the pause after a tap, so neither holds back what
        // a test asks for next.
        client.seconds(5);
    }
    std::string after(float seconds) {
        client.seconds(seconds);
        return std::exchange(seen, {});
    }
};

TEST_F(WhoComesUnasked, TakesTurns) {
    client.seconds(5);
    // Shown within this very call, as nothing waits and he is idle. Had it been queued, the
    // invitation would have been sorted before it and "c" would come first.
    Unasked::window("a", opens('a'));
    Unasked::window("b", opens('b'));
    Unasked::invite("c", opens('c'));
    EXPECT_EQ(after(5), "a") << "never over a window";
    PanelManager::clearView();
    EXPECT_EQ(after(2), "c") << "who calls comes before what only opens";
    PanelManager::clearView();
    EXPECT_EQ(after(2), "b");
    PanelManager::clearView();
    Unasked::window("a", opens('a'));
    EXPECT_EQ(after(2), "") << "once for the same reason";
    // Another role id gives a fresh set of opened reasons, so "a" may open again.
    RoleEntry(DataGlobal().myId + 1);
    Unasked::window("a", opens('a'));
    EXPECT_EQ(after(2), "a") << "another role has not seen it";
}

TEST_F(WhoComesUnasked, WaitsUntilTheLoadingScreenHasFaded) {
    client.seconds(5);
    // A plain node is enough: the queue looks for this name on the full layer and nothing more.
    Node* curtain = LayerManager().fullLayer->addChild(make<Node>());
    curtain->setName("LoadingView");
    Unasked::invite("a", opens('a'));
    EXPECT_EQ(after(2), "");
    curtain->removeSelf();
    EXPECT_EQ(after(2), "a");
}

TEST_F(WhoComesUnasked, LetsHimReadWhatHeTappedInTheChat) {
    client.seconds(5);
    GoodsModel goods(p_goods{.id = 9, .typeid_ = 1011010, .num = 1});
    GoodsTip::showGoodsTip(&goods);
    Unasked::invite("a", opens('a'));
    EXPECT_EQ(after(5), "");
    Drive::find("GoodsTip")->removeSelf();
    EXPECT_EQ(after(2), "a");
}

TEST_F(WhoComesUnasked, WaitsForTheEndOfAFightAsLongAsHeIsWanted) {
    enter(51002, 30, 60);
    bool runs = true;
    BattleModule::setAutoFight(true);
    Unasked::invite("a", opens('a'), [&] { return runs; });
    Unasked::invite("b", opens('b'), [&] { return runs; });
    Unasked::invite("b", opens('B'));
    EXPECT_EQ(after(30), "");
    // One second holds at least one half-second look, which drops "a" for good though runs turns
    // true again. The first "b" had already been replaced by "B", which has no condition and so
    // stays.
    runs = false;
    client.seconds(1);
    runs = true;
    BattleModule::setAutoFight(false);
    EXPECT_EQ(after(5), "B") << "of the same reason the newest, and none whose time is over";
    PanelManager::clearView();
    BattleModule::setAutoFight(true);
    enter(kCity, 93, 104);
    Unasked::invite("a", opens('a'));
    EXPECT_EQ(after(5), "a") << "in town he fights nobody";
}

TEST_F(WhoComesUnasked, AsksNobodyInAContestNorBeforeHisLoot) {
    constexpr int kHonour = 66001, kFields = 51002;
    enter(kFields, 30, 60);
    GameGlobal().map.mapId = kHonour;
    Unasked::personAsks("a", opens('a'));
    // Three times the patience: that helps a stranger against blows, not against a stake.
    EXPECT_EQ(after(60), "") << "however long it takes";
    GameGlobal().map.mapId = kFields;
    // Three tiles from where he stands at 30, 60, well within the 8 that count as near.
    const p_map_drop drop{.id = 1, .goodstypeid = 1011010, .num = 1, .colour = 8, .tx = 33, .ty = 60};
    p_map_drop own = drop, others = drop;
    own.owner = DataGlobal().myId, others.owner = 77;
    client.receive(m_map_sight_toc{.drops = {own}});
    EXPECT_EQ(after(10), "");
    client.receive(m_map_quit_toc{.drops = {own.id}});
    // The same drop in the same place with another owner: it must not hold anybody back.
    client.receive(m_map_sight_toc{.drops = {others}});
    EXPECT_EQ(after(2), "a");
}

// What is at stake tells who may come: a stranger nowhere, and what lay on the ground not before rivals.
TEST_F(WhoComesUnasked, OffersLootWhereNobodyMayAsk) {
    constexpr int kFields = 51002, kDungeon = 520001, kBossWithoutClock = 880001, kSiege = 10531,
                  kWaitingForDuel = 300003;
    struct Case {
        int map;
        bool mayAsk, mayOffer;
    };
    enter(kFields, 30, 60);
    for (const auto& [map, mayAsk, mayOffer] : std::initializer_list<Case>{{kFields, true, true},
                                                                           {kDungeon, false, true},
                                                                           {kBossWithoutClock, false, true},
                                                                           {kSiege, false, false},
                                                                           {kWaitingForDuel, false, false}}) {
        GameGlobal().map.mapId = map;
        EXPECT_EQ(OfferCard::mayOffer(), mayOffer) << map;
        // Pushes no window, which would block the next map's turn. A request refused on one map
        // still waits, and the next round replaces it because the reason is the same.
        Unasked::personAsks("a", [this] { seen += 'a'; });
        EXPECT_EQ(after(10), mayAsk ? "a" : "") << map;
    }
}

TEST_F(WhoComesUnasked, LeavesHimAloneInAWindowAndWhileHeTaps) {
    client.seconds(5);
    PanelManager::push(make<StackedWindow>());
    Unasked::personAsks("a", opens('a'));
    // Beyond the 20 seconds of patience, which do not count against an open window.
    EXPECT_EQ(after(30), "") << "a stranger can wait";
    Unasked::soon(opens('b'));
    EXPECT_EQ(after(1), "b") << "what he did himself has its outcome at once";
    PanelManager::clearView();
    Touches::down(0, {5, 5});
    EXPECT_EQ(after(5), "") << "under his finger";
    Touches::up(0, {5, 5});
    // Still within the one second without a tap; the 2 seconds after it go past that and leave
    // time for a look.
    EXPECT_EQ(after(0.8f), "");
    EXPECT_EQ(after(2), "a");
}

TEST_F(WhoComesUnasked, TalksOverNobody) {
    client.seconds(5);
    Node* talk = LayerManager().topLayer->addChild(make<TalkLayer>(10000201, "坐下说。"));
    Unasked::soon(opens('a'));
    // Even an entry of the most urgent kind, with its patience long over, waits for the talk to
    // end.
    EXPECT_EQ(after(30), "");
    talk->removeSelf();
    EXPECT_EQ(after(1), "a");
}

TEST_F(WhoComesUnasked, LeavesTheWayBackToLifeFree) {
    enter(51002, 30, 60);
    client.receive(m_role2_dead_toc{.killer = "灰狼", .relive_type = 1});
    Unasked::soon(opens('a'));
    EXPECT_EQ(after(60), "");
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    // Its patience ran out while he lay dead, so being alive again is enough and no calm is
    // needed.
    EXPECT_EQ(after(5), "a");
}

TEST_F(WhoComesUnasked, AsksOnceHoweverOftenHeKnocks) {
    client.seconds(5);
    const auto asks = [this](char name) {
        return [this, name] { seen += name, ui::createAlertView({.btns = {{}, {}}, .text = "?"}); };
    };
    bool isWelcome = true;
    Unasked::personAsks("a", asks('a'));
    Unasked::personAsks("b", asks('b'));
    Unasked::personAsks("b", asks('B'));
    Unasked::personAsks("c", asks('c'), [&] { return isWelcome; });
    EXPECT_EQ(after(3), "a") << "never over a question";
    // Turned off while "c" still waits, so the next look drops it. "B" has taken the place of "b",
    // and nothing is left after it.
    isWelcome = false;
    client.tap("AlertView/closeBtn");
    EXPECT_EQ(after(3), "B");
    client.tap("AlertView/closeBtn");
    EXPECT_EQ(after(3), "") << "who has had his answer already";
}

}  // namespace
