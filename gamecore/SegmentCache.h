#pragma once
#include <string>
#include <unordered_set>

/// Big games come in segments. A desktop has them all; a developer may see what players without them see, with the
/// setting "windowsnorespackage" = "true".
namespace SegmentCache {
inline constexpr int kSegments = 29;
/// Files that count as not on the device, from the lists gamecore/config/exclude<n>.xml.
std::unordered_set<std::string> missingFiles();
/// Of one list: <root><file name="res/sounds/die.mp3"/>…</root>, its names behind a prefix of four characters.
void addFiles(std::string_view list, std::unordered_set<std::string>& files);
}  // namespace SegmentCache
