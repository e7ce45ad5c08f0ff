/*
 * Puts the five tabs of the boss panel together and keeps their red dots up to date. Each page is
 * made by a function that gets the room left for it; the dots come from BossFBModel::getTipNum,
 * and rewardNotice makes the tab bar ask for them again.
 */
#include "gamecore/modules/bossFB/BossFBView.h"

#include "gamecore/modules/bossFB/AliveBossView.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/BossScoreView.h"
#include "gamecore/modules/bossFB/PersonalBossView.h"
#include "gamecore/modules/bossFB/PrerogativeBossView.h"
#include "gamecore/modules/dungeon/DungeonController.h"

// Tabs count from 1, so index 0 means that no tab was named and the first one opens. AliveBossView
// serves two tabs; its flag picks between the bosses that can be beaten and the full list.
BossFBView::BossFBView(const OpenClose& how)
    : UITabBasePanel({.title = "BOSS"},
                     {{"可击杀BOSS", [](Size room) { return make<AliveBossView>(room, false); }},
                      {"个人BOSS", [sent = how.index == 2](Size room) { return make<PersonalBossView>(room, sent); }},
                      {"BOSS积分", [](Size room) { return make<BossScoreView>(room); }},
                      {"特权BOSS", [](Size room) { return make<PrerogativeBossView>(room); }},
                      {"全部BOSS", [](Size room) { return make<AliveBossView>(room, true); }}},
                     {.first = how.index ? how.index : 1,
                      .notice = [](int tab) -> RedMark { return BossFBModel::getInstance().getTipNum(tab); }}) {}

void BossFBView::onEnter() {
    UITabBasePanel::onEnter();
    BossFBModel::getInstance().rewardNotice.connect(scope, [this] { getTabBar()->flushView(); });
    DungeonController::requestInfoFBEnterNum();
}
