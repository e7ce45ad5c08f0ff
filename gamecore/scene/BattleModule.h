#pragma once

class Element;

/// Automatic fighting and picking up.
namespace BattleModule {
void init();
bool isAutoFight();
void setAutoFight(bool on);
void showAutoWayTip(bool shown);  // what goes on by itself, if anything does
Element* findRival();             // the nearest player whom the PK mode and the place allow to attack
void update();                    // by the scene, every frame
}  // namespace BattleModule
