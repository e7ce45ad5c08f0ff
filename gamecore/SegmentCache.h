#pragma once
#include <string>
#include <unordered_set>

#include "gamecore/GameGlobal.h"

/// Big games come in segments; a phone loads some of them while one plays already. A desktop has them all, but a
/// developer may see what players without them see, with the setting "windowsnorespackage" = "true".
namespace SegmentCache {
bool isLoaded(int segment);  // from 1; the downloader marks it
/// Files that count as not on the device, from the lists gamecore/config/exclude<n>.xml.
std::unordered_set<std::string> missingFiles(Platform platform = GameGlobal().targetPlatform);
/// Of one list: <root><file name="res/sounds/die.mp3"/>…</root>, its names behind a prefix of four characters.
void addFiles(std::string_view list, std::unordered_set<std::string>& files);
}  // namespace SegmentCache
