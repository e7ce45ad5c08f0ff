/*
 * Lays out a contest's side panel from top to bottom. y_ is the middle of the next line: each
 * adding method places its piece there and moves y_ down, so the order of calls is the order on
 * screen. close() comes last, because it puts the buttons below and sizes the background from
 * where y_ has ended.
 */
#include "gamecore/modules/crossServer/ContestPanel.h"

#include <algorithm>
#include <cstring>

#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/ui/ui.h"

ContestPanel::ContestPanel(const Look& look)
    : BossBaseView(
          {.pad = -78, .title = look.title, .hasClock = !look.clock.empty(), .clock = look.clock, .over = look.over}),
      step_(look.step),
      callsLast_(look.callsLast),
      y_(kSize.height - kHead - (look.clock.empty() ? 18 : 18 + look.step)) {}

void ContestPanel::onEnter() {
    BossBaseView::onEnter();
    constexpr int kLast = 10;
    if (callsLast_)
        TimerManager::every(scope, 1, [](float) {
            // Both bounds are left out, so it counts from 9 down to 1.
            if (const int64_t left = MapTime::left(); left > 0 && left < kLast)
                NotifyOnScreen::add("跨服活动倒计时：" + std::to_string(left) + "秒", {.counts = true});
        });
}

MultiLabel* ContestPanel::addLine(const std::string& caption, Color colour, float x) {
    // The empty second part is the one to fill later.
    return addLine({{caption, ui::color::white}, {"", colour}}, x);
}
MultiLabel* ContestPanel::addLine(const MultiLabel::Parts& parts, float x) {
    auto* made =
        getLayer()->addChild(make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}), {x, y_});
    made->setAnchorPoint({0, 0.5f});
    y_ -= step_;
    return made;
}

LblBtnLineView* ContestPanel::addWay(const std::string& text, std::function<void()> go, float x) {
    auto* made = getLayer()->addChild(make<LblBtnLineView>(LblBtnLineView::Options{
                                          .text = text, .fontSize = 19, .stroke = true, .onClick = std::move(go)}),
                                      {x, y_});
    made->setAnchorPoint({0, 0.5f});
    y_ -= step_;
    return made;
}

void ContestPanel::addWide(Owned<Node> row) {
    constexpr float kApart = 4;
    const float high = row->getContentSize().height;
    // With a step of 28, a row 40 high and y_ at 100, the middle lands at 90 and the row's top at
    // 110, 4 below the edge of the line above, 114.
    y_ += step_ / 2 - kApart - high / 2;  // lines are counted by their middles
    row->setAnchorPoint({0.5f, 0.5f});
    getLayer()->addChild(std::move(row), {kSize.width / 2, y_});
    y_ -= high / 2 + step_ / 2;
}

void ContestPanel::close(const std::vector<Button>& buttons) {
    constexpr float kHigh = 44, kApart = 8, kRim = 34;
    // A Chinese character takes three bytes in UTF-8 and is reckoned 22 wide: two of them are 6
    // bytes, so 44.
    const auto wordsOf = [](const Button& b) { return 22 * float(std::strlen(b.text)) / 3; };  // of Chinese
    float longest = 0, all = 0;
    for (const Button& b : buttons) longest = std::max(longest, wordsOf(b)), all += wordsOf(b);
    // At least one, so that no buttons don't lead to a division by zero.
    const float count = std::max(1.f, float(buttons.size())), room = kSize.width - kApart * (count + 1);
    const bool isAlike = (longest + kRim) * count <= room;  // else each is as wide as its words need
    const float gap = isAlike ? (kSize.width - (longest + kRim) * count) / (count + 1) : kApart;
    float x = gap;
    for (const Button& b : buttons) {
        // Unequal widths add up to `room`, since each gets its words plus an equal share of what
        // is left; with the gaps they fill the panel exactly.
        const float width = isAlike ? longest + kRim : wordsOf(b) + (room - all) / count;
        auto* button = getLayer()->addChild(ui::newBlueButtonSmall(b.text, {width, kHigh}), {x + width / 2, y_ - 12});
        button->setCoolingTime(1);
        button->onClick(b.press);
        x += width + gap;
    }
    setBackgroundHeight(kSize.height - kHead - y_ + (buttons.empty() ? -4 : 44));
}
