#pragma once

namespace MissionController {
/// Accepts a quest that is to be had, hands in one that is done.
void sendMissionDo(int id, int option = 0);
}  // namespace MissionController
