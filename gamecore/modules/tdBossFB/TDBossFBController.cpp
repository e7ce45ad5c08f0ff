// 古域台: waves of bosses.
#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/tdBossFB/TDBossFBEntryView.h"
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"
#include "gamecore/modules/tdBossFB/TDBossFBView.h"
#include "gamecore/util/VisibleRect.h"

static constexpr Event<OpenClose> OPEN_CLOSE_TD_BOSS_ENTRY_VIEW{"OPEN_CLOSE_TD_BOSS_ENTRY_VIEW"};
static constexpr int kMap = TDBossFBModel::kMap;

namespace {

// Lives on between messages and map changes. isHere remembers whether the last map was this one,
// which is how leaving it is noticed.
struct State {
    Ref<TDBossFBCatView> guards;
    bool isHere = false;
};
State& state() { return singleton<State>(); }
TDBossFBModel& model() { return TDBossFBModel::getInstance(); }

// While guards is set, a repeated message adds no second view and leaves isFirstVisit as it was.
void td_enter(const m_td_enter_toc& m) {
    if (state().guards) return;
    constexpr float kBelowTop = 180;
    model().isFirstVisit = m.first_enter;
    Node* layer = LayerManager().uiLayer;
    state().guards =
        layer->addChild(make<TDBossFBCatView>(),
                        layer->fromScreen(Vec2{VisibleRect::panelRight(), VisibleRect::rightTop().y - kBelowTop}), 11);
}

// The answer to a claim. The claim window goes first, then the sum is set to 0, which tells
// whoever listens to the model. With no turns left the entry window has nothing more to offer and
// is closed too.
void td_exp(const m_td_exp_toc& m) {
    if (m.map_id != kMap) return;
    NotifyOnScreen::add("你已经领取" + std::to_string(m.exp) + "经验");
    PanelManager::popView(PanelManager::getView<TDBossFBClaimView>());
    model().changeData(0);
    if (DungeonModel::getInstance().getFBRemainNum(kMap) <= 0)
        Dispatcher::dispatchEvent(OPEN_CLOSE_TD_BOSS_ENTRY_VIEW, kClose);
}

/// Whoever comes from the altar finds the window in which he claims what he has earned.
void changedMap() {
    // Goes on only for the step from this map to another. On arrival the old value is false, so it
    // stops there but has stored true; on leaving the old is true and the new false, so the guards
    // go and the entry window opens.
    const bool isHere = GameGlobal().map.mapId == kMap;
    if (!std::exchange(state().isHere, isHere) || isHere) return;
    if (state().guards) state().guards->removeSelf();
    Dispatcher::dispatchEvent(OPEN_CLOSE_TD_BOSS_ENTRY_VIEW, kOpen);
}

}  // namespace

MODULE(tdBossFB) {
    // Ties the entry window to its event, so the dispatches above open and close it without
    // touching the class.
    PanelManager::opens<TDBossFBEntryView>(OPEN_CLOSE_TD_BOSS_ENTRY_VIEW);
    MapPanels::provide<TDBossFBView>(kMap, kMap);
    Dispatcher::addEventListener(EventType::CHANGED_MAP, changedMap);
    // the waves of the last visit don't keep him from calling the next ones
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        if (GameGlobal().map.mapId == kMap) model().info.reset(), model().isCalled = false;
    });
    ProtoManager::addListenServer(td_enter);
    ProtoManager::addListenServer(td_exp);
    ProtoManager::addListenServer([](const m_td_start_toc&) {
        // The call is noted before the reply comes, and the state of the waves is then asked for.
        model().isCalled = true;
        ProtoManager::send(m_td_info_tos{.map_id = kMap});
    });
    ProtoManager::addListenServer([](const m_td_plant_toc&) { model().planted(); });
    // The sum goes into the model here, so it is known by the time the player leaves and the entry
    // window opens.
    ProtoManager::addListenServer([](const m_td_end_toc& m) {
        if (m.map_id != kMap) return;
        model().changeData(m.exp);
        NotifyOnScreen::add("你可领取" + std::to_string(m.exp) + "经验");
    });
    ProtoManager::addListenServer([](const m_td_info_toc& m) {
        // Answers for other maps are dropped, as this model holds the state of one map.
        if (m.map_id == kMap) model().setModel(&TDBossFBModel::info, std::optional(m), true);
    });
}
