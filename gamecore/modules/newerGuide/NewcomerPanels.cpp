// Opens what greets and instructs new players.
#include "engine/base/Singleton.h"
#include "gameconfig/jipinshow.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/newerGuide/JipinShowView.h"
#include "gamecore/modules/newerGuide/PKModeGuidePanel.h"
#include "gamecore/modules/newerGuide/WelcomePanel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/OfRole.h"
#include "proto/newcomer.h"

namespace {

constexpr int kMayBeAttacked = 58, kOverAll = 101;

struct State {
    bool isWelcomeShow = false;  // once a run
    // Kept so that the next event can take the old view down before a new one comes.
    Ref<JipinShowView> shown;
    Ref<JipinExpireView> expired;
};
State& state() { return singleton<State>(); }
// A type of its own, because ofRole picks what it holds by type.
struct Gone : std::vector<int32_t> {};  // lent things whose time is over

void welcome() {
    // The exchange has to stand last: a map change at another level or on another map then leaves
    // the flag unset, and the welcome can still come later.
    if (myRole().attr.level != 1 || GameGlobal().map.mapId != kCity || std::exchange(state().isWelcomeShow, true))
        return;
    PlayerGuideModule::waitFor(*LayerManager().topLayer->addChild(make<WelcomePanel>(), 10));
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}

// Takes down the view that stands, whatever the event says; after that a close request, or a quest
// without a row, puts nothing in its place.
void openCloseJipiShowView(const JipinShow& what) {
    if (state().shown) state().shown->removeSelf();
    const auto* row = what.close ? nullptr : gameconfig::jipinshow[what.mission_id];
    if (!row) return;
    state().shown = LayerManager().alertLayer->addChild(make<JipinShowView>(*row), kOverAll);
    PlayerGuideModule::waitFor(*state().shown);
}

// Works like the function above, but in the window layer, and the guide is not told to wait for
// this view.
void openCloseJipiExpireView(const JipinExpire& what) {
    if (state().expired) state().expired->removeSelf();
    if (!what.close)
        state().expired = LayerManager().windowLayer->addChild(make<JipinExpireView>(what.expire_list), kOverAll);
}

}  // namespace

MODULE(newcomerPanels) {
    PanelManager::opens<PKModeGuidePanel>(EventType::OPEN_CLOSE_PKMODE_GUIDE_PANEL);
    // the story's end shows the main screen first
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] { TimerManager::addTimeOut([](float) { welcome(); }, 0); });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_JIPIN_SHOW_VIEW, openCloseJipiShowView);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_JIPIN_EXPIRE_VIEW, openCloseJipiExpireView);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange& c) {
        // Asks for the crossing and not for the level, so a jump from 57 to 60 opens it once, and
        // a step from 58 to 59 does not.
        if (c.oldValue < kMayBeAttacked && c.newValue >= kMayBeAttacked)
            Unasked::window("pkMode",
                            [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_PKMODE_GUIDE_PANEL, kOpen); });
    });
    ProtoManager::addListenServer([](const m_clothespress_jipinshow_toc& m) {
        auto& gone = ofRole<Gone>();  // also what he has not been told of yet
        gone.insert(gone.end(), m.expire_list.begin(), m.expire_list.end());
        Unasked::invite("expired", [] {
            // The list is taken out when this runs and not when the message came, so things from
            // several messages before it end up in one view; the exchange leaves the list empty
            // for the next.
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_EXPIRE_VIEW,
                                      JipinExpire{{}, std::exchange(ofRole<Gone>(), {})});
        });
    });
}
