#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_team_family.h"
#include "proto/p_team_nearby.h"
#include "proto/p_team_role.h"

/// The own team, and those that one could join. Each list is observed.
class TeamModel : public BaseModel<TeamModel> {
public:
    std::vector<p_team_role> team_member_list;    // empty: none
    std::vector<p_team_nearby> team_nearby_list;  // on this map
    std::vector<p_team_family> family_team_list;  // of the own guild, against demons

    const p_team_role* getMember(int64_t id) const {
        for (auto& m : team_member_list)
            if (m.role_id == id) return &m;
        return nullptr;
    }
    const p_team_role* getTeamLeaderInfo() const {
        for (auto& m : team_member_list)
            if (m.is_leader) return &m;
        return nullptr;
    }
};
