/*
 * Shows the next grade boss for this hero, with what he asks for and what he leaves, and lets the
 * hero ask to go in. The constructor lays out empty parts; refresh fills them from the model on
 * entry, and again after a reward notice or a change of grade. Both refresh and enter ask the
 * model for the boss afresh, so the view stores nothing about him.
 */
#include "gamecore/modules/bossFB/GradeBossView.h"

#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static BossFBModel& model() { return BossFBModel::getInstance(); }

GradeBossView::GradeBossView() : BasePanel({.style = 2, .size = {800, 500}, .title = "转生BOSS"}) {
    Layout layout("GradeBossView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    figure_ = layout.add(this, make<Stage>(Size{352, 392}), "figure");
    name_ = layout.add(this, ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                       "name", {0, 0.5f});
    const auto fact = [&](const std::string& caption, const char* place) {
        // Part 1 is the caption and part 2 the value, which is why the later calls pass 2.
        return layout.add(this, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place, {0, 0.5f});
    };
    grade_ = fact("对应转生：", "grade");
    attack_ = fact("推荐" + std::string(GameUtil::getAttackName(DataGlobal().myCategory)) + "：", "attack");
    exp_ = fact("奖励：经验 ", "exp");
    exp_->setColor(ui::color::orange, 2);
    left_ = fact("剩余挑战次数：", "left");
    layout.add(this, ui::newLabel("掉落物品", {.size = 20, .color = ui::color::gold}), "dropName", {0, 0.5f});
    drops_ = layout.add(this, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 350}), "drops");
    enterBtn_ = layout.add(this, ui::newRedButton("进入地图"), "enter");
    enterBtn_->setCoolingTime(1);  // a second tap would be refused
    enterBtn_->onClick([this] { enter(); });
}

void GradeBossView::onEnter() {
    BasePanel::onEnter();
    model().rewardNotice.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, [this] { refreshSoon(); });
    refresh();
}

void GradeBossView::refresh() {
    // Without a boss the view keeps what it last showed, and enter does nothing either.
    const auto* boss = model().getNextGradeBoss();
    if (!boss) return;
    const int category = DataGlobal().myCategory, mine = myRole().attr.grade, left = model().getGradeBossLeft();
    figure_->show(boss->boss_id[category]);
    name_->setString(std::string(boss->boss_name));
    // A left below 0 hides the count, and then the grade alone decides. With grade[0] at 3, a hero
    // of grade 2 may come with left 1, though his grade shows red, but not with left -1.
    const bool isStrong = mine >= boss->grade[0], mayCome = isStrong || left >= 0;  // the server calls whom it lets in
    grade_->setString(std::to_string(boss->grade[0]) + "-" + std::to_string(boss->grade[1]) + "转", 2);
    grade_->setColor(isStrong ? ui::color::green : ui::color::red, 2);
    attack_->setString(std::to_string(boss->recommend_attack[category]), 2);
    exp_->setString(std::to_string(boss->reward_exp), 2);
    left_->setVisible(left >= 0);
    left_->setString(std::to_string(left), 2);
    left_->setColor(left > 0 ? ui::color::green : ui::color::red, 2);
    std::vector<p_goods> drops;
    for (const int item : boss->drop_show)
        drops.push_back({.typeid_ = item, .num = 1, .bind = !GoodsModel(item).isEquipGoods()});
    drops_->setGoods(drops);
    // The reason fits the cause: left 0 makes mayCome true, so the tries are named as used up. The
    // other text remains for a grade too low without a count.
    ui::setWhyGrey(*enterBtn_, !mayCome || left == 0, mayCome ? "今日次数已用完" : "转生等级不足");
}

/// The server has the last word, and says why not.
void GradeBossView::enter() {
    if (const auto* boss = model().getNextGradeBoss()) DungeonController::requestEnterFB(boss->map);
}
