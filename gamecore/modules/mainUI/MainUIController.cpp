// 主界面: the main screen.
#include "gamecore/modules/mainUI/MainUIController.h"

#include "engine/app/Clock.h"
#include "engine/node/Sprite.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/MainUISkillView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/mainUI/PkValueClearView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/OfRole.h"
#include "proto/hud.h"
#include "proto/role.h"

namespace {

// What has to outlast the screen or be known before it exists. Handlers write here first and then
// pass the value on if there is a view; gameEnterHandler() hands over the rest.
struct State {
    Ref<MainUIView> view;
    Owned<MainUIView> ahead;            // built before the world is there, whose first frame is full
    HudState asked = HudState::Normal;  // also before the screen exists
    bool isSafe = false;
    int mapId = 0;  // the last one he came to
    struct Early {
        CoolDown cd;
        int64_t at;
    };
    std::vector<Early> early;  // cool-downs that began before there was a screen to show them
    // The view and isSafe are left as they are; a view that is still there is taken up again by
    // gameEnterHandler().
    void forget() { asked = HudState::Normal, mapId = 0, early.clear(), ahead.reset(); }
};
State& state() { return ofRole<State>(); }
MainUIModel& model() { return MainUIModel::getInstance(); }

void changeState(HudState wanted) {
    state().asked = wanted;
    if (state().view) state().view->updateState(wanted);
}

// Role and rules are both set before the event goes out, so that a listener reads the new mode
// from either.
void setPkMode(int mode) {
    myRole().base.pk_mode = mode;
    ElementsManager::rules().pkMode = mode;
    Dispatcher::dispatchEvent(EventType::MAINUI_PKMODE_CHANGE, mode);
}

void switchIcons(const std::vector<p_icon_switch>& list) {
    model().onIconListSwitch(list);
    HudEntries::closeEnded();
}

void buildAhead() {
    // With a screen already in place ahead stays empty, which is why callers test it before use.
    if (!state().view) state().ahead = make<MainUIView>();
}

/// Its pictures are read before it is seen; a slow phone would show half of it first.
void prefetch(const Node& part) {
    // Goes through the whole tree; nodes that are no sprites, or have no picture, are passed over
    // but their children are still visited.
    const auto* sprite = dynamic_cast<const Sprite*>(&part);
    if (sprite && sprite->getPicture()) Pictures::prefetch(*sprite->getPicture());
    for (const auto& child : part.getChildren()) prefetch(*child);
}

void gameEnterHandler() {
    if (!state().view) {
        for (const std::string& fault : HudEntries::faults()) debugprint(fault);
        if (!state().ahead) buildAhead();
        // State and safe area are set before the view joins the layer, so it does not enter with
        // values that are out of date. The move then leaves ahead empty, and view only refers to
        // what the layer owns.
        state().ahead->begin(state().asked, state().isSafe);
        state().view = LayerManager().uiLayer->addChild(std::move(state().ahead), 10);
        // The list is emptied as it is taken, so no cool-down is shown twice. Each has gone on in
        // the meantime: one noted at 1000 and shown at 3500 gets 2500 added to hasGoTime.
        for (State::Early& early : std::exchange(state().early, {})) {
            early.cd.hasGoTime += Clock::milliseconds() - early.at;
            state().view->skillView->updateSkillCD(early.cd);
        }
    } else {
        HudEntries::allNoticesChanged();  // another role may have come
    }
    // From here on it holds for a new screen and a kept one alike. The answer to the request comes
    // back as m_role2_popups_toc, handled at the end of the module.
    ElementsManager::rules().pkMode = myRole().base.pk_mode;
    ProtoManager::send(m_role2_popups_tos{});
    Dispatcher::dispatchEvent(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK);
}

}  // namespace

MainUIView* MainUIController::getMainUIView() { return state().view.get(); }

MODULE(mainUI) {
    Dispatcher::addEventListener(EventType::GAME_LOADED, [] {
        buildAhead();
        if (state().ahead) prefetch(*state().ahead);
    });
    Dispatcher::addEventListener(EventType::GAME_ENTER, gameEnterHandler);
    // before anything opens for the new map: whatever led into an instance, he wants to see its fight; a jump within it
    // takes nothing away
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        const int map = GameGlobal().map.mapId;
        // The exchange stands first so that each map is remembered, instance or not. From map 10
        // into instance 20 it returns 10 and the panels close; a jump within 20 returns 20 and
        // they stay.
        if (std::exchange(state().mapId, map) != map && GameUtil::isCopyFBMap()) PanelManager::clearView();
    });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        const HudState now = state().view ? state().view->getUIState() : HudState::Normal;
        // the menu gives way to his skills; whoever speaks still hides all
        if (GameUtil::isCopyFBMap() || now == HudState::Menu) changeState(HudState::Normal);
        else if (state().view) state().view->updateState(now);  // what the last map hid is back
    });
    Dispatcher::addEventListener(EventType::CHANGE_MAINUI_STATE, changeState);
    Dispatcher::addEventListener(EventType::ROLE_ACTOR_BUFFS_CHANGE,
                                 [] { model().updateActorBuffs(myRole().fight.buffs); });
    Dispatcher::addEventListener(EventType::NOTIFY_SAFE_AREA, [](bool safe) {
        // A repeated notice still reaches the view, but with changed false, so it can tell news
        // from repetition.
        const bool changed = std::exchange(state().isSafe, safe) != safe;
        if (state().view) state().view->updateForNotifySafeArea(safe, changed);
    });
    Dispatcher::addEventListener(EventType::SKILL_CD_START, [](const CoolDown& cd) {
        // Without a screen the start time is kept beside the cool-down, as the time until the
        // screen comes is not known yet.
        if (state().view) state().view->skillView->updateSkillCD(cd);
        else state().early.push_back({cd, Clock::milliseconds()});
    });
    PanelManager::opens<PkValueClearView>(EventType::OPEN_CLOSE_PK_VALUE_CLEAR_VIEW);
    // Only asks: the mode held here stays as it was until the server's answer below goes through
    // setPkMode().
    Dispatcher::addEventListener(EventType::REQUEST_PKMODE_CHANGE,
                                 [](int mode) { ProtoManager::send(m_role2_pkmodemodify_tos{.pk_mode = mode}); });

    ProtoManager::addListenServer([](const m_role2_pkmodemodify_toc& m) { setPkMode(m.pk_mode); });
    ProtoManager::addListenServer([](const m_icon_list_toc& m) {
        // The list has to be stored before closeEnded() runs, the same order as in switchIcons().
        model().onSaveIconList(m.icon_list);
        HudEntries::closeEnded();  // what ended while the line was broken
    });
    // A single switch is wrapped as a list of one, so both messages take the same path.
    ProtoManager::addListenServer([](const m_icon_switch_toc& m) { switchIcons({{m.icon_id, m.op_type}}); });
    ProtoManager::addListenServer([](const m_icon_switch_list_toc& m) { switchIcons(m.list); });
    ProtoManager::addListenServer([](const m_role2_world_lv_info_toc& m) {
        // Stored first, because the event carries no value and its listeners have to look the
        // level up.
        model().setWorldLevel(m);
        Dispatcher::dispatchEvent(EventType::WORLDLEVEL_INFO);
    });
    ProtoManager::addListenServer([](const m_role2_popups_toc&) {
        Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 3});
    });
}
