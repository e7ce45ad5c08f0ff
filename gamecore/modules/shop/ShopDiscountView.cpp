#include "gamecore/modules/shop/ShopDiscountView.h"

#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopCard.h"
#include "gamecore/modules/shop/ShopContentView.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/shop.h"

static constexpr int kDiscounts = 1008;
static constexpr Size kCard{215, 312};

namespace {
class DiscountCard : public ShopCard {
public:
    explicit DiscountCard(Layout& layout) : ShopCard(layout, {.size = kCard, .nameSize = 22, .nameCentered = true}) {
        old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true}), "oldPrice", {0, 0.5f});
        price_ = layout.add(this, make<PriceTag>(PriceTag::Options{24}), "newPrice", {0, 0.5f});
        layout.add(this, ui::new9Spr("#common/greenBtn1.png", {130, 46}), "buy");  // all of the card is
        layout.add(this, ui::newLabel("购 买", {.size = 24, .stroke = 1.5f}), "buy");
        left_ = addLine(layout, "剩余数量：", "amount");
        time_ = addLine(layout, "剩余时间：", "time");
    }
    void show(const shop2Row& offer, const DisCountInfo& info) {
        showGoods({.typeid_ = offer.typeId, .num = 1, .bind = offer.isBind}, std::string(offer.goodName));
        old_->show(Money::Gold, offer.price);
        price_->show(Money::Gold, ShopPrice::total(offer));
        left_->setString(std::to_string(info.limitNum));
        if (countDown_) countDown_->stop();
        time_->setString("");
        const int64_t seconds = info.endTime - GameGlobal().serverTime;
        if (seconds >= 0) countDown_ = ui::createCountDown(*time_, int(seconds));
    }

private:
    Label* addLine(Layout& layout, const char* caption, const char* element) {
        Label* text =
            layout.add(this, ui::newLabel(caption, {.size = 18, .color = ui::color::plain}), element, {0, 0.5f});
        Label* value = addChild(ui::newLabel("", {.size = 18, .color = ui::color::green}),
                                {text->getBoxInParent().right(), text->getPosition().y});
        value->setAnchorPoint({0, 0.5f});
        return value;
    }
    Label *left_, *time_;
    PriceTag *old_, *price_;
    Ref<CountDown> countDown_;
};
}  // namespace

ShopDiscountView::ShopDiscountView() : layout_("ShopDiscountView") {
    setContentSize(ShopContentView::kSize);
    refresh();
}

void ShopDiscountView::onEnter() {
    BaseLayer::onEnter();
    Dispatcher::addEventListener(scope, EventType::M_SHOP_ITEMS_TOC, [this] { refresh(); });
}

void ShopDiscountView::refresh() {
    offers_.clear();
    for (const DisCountInfo& info : ShopModel::getInstance().getDisCountInfos())
        if (const auto* row = gameconfig::shop3[info.goodsId]; row && row->shopId == kDiscounts)
            offers_.push_back({row, info});
    std::stable_sort(offers_.begin(), offers_.end(),
                     [](auto& a, auto& b) { return a.row->tabOrder < b.row->tabOrder; });
    if (list_) list_->flushView(int(offers_.size()));
    else if (!offers_.empty()) createPreferentialArea();
}

void ShopDiscountView::createPreferentialArea() {
    constexpr float kRim = 2, kBelowBanner = 332;  // lanterns of the street behind would end at its edge
    addChild(ui::newLayer({getContentSize().width - 2 * kRim, kBelowBanner}, {18, 10, 7, 225}), {kRim, kRim}, -1);
    layout_.add(this, ui::newSpr("#shop/banner.png"), "banner");
    layout_.add(this, ui::newSpr("#shop/xianshiyouhui.png"), "caption");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.count = int(offers_.size()),
                             .viewSize = {kCard.width * 3, kCard.height},
                             .cellSize = kCard,
                             .horizontal = true,
                             .selected = 0},
                            [this] { return make<DiscountCard>(layout_); },
                            [this](DiscountCard& card, int index) {
                                const Offer& offer = offers_[size_t(index) - 1];
                                card.setName("offer" + std::to_string(offer.row->goodsId));
                                card.show(*offer.row, offer.info);
                            }),
                        "list");
    list_->setSelectItemHandler([this](int index) {
        const shop2Row& row = *offers_[size_t(index) - 1].row;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                  OpenGoodsBuy{.data = row, .isBind = row.isBind, .isDiscount = true});
    });
    const auto addArrow = [this](const char* picture, const char* element, float step) {
        layout_.add(this, ui::newCustomButton({picture, "", ""}), element)->onClick([this, step] {
            list_->scrollTo(list_->getContentOffset() + Vec2{step, 0});
        });
    };
    addArrow("#shop/prev.png", "prevBtn", kCard.width);
    addArrow("#shop/next.png", "nextBtn", -kCard.width);
}
