/*
 * Offers the current land and the world as two tabs, and selects the open tab again when the
 * player comes to another map.
 */
#include "gamecore/modules/map/MapPanel.h"

#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/map/CurrentMapView.h"
#include "gamecore/modules/map/WorldMapView.h"

MapPanel::MapPanel()
    : UITabBasePanel({.title = "地 图"}, {{"当前地图", [](Size room) { return make<CurrentMapView>(room); }},
                                          {"世界地图", [](Size room) { return make<WorldMapView>(room); }}}) {}

void MapPanel::onEnter() {
    // The base class goes first; the listener below is bound to scope.
    UITabBasePanel::onEnter();
    // what it shows is another map now
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP,
                                 [this] { getTabBar()->onSetButtonSelected(getTabBar()->getSelectedIndex()); });
}
