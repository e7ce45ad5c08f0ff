#include "gamecore/modules/openServerGift/SkillShowView.h"

#include <algorithm>

#include "gameconfig/mSkillEffectVO2.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"

static int category() { return std::clamp(myRole().attr.category, 1, 3); }

SkillShowView::SkillShowView(int kind) : BaseLayer({.enabled = false}), kind_(kind) {
    constexpr int kWeapon = 1010009, kClothes = 1020009;  // of level 80
    setContentSize({400, 200});
    setAnchorPoint({0.5f, 0.5f});
    figure_ = addChild(make<PlayerFigure>(), {category() == 1 ? 90.f : 60.f, 30});
    figure_->setScale(1.4f);
    figure_->updateSkin(category() == 1 ? 1 : 2,
                        {.weapon = kWeapon + 1000 * category(), .clothes = kClothes + 1000 * category()});
}

void SkillShowView::onEnter() {
    BaseLayer::onEnter();
    constexpr float kCycle = 3.3f;
    TimerManager::every(scope, kCycle, [this](float) { cast(); });
    cast();
}

void SkillShowView::cast() {
    constexpr int kRight = 2;
    constexpr float kSwing = 0.3f;
    figure_->play(category() == 1 ? AnimationManager::ACTION_ATTACK : AnimationManager::ACTION_MAGIC, kRight, false);
    swing_.end();
    TimerManager::after(swing_, kSwing, [this] { shine(); });
}

void SkillShowView::shine() {
    const int skill = category() * 100 + 1 + (kind_ == Plain ? 0 : 1000);
    const Vec2 target{category() == 1 ? 150.f : 260.f, 40};
    for (const auto* light : gameconfig::mobileSkillEffVO[skill])
        AnimationManager::showEffect(this, {.id = std::string(light->effect),
                                            .action = std::string(light->effect_action),
                                            .at = light->effOnTarget ? target : figure_->getPosition(),
                                            .loop = false,
                                            .direction = 2,
                                            .z = 2,
                                            .blend = true});
    if (kind_ != Plain) AnimationManager::showSkillWordEffect(this, std::to_string(skill), {200, 150});
}
