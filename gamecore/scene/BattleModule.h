#pragma once

/// Automatic fighting and picking up.
namespace BattleModule {
void init();
bool isAutoFight();
void setAutoFight(bool on);
void showAutoWayTip(bool shown);  // what goes on by itself, if anything does
void update();                    // by the scene, every frame
}  // namespace BattleModule
