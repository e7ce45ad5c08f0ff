/*
 * Shows one purchase that pays gold back in steps: a banner, a button to buy it and a list of
 * rewards to claim. The type given at construction picks the texts, the configured steps and the
 * player's states in GrowthModel. Confirming a purchase or claiming a step sends a message and
 * changes nothing here; the list is rebuilt whole when the model reports new states.
 */
#include "gamecore/modules/recharge/FundPage.h"

#include <algorithm>

#include "gameconfig/growth_fund.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/ui.h"

namespace {

struct Kind {
    const char *banner, *words, *button, *question;
    int help;
};
constexpr Kind kKinds[] = {{"#goldBuy/banner.png", "#goldBuy/investText.png", "元宝投资", "元宝投资？", 110},
                           {"#goldBuy/banner.png", "#goldBuy/fundText.png", "购买基金", "元宝购买成长基金？", 111}};
// Types count from 1 and the table from 0: Investment takes row 0, Fund row 1. The rows must keep
// the order of the enum.
const Kind& kindOf(GrowthModel::Type type) { return kKinds[type - 1]; }

constexpr float kHead = 116;

/// The more comes back, the more there lies.
std::string pileOf(int gold) {
    // Thresholds fall, so the first match is the largest pile: 3600 fails 4500, passes 3500 and
    // gets icon_648. The last row starts at 0, so the amount must not be negative.
    constexpr std::pair<int, const char*> kPiles[] = {{4500, "1000"}, {3500, "648"}, {2000, "328"}, {0, "198"}};
    const auto* pile = std::ranges::find_if(kPiles, [gold](const auto& p) { return gold >= p.first; });
    return "#goldBuy/icon_" + std::string(pile->second) + ".png";
}

Goal goalOf(const growth_fundRow& step, const GrowthModel::Steps* steps) {
    Goal goal{.id = step.id, .text = HtmlUtil::font(std::string(step.words_t), ui::color::white, 22)};
    goal.picture = pileOf(step.return_gold);
    goal.text += "<br/>" + HtmlUtil::font(std::to_string(step.return_gold) + "绑定元宝", ui::color::gold, 20);
    // Without states, or without an entry for this step, the goal keeps its default state.
    // Otherwise 0 and below become Ahead and values above Gone become Gone, so the cast gets
    // nothing below 1 or beyond Gone.
    if (steps)
        if (const auto it = steps->find(step.id); it != steps->end())
            goal.state = it->second <= 0            ? Goal::Ahead
                         : it->second <= Goal::Gone ? Goal::State(it->second)
                                                    : Goal::Gone;
    if (!step.words_s2.empty()) {  // what he has by then
        // The state must be settled before this point, since both the prefix and the colour depend
        // on it.
        const bool isAhead = goal.state == Goal::Ahead;
        goal.text += "<br/>" + HtmlUtil::font((isAhead ? "届时" : "") + std::string(step.words_s2),
                                              isAhead ? ui::color::plain : ui::color::green, 17);
    }
    return goal;
}

}  // namespace

FundPage::FundPage(GrowthModel::Type type, Size room)
    : BaseLayer({.swallow = false}), type_(type), layout_("FundPage") {
    setContentSize(room);
    const Kind& kind = kindOf(type);
    layout_.add(this, ui::newSpr(kind.banner), "banner", -1);
    layout_.add(this, ui::newSpr(kind.words), "words");
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold, Money::BoundGold}, .step = 140}), "money",
                {0, 0.5f});
    layout_.add(this, ui::newLabel("1RMB=100元宝", {.size = 18, .color = ui::color::red, .stroke = 1}), "rate",
                {0, 0.5f});
    layout_.add(this, ui::newRedButton(kind.button), "buyBtn")->onClick([this] { ask(); });
    layout_.add(this, ui::newHelpButton(kind.help), "helpBtn");
    rows_ = layout_.add(this,
                        make<RewardRows>(RewardRows::Options{.size = {room.width - 4, room.height - kHead - 8},
                                                             .claim =
                                                                 [type](const Goal& goal) {
                                                                     ProtoManager::send(m_growth_fund_fetch_tos{
                                                                         .type = type, .cfg_id = goal.id});
                                                                 },
                                                             .ahead = "未达成",
                                                             .gone = "已错过",
                                                             .columns = 2,
                                                             .brief = true}),
                        "rows", {0, 0});
}

void FundPage::onEnter() {
    BaseLayer::onEnter();
    GrowthModel::getInstance().registerModelChanged(scope, &GrowthModel::fundInfo, [this] { refresh(); });
    // The listener tells of later changes; what the model already holds has to be drawn here.
    refresh();
}

void FundPage::refresh() {
    const auto* purchase = GrowthModel::getPurchase(type_);
    // States are filed under the gold_id of the purchase row. With no such row, or before the
    // server has told them, this is null and the steps are still listed, from configuration alone.
    const auto* steps = purchase ? GrowthModel::getInstance().getFundInfo(type_, purchase->gold_id) : nullptr;
    std::vector<Goal> goals;
    for (const auto* step : gameconfig::growth_fund2[type_]) goals.push_back(goalOf(*step, steps));
    rows_->show(std::move(goals));
}

void FundPage::ask() const {
    const auto* purchase = GrowthModel::getPurchase(type_);
    if (!purchase) return;
    // The callback copies the type and the id instead of holding the page, so it does not depend
    // on the page still being there when the player confirms. The price stands between the two
    // texts: 500 for the investment reads 是否确定消耗500元宝投资？
    ui::createAlertView({.btns = {{},
                                  {"",
                                   [type = type_, id = purchase->gold_id] {
                                       ProtoManager::send(m_growth_fund_invest_tos{.type = type, .gold_id = id});
                                   }}},
                         .text = "是否确定消耗" + std::to_string(purchase->gold) + kindOf(type_).question,
                         .silence = AlertView::Silence::Ignore});
}
