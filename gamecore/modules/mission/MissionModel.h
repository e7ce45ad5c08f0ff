#pragma once
#include <map>
#include <vector>

#include "gamecore/modules/mission/MissionVO.h"
#include "gamecore/ui/BaseModel.h"

/// The player's quests as the server last told them. Only the quest controller writes what comes from there; whoever
/// wants to hear of changes listens to MISSION_LIST_UPDATE. Records stay where they are until the next change.
class MissionModel : public BaseModel<MissionModel> {
public:
    void initMissionList(const std::vector<p_mission>& list);
    void updateMissionList(const std::vector<int>& gone, const std::vector<p_mission>& changed);
    void updateMissionListener(int id, const p_mission_listener& listener);
    void updateMissionStar(int id, int star);
    /// The answer to a request may come before the change of the list.
    void updateMissionStatus(int id, int from, int to);

    const missionVO* getListMission(int id) const;
    const std::vector<const missionVO*>& getMissionSortArr() const { return sorted_; }  // as the tracker shows them
    const missionVO* getMissionByType(int type) const;
    const missionVO* getMainMission() const;
    const missionVO* getGuideMission() const;         // the main line, else a branch
    const missionVO* getMainMissionUnderWay() const;  // nothing before he has accepted it, and once it is done
    bool isMainMissionCanAccept() const;
    bool isStrengthenTaskIsProcessing() const;  // with more than the last step to go

    /// What he gives or takes back, the finished ones first.
    std::vector<const missionVO*> getNpcMissionIDListSorted(int npcId) const;
    int getNpcMissionStaus(int npcId) const;  // of the sign over his head; 0: none
    bool hasNpcMission(int npcId, int id) const;
    int getMissionNPCNearby() const;  // 0: nobody

    int mission_version = 0;  // of the server's quests

    // --- setting out for them ---
    void onMissionLink(const missionVO& mission);
    /// On to the next step of the quest he set out for, else of the main line; false when there is nothing to do or the
    /// player is busy.
    bool autoFindTarget();
    const missionVO* getAutoMission() const;
    int getHuntedKind() const;  // of monsters for the quest he set out for, of things for any here; 0: none
    int getAutoDoMissionId() const { return autoDoMissionId_; }
    void setAutoDoMissionId(int id) { autoDoMissionId_ = id; }

private:
    void store(const p_mission& record);
    void dispatchMissionListUpdate(bool isInit = false);
    void handInPass(const std::vector<int>& changed);

    std::map<int, missionVO> all_;
    std::vector<const missionVO*> sorted_;
    int autoDoMissionId_ = 0;
};
