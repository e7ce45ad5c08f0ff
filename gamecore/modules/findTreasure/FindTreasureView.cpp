/*
 * Shows the treasure hunt: the prizes on offer, the time left, the means to draw, and the ways to
 * the exchange, the depot and the records. The constructor builds the nodes once, with places from
 * the layout, and refresh fills them from the models. onEnter first subscribes, then asks the
 * server, then draws what is known already. A tap on a draw button changes no count here: it sends
 * a request, the answer changes the models, and their observers bring the next refresh.
 */
#include "gamecore/modules/findTreasure/FindTreasureView.h"

#include "engine/node/Shapes.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/FindTreasureController.h"
#include "gamecore/modules/findTreasure/FindTreasureEvents.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

// kFirstPrize fills the middle until the server names a prize for it. kFreeDraws is the total
// shown behind the slash of the free draws, not a limit that this view enforces.
constexpr int kRules = 15, kFirstPrize = 20000603, kFreeDraws = 5;
constexpr int kPoints = ExchangeShopModel::BAOZHANG;
// One row for each draw button: how many draws, the entry in shop3 offered when keys lack, and the
// words and layout places of button and price. addOffers goes through the rows by the index of
// draws_, so there must be at least as many rows as buttons.
constexpr struct {
    int times, offer;
    const char *name, *place, *price, *pricePlace;
} kDraws[] = {{1, 20010081, "探宝一次", "findOneBtn", "宝藏密钥X1", "z1"},
              {5, 20010082, "探宝五次", "findFiveBtn", "宝藏密钥X5", "z2"},
              {10, 20010083, "探宝十次", "findTenBtn", "宝藏密钥X10", "z3"}};

FindTreasureModel& model() { return FindTreasureModel::getInstance(); }
ExchangeShopModel& exchange() { return ExchangeShopModel::getInstance(); }

// Decides just between the two texts of showFree. Whether a draw can be paid is up to the model's
// getFreeTimes.
bool drawsFree() { return myRole().attr.super_vip_level >= FindTreasureModel::kFreeFrom; }

}  // namespace

FindTreasureView::FindTreasureView() : BasePanel({.title = "#findTreasure/title.png"}), layout_("FindTreasureView") {
    addStage();
    layout_.add(this, ui::newPage({904, 196}), "desk", -1);
    addOffers();
    addWays();
}

// Builds the chamber from back to front: picture, light, prize in the middle, the places on both
// sides, time and advert. The prizes stay hidden until showPrizes has something to put in them.
void FindTreasureView::addStage() {
    layout_.add(this, ui::newSpr("#findTreasure/chamber.png"), "bg", -2);
    constexpr Size kChamber{904, 302};
    Node* air = layout_.add(this, make<ClipNode>(kChamber), "bg", -1);  // no spark leaves the chamber
    air->setAnchorPoint({0.5f, 0.5f});
    // The light has to shine behind the prize in the middle. Its parent is centred on "bg", so the
    // way from "bg" to "fixItem", added to the parent's own centre, lands on the same spot.
    Node* light = air->addChild(ui::newNode({1, 1}), air->getBox().center() + layout_.at("fixItem") - layout_.at("bg"));
    AnimationManager::showEffect(light, {.id = "jipinzhanshi", .blend = true});
    rarest_ = layout_.add(
        this, make<GoodsItem>(p_goods{.typeid_ = kFirstPrize}, GoodsItem::Options{.clickEnable = true, .scale = 1.4f}),
        "fixItem");
    // Holds the covers of all places under one node, so showPrizes can hide or show them with a
    // single call.
    sealed_ = addChild(ui::newNode({}));
    const Vec2 left = layout_.at("leftPrizes"), right = layout_.at("rightPrizes"), step{92, -92};
    for (size_t i = 0; i < prizes_.size(); ++i) {
        // Each side has six places in two columns and three rows, filled from the left and
        // downwards. Index 9 is place 3 on the right: second column, second row, so 92 to the
        // right of the corner and 92 below it.
        const size_t place = i % 6;
        const Vec2 corner = i < 6 ? left : right;
        prizes_[i] = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}),
                              {corner.x + float(place % 2) * step.x, corner.y + float(place / 2) * step.y});
        prizes_[i]->setAnchorPoint({0.5f, 0.5f});
        // Named from 1 on, so the first prize is "prize1".
        prizes_[i]->setName("prize" + std::to_string(i + 1));
        prizes_[i]->setVisible(false);
        constexpr int kDim = 70;  // what nobody has told yet doesn't call
        sealed_->addChild(ui::newSpr("#common/goodsBj.png"), prizes_[i]->getPosition());
        sealed_->addChild(ui::newSpr("#findTreasure/sealed.png"), prizes_[i]->getPosition(), 1)->setOpacity(kDim);
    }
    time_ = layout_.add(this, ui::new9Spr("#common/normalBj.png", {320, 34}), "time");
    clock_ = time_->addChild(ui::newLabel("", {.size = 20, .color = ui::color::yellow}), {160, 17});
    clock_->setName("clock");
    advert_ = layout_.add(
        this, make<HtmlLabel>("", HtmlLabel::Options{.width = 400, .fontSize = 18, .stroke = 2, .centered = true}),
        "advert", 1);
    advertPlate_ = layout_.add(this, ui::new9Spr("#common/normalBj.png", {424, 34}), "advertBg");  // over heaps of gold
}

void FindTreasureView::addOffers() {
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.step = 118, .label = {.fontSize = 18}}), "moneyBar", {0, 0.5f});
    points_ = layout_.add(this, ui::newLabel("当前积分：", {.color = ui::color::def}), "currLuckyNum", {0, 0.5f});
    // The parts of a MultiLabel are counted from 1. Part 2 is the number, which refresh sets and
    // colours; a part put in front of it would shift that index.
    keys_ = layout_.add(
        this,
        make<MultiLabel>(MultiLabel::Parts{{"拥有:"}, {"0", ui::color::red}, {.picture = "#findTreasure/key.png"}}),
        "itemNumLib", {0, 0.5f});
    // Both parts start empty, as showFree writes text and colour of each according to the VIP
    // level.
    free_ = layout_.add(this,
                        make<MultiLabel>(MultiLabel::Parts{{"", ui::color::red}, {"", ui::color::plain}},
                                         MultiLabel::Options{.fontSize = 18}),
                        "tip1", {0, 0.5f});
    for (size_t i = 0; i < draws_.size(); ++i) {
        const auto& draw = kDraws[i];
        draws_[i] = layout_.add(this, ui::newRedButton(draw.name, {140, 56}), draw.place);
        // Half a second of rest after a tap, so a quick double tap doesn't ask for two draws.
        draws_[i]->setCoolingTime(0.5f);
        draws_[i]->onClick([this, times = draw.times] { press(times); });
        layout_.add(this, ui::newLabel(draw.price, {.size = 18, .color = ui::color::plain}), draw.pricePlace);
    }
}

void FindTreasureView::addWays() {
    // Makes a button that opens another panel. The event is captured by value, because the click
    // comes long after the parameter is gone. The returned button is kept where refresh puts a red
    // point on it.
    const auto way = [&](const char* words, const char* place, const Event<OpenClose>& event) {
        UIButton* button = layout_.add(this, ui::newBlueButton(words, {150, 50}), place);
        button->onClick([event] { Dispatcher::dispatchEvent(event, kOpen); });
        return button;
    };
    exchange_ = way("兑换道具", "exchangeBtn", EventType::OPEN_CLOSE_EXCHANGE_EQUIP_VIEW);
    depot_ = way("宝藏仓库", "depotBtn", EventType::OPEN_CLOSE_TREASURE_DEPOT_VIEW);
    way("宝藏记录", "recordBtn", EventType::OPEN_CLOSE_TREASURE_RECORD_VIEW);
    layout_.add(this, ui::newHelpButton(kRules), "helpBtn");
}

void FindTreasureView::onEnter() {
    BasePanel::onEnter();
    // One draw can change keys, hunt data, depot and points in turn. The observers therefore share
    // this one callback instead of each redrawing a part.
    const auto soon = [this] { refreshSoon(); };
    model().registerModelChanged(scope, &FindTreasureModel::hunt_data, soon);
    model().registerModelChanged(scope, &FindTreasureModel::depot, soon);
    // Both keys pay for draws, so both can change the red points on the draw buttons.
    for (const int key : {FindTreasureModel::ITEM1, FindTreasureModel::ITEM2})
        BagModel::getInstance().getKindOfGoodsModelByTypeid(key).registerModelChanged(scope, &GoodsModel::p_goods,
                                                                                      soon);
    exchange().update_red_point.connect(scope, soon);  // also follows the points
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, soon);
    // The scope ties the asking to the open panel. The answers come back through the observers
    // registered above, which is why those stand first.
    askAnew(scope, [] {
        ExchangeShopController::askScore(kPoints);
        FindTreasureController::askInfo();
    });
    // Brings the offers up to date before the first refresh reads getExchangeable for the red
    // point.
    exchange().updateRewardInfos();
    refresh();
}

// Reads the models and keeps nothing of its own, so it may run at any time and as often as needed,
// also before the first answer.
void FindTreasureView::refresh() {
    showPrizes();
    showTime();
    showFree();
    const auto& told = model().hunt_data;
    // The waiting text appears when neither prizes nor an advert are known. Once prizes are there,
    // an empty advert stays empty.
    advert_->setString(told.side_items.empty() && told.advert_tips.empty() ? "正在清点宝藏……" : told.advert_tips);
    // Has to follow setString: the plate takes its height from the text just set, with 10 to
    // spare.
    advertPlate_->setContentSize({424, advert_->getContentSize().height + 10});
    const int keys = BagModel::getInstance().getGoodsNumByTypeId(FindTreasureModel::ITEM1);
    keys_->setString(std::to_string(keys), 2);
    keys_->setColor(keys ? ui::color::green : ui::color::red, 2);
    // The score is optional. Dots stand for one not told yet, which keeps it apart from a real 0.
    const auto score = exchange().getScore(kPoints);
    points_->setString("当前积分：" + (score ? std::to_string(*score) : "……"));
    // Side prizes serve as the sign that the server has answered, since hunt_data has none before
    // that.
    const bool isTold = !told.side_items.empty();
    for (size_t i = 0; i < draws_.size(); ++i) {
        draws_[i]->setGrey(!isTold);
        // Shows how often the button could be pressed with what he has. The division drops the
        // rest: 7 payable draws give 7, 1 and 0 for the three buttons.
        ui::setRedPoint(*draws_[i], isTold ? model().getFreeTimes() / kDraws[i].times : 0);
    }
    ui::setRedPoint(*exchange_, exchange().getExchangeable());
    ui::setRedPoint(*depot_, model().getDepotGoodsNum() > 0 ? "N" : "");
}

// The covers lie on all places or on none. If the server names fewer prizes than there are places,
// the rest stay empty; prizes beyond the last place aren't shown.
void FindTreasureView::showPrizes() {
    const auto& told = model().hunt_data;
    rarest_->setGoods({.typeid_ = told.center_item ? told.center_item : kFirstPrize});
    sealed_->setVisible(told.side_items.empty());
    for (size_t i = 0; i < prizes_.size(); ++i) {
        prizes_[i]->setVisible(i < told.side_items.size());
        if (i < told.side_items.size()) prizes_[i]->setGoods({.typeid_ = told.side_items[i]});
    }
}

// Starts the countdown anew from the server's time at each refresh, so a changed end takes effect
// at once.
void FindTreasureView::showTime() {
    const int64_t left = model().hunt_data.end_time - GameGlobal().serverTime;
    time_->setVisible(left > 0);
    // A past end, or the 0 before the first answer, would make the rest negative, so it is held at
    // 0. When the countdown gets there, it hides the plate itself, without waiting for news from
    // the server.
    ui::createCountDown(*clock_, int(std::max<int64_t>(0, left)), [this](Label& label, int seconds) {
        label.setString("[特别探宝时间：" + GameUtil::secondFormatTime(seconds) + "]");
        if (!seconds) time_->setVisible(false);
    });
}

// Below super VIP level 6 the label tells what that level would give. From 6 on it shows the free
// draws left, such as 3/5 in green or 0/5 in red. Keys don't count here.
void FindTreasureView::showFree() {
    const int left = model().hunt_data.free_times;
    free_->setString(drawsFree() ? "剩余免费探宝次数 " : "[1RMB=100元宝] ", 1);
    free_->setColor(drawsFree() ? ui::color::plain : ui::color::red, 1);
    free_->setString(
        drawsFree() ? std::to_string(left) + "/" + std::to_string(kFreeDraws) : "VIP6每日赠送5次免费探宝次数", 2);
    free_->setColor(!drawsFree() ? ui::color::plain : left > 0 ? ui::color::green : ui::color::red, 2);
}

// Draws if keys and free draws suffice together, otherwise offers to buy what lacks. With 5
// payable, a press for ten leaves 5 missing: the offer is that of the row for ten, its number 5.
// With exactly as many as needed, missing is 0 and the draw goes out.
void FindTreasureView::press(int times) const {
    const int missing = times - model().getFreeTimes();
    if (missing <= 0) return FindTreasureController::draw(times);
    // The result is used without a check for the end, so times must be one of the values in
    // kDraws. The buttons take theirs from that table.
    const auto draw = std::ranges::find(kDraws, times, [](const auto& d) { return d.times; });
    // Without an entry in shop3 the press has no effect.
    if (const auto* offer = gameconfig::shop3[draw->offer])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .num = missing});
}
