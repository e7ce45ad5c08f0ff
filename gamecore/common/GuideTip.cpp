#include "gamecore/common/GuideTip.h"

#include "engine/node/Action.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Vec2 kTarget{100, 100};

/// The bubble's left middle, and its text's within it.
struct Bubble {
    const char* picture;
    bool flipX, flipY;
    Vec2 at, text;
};
constexpr const char *kDown = "#common/guidetalkdown.png", *kLeft = "#common/guidetalkleft.png";
constexpr Bubble kBubbles[] = {{kDown, false, true, {85, 35}, {20, 30}},   {kLeft, false, false, {125, 100}, {50, 30}},
                               {kDown, false, false, {85, 155}, {20, 45}}, {kDown, true, true, {-80, 35}, {20, 30}},
                               {kLeft, true, false, {-145, 100}, {20, 30}}, {kDown, true, false, {-75, 150}, {20, 45}}};

struct Ring {
    float scale, seconds, delay, turn;
};
constexpr Ring kRings[] = {{1, 1, 0, 0}, {0.9f, 1, 0, 0}, {1, 0.6f, 0.4f, 20}, {0.9f, 0.6f, 0.4f, 20}};
}  // namespace

GuideTip::GuideTip(Options o) : Node(Size{200, 200}), options_(std::move(o)) {
    setName("guideTip");
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newAnimation("#guide01/%05d.png", 7, 0.18f), kTarget)->setAdditive(true);
    for (const Ring& ring : kRings) {
        Node* node = addChild(ui::newSpr("#common/guidescale.png"), kTarget + Vec2{1.3f, -4.8f});
        if (!node) break;
        node->setAdditive(true);
        node->setRotation(ring.turn);
        node->setScale(0);
        node->setOpacity(0);
        node->runAction(action::forever(action::sequence(
            action::wait(ring.delay + 1.5f), action::fadeOut(0), action::wait(0.45f),
            action::together(action::scaleTo(0, ring.scale), action::fadeIn(0.2f)), action::scaleTo(ring.seconds, 0))));
    }
    if (Node* hand = options_.noGesture ? nullptr : addChild(ui::newSpr("#common/guidegesture.png"), {90, 80}))
        hand->runAction(action::forever(action::sequence(action::together(action::fadeTo(0.6f, 128), action::scaleTo(0.6f, 0.8f)),
                                                         action::together(action::fadeIn(0), action::scaleTo(0, 1)))));
    if (!options_.say.empty()) addBubble(options_.say);
    if (options_.touchEnable)
        setTouch({.began = [this](const Touch&) {
            removeSelf();
            return false;
        }});
}

HtmlLabel* GuideTip::addBubble(const std::string& say) {
    const Bubble& look = kBubbles[size_t(options_.dir) - 1];
    auto text = std::make_unique<HtmlLabel>(say, HtmlLabel::Options{.fontSize = 16, .color = Color::hex(0x17395f)});
    if (text->getContentSize().width > 180)
        text = std::make_unique<HtmlLabel>(say, HtmlLabel::Options{.width = 180, .fontSize = 16, .color = Color::hex(0x17395f)});
    auto face = std::make_unique<Sprite9>(Pictures::find(look.picture));
    const Size own = face->getContentSize(), words = text->getContentSize();
    const Size size{std::max(own.width, words.width + own.width - 100), std::max(own.height, words.height + own.height - 30)};
    face->setContentSize(size);
    face->setScale(look.flipX ? -1 : 1, look.flipY ? -1 : 1);
    // a larger bubble grows away from the finger
    const Vec2 grown{size.width - own.width, size.height - own.height};
    const Vec2 left = look.at - Vec2{look.flipX ? grown.x : 0, look.picture == kLeft ? 0 : (look.flipY ? grown.y : -grown.y) / 2};
    Node* bubble = addChild(ui::newNode(size), left);
    bubble->setAnchorPoint({0, 0.5f});
    bubble->addChild(std::move(face), {size.width / 2, size.height / 2});
    text->setAnchorPoint({0, 0.5f});
    return bubble->addChild(std::move(text), look.text + Vec2{0, grown.y / 2});
}

void GuideTip::onEnter() {
    Node::onEnter();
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
