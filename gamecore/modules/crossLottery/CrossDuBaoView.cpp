/*
 * Draws the present period, the panel that congratulates a winner and the one that sells shares.
 * The main view makes its captions, bar and buttons once; refresh() then rebuilds what belongs to
 * the period and tick() renews the countdowns each second, both from model().now. The purchase
 * panel changes no state itself: a click sends out a request, and its buttons follow mayBuy() when
 * now or ordered changes. The winner's panel lives on the message it is given and does not read
 * the model's period.
 */
#include "gamecore/modules/crossLottery/CrossDuBaoView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossLottery/CrossDuBaoHistoryView.h"
#include "gamecore/modules/crossLottery/CrossLotteryModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

using Model = CrossLotteryModel;
static Model& model() { return Model::getInstance(); }

namespace {

// Wide enough for five tickets of 106 and high enough for two rows of 30; further rows are reached
// by scrolling.
constexpr Size kNumbers{530, 62};

/// A number of his own; the one that was drawn lies on gold under the seal.
class Ticket : public Node {
public:
    static constexpr Size kSize{kNumbers.width / 5, 30};
    Ticket() : Node(kSize) {
        const Vec2 middle = getBox().center();
        const Size plate{kSize.width - 6, kSize.height - 3};
        addChild(ui::new9Spr("#common/smallBj.png", plate), middle, -2);
        const Size within{plate.width - 6, plate.height - 6};
        // Placed by its corner, unlike the centred parts around it, so half of its size is taken
        // off the middle. In depth it lies between plate and label, which keeps the number
        // readable on the gold.
        gold_ = addChild(ui::newLayer(within, {240, 196, 92, 255}), middle - Vec2{within.width, within.height} / 2, -1);
        label_ = addChild(ui::newLabel("", {.size = 18}), middle);
        label_->setAnchorPoint({0.5f, 0.5f});
        seal_ = addChild(ui::newSpr("#crossLottery/zhong.png"), Vec2{kSize.width - 18, middle.y});
        seal_->setScale(0.4f);
    }
    // Sets each property for both outcomes, so a ticket that is shown again keeps nothing of its
    // last number.
    void show(int number, bool wins) {
        label_->setString(std::to_string(number));
        label_->setColor(wins ? Color{60, 20, 8, 255} : ui::color::gold);
        // x is worked out from the fixed width and not from where the label stands, so repeated
        // calls cannot push it further: 53 without the seal, 43 with it.
        label_->setPosition(kSize.width / 2 - (wins ? 10 : 0), label_->getPosition().y);
        for (Node* part : {gold_, seal_}) part->setVisible(wins);
    }

private:
    Label* label_;
    Node *gold_, *seal_;
};

}  // namespace

CrossDuBaoView::CrossDuBaoView()
    : BasePanel({.style = 2, .size = {800, 560}, .title = "跨服夺宝"}), layout_("CrossDuBaoView") {
    constexpr int kRules = 133;
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout_.add(this, ui::newHelpButton(kRules), "helpBtn");
    layout_.add(this, make<Stage>(Size{312, 392}, Stage::Hall::Empty), "hall", -1);
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {440, 392}), "facts", -1);
    // The caption is fixed here; the empty second part is for the value that refresh() or tick()
    // supplies.
    const auto fact = [&](const char* caption, const char* place, Color colour) {
        return layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{caption}, {"", colour}}), place);
    };
    winner_ = fact("幸运得主：", "winner", ui::color::blue);
    number_ = fact("幸运号码：", "number", ui::color::gold);
    draw_ = fact("揭晓倒计时：", "draw", ui::color::green);
    next_ = fact("下期倒计时：", "next", ui::color::green);
    sold_ = fact("已售：", "sold", ui::color::white);
    left_ = fact("待售：", "left", ui::color::white);
    progress_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {396, 26}}), "progress", {0.5f, 0.5f});
    layout_.add(this, ui::newCaption("我的券号", 24), "mine", {0, 0.5f});
    records_ = layout_.add(this, ui::newBlueButton("竞夺记录"), "recordBtn");
    buy_ = layout_.add(this, ui::newRedButton("我要抽奖"), "buyBtn");
    records_->onClick([] { PanelManager::pushAnew(make<CrossDuBaoHistoryView>()); });
    // Grey is a look and not a lock: after the draw the button still takes the click, in order to
    // answer with a notice instead of opening the purchase panel.
    buy_->onClick([this] {
        if (buy_->isGrey()) return NotifyOnScreen::add("本期已开奖，请等待下期");
        PanelManager::pushAnew(make<CrossDuBaoBuyView>());
    });
}

// Draws at once what the model already holds; the server's answer leads to another pass through
// the change of now. The timer moves only the countdowns.
void CrossDuBaoView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::now, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_lottery_info_tos{}); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    refresh();
}

// Whatever is made anew for a period hangs on period_ and goes with it. The captions, bar and
// buttons stay and merely get new values.
void CrossDuBaoView::refresh() {
    if (period_) period_->removeSelf();
    period_ = addChild(ui::newNode(getContentSize()), 1);
    const auto& now = model().now;
    // Before the first answer there is no period: both buttons are off, and the return below
    // leaves the rest as it is.
    for (UIButton* button : {records_, buy_}) button->enable(now.has_value());
    if (!now) return;
    layout_.add(period_, ui::newCaption("第" + std::to_string(now->id) + "期", 28), "period");
    layout_.add(period_, ui::new9Spr("#hwn/bg.png", {272, 84}), "plate");
    layout_.add(period_, ui::newRays(), "prize", -1)->setScale(0.8f);
    layout_.add(period_,
                make<GoodsItem>(p_goods{.typeid_ = now->item_id, .num = 1, .bind = Model::isBound(now->item_id)},
                                GoodsItem::Options{.clickEnable = true, .scale = 1.55f}),
                "prize");
    if (const auto* item = gameconfig::itemVO[now->item_id])
        layout_.add(period_, ui::newLabelViaGoodsColor(std::string(item->name), 24, item->color), "name");
    layout_.add(period_,
                make<MoneyLabel>(Money::Gold, std::to_string(now->item_price), MoneyLabel::Options{.fontSize = 22}),
                "price");
    progress_->setProgress(now->buy_amount, now->need_amount);
    sold_->setString(std::to_string(now->buy_amount));
    // 120 needed and 87 bought leave 33; more bought than needed gives 0 and not a negative
    // number. mayBuy() goes by remain_amount instead, a separate field of the message.
    left_->setString(std::to_string(std::max(0, now->need_amount - now->buy_amount)));
    const bool isDrawn = now->status == Model::Drawn;
    buy_->setGrey(isDrawn);
    winner_->setString(now->status == Model::OnSale ? "尚未开奖"
                       : !isDrawn                   ? "正在揭晓"
                       : now->award_no              ? now->award_server + "-" + now->award_role_name
                                                    : "本期取消开奖");
    // A drawn period with award_no 0 was called off, which the winner's line already says, so the
    // number stays empty.
    number_->setString(isDrawn && now->award_no ? std::to_string(now->award_no) : isDrawn ? "" : "待揭晓");
    // Counts only once the period is drawn. With status 1 and award_no 100234 it is 0, so neither
    // the seal nor a gold ticket gives the result away early.
    const int winner = isDrawn ? now->award_no : 0;
    if (winner && std::ranges::count(now->my_no_list, winner))
        layout_.add(period_, ui::newSpr("#crossLottery/zhong.png"), "won");
    addNumbers(now->my_no_list, winner);
    // Without this the countdowns would wait for the timer's next second.
    tick();
}

void CrossDuBaoView::addNumbers(const std::vector<int32_t>& mine, int winner) {
    if (mine.empty()) {
        layout_.add(period_,
                    ui::newLabel("你还没有参加哦，快试试吧，万一中了呢？", {.size = 18, .color = ui::color::plain}),
                    "none", {0, 0.5f});
        return;
    }
    // Sorted on a copy, as the model's list is const here. Of 100234 and 100021 to 100025 the
    // first moves to the end, and at five columns it opens the second row.
    auto numbers = mine;
    std::ranges::sort(numbers);
    // numbers and winner are captured by value, because the table can call back after this method
    // has returned.
    layout_.add(period_,
                ui::newSimpleTableview(
                    {.count = int(numbers.size()),
                     .viewSize = kNumbers,
                     .cellSize = Ticket::kSize,
                     .gap = 0,
                     .columns = 5,
                     .selected = 0,
                     .scrollBar = true},
                    [] { return make<Ticket>(); },
                    [numbers, winner](Ticket& ticket, int i) {
                        const int number = numbers[size_t(i) - 1];
                        ticket.show(number, number == winner);
                    }),
                "numbers");
}

void CrossDuBaoView::tick() {
    const auto& now = model().now;
    if (!now) return;
    // Takes seconds, like serverTime, whereas the history's times are in milliseconds. A moment
    // that has passed gives 0: a kj_time nine seconds ahead counts from 9 down to 0 and stays
    // there.
    const auto until = [](int64_t time) {
        return GameUtil::getFormatTimes2(std::max<int64_t>(0, time - GameGlobal().serverTime));
    };
    next_->setString(until(now->end_time));
    draw_->setString(now->status == Model::OnSale  ? "未开奖"
                     : now->status == Model::Drawn ? "已开奖"
                                                   : until(now->kj_time));
}

// Built wholly from the message, so it goes on showing the period that was won even when the model
// has moved to the next.
CrossDuBaoWonView::CrossDuBaoWonView(const m_cross_lottery_info_toc& period)
    : BasePanel({.style = 2, .size = {560, 430}, .title = "恭喜中奖"}) {
    const Rect inner = getInner();
    const float x = inner.center().x;
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const Vec2 prize{x, inner.top() - 104};
    addChild(ui::newRays(), prize, -1);
    addChild(make<GoodsItem>(p_goods{.typeid_ = period.item_id, .num = 1, .bind = Model::isBound(period.item_id)},
                             GoodsItem::Options{.clickEnable = true, .scale = 1.55f}),
             prize);
    const auto* item = gameconfig::itemVO[period.item_id];
    if (item) addChild(ui::newLabelViaGoodsColor(std::string(item->name), 26, item->color), {x, inner.y + 156});
    addChild(make<HtmlLabel>("您的" + HtmlUtil::font(std::to_string(period.award_no), ui::color::gold, 22) +
                                 "号成为第" + std::to_string(period.id) + "期幸运号码，<br/>宝物已随信送达！",
                             HtmlLabel::Options{.width = inner.width - 40, .fontSize = 20, .centered = true}),
             {x, inner.y + 106})
        ->setAnchorPoint({0.5f, 0.5f});
    // Closes first, then opens the mail. The second call uses no member and should stay that way,
    // in case closing has already destroyed the panel.
    addChild(ui::newGreenButton("前往领取", {170, 56}), {x, inner.y + 42})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::openByName("OPEN_CLOSE_MAIL_VIEW");
    });
}

CrossDuBaoBuyView::CrossDuBaoBuyView()
    : BasePanel({.style = 2, .size = {640, 500}, .title = "#common/fontTips.png", .isQuestion = true}) {
    Layout layout("CrossDuBaoBuyView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    const auto gold = [](const char* words) { return HtmlUtil::font(words, ui::color::gold, 21); };
    layout.add(this,
               make<HtmlLabel>("每充值" + gold("6元") + "可购买" + gold("1个") + "抽奖券号，<br/>每个额度可购买" +
                                   gold("1次") + "，请任意购买。",
                               HtmlLabel::Options{.width = 520, .fontSize = 21, .centered = true}),
               "words");
    layout.add(
        this,
        make<HtmlLabel>(
            "(若跨服夺宝活动在规定时间内未能成功举行，抽奖券将自动按照1:100的比例换算为非绑定元宝返还，请放心购买!)",
            HtmlLabel::Options{.width = 520, .fontSize = 18, .color = ui::color::green, .centered = true}),
        "refund");
    // Places and pictures are named after the sum: 6 gives buy6, buy6Card, buy6Heap, buy6Text,
    // buy6Not and icon_6.png, so a new offer needs all of these. buttons_ and reasons_ grow in the
    // order of kOffers, and refresh() relies on equal indexes.
    for (const auto& offer : Model::kOffers) {
        const std::string place = "buy" + std::to_string(offer.yuan);
        layout.add(this, ui::new9Spr("#common/smallBj.png", {186, 208}), place + "Card", {0.5f, 0.5f}, -1);
        layout.add(this, ui::newSpr("#goldBuy/icon_" + std::to_string(offer.yuan) + ".png"), place + "Heap",
                   {0.5f, 0.5f});
        UIButton* button =
            layout.add(this, ui::newRedButton("充值" + std::to_string(offer.yuan) + "元", {160, 56}), place);
        // Merely asks for the purchase. The button goes off when the order is reported and the
        // model enters the sum in ordered, not at the click.
        button->onClick([offer] {
            Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_BUY,
                                      GoldBuy{.rmb = double(offer.yuan), .goods_id = offer.goods, .isCross = true});
        });
        buttons_.push_back(button);
        layout.add(this, ui::newLabel(std::to_string(offer.shares) + "个", {.size = 20, .color = ui::color::gold}),
                   place + "Text");
        reasons_.push_back(layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red}), place + "Not"));
    }
}
void CrossDuBaoBuyView::onEnter() {
    BasePanel::onEnter();
    // mayBuy() reads both now and ordered, so either change can switch a button.
    model().registerModelChanged(scope, &Model::now, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::ordered, [this] { refreshSoon(); });
    refresh();
}
void CrossDuBaoBuyView::refresh() {
    for (size_t i = 0; i < buttons_.size(); ++i) {
        const auto& offer = Model::kOffers[i];
        buttons_[i]->enable(model().mayBuy(offer));
        // The order of the tests decides the word. On sale with 600 in has_buy_gold, 8 shares left
        // and nothing on order, 6 reads 已购买, 30 needs 5 and can be bought, 198 needs 33 and reads
        // 剩余不足.
        reasons_[i]->setString(model().mayBuy(offer)                  ? ""
                               : model().hasBought(offer)             ? "已购买"
                               : model().ordered.contains(offer.yuan) ? "支付中"
                                                                      : "剩余不足");
    }
}
