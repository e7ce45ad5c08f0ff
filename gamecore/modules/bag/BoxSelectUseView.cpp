#include "gamecore/modules/bag/BoxSelectUseView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {
/// One reward: a card that shows whether it is the chosen one.
class Choice : public Node {
public:
    Choice() : Node(Size{235, 190}) {
        const Size size = getContentSize();
        addChild(ui::new9Spr("#common/new_alertbg.png", size), {size.width / 2, size.height / 2}, -2);
        light_ = addChild(ui::new9Spr("#common/celBg1_2.png", {size.width - 12, size.height - 12}),
                          {size.width / 2, size.height / 2}, -1);
        light_->setVisible(false);
        item_ =
            addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .isShowNum = true}), {117, 130});
        name_ = addChild(ui::newLabelViaGoodsColor("", 22, 1), {117, 68});
        mark_ = addChild(ui::newSpr("#common/radioBtn2.png"), {117, 32});
    }
    void show(const GameUtil::GiftGoods& reward) {
        item_->setGoods({.typeid_ = reward.typeid_, .num = reward.count, .bind = reward.bind});
        const auto* row = item_->getModel()->itemConfig;
        name_->setString(row ? std::string(row->name) : "");
        name_->setColor(ui::goodsColor(row ? row->color : 1));
        name_->setScale(std::min(1.f, 205 / std::max(1.f, name_->getContentSize().width)));
    }
    void choose(bool on) {
        ui::changeSpr(mark_, on ? "#common/radioBtn1.png" : "#common/radioBtn2.png");
        light_->setVisible(on);
    }

private:
    GoodsItem* item_;
    Label* name_;
    Sprite* mark_;
    Node* light_;
};
}  // namespace

BoxSelectUseView::BoxSelectUseView(int64_t boxId)
    : BasePanel({.style = 2, .size = {753, 558}, .title = "选 择 奖 励", .isQuestion = true}), boxId_(boxId) {
    const GoodsModel* box = BagModel::getInstance().getBagGoodsById(boxId);
    if (box) choices_ = GameUtil::getGiftGoodsIdByGiftId({box->p_goods.typeid_});
    Layout layout("BoxSelectUseView");
    layout.add(this, ui::newPage({733, 412}), "back", -1);
    list_ = layout.add(
        this,
        ui::newSimpleTableview(
            {.count = int(choices_.size()),
             .viewSize = {717, 396},
             .cellSize = {239, 198},
             .columns = 3,
             .selected = 0},
            [] { return make<Choice>(); }, [this](Choice& cell, int i) { cell.show(choices_[size_t(i) - 1]); },
            [](Choice& cell, bool on) { cell.choose(on); }),
        "list");
    const int count = box ? box->p_goods.num : 0;
    amount_ = layout.add(this, make<NumberSelect>(NumberSelect::Options{.max = count, .start = count}), "amount");
    UIButton* takes = layout.add(this, ui::newGreenButton("领 取"), "takeBtn");
    takes->setGrey(true);
    takes->onClick([this] { take(); });
    list_->setSelectItemHandler([takes](int) { takes->setGrey(false); });
}

void BoxSelectUseView::choose(int index) { list_->setItemSelected(index); }

void BoxSelectUseView::take() {
    const int chosen = list_->getSelected();
    if (!chosen) return NotifyOnScreen::add("请选择领取的奖励");
    if (const GoodsModel* box = BagModel::getInstance().getBagGoodsById(boxId_))
        BagController::sendUseGoodsHandler(*box, int(amount_->getNum()), {choices_[size_t(chosen) - 1].inGift});
    onCloseClickedHandler();
}
