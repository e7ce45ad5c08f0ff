/*
 * Hangs an arrow on a widget as a child named guideTip and finds it again by that name, so adding
 * one first takes the old one off.
 */
#include "gamecore/common/tell/SystemGuideModule.h"

#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/ui/UIButton.h"

void SystemGuideModule::removeGuideOnViewChild(Node* target) {
    if (Node* arrow = target ? target->getChildByName("guideTip") : nullptr) arrow->removeSelf();
}

void SystemGuideModule::addGuideOnViewChild(Node* target, const Arrow& arrow) {
    // Refused before the removal: from level 100 on, an arrow already hanging there stays.
    if (!target || (arrow.levelCheck && PlayerFacts::getInstance().level >= kLevelLimit)) return;
    removeGuideOnViewChild(target);
    const Size size = target->getContentSize();
    const Vec2 at = arrow.point.value_or(Vec2{size.width / 2, size.height / 2});
    // Presence counts here, not the value: even false gives a button the click that removes the
    // arrow.
    if (auto* button = arrow.touchDismiss ? dynamic_cast<UIButton*>(target) : nullptr)
        button->setExClickEvent([target = Ref<>(target)] { removeGuideOnViewChild(target.get()); });
    target->addChild(ui::newGuideTip({.dir = arrow.dir.value_or(GuideTip::directionAt(at)),
                                      .say = arrow.text,
                                      .touchEnable = arrow.touchDismiss.value_or(true),
                                      .around = arrow.around,
                                      .waits = arrow.waits}),
                     at + Vec2{0, 3} + arrow.offset, 10);
}
