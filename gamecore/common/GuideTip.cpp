#include "gamecore/common/GuideTip.h"

#include <algorithm>

#include "engine/node/Action.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr Vec2 kTarget{100, 100};
constexpr Size kAnything{40, 40};  // how large a place is that is no button
constexpr float kTail = 14, kMargin = 14, kWidest = 220, kFontSize = 20, kHand = 40;

/// Words without their spaces and markup.
std::string bare(const std::string& text) {
    std::string words;
    bool isMarkup = false;
    for (const char c : text) {
        if (c == '<') isMarkup = true;
        if (!isMarkup && c != ' ') words += c;
        if (c == '>') isMarkup = false;
    }
    return words;
}

struct Ring {
    float scale, seconds, delay, turn;
};
constexpr Ring kRings[] = {{1, 1, 0, 0}, {0.9f, 1, 0, 0}, {1, 0.6f, 0.4f, 20}, {0.9f, 0.6f, 0.4f, 20}};
}  // namespace

GuideTip::GuideTip(Options o) : Node(Size{200, 200}), options_(std::move(o)) {
    setName("guideTip");
    setAnchorPoint({0.5f, 0.5f});
    if (options_.touchEnable)
        setTouch({.began =
                      [this](const Touch&) {
                          removeSelf();
                          return false;
                      },
                  .swallow = false});
}

/// The button whose middle it marks, if it does.
static const UIButton* markedButton(const Node& tip) {
    const auto* button = dynamic_cast<const UIButton*>(tip.getParent());
    if (!button) return nullptr;
    const Vec2 aside = tip.getPosition() - button->getBox().center();
    return std::abs(aside.x) < 20 && std::abs(aside.y) < 20 ? button : nullptr;
}

void GuideTip::build() {
    const UIButton* button = markedButton(*this);
    around_ = button ? button->getContentSize() : kAnything;
    // the finger touches a lower corner, so that what stands on the button can be read; the hand comes from the middle
    // of the screen, never from beyond its edge
    side_ = toScreen()(kTarget).x > VisibleRect::center().x ? -1 : 1;
    const Vec2 finger =
        kTarget + Vec2{side_ * std::max(around_.width / 2 - 18, 4.f), -std::max(around_.height / 2 - 14, 4.f)};
    addChild(ui::newAnimation("#guide01/%05d.png", 7, 0.18f), kTarget)->setAdditive(true);
    for (const Ring& ring : kRings) {
        Node* node = addChild(ui::newSpr("#common/guidescale.png"), kTarget);
        if (!node) break;
        node->setAdditive(true);
        node->setRotation(ring.turn);
        node->setScale(0);
        node->setOpacity(0);
        node->runAction(action::forever(action::sequence(
            action::wait(ring.delay + 1.5f), action::fadeOut(0), action::wait(0.45f),
            action::together(action::scaleTo(0, ring.scale), action::fadeIn(0.2f)), action::scaleTo(ring.seconds, 0))));
    }
    if (Node* hand = options_.noGesture ? nullptr : addChild(ui::newSpr("#common/guidegesture.png"), 2)) {
        hand->setPosition(finger + Vec2{side_ * 22, -20});
        hand->setScale(-side_, 1);
        hand->setRotation(side_ * 45);
        hand->runAction(action::forever(action::sequence(action::moveBy(0.45f, {side_ * 9, -9}, Ease::SineOut),
                                                         action::moveBy(0.3f, {side_ * -9, 9}, Ease::SineIn))));
    }
    const std::string say = bare(options_.say), own = button ? bare(button->getText()) : "";
    const bool repeats = !own.empty() && (say.find(own) != std::string::npos || own.find(say) != std::string::npos ||
                                          say == "点击这里");
    if (!say.empty() && !repeats) addBubble(options_.say);
}

HtmlLabel* GuideTip::addBubble(const std::string& say) {
    HtmlLabel::Options style{.fontSize = kFontSize, .color = Color::hex(0x17395f)};
    auto text = std::make_unique<HtmlLabel>(say, style);
    if (text->getContentSize().width > kWidest) {
        style.width = kWidest;
        text = std::make_unique<HtmlLabel>(say, style);
    }
    using enum Dir;
    const Dir dir = options_.dir;
    const bool beside = dir == Right || dir == Left, toTheLeft = dir == BelowLeft || dir == Left || dir == AboveLeft,
               below = dir == BelowRight || dir == BelowLeft;
    auto face = std::make_unique<Sprite9>(
        Pictures::find(beside ? "#common/guidetalkleft.png" : "#common/guidetalkdown.png"));
    const Size own = face->getContentSize(), words = text->getContentSize();
    const Size size{std::max(own.width, words.width + 2 * kMargin + (beside ? kTail : 0)),
                    std::max(own.height, words.height + 2 * kMargin + (beside ? 0 : kTail))};
    face->setContentSize(size);
    face->setScale(toTheLeft ? -1 : 1, below ? -1 : 1);
    // beside, above or below what it speaks of; below there is also the hand
    const float halfWidth = around_.width / 2, halfHeight = around_.height / 2;
    const float hand = options_.noGesture ? 0 : kHand;
    const bool towardsHand = toTheLeft == (side_ < 0);
    const float away = beside ? halfWidth + 6 + (towardsHand ? hand / 2 : 0) + size.width / 2
                              : std::max(size.width / 2 - halfWidth, 0.f);
    const float up = beside ? (towardsHand ? hand / 2 : 0) : halfHeight + 4 + size.height / 2 + (below ? hand : 0);
    Node* bubble =
        addChild(ui::newNode(size), kTarget + Vec2{toTheLeft ? -away : away, below ? -up : up});
    bubble->setAnchorPoint({0.5f, 0.5f});
    bubble->addChild(std::move(face), {size.width / 2, size.height / 2});
    const Vec2 tail = beside ? Vec2{toTheLeft ? -kTail : kTail, 0} : Vec2{0, below ? -kTail : kTail};
    return bubble->addChild(std::move(text), (Vec2{size.width, size.height} + tail) / 2);
}

void GuideTip::onEnter() {
    Node::onEnter();
    if (getChildren().empty()) build();
    if (options_.cdTime <= 0) return;
    HtmlLabel* label = options_.noLabel ? nullptr : addBubble(std::to_string(options_.cdTime) + options_.cdText);
    TimerManager::every(scope, 1, [this, label](float) {
        if (--options_.cdTime > 0) {
            if (label) label->setString(std::to_string(options_.cdTime) + options_.cdText);
            return;
        }
        const Ref<GuideTip> self(this);
        if (const auto fn = options_.cdDone) fn();
        if (self) self->removeSelf();
    });
}

/// What a window covers needs no pointing at.
void GuideTip::visit(Painter& painter) {
    const Node* under = getParent();
    while (under && under != LayerManager().uiLayer) under = under->getParent();
    if (!under || !PanelManager::hasView()) Node::visit(painter);
}
