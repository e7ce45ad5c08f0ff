/*
 * Builds the panel below the map with its title, clock and text, and keeps the clock running.
 * Entering starts a timer of one second, listens for windows that open and close, and then fills
 * everything once through refresh and tick. A subclass supplies the end time and writes its text
 * through say; a tapped link goes to the function given to the constructor.
 */
#include "gamecore/modules/escort/EscortPanel.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

EscortPanel::EscortPanel(const std::string& title, std::function<void(const std::string&)> follow)
    : BaseLayer({.enabled = false}) {
    setContentSize(kSize);
    setAnchorPoint({1, 1});
    setScale(BossBaseView::kPrint);
    constexpr float kBelowMap = 206;
    setPosition(VisibleRect::panelRight(), Screen::size().height - kBelowMap);
    Layout layout("EscortPanel");
    addChild(ui::new9Spr("#common/mainuichatbj.png", kSize), getBox().center(), -2)->setOpacity(BossBaseView::kGlass);
    constexpr float kHead = 40;
    addChild(ui::new9Spr("#common/bossTitleBg.png", {kSize.width, kHead}), {kSize.width / 2, kSize.height - kHead / 2},
             -1);
    layout.add(this, ui::newCaption(title, 28), "title");
    clock_ =
        layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::white, .stroke = 1.5f}), "clock", {0, 0.5f});
    text_ = layout.add(this,
                       make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .stroke = 1.5f, .lineGap = 8},
                                       [follow = std::move(follow)](const std::string& link, Vec2) { follow(link); }),
                       "text", {0, 1});
}

void EscortPanel::onEnter() {
    TimerManager::every(scope, 1, [this](float) { tick(); });
    // beside a window its edge would look like a part of that
    const auto giveWay = [this] { setVisible(!PanelManager::hasView()); };
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, giveWay);
    // The check is put off to the timer's next turn, so that it looks at the windows after the
    // closing is done.
    Dispatcher::addEventListener(scope, EventType::VIEW_POPPED,
                                 [this, giveWay] { TimerManager::after(scope, 0, giveWay); });
    // A window may be open already when the panel comes up, and no event would tell of it.
    giveWay();
    refresh();
    tick();
}
void EscortPanel::say(const std::string& markup) { text_->setString(markup); }

void EscortPanel::tick() {
    // Cut off at zero before it is narrowed to int: an end that has passed, or one still at 0,
    // leaves 0 seconds.
    const int left = int(std::max<int64_t>(0, endTime() - GameGlobal().serverTime));
    clock_->setString("剩余时间：" + (left > 0 ? clockOf(left) : "00:00"));
}
std::string EscortPanel::clockOf(int left) const {
    char text[24];
    // Blanks pad the numbers, not zeros, and minutes run on past 59: 3700 seconds give 61 and 40.
    std::snprintf(text, sizeof text, "%2d：%2d", left / 60, left % 60);
    return text;
}
