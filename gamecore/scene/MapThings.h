#pragma once
#include <cstdint>
#include <functional>

/// What a thing on the map does when a hero bends down to it, by its kind: an elder asks, an entrance opens a window.
/// Ore and herbs are gathered, which needs no entry.
///     MapThings::provide(30000101, 30000199, [](int64_t id) { … });
namespace MapThings {
void provide(int firstType, int lastType, std::function<void(int64_t id)> act);
bool run(int typeId, int64_t id);  // false: it is to be gathered
}  // namespace MapThings
