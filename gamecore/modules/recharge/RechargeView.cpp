/*
 * Turns the server's switches into the tabs of the recharge window and translates between page
 * numbers and tab positions. The constructor reads getPages for the tabs, for the red marks and
 * for pages_, so all three agree on the order. A switch that changes later does not move the tabs
 * of an open window. When fundInfo changes, the tab bar is redrawn to renew the marks.
 */
#include "gamecore/modules/recharge/RechargeView.h"

#include <algorithm>

#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/FundPage.h"
#include "gamecore/modules/recharge/GoldBuyView.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/yueka/YueKaEvents.h"

// Gold is put in without a condition, so the list is never empty and showIndex always has a last
// tab to fall back on.
std::vector<int> RechargeView::getPages() {
    constexpr int kFunds = 91, kMonthCard = 92;  // switches of the server without buttons of their own
    std::vector<int> pages{RechargePage::Gold};
    if (MainUIModel::getInstance().isIconOn(kFunds))
        pages.insert(pages.end(), {RechargePage::Investment, RechargePage::Fund});
    if (MainUIModel::getInstance().isIconOn(kMonthCard)) pages.push_back(RechargePage::MonthCard);
    return pages;
}

static UITabBasePanel::Tab tabOf(int page) {
    if (page == RechargePage::Investment)
        return {"投资计划", [](Size room) { return make<FundPage>(GrowthModel::Investment, room); }};
    if (page == RechargePage::Fund)
        return {"成长基金", [](Size room) { return make<FundPage>(GrowthModel::Fund, room); }};
    if (page == RechargePage::MonthCard) return {"月卡特权", newYueKaPage};
    return {"充值", [](Size room) { return make<GoldBuyView>(room); }};
}
static std::vector<UITabBasePanel::Tab> tabs() {
    std::vector<UITabBasePanel::Tab> all;
    for (const int page : RechargeView::getPages()) all.push_back(tabOf(page));
    return all;
}

/// "N" at the funds that have a step to fetch.
static RedMark noticeOf(const std::vector<int>& pages, int tab) {
    // Tabs count from 1: in {Gold, MonthCard} tab 2 reads pages[1].
    const GrowthModel& funds = GrowthModel::getInstance();
    const int page = pages[size_t(tab) - 1];
    return (page == RechargePage::Investment && funds.isNotice(GrowthModel::Investment)) ||
           (page == RechargePage::Fund && funds.isNotice(GrowthModel::Fund));
}

// The notice keeps its own copy of the pages, because pages_ is not yet constructed while the base
// class is being set up.
RechargeView::RechargeView()
    : UITabBasePanel({.title = "#goldBuy/title.png"}, tabs(),
                     {.notice = [pages = getPages()](int tab) { return noticeOf(pages, tab); }}),
      pages_(getPages()) {
    openClassName = "recharge";
}

void RechargeView::onEnter() {
    UITabBasePanel::onEnter();
    GrowthModel::getInstance().registerModelChanged(scope, &GrowthModel::fundInfo,
                                                    [this] { getTabBar()->flushView(); });
}

// With {Gold, MonthCard} open, MonthCard is found at 1 and gives tab 2. Fund is not found, and the
// size, 2, is already the number of the last tab.
void RechargeView::showIndex(int page) {
    const auto at = std::ranges::find(pages_, page);
    UITabBasePanel::showIndex(at == pages_.end() ? int(pages_.size()) : int(at - pages_.begin()) + 1);
}
