// 跨服3v3: three against three: what the server tells, who asks whom, and the fight itself.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Calm.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/crossServer/BattleTeamListView.h"
#include "gamecore/modules/crossServer/CSTVTFinishView.h"
#include "gamecore/modules/crossServer/CSThreeVsThreeInfoView.h"
#include "gamecore/modules/crossServer/CSThreeVsThreeView.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/InviteListView.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/scene/elements/Sides.h"

namespace {

using Model = ThreeVsThreeModel;
Model& model() { return Model::getInstance(); }
int64_t me() { return myRole().base.role_id; }
void open(const Event<OpenClose>& window, OpenClose how) { Dispatcher::dispatchEvent(window, how); }

// An `enterTime` of 0 means that no search is on. Every way out of a search comes through here:
// cancelling, leaving, being kicked, finding nobody, entering the fight or changing the role.
void endSearch() { model().setModel(&Model::enterTime, 0); }

void team_create(const m_cross_4v4_team_create_toc& m) {
    model().setTeam(m.team_info);
    // A team made for fighting alone signs up at once, without a second press; a real team is only
    // told that it exists.
    if (m.team_info.team_type == Model::Alone) ProtoManager::send(m_cross_4v4_team_ready_tos{});
    else NotifyOnScreen::add("创建战队成功！");
}
void team_join(const m_cross_4v4_team_join_toc& m) {
    model().setTeam(m.team_info);
    open(EventType::OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW, kClose);
    // On the map of the fight itself the window would be in the way, so there only the team is
    // stored.
    if (mapKind() != MapKind::CrossTeams) open(EventType::OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW, kOpen);
}
/// Who fights alone has a team only for that, and nobody tells him that it ended with the fight.
bool isInTeam() { return model().own().team_type == Model::Team; }
// Does nothing for a real team, so it can be called wherever a sign-up fails or ends.
void leaveIfAlone() {
    if (model().own().team_type == Model::Alone) ProtoManager::send(m_cross_4v4_team_leave_tos{});
}
void team_ready(const m_cross_4v4_team_ready_toc& m) {
    // The search is marked only after a sign-up without error, so a refused one leaves nothing to
    // end but the team of one.
    if (!Helper::errorHandler(m.err_code)) return leaveIfAlone();
    NotifyOnScreen::add("跨服3V3报名成功");
    model().setModel(&Model::enterTime, m.enter_time);
}
void team_cancel(const m_cross_4v4_team_cancel_toc&) {
    NotifyOnScreen::add("已取消跨服3V3报名!");
    endSearch();
    leaveIfAlone();
}

/// Whatever way the question goes, the other one hears of it.
void team_invite(const m_cross_4v4_team_invite_toc& m) {
    if (mapKind() == MapKind::CrossTeams) return;
    // The one who invites gets the same message, and for him it is only the confirmation.
    if (m.owner_id == me()) return NotifyOnScreen::add("已发送邀请!");
    // The question may come up later than the message, so it keeps its own copy of it and looks
    // only then whether he has a team.
    Calm::ask([m] {
        const auto refuse = [id = m.team_id] { ProtoManager::send(m_cross_4v4_team_refuse_tos{.team_id = id}); };
        if (isInTeam()) return refuse();
        // Starts as false. It is shared because the button and the close callback both use it
        // after this function has returned.
        const auto accepted = std::make_shared<bool>();
        auto* question =
            ui::createAlertView({.btns = {{"拒 绝"},
                                          {"同 意",
                                           [m, accepted] {
                                               *accepted = true;
                                               ProtoManager::send(m_cross_4v4_team_join_tos{.team_id = m.team_id});
                                           }}},
                                 .text = HtmlUtil::plain(m.owner_name) + "想邀请你参加跨服3v3,请问你是否同意？",
                                 .silence = AlertView::Silence::Ignore});
        // Runs however the window closes. Without the flag, an accepted invitation would be
        // refused as well once the window goes.
        question->setCloseCallback([refuse, accepted] {
            if (!*accepted) refuse();
        });
        // whoever has a team by now need not answer
        model().registerModelChanged(question->scope, &Model::info, [question] {
            // Only a team of kind `Team` ends the question; one made for fighting alone leaves it
            // open.
            if (isInTeam()) question->removeSelf();
        });
    });
}

void map_info(const m_cross_4v4_map_info_toc& m) {
    // To be read before `listed`, which sets `startsAt` with the first list.
    const bool isFirst = model().startsAt == 0;
    model().listed(m, me(), GameGlobal().serverTime);
    Sides::colourAll();  // names and guilds tell who is on which side
    // Clock and count down are set once for each fight; later lists only change heads and colours.
    if (!isFirst) return;
    if (model().endsAt) MapTime::set(model().endsAt);
    GreatCountDown::show(Model::kGathering);
}
void game_end(const m_cross_4v4_game_end_toc& m) {
    ExchangeShopController::askScore(Model::kHonour);
    PanelManager::pushAnew(make<CSTVTFinishView>(m));
}

}  // namespace

MODULE(threeVsThree) {
    using namespace EventType;
    PanelManager::opens<CSThreeVsThreeView>(OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW);
    PanelManager::opens<BattleTeamListView>(OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW);
    PanelManager::opens<InviteListView>(OPEN_CLOSE_INVITE_LIST_VIEW);
    MapPanels::provide<CSThreeVsThreeInfoView>(Model::kMap, Model::kMap);
    WaysOut::add({.first = Model::kMap,
                  .last = Model::kMap,
                  .leave = WaysOut::quitCrossServer,
                  .isPrivate = true,
                  .opensBar = true});
    // `fightIsOver` touches neither the search nor the team, so both are cleared separately for
    // the next role.
    forgetWithRole([] {
        endSearch();
        model().fightIsOver();
        model().setModel(&Model::info, m_cross_4v4_team_info_toc(), true);
    });
    Dispatcher::addEventListener(CHANGED_MAP_A, [] {
        if (mapKind() != MapKind::CrossTeams) {
            // A known start tells that a fight was on. The colours come after the clearing, since
            // only then does nobody belong to a side any more.
            if (model().startsAt) model().fightIsOver(), Sides::colourAll();
            return;
        }
        // Being on the map means that foes were found, so the search is over and its window
        // closes.
        endSearch();
        open(OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW, kClose);
    });
    Dispatcher::addEventListener(SCENE_NET_CONNECTED, [](bool connected) {
        // Lists missed while away can't be counted later, so the model has to know that the next
        // one starts afresh.
        if (!connected) model().lineBroke();
    });
    Dispatcher::addEventListener(M_MAP_QUIT_TOC, [](int64_t role) {
        // There may be no figure for him here; then he counts as one who left alive.
        const Player* who = ElementsManager::alreadyHavePlayer(role);
        model().left(role, who && who->isDead);
    });
    // An empty answer, for whoever takes no part, is different from false, which means a foe.
    ElementsManager::rules().isInMyTeam = [](int64_t role) { return model().isInMyTeam(role); };

    // Replaces the whole info, while the handlers below go through `setTeam` and change only the
    // own team in it.
    ProtoManager::addListenServer([](const m_cross_4v4_team_info_toc& m) { model().setModel(&Model::info, m, true); });
    ProtoManager::addListenServer(team_create);
    ProtoManager::addListenServer(team_join);
    ProtoManager::addListenServer(
        [](const m_cross_4v4_team_leave_toc& m) { endSearch(), model().setTeam(m.team_info); });
    ProtoManager::addListenServer(
        [](const m_cross_4v4_team_kick_toc& m) { endSearch(), model().setTeam(m.team_info); });
    // This handler reads the error code itself, because a refusal must also dissolve a team of
    // one.
    ProtoManager::addListenServer(team_ready, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(team_cancel);
    ProtoManager::addListenServer(team_invite);
    ProtoManager::addListenServer([](const m_cross_4v4_team_refuse_toc& m) {
        NotifyOnScreen::add(m.role_id == me() ? "已拒绝加入战队!"
                                              : HtmlUtil::plain(m.role_name) + "拒绝了加入你的战队");
    });
    // The search ended without a fight: a real team stays together, a team of one is left.
    ProtoManager::addListenServer([](const m_cross_4v4_game_miss_toc&) { endSearch(), leaveIfAlone(); });
    ProtoManager::addListenServer(map_info);
    ProtoManager::addListenServer(game_end);
}
