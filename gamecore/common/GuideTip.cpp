#include "gamecore/common/GuideTip.h"

#include "engine/node/Action.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Vec2 kTarget{100, 100};

/// Where the bubble's left middle stands. Its tail takes kTail of its width or height.
struct Bubble {
    const char* picture;
    bool flipX, flipY;
    Vec2 at;
};
constexpr const char *kDown = "#common/guidetalkdown.png", *kLeft = "#common/guidetalkleft.png";
constexpr Bubble kBubbles[] = {{kDown, false, true, {85, 35}},    {kLeft, false, false, {125, 100}},
                               {kDown, false, false, {85, 155}},  {kDown, true, true, {-80, 35}},
                               {kLeft, true, false, {-145, 100}}, {kDown, true, false, {-75, 150}}};
constexpr float kTail = 14, kMargin = 14, kWidest = 180;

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
        hand->runAction(
            action::forever(action::sequence(action::together(action::fadeTo(0.6f, 128), action::scaleTo(0.6f, 0.8f)),
                                             action::together(action::fadeIn(0), action::scaleTo(0, 1)))));
    if (!options_.say.empty()) addBubble(options_.say);
    if (options_.touchEnable)
        setTouch({.began =
                      [this](const Touch&) {
                          removeSelf();
                          return false;
                      },
                  .swallow = false});
}

HtmlLabel* GuideTip::addBubble(const std::string& say) {
    const Bubble& look = kBubbles[size_t(options_.dir) - 1];
    HtmlLabel::Options style{.fontSize = 16, .color = Color::hex(0x17395f)};
    auto text = std::make_unique<HtmlLabel>(say, style);
    if (text->getContentSize().width > kWidest) {
        style.width = kWidest;
        text = std::make_unique<HtmlLabel>(say, style);
    }
    auto face = std::make_unique<Sprite9>(Pictures::find(look.picture));
    const bool below = look.picture == kDown;
    const Size own = face->getContentSize(), words = text->getContentSize();
    const Size size{std::max(own.width, words.width + 2 * kMargin + (below ? 0 : kTail)),
                    std::max(own.height, words.height + 2 * kMargin + (below ? kTail : 0))};
    face->setContentSize(size);
    face->setScale(look.flipX ? -1 : 1, look.flipY ? -1 : 1);
    // a larger bubble grows away from the finger
    const float wider = size.width - own.width, higher = size.height - own.height;
    const Vec2 shift{look.flipX ? -wider : 0, below ? (look.flipY ? -higher : higher) / 2 : 0};
    Node* bubble = addChild(ui::newNode(size), look.at + shift);
    bubble->setAnchorPoint({0, 0.5f});
    bubble->addChild(std::move(face), {size.width / 2, size.height / 2});
    const Vec2 tail = below ? Vec2{0, look.flipY ? -kTail : kTail} : Vec2{look.flipX ? -kTail : kTail, 0};
    return bubble->addChild(std::move(text), (Vec2{size.width, size.height} + tail) / 2);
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
