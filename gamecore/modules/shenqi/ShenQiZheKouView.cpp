// 神器折扣: the window of such an offer.
#include "gamecore/modules/shenqi/ShenQiZheKouView.h"

#include <algorithm>

#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

// A shop's number is this plus the type of the offer window.
static constexpr int kShops = 8000;
static constexpr Size kRow{608, 115};

namespace {
// One line of the list. The constructor makes the nodes for a fixed shop, and show() fills them
// with an offer; since the same row can be filled again with another one, nothing about the offer
// may be settled in the constructor.
class Row : public Node {
public:
    Row(Layout& layout, int shop) : Node(kRow) {
        addChild(ui::new9Spr("#common/celBg1_1.png", {kRow.width, kRow.height - 5}), {kRow.width / 2, kRow.height / 2},
                 -1);
        icon_ = layout.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), "icon");
        name_ = layout.add(this, ui::newLabel("", {.size = 22, .stroke = 1}), "name", {0, 0.5f});
        layout.add(this, ui::newLabel("原价", {.size = 18, .color = ui::color::grey}), "oldName", {0, 0.5f});
        old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true}), "old", {0, 0.5f});
        layout.add(this, ui::newLabel("特价", {.size = 20, .color = ui::color::gold}), "newName", {0, 0.5f});
        price_ = layout.add(this, make<PriceTag>(PriceTag::Options{24}), "new", {0, 0.5f});
        layout.add(this, ui::newSpr("#common/jiangbg.png"), "badge")->setScale(1.2f);
        badge_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::gold, .stroke = 2}), "badgeText");
        left_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red}), "left");
        buy_ = layout.add(this, ui::newRedButton("购 买", {130, 52}), "buyBtn");
        // Reads offer_ at the time of the tap, so it buys one piece of what the row shows then,
        // not of what it showed first.
        buy_->onClick([this, shop] { ShopController::buyGoodsHandler(shop, offer_, 1); });
        buy_->setCoolingTime(1);  // nobody is asked: two taps would buy two, or what slid under the finger
    }
    void show(const shop2Row& row, int count) {
        offer_ = row.goodsId;
        icon_->setGoods({.typeid_ = row.typeId, .num = 1, .bind = row.isBind});
        name_->setString(icon_->getModel()->getNamePrefixed());
        const auto* item = icon_->getModel()->itemConfig;
        // An item without a config row falls back to the colour for 0.
        name_->setColor(ui::goodsColor(item ? item->color : 0));
        old_->show(Money::Gold, row.price);
        price_->show(Money::Gold, ShopPrice::total(row));
        // The discount is stored in percent of the full price, but written in tenths as usual in
        // Chinese: 85 becomes 8.5折, while 80 becomes 8折 without a trailing zero.
        const std::string tenth = row.discount % 10 ? "." + std::to_string(row.discount % 10) : "";
        badge_->setString(std::to_string(row.discount / 10) + tenth + "折");
        left_->setString("可购买" + std::to_string(count) + "次");
        // A sold-out offer stays in the list, with a grey button and 0 purchases left.
        buy_->setGrey(count == 0);
    }

private:
    GoodsItem* icon_;
    Label *name_, *badge_, *left_;
    PriceTag *old_, *price_;
    UIButton* buy_;
    int offer_ = 0;
};
}  // namespace

// Type 6 leads to shop 8006; a type of 0 or below is taken as 1 and leads to 8001. The shop stays
// the same for the life of the window and is passed on to each row.
ShenQiZheKouView::ShenQiZheKouView(const DiscountWindow& what)
    : BasePanel({.style = 2, .title = "特惠礼包"}),
      layout_("ShenQiZheKouView"),
      shop_(kShops + std::max(1, what.type)) {
    layout_.add(this, ui::newPage({getInner().width, getInner().height}), "back", -2);
    list_ =
        layout_.add(this,
                    ui::newSimpleTableview(
                        {.viewSize = {kRow.width, 368}, .cellSize = kRow, .gap = 11, .selected = 0, .scrollBar = true},
                        [this] { return make<Row>(layout_, shop_); },
                        [this](Row& row, int i) {
                            // The list counts its rows from 1, the vector from 0.
                            const auto& offer = offers_[size_t(i) - 1];
                            row.setName("offer" + std::to_string(offer.id));
                            // The row is dereferenced without a test because refresh() has already
                            // dropped every offer that shop3 does not know.
                            row.show(*gameconfig::shop3[offer.id], offer.count);
                        }),
                    "list");
}

void ShenQiZheKouView::onEnter() {
    BasePanel::onEnter();
    // Registered before the shop is asked, so that a change of byShop is not missed. The refresh()
    // at the end draws the offers that are already there.
    DiscountOffers::getInstance().registerModelChanged(scope, &DiscountOffers::byShop, [this] { refreshSoon(); });
    askAnew(scope, [this] { ShopController::requestShopItems(shop_); });
    refresh();
}

/// What is sold out goes to the end.
void ShenQiZheKouView::refresh() {
    // The window works on its own list, which is filtered and sorted before flushView(), because
    // the rows are filled from it by index.
    offers_ = DiscountOffers::getInstance().of(shop_);
    std::erase_if(offers_, [](auto& offer) { return !gameconfig::shop3[offer.id]; });
    // Stable, so both groups keep the order in which they came: counts of 20, 0, 2, 1 become 20,
    // 2, 1, 0.
    std::stable_partition(offers_.begin(), offers_.end(), [](auto& offer) { return offer.count != 0; });
    list_->flushView(int(offers_.size()));
}

// The DiscountWindow carried by the event reaches the constructor, which derives the shop from its
// type.
MODULE(shenqiDiscountWindow) { PanelManager::opens<ShenQiZheKouView>(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW); }
