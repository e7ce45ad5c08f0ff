#include "gamecore/modules/bag/BatchUseOrSplitItemsView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

static constexpr int kMost = 1000;

BatchUseOrSplitItemsView::BatchUseOrSplitItemsView(Type type, int64_t goodsId)
    : BasePanel({.style = 3,
                 .size = {481, 310},
                 .title = type == Type::BatchUse ? "#common/batchuse.png" : "#common/splititem.png",
                 .isQuestion = true}),
      type_(type),
      id_(goodsId) {
    Layout place("BatchUseOrSplitItemsView");
    GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
    if (!goods) return;
    place.add(this, ui::newPage({461, 178}), "back", -1);
    place.add(this, make<GoodsItem>(goods->p_goods, GoodsItem::Options{.clickEnable = true, .isShowNum = true}),
              "item");
    place.add(this,
              ui::newLabelViaGoodsColor(goods->getNamePrefixed(), 22, goods->itemConfig ? goods->itemConfig->color : 1),
              "name", {0, 0.5f});
    const bool batch = type == Type::BatchUse;
    if (batch)
        place.add(this, ui::newLabel("数量：" + std::to_string(goods->p_goods.num), {.color = ui::color::plain}),
                  "count", {0, 0.5f});
    amount_ = place.add(
        this, make<NumberSelect>(NumberSelect::Options{.max = kMost, .start = batch ? goods->p_goods.num : 1}),
        batch ? "amount" : "part");
    if (!batch)
        place.add(this, ui::newBlueButtonSmall("一半", {84, 44}), "half")->onClick([this, all = goods->p_goods.num] {
            amount_->setNum(std::max<int64_t>(1, all / 2));
        });
    place.add(this, ui::newCommonButton("取 消"), "cancelBtn")->onClick([this] { onCloseClickedHandler(); });
    place.add(this, ui::newRedButton(batch ? "使 用" : "拆 分"), "useBtn")->onClick([this] { confirm(); });
}

void BatchUseOrSplitItemsView::confirm() {
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
    if (!goods || type_ == Type::Split || !goods->costNeedShowAlert()) return act();
    const int64_t amount = amount_->getNum();
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [self = Ref<BatchUseOrSplitItemsView>(this)] {
                                           if (self) self->act();
                                       }}},
                         .text = std::to_string(amount) + "个" + std::string(goods->itemConfig->name) + "需要消耗" +
                                 std::to_string(amount * goods->itemConfig->reserveField) +
                                 "不绑定元宝才能开启，是否确定要开启？",
                         .alertTag = "yanhuatips",
                         .silence = AlertView::Silence::Ignore});
}

void BatchUseOrSplitItemsView::act() {
    const int amount = int(amount_->getNum());
    if (type_ == Type::Split) BagController::sendSplitGoods(id_, amount);
    else if (const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_))
        BagController::sendUseGoodsHandler(*goods, amount);
    onCloseClickedHandler();
}
