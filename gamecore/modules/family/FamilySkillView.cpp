/*
 * Lists the guild's skills and shows the chosen one in detail. Selecting a cell calls show(),
 * which remembers the type in chosen_ and redraws the details; a change of the skills or of the
 * guild's record goes through refresh(), which redraws the list and then the same skill. A skill
 * is closed, open or at its top, and show() and act() tell these apart by the same record. The
 * guild's money activates a closed skill, while the player pays to raise an open one.
 */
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

namespace {
constexpr Size kCell{276, 78};
std::string pictureOf(int type) { return "#familySkills/type" + std::to_string(type) + ".png"; }

class Cell : public Node {
public:
    Cell() : Node(kCell) {
        addChild(ui::newSpr("#common/skillbj2.png"), {44, kCell.height / 2});
        icon_ = addChild(std::make_unique<Sprite>(), {44, kCell.height / 2});
        icon_->setScale(0.84f);
        const auto line = [&](TextStyle style, float y) {
            Label* label = addChild(ui::newLabel("", style), {90, y});
            label->setAnchorPoint({0, 0.5f});
            return label;
        };
        name_ = line({.size = 24, .color = ui::color::def, .face = Face::Title, .stroke = 1}, 51);
        level_ = line({.size = 18, .color = ui::color::plain}, 23);
    }
    void show(int type, const std::string& name, const std::string& level, bool isActive) {
        ui::changeSpr(icon_, pictureOf(type));
        icon_->setGrey(!isActive);
        name_->setString(name);
        level_->setString(level);
    }

private:
    Sprite* icon_;
    Label *name_, *level_;
};
}  // namespace

static FamilyModel& model() { return FamilyModel::getInstance(); }
// A type without a record gets one with the defaults, so callers need no check of their own.
// find() is used because [] would add an entry to the model's map just by looking.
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
                            .cellSize = kCell,
                            .gap = 3,
                            .off = "#common/celBg1_1.png",
                            .on = "#common/celBg1_2.png",
                            .scrollBar = true},
                           [] { return make<Cell>(); },
                           [](Cell& cell, int type) {
                               // The table's index is taken as the skill's type, so types have to
                               // run from 1 without gaps, and each needs at least one row, because
                               // rows[0] is read for the name. The number of rows is the highest
                               // level.
                               const auto& rows = gameconfig::familySkillLevels[type];
                               const p_family_skill skill = recordOf(type);
                               cell.show(type, std::string(rows[0]->name),
                                         "等级" + std::to_string(skill.level) + "/" + std::to_string(rows.size()),
                                         skill.active);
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
    // Frame and picture share the place "icon" in the layout; the -1 puts the frame beneath.
    layout.add(this, ui::newSpr("#common/skillbj.png"), "icon", -1);
    icon_ = layout.add(this, std::make_unique<Sprite>(), "icon");
    icon_->setScale(1.28f);
    name_ = layout.add(this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                       "name", {0, 0.5f});
    step_ = layout.add(
        this, make<GrowthStep>(GrowthStep::Options{.size = {594, 272}, .buttons = {{"激 活", [this] { act(); }}}}),
        "step");
}

void FamilySkillView::onEnter() {
    FamilyDialog::onEnter();
    model().registerModelChanged(scope, &FamilyModel::family_skill, [this] { refreshSoon(); });
    // The guild's money is part of family_info, so a gift or an expense has to redraw the details
    // too.
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    refresh();
}
void FamilySkillView::refresh() {
    list_->flushView();
    show(chosen_);
}

// Row n describes level n + 1. At level 3, rows[2] holds the present effect and rows[3] the next
// one with its price. At level 0 there is no present row, and at the top `next` falls back to the
// last row, so its fields can still be read.
void FamilySkillView::show(int type) {
    chosen_ = type;
    const auto& rows = gameconfig::familySkillLevels[type];
    if (rows.empty()) return;
    const p_family_skill skill = recordOf(type);
    // A level outside the table is pulled to its nearest end: 12 with ten rows counts as 10, and a
    // negative one as 0. The indexes below depend on that.
    const size_t level = size_t(std::clamp(skill.level, 0, int(rows.size())));
    const familySkillRow &next = *rows[std::min(level, rows.size() - 1)], &first = *rows[0];
    money_->setString(std::to_string(model().family_info.money));
    // The purse is made anew each time, because the kind of money comes from the row of the next
    // level. The pointer is cleared along with the removal, for a closed skill gets no new purse
    // and the next call must not remove the old one twice.
    if (purse_) std::exchange(purse_, nullptr)->removeSelf();
    if (skill.active)  // he pays himself
        purse_ = Layout("FamilySkillView")
                     .add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money(next.paytype)}, .step = 170}), "purse");
    note_->setVisible(!skill.active);
    ui::changeSpr(icon_, pictureOf(type));
    icon_->setGrey(!skill.active);
    name_->setString(std::string(first.name));
    const std::string now = level ? FamilyModel::getFamilyNewSkillAttr(rows[level - 1]->desc) : "无";
    GrowthStep::Content what{.now = std::to_string(level) + "级",
                             .attributes = {{"属性加成：", now, FamilyModel::getFamilyNewSkillAttr(next.desc)}},
                             .isTop = level >= rows.size()};
    if (skill.active && !what.isTop) what.next = std::to_string(level + 1) + "级";
    // A closed skill costs what its first row says, set against the guild's money. An open one
    // costs the player the price of the next level, and at the top no cost is listed.
    if (!skill.active) what.costs = {{"行会资金", first.actvalue, model().family_info.money}};
    else if (!what.isTop) what.costs = {{Money(next.paytype), int64_t(next.payvalua)}};
    step_->show(what);
    step_->getButton()->setString(skill.active ? "升 级" : "激 活");
    // act() checks the same right again and tells him the reason.
    if (!skill.active && !model().mayDecide()) step_->getButton()->setGrey(true);
}

// Reads the record afresh, since it may have changed after the button was labelled. The top is
// tested before raising, so a full skill sends no request. Money is not compared in this method.
void FamilySkillView::act() {
    const p_family_skill skill = recordOf(chosen_);
    if (skill.active && size_t(skill.level) >= gameconfig::familySkillLevels[chosen_].size())
        NotifyOnScreen::add("技能已满级");
    else if (skill.active) FamilyController::raiseSkill(chosen_);
    else if (!model().mayDecide()) NotifyOnScreen::add("需要会长或者副会长激活");
    else FamilyController::activateSkill(chosen_);
}
