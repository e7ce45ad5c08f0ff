#pragma once

/// The escort of all servers.
namespace KFEscortController {
void askPlaces();  // how the camps stand, and the player in his
void end(int npcId);
}  // namespace KFEscortController
