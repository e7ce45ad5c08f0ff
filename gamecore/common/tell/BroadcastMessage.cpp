#include "gamecore/common/tell/BroadcastMessage.h"

#include <deque>

#include "engine/node/Action.h"
#include "gamecore/common/tell/RunningWords.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr float kSpeed = 100, kTrail = 100, kDwell = 1.2f, kOverlap = 20;

struct Message {
    std::string markup;
    float moveTime;
    std::function<void()> started;
};

/// A queue with the place that shows it; the place is there only while something shows.
class Banner {
public:
    virtual ~Banner() = default;
    void add(Message message) {
        queue_.push_back(std::move(message));
        if (!root || ending_) next();
    }
    void next() {
        if (!on) return;
        if (queue_.empty()) {
            // the last one still leaves the screen
            if (!root) return;
            if (std::exchange(ending_, true)) root->removeSelf();
            else comeBackIn(kTrail / kSpeed), root->runAction(action::fadeOut(kTrail / kSpeed));
            return;
        }
        ending_ = false;
        if (!root) root = build(*LayerManager().windowLayer);
        root->setOpacity(255);
        const Message message = std::move(queue_.front());
        queue_.pop_front();
        comeBackIn(play(message, queue_.empty()));
        if (message.started) message.started();
    }
    /// Titles and news of the former role; the next one's game switches it on again.
    void forget() {
        queue_.clear();
        on = ending_ = false;
        if (root) root->removeSelf();
    }
    bool on = false;

protected:
    virtual Node* build(Node& layer) = 0;
    virtual float play(const Message& message, bool last) = 0;  // seconds until the next one may start
    static Owned<HtmlLabel> label(const Message& m) {
        return std::make_unique<HtmlLabel>(m.markup, HtmlLabel::Options{.stroke = 1});
    }
    Ref<> root;

private:
    void comeBackIn(float seconds) {
        root->stopAllActions();
        root->runAction(action::sequence(action::wait(seconds), action::call([this] { next(); })));
    }
    std::deque<Message> queue_;
    bool ending_ = false;
};

/// It ends left of the buttons: in the usual row, else in the one above that has most room. Where they fill a small
/// screen it runs over the chat, and beside the hero only where that is taken, too.
Rect placeOfStrip() {
    constexpr float kHigh = 40, kUsual = 125, kRow = 40, kClear = 4, kReadable = 220, kOverChat = 56;
    const Size screen = Screen::size();
    const float wide = screen.width / 3 + 24;
    std::vector<Rect> all = PlateCrowd::shownParts();
    if (const Element* me = ElementsManager::getMyPlayer())
        all.push_back(me->toScreen().box({-90, 0, 180, me->getHeight() + 80}));  // with his name and honours
    Rect best;
    const float usual = screen.height - kUsual;
    for (const float y : {usual, usual + kRow, usual + 2 * kRow, kOverChat, usual - kRow, usual - 2 * kRow,
                          usual - 3 * kRow, usual - 4 * kRow}) {
        if (best.width >= wide || (y < usual && best.width >= kReadable)) break;
        std::vector<Rect> parts;
        std::ranges::copy_if(all, std::back_inserter(parts), [&](const Rect& part) {
            return part.intersects({0, y, screen.width, kHigh});
        });
        std::ranges::sort(parts, {}, &Rect::x);
        parts.push_back({screen.width - VisibleRect::side(), y, 1, kHigh});
        float from = VisibleRect::side();
        for (const Rect& part : parts) {
            const float room = part.x - from - 2 * kClear, width = std::min(room, wide);
            if (width > best.width) {
                const float left = from + kClear, middle = (screen.width - wide) / 2;
                best = {std::clamp(middle, left, left + room - width), y, width, kHigh};
            }
            from = std::max(from, part.right());
        }
    }
    return best;
}

class Strip : public Banner {
    Node* build(Node& layer) override {
        Node* strip = layer.addChild(ui::newNode({}));
        strip->setName("broadcast");
        back_ = strip->addChild(ui::new9Spr("#common/lababg.png", {}));
        back_->setAnchorPoint({0, 0});
        clip_ = strip->addChild(std::make_unique<RunningWords>(Size{}), {20, 0});
        place(*strip);
        TimerManager::every(strip->scope, 0.5f, [this, strip](float) { place(*strip); });  // buttons unfold
        return strip;
    }
    void place(Node& strip) {
        const Rect at = placeOfStrip();
        width_ = at.width - 24;
        strip.setPosition(strip.getParent()->fromScreen({at.x, at.y}));
        strip.setContentSize({at.width, at.height});
        back_->setContentSize({at.width, at.height});
        clip_->setContentSize({width_ - 24, at.height});
    }
    float play(const Message& m, bool) override {
        HtmlLabel* text = clip_->addChild(label(m), {width_, 21});
        text->setAnchorPoint({0, 0.5f});
        const float width = text->getContentSize().width;
        text->addChild(ui::newSpr("#common/guangbo2.png"), {-15, text->getContentSize().height / 2});
        text->runAction(
            action::sequence(action::moveTo(m.moveTime > 0 ? m.moveTime : (width_ + width) / kSpeed, {-width, 21}),
                             action::removeSelf()));
        return m.moveTime > 0 ? m.moveTime - 0.5f : (width_ + width - kTrail) / kSpeed;
    }
    Node *back_ = nullptr, *clip_ = nullptr;
    float width_ = 0;
};

class Plate : public Banner {
    Node* build(Node& layer) override {
        Node* place = layer.addChild(ui::newNode({}),
                                     layer.fromScreen({VisibleRect::center().x, VisibleRect::leftTop().y - 175}));
        place->setName("broadcastVer");
        return place;
    }
    float play(const Message& m, bool last) override {
        auto text = label(m);
        const Size size{text->getContentSize().width + 80, text->getContentSize().height + 16};
        Node* clip = root->addChild(std::make_unique<ClipNode>(size));
        clip->setAnchorPoint({0.5f, 0});
        Node* plate = clip->addChild(std::make_unique<Sprite9>(Pictures::find("#common/lababg.png"), size),
                                     {size.width / 2, -size.height / 2});
        plate->addChild(std::move(text), {size.width / 2, size.height / 2});
        const float rise = size.height / kSpeed;
        plate->setOpacity(0);
        plate->runAction(action::sequence(
            action::together(action::moveBy(rise, {0, size.height}), action::fadeIn(rise)), action::wait(kDwell),
            action::together(action::moveBy(rise, {0, size.height}), action::fadeOut(rise))));
        clip->runAction(action::sequence(action::wait(2 * rise + kDwell), action::removeSelf()));
        return 2 * rise + kDwell - (last ? 0 : kOverlap / kSpeed);
    }
};

}  // namespace

void BroadcastMessage::notifyOn() {
    for (Banner* banner : {static_cast<Banner*>(&ofRole<Strip>()), static_cast<Banner*>(&ofRole<Plate>())})
        if (!std::exchange(banner->on, true)) banner->next();
}
void BroadcastMessage::addMsg(const std::string& markup, float moveTime, std::function<void()> started) {
    ofRole<Strip>().add({markup, moveTime, std::move(started)});
}
void BroadcastMessageVer::addMsg(const std::string& markup) { ofRole<Plate>().add({markup, 0, {}}); }
