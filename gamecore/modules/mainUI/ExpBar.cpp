#include "gamecore/modules/mainUI/ExpBar.h"

#include "engine/node/Action.h"
#include "gameconfig/levelVO.h"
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
    mark_ = addChild(ui::newSpr("#mainui/expEff.png"), Vec2{kInset, kHeight / 2});
    text_ = addChild(ui::newLabel("", {.size = 14, .color = Color{197, 217, 180}, .stroke = 1}), getBox().center());
    bar_->setPercentage(percentOf(myRole().attr.exp, myRole().attr.level));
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
}

void ExpBar::show() {
    const auto& a = myRole().attr;
    const auto* row = gameconfig::levelVO[a.level];
    const float percent = percentOf(a.exp, a.level);
    text_->setString("(" + std::to_string(a.exp) + "/" + std::to_string(row ? row->exp : 0) + ")" +
                     std::to_string(int(percent)) + "%");
    mark_->setPosition(kInset + (getContentSize().width - 2 * kInset) * percent / 100, kHeight / 2);
}

void ExpBar::moveOn(int levels) {
    if (levels > 0) return fill(std::min(levels, kMostFills));
    ui::setProgressPercent(*bar_, percentOf(myRole().attr.exp, myRole().attr.level), {.seconds = 0.4f});
}

void ExpBar::fill(int times) {
    ui::setProgressPercent(*bar_, 100, {.seconds = 0.5f, .done = [this, times] {
                                            bar_->setPercentage(0);
                                            if (times > 1) fill(times - 1);
                                            else moveOn(0);
                                        }});
}
