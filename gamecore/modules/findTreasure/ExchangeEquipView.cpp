/*
 * Sells equipment and materials for treasure points, one kind to a tab. Choosing a tab fills rows_
 * with its offers, dearest first, scrolls to the cheapest one within reach and may point a guide
 * at its button. News from the model redraws points, marks and rows without scrolling. After a
 * deal the view recomputes what is possible and asks the server for the new points. Once nothing
 * is left to exchange, the guide points at the close button.
 */
#include "gamecore/modules/findTreasure/ExchangeEquipView.h"

#include <algorithm>

#include "gamecore/common/Nothing.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/findTreasure/ExchangeEquipItem.h"
#include "gamecore/modules/findTreasure/FindTreasureEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static ExchangeShopModel& model() { return ExchangeShopModel::getInstance(); }
static bool isPossible(const npcExchangeRow* row) { return model().isEquipCanExchange(row->exchangeId).possible; }

// The first tab with something to exchange, counted from 1, or the first tab if there is none. The
// update comes first because getExchangeable is asked right after it.
static int firstReady() {
    model().updateRewardInfos();
    for (int kind = 1; kind <= int(ExchangeShopModel::kEquipment.size()); ++kind)
        if (model().getExchangeable(kind)) return kind;
    return 1;
}

// The comma in hadExchanges_ brings the model up to date before its notice is read. The value is
// the state at opening, against which refresh later notices that the last possible exchange is
// gone.
ExchangeEquipView::ExchangeEquipView()
    : BasePanel({.style = 3, .size = {920, 520}, .title = "兑换道具"}),
      layout_("ExchangeEquipView"),
      hadExchanges_((model().updateRewardInfos(), model().isExchangeEquipNotice())) {
    layout_.add(this, ui::newPage({890, 332}), "back", -1);
    points_ = layout_.add(this, ui::newLabel("", {.color = ui::color::def}), "currScore", {0, 0.5f});
    layout_.add(this, ui::newYellowButton("充值", {120, 46}), "scoreBtn")->onClick([this] {
        openRecharge();
        onCloseClickedHandler();
    });
    UIButton* record = layout_.add(this, ui::newBlueButton("兑换记录", {140, 46}), "recordBtn");
    record->setCoolingTime(1);
    // Asks the server for the log before opening the view that shows it.
    record->onClick([] {
        ExchangeShopController::askLog();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_RECORD_VIEW, kOpen);
    });
    layout_.add(this,
                ui::newLabel("说明：转生等级越高，可兑换的装备也就越多", {.size = 18, .color = ui::color::yellow}),
                "tips", {0, 0.5f});
    tabs_ = layout_.add(this,
                        make<UITabBar>(UITabBar::Options{
                            .labels = {"武器", "衣服", "项链", "腰带", "鞋子", "头盔", "戒指", "手镯", "材料"},
                            .btnSize = {95, 41},
                            .gap = 3,
                            .end = 12,
                            .defaultSelected = firstReady(),
                            .notice = [](int kind) -> RedMark { return model().getExchangeable(kind); }}),
                        "tabBar", {0, 0.5f});
    // Comes before the tab handler is set, since choose works on list_ and nothing_, which are
    // made here.
    addList();
    tabs_->onButtonSelectChanged([this](int tab) { choose(tab); });
}

void ExchangeEquipView::addList() {
    nothing_ = layout_.add(this, ui::newNothing("转生后可以兑换这类装备", "#nothing/swords.png"), "nothing");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {ExchangeEquipItem::kSize.width + 12, 312},
                             .cellSize = ExchangeEquipItem::kSize,
                             .gap = 6,
                             .selected = 0,
                             .scrollBar = true},
                            [] {
                                Layout layout("ExchangeEquipItem");
                                return make<ExchangeEquipItem>(layout);
                            },
                            [this](ExchangeEquipItem& item, int i) {
                                // The table counts from 1, rows_ from 0. Naming the cell after its
                                // offer rather than its position keeps the name with the offer
                                // when the order changes.
                                const auto& row = *rows_[size_t(i) - 1];
                                item.setName("offer" + std::to_string(row.exchangeId));
                                item.show(row);
                            }),
                        "tableView");
}

void ExchangeEquipView::onEnter() {
    BasePanel::onEnter();
    model().update_red_point.connect(scope, [this] { refreshSoon(); });
    // A deal changes both what is worn and the points, so the possible offers are recomputed and
    // the new score is requested. Redrawing is left to update_red_point.
    Dispatcher::addEventListener(scope, EventType::EXCHANGE_NPC_DEAL_SUCCESS, [] {
        model().updateRewardInfos();
        ExchangeShopController::askScore(ExchangeShopModel::BAOZHANG);
    });
    refresh();
}

void ExchangeEquipView::choose(int tab) {
    // Choosing the open tab again does nothing, so the list keeps its place.
    if (std::exchange(tab_, tab) == tab) return;
    fill();
    // bestOffer searches rows_, so fill has to run first. Its 0 for no offer becomes 1, the top of
    // the list.
    list_->scrollToIndex(std::max(1, bestOffer()));
    guide();
}

void ExchangeEquipView::fill() {
    // Tabs count from 1, so tab 1 reads the first kind. Needs tab_ to be set: 0 would reach
    // outside the array.
    rows_ = model().getCategoryData(ExchangeShopModel::kEquipment[size_t(tab_) - 1]);
    // Dearest first, and equal prices keep the category's order. bestOffer relies on this when it
    // searches from the end.
    std::ranges::stable_sort(rows_, std::greater(),
                             [](auto* row) { return ExchangeShopModel::amountOf(row->deduct1); });
    nothing_->setVisible(rows_.empty());
    list_->flushView(int(rows_.size()));
}

void ExchangeEquipView::refresh() {
    points_->setString("现有宝藏积分：" + std::to_string(model().getScoreByType(ExchangeShopModel::BAOZHANG)));
    tabs_->flushView();
    // tab_ is 0 until a tab has been chosen, and then there is no kind to fill the list with.
    if (tab_) fill();
    if (hadExchanges_ && !model().isExchangeEquipNotice())
        SystemGuideModule::addGuideOnViewChild(getCloseBtn(), {.text = "关闭界面"});
}

/// The cheapest that he can have; 0: none.
int ExchangeEquipView::bestOffer() const {
    // Searches from the cheap end and turns the hit into a table index counted from 1. With five
    // rows of which the second and fourth are possible, it stops at the fourth, and rend minus
    // that position is 4. With no hit the difference is 0.
    const auto last = std::ranges::find_if(rows_.rbegin(), rows_.rend(), isPossible);
    return int(rows_.rend() - last);
}

void ExchangeEquipView::guide() {
    const int best = bestOffer();
    // The order matters: wasGuided_ is set only when there is an offer, so a tab without one
    // doesn't use up the single guide of this view.
    if (!best || std::exchange(wasGuided_, true)) return;
    TimerManager::after(scope, 0.5f, [this, best] {
        // The cell is looked up after the delay, not before, and may be absent by then, in which
        // case no guide appears.
        if (auto* row = static_cast<ExchangeEquipItem*>(list_->getCellByIndex(best)))
            SystemGuideModule::addGuideOnViewChild(row->getButton(), {.text = "点击兑换"});
    });
}
