#pragma once
#include <optional>

#include "gamecore/ui/BaseModel.h"
#include "proto/race.h"

/// The trial of the secret realm and the battle of honour, as the server last told them.
class MiJingShiLianModel : public BaseModel<MiJingShiLianModel> {
public:
    struct Contest {
        int style, activity, race, map, rules;  // `style` as the townsmen call it, `activity` a row of that table
        const char* title;
        int beast;  // who is slain there, if not only each other
    };
    static constexpr Contest kTrial{1, 38, 9, 65001, 24, "秘境试炼", 65001002},
        kHonour{2, 37, 8, 66001, 23, "荣耀之战", 0}, kMasked{3, 39, 6, 21001, 903, "比武大会", 0};
    static constexpr int kMaskedFinal = 21002;  // where its best meet again

    std::optional<m_race_score_toc> own;
    std::vector<p_race_rank> ranks;
    std::vector<p_race_place> places;  // the last one's
    std::optional<int> left;           // who still stand in the battle of honour
    int64_t begins = 0;                // that battle; server second
};
