#pragma once
#include <vector>

struct mission_tipsRow;

/// Further ways to finish a quest, as the table of tips has them: the first is its main way, the others are offered in
/// a small menu beside the tracker.
namespace MissionTips {
using Rows = std::vector<const mission_tipsRow*>;

bool hasOtherFinishWay(int id);  // of a quest, or another entry of the tracker that has tips
Rows offered(int id);            // what the menu shows now
bool run(const mission_tipsRow& tip);
bool runFirst(int id);  // false: there is none
}  // namespace MissionTips
