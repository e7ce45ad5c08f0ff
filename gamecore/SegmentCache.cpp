#include "gamecore/SegmentCache.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "gamecore/util/Text.h"

void SegmentCache::addFiles(std::string_view list, std::unordered_set<std::string>& files) {
    constexpr std::string_view kName = " name=\"";
    constexpr size_t kPrefix = 4;
    if (list.find("<root") == list.npos) return;
    for (size_t at = 0; (at = list.find(kName, at)) != list.npos;) {
        at += kName.size();
        const size_t end = list.find('"', at);
        if (end == list.npos) return;
        const std::string_view name = list.substr(at, end - at),
                               path = trimmed(name.substr(std::min(kPrefix, name.size())));
        if (!path.empty()) files.emplace(path);
        at = end;
    }
}

bool SegmentCache::isLoaded(int segment) {
    return Settings::getText("setloadstatus" + std::to_string(segment)) == "loadDone";
}

std::unordered_set<std::string> SegmentCache::missingFiles(Platform platform) {
    const bool isDesktop = platform == Platform::Desktop;
    if (isDesktop && Settings::getText("windowsnorespackage") != "true") return {};
    std::unordered_set<std::string> missing, present;
    for (int i = 1; i <= kSegments; ++i)
        addFiles(Files::readText("gamecore/config/exclude" + std::to_string(i) + ".xml"),
                 !isDesktop && isLoaded(i) ? present : missing);
    for (const std::string& file : present) missing.erase(file);  // several segments may bring it
    return missing;
}
