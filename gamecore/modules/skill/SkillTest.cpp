/*
 * Plays server messages, taps and drags against the skill module and checks the model, the windows
 * on the screen and the messages sent back. Most cases feed the client as a server would and let
 * frames or seconds pass, because tips, timers and redraws need time to run. They cover the marks
 * for improvement, the ways to materials, the tips for new skills, and the keys and the shortcut
 * bar.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/HotKeyView.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

struct Skills : testing::Test {
    // Class 1 makes 101 the basic attack and 102 to 107 the skills after it; the ids in the cases
    // below rely on it.
    Skills() { DataGlobal().myCategory = 1; }
    /// The keys as the last settings that were sent have them; empty: nothing was sent.
    std::vector<int> sentKeys() {
        // Asking also takes the messages away: a second call sees only what was sent since the
        // first. The cases that expect an empty answer after an earlier full one depend on this.
        const auto sent = client.allSent<m_system_config_change_tos>();
        if (sent.empty()) return {};
        const auto& c = sent.back().sys_config;
        return {c.skillkey1, c.skillkey2, c.skillkey3, c.skillkey4, c.skillkey5, c.skillkey6, c.skillkey7, c.skillkey8};
    }
    TestClient client;
};

TEST_F(Skills, ADotSaysWhatCanBeImproved) {
    SkillModel& model = SkillModel::getInstance();
    // The rows test the edges: one point short, exactly enough, the highest level, and a profound
    // skill, which has no further levels however much experience there is.
    const struct {
        int skill, level;
        int64_t exp;
        bool can;
    } cases[] = {{102, 1, 39, false}, {102, 1, 40, true}, {102, 150, 999999999, false}, {1102, 1, 999999999, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.skill) + " at " + std::to_string(c.level));
        // The full list clears the model, so each row starts with its one skill and isNotice can
        // be compared with a plain yes or no.
        client.receive(m_skill_getskills_toc{.succ = true, .skills = {{.skill_id = c.skill, .cur_level = c.level}}});
        client.receive(m_role_score_query_toc{.type = SkillModel::getScoreIdBySkillId(c.skill), .score = c.exp});
        EXPECT_EQ(model.canImprove(c.skill), c.can);
        EXPECT_EQ(model.isNotice(), c.can);
    }
    // The bag is given its places before the window opens and before goods arrive in it.
    BagModel::getInstance().setBagGrid({{1, 30}});
    client.open("SkillView");
    const auto tabHasDot = [&] { return client.tree("SkillView/tabs").find("redDot") != std::string::npos; };
    EXPECT_FALSE(tabHasDot());
    // The book comes while the window is open, so the dot has to appear by itself. The last row
    // left only 1102 learned, so the book is for another profound skill and is counted in tab 2
    // alone.
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 2112103, .num = 1, .bagid = 1, .position = 1}}});
    EXPECT_EQ(model.getTipNum(1), 0);
    EXPECT_EQ(model.getTipNum(2), 1) << "the book of a profound skill";
    EXPECT_TRUE(tabHasDot()) << "it was made while the window waited";
}

TEST_F(Skills, TheWayToMaterialsClosesNothingBeforeItLeadsAnywhere) {
    GameGlobal().isMerge = true;
    client.open("SkillView");
    // The order matters: with grade 0 the way leads nowhere and the skill window must stay, which
    // the second round needs for its tap. With grade 20 the target opens and the skill window
    // goes.
    for (const int grade : {0, 20}) {
        myRole().attr.grade = grade;
        client.tap("SkillView/获取升级心法");
        client.frames(30);
        client.tap("GuideGetItemView/go2");
        client.frames(30);
        EXPECT_EQ(Drive::find("SkillView") != nullptr, grade == 0) << client.tree();
        EXPECT_EQ(Drive::find("CrossQualifyingView") != nullptr, grade != 0) << client.tree();
    }
}

TEST_F(Skills, WhoHasNoPagesIsShownWhatTheyAreMadeOf) {
    myRole().attr.level = 50;
    client.open("SkillView");
    client.tap("SkillView/获取升级心法");
    client.frames(30);
    client.tap("GuideGetItemView/go1");
    client.frames(30);
    // Looks for the pages by name in the detail of the window that was reached, so opening the
    // right window with the wrong goods chosen would fail.
    EXPECT_NE(client.tree("CastingView/detail").find("青木剑诀残页"), std::string::npos) << client.tree();
}

TEST_F(Skills, MedicineIsMadeBetterWithMoreThanEnoughExperience) {
    SkillModel& model = SkillModel::getInstance();
    // Sets one medicine's level and then the experience, and returns the mark of the third tab,
    // which is 1 or 0.
    const auto improves = [&](int level, int64_t exp) {
        client.receive(m_zhiyao_up_skill_toc{.skill_id = 11102, .skill_lv = level});
        client.receive(m_role_score_query_toc{.type = 9, .score = exp});
        return model.getTipNum(3);
    };
    client.receive(m_zhiyao_skills_toc{.skills = {{11101, 3}}});
    EXPECT_EQ(model.getZhiyaoLv(11101), 3);
    // The limit itself is not enough for medicine; 1001 against 1000 is the least that counts.
    EXPECT_EQ(improves(0, 1000), 0);
    EXPECT_EQ(improves(0, 1001), 1);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_VIEW, kOpen);
    client.frames();
    const auto isMarked = [&] { return client.tree("SkillView/tabs").find("redDot") != std::string::npos; };
    EXPECT_TRUE(isMarked());
    // Only the level changes here, with the experience still at 1001, so the mark must go because
    // of this message alone.
    client.receive(m_zhiyao_up_skill_toc{.skill_id = 11102, .skill_lv = 1});
    EXPECT_FALSE(isMarked()) << "the next level asks for more";
    EXPECT_EQ(improves(1, 1001), 0);
    // At the highest level no amount of experience may bring the mark back.
    EXPECT_EQ(improves(15, 999999999), 0) << "there is no higher level";

    EXPECT_EQ(model.getHuoliLeftTime(), 0);
    GameGlobal().serverTime = 500;
    // The next energy is due 60 seconds after time 500, that is at 560; at 520 there are 40 left.
    client.receive(m_zhiyao_huoli_toc{.huoli = 20, .max_huoli = 200, .next_update_time = 60});
    GameGlobal().serverTime = 520;
    EXPECT_EQ(model.getHuoliLeftTime(), 40);
}

TEST_F(Skills, NewOnesFlyToTheirKeysAlsoWhenTheyComeTogether) {
    client.receive(m_system_config_toc{});
    // Both arrive before any tip is up, so each waits on its own timer, and the second tip makes
    // the first fly early.
    for (const int id : {103, 104}) client.receive(m_skill_learn_toc{.succ = true, .skill = {id, 1}});
    EXPECT_TRUE(sentKeys().empty()) << "they are still on their way";
    client.frames(600);
    // Each lands on the key that has it by default: key 1 belongs to 102, so 103 goes to key 2 and
    // 104 to key 3.
    EXPECT_EQ(sentKeys(), (std::vector{0, 103, 104, 0, 0, 0, 0, 0})) << "one after the other";
    client.receive(m_skill_learn_toc{.succ = true, .skill = {103, 2}});
    client.frames(300);
    EXPECT_TRUE(sentKeys().empty()) << "a higher level is nothing new";
}

TEST_F(Skills, ANewOneDoesNotLieOverTheWayBackToLife) {
    GameGlobal().map.mapId = 51002;
    const auto die = [&] { client.receive(m_role2_dead_toc{.killer = "山贼", .relive_type = 1}); };
    const auto isShown = [] { return Drive::find("习得新技能") != nullptr; };
    die();
    client.receive(m_skill_learn_toc{.succ = true, .skill = {103, 1}});
    // Long enough for many of the half-second looks, none of which may show the tip while he is
    // dead.
    client.seconds(5);
    EXPECT_FALSE(isShown());
    client.receive(m_role2_relive_toc{.return_self = true, .map_role = {.role_id = 1, .hp = 50}});
    // More than one look fits into this time, so the waiting tip must be up by now.
    client.seconds(1.5);
    EXPECT_TRUE(isShown());
    // Dying again with the tip on the screen tests the other direction: what is already up has to
    // make way.
    die();
    client.frames();
    EXPECT_FALSE(isShown());
}

TEST_F(Skills, WhatWasLentForTheStoryLeavesItsKey) {
    client.receive(m_system_config_toc{.sys_config = {.skillkey1 = 102, .skillkey2 = 103, .skillkey7 = 20200101}});
    SkillModel::getInstance().apply({.skill_id = 102, .cur_level = 1});
    // The first line of each round checks the key before the map changes. So the second round
    // proves that entering 100004 left it alone, and only the way on to the city empties it.
    for (const int map : {100004, kCity}) {
        EXPECT_EQ(SettingModel::getInstance().getSystemSkillkeyByIndex(2), 103);
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    }
    const p_sys_config& keys = SettingModel::getInstance().config;
    // 102 was really learned and stays, 103 was not and goes, and the thing on key 7 is never
    // judged as a skill.
    EXPECT_EQ((std::vector{keys.skillkey1, keys.skillkey2, keys.skillkey7}), (std::vector{102, 0, 20200101}));
}

TEST_F(Skills, AnotherRoleKeepsNoneOfTheFormerOnesHotBar) {
    const auto enter = [&](int64_t role) {
        const RoleEntry entry(role);
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        // The default bar is sent two seconds after entering, so a shorter wait would find nothing
        // for either role.
        client.seconds(2.5);
        return client.allSent<m_shortcut_update_tos>();
    };
    // Role 5 has to be the current one before its bar arrives, because the list is kept for each
    // role.
    RoleEntry(5);
    client.receive(m_shortcut_init_toc{.shortcut_list = {{.id = 102, .type = 1}}});
    EXPECT_TRUE(enter(5).empty()) << "the server has it";
    const auto sent = enter(6);
    ASSERT_EQ(sent.size(), 1u);
    // Role 6 has learned nothing, so its default holds only empty places; a 102 among them would
    // have come from role 5.
    for (const auto& place : sent[0].shortcut_list) EXPECT_EQ(place.id, 0);
}

TEST_F(Skills, KeysTakeWhatIsDraggedOntoThem) {
    for (int id = 101; id <= 106; ++id) SkillModel::getInstance().apply({.skill_id = id, .cur_level = 1});
    client.receive(m_system_config_toc{.sys_config = {.skillkey1 = 102, .skillkey2 = 103, .skillkey7 = 20200101}});
    HotKeyView* view = LayerManager().windowLayer->addChild(make<HotKeyView>(Size{900, 448}), {30, 60});
    // Each row starts from the keys that the row before it left, so the steps cannot be reordered
    // or taken out singly. Source 1 is skill 102, source 2 is 103 and source 3 is 104.
    const struct {
        const char *from, *to;
        std::vector<int> keys;
    } steps[] = {{"source3", "key5", {102, 103, 0, 0, 104, 0, 20200101, 0}},
                 {"source1", "key3", {0, 103, 102, 0, 104, 0, 20200101, 0}},  // it moves
                 {"key3", "key5", {0, 103, 104, 0, 102, 0, 20200101, 0}},     // they change places
                 {"key2", "", {0, 0, 104, 0, 102, 0, 20200101, 0}},           // away with it
                 {"source2", "key8", {0, 0, 104, 0, 102, 0, 20200101, 0}},    // no skills there
                 {"key7", "key1", {0, 0, 104, 0, 102, 0, 20200101, 0}},       // no things there
                 {"source2", "key6", {0, 0, 104, 0, 102, 0, 20200101, 0}},    // locked
                 {"key7", "key8", {0, 0, 104, 0, 102, 0, 0, 20200101}}};
    for (const auto& step : steps) {
        SCOPED_TRACE(std::string(step.from) + " to " + step.to);
        const auto middle = [&](const char* name) {
            const Node* slot = view->getChildByName(name);
            // A name that no slot bears gives a point away from the slots, which stands for
            // dropping a skill beside the keys.
            return slot ? slot->toScreen()(slot->getBox().center()) : Vec2{480, 620};
        };
        Touches::down(0, middle(step.from));
        client.frames(18);
        Touches::move(0, middle(step.to));
        Touches::up(0, middle(step.to));
        std::vector<int> keys;
        // Read from the settings, which change with every drop, and not from messages, as none has
        // been sent yet.
        for (int key = 1; key <= 8; ++key) keys.push_back(SettingModel::getInstance().getSystemSkillkeyByIndex(key));
        EXPECT_EQ(keys, step.keys);
    }
    EXPECT_TRUE(sentKeys().empty()) << "not before the page is left";
    // Leaving the page sends the result of all the steps, so the message must match the last row.
    view->removeSelf();
    EXPECT_EQ(sentKeys(), steps[7].keys);
}

}  // namespace
