#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"

struct thorRow;

/// The divine artifact: a hammer that is forged from one stage to the next; some of them wake one of its skills.
class ShenQiModel : public BaseModel<ShenQiModel> {
public:
    static constexpr int kIron = 20000612;
    int level = 0;  // observed, also when it stays the same

    static int getTop();
    const thorRow* getNow() const;                               // none before the first stage
    const thorRow* getNext() const;                              // none at the top
    static const std::vector<const thorRow*>& getSkillConfig();  // the stages that wake a skill
    int getNowOpenIndex() const;  // the skill that this very stage has woken, from 1; 0: none
    bool getNotice() const;       // there is iron enough for the next stage
};
