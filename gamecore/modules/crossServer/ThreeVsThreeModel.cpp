/*
 * Keeps the own team and works out how many heads each side still has in a fight. The first list
 * fixes the starting second; from then on a list adds to the fallen, unless the line broke before
 * it. Lists, departures and the end of a fight all lead to the same recount: those listed, without
 * those who left, less the fallen.
 */
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"

#include <algorithm>

void ThreeVsThreeModel::setTeam(const p_cross_team& team) {
    info.self_team = team;
    modelChanged(&ThreeVsThreeModel::info);
}

ThreeVsThreeModel::Buttons ThreeVsThreeModel::buttons(bool alone, int teamKind, bool searches) {
    const bool inTeam = !alone && teamKind == Team, mayStart = alone || inTeam;
    return {.create = !alone && !inTeam,
            .list = !alone && !inTeam,
            .leave = inTeam && !searches,
            .start = mayStart && !searches,
            .cancel = mayStart && searches};
}

void ThreeVsThreeModel::fightIsOver() {
    sides_.clear(), gone_.clear();
    fallen_ = {};
    isAway_ = false;
    team_ = startsAt = endsAt = 0;
    count();
}
void ThreeVsThreeModel::listed(const m_cross_4v4_map_info_toc& told, int64_t me, int64_t now) {
    // The flag is used up by one list. That list names only those who stand, so the fallen of
    // before must not be subtracted again.
    if (std::exchange(isAway_, false)) fallen_ = {};
    else if (startsAt && now >= startsAt) {
        // The list names the strikers, so one of the own side means that a foe fell.
        for (const auto& striker : told.role_list) ++(striker.team_id == team_ ? fallen_.theirs : fallen_.mine);
        return count();
    }
    if (!startsAt) startsAt = now + kGathering;
    if (told.left_seconds) endsAt = told.left_seconds;
    sides_ = told.role_list;
    gone_.clear();
    const auto own = std::ranges::find(sides_, me, &p_cross_side::role_id);
    team_ = own == sides_.end() ? 0 : own->team_id;
    count();
}
void ThreeVsThreeModel::left(int64_t role, bool hasFallen) {
    // The fallen are already subtracted and would count twice. The second test asks whether he is
    // listed at all, not which side he is on: a foe who leaves is counted too.
    if (hasFallen || !isInMyTeam(role)) return;
    gone_.insert(role);
    count();
}
std::optional<bool> ThreeVsThreeModel::isInMyTeam(int64_t role) const {
    const auto side = std::ranges::find(sides_, role, &p_cross_side::role_id);
    return side == sides_.end() ? std::nullopt : std::optional(side->team_id == team_);
}
void ThreeVsThreeModel::count() {
    Heads now;
    for (const auto& side : sides_)
        if (!gone_.contains(side.role_id)) ++(side.team_id == team_ ? now.mine : now.theirs);
    // More strikes than listed heads would go below zero: three foes and four strikes give 0.
    now = {std::max(0, now.mine - fallen_.mine), std::max(0, now.theirs - fallen_.theirs)};
    setModel(&ThreeVsThreeModel::heads, now);
}
