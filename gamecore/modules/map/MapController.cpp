#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/map/MapPanel.h"
#include "gamecore/ui/ui.h"

/// Asking for the open panel closes it: the same button does both.
static void openCloseMapView(OpenClose how) {
    static Ref<MapPanel> panel;
    if (panel) PanelManager::popView(panel.get());
    else if (!how.close && ui::addPlist("map")) panel = PanelManager::push(make<MapPanel>());
}

MODULE(map) { Dispatcher::addEventListener(EventType::OPEN_CLOSE_MAP_PANEL, openCloseMapView); }
