#pragma once

/// Keeps a young hero's quests going by themselves: from accepting to the goal, back to whoever waits, and on.
namespace PlayerGuideModule {
void init();
void hookMissionAccept(int id);
void hookMissionCanCommit();  // a quest of the main line has reached its goal
void hookMissionFinish();     // it was handed in
}  // namespace PlayerGuideModule
