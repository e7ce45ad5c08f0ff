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

/// The later systems, by their numbers in `functionopenday` and in what the server unlocks.
struct LaterSystem {
    enum : int {
        Suit = 1,
        SoulTraining,
        Artifact,
        RuneTower,
        Talent,
        Disillusion,
        GradeUp,
        Alchemist,
        Ladder,
        MagicSeal,
        Marriage,
        GodSoul,
        Inscription,
        BeastSoul
    };
};
std::string whyClosed(int systemId);  // to the hero, today; empty: it is open
bool mayOpen(int systemId);           // says why not

/// Whether somebody's `state_buffs` protect him from being attacked.
template <class Buffs>
bool isMianZhanBuff(const Buffs& stateBuffs) {
    return std::any_of(stateBuffs.begin(), stateBuffs.end(), [](auto& buff) { return buff.buff_id == 142000; });
}

/// Logs townspeople whose place on the map and in the list of places differ.
void check_npc_elementpos();

}  // namespace GameUtil
