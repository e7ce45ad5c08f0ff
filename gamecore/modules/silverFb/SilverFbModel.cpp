/*
 * Turns a total purity into its reward by walking the bands upwards and keeping the last one whose
 * lower bound is reached.
 */
#include "gamecore/modules/silverFb/SilverFbModel.h"

#include "gameconfig/silver_fb.h"

std::vector<Reward> SilverFbModel::getRewardByPurity(int purity) {
    constexpr int kBands = 10;  // later rows are about the crystals
    std::vector<Reward> reward;
    for (int band = 1; band <= kBands; ++band) {
        const auto* row = gameconfig::silver_fb[band];
        if (!row) continue;
        // Counts on bounds that rise from row to row, as the first one above the purity ends the
        // walk.
        if (row->interval_1 > purity) break;
        reward = row->reward;
    }
    return reward;
}
