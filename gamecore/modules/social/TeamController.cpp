// 组队: who fights together.
#include "gamecore/modules/social/TeamController.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/ui/OfRole.h"
#include "proto/team.h"

namespace {

enum Application { kAsks = 1, kAgrees, kRefuses };
constexpr int kTreasureMap = 900001;

TeamModel& model() { return TeamModel::getInstance(); }
int64_t myTeam() { return myRole().base.team_id; }

// Windows and pages registered by recruitsIn. A Ref that has become empty no longer counts, so a
// page need not sign off when it closes.
struct Desks : std::vector<Ref<>> {};  // where he looks for people

// The invitation last put on screen and the leader it came from. It is kept through ofRole, and
// both fields are set when the question is really shown, not when the message arrives.
struct Invited {
    Ref<> question;
    int64_t by = 0;
};
/// Who was left alone in his team may still join another one.
bool hasMates() { return myTeam() && model().team_member_list.size() > 1; }

// Replaces the member list and then closes an open invitation if he now has mates. The list has to
// be stored first, because hasMates reads it. With an empty or one-man list the question stays.
void show(std::vector<p_team_role> members) {
    model().setModel(&TeamModel::team_member_list, std::move(members), true);
    if (const Ref<>& question = ofRole<Invited>().question; question && hasMates()) question->removeSelf();
}
/// Every answer that brings the members as they are now.
template <class M>
void listenToMembers() {
    ProtoManager::addListenServer([](const M& m) { show(m.role_list); });
}

// Answers an applicant with the same message that apply() sends, but the ids change places: here
// role_id is the player himself and apply_id the applicant, there role_id is the leader and
// apply_id the player.
void answer(int64_t applicant, Application how) {
    ProtoManager::send(m_team_apply_tos{.role_id = DataGlobal().myId, .op_type = how, .apply_id = applicant});
}

void somebodyApplies(const m_team_apply_toc& m) {
    // With this setting on, the applicant is accepted at once and no question is made.
    if (SettingModel::getInstance().config.auto_join_team) return answer(m.apply_id, kAgrees);
    // The message is captured by value, because the question may be put after this function has
    // returned and its reference has ended.
    const auto ask = [m] {
        ui::createAlertView({.btns = {{"同意", [id = m.apply_id] { answer(id, kAgrees); }},
                                      {"拒绝", [id = m.apply_id] { answer(id, kRefuses); }}},
                             .text = HtmlUtil::plain(m.apply_name) + "申请加入队伍，是否同意？",
                             .alertTag = "sureBtn",
                             .silence = AlertView::Silence::Ignore});
    };
    // The applicant's id is part of the key, so applicant 9 gets "joins9" and two applicants do
    // not share one.
    const std::string reason = "joins" + std::to_string(m.apply_id);
    // One live desk is enough to take the quicker way; otherwise the question goes through
    // personAsks, which may hold it back.
    if (std::ranges::any_of(singleton<Desks>(), [](auto& desk) { return bool(desk); })) Unasked::soon(reason, ask);
    else Unasked::personAsks(reason, ask);
}

// Serves both sides of an application. With return_self the message confirms what the player did
// himself and gives him just a notice; without it, it tells of somebody else's step and may open a
// question or bring new members.
void team_apply(const m_team_apply_toc& m) {
    if (!m.succ) {
        // A failure is told to the one who caused it, and just when a reason came along. In either
        // case nothing below runs.
        if (m.return_self && !m.reason.empty()) NotifyOnScreen::add(m.reason);
        return;
    }
    if (m.return_self) {
        if (m.op_type == kAsks) NotifyOnScreen::add("申请加入队伍操作成功，请等待队长批准");
        if (m.op_type == kAgrees) NotifyOnScreen::add("你同意" + HtmlUtil::plain(m.apply_name) + "申请入队请求");
        if (m.op_type == kRefuses) NotifyOnScreen::add("你拒绝" + HtmlUtil::plain(m.apply_name) + "申请入队请求");
    } else if (m.op_type == kAsks) {
        somebodyApplies(m);
    } else if (m.op_type == kAgrees) {
        // An agreement that carries no members leaves the list as it is, instead of emptying it.
        if (!m.role_list.empty()) show(m.role_list);
        // The newcomer and his new mates are told by the same kind of message; comparing apply_id
        // with the own id picks the wording.
        NotifyOnScreen::add(m.apply_id == DataGlobal().myId ? "你已经成功加入队伍"
                                                            : HtmlUtil::plain(m.apply_name) + "加入队伍");
    }
}

void team_invite(const m_team_invite_toc& m) {
    if (m.return_self) return NotifyOnScreen::add("邀请成功");
    const Invited& last = ofRole<Invited>();
    // A repeated call from the same leader is dropped while his question is open. A call from
    // another leader passes on to Unasked.
    if (last.question && last.by == m.leader_id) return;  // he has not had his answer yet
    // Fills either reply, since the refusing and the accepting message have the same four fields.
    // The team, leader and type go back just as they came.
    const auto reply = [m](auto message) {
        message.role_id = DataGlobal().myId;
        message.team_id = m.team_id, message.leader_id = m.leader_id, message.type_id = m.type_id;
        ProtoManager::send(message);
    };
    // The first button refuses and the second accepts. The leader is noted here, so that an
    // invitation still waiting does not count as an open question.
    const auto ask = [m, reply] {
        ofRole<Invited>().by = m.leader_id;
        ofRole<Invited>().question = ui::createAlertView(
            {.btns = {{"", [reply] { reply(m_team_refuse_tos{}); }}, {"", [reply] { reply(m_team_accept_tos{}); }}},
             .text = HtmlUtil::plain(m.role_name) + "邀请您进行组队！",
             .alertTag = "teamInvite",
             .silence = AlertView::Silence::Ignore});
    };
    // The last argument is the condition for asking: an invitation is of no use once he has mates.
    // Being alone in his own team does not stop it.
    Unasked::personAsks("invites" + std::to_string(m.leader_id), ask, [] { return !hasMates(); });
}

/// The team may have gone on without him while his line was down, and nobody tells him.
void forgetOldOnes() {
    // Both conditions matter: with a team id the list is kept, and an empty list is not set again,
    // which spares the observers of the list a needless change.
    if (!myTeam() && !model().team_member_list.empty()) show({});
}

bool mayOpen(const OpenClose&) {
    if (GameGlobal().map.mapId != kTreasureMap) return true;
    NotifyOnScreen::add("副本中无法操作组队功能");
    return false;
}

}  // namespace

void TeamController::create() { ProtoManager::send(m_team_create_tos{.role_id = DataGlobal().myId}); }
void TeamController::apply(int64_t leader) {
    ProtoManager::send(m_team_apply_tos{.role_id = leader, .op_type = kAsks, .apply_id = DataGlobal().myId});
}
// The team id is 0 here when the player has no team yet.
void TeamController::invite(int64_t who) { ProtoManager::send(m_team_invite_tos{.role_id = who, .team_id = myTeam()}); }
void TeamController::changeLeader(int64_t who, const std::string& name) {
    ProtoManager::send(m_team_change_leader_tos{.team_id = myTeam(), .role_id = who, .role_name = name});
}
void TeamController::kick(int64_t who) { ProtoManager::send(m_team_kick_tos{.role_id = who}); }
void TeamController::leave() { ProtoManager::send(m_team_leave_tos{.team_id = myTeam()}); }
void TeamController::disband() { ProtoManager::send(m_team_disband_tos{.team_id = myTeam()}); }
void TeamController::queryNearby() { ProtoManager::send(m_team_query_tos{.op_type = 1}); }
void TeamController::queryFamily() { ProtoManager::send(m_team_zhumo_info_tos{}); }
void TeamController::recruitsIn(Node& page) {
    // Pages that have gone are cleared out whenever a new one signs in, so the list does not grow
    // with every opening.
    std::erase_if(singleton<Desks>(), [](auto& desk) { return !desk; });
    singleton<Desks>().emplace_back(&page);
}

MODULE(team) {
    PanelManager::opens<TeamView>(EventType::OPEN_CLOSE_TEAM_VIEW, {.may = mayOpen});
    Dispatcher::addEventListener(EventType::REQUEST_TEAM_INVITE,
                                 [](const Somebody& who) { TeamController::invite(who.role_id); });
    Dispatcher::addEventListener(EventType::REQUEST_TEAM_APPLY,
                                 [](const Somebody& who) { TeamController::apply(who.role_id); });
    // Entering the game and a changed team id are the two moments at which an old member list can
    // be found to be out of date.
    Dispatcher::addEventListener(EventType::GAME_ENTER, forgetOldOnes);
    Dispatcher::addEventListener(EventType::ROLE_TEAM_ID_CHANGED, forgetOldOnes);
    // Besides storing the members, this message asks the social window to turn to the own team.
    // The list is stored before the event, so a page built in answer to it finds the new members.
    ProtoManager::addListenServer([](const m_team_auto_list_toc& m) {
        show(m.role_list);
        SocialWindow team{{.index = SocialWindow::Team}};
        team.subindex = TeamView::MYTEAM;
        Dispatcher::dispatchEvent(EventType::REQUEST_CHANGE_SOCIAL_CHANNEL, team);
    });
    listenToMembers<m_team_change_leader_toc>();
    listenToMembers<m_team_leave_toc>();
    listenToMembers<m_team_kick_toc>();
    // Founding a team has its own listener instead of listenToMembers because it also gives a
    // notice.
    ProtoManager::addListenServer([](const m_team_create_toc& m) {
        NotifyOnScreen::add("创建队伍成功！");
        show(m.role_list);
    });
    ProtoManager::addListenServer([](const m_team_disband_toc&) { show({}); });
    ProtoManager::addListenServer(
        [](const m_team_query_toc& m) { model().setModel(&TeamModel::team_nearby_list, m.nearby_list); });
    ProtoManager::addListenServer(
        [](const m_team_zhumo_info_toc& m) { model().setModel(&TeamModel::family_team_list, m.teamlist); });
    // Refusals are let through because team_apply looks at succ itself and shows the reason.
    ProtoManager::addListenServer(team_apply, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(team_invite);
}
