/*
 * Shows what the next guild level brings and costs, and lets the player ask for it. The button of
 * GrowthStep calls rise(), which checks the configuration and the guild's money before
 * FamilyController::raiseLevel() sends the request. The window redraws when family_info changes.
 */
#include "gamecore/modules/family/FamilyLevelUpView.h"

#include "gameconfig/family.h"
#include "gameconfig/familySkill2.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

static void rise() {
    const p_family_info& info = model().family_info;
    const auto* now = gameconfig::family[info.level];
    // A level without a row for its successor is the highest. This is tested before the money, so
    // a full guild isn't told to save up.
    if (!gameconfig::family[info.level + 1]) return NotifyOnScreen::add("行会已达最大等级");
    if (now && info.money < now->levelup_money) return NotifyOnScreen::add("行会资金不足");
    FamilyController::raiseLevel();
}
static void explain() {
    const int level = model().family_info.level;
    if (!gameconfig::family[level + 1]) return NotifyOnScreen::add("当前已经是最高等级！");
    ui::createIntroduceView("行会升级介绍", "1、达到行会升级所需的行会资金" +
                                                std::to_string(gameconfig::family[level]->levelup_money) +
                                                "金币；<br/>2、成功升级后行会变化有：<br/>行会仓库格子行数增加；<br/>"
                                                "可开启行会技能数增加；");
}
/// How many skills a guild of that level opens.
static int skillsAt(int level) {
    int open = 0;
    // Row 0 of a skill type holds the guild level that opens it, and each comparison adds 0 or 1.
    // With types opening at 1, 3 and 5, level 3 gives 2.
    for (const int type : gameconfig::familyNewSkill2.keys())
        open += gameconfig::familyNewSkill2[type][0]->familylevel <= level;
    return open;
}

FamilyLevelUpView::FamilyLevelUpView()
    : FamilyDialog({.style = 3, .size = {500, 440}, .title = "行会升级", .isQuestion = true}) {
    Layout layout("FamilyLevelUpView");
    step_ = layout.add(this, make<GrowthStep>(GrowthStep::Options{.size = {470, 368}, .buttons = {{"升 级", rise}}}),
                       "step");
    layout.add(this, ui::newWenHaoButton(), "help")->onClick(explain);
}

void FamilyLevelUpView::onEnter() {
    FamilyDialog::onEnter();
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    refresh();
}

void FamilyLevelUpView::refresh() {
    const p_family_info& info = model().family_info;
    const auto *now = gameconfig::family[info.level], *next = gameconfig::family[info.level + 1];
    // Without a row for the present level nothing is drawn and the former content stays.
    if (!now) return;
    // At the top both sides show the present values, next stays empty and isTop is set.
    const auto* then = next ? next : now;
    GrowthStep::Content what{.now = std::to_string(info.level) + "级",
                             .next = next ? std::to_string(then->level) + "级" : "",
                             .attributes = {{"成员上限：", now->member_limit, then->member_limit},
                                            {"仓库格子：", now->depot_grid, then->depot_grid},
                                            {"行会技能：", skillsAt(now->level), skillsAt(then->level)}},
                             .isTop = !next};
    // The price stands in the row of the level being left: going from 3 to 4 costs levelup_money
    // of row 3, the same figure rise() checks. At the top no cost is shown.
    if (next) what.costs = {{"行会资金", now->levelup_money, info.money}};
    step_->show(what);
}
