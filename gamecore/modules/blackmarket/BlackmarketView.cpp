/*
 * Shows the merchant's offers, the time he has left, his period and his rules. The constructor
 * builds the fixed parts, and onEnter subscribes to the model, marks the market as seen and has
 * the stock asked for. Each change of the model's info then runs refresh, which redraws the list
 * and, once the server has answered, the texts. The cards read the model when they are filled, so
 * the list must be flushed whenever the info changes.
 */
#include "gamecore/modules/blackmarket/BlackmarketView.h"

#include <algorithm>
#include <climits>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/blackmarket/BlackmarketCard.h"
#include "gamecore/modules/blackmarket/BlackmarketController.h"
#include "gamecore/modules/blackmarket/BlackmarketModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static BlackmarketModel& model() { return BlackmarketModel::getInstance(); }
// Two cells of 310 fill the width of 620, and two rows of 178 the height of 356. A cell is 5 wider
// and 2 higher than a card, which leaves the gaps.
static constexpr Size kList{620, 356}, kCell{310, 178}, kRules{236, 216};

BlackmarketView::BlackmarketView() : BasePanel({.title = "#blackmarket/title.png"}), layout_("BlackmarketView") {
    layout_.add(this, ui::newSpr("#blackmarket/bg.png"), "banner", -1);
    layout_.add(this, ui::newSpr("#blackmarket/merchant.png"), "merchant");
    layout_.add(this, ui::new9Spr("#hwn/bg.png", {448, 100}), "plate");
    layout_.add(this, ui::newPage({kList.width + 16, 368}), "offers", -1);
    layout_.add(this, ui::newPage({kRules.width + 24, 368}), "side", -1);
    const TextStyle caption{.size = 20, .color = ui::color::def, .stroke = 2};
    layout_.add(this, ui::newLabel("剩余时间：", caption), "remainingText", {0, 0.5f});
    layout_.add(this, ui::newLabel("活动时间：", caption), "periodText", {0, 0.5f});
    layout_.add(this, ui::newLabel("活动规则：", {.size = 20, .color = ui::color::def}), "rulesText", {0, 0.5f});
    remaining_ =
        layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::red, .stroke = 2}), "remaining", {0, 0.5f});
    period_ =
        layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green, .stroke = 2}), "period", {0, 0.5f});
    layout_.add(
        this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold}, .label = {.background = "#common/normalBj.png"}}),
        "money", {0, 0.5f});
    layout_.add(this, ui::newYellowButton("充 值", {150, 50}), "rechargeBtn")->onClick([] { openRecharge(); });
    empty_ =
        layout_.add(this, ui::newLabel("黑市商人还没有带来货物", {.size = 20, .color = ui::color::plain}), "offers");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = kList, .cellSize = kCell, .columns = 2, .selected = 0, .scrollBar = true},
                            [] {
                                Layout layout("BlackmarketCard");
                                return make<BlackmarketCard>(layout);
                            },
                            [](BlackmarketCard& card, int index) {
                                const auto& info = model().info;
                                // The table counts from 1 and the list from 0: index 3 shows
                                // info.list[2].
                                const auto& offer = info.list[size_t(index) - 1];
                                // Named after its goods and not its place, so an offer is found
                                // under the same path wherever it stands.
                                card.setName("offer" + std::to_string(offer.type_id));
                                card.show(offer, info.can_buy);
                            }),
                        "list");
}

void BlackmarketView::onEnter() {
    BasePanel::onEnter();
    // at once: a list that rolls would look for offers that are gone
    model().registerModelChanged(scope, &BlackmarketModel::info, [this] { refresh(); });
    // This only notes the visit. The dot itself goes out with the next answer, in updateInfo.
    model().setClickStatus(true);
    askAnew(scope, BlackmarketController::askInfo);  // at midnight he brings other goods
    refresh();
}

void BlackmarketView::refresh() {
    const auto& info = model().info;
    // The info starts out with an end of 0, so 0 means that no answer has come. Without this an
    // unanswered question would look like an empty market.
    const bool isTold = info.end_time != 0;
    list_->flushView(int(info.list.size()));
    empty_->setVisible(isTold && info.list.empty());
    if (!isTold) return;
    // A market that is over gives 0 and not a negative time; the upper bound keeps the cast to int
    // below from overflowing. An end 100 seconds ahead gives 100, one long past gives 0.
    const int64_t left = std::clamp<int64_t>(info.end_time - GameGlobal().serverTime, 0, INT_MAX);
    ui::createCountDown(*remaining_, int(left), [](Label& label, int seconds) {
        // 0 seconds is the end, whether the clock ran down or the market was over from the start.
        label.setString(seconds ? GameUtil::getFormatTimes5(seconds) : "已结束");
    });
    period_->setString(GameUtil::getTimeRange(info.start_time, info.end_time));
    showRules(info.depict);
}

void BlackmarketView::showRules(const std::string& markup) {
    // Each answer leads here, mostly with the same text. rules_ is tested too, because shownRules_
    // starts empty and would match an empty text before anything was built.
    if (rules_ && markup == shownRules_) return;  // stays where it was scrolled to
    // The old text must go first, or the new one would lie on top of it.
    if (rules_) rules_->removeSelf();
    shownRules_ = markup;
    rules_ = layout_.add(
        this,
        ui::newScrollview(
            make<HtmlLabel>(markup, HtmlLabel::Options{.width = kRules.width - 8, .fontSize = 18, .lineGap = 6}),
            kRules),
        "rules");
}
