#pragma once
#include <functional>

class Element;
class Monster;

/// Automatic fighting and picking up.
namespace BattleModule {
void init();
bool isAutoFight();
void setAutoFight(bool on);
/// While a thumb leads him; a second after it let go the fight goes on, unless something else was begun meanwhile.
void interrupt();
void goOnSoon();
/// What a contest is about: who fights by himself takes it, as long as no foe is near.
void seize(std::function<bool(const Monster& thing)> isPrize);
void showAutoWayTip(bool shown);  // what goes on by itself, if anything does
Element* findRival();             // the nearest player whom the PK mode and the place allow to attack
void update();                    // by the scene, every frame
}  // namespace BattleModule
