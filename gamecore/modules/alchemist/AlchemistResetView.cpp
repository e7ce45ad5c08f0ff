/*
 * Lists the bag's rinsed equipment and lets the player reset a piece. A tap on a piece opens its
 * tip with a reset button, that button opens a confirmation, and only confirming sends the
 * request. Nothing is changed locally: the list is rebuilt from the bag whenever the bag's goods
 * change.
 */
#include "gamecore/modules/alchemist/AlchemistResetView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/alchemist/AlchemistController.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ui.h"
#include "proto/alchemist.h"

AlchemistResetView::AlchemistResetView()
    : BasePanel({.style = 2, .size = {760, 454}, .title = "重置装备"}), layout_("AlchemistResetView") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    layout_.add(
        this,
        ui::newLabel("可点击选择已洗炼装备进行重置，重置后装备可回收。", {.size = 20, .color = ui::color::yellow}),
        "hint");
    layout_.add(this,
                ui::newLabel("警告：重置后将失去所有洗炼属性，请谨慎操作！！！", {.size = 20, .color = ui::color::red}),
                "warning");
    pieces_ = layout_.add(this,
                          make<GoodsGrid>(GoodsGrid::Options{
                              .viewSize = {690, 252}, .columns = 8, .tap = offer, .empty = "背包暂无已洗炼装备"}),
                          "pieces");
}

void AlchemistResetView::onEnter() {
    BasePanel::onEnter();
    // A piece that has been reset no longer has rinsed attributes, so the bag's change is what
    // takes it off the list.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
}

void AlchemistResetView::refresh() { pieces_->setGoods(AlchemistModel::getRinsedEquip()); }

void AlchemistResetView::offer(GoodsModel& piece) {
    // An entry without a goods id names nothing that could be reset.
    if (!piece.p_goods.id) return;
    const auto ask = [](GoodsModel& chosen) {
        // The id and the place are copied before the question appears, so the answer does not
        // depend on the GoodsModel still existing when the player confirms.
        const auto send = [id = chosen.p_goods.id, inBag = !chosen.isEquiped()] {
            AlchemistController::asking().send(m_alchemist_reset_tos{.equip_id = id, .in_bag = inBag});
        };
        // The first button is left at its defaults without an action; only the second one sends.
        ui::createAlertView({.btns = {{}, {.action = send}},
                             .text = "重置后将<font color='#ff0000'>失去所有洗炼属性</font>，是否确认？",
                             .alertTag = "reset_alchemist",
                             .silence = AlertView::Silence::Ignore});
    };
    GoodsTip::showGoodsTip(&piece, {.hideButtons = true, .noCompare = true, .extraButtons = {{"重置", ask}}});
}
