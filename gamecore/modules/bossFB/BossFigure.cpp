/*
 * Shows one animated boss, scaled to its frame. show() creates him hidden, and a timer started in
 * onEnter() calls fit() until his animation is ready to be measured; then he is scaled, centred
 * and made visible.
 */
#include "gamecore/modules/bossFB/BossFigure.h"

#include <algorithm>

#include "gamecore/common/MonsterAnimation.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kStage{540, 440};
constexpr float kTallest = 300, kWidest = 460;  // in the stage's own measure
}  // namespace

BossFigure::BossFigure(float width, bool withStage) : scale_(width / kStage.width) {
    setContentSize({width, kStage.height * scale_});
    setAnchorPoint({0.5f, 0.5f});
    if (withStage) addChild(ui::newSpr("#role/stage.png"), getBox().center(), -1)->setScale(scale_);
}

void BossFigure::onEnter() {
    TimerManager::every(scope, 0.05f, [this](float) { fit(); });
}

// The same id again changes nothing, so a refresh of the page around it doesn't restart the
// animation.
void BossFigure::show(int typeId) {
    if (typeId_ == typeId) return;
    typeId_ = typeId;
    if (boss_) std::exchange(boss_, nullptr)->removeSelf();
    if (!typeId) return;
    boss_ = ui::creatMonsterAnimation(typeId, this, {getContentSize().width / 2, kFeet * getContentSize().height});
    boss_->setVisible(false);  // until his size is known
}

void BossFigure::fit() {
    // Being visible marks him as fitted, so the timer measures each boss once.
    if (!boss_ || boss_->isVisible() || !boss_->isReady()) return;
    const float height = std::max(1.f, boss_->getStandingHeight());
    const Rect box = boss_->getVisibleBox();
    const float width = std::max(1.f, box.width);
    // At width 270 scale_ is 0.5, which allows 150 in height and 230 in width. A boss of 200 by
    // 200 gets 0.75; a tiny one grows by 1.2 at most.
    const float scale = std::min({1.2f, kTallest * scale_ / height, kWidest * scale_ / width});
    boss_->setScale(scale);
    // whoever stretches far to one side stands in the middle all the same
    boss_->setPosition(getContentSize().width / 2 - box.center().x * scale, boss_->getPosition().y);
    boss_->setVisible(true);
}
