#include "gamecore/common/tell/GuideTip.h"

#include <algorithm>
#include <array>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "engine/node/ScrollArea.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/common/tell/TalkLayer.h"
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
constexpr Size kAnything{40, 40};    // how large a place is that is no button
constexpr float kShaded = 1 / 20.f;  // what a button in the shade around the marked one counts
constexpr float kTail = 14, kMargin = 14, kWidest = 220, kFontSize = 20, kHintFont = 17, kHand = 40, kWholeHand = 82,
                kShade = 1.12f;  // of the hand, around it

/// Whether a button says by itself what is said of it: "领取奖励" needs no "点击领取".
bool repeats(std::string_view say, std::string_view own) {
    constexpr std::string_view kTap = "点击";
    if (own.empty()) return false;
    if (say.starts_with(kTap)) say.remove_prefix(kTap.size());
    return say == "这里" || say.find(own) != say.npos || own.find(say) != own.npos;
}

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

/// Those on the screen, the first one first.
std::vector<const GuideTip*>& allTips() { return singleton<std::vector<const GuideTip*>>(); }

/// Brighter than all the gold around it, and dark at its edge.
Owned<Node> newHand() {
    constexpr const char* kPicture = "#common/guidegesture.png";
    auto hand = ui::newSpr(kPicture);
    const Vec2 middle = hand->getBox().center();
    Sprite* shade = hand->addChild(ui::newSpr(kPicture), middle, -1);
    shade->setColor({30, 8, 0, 220});
    shade->setScale(kShade);
    Sprite* shine = hand->addChild(ui::newSpr(kPicture), middle, 1);
    shine->setAdditive(true);
    shine->setOpacity(170);
    return hand;
}

/// Rings and sparks.
Owned<Node> newLight() {
    auto light = ui::newNode({});
    light->setName("guideLight");
    if (Node* glow = light->addChild(ui::newAnimation("#guide01/%05d.png", 7, 0.18f))) glow->setAdditive(true);
    for (const Ring& ring : kRings) {
        Node* node = light->addChild(ui::newNode({}));
        // a dark one below, or it would be lost on bright ground
        Node* shade = node->addChild(ui::newSpr("#common/guidescale.png"));
        shade->setColor({60, 20, 0, 150});
        shade->setScale(1.06f);
        node->addChild(ui::newSpr("#common/guidescale.png"))->setAdditive(true);
        node->setRotation(ring.turn);
        node->setScale(0);
        node->setOpacity(0);
        node->runAction(action::forever(action::sequence(
            action::wait(ring.delay + 1.5f), action::fadeOut(0), action::wait(0.45f),
            action::together(action::scaleTo(0, ring.scale), action::fadeIn(0.2f)), action::scaleTo(ring.seconds, 0))));
    }
    return light;
}

/// A shade over all but one button among many, so that one looks at it first.
class Surround : public Node {
public:
    explicit Surround(float clear) {
        constexpr int kSides = 48;
        constexpr std::pair<float, uint8_t> kRings[] = {
            {0, 0}, {14, 130}, {4000, 130}};  // outside what is clear, beyond any screen
        for (const auto& [out, alpha] : kRings)
            for (int i = 0; i <= kSides; ++i) {
                const float angle = float(i) * 6.2831853f / kSides;
                const auto at = uint16_t(net_.size());
                net_.push_back(
                    {.at = Vec2{std::cos(angle), std::sin(angle)} * (clear + out), .color = {8, 6, 14, alpha}});
                if (out > 0 && i > 0) {
                    const auto inner = uint16_t(at - kSides - 1);
                    triangles_.insert(triangles_.end(),
                                      {uint16_t(inner - 1), inner, at, uint16_t(inner - 1), at, uint16_t(at - 1)});
                }
            }
    }
    void draw(Painter& painter) override { painter.triangles(nullptr, net_, triangles_); }

private:
    std::vector<Painter::Vertex> net_;
    std::vector<uint16_t> triangles_;
};

/// Draws a part of a window after all the others.
class Uppermost : public Node {
public:
    explicit Uppermost(Ref<> part, std::function<void(Painter&)> draw)
        : part_(std::move(part)), draw_(std::move(draw)) {}
    void visit(Painter& painter) override {
        if (!part_ || !part_->isShown()) return;
        const Painter::State outside =
            painter.enter(getParent()->toScreen().inverse() * part_->getParent()->toScreen(), 255, false, false);
        draw_(painter);
        painter.leave(outside);
    }

private:
    Ref<> part_;
    std::function<void(Painter&)> draw_;
};

Rect placeMarked(Size around, float further = 0) {
    return {kTarget.x - around.width / 2 - further, kTarget.y - around.height / 2 - further, around.width + 2 * further,
            around.height + 2 * further};
}
float areaOf(const Rect& r) { return std::max(0.f, r.width) * std::max(0.f, r.height); }
}  // namespace

/// What lies around a tip, in its coordinates.
struct GuideTip::Ground {
    struct Told {
        Rect box;
        float weight = 1;
    };
    std::vector<Told> told;  // what somebody wants to press, and above all what he wants to read
    Rect window, screen;     // no window: none
    Rect page;               // of the window, within its frame and beside its scroll bars
    Rect glass;              // with the edges that words and buttons keep off

    /// A hand may come from the edge, but for the round corners.
    Rect roomFor(float y, float half) const {
        constexpr float kCorner = 70;
        return y - half > glass.y + kCorner && y + half < glass.top() - kCorner ? glass : screen;
    }

    /// What a list has scrolled away drives nobody off.
    void look(const Node& in, const Affine& toTip, Rect seen) {
        constexpr float kLargest = 240, kWords = 10, kName = 22, kLand = 0.2f;
        if (!in.isVisible() || in.getOpacity() == 0 || dynamic_cast<const GuideTip*>(&in)) return;
        // a bubble would rather lie on buttons than on words that are gone before it
        constexpr std::string_view kPassing[] = {"notice", "autoWayTip", NewsLane::kStrength, NewsLane::kAttributes,
                                                 NewsLane::kGained};
        if (std::ranges::any_of(kPassing, [&](auto name) { return in.getName().starts_with(name); })) return;
        if (dynamic_cast<const ClipNode*>(&in)) seen = seen.cutBy((toTip * in.toScreen()).box(in.getBox()));
        const auto tell = [&](Rect box, float weight) {
            if (const Rect part = (toTip * in.toScreen()).box(box).cutBy(seen); areaOf(part) > 0)
                told.push_back({part, weight});
        };
        const Size size = in.getContentSize();
        const bool isPressed =  // of a list only where something lies in it
            in.getTouch() && !dynamic_cast<const ScrollArea*>(&in) && areaOf(in.getBox()) > 0 &&
            size.width < 2 * kLargest && size.height < kLargest;
        const bool isRead = !in.getText().empty() && in.getChildren().empty();
        const bool isLookedAt = in.getName() == kSpared;
        if (isPressed || isRead || isLookedAt) tell(in.getBox(), isRead ? kWords : 1);
        if (isPressed && window.width <= 0)  // on the main screen names are painted along the foot of their button
            tell({0, 0, size.width, std::min(size.height, kName)}, kWords);
        const size_t first = told.size();
        for (auto& child : in.getChildren()) look(*child, toTip, seen);
        if (&in != LayerManager().sceneLayer) return;
        // names in the land drive no hand onto another button
        for (size_t i = first; i < told.size(); ++i) told[i].weight = kLand;
    }
    /// In points that one would rather move something.
    float costOf(const Rect& box, float hidden, float outside) const {
        constexpr float kUnseen = 1 / 4.f, kWholly = 4;  // a corner of something is soon given up, not all of it
        constexpr float kAir = 8;                        // what all but touches a neighbour looks wedged
        const Rect near{box.x - kAir, box.y - kAir, box.width + 2 * kAir, box.height + 2 * kAir};
        float cost = (areaOf(box) - areaOf(box.cutBy(screen))) * kUnseen;
        for (const Told& other : told)
            if (const float part = areaOf((other.weight > 1 ? box : near).cutBy(other.box)); part > 0)
                cost += part * other.weight * hidden * (1 + kWholly * part / areaOf(other.box));
        if (window.width > 0) cost += (areaOf(box) - areaOf(box.cutBy(window))) * outside;
        return cost;
    }
};

GuideTip::Dir GuideTip::directionAt(Vec2 at) {
    using enum Dir;
    const Rect screen = VisibleRect::getVisibleRect();
    const bool right = at.x > screen.width / 2;
    if (at.y >= screen.height * 2 / 3) return right ? Left : BelowRight;
    if (at.y <= screen.height / 3) return right ? AboveLeft : AboveRight;
    return right ? BelowLeft : Right;
}

GuideTip::GuideTip(Options o) : Node(Size{200, 200}), options_(std::move(o)) {
    setName("guideTip");
    setAnchorPoint({0.5f, 0.5f});
    if (options_.touchEnable)
        setTouch({.began =
                      [this](const Touch&) {
                          if (isTurn()) removeSelf();
                          return false;
                      },
                  .swallow = false});
}

/// The button or row that it speaks of, if it does not mark a mere place.
const Node* GuideTip::getMarked() const {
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
    Size& around = options_.around;
    if (around.width <= 0) around = marked ? marked->getContentSize() : kAnything;
    if (!options_.noGesture) hand_ = addChild(newHand(), 2);
    constexpr float kLightOf = 90, kLeastLight = 0.6f;  // so high is what the light was drawn for
    addChild(newLight(), kTarget, -1)->setScale(std::clamp(around.height / kLightOf, kLeastLight, 1.f));
    const auto isAmongActivities = [marked] {
        const Node* row = marked;
        while (row && row->getName() != "MainUIActivityView") row = row->getParent();
        return row != nullptr;
    };
    if (hand_ && isAmongActivities())
        shade_ = addChild(make<Surround>(std::max(around.width, around.height) / 2), kTarget, -2);
    const std::string say = bare(options_.say);
    if (!say.empty() && !repeats(say, marked ? bare(marked->getText()) : "")) addBubble(options_.say);
    arrange();
    // once more when all around it stands where it belongs, and when what it stands in has unfolded to its full size
    TimerManager::every(scope, 0.2f, [this, before = 0.f](float) mutable {
        const float scale = toScreen().box({0, 0, 1, 1}).width;
        if (std::abs(scale - std::exchange(before, scale)) > 0.01f) arrange();
    });
    Clock::beforeDraw([self = Ref<GuideTip>(this)] {
        if (!self || !self->isOnScreen()) return;
        self->rise();
        self->arrange();
    });
}

/// Neither the tabs nor the cells around its target lie over what it says.
void GuideTip::rise() {
    constexpr int kOverAll = 1000;
    Node* ground = const_cast<StackedWindow*>(getWindow());
    if (options_.control || over_ || (!ground && options_.noGesture)) return;
    if (!ground) {  // the main screen, or what lies over it with a veil of its own
        const auto& layers = LayerManager();
        ground = getParent();
        while (ground != layers.uiLayer && ground->getParent() && ground->getParent() != layers.windowLayer &&
               ground->getParent() != layers.topLayer)
            ground = ground->getParent();
        if (!ground->getParent() || ground == getParent()) ground = layers.uiLayer;
    }
    over_ = ground->addChild(make<Uppermost>(Ref<>(this),
                                             [this](Painter& painter) {
                                                 if (isTurn()) Node::visit(painter);
                                             }),
                             kOverAll);
}

void GuideTip::arrange() {
    const Affine toScreen = this->toScreen(), toTip = toScreen.inverse();
    const Node* window = getWindow();
    Rect free = VisibleRect::getVisibleRect();
    const Rect glass = toTip.box(free);
    free.x += VisibleRect::side(), free.width -= 2 * VisibleRect::side();
    Ground ground{.screen = toTip.box(free), .glass = glass};
    if (ground.screen.contains(kTarget)) {  // else it is about to slide in
        if (window) {
            constexpr float kFrame = 36;
            const Rect box = window->getBox();
            ground.window = (toTip * window->toScreen()).box(box);
            ground.page = (toTip * window->toScreen())
                              .box({box.x + kFrame, box.y + kFrame, box.width - 2 * kFrame, box.height - 2 * kFrame});
        }
        // who walks by while a mere hint appears is gone while it is read
        const Node& game = options_.noGesture ? *LayerManager().uiLayer : Screen::root();
        ground.look(window ? *window : game, toTip, glass);
    }
    if (hand_) chooseHand(ground);
    for (Node* bubble : bubbles_) {
        const Place place = placeFor(*bubble, ground);
        show(*bubble, place);
        ground.told.push_back({place.box});
    }
}

/// The finger touches a lower corner, so that what stands on the button can be read, or an end of it, or an upper
/// corner where words stand below. Between neighbours it comes straight from below or above. The hand comes from the
/// middle of the screen where nothing speaks against it, also not the place that it leaves to the bubbles. All of it
/// stays on the screen.
void GuideTip::chooseHand(Ground& ground) {
    constexpr float kSize = 72, kOtherPlace = 12, kHidden = 1 / 4.f, kOutside = 1 / 40.f, kCut = 1000,
                    kOnFrame = 1 / 2.f;
    const float firmness = shade_ ? 6 / kShaded : 6;
    const Size& around = options_.around;
    const Rect own = placeMarked(around);
    const float middle = toScreen()(kTarget).x > VisibleRect::center().x ? -1 : 1;
    // on the main screen the name is painted along the foot of its button: the finger stays under it
    const Node* marked = getMarked();
    const float under = ground.window.width <= 0 && marked && marked->getText().empty() ? 16 : 0;
    // there its buttons stand so close that a whole hand would lie on the next one's name
    const float large = under > 0 ? 0.8f : 1, room = kSize * large;
    const auto fingerAt = [&](Vec2 from) {
        return kTarget +
               Vec2{from.x * std::max(around.width / 2 - (from.y != 0 ? 18 : 4), 4.f),
                    from.y * std::max(around.height / 2 - (from.x != 0 ? 14 : 5) + (from.y < 0 ? under : 0), 4.f)};
    };
    // at the very edge it reaches a little further over its button
    const auto inwards = [&](Vec2 centre, float half) {
        constexpr float kFurther = 18;
        const Rect room = ground.roomFor(centre.y, half);
        return Vec2{
            std::clamp(std::clamp(centre.x, room.x + half, room.right() - half) - centre.x, -kFurther, kFurther), 0};
    };
    const auto wayOf = [large](Vec2 from) {
        return (from.x == 0   ? Vec2{0, from.y * 30}
                : from.y != 0 ? Vec2{from.x * 22, from.y * 20}
                              : Vec2{from.x * 30, 0}) *
               large;
    };
    float least = 1e9f, order = 0;
    Vec2 best, at;
    Rect taken;
    for (const Vec2 from :
         {Vec2{middle, -1}, {-middle, -1}, {middle, 0}, {-middle, 0}, {middle, 1}, {-middle, 1}, {0, -1}, {0, 1}}) {
        handFrom_ = from;
        const float half =
            kShade * large * (from.x != 0 && from.y != 0 ? 54 : 39);  // of the picture, which must not leave the screen
        const Vec2 way = wayOf(from), finger = fingerAt(from) + inwards(fingerAt(from) + way, half),
                   centre = finger + way, palm = finger + way * 1.4f;  // as it swings
        const Rect box{palm.x - room / 2, palm.y - room / 2, room, room};
        const Rect all{centre.x - half, centre.y - half, 2 * half, 2 * half};
        float cost = ground.costOf(box, kHidden, kOutside) - areaOf(box.cutBy(own)) * kHidden +
                     (areaOf(all) - areaOf(all.cutBy(ground.roomFor(centre.y, half)))) * kCut + kOtherPlace * order++;
        if (ground.page.contains(kTarget)) cost += (areaOf(box) - areaOf(box.cutBy(ground.page))) * kOnFrame;
        const Rect firm{palm.x - room * 0.4f, palm.y - room * 0.4f, room * 0.8f, room * 0.8f};
        ground.told.push_back({firm, firmness});
        for (const Node* bubble : bubbles_) cost += placeFor(*bubble, ground).cost;
        ground.told.pop_back();
        // of a low button in a list the next row's lies right below
        constexpr float kLow = 60, kNextRow = 250;
        if (from.y != 0 && around.height < kLow && ground.window.width > 0) cost += kNextRow;
        if (cost < least) least = cost, best = from, at = centre, taken = firm;
    }
    ground.told.push_back({taken, firmness});
    handFrom_ = best;
    const Vec2 way = wayOf(best);
    hand_->stopAllActions();
    hand_->setPosition(at);
    const float mirrored = best.x != 0 ? best.x : middle;
    hand_->setScale(-mirrored * large, large);
    hand_->setRotation(-mirrored * best.y * (best.x != 0 ? 45 : 90));
    hand_->runAction(action::forever(action::sequence(action::moveBy(0.45f, way * 0.4f, Ease::SineOut),
                                                      action::moveBy(0.3f, way * -0.4f, Ease::SineIn))));
}

namespace {
using Dir = GuideTip::Dir;
bool isBeside(Dir dir) { return dir == Dir::Right || dir == Dir::Left; }
bool isLeft(Dir dir) { return dir == Dir::BelowLeft || dir == Dir::Left || dir == Dir::AboveLeft; }
bool isBelow(Dir dir) { return dir == Dir::BelowRight || dir == Dir::BelowLeft; }
bool isAbove(Dir dir) { return dir == Dir::AboveRight || dir == Dir::AboveLeft; }

/// The same one first, then those that change the least.
std::array<Dir, 6> othersFor(Dir dir) {
    using enum Dir;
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

/// Beside, above or below what it speaks of, and clear of the hand.
Vec2 GuideTip::placeOf(Dir dir, Size size) const {
    const float halfWidth = options_.around.width / 2, halfHeight = options_.around.height / 2;
    const bool towardsHand = hand_ && handFrom_.x != 0 && isLeft(dir) == (handFrom_.x < 0);
    const float hand = towardsHand && handFrom_.y != 0 ? kHand : 0;
    if (!isBeside(dir)) {
        constexpr float kTailFromEnd = 20;  // under the cuff
        // the hand seems to say it where both are on one side
        const bool isWithHand = hand > 0 && isBelow(dir) == (handFrom_.y < 0);
        const float away =
            isWithHand ? halfWidth + size.width / 2 - kTailFromEnd : std::max(size.width / 2 - halfWidth, 0.f);
        const bool isBehindHand = hand_ && handFrom_.x == 0 && isBelow(dir) == (handFrom_.y < 0);
        const float up = halfHeight + 4 + size.height / 2 + (isWithHand ? hand : 0) + (isBehindHand ? kWholeHand : 0);
        return kTarget + Vec2{isLeft(dir) ? -away : away, isBelow(dir) ? -up : up};
    }
    const float away = halfWidth + 6 + (towardsHand ? handFrom_.y != 0 ? hand / 2 : kHand * 1.6f : 0) + size.width / 2;
    return kTarget + Vec2{isLeft(dir) ? -away : away, towardsHand ? -handFrom_.y * hand / 2 : 0};
}

HtmlLabel* GuideTip::addBubble(const std::string& say) {
    // a mere hint leaves the land to those who stand there
    HtmlLabel::Options style{.fontSize = options_.noGesture ? kHintFont : kFontSize, .color = Color::hex(0x17395f)};
    auto text = std::make_unique<HtmlLabel>(say, style);
    if (text->getContentSize().width > kWidest) {
        style.width = kWidest;
        text = std::make_unique<HtmlLabel>(say, style);
    }
    Node* bubble = addChild(ui::newNode({}), kTarget, 3);  // over the hand, which may touch its rim
    bubble->setAnchorPoint({0.5f, 0.5f});
    bubble->addChild(std::make_unique<Sprite9>());
    auto* label = bubble->addChild(std::move(text));
    bubbles_.push_back(bubble);
    return label;
}

static Size sizeOf(const Node& bubble, Dir dir) {
    constexpr Size kLeast{96, 46};
    const Size words = bubble.getChildren().back()->getContentSize();
    const bool beside = isBeside(dir);
    return {std::max(kLeast.width, words.width + 2 * kMargin + (beside ? kTail : 0)),
            std::max(kLeast.height, words.height + 12 + (beside ? 0 : kTail))};
}

/// Where it is wanted, unless it would leave the window there or hide something: then the place that costs least.
GuideTip::Place GuideTip::placeFor(const Node& bubble, const Ground& ground) const {
    Place best{.dir = options_.dir, .cost = 1e9f};
    float order = 0;
    const Rect& screen = ground.screen;
    const Rect own = placeMarked(options_.around);
    for (const Dir dir : othersFor(options_.dir)) {
        // a hint wanted above the chat stays above it, however many lines that gets
        if (options_.noGesture && isAbove(options_.dir) && !isAbove(dir)) continue;
        constexpr float kRim = 4, kFrame = 22, kOtherPlace = 8, kHidden = 1 / 5.f, kOutside = 1 / 30.f, kOwn = 5;
        const Size size = sizeOf(bubble, dir);
        const Vec2 place = placeOf(dir, size) - Vec2{size.width, size.height} / 2;
        const Vec2 away = isBeside(dir) ? Vec2{isLeft(dir) ? -1.f : 1.f, 0} : Vec2{0, isBelow(dir) ? -1.f : 1.f};
        const float farthest = hand_ ? 10 : 100;
        for (float far = 0; far <= farthest; far += 5) {
            const Vec2 wanted = place + away * far;
            Rect box{wanted.x, wanted.y, size.width, size.height};
            if (screen.contains(kTarget)) {
                const bool isInWindow = ground.window.contains(kTarget);
                const Rect& across = isInWindow ? ground.window : screen;
                const float side = isInWindow ? kFrame : kRim, left = across.x + side, bottom = screen.y + kRim;
                box.x = std::clamp(box.x, left, std::max(left, across.right() - side - size.width));
                box.y = std::clamp(box.y, bottom, std::max(bottom, screen.top() - kRim - size.height));
            }
            // what speaks from afar seems to mean something nearer
            const float cost = far * far * 2 + (Vec2{box.x, box.y} - wanted).length() +
                               ground.costOf(box, shade_ ? kHidden * kShaded : kHidden, kOutside) + order +
                               (shade_ ? kOwn * areaOf(box.cutBy(own)) : 0);
            if (cost < best.cost) best = {box, dir, cost};
        }
        order += kOtherPlace;
    }
    return best;
}

void GuideTip::show(Node& bubble, const Place& place) const {
    auto& face = static_cast<Sprite9&>(*bubble.getChildren().front());
    const Dir dir = place.dir;
    const Size size = sizeOf(bubble, dir);
    bubble.setContentSize(size);
    bubble.setPosition(place.box.center());
    const Vec2 tail = isBeside(dir) ? Vec2{isLeft(dir) ? -kTail : kTail, 0} : Vec2{0, isBelow(dir) ? -kTail : kTail};
    const Vec2 words = (Vec2{size.width, size.height} + tail) / 2;
    bubble.getChildren().back()->setPosition(words);
    // from afar a tail would mean whatever lies between, unless that is the hand: then she says it
    constexpr float kNear = 40, kHalfHand = 44;
    const auto isByHand = [&] {
        const Vec2 hand = hand_->getPosition();
        return place.box.intersects({hand.x - kHalfHand, hand.y - kHalfHand, 2 * kHalfHand, 2 * kHalfHand});
    };
    const bool isNear = placeMarked(options_.around, kNear).intersects(place.box) || (hand_ && isByHand());
    const char* const picture = isBeside(dir) ? "#common/guidetalkleft.png" : "#common/guidetalkdown.png";
    face.setPicture(Pictures::find(isNear ? picture : "#common/guidetalk.png"));
    face.setContentSize(isNear ? size : Size{size.width - std::abs(tail.x), size.height - std::abs(tail.y)});
    face.setScale(isLeft(dir) ? -1 : 1, isBelow(dir) ? -1 : 1);
    face.setPosition(isNear ? Vec2{size.width, size.height} / 2 : words);
}

/// The words of what it marks once more, over the light.
void GuideTip::draw(Painter& painter) {
    const Node* marked = getMarked();
    if (!marked) return;
    const Painter::State outside =
        painter.enter(toScreen().inverse() * marked->toScreen(), marked->getOpacity(), marked->isGrey(), false);
    for (auto& part : marked->getChildren())
        if (part->getZ() >= 0 && part->getChildren().empty()) part->visit(painter);
    painter.leave(outside);
}

bool GuideTip::speaksIn(const Rect& onScreen) {
    return std::ranges::any_of(allTips(), [&](const GuideTip* tip) {
        return tip->isTurn() && std::ranges::any_of(tip->bubbles_, [&](const Node* bubble) {
                   return bubble->toScreen().box(bubble->getBox()).intersects(onScreen);
               });
    });
}

void GuideTip::onEnter() {
    Node::onEnter();
    allTips().push_back(this);
    if (getChildren().empty()) build();
    if (options_.waits) {
        const auto look = [this](float) { setVisible(!options_.waits()); };
        look(0);
        TimerManager::every(scope, 0, look);
    }
    if (options_.cdTime <= 0) return;
    HtmlLabel* label = options_.noLabel ? nullptr : addBubble(std::to_string(options_.cdTime) + options_.cdText);
    arrange();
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

void GuideTip::onExit() {
    std::erase(allTips(), this);
    if (over_) over_->removeSelf();
}

const StackedWindow* GuideTip::getWindow() const {
    const Node* node = options_.control ? options_.control : getParent();
    while (node && !dynamic_cast<const StackedWindow*>(node)) node = node->getParent();
    return static_cast<const StackedWindow*>(node);
}

/// What a window covers or a list has scrolled away needs no pointing at.
bool GuideTip::isInSight() const {
    if (!isShown()) return false;
    const Vec2 at = toScreen()(kTarget);
    const Node* under = getParent();
    for (; under && under != LayerManager().uiLayer; under = under->getParent())
        if (!under->passesTouch(at)) return false;
    const StackedWindow *window = getWindow(), *top = nullptr;
    bool isStacked = false;  // a card at the edge stands below all windows
    PanelManager::eachView([&](StackedWindow& w) { top = &w, isStacked |= &w == window; });
    return isStacked ? window == top : (!window && !under) || !top;
}

/// The guide of the quests first, then what counts down, then hands, then mere hints.
int GuideTip::getRank() const {
    return options_.control ? 0 : options_.cdTime > 0 && !options_.noLabel ? 1 : options_.noGesture ? 3 : 2;
}

bool GuideTip::isTurn() const {
    if (options_.noGesture && !TalkLayer::isPeace()) return false;  // a mere hint
    const GuideTip* first = nullptr;
    for (const GuideTip* tip : allTips())
        if (tip->isInSight() && (!first || tip->getRank() < first->getRank())) first = tip;
    return first == this;
}

void GuideTip::visit(Painter& painter) {
    if (!over_ && isTurn()) Node::visit(painter);
}

std::optional<Vec2> GuideTip::getHand() {
    for (const GuideTip* tip : allTips())
        if (tip->hand_ && tip->isTurn()) return tip->toScreen()(kTarget);
    return {};
}
