/*
 * Checks the registries, the taken tiles, the hiding switches, the target lock and the choices on
 * an open map with the own player at {50, 50}. The helpers place monsters, players and drops by id
 * and by tiles along x from there, so monster(5, 3) stands at {53, 50}. Expectations compare ids,
 * with 0 standing for nobody. Many cases build on the lock or the elements left by the lines
 * before them, so the order of the lines is part of the test.
 */
#include "gamecore/common/rules/City.h"
#include "gamecore/scene/ElementsManager.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/scene/SceneView.h"
#include "gamecore/scene/TestMap.h"

using namespace ElementsManager;

using Elements = OpenMap;

TEST_F(Elements, AnIdStandsOnlyOnceAndGoesWithItsLock) {
    Monster* first = monster(5, 3);
    // The second call asks for another place, yet the first element must come back.
    EXPECT_EQ(monster(5, 8), first);
    EXPECT_EQ(getElement(TYPE_MONSTER, 5), first);
    EXPECT_EQ(getElement(TYPE_PLAYER, 5), nullptr);
    lockTarget(first);
    // Same id but another type: the lock has to stay.
    cancelLockedTarget(TYPE_PLAYER, 5);
    EXPECT_EQ(getLockTarget(), first);
    removeMonster(5);
    EXPECT_EQ(getLockTarget(), nullptr);
    EXPECT_EQ(alreadyHaveMonster(5), nullptr);
    // Removing an id that is gone must simply do nothing; there is no result to compare.
    removeMonster(5);
}

TEST_F(Elements, ACrowdHasAnEnd) {
    // A hundred more than one registry takes: 1001 to 1100 are refused, and 1001 gets in only
    // after a place is free.
    for (int id = 1; id <= 1100; ++id) addDrop({.id = id});
    EXPECT_TRUE(alreadyHaveDrop(1000));
    EXPECT_FALSE(alreadyHaveDrop(1001));
    removeDrop(1);
    EXPECT_TRUE(addDrop({.id = 1001})) << "where one left there is room";
}

TEST_F(Elements, TheOwnPlayerIsFoundButNotRegistered) {
    EXPECT_EQ(getElement(TYPE_PLAYER, kMe), getMyPlayer());
    EXPECT_EQ(alreadyHavePlayer(kMe), nullptr);
    // He stands on that very tile, but only registered players are measured, hence 999 instead of
    // 0.
    EXPECT_EQ(getDistanceRealTime(TYPE_PLAYER, kMe, 50, 50), 999);
    monster(5, 4);
    // The point is an entry among the monsters; from {54, 50} to {50, 50} it is 4 tiles.
    EXPECT_EQ(getDistanceRealTime(TYPE_COLLECT, 5, 50, 50), 4);
    removeAllElements();
    EXPECT_TRUE(getMyPlayer());
    EXPECT_TRUE(getAllMonsterCache().empty());
}

TEST_F(Elements, LeavingTheGatheredPointEndsTheGathering) {
    int told = 0;
    Dispatcher::addEventListener(EventType::CLEAR_COLLECT, [&] { ++told; });
    monster(5, 1, {.monster_type = 9});
    monster(6, 1, {.monster_type = 9});
    // Both are collect points, but only the one noted here may send the event when it goes.
    rules().collecting = 5;
    removeMonster(6);
    EXPECT_EQ(told, 0);
    removeMonster(5);
    EXPECT_EQ(told, 1);
}

TEST_F(Elements, PeopleWithoutATeamAreNear) {
    player(2, 1);
    player(3, 1, {.team_id = 9});
    player(4, 1, {.is_mirror = true});
    ASSERT_EQ(getNearbyList().size(), 1u);
    EXPECT_EQ(getNearbyList()[0].role_id, 2);
    // Three tiles off on both axes is still a distance of 3, the default range; 54 is one too
    // many.
    EXPECT_TRUE(checkPosNearby(53, 47));
    EXPECT_FALSE(checkPosNearby(54, 50));
}

TEST_F(Elements, HidingOthersHidesTheirCompanionsToo) {
    Player* other = player(2, 1);
    Monster* wild = monster(3, 2);
    // Another's companion and the own one differ only in the owner, so the expectations below rest
    // on that alone.
    Monster* theirs = monster(4, 2, {.monster_type = 10, .roleid = 2});
    Monster* mine = monster(5, 2, {.monster_type = 10, .roleid = kMe});
    getAndHideRoleTiltleAndSkillEffect("role", true, true);
    EXPECT_FALSE(other->isVisible());
    EXPECT_FALSE(theirs->isVisible());
    EXPECT_TRUE(wild->isVisible());
    EXPECT_TRUE(mine->isVisible());
    EXPECT_FALSE(player(6, 1)->isVisible()) << "who comes later is hidden too";
    // An unknown switch is asked to turn off, and the one already on must not change.
    getAndHideRoleTiltleAndSkillEffect("nonsense", false, true);
    EXPECT_TRUE(getHidden().role);
    // This goes on before the other goes off, so the companion is held back by the second switch
    // alone at the end.
    getAndHideRoleTiltleAndSkillEffect("godWar", true, true);
    getAndHideRoleTiltleAndSkillEffect("role", false, true);
    EXPECT_TRUE(other->isVisible());
    EXPECT_FALSE(theirs->isVisible()) << "companions have a switch of their own";
}

TEST_F(Elements, AHiddenTitleStaysHiddenOnTheNextMap) {
    getAndHideRoleTiltleAndSkillEffect("selftitle", true, true);
    // setMyPlayer() builds a new node, and the switch was turned on the old one.
    EXPECT_TRUE(setMyPlayer({.role_id = kMe})->headCharacterNode->isTitleHidden());
}

TEST_F(Elements, WhatStandsForGoodIsWalkedAround) {
    const auto* row = &gameconfig::npcBaseVo.rows()[0];
    const auto isFree = [](int away) { return astar().isWalkable(50 + away, 50); };
    addNpc(*row)->setTile({51, 50});
    // A collect point closes its tile, while the plain monster placed at 4 tiles leaves its own
    // open.
    monster(5, 2, {.monster_type = 9});
    addFlags({.id = 6, .figure = "stone", .at = {53, 50}});
    monster(7, 4);
    EXPECT_FALSE(isFree(1) || isFree(2) || isFree(3));
    EXPECT_TRUE(isFree(4)) << "a crowd walls nobody in";
    EXPECT_EQ(getRoleByPos({53, 50}), 6);
    EXPECT_EQ(idOf(getElement(TYPE_FLAG, 6)), 6);
    EXPECT_EQ(getElement(TYPE_COLLECT, 5), nullptr) << "the server's collect points are monsters";
    hideNpc(row->id, false);
    EXPECT_TRUE(isFree(1));
    // Takes the tile on which 5 still stands, so the later removal of 5 must not open it under 8.
    monster(8, 2, {.monster_type = 9});
    removeMonster(5);
    EXPECT_FALSE(isFree(2)) << "the next one stands there already";
    removeMonster(8);
    EXPECT_TRUE(isFree(2));
    removeAllElements();
    EXPECT_TRUE(isFree(3));
    EXPECT_EQ(getRoleByPos({53, 50}), 0);
}

// --- choosing ---

TEST_F(Elements, AutomaticFightingKeepsItsLiveTarget) {
    // Nobody is there yet: the default distance of Choice comes back.
    EXPECT_EQ(getOneTargetToAttackByAutoFight().distance, 999999);
    monster(5, 9);
    monster(6, 4, {.roleid = 7});  // somebody's
    // This one and the one before are nearer than 5, but neither is prey, so the far one is
    // chosen.
    monster(7, 3, {.monster_type = 10});
    EXPECT_EQ(idOf(getOneTargetToAttackByAutoFight().element), 5);
    monster(8, 2);
    // The newcomer is two tiles away and 5 is nine, yet the lock holds, and the distance is
    // reported as 1.
    const Choice kept = getOneTargetToAttackByAutoFight();
    EXPECT_EQ(idOf(kept.element), 5);
    EXPECT_EQ(kept.distance, 1);
    alreadyHaveMonster(5)->toDie();
    EXPECT_EQ(idOf(getOneTargetToAttackByAutoFight().element), 8);
}

TEST_F(Elements, AutomaticFightingGoesPastStrawMen) {
    constexpr int kStrawMan = 51002004;
    monster(5, 1, {.typeid_ = kStrawMan});
    monster(6, 9);
    for (const bool isAutomatic : {true, false}) {
        // Without this the second round would just keep the target locked in the first.
        clearLockedTarget();
        rules().isAutomatic = isAutomatic;
        EXPECT_EQ(idOf(getOneTargetToAttackByAutoFight().element), isAutomatic ? 6 : 5);
    }
}

TEST_F(Elements, WhoFellLeavesTheScreenAlsoWhenASearchWentOn) {
    for (const bool another : {false, true}) {
        std::vector<int64_t> gone;
        // Declared after `gone`, and so destroyed before the list that the listener writes to.
        Scope scope;
        Dispatcher::addEventListener(scope, EventType::UNSELECT_ELEMENT_CHANGED,
                                     [&](const SelectedElement& e) { gone.push_back(e.elementId); });
        lockTarget(monster(5, 1));
        if (another) monster(6, 3);
        // Makes 5 count as dying while it is still registered, the moment in which a search moves
        // on before the removal arrives.
        alreadyHaveMonster(5)->isFalling = true;
        // Moves only the lock, to 6 or to nobody; the screen still shows 5.
        EXPECT_EQ(idOf(getOneTargetToAttackByAutoFight().element), another ? 6 : 0);
        removeMonster(5, true);
        // The event has to name the one shown, and exactly once, whether or not somebody else is
        // locked by now.
        EXPECT_EQ(gone, std::vector<int64_t>{5});
        EXPECT_EQ(idOf(getLockTarget()), another ? 6 : 0);
    }
}

TEST_F(Elements, WhomAutomaticFightingMayAttack) {
    struct Case {
        const char* what;
        int map;
        p_map_role role;
        bool attacked;
    };
    const Case cases[] = {
        {"anybody", 51002, {.level = 79}, true},
        {"the weak where they are protected", 51003, {.level = 79}, false},
        {"the strong there", 51003, {.level = 80}, true},
        {"under a truce", 51002, {.level = 90, .state_buffs = {{.buff_id = 142000}}}, false},
    };
    for (const Case& c : cases) {
        // Takes away the last round's player and the lock on him, which would otherwise be
        // returned untested.
        removeAllElements();
        GameGlobal().map.mapId = c.map;
        player(2, 3, c.role);
        // The rule of mode 1 spares nobody, so only level, map and truce can make the difference.
        EXPECT_EQ(getOnePlayerToAttackByAutoFight(rules().mayAttack.at(1)).element != nullptr, c.attacked) << c.what;
    }
}

TEST_F(Elements, WhomAPkModeSpares) {
    // Gives the own player the same team and family number; mate and kin each share just one of
    // them.
    getMyPlayer()->mdata.team_id = getMyPlayer()->mdata.family_id = 7;
    const p_map_role mate{.team_id = 7}, kin{.family_id = 7}, camp{.battle_team = 3}, grey{.if_gray_name = true},
        red{.pk_points = 200}, stranger{};
    const struct {
        int mode;
        std::vector<const p_map_role*> spared;
    } cases[] = {{1, {}}, {2, {&mate}}, {3, {&kin}}, {4, {&mate, &kin, &camp, &stranger}}, {5, {&camp}}};
    for (auto& c : cases)
        for (const p_map_role* role : {&mate, &kin, &camp, &grey, &red, &stranger}) {
            // Compares addresses, so a role is spared only if the case lists that very object.
            const bool spared = std::find(c.spared.begin(), c.spared.end(), role) != c.spared.end();
            // Checks both directions: the listed ones must be spared and all the others must not.
            EXPECT_EQ(rules().mayAttack.at(c.mode)(*role), !spared) << "mode " << c.mode;
        }
}

TEST_F(Elements, WhoMayNotBeAttackedIsNoEnemy) {
    lockTarget(player(2, 1));
    // PK mode 0 has no rule, so the player is no enemy and asking also drops the lock.
    EXPECT_EQ(getLockedEnemy(), nullptr) << "in peace";
    EXPECT_EQ(getLockTarget(), nullptr) << "automatic fighting finds somebody else";
    rules().pkMode = 1;
    lockTarget(alreadyHavePlayer(2));
    EXPECT_EQ(idOf(getLockedEnemy()), 2);
    // A companion is refused for having an owner, even in a mode that lets one attack that owner.
    lockTarget(monster(3, 1, {.monster_type = 10, .roleid = 2}));
    EXPECT_EQ(getLockedEnemy(), nullptr);
}

TEST_F(Elements, AFingerReachesWhoStandsInTheCrowd) {
    Element* trader = addNpc(gameconfig::npcBaseVo.rows()[0]);
    trader->setTile({50, 52});
    player(2, 3);
    monster(3, 0, {.monster_type = 10, .roleid = kMe})->setTile({50, 53});
    const Vec2 finger = gridToPixel_22(50, 53) + Vec2{0, 40};
    EXPECT_EQ(SceneView::elementAt(finger), trader);
    // Only the PK mode changes between the two looks at the same spot, and with it who is
    // preferred.
    rules().pkMode = 1;
    EXPECT_EQ(idOf(SceneView::elementAt(finger)), 2) << "an enemy is no bystander";
    rules().pkMode = 0;
    removeNpc(trader->id);
    // Demands only that somebody is still found there, not who.
    EXPECT_NE(SceneView::elementAt(finger), nullptr);
}

TEST_F(Elements, KeepingADistance) {
    const struct {
        std::vector<int> at;
        // A distance of 2 is to be kept. In turn: the one within, not the one underfoot, the exact
        // one, the nearest beyond, and nobody.
        int chosen;
    } cases[] = {{{1, 3}, 1}, {{0, 3}, 3}, {{1, 2, 3}, 2}, {{5, 4}, 4}, {{}, 0}};
    for (auto& c : cases) {
        removeAllElements();
        // The id carries the distance, so 101 is the monster one tile away.
        for (const int away : c.at) monster(100 + away, away);
        EXPECT_EQ(idOf(getOneTargetOutSideByDisControl(2)), c.chosen ? 100 + c.chosen : 0);
    }
}

TEST_F(Elements, TheTargetButtonGoesRound) {
    std::vector<int64_t> chosen;
    Dispatcher::addEventListener(EventType::SELECT_ELEMENT_CHANGED, [&](const SelectedElement& e) {
        chosen.push_back(e.elementId);
        // Without this 5 would win each time as the nearest. After 5 and 6 have been chosen once
        // they are equal again, and the distance leads back to 5.
        getElement(e.elementType, e.elementId)->setSelNum(1);  // as the main screen does
    });
    monster(5, 1);
    monster(6, 6);
    player(7, 3);
    for (int i = 0; i < 3; ++i) getOneTargetBySel();
    EXPECT_EQ(chosen, (std::vector<int64_t>{5, 6, 5})) << "in peace only beasts";
    chosen.clear();
    rules().pkMode = 1;
    // Both beasts have been chosen and the player has not, so he comes first although 5 is nearer.
    getOneTargetBySel();
    EXPECT_EQ(chosen, std::vector<int64_t>{7}) << "never chosen before";
}

TEST_F(Elements, InTheCityOneMayLookAtPeopleInPeace) {
    GameGlobal().map.mapId = kCity;
    player(7, 1);
    getOneTargetBySel();
    EXPECT_EQ(idOf(getLockTarget()), 7);
    clearLockedTarget();
    // Farther away than the player, 6 tiles against 1, so the kind has to decide and not the
    // distance.
    monster(5, 6);
    getOneTargetBySel();
    EXPECT_EQ(idOf(getLockTarget()), 5) << "beasts come first";
}

TEST_F(Elements, AMonsterOfAKind) {
    monster(5, 5);
    monster(6, 2);
    monster(7, 1, {.typeid_ = 51002102});
    monster(8, 1, {.battle_team = 3});  // of the own camp
    EXPECT_EQ(idOf(getOneTargetMonsterById(51002101)), 6);
    EXPECT_EQ(getOneTargetMonsterById(0), nullptr);
    // The call with 0 returned before clearing, so the lock from the search above is still there.
    EXPECT_EQ(idOf(getLockTarget()), 6);
}

TEST_F(Elements, TheNearestWantedDrop) {
    // Refuses 9, which will lie nearest of all.
    rules().wantsDrop = [](const p_map_drop& d) { return d.id != 9; };
    EXPECT_EQ(getOneDropByDistance().distance, 999999);
    drop(5, 4);
    drop(6, 2);
    drop(9, 1);
    EXPECT_EQ(idOf(getOneDropByDistance().element), 6);
    alreadyPickUpGoodsid().insert(6);
    EXPECT_EQ(idOf(getOneDropByDistance().element), 5);
    // Four tiles to the other side, as far as 5, so only the worth of the goods can decide.
    drop(7, -4, 601011);
    EXPECT_EQ(idOf(getOneDropByDistance().element), 7) << "goods before money at the same distance";
    // Lies underfoot, and no distance can undercut 0.
    drop(8, 0);
    EXPECT_EQ(getOneDropByDistance().distance, 0);
}

TEST_F(Elements, ASweepNeedsTwoAround) {
    monster(5, 1);
    // Stands on the tile itself and does not count, so the sweep has only one neighbour until 7
    // comes.
    monster(6, 0);
    EXPECT_FALSE(isCanAutoUseBanYue({50, 50}));
    monster(7, -1);
    EXPECT_TRUE(isCanAutoUseBanYue({50, 50}));
}
