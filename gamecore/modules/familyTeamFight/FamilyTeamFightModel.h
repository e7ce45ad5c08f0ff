#pragma once
#include "gameconfig/family_killevil.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/zhumo.h"

/// The guild's fight in teams: the task of the own team, who of it may enter, and how the fight inside goes.
class FamilyTeamFightModel : public BaseModel<FamilyTeamFightModel> {
public:
    static constexpr int kMap = 640011;
    struct Fight {
        int monster = 0;  // its kind; 0: not told yet
        bool isWon = false;
        int64_t leavesAt = 0;  // server second; 0: it goes on
        bool operator==(const Fight&) const = default;
    };

    m_family_zhumo_mission_toc family_zhumo_mission;  // all of these are observed
    m_family_zhumo_panel_toc panel;
    Fight fight;

    bool isOnTask() const { return family_zhumo_mission.has_task; }
    const m_family_zhumo_mission_toc& getTeamFightInfo() const { return family_zhumo_mission; }
    void goToDemon() const;  // on foot, from the map's arrival point when he is elsewhere; and wakes it
    /// The rewards and the demon of a rebirth grade; nothing where the fight has none.
    static const family_killevilRow* rowOf(int grade);
};
