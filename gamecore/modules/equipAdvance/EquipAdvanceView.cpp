// 装备进阶: a piece of gear becomes the next one.
#include "gamecore/modules/equipAdvance/EquipAdvanceView.h"

#include "gameconfig/equipExchange.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"
#include "proto/forge.h"

// A row without an exchange_item_id is treated like a missing one: null means that the line ends
// here.
static const equipExchangeRow* nextOf(int part) {
    const auto* row = gameconfig::equipExchange[part];
    return row && row->exchange_item_id ? row : nullptr;
}

/// It takes bound material.
static bool isBoundNext(int part) {
    const auto* row = nextOf(part);
    return row && countBoundAmong(row->need_item1, row->num1) > 0;
}

EquipAdvanceView::EquipAdvanceView(const EquipAdvanceWindow& what)
    : BasePanel({.style = 2, .size = {422, 596}, .title = "装备进阶"}),
      layout_("EquipAdvanceView"),
      position_(what.loadposition),
      asked_(what.equipId) {
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page, ui::newPage({400, 148}), "back", -2);
    const auto cell = [&](const char* at) {
        return layout_.add(page, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), at);
    };
    const auto name = [&](const char* at) {
        return layout_.add(page, ui::newLabel("", {.size = 20, .stroke = 1}), at);
    };
    // The cells start with empty goods; refresh fills or hides them.
    now_ = cell("now"), next_ = cell("next");
    nowName_ = name("nowName"), nextName_ = name("nextName");
    arrow_ = layout_.add(page, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow");
    step_ = layout_.add(page,
                        make<GrowthStep>(GrowthStep::Options{.size = {400, 376},
                                                             .buttons = {{"进 阶", [this] { advance(); }}},
                                                             .top = "已达到最高阶",
                                                             .materials = "需要材料:"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more order, unseen
    // Writes into the widgets above, so it has to come after the last of them is made.
    refresh();
}

void EquipAdvanceView::onEnter() {
    BasePanel::onEnter();
    // Both sources matter: the slot decides which part is shown, the bag whether its material is
    // there and whether that is bound.
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

// The worn piece goes first. With nothing worn, or a typeid_ of 0, the last known part in asked_
// stands in.
int EquipAdvanceView::getPart() const {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position_);
    return worn && worn->p_goods.typeid_ ? worn->p_goods.typeid_ : asked_;
}

void EquipAdvanceView::refresh() {
    // Storing the answer lets asked_ follow the piece: opened with part 100 and advanced to 101,
    // the panel falls back on 101 and not on 100.
    const int part = asked_ = getPart();  // on show also when its slot is empty for a moment
    const auto* row = nextOf(part);
    // next is null at the end of the line and also when itemVO doesn't know the target; both are
    // shown as the top.
    const auto *now = gameconfig::itemVO[part], *next = row ? gameconfig::itemVO[row->exchange_item_id] : nullptr;
    // For an unknown part the panel keeps what it showed before.
    if (!now) return;
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position_);
    const bool isBound = worn && worn->p_goods.bind;
    const auto show = [](GoodsItem& cell, Label& name, const itemVORow* item, bool bind) {
        cell.setVisible(item != nullptr);
        name.setVisible(item != nullptr);
        if (!item) return;
        cell.setGoods({.typeid_ = item->typeid_, .num = 1, .bind = bind});
        name.setString(std::string(item->name));
        name.setColor(ui::goodsColor(item->color));
    };
    show(*now_, *nowName_, now, isBound);
    // The next piece is shown as bound if the worn one is, or if bound material would go into it.
    show(*next_, *nextName_, next, isBound || isBoundNext(part));
    // Has to follow show, which sets the plain name and colour. Without a next piece the level is
    // 0, so next isn't touched. With 80 needed and a hero of 75, the name gets （80级） and turns
    // red.
    if (const int level = next ? next->levelNeed : 0; level > myRole().attr.level) {
        nextName_->setString(std::string(next->name) + "（" + std::to_string(level) + "级）");
        nextName_->setColor(ui::color::red);
    }
    arrow_->setVisible(next != nullptr);

    GrowthStep::Content content{.isTop = !next};
    // Pointers to members let one loop read the same column from both rows. At the top there is
    // nothing to compare, so the present value stands alone as text.
    for (const auto& [name, column] : {std::pair{"攻击:", &itemVORow::attack},
                                       {"魔法:", &itemVORow::magic},
                                       {"道术:", &itemVORow::daoshu},
                                       {"防御:", &itemVORow::defense},
                                       {"魔防:", &itemVORow::mofang}}) {
        if (next) content.attributes.push_back({name, now->*column, next->*column});
        else content.attributes.push_back({name, std::to_string(now->*column), ""});
    }
    // Without a row the costs stay empty.
    if (row) content.costs = {{row->need_item1, row->num1}};
    step_->show(content);
    step_->getButton()->setString(next ? "进 阶" : "满阶");
    step_->getButton()->enable(next != nullptr);
}

void EquipAdvanceView::advance() {
    if (!step_->canPay()) return NotifyOnScreen::add("当前材料不足，无法进阶");
    // Read at the tap and copied into the callback, so the order names the part the question was
    // about, even if the slot changes before he answers.
    const int part = getPart();
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position_);
    // The question is for an unbound piece that bound material would bind; a piece already bound
    // has nothing to lose.
    askBeforeBinding(worn && !worn->p_goods.bind && isBoundNext(part), "equip_advance_bind",
                     [part] { ProtoManager::send(m_equip_exchange_tos{.item_id = part}); });
}

// Decides whether the panel may open. An equipId that itemVO doesn't know, such as the 0 of an
// empty slot, brings a hint instead.
static bool isFilled(const EquipAdvanceWindow& what) {
    if (gameconfig::itemVO[what.equipId]) return true;
    NotifyOnScreen::add("该部位还没有装备，击败首领有机会获得");
    return false;
}

MODULE(equipAdvance) {
    PanelManager::opens<EquipAdvanceView>(EventType::OPEN_CLOSE_EQUIPADVANCE_VIEW, {.may = isFilled});
}
