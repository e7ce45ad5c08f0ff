#pragma once
#include <cstdint>

class Node;
class MapView;

/// The map the player stands on: entering and changing it, and what the server tells about it.
namespace SceneModule {
void init();

/// Enters that map at that tile; what stands there comes with the server's answer.
void preEnterMap(int mapId, int tx, int ty);
/// Teleports the own player, also within the map. Modes: 0 plain, 1 guild, 3 quests, 4 ring, 7 called by a friend.
void startTransfer(int mapId, int tx, int ty, int mode = 0, bool flag = false);
/// Free exits and event maps.
void startChangeMap(int mapId, int tx, int ty);
bool alreadyEnterGame();  // from the first map on
int getNextMap();         // asked for or loading; 0: none
/// Milliseconds to the server and back; what the main screen shows of the line.
int getNetDelay();

MapView* getMap();
Node* getHighLayer();  // above everything on the map
bool isSafe();         // the own player stands in a safe area
bool isWet(int tx, int ty);
bool isEverybodyReady();  // whoever lives here can be seen, not only his shadow
}  // namespace SceneModule
