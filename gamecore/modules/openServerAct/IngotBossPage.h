#pragma once
#include "gamecore/events/EventPage.h"

class Label;
class UIButton;
struct zuanShiBossRow;

/// The boss of the day, who carries ingots: whether he lives, and the way to his map.
class IngotBossPage : public EventPage {
public:
    explicit IngotBossPage(const Place& place);
    void onEnter() override;

private:
    enum class State { Closed, Unknown, Alive, Beaten };
    State getState() const;
    void show(const EventRecord& now) override;
    void enter();

    const zuanShiBossRow* boss_;  // none today
    Label* state_;
    UIButton* button_;
};
