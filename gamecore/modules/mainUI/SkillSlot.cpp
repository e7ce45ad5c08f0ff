#include "gamecore/modules/mainUI/SkillSlot.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "engine/node/Progress.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

SkillSlot::SkillSlot(Size size) : large_(size == Size::Large) {
    auto back = ui::newSpr(large_ ? "#common/skillbj.png" : "#common/skillbj2.png");
    setContentSize(back->getContentSize());
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = getBox().center();
    addChild(std::move(back), middle, -2);
    icon_ = addChild(std::make_unique<Sprite>(), middle, -1);
    cover_ = addChild(ui::newProgress(Progress::Kind::Radial, "#common/skillcd.png", 0), middle, 1);
    cover_->setReversed(true);
    cover_->setScale((getContentSize().width - 12) / std::max(1.f, cover_->getContentSize().width));
    lock_ = addChild(ui::newSpr("#common/lock3.png"), middle - Vec2{0, 2}, 2);
    lock_->setScale(0.6f);
    lock_->setVisible(false);
    setTouch({.began = [this](const Touch& t) { return began(t.at); },
              .ended =
                  [this](const Touch& t) {
                      runAction(action::scaleTo(0.1f, 1));
                      if (isHit(t.at) && !isEmpty_ && !isCooling() && onPress) onPress();
                  },
              .cancelled = [this](const Touch&) { runAction(action::scaleTo(0.1f, 1)); }});
}

void SkillSlot::onEnter() {
    TimerManager::every(scope, 0, [this](float) {
        const double left = sweep_.end - Clock::seconds();
        cover_->setPercentage(left > 0 ? float(left / sweep_.whole * 100) : 0);
    });
}

bool SkillSlot::began(Vec2 at) {
    if (!isShown() || !isHit(at)) return false;
    stopAllActions();
    setScale(1);
    if (isEmpty_ || isCooling()) return true;
    runAction(action::scaleTo(0.08f, large_ ? 0.9f : 0.8f));
    AnimationManager::showEffect(this, {.id = large_ ? "skillpressbig" : "skillpresssmall",
                                        .at = getBox().center(),
                                        .loop = false,
                                        .direction = 0,
                                        .z = 3});
    return true;
}

void SkillSlot::show(const std::string& picture, bool locked) {
    isEmpty_ = picture.empty();
    lock_->setVisible(locked);
    icon_->setVisible(!isEmpty_);
    setCount(-1);
    if (isEmpty_) return setGlow(false);
    ui::changeSpr(icon_, Pictures::exists(picture) ? picture : "icon/skill/1601.png");
    icon_->setScale((getContentSize().width - 14) / std::max(1.f, icon_->getContentSize().width));
    icon_->setGrey(locked);
}

void SkillSlot::setAvailable(bool available) { icon_->setGrey(!available); }

void SkillSlot::setCount(int count) {
    if (!count_ && count >= 0)
        count_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow, .stroke = 2}),
                          Vec2{getContentSize().width / 2, 10}, 3);
    if (count_) count_->setString(count < 0 ? "" : std::to_string(count));
}

void SkillSlot::setGlow(bool on) {
    if (!on && glow_) glow_->removeSelf();
    if (on && !glow_) {
        glow_ = AnimationManager::showEffect(
            this, {.id = "skillopeneffect", .at = getBox().center(), .direction = 0, .z = 2, .blend = true});
        if (glow_) glow_->setScale(0.8f);
    }
}

bool SkillSlot::isCooling() const { return sweep_.end > Clock::seconds(); }
