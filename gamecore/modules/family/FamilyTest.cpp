/*
 * Plays the server to the guild code: the tests hand messages to a client in the game and then
 * look at the models, at the nodes on the screen or at the requests that were sent. The fixture
 * puts the player into a small guild before each test. The models are singletons, so messages,
 * events and direct writes all meet in the same state. Screen checks need frames to pass first,
 * and counts of requests cover what was sent since the last look.
 */
#include <map>

#include "engine/drive/Drive.h"
#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyMemberView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/elements/AtWar.h"
#include "proto/defensor.h"
#include "proto/family.h"
#include "proto/familylife.h"
#include "proto/goods.h"
#include "proto/hefu.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

// kOther is the role id of the second member; the test about wars also uses it as the id of a
// foreign guild.
constexpr int64_t kGuild = 52, kOther = 7001;

struct Family : testing::Test {
    // The members below are initialised before this body runs, so the client is already in the
    // game. The role gets its guild id before GAME_ENTER is announced, and the guild's record
    // follows as a message.
    Family() {
        myRole().base.family_id = kGuild;
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        client.receive(m_family_self_toc{.succ = true, .family_info = info()});
    }
    // Two members and two applicants, with cur_members in agreement. The player has the given
    // title and leads by default; the other has title 5.
    p_family_info info(int title = 1) const {
        return {.family_id = kGuild,
                .family_name = "听雪楼",
                .level = 2,
                .money = 100,
                .cur_members = 2,
                .request_list = {{.role_id = 501, .role_name = "甲"}, {.role_id = 502, .role_name = "乙"}},
                .members = {{.role_id = kOther, .role_name = "丙", .title = 5},
                            {.role_id = DataGlobal().myId, .title = title, .online = true}}};
    }
    // Tells the player's client that one of his attributes has a new total, not how much was
    // added.
    void attribute(int code, int64_t value) {
        client.receive(m_role2_attr_change_toc{.roleid = DataGlobal().myId,
                                               .changes = {{.change_type = code, .new_value = value}}});
    }
    // The frames give the window time to be built before a test looks for its nodes.
    void openWindow(int tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{{.index = tab}});
        client.frames(30);
    }
    // Declared before the two references, and so constructed before the models are fetched.
    TestClient client{inGame(level(80))};
    FamilyModel& model = FamilyModel::getInstance();
    FamilyDepotModel& depot = FamilyDepotModel::getInstance();
};

TEST_F(Family, WhoMayDoWhatWithWhom) {
    // Lists only the pairs that have something beyond the common entries. A title that the target
    // already holds is not offered: the leader may give a member of title 2 the other offices, but
    // not that one again.
    const std::map<std::pair<int, int>, std::string> offices = {
        {{1, 2}, "转让会长 任命长老 任命精英 解除职务 开除成员 "},
        {{1, 3}, "转让会长 任命副会长 任命精英 解除职务 开除成员 "},
        {{1, 4}, "转让会长 任命副会长 任命长老 解除职务 开除成员 "},
        {{1, 5}, "转让会长 任命副会长 任命长老 任命精英 开除成员 "},
        {{2, 3}, "任命精英 解除职务 开除成员 "},
        {{2, 4}, "任命长老 解除职务 开除成员 "},
        {{2, 5}, "任命长老 任命精英 开除成员 "},
        {{3, 4}, "解除职务 "}};
    // Goes through all thirty pairs, own title 0 included. A pair that is not in the table must
    // show the common entries alone, so a right too many fails just as one too few.
    for (int own = 0; own <= 5; ++own)
        for (int target = 1; target <= 5; ++target) {
            std::string menu;
            for (const auto* entry : FamilyMemberView::menuFor(own, target)) menu += std::string(entry->name) + " ";
            const auto it = offices.find({own, target});
            EXPECT_EQ(menu, "送花 " + (it == offices.end() ? "" : it->second) + "观察 私聊 写信 加为好友 ")
                << own << target;
        }
}

// Enmity has two sources: the war that his own guild declared is in anti_family_id of the role,
// and one declared by others arrives as a message. Each has to count without the other.
TEST_F(Family, KnowsItsEnemiesWhicheverSideHasDeclaredTheWar) {
    constexpr int64_t kDeclaredOn = 7, kDeclaredBy = 8;
    // isAtWar() is called anew for each question, so no answer comes from a predicate that was
    // made before the change.
    const auto isEnemy = [](int64_t guild) { return isAtWar()({.family_id = guild}); };
    myRole().base.anti_family_id = kDeclaredOn;
    EXPECT_TRUE(isEnemy(kDeclaredOn));
    EXPECT_FALSE(isEnemy(kDeclaredBy));
    client.receive(m_family_battle_start_toc{.succ = true, .family_id = kDeclaredBy});
    EXPECT_TRUE(isEnemy(kDeclaredBy));
    // No end of the war was announced, yet under another guild id it no longer concerns him. Back
    // in the old guild, only the end message stops it.
    myRole().base.family_id = kOther;
    EXPECT_FALSE(isEnemy(kDeclaredBy)) << "it was his former guild's";
    myRole().base.family_id = kGuild;
    client.receive(m_family_battle_end_toc{.family_id = kDeclaredBy});
    EXPECT_FALSE(isEnemy(kDeclaredBy));
}

TEST_F(Family, HowLongSomebodyIsAway) {
    // Times are rounded up: 59 seconds are one minute, 86399 seconds are 24 hours, and 29 days and
    // a second are 30 days. Exactly 3600 seconds stay one hour. 31104000 seconds, which is 360
    // days, already count as a year.
    const std::pair<int64_t, const char*> cases[] = {
        {59, "1分钟前"}, {3600, "1小时前"}, {86399, "24小时前"}, {29 * 86400 + 1, "30天前"}, {31104000, "一年前"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(FamilyMemberView::stateOf({.last_login_time = 1'000'000'000 - seconds}, 1'000'000'000), text);
}

// The server sends both a new total and thanks that name the increase. Adding blindly would give
// 200 after the first gift, when the total of 100 came before the thanks. The second gift arrives
// the other way round and must end at 200.
TEST_F(Family, AGiftCountsOnceWhicheverNewsComesFirst) {
    constexpr int kContribution = 12;
    const m_family_donate_toc thanks{.succ = true, .donate_value = 10, .add_contribute = 100};
    attribute(kContribution, 100);
    client.receive(thanks);
    EXPECT_EQ(FamilyModel::getMySelfFamilyContribution(), 100);
    client.receive(thanks);
    attribute(kContribution, 200);
    EXPECT_EQ(FamilyModel::getMySelfFamilyContribution(), 200);
    EXPECT_EQ(model.getFamilyMyinfo()->family_contribution, 200) << "the list of members shows it, too";
    // A refusal names the same increase, but without succ it must not be added.
    client.receive(m_family_donate_toc{.reason = "金币不足", .donate_value = 10, .add_contribute = 100});
    EXPECT_EQ(FamilyModel::getMySelfFamilyContribution(), 200);
}

TEST_F(Family, OfTwoRefusedApplicantsTheOneWhoIsToldGoes) {
    // A refusal that failed names nobody, so both applicants have to stay; the next message
    // succeeds and removes 502.
    client.receive(m_family_refuse_f_toc{.reason = "该申请已失效"});
    client.receive(m_family_refuse_f_toc{.succ = true, .return_self = true, .role_id = 502});
    ASSERT_EQ(model.family_info.request_list.size(), 1u);
    EXPECT_EQ(model.family_info.request_list[0].role_id, 501);
    // Joining does two things at once: the application of 501 disappears and the count goes from 2
    // to 3.
    client.receive(m_family_member_join_toc{.member = {.role_id = 501, .role_name = "甲", .title = 5}});
    EXPECT_TRUE(model.family_info.request_list.empty());
    EXPECT_EQ(model.family_info.cur_members, 3);
}

// Code 0 alone is ambiguous: with a reason it is a failure and the setting stays 1, without one it
// means that the door is closed now. The steps build on each other, because each starts from the
// setting that the last one left.
TEST_F(Family, TheDoorCanBeOpenedToEverybody) {
    const auto now = [&](int code, const char* reason = "") {
        client.receive(m_family_auto_agree_toc{.error_code = code, .reason = reason});
        return model.family_info.is_auto_agree;
    };
    EXPECT_EQ(now(1), 1);
    EXPECT_EQ(now(0, "您没有权限进行该操作"), 1);
    EXPECT_EQ(now(0), 0);
}

// The answers do not name the guild, so they have to be matched with the wishes in the order of
// asking. Guilds 2 and 3 were asked: the failure belongs to 2, the success to 3. The success for
// role 503 lacks return_self and must not use up a wish.
TEST_F(Family, OnlyGuildsThatTookTheWishCountAsAsked) {
    client.receive(m_family_list_toc{.family_list = {{.id = 1}, {.id = 2}, {.id = 3}}, .page_id = 1});
    for (const int64_t guild : {2, 3}) Dispatcher::dispatchEvent(EventType::REQUEST_FAMILY_APPLY, guild);
    client.receive(m_family_request_toc{.succ = true, .request = {.role_id = 503}});  // somebody else's
    client.receive(m_family_request_toc{.reason = "该行会成员已满"});
    client.receive(m_family_request_toc{.succ = true, .return_self = true});
    for (const auto& guild : model.family_list[1]) EXPECT_EQ(guild.isRequest, guild.id == 3) << guild.id;
}

// The player starts as leader. Handing over has to change three things together: his own title
// falls to 5, the other's becomes 1, and the owner's name follows. The map and the merged server
// are set first, because the two requests depend on them.
TEST_F(Family, ANewLeaderLeavesNoSecondOne) {
    constexpr int kAltar = 59003;
    GameGlobal().isMerge = true;
    GameGlobal().map.mapId = kAltar;
    client.receive(m_family_set_owner_toc{.succ = true, .role_id = kOther});
    EXPECT_EQ(client.allSent<m_family_defensor_quit_tos>().size(), 1u) << "he decides nothing any more";
    EXPECT_EQ(client.allSent<m_merge_activity_tos>().size(), 1u) << "the first lord's gift may be his";
    EXPECT_EQ(model.getTitle(), 5);
    EXPECT_EQ(model.getMember(kOther)->title, 1);
    EXPECT_EQ(model.family_info.owner_role_name, "丙");
}

// The same window stays open through two changes of leader, and each time its buttons have to
// follow without reopening. The leave button proves that the page did not jump to another tab when
// he lost his office.
TEST_F(Family, AnOpenWindowFollowsItsReadersOffice) {
    constexpr int kMembers = 2;
    openWindow(kMembers);
    const auto offers = [](const char* what) { return Drive::find(what) != nullptr; };
    EXPECT_TRUE(offers("FamilyMemberView/开除成员") && offers("FamilyView/申请列表"));
    client.receive(m_family_set_owner_toc{.succ = true, .role_id = kOther});
    client.frames(3);
    EXPECT_FALSE(offers("FamilyMemberView/开除成员") || offers("FamilyView/申请列表"));
    EXPECT_TRUE(offers("FamilyMemberView/退出行会")) << "on the page that he was reading";
    client.receive(m_family_set_owner_toc{.succ = true, .role_id = DataGlobal().myId});
    client.frames(3);
    EXPECT_TRUE(offers("FamilyMemberView/开除成员") && offers("FamilyView/申请列表"));
}

TEST_F(Family, WhoFindsAGuildOnTheFirstDayFindsARedPacket) {
    Scope scope;
    int packets = 0;
    // The listener counts into a local variable, so it is bound to a scope that ends with this
    // test.
    Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_HONGBAO_PLAY_VIEW, [&](const OpenClose&) { ++packets; });
    // Day 1 sets the opening to this moment, day 2 to 86400 seconds earlier. The counter is not
    // reset, so it still being 1 in the second round means that the second day added no packet.
    for (const int day : {1, 2}) {
        GameGlobal().openedTime = GameGlobal().serverTime - int64_t(day - 1) * 86400;
        client.receive(m_family_agree_toc{.succ = true, .return_self = true, .family_info = info()});
        EXPECT_EQ(packets, 1) << day;
    }
}

// The failed answer brings no guild, only a reason, and that text itself has to appear on the
// screen.
TEST_F(Family, AnInvitationThatHasExpiredSaysSo) {
    client.receive(m_family_agree_toc{.reason = "邀请已失效"});
    client.frames(5);
    EXPECT_TRUE(Drive::find("邀请已失效"));
}

TEST_F(Family, ItsActivitiesLeadThere) {
    const auto& acts = FamilyModel::getFamilyActConfig();
    // Asserted, because the loop below uses what it finds in this list without checking for the
    // end.
    ASSERT_EQ(acts.size(), 6u);
    // The case of level 5 has to come first: it expects no alert, and the one that level 6 opens
    // could still be on the screen after it.
    for (const auto& [id, level, leadsTo] :
         {std::tuple{1004, 5, ""}, {1004, 6, "AlertView"}, {1005, 1, "ChengZhanView"}}) {
        p_family_info guild = info();
        guild.level = level;
        std::ranges::find(acts, id, &FamilyModel::Act::id)->go(guild);
        client.frames(30);
        if (*leadsTo) EXPECT_TRUE(Drive::find(leadsTo)) << id;
        else EXPECT_FALSE(Drive::find("AlertView")) << "the guild is too young";
    }
}

TEST_F(Family, TheDepotThroughFiltersAndOthersHands) {
    myRole().attr.category = 1;
    constexpr int kSword = 1011005, kWand = 1012005, kRing = 1040001;
    int forAll = 0;  // something that every class may wear
    // Takes the first item with a contribution value and no limit to a category; the ring serves
    // if the table has none.
    for (const auto& row : gameconfig::itemVO.rows())
        if (!forAll && row.family_cont > 0 && !row.category_limit) forAll = row.typeid_;
    if (!forAll) forAll = kRing;
    openWindow(4);
    // Cells without goods have id 0 and are left out, so the string gives the order of the goods
    // without the gaps.
    const auto shown = [&] {
        std::string ids;
        for (const GoodsModel* cell : depot.getCells())
            if (cell->p_goods.id) ids += std::to_string(cell->p_goods.id) + " ";
        return ids;
    };
    client.receive(m_fmldepot_info_toc{.items = {{.id = 1, .typeid_ = kSword, .num = 1},
                                                 {.id = 2, .typeid_ = kWand, .num = 1},
                                                 {.id = 3, .typeid_ = forAll, .num = 1},
                                                 {.id = 4, .typeid_ = kSword, .num = 1}}});
    EXPECT_EQ(depot.getCells().size(), 55u) << "as many as a guild of its level has";
    EXPECT_EQ(shown(), "1 2 3 4 ");
    // Goods 1, 2 and 4 are marked. The filter then hides the wand, number 2, and it has to leave
    // the selection too, or a later step would act on something he cannot see.
    for (const int64_t id : {1, 2, 4}) depot.toggle(id);
    depot.ofMyClass = true;
    depot.showWanted();
    EXPECT_EQ(shown(), "1 3 4 ");
    EXPECT_EQ(depot.selection, (std::set<int64_t>{1, 4})) << "what is not on show is not meant";
    // Somebody else takes good 4. It has to leave this player's selection as well, or he would go
    // on to ask for a good that is gone.
    client.receive(m_fmldepot_takeout_toc{.succ = true, .item_id = 4});  // somebody else
    EXPECT_EQ(depot.selection, (std::set<int64_t>{1}));
    // Four goods, less the one taken out, plus this one make 4. The hidden wand counts, for the
    // filter changes what is shown and not what is stored.
    client.receive(m_fmldepot_putin_toc{.succ = true, .item = {.id = 5, .typeid_ = kSword, .num = 1}});
    EXPECT_EQ(depot.count, 4);
    // Of the three ids only 1 and 3 are still there, so the count falls from 4 to 2. The sword 5
    // is shown and the wand stays hidden. The answer is to his own request, which also ends the
    // selecting.
    client.receive(m_fmldepot_destroy_all_toc{.succ = true, .item_id_list = {1, 3, 99}, .return_self = true});
    EXPECT_EQ(shown(), "5 ");
    EXPECT_EQ(depot.count, 2) << "the one that was gone already is not counted twice";
    EXPECT_FALSE(depot.isSelecting);
}

TEST_F(Family, WhoHasNeverGivenIsShownHow) {
    constexpr int kSword = 1011010;
    // A sword at position 1 of the bag gives the first cell something to tap later.
    client.receive(m_goods_update_toc{.goods = {{.id = 9, .typeid_ = kSword, .num = 1, .bagid = 1, .position = 1}}});
    client.seconds(2);
    client.tap("SystemOpenAlertView/cover");  // what opened at his level comes first
    client.seconds(1);
    // In the first round the hint and the guide in the goods' tip must appear, in the second
    // neither of them.
    for (const bool isNew : {true, false}) {
        openWindow(4);
        const Node* say = Drive::find("FamilyView/选择捐献装备");
        EXPECT_EQ(say != nullptr, isNew) << client.tree();
        // Climbs from the hint to the root: a ClipNode among its parents would cut off what
        // reaches beyond the grid. In the second round there is no hint and the loop does not run.
        for (const Node* part = say; part; part = part->getParent())
            EXPECT_FALSE(dynamic_cast<const ClipNode*>(part)) << "it reaches beyond the grid";
        client.tap("FamilyView/bag/cell1");
        client.frames(30);
        EXPECT_EQ(Drive::find("GoodsTip/guideTip") != nullptr, isNew);
        // A tip left over from the first round would be found again in the second.
        if (Node* shown = Drive::find("GoodsTip")) shown->removeSelf();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose});
        client.frames(30);
    }
}

// The cells must not shift under the reader's finger when the bag changes. Without the third good
// its cell stays empty with id 0, and good 4 keeps the cell behind it.
TEST_F(Family, GiftsKeepTheirPlaces) {
    std::vector<p_goods> gifts;
    std::vector<p_goods> bag;
    for (int i = 1; i <= 25; ++i) bag.push_back({.id = i});
    FamilyDepotModel::followBag(gifts, bag);
    ASSERT_EQ(gifts.size(), 25u);
    bag.erase(bag.begin() + 2);
    FamilyDepotModel::followBag(gifts, bag);
    EXPECT_EQ(gifts[2].id, 0);
    EXPECT_EQ(gifts[3].id, 4);
    // Good 30 fills the gap and 31 finds no free cell. That makes 26 cells in use, and the grid
    // grows from 25 to 30.
    bag.push_back({.id = 30}), bag.push_back({.id = 31});
    FamilyDepotModel::followBag(gifts, bag);
    EXPECT_EQ(gifts[2].id, 30);
    EXPECT_EQ(gifts.size(), 30u) << "another row";
}

TEST_F(Family, MissionsOfTheServersDay) {
    // Sets the age of the server, then sends seven missions of which the first has status 2. The
    // old list is cleared so that only this answer counts.
    const auto on = [&](int day, bool merged) {
        GameGlobal().openedTime = GameGlobal().serverTime - int64_t(day - 1) * 86400;
        GameGlobal().isMerge = merged;
        model.familyMissionData.clear();
        std::vector<p_family_mission> all;
        for (int id = 1; id <= 7; ++id) all.push_back({.id = id, .status = id == 1 ? 2 : 0});
        client.receive(m_family_mission_info_toc{.list = all});
        std::string ids;
        for (const auto& m : model.familyMissionData) ids += std::to_string(m.id) + " ";
        return ids;
    };
    // Two of the seven remain: number 1 at the end, and one that goes with the day. That is 2 on
    // day 1 and 5 on day 5; day 40 is past the last and keeps 7. A merged server gives 7 even on
    // day 2.
    EXPECT_EQ(on(1, false), "2 1 ") << "what is fetched comes last";
    EXPECT_EQ(on(5, false), "5 1 ");
    EXPECT_EQ(on(40, false), "7 1 ");
    EXPECT_EQ(on(2, true), "7 1 ");
}

TEST_F(Family, WhoIsExpelledIsOut) {
    // The reward, the skill and plenty of contribution give the notices something to report.
    // Without them, their absence after the expulsion would prove nothing.
    client.receive(m_family_job_reward_info_toc{.list = {{1, 1, 1}}});
    client.receive(m_family_skill_list_toc{.role_list = {{1, 3, true}}});
    myRole().attr.family_contribute = 99999999;
    openWindow(4);
    client.receive(m_fmldepot_info_toc{.items = {{.id = 1, .typeid_ = 1011005, .num = 1}}});
    ASSERT_TRUE(Drive::find("FamilyView"));
    EXPECT_TRUE(HudEntries::find("family")->notice().shown);
    // One message has to close the window, clear the guild id, empty the record and silence the
    // notices. The learned skills belong to the player and survive it.
    client.receive(m_family_fire_toc{.succ = true, .role_id = DataGlobal().myId});
    client.frames(30);
    EXPECT_FALSE(Drive::find("FamilyView"));
    EXPECT_EQ(myRole().base.family_id, 0);
    EXPECT_FALSE(model.isThere());
    EXPECT_FALSE(model.isNotice() || model.isNotice2() || model.isFamilySkillCanUpgrade());
    EXPECT_EQ(model.family_newSkills.size(), 1u) << "what he has learned is his";
}

TEST_F(Family, OnlyWhoDecidesStaysBeforeTheGuardian) {
    constexpr int kAltar = 59003;
    // Each case is map, new title and the number of requests to quit. Title 2 may stay at the
    // altar and title 3 must go; in the city the same title 3 sends nothing. The count starts
    // afresh in each round, because looking takes out what was sent.
    for (const auto& [map, title, leaves] : {std::tuple{kAltar, 2, 0u}, {kAltar, 3, 1u}, {kCity, 3, 0u}}) {
        GameGlobal().map.mapId = map;
        client.receive(m_family_set_title_toc{.succ = true, .role_id = DataGlobal().myId, .title = title});
        EXPECT_EQ(client.allSent<m_family_defensor_quit_tos>().size(), leaves) << map << " " << title;
    }
}

TEST_F(Family, ANewPositionAsksForItsReward) {
    client.seconds(2);  // what is asked at every login
    const int64_t me = DataGlobal().myId;
    // Looking also empties the list, so each call tells only of the requests since the one before.
    const auto asks = [&] { return client.allSent<m_family_job_reward_info_tos>().size(); };
    // Throws away what the login has asked for.
    asks();
    client.receive(m_family_set_title_toc{.succ = true, .role_id = kOther, .title = 3});
    EXPECT_EQ(asks(), 0u) << "it is not his";
    // Naming another leader changes the player's own title as well, so his reward has to be asked
    // for again.
    client.receive(m_family_set_owner_toc{.succ = true, .role_id = kOther});
    EXPECT_EQ(asks(), 1u) << "he leads no more";
    client.receive(m_family_set_title_toc{.succ = true, .role_id = me, .title = 2});
    EXPECT_EQ(asks(), 1u);
}

TEST_F(Family, ARecordOpensNoWindow) {
    client.receive(m_family_self_toc{.succ = true, .family_info = info()});
    client.frames(30);
    EXPECT_FALSE(Drive::find("FamilyView"));
    client.seconds(2);  // what is asked at every login
    client.allSent<m_family_self_tos>();
    // The window is not closed between the rounds. The first event opens it and asks for the
    // record; the second finds it open, must leave it open and asks for nothing.
    for (const size_t asked : {1, 0}) {
        openWindow(1);
        EXPECT_TRUE(Drive::find("FamilyView"));
        EXPECT_EQ(client.allSent<m_family_self_tos>().size(), asked) << "as it is now, once for each time it opens";
    }
}

TEST_F(Family, OnlyALearnedSkillLeadsOnToTheNext) {
    // kClosed serves twice: as the id of the skill and as the guild level that its text asks for.
    // The guild here has level 2.
    constexpr int kOpen = 1, kClosed = 6;  // to a guild of its level
    client.receive(m_family_skill_list_toc{.role_list = {{kOpen, 0, true}, {kClosed, 0, false}}});
    myRole().attr.family_contribute = 99999999;
    client.seconds(2);
    client.tap("SystemOpenAlertView/cover");  // what opened at his level comes first
    client.seconds(1);
    openWindow(6);
    // Frames pass first, so that the text comes from the page as it was redrawn after the last
    // step.
    const auto isShown = [&](int level) {
        client.frames(30);
        return client.tree("FamilyView").find("需要" + std::to_string(level) + "级行会激活") != std::string::npos;
    };
    EXPECT_FALSE(isShown(kClosed));
    client.tap("FamilyView/不动如山");
    EXPECT_TRUE(isShown(kClosed));
    // News about a member redraws the page but must not move his choice. Only the answer that
    // skill 1 was raised does, and then the text of the closed skill is gone.
    client.receive(m_family_update_member_toc{.member = {.role_id = kOther, .title = 5, .online = true}});
    EXPECT_TRUE(isShown(kClosed)) << "somebody came online while he was reading";
    client.receive(m_family_skill_upgrade_toc{.succ = true, .id = kOpen});
    EXPECT_FALSE(isShown(kClosed));
}

TEST_F(Family, OneAnswerOneLevel) {
    client.allSent<m_family_uplevel_tos>();
    // Three calls of each without an answer may send only one request of each kind, so impatient
    // taps do not pay for several levels.
    for (int i = 0; i < 3; ++i) FamilyController::raiseLevel(), FamilyController::raiseSkill(1);
    EXPECT_EQ(client.allSent<m_family_uplevel_tos>().size(), 1u);
    EXPECT_EQ(client.allSent<m_family_skill_upgrade_tos>().size(), 1u);
    // Both answers are refusals. They too have to end the waiting, or one failure would block the
    // button from then on.
    client.receive(m_family_uplevel_toc{.reason = "行会资金不足"});
    client.receive(m_family_skill_upgrade_toc{.err_code = 11, .id = 1});
    FamilyController::raiseLevel(), FamilyController::raiseSkill(1);
    EXPECT_EQ(client.allSent<m_family_uplevel_tos>().size(), 1u);
    EXPECT_EQ(client.allSent<m_family_skill_upgrade_tos>().size(), 1u);
}

TEST_F(Family, ReservedNames) {
    // The longer title contains the shorter one, so finding the shorter is enough to refuse both.
    EXPECT_EQ(FamilyModel::findReservedWord("我是副会长"), "会长");
    EXPECT_EQ(FamilyModel::findReservedWord("听雪楼"), "");
}

}  // namespace
