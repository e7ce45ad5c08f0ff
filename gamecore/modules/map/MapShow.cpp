/*
 * Sets up three scenes for looking at the map panel. Each writes role and map data by hand and
 * then opens the panel through its event. The first two also put a player on a sample field
 * beforehand, because the view marks him only if he exists.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SampleField.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/ui/ViewRegistry.h"

/// As long as the land is there: the window makes its pages only when it is on the screen.
struct PlayersEyes : Node {
    const ViewRegistry::AsPlayer asPlayer;
};

/// In the middle of the screen, behind the window.
static void standAt(int16_t tx, int16_t ty) {
    Node* field = LayerManager().sceneLayer->addChild(make<SampleField>());
    field->addChild(make<PlayersEyes>());
    const Node* me = ElementsManager::setMyPlayer({.role_id = 1, .hp = 10, .max_hp = 10, .pos = {.tx = tx, .ty = ty}});
    // Moves the field back by his scaled offset, so that he stands where its origin was.
    field->setPosition(field->getPosition() - me->getPosition() * field->getScaleX());
}
SHOW_VIEW(MapPanel) {
    myRole().attr.level = 24;
    GameGlobal().map = {.mapId = 51002, .width = 7200, .height = 3000, .titleCol = 120, .titleRow = 100};
    standAt(66, 46);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
}
SHOW_VIEW(MapPanelWithFlags) {
    GameGlobal().map = {.mapId = 300007, .width = 4800, .height = 2400, .titleCol = 80, .titleRow = 80};
    standAt(34, 46);
    myRole().base.family_id = 5;
    // One flag of each kind: free, held by his own guild 5, and held by another.
    CrossGVGModel::getInstance().limitFlagsData = {{.pos = {300007, 40, 40}},
                                                   {{5, "烽火连城一区", "江湖第一高手盟"}, {300007, 22, 24}},
                                                   {{6, "烽火连城二区", "凌霄阁"}, {300007, 58, 56}}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
}
SHOW_VIEW(MapPanelWorld) {
    myRole().attr.level = 80;
    // No field is made here: the panel opens at its second tab, the world.
    GameGlobal().map.mapId = 100002;  // he stands in the city
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, OpenClose{.index = 2});
}
