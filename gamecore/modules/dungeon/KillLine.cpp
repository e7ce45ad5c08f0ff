/*
 * Builds one rich-text line from a verb, a target's name and its kill count, which is green once
 * the target is done and red before.
 */
#include "gamecore/modules/dungeon/KillLine.h"

#include "gameconfig/monsterVO.h"

std::string killLine(std::string_view verb, const KillTarget& target) {
    const auto* monster = gameconfig::monsterVO[target.monsterType];
    return std::string(verb) + "<font color='#57d0f8'>" + std::string(monster ? monster->displayName : "BOSS名称") +
           "</font><font color='" + (target.isDone() ? "#23e342" : "#ff7562") + "'>（" + std::to_string(target.dieNum) +
           "/" + std::to_string(target.totalNum) + "）</font>";
}
