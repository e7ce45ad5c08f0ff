#pragma once
#include "gamecore/events/EventPage.h"

class RewardRows;

/// How a row of a race stands, for its second line: what the button says already is not repeated.
struct RaceRow {
    enum Race { NotBegun, Running, Over };
    Race race;
    Goal::State state;
    int place = 0;     // 0: a target, which many can reach
    std::string name;  // who holds the place
    int ownPlace = 0;  // where the player stands
    std::string words() const;
};

/// A race of a young server: its first three places, and targets for everybody.
class RacePage : public EventPage {
public:
    explicit RacePage(const Place& place);

private:
    void show(const EventRecord& now) override;
    RewardRows* rows_;
};
