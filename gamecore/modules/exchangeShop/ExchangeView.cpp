/*
 * Shows the exchange as tabs over one shared list of cards. Choosing a tab sets tab_, asks the
 * server for what that tab needs and calls refresh(), which sets the controls, rebuilds rows_ and
 * redraws the list. Signals of the model and the token's count in the bag lead back to refresh()
 * while the panel is open. The cards read rows_ by index, so rows_ and the length given to the
 * list must change together.
 */
#include "gamecore/modules/exchangeShop/ExchangeView.h"

#include <algorithm>
#include <tuple>

#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeCard.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

using Model = ExchangeShopModel;

static Model& model() { return Model::getInstance(); }
// Indexed by tab - 1. The activity tab has no entry, since its rows come from the server.
static constexpr std::string_view kCategories[] = {Model::TYPES::JIBI, Model::TYPES::GEMSTONE, Model::TYPES::ZHANGONG};

ExchangeView::ExchangeView(const ItemWindow& how) : BasePanel({.title = "兑 换"}), layout_("ExchangeView") {
    // An index of 0 names no tab and becomes 1.
    UITabBar::Options bar{
        .labels = {"金币", "宝石", "战功"}, .btnSize = {120, 44}, .defaultSelected = std::max(1, how.index)};
    // Added last, so the numbers of the other tabs stay the same with or without it. This is
    // decided once, when the panel is built.
    if (Model::isActivityOn()) bar.labels.push_back("活动");
    bar.notice = [](int tab) -> RedMark {
        const bool pays =
            tab == Merit ? model().hasZhangongReward() : tab == Activity && model().isHaveActivityExchangeItem();
        return pays ? "N" : "";
    };
    const Rect inner = getInner();
    layout_.add(this, ui::newPage({inner.width - 8, 390}), "back", -1);
    tabs_ = layout_.add(this, make<UITabBar>(std::move(bar)), "tabs", {0, 0.5f});
    addControls();
    empty_ =
        layout_.add(this, ui::newLabel("现在没有可以兑换的物品", {.size = 20, .color = ui::color::plain}), "empty");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {3 * ExchangeCard::kSize.width + 16, 374},
                             .cellSize = ExchangeCard::kSize,
                             .columns = 3,
                             .selected = 0,
                             .scrollBar = true},
                            [] {
                                Layout layout("ExchangeCard");
                                return make<ExchangeCard>(layout);
                            },
                            [this](ExchangeCard& card, int index) {
                                // The list counts from 1 and rows_ from 0.
                                const auto& row = *rows_[size_t(index) - 1];
                                card.setName("offer" + std::to_string(row.exchangeId));
                                card.show(row);
                            }),
                        "list");
    // choose() works on the controls and the list, so they must exist before it is connected.
    tabs_->onButtonSelectChanged([this](int tab) { choose(tab); });
}

void ExchangeView::addControls() {
    money_ =
        layout_.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Silver, Money::BoundSilver}, .step = 150}),
                    "money", {0, 0.5f});
    fact_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"", ui::color::plain}, {"", ui::color::green}}),
                        "fact", {0, 0.5f});
    box_ = layout_.add(this, ui::newEditBox({.size = {220, 44}, .placeholder = "物品名称", .fontSize = 20}), "box");
    auto* go = layout_.add(this, ui::newBlueButton("搜 索", {118, 46}), "searchBtn");
    go->onClick([this] { search(); });
    searchBtn_ = go;
    note_ = layout_.add(this, ui::newLabel("注：领取奖励不消耗战功", {.size = 18, .color = ui::color::red}), "note");
    // Takes the same layout place as the search button. The two do not collide, because refresh()
    // shows search on the silver and gems tabs and this one on the merit tab.
    auto* earn = layout_.add(this, ui::newGreenButton("获得战功", {140, 46}), "searchBtn");
    earn->onClick([this] {
        // If the other panel does not open, a hint tells how merit is earned and this panel stays;
        // otherwise this one closes.
        if (!Dispatcher::openByName("OPEN_CLOSE_QUANMINGKUAFU_VIEW", OpenClose{.index = 2}))
            return NotifyOnScreen::add("击败精英和首领可以获得战功");
        onCloseClickedHandler();
    });
    earn_ = earn;
}

void ExchangeView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [this] { ask(); });  // a lost line swallows changes
    model().update_score.connect(scope, [this](int type) {
        // Only these two scores appear on a tab here, so others need no redraw.
        if (type != Model::JEMSTONE && type != Model::ZHANGONG) return;
        tabs_->flushView();
        refreshSoon();
    });
    model().update_zhangong_exchange_log.connect(scope, [this] {
        tabs_->flushView();
        refreshSoon();
    });
    model().activity_exchange_list.connect(scope, [this] {
        // The new list may bring another token, whose count has to be watched from now on.
        observeToken();
        tabs_->flushView();
        refresh();  // at once: the rows shown so far are gone, and the list may be rolling
    });
    // Covers a list that arrived before the panel was opened and will send no signal now.
    observeToken();
}

/// The token's count in the bag decides what can be had.
void ExchangeView::observeToken() {
    const int token = model().getActivityToken();
    // The list can arrive again with the same token; without this check each arrival would add one
    // more listener to it.
    if (!token || token == observed_) return;
    observed_ = token;
    BagModel::getInstance().getKindOfGoodsModelByTypeid(token).registerModelChanged(
        scope, &GoodsModel::p_goods, [this] {
            Dispatcher::dispatchEvent(EventType::UPDATE_EXCHANGE_ACTIVITY_RED_POINT);
            tabs_->flushView();
            refreshSoon();
        });
}

// The other tabs ask nothing: the merit score is already asked for on entering the game, and
// silver is not one of these scores. Answers come back through the signals connected in onEnter().
void ExchangeView::ask() const {
    if (tab_ == Gems) ExchangeShopController::askScore(Model::JEMSTONE);
    if (tab_ == Activity) ExchangeShopController::askActivity();
}

void ExchangeView::choose(int tab) {
    // Set first, as both ask() and refresh() go by it. The search word is cleared so that it does
    // not filter the next tab.
    tab_ = tab;
    wanted_.clear();
    ask();
    refresh();
    list_->scrollToIndex(1);
}

// Festival rows point into the model and last until its next list; the others point into the
// configuration.
Model::Rows ExchangeView::rowsOf(int tab) const {
    if (tab == Activity) return model().getActivityExchangeList();
    Model::Rows rows = Model::getItemListByType(kCategories[std::clamp(tab, 1, 3) - 1]);
    if (tab == Merit)
        std::ranges::stable_sort(rows, {}, [](const npcExchangeRow* row) {
            const int amount = Model::amountOf(row->deduct1);
            return std::tuple(model().getZhangongHasGotExchangeId().contains(row->exchangeId),
                              amount > model().getScoreByType(Model::ZHANGONG), amount);
        });
    return rows;
}
Model::Rows ExchangeView::shownRows() const {
    Model::Rows rows = rowsOf(tab_);
    if (!wanted_.empty())
        std::erase_if(rows, [this](const npcExchangeRow* row) { return row->name.find(wanted_) == row->name.npos; });
    return rows;
}

void ExchangeView::refresh() {
    // No tab is chosen yet, so there is nothing to fill; a signal may come this early.
    if (!tab_) return;
    const bool hasSearch = tab_ == Silver || tab_ == Gems;
    money_->setVisible(tab_ == Silver);
    fact_->setVisible(tab_ != Silver);
    box_->setVisible(hasSearch);
    searchBtn_->setVisible(hasSearch);
    earn_->setVisible(tab_ == Merit);
    note_->setVisible(tab_ == Merit);
    const int token = model().getActivityToken();
    if (tab_ == Gems) {
        fact_->setString("宝石积分：", 1);
        fact_->setString(std::to_string(model().getScoreByType(Model::JEMSTONE)), 2);
    } else if (tab_ == Merit) {
        fact_->setString("我的战功：", 1);
        fact_->setString(std::to_string(model().getScoreByType(Model::ZHANGONG)), 2);
    } else if (tab_ == Activity) {
        // Without a token both parts are emptied, so no text from another tab stays behind.
        fact_->setString(token ? std::string(model().getActivityTokenName()) + "：" : "", 1);
        fact_->setString(token ? std::to_string(BagModel::getInstance().getGoodsNumByTypeId(token)) : "", 2);
    }
    // Must precede flushView(), which has the cards read rows_ by index.
    rows_ = shownRows();
    empty_->setVisible(rows_.empty());
    list_->flushView(int(rows_.size()));
}

void ExchangeView::search() {
    // shownRows() filters by wanted_, so the new word is put in place before it is tried, and the
    // old one is kept to go back to.
    const std::string before = std::exchange(wanted_, std::string(trimmed(box_->getString())));
    // An empty word gives the notice but still goes on to refresh(), which brings back the whole
    // list.
    if (wanted_.empty()) NotifyOnScreen::add("请输入搜索内容");
    else if (shownRows().empty()) {
        // Nothing matches: the former word returns and the list stays as it was, so a failed
        // search does not clear the page.
        wanted_ = before;
        return NotifyOnScreen::add("搜索不到该物品");
    }
    refresh();
    list_->scrollToIndex(1);
}
