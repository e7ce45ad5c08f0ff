#include "gamecore/common/tell/OfferCard.h"

#include <algorithm>
#include <array>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/input/Keys.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/mainUI/MainUIChatView.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/util/VisibleRect.h"

namespace {
struct Cards : std::vector<OfferCard*> {};  // the oldest first
Cards& cards() { return singleton<Cards>(); }

/// What has grown stands where the card comes: it is read first.
bool hidesGrowth() { return NewsLane::isTaken(NewsLane::kStrength) || NewsLane::isTaken(NewsLane::kAttributes); }

bool isOnBoss() {
    const auto* beast = dynamic_cast<const Monster*>(ElementsManager::getLockTarget());
    return beast && beast->isBoss();
}
/// What he is about to pick up is seen first.
bool isAmongLoot() {
    constexpr int kNear = 8;  // tiles
    return ElementsManager::getOneDropByDistance(0).distance <= kNear;
}
}  // namespace

void OfferCard::show(Owned<OfferCard> card, const std::string& name) {
    Node* layer = LayerManager().windowLayer;
    if (Node* former = layer->getChildByName(name)) former->removeSelf();
    card->setName(name);
    layer->addChild(std::move(card), PanelManager::getNextOrder());
}
const OfferCard* OfferCard::getShown() {
    const auto shown = std::ranges::find_if(cards(), &OfferCard::isVisible);
    return shown == cards().end() ? nullptr : *shown;
}

OfferCard::OfferCard() {
    setAnchorPoint({1, 0});
    bindCloseKey();
}

bool OfferCard::isTurn() const {
    // what lies on the ground around a boss has to be seen, and nobody reads meanwhile; one that is there stays while
    // beasts fall
    const Node* written = TextInput::field();  // how many: nothing takes its place meanwhile
    auto first =
        std::ranges::find_if(cards(), [=](const OfferCard* card) { return written && written->isInside(*card); });
    if (first == cards().end())
        first = std::ranges::find_if(cards(), [](const OfferCard* card) { return card->goesByItself(); });
    if (first == cards().end() && !isOnBoss())
        first = std::ranges::find_if(cards(), [isAmongLoot = isAmongLoot()](const OfferCard* card) {
            return card->isVisible() || !isAmongLoot;
        });
    const bool isFirst = first != cards().end() && *first == this;
    // what he gains meanwhile only keeps the next one waiting
    return isFirst && mayOffer() && (isVisible() || (TalkLayer::pause() <= 0 && !hidesGrowth()));
}

bool OfferCard::mayOffer() {
    // behind a treasure nobody would see it either
    return !PanelManager::getTitleRow() && !TalkLayer::isCovered() && stake() < Stake::Contest;
}

/// Something that a finger looks for there.
static bool hasButton(const Node& around, const Rect& there) {
    return std::ranges::any_of(around.getChildren(), [&](const auto& child) {
        if (!child->isVisible() || dynamic_cast<const OfferCard*>(child.get())) return false;
        const auto* button = dynamic_cast<const UIButton*>(child.get());
        const bool takesTaps = button && button->isEnabled() && button->hasHandler();
        return (takesTaps && button->toScreen().box(button->getBox()).intersects(there)) || hasButton(*child, there);
    });
}

/// Beside the skills, over the lines of the chat; while the function menu has their place, above that. Where buttons
/// stand it is above the skills. False: there is no room for it either.
bool OfferCard::place() {
    const bool isNarrow = VisibleRect::isNarrow();
    const MainUIView* hud = MainUIController::getMainUIView();
    const Node* chat = hud ? hud->chatView : nullptr;  // as high as it can grow: the card stays where it came
    const float overChat = chat && chat->isVisible() ? chat->getPosition().y + chat->getContentSize().height + 2 : 22;
    const Vec2 besideSkills{isNarrow ? 393.f : 440.f, overChat}, aboveSkills{8, isNarrow ? 258.f : 292.f};
    constexpr Vec2 kAboveMenu{8, 110};  // right of the chat
    const bool hasMenu = hud && hud->getUIState() == HudState::Menu;
    const auto fits = [&](Vec2 corner) {
        setPosition(
            getParent()->fromScreen({VisibleRect::getVisibleRect().width - VisibleRect::side() - corner.x, corner.y}));
        const Rect own = toScreen().box(getBox());
        return std::ranges::none_of(
            std::array{LayerManager().uiLayer, LayerManager().windowLayer, LayerManager().topLayer},
            [&](const Node* layer) { return hasButton(*layer, own); });
    };
    if (hasMenu) return fits(kAboveMenu);
    // it stays where it came
    if (isHigh_ && isVisible() && fits(aboveSkills)) return true;
    isHigh_ = !fits(besideSkills);
    return !isHigh_ || fits(aboveSkills);
}

void OfferCard::onEnter() {
    BaseLayer::onEnter();
    cards().push_back(this);
    shownAt_ = Clock::seconds();
    setVisible(false);
    setVisible(place() && isTurn());
    TimerManager::every(scope, 0.2f, [this](float) {
        constexpr double kPatience = 20;  // seconds
        if (isAnswered()) return removeSelf();
        if (const Node* written = TextInput::field(); written && written->isInside(*this)) shownAt_ = Clock::seconds();
        if (isVisible() && Clock::seconds() > shownAt_ + kPatience) return removeSelf();
        const bool comes = isTurn() && place();  // the menu comes and goes
        if (isVisible() == comes) return;
        shownAt_ = Clock::seconds();
        setVisible(comes);
        refresh();
        if (comes) ui::popIn(*this);
    });
    refresh();
    PlateCrowd::keepOff(*this);
    ui::popIn(*this);
}
void OfferCard::onExit() {
    BaseLayer::onExit();
    std::erase(cards(), this);
}
