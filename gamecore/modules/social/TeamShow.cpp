/*
 * Fills TeamModel with made-up teams and opens the team window on them for the sample views. Each
 * view goes through open(), which writes the data first and then dispatches the opening event, so
 * the window is built on lists that are already filled. No server answer is needed for what is
 * shown.
 */
#include "gamecore/modules/social/TeamShow.h"

#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"

static constexpr const char* kNames[] = {"慕容剑心五六七", "书香门第", "一笑倾城", "剑舞红尘", "听雨轩主"};

// Takes 0 to 5 members, since each needs a name from kNames. The first is the player himself and
// leads; the others get ids from 11 on. The third, with i = 2, has level 90 - 18 = 72 and category
// 3.
void gatherSampleTeam(int members) {
    std::vector<p_team_role> team;
    for (int i = 0; i < members; ++i) {
        p_team_role m{.role_id = i ? 10 + i : DataGlobal().myId,
                      .role_name = kNames[i],
                      .is_leader = i == 0,
                      .level = 90 - i * 9,
                      .category = i % 3 + 1};
        const HeroLook look = getClassLook(m.category, i + 1);
        m.sex = look.sex, m.skin = look.skin;
        team.push_back(m);
    }
    // Assigned directly, not through setModel as the controller does it, and it replaces an
    // earlier sample team.
    TeamModel::getInstance().team_member_list = team;
}

static void open(int members, int tab) {
    gatherSampleTeam(members);
    TeamModel& model = TeamModel::getInstance();
    // Eight rows with 1 to 5 members of 5, so that a full team (i = 4) appears among those with
    // room. The status alternates between 0 and 1 to show both states.
    for (int i = 0; i < 8; ++i) {
        model.team_nearby_list.push_back({.role_id = 20 + i,
                                          .role_name = kNames[i % 5],
                                          .level = 100 - i,
                                          .category = i % 3 + 1,
                                          .cur_team_number = i % 5 + 1,
                                          .sum_team_number = 5,
                                          .auto_accept_team = i % 2 == 0});
        model.family_team_list.push_back({.leader_id = 20 + i,
                                          .leader_name = kNames[i % 5],
                                          .grade_min = i,
                                          .grade_max = i + 12,
                                          .cur_team_number = i % 5 + 1,
                                          .sum_team_number = 5,
                                          .status = i % 2});
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(TeamView) {
    open(5, TeamView::MYTEAM);
    // The table is looked up after open(), as it belongs to the window that the event has just
    // brought up.
    dynamic_cast<TableView&>(*Drive::find("TeamView/members")).setItemSelected(2);
}
SHOW_VIEW(TeamViewWithoutOne) { open(0, TeamView::MYTEAM); }
SHOW_VIEW(TeamViewAround) { open(0, TeamView::NEARBYTEAM); }
SHOW_VIEW(TeamViewOfTheGuild) { open(0, TeamView::FAMILY_TEAM); }
