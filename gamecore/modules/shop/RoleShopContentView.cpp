/*
 * Lists either what a trader sells or, for kSold, what the player can buy back. refresh() first
 * turns the source into entries_, then fills the table from them, making it if there is none yet.
 * A tap on a card's button comes back through press(), where the entry's offer pointer decides
 * between the purchase window and a buy-back request. Only the buy-back page listens for changes.
 */
#include "gamecore/modules/shop/RoleShopContentView.h"

#include "gameconfig/shop2.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopCard.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr int kColumns = 2;
static constexpr Size kCard{292, 134};
static constexpr int kMedicine = 3001;

namespace {
class RoleShopCard : public ShopCard {
public:
    using Entry = RoleShopContentView::Entry;
    RoleShopCard(Layout& layout, const char* action, std::function<void(const Entry&)> press)
        : ShopCard(layout, {.size = kCard,
                            .icon = {.clickEnable = true, .isShowNum = true, .clickCallback = [](GoodsModel& goods) {
                                         GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
                                     }}}) {
        price_ = layout.add(this, make<PriceTag>(), "price", {0, 0.5f});
        // Set once for the card's whole life: it reads entry_ at the moment of the tap, so it acts
        // on whatever the card shows then.
        layout.add(this, ui::newBlueButtonSmall(action, {96, 42}), "buyBtn")->onClick([this, press] { press(entry_); });
    }
    void show(const Entry& entry) {
        // A copy, because readEntries() clears the page's vector and a reference into it would
        // dangle.
        entry_ = entry;
        showGoods(entry.goods, entry.name);
        // Set after showGoods(), which gives the icon its goods and with them the model changed
        // here.
        getIcon()->getModel()->forceShowSuit = entry.goods.shenhua_level > 0;
        price_->show(ShopPrice::typeOf(entry.currency), entry.price);
    }

private:
    Entry entry_;
    PriceTag* price_;
};
}  // namespace

RoleShopContentView::RoleShopContentView(int shop, Size room) : shop_(shop) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    constexpr float kHint = 40, kAbove = 10;  // below the trader, and over him
    const Size hall{room.width - kCard.width * kColumns - 44, room.height - kHint - kAbove};
    // The trader appears only if more than half a card's width is left beside the two columns. A
    // room 800 wide leaves 800 - 584 - 44 = 172, enough for him; one of 700 leaves 72, and he is
    // left out.
    if (hall.width > kCard.width / 2)
        addChild(make<Stage>(hall), {12 + hall.width / 2, kHint + hall.height / 2})
            ->showNear(shop == kMedicine ? "icon/head/halfhead/n012.png" : "icon/head/halfhead/n014.png");
    if (shop == kSold) {
        constexpr int kSeen = 6;
        for (int i = 0; i < kSeen; ++i) {  // places for what he will sell
            // Two columns filled row by row from the top. For i = 3 that is column 1, row 1: x =
            // width - 312 and y = height - 272. The left edge and the top match those of the table
            // in createTableview(), so the cards lie on these places.
            const float x = room.width - kCard.width * (kColumns - float(i % kColumns)) - 20,
                        y = room.height - 4 - kCard.height * float(i / kColumns + 1);
            Node* place = addChild(ui::new9Spr("#common/smallBj.png", {kCard.width - 8, kCard.height - 6}),
                                   {x + kCard.width / 2, y + kCard.height / 2});
            place->setOpacity(130);
            place->addChild(ui::newSpr("#common/itemBg1.png"), {54, 64})->setOpacity(130);
        }
    }
    // Called here so that the list is filled before the page is entered.
    refresh();
}

void RoleShopContentView::onEnter() {
    BaseLayer::onEnter();
    // A trader's offers come from the config table and don't change while the page is open, so
    // there is nothing to listen for.
    if (shop_ != kSold) return;
    Dispatcher::addEventListener(scope, EventType::BUY_BACK_GOODS_RES, [this](bool succ) {
        // A refused buy-back changes nothing, so the list stays as it is.
        if (succ) refresh();
    });
    Dispatcher::addEventListener(scope, EventType::SELL_GOODS_SUCC, [this] { refreshSoon(); });
}

void RoleShopContentView::refresh() {
    // Goes first, since the table's callbacks index into entries_ and its count must match. Once
    // made, the table is kept even if the list becomes empty.
    readEntries();
    if (list_) list_->flushView(int(entries_.size()));
    else createTableview();
}

void RoleShopContentView::readEntries() {
    entries_.clear();
    if (shop_ != kSold) {
        // The entries point to the config's own rows, and a set offer is what marks an entry as
        // bought from a shop.
        for (const auto* offer : gameconfig::shopIds[shop_])
            entries_.push_back({.goods = {.typeid_ = offer->typeId, .num = 1, .bind = offer->isBind},
                                .name = std::string(offer->goodName),
                                .price = offer->price,
                                .currency = offer->currency,
                                .offer = offer});
        return;
    }
    // No offer is set here, which sends press() the other way, and the currency stays at its
    // default of 1.
    for (const p_goods& sold : ShopModel::getInstance().getAllSelledGoods()) {
        // Buying back costs twice the selling price: four pieces at 30 make 30 * 4 * 2 = 240. An
        // item without a table row shows 0. The price is widened to 64 bits before multiplying so
        // that large stacks don't overflow.
        const auto* item = gameconfig::itemVO[sold.typeid_];
        const std::string name = GameUtil::getNameWithSuit(sold.name, sold.shenhua_level > 0);
        entries_.push_back({.goods = sold,
                            .name = GameUtil::getNameWithRonglian(name, sold.ronglian),
                            .price = item ? int64_t(item->sellPrice) * sold.num * 2 : 0});
    }
}

void RoleShopContentView::createTableview() {
    // With nothing sold yet no table is made; list_ stays null, and the next refresh() tries
    // again.
    if (entries_.empty()) return;
    const Size room = getContentSize();
    list_ = addChild(ui::newSimpleTableview(
                         {.count = int(entries_.size()),
                          .viewSize = {kCard.width * kColumns + 12, room.height - 44},
                          .cellSize = kCard,
                          .columns = kColumns,
                          .selected = 0,
                          .scrollBar = true},
                         [this] {
                             Layout layout("RoleShopContentView");
                             return make<RoleShopCard>(layout, shop_ == kSold ? "回购" : "购买",
                                                       [this](const Entry& entry) { press(entry); });
                         },
                         [this](RoleShopCard& card, int index) {
                             // The table counts from 1, the vector from 0.
                             const Entry& entry = entries_[size_t(index) - 1];
                             card.setName("goods" + std::to_string(entry.goods.typeid_));
                             card.show(entry);
                         }),
                     {room.width - kCard.width * kColumns - 20, 40});
    list_->setAnchorPoint({0, 0});
}

void RoleShopContentView::press(const Entry& entry) {
    // Goods are bought back whole by their own id, with no question about the number.
    if (!entry.offer) return ShopController::requestBuyBackGoods(entry.goods.id);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                              OpenGoodsBuy{.data = *entry.offer, .isBind = entry.goods.bind});
}
