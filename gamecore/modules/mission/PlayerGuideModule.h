#pragma once
#include <functional>
#include <string_view>

class Node;
struct missionVO;

/// Leads players through their quests: from accepting to the goal, back to whoever waits, and on; and through the
/// windows that a quest is about.
namespace PlayerGuideModule {
void init();
void hookMissionAccept(int id);
void hookMissionCanCommit(int id);  // it has reached its goal
void hookMissionFinish(int id);     // it was handed in

/// To beasts of his level, until he is strong enough for the next quest of the main line.
void goHunting();
/// He has nothing yet of what this quest wants handed over: he hunts until he has, or reads why he finds nothing.
bool seeksGear(const missionVO& mission);

/// Nobody is sent away from what fell for him: it is picked up first.
bool hasLoot();
void leaveWithLoot(const std::function<void()>& go);

/// After five seconds he flies to whoever waits for him, unless he declines, falls or goes elsewhere before.
void offerWayHome(std::function<void()> fly);

/// Nobody is sent anywhere while this is on the screen.
void waitFor(Node& panel);
bool isWaiting();

/// Fights go on by themselves, and the main line calls him as soon as he is strong enough.
bool isNewcomer();
/// He switched automatic fighting off himself: it stays off until he taps the tracker, or switches it on.
bool fightsByHand();
void setFightsByHand(bool byHand);
}  // namespace PlayerGuideModule
