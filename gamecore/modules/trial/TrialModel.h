#pragma once
#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/trial.h"

/// The ring of the endless trial that the hero has reached, as the server last told it.
class TrialModel : public BaseModel<TrialModel> {
public:
    static constexpr int kGiver = 85100888;
    enum State { Offered = 1, Running, Done };

    m_round_mission_info_toc info;
    Signal<> changed;
    bool hasTask() const { return info.task_id != 0; }
};
