#pragma once
#include "gamecore/events/EventModel.h"

/// `goal_activity` serves several windows. Who derives from this says which types his table lists, and gets their
/// answers and dots; nobody else listens to these messages.
///     struct SevenDays : GoalActivity {
///         bool lists(int type) const override { return gameconfig::goal_days_types.contains(type); }
///     };
class GoalActivity : public EventModel {
public:
    GoalActivity();
    virtual bool lists(int type) const = 0;
    void ask(int type) override;
    void claim(int type, int id) override;
};
