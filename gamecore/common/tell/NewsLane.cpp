/*
 * Decides where short messages go and at which height or offset they stand, so that they keep
 * clear of the hero, a counter, the offer card and the tracker. The lane is open while the main
 * view exists with no title row and no talk; then messages belong on the UI layer, otherwise on
 * the alert layer. Positions are worked out anew at each call from what is on screen.
 */
#include "gamecore/common/tell/NewsLane.h"

#include <algorithm>

#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/util/VisibleRect.h"

bool NewsLane::isOpen() {
    return MainUIController::getMainUIView() && !PanelManager::getTitleRow() && !TalkLayer::isOpen();
}
Node& NewsLane::layer() { return isOpen() ? *LayerManager().uiLayer : *LayerManager().alertLayer; }

// Matches by prefix and returns the first such child, or null.
static const Node* find(const Node& layer, std::string_view name) {
    const auto& all = layer.getChildren();
    const auto it = std::ranges::find_if(all, [&](auto& child) { return child->getName().starts_with(name); });
    return it == all.end() ? nullptr : it->get();
}

float NewsLane::noticeRow() {
    // the hero stands in the middle of the screen, but lower before a great beast or at the edge of a land
    constexpr float kUsual = 67, kBelowFeet = 22, kLowest = 216;
    constexpr float kBelowCounter = 78;
    float usual = VisibleRect::center().y - kUsual;
    // A counter can only lower the row, never raise it.
    if (const Node* counter = LayerManager().topLayer->getChildByName(kCounter))
        usual = std::min(usual, counter->toScreen()({}).y - kBelowCounter);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // The inner min keeps the lower bound from passing the upper, which std::clamp requires. With
    // usual at 253, a hero at 300 gives 278, cut to 253; one at 200 gives 178, raised to 216.
    const float row = me ? std::clamp(me->toScreen()({}).y - kBelowFeet, std::min(kLowest, usual), usual) : usual;
    constexpr float kAboveCard = 36;  // and its close button
    const Node* card = OfferCard::getShown();
    // Applied last, so a card may lift the row above the usual height.
    return card ? std::max(row, card->toScreen().box(card->getBox()).top() + kAboveCard) : row;
}
float NewsLane::besideTracker() {
    constexpr float kTracker = 235 * BossBaseView::kPrint, kAir = 8;
    return VisibleRect::panelLeft() + kTracker + kAir;
}
// An offset from the screen centre, not a position; its height is measured down from the top edge.
Vec2 NewsLane::gainsRow() {
    constexpr float kWord = 25;  // from its end to where it begins
    const float below = VisibleRect::isNarrow() ? 445 : 460;
    return Vec2{besideTracker() + kWord, Screen::size().height - below} - VisibleRect::center();
}
float NewsLane::tipRow() { return 138; }  // between the chat and what flies into the bag

bool NewsLane::hasCard() { return OfferCard::getShown(); }
// False whenever the lane is closed, even if the alert layer holds such a child.
bool NewsLane::isTaken(std::string_view name) { return isOpen() && find(layer(), name); }
