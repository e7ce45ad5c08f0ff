#include "gamecore/modules/stall/StallPriceView.h"

#include <algorithm>

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/stall.h"

static constexpr int kMost = 999999;

std::optional<int> StallPriceView::priceOf(std::string_view text) {
    text = trimmed(text);
    const bool isNegative = text.starts_with('-');
    if (isNegative) text.remove_prefix(1);
    if (text.empty() || text.find_first_not_of("0123456789") != text.npos) return {};
    int64_t price = 0;
    for (const char digit : text) price = std::min<int64_t>(price * 10 + (digit - '0'), kMost);
    return isNegative ? 1 : int(std::max<int64_t>(price, 1));
}

Owned<StallPriceView> StallPriceView::toPutUp(const p_goods& goods) {
    constexpr int kGold = 2, kForEverybody = 3;
    const auto putUp = [id = goods.id](int price) {
        const GoodsModel* pile = BagModel::getInstance().getBagGoodsById(id);
        if (!pile) return;
        ProtoManager::send(m_stall_add_goods_tos{
            .currency = kGold, .price = price, .goods_id = id, .num = pile->p_goods.num, .type = kForEverybody});
    };
    return make<StallPriceView>(goods, Use{"取 消", "上架", {}, putUp, {}, goods.id});
}

Owned<StallPriceView> StallPriceView::toChange(const p_stall_goods& offer) {
    p_goods goods = offer.detail;
    goods.num = offer.num;
    return make<StallPriceView>(
        goods,
        Use{"下架", "改价", [id = offer.id] { ProtoManager::send(m_stall_del_goods_tos{.id = id}); },
            [id = offer.id](int price) { ProtoManager::send(m_stall_change_price_tos{.id = id, .price = price}); },
            "   现价：" + std::to_string(offer.price) + "元宝"});
}

StallPriceView::StallPriceView(const p_goods& goods, Use use)
    : BasePanel({.style = 2, .size = {480, 330}, .title = "出 售"}), use_(std::move(use)) {
    Layout layout("StallPriceView");
    layout.add(this, ui::newPage({464, 198}), "back", -1);
    GoodsModel& shown =
        *layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true}), "icon")->getModel();
    const auto* item = shown.itemConfig;
    const std::string name = use_.pile ? StallModel::nameForSale(shown) : shown.getNamePrefixed();
    layout.add(this, ui::newLabelViaGoodsColor(name, 22, item ? item->color : 0), "name", {0, 0.5f});
    const TextStyle plain{.size = 20, .color = ui::color::plain};
    num_ = layout.add(this, ui::newLabel("数量：" + std::to_string(goods.num) + use_.facts, plain), "num", {0, 0.5f});
    layout.add(this, ui::newLabel("总价：", plain), "priceText", {0, 0.5f});
    price_ = layout.add(this, ui::newEditBox({.size = {210, 44}, .placeholder = "请输入价格"}), "price");
    price_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Ended) typed();
    };
    layout.add(this, ui::newSpr("#common/gold.png"), "gold");
    layout.add(this, ui::newLabel("整份出售，价格为1至999999元宝", {.size = 17, .color = ui::color::plain}), "hint");
    layout.add(this, ui::newCommonButton(use_.other, {150, 52}), "otherBtn")->onClick([this] {
        if (use_.otherwise) use_.otherwise();
        onCloseClickedHandler();
    });
    layout.add(this, ui::newRedButton(use_.main, {150, 52}), "mainBtn")->onClick([this] { agree(); });
}

/// Who fights on meanwhile drinks of the pile, or picks up more for it.
void StallPriceView::onEnter() {
    BasePanel::onEnter();
    if (use_.pile)
        BagModel::getInstance().goodsByBagPosition.connect(scope, [this] {
            const GoodsModel* pile = BagModel::getInstance().getBagGoodsById(use_.pile);
            if (!pile) return onCloseClickedHandler();
            num_->setString("数量：" + std::to_string(pile->p_goods.num));
        });
}

void StallPriceView::typed() {
    const auto price = priceOf(price_->getString());
    if (!price) NotifyOnScreen::add("请输入整数");
    price_->setString(price ? std::to_string(*price) : "");
}

void StallPriceView::agree() {
    const auto price = priceOf(price_->getString());
    if (!price) return NotifyOnScreen::add("输入价格不正确，请重新输入");
    use_.agreed(*price);
    onCloseClickedHandler();
}
