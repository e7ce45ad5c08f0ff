#include "gamecore/modules/family/FamilySkillView.h"

#include "gameconfig/familySkill.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }
static p_family_skill recordOf(int type) {
    const auto it = model().family_skill.find(type);
    return it == model().family_skill.end() ? p_family_skill{.id = type} : it->second;
}

FamilySkillView::FamilySkillView() : FamilyDialog({.title = "行会技能"}) {
    Layout layout("FamilySkillView");
    layout.add(this, ui::newPage({300, 502}), "back", -1);
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.count = int(gameconfig::familySkillLevels.keys().size()),
                            .viewSize = {284, 486},
                            .cellSize = {276, 50},
                            .gap = 4,
                            .off = "#common/celBg1_1.png",
                            .on = "#common/celBg1_2.png",
                            .scrollBar = true},
                           [] { return ui::newLabel("", {.size = 20, .color = ui::color::def}); },
                           [](Label& cell, int type) {
                               const auto& rows = gameconfig::familySkillLevels[type];
                               const p_family_skill skill = recordOf(type);
                               cell.setString("  " + std::string(rows[0]->name) + "  等级" +
                                              std::to_string(skill.level) + "/" + std::to_string(rows.size()));
                               cell.setGrey(!skill.active);
                           }),
                       "list");
    list_->setSelectItemHandler([this](int type) { show(type); });
    money_ = layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"行会资金：", ui::color::def}, {"0"}}), "money",
                        {0, 0.5f});
    note_ = layout.add(this, ui::newLabel("注意：需要会长或者副会长进行激活", {.size = 18, .color = ui::color::red}),
                       "note", {1, 0.5f});
    layout.add(this,
               make<HtmlLabel>("注意：离开行会或者重新加入新行会未激活行会技能，已升级的行会技能不会给角色属性加成",
                               HtmlLabel::Options{.width = 560, .fontSize = 18}),
               "hint", {0, 1});
    step_ = layout.add(
        this, make<GrowthStep>(GrowthStep::Options{.size = {594, 380}, .buttons = {{"激 活", [this] { act(); }}}}),
        "step");
}

void FamilySkillView::onEnter() {
    FamilyDialog::onEnter();
    model().registerModelChanged(scope, &FamilyModel::family_skill, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    refresh();
}
void FamilySkillView::refresh() {
    list_->flushView();
    show(chosen_);
}

void FamilySkillView::show(int type) {
    chosen_ = type;
    const auto& rows = gameconfig::familySkillLevels[type];
    if (rows.empty()) return;
    const p_family_skill skill = recordOf(type);
    const size_t level = size_t(std::clamp(skill.level, 0, int(rows.size())));
    const familySkillRow &next = *rows[std::min(level, rows.size() - 1)], &first = *rows[0];
    money_->setString(std::to_string(model().family_info.money));
    note_->setVisible(!skill.active);
    const std::string now = level ? FamilyModel::getFamilyNewSkillAttr(rows[level - 1]->desc) : "无";
    GrowthStep::Content what{.now = std::to_string(level) + "级",
                             .attributes = {{"属性加成：", now, FamilyModel::getFamilyNewSkillAttr(next.desc)}},
                             .isTop = level >= rows.size()};
    if (!skill.active) what.costs = {{"行会资金", first.actvalue, model().family_info.money}};
    else if (!what.isTop) what.costs = {{Money(next.paytype), int64_t(next.payvalua)}};
    step_->show(what);
    step_->getButton()->setString(skill.active ? "升 级" : "激 活");
    if (!skill.active && !model().mayDecide()) step_->getButton()->setGrey(true);
}

void FamilySkillView::act() {
    const p_family_skill skill = recordOf(chosen_);
    if (skill.active && size_t(skill.level) >= gameconfig::familySkillLevels[chosen_].size())
        NotifyOnScreen::add("技能已满级");
    else if (skill.active) FamilyController::raiseSkill(chosen_);
    else if (!model().mayDecide()) NotifyOnScreen::add("需要会长或者副会长激活");
    else FamilyController::activateSkill(chosen_);
}
