/*
 * Supplies the four tabs of the team window and the rows of its lists. The row functions translate
 * what TeamModel, FriendModel and the map hold into TeamRow each time a TeamListPage asks, and
 * keep nothing themselves. Presses go to TeamController, whose answers change the models, so they
 * show at the page's next refresh. A change of the own team turns the window to its first tab.
 */
#include "gamecore/modules/social/TeamView.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendMenu.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/MyTeamPage.h"
#include "gamecore/modules/social/TeamController.h"
#include "gamecore/modules/social/TeamListPage.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/OfRole.h"

namespace {

std::string text(int64_t n) { return std::to_string(n); }
// Values outside 1 to 3 are drawn to the nearest end, so 0 reads the first name and 7 the third,
// and the index stays within the table.
const char* classOf(int category) { return GameConstants::categoryName[std::clamp(category, 1, 3) - 1]; }
const TeamModel& model() { return TeamModel::getInstance(); }

// Applies to the first team in list order that accepts by itself and has room, and stops there, so
// one press sends one application at most.
void quickJoin() {
    for (const auto& team : model().team_nearby_list)
        if (team.auto_accept_team && team.cur_team_number < team.sum_team_number)
            return TeamController::apply(team.role_id);
    NotifyOnScreen::add("当前没有可快速加入的队伍");
}

// The row's id is the role_id that the button later passes to TeamController::apply as the leader.
std::vector<TeamRow> nearbyTeams() {
    std::vector<TeamRow> rows;
    for (const auto& t : model().team_nearby_list)
        rows.push_back({.id = t.role_id,
                        .texts = {t.role_name, "等级：" + text(t.level) + "级",
                                  "队伍人数：" + text(t.cur_team_number) + "/" + text(t.sum_team_number)},
                        .isFull = t.cur_team_number >= t.sum_team_number,
                        .name = t.role_name,
                        .category = t.category});
    return rows;
}
std::vector<TeamRow> nearbyPlayers() {
    std::vector<TeamRow> rows;
    // Players on the map come first. Those already in the own team are left out, as there is no
    // point in inviting them.
    for (const auto& p : ElementsManager::getNearbyList())
        if (!model().getMember(p.role_id))
            rows.push_back(
                {.id = p.role_id,
                 .texts = {p.role_name, "等级：" + text(p.level) + "级", std::string("职业：") + classOf(p.category)},
                 .name = p.role_name,
                 .category = p.category});
    // Recommended players fill up the list. Whoever is in rows already, from the map or from an
    // earlier recommendation, is skipped, so a player is not offered twice; the state text marks
    // those added here as being elsewhere.
    for (const auto& p : FriendModel::getInstance().recommended)
        if (!model().getMember(p.roleid) && !std::ranges::count(rows, p.roleid, &TeamRow::id))
            rows.push_back(
                {.id = p.roleid,
                 .texts = {p.rolename, "等级：" + text(p.level) + "级", std::string("职业：") + classOf(p.category)},
                 .state = "不在此地",
                 .name = p.rolename,
                 .category = std::clamp(p.category, 1, 3)});
    return rows;
}
/// Those on the map come by themselves; who is elsewhere is asked for.
void refreshPlayers() {
    constexpr int64_t kPause = 3;
    struct Asked {
        int64_t at = -kPause - 1;
    };
    // The time of the last request is kept per role. It starts at -4, so even at server time 0 the
    // first press passes, as 0 + 4 is more than 3.
    int64_t& last = ofRole<Asked>().at;
    const int64_t now = GameGlobal().serverTime;
    // After a request at 100, a press at 103 is refused and one at 104 passes. A refused press
    // leaves the time unchanged, so impatience does not lengthen the wait.
    if (now - last <= kPause) return NotifyOnScreen::add("3秒内不能重复刷新");
    last = now;
    FriendController::recommend();
}

// A status other than 0 makes the team busy, and the list then shows that state even if the team
// is full too.
std::vector<TeamRow> familyTeams() {
    std::vector<TeamRow> rows;
    for (const auto& t : model().family_team_list)
        rows.push_back(
            {.id = t.leader_id,
             .texts = {"队长：" + t.leader_name, "队伍等级：" + text(t.grade_min) + "-" + text(t.grade_max) + "转",
                       "队伍人数：" + text(t.cur_team_number) + " / " + text(t.sum_team_number)},
             .state = t.status ? "诛魔中" : "等待中",
             .isBusy = t.status != 0,
             .isFull = t.cur_team_number >= t.sum_team_number,
             .name = t.leader_name});
    return rows;
}

Owned<Node> list(Size room, TeamListPage::Options options) { return make<TeamListPage>(room, std::move(options)); }

}  // namespace

// How to switch tabs is passed in, so the same tabs can serve another window. The builders keep
// their own copy of choose, because they run after this function has returned.
std::vector<UITabBasePanel::Tab> TeamView::tabs(std::function<void(int tab)> choose) {
    return {{"我的队伍", [choose](Size room) { return make<MyTeamPage>(room, [choose] { choose(NEARBYTEAM); }); }},
            {"附近队伍",
             [](Size room) {
                 // The query goes out every second just before the rows are read. An answer that
                 // comes later is therefore picked up at the following tick.
                 return list(room, {.rows = nearbyTeams,
                                    .everySecond = TeamController::queryNearby,
                                    .button = "申请入队",
                                    .act = TeamController::apply,
                                    .empty = "附近还没有队伍",
                                    .more = {{"快速加入", quickJoin}, {"创建队伍", TeamController::create}}});
             }},
            {"附近玩家",
             [](Size room) {
                 return list(room, {.rows = nearbyPlayers,
                                    .button = "邀请入队",
                                    .act = TeamController::invite,
                                    .empty = "附近没有可以邀请的玩家",
                                    .choose =
                                        [](const TeamRow& who, Vec2 at) {
                                            // The menu needs a name as well as an id; for players
                                            // the first text is the plain name.
                                            FriendMenu::show(FriendModel::STRANGER,
                                                             {.roleid = who.id, .rolename = who.texts[0]}, at);
                                        },
                                    .more = {{"刷 新", refreshPlayers}}});
             }},
            {"诛魔队伍", [](Size room) {
                 // Asked once when the page is built, unlike the nearby teams. The rows are still
                 // read every second, so the answer appears without a second request.
                 TeamController::queryFamily();
                 return list(room, {.rows = familyTeams,
                                    .button = "申请入队",
                                    .act = TeamController::apply,
                                    .empty = "行会里还没有诛魔队伍",
                                    .more = {{"创建队伍", TeamController::create}}});
             }}};
}

// An index of 0 means that no tab was asked for, and the nearby players open.
TeamView::TeamView(const OpenClose& asked)
    : UITabBasePanel({.title = "#social/teamTitle.png"}, tabs([this](int tab) { showIndex(tab); }),
                     {.first = asked.index ? asked.index : NEARBY_PLAYER}) {
    // While this window is there, applicants are asked about without the usual delay, whichever of
    // its tabs is shown.
    TeamController::recruitsIn(*this);
    // whatever happens to the own team is shown
    TeamModel::getInstance().registerModelChanged(scope, &TeamModel::team_member_list, [this] {
        // This holds for every reported change, also when the list becomes empty. If the own team
        // is already in front, the tab is not selected again.
        if (getTabBar()->getSelectedIndex() != MYTEAM) showIndex(MYTEAM);
    });
}
