/*
 * Lets the player pick a strengthened source piece and a target of the same kind, previews the
 * target with the source's strengthening, and sends the request. Picks from the grid and taps on
 * the two cells all end in choose, which sets both pointers, renews the watch on them and
 * schedules a refresh. The rule throughout is that target_ is set only while source_ is set, and
 * refresh relies on it.
 */
#include "gamecore/modules/forge/InheritView.h"

#include "gameconfig/equipInheritance.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/PickGrid.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

// Tab 1 lists what is worn, any other tab the equipment in the bag. Kinds excluded from the forge
// are dropped from both.
static std::vector<GoodsModel*> listOf(int tab) {
    auto all = tab == 1 ? myRole().getLoadedEquips()
                        : BagModel::getInstance().goods([](const GoodsModel& g) { return g.isEquipGoods(); });
    std::erase_if(all, [](auto* g) { return GameUtil::isExceptEquipInForge(g->getKind()); });
    return all;
}

InheritView::InheritView(Size room) : BaseLayer({.enabled = false}), layout_("InheritView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({378, room.height}), "left", -2);
    tabs_ = layout_.add(this, std::make_unique<UITabBar>(UITabBar::Options{.labels = {"已穿戴", "背包"}}), "tabs");
    tabs_->onButtonSelectChanged([this](int) { refresh(); });
    // Choice is matched by address, so two pieces of the same type are not both marked.
    const auto isChosen = [this](const GoodsModel& g) { return &g == source_ || &g == target_; };
    // Other kinds are marked unfit only while a source waits for its target; once both are chosen,
    // nothing is.
    const auto isUnfit = [this](const GoodsModel& g) {
        return source_ && !target_ && g.getKind() != source_->getKind();
    };
    grid_ = layout_.add(this,
                        make<PickGrid>(PickGrid::Options{.viewSize = {352, room.height - 86},
                                                         .tap = [this](GoodsModel& piece) { pick(piece); },
                                                         .isChosen = isChosen,
                                                         .isUnfit = isUnfit,
                                                         .choosesSeveral = true}),
                        "grid");
    empty_ = layout_.add(this, ui::newLabel("暂无", {.size = 28, .color = ui::color::blue}), "empty");
    layout_.add(this, ui::newPage({504, room.height}), "right", -2);
    layout_.add(this, ui::newTrigrams(350), "circle", -1)->setOpacity(70);  // there are words on it
    const auto title = [&](const char* text, const char* at) {
        layout_.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::gold}), at);
    };
    const auto cell = [&](const char* at, std::function<void()> tap) {
        return layout_.add(this,
                           make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true,
                                                                         .clickCallback = [tap](auto&) { tap(); }}),
                           at);
    };
    title("原始装备", "fromTitle"), title("目标装备", "toTitle"), title("传承后预览", "previewName");
    // Tapping the source cell empties both cells, since a target can't stand without its source;
    // tapping the target cell keeps the source.
    from_ = cell("from", [this] { clear(true); });
    to_ = cell("to", [this] { clear(false); });
    preview_ = layout_.add(this, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "preview");
    gain_ =
        layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::green, .stroke = 1}), "gain", {0, 0.5f});
    fromName_ = layout_.add(this, ui::newLabel("", {.size = 18}), "fromName");
    toName_ = layout_.add(this, ui::newLabel("", {.size = 18}), "toName");
    layout_.add(this, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow1");
    cost_ = layout_.add(this, make<CostLine>("消耗金币："), "cost", Vec2{0, 0.5f});
    inherit_ = layout_.add(this, ui::newRedButton("继 承"), "inherit");
    inherit_->setCoolingTime(1);  // a second tap would be refused
    // The click checks both picks itself and doesn't count on the grey state set in refresh.
    inherit_->onClick([this] {
        if (source_ && target_) ForgeController::sendInheritRequest(*source_, *target_);
        else NotifyOnScreen::add("请先选择装备");
    });
}

void InheritView::onEnter() { refresh(); }

void InheritView::clear(bool sourceToo) { choose(sourceToo ? nullptr : source_, nullptr); }
/// When one of them changes or leaves the bag, both are chosen anew.
void InheritView::choose(GoodsModel* source, GoodsModel* target) {
    source_ = source, target_ = target;
    // Earlier watches end first; otherwise a change to a piece no longer chosen would still clear
    // the new choice.
    watching_.end();
    for (GoodsModel* piece : {source, target})
        if (piece) piece->registerModelChanged(watching_, &GoodsModel::p_goods, [this] { clear(true); });
    refreshSoon();
}

// The first pick becomes the source and needs a reinforce_result other than zero. Each later pick
// of the same kind becomes the target, replacing the one before, while the source stays until it
// is cleared.
void InheritView::pick(GoodsModel& piece) {
    if (!source_) {
        if (!piece.p_goods.reinforce_result) return NotifyOnScreen::add("请选择已强化的装备作为源装备");
        choose(&piece, nullptr);
    } else if (&piece == source_) {
        return NotifyOnScreen::add("不能选择相同的装备进行传承");
    } else if (piece.getKind() != source_->getKind()) {
        return NotifyOnScreen::add("请选择相同部位的装备");
    } else {
        choose(source_, &piece);
    }
}

void InheritView::refresh() {
    auto all = listOf(tabs_->getSelectedIndex());
    // Emptiness is read before the list is moved into the grid.
    empty_->setVisible(all.empty());
    grid_->setVisible(!all.empty());
    grid_->setGoods(std::move(all));
    from_->setGoods(source_ ? source_->p_goods : p_goods{});
    to_->setGoods(target_ ? target_->p_goods : p_goods{});
    fromName_->setString(source_ ? source_->getNamePrefixed() : "装备名字");
    toName_->setString(target_ ? target_->getNamePrefixed() : "装备名字");
    const auto colorOf = [](const GoodsModel* piece) {
        return piece && piece->itemConfig ? ui::goodsColor(piece->itemConfig->color) : ui::color::plain;
    };
    fromName_->setColor(colorOf(source_));
    toName_->setColor(colorOf(target_));
    // The preview is a copy, so the target's own data stays as it is. With a source at +7 and a
    // target at +2, it shows the target at +7.
    p_goods after = target_ ? target_->p_goods : p_goods{};
    if (target_) after.reinforce_result = source_->p_goods.reinforce_result;
    preview_->setGoods(after);
    gain_->setString(target_ ? "+" + std::to_string(after.reinforce_result) : "");
    // The target's colour picks the price row and the source's strengthening multiplies it: a
    // basePrice of 100 at +7 costs 700. The cast comes before the multiplication, so the product
    // is worked out in 64 bits.
    const auto* price = target_ ? gameconfig::equipInheritance[target_->itemConfig->color] : nullptr;
    cost_->setVisible(price != nullptr);
    if (price) cost_->setCost(Money::Silver, int64_t(price->basePrice) * source_->p_goods.reinforce_result);
    // Without a price row the cost line is hidden and only the missing target can grey the button.
    inherit_->setGrey(!target_ || (price && !cost_->isEnough()));
}
