/*
 * Draws a panel at the map's edge and decides once a second whether it stays open or folds away.
 * It talks through MAINUI_FUBEN_INFOR: folding tells Folded, leaving tells Gone, and an Unfold
 * opens it. givesWay_ tells who rules: the player's own fold or unfold clears it, which stops the
 * automatic folding. Only layer_ shrinks, so the view's own box keeps its place and can be
 * compared with a boss even while folded. The background's height decides the scale, so whoever
 * changes it has to call stayAboveStick().
 */
#include "gamecore/common/BossBaseView.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/node/ScrollArea.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr float kRise = 50;    // on its way to the button beside the head
static constexpr int kUntilRead = 5;  // seconds

BossBaseView::BossBaseView(Options options)
    : BaseLayer({.enabled = false}), clockText_(options.clock), over_(options.over) {
    const float top = kSize.height, right = options.width;
    setContentSize({right, top});
    setAnchorPoint({0, 1});
    layer_ = addChild(ui::newNode({right, top}));
    layer_->setName("layer");
    back_ = layer_->addChild(ui::new9Spr("#common/mainuichatbj.png", {right, top + options.pad}), {0, top - kHead}, -2);
    back_->setAnchorPoint({0, 1});
    back_->setOpacity(kGlass);
    PlateCrowd::keepOff(*back_);
    stayAboveStick();
    Node* head = layer_->addChild(ui::new9Spr("#common/bossTitleBg.png", {right, kHead}), {0, top}, -1);
    head->setAnchorPoint({0, 1});
    if (options.title.starts_with("#"))
        titleSpr_ = layer_->addChild(ui::newSpr(options.title), {right / 2, top - kHead / 2});
    else if (!options.title.empty())
        layer_->addChild(ui::newCaption(std::string(options.title), 28), {right / 2, top - kHead / 2});
    auto fold = ui::newHotArea({56, 46});  // a thumb is thicker than the arrow
    fold->setName("foldBtn");
    fold->setAnchorPoint({0.5f, 0.5f});
    Node* arrow = fold->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), fold->getBox().center());
    arrow->setRotation(180);
    arrow->setScale(0.8f);
    fold->onClick([this] {
        givesWay_ = false;
        this->fold();
    });
    layer_->addChild(std::move(fold), {right - 20, top - kHead / 2}, 1);
    if (!options.hasClock) return;
    clock_ = layer_->addChild(
        make<HtmlLabel>(clockText_, HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
        {14, top - kHead - 18});
    clock_->setAnchorPoint({0, 0.5f});
    clock_->setName("clock");
}

void BossBaseView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::MAINUI_FUBEN_INFOR, [this](FubenPanel panel) {
        if (panel != FubenPanel::Unfold) return;
        givesWay_ = false;
        moveAction(true);
    });
    TimerManager::every(scope, 1, [this](float) { giveWay(); });
    if (!clock_) return;
    Dispatcher::addEventListener(scope, EventType::UPDATE_SPARE_TIME, [this] { tick(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    tick();
}
void BossBaseView::onExit() { Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Gone); }

void BossBaseView::tick() {
    const bool isOver = MapTime::end() && !MapTime::left();
    constexpr float kLarge = 20;  // one looks for it in the middle of a fight
    clock_->setString(clockText_ + HtmlUtil::font(isOver ? over_ : GameUtil::getFormatTimes2(MapTime::left()),
                                                  ui::color::gold, kLarge));
}

void BossBaseView::setTitleSpr(std::string_view picture) {
    if (!picture.empty() && titleSpr_) ui::changeSpr(titleSpr_, picture);
}
void BossBaseView::setBackgroundHeight(float height) {
    back_->setContentSize({getContentSize().width, height});
    stayAboveStick();
}
Owned<UIButton> BossBaseView::newWay(const std::string& words, std::function<void()> go, std::string_view sign,
                                     Size size) {
    auto row = ui::newCustomButton({"#common/celBg1_1.png"}, "", 20, size);
    row->onClick(std::move(go));
    const bool isWhole = size.width >= kWay.width;
    float left = isWhole ? 10 : 8, right = size.width - left;
    if (!sign.empty()) row->addChild(ui::newSpr(sign), {left + 12, size.height / 2}), left += 32;
    if (isWhole) row->addChild(ui::newSpr("#common/ydjt.png"), {size.width - 20, size.height / 2})->setScale(0.7f);
    auto* text = row->addChild(make<HtmlLabel>(words, HtmlLabel::Options{.fontSize = 20, .stroke = 1.5f}),
                               {left, size.height / 2});
    text->setAnchorPoint({0, 0.5f});
    // Long words shrink to fit. In a half row of 144.5 with a sign, left is 40 and right 136.5, so
    // words 193 wide get 96.5 / 193 = 0.5. The 1 keeps empty words from dividing by zero.
    text->setScale(std::min(1.f, (right - left) / std::max(1.f, text->getContentSize().width)));
    return row;
}
void BossBaseView::closeBelow(const Node& list, float height, std::initializer_list<Node*> buttons) {
    constexpr float kToEdge = 13;
    const auto* area = dynamic_cast<const ScrollArea*>(&list);
    const bool hasMore = area && area->getContent()->getContentSize().height > area->getContentSize().height;
    const float toButton = hasMore ? 18 : 10;  // the sign that there is more hangs below the edge
    // Take a list with its top at 240, a height of 150, nothing more to scroll, and a button 50
    // high: end is 90, the button's middle 55, its lower edge 30. The background then ends at 17
    // and is 290 - 40 - 17 = 233 high.
    float end = list.getBoxInParent().top() - height;
    for (Node* button : buttons)  // side by side
        button->setPosition(button->getPosition().x, end - toButton - button->getContentSize().height / 2);
    // The first button alone sets where the background ends, so the list of buttons must not be
    // empty.
    end = (*buttons.begin())->getBoxInParent().y - kToEdge;
    setBackgroundHeight(kSize.height - kHead - end);
}
/// The highest ones keep their print, as what one gains is told below them, and all where they reach into the fight; on
/// a low screen they are smaller.
void BossBaseView::stayAboveStick() {
    // The height is taken before scaling. The usual panel has 40 + 230 = 270, so 290 / 270 = 1.07
    // counts, being below kPrint; with a room of 243 it becomes 0.9. A panel higher than 290 gets
    // 1 at most.
    const float room = Screen::size().height - MapPanels::kBelowTop - MainUIView::stickTop(),
                height = kHead + back_->getContentSize().height;
    setScale(std::min({VisibleRect::isNarrow() ? 1 : kPrint, std::max(1.f, kSize.height / height), room / height}));
}
void BossBaseView::moveAction(bool show) {
    folded_ = !show;
    ui::foldPanel(*layer_, show, kRise);
}
void BossBaseView::fold() {
    moveAction(false);
    Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Folded);
}

/// Nobody sees it on its way.
void BossBaseView::foldAtOnce() {
    fold();
    // fold() has started the movement, which would go on and overwrite the final state set here.
    layer_->stopAllActions();
    layer_->setScale(0);
    layer_->setVisible(false);
}

// Searches the whole tree below, as the hint may hang from a button deep in the content; the node
// itself isn't tested.
static bool isPointedAt(const Node& node) {
    return std::any_of(node.getChildren().begin(), node.getChildren().end(), [](auto& child) {
        return (child->getName() == "guideTip" && child->isVisible()) || isPointedAt(*child);
    });
}
bool BossBaseView::asksPlayer() const { return isPointedAt(*layer_); }

bool BossBaseView::hidesBoss() const {
    const Rect own = toScreen().box(getBox());
    bool hides = false;
    ElementsManager::eachElement([&](const Element& element) {
        const auto* monster = dynamic_cast<const Monster*>(&element);
        if (!monster || monster->isDead || !monster->isBoss()) return;
        // With a girth the box is twice as wide as high, else as wide as high: a height of 100
        // reaches from -100 to 100, or from -50 to 50.
        const float height = monster->getHeight(),
                    half = height * (monster->getGirth() ? 1 : 0.5f);  // with its wings
        hides |= monster->toScreen().box({-half, 0, 2 * half, height}).intersects(own);
    });
    return hides;
}

void BossBaseView::giveWay() {
    // the view goes aside with the fallen, and comes back with him
    constexpr double kComesBack = 2;  // seconds
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Renewed on every call while he is dead, so nothing folds or unfolds by itself until two
    // seconds after he has risen.
    if (me && me->isDead) staysUntil_ = Clock::seconds() + kComesBack, hasFallen_ = true;
    if (Clock::seconds() < staysUntil_) return;
    const auto unfold = [this] {
        seen_ = 0;
        Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold);
        // Set after the dispatch, since the listener in onEnter() takes every Unfold for the
        // player's and clears it.
        givesWay_ = true;
    };
    // who has risen far from him reads the way back
    if (std::exchange(hasFallen_, false) && folded_ && givesWay_ && !VisibleRect::isNarrow() && !hidesBoss())
        return unfold();
    // however he moves, it comes back when he has gone
    const bool asks = asksPlayer(), hides = !asks && (folded_ ? ElementsManager::curMapIsHaveBossExist() : hidesBoss());
    // A folded panel asks for a boss anywhere on the map, an open one just for those it covers. So
    // it doesn't open and close in turn while one walks past behind it.
    const bool mayStay = asks || (!hides && !VisibleRect::isNarrow());
    // There is something to do just when mayStay equals folded_: open and not allowed, or folded
    // and allowed. A pointing hand or a hidden boss acts at once. Otherwise it takes five calls in
    // a row, so on a narrow screen the fifth second folds it.
    if (!givesWay_ || mayStay != folded_) {
        seen_ = 0;
    } else if (asks || hides || ++seen_ >= kUntilRead) {
        if (folded_) return unfold();
        seen_ = 0;
        fold();
    }
}
