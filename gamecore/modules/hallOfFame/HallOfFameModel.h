#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "gameconfig/hallOfFameVO.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"

/// The hall of fame: a ladder of bosses, one on each place of it, from 1.
class HallOfFameModel : public BaseModel<HallOfFameModel> {
public:
    static constexpr int kFirstMap = 510001, kLastMap = 510010, kFromLevel = 80;

    int remain_times = 0;  // challenges left; observed, also when it stays the same
    int stage = 1;         // the one entered last; observed, too
    int lost = 0;          // where he has just been beaten
    int cleared = 0;       // the highest place that the server told of as his: its first reward is taken

    int isNotice() const;  // what its red dot counts
    static bool isOpen();  // somebody of his level is let in

    static int placeOf(int stage);                    // 0: no such stage
    static int bossOf(const hallOfFameVORow& stage);  // each class has its own
    static std::vector<p_goods> rewardsOf(const hallOfFameVORow& stage);
    static const hallOfFameVORow* next(int stage);
    /// How many lengths of the way are shown to somebody who has reached this place. Each holds two places.
    static int lengthsFor(int place);
    /// What a stage recommends, out of its cell of `hallOfFameTestVO`: a condition on each line, up to a line "0".
    /// "攻击达到#3000|2900|2800" tells each class its own end.
    static std::vector<std::string> conditionsOf(std::string_view tests, int category);
};
