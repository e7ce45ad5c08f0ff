/*
 * Plays the settings through a TestClient: messages from the server are fed in, events dispatched
 * or controls used, and then the model, the fields and the messages sent are compared. HotKeys is
 * also the fixture of tests that have nothing to do with keys but need the client. The two tests
 * under Settings work on a SettingModel of their own. Messages read with allSent are gone
 * afterwards, so a count covers what was sent since the last call.
 */
#include "engine/drive/Drive.h"
#include "engine/files/Settings.h"
#include "engine/node/EditBox.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/segLoad/SegLoadModule.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/UIButton.h"
#include "proto/contact.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

struct HotKeys : testing::Test {
    HotKeys() { DataGlobal().myCategory = 1; }
    // Both ends are included; a skill counts as learned at level 1.
    static void learn(int from, int to) {
        for (int id = from; id <= to; ++id) SkillModel::getInstance().apply({.skill_id = id, .cur_level = 1});
    }
    /// "key" that the skill was put on and sent with; 0: nothing was sent.
    int place(int skill, int key = 0) {
        Dispatcher::dispatchEvent(EventType::REQUEST_SKILL_KEY_CONFIG_SET, SkillKey{.sid = skill, .index = key});
        // Also clears what was sent, so the next call of place judges its own request alone.
        const auto sent = client.allSent<m_system_config_change_tos>();
        if (sent.empty()) return 0;
        for (int k = 1; k <= 8; ++k)
            if (SettingModel::getInstance().getSystemSkillkeyByIndex(k) == skill) return k;
        // Something was sent although the skill lies on no key, which matches no expected value.
        return -1;
    }
    TestClient client;
};

TEST_F(HotKeys, ALearnedSkillTakesItsOwnKeyElseTheFirstFree) {
    // Opens all six keys that freeKey considers, as each needs its default skill learned.
    learn(101, 107);
    EXPECT_EQ(place(104), 0) << "the server's settings are not there yet";
    client.receive(m_system_config_toc{});
    // 104 % 10 - 1 = 3, its own key.
    EXPECT_EQ(place(104), 3);
    // 1104 also comes to key 3, so the search starts at 1 and finds that free.
    EXPECT_EQ(place(1104), 1) << "its key is taken";
    // 101 comes to 0, which is no key, and key 1 is taken by now.
    EXPECT_EQ(place(101), 2) << "the basic attack has none of its own";
    EXPECT_EQ(place(107), 6);
    EXPECT_EQ(place(105), 4);
    EXPECT_EQ(place(106), 5);
    // Keys 7 and 8 exist in the model but are not searched, so nothing is sent.
    EXPECT_EQ(place(1105), 0) << "all taken";
    // Naming the key skips the search and puts the skill in the place of 104.
    EXPECT_EQ(place(1105, 3), 3) << "a key that the player chose";
}

TEST_F(HotKeys, AKeyOpensWithItsSkill) {
    // With 103 alone learned only key 2 is open, so 104 cannot have its own key 3 and lands there.
    learn(103, 103);
    client.receive(m_system_config_toc{});
    EXPECT_EQ(place(104), 2);
}

// The cases share one config and run in order: a rejected text is expected to leave what an
// earlier case stored. So "12.5" and "abc" still find 99 from "150", and the bad grades still find
// 12.
TEST_F(HotKeys, NumbersTypedIntoTheSettingsWindow) {
    client.receive(m_system_config_toc{});
    p_sys_config& config = SettingModel::getInstance().config;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SETTING_PANEL, kOpen);
    client.frames();
    const struct {
        const char *field, *typed, *shown;
        int stored;
    } cases[] = {{"hp/gap", "25", "25", 25},   {"hp/gap", "5", "10", 10},   {"hp/gap", "150", "99", 99},
                 {"hp/gap", "12.5", "10", 99}, {"hp/gap", "abc", "10", 99}, {"grade", "12", "12", 12},
                 {"grade", "0", "1", 12},      {"grade", "100", "1", 12},   {"grade", "x", "1", 12}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.field) + " " + c.typed);
        // The path follows the names given while building: the line "hp" and its field "gap", or
        // the box "grade".
        auto* box = dynamic_cast<EditBox*>(Drive::find(std::string("SettingView/") + c.field));
        ASSERT_TRUE(box);
        box->setString(c.typed);
        // Setting the text alone stores nothing; the field is read on Return.
        box->onEvent(EditBox::Event::Return);
        EXPECT_EQ(box->getString(), c.shown);
        EXPECT_EQ(c.field[0] == 'h' ? config.auto_use_gap1 : config.auto_use_gap10, c.stored);
    }
    // Typing only edits the model. The settings go out once, when the window closes.
    EXPECT_TRUE(client.allSent<m_system_config_change_tos>().empty());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SETTING_PANEL, kClose);
    EXPECT_EQ(client.allSent<m_system_config_change_tos>().at(0).sys_config.auto_use_gap10, 12);
}

TEST_F(HotKeys, NothingTakesThePlaceOfSettingsThatAreNotThereYet) {
    const auto change = [] { Dispatcher::dispatchEvent(EventType::REQUEST_SYSTEM_CONFIG_CHANGE); };
    // Sending now would overwrite the server's settings with defaults, so the request must be
    // swallowed.
    change();
    EXPECT_TRUE(client.allSent<m_system_config_change_tos>().empty());
    client.receive(m_system_config_toc{.sys_config = {.auto_use_percent1 = 60}});
    // From here the player's 35 differs from the 60 that the server is known to have.
    SettingModel::getInstance().config.auto_use_percent1 = 35;
    change();  // the line breaks before the answer
    // Read only to clear it, so that the check below sees the message sent after the reconnect.
    client.allSent<m_system_config_change_tos>();
    // The server still reports 60, but 35 was never confirmed, so it is kept and sent again.
    client.receive(m_system_config_toc{.sys_config = {.auto_use_percent1 = 60}});
    EXPECT_EQ(SettingModel::getInstance().config.auto_use_percent1, 35) << "what the player chose comes back with him";
    EXPECT_EQ(client.sent<m_system_config_change_tos>().sys_config.auto_use_percent1, 35);
    // Confirms 35. With nothing left unconfirmed, the 20 that follows is taken over.
    client.receive(m_system_config_change_toc{.succ = true});
    client.receive(m_system_config_toc{.sys_config = {.auto_use_percent1 = 20}});
    EXPECT_EQ(SettingModel::getInstance().config.auto_use_percent1, 20);
    // Edited but not even requested: the comparison with the confirmed 20 is enough to keep 45 and
    // send it.
    SettingModel::getInstance().config.auto_use_percent1 = 45;  // the window is still open when the line breaks
    client.receive(m_system_config_toc{.sys_config = {.auto_use_percent1 = 20}});
    EXPECT_EQ(client.sent<m_system_config_change_tos>().sys_config.auto_use_percent1, 45);
    change();
    // The new role has a record of its own, so the 45 of the former one must not be carried over
    // or sent.
    RoleEntry(77);
    client.receive(m_system_config_toc{.sys_config = {.auto_use_percent1 = 50}});
    EXPECT_EQ(SettingModel::getInstance().config.auto_use_percent1, 50) << "another role has its own";
}

TEST_F(HotKeys, ASkillThatWasSwitchedOffStaysOff) {
    const m_skill_getskills_toc skills{.succ = true, .skills = {{.skill_id = 103, .cur_level = 1}}};
    // All switches are off by default, among them auto_fight1, which holds the state of skill 103.
    const m_system_config_toc off{};
    const auto isOn = [] { return SkillModel::getInstance().getSkill(103)->opened; };
    client.receive(skills);
    client.receive(off);
    EXPECT_FALSE(isOn());
    // The list of skills comes again after the settings and must not bring back the skill's own
    // default.
    client.receive(skills);
    EXPECT_FALSE(isOn()) << "in either order";
    client.receive(m_skill_learn_toc{.succ = true, .skill = {.skill_id = 103, .cur_level = 2}});
    EXPECT_FALSE(isOn()) << "raising it switches nothing on";
    // Without `succ` this is a refusal with an empty list, which must not be taken for having no
    // skills.
    client.receive(m_skill_getskills_toc{});
    EXPECT_TRUE(SkillModel::hasSkill(103)) << "a refusal takes nothing away";
}

// Asks through the rule that the module installs in ElementsManager, so that hook is tested along
// with PickUp::wants. For equipment, auto_pick4 asks for colour 5 and up and auto_pick6 for 7 and
// up, so a sword of colour 6 passes the first and fails the second. With auto_pick9 alone, colour
// 4 is the last to be taken.
TEST_F(HotKeys, PicksUpWhatItsSwitchSays) {
    constexpr int kSword = 1011001, kSilver = 21000201, kGold = 21000111, kPage = 2000011, kPotion = 601011;
    using Switch = bool p_sys_config::*;
    const struct {
        std::vector<Switch> on;
        int item, colour;
        bool wanted;
    } cases[] = {{{&p_sys_config::auto_pick7}, kSilver, 1, true},
                 {{&p_sys_config::auto_pick7}, kGold, 1, false},
                 {{&p_sys_config::auto_pick14}, kGold, 1, true},
                 {{&p_sys_config::auto_pick8}, kPage, 1, true},
                 {{&p_sys_config::auto_pick9}, kPage, 1, false},
                 {{&p_sys_config::auto_pick9}, kPotion, 1, true},
                 {{&p_sys_config::auto_pick9}, kSword, 4, true},
                 {{&p_sys_config::auto_pick9}, kSword, 5, false},
                 {{&p_sys_config::auto_pick4}, kSword, 6, true},
                 {{&p_sys_config::auto_pick6}, kSword, 6, false},
                 {{&p_sys_config::auto_pick9, &p_sys_config::auto_pick10}, kSword, 3, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.item) + " of colour " + std::to_string(c.colour));
        // Cleared for each case, so switches of the case before do not count.
        p_sys_config& config = SettingModel::getInstance().config = {};
        for (const Switch one : c.on) config.*one = true;
        EXPECT_EQ(ElementsManager::rules().wantsDrop({.goodstypeid = c.item, .colour = int8_t(c.colour)}), c.wanted);
    }
}

TEST_F(HotKeys, ADoubleTapReportsAProblemOnce) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FEEDBACK_PANEL, kOpen);
    client.frames();
    for (const char* field : {"problem", "contact"})
        dynamic_cast<EditBox*>(Drive::find(std::string("FeedbackPanel/") + field))->setString("一");
    // The second tap comes before an answer and must send nothing.
    for (int i = 0; i < 2; ++i) client.tap("FeedbackPanel/submit");
    EXPECT_EQ(client.allSent<m_collect_bug_content_tos>().size(), 1u);
    client.receive(m_collect_bug_content_toc{});  // refused: he may try again
    client.tap("FeedbackPanel/submit");
    // The first report was already read away above, so this 1 is the new attempt.
    EXPECT_EQ(client.allSent<m_collect_bug_content_tos>().size(), 1u);
}

TEST_F(HotKeys, TheInvitationToWriteComesOnceALifetime) {
    // Carries the name that the controller asks for. Without a listener under it, canContactGM is
    // false and no invitation would show.
    constexpr Event<OpenClose> kContact{"OPEN_CLOSE_CONTACTGM_VIEW"};
    int written = 0;
    Dispatcher::addEventListener(kContact, [&written] { ++written; });
    const auto invited = [](int before, int now) {
        Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{.newValue = now, .oldValue = before});
        return HudEntries::feature("settingpanel").notice().shown;
    };
    // The role was at the threshold before this step, so nothing is crossed.
    EXPECT_FALSE(invited(85, 86));
    EXPECT_TRUE(invited(84, 86));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SETTING_PANEL, kOpen);
    client.frames();
    dynamic_cast<UIButton*>(Drive::find("SettingView/contact"))->simulateClick();
    EXPECT_EQ(written, 1);
    // The same step that invited before: writing has left a mark in the stored settings, which
    // outlasts the cleared flag.
    EXPECT_FALSE(invited(84, 86));
}

TEST_F(HotKeys, ADownloadedSegmentIsRewardedOnce) {
    std::string told;
    Scope scope;
    // Collects each change of the notice in order, so a missing or a repeated one shows in the
    // text.
    SettingModel::getInstance().registerModelChanged(
        scope, &SettingModel::isHasLoadedReward,
        [&](const std::optional<bool>& waits) { told += *waits ? "waits " : "none "; });
    Settings::setText("windowsnorespackage", "true");
    Settings::setText("setloadstatus3", "loadDone");
    Settings::setText("setloadstatus30", "loadDone");  // there is no such segment
    // Enters twice, yet the role asks for its claimed segments only once.
    for (int entered = 0; entered < 2; ++entered) Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_EQ(client.allSent<m_role2_packageloaded_tos>().size(), 1u);
    // Segment 3 is here and only 1 is claimed, so a reward waits. Index 0 marks this as the answer
    // to the query.
    client.receive(m_role2_packageloaded_toc{.succ = true, .loadedpackage = {1}});
    client.receive(m_role2_packageloaded_toc{.reason = "系统繁忙", .loadedpackage = {3}, .index = 3});
    EXPECT_EQ(told, "waits ") << "a refusal changes nothing";
    // Now 3 is claimed as well. Segment 30 is marked as loaded but lies beyond segments(), so it
    // must not keep the notice up.
    client.receive(m_role2_packageloaded_toc{.succ = true, .loadedpackage = {1, 3}, .index = 3});
    EXPECT_EQ(told, "waits none ");
    Settings::setText("setloadstatus4", "loadDone");
    // The claimed list is known by now, so the event alone is enough to look again, without asking
    // the server.
    Dispatcher::dispatchEvent(EventType::ENABLE_PACKAGE_REWARD, 4);
    EXPECT_EQ(told, "waits none waits ") << "another one has come";
}

TEST_F(HotKeys, SegmentsStayUntilTheFirstNewOneHasCome) {
    Settings::setText("windowsnorespackage", "true");
    // Marks each segment as loaded, so that the check at the end can only fail if the reload took
    // one away.
    for (int i = 1; i <= Version().segments(); ++i) Settings::setText("setloadstatus" + std::to_string(i), "loadDone");
    SegLoadModule::forcereload();  // the update page does not answer
    client.frames(5);
    EXPECT_TRUE(SegLoadModule::isHere(7));
}

// The five colour switches stand for 5 to 9 and the first one that is on decides: auto_pick13
// alone gives 9, and auto_pick5 beside it lowers that to 6.
TEST(Settings, ThePlainestColourDecides) {
    SettingModel model;
    EXPECT_EQ(model.getMinLevelEquipToDrop(), SettingModel::kNoColour);
    model.config.auto_pick13 = true;
    EXPECT_EQ(model.getMinLevelEquipToDrop(), 9);
    model.config.auto_pick5 = true;
    EXPECT_EQ(model.getMinLevelEquipToDrop(), 6);
}

TEST(Settings, TheHigherLifeRuleComesFirst) {
    SettingModel model;
    // The rule at 70 comes from the later fields, so finding it first shows that the percentage
    // decides and not the order of the fields.
    model.config = {.auto_use1 = true,
                    .auto_use_percent1 = 30,
                    .auto_use_id1 = 1,
                    .auto_use5 = true,
                    .auto_use_percent5 = 70,
                    .auto_use_id5 = 2};
    ASSERT_EQ(model.getHpAutoUseGoodsTypeIds().size(), 2u);
    EXPECT_EQ(model.getHpAutoUseGoodsTypeIds()[0].typeId, 2);
    // A percentage of 0 takes the rule out although its switch is still on.
    model.config.auto_use_percent5 = 0;
    EXPECT_EQ(model.getHpAutoUseGoodsTypeIds().size(), 1u);
}

}  // namespace
