#pragma once
#include <algorithm>
#include <string>

/// Names by id (empty without a row) and other readings of the game's tables that many features share.
namespace GameUtil {

std::string getNpcName(int id);
std::string getMonsterName(int id);
std::string getMapName(int id);
std::string getItemName(int id);

/// From which rebirth grade and server day a later system is open; a merged server does not ask for the day.
struct OpenCondition {
    int zhuansheng = 13, days = 19;
};
OpenCondition getOpenSysConditions(int systemId);

/// Whether somebody's `state_buffs` protect him from being attacked.
template <class Buffs>
bool isMianZhanBuff(const Buffs& stateBuffs) {
    return std::any_of(stateBuffs.begin(), stateBuffs.end(), [](auto& buff) { return buff.buff_id == 142000; });
}

/// Logs townspeople whose place on the map and in the list of places differ.
void check_npc_elementpos();

}  // namespace GameUtil
