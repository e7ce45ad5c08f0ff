#pragma once
#include <set>

#include "gamecore/ui/BaseModel.h"
#include "proto/crossteam.h"

/// Three against three: the own team, and who still stands in the fight.
class ThreeVsThreeModel : public BaseModel<ThreeVsThreeModel> {
public:
    static constexpr int kMap = 11001, kHonour = 6;
    enum Kind { Alone = 1, Team = 4 };
    // observed
    m_cross_4v4_team_info_toc info;  // `self_team` is the own one
    int64_t enterTime = 0;           // it is looking for foes until then; 0: it isn't

    const p_cross_team& own() const { return info.self_team; }
    bool hasTeam() const { return own().team_id != 0; }
    void setTeam(const p_cross_team& team);

    /// What one can press, by mode, team and whether it looks for foes.
    struct Buttons {
        bool create = false, list = false, leave = false, start = false, cancel = false;
        bool operator==(const Buttons&) const = default;
    };
    static Buttons buttons(bool alone, int teamKind, bool searches);

    // the fight
    struct Heads {
        int mine = 0, theirs = 0;
        bool operator==(const Heads&) const = default;
    };
    Heads heads;                          // observed: those who neither fell nor left
    int64_t startsAt = 0, endsAt = 0;     // server seconds; 0: not known
    static constexpr int kGathering = 5;  // seconds from the first list on
    /// While they gather a list tells who is there; from the start on it names those who struck a foe down.
    void listed(const m_cross_4v4_map_info_toc& told, int64_t me, int64_t now);
    void lineBroke() { isAway_ = startsAt > 0; }         // the next list is again one of those who stand
    void left(int64_t role, bool hasFallen = false);     // who had is counted already
    std::optional<bool> isInMyTeam(int64_t role) const;  // nothing: he takes no part
    void fightIsOver();

private:
    void count();
    int64_t team_ = 0;
    bool isAway_ = false;
    std::vector<p_cross_side> sides_;
    std::set<int64_t> gone_;
    Heads fallen_;
};
