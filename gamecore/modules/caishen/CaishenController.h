#pragma once

/// What the player does under the money tree. What it answers comes to `CaishenModel`.
namespace CaishenController {
void askInfo();
void getReward();
void getRewardForce();  // for gold
void clearCD();
}  // namespace CaishenController
