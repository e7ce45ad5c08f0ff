#include <set>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mission.h"
#include "gameconfig/tdFb.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/boss.h"
#include "proto/dungeon.h"
#include "proto/escort.h"
#include "proto/forge.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/mission.h"
#include "proto/td.h"
#include "proto/team.h"
#include "proto/temple.h"

namespace {

/// A hero who does every quest in its turn: he goes where its foe or thing is and fells what he finds there.
class Questing {
public:
    explicit Questing(int category)
        : play_({.others = 0, .ready = {"hero:" + std::to_string(category) + ":1"}}), client_(play_, "hero") {
        client_.send(m_gm_command_tos{.text = "luck 100"});
    }
    Player& hero() const { return client_.hero(); }

    void run() {
        for (auto list = open(); !list.empty(); list = open()) {
            const p_mission quest = list.front();
            const auto& row = *gameconfig::mission[quest.id];
            SCOPED_TRACE(std::string(row.displayName));
            if (quest.current_status == CannotAccept) {
                ASSERT_TRUE(hero().level < row.level || day() < row.opendayLimit);
                play_.world.setLevel(hero(), std::max<int>(hero().level, row.level));
                play_.world.setAge(std::max<int>(day(), row.opendayLimit));
                continue;
            }
            if (quest.current_status == Doing) {
                pursue(row, quest.listener_list.at(0));
                ASSERT_EQ(open().front().current_status, Finish);
            }
            client_.heard<m_mission_do_toc>();
            client_.send(m_mission_do_tos{.id = quest.id});
            ASSERT_EQ(client_.heard<m_mission_do_toc>().at(0).code, 0);
        }
    }

private:
    enum { CannotAccept = 1, Accept, Doing, Finish };
    static constexpr int kErrand = 4, kAltar = 52102;
    enum Asks {
        KillAll = 2,
        Gather = 4,
        Drops = 5,
        Strengthen = 8,
        JoinGuild = 18,
        HeroTrial = 31,
        Rebirth = 32,
        GodsWar = 42,
        WearQuality = 43,
        Recycle = 60,
        Sublime = 61
    };

    int day() { return 1 + int((unixTime() - play_.world.openedTime()) / 86400); }
    std::vector<p_mission> open() {
        client_.heard<m_mission_list_toc>();
        client_.send(m_mission_list_tos{});
        auto list = client_.heard<m_mission_list_toc>().at(0).list;
        std::erase_if(list, [](auto& m) { return gameconfig::mission[m.id]->type == kErrand; });
        std::sort(list.begin(), list.end(),
                  [](auto& a, auto& b) { return std::tie(a.accept_level, a.id) < std::tie(b.accept_level, b.id); });
        return list;
    }
    void pursue(const missionRow& row, const p_mission_listener& asked) {
        const int64_t need = asked.need_num;
        switch (row.model) {
            case KillAll:
            case Gather:
            case Drops:
                return fell(row, asked);
            case HeroTrial:
                return beatKeeper();
            case Strengthen:
                return client_.send(m_equip_slot_foster_tos{.type = 1, .slot = 101});
            case Sublime:
                return client_.send(m_equip_slot_foster_tos{.type = 2, .slot = 101});
            case WearQuality:
                return wearAll(), play_.world.count(hero(), "wear");
            case Recycle:
                return recycle(need);
            case Rebirth:
                hero().account->role.attr.grade = row.num;
                return play_.world.count(hero(), "rebirth");
            case GodsWar:
                client_.send(m_gm_command_tos{.text = "godswar_cd " + std::to_string(row.taskTarget)});
                return play_.world.count(hero(), "gods war");
            default:
                play_.world.count(hero(), row.model == JoinGuild ? "join guild" : "escort", need);
        }
    }
    void beatKeeper() {
        client_.send(m_exam_enter_tos{});
        client_.arrive();
        play_.until([&] { return !hero().map->beasts.empty(); });
        for (Beast& keeper : hero().map->beasts) keeper.hp = 0;
        play_.until([&] { return Instance::of(play_.world, hero())->isOver(); });
        client_.send(m_exam_quit_tos{});
        client_.arrive();
    }
    /// What he has been given and doesn't wear.
    void recycle(int64_t count) {
        wearAll();
        m_equip_recycle_do_tos request;
        for (const p_goods& goods : hero().account->goods)
            if (!goods.loadposition && gameconfig::equipRecycle[goods.typeid_] &&
                int64_t(request.equipids.size()) < count)
                request.equipids.push_back(goods.id);
        client_.send(request);
    }
    /// The best of what he has been given, in each place.
    void wearAll() {
        std::map<int, p_goods*> best;
        for (p_goods& goods : hero().account->goods) {
            const auto* item = gameconfig::itemVO[goods.typeid_];
            const bool fits = item && item->kind >= 101 && item->kind <= 110 && item->levelNeed <= hero().level &&
                              (!item->category_limit || item->category_limit == hero().category);
            if (!fits) continue;
            goods.loadposition = 0, goods.bagid = 1;
            p_goods*& worn = best[item->kind];
            if (!worn || gameconfig::itemVO[worn->typeid_]->color < item->color) worn = &goods;
        }
        for (auto& [slot, goods] : best) goods->loadposition = slot, goods->bagid = 0;
    }
    void fell(const missionRow& row, const p_mission_listener& asked) {
        const int land = gameconfig::monsterVO[int(asked.value)]->findMapName;
        const auto& rules = *gameconfig::mapServerVO[land];
        if (rules.is_copy) {
            client_.heard<m_common_fb_enter_toc>();
            client_.send(m_common_fb_enter_tos{.fb_map_id = land});
            for (const auto& refused : client_.heard<m_common_fb_enter_toc>()) ADD_FAILURE() << refused.reason;
        } else {
            EXPECT_EQ(Dungeons::admit(play_.world, hero(), land), "");
            play_.world.moveTo(hero(), land, {20, 20});
        }
        client_.arrive();
        ASSERT_EQ(hero().map->id, land);
        if (land == kAltar) client_.send(m_td_start_tos{});
        const auto isThere = [](const Beast& beast) { return !beast.isDead(); };
        do {  // some are the last to come
            play_.until([&] { return std::ranges::any_of(hero().map->beasts, isThere); });
            std::set<int> kinds;
            for (Beast& beast : hero().map->beasts) kinds.insert(beast.row->typeid_);
            for (const int kind : kinds)
                for (int i = 0; i < row.num; ++i)
                    for (auto& told : play_.world.onKill) told(hero(), kind);
            if (rules.is_copy)
                for (Beast& beast : hero().map->beasts) beast.hp = 0;
        } while (rules.is_copy && Quests::isDoing(hero(), row.id) && !Instance::of(play_.world, hero())->isOver());
        if (rules.is_copy) client_.send(m_common_fb_quit_tos{});
        client_.arrive();
    }

    Play play_;
    Client client_;
};

/// One quest at a time, whatever came before it.
struct Quest {
    explicit Quest(const std::string& hero) : play({.others = 0, .ready = {"hero:" + hero}}), client(play, "hero") {}
    void command(const std::string& text) { client.send(m_gm_command_tos{.text = text}); }
    void accept(int id) {
        command("miss " + std::to_string(id));
        client.send(m_mission_do_tos{.id = id});
    }
    p_mission state(int id) {
        client.heard<m_mission_list_toc>();
        client.send(m_mission_list_tos{});
        const auto lists = client.heard<m_mission_list_toc>();
        for (const auto& m : lists.at(0).list)
            if (m.id == id) return m;
        return {};
    }
    static constexpr int kDoing = 3, kFinish = 4;
    Play play;
    Client client;
};

TEST(Errands, ThereAreNewOnesAtMidnightAndWhatHeHasBegunStays) {
    enum { CannotAccept = 1, Accept, Doing };
    constexpr int kErrand = 10100001, kAtOnce = 6;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.hero().account->monthCard = 1;
    client.send(m_mission_list_tos{});
    const auto errand = [&] {
        std::vector<m_mission_update_toc> news;
        play.until([&] {
            if (news.empty()) news = client.heard<m_mission_update_toc>();
            return !news.empty();
        });
        return news.back().update_mission_list.at(0);
    };
    const auto midnight = [] { shiftTime(nextMidnight() - unixTime() + 1); };
    for (int i = 0; i < 10; ++i) {
        client.send(m_mission_do_tos{.id = kErrand, .option = kAtOnce});
        client.send(m_mission_do_tos{.id = kErrand});
    }
    EXPECT_EQ(errand().current_status, CannotAccept);
    midnight();
    EXPECT_EQ(errand().current_status, Accept);
    client.send(m_mission_do_tos{.id = kErrand, .option = kAtOnce});
    client.send(m_mission_do_tos{.id = kErrand});
    client.send(m_mission_do_tos{.id = kErrand});
    EXPECT_EQ(errand().current_status, Doing);
    midnight();
    const p_mission next = errand();
    EXPECT_EQ(std::pair(next.current_status, next.succ_times), std::pair(int(Doing), 0));
}

TEST(Errands, PayWhatTheySayAlsoToWhoHasRisen) {
    constexpr int kErrand = 10100001, kAtOnce = 6;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.account->monthCard = 1;
    client.send(m_mission_list_tos{});
    client.send(m_mission_do_tos{.id = kErrand, .option = kAtOnce});
    client.heard<m_mission_update_toc>();
    play.world.setLevel(hero, 90);
    const auto news = client.heard<m_mission_update_toc>();
    const auto told = std::ranges::find_if(news, [](auto& m) { return m.update_mission_list.at(0).id == kErrand; });
    ASSERT_NE(told, news.end());
    const int64_t before = hero.account->role.attr.exp;
    client.send(m_mission_do_tos{.id = kErrand});
    EXPECT_EQ(told->update_mission_list[0].int_list_1.at(1), hero.account->role.attr.exp - before);
}

TEST(Quests, WhoIsOfLaterWeeksHasOnlyThoseOfHisLevelBeforeHim) {
    constexpr int kMainLine = 1;
    Play play({.others = 0, .have = {"hero:1:75"}});
    Client client(play, "hero");
    client.send(m_mission_list_tos{});
    const auto lists = client.heard<m_mission_list_toc>();
    ASSERT_FALSE(lists.empty());
    int ahead = 0;
    for (const auto& m : lists.back().list) {
        const auto& row = *gameconfig::mission[m.id];
        if (row.type != kMainLine) continue;
        EXPECT_GE(row.level, 75) << row.displayName;
        ++ahead;
    }
    EXPECT_GT(ahead, 0);
}

TEST(Quests, EachComesInItsTurnAndCanBeDoneByEveryClass) {
    for (const int category : {1, 2, 3}) {
        SCOPED_TRACE("class " + std::to_string(category));
        Questing quests(category);
        quests.run();
        EXPECT_GE(quests.hero().level, 80);
    }
}

TEST(Quests, WhatHeHasDoneBeforeTheyAskForItCounts) {
    constexpr int kStars = 10000116, kGrades = 10000182, kStage = 10000111, kEscort = 10000169;
    Quest quest("1:74");
    for (const int status : {Quest::kDoing, Quest::kFinish}) {
        for (const int id : {kStars, kGrades, kStage, kEscort}) {
            quest.accept(id);
            EXPECT_EQ(quest.state(id).current_status, status) << id;
        }
        for (const char* before : {"early", "did escort 1"}) quest.command(before);
    }
}

TEST(Escort, WhoArrivesAfterMidnightHasAllOfTheNewDay) {
    constexpr int kGivesUp = 2, kADay = 3;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_send_npc_start_tos{});
    shiftTime(nextMidnight() - unixTime() + 1);
    client.send(m_send_npc_end_tos{.type = kGivesUp});
    client.send(m_send_npc_type_tos{});
    EXPECT_EQ(client.heard<m_send_npc_type_toc>().back().remain, kADay);
}

TEST(Quests, WhoHasNothingLeftTodayGetsWhatTheyAskFor) {
    constexpr int kPrisoners = 10000169, kSublime = 10000182, kRecycle = 10000144, kTemple = 10000147;
    constexpr int kFirstTemple = 520001, kScroll = 20000702, kBlade = 1011002;
    Quest quest("1:74");
    Player& hero = quest.client.hero();
    const auto prisoners = [&] {
        quest.client.heard<m_send_npc_type_toc>();
        quest.client.send(m_send_npc_type_tos{});
        return quest.client.heard<m_send_npc_type_toc>().at(0).remain;
    };
    quest.command("early");
    EXPECT_EQ(prisoners(), 0);
    quest.accept(kPrisoners);
    EXPECT_EQ(prisoners(), 1);

    quest.accept(kRecycle);
    m_equip_recycle_do_tos two;
    for (int i = 0; i < 2; ++i) two.equipids.push_back(quest.play.world.gainItem(hero, kBlade, 1)->id);
    quest.client.send(two);
    EXPECT_EQ(quest.client.heard<m_equip_recycle_do_toc>().at(0).equip_list.size(), 1u) << "the day's are used up";
    EXPECT_EQ(quest.state(kRecycle).current_status, Quest::kFinish);

    quest.accept(kTemple);
    for (int visit = 0; visit < 2; ++visit) {
        quest.play.world.takeItems(hero, kScroll, quest.play.world.countItems(hero, kScroll));  // for another door
        quest.client.send(m_shendian_info_tos{});
        EXPECT_EQ(quest.play.world.countItems(hero, kScroll), 1) << visit;
        quest.client.send(m_common_fb_enter_tos{.fb_map_id = kFirstTemple});
        quest.client.arrive();
        ASSERT_EQ(hero.map->id, kFirstTemple);
        EXPECT_EQ(quest.play.world.countItems(hero, kScroll), 0);
        quest.client.send(m_common_fb_quit_tos{});
        quest.client.arrive();
    }

    Quest poor("1:46");
    poor.accept(kSublime);
    const auto& purse = poor.client.hero().account->role.attr;
    poor.play.world.pay(poor.client.hero(), Money::AnyGold, purse.gold + purse.gold_bind);
    poor.client.send(m_equip_slot_foster_tos{.type = 2, .slot = 101});
    EXPECT_EQ(poor.state(kSublime).current_status, Quest::kFinish);
    poor.client.send(m_equip_slot_foster_tos{.type = 2, .slot = 102});
    EXPECT_EQ(forgedLevels(poor.client.hero(), 2), 1) << "one is a gift";
}

TEST(Quests, WhatGuardsOrFriendsFellCountsForWhoSentThemOrStoodBeside) {
    constexpr int kAltar = 10000170, kAltarMap = 52102, kBull = 10000132, kGuard = 1;
    Quest quest("1:80");
    quest.accept(kAltar);
    quest.client.send(m_copy_enter_tos{.map_id = kAltarMap});
    quest.client.arrive();
    for (const Tile at : {Tile{12, 16}, {17, 16}, {20, 16}, {24, 17}}) {  // one alone may hit none well enough
        quest.client.hero().tile = at;
        quest.client.send(m_td_plant_tos{.type = gameconfig::tdFb[kAltarMap]->help_npc1});
    }
    quest.client.send(m_td_start_tos{});
    quest.play.until([&] { return quest.state(kAltar).listener_list.at(0).current_num >= kGuard; });

    Play play({.others = 0, .ready = {"one:1:40", "two:2:40"}});
    Client one(play, "one"), two(play, "two");
    two.send(m_gm_command_tos{.text = "miss " + std::to_string(kBull)});
    two.send(m_mission_do_tos{.id = kBull});
    one.send(m_team_invite_tos{.role_id = two.hero().id});
    two.send(m_team_accept_tos{.leader_id = one.hero().id});
    for (Client* c : {&one, &two}) play.world.moveTo(c->hero(), kField, {60, 60}), c->arrive();
    Beast* bull = play.world.place(*one.hero().map, gameconfig::mission[kBull]->taskTarget, {61, 60});
    play.world.wound(one.hero(), *bull, bull->hp, {});
    two.send(m_mission_list_tos{});
    const auto list = two.heard<m_mission_list_toc>().at(0).list;
    EXPECT_TRUE(std::ranges::any_of(list, [](auto& m) { return m.id == kBull && m.current_status == Quest::kFinish; }));
}

// Who runs away, or loses his line, can go on with his story on the same day.
TEST(Quests, AnEntryThatWasNotWonIsGivenBackToWhomTheStorySendsThere) {
    constexpr int kTotem = 640001, kScroll = 20000701, kWolf = 10000125, kFinish = 4;
    Play play({.others = 0, .ready = {"hero:1:27"}});
    std::optional<Client> client(std::in_place, play, "hero");
    const auto status = [&] {
        client->heard<m_mission_list_toc>();
        client->send(m_mission_list_tos{});
        const auto lists = client->heard<m_mission_list_toc>();
        for (const auto& m : lists.at(0).list)
            if (m.id == kWolf) return int(m.current_status);
        return 0;
    };
    client->send(m_gm_command_tos{.text = "miss " + std::to_string(kWolf)});
    client->send(m_mission_do_tos{.id = kWolf});
    for (const bool isCut : {false, true, false, true}) {
        SCOPED_TRACE(isCut);
        EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 2) << "whatever became of those that he was given";
        EXPECT_EQ(Dungeons::left(client->hero(), kTotem), 2);
        client->send(m_copy_enter_tos{.map_id = kTotem});
        client->arrive();
        ASSERT_EQ(client->hero().map->id, kTotem);
        EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 0);
        if (isCut) client.emplace(play, "hero");
        else client->send(m_copy_quit_tos{});
        client->arrive();
    }
    EXPECT_NE(status(), kFinish);
    client->send(m_copy_enter_tos{.map_id = kTotem});
    client->arrive();
    for (auto& told : play.world.onKill) told(client->hero(), gameconfig::mission[kWolf]->taskTarget);
    client->hero().map->drops.clear();  // he may have found scrolls
    client->send(m_copy_quit_tos{});
    EXPECT_EQ(status(), kFinish);
    EXPECT_EQ(Dungeons::left(client->hero(), kTotem), 1) << "he has done what he came for";
    EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 0);
}

// Neither rebirth nor a full bag stands between him and where his story goes on.
TEST(Quests, WhomTheLaterStorySendsToADungeonIsLetInAsLongAsItTakes) {
    constexpr int kMainLine = 1, kKill = 2, kGrown = 100, kHall = 640018, kBlade = 1011002;
    Quest quest("1:200");
    Player& hero = quest.client.hero();
    quest.command("day 20");
    quest.command("item " + std::to_string(kBlade) + " 300");
    int seen = 0;
    for (const auto& row : gameconfig::mission.rows()) {
        if (row.type != kMainLine || row.model != kKill || row.level <= kGrown) continue;
        SCOPED_TRACE(std::string(row.displayName));
        ++seen;
        quest.accept(row.id);
        const int map = gameconfig::monsterVO[row.taskTarget]->findMapName;
        for (int visit = 0; visit < 3; ++visit) {
            if (map == kHall) quest.client.send(m_exam_enter_tos{});
            else quest.client.send(m_common_fb_enter_tos{.fb_map_id = map});
            quest.client.arrive();
            EXPECT_EQ(hero.map->id, map) << visit;
            quest.client.send(m_common_fb_quit_tos{});
            quest.client.arrive();
        }
        EXPECT_EQ(quest.state(row.id).current_status, Quest::kDoing);
    }
    EXPECT_GT(seen, 5);
}

TEST(Quests, AGuardOfTheStagesKeepsHisWoundsForWhomTheySendToHim) {
    constexpr int kQuest = 10000401, kStage = 240005;
    for (const bool isSent : {false, true}) {
        Quest quest("1:105");
        quest.command("godswar_cd " + std::to_string(kStage - 1));
        if (isSent) quest.accept(kQuest);
        const auto meet = [&]() -> Beast& {
            quest.command("godswar_cd");
            quest.client.send(m_common_fb_enter_tos{.fb_map_id = kStage});
            quest.client.arrive();
            auto& beasts = quest.client.hero().map->beasts;
            quest.play.until([&] { return !beasts.empty(); });
            return beasts.front();
        };
        Beast& guard = meet();
        const int64_t whole = guard.hp, wounded = guard.hp /= 3;
        quest.client.send(m_common_fb_quit_tos{});
        quest.client.arrive();
        EXPECT_EQ(meet().hp, isSent ? wounded : whole);
    }
}

TEST(Quests, WhoHasJustBeenBeatenIsSoonBackForTheNextWhoIsSentThere) {
    constexpr int kQuest = 10000115, kChief = 51002201;
    for (const bool isAwaited : {false, true}) {
        Play play({.others = 0, .ready = {"first:1:15:0:51002", "second:2:15:0:51002"}});
        Client one(play, "first"), two(play, "second");
        for (Client* client : {&one, &two}) {
            client->send(m_gm_command_tos{.text = "miss " + std::to_string(kQuest)});
            if (client == &one || isAwaited) client->send(m_mission_do_tos{.id = kQuest});
            play.world.moveTo(client->hero(), kField, {30, 40});
            client->arrive();
        }
        auto& beasts = one.hero().map->beasts;
        const auto chief = std::ranges::find_if(beasts, [](const Beast& b) { return b.row->typeid_ == kChief; });
        ASSERT_NE(chief, beasts.end());
        play.world.wound(one.hero(), *chief, chief->maxHp * 100, {});
        ASSERT_TRUE(chief->isDead());
        EXPECT_EQ(chief->backAt < now() + 10, isAwaited);
    }
}

}  // namespace
