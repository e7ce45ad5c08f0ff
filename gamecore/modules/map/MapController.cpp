// 地图: the land, the world, and the way there.
#include "engine/node/Action.h"
#include "engine/node/Sprite.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/map/MapGuide.h"
#include "gamecore/modules/map/MapPanel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

struct Life {
    Scope scope;
};

/// What closes goes back to the small map: its frame, so that the game goes on at once.
static void flyToSmallMap() {
    const MapPanel* panel = PanelManager::getView<MapPanel>();
    if (!panel) return;
    auto frame = ui::new9Spr("#common/big_bg.png", panel->getContentSize());
    constexpr float kTime = 0.3f;
    const Rect screen = VisibleRect::getVisibleRect();
    Node* shown = LayerManager().topLayer->addChild(std::move(frame), screen.center());
    shown->runAction(action::sequence(action::together(action::moveTo(kTime, {screen.right() - 30, screen.top() - 30}),
                                                       action::scaleTo(kTime, 0.05f), action::fadeTo(kTime, 60)),
                                      action::removeSelf()));
}

/// Asking for the open panel closes it: the same button does both.
MODULE(map) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_MAP_PANEL, flyToSmallMap);
    PanelManager::opens<MapPanel>(EventType::OPEN_CLOSE_MAP_PANEL, {.toggles = true});
    // what the bag had no room for is wanted again as soon as it has some; another map has other things
    const auto wantAgain = [] { ElementsManager::alreadyPickUpGoodsid().clear(); };
    Dispatcher::addEventListener(EventType::CHANGED_MAP, wantAgain);
    BagModel::getInstance().registerModelChanged(singleton<Life>().scope, &BagModel::isCurBagFull, wantAgain);
    Dispatcher::addEventListener(EventType::GUIDE_OPEN_MAP_PANEL,
                                 [](bool begins) { MapGuide::getInstance().isOn = begins; });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        if (MapGuide::getInstance().isOn) Dispatcher::dispatchEvent(EventType::GUIDE_OPEN_MAP_PANEL, false);
    });
}
