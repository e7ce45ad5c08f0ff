#include "gamecore/modules/mainUI/ExpBar.h"

#include "engine/node/Action.h"
#include "gameconfig/levelVO.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static constexpr float kHeight = 17, kInset = 4;
static constexpr int kMostFills = 4;

ExpBar::ExpBar(float width) : Node(Size{width, kHeight}) {
    bar_ = addChild(make<ProgressBar>(ProgressBar::Options{
                        .size = {width, kHeight}, .fill = "#common/exp.png", .groove = "#common/expbj.png"}),
                    getBox().center());
    const float percent = percentOf(myRole().attr.exp, myRole().attr.level);
    mark_ = addChild(ui::newSpr("#mainui/expEff.png"), endAt(percent));
    text_ = addChild(ui::newLabel("", {.size = 16, .color = ui::color::white, .stroke = 1.2f}), getBox().center());
    bar_->setPercentage(percent);
    show();
}

/// A level without a next one is full.
float ExpBar::percentOf(int64_t exp, int level) {
    const auto* row = gameconfig::levelVO[level];
    return row && row->exp > 0 ? std::clamp(float(double(exp) * 100 / double(row->exp)), 0.f, 100.f) : 100.f;
}

void ExpBar::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_EXP_CHANGED, [this](const ExpChange& change) {
        show();
        moveOn(change.lvGap);
    });
    // a level may come without any experience
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange& change) {
        if (level_ == myRole().attr.level) return;
        show();
        moveOn(change.newValue - change.oldValue);
    });
    // after a lost line nothing else tells what changed meanwhile
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [this] {
        show();
        moveOn(0);
    });
}

void ExpBar::show() {
    const auto& a = myRole().attr;
    level_ = a.level;
    const auto* row = gameconfig::levelVO[a.level];
    text_->setString("(" + std::to_string(a.exp) + "/" + std::to_string(row ? row->exp : 0) + ")" +
                     std::to_string(int(percentOf(a.exp, a.level))) + "%");
}

/// The light at its end runs along.
void ExpBar::runTo(float percent, float seconds, std::function<void()> done) {
    mark_->stopAllActions();
    mark_->runAction(action::moveTo(seconds, endAt(percent)));
    ui::setProgressPercent(*bar_, percent, {.seconds = seconds, .done = std::move(done)});
}
Vec2 ExpBar::endAt(float percent) const {
    return {kInset + (getContentSize().width - 2 * kInset) * percent / 100, kHeight / 2};
}

void ExpBar::moveOn(int levels) {
    if (levels > 0) return fill(std::min(levels, kMostFills));
    runTo(percentOf(myRole().attr.exp, myRole().attr.level), 0.4f);
}

void ExpBar::fill(int times) {
    runTo(100, 0.5f, [this, times] {
        bar_->setPercentage(0);
        mark_->setPosition(endAt(0));
        if (times > 1) fill(times - 1);
        else moveOn(0);
    });
}
