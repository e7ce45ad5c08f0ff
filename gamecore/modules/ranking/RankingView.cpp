/*
 * Puts the five boards into one tabbed window, with a page built per tab from its key. Tabs are
 * marked when a reward waits, and the marks are refreshed through the model's rank_reward signal.
 */
#include "gamecore/modules/ranking/RankingView.h"

#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/ranking/RankingPage.h"
#include "gamecore/ui/Ground.h"

// The order is that of the tabs, which count from 1: tab 3 reads kKeys[2], the total board. Both
// lists must change together.
static constexpr int kKeys[] = {RankingModel::KEY_ALL, RankingModel::KEY_JINGJIE, RankingModel::KEY_CS1V1_TOTAL,
                                RankingModel::KEY_CS1V1_WEEK, RankingModel::KEY_CROSS_GVG};

static UITabBasePanel::Tab tab(const char* label, int index) {
    return {label, [index](Size room) { return make<RankingPage>(room, kKeys[index - 1]); }};
}

RankingView::RankingView(const OpenClose& asked)
    : UITabBasePanel({.title = "#ranking/title.png"},
                     {tab("战斗榜", 1), tab("转生榜", 2), tab("跨服总榜", 3), tab("周跨服榜", 4), tab("跨服行会", 5)},
                     {.first = asked.index ? asked.index : 1, .vertical = true, .notice = [](int index) {
                          const int key = kKeys[index - 1];
                          // The total board has a second cause for its mark, the merit rewards of
                          // the exchange shop.
                          return RedMark(RankingModel::getInstance().getRankingRewardByKey(key) ||
                                         (key == RankingModel::KEY_CS1V1_TOTAL &&
                                          ExchangeShopModel::getInstance().hasZhangongReward()));
                      }}) {
    RankingModel::getInstance().rank_reward.connect(scope, [this](int) { getTabBar()->flushView(); });
}
