/*
 * Shows the guild skills as a list with a panel for the chosen one, and asks to have that one
 * raised. Changes of the skills, the guild or the contribution lead to refresh, which settles on a
 * row and flushes the list with it. Selecting a row runs show, which remembers the skill's type in
 * chosen_ and fills the panel. The button runs raise, which looks the skill up again by that type
 * and checks the conditions afresh, so it does not depend on what the panel last displayed.
 */
#include "gamecore/modules/family/FamilyNewSkillsView.h"

#include "gameconfig/familySkill2.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

namespace {
constexpr Size kCell{268, 82};

std::string pictureOf(const familySkill2Row& row) { return "#familySkills/" + std::to_string(row.icon) + ".png"; }

class Cell : public Node {
public:
    Cell() : Node(kCell) {
        addChild(ui::newSpr("#common/skillbj2.png"), {46, 41});
        icon_ = addChild(std::make_unique<Sprite>(), {46, 41});
        icon_->setScale(0.88f);
        name_ = addChild(ui::newLabel("", {.size = 26, .color = ui::color::def, .face = Face::Title, .stroke = 1}),
                         {92, 54});
        name_->setAnchorPoint({0, 0.5f});
        level_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {92, 24});
        level_->setAnchorPoint({0, 0.5f});
    }
    // The second number is the highest level, not the count of rows: a skill with 11 rows at level
    // 3 reads "3/10". The grey state is set on each call because a cell can be given another
    // skill.
    void show(const p_family_skill& skill) {
        const auto step = model().getSkillStep(skill);
        ui::changeSpr(icon_, pictureOf(*step.first));
        icon_->setGrey(!skill.active);
        name_->setString(std::string(step.first->name));
        level_->setString("等级：" + std::to_string(skill.level) + "/" + std::to_string(step.top));
        ui::setRedPoint(*this, step.isPossible ? "N" : "", {-12, -12});
    }

private:
    Sprite* icon_;
    Label *name_, *level_;
};

/// "攻击+55" as a name and a number; an attribute that a table tells otherwise stays one word.
GrowthStep::Attribute attributeOf(const familySkill2Row& now, const familySkill2Row* next) {
    const std::string from = FamilyModel::getFamilyNewSkillAttr(now.desc),
                      to = FamilyModel::getFamilyNewSkillAttr((next ? *next : now).desc);
    // Without a plus sign find gives npos: the whole text becomes the name and the number stays
    // empty. The min is needed since substr throws on a start beyond the end. "攻击+55" splits into
    // "攻击：" and "+55", the sign staying with the number.
    const size_t plus = from.find('+');
    const auto number = [](const std::string& s) { return s.substr(std::min(s.size(), s.find('+'))); };
    return {from.substr(0, plus) + "：", number(from), next ? number(to) : ""};
}
}  // namespace

FamilyNewSkillsView::FamilyNewSkillsView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyNewSkillsView") {
    setContentSize(room);
    // The list page takes 280 and the other one the rest, less a gap of 6. In a room 800 wide the
    // right page is 514 wide and centred at 543, so it reaches from 286 to 800.
    const float left = 280, right = room.width - left - 6;
    addChild(ui::newPage({left, room.height}), {left / 2, room.height / 2}, -2);
    addChild(ui::newPage({right, room.height}), {room.width - right / 2, room.height / 2}, -2);
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {kCell.width, room.height - 12},
                             .cellSize = kCell,
                             .gap = ui::gapOfWholeRows(room.height - 12, kCell.height, 3),
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<Cell>(); },
                            [](Cell& cell, int i) {
                                // Rows count from 1, the vector from 0. A row past the last skill
                                // leaves its cell untouched.
                                const auto& all = model().family_newSkills;
                                if (size_t(i) <= all.size()) cell.show(all[size_t(i) - 1]);
                            }),
                        "list");
    layout_.add(this, ui::newSpr("#common/skillbj.png"), "icon", -1);
    icon_ = layout_.add(this, std::make_unique<Sprite>(), "icon");
    icon_->setScale(1.28f);
    name_ =
        layout_.add(this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                    "name", {0, 0.5f});
    need_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::red}), "need", {0, 0.5f});
    have_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "have", {1, 0.5f});
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{.size = {right - 24, 270},
                                                             .buttons = {{"升级技能", [this] { raise(); }}}}),
                        "step");
    layout_.add(this, ui::newLabel("注：离开行会技能等级保留", {.size = 18, .color = ui::color::plain}), "note");
    list_->setSelectItemHandler([this](int index) { show(index); });
}

void FamilyNewSkillsView::onEnter() {
    BaseLayer::onEnter();
    // The flag is set before the redraw is asked for, because refresh uses it up.
    model().registerModelChanged(scope, &FamilyModel::family_newSkills, [this] {
        leadsOn_ = true;
        refreshSoon();
    });
    // The guild's level and the own contribution are both conditions in getSkillStep, so red dots
    // and the button can change while the skills stay the same.
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, [this] { refreshSoon(); });
    refresh();
}

/// When skills have changed, what can be raised leads; news of the guild leave the choice to who is reading.
void FamilyNewSkillsView::refresh() {
    const auto& all = model().family_newSkills;
    const auto may = [](auto& s) { return model().getSkillStep(s).isPossible; };
    // The choice is found by type, not by row, as the skills may have been sorted differently
    // since. If skills have changed and the chosen one cannot be raised, the first that can takes
    // over; if there is none, the choice stays.
    auto shown = std::ranges::find(all, chosen_, &p_family_skill::id);
    if (shown == all.end() || (leadsOn_ && !may(*shown)))
        if (const auto first = std::ranges::find_if(all, may); first != all.end()) shown = first;
    // Reached without a match when nothing was chosen yet or the chosen skill is gone, and nothing
    // can be raised. On an empty list begin and end are the same, which is why the row is 0 below.
    if (shown == all.end()) shown = all.begin();
    leadsOn_ = false;
    list_->flushView(int(all.size()), all.empty() ? 0 : int(shown - all.begin()) + 1);
}

// The check turns away row 0, which refresh passes for an empty list, and rows beyond the present
// skills.
void FamilyNewSkillsView::show(int index) {
    if (index < 1 || size_t(index) > model().family_newSkills.size()) return;
    const p_family_skill& skill = model().family_newSkills[size_t(index) - 1];
    const auto step = model().getSkillStep(skill);
    chosen_ = skill.id;
    have_->setString("我的贡献：" + std::to_string(FamilyModel::getMySelfFamilyContribution()));
    ui::changeSpr(icon_, pictureOf(*step.first));
    icon_->setGrey(!skill.active);
    name_->setString(std::string(step.first->name));
    // hasGrade is also false at the top level, where there is no next row to read needGrade from,
    // so next is asked first.
    const bool needsGrade = step.next && !step.hasGrade;
    // One obstacle is named at a time, the guild level before the grade. A lack of contribution is
    // not told here; it can be read from the costs.
    need_->setString(!step.hasGuildLevel ? "需要" + std::to_string(step.first->familylevel) + "级行会激活"
                     : needsGrade        ? "需求转生：" + std::to_string(step.next->needGrade) + "转"
                                         : "");
    // The layout has two places for the name: one with the condition beside it, one for standing
    // alone.
    name_->setPosition(layout_.at(need_->getString().empty() ? "sole" : "name"));
    GrowthStep::Content what{.now = std::to_string(skill.level) + "级",
                             .next = step.next ? std::to_string(skill.level + 1) + "级" : "",
                             .attributes = {attributeOf(*step.now, step.next)},
                             .isTop = !step.next};
    // The price is that of the next level, so at the top there is none to show.
    if (step.next) what.costs = {{"贡献", step.next->payvalua, FamilyModel::getMySelfFamilyContribution()}};
    step_->show(what);
    step_->getButton()->setGrey(!step.isPossible);
}

// The order of the checks matters. At the top next is null and both grade and contribution count
// as unmet, so the full level must be told first, or the grade message would read through a null
// pointer. A skill that is not active gets the same answer as a guild level too low. The level is
// not changed here; the controller is only asked to raise it.
void FamilyNewSkillsView::raise() {
    const auto& all = model().family_newSkills;
    const auto skill = std::ranges::find(all, chosen_, &p_family_skill::id);
    if (skill == all.end()) return;
    const auto step = model().getSkillStep(*skill);
    if (!step.next) return NotifyOnScreen::add("技能已满级");
    if (!step.hasGuildLevel || !skill->active)
        return NotifyOnScreen::add("需要" + std::to_string(step.first->familylevel) + "级行会激活");
    if (!step.hasGrade) return NotifyOnScreen::add("需要达到" + std::to_string(step.next->needGrade) + "转");
    if (!step.hasContribution) return NotifyOnScreen::add("行会贡献度不足");
    FamilyController::raiseSkill(chosen_);
}
