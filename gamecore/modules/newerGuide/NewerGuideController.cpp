/*
 * Sends the claim, op_type 2, naming no gift; nothing here awaits the answer.
 */
#include "gamecore/modules/newerGuide/NewerGuideController.h"

#include "gamecore/manager/ProtoManager.h"
#include "proto/onlineReward.h"

void NewerGuideController::requestOnLineReward() {
    constexpr int kClaim = 2;
    ProtoManager::send(m_online_reward_tos{.op_type = kClaim});
}
