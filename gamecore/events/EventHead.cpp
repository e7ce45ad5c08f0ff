#include "gamecore/events/EventHead.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kLine = 22, kRules = 56, kMostRules = 84, kMostOnBanner = 74, kRim = 14, kBanner = 124;
static constexpr float kTallBanner = 142;  // for many words

EventHead::EventHead(EventModel& event, const EventTab& tab, float width)
    : BaseLayer({.enabled = false}), event_(event), tab_(tab) {
    constexpr float kQuiet = 0.8f;  // of a banner: there words run over nothing
    const float wide = (tab.banner.empty() ? width : kQuiet * width) - 2 * kRim;
    const bool hasBanner = !tab.banner.empty();
    constexpr float kArrow = 26;  // beside words that go on below
    struct Way {
        bool phrases;  // better between two phrases than before a last word, where there is room
        float width;
    };
    const float most = hasBanner ? kMostOnBanner : kMostRules;
    Owned<HtmlLabel> rules;
    for (const Way& way : {Way{true, wide}, Way{false, wide}, Way{false, wide - kArrow}})
        if (!tab.rules.empty() && (!rules || rules->getContentSize().height > most))
            rules = make<HtmlLabel>(tab.rules,
                                    HtmlLabel::Options{.width = way.width, .fontSize = 18, .phrases = way.phrases},
                                    [](const std::string& href, Vec2) { Links::follow(href); });
    // a few lines stand there whole, and who says less leaves more to the page; of a long text two are seen at once
    const float all = rules ? rules->getContentSize().height : 0, words = all > most ? kRules : all;
    const float high = hasBanner ? (words > kRules ? kTallBanner : kBanner) : 2 * kLine + words + 4;
    setContentSize({width, high});
    if (hasBanner) addChild(ui::new9Spr(tab.banner, {width, high}), Vec2{width / 2, high / 2}, -1);
    dates_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::green}), Vec2{kRim, high - kLine});
    dates_->setAnchorPoint({0, 0.5f});
    left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), Vec2{width - kRim, high - kLine});
    dates_->setName("dates"), left_->setName("left");
    if (hasBanner) {
        left_->setAnchorPoint({0, 0.5f});
        const Size picture{width - wide - 2 * kRim, high};
        addChild(ui::newNode(picture), Vec2{width - picture.width, 0})->setName(GuideTip::kSpared);
    }
    if (!rules) return;
    rules_ = addChild(ui::newScrollview(std::move(rules), {wide, words}), Vec2{kRim, high - 2 * kLine + 4 - words});
    rules_->setName("rules");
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
    const int64_t start = tab_.start ? tab_.start : told.start,
                  end = tab_.end && told.end ? std::min(tab_.end, told.end) : std::max(tab_.end, told.end);
    dates_->setString(start && end ? "活动时间：" + GameUtil::getTimeRange(start, end) : tab_.undated);
    left_->setString("");
    const int64_t now = GameGlobal().serverTime;
    const bool isAhead = start > now, runsOut = end || isAhead;
    if (tab_.banner.empty()) {  // alone it stands in the place of the dates
        const bool isAlone = dates_->getString().empty();
        const Vec2 first = dates_->getPosition(), last{getContentSize().width - kRim, first.y};
        left_->setAnchorPoint({isAlone ? 0.f : 1.f, 0.5f});
        left_->setPosition(isAlone ? first : last);
    } else {
        stack(runsOut);
    }
    if (!runsOut) return;
    ui::createCountDown(
        *left_, std::max<int64_t>(0, (isAhead ? start : end) - now), [this, isAhead](Label& label, int64_t seconds) {
            if (isAhead && !seconds) return refreshSoon();
            label.setColor(seconds ? ui::color::yellow : ui::color::red);
            label.setString(!seconds ? "已结束"
                                     : (isAhead ? "距开始：" : "剩余时间：") + GameUtil::getFormatTimes5(seconds));
        });
}

/// On a banner the picture is at the right: there no words run over it. They stand under each other, in its middle.
void EventHead::stack(bool runsOut) {
    const float high = getContentSize().height, words = rules_ ? rules_->getContentSize().height : 0;
    const float step = words > kRules ? 25 : 26, gap = 2;
    const bool hasDates = !dates_->getString().empty();
    float top = (high + step * float(hasDates + runsOut) + words + gap) / 2;
    for (Label* line : {hasDates ? dates_ : nullptr, runsOut ? left_ : nullptr})
        if (line) line->setPosition(kRim, top - step / 2), top -= step;
    if (rules_) rules_->setPosition(kRim, top - words - gap);
}
