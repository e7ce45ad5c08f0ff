/*
 * Plays the rules of the world through on the real scene modules: a case places elements, feeds in
 * server messages with receive(), lets time pass and checks targets, positions, cooldowns, sounds
 * or pictures. Time is moved by hand. In the World cases frames() runs the clock, live() adds the
 * walking and fighting of the own player, and other elements move when their step() is called. The
 * Maps cases come in through enter(), after which frames() alone carries the scene along. The
 * PlateCrowd cases work on bare rectangles.
 */
#include <set>

#include "engine/app/Clock.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Painter.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/BlowLight.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/TestMap.h"
#include "gamecore/scene/elements/PlainClothes.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/map/MapView.h"
#include "proto/map.h"
#include "proto/system.h"

using World = OpenMap;

/// A path string: the goal first, as the server sends it.
static std::string path(const std::vector<Tile>& steps) {
    // Each tile becomes two bytes, column and row, so neither may exceed 255. The steps (51, 50),
    // (52, 50) give the bytes 52, 50, 51, 50.
    std::string bytes;
    for (auto t = steps.rbegin(); t != steps.rend(); ++t) bytes += {char(t->x), char(t->y)};
    return bytes;
}

// Tiles are 60 wide and 30 high, and rows count down from the top of the map. With a height of
// 3000, tile (3, 0) has its middle at 3 * 60 + 30 = 210 and 3000 - 15 = 2985. The two points
// further down lie just inside and just outside its lower left corner at (180, 2970).
TEST_F(World, TilesAndPixels) {
    const Vec2 middle = gridToPixel_22(3, 0);
    EXPECT_EQ(middle, (Vec2{210, 2985}));
    EXPECT_EQ(pixelToGrid_22(middle), (Tile{3, 0}));
    EXPECT_EQ(pixelToGrid_22({180, 2970.5f}), (Tile{3, 0}));
    EXPECT_EQ(pixelToGrid_22({179, 2969}), (Tile{2, 1}));
    // The offsets and both direction functions have to agree: the neighbour in direction `dir` is
    // read back as `dir` from tiles and from pixels, and a distance of -1 along it leads back to
    // (9, 9).
    for (int dir = 0; dir < 8; ++dir) {
        const Tile next{9 + DIR_OFFSET1_X[dir], 9 + DIR_OFFSET1_Y[dir]};
        EXPECT_EQ(getGridDistance({9, 9}, next), 1);
        EXPECT_EQ(getDiretionByGrid({9, 9}, next), dir);
        EXPECT_EQ(getDirectionByPixel(gridToPixel_22(9, 9), gridToPixel_22(next)), dir);
        EXPECT_EQ(getPosByDirAndDis(next.x, next.y, dir, -1), gridToPixel_22(9, 9));
    }
}

// A stretch of three tiles is 180 pixels, 0.9 seconds at 200 pixels a second. The second one is
// told after half a second, when he cannot yet have reached its start, and the third comes later
// than the second needs. He has to make up for both by his pace alone.
TEST_F(World, OthersWalkEvenlyOverABadLine) {
    Player* other = player(2, 0);
    // stretches of three tiles; the news of them comes early, late, and begins where he no longer is
    const struct {
        float wait;
        int from;
    } news[] = {{0, 50}, {0.5f, 52}, {1.1f, 54}, {0.6f, 57}, {0.9f, 58}};
    // The upper bound is 200 / 60 * 1.6, about 5.3 pixels in a frame: he may hurry by something
    // over half of his pace to catch up, but may not be set down farther on.
    const auto walk = [&](float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.f) {
            const float before = other->getPosition().x;
            other->step(1 / 60.f);
            const float way = other->getPosition().x - before;
            EXPECT_GE(way, 0) << "nobody is pulled back";
            EXPECT_LT(way, 200 / 60.f * 1.6f) << "nobody jumps";
        }
    };
    for (auto& [wait, from] : news) {
        walk(wait);
        other->walk({from, 50}, path({{from + 1, 50}, {from + 2, 50}, {from + 3, 50}}));
    }
    // The last stretch starts at 58 and has three steps, which makes 61 the goal. Two seconds are
    // enough to finish whatever is still queued.
    walk(2);
    EXPECT_EQ(other->gridPosition(), (Tile{61, 50}));
    EXPECT_FALSE(other->isWalkOrRun());
}

// Two tiles are walked, so right after the call he is still on his old tile and gets there within
// a second. From 52 to 80 it is 28 tiles, and there he is put at once, without a step().
TEST_F(World, CorrectionsAreWalkedWhenTheyAreSmall) {
    Player* other = player(2, 0);
    other->correct({52, 50}, 2);
    EXPECT_EQ(other->gridPosition(), (Tile{50, 50}));
    for (int i = 0; i < 60; ++i) other->step(1 / 60.f);
    EXPECT_EQ(other->gridPosition(), (Tile{52, 50}));
    other->correct({80, 50}, 2);
    EXPECT_EQ(other->getPosition(), gridToPixel_22(80, 50));
}

// There is one pending action for the whole module. A new mapMove() drops the old one together
// with its way, and forceWay() drops it without a successor. Each way here is a few tiles long, so
// the two seconds of walkOn() are plenty.
TEST_F(World, ATripRunsItsActionOnceUnlessAnotherReplacesIt) {
    std::string done;
    const auto walkOn = [] {
        for (int i = 0; i < 120; ++i) {
            SkillModule::update();
            ElementsManager::getMyPlayer()->step(1 / 60.f);
        }
    };
    SkillModule::mapMove(51002, 53, 50, [&] { done += "a"; });
    SkillModule::mapMove(51002, 50, 53, [&] { done += "b"; });
    walkOn();
    EXPECT_EQ(done, "b");
    // Where there is nothing to walk the action runs inside the call itself, before any update().
    // A caller must have his state in order before he calls mapMove().
    SkillModule::mapMove(51002, 50, 53, [&] { done += "c"; });  // there already
    EXPECT_EQ(done, "bc");
    SkillModule::mapMove(51002, 55, 53, [&] { done += "d"; });
    SkillModule::forceWay();
    walkOn();
    EXPECT_EQ(done, "bc");
}

// The waiting action lies in one shared field and is thrown away when it is not fetched in time.
// After 4 + 2 seconds the limit of the first has passed while the second is 2 seconds old, so the
// end of the first may not clear the field for its successor.
TEST_F(World, EveryJourneyOwnsItsArrival) {
    std::string done;
    GameUtil::setArrivalAction([&] { done += "a"; });
    frames(4);
    GameUtil::setArrivalAction([&] { done += "b"; });
    frames(2);  // the first one's time is up
    ASSERT_TRUE(DataGlobal().change_map_callback);
    // Takes the action out before calling it, so that the field is already empty while it runs.
    std::exchange(DataGlobal().change_map_callback, nullptr)();
    EXPECT_EQ(done, "b");
    // Nobody fetches this one: it has to be gone by itself after 5.1 seconds, or a much later
    // change of map would run it.
    GameUtil::setArrivalAction([&] { done += "c"; });
    frames(5.1f);
    EXPECT_FALSE(DataGlobal().change_map_callback);
}

// Runs over all rows of the table. A row with fewer than two values in carryRandom has no place to
// draw from and falls back to its fixed one; otherwise the drawn tile must have neither coordinate
// at 0. Map 1 yields tile (0, 0).
TEST_F(World, WhereARandomArrivalLeads) {
    for (const auto& row : gameconfig::mapClientVO.rows()) {
        const Tile at = GameUtil::getRandomPtByMapID(row.mapId);
        if (row.carryRandom.size() < 2) EXPECT_EQ(at, (Tile{row.liveMapX, row.liveMapY})) << row.mapId;
        else EXPECT_GT(at.x * at.y, 0) << row.mapId;
    }
    EXPECT_EQ(GameUtil::getRandomPtByMapID(1), (Tile{0, 0}));
}

// Three tiles from the monster's home he is near enough and no journey begins; at four one does.
// The waiting arrival action is what shows that carryToMonster() has set out.
TEST_F(World, NearAMonsterNobodyIsCarried) {
    const auto* home = gameconfig::elementpos3(5, 51002, 51002101);
    ASSERT_TRUE(home);
    ElementsManager::getMyPlayer()->setTile({home->tx + 3, home->ty});
    GameUtil::carryToMonster(51002, 51002101);
    EXPECT_FALSE(DataGlobal().change_map_callback);
    ElementsManager::getMyPlayer()->setTile({home->tx + 4, home->ty});
    GameUtil::carryToMonster(51002, 51002101);
    EXPECT_TRUE(DataGlobal().change_map_callback);
}

// The kind he is sent to outranks the kind that a quest hunts, even though the quest's beast
// stands five columns nearer to the place.
TEST_F(World, WhoWalksToAMonsterFightsThatOne) {
    constexpr int kPrey = 51002101, kBoss = 51002301;
    const auto* home = gameconfig::elementpos3(5, 51002, kBoss);
    ASSERT_TRUE(home);
    ElementsManager::getMyPlayer()->setTile({home->tx, home->ty});
    // The helper counts columns from 50, so taking 50 away from a column of the map puts the
    // monster on exactly that column. The second one, with 45, stands five columns east of it.
    monster(5, home->tx - 50, {.typeid_ = kPrey});
    monster(6, home->tx - 45, {.typeid_ = kBoss});
    ElementsManager::rules().huntedKind = [] { return kPrey; };
    GameUtil::findMonsterAndAttack(51002, kBoss);
    EXPECT_TRUE(BattleModule::isAutoFight());
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 6);
}

// With no target locked the button looks for one itself. The quest's beast is 20 tiles off and
// another stands 2 tiles away; the wish of the quest does not reach so far as to make him run past
// the near one.
TEST_F(World, TheButtonMeansWhoeverStandsHereWhileAQuestHuntsFarAway) {
    constexpr int kPrey = 51002101;
    monster(5, 20, {.typeid_ = kPrey});
    monster(6, 2, {.typeid_ = 51002301});
    ElementsManager::rules().huntedKind = [] { return kPrey; };
    SkillModule::cast(101);
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 6);
}

// No element is added here: the way leads to a place known from the tables. Ten seconds of steps
// suffice, and since the own player walks by step() alone on this map, update() is not needed. The
// last check makes sure that he did walk.
TEST_F(World, CollectPointsAreFoundWhereTheyArePlaced) {
    int found = 0;
    SkillModule::findCollect(51002901, [&](int type) { found = type; });
    for (int i = 0; i < 600; ++i) ElementsManager::getMyPlayer()->step(1 / 60.f);
    EXPECT_EQ(found, 51002901);
    EXPECT_NE(ElementsManager::getMyPlayer()->gridPosition(), (Tile{50, 50}));
}

// In mode 0 the player is no target. In mode 1 he is taken although he stands at three tiles and
// the monster at one, unless the settings allow only monsters, which then outrank the mode.
TEST_F(World, AutomaticFightingFollowsThePkModeAndTheSettings) {
    auto& rules = ElementsManager::rules();
    BattleModule::setAutoFight(true);
    const struct {
        int pkMode;
        bool onlyMonsters;
        int64_t chosen;
    } cases[] = {{0, false, 5}, {1, false, 7}, {1, true, 5}};
    for (const auto& c : cases) {
        // Takes away the target of the case before as well, so that each case chooses afresh.
        ElementsManager::removeAllElements();
        monster(5, 1);
        player(7, 3);
        rules.pkMode = c.pkMode;
        rules.fightsOnlyMonsters = c.onlyMonsters;
        frames(0.3f);
        BattleModule::update();
        EXPECT_EQ(idOf(ElementsManager::getLockTarget()), c.chosen) << c.pkMode << c.onlyMonsters;
    }
}

// Three rules in order of weight: the quest's kind is preferred even from 20 tiles, a beast that
// has hurt him comes before it, and a target of the quest's kind that he has locked beside him is
// kept in spite of both.
TEST_F(World, ABossWhoStrikesHimIsFoughtBeforeTheQuestsBeastsFarAway) {
    constexpr int kPrey = 51002101, kBoss = 51002301;
    ElementsManager::rules().huntedKind = [] { return kPrey; };
    BattleModule::setAutoFight(true);
    const auto chosen = [] {
        frames(0.3f);
        BattleModule::update();
        return idOf(ElementsManager::getLockTarget());
    };
    monster(5, 20, {.typeid_ = kPrey});
    monster(6, 2, {.typeid_ = kBoss});
    EXPECT_EQ(chosen(), 5) << "nobody has done him any harm";
    // The blow takes him from 10 to 9, and its sender is what the next choice goes by. The message
    // has to come through receive(), as it is the handler that remembers who struck.
    receive(m_fight_attack_toc{.src_monster = true, .src_id = 6, .hits = {{.id = kMe, .hp = 9}}});
    EXPECT_EQ(chosen(), 6);
    monster(7, 1, {.typeid_ = kPrey});
    ElementsManager::lockTarget(ElementsManager::alreadyHaveMonster(7));
    EXPECT_EQ(chosen(), 7) << "he strikes at that one already";
}

// isOpened tells three kinds apart: on, off, and nothing for a skill that is no switch. Only 102,
// 103 and 107 are switches here, so casting one of them announces SKILL_OPEN and starts no
// cooldown, while 101 remains the blow for when none is on.
TEST_F(World, SkillsThatStayOnReplaceTheBasicAttack) {
    std::set<int> on;
    SkillModule::caster() = {.isOpened = [&](int skill) {
        return skill == 102 || skill == 103 || skill == 107 ? std::optional(on.contains(skill)) : std::nullopt;
    }};
    int switched = 0;
    Dispatcher::addEventListener(EventType::SKILL_OPEN, [&](int skill) { switched = skill; });
    Monster* deer = monster(5, 1);
    SkillModule::cast(103);
    EXPECT_EQ(switched, 103);
    EXPECT_FALSE(CoolingManager::isSkillCooling(103)) << "a switch, no blow";

    // Tells which skill a blow used by the cooldown it left. The three seconds before it let the
    // cooldown of the last blow run out; without them an old one could be taken for the new.
    const auto blow = [&] {
        frames(3);
        SkillModule::attack(*deer);
        SkillModule::update();
        for (const int skill : {107, 103, 102, 101})
            if (CoolingManager::isSkillCooling(skill)) return skill;
        return 0;
    };
    EXPECT_EQ(blow(), 101);
    on = {102, 103};
    EXPECT_EQ(blow(), 102) << "a sweep needs several";
    // The second enemy stands on his other side, one tile off. With two in reach 103 is worth it,
    // and 107 goes before both once it is on.
    monster(6, -1);
    EXPECT_EQ(blow(), 103);
    on.insert(107);
    EXPECT_EQ(blow(), 107);
}

/// What the scene does every frame.
static void live(float seconds) {
    // The order is that of a frame: the clock first, then the way and the blows, then the choice
    // of a target, and the step last, so that it follows what was decided just now. Only the own
    // player is stepped; beasts and loot stand still unless a case moves them.
    for (; seconds > 0; seconds -= 1 / 60.f) {
        App::frame(1 / 60.f);
        SkillModule::update();
        BattleModule::update();
        ElementsManager::getMyPlayer()->step(1 / 60.f);
    }
}

// Direction 6 is west. The locked monster is ten tiles behind him and another four tiles ahead, so
// the blow has to change its target to the one he comes past. The press of 0.2 seconds is kept
// until somebody is in reach and does not stop his run.
TEST_F(World, WhoRunsByTheStickStrikesInPassing) {
    MyPlayer& me = *ElementsManager::getMyPlayer();
    ElementsManager::lockTarget(monster(5, 10));
    monster(6, -4);
    me.setJoystick(6);
    live(0.2f);
    SkillModule::cast(101);
    EXPECT_FALSE(CoolingManager::isSkillCooling(101)) << "nobody is in reach yet";
    live(0.8f);
    EXPECT_TRUE(CoolingManager::isSkillCooling(101));
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 6) << "not the one that he left behind";
    // This press falls into the cooldown of the first blow. It is kept as well, and the blow it
    // brings is why the skill is cooling again 0.9 seconds later.
    SkillModule::cast(101);  // between two blows
    live(0.9f);
    EXPECT_TRUE(CoolingManager::isSkillCooling(101)) << "that press is not lost";
    live(2);
    EXPECT_LT(me.gridPosition().x, 45) << "and on he runs";
    const int x = me.gridPosition().x;
    // While the stick is held a walk to a place may not take over: he is sent 20 tiles east and
    // still ends farther west than he was.
    SkillModule::mapMove(51002, x + 20, 50);  // a finger beside the buttons
    live(2);
    EXPECT_LT(me.gridPosition().x, x);
}

// Reach is counted from the edge of a wide body: a girth of 2 and one tile more make 3, where he
// stops when he comes from afar. When the dragon stands on his own tile he has to step out, and 2
// tiles are enough.
TEST_F(World, AGiantIsFoughtAtItsFeet) {
    MyPlayer& me = *ElementsManager::getMyPlayer();
    for (const int away : {9, 0}) {  // from afar, and from beneath it
        me.setTile({50, 50});
        Monster* dragon = monster(5 + away, away, {.typeid_ = 83000301});
        ASSERT_EQ(dragon->getGirth(), 2);
        SkillModule::attack(*dragon);
        live(6);
        const int off = getGridDistance(me.gridPosition(), dragon->gridPosition());
        EXPECT_EQ(off, away ? 3 : 2) << "from " << away;  // clear of its head, and out from under it
        EXPECT_TRUE(CoolingManager::isSkillCooling(101));
        ElementsManager::removeMonster(5 + away, false);
    }
    // a server that measures to his middle refuses that once
    me.setTile({50, 50});
    Monster* dragon = monster(5, 9, {.typeid_ = 83000301});
    SkillModule::attack(*dragon);
    live(6);
    // Answer 1304 means too far. From then on the girth no longer counts for this target and he
    // goes up to its middle, one tile away. The monster must not be written off as out of reach on
    // account of that refusal.
    receive(m_fight_attack_toc{.err_code = 1304, .src_id = kMe, .skill_id = 101});
    live(3);
    EXPECT_EQ(getGridDistance(me.gridPosition(), dragon->gridPosition()), 1);
    EXPECT_FALSE(dragon->isLeftAlone());
}

// Skill 201 is cast from a distance, so he stands more than a tile away when the refusal comes.
// Both ways of starting the blow make him go nearer, and only the one that came from a button
// press shows a notice. The silent case runs first, since a notice of the other could still be
// hanging there.
TEST_F(World, WhoStrikesByHimselfFromTooFarGoesNearerWithoutAWord) {
    constexpr int kThunder = 201;
    DataGlobal().myCategory = 2;
    MyPlayer& me = *ElementsManager::getMyPlayer();
    Monster* beast = monster(5, 9);
    const auto off = [&] { return getGridDistance(me.gridPosition(), beast->gridPosition()); };
    for (const bool isTapped : {false, true}) {
        // Brings both cases to the same start: the walk and the attack end, two seconds let the
        // skill cool down, and he is put back nine tiles from the beast.
        SkillModule::forceWay();
        live(2);
        me.setTile({50, 50});
        if (isTapped) Dispatcher::dispatchEvent(EventType::SKILL_START, kThunder);
        else SkillModule::attack(*beast);
        // Waits in steps of 0.1 seconds, five seconds at most, and stops right after the cast, so
        // that `before` is the distance at which he struck.
        for (int i = 0; i < 50 && !CoolingManager::isSkillCooling(kThunder); ++i) live(0.1f);
        const int before = off();
        ASSERT_GT(before, 1);
        receive(m_fight_attack_toc{.err_code = 1304, .src_id = kMe, .skill_id = kThunder});
        EXPECT_EQ(LayerManager().alertLayer->getChildByName("notice") != nullptr, isTapped);
        live(2);
        EXPECT_LT(off(), before);
        EXPECT_FALSE(beast->isLeftAlone());
    }
}

// Setting out ends an attack by hand as well as automatic fighting. The first case leads him to
// row 56, the second back to row 50, where the beast stands on the next tile; even there he must
// not take up the fight again.
TEST_F(World, WhoSetsOutForAPlaceIsHeldByNoBeast) {
    const MyPlayer& me = *ElementsManager::getMyPlayer();
    monster(5, 1);
    for (const bool byHand : {true, false}) {
        if (byHand) SkillModule::attack(*ElementsManager::alreadyHaveMonster(5));
        else BattleModule::setAutoFight(true);
        live(1);
        const Tile to{50, byHand ? 56 : 50};
        SkillModule::mapMove(51002, to.x, to.y);
        live(4);
        EXPECT_EQ(me.gridPosition(), to) << (byHand ? "struck by hand" : "by itself");
    }
}

// Death ends everything that was planned: the walk, its arrival action, the action that waits for
// a change of map, and an attack ordered while he lies there. He is hit after 0.4 seconds, between
// two tiles, and so has to be moved onto the middle of one when he rises.
TEST_F(World, WhoComesBackToLifeStandsStill) {
    MyPlayer& me = *ElementsManager::getMyPlayer();
    bool arrived = false;
    SkillModule::mapMove(51002, 56, 50, [&] { arrived = true; });
    GameUtil::setArrivalAction([] {});
    live(0.4f);
    me.toDie();
    SkillModule::attack(*monster(5, 3));
    live(0.1f);
    EXPECT_FALSE(DataGlobal().change_map_callback);
    me.resumeNormal();
    const Tile there = me.gridPosition();
    EXPECT_EQ(me.getPosition(), gridToPixel_22(there)) << "not between two tiles";
    live(3);
    EXPECT_EQ(me.gridPosition(), there);
    EXPECT_FALSE(arrived);
    EXPECT_FALSE(CoolingManager::isSkillCooling(101));
}

// On the maps 21001 and 21002 a stranger's plate shows a fixed name and no guild. The map is set
// before the rival is added, because his plate is made then; he is removed after each case and
// comes in anew under the next rule.
TEST_F(World, NobodyIsKnownBehindHisMask) {
    const p_map_role rival{
        .role_id = 2, .role_name = "剑舞红尘", .hp = 10, .max_hp = 10, .family_name = "天下盟", .pos = {50, 52}};
    const struct {
        int map;
        const char *name, *guild;
    } cases[] = {{51002, "剑舞红尘", "天下盟"}, {21001, "蒙面人", ""}, {21002, "神秘人", ""}};
    for (const auto& c : cases) {
        GameGlobal().map.mapId = c.map;
        Player* shown = ElementsManager::addPlayer(rival);
        const auto& plate = *shown->headCharacterNode;
        EXPECT_EQ(plate.nameLabel->getString(), c.name);
        EXPECT_EQ(plate.familyName ? plate.familyName->getString() : "", c.guild);
        ElementsManager::removePlayer(2);
    }
}

// There are two ways to be dead: coming into sight with no health, and falling in plain view. For
// both a change of clothes makes the figure anew, and that must not bring it to its feet. The
// three seconds give the new pictures time to appear.
TEST_F(World, WhoLiesThereStaysDownWhateverHeWears) {
    ElementsManager::addPlayer({.role_id = 2, .hp = 0, .max_hp = 10, .pos = {50, 52}});  // fell before one came by
    Player* other = ElementsManager::alreadyHavePlayer(2);
    player(3, 3)->toDie();
    for (Player* fallen : {other, ElementsManager::alreadyHavePlayer(3)}) {
        p_map_role role = fallen->mdata;
        role.hp = 0;
        role.skin.weapon = 1011009;
        fallen->updateData(role);
        frames(3);
        EXPECT_EQ(fallen->mc->getAction(), "dead");
        fallen->resumeNormal();
        EXPECT_EQ(fallen->mc->getAction(), "stand");
    }
}

// A strike takes the mount away at once, and it comes back by itself within the five seconds that
// follow. Both calls are in the loop because frames() does not step other players. Falling
// dismounts too.
TEST_F(World, NobodyFightsInTheSaddle) {
    Player* rider = player(2, 0, {.skin = {.mounts = 1240001}});
    const auto rides = [&] { return !rider->mc->getParts().mount.empty(); };
    EXPECT_TRUE(rides());
    rider->strike("attack", 2);
    EXPECT_FALSE(rides());
    for (int i = 0; i < 300; ++i) frames(1 / 60.f), rider->step(1 / 60.f);
    EXPECT_TRUE(rides()) << "the fight is over";
    rider->toDie();
    EXPECT_FALSE(rides());
}

// getNextTile() is the tile he is stepping onto. A walk to it has to finish that step and end
// there, not turn back and not count as being there already. The second half replaces a walk that
// has not begun, after which he must not move at all.
TEST_F(World, ATapAtHisFeetStopsHim) {
    const MyPlayer& me = *ElementsManager::getMyPlayer();
    SkillModule::mapMove(51002, 70, 50);
    live(0.5f);
    const Tile here = me.getNextTile();
    ASSERT_NE(me.getPosition(), gridToPixel_22(here)) << "in the middle of a step";
    SkillModule::mapMove(51002, here.x, here.y);
    live(2);
    EXPECT_EQ(me.gridPosition(), here);
    SkillModule::mapMove(51002, 70, 50);
    SkillModule::mapMove(51002, here.x, here.y);  // before the first step
    live(2);
    EXPECT_EQ(me.gridPosition(), here);
}

// In mode 1 players may be struck, yet on an ordinary field an attack without a target does not
// choose one by itself; on map 10531 it does. The other player stands three tiles off in both
// cases and is the only candidate.
TEST_F(World, AnAttackFindsPlayersWhereTheyHaveToFight) {
    constexpr int kField = 51002, kSiege = 10531;
    player(7, 3);
    ElementsManager::rules().pkMode = 1;
    for (const int map : {kField, kSiege}) {
        GameGlobal().map.mapId = map;
        SkillModule::cast(101);
        EXPECT_EQ(idOf(ElementsManager::getLockTarget()), map == kSiege ? 7 : 0) << "nobody kills by mistake";
    }
}

// Team and guild protect from automatic fighting, even where everybody may be struck and even when
// the friend was already locked. The battle team outranks both as soon as the own player has one.
TEST_F(World, WhoFightsByHimselfSparesHisOwn) {
    constexpr int kEverybody = 1, kTeam = 7, kGuild = 8, kCamp = 3;
    ElementsManager::rules().pkMode = kEverybody;
    p_map_role& me = ElementsManager::getMyPlayer()->mdata;
    // OpenMap puts him in battle team 3; with 0 he belongs to none, and team and guild decide.
    me.team_id = kTeam, me.family_id = kGuild, me.battle_team = 0;
    ElementsManager::lockTarget(player(2, 1, {.team_id = kTeam}));
    BattleModule::setAutoFight(true);
    live(1);
    EXPECT_FALSE(ElementsManager::getLockTarget()) << "he had only looked at him";
    player(4, 2, {.family_id = kGuild});
    live(1);
    EXPECT_FALSE(ElementsManager::getLockTarget());
    player(3, 6, {.battle_team = kCamp + 1});
    live(1);
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 3);
    // Now he and player 3 are both in 4 while his companion, player 2, is in 3. The sides have
    // changed, so the lock has to go from 3 to 2, in spite of the shared team.
    me.battle_team = kCamp + 1;  // a contest has set the team apart
    ElementsManager::alreadyHavePlayer(2)->mdata.battle_team = kCamp;
    live(3);
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 2);
    BattleModule::setAutoFight(false);
}

// Health is written when the message comes, and the picture of the blow follows later. When the
// blow of 1 is shown the potion has already made it 10, and it must not be set back. A monster
// with no health left is no longer chosen although it still stands.
TEST_F(World, HealthCountsInTheOrderItArrives) {
    Monster* deer = monster(5, 1);
    MyPlayer* me = ElementsManager::getMyPlayer();
    receive(m_fight_attack_toc{.src_id = kMe, .skill_id = 101, .hits = {{.is_monster = true, .id = 5, .hp = 4}}});
    EXPECT_EQ(deer->mdata.hp, 4);
    receive(m_fight_attack_toc{.src_monster = true, .src_id = 5, .hits = {{.id = kMe, .hp = 1}}});
    me->updateCurrentHp(10);  // a potion
    frames(1);
    EXPECT_EQ(me->mdata.hp, 10);
    receive(m_fight_attack_toc{.src_id = kMe, .skill_id = 101, .hits = {{.is_monster = true, .id = 5, .hp = 0}}});
    EXPECT_FALSE(deer->isDead) << "it falls when the blade is down";
    EXPECT_EQ(ElementsManager::getOneTargetToAttackByAutoFight().element, nullptr);
    frames(1);
    EXPECT_FALSE(ElementsManager::alreadyHaveMonster(5));
}

// The strike starts silent; swing, impact and cry come together with the moment the blade lands,
// in that order. The impact follows the material of what is struck and the cry its kind. Each case
// uses the type as the id, so the three do not mix.
TEST_F(World, ABladeIsHeardAsItFallsAndSoundsLikeWhatItMeets) {
    constexpr int kDeer = 51002101, kGate = 30000902, kSoldier = 64000802;
    MyPlayer& me = *ElementsManager::getMyPlayer();
    const struct {
        int typeId;
        const char *hit, *cry;
    } cases[] = {{kDeer, "flesh", "bleat"}, {kGate, "wood", "timber"}, {kSoldier, "metal", "man3"}};
    for (const auto& c : cases) {
        Monster* struck = monster(c.typeId, 1, {.typeid_ = c.typeId});
        // Empties the list of sounds; what is taken afterwards belongs to this strike alone.
        Audio::takePlayed();
        Fight::showStrike(me, 101, 2, struck);
        EXPECT_TRUE(Audio::takePlayed().empty()) << "he has only lifted it";
        receive(m_fight_attack_toc{
            .src_id = kMe, .skill_id = 101, .hits = {{.is_monster = true, .id = c.typeId, .damage = 1, .hp = 0}}});
        frames(1);
        EXPECT_EQ(Audio::takePlayed(),
                  (std::vector<std::string>{"sounds/j2_jibenjianfa.mp3", std::string("sounds/hit_") + c.hit + ".mp3",
                                            std::string("sounds/") + c.cry + "_die.mp3"}));
    }
}

// A spell brings its own sound instead of that of a blade. On flesh nothing is added to it; on a
// gate the sound of the wood follows.
TEST_F(World, ASpellSoundsLikeItselfAndMakesWhatIsHardRing) {
    constexpr int kDeer = 51002101, kGate = 30000902;
    const auto heardOn = [](int typeId, int skill) {
        monster(typeId, 1, {.typeid_ = typeId});
        receive(m_fight_attack_toc{
            .src_id = kMe, .skill_id = skill, .hits = {{.is_monster = true, .id = typeId, .damage = 1, .hp = 0}}});
        // Drops what was played on arrival, so that only the sounds of the impact remain. The blow
        // is deadly, hence the last of them is the cry, which is cut off here.
        Audio::takePlayed();
        frames(1);
        std::vector<std::string> heard = Audio::takePlayed();
        heard.pop_back();  // its cry
        return heard;
    };
    using Sounds = std::vector<std::string>;
    EXPECT_EQ(heardOn(kDeer, 201), (Sounds{"sounds/hit_spark.mp3"}));
    EXPECT_EQ(heardOn(kGate, 301), (Sounds{"sounds/hit_fire.mp3", "sounds/hit_wood.mp3"}));
}

// 300 sweeps at 0.2 seconds are 60 seconds, or 100 moments of 0.6. A third of these with a margin
// of 0.12 allows 22 to 45 cries. Each sweep strikes three deer and leaves them at 4, so nobody
// falls and no other cry mixes in.
TEST_F(World, AThirdOfTheBlowsDrawsACryAndNoTwoCryTogether) {
    for (int i = 0; i < 3; ++i) monster(5 + i, 1 + i);
    constexpr int kBlows = 300;
    constexpr float kPause = 0.2f;
    // `since` counts sweeps from the last cry on: after one it is 0, at the next sweep 1. The
    // value 99 lets the first cry pass the check at any time.
    int cries = 0, since = 99;
    for (int i = 0; i < kBlows; ++i, ++since) {
        m_fight_attack_toc sweep{.src_id = kMe, .skill_id = 101};
        for (int k = 0; k < 3; ++k) sweep.hits.push_back({.is_monster = true, .id = 5 + k, .damage = 1, .hp = 4});
        receive(sweep);
        frames(kPause);
        const auto heard = Audio::takePlayed();
        const auto now = std::ranges::count(heard, "sounds/bleat_hit.mp3");
        EXPECT_LE(now, 1);
        if (!now) continue;
        EXPECT_GE(since, 2) << i;  // 0.4 seconds and what the frames add
        since = 0, ++cries;
    }
    const float moments = kBlows * kPause / 0.6f;
    EXPECT_NEAR(float(cries) / moments, 1 / 3.f, 0.12f);
}

// Player 2 is two tiles away, player 3 forty, and player 4 has fallen. The one second before each
// blow lets earlier sounds end, and takePlayed() throws them away, so an answer concerns the
// striker alone.
TEST_F(World, OthersAreHeardOnlyNearAndTheFallenNotAtAll) {
    constexpr int64_t kBeast = 5;
    monster(kBeast, 1);
    player(2, 2), player(3, 40), player(4, 3)->toDie();
    const auto isHeard = [&](int64_t who) {
        live(1);
        Audio::takePlayed();
        receive(m_fight_attack_toc{
            .src_id = who, .skill_id = 101, .hits = {{.is_monster = true, .id = kBeast, .damage = 1, .hp = 4}}});
        frames(1);
        return !Audio::takePlayed().empty();
    };
    EXPECT_TRUE(isHeard(2));
    EXPECT_FALSE(isHeard(3)) << "too far";
    EXPECT_FALSE(isHeard(4));
    // A strike lifted before death makes no sound when its moment comes: the pending sound has to
    // go when he falls, not only the sounds of later blows.
    Fight::showStrike(*ElementsManager::getMyPlayer(), 101, 2, nullptr);
    ElementsManager::getMyPlayer()->toDie();
    Audio::takePlayed();
    frames(1);
    EXPECT_TRUE(Audio::takePlayed().empty()) << "his blade fell with him";
    EXPECT_FALSE(isHeard(kMe));
}

// The push moves the picture within the monster and not the monster itself, so its tile stays
// right. Direction 2 is east, hence x grows past 8 and is back at 0 within the second.
TEST_F(World, ABlowPushesABeastBackForAMoment) {
    Monster* deer = monster(5, 1);
    // Looks for the part that carries the figure; the first child stands in if none does.
    const Node* body = deer->getChildren()[0].get();
    for (auto& child : deer->getChildren())
        if (!child->getChildren().empty() && dynamic_cast<PlayerFigure*>(child->getChildren()[0].get()))
            body = child->getChildren()[0].get();
    receive(m_fight_attack_toc{
        .src_id = kMe, .skill_id = 101, .dir = 2, .hits = {{.is_monster = true, .id = 5, .damage = 1, .hp = 4}}});
    float farthest = 0;
    for (int i = 0; i < 60; ++i) {
        frames(1 / 60.f);
        deer->step(1 / 60.f);
        farthest = std::max(farthest, body->getPosition().x);
    }
    EXPECT_GT(farthest, 8);
    EXPECT_NEAR(body->getPosition().x, 0, 0.01f);
}

// Drawing order goes by getPosition(), and what is farther up comes first. The dead body's
// position is therefore raised by more than 40 while its picture is shifted back by as much, so
// getStand() does not change.
TEST_F(World, WhoStandsWhereABeastFellIsDrawnOverIt) {
    Monster* deer = monster(5, 1);
    const Vec2 there = deer->getStand();
    deer->toDie();
    EXPECT_NEAR((deer->getStand() - there).length(), 0, 0.01f);
    EXPECT_GT(deer->getPosition().y, there.y + 40) << "those farther up are drawn first";
}

// A monster has two places: getPosition() is the middle of its tile and takes part in the rules,
// getStand() is where it is seen. Beasts on the same or neighbouring tiles spread by the second
// alone. The touch box has to go along with the picture, or a finger on the beast would miss it.
TEST_F(World, APackKeepsApartAndIsMetWhereItIsSeen) {
    std::vector<Monster*> pack;
    for (const int row : {0, 1, 1}) {  // two of them on one tile
        pack.push_back(monster(5 + int64_t(pack.size()), 3));
        pack.back()->setTile({53, 50 + row});
    }
    for (int i = 0; i < 120; ++i)
        for (Monster* beast : pack) beast->step(1 / 60.f);
    for (size_t i = 0; i < pack.size(); ++i) {
        const Monster& beast = *pack[i];
        EXPECT_EQ(beast.getPosition(), gridToPixel_22(beast.gridPosition()));
        const Vec2 middle = beast.getPosition() + beast.getTouchBox().center();
        EXPECT_NEAR(middle.x, beast.getStand().x, 1);
        EXPECT_NEAR(middle.y, beast.getStand().y + beast.getHeight() / 2, 1);
        for (size_t k = 0; k < i; ++k) EXPECT_GT((beast.getStand() - pack[k]->getStand()).length(), 40) << i << k;
    }
}

// Coins on the tile under his feet are shown at least 40 pixels to the side, yet getPosition()
// stays, so they are still picked up from where they fell.
TEST_F(World, LootMakesRoomForTheFeetAndStaysWhereItFell) {
    Drops* coins = drop(8, 0);
    const Vec2 there = coins->getPosition();
    for (int i = 0; i < 30; ++i) coins->step(1 / 60.f);
    EXPECT_GE(std::abs(coins->getTouchBox().center().x), 40);
    EXPECT_EQ(coins->getPosition(), there);
}

// The element is gone as soon as the server confirms, and a picture flies in its place. It hangs
// near the start for 0.3 seconds, has less than 0.6 of the way left at 0.65 and has vanished at
// 0.95. Id and distance are noted before the message, as `loot` may not be used after it.
TEST_F(World, WhatIsPickedUpIsSeenOnItsWayToHim) {
    const MyPlayer& me = *ElementsManager::getMyPlayer();
    const Drops* loot = drop(8, 3);
    const int64_t id = loot->id;
    live(0.5f);
    // The flying picture is the sibling of the player that lies above level 0; the result 0 means
    // that there is none any more.
    const auto farthest = [&] {
        float away = 0;
        for (auto& child : me.getParent()->getChildren())
            if (child->getZ() > 0) away = std::max(away, (child->getPosition() - me.getPosition()).length());
        return away;
    };
    const float before = (loot->getPosition() + loot->getTouchBox().center() - me.getPosition()).length();
    receive(m_map_pick_toc{.drop_id = id});
    EXPECT_EQ(ElementsManager::alreadyHaveDrop(id), nullptr);
    live(0.3f);
    EXPECT_NEAR(farthest(), before, 40) << "its name can be read";
    live(0.35f);
    EXPECT_LT(farthest(), before * 0.6f);
    EXPECT_GT(farthest(), 0);
    live(0.3f);
    EXPECT_EQ(farthest(), 0);
}

// Two of the four share the tile under his feet and have neighbours on either side, 60 pixels off.
// Whichever way they move aside, the middles of all four have to stay 40 apart, which sorting them
// by x lets one check pair by pair.
TEST_F(World, LootThatMakesRoomLiesOnNoOtherLoot) {
    const std::vector<Drops*> loot{drop(6, -1), drop(7, 0), drop(8, 0), drop(9, 1)};
    for (int i = 0; i < 90; ++i)
        for (Drops* d : loot) d->step(1 / 60.f);
    std::vector<float> places;
    for (const Drops* d : loot) places.push_back(d->getPosition().x + d->getTouchBox().center().x);
    std::sort(places.begin(), places.end());
    for (size_t i = 1; i < places.size(); ++i) EXPECT_GE(places[i] - places[i - 1], 40) << i;
}

// The monster counts as fighting because it is wounded, 4 of 10. While it stands there the name of
// the coins is hidden; two seconds after it is gone the name shows.
TEST_F(World, LootHasItsNameOnceTheFightIsOver) {
    Drops* coins = drop(8, 2);
    monster(5, 1)->updateCurrentHp(4);
    for (const bool fights : {true, false}) {
        if (!fights) ElementsManager::removeMonster(5, true);
        for (int i = 0; i < 20; ++i) live(0.1f), coins->step(0.1f);
        EXPECT_EQ(coins->headCharacterNode->isVisible(), !fights);
    }
}

// Closes the ring of 16 tiles at distance 2 around a tile, so that what lies inside can be seen
// but no way leads to it. The rings span the columns 53 to 57 and 43 to 47, and the own player
// stands between them.
TEST_F(World, AutomaticFightingLeavesAloneWhatCannotBeReached) {
    const auto wallIn = [](Tile at) {
        for (int x = -2; x <= 2; ++x)
            for (int y = -2; y <= 2; ++y)
                if (std::max(std::abs(x), std::abs(y)) == 2) astar().setWalkable(at.x + x, at.y + y, false);
    };
    wallIn({55, 50});
    wallIn({45, 50});
    Drops* coins = drop(8, 5);
    monster(5, -5);
    monster(6, -12);
    BattleModule::setAutoFight(true);
    // Within this time he has to give up both the coins and the near monster, take the one behind
    // the wall at column 38 and walk around to it.
    live(7.5f);
    EXPECT_TRUE(coins->isLeftAlone());
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 6);
    EXPECT_LE(getGridDistance(ElementsManager::getMyPlayer()->gridPosition(), {38, 50}), 1);
}

// What has just dropped is not asked for during the first 0.4 seconds and is by the end of the
// first second, whether he fights by himself or simply stands on it.
TEST_F(World, LootIsPickedUpOnceItHasComeDown) {
    const auto isAskedFor = [](int64_t id) { return ElementsManager::alreadyPickUpGoodsid().contains(id); };
    for (const bool fights : {true, false}) {
        BattleModule::setAutoFight(fights);
        const int64_t id = drop(fights ? 8 : 9, 0)->id;
        live(0.4f);
        EXPECT_FALSE(isAskedFor(id)) << fights;
        live(0.6f);
        EXPECT_TRUE(isAskedFor(id)) << fights;
    }
}

// The coins lie 14 tiles west, the foe 6 tiles east. Loot waits while there is somebody to fight,
// but it is not forgotten: nine seconds after the fight he has gone back and asked for it.
TEST_F(World, NobodyTurnsBackForCoinsWithHisFoeInSight) {
    const int64_t coins = drop(8, -14)->id;
    monster(5, 6);
    BattleModule::setAutoFight(true);
    live(1.5f);
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 5);
    ElementsManager::removeMonster(5, true);
    live(9);
    EXPECT_TRUE(ElementsManager::alreadyPickUpGoodsid().contains(coins)) << "afterwards there is time for them";
}

// The coins are right under his feet and would cost no walk, yet a wounded monster three tiles
// away keeps him from them. Only when it is removed does he pick up.
TEST_F(World, NobodyBendsDownWhileABeastBites) {
    const int64_t id = drop(8, 0)->id;
    monster(5, 3)->updateCurrentHp(4);
    BattleModule::setAutoFight(true);
    live(1.5f);
    EXPECT_FALSE(ElementsManager::alreadyPickUpGoodsid().contains(id));
    EXPECT_EQ(idOf(ElementsManager::getLockTarget()), 5);
    ElementsManager::removeMonster(5, true);
    live(2.5f);
    EXPECT_TRUE(ElementsManager::alreadyPickUpGoodsid().contains(id));
}

// Arriving and standing on the loot are two occasions to ask for it, and the server may hear just
// one request while it has not answered.
TEST_F(World, WhatHeWalksUpToIsAskedForOnce) {
    TestServer server;
    Drops* coins = drop(8, 2);
    live(1);
    Fight::fetch(*coins);
    live(3);
    EXPECT_EQ(ElementsManager::getMyPlayer()->gridPosition(), coins->gridPosition());
    EXPECT_EQ(server.take<m_map_pick_tos>().size(), 1u);
}

// An interruption remembers that he was fighting, and goOnSoon() takes it up again after more than
// 0.5 and at most 1.5 seconds. The second interrupt() comes when fighting is already off and must
// not overwrite what was remembered with that.
TEST_F(World, AStepAsideInterruptsAutomaticFightingAndOtherPlansEndIt) {
    const auto stepsAside = [] {
        BattleModule::setAutoFight(true);
        BattleModule::interrupt();
        live(1.5f);
        EXPECT_FALSE(BattleModule::isAutoFight()) << "the thumb leads";
        BattleModule::interrupt();  // again, before it went on
        BattleModule::goOnSoon();
    };
    stepsAside();
    live(0.5f);
    EXPECT_FALSE(BattleModule::isAutoFight());
    live(1);
    EXPECT_TRUE(BattleModule::isAutoFight());
    stepsAside();
    // A walk of his own choice makes the pending return void. Otherwise he would turn around on
    // the way a second later.
    SkillModule::mapMove(51002, 30, 50);
    live(1.5f);
    EXPECT_FALSE(BattleModule::isAutoFight()) << "he has set out for something else";
    BattleModule::interrupt();
    BattleModule::goOnSoon();
    live(1.5f);
    EXPECT_FALSE(BattleModule::isAutoFight()) << "he did not fight before";
}

// Three things to gather stand near, and the nearest two are passed over: 6 because its kind is
// not gathered without being asked, 7 because no way led to it. Crystal 5 remains, and it is
// touched once, though he stands beside it for longer than a single attempt needs.
TEST_F(World, AutomaticFightingGathersCrystalsButNotWhatQuestsAskFor) {
    TestServer server;
    constexpr int kOre = 51002901, kCrystal = 53000101, kThing = 9;
    monster(6, 1, {.typeid_ = kOre, .monster_type = kThing});
    monster(5, 3, {.typeid_ = kCrystal, .monster_type = kThing});
    monster(7, 2, {.typeid_ = kCrystal, .monster_type = kThing})->leaveAlone();  // no way led there
    BattleModule::setAutoFight(true);
    live(2);
    const auto touched = server.take<m_monster_touch_tos>();
    ASSERT_EQ(touched.size(), 1u) << "once until it is answered";
    EXPECT_EQ(touched[0].monster_id, 5);
}

// After a refusal the skill named in the message is blocked for a moment, less than 0.6 seconds,
// so that he neither loses a full cooldown nor asks again in each frame.
TEST_F(World, ARefusedBlowCostsLittle) {
    SkillModule::attack(*monster(5, 1));
    SkillModule::update();
    ASSERT_TRUE(CoolingManager::isSkillCooling(101));
    receive(m_fight_attack_toc{.err_code = 1303, .src_id = kMe, .skill_id = 103});
    EXPECT_TRUE(CoolingManager::isSkillCooling(103));
    frames(0.6f);
    EXPECT_FALSE(CoolingManager::isSkillCooling(103));
}

// All five beasts stand in his own column, where a blow would go straight up or down. Their
// pictures move more than 45 pixels to the side, and he turns towards the picture instead of the
// tile. The directions 0 and 4 are the vertical ones, which is why dir % 4 may not be 0.
TEST_F(World, WhoFightsStandsBesideHisEnemyAndFacesHim) {
    MyPlayer* me = ElementsManager::getMyPlayer();
    for (const int row : {-2, -1, 0, 1, 2}) {
        Monster* beast = monster(20 + row, 0);
        beast->setTile({50, 50 + row});
        for (int i = 0; i < 60; ++i) beast->step(1 / 60.f);
        const float apart = beast->getStand().x - me->getPosition().x;
        EXPECT_GT(std::abs(apart), 45) << row;
        constexpr int kBefore = 0;  // where it was when the blow began
        Fight::showStrike(*me, 101, kBefore, beast);
        EXPECT_EQ(me->dir, getDirectionByPixel(me->getPosition(), beast->getStand())) << row;
        EXPECT_NE(me->dir % 4, 0) << row << ": he would strike past it";
    }
}

// Both stand one row above him, side by side, and are wide enough to cover him. They have to go
// farther aside than a common beast, 100 pixels instead of 45, and must still not end up on one
// another.
TEST_F(World, ALeadersFaceStaysFreeAndTwoOfThemApart) {
    constexpr int kDragon = 30000805;
    Monster* dragons[] = {monster(5, 0, {.typeid_ = kDragon}), monster(6, 0, {.typeid_ = kDragon})};
    dragons[0]->setTile({50, 49}), dragons[1]->setTile({51, 49});
    for (int i = 0; i < 180; ++i)
        for (Monster* dragon : dragons) dragon->step(1 / 60.f);
    const float me = ElementsManager::getMyPlayer()->getPosition().x;
    for (const Monster* dragon : dragons) EXPECT_GT(std::abs(dragon->getStand().x - me), 100);
    EXPECT_GT((dragons[0]->getStand() - dragons[1]->getStand()).length(), 60);
}

// Whichever column both start from, one has to go left and the other right; the product of the two
// offsets is negative just then. They are wounded, because that counts as fighting.
TEST_F(World, TwoGiantsStandOnBothSidesOfTheHeroAndEachStaysOnHis) {
    constexpr int kDragon = 83000301, kHeavenly = 62000601;
    const float me = ElementsManager::getMyPlayer()->getPosition().x;
    for (const int kind : {kDragon, kHeavenly})
        for (const int column : {49, 50, 51}) {
            Monster* giants[] = {monster(5, 0, {.typeid_ = kind}), monster(6, 0, {.typeid_ = kind})};
            // Hides the function of the same name: here four seconds pass for the giants alone,
            // and the own player does not move.
            const auto live = [&] {
                for (int i = 0; i < 240; ++i)
                    for (Monster* giant : giants) giant->step(1 / 60.f);
            };
            for (Monster* giant : giants) {
                ASSERT_GT(giant->getGirth(), 0);
                giant->setTile({column, 50});
                giant->updateCurrentHp(9);
            }
            live();
            const float first = giants[0]->getStand().x - me, second = giants[1]->getStand().x - me;
            EXPECT_LT(first * second, 0) << kind << " from " << column;
            EXPECT_GT(std::min(std::abs(first), std::abs(second)), 110) << kind << " from " << column;
            // a step past him changes nothing
            giants[0]->setTile({first < 0 ? 51 : 49, 50});
            // The tile has changed to the other side of him, but the place where the giant is seen
            // may differ by no more than 5 pixels, or the two would keep swapping sides in a
            // fight.
            live();
            EXPECT_NEAR(giants[0]->getStand().x - me, first, 5) << kind << " from " << column;
            for (const Monster* giant : giants) ElementsManager::removeMonster(giant->id, false);
        }
}

// The picture glides after the tile. When that jumps from one side of him to the other, the
// straight line would lead close past his feet, so it has to take a detour and stay 35 pixels
// clear all the way.
TEST_F(World, ABeastNeitherCrossesTheHeroNorFallsIntoHim) {
    const Vec2 feet = ElementsManager::getMyPlayer()->getPosition();
    Monster* beast = monster(5, 0);
    const auto nearest = [&](float seconds) {
        float least = 999;
        for (; seconds > 0; seconds -= 1 / 60.f)
            beast->step(1 / 60.f), least = std::min(least, (beast->getStand() - feet).length());
        return least;
    };
    for (const int row : {49, 51}) {
        beast->setTile({49, row});
        nearest(1);
        beast->setTile({51, row});  // to his other side
        EXPECT_GT(nearest(1), 35) << row;
    }
    beast->setTile({50, 50});
    nearest(1);
    const Vec2 there = beast->getStand();
    // A falling beast stands still: it shares his tile and would otherwise go on moving aside
    // while it falls.
    beast->isFalling = true;
    nearest(0.3f);
    EXPECT_NEAR((beast->getStand() - there).length(), 0, 1);
}

// The switch hides effects by who casts them. A companion is treated like its master, whom
// `roleid` names: that of another player is hidden, the own one is not. Beasts without a master
// stay visible.
TEST_F(World, OnlyWhatOtherPlayersCastCanBeHidden) {
    constexpr int kRoar = 105;
    ElementsManager::getAndHideRoleTiltleAndSkillEffect("skilleffect", true, true);
    const struct {
        Element* caster;
        bool isSeen;
        const char* who;
    } cases[] = {{player(2, 2), false, "another player"},
                 {monster(5, 2, {.monster_type = 10, .roleid = 2}), false, "his companion"},
                 {monster(6, 3, {.monster_type = 10, .roleid = kMe}), true, "the own one"},
                 {monster(7, 4), true, "a beast warns whom it strikes"},
                 {ElementsManager::getMyPlayer(), true, "the own hero"}};
    for (const auto& c : cases) {
        // An effect hangs as a child of the caster's body, so a larger count after the cast means
        // that it is shown.
        const size_t before = c.caster->getBody().getChildren().size();
        BlowLight::showSkill(*c.caster, kRoar, 4, nullptr);
        frames(0.2f);
        EXPECT_EQ(c.caster->getBody().getChildren().size() > before, c.isSeen) << c.who;
    }
}

// Each updateBuff() brings the whole list, so what is missing from it ends at once. Of the two
// first ones only 20200 has a picture. Its three seconds, 1003 less 1000, count from the arrival:
// cast again after 2 seconds it ends at 5, and so is still seen at 4 and gone at 6.
TEST_F(World, SpellsAreSeenUntilTheyEnd) {
    GameGlobal().serverTime = 1000;
    Player* other = player(2, 0);
    const auto shields = [&] {
        int count = 0;
        for (auto& part : other->getChildren())
            for (auto& effect : part->getChildren()) count += effect->getName().starts_with("skill");
        return count;
    };
    const p_buff shield{.buff_id = 20200, .end_time = 1003}, experience{.buff_id = 1001, .end_time = 9000};
    other->updateBuff({shield, experience});
    EXPECT_EQ(shields(), 1);
    frames(2);
    other->updateBuff({{.buff_id = 20200, .end_time = 1003}});  // cast anew
    frames(2);
    EXPECT_EQ(shields(), 1);
    frames(2);
    EXPECT_EQ(shields(), 0);
    // No end is given here: the effect stays until a list comes without it.
    other->updateBuff({{.buff_id = 30500}});
    EXPECT_EQ(shields(), 1);
    other->updateBuff({});
    EXPECT_EQ(shields(), 0);
    const int64_t now = GameGlobal().serverTime;
    // The same spell twice gives one picture, which has to last as long as the longer of the two,
    // 9 seconds, and not end with the one of 2.
    other->updateBuff({{.buff_id = 20200, .end_time = now + 9}, {.buff_id = 20200, .end_time = now + 2}});
    EXPECT_EQ(shields(), 1) << "two look like one,";
    frames(4);
    EXPECT_EQ(shields(), 1) << "until both have ended";
    other->updateBuff({});
    EXPECT_EQ(shields(), 0);
    Audio::takePlayed();
    other->updateBuff({{.buff_id = 3088}});
    other->updateBuff({{.buff_id = 3088}, {.buff_id = 20200}});
    EXPECT_EQ(std::ranges::count(Audio::takePlayed(), "sounds/qingxing.mp3"), 1) << "a clear head is heard, once";
    // Only the difference counts: from -5 to -2 there are three seconds left, so a negative end
    // must not be taken for one that has passed or is missing.
    GameGlobal().serverTime = -5;  // a server that has lost its clock
    other->updateBuff({{.buff_id = 20200, .end_time = -2}});
    EXPECT_EQ(shields(), 1);
}

// Name and bar of a plate reach from -1 to 28 over the head, 29 in all, which is the least lift
// between two stacked ones. Five stand on the same spot: three are stacked, the other two lose
// their names. The sixth, at 300, has no neighbour.
TEST(PlateCrowd, NamesMakeRoomAndTheLastOnesShowTheirBars) {
    std::vector<PlateCrowd::Plate> plates(6, {{100, 100}, {-40, 9, 80, 19}, {-32, -1, 64, 8}});
    plates[5].head.x = 300;
    PlateCrowd::arrange(plates);
    EXPECT_EQ(plates[0].lift, 0);
    for (int i = 1; i < 3; ++i) EXPECT_GE(plates[i].lift, plates[i - 1].lift + 29) << i;
    for (int i = 0; i < 6; ++i) EXPECT_EQ(plates[i].isNamed, i < 3 || i == 5) << i;
    EXPECT_EQ(plates[5].lift, 0) << "it stands alone";

    // a beast's name and bar step beside the own hero, or are not shown at all
    const std::vector<PlateCrowd::Plate> around{{{100, 100}, {-40, 9, 80, 19}, {-32, -1, 64, 8}, true},
                                                {{100, 60}, {-40, 9, 80, 19}, {}, false}};
    // The name covers x 60 to 140 and y 109 to 128, right across the hero. A hero 40 wide leaves
    // room beside him; one of 200 does not, and then name and bar both go. The second plate ends
    // at 88, below his feet at 100, and is not touched.
    for (const auto& [hero, isShown] : {std::pair{Rect{80, 100, 40, 80}, true}, {Rect{0, 100, 200, 80}, false}}) {
        plates = around;
        PlateCrowd::arrange(plates, hero);
        const Rect names{60 + plates[0].aside, 109 + plates[0].lift, 80, 19};
        EXPECT_EQ(plates[0].isNamed, isShown);
        EXPECT_EQ(plates[0].isBarred, isShown);
        EXPECT_TRUE(!isShown || !names.intersects(hero));
        EXPECT_TRUE(plates[1].isNamed);
    }

    // The names cover 60 to 140 and 120 to 200, so 20 pixels overlap. The second one may not be
    // lifted and moves right instead, until its left edge is at 140 or beyond.
    plates = {{{100, 100}, {-40, 9, 80, 19}, {-32, -1, 64, 8}}, {{160, 100}, {-40, 9, 80, 19}, {-32, -1, 64, 8}, true}};
    PlateCrowd::arrange(plates);
    EXPECT_EQ(plates[1].lift, 0) << "it stays at the height of its head";
    EXPECT_GE(plates[1].head.x + plates[1].aside - 40, 140);

    // a heap of loot names what has air around it, over its own place
    plates.clear();
    // Names 80 wide cover 60 to 140, 144 to 224 and 160 to 240. The middle one has 4 pixels to the
    // first and lies across the third, so it goes without a name and the two others keep theirs,
    // neither of them lifted.
    for (const float x : {100, 184, 200})
        plates.push_back({.head = {x, 100}, .names = {-40, 9, 80, 19}, .isLoot = true});
    PlateCrowd::arrange(plates);
    for (const auto& [i, isNamed] : {std::pair{0, true}, {1, false}, {2, true}}) {
        EXPECT_EQ(plates[size_t(i)].isNamed, isNamed) << i;
        EXPECT_EQ(plates[size_t(i)].lift, 0) << i;
    }
}

// Faces stay in place while names and signs move, hence a name is checked at its shifted place
// against faces at their own. Both lower plates start in conflict: the name of the second, at y 69
// to 88, crosses the hero, who takes y 10 to 94, and that of the fourth crosses the face of the
// third.
TEST(PlateCrowd, InATownNoNameLiesOnAFace) {
    const Rect names{-40, 9, 80, 19}, face{-12, -38, 24, 30}, hero{-16, -90, 32, 84}, sign{-12, 34, 24, 50};
    std::vector<PlateCrowd::Plate> plates{
        {.head = {100, 100}, .names = names, .face = hero},
        {.head = {110, 60}, .names = names, .isPolite = true, .sign = sign, .face = face},  // who speaks to him
        {.head = {240, 100}, .names = names, .isPolite = true, .face = face},
        {.head = {246, 62}, .names = names, .isPolite = true, .face = face}};
    PlateCrowd::arrange(plates);
    // The box of a plate on the screen; `goes` adds the shift, as a factor of 1 or 0.
    const auto on = [](const PlateCrowd::Plate& p, Rect box, bool goes) {
        return Rect{p.head.x + box.x + goes * p.aside, p.head.y + box.y + goes * p.lift, box.width, box.height};
    };
    for (const auto& named : plates)
        for (const auto& seen : plates) {
            ASSERT_TRUE(named.isNamed);
            EXPECT_FALSE(on(named, names, true).intersects(on(seen, seen.face, false))) << named.head.x << seen.head.x;
            if (named.sign.height > 0) EXPECT_FALSE(on(named, sign, true).intersects(on(seen, seen.face, false)));
            if (&named != &seen) EXPECT_FALSE(on(named, names, true).intersects(on(seen, names, true)));
        }
    // in a dense crowd only who has something to say is named
    plates.assign(30, {.head = {100, 100}, .names = names, .isPolite = true, .face = {-90, -90, 180, 180}});
    plates[9].sign = sign;
    PlateCrowd::arrange(plates);
    for (size_t i = 0; i < plates.size(); ++i) EXPECT_EQ(plates[i].isNamed, i == 9) << i;
}

// The panel takes x 200 to 300 and y 200 to 250. A name reaches 40 to either side: at 170 it ends
// at 210 and lies under the panel, at 150 it ends at 190 and does not.
TEST_F(World, NoNameShowsThroughAPanel) {
    Node* panel = Screen::root().addChild(std::make_unique<Node>(Size{100, 50}), Vec2{200, 200});
    PlateCrowd::keepOff(*panel);
    const auto isNamedAt = [](Vec2 head) {
        std::vector<PlateCrowd::Plate> plates{{head, {-40, 9, 80, 19}, {}}};
        PlateCrowd::hideNamesUnderParts(plates);
        return plates[0].isNamed;
    };
    EXPECT_FALSE(isNamedAt({170, 200}));
    EXPECT_TRUE(isNamedAt({150, 200}));
    // A body of 80 under a head at 295 begins at 215 and has 35 below the panel's upper edge;
    // under a head at 285 it has 45, more than half, and is not shown.
    for (const auto& [head, isSeen] : {std::pair{Vec2{250, 295}, true}, {Vec2{250, 285}, false}}) {
        std::vector<PlateCrowd::Plate> plates{{.head = head, .body = {-16, -80, 32, 80}}};
        PlateCrowd::hideNamesUnderParts(plates);
        EXPECT_EQ(plates[0].isSeen, isSeen) << head.y << ": half of the body decides";
    }
    // a leader's steps out from under it, the nearest way
    for (const auto& [head, isAside] : {std::pair{Vec2{160, 215}, true}, {Vec2{250, 180}, false}}) {
        std::vector<PlateCrowd::Plate> plates{{head, {-40, 9, 80, 19}, {-56, -1, 112, 11}}};
        plates[0].isNoble = true;
        PlateCrowd::hideNamesUnderParts(plates);
        const Vec2 at = head + Vec2{plates[0].aside, plates[0].lift};
        EXPECT_TRUE(plates[0].isNamed);
        EXPECT_EQ(plates[0].aside != 0, isAside);
        EXPECT_FALSE(panel->toScreen().box(panel->getBox()).intersects({at.x - 56, at.y - 1, 112, 29}));
    }
    // A hidden panel no longer keeps names off, though it is still registered.
    panel->setVisible(false);
    EXPECT_TRUE(isNamedAt({250, 200}));
}

// The tile changes at once, as the rules need it, while the picture stays and then covers the four
// tiles in 0.2 seconds, much faster than walking.
TEST_F(World, WhoRushesGlidesThere) {
    Player* other = player(2, 0);
    const Vec2 from = other->getPosition();
    receive(m_fight_attack_toc{.src_id = 2, .skill_id = 104, .tx = 54, .ty = 50, .dir = 2});
    EXPECT_EQ(other->gridPosition(), (Tile{54, 50}));
    EXPECT_EQ(other->getPosition(), from);
    for (int i = 0; i < 12; ++i) other->step(1 / 60.f);
    EXPECT_EQ(other->getPosition(), gridToPixel_22(54, 50));
}

// --- maps ---

class Maps : public OpenMap {
protected:
    /// The server lets the own player in at a place.
    static void enter(int map, int tx, int ty) {
        // The map has to be announced before the answer: one for another map than the expected is
        // not entered. The speed is given because a player without it would not walk as these
        // cases expect.
        SceneModule::preEnterMap(map, tx, ty);
        receive(m_map_enter_toc{
            .map_id = map,
            .roles = {{.role_id = kMe, .hp = 10, .max_hp = 10, .move_speed = 600, .pos = {int16_t(tx), int16_t(ty)}}}});
    }
};

// The order is relied on by listeners: first the game, then both tellings of the changed map, then
// the entry, and the waiting action last. It writes 1 only if the new map is already in force. On
// the second entry the game is not told again.
TEST_F(Maps, EnteringTellsInOrder) {
    std::string told;
    const auto note = [&](const Event<>& event, char letter) {
        Dispatcher::addEventListener(event, [&told, letter] { told += letter; });
    };
    note(EventType::GAME_ENTER, 'G');
    note(EventType::CHANGED_MAP_A, 'a');
    note(EventType::CHANGED_MAP, 'c');
    note(EventType::MAP_ENTER, 'e');
    DataGlobal().change_map_callback = [&] { told += GameGlobal().map.mapId == 51002 ? '1' : '2'; };
    enter(51002, 10, 50);
    EXPECT_EQ(told, "Gace1");
    EXPECT_TRUE(SceneModule::alreadyEnterGame());
    enter(51002, 20, 50);
    EXPECT_EQ(told, "Gace1ace") << "a jump within the map is a change too, the action runs once";
}

TEST_F(Maps, WhatThePhoneSleptThroughIsOverAndNoDelay) {
    enter(51002, 10, 50);
    CoolingManager::startCooling(103, 20000, 0, true);
    frames(1.5f);  // a heartbeat is not answered yet
    Clock::skip(30);
    App::resumed()();
    receive(m_system_heartbeat_toc{.server_time = 5000});
    EXPECT_LT(SceneModule::getNetDelay(), 2000);
    EXPECT_FALSE(CoolingManager::isSkillCooling(103));
}

// The way to another map ends at a gate for now, here at (4, 50). The goal is kept over the
// change, and after the entry he walks the last tile from row 92 to 93; the action waits for that
// and does not run on entering.
TEST_F(Maps, AFarWayLeadsThroughTheGates) {
    enter(51002, 8, 50);
    bool arrived = false;
    SkillModule::mapMove(kCity, 107, 93, [&] { arrived = true; });
    frames(3);
    EXPECT_EQ(ElementsManager::getMyPlayer()->gridPosition(), (Tile{4, 50})) << "at the gate";
    enter(kCity, 107, 92);
    EXPECT_FALSE(arrived);
    frames(2);
    EXPECT_TRUE(arrived);
}

// The server puts him back to his start after 0.2 seconds. The goal outlives that, and a new way
// leads there from the corrected tile.
TEST_F(Maps, ACorrectionDoesNotEndATrip) {
    enter(kCity, 95, 104);
    bool arrived = false;
    SkillModule::mapMove(kCity, 98, 104, [&] { arrived = true; });
    frames(0.2f);
    receive(m_map_pos_toc{.id = kMe, .pos = {95, 104, 2}});
    frames(3);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(ElementsManager::getMyPlayer()->gridPosition(), (Tile{98, 104}));
}

// The mount appears some time after it is told, between 0.3 and 0.9 seconds. The same news twice
// must neither shorten nor restart that. Getting off has no delay.
TEST_F(Maps, AMountComesRunning) {
    enter(51002, 8, 50);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    p_map_role role = me->mdata;
    role.skin.mounts = 1240001;
    receive(m_map_sight_toc{.roles = {role}});
    receive(m_map_sight_toc{.roles = {role}});
    frames(0.3f);
    EXPECT_EQ(me->mc->getParts().mount, "");
    frames(0.6f);
    EXPECT_NE(me->mc->getParts().mount, "");
    role.skin.mounts = 0;
    receive(m_map_sight_toc{.roles = {role}});
    EXPECT_EQ(me->mc->getParts().mount, "");
}

// Entering and being carried look alike in the server's answer; startTransfer() makes the
// difference. It counts for one entry, so the third one is silent again.
TEST_F(Maps, OnlyATeleportTellsThatItSucceeded) {
    int told = 0;
    Dispatcher::addEventListener(EventType::MAP_TRANSFER_SUCC, [&] { ++told; });
    enter(51002, 8, 50);
    EXPECT_EQ(told, 0);
    SceneModule::startTransfer(51002, 20, 50);
    enter(51002, 20, 50);
    enter(51002, 8, 50);
    EXPECT_EQ(told, 1);
}

// The action belongs to the journey: it runs on the map he set out for, not on another one, and
// not when he had fallen before, even though he then arrives at the right place.
TEST_F(Maps, OnlyTheJourneyItselfBringsItsAction) {
    const struct {
        int to, arrives;
        bool falls, runs;
    } cases[] = {{kCity, kCity, false, true}, {kCity, 51003, false, false}, {kCity, kCity, true, false}};
    for (const auto& [to, arrives, falls, runs] : cases) {
        enter(51002, 8, 50);
        if (falls) ElementsManager::getMyPlayer()->toDie();
        bool ran = false;
        SceneModule::startTransfer(to, 95, 104);
        GameUtil::setArrivalAction([&] { ran = true; });
        enter(arrives, 20, 50);
        EXPECT_EQ(ran, runs) << arrives << (falls ? ", brought back to life" : "");
    }
}

// Another map ends automatic fighting in either direction; a jump within the same one leaves it
// on. Each case enters anew and switches it on itself, so none depends on the last.
TEST_F(Maps, AutomaticFightingEndsWithItsMap) {
    const struct {
        int from, to;
        bool goesOn;
    } cases[] = {{51002, kCity, false}, {kCity, 51002, false}, {51002, 51002, true}};
    for (const auto& [from, to, goesOn] : cases) {
        enter(from, 8, 50);
        BattleModule::setAutoFight(true);
        enter(to, 20, 50);
        EXPECT_EQ(BattleModule::isAutoFight(), goesOn) << from << " to " << to;
    }
}

// Pixels are counted from the upper edge, so they depend on the height of the map. The gates have
// to be placed after the new height is in force; with that of the city they would lie in other
// rows.
TEST_F(Maps, TheWayBackIsSeen) {
    enter(kCity, 107, 92);
    enter(51002, 8, 50);  // a land of another height
    const auto isGate = [](auto& node) { return node->getPosition() == gridToPixel_22(4, 50); };
    EXPECT_TRUE(std::ranges::any_of(SceneModule::getMap()->getElements()->getChildren(), isGate));
}

// The action runs during the entry and looks for a monster that came in the same message. All
// elements must therefore be there before it is called, and the attack it begins may not be ended
// by the rest of the entry.
TEST_F(Maps, WhoArrivesBesideHisEnemyStrikes) {
    enter(51002, 8, 50);
    SceneModule::preEnterMap(51002, 20, 50);
    DataGlobal().change_map_callback = [] { SkillModule::findMonster(51002101); };
    receive(
        m_map_enter_toc{.map_id = 51002,
                        .roles = {{.role_id = kMe, .hp = 10, .max_hp = 10, .pos = {20, 50}}},
                        .monsters = {{.monsterid = 5, .typeid_ = 51002101, .hp = 10, .max_hp = 10, .pos = {21, 50}}}});
    frames(0.2f);
    EXPECT_TRUE(CoolingManager::isSkillCooling(101));
}

// The walk had the gate itself as its goal, tile (4, 50). After the change that goal is done with;
// kept, it would send him across the city to a tile of the old map.
TEST_F(Maps, NobodyWalksBackThroughAGateHeTook) {
    enter(51002, 8, 50);
    SkillModule::mapMove(51002, 4, 50);
    frames(0.2f);
    enter(kCity, 107, 92);
    frames(2);
    EXPECT_EQ(ElementsManager::getMyPlayer()->gridPosition(), (Tile{107, 92}));
}

// A walk survives a gate but not being carried. Within the map there is no startTransfer(), so the
// new place alone has to end the walk to (30, 50); in the other case the way to 51003 must not
// begin again from the city.
TEST_F(Maps, WhoIsCarriedAwayDoesNotWalkBack) {
    for (const int to : {51002, kCity}) {  // by a scroll within the map, and home in the middle of a far way
        enter(51002, 20, 50);
        SkillModule::mapMove(to == 51002 ? 51002 : 51003, 30, 50);
        frames(0.2f);
        if (to != 51002) SceneModule::startTransfer(to, 95, 104);
        enter(to, to == 51002 ? 60 : 95, to == 51002 ? 50 : 104);
        const Tile there = ElementsManager::getMyPlayer()->gridPosition();
        frames(2);
        EXPECT_EQ(ElementsManager::getMyPlayer()->gridPosition(), there) << to;
    }
}

// The answer names no roles, so entering by it would leave the world without the own player. That
// he is still there shows that it was dropped whole.
TEST_F(Maps, AnAnswerToAnEarlierWishIsNotEntered) {
    enter(51002, 8, 50);
    SceneModule::preEnterMap(kCity, 95, 104);
    receive(m_map_enter_toc{.map_id = 51002});
    EXPECT_EQ(GameGlobal().map.mapId, 51002);
    EXPECT_TRUE(ElementsManager::getMyPlayer());
}

// The buttons fill the lower right from 720 to 1280, up to 330. The beast stands three columns
// right of him and two rows below, under them. While it is locked the view shifts until both are
// free, and it returns once the lock is gone.
TEST_F(Maps, TheViewLeadsAFightOutFromUnderTheButtons) {
    Screen::setPixels(1280, 720);
    enter(kCity, 95, 104);
    Node* buttons = Screen::root().addChild(std::make_unique<Node>(Size{560, 330}), Vec2{720, 0});
    PlateCrowd::keepOff(*buttons);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    Monster* beast = monster(5, 0);
    beast->setTile({98, 106});
    const auto isCovered = [&](const Element& e) {
        return e.toScreen().box({-25, 0, 50, e.getHeight()}).intersects(buttons->toScreen().box(buttons->getBox()));
    };
    frames(0.1f);
    EXPECT_TRUE(isCovered(*beast));
    ElementsManager::lockTarget(beast);
    frames(3);
    EXPECT_FALSE(isCovered(*beast));
    EXPECT_FALSE(isCovered(*me));
    ElementsManager::clearLockedTarget();
    frames(5);
    EXPECT_TRUE(isCovered(*beast)) << "the view goes back to him";
}

// Eight players stand in a row and six are shown. A member of the own team comes on top of the
// six. Whoever is under a panel is hidden, and his place goes to nobody else: 8 stays away.
TEST_F(Maps, ASmallScreenShowsFewPassersByAndNoneUnderItsPanels) {
    Screen::setPixels(960, 640);
    enter(kCity, 95, 104);
    for (int16_t id = 2; id < 10; ++id)
        ElementsManager::addPlayer({.role_id = id, .hp = 10, .max_hp = 10, .pos = {int16_t(90 + id), 106}});
    const auto whoIsSeen = [] {
        // frames() alone would not do, since it is drawing that decides who is seen. Half a second
        // of pictures lets the opacity settle, and 255 means fully shown.
        Painter painter;  // heads make room while they are drawn
        for (int i = 0; i < 30; ++i) {
            frames(1 / 60.f);
            painter.begin(1, {0, 0, Screen::size().width, Screen::size().height});
            Screen::root().visit(painter);
        }
        std::string seen;
        for (int id = 2; id < 10; ++id)
            if (ElementsManager::alreadyHavePlayer(id)->getOpacity() == 255) seen += std::to_string(id);
        return seen;
    };
    EXPECT_EQ(whoIsSeen(), "234567");
    ElementsManager::getMyPlayer()->mdata.team_id = ElementsManager::alreadyHavePlayer(9)->mdata.team_id = 5;
    EXPECT_EQ(whoIsSeen(), "2345679") << "companions are no passers-by";
    const Player* hidden = ElementsManager::alreadyHavePlayer(3);
    Node* panel = Screen::root().addChild(std::make_unique<Node>(Size{50, 150}), hidden->toScreen()({-25, -20}));
    PlateCrowd::keepOff(*panel);
    EXPECT_EQ(whoIsSeen(), "245679");
    panel->removeSelf();
    EXPECT_EQ(whoIsSeen(), "2345679") << "he stands there again";
}

// Nothing is compared here: the case passes if each call comes back. Three equal numbers rise at
// one spot in 40 different rows, and the search for free places among fractional positions has to
// end every time.
TEST_F(Maps, NumbersMakeRoomWhereverTheyRise) {
    Screen::setPixels(1280, 720);
    enter(kCity, 95, 104);
    Monster* beast = monster(5, 0);
    p_hit hit;
    hit.is_monster = true, hit.id = 5, hit.multiple = 2, hit.damage = 7, hit.hp = 9;
    for (int row = 0; row < 40; ++row) {  // their places are no whole numbers
        beast->setTile({96, 90 + row});
        receive(m_fight_attack_toc{.src_id = kMe, .skill_id = 101, .hits = {hit, hit, hit}});
        frames(1.3f);
    }
    SUCCEED() << "each one has come to rest";
}

/// What the pictures and letters of a node take of the screen.
static Rect shownBox(const Node& node) {
    // A node without children counts with its own box; otherwise only its children do, down to the
    // last. Empty boxes are skipped, and `all` of width 0 stands for nothing yet, so that the
    // corner (0, 0) does not slip into the result.
    Rect all = node.getChildren().empty() ? node.toScreen().box(node.getBox()) : Rect{};
    for (const auto& child : node.getChildren()) {
        const Rect box = shownBox(*child);
        if (box.width <= 0) continue;
        const float x = all.width > 0 ? std::min(all.x, box.x) : box.x,
                    y = all.width > 0 ? std::min(all.y, box.y) : box.y;
        all = {x, y, std::max(all.right(), box.right()) - x, std::max(all.top(), box.top()) - y};
    }
    return all;
}

// The own loss comes first and its box is noted; then five numbers rise around it and must find
// places elsewhere. The pack is spread by id % 2 and id % 3 over neighbouring tiles and moved
// through 42 positions.
TEST_F(Maps, NoNumberLiesOnTheOwnLoss) {
    Screen::setPixels(1280, 720);
    enter(kCity, 95, 104);
    m_fight_attack_toc sweep{.src_id = kMe, .skill_id = 101};
    for (int id = 5; id < 10; ++id) {
        monster(id, 0);
        sweep.hits.push_back({.is_monster = true, .id = id, .damage = 1234, .multiple = 2, .hp = 9});
    }
    const auto& air = SceneModule::getHighLayer()->getChildren();
    // Numbers are recognised by their level 50 in the high layer, which holds other things too.
    const auto isNumber = [](const auto& child) { return child->getZ() == 50; };
    for (int16_t x = 92; x <= 98; ++x)
        for (int16_t y = 102; y <= 107; ++y) {
            for (int16_t id = 5; id < 10; ++id)
                ElementsManager::alreadyHaveMonster(id)->setTile({int16_t(x + id % 2), int16_t(y + id % 3)});
            receive(
                m_fight_attack_toc{.src_monster = true, .src_id = 5, .hits = {{.id = kMe, .damage = 123, .hp = 9}}});
            frames(0.25f);
            const auto loss = std::ranges::find_if(air, isNumber);
            ASSERT_NE(loss, air.end());
            const Rect lost = shownBox(**loss);
            const Node* own = loss->get();
            receive(sweep);
            frames(0.25f);
            for (const auto& number : air) {
                const bool isDealt = isNumber(number) && number.get() != own;
                EXPECT_FALSE(isDealt && shownBox(*number).intersects(lost)) << "a pack at " << x << ", " << y;
            }
            // Lets all numbers vanish; otherwise find_if could return an old one for the next
            // loss.
            frames(1.5f);
        }
}

// Further bites are added to the number already in the air. The sum is written anew then, and has
// to keep the small size of a companion's loss instead of taking that of a common hit. The pauses
// let the number come to its final size before it is measured.
TEST_F(Maps, WhatTheCompanionTakesStaysSmallWhenItIsSummedUp) {
    constexpr int kCompanion = 10;
    enter(kCity, 95, 104);
    monster(5, 0, {.monster_type = kCompanion, .roleid = kMe})->setTile({95, 102});
    monster(6, 0)->setTile({96, 102});
    const auto bite = [] {
        receive(m_fight_attack_toc{
            .src_monster = true, .src_id = 6, .hits = {{.is_monster = true, .id = 5, .damage = 50, .hp = 9}}});
    };
    const auto height = [] {
        for (const auto& child : SceneModule::getHighLayer()->getChildren())
            if (child->getZ() == 50) return shownBox(*child).height;
        return 0.f;
    };
    bite();
    frames(0.3f);
    const float first = height();
    bite();
    bite();
    frames(0.4f);
    EXPECT_GT(first, 0);
    EXPECT_NEAR(height(), first, 1);
}

// The middle of column 1 is 90 pixels from the left edge of the map. For him to be seen beyond 300
// the view has to go past that edge.
TEST_F(Maps, WhoStandsAtTheEdgeOfTheMapIsNotUnderThePanels) {
    Screen::setPixels(1280, 720);
    enter(kCity, 1, 60);
    frames(0.1f);
    EXPECT_GT(ElementsManager::getMyPlayer()->toScreen()({0, 0}).x, 300);
}

// Player and view have to move in the same frame and by the same amount: he stays within a
// hundredth of a pixel on the screen while the map passes beneath him. The last check makes sure
// that he did walk.
TEST_F(Maps, TheCameraGoesAlongWithoutTrembling) {
    Screen::setPixels(1280, 720);
    enter(kCity, 95, 104);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    frames(0.1f);
    const Vec2 there = me->toScreen()({0, 0});
    SkillModule::mapMove(kCity, 101, 98);
    for (int i = 0; i < 60; ++i) {
        frames(1 / 60.f);
        EXPECT_LT((me->toScreen()({0, 0}) - there).length(), 0.01f);
    }
    EXPECT_NE(me->gridPosition(), (Tile{95, 104}));
}

// 36 players, no two alike in sex and clothes, so hardly a picture can be shared and their memory
// outgrows the limit. Who is far away gives up his own clothes for plain ones, and the choice
// follows the own player when he moves.
TEST_F(World, WhoIsFarAwayInACrowdWearsPlainClothes) {
    constexpr double kRoom = 300;  // megabytes
    constexpr int kFirst = 51;     // they stand in a row, east of him
    // It is raised before use: the first has id 11 on column 51, the last 46 on column 86, and
    // `at` ends on 87, just beyond the row.
    int64_t id = 10;
    int16_t at = kFirst;
    for (int sex = 1; sex <= 2; ++sex)
        for (int category = 1; category <= 3; ++category)
            for (int grade = 1; grade <= 6; ++grade)
                ElementsManager::addPlayer({.role_id = ++id,
                                            .sex = int8_t(sex),
                                            .hp = 10,
                                            .max_hp = 10,
                                            .skin = {.weapon = 1010000 + category * 1000 + grade,
                                                     .clothes = 1020000 + category * 1000 + grade},
                                            .pos = {at++, 50}});
    const auto isPlain = [](int64_t who) { return PlainClothes::areWornBy(*ElementsManager::alreadyHavePlayer(who)); };
    const auto settle = [&](float seconds) {
        for (; seconds > 0; seconds -= 0.5f) {
            frames(0.5f);
            // Checked every half second and not at the end only: while clothes are exchanged old
            // and new pictures together must stay below the limit as well.
            EXPECT_LT(AnimationManager::shownMegabytes(), kRoom);
        }
    };
    settle(10);
    EXPECT_FALSE(isPlain(11) || isPlain(14));
    EXPECT_TRUE(isPlain(id) && isPlain(id - 3));
    ElementsManager::getMyPlayer()->setTile({at, 50});
    settle(30);
    EXPECT_FALSE(isPlain(id) || isPlain(id - 3));
    EXPECT_TRUE(isPlain(11) && isPlain(14));
    // Four remain, more than 30 tiles away, and they get their own clothes back. Distance alone
    // does not make anyone plain, only distance when room is short.
    for (int64_t gone = 15; gone <= id; ++gone) ElementsManager::removePlayer(gone);
    settle(5);
    EXPECT_FALSE(isPlain(11) || isPlain(14)) << "there is room again";
}
