/*
 * Shows a child's level progress, talent and numbers, and asks for the next level. The constructor
 * makes the labels once, and showChild fills them for the child it is given. The raise button runs
 * a static method that takes the selected child from the model at the moment of the tap. It then
 * sends the request or tells the player why not.
 */
#include "gamecore/modules/children/ChildrenPropertyView.h"

#include "gameconfig/children_quality.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/children/ChildFigure.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

ChildrenPropertyView::ChildrenPropertyView(Size room) : ChildPage(room, "ChildrenPropertyView") {
    constexpr int kHelp = 150;
    // The figure leaves 96 of the height to the growth strip, which is 92 high.
    figure_ = layout_.add(this, make<ChildFigure>(Size{452, room.height - 96}), "figure", Vec2{0.5f, 0.5f});
    layout_.add(this, ui::newPage({452, 92}), "growth", -2);
    layout_.add(this, ui::newLabel("经验值", {.size = 20, .color = ui::color::def}), "expName");
    exp_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {330, 24}}), "exp");
    layout_.add(this, ui::newBlueButtonSmall("获取经验", {130, 44}), "getExp")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOTO_GET_ITEM_VIEW, kOpen);
    });
    raise_ = layout_.add(this, ui::newRedSmallButton("升级", {130, 44}), "raise");
    raise_->setCoolingTime(1);  // a second tap would ask for one more level
    raise_->onClick(raise);

    layout_.add(this, ui::newPage({332, room.height}), "back", -2);
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    layout_.add(this, ui::newCaption("资 质", 26), "talentName");
    layout_.add(this, ui::newCaption("属 性", 26), "propertyName");
    static constexpr const char* kNames[] = {"资质：",       "评分：", "悟性：", "气血初始值：", "内力初始值：",
                                             "耐力初始值：", "气血：", "内力：", "耐力："};
    // kNames and values_ run side by side, so a new line needs an entry in both, and places called
    // "name" and "value" with its number in the layout.
    for (size_t i = 0; i < values_.size(); ++i) {
        const std::string line = std::to_string(i + 1);
        layout_.add(this, ui::newLabel(kNames[i], {.size = 20, .color = ui::color::def}), "name" + line, Vec2{0, 0.5f});
        values_[i] = layout_.add(this, ui::newLabel("", {.size = 20}), "value" + line, Vec2{1, 0.5f});
    }
    layout_.add(this, ui::newLabel("综合战力", {.size = 20, .color = ui::color::orange}), "powerName", Vec2{0, 0.5f});
    power_ = layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::gold, .stroke = 2}), "power",
                         Vec2{1, 0.5f});
}

void ChildrenPropertyView::showChild(const p_child& child) {
    figure_->updateView(child);
    // A need of 0 means the top level: the bar is then shown full with a text in place of numbers.
    const int64_t need = ChildrenModel::getMaxExpByLevel(child.children_level);
    if (need) exp_->setProgress(child.children_exp, need);
    else exp_->setPercentage(100), exp_->setString("已达到最高等级");
    // Grey both at the top level and while experience is short; raise makes the same two checks
    // itself.
    raise_->setGrey(!need || child.children_exp < need);
    // A quality without a rank leaves the line blank and white.
    const auto* rank = ChildTalent::getDatasByZizhi(child.children_quality);
    values_[0]->setString(rank ? std::string(rank->name) : "");
    values_[0]->setColor(rank ? ui::goodsColor(rank->color) : ui::color::white);
    // The order must follow kNames from its second entry on, since values_[0] holds the rank. The
    // plain hp, attack and defence fields belong to the labels for initial values, and the base
    // ones to the three labels after them: children_hp goes to values_[3], children_base_hp to
    // values_[6].
    const int64_t numbers[] = {child.score,
                               child.children_talent,
                               child.children_hp,
                               child.children_attack,
                               child.children_defence,
                               child.children_base_hp,
                               child.children_base_attack,
                               child.children_base_defence};
    for (size_t i = 0; i < std::size(numbers); ++i) values_[i + 1]->setString(std::to_string(numbers[i]));
    power_->setString(std::to_string(child.combat_power));
}

void ChildrenPropertyView::raise() {
    constexpr int kPill = 20010088;
    const p_child* child = ChildrenModel::getInstance().getSelected();
    // Nobody is selected when there are no children, and the tap then does nothing.
    if (!child) return;
    const int64_t need = ChildrenModel::getMaxExpByLevel(child->children_level);
    if (!need) return NotifyOnScreen::add("已达到最高等级");
    // Having exactly the needed experience is enough. The request carries only the child's id;
    // nothing is changed here.
    if (child->children_exp >= need) return ChildrenController::m_children_up_level_tos(child->children_id);
    NotifyOnScreen::add("当前升级经验不足");
    // After the notice the purchase window opens for the pill, but only if shop3 has a row for it.
    if (const auto* offer = gameconfig::shop3[kPill])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
}
