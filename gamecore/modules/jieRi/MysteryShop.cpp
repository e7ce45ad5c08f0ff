// 神秘商店: some goods at a time, others after a while, or at once for gold.
#include <algorithm>

#include "gameconfig/jieri_all2.h"
#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/jieRi/JieRi.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopCard.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/shop.h"

namespace {

using Offer = HolidayFacts::Offer;
constexpr Size kCard{352, 132};

const shop2Row& rowOf(const Offer& offer) { return *gameconfig::shop3[offer.id]; }
bool isSoldOut(const Offer& offer) { return rowOf(offer).saleNum > 0 && offer.left <= 0; }
bool isBought(const Offer& offer) {
    const shop2Row& row = rowOf(offer);
    return (row.restrictNum > 0 && offer.inAll >= row.restrictNum) || (row.totalNum > 0 && offer.today >= row.totalNum);
}
bool isThere(const Offer& offer) { return !isSoldOut(offer) && !isBought(offer); }

class Card : public ShopCard {
public:
    explicit Card(Layout& layout) : ShopCard(layout, {.size = kCard, .icon = {.clickEnable = true}}) {
        old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true}), "oldPrice", {0, 0.5f});
        price_ = layout.add(this, make<PriceTag>(PriceTag::Options{24}), "price", {0, 0.5f});
        stock_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "stock", {0, 0.5f});
        button_ = layout.add(this, ui::newRedButton("", {116, 48}), "buyBtn");
        button_->setName("buy");
        button_->setCoolingTime(1);  // whoever is not asked any more would pay twice
        button_->onClick([this] { buy(); });
    }
    void show(const Offer& offer) {
        offer_ = offer;
        const shop2Row& row = rowOf(offer);
        setName("offer" + std::to_string(offer.id));
        showGoods({.typeid_ = row.typeId, .num = 1, .bind = row.isBind}, GameUtil::getItemName(row.typeId));
        const Money money = ShopPrice::typeOf(row.currency);
        old_->show(money, row.price);
        price_->show(money, ShopPrice::total(row));
        stock_->setString(row.saleNum > 0 ? "数量：" + std::to_string(offer.left) : "");
        button_->setString(isSoldOut(offer) ? "已售罄" : isBought(offer) ? "已购买" : "购 买");
        button_->setGrey(!isThere(offer));
    }

private:
    void buy() {
        if (!isThere(offer_)) return NotifyOnScreen::add(isSoldOut(offer_) ? "已经售罄" : "已达到购买上限");
        const shop2Row& row = rowOf(offer_);
        const bool isGold = row.currency == 2 || row.currency == 4;
        ui::createAlertView(
            {.btns = {{}, {.action = [&row] { ShopController::buyGoodsHandler(row.shopId, row.goodsId, 1); }}},
             .text = "确定花费" + std::to_string(ShopPrice::total(row)) + (isGold ? "元宝" : "金币") + "购买" +
                     GameUtil::getItemName(row.typeId) + "x1吗？",
             .alertTag = "buyJieRiShopGoods",
             .silence = AlertView::Silence::Offer});
    }
    Offer offer_;
    PriceTag *old_, *price_;
    Label* stock_;
    UIButton* button_;
};

class ShenMiShopView : public EventPage {
public:
    explicit ShenMiShopView(const Place& place) : EventPage(place) {
        constexpr float kHead = 78, kGap = 6;
        const Size size = place.size;
        const auto word = [&](std::string text, float y, Color color) {
            Label* label = addChild(ui::newLabel(std::move(text), {.size = 20, .color = color}), Vec2{12, y});
            label->setAnchorPoint({0, 0.5f});
            return label;
        };
        left_ = word("", size.height - 22, ui::color::yellow);
        renewal_ = word("", size.height - 52, ui::color::green);
        word("有几率刷出各类时装道具", size.height - 18, ui::color::red)
            ->setPosition(size.width - 386, size.height - 52);
        UIButton* renew = addChild(ui::newBlueButton("换一批", {130, 44}), Vec2{size.width - 78, size.height - 52});
        renew->setName("renew");
        renew->setCoolingTime(1);
        renew->onClick([] {
            ui::createAlertView(
                {.btns = {{}, {.action = [] { askOnceOf<ShenMiShopView>().send(m_shop_jieri_shenmi_tos{.type = 1}); }}},
                 .text = "您确定花费50元宝更换一批神秘商店道具么？",
                 .alertTag = "refreshjierishop",
                 .silence = AlertView::Silence::Offer});
        });
        const Size view{2 * kCard.width + kGap, size.height - kHead};
        list_ = addChild(
            ui::newSimpleTableview(
                {.viewSize = view, .cellSize = kCard, .gap = kGap, .columns = 2, .selected = 0, .scrollBar = true},
                [] {
                    Layout layout("JRShopItem");
                    return make<Card>(layout);
                },
                [](Card& card, int i) { card.show(holiday().offers[size_t(i) - 1]); }),
            Vec2{(size.width - 10 - view.width) / 2, 0});
        nothing_ =
            addChild(ui::newNothing("商品正在路上", "#nothing/stall.png"), Vec2{size.width / 2, view.height / 2});
    }

private:
    void show(const EventRecord&) override {
        const auto& own = holiday();
        nothing_->setVisible(own.offers.empty());
        list_->flushView(int(own.offers.size()));
        const int64_t now = GameGlobal().serverTime;
        int64_t end = 0;
        for (const p_festival& f : own.festivals)
            if (gameconfig::jieri_all2[f.id]->type == type) end = std::max(end, f.end_date);
        ui::createCountDown(*left_, int(std::max<int64_t>(0, end - now)), [](Label& label, int seconds) {
            label.setColor(seconds ? ui::color::yellow : ui::color::red);
            label.setString(seconds ? "进行中：剩余" + GameUtil::getFormatTimes5(seconds)
                                    : "已结束：剩余00小时00分钟00秒");
        });
        const int wait = int(std::max<int64_t>(0, own.renewal - now));
        ui::createCountDown(*renewal_, wait, [this, wait](Label& label, int seconds) {
            label.setColor(seconds ? ui::color::green : ui::color::red);
            label.setString("下次刷新倒计时：" + GameUtil::secondFormatTime(seconds));
            if (wait && !seconds) event.ask(type);  // the new goods
        });
    }
    Label *left_, *renewal_;
    TableView* list_;
    Node* nothing_;
};

/// What he can buy comes first, then what costs more.
void stocked(const m_shop_items_toc& m) {
    const auto at = [](const auto& list, size_t i) { return i < list.size() ? int(list[i]) : 0; };
    auto& offers = holiday().offers;
    offers.clear();
    for (size_t i = 0; i < m.sale_list.size(); ++i)
        if (gameconfig::shop3[m.sale_list[i]])
            offers.push_back(
                {m.sale_list[i], at(m.amount_list, i), at(m.today_bought_list, i), at(m.total_bought_list, i)});
    std::ranges::stable_sort(offers, std::greater(),
                             [](const Offer& offer) { return std::pair(isThere(offer), rowOf(offer).price); });
    jieRi().told(JieRi::MysteryShop, {});
}

}  // namespace

Owned<Node> mysteryShopPage(const EventPage::Place& place) { return make<ShenMiShopView>(place); }

MODULE(jieRiShop) {
    ShopController::shownBy(7001, 7001, stocked);
    Dispatcher::addEventListener(EventType::REQUEST_FESTIVAL_SHOP_REFRESH,
                                 [](int type) { ProtoManager::send(m_shop_jieri_shenmi_tos{.type = type}); });
    ProtoManager::addListenServer([](const m_shop_jieri_shenmi_toc& m) {
        askOnceOf<ShenMiShopView>().answered();
        holiday().renewal = GameGlobal().serverTime + m.countdown;
        jieRi().told(JieRi::MysteryShop, {});
    });
}
