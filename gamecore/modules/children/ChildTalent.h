#pragma once
#include <vector>

struct children_qualityRow;
struct children_upgrade_talentRow;

/// How gifted a child is: comprehension grows fruit by fruit, and each of six ranks covers a range of it.
namespace ChildTalent {
inline constexpr int kFruit = 20000803;
int getMaxZizhi();
int getMaxWuxing();
const children_qualityRow* getDatasByZizhi(int rank);
const children_qualityRow* getZizhiDataByWuxing(int talent);  // the rank that covers it
const children_upgrade_talentRow* getLevelupDataByWuxing(int talent);
/// How full each rank is, in percent; empty when none covers it.
std::vector<float> getWuxingProgress(int talent);
}  // namespace ChildTalent
