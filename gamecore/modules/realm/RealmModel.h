#pragma once
#include <cstdint>

#include "gamecore/ui/BaseModel.h"

struct flyRaiseVORow;

/// Rebirth: what the next grade asks for, and how many levels may still be given for cultivation today.
class RealmModel : public BaseModel<RealmModel> {
public:
    static constexpr int kLowestLevel = 79;  // nobody exchanges himself below it

    int remain_times = 0;  // observed; as the server told it

    static int getMaxGradeNum();
    static const flyRaiseVORow& getGrade();      // the own one
    static const flyRaiseVORow* getNextGrade();  // nothing at the highest
    static int64_t getNextXiuWeiVal();           // cultivation that the next grade needs; 0: there is none
    static int getNextNeedLevel();
    int getRemainTime() const;  // exchanges possible now
    static int getChangeLevel(int exchanges);
    bool isNotice() const;  // the next grade can be taken

    /// What one exchange gives: the experience that keeps the same progress one level lower, as cultivation.
    static int64_t getExchangeGain();
};
