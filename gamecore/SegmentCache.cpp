#include "gamecore/SegmentCache.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"

void SegmentCache::addFiles(std::string_view list, std::unordered_set<std::string>& files) {
    constexpr std::string_view kName = " name=\"", kBlank = " \t\r\n";
    constexpr size_t kPrefix = 4;
    if (list.find("<root") == list.npos) return;
    for (size_t at = 0; (at = list.find(kName, at)) != list.npos;) {
        at += kName.size();
        const size_t end = list.find('"', at);
        if (end == list.npos) return;
        const std::string_view name = list.substr(at, end - at);
        const size_t from = name.find_first_not_of(kBlank, std::min(kPrefix, name.size()));
        if (from != name.npos) files.emplace(name.substr(from, name.find_last_not_of(kBlank) + 1 - from));
        at = end;
    }
}

std::unordered_set<std::string> SegmentCache::missingFiles() {
    std::unordered_set<std::string> files;
    if (Settings::getText("windowsnorespackage") != "true") return files;
    for (int i = 1; i <= kSegments; ++i)
        addFiles(Files::readText("gamecore/config/exclude" + std::to_string(i) + ".xml"), files);
    return files;
}
