#pragma once
#include <optional>

#include "gamecore/ui/BaseModel.h"

struct bossScoreRow;

/// How far the scores of beaten bosses have led: 48 stars, each of which adds to the hero's strength.
class BossScoreModel : public BaseModel<BossScoreModel> {
public:
    static constexpr int kScore = 4, kStarsOnPage = 12, kPages = 4;
    struct Attributes {
        int64_t attack = 0, defence = 0, magicDefence = 0, power = 0;
    };
    std::optional<int> level;  // observed; nothing until the server told it

    static Attributes getAttrValues(int level);  // of all stars up to it
    const bossScoreRow* getNextLevelData() const;
    static int pageOf(int level);  // that holds the star after this one
    static int64_t getBossScore();
    static int64_t getCoins();  // bound and free ones

    struct Check {
        bool hasScore = true, hasCoins = true, hasGrade = true;
        bool passes() const { return hasScore && hasCoins && hasGrade; }
    };
    Check checkNext() const;
    int getBossScoreTipNum() const;  // 1 when the next star can be lit now
};
