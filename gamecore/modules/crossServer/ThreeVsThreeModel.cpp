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

void ThreeVsThreeModel::fightBegins() {
    sides_.clear(), gone_.clear();
    team_ = endsAt = 0;
    count();
}
void ThreeVsThreeModel::listed(const m_cross_4v4_map_info_toc& told, int64_t me) {
    if (told.left_seconds) endsAt = told.left_seconds;
    // who isn't listed any more has fallen
    for (const auto& side : sides_)
        if (!std::ranges::count(told.role_list, side.role_id, &p_cross_side::role_id)) gone_.insert(side.role_id);
    for (const auto& side : told.role_list) {
        if (side.role_id == me) team_ = side.team_id;
        if (!std::ranges::count(sides_, side.role_id, &p_cross_side::role_id)) sides_.push_back(side);
    }
    count();
}
void ThreeVsThreeModel::left(int64_t role) {
    gone_.insert(role);
    count();
}
void ThreeVsThreeModel::count() {
    Heads now;
    for (const auto& side : sides_)
        if (!gone_.contains(side.role_id)) ++(side.team_id == team_ ? now.mine : now.theirs);
    setModel(&ThreeVsThreeModel::heads, now);
}
