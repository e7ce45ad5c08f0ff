/*
 * Draws the window of the offer that the model holds and sends the request to buy it. The
 * constructor lays out the fixed parts; refresh fills in the table row for show_id and builds the
 * contents anew, on entering and whenever the data changes. A countdown runs the clock and greys
 * the button at the end, without closing the window. A tap leads through ask to a confirmation,
 * and only from there does the request go out.
 */
#include "gamecore/modules/timerBuy/TimerBuyView.h"

#include <algorithm>

#include "gameconfig/timer_buy.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/timerBuy/TimerBuyModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static TimerBuyModel& model() { return TimerBuyModel::getInstance(); }
// Five places of 124 make 620, which fits into the panel's width of 680.
static constexpr float kStep = 124, kLarge = 1.25f;

TimerBuyView::TimerBuyView()
    : BasePanel({.style = 2, .size = {680, 440}, .title = "#timerBuy/title.png"}), layout_("TimerBuyView") {
    layout_.add(this, ui::newSpr("#timerBuy/bg.png"), "banner", -1);
    badge_ = layout_.add(this, ui::newSpr("#timerBuy/yizhe.png"), "badge");
    const MultiLabel::Part gold{.picture = MoneyLabel::iconOf(Money::Gold)};
    worth_ = layout_.add(this,
                         make<MultiLabel>(MultiLabel::Parts{{"总价值 "}, {"0"}, gold},
                                          MultiLabel::Options{.fontSize = 30, .color = ui::color::gold, .stroke = 2}),
                         "worth", {0, 0.5f});
    layout_.add(this, ui::newLabel("剩余时间：", {.size = 20, .color = ui::color::plain, .stroke = 2}), "timeText",
                {0, 0.5f});
    time_ =
        layout_.add(this, ui::newLabel("", {.size = 26, .color = ui::color::green, .stroke = 2}), "time", {0, 0.5f});
    cost_ = layout_.add(
        this,
        make<MultiLabel>(MultiLabel::Parts{{"消耗："}, {"0", ui::color::gold, 44}, {"元宝", ui::color::gold, 26}},
                         MultiLabel::Options{.fontSize = 22}),
        "cost", {1, 0.5f});
    open_ = layout_.add(this, ui::newRedButton("开启礼包", {180, 56}), "openBtn");
    open_->setCoolingTime(1);
    open_->onClick([this] { ask(); });
}

void TimerBuyView::onEnter() {
    BasePanel::onEnter();
    // An offer may be replaced while the window is open, which then redraws itself in place.
    model().registerModelChanged(scope, &TimerBuyModel::data, [this] { refresh(); });
    refresh();
}

void TimerBuyView::refresh() {
    offer_ = gameconfig::timer_buy[model().data.show_id];
    // No row for this id, as with the empty info that ends an offer: the old picture stays, and
    // ask does nothing, until the window closes.
    if (!offer_) return;
    cost_->setString(std::to_string(offer_->cost_gold), 2);
    worth_->setString(std::to_string(offer_->worth), 2);
    // True below a twentieth of the worth: with worth 900, a cost of 40 gives 800 < 900 and the
    // other badge, while 45 gives 900 and keeps the usual one.
    const bool isGiven = offer_->cost_gold * 20 < offer_->worth;  // "a tenth" would belittle it
    ui::changeSpr(badge_, isGiven ? "#timerBuy/chaozhi.png" : "#timerBuy/yizhe.png");
    // The contents are built whole each time, so the last ones must go first or they would lie
    // beneath.
    if (pack_) pack_->removeSelf();
    pack_ = layout_.add(this, ui::newNode({5 * kStep, 120}), "pack", {0.5f, 0.5f});
    const auto inside = GameUtil::getGiftByCategory({offer_->item});
    const std::string_view words[] = {offer_->describe1, offer_->describe2, offer_->describe3, offer_->describe4,
                                      offer_->describe5};
    // Runs over the five places and not over the contents: places left over get an empty frame,
    // and a sixth item would not be shown. The centres lie at 62, 186, 310, 434 and 558.
    for (size_t i = 0; i < std::size(words); ++i) {
        const float x = (float(i) + 0.5f) * kStep;
        if (i < inside.size())
            pack_->addChild(
                make<GoodsItem>(p_goods{.typeid_ = inside[i].typeid_, .num = inside[i].count, .bind = inside[i].bind},
                                GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = kLarge}),
                {x, 82});
        else pack_->addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.scale = kLarge}), {x, 82});
        // of two alike only their own names tell which is which
        const bool isTwin = i < inside.size() && !words[i].empty() && std::ranges::count(words, words[i]) > 1;
        // Two places both described as "stone" show their items' names instead. An empty place is
        // no twin, which also keeps inside[i] within its range.
        pack_->addChild(ui::newLabel(isTwin ? GameUtil::getItemName(inside[i].typeid_) : std::string(words[i]),
                                     {.size = 18, .color = ui::color::def}),
                        {x, 14});
    }
    // Is called with 0 at the end as well, which turns the clock into red words and the button
    // grey.
    ui::createCountDown(*time_, int(model().getLeft()), [this](Label& label, int seconds) {
        label.setString(seconds ? GameUtil::secondFormatTime(seconds) : "已结束");
        label.setColor(seconds ? ui::color::green : ui::color::red);
        open_->setGrey(!seconds);
    });
}

void TimerBuyView::ask() const {
    if (!offer_) return;
    // Looked at again on the tap, since the window outlives its offer.
    if (!model().getLeft()) return NotifyOnScreen::add("该礼包的优惠时间已结束");
    // Remembers the id at the time of asking. The request goes out with no field set, so without
    // this check a confirmation of offer 3 could pay for offer 4.
    const auto buy = [asked = model().data.show_id] {  // another one may have taken its place, at another price
        if (model().data.show_id == asked) ProtoManager::send(m_timer_buy_fetch_tos{});
        else NotifyOnScreen::add("该礼包的优惠时间已结束");
    };
    ui::createAlertView({.btns = {{"取消"}, {"确定", buy}},
                         .text = "是否确定消耗" + std::to_string(offer_->cost_gold) + "元宝开启此礼包？"});
}
