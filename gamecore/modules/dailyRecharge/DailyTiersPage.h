#pragma once
#include "gamecore/events/EventPage.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class UITabBar;

/// The sums of a day at the left, what the chosen one brings at the right.
class DailyTiersPage : public EventPage {
public:
    explicit DailyTiersPage(const Place& place);
    static std::vector<Goal> tiersOfToday();
    /// What the server says decides which one is shown: the first that can be taken, else the first ahead.
    static int firstWaiting(const std::vector<Goal>& tiers);  // from 1

private:
    void show(const EventRecord& now) override;
    void showTier(int index);
    void press();

    Layout layout_;
    std::vector<Goal> tiers_;
    Goal shown_;
    UITabBar* sums_;
    class RewardGroup* rewards_;
    HtmlLabel *words_, *total_;
    class UIButton* button_;
};
