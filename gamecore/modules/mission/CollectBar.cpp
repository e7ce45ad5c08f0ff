#include "gamecore/modules/mission/CollectBar.h"

#include "engine/node/Action.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{240, 28};            // the percentage stands above it
static constexpr float kLastStep = 0.2f;         // he may still be ending it
static constexpr float kAnswer = 1.5f;           // a refusal leaves no full bar behind
static constexpr float kStart = 10, kRun = 220;  // of the marker

CollectBar::CollectBar(const char* deed, float seconds, std::function<void()> onFull)
    : Node({kSize.width, 2 * kSize.height}) {
    setName("CollectBar");
    setAnchorPoint({0.5f, 0.5f});
    constexpr float kRim = 14, kFromEnd = 6, kWords = kSize.height * 1.5f + 2;
    addChild(ui::new9Spr("#common/mainuichatbj.png", {kSize.width + 2 * kRim, 2 * kSize.height + kRim}),
             getBox().center(), -1);
    addChild(ui::newLabel(deed, {.size = 20, .color = ui::color::gold, .stroke = 2}), {kFromEnd, kWords})
        ->setAnchorPoint({0, 0.5f});
    bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.fill = "#common/tiao.png", .groove = "#common/di.png"}),
                    {kSize.width / 2, kSize.height / 2});
    marker_ = addChild(ui::newSpr("#common/jdtw.png"), {kStart, kSize.height / 2}, 1);
    percent_ = addChild(ui::newLabel("0%", {.size = 20, .color = ui::color::white, .stroke = 2}), 2);
    percent_->setAnchorPoint({1, 0.5f});
    percent_->setPosition(kSize.width - kFromEnd, kWords);
    runAction(action::sequence(action::tween(seconds, [this](Node&, float part) { show(part); }),
                               action::call(std::move(onFull)), action::wait(kAnswer), action::removeSelf()));
}

/// However it ended, he is free for the next thing.
void CollectBar::onExit() { ElementsManager::rules().collecting = 0; }

void CollectBar::show(float part) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (part > kLastStep && me && !me->isStand()) return removeSelf();  // he walks, fights or lies there
    bar_->setPercentage(part * 100);
    percent_->setString(std::to_string(int(part * 100)) + "%");
    marker_->setPosition(kStart + part * kRun, kSize.height / 2);
}
