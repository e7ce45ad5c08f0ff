#pragma once

namespace MissionConstant {

// Kinds of quests, as in the column `type` of their table.
enum Type {
    MISSION_TYPE_MAIN = 1,
    MISSION_TYPE_BRANCH,
    MISSION_TYPE_DAILY,
    MISSION_TYPE_STAR,
    MISSION_TYPE_FB,
    MISSION_TYPE_DIALOG,
    MISSION_TYPE_SPECIAL  // needs no words
};

// As the server sends them. Lists of quests begin with the lowest, townspeople with the highest.
enum Status { STATUS_CANNOT_ACCEPT = 1, STATUS_ACCEPT, STATUS_INDO, STATUS_FINISH };

// What a counter counts; its value is the kind of monster or item.
enum Listener {
    LISTENER_TYPE_MONSTOR = 1,
    LISTENER_TYPE_MONSTER_COLLECT,  // what fallen monsters leave
    LISTENER_TYPE_COLLECT,
    LISTENER_TYPE_FIND_NPC
};

// What a quest asks for, as in the column `model`.
enum Model {
    MODEL_1 = 1,    // talk
    MODEL_2,        // kill
    MODEL_3,        // enter a map
    MODEL_4,        // collect
    MODEL_5,        // kill for what they leave
    MODEL_7 = 7,    // reach a level
    MODEL_8,        // strengthen equipment
    MODEL_9,        // raise the mount
    MODEL_18 = 18,  // join a guild
    MODEL_29 = 29,  // practise idly
    MODEL_30,       // inherit
    MODEL_31,       // kill in an instance
    MODEL_32,       // reach a realm
    MODEL_42 = 42,  // a stage of the war god
    MODEL_43,       // wear a quality
    MODEL_44,       // wear a level
    MODEL_45,       // wear a rebirth grade
    MODEL_60 = 60,  // recycle equipment
    MODEL_61,       // sublimate it
    MODEL_62,       // escort prisoners
    MODEL_63        // smelt equipment
};

// Where a tap on a quest leads.
enum FollowLink {
    FOLLOW_LINK_TYPE_NONE,
    FOLLOW_LINK_TYPE_NPC,
    FOLLOW_LINK_TYPE_MONSTER,
    FollOW_LINK_TYPE_RANDOM_MONSTER,
    FOLLOW_LINK_TYPE_COLLECT,
    FOLLOW_LINK_TYPE_OPEN_PANEL,
    FOLLOW_LINK_TYPE_EQUIP_LOAD,  // the first of the quest's tips
    FOLLOW_LINK_TYPE_CALLFUNC
};

}  // namespace MissionConstant
