#include "gamecore/modules/systemOpen/SystemOpenAlertView.h"

#include "engine/node/Action.h"
#include "gameconfig/levelNotice3.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/modules/bag/BagEffects.h"
#include "gamecore/modules/systemOpen/SystemOpenModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

SystemOpenAlertView::SystemOpenAlertView(const levelNotice3Row& row) : BaseLayer({.enabled = false}) {
    setName("SystemOpenAlertView");
    constexpr Color kNight{0, 0, 0, 190};
    addChild(
        make<ScreenCover>(ScreenCover::Options{.color = kNight,
                                               .onTouch =
                                                   [this, &row] {
                                                       removeSelf();
                                                       SystemOpenModel::acknowledge(row);
                                                       BagEffects::playLightPointEffect({0, 0}, VisibleRect::center());
                                                   }}),
        -1);
    if (SystemOpenModel::checkOpenType(row) == SystemOpenModel::Kind::View) addSign(row);
    else addEffect(row);
}

void SystemOpenAlertView::addSign(const levelNotice3Row& row) {
    AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = {0, 10}});
    Node* sign = addChild(ui::newNode({}), 1);
    sign->addChild(ui::newCaption("新功能开启", 48), {0, 178});
    sign->addChild(ui::newSpr(SystemOpenModel::iconOf(row)))->setScale(2.2f);
    sign->addChild(ui::newSpr(SystemOpenModel::wordsOf(row)), {0, -190})->setScale(1.3f);
    sign->setScale(0.4f);
    sign->runAction(action::scaleTo(0.25f, 1, Ease::BackOut));
}

void SystemOpenAlertView::addEffect(const levelNotice3Row& row) {
    const float height = VisibleRect::getVisibleRect().height;
    addChild(ui::newSpr("#systemOpen/system_open_effect_bg.png"));
    AnimationManager::showEffect(this, {.id = std::string(row.effetm), .at = {0, -height / 6}, .z = 1, .blend = true});
    if (!row.wenzi.empty() && row.wenzi != "0")
        addChild(ui::newSpr("#systemOpen/" + std::string(row.wenzi) + ".png"), {0, height / 3}, 1);
}
