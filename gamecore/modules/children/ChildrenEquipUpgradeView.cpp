/*
 * Raises the level of children's gear in the bag and, once a piece is full, turns it into a higher
 * one. The list picks the piece, showPiece lays its present state beside what the next step gives,
 * and act sends the matching request. Both go by the state from ChildGear::look: Growing costs
 * energy, Full costs stones, Final has no further step. When the server has answered, the
 * controller renews the bag and calls celebrate, which asks for a refresh.
 */
#include "gamecore/modules/children/ChildrenEquipUpgradeView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/children_equip_lv.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceCell.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildGear.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/ui.h"

using ChildGear::State;

ChildrenEquipUpgradeView::ChildrenEquipUpgradeView(const ItemWindow& what)
    : BasePanel({.title = "装备进阶"}), layout_("ChildrenEquipUpgradeView"), chosen_(what.id) {
    constexpr int kHelp = 154;
    const Rect inner = getInner();
    const float height = inner.height;
    page_ = addChild(ui::newNode({inner.width, height}), {inner.x, inner.y});
    empty_ = layout_.add(page_, ui::newNothing("背包里还没有子女装备"), "empty");
    // The list and the details hang on this node, so one call hides them together. The note for an
    // empty bag is on page_ and can be seen without it.
    detail_ = page_->addChild(ui::newNode({inner.width, height}));
    layout_.add(detail_, ui::newPage({280, height}), "listBack", -2);
    // Read before the list is made, as the list is built from pieces_ and chosen_.
    pieces_ = ChildGear::getChildrenEquipListInBag();
    list_ = layout_.add(
        detail_,
        PieceChoice::newList<PieceCell>(
            height, pieces_, chosen_,
            [](PieceCell& cell, GoodsModel& piece) {
                const auto seen = ChildGear::look(piece);
                cell.show(piece, "等级 " + std::to_string(seen.level) + "/" + std::to_string(seen.row->level_max));
            },
            [this](const GoodsModel& piece) { showPiece(piece); }),
        "list");
    name_ = layout_.add(detail_, ui::newLabel("", {.size = 22, .stroke = 1}), "name");
    // One button serves both steps: act decides at the tap which is due, and showPiece writes the
    // title.
    step_ = layout_.add(detail_,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = {328, 440}, .buttons = {{"升 级", [this] { act(); }}}, .top = "已是最高等级"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more level, unseen

    layout_.add(detail_, ui::newPage({272, height}), "targetBack", -2);
    layout_.add(detail_, ui::newCaption("提升后", 26), "caption");
    layout_.add(detail_, ui::newHelpButton(kHelp), "help");
    layout_.add(detail_, make<ClipNode>(Size{260, 300}), "light", Vec2{0.5f, 0.5f}, -1)
        ->addChild(ui::newRays(), {130, 150})
        ->setScale(0.8f);
    target_ = layout_.add(detail_, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = 1.5f}),
                          "target");
    targetName_ = layout_.add(detail_, ui::newLabel("", {.size = 20, .stroke = 1}), "targetName");
    level_ = layout_.add(detail_, ui::newLabel("", {.size = 18, .color = ui::color::yellow}), "level");
    layout_.add(detail_, ui::newLabel("满级可进阶更高级装备", {.size = 17, .color = ui::color::lightBlue}), "hint");
    layout_.add(detail_, ui::newBlueButton("分 解"), "fenjie")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_EQUIP_FENJIE_VIEW, kOpen);
    });
}

void ChildrenEquipUpgradeView::onEnter() {
    BasePanel::onEnter();
    // The pieces depend on the bag and the costs on the energy, so a change in either has to
    // redraw the window.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    ChildrenModel::getInstance().registerModelChanged(scope, &ChildrenModel::zhulinzhi, [this] { refreshSoon(); });
    askAnew(scope, ChildrenController::m_children_equip_exp_info_tos);
    refresh();
}

void ChildrenEquipUpgradeView::refresh() {
    // Has to come before flush, which works on pieces_ and chosen_. If flush gives null, the
    // details are left as they were.
    pieces_ = ChildGear::getChildrenEquipListInBag();
    empty_->setVisible(pieces_.empty());
    detail_->setVisible(!pieces_.empty());
    if (const GoodsModel* chosen = PieceChoice::flush(*list_, pieces_, chosen_)) showPiece(*chosen);
}

void ChildrenEquipUpgradeView::showPiece(const GoodsModel& piece) {
    const auto seen = ChildGear::look(piece);
    if (!seen.row) return;
    const bool isFinal = seen.state == State::Final, grows = seen.state == State::Growing;
    name_->setString(std::string(piece.itemConfig->name));
    name_->setColor(ui::goodsColor(piece.itemConfig->color));

    // A copy that is turned into the piece after its next step; the bag's own record stays as it
    // is.
    p_goods record = piece.p_goods;
    // The next grade is another type of item, so a fresh record is made that takes over nothing
    // but the bound state.
    if (seen.state == State::Full) record = {.typeid_ = seen.row->upitem, .num = 1, .bind = record.bind};
    // A piece growing from level 3 is shown at 4, and an advanced one starts at 0. A Final piece
    // keeps its record, so the target is the piece itself.
    if (!isFinal) record.children_fengling = p_level_value{.level = grows ? seen.level + 1 : 0};
    const GoodsModel target(record);
    const int nextLevel = record.children_fengling ? record.children_fengling->level : 0;
    target_->setGoods(record);
    targetName_->setString(target.itemConfig ? std::string(target.itemConfig->name) : "");
    targetName_->setColor(target.itemConfig ? ui::goodsColor(target.itemConfig->color) : ui::color::white);
    level_->setString("当前等级：" + std::to_string(seen.level) + "/" + std::to_string(seen.row->level_max));

    GrowthStep::Content content{.now = std::to_string(seen.level) + "级",
                                .next = isFinal ? ""
                                        : grows ? std::to_string(nextLevel) + "级"
                                                : "进阶",
                                .isTop = isFinal};
    using Column = std::vector<int32_t> children_equip_lvRow::*;
    // The item's base value plus the growth entry for its level, with the level as index from 0.
    // With base 100 and growth 0, 10, 25, level 2 gives 125; level 3 is past the end and adds 0,
    // as does a type without a row.
    const auto sum = [](const GoodsModel& g, int level, int32_t itemVORow::*base, Column grown) -> int64_t {
        const auto* row = gameconfig::children_equip_lv[g.p_goods.typeid_];
        const int more = row && level < int((row->*grown).size()) ? (row->*grown)[size_t(level)] : 0;
        return (g.itemConfig ? g.itemConfig->*base : 0) + more;
    };
    // Pairs the item's column with the growth column that sum adds to it, so a further attribute
    // needs both.
    const std::tuple<const char*, int32_t itemVORow::*, Column> attributes[] = {
        {"战力：", &itemVORow::combatPower, &children_equip_lvRow::sword},
        {"子女生命：", &itemVORow::children_hp, &children_equip_lvRow::children_hp},
        {"子女攻击：", &itemVORow::children_attack, &children_equip_lvRow::children_attack},
        {"子女防御：", &itemVORow::children_defence, &children_equip_lvRow::children_defence}};
    for (const auto& [name, base, grown] : attributes) {
        const int64_t now = sum(piece, seen.level, base, grown), next = sum(target, nextLevel, base, grown);
        // Takes text with an empty next value, since numbers would compare a Final piece with
        // itself.
        if (isFinal) content.attributes.push_back({name, std::to_string(now), ""});
        else content.attributes.push_back({name, now, next});
    }
    if (grows) {
        // The amount of energy held is handed over along with the need; for the stone below, just
        // its id and the need are given.
        content.costs = {{std::string(ChildGear::getEnergyName(seen.row->item_type)) + "能量", seen.need,
                          ChildGear::getEnergy(seen.row->item_type)}};
        content.costs[0].tellsHave = true;
    }
    if (seen.state == State::Full) content.costs = {{ChildGear::kStone, seen.need}};
    step_->show(content);
    step_->getButton()->setString(seen.state == State::Full ? "进 阶" : "升 级");
}

// Judges the piece anew at the tap and does not rely on what showPiece drew, as bag or energy may
// have changed since. A shortfall is told here, without a request.
void ChildrenEquipUpgradeView::act() {
    const GoodsModel* piece = PieceChoice::find(pieces_, chosen_);
    if (!piece) return NotifyOnScreen::add("目前没有可升级的装备");
    const auto seen = ChildGear::look(*piece);
    const int64_t child = ChildrenModel::getInstance().curSelectChildren;
    if (seen.state == State::Final) return NotifyOnScreen::add("已是最高级别装备");
    if (seen.state == State::Growing) {
        // Exactly enough will do: a need of 50 is met by 50 and refused at 49.
        if (ChildGear::getEnergy(seen.row->item_type) < seen.need)
            return NotifyOnScreen::add(std::string(ChildGear::getEnergyName(seen.row->item_type)) + "能量不足");
        return ChildrenController::m_children_equip_up_level_tos(child, piece->p_goods);
    }
    if (BagModel::getInstance().getGoodsNumByTypeId(ChildGear::kStone) < seen.need)
        return NotifyOnScreen::add("主宰锻造石不足");
    // Copies the record, because pieces_ may be renewed while the question is open and the pointer
    // would not outlast that.
    const auto advance = [child, goods = piece->p_goods] {
        ChildrenController::m_children_equip_up_grade_tos(child, goods);
    };
    askBeforeBinding(!piece->p_goods.bind, "装备进阶后将变成绑定装备，是否现在进阶？", "children_equip_upgrade",
                     advance);
}

// Called when the bag already has the new record, so the refresh asked for here can show it. The
// effect plays once, over the target.
void ChildrenEquipUpgradeView::celebrate() {
    AnimationManager::showEffect(target_, {.id = "strongsucces", .at = {40, 20}, .loop = false, .z = 20});
    refreshSoon();
}
