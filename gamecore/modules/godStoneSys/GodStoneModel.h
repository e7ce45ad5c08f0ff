#pragma once
#include <cstdint>
#include <string>
#include <vector>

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
    bool isNotice() const { return isNotice2(kGodStone); }

    /// The ladder of stones: nine lines of nine stages. What each line offers next.
    struct Stone {
        bool isMax = false;      // its ninth stage is owned
        int typeId = 0;          // to obtain next; the ninth when there is no more
        bool isEquiped = false;  // the highest stage owned is worn
        int stage() const { return typeId % 10; }
    };
    static std::vector<Stone> getStoneMax();
    struct StoneCost {
        int64_t cost, owned;
        std::string name;  // of the essence
    };
    static StoneCost getCost(const Stone& stone);
};
