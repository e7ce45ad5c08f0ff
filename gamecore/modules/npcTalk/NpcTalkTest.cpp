/*
 * Tests what happens when the player addresses townspeople, from the request event to the view
 * that appears. Most tests start a TestClient at a chosen level, feed it server messages where
 * quests matter, dispatch a request, let frames pass and look for views by node name. Together
 * they pin down the order of quests, functions and plain words, and when a talk has to end. The
 * ids, levels and texts expected come from the config tables, so a change there can break a test
 * without any change of code.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/npcTalk/NpcFunctions.h"
#include "gamecore/modules/npcTalk/NpcTalkEvents.h"
#include "gamecore/modules/npcTalk/NpcTalkView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/depot.h"
#include "proto/escort.h"
#include "proto/mission.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

using namespace MissionConstant;

namespace {

// Lies within the range of isSpecailNpc, so without a quest nothing opens for him.
constexpr int kShowcase = 30000103;

/// Walks up to somebody; what is on the screen then.
std::string meet(TestClient& client, NpcTalk talk) {
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
    client.frames();
    // The first name found wins, so the order matters if two are open. An empty result means only
    // that none of these six is there.
    for (const char* view :
         {"NpcTalkView", "MissionView", "MissionAcceptView", "AlertView", "ShenDianFBView", "EquipRecycleView"})
        if (Drive::find(view)) return view;
    return "";
}
// The other fields keep their defaults, so quests are not skipped unless the test sets ignoreTask.
NpcTalk with(int npc) {
    NpcTalk talk;
    talk.npcid = npc;
    return talk;
}

TEST(NpcTalk, EveryTradeOfTheTownIsKnown) {
    // An empty key and "0" both stand for no function. Any other key needs a row in kFunctions, or
    // its owner would merely talk.
    for (const auto& npc : gameconfig::npcBaseVo.rows())
        if (!npc.npcNAIdStr.empty() && npc.npcNAIdStr != "0") {
            EXPECT_TRUE(NpcFunctions::find(npc.npcNAIdStr)) << npc.name << " " << npc.npcNAIdStr;
        }
}

TEST(NpcTalk, EverybodyOfTheTownOpensHisWindowOrSaysSomething) {
    TestClient client{inGame(level(80))};
    for (const auto& npc : gameconfig::npcBaseVo.rows()) {
        if (npc.mapid != kCity) continue;
        SCOPED_TRACE(std::string(npc.name));
        // Takes out what was sent earlier, so that the check below sees only what this person
        // causes.
        client.allSent<m_send_npc_type_tos>();
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, with(npc.id));
        client.frames();
        const bool speaks = Drive::find("NpcTalkView");
        Node* question = Drive::find("AlertView");
        // One sign of life is enough: words, a question, a window, a notice or a request to the
        // server. A notice counts because a refusal is an answer too.
        EXPECT_TRUE(speaks || question || PanelManager::hasView() || Drive::find("notice") ||
                    !client.allSent<m_send_npc_type_tos>().empty() || !client.allSent<m_depot_info_tos>().empty());
        if (question) question->removeSelf();
        // What he opened has to go before the next turn. A talk left open would make the next
        // request close it, and that person would seem silent.
        if (speaks) client.tap("talk");
        PanelManager::clearView();
        client.seconds(3);
        EXPECT_FALSE(Drive::find("NpcTalkView"));
    }
}

TEST(NpcTalk, WhoeverHasTheNextQuestSaysWhatHeWaitsFor) {
    TestClient client{inGame(level(16))};
    constexpr int kElder = 10000201, kBull = 10000132;
    // The main quest is not yet acceptable and asks for level 22 while the player has 16, which is
    // what waitingAt looks for.
    client.receive(m_mission_update_toc{
        .update_mission_list = {
            {.id = kBull, .current_status = MissionConstant::STATUS_CANNOT_ACCEPT, .accept_level = 22}}});
    NpcTalk talk = with(kElder);
    // Skips the quests, so that the request reaches his words.
    talk.ignoreTask = true;
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
    client.frames();
    EXPECT_EQ(Drive::perform("read 练到22级再来找我 1", [&] { client.frames(); }), "");
}

TEST(NpcTalk, WhoIsLedToAnotherMapHearsNoMoreOfHim) {
    TestClient client{inGame(level(80))};
    NpcTalk talk = with(10000201);
    talk.ignoreTask = true;
    ASSERT_EQ(meet(client, talk), "NpcTalkView");
    // The speaker is still among the elements here, so the event alone must not end the talk.
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    EXPECT_TRUE(Drive::find("NpcTalkView")) << "back on the same map after a lost line";
    // With the elements gone the same event means that he was left behind, and the view has to
    // close.
    ElementsManager::removeAllElements();
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    EXPECT_FALSE(Drive::find("NpcTalkView"));
}

TEST(NpcTalk, AsksForTheLevelAlsoFromAfar) {
    TestClient client{inGame(level(10))};
    // Each call sets the level, asks for function "245" without an NPC and counts how often the
    // window event arrives.
    const auto isOpened = [&](int level) {
        myRole().attr.level = level;
        NpcOption option;
        option.id = "245";
        int opened = 0;
        // The listener ends with this scope when the lambda returns; it refers to the local
        // counter and must not outlive it.
        Scope scope;
        static constexpr Event<OpenClose> kWindow{"OPEN_CLOSE_SHENDIAN_FB_VIEW"};
        Dispatcher::addEventListener(scope, kWindow, [&](const OpenClose&) { ++opened; });
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_OPTION_VIEW, option);
        return opened;
    };
    // The limit comes from the row that temples picks: 52 is refused with a notice and no event,
    // 53 is let in.
    EXPECT_EQ(isOpened(52), 0);
    EXPECT_EQ(isOpened(53), 1);
}

TEST(NpcTalk, TheBountyOfficeWaitsForTheStoryAndCountsItsErrands) {
    constexpr int kOffice = NpcTalkView::kBounty;
    TestClient client{inGame(level(80))};
    EXPECT_EQ(meet(client, with(kShowcase)), "") << "has his own window";
    EXPECT_EQ(meet(client, with(kOffice)), "NpcTalkView");
    EXPECT_TRUE(Drive::find("tipsmsg"));
    // The talk from the previous line is still open, so this request closes it.
    EXPECT_EQ(meet(client, with(kOffice)), "") << "once more, he is silent";
    // No quest row of the office has a level of 45 or less, so hasErrands is false and the red
    // line is left out.
    myRole().attr.level = 45;
    EXPECT_EQ(meet(client, with(kOffice)), "NpcTalkView");
    EXPECT_FALSE(Drive::find("tipsmsg")) << "too young to have used up anything";
}

TEST(NpcTalk, TheBountyOfficeOpensWithTheQuestThatIntroducesIt) {
    constexpr int kErrand = 10100001, kFire = 10000127, kLanterns = 10000160;  // the quest before it, and one after it
    // Both ids are lower than that of the introducing quest, yet only kFire precedes it in the
    // chain. With kFire the office gives a notice; with kLanterns it opens the errands. A new
    // client each time keeps the quest lists apart.
    for (const int main : {kFire, kLanterns}) {
        TestClient client{inGame(level(75))};
        client.receive(m_mission_list_toc{.list = {{.id = main, .current_status = STATUS_INDO},
                                                   {.id = kErrand, .current_status = STATUS_ACCEPT, .max_times = 3}}});
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, with(NpcTalkView::kBounty));
        client.frames();
        EXPECT_EQ(bool(Drive::find("MissionTaskLoopView")), main == kLanterns);
    }
}

TEST(NpcTalk, TheQuestThatIntroducesTheOfficeTellsWhatItWantsBeforeItIsAccepted) {
    TestClient client{inGame(level(75))};
    client.receive(m_mission_list_toc{.list = {{.id = 10000168, .current_status = STATUS_ACCEPT},
                                               {.id = 10100001, .current_status = STATUS_ACCEPT, .max_times = 3}}});
    // Here the main quest is the introducing one itself, so openQuest turns to the accept window
    // although an errand is on offer as well.
    EXPECT_EQ(meet(client, with(NpcTalkView::kBounty)), "MissionAcceptView");
    EXPECT_NE(client.tree("MissionAcceptView").find("流火狮 0/8"), std::string::npos);
}

TEST(NpcTalk, QuestsComeFirstUnlessTheyAreNotWanted) {
    TestClient client{inGame(level(80))};
    constexpr int kFirst = 10000101;
    int elder = 0;
    client.receive(m_mission_list_toc{.list = {{.id = kFirst, .current_status = STATUS_ACCEPT}}});
    // The quest's owner is looked up rather than written down. Zero stands for nobody, which the
    // assertion below rules out.
    for (const auto& npc : gameconfig::npcBaseVo.rows())
        if (MissionModel::getInstance().hasNpcMission(npc.id, kFirst)) elder = npc.id;
    ASSERT_TRUE(elder);
    EXPECT_EQ(meet(client, with(elder)), "MissionView");
    client.tap("talk");
    NpcTalk talk = with(elder);
    talk.ignoreTask = true;
    // The same person is asked again with the quest still in the list; only ignoreTask makes the
    // difference.
    EXPECT_NE(meet(client, talk), "MissionView");
}

TEST(NpcTalk, WhoFallsWhileSomebodySpeaksIsAskedHowHeComesBack) {
    TestClient client{inGame(level(60))};
    constexpr int kTaker = 21000106, kFields = 51002;
    GameGlobal().map.mapId = kFields;
    EXPECT_EQ(meet(client, with(kTaker)), "NpcTalkView");
    // The death message brings up the revival window, and the talk has to give way to it through
    // the module's listener.
    client.receive(m_role2_dead_toc{.killer = "灰狼"});
    client.frames();
    EXPECT_FALSE(Drive::find("NpcTalkView"));
    EXPECT_TRUE(Drive::find("BossRebornView"));
}

TEST(NpcTalk, NobodySpeaksOverWhatIsShown) {
    constexpr int kElder = 10000201, kQuest = 10000101;
    TestClient client{inGame(level(80))};
    client.receive(m_mission_list_toc{.list = {{.id = kQuest, .current_status = STATUS_ACCEPT}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_EXPIRE_VIEW, JipinExpire{{}, {1021019}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kElder, kQuest});
    client.seconds(2);
    // The quest was requested while another view was showing. It must be held back and not lost,
    // as it appears once that view has been tapped away.
    EXPECT_FALSE(Drive::find("MissionView"));
    client.tap("JipinExpireView");
    client.seconds(1);
    EXPECT_TRUE(Drive::find("MissionView"));
    client.tap("talk");
    client.receive(m_mission_do_toc{.code = 1, .id = kQuest});

    // The same again with an ordinary window in the way: the quest waits until the bag is closed.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kElder, kQuest});
    client.seconds(2);
    EXPECT_FALSE(Drive::find("MissionView")) << "he uses a window";
    PanelManager::clearView();
    client.seconds(1);
    EXPECT_TRUE(Drive::find("MissionView"));
}

}  // namespace
