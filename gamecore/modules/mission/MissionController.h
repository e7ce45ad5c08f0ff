#pragma once

namespace MissionController {
/// Accepts a quest that is to be had, hands in one that is done.
void sendMissionDo(int id, int option = 0);
/// Into the instance of a quest, and out of it.
void onRequestMissionFB1Enter(int id);
void onRequestMissionFB1Quit();
}  // namespace MissionController
