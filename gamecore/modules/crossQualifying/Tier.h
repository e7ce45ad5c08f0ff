#pragma once
#include <string>

struct cross_rankmatch_danRow;

/// How high somebody stands on the ladder. Level 1 is a tier's lowest, though it bears the highest numeral; the last
/// tier has no levels, only stars without end.
struct Tier {
    static constexpr int kLast = 6;
    int dan = 1, level = 1, stars = 0;
    bool operator==(const Tier&) const = default;
    const cross_rankmatch_danRow* row() const;  // nothing for a tier that there is not
    std::string name() const;                   // "倔强青铜III"
};
/// "本局比赛结果：倔强青铜III增加1颗星"
std::string tellChange(const Tier& before, const Tier& now);
