/*
 * Draws a speaker with his words on a strip over the darkened screen, and keeps back what others
 * want to show until nobody speaks. Entering and leaving the scene count the open talks in a
 * shared state, which also holds the nodes and the reading time that block the rest. What cannot
 * be shown yet is queued; showNext goes through the queue when a talk ends and every 0.2 seconds
 * while something is left in it.
 */
#include "gamecore/common/tell/TalkLayer.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"

static constexpr float kStripHeight = 200, kPause = 1;

namespace {
struct Waiting {
    std::function<void()> show;
    bool needsPeace;
};
struct State {
    int speaking = 0;
    // Minus kPause makes the first ended + kPause zero, so before anybody has spoken pause() finds
    // nothing to wait for.
    double ended = -kPause, readUntil = 0;
    std::vector<Waiting> waiting;
    int nextLook = 0;  // time-out
    std::vector<Ref<>> givingWay, awaited;
    void forget() { waiting.clear(); }

    /// Nobody is asked for a tap over the buttons of a window in which he works.
    bool isTurnOf(const Waiting& next) {
        return isFree(next.needsPeace) && !(next.needsPeace && PanelManager::hasView());
    }
    bool isAwaited() {
        // A Ref tests empty once its node is gone, so whoever passed the node need not report its
        // end.
        std::erase_if(awaited, [](auto& node) { return !node; });
        return !awaited.empty();
    }
    bool isFree(bool needsPeace) {
        std::erase_if(givingWay, [](auto& node) { return !node; });
        // With nobody speaking, after letRead(3) at second 10 afterwards() still shows at once,
        // while inPeace() waits until 13.
        return !speaking && !isAwaited() && (!needsPeace || (givingWay.empty() && Clock::seconds() >= readUntil));
    }
};
State& state() { return ofRole<State>(); }

/// One may keep the next one waiting.
void showNext() {
    constexpr float kLook = 0.2f;
    auto& waiting = state().waiting;
    for (size_t i = 0; i < waiting.size();) {
        if (!state().isTurnOf(waiting[i])) {
            ++i;
            continue;
        }
        // Moved out and erased before it runs, since show() may queue something itself. The index
        // stays, as the next entry has slipped into its place, and its turn is asked anew because
        // show() may have begun a talk.
        const auto show = std::move(waiting[i].show);
        waiting.erase(waiting.begin() + long(i));
        show();
    }
    TimerManager::clearTimeOut(state().nextLook);
    if (!waiting.empty()) state().nextLook = TimerManager::addTimeOut([](float) { showNext(); }, kLook);
}
void showWhenFree(std::function<void()> show, bool needsPeace) {
    Waiting next{std::move(show), needsPeace};
    // What is due runs at once, even past entries that still wait for peace.
    if (state().isTurnOf(next)) return next.show();
    state().waiting.push_back(std::move(next));
    if (state().waiting.size() == 1) showNext();
}
}  // namespace

void TalkLayer::afterwards(std::function<void()> show) { showWhenFree(std::move(show), false); }
bool TalkLayer::isPeace() { return state().isFree(true); }
void TalkLayer::inPeace(std::function<void()> show) {
    constexpr float kFollows = 0.4f;  // so soon a reward's other news are on the screen
    TimerManager::addTimeOut([show = std::move(show)](float) { showWhenFree(show, true); }, kFollows);
}
float TalkLayer::pause() {
    // A talk that ended at 10 and a reading time until 12 give 1.5 at second 10.5. Something
    // awaited has no known end, so it gives at least 0.2 and the caller has to ask again.
    return float(std::max(state().isAwaited() ? 0.2 : 0.,
                          std::max(state().ended + kPause, state().readUntil) - Clock::seconds()));
}
void TalkLayer::letRead(float seconds) { state().readUntil = std::max(state().readUntil, Clock::seconds() + seconds); }
void TalkLayer::waitsFor(Node* shown) { state().awaited.emplace_back(shown); }
void TalkLayer::givesWay(Node* shown) {
    std::erase_if(state().givingWay, [](auto& node) { return !node; });
    state().givingWay.emplace_back(shown);
}
bool TalkLayer::isOpen() { return state().speaking > 0; }
bool TalkLayer::isCovered() { return isOpen() || state().isAwaited(); }

void TalkLayer::onExit() {
    --state().speaking;
    state().ended = Clock::seconds();
    TimerManager::addTimeOut([](float) { showNext(); }, 0);
}

TalkLayer::TalkLayer(int npcId, const std::string& words) {
    const Size screen = Screen::size();
    setContentSize(screen);
    addChild(ui::newLayer(screen, {0, 0, 0, 140}), -2);
    strip_ = addChild(ui::new9Spr("other/rw_dhk.png", {screen.width, kStripHeight}));
    strip_->setAnchorPoint({0, 0});
    Layout layout("TalkLayer");
    const auto* npc = gameconfig::npcBaseVo[npcId];
    // An unknown id leaves head_ null, which onEnter and besideHim allow for, and the words
    // without a name.
    if (npc) head_ = layout.add(this, newSpeaker(npc->head), "head", {0, 0}, -1);
    if (words.empty()) return;
    const std::string name = npc ? "<font color='#FFD700'>" + std::string(npc->name) + "：</font>" : "";
    layout.add(this,
               std::make_unique<HtmlLabel>(
                   name + words,
                   HtmlLabel::Options{
                       .width = screen.width - 2 * layout.at("talk").x, .fontSize = 25, .lineGap = 9, .phrases = true}),
               "talk", {0, 1}, 1);
}

void TalkLayer::endsWithMapOf(int npcId) {
    if (!ElementsManager::alreadyHaveNpc(npcId)) return;  // he speaks from afar
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP_A, [this, npcId] {
        if (ElementsManager::alreadyHaveNpc(npcId)) return;
        // This may end the layer, so nothing after it uses a member.
        removeSelf();
        Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    });
}

Owned<Sprite> TalkLayer::newSpeaker(std::string_view picture) {
    constexpr float kOnLargeScreen = 1.25f, kLarge = 700, kNarrow = 960;
    const Size screen = Screen::size();
    auto head = ui::newSpr("icon/head/halfhead/" + std::string(picture) + ".png");
    // A screen 750 high asks for 1.25, but a portrait 500 high gets (750 - 200) / 500 = 1.1. The
    // floor of 1 keeps a picture without height from dividing by zero.
    const float usual = screen.height > kLarge ? kOnLargeScreen : std::min(1.f, screen.width / kNarrow);
    // a high plume stays on the screen
    head->setScale(std::min(usual, (screen.height - kStripHeight) / std::max(head->getContentSize().height, 1.f)));
    return head;
}

float TalkLayer::besideHim() const { return (head_ ? head_->getBoxInParent().right() : 0) + 40; }

void TalkLayer::addHint(const char* text) {
    Layout layout("TalkLayer");
    const Vec2 right{Screen::size().width, 0};
    Node* words = layout.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::gold}), "hint", {1, 0.5f}, 1);
    Node* arrow = layout.add(this, ui::newSpr("#common/ydjt.png"), "hintArrow", {1, 0.5f}, 1);
    // The layout counts these places from the right edge, so both are moved by the screen's width:
    // an x of -60 becomes 900 on a screen 960 wide.
    for (Node* part : {words, arrow}) part->setPosition(part->getPosition() + right);
    arrow->runAction(action::forever(action::sequence(action::moveBy(0.2f, {10, 0}), action::moveBy(0.2f, {-10, 0}))));
}

/// The strip rises, then the speaker steps forward.
void TalkLayer::onEnter() {
    ++state().speaking;
    NotifyOnScreen::makeWay();
    // The list is emptied before the nodes go, so a removal that changes it does not disturb this
    // loop.
    for (const Ref<>& shown : std::exchange(state().givingWay, {}))
        if (shown) shown->removeSelf();
    strip_->setPosition(0, -60);
    strip_->runAction(action::moveTo(0.15f, {}, Ease::QuadOut));
    if (!head_) return;
    const Vec2 place = head_->getPosition();
    head_->setPosition(place - Vec2{50, 0});
    head_->setOpacity(0);
    head_->runAction(action::together(action::moveTo(0.25f, place, Ease::QuadOut), action::fadeIn(0.2f)));
}
