#include "gamecore/common/NewsLane.h"

#include <algorithm>

#include "gamecore/common/TalkLayer.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/util/VisibleRect.h"

bool NewsLane::isOpen() {
    return MainUIController::getMainUIView() && !PanelManager::getTitleRow() && !TalkLayer::isOpen();
}
Node& NewsLane::layer() { return isOpen() ? *LayerManager().uiLayer : *LayerManager().alertLayer; }

float NewsLane::noticeRow() {
    // the hero stands in the middle of the screen, but lower before a great beast or at the edge of a land
    constexpr float kUsual = 67, kBelowFeet = 22, kLowest = 216;
    constexpr float kBelowCounter = 78;
    float usual = VisibleRect::center().y - kUsual;
    if (const Node* counter = LayerManager().topLayer->getChildByName(kCounter))
        usual = std::min(usual, counter->toScreen()({}).y - kBelowCounter);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    return me ? std::clamp(me->toScreen()({}).y - kBelowFeet, std::min(kLowest, usual), usual) : usual;
}
Vec2 NewsLane::gainsRow() {
    return VisibleRect::isNarrow() ? Vec2{-45, 163} : Vec2{-185, 205};  // below the broadcast strip
}
float NewsLane::tipRow() { return 138; }  // between the chat and what flies into the bag

static bool has(const Node& layer, std::string_view name) {
    const auto& all = layer.getChildren();
    return std::any_of(all.begin(), all.end(), [&](auto& child) { return child->getName().starts_with(name); });
}
bool NewsLane::hasCard() { return has(*LayerManager().windowLayer, "QuickUsePanel"); }
bool NewsLane::isTaken(std::string_view name) { return isOpen() && has(layer(), name); }
