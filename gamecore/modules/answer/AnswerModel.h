#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_answer_rank.h"

/// How the player stands in the running quiz.
class AnswerModel : public BaseModel<AnswerModel> {
public:
    struct Standing {
        int my_score = 0, my_rank = 0;
        std::vector<p_answer_rank> ranks;  // the best first
        bool operator==(const Standing&) const = default;
    };
    Standing standing;       // observed
    int64_t nextElders = 0;  // server time at which new questions come; known shortly before
};
