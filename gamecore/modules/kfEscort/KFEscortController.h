#pragma once

/// The escort of all servers. Nothing of the game starts it yet: who wants it calls init().
namespace KFEscortController {
void init();       // once for each run of the client
void askPlaces();  // how the camps stand, and the player in his
void end(int npcId);
}  // namespace KFEscortController
