#include "gamecore/modules/xianshiqianggou/XianShiQiangGouView.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gameconfig/shop2.h"
#include "gameconfig/xianshiqianggou.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static XianShiQiangGouModel& model() { return XianShiQiangGouModel::getInstance(); }
static constexpr Size kTab{212, 138};

namespace {
/// A box in the row of tabs: how it looks and what it costs.
class BoxTab : public Node {
public:
    BoxTab() : Node(kTab) {
        picture_ = addChild(ui::newSpr("#xianshiqianggou/yeqian1.png"), {kTab.width / 2, 84});
        price_ = addChild(make<PriceTag>(PriceTag::Options{.fontSize = 20, .centered = true}), {kTab.width / 2, 22});
        price_->setAnchorPoint({0.5f, 0.5f});
        out_ = addChild(ui::new9Spr("#common/countplate.png", {128, 58}), {kTab.width / 2, 84}, 1);
        out_->addChild(ui::newSpr("#xianshiqianggou/out.png"), out_->getBox().center());
    }
    void show(const xianshiqianggouRow& box) {
        setName("box" + std::to_string(box.ID));
        ui::changeSpr(picture_, "#xianshiqianggou/" + std::string(box.yeqian) + ".png");
        if (const auto* offer = gameconfig::shop3[box.ID]) price_->show(Money::Gold, ShopPrice::total(*offer));
        const bool isOut = model().isTold(box.shopid) && model().getBox(box.shopid, box.ID).left <= 0;
        picture_->setGrey(isOut);
        out_->setVisible(isOut);
    }

private:
    Sprite* picture_;
    Node* out_;
    PriceTag* price_;
};
}  // namespace

XianShiQiangGouView::XianShiQiangGouView(const OpenFlashSale& what)
    : BasePanel({.size = {800, 540}, .title = "#xianshiqianggou/title.png"}),
      layout_("XianShiQiangGouView"),
      boxes_(gameconfig::xianshiqianggou[what.icon]),
      shop_(boxes_.front()->shopid),
      chosen_(boxes_.front()) {
    layout_.add(this, ui::newPage({228, 462}), "side", -1);
    layout_.add(this, ui::newPage({528, 462}), "page", -2);
    constexpr Size kPage{528, 462};
    Node* light = addChild(make<ClipNode>(kPage), layout_.at("page") - Vec2{kPage.width, kPage.height} / 2, -1);
    light->addChild(ui::newRays(), layout_.at("box") - light->getPosition())->setScale(0.75f);
    picture_ = layout_.add(this, ui::newSpr("#xianshiqianggou/yeqian1.png"), "box");
    picture_->setScale(1.3f);
    layout_.add(this, ui::newLabel("剩余时间:", {.size = 20, .color = ui::color::plain}), "timeText", {0, 0.5f});
    layout_.add(this, ui::newCaption("宝箱内含", 24), "inside", {0, 0.5f});
    time_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::green}), "time", {0, 0.5f});
    left_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"剩余购买数量:"}, {"1", ui::color::green}}), "left",
                        {0, 0.5f});
    price_ = layout_.add(this, make<PriceTag>(PriceTag::Options{.fontSize = 26}), "price", {0, 0.5f});
    buy_ = layout_.add(this, ui::newRedButton("立即购买", {170, 56}), "buyBtn");
    buy_->onClick([this] { buy(); });
    buy_->setCoolingTime(1);  // one tap buys: a second one shall not buy once more
    tabs_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.count = int(boxes_.size()),
             .viewSize = {kTab.width, 3 * (kTab.height + 8)},
             .cellSize = kTab,
             .gap = 8,
             .off = "#common/celBg1_1.png",
             .on = "#common/celBg1_2.png"},
            [] { return make<BoxTab>(); }, [this](BoxTab& tab, int index) { tab.show(*boxes_[size_t(index) - 1]); }),
        "tabs");
    tabs_->setSelectItemHandler([this](int index) { choose(index); });
}

void XianShiQiangGouView::onEnter() {
    BasePanel::onEnter();
    model().changed.connect(scope, [this](int shop) {
        if (shop != shop_) return;
        tabs_->flushView();
        refresh();
    });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    askAnew(scope, [this] { ShopController::requestShopItems(shop_); });
}

void XianShiQiangGouView::choose(int index) {
    const auto* box = boxes_[size_t(index) - 1];
    if (std::exchange(chosen_, box) != box) buy_->setCoolingTime(1);
    if (name_) name_->removeSelf();
    if (goods_) goods_->removeSelf();
    name_ = layout_.add(this, ui::newCaption(std::string(chosen_->zhanshi), 30), "name", {0, 0.5f});
    ui::changeSpr(picture_, "#xianshiqianggou/" + std::string(chosen_->yeqian) + ".png");
    const auto* offer = getOffer();
    auto inside = GameUtil::getGiftByCategory({offer ? offer->typeId : 0});
    std::ranges::sort(inside, {}, &GameUtil::GiftGoods::typeid_);
    goods_ = layout_.add(
        this, make<RewardRow>(GoodsList(inside), RewardRow::Options{.width = 496, .scale = 1.2f, .gap = 20}), "goods");
    refresh();
}

const shop2Row* XianShiQiangGouView::getOffer() const { return gameconfig::shop3[chosen_->ID]; }

void XianShiQiangGouView::refresh() {
    if (const auto* offer = getOffer()) price_->show(Money::Gold, ShopPrice::total(*offer));
    if (!model().isTold(shop_)) return;
    const int left = model().getBox(shop_, chosen_->ID).left;
    left_->setString(std::to_string(left), 2);
    left_->setColor(left > 0 ? ui::color::green : ui::color::red, 2);
    buy_->setString(left > 0 ? "立即购买" : "已抢光");
    buy_->setGrey(left <= 0);
    tick();
}

void XianShiQiangGouView::tick() {
    const int64_t now = GameGlobal().serverTime, last = model().getOverTime(shop_);
    if (!last) return;
    if (last <= now) return onCloseClickedHandler();
    const int64_t seconds = model().getBox(shop_, chosen_->ID).end - now;
    time_->setString(seconds > 0 ? XianShiQiangGouModel::getTimeText(seconds) : "已结束");
    time_->setColor(seconds > 600 ? ui::color::green : ui::color::red);
}

void XianShiQiangGouView::buy() const {
    if (!model().isTold(shop_)) return NotifyOnScreen::add("网络有问题");
    const auto* offer = getOffer();
    if (!offer) return;
    if (ShopPrice::total(*offer) > myRole().attr.gold) return openRecharge();
    ShopController::buyGoodsHandler(shop_, offer->goodsId, 1);
}
