/*
 * Asks for a whole number as the price of some goods and sends it to the server, either for a pile
 * in the bag or for an offer that already lies in the stall. toPutUp and toChange each fill a Use
 * with button texts and callbacks, and the one panel runs whatever it was given. What is typed
 * goes through priceOf twice, when editing ends and when the main button is tapped. While the
 * goods come from the bag, the panel follows the pile there.
 */
#include "gamecore/modules/stall/StallPriceView.h"

#include <algorithm>

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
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
    // The cap is applied at each digit, so the product stays below ten million and no length of
    // input can overflow: 1234567 reaches 123456, then 1234567, and is cut to 999999.
    for (const char digit : text) price = std::min<int64_t>(price * 10 + (digit - '0'), kMost);
    // A minus sign is accepted but its digits are not used: "-5" gives 1, and so does "0".
    return isNegative ? 1 : int(std::max<int64_t>(price, 1));
}

Owned<StallPriceView> StallPriceView::toPutUp(const p_goods& goods) {
    constexpr int kGold = 2, kForEverybody = 3;
    // Keeps the id and not the goods, since the pile may shrink or vanish while the panel is open.
    // The count that is sent is the one in the bag at the moment of agreeing.
    const auto putUp = [id = goods.id](int price) {
        const GoodsModel* pile = BagModel::getInstance().getBagGoodsById(id);
        if (!pile) return;
        ProtoManager::send(m_stall_add_goods_tos{
            .currency = kGold, .price = price, .goods_id = id, .num = pile->p_goods.num, .type = kForEverybody});
    };
    return make<StallPriceView>(goods, Use{"取 消", "上架", {}, putUp, {}, goods.id});
}

void StallPriceView::askFor(GoodsModel& goods) { PanelManager::pushAnew(toPutUp(goods.p_goods)); }

Owned<StallPriceView> StallPriceView::toChange(const p_stall_goods& offer) {
    p_goods goods = offer.detail;
    goods.num = offer.num;
    return make<StallPriceView>(
        goods,
        Use{"下架", "改价", [id = offer.id] { ProtoManager::send(m_stall_del_goods_tos{.id = id}); },
            [id = offer.id](int price) { ProtoManager::send(m_stall_change_price_tos{.id = id, .price = price}); },
            "   现价：" + std::to_string(offer.price) + "元宝"});
}

// The base class is built before use_, so the texts are read from use while it is still whole;
// only then is it moved.
StallPriceView::StallPriceView(const p_goods& goods, Use use)
    : StallGoodsView(goods, {.title = "出 售",
                             .facts = use.facts,
                             .hint = "整份出售，价格为1至999999元宝",
                             .other = use.other,
                             .main = use.main,
                             .isForSale = use.pile != 0}),
      use_(std::move(use)) {
    layout_.add(this, ui::newLabel("总价：", {.size = 20, .color = ui::color::plain}), "priceText", {0, 0.5f});
    price_ = layout_.add(this, ui::newEditBox({.size = {210, 44}, .placeholder = "请输入价格"}), "price");
    price_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Ended) typed();
    };
    layout_.add(this, ui::newSpr("#common/gold.png"), "gold");
    other_->onClick([this] {
        // Empty when something is put up: then the button just closes the panel.
        if (use_.otherwise) use_.otherwise();
        onCloseClickedHandler();
    });
    main_->onClick([this] { agree(); });
}

/// Who fights on meanwhile drinks of the pile, or picks up more for it.
void StallPriceView::onEnter() {
    BasePanel::onEnter();
    if (use_.pile)
        BagModel::getInstance().goodsByBagPosition.connect(scope, [this] {
            const GoodsModel* pile = BagModel::getInstance().getBagGoodsById(use_.pile);
            if (!pile) return onCloseClickedHandler();
            setNum(pile->p_goods.num);
        });
}

void StallPriceView::typed() {
    const auto price = priceOf(price_->getString());
    if (!price) NotifyOnScreen::add("请输入整数");
    // Writes back what will really be asked, so 1234567 turns into 999999 before his eyes, and
    // text that is no number empties the field.
    price_->setString(price ? std::to_string(*price) : "");
}

// Parses the field again and does not rely on typed() having run. A bad price leaves the panel
// open for another try.
void StallPriceView::agree() {
    const auto price = priceOf(price_->getString());
    if (!price) return NotifyOnScreen::add("输入价格不正确，请重新输入");
    use_.agreed(*price);
    onCloseClickedHandler();
}
