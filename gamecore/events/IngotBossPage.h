#pragma once
#include "gamecore/events/EventPage.h"

class Label;
class UIButton;
struct zuanShiBossRow;

/// The boss of the day, who carries ingots: whether he lives, and the way to his map.
///     {33, "元宝BOSS", IngotBossPage::during(66)}    // that row of `activity` tells his hours and his loot
class IngotBossPage : public EventPage {
public:
    static Maker during(int activity, bool afterMerge = false);
    IngotBossPage(const Place& place, int activity, bool afterMerge);
    void onEnter() override;

private:
    enum class State { Closed, Unknown, Alive, Beaten };
    State getState() const;
    void show(const EventRecord& now) override;
    void enter();

    const int activity_;
    const zuanShiBossRow* boss_;  // none today
    Label* state_;
    UIButton* button_;
};
