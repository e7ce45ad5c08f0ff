/*
 * Presents companion 1 on a dimmed stage while a bar fills, then hands over to a badge that flies
 * to the skill pad. The constructor builds the picture and starts the bar, onEnter() starts the
 * timer, and at its end fly() puts the badge on the top layer before the view removes itself. The
 * request to call her is sent when the badge has landed, not when the view closes.
 */
#include "gamecore/modules/godOfWar/SummonZhanshenView.h"

#include "engine/node/Action.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/MonsterAnimation.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/godOfWar/GodOfWarController.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUISkillView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

// Shared by the bar and the timer, so the bar is full about when the view goes.
static constexpr float kSeconds = 2;
static constexpr int kFirst = 1;

SummonZhanshenView::SummonZhanshenView() {
    setName("SummonZhanshenView");
    TalkLayer::waitsFor(this);
    setContentSize({540, 536});  // the stage, the title over it and the bar below
    setAnchorPoint({0.5f, 0.5f});
    setPosition(VisibleRect::center());
    Layout layout("SummonZhanshenView");
    addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 180}}), -5);
    Stage* stage = layout.add(this, make<Stage>(Size{540, 440}), "stage");
    stage->addChild(ui::newRays(), layout.at("light"), -1)->setScale(1.3f);  // behind her
    stage->shine(kFirst);
    // Without a row for her the stage stays empty, but the rest runs on and the call is still
    // sent.
    if (const auto* beauty = gameconfig::zhanshen_shuxing[kFirst])
        layout.add(this, ui::createMonsterHero(beauty->monsterId), "figure");
    layout.add(this, ui::new9Spr("#common/nameband.png", {360, 52}), "title");
    layout.add(this, ui::newCaption("美人降临", 34), "title");
    auto* bar = layout.add(this, make<ProgressBar>(ProgressBar::Options{.size = {320, 22}}), "bar", {0.5f, 0.5f});
    bar->setPercentage(0);
    ui::setProgressPercent(*bar, 100, {.seconds = kSeconds});
}

void SummonZhanshenView::onEnter() {
    BaseLayer::onEnter();
    PlayerGuideModule::waitFor(*this);
    TimerManager::after(scope, kSeconds, [this] {
        fly();
        removeSelf();
    });
}

/// His quests go on as soon as it is gone.
void SummonZhanshenView::onExit() {
    BaseLayer::onExit();
    // The callback captures nothing of the view and takes no scope, so it can run after the view
    // is gone.
    TimerManager::addTimeOut([](float) { MissionModel::getInstance().autoFindTarget(); }, 0);
}

/// The badge outlives the view.
void SummonZhanshenView::fly() {
    Node* layer = LayerManager().topLayer;
    const MainUIView* hud = MainUIController::getMainUIView();
    // Without the main view there is no skill pad to aim at, and the badge shrinks in the middle
    // of the screen instead.
    const Vec2 target = hud ? hud->skillView->getCompanionPlace() : VisibleRect::center();
    Node* badge = layer->addChild(ui::newSpr("#common/zs_bg.png"), layer->fromScreen(VisibleRect::center()), 100);
    badge->addChild(ui::newSpr("#common/zs_mz.png"), badge->getBox().center());
    badge->setOpacity(0);
    // Takes 0.2 + 0.5 + 0.8 = 1.5 seconds before the call step. The steps hold no pointer to the
    // view, which has been removed by then. The badge takes itself away last, after the signal and
    // the request.
    badge->runAction(
        action::sequence(action::fadeIn(0.2f), action::wait(0.5f),
                         action::together(action::moveTo(0.8f, layer->fromScreen(target)), action::scaleTo(0.8f, 0.4f)),
                         action::call([] {
                             GodOfWarModel::getInstance().godOfWarIconOpened();
                             GodOfWarController::m_zhanshen_summon_tos(0, kFirst);
                         }),
                         action::removeSelf()));
}
