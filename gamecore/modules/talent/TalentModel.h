#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_talent_train.h"

struct talent_pointRow;
struct talent_skillRow;

/// What pays for what: training gives crystals, these wake potential points, and their talent points lead on through the
/// tree.
class TalentModel : public BaseModel<TalentModel> {
public:
    struct State {
        int total_points = 0;
        std::vector<int> skills, points;  // awake: talents, potential points
        std::vector<int> slots;           // of the training, that are open
        std::vector<p_talent_train> trainings;
        bool operator==(const State&) const = default;
    };
    State state;  // observed, also when the time of a training is over

    // --- the tree ---
    static std::vector<const talent_skillRow*> getTalents();  // of the own class
    bool isSkillActivate(int talent) const;
    bool isSkillActivateEnable(int talent) const;  // it comes next; what it costs aside
    const talent_skillRow* getHead() const;        // as far as he has come; none at the start

    // --- potential points: one after the other ---
    const talent_pointRow* getNextPoint() const;  // none when all are awake

    // --- training ---
    enum Status { Closed = 1, Idle, Training, Finished };
    struct Slot {
        Status status;
        int64_t left = 0;  // seconds
        int hour = 0;      // of the one that runs, or has ended
    };
    Slot getCurTrainingStatus(int slot) const;

    bool isNotice_skill() const { return state.total_points > 0; }
    bool isNotice_point() const;
    bool isNotice_train() const;
    bool isNotice() const;
};
