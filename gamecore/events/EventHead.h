#pragma once
#include "gamecore/events/EventWindow.h"

class Label;

/// Over a page: its banner, when it runs, how long it still does, and the rules.
class EventHead : public BaseLayer {
public:
    EventHead(EventModel& event, const EventTab& tab, float width);
    void onEnter() override;

private:
    void refresh() override;
    void stack(bool runsOut);
    EventModel& event_;
    const EventTab tab_;
    Label *dates_, *left_;
    Node* rules_ = nullptr;
};
