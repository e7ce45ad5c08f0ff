/*
 * Shows the current step of the story as a small panel and leads the player to that step's enemy
 * when touched. The steps are rows of a table, walked by a running id; the caller hands in the
 * enemies killed so far and the panel moves past every step they complete. target_ links the
 * parts: it is set with the text, decides whether the panel may be seen, and is what a touch looks
 * for.
 */
#include "gamecore/modules/newerGuide/FakeMissionView.h"

#include "engine/app/Screen.h"
#include "gameconfig/newplays_mission.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr Size kSize{235, 72};

FakeMissionView::FakeMissionView() {
    setName("FakeMissionView");
    setContentSize(kSize);
    setAnchorPoint({0, 1});
    setScale(BossBaseView::kPrint);
    setPosition(VisibleRect::panelLeft(), Screen::size().height - MapPanels::kBelowTop);
    addChild(ui::new9Spr("#common/mainuichatbj.png", kSize), getBox().center());
    text_ = addChild(std::make_unique<HtmlLabel>(
                         "", HtmlLabel::Options{.fontSize = 18, .color = Color::hex(0xf8eec6), .stroke = 1.5f}),
                     {10, kSize.height / 2});
    text_->setAnchorPoint({0, 0.5f});
    text_->setName("goal");
    addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {kSize.width - 22, 24})->setScale(0.7f);
    // With nobody killed yet this fills in the first step; it needs text_, so it stays last.
    updateMissionListContent({});
}

void FakeMissionView::onEnter() {
    // The HUD coming back must not bring up a panel without a target, hence the second condition.
    Dispatcher::addEventListener(scope, EventType::CHANGE_MAINUI_STATE,
                                 [this](HudState state) { setVisible(state != HudState::Hidden && target_); });
}

// The enemy depends on the player's category. A missing row gives 0, and that is how running past
// the last step ends the story.
int FakeMissionView::getStepTarget() const {
    const auto* row = gameconfig::newplays_mission[fakeMissionId_];
    return row ? row->targetId[DataGlobal().myCategory] : 0;
}

// Several steps can pass in one call: at step 1, with the enemies of steps 1 and 2 killed, it
// stops at 3. If only the second has fallen it stays at 1, and passes both once the first falls
// too.
void FakeMissionView::updateMissionListContent(const std::set<int>& killed) {
    while (!isDone() && killed.contains(getStepTarget())) ++fakeMissionId_;
    target_ = getStepTarget();
    setVisible(target_);
    if (const auto* row = gameconfig::newplays_mission[fakeMissionId_])
        show(target_, row->name, row->desc, GameUtil::getMonsterName(target_), "0/" + std::to_string(row->targetNum));
}

void FakeMissionView::show(int target, std::string_view name, std::string_view verb, std::string_view whom,
                           std::string_view progress) {
    // Callers from outside bring their own target, so it is stored here for the touch and the HUD
    // listener.
    target_ = target;
    setVisible(true);
    const std::string step = std::string(name) + "<font size='15' color='#5ff05f'>（进行中）</font>";
    text_->setString(TrackerRows::title("<font color='#7fd4ff'>[剧情]</font>", step, verb, whom, progress));
}

/// To the enemy of this step, and at him.
void FakeMissionView::onTouchEnded(const Touch&) {
    Element* enemy = ElementsManager::getOneTargetMonsterById(target_);
    // The enemy may not be on the map at the moment; fighting then starts without a chosen one.
    if (!enemy) return BattleModule::setAutoFight(true);
    ElementsManager::lockTarget(enemy);
    // Fighting is left to the callback, so that he first walks up to the locked enemy.
    SkillModule::approach(*enemy, 1, [] { BattleModule::setAutoFight(true); });
}
