/*
 * Points at a button or place with a glow, shrinking rings, a moving hand and a bubble of words,
 * and may count down to its own removal. All of it is laid out around kTarget, the middle of the
 * node, so whoever adds it only places the node. On entering, build() settles the target's size
 * and the hand's side before addBubble() and placeOf() use them. A countdown adds a bubble of its
 * own through the same path.
 */
#include "gamecore/common/GuideTip.h"

#include <algorithm>
#include <array>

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
constexpr float kTail = 14, kMargin = 14, kWidest = 220, kFontSize = 20, kHand = 40, kRoomBelow = 50;

/// Words without their spaces and markup.
std::string bare(const std::string& text) {
    // Used only to compare words. A tag that is never closed swallows the rest of the text.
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
// Delay and shrinking add up to 1 s in each row, so all cycles last equally long and the rings
// stay in step however often they repeat: the later pair starts 0.4 s after the first and vanishes
// with it.
constexpr Ring kRings[] = {{1, 1, 0, 0}, {0.9f, 1, 0, 0}, {1, 0.6f, 0.4f, 20}, {0.9f, 0.6f, 0.4f, 20}};
}  // namespace

GuideTip::GuideTip(Options o) : Node(Size{200, 200}), options_(std::move(o)) {
    setName("guideTip");
    setAnchorPoint({0.5f, 0.5f});
    // The touch is neither claimed nor swallowed, so what lies under the tip can still get it.
    if (options_.touchEnable)
        setTouch({.began =
                      [this](const Touch&) {
                          removeSelf();
                          return false;
                      },
                  .swallow = false});
}

/// The button or row that it speaks of, if it does not mark a mere place.
const Node* GuideTip::getMarked() const {
    // Anything larger is taken for a page. Null makes build() assume a place of 40 by 40 and
    // compare no words. Without a control there must be a parent.
    constexpr Size kLargest{460, 130};
    const Node* node = options_.control ? options_.control : getParent();
    const Size size = node->getContentSize();
    const Vec2 aside = options_.control ? Vec2{} : getPosition() - node->getBox().center();
    const bool isMarked = size.width > 0 && size.width <= kLargest.width && size.height <= kLargest.height &&
                          std::abs(aside.x) < 20 && std::abs(aside.y) < 20;
    return isMarked ? node : nullptr;
}

void GuideTip::build() {
    const Node* marked = getMarked();
    // A reference, so that the size found here is kept in options_, where placeOf() reads it. A
    // size from the caller stays.
    Size& around = options_.around;
    if (around.width <= 0) around = marked ? marked->getContentSize() : kAnything;
    // the finger touches a lower corner, so that what stands on the button can be read; the hand comes from the middle
    // of the screen, never from beyond its edge
    side_ = toScreen()(kTarget).x > VisibleRect::center().x ? -1 : 1;
    const bool isLow = toScreen()(kTarget).y - around.height / 2 < kRoomBelow;  // then it comes from beside
    // A button of 120 by 50 has the finger 42 aside and 11 below its middle. The least value of 4
    // keeps it on the right side of tiny targets.
    const float halfWidth = std::max(around.width / 2 - (isLow ? 4 : 18), 4.f);
    const Vec2 finger = kTarget + Vec2{side_ * halfWidth, isLow ? 0 : -std::max(around.height / 2 - 14, 4.f)};
    Node* glow = addChild(ui::newAnimation("#guide01/%05d.png", 7, 0.18f), kTarget);
    glow->setName("guideLight");
    glow->setAdditive(true);
    for (const Ring& ring : kRings) {
        Node* node = addChild(ui::newSpr("#common/guidescale.png"), kTarget);
        if (!node) break;
        node->setName("guideLight");
        node->setAdditive(true);
        node->setRotation(ring.turn);
        node->setScale(0);
        node->setOpacity(0);
        // The ring takes its full size while unseen, fades in within 0.2 s and then shrinks onto
        // the target.
        node->runAction(action::forever(action::sequence(
            action::wait(ring.delay + 1.5f), action::fadeOut(0), action::wait(0.45f),
            action::together(action::scaleTo(0, ring.scale), action::fadeIn(0.2f)), action::scaleTo(ring.seconds, 0))));
    }
    if (Node* hand = options_.noGesture ? nullptr : addChild(ui::newSpr("#common/guidegesture.png"), 2)) {
        const Vec2 away = isLow ? Vec2{side_ * 30, 0} : Vec2{side_ * 22, -20};
        hand->setPosition(finger + away);
        hand->setScale(-side_, 1);
        hand->setRotation(isLow ? 0 : side_ * 45);
        // The two moves cancel each other, so the hand does not wander off however often they
        // repeat.
        hand->runAction(action::forever(action::sequence(action::moveBy(0.45f, away * 0.4f, Ease::SineOut),
                                                         action::moveBy(0.3f, away * -0.4f, Ease::SineIn))));
    }
    const std::string say = bare(options_.say), own = marked ? bare(marked->getText()) : "";
    // A bubble that only repeats the button is left out: "点击领取" contains its "领取". A button
    // without text keeps its bubble, as there is nothing to compare.
    const bool repeats =
        !own.empty() && (say.find(own) != std::string::npos || own.find(say) != std::string::npos || say == "点击这里");
    if (!say.empty() && !repeats) addBubble(options_.say);
}

namespace {
using Dir = GuideTip::Dir;
bool isBeside(Dir dir) { return dir == Dir::Right || dir == Dir::Left; }
bool isLeft(Dir dir) { return dir == Dir::BelowLeft || dir == Dir::Left || dir == Dir::AboveLeft; }
bool isBelow(Dir dir) { return dir == Dir::BelowRight || dir == Dir::BelowLeft; }

/// The same one first, then those that change the least.
std::array<Dir, 6> othersFor(Dir dir) {
    using enum Dir;
    // The rank matters: addBubble() charges 12 for each step down this list, and the earlier of
    // two equals wins.
    switch (dir) {
        case BelowRight:
            return {BelowRight, BelowLeft, AboveRight, AboveLeft, Right, Left};
        case AboveRight:
            return {AboveRight, AboveLeft, BelowRight, BelowLeft, Right, Left};
        case BelowLeft:
            return {BelowLeft, BelowRight, AboveLeft, AboveRight, Left, Right};
        case AboveLeft:
            return {AboveLeft, AboveRight, BelowLeft, BelowRight, Left, Right};
        case Left:
            return {Left, AboveLeft, BelowLeft, Right, AboveRight, BelowRight};
        default:
            return {Right, AboveRight, BelowRight, Left, AboveLeft, BelowLeft};
    }
}
}  // namespace

/// Beside, above or below what it speaks of; below there is also the hand.
Vec2 GuideTip::placeOf(Dir dir, Size size) const {
    const float halfWidth = options_.around.width / 2, halfHeight = options_.around.height / 2;
    const float hand = options_.noGesture ? 0 : kHand;
    // On the hand's side a bubble beside the target moves 20 further out and 20 up, to leave room
    // for it.
    const bool towardsHand = isLeft(dir) == (side_ < 0);
    if (!isBeside(dir)) {
        // A wider bubble is shifted until one edge is flush with the target: 220 over 120 moves by
        // 50. A narrower one stays centred.
        const float away = std::max(size.width / 2 - halfWidth, 0.f);
        const float up = halfHeight + 4 + size.height / 2 + (isBelow(dir) ? hand : 0);
        return kTarget + Vec2{isLeft(dir) ? -away : away, isBelow(dir) ? -up : up};
    }
    const float away = halfWidth + 6 + (towardsHand ? hand / 2 : 0) + size.width / 2;
    return kTarget + Vec2{isLeft(dir) ? -away : away, towardsHand ? hand / 2 : 0};
}

HtmlLabel* GuideTip::addBubble(const std::string& say) {
    HtmlLabel::Options style{.fontSize = kFontSize, .color = Color::hex(0x17395f)};
    auto text = std::make_unique<HtmlLabel>(say, style);
    // Measured without a width first; only longer words are built again to wrap, so short ones
    // keep a narrow bubble.
    if (text->getContentSize().width > kWidest) {
        style.width = kWidest;
        text = std::make_unique<HtmlLabel>(say, style);
    }
    const Size words = text->getContentSize();
    const auto faceOf = [](Dir dir) {
        return Pictures::find(isBeside(dir) ? "#common/guidetalkleft.png" : "#common/guidetalkdown.png");
    };
    // Words of 100 by 24 need 142 by 52 beside the target, the tail's 14 included. The picture's
    // own size is the least; a missing picture sets none.
    const auto sizeOf = [&](Dir dir) {
        const PicturePtr face = faceOf(dir);
        const Size least = face ? face->size : Size{};
        const bool beside = isBeside(dir);
        return Size{std::max(least.width, words.width + 2 * kMargin + (beside ? kTail : 0)),
                    std::max(least.height, words.height + 2 * kMargin + (beside ? 0 : kTail))};
    };
    // where it is wanted, unless it would leave the screen there: the place from which it has to move least
    const Affine toScreen = this->toScreen();
    const Rect screen = VisibleRect::getVisibleRect();
    Dir dir = options_.dir;
    Vec2 middle = placeOf(dir, sizeOf(dir));
    if (screen.contains(toScreen(kTarget))) {  // else it is about to slide in
        constexpr float kRim = 4, kOtherPlace = 12;
        float least = 1e9f, order = 0;
        for (const Dir other : othersFor(options_.dir)) {
            const Size size = sizeOf(other);
            const Vec2 place = placeOf(other, size), at = toScreen(place);
            const Vec2 half{size.width / 2 + kRim, size.height / 2 + kRim};
            // How far the bubble must move to stay 4 within the screen. The inner maximum keeps
            // the upper bound from falling below the lower one, which clamp does not allow, when
            // the bubble is larger than the screen.
            const Vec2 moved = Vec2{std::clamp(at.x, half.x, std::max(half.x, screen.width - half.x)),
                                    std::clamp(at.y, half.y, std::max(half.y, screen.height - half.y))} -
                               at;
            // The wanted place may move a little before another is taken: a shift of 10 beats the
            // second place at 12, a shift of 30 loses to it.
            const float cost = moved.length() + kOtherPlace * order++;
            if (cost >= least) continue;
            least = cost, dir = other, middle = place + moved;
        }
    }
    const Size size = sizeOf(dir);
    auto face = std::make_unique<Sprite9>(faceOf(dir));
    face->setContentSize(size);
    // One picture serves both sides by mirroring. The words hang on the bubble and not on the
    // picture, or they would be mirrored, too.
    face->setScale(isLeft(dir) ? -1 : 1, isBelow(dir) ? -1 : 1);
    Node* bubble = addChild(ui::newNode(size), middle);
    bubble->setAnchorPoint({0.5f, 0.5f});
    bubble->addChild(std::move(face), {size.width / 2, size.height / 2});
    // Half of this shifts the words by 7 away from the tail, into the middle of what remains.
    const Vec2 tail = isBeside(dir) ? Vec2{isLeft(dir) ? -kTail : kTail, 0} : Vec2{0, isBelow(dir) ? -kTail : kTail};
    return bubble->addChild(std::move(text), (Vec2{size.width, size.height} + tail) / 2);
}

void GuideTip::onEnter() {
    Node::onEnter();
    // A tip that enters again keeps the children it has.
    if (getChildren().empty()) build();
    if (options_.cdTime <= 0) return;
    HtmlLabel* label = options_.noLabel ? nullptr : addBubble(std::to_string(options_.cdTime) + options_.cdText);
    TimerManager::every(scope, 1, [this, label](float) {
        // From 3 it shows 3, 2 and 1, and the third tick ends it. This goes on without a label,
        // too.
        if (--options_.cdTime > 0) {
            if (label) label->setString(std::to_string(options_.cdTime) + options_.cdText);
            return;
        }
        // The callback may remove the tip, so it is only removed here if it still exists.
        const Ref<GuideTip> self(this);
        if (const auto fn = options_.cdDone) fn();
        if (self) self->removeSelf();
    });
}

/// What a window covers needs no pointing at.
void GuideTip::visit(Painter& painter) {
    // Only tips under uiLayer are hidden while a panel is open; one that hangs elsewhere, as
    // within a panel, reaches no such ancestor and is drawn. Hiding skips the drawing alone and
    // removes nothing.
    const Node* under = getParent();
    while (under && under != LayerManager().uiLayer) under = under->getParent();
    if (!under || !PanelManager::hasView()) Node::visit(painter);
}
