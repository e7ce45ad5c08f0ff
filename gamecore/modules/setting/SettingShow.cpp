/*
 * Opens the settings window with made-up settings so that its tabs can be looked at without a
 * server. Each SHOW_VIEW entry goes through open, which fills the model, opens the panel and then
 * selects a tab.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/setting/SettingView.h"
#include "gamecore/platform/Abilities.h"
#include "gamecore/ui/ViewRegistry.h"

// The whole config is replaced before the window opens, because the check boxes and number fields
// read their values while they are built. The gaps 10 and 99 are the two ends of what the gap
// field accepts, and the fifth rule has values but stays unticked.
static void open(int tab) {
    SettingModel::getInstance().config = {.back_sound = true,
                                          .game_sound = true,
                                          .show_hp = true,
                                          .roletitle = true,
                                          .auto_use1 = true,
                                          .auto_use_percent1 = 70,
                                          .auto_use_id1 = 24000101,
                                          .auto_use_gap1 = 10,
                                          .auto_use2 = true,
                                          .auto_use_percent2 = 35,
                                          .auto_use_id2 = 24000101,
                                          .auto_use_gap2 = 99,
                                          .auto_use_percent5 = 15,
                                          .auto_use_id5 = 20200101,
                                          .auto_pick4 = true,
                                          .auto_pick7 = true,
                                          .auto_use_gap10 = 12};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SETTING_PANEL, kOpen);
    // The view is fetched only after the event above has opened it.
    PanelManager::getView<SettingView>()->getTabBar()->onSetButtonSelected(tab);
}
SHOW_VIEW(SettingView) { open(1); }
SHOW_VIEW(SettingViewGame) { open(2); }
SHOW_VIEW(SettingViewOnAPhone) {
    const auto nothing = [] {};
    // Set before opening, so that the window finds the three abilities while it is built; calling
    // them does nothing.
    platformAbilities() = {nothing, nothing, nothing};
    open(1);
}
