#pragma once
#include <string>
#include <vector>

#include "gameconfig/mission.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "proto/mission.h"

/// A quest of the player: what the server last said of it, its row of the quest table, and what the tracker shows.
struct missionVO : p_mission {
    const missionRow* config = nullptr;

    struct Reward {
        int64_t expReward = 0, moneyReward = 0, xiuweiReward = 0;
        struct Item {
            int typeid_, count;
        };
        std::vector<Item> rewardArray;  // for the own class
    };
    Reward rewardData;
    int star = 0;  // of star quests; multiplies their reward

    TrackerLink follow_link_param;
    std::string followTitle;      // two lines of markup
    TrackerLink getLink() const;  // that one, or on with whom he leads away for it
    TrackerRow row() const;

    bool isMainLine() const {
        return config->type == MissionConstant::MISSION_TYPE_MAIN ||
               config->type == MissionConstant::MISSION_TYPE_DIALOG ||
               config->type == MissionConstant::MISSION_TYPE_SPECIAL;
    }
    bool isFinished() const { return current_status == MissionConstant::STATUS_FINISH; }
    /// He has done it as often as a day allows.
    bool isSpent() const {
        return current_status == MissionConstant::STATUS_CANNOT_ACCEPT && max_times > 0 && succ_times >= max_times;
    }
    /// Word comes to him by itself: it is handed in, or the next one accepted, wherever he stands.
    bool isOnTheSpot() const;
    /// Who has something to say about it: first who gives it, in the end who takes it back.
    int getNpcId() const {
        const bool given =
            current_status == MissionConstant::STATUS_ACCEPT || current_status == MissionConstant::STATUS_INDO;
        return given ? config->targetNpcId : config->completeNpcId;
    }
    bool isCollected() const;     // it is done, and things were gathered for it
    bool isOpenDayLimit() const;  // the server is too young for it
    std::string getOpenDayLimitTips() const;
    /// The first monster or collect point of those that the quest names.
    int getOneId() const;
};
