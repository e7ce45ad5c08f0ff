/*
 * Looks the statue up among the cached monsters at each refresh and turns its state into the
 * panel's three lines, while the button sends the hero to it. No Monster pointer is kept between
 * calls, so a statue that has fallen and one that took its place are told apart by searching
 * again.
 */
#include "gamecore/modules/warOfCity/SiegePanel.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/ui/ui.h"

static const Monster* statue() {
    constexpr int kStatue = 10930300;
    for (const auto& [id, monster] : ElementsManager::getAllMonsterCache())
        if (monster->mdata.typeid_ == kStatue && !monster->isDying()) return monster;
    return nullptr;
}
static void goToStatue() {
    const Monster* there = statue();
    if (!there) return NotifyOnScreen::add("城主雕像正在重立");
    const Tile at = there->gridPosition();
    SkillModule::forceWay();
    SkillModule::mapMove(SiegePanel::kMap, at.x, at.y,
                         [] { Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true); });
}

SiegePanel::SiegePanel() : ContestPanel({.title = "攻城战", .clock = "剩余时间："}) {
    holder_ = addLine("", ui::color::gold);
    strength_ = addLine("雕像耐久：", ui::color::green);
    side_ = addLine("你的行会：", ui::color::green);
    close({{"前往雕像", goToStatue}});
}

void SiegePanel::onEnter() {
    ContestPanel::onEnter();
    TimerManager::every(scope, 0.5f, [this](float) { refresh(); });
    refresh();
}

void SiegePanel::refresh() {
    const Monster* there = statue();
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // A battle team of 0 counts as none, or a hero and a statue both without one would pass for
    // allies. With no statue or no hero the line names the attackers.
    const bool isOurs = there && me && there->mdata.battle_team && there->mdata.battle_team == me->mdata.battle_team;
    holder_->setString(there ? there->mdata.monster_name : "城主雕像正在重立");
    // Whole percents, rounded down: 999 of 1000 shows 99%. A max_hp of 0 is divided as 1.
    strength_->setString(there ? std::to_string(there->mdata.hp * 100 / std::max<int64_t>(1, there->mdata.max_hp)) + "%"
                               : "—");
    side_->setString(isOurs ? "守城方" : "攻城方");
    side_->setColor(isOurs ? ui::color::green : ui::color::red, 2);
}
