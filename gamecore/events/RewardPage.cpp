#include "gamecore/events/RewardPage.h"

#include <algorithm>

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kHead = 40;

class Page : public EventPage {
public:
    Page(const Place& place, const RewardPage& how) : EventPage(place), how_(how) {
        RewardRows::Options rows = how.rows;
        rows.size = place.size;
        if (!how.deed.empty() || !how.total.empty()) rows.size.height -= kHead, addHead(place.size);
        rows.claim = [this](const Goal& goal) { claim(goal.getClaim()); };
        if (how.leaves && how.rows.go)
            rows.go = [this](const Goal& goal) {
                const Ref<Page> self(this);
                how_.rows.go(goal);
                if (self) leave();
            };
        rows_ = addChild(make<RewardRows>(std::move(rows)), Vec2{0, 0});
    }

private:
    void addHead(Size size) {
        const float middle = size.height - kHead / 2;
        words_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20}), Vec2{14, middle});
        words_->setAnchorPoint({0, 0.5f});
        if (how_.deed.empty()) return;
        const Size bar{240, 26};
        bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = bar}),
                        Vec2{size.width - bar.width / 2 - 24, middle});
        bar_->setAnchorPoint({0.5f, 0.5f});
    }
    void show(const EventRecord& now) override {
        const std::vector<Goal> goals = how_.goals ? Goals::joined(how_.goals(type), now.goals) : now.goals;
        if (words_) showHead(goals, now.total);
        rows_->show(goals);
    }
    void showHead(const std::vector<Goal>& goals, int64_t total) {
        const auto number = [&](int64_t n) {
            return HtmlUtil::font(std::to_string(n) + how_.unit, ui::color::yellow, 20);
        };
        std::string words = how_.total.empty() ? "" : how_.total + number(total);
        if (const Goal* next = getNext(goals, total); bar_) {
            bar_->setVisible(next);
            if (next) {
                bar_->setProgress(std::min(total, next->target), next->target);
                if (next->target > total)
                    words = "再" + how_.deed + number(next->target - total) + "，即可获得" +
                            HtmlUtil::font(next->prize.empty() ? "奖励" : next->prize, ui::color::yellow, 20);
            }
        }
        words_->setString(words);
    }
    /// The nearest that is ahead; when all are reached the last.
    static const Goal* getNext(const std::vector<Goal>& goals, int64_t total) {
        const Goal *next = nullptr, *last = nullptr;
        for (const Goal& goal : goals) {
            if (goal.target > total && (!next || goal.target < next->target)) next = &goal;
            if (!last || goal.target > last->target) last = &goal;
        }
        return next ? next : last;
    }

    const RewardPage how_;
    RewardRows* rows_;
    HtmlLabel* words_ = nullptr;
    ProgressBar* bar_ = nullptr;
};

}  // namespace

EventPage::Maker rewardPage(RewardPage how) {
    const std::string counted = how.unit == RewardPage().unit ? how.deed + how.total : "";
    std::string banner = how.banner;
    if (banner.empty() && !counted.empty())
        banner = counted.find("消费") == std::string::npos ? "#events/banner_gold.png" : "#events/banner_spent.png";
    return EventPage::of<Page>(std::move(how)).under(std::move(banner));
}

EventPage::Maker spendingGifts(std::function<std::vector<Goal>(int type)> goals) {
    return rewardPage(
        {.goals = std::move(goals),
         .rows = {.way = "前往消费", .go = [](const Goal&) { Dispatcher::openByName("OPEN_CLOSE_SHOP_VIEW"); }},
         .total = "累计消费：",
         .leaves = true});
}
