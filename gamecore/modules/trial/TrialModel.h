#pragma once
#include "engine/base/Signal.h"
#include "gameconfig/round_mission.h"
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
    /// Some rings want herbs instead of beasts.
    bool isGathering() const {
        constexpr int kGather = 2;
        const auto* task = gameconfig::round_mission[info.task_id];
        return task && task->type == kGather;
    }
};
