#include "gamecore/modules/dailyRecharge/DailyTiersPage.h"

#include <algorithm>

#include "gameconfig/everyRecharge.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static constexpr int kMost = 5;  // in a row
static constexpr float kLarger = 1.3f, kStepX = 122, kStepY = 118;

DailyTiersPage::DailyTiersPage(const Place& place) : EventPage(place), layout_("DailyTiersPage") {
    std::vector<std::string> sums;
    for (const auto& tier : tiersOfToday()) sums.push_back(std::to_string(tier.target) + "元宝");
    sums_ = layout_.add(this,
                        make<UITabBar>(UITabBar::Options{.labels = sums,
                                                         .vertical = true,
                                                         .btnSize = {190, 74},
                                                         .gap = 8,
                                                         .notice = [this](int i) -> RedMark {
                                                             return i <= int(tiers_.size()) &&
                                                                    tiers_[size_t(i) - 1].state == Goal::Ready;
                                                         }}),
                        "sums", {0, 1});
    sums_->onButtonSelectChanged([this](int i) { showTier(i); });
    pile_ = layout_.add(this, ui::newSpr("#goldBuy/icon_328.png"), "pile");
    words_ =
        layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 26, .stroke = 1}), "words", {0, 0.5f});
    total_ = layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 22}), "total", {0, 0.5f});
    layout_.add(this, ui::newLabel("【充值比例  1RMB=100元宝】", {.size = 18, .color = ui::color::red}), "rate",
                {0, 0.5f});
    button_ = layout_.add(this, ui::newRedButton("充点小钱玩玩", {200, 60}), "claimBtn");
    button_->onClick([this] { press(); });
}

std::vector<Goal> DailyTiersPage::tiersOfToday() {
    std::vector<Goal> tiers;
    for (const auto& row : gameconfig::everyRecharge_week_info.rows())
        if (row.week == GameUtil::getDayOfTheWeek())
            tiers.push_back({.id = row.id, .rewards = row.reward, .target = row.recharge});
    std::ranges::sort(tiers, {}, &Goal::target);
    return tiers;
}

int DailyTiersPage::firstWaiting(const std::vector<Goal>& tiers) {
    for (const auto state : {Goal::Ready, Goal::Ahead})
        if (const auto it = std::ranges::find(tiers, state, &Goal::state); it != tiers.end())
            return int(it - tiers.begin()) + 1;
    return int(tiers.size());
}

void DailyTiersPage::show(const EventRecord& now) {
    tiers_ = Goals::joined(tiersOfToday(), now.goals);
    total_->setString("今日累计充值：" + HtmlUtil::font(std::to_string(now.total) + "元宝", ui::color::yellow, 22));
    sums_->flushView();
    const int next = firstWaiting(tiers_);
    if (next != sums_->getSelectedIndex()) sums_->onSetButtonSelected(next);
    else showTier(next);
}

void DailyTiersPage::showTier(int index) {
    if (index < 1 || index > int(tiers_.size())) return;
    shown_ = tiers_[size_t(index) - 1];
    words_->setString("今日累计充值" + HtmlUtil::font(std::to_string(shown_.target), ui::color::gold, 26) + "元宝可得");
    if (rewards_) rewards_->removeSelf();
    rewards_ = layout_.add(this, ui::newNode({}), "rewards", {0, 0});
    std::vector<p_goods> known;
    for (const p_goods& goods : shown_.rewards)
        if (gameconfig::itemVO[goods.typeid_]) known.push_back(goods);
    // rows of one length, in the middle of the place
    const int count = int(known.size()), rows = std::max(1, (count + kMost - 1) / kMost),
              columns = (count + rows - 1) / rows;
    const float from = float(kMost - columns) * kStepX / 2;
    int place = 0;
    for (const p_goods& goods : known) {
        rewards_->addChild(
            make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = kLarger}),
            Vec2{from + float(place % columns) * kStepX, -float(place / columns) * kStepY});
        ++place;
    }
    button_->setString(shown_.state == Goal::Ready   ? "领取丰厚奖励"
                       : shown_.state == Goal::Taken ? "已领取奖励"
                                                     : "充点小钱玩玩");
    button_->setGrey(shown_.state == Goal::Taken);
    ui::setRedPoint(*button_, shown_.state == Goal::Ready);
}

void DailyTiersPage::press() {
    if (shown_.state == Goal::Ready) claim(shown_.id);
    else openRecharge();
}
