#pragma once

/// Asks for leaderboards and their rewards. Answers come through RankingModel.
namespace RankingController {
void requestRankingList(int key);
void requestRankingReward(int key);
void requestCrossRanking(int type);
}  // namespace RankingController
