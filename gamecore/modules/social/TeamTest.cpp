/*
 * Plays the server against the team feature and checks what the player sees and what is sent back.
 * A test feeds messages in through the TestClient, lets frames or seconds pass so that questions
 * and pages can appear, taps buttons by their path and then looks at the sent messages or the view
 * tree. The tests also write the role's team id directly, because the member messages alone do not
 * change what myTeam() reads.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/social/TeamView.h"
#include "proto/role.h"
#include "proto/team.h"
#include "tests/harness/TestClient.h"

namespace {

struct Teams : testing::Test {
    TestClient client{inGame(level(60))};
    // Has to stand after client: members are initialized in the order of their declaration, and
    // the id is read once the client has been set up.
    const int64_t me = DataGlobal().myId;

    p_team_role member(int64_t id, bool leads = false) {
        return {.role_id = id, .role_name = "甲" + std::to_string(id), .is_leader = leads, .category = 1, .sex = 1};
    }
    void open(int tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_VIEW, OpenClose{.index = tab});
        client.frames(30);
    }
};

// Markup in a player's name must show as plain characters instead of being interpreted in the
// question's text.
TEST_F(Teams, ANameStandsAsItIs) {
    client.receive(m_team_invite_toc{.succ = true, .role_name = "<u>甲</u>"});
    client.frames(10);
    EXPECT_NE(client.tree("AlertView").find("<u>甲</u>邀请您进行组队！"), std::string::npos)
        << client.tree("AlertView");
}

TEST_F(Teams, TheFirstButtonOfAnInvitationRefusesTheSecondAccepts) {
    const m_team_invite_toc call{.succ = true, .role_name = "甲", .team_id = 5, .leader_id = 6, .type_id = 7};
    client.receive(call);
    client.frames(10);
    client.tap("AlertView/取 消");
    EXPECT_EQ(client.sent<m_team_refuse_tos>().team_id, 5);
    // Gives the answered question time to go. The next call comes from the same leader, and
    // team_invite drops it as long as his earlier question is there.
    client.frames(30);
    client.receive(call);
    client.frames(10);
    client.tap("AlertView/确 定");
    const auto sent = client.sent<m_team_accept_tos>();
    EXPECT_EQ(sent.role_id, me);
    EXPECT_EQ(sent.leader_id, 6);
    EXPECT_EQ(sent.type_id, 7);
}

// Covers both reasons for not asking: first the same leader's question is still open, later the
// two are already in one team.
TEST_F(Teams, WhoInvitesTwiceIsAnsweredOnce) {
    const m_team_invite_toc call{.succ = true, .role_name = "甲", .team_id = 5, .leader_id = 6};
    client.receive(call);
    client.frames(10);
    client.receive(call);
    client.tap("AlertView/确 定");
    client.seconds(5);
    EXPECT_FALSE(Drive::find("AlertView")) << "while the first question was open";
    // hasMates needs a team id as well as a second member, so both are set before the third call.
    myRole().base.team_id = 5;
    client.receive(m_team_create_toc{.succ = true, .role_list = {member(6, true), member(me)}});
    client.receive(call);
    client.seconds(5);
    EXPECT_FALSE(Drive::find("AlertView")) << "they are in one team";
}

// Follows one open question through two member lists. Founding a team brings a list of one, which
// leaves it open; the agreement for applicant 8 brings a second member, and show() then removes
// it.
TEST_F(Teams, AnInvitationGoesWhenHeHasATeam) {
    client.receive(m_team_invite_toc{.succ = true, .role_name = "甲", .team_id = 5, .leader_id = 6});
    client.frames(10);
    ASSERT_TRUE(Drive::find("AlertView"));
    myRole().base.team_id = 7;
    client.receive(m_team_create_toc{.succ = true, .role_list = {member(me, true)}});
    client.frames(10);
    EXPECT_TRUE(Drive::find("AlertView")) << "alone in his own he may still come along";
    client.receive(m_team_apply_toc{
        .succ = true, .op_type = 2, .apply_id = 8, .apply_name = "乙", .role_list = {member(me, true), member(8)}});
    client.frames(10);
    EXPECT_FALSE(Drive::find("AlertView"));
}

// The drop from 1000 to 500 hit points counts as a fight. The invitation is held back, not lost:
// it appears after some quiet seconds.
TEST_F(Teams, NobodysInvitationCoversAFightForHisLife) {
    client.receive(m_map_update_role_toc{.hp = 1000});
    client.receive(m_map_update_role_toc{.hp = 500});
    client.receive(m_team_invite_toc{.succ = true, .role_name = "甲", .leader_id = 6});
    client.frames(60);
    EXPECT_FALSE(Drive::find("AlertView")) << "he fights";
    client.seconds(6);
    EXPECT_TRUE(Drive::find("AlertView")) << "and has time again";
}

// Types 1, 2 and 3 stand for asking, agreeing and refusing. The second half taps nothing, because
// with auto_join_team the agreement is sent as soon as the application arrives.
TEST_F(Teams, ApplicantsAreAskedAboutUnlessAllAreWelcome) {
    const m_team_apply_toc call{.succ = true, .op_type = 1, .apply_id = 9, .apply_name = "乙"};
    client.receive(call);
    client.frames(10);
    client.tap("AlertView/拒绝");
    EXPECT_EQ(client.sent<m_team_apply_tos>().op_type, 3);
    SettingModel::getInstance().config.auto_join_team = true;
    client.receive(call);
    const auto sent = client.sent<m_team_apply_tos>();
    EXPECT_EQ(sent.op_type, 2);
    EXPECT_EQ(sent.apply_id, 9);
}

// Goes through windows that sign in with recruitsIn and, as the counterexample, the friends tab,
// where three seconds must pass without a question.
TEST_F(Teams, WhereHeLooksForPeopleHeIsAskedAtOnce) {
    const struct {
        std::function<void()> open;
        bool isAsked;
    } cases[] = {
        {[&] { open(TeamView::MYTEAM); }, true},
        {[&] { client.open("TreasureFBTeamView"); }, true},
        {[&] { client.open("FamilyTeamEntryView"); }, true},
        {[] {
             Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW, SocialWindow{{.index = SocialWindow::Team}});
         },
         true},
        {[] {
             Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW,
                                       SocialWindow{{.index = SocialWindow::Friends}});
         },
         false},
    };
    int64_t applicant = 9;
    for (const auto& [open, isAsked] : cases) {
        open();
        client.frames(30);
        // The id is raised before use, so the cases get applicants 10 to 14 and no two share a key
        // such as "joins10".
        client.receive(m_team_apply_toc{.succ = true, .op_type = 1, .apply_id = ++applicant, .apply_name = "乙"});
        client.seconds(3);
        EXPECT_EQ(Drive::find("AlertView") != nullptr, isAsked) << applicant;
        if (isAsked) client.tap("AlertView/同意");
        client.frames(30);
        if (isAsked) EXPECT_EQ(client.sent<m_team_apply_tos>().apply_id, applicant);
        // Takes the window away before the next case; a desk left over from this one would make
        // the friends case ask at once.
        PanelManager::clearView();
    }
}

// With no teams known, the button sends no application. Then team 1 is full with 5 of 5, team 2
// does not accept by itself, and team 3 with 4 of 5 is the first that fits.
TEST_F(Teams, QuickJoiningPassesFullAndClosedTeams) {
    open(TeamView::NEARBYTEAM);
    client.tap("TeamListPage/快速加入");
    EXPECT_TRUE(client.allSent<m_team_apply_tos>().empty());
    const auto team = [](int64_t id, int members, bool isOpen) {
        return p_team_nearby{
            .role_id = id, .cur_team_number = members, .sum_team_number = 5, .auto_accept_team = isOpen};
    };
    client.receive(
        m_team_query_toc{.succ = true, .nearby_list = {team(1, 5, true), team(2, 2, false), team(3, 4, true)}});
    client.tap("TeamListPage/快速加入");
    EXPECT_EQ(client.sent<m_team_apply_tos>().role_id, 3);
}

// The choice has to follow the member's id and not his place in the list.
TEST_F(Teams, TheChosenMemberStaysChosenWhenTheOrderChanges) {
    client.receive(m_team_create_toc{.succ = true, .role_list = {member(me, true), member(2), member(3)}});
    open(TeamView::MYTEAM);
    client.tap("MyTeamPage/甲3");
    // Member 3 moves from the third place to the second and member 4 takes the third. A choice
    // kept by position would now remove 4.
    client.receive(m_team_auto_list_toc{.role_list = {member(me, true), member(3), member(4), member(2)}});
    client.frames(5);
    client.tap("MyTeamPage/请出队伍");
    EXPECT_EQ(client.sent<m_team_kick_tos>().role_id, 3);
    // The chosen member is missing from this list, so the choice has to lapse instead of passing
    // to whoever took his place.
    client.receive(m_team_kick_toc{.succ = true, .role_list = {member(me, true), member(4), member(2)}});
    client.frames(5);
    client.tap("MyTeamPage/请出队伍");
    EXPECT_TRUE(client.allSent<m_team_kick_tos>().empty()) << "he has gone: nobody is chosen";
    client.receive(m_team_disband_toc{.succ = true});
    client.frames(5);
    EXPECT_NE(client.tree().find("你当前没有队伍"), std::string::npos);
}

// The window starts on the nearby teams. The button for disbanding shows that the new member list
// has turned it to the own team.
TEST_F(Teams, AlsoTheSocialWindowTurnsToAFoundedTeam) {
    SocialWindow asked{{.index = SocialWindow::Team}};
    asked.subindex = TeamView::NEARBYTEAM;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW, asked);
    client.frames(30);
    client.tap("TeamListPage/创建队伍");
    client.sent<m_team_create_tos>();
    client.receive(m_team_create_toc{.succ = true, .role_list = {member(me, true)}});
    client.frames(5);
    EXPECT_NE(client.tree().find("解散队伍"), std::string::npos);
}

// Plays the return twice with the same two members in the model. With team id 5 the list stays;
// with 0 the GAME_ENTER handler empties it.
TEST_F(Teams, WhoComesBackWithoutHisTeamSeesNone) {
    const auto comesBack = [&](int64_t team) {
        myRole().base.team_id = 5;
        client.receive(m_team_auto_list_toc{.role_list = {member(2, true), member(me)}});
        // The id must be set before the event, since the handler compares it with the list at that
        // moment.
        myRole().base.team_id = team;
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        return TeamModel::getInstance().team_member_list.size();
    };
    EXPECT_EQ(comesBack(5), 2u);
    EXPECT_EQ(comesBack(0), 0u);
}

}  // namespace
