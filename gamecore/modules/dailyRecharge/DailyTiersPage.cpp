#include "gamecore/modules/dailyRecharge/DailyTiersPage.h"

#include <algorithm>

#include "gameconfig/everyRecharge.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/RewardGroup.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static constexpr Size kRewards{654, 196};

DailyTiersPage::DailyTiersPage(const Place& place) : EventPage(place), layout_("DailyTiersPage") {
    std::vector<std::string> sums;
    for (const auto& tier : tiersOfToday()) sums.push_back(std::to_string(tier.target) + "元宝");
    sums_ = layout_.add(this,
                        make<UITabBar>(UITabBar::Options{.labels = sums,
                                                         .vertical = true,
                                                         .off = "#common/menuItem1.png",
                                                         .on = "#common/menuItem2.png",
                                                         .btnSize = {200, 54},
                                                         .gap = 10,
                                                         .notice = [this](int i) -> RedMark {
                                                             return i <= int(tiers_.size()) &&
                                                                    tiers_[size_t(i) - 1].state == Goal::Ready;
                                                         }}),
                        "sums", {0, 1});
    sums_->onButtonSelectChanged([this](int i) { showTier(i); });
    layout_.add(this, ui::newSpr("#dailyRecharge/head.png"), "head", -2);
    layout_.add(this, ui::newLabel("今日累计充值", {.size = 22, .color = ui::color::plain, .stroke = 1}), "caption",
                {0, 0.5f});
    words_ =
        layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 26, .stroke = 2}), "words", {0, 0.5f});
    layout_.add(this, ui::new9Spr("#common/smallBj.png", kRewards), "rewards", -2);
    rewards_ = layout_.add(this, make<RewardGroup>(Size{kRewards.width - 40, kRewards.height - 16}, 1.3f, true),
                           "rewards", {0.5f, 0.5f});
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
    for (int i = 1; i <= int(tiers_.size()); ++i) {
        const auto state = tiers_[size_t(i) - 1].state;
        if (UIButton* tab = sums_->getButtonAtIndex(i))
            tab->setState(state == Goal::Ready   ? "可领取"
                          : state == Goal::Taken ? "已领取"
                                                 : "",
                          state == Goal::Ready ? ui::color::green : ui::color::tabOff);
    }
    const int next = firstWaiting(tiers_);
    if (next != sums_->getSelectedIndex()) sums_->onSetButtonSelected(next);
    else showTier(next);
}

void DailyTiersPage::showTier(int index) {
    if (index < 1 || index > int(tiers_.size())) return;
    const Goal& tier = tiers_[size_t(index) - 1];
    if (tier.id != shown_.id || tier.state != shown_.state) button_->setCoolingTime(1);  // a second tap: refused
    shown_ = tier;
    words_->setString(HtmlUtil::font(std::to_string(shown_.target), ui::color::gold, 46) + " 元宝可得");
    std::vector<p_goods> known;
    for (const p_goods& goods : shown_.rewards)
        if (gameconfig::itemVO[goods.typeid_]) known.push_back(goods);
    rewards_->setGoods(known);
    button_->changeBtnImg(ui::facesOf(shown_.state == Goal::Ready ? "greenBtn" : "redBtn"));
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
