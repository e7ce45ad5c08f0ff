/*
 * Shows one page of the mall as a table of cards, each of which opens the purchase window when
 * selected. The rows come from a shop's config or from the caller and are kept as copies in
 * entries_. The page of VIP gifts differs: it uses larger cards with a former price and contents,
 * leaves out gifts already taken, and is rebuilt when the VIP level changes or a gift is bought.
 * createTableview() replaces the old table each time, so entries_ must be final before it is
 * called.
 */
#include "gamecore/modules/shop/ShopContentView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopCard.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr int kVipGifts = 1007, kColumns = 3;
static constexpr Size kCard{238, 106}, kGift{238, 212}, kPrice{134, 40}, kGiftPrice{176, 38};

// Gives the three parts of the text for goods not yet on sale, or nothing if they can be sold now.
// "6|3" means from day 3 of the server: on day 2 the middle part names day 3, and from day 3 on
// the result is empty. So it is on a merged server, and for a cell without a bar or of another
// kind.
std::vector<std::string> getLimitStrs(std::string_view timeLimit) {
    constexpr int kServerDay = 6;
    const std::string cell(timeLimit);  // the table's own text goes on behind it
    const size_t bar = cell.find('|');
    if (bar == cell.npos || std::atoi(cell.c_str()) != kServerDay) return {};
    const int day = std::atoi(cell.c_str() + bar + 1);
    if (GameGlobal().isMerge.value_or(false) || GameUtil::getFewDaysAfterOpenSever() >= day) return {};
    return {"开服", "第" + std::to_string(day) + "天", "开售"};
}

namespace {
class MallCard : public ShopCard {
public:
    // The reduced form also has old_ and inside_; on a plain card these stay null and empty, and
    // show() tells the two forms apart by them.
    MallCard(Layout& layout, bool reduced)
        : ShopCard(layout,
                   {.size = reduced ? kGift : kCard, .nameCentered = reduced, .icon = {.scale = reduced ? 0.92f : 1}}) {
        if (reduced) {
            old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true, true}), "oldPrice", {0.5f, 0.5f});
            for (const char* side : {"insideLeft", "insideRight"})
                inside_.push_back(layout.add(
                    this,
                    make<GoodsItem>(nullptr, GoodsItem::Options{.isShowNum = true, .notShowEff = true, .scale = 0.7f}),
                    side, {0.5f, 0.5f}));
        }
        // all of the card is the button
        face_ = layout.add(this, ui::new9Spr("#common/greenBtn1.png", reduced ? kGiftPrice : kPrice), "price");
        price_ =
            layout.add(this, make<PriceTag>(PriceTag::Options{.fontSize = reduced ? 24.f : 20.f, .centered = true}),
                       "price", {0.5f, 0.5f});
        const MultiLabel::Parts parts{{"", ui::color::plain}, {"", ui::color::red}, {"", ui::color::plain}};
        limit_ = layout.add(this, make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 17}), "limit", {0, 0.5f});
    }
    void show(const shop2Row& offer, Money money) {
        showGoods({.typeid_ = offer.typeId, .num = 1, .bind = offer.isBind}, std::string(offer.goodName));
        if (old_) old_->show(money, offer.price);
        const auto holds =
            inside_.empty() ? std::vector<GameUtil::GiftGoods>() : GameUtil::getGiftByCategory({offer.typeId});
        // Two places at most: further contents aren't shown, and a place without goods is hidden,
        // which also clears what an earlier offer left there.
        for (size_t i = 0; i < inside_.size(); ++i) {
            inside_[i]->setVisible(i < holds.size());
            if (i < holds.size()) inside_[i]->setGoods({.typeid_ = holds[i].typeid_, .num = holds[i].count});
        }
        // Only the reduced card shows the computed total, next to the struck list price; a plain
        // card shows the list price itself.
        price_->show(money, old_ ? ShopPrice::total(offer) : offer.price);
        const bool isForVip = myRole().attr.super_vip_level < offer.vip_limit;
        // A missing VIP level comes before the date: while the player lacks it, the day isn't
        // looked at.
        const auto limit = isForVip ? std::vector<std::string>{"", "VIP" + std::to_string(offer.vip_limit), "可购买"}
                                    : getLimitStrs(offer.timeLimit);
        limit_->setVisible(!limit.empty());
        // Three states: without a limit the green face shows, for want of VIP it shows grey beside
        // the text, and before the opening day only the text is left.
        face_->setVisible(limit.empty() || isForVip);  // it can be bought
        face_->setGrey(isForVip);
        // The limit has either no parts or exactly three, as many as the label; its parts count
        // from 1.
        for (size_t i = 0; i < limit.size(); ++i) limit_->setString(limit[i], int(i) + 1);
    }

private:
    std::vector<GoodsItem*> inside_;  // the best of what a pack holds
    PriceTag *old_ = nullptr, *price_;
    MultiLabel* limit_;
    Node* face_;
};
}  // namespace

ShopContentView::ShopContentView(int shopId, Money money, int guide)
    : money_(money), guide_(guide), isGifts_(shopId == kVipGifts) {
    // Rows are copied, so that taken gifts can be erased here without touching the config.
    for (const auto* offer : gameconfig::shopIds[shopId]) entries_.push_back(*offer);
    leaveOutTakenGifts();
    createTableview();
}
// What the caller found is shown as it is; no gifts are left out.
ShopContentView::ShopContentView(std::vector<shop2Row> found, Money money) : entries_(std::move(found)), money_(money) {
    createTableview();
}

void ShopContentView::onEnter() {
    BaseLayer::onEnter();
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] {
        // The cards compare the VIP level only when they are filled, so the table is built again.
        if (isGifts_) createTableview();
    });
    Dispatcher::addEventListener(scope, EventType::VIP_SHOP_BUY_GIFT_RETUREN, [this](int shop) {
        if (!isGifts_ || shop != kVipGifts) return;
        // Erased before the rebuild, otherwise the gift just bought would be shown once more.
        leaveOutTakenGifts();
        createTableview();
    });
}

void ShopContentView::leaveOutTakenGifts() {
    if (isGifts_)
        std::erase_if(entries_, [](auto& offer) { return ShopModel::getInstance().vipGifts.contains(offer.goodsId); });
}

void ShopContentView::createTableview() {
    setContentSize(kSize);
    if (list_) list_->removeSelf();
    // Cleared at once, because the function may return below without a new list, and the next call
    // would then remove a node that is already gone.
    list_ = nullptr;
    if (entries_.empty()) {
        // The message is kept in list_ too, so a later rebuild removes it like a table. Other
        // pages stay blank when empty.
        if (isGifts_)
            list_ = addChild(ui::newLabel("已购买全部VIP礼包", {.size = 24, .color = ui::color::def}),
                             {kSize.width / 2, kSize.height / 2});
        return;
    }
    auto list = ui::newSimpleTableview(
        {.count = int(entries_.size()),
         .viewSize = {kCard.width * kColumns + 16, kSize.height - 12},
         .cellSize = isGifts_ ? kGift : kCard,
         .columns = kColumns,
         .selected = 0,
         .scrollBar = true},
        [reduced = isGifts_] {
            Layout layout(reduced ? "ShopGift" : "ShopContentView");
            return make<MallCard>(layout, reduced);
        },
        [this](MallCard& card, int index) {
            const shop2Row& offer = entries_[size_t(index) - 1];
            card.setName("offer" + std::to_string(offer.goodsId));
            card.show(offer, money_);
            // The guide names a type of goods, and 0 means there is none.
            if (!guide_ || offer.typeId != guide_) return;
            card.setZ(1);  // its bubble lies over the next row
            SystemGuideModule::addGuideOnViewChild(
                card.getIcon(), {.text = "点击购买", .dir = GuideTip::Dir::Left, .levelCheck = false});
            // Used up by the first card that matches, so refilling or rebuilding doesn't add a
            // second bubble.
            guide_ = 0;
        });
    list->setAnchorPoint({0, 0});
    list->setSelectItemHandler([this](int index) { itemClickedHandler(index); });
    list_ = addChild(std::move(list), {(kSize.width - kCard.width * kColumns) / 2, 6});
}

void ShopContentView::itemClickedHandler(int index) {
    const shop2Row& offer = entries_[size_t(index) - 1];
    // A row whose id is 0 can't be bought, so selecting it does nothing.
    if (offer.goodsId)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                  OpenGoodsBuy{.data = offer, .isBind = offer.isBind});
}
