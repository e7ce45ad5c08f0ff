#pragma once
#include <optional>
#include <vector>

#include "gamecore/manager/Event.h"

/// Loads the segments of the game that the device lacks, one archive after the other, while the player plays.
namespace SegLoadModule {
struct Progress {
    int index;  // the segment, from 1
    int value;  // percent; above 100: its files are in place
};
std::optional<Progress> getNowProgress();
int get_reward_of_packages();  // bound gold for those whose reward is not claimed yet
/// All of them anew. False while the present one has to be cancelled first: it begins a moment later.
bool forcereload();
/// On the device, so that its reward can be claimed. A desktop has all.
bool isHere(int segment);
}  // namespace SegLoadModule

namespace EventType {
inline constexpr Event<int> ENABLE_PACKAGE_REWARD{"ENABLE_PACKAGE_REWARD"};                   // the segment
inline constexpr Event<std::vector<int32_t>> UPDATE_PACKAGE_LOADED{"UPDATE_PACKAGE_LOADED"};  // those claimed
}  // namespace EventType
