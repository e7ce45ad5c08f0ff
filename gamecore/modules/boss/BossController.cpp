// BOSS: who struck one, and what is left of it.
#include "gameconfig/mapServerVO.h"
#include "gameconfig/xinghunFB_monster.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/boss/BossRebornView.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/role.h"

namespace {

// These two belong to different things: the first is compared with a relive type, the second with
// a map id.
constexpr int kNoDialog = 99, kClosesDialog = 11001;
// The comparison is strict: 190 points are still silent, 191 warn.
constexpr int kRedNameSoon = 190;

bool isIn(std::initializer_list<int> maps) {
    return std::find(maps.begin(), maps.end(), GameGlobal().map.mapId) != maps.end();
}

// One of three sources is enough: the map's own rule, the way out of the present place, or a
// non-empty list of star soul monsters. A map without a row in mapServerVO may still offer it
// through the other two.
bool offersRevival() {
    const auto* rules = gameconfig::mapServerVO[GameGlobal().map.mapId];
    return (rules && rules->relive_in_situ > 0) || WaysOut::here().revives ||
           gameconfig::xinghunFB_monster[GameGlobal().map.mapId].size() > 0;  // star souls
}

// The first match decides, so the order counts. The three maps at the top get their own event and
// no dialog, and kNoDialog ends it before the dialog is touched and before a realm copy is left.
// Otherwise a realm copy is left even if the dialog was just opened.
void showWayBack(int reliveType) {
    if (isIn({100004, 100005, 100006})) return Dispatcher::dispatchEvent(EventType::ROLE_DEAD_NOTIFY);
    if (reliveType == kNoDialog) return;
    if (isIn({kClosesDialog})) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kClose);
    if (offersRevival()) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kOpen);
    if (mapKind() == MapKind::RealmCopy) WaysOut::leave();  // one try
}

/// Where something is at stake, who fought by himself goes on with it when he is back.
bool wasFighting = false;

void role2_dead(const m_role2_dead_toc& m) {
    // Must be read before the next line switches the automatic fight off. The |= keeps an earlier
    // yes if a second death is told while the fight is already off.
    wasFighting |= BattleModule::isAutoFight() && stake() != Stake::None;
    Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, false);
    BattleModule::showAutoWayTip(false);
    myRole().base.status = RoleStatus::kDead;
    if (MyPlayer* me = ElementsManager::getMyPlayer()) me->toDie();
    if (!m.killer.empty()) Dispatcher::dispatchEvent(EventType::ROLE_KILLED);
    // Stored before showWayBack, so that a dialog opened there finds the values of this death.
    BossModel::getInstance().nReliveType = m.relive_type;
    BossModel::getInstance().m_reborn_free_times = m.free_times;
    showWayBack(m.relive_type);
    // after the dialog, so that it keeps off it
    if (!m.killer.empty() && !isIn({21001, 21002, 12005}))
        NotifyOnScreen::add("你被[" + HtmlUtil::plain(m.killer) + "]击败!");
}

void role2_relive(const m_role2_relive_toc& m) {
    // a refusal leaves the dialog open: it is the dead player's only way back
    const int64_t hp = m.map_role.hp;
    // Somebody else is back. A player who is not on the scene is passed over.
    if (!m.return_self) {
        Player* player = ElementsManager::alreadyHavePlayer(m.map_role.role_id);
        if (!player) return;
        player->resumeNormal();
        return player->updateCurrentHp(hp);
    }
    // Status, figure and life are put right before the events go out, so their listeners find him
    // alive.
    myRole().base.status = 0;
    if (MyPlayer* me = ElementsManager::getMyPlayer()) me->resumeNormal();
    RoleController::setLife(hp);
    Dispatcher::dispatchEvent(EventType::REBORTH_SUCCESS);
    Dispatcher::dispatchEvent(EventType::ROLE2_RELIVE_RETURN);
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    // The exchange clears the flag, so one death resumes the fight once. It comes last, when he
    // stands again and the HUD is back to normal.
    if (std::exchange(wasFighting, false)) BattleModule::setAutoFight(true);
}

/// A fallen hero may be led away by other means than a revival, or find himself alive after a lost line. Where he
/// arrives alive, he is.
void arrive() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Who arrives still dead keeps his dialog and his status.
    if (!me || me->mdata.hp <= 0) return;
    // Arriving drops the wish to fight on without acting on it; only a revival resumes the fight.
    wasFighting = false;
    // Other states than death are left as they are.
    if (myRole().base.status == RoleStatus::kDead) myRole().base.status = 0;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kClose);
}

/// Questions wait until he lives: they covered his way back, and its seconds ran.
void showQuestions(bool on) {
    // Other children of the layer than AlertViews are not touched.
    for (const auto& child : LayerManager().alertLayer->getChildren())
        if (auto* question = dynamic_cast<AlertView*>(child.get())) question->setVisible(on);
}

void openCloseBossRebornView(OpenClose how) {
    // Kept between calls, so that opening twice gives one dialog.
    static Ref<BossRebornView> dialog;
    // The flag doubles as the visibility. Closing shows the questions again even if no dialog was
    // there, the first opening hides them, and a repeated one changes nothing.
    if (how.close || !dialog) showQuestions(how.close);
    if (how.close) {
        if (dialog) dialog->removeSelf();
    } else if (!dialog) {
        dialog = LayerManager().windowLayer->addChild(make<BossRebornView>(), VisibleRect::center(),
                                                      PanelManager::getNextOrder());
        PanelManager::standsInTheMiddle(*dialog);
    }
}

}  // namespace

MODULE(boss) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, openCloseBossRebornView);
    ProtoManager::addListenServer(role2_dead);
    ProtoManager::addListenServer(role2_relive);
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, arrive);
    ProtoManager::addListenServer([](const m_role2_dead_other_toc& m) {
        // Only a player present on the scene can fall; for others the message has no effect.
        if (Player* player = ElementsManager::alreadyHavePlayer(m.roleid)) player->toDie();
    });
    ProtoManager::addListenServer([](const m_role2_kill_toc&) {
        // Captures nothing, so each call reads the points of that moment and not those at the
        // kill.
        const auto isNear = [] { return myRole().base.pk_points > kRedNameSoon; };
        const auto warn = [] {
            ui::createAlertView({.btns = {{}, {}},
                                 .text = "PK值即将达到200（红名），死亡爆率会大大增加。",
                                 .alertTag = "pkAlert",
                                 .silence = AlertView::Silence::Offer});
        };
        if (isNear()) Unasked::soon("redName", warn, isNear);  // before he kills the next one
    });
}
