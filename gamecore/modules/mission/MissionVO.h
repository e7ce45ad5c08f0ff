#pragma once
#include <string>
#include <vector>

#include "gameconfig/mission.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/scene/map/Coordinate.h"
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

    struct Link {
        MissionConstant::FollowLink type = MissionConstant::FOLLOW_LINK_TYPE_NONE;
        int mapId = 0, id = 0;  // of the townsperson, monster or collect point
        Tile at{};              // of a random place
        std::string_view panel = {};
    };
    Link follow_link_param;
    std::string followTitle;  // two lines of markup

    bool isMainLine() const {
        return config->type == MissionConstant::MISSION_TYPE_MAIN ||
               config->type == MissionConstant::MISSION_TYPE_DIALOG ||
               config->type == MissionConstant::MISSION_TYPE_SPECIAL;
    }
    /// Who has something to say about it: first who gives it, in the end who takes it back.
    int getNpcId() const {
        const bool given =
            current_status == MissionConstant::STATUS_ACCEPT || current_status == MissionConstant::STATUS_INDO;
        return given ? config->targetNpcId : config->completeNpcId;
    }
    bool isOpenDayLimit() const;  // the server is too young for it
    std::string getOpenDayLimitTips() const;
    /// The first monster or collect point of those that the quest names.
    int getOneId() const;
};
