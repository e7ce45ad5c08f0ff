#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/treasure.h"

/// The demon that a dig has raised, and the fight against him.
class TreasureFBModel : public BaseModel<TreasureFBModel> {
public:
    static constexpr int kMap = 900001;  // his den

    m_treasure_map_demon_toc bossInfo;  // monster_id 0: none is about
    m_treasure_map_enter_toc fbInfo;
    m_treasure_map_challenge_result_toc result;  // observed; told anew each time

    enum Button { CallTeammate, EmployMember, Transfer };
    /// Whether it may be pressed again; says so when it is too soon. Minds it however often a window was opened.
    bool press(Button button);

private:
    int64_t pressed_[3] = {};
};
