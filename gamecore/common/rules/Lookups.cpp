/*
 * Answers questions about game tables by id or system number. The name functions each read one row
 * and give an empty text when there is none. For systems that open later, the conditions come from
 * the table, are compared with the hero and the server's age, and end up as a reason that mayOpen
 * shows on screen. A separate check compares two tables of positions and logs the result.
 */
#include "gamecore/common/rules/Lookups.h"

#include "gameconfig/elementpos.h"
#include "gameconfig/functionopenday.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/modules/role/RoleModel.h"

namespace GameUtil {

std::string getNpcName(int id) {
    const auto* row = gameconfig::npcBaseVo[id];
    return row ? std::string(row->name) : "";
}
std::string getMonsterName(int id) {
    const auto* row = gameconfig::monsterVO[id];
    return row ? std::string(row->displayName) : "";
}
std::string getMapName(int id) {
    const auto* row = gameconfig::mapClientVO[id];
    return row ? std::string(row->mapName) : "";
}
std::string getItemName(int id) {
    const auto* row = gameconfig::itemVO[id];
    return row ? std::string(row->name) : "";
}

OpenCondition getOpenSysConditions(int systemId) {
    for (const auto& row : gameconfig::functionopenday.rows())
        if (row.xitong == systemId) return {row.zhuansheng, row.days};
    // A system without a row gets the defaults of OpenCondition, grade 13 and day 19, so it is not
    // open from the start.
    return {};
}

std::string whyClosed(int systemId) {
    const OpenCondition opens = getOpenSysConditions(systemId);
    // The grade is tested first, so a hero who lacks both conditions is told of the grade alone.
    if (myRole().attr.grade < opens.zhuansheng) return "转生等级达到" + std::to_string(opens.zhuansheng) + "级开启";
    // A merge state not yet known counts as not merged, and then the day is asked for. With days =
    // 19, day 18 gives the reason and day 19 gives the empty text.
    if (GameGlobal().isMerge.value_or(false) || getFewDaysAfterOpenSever() >= opens.days) return "";
    return "开服第" + std::to_string(opens.days) + "天开启";
}
bool mayOpen(int systemId) {
    const std::string why = whyClosed(systemId);
    // A refusal has a visible side effect, so code that merely wants to know should call
    // whyClosed.
    if (!why.empty()) NotifyOnScreen::add(why);
    return why.empty();
}

void check_npc_elementpos() {
    std::string unknown, same, different;
    for (const auto& place : gameconfig::elementpos.rows()) {
        const std::string id = std::to_string(place.id);
        const auto* npc = gameconfig::npcBaseVo[place.id];
        if (!npc) {
            unknown += id + "\n";
        } else if (npc->xpos == place.tx && npc->ypos == place.ty) {
            same += id + ", " + std::string(npc->name) + "\n";
        } else {
            different += id + "," + std::string(npc->name);
            // The townsman's own position comes first, then the one in the list of places.
            for (const int n : {npc->xpos, npc->ypos, place.tx, place.ty}) different += "," + std::to_string(n);
            different += "\n";
        }
    }
    for (auto& list : {unknown, same, different}) debugprint(list);
}

}  // namespace GameUtil
