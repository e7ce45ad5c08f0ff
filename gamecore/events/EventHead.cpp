#include "gamecore/events/EventHead.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kHigh = 104, kLine = 22, kRules = 56, kRim = 14;

EventHead::EventHead(EventModel& event, const EventTab& tab, float width)
    : BaseLayer({.enabled = false}), event_(event), tab_(tab) {
    setContentSize({width, kHigh});
    if (!tab.banner.empty()) addChild(ui::new9Spr(tab.banner, {width, kHigh}), Vec2{width / 2, kHigh / 2}, -1);
    const float first = kHigh - kLine;
    dates_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::green}), Vec2{kRim, first});
    dates_->setAnchorPoint({0, 0.5f});
    left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), Vec2{width - kRim, first});
    left_->setAnchorPoint({1, 0.5f});
    if (tab.rules.empty()) return;
    const float wide = width - 2 * kRim;
    auto rules = make<HtmlLabel>(tab.rules, HtmlLabel::Options{.width = wide, .fontSize = 18});
    addChild(ui::newScrollview(std::move(rules), {wide, kRules}), Vec2{kRim, 8})->setName("rules");
}

void EventHead::onEnter() {
    BaseLayer::onEnter();
    event_.changed.connect(scope, [this](int type) {
        if (type == tab_.type) refresh();
    });
    refresh();
}

void EventHead::refresh() {
    const EventRecord& told = event_.get(tab_.type);
    const int64_t start = tab_.start ? tab_.start : told.start, end = tab_.end ? tab_.end : told.end;
    dates_->setString(start && end ? "活动时间：" + GameUtil::getTimeRange(start, end) : "");
    left_->setString("");
    const int64_t now = GameGlobal().serverTime;
    const bool isAhead = start > now;
    if (!end && !isAhead) return;
    ui::createCountDown(
        *left_, int(std::max<int64_t>(0, (isAhead ? start : end) - now)), [this, isAhead](Label& label, int seconds) {
            if (isAhead && !seconds) return refreshSoon();
            label.setColor(seconds ? ui::color::yellow : ui::color::red);
            label.setString(!seconds ? "已结束"
                                     : (isAhead ? "距开始：" : "剩余时间：") + GameUtil::getFormatTimes5(seconds));
        });
}
