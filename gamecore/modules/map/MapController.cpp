#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/map/MapPanel.h"

/// Asking for the open panel closes it: the same button does both.
MODULE(map) { PanelManager::opens<MapPanel>(EventType::OPEN_CLOSE_MAP_PANEL, {.toggles = true}); }
