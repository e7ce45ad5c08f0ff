#pragma once

class Element;

/// Automatic fighting and picking up.
namespace BattleModule {
void init();
bool isAutoFight();
void setAutoFight(bool on);
/// While a thumb leads him; a second after it let go the fight goes on, unless something else was begun meanwhile.
void interrupt();
void goOnSoon();
void showAutoWayTip(bool shown);  // what goes on by itself, if anything does
Element* findRival();             // the nearest player whom the PK mode and the place allow to attack
void update();                    // by the scene, every frame
}  // namespace BattleModule
