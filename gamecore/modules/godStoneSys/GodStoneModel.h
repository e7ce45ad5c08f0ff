#pragma once
#include <cstdint>

#include "gamecore/ui/BaseModel.h"

struct mount2Row;

/// The levels of what is worn in one place and grows with collected experience: god stone (133) and seal bead (283).
/// The level is that of the worn item; the server's record tells the experience.
class GodStoneModel : public BaseModel<GodStoneModel> {
public:
    static constexpr int kGodStone = 133, kSealBead = 283;

    static const mount2Row* getLevel(int kind, int level);  // its item, and what leaving it takes; or nothing
    static int getMaxLevelByType(int kind);
    struct Step {
        int item = 0, level = 0;          // an empty place shows the first one
        int64_t cost = 0;                 // coins
        int nextLevel = 0, nextItem = 0;  // at the top the same again
    };
    Step getCurLevelAndNextConfig(int kind) const;
    bool isNotice2(int kind) const;  // enough experience for the next level
};
