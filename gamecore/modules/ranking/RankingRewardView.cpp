/*
 * Fills a small window with the rewards of one board. It picks the config rows whose type matches
 * the request and lets a RankTable print each as a range of places, a coin icon and a text.
 */
#include "gamecore/modules/ranking/RankingRewardView.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/rankReward.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/ui/ScreenCover.h"

// An unknown item leaves out its part, and an amount of 0 or less leaves out the money. An
// unrecognised currency name reads as bound gold.
static std::string rewardOf(const rankRewardRow& row) {
    const auto* item = gameconfig::itemVO[row.item_id];
    const std::string thing = item ? std::string(item->name) + "X" + std::to_string(row.item_num) + "  " : "";
    if (row.award_num <= 0) return thing;
    const std::string_view money = row.award_silverOrGold;
    return thing + GameUtil::expToOther(row.award_num) +
           (money == "gold_unbind"     ? "不绑定元宝"
            : money == "silver_bind"   ? "绑定金币"
            : money == "silver_unbind" ? "不绑定金币"
                                       : "绑定元宝");
}

// Must follow the same currency names and the same fallback as rewardOf, or icon and words would
// disagree. Without money there is no icon.
static std::string coinOf(const rankRewardRow& row) {
    const std::string_view money = row.award_silverOrGold;
    return row.award_num <= 0 ? ""
                              : MoneyLabel::iconOf(money == "gold_unbind"     ? Money::Gold
                                                   : money == "silver_bind"   ? Money::BoundSilver
                                                   : money == "silver_unbind" ? Money::Silver
                                                                              : Money::BoundGold);
}

RankingRewardView::RankingRewardView(const RankingRewards& asked)
    : BasePanel({.style = 2, .size = {520, 500}, .title = "排名奖励"}) {
    using Row = const rankRewardRow*;
    using Table = RankTable<Row>;
    // A fully transparent cover that closes the window when touched.
    addChild(
        make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = [this] { onCloseClickedHandler(); }}),
        -10);
    const Rect inner = getInner();
    auto* table = addChild(
        make<Table>(Table::Options{.size = Size{inner.width, inner.height},
                                   .columns = {{.title = "奖励",
                                                .text = [](auto& r) { return rewardOf(*r); },
                                                .icon = [](auto& r) { return coinOf(*r); }}},
                                   .place = [](auto& r) { return PlaceRange(r->top_ranking1, r->top_ranking2); },
                                   .rowHeight = 48}),
        inner.center());
    // Holds pointers into the config table, not copies, so that table has to outlive the window.
    std::vector<Row> rows;
    // Rows keep their config order; a type without rows gives an empty table.
    for (const auto& row : gameconfig::rankReward.rows())
        if (row.type == asked.type) rows.push_back(&row);
    table->setRows(std::move(rows));
}
