#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/mission.h"
#include "tests/harness/TestClient.h"

using namespace MissionConstant;

namespace {

constexpr int kElder = 10000201, kGuard = 10000202, kHealer = 10000203, kAlchemist = 85100888;
constexpr int kFirst = 10000101, kBoars = 10000106, kBandits = 10000109, kFlower = 20000101;

struct Mission : testing::Test {
    void list(std::vector<p_mission> missions) { client.receive(m_mission_list_toc{.list = std::move(missions)}); }
    /// Walks up to somebody; what he says, or nothing.
    std::string talkTo(int npc) {
        NpcTalk talk;
        talk.npcid = npc;
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
        client.frames();
        const Node* words = Drive::find("talk");
        return words ? words->getText() : std::string();
    }
    std::string row(p_mission mission) {
        list({mission});
        std::string text = MissionModel::getInstance().getMissionSortArr().at(0)->followTitle;
        for (size_t at; (at = text.find("<font")) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
        for (size_t at; (at = text.find("</font>")) != text.npos;) text.erase(at, 7);
        return text;
    }
    TestClient client{inGame(level(6))};
};

TEST_F(Mission, TownspeopleGiveQuestsTakeThemBackAndOtherwiseChat) {
    list({{.id = kFirst, .current_status = STATUS_ACCEPT}, {.id = kBoars, .current_status = STATUS_INDO}});
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：醒了？"));
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：醒了？")) << "one at a time";
    client.tap("talk");
    EXPECT_EQ(client.allSent<m_mission_do_tos>().at(0).id, kFirst);
    EXPECT_FALSE(Drive::find("talk"));

    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kFirst, .current_status = STATUS_FINISH}}});
    EXPECT_TRUE(talkTo(kHealer).starts_with("药铺女医：张嘴"));
    client.tap("talk");
    EXPECT_EQ(client.allSent<m_mission_do_tos>().size(), 1u);

    client.receive(m_mission_update_toc{.del_mission_list = {kFirst}});
    EXPECT_TRUE(talkTo(kElder).starts_with("咸阳长老：欢迎来到咸阳城，独孤求败"));
    client.tap("talk");
    EXPECT_TRUE(talkTo(kGuard).starts_with("东门守卫：出了这道门")) << "his quest is under way";
    client.tap("talk");
    EXPECT_TRUE(talkTo(kAlchemist).starts_with("炼金术士：")) << "his window does not exist yet";
    client.tap("talk");
    EXPECT_TRUE(client.allSent<m_mission_do_tos>().empty());
    EXPECT_EQ(talkTo(30000103), "") << "some never speak";
}

TEST_F(Mission, RowsTellWhatToDo) {
    const std::vector<p_mission_listener> three = {{LISTENER_TYPE_MONSTOR, 51002102, 3, 10}};
    const std::pair<p_mission, const char*> cases[] = {
        {{.id = kFirst, .current_status = STATUS_ACCEPT}, "[主]降临咸阳城<br/>寻找 咸阳长老 "},
        {{.id = kFirst, .current_status = STATUS_FINISH}, "[主]降临咸阳城<br/>回复 药铺女医 "},
        {{.id = kBoars, .current_status = STATUS_INDO, .listener_list = three}, "[主]野猪为患<br/>击杀 野猪 3/10"},
        {{.id = kBoars, .current_status = STATUS_INDO}, "[主]野猪为患<br/>"},
        {{.id = kBandits, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}, "[主]等级提升至9级"},
        {{.id = kFlower, .current_status = STATUS_CANNOT_ACCEPT, .accept_level = 9}, "[支]一枝春信（9级）<br/>"},
    };
    for (const auto& [mission, text] : cases) EXPECT_EQ(row(mission), text);
}

TEST_F(Mission, TheListFollowsTheServer) {
    MissionModel& model = MissionModel::getInstance();
    const auto ids = [&] {
        std::string text;
        for (const missionVO* m : model.getMissionSortArr()) text += std::to_string(m->id % 1000) + " ";
        return text;
    };
    list({{.id = kFlower, .current_status = STATUS_ACCEPT},
          {.id = kBoars, .current_status = STATUS_INDO},
          {.id = 4711, .current_status = STATUS_ACCEPT},  // unknown here
          {.id = kFirst, .current_status = STATUS_FINISH}});
    EXPECT_EQ(ids(), "106 101 101 ") << "main quests first, then by status";
    EXPECT_EQ(model.getNpcMissionStaus(kHealer), STATUS_FINISH);
    EXPECT_EQ(model.getNpcMissionStaus(kElder), 0);

    client.receive(m_mission_listener_toc{.mission_id = kBoars, .listener = {LISTENER_TYPE_MONSTOR, 51002102, 10, 10}});
    EXPECT_EQ(model.getListMission(kBoars)->listener_list.at(0).current_num, 10);
    client.receive(m_mission_listener_toc{.mission_id = 4711, .listener = {LISTENER_TYPE_MONSTOR, 1, 1, 2}});
    client.receive(m_mission_update_toc{.del_mission_list = {kFirst, 4711}});
    EXPECT_EQ(ids(), "106 101 ");
    list({});
    EXPECT_EQ(model.getMainMission(), nullptr);
    EXPECT_FALSE(model.autoFindTarget());
}

TEST_F(Mission, RewardsAreForTheOwnClass) {
    for (const int category : {1, 2, 3}) {
        DataGlobal().myCategory = category;
        list({{.id = 10000108, .current_status = STATUS_FINISH}});
        std::vector<int> items;
        for (auto& item : MissionModel::getInstance().getListMission(10000108)->rewardData.rewardArray)
            items.push_back(item.typeid_);
        EXPECT_EQ(items, (std::vector{1010002 + category * 1000, 1020002 + category * 1000, 1060004}));
    }
}

}  // namespace
