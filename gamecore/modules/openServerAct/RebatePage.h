#pragma once
#include "gamecore/events/EventPage.h"

/// What each payment brings back; paying is the only thing to do.
class RebatePage : public EventPage {
public:
    explicit RebatePage(const Place& place);

private:
    void show(const EventRecord& now) override;
    class UIButton* button_;
};
