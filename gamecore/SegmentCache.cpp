/*
 * Works out which files of a segmented game are not yet on the device. Each segment's list goes to
 * the missing or the present set, by platform and by its mark in the settings. What is present is
 * struck out last, so the order of the segments doesn't matter.
 */
#include "gamecore/SegmentCache.h"

#include <pugixml.hpp>

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "gamecore/Version.h"
#include "gamecore/util/Text.h"

void SegmentCache::addFiles(std::string_view list, std::unordered_set<std::string>& files) {
    constexpr size_t kPrefix = 4;
    pugi::xml_document document;
    if (!document.load_buffer(list.data(), list.size())) return;
    for (const pugi::xml_node file : document.child("root")) {
        // substr throws when it starts past the end, so a name of two characters is cut at 2,
        // comes out empty and is left out.
        const std::string_view name = file.attribute("name").value(),
                               path = trimmed(name.substr(std::min(kPrefix, name.size())));
        if (!path.empty()) files.emplace(path);
    }
}

bool SegmentCache::isLoaded(int segment) {
    return Settings::getText("setloadstatus" + std::to_string(segment)) == "loadDone";
}

std::unordered_set<std::string> SegmentCache::missingFiles(Platform platform) {
    const bool isDesktop = platform == Platform::Desktop;
    if (isDesktop && Settings::getText("windowsnorespackage") != "true") return {};
    std::unordered_set<std::string> missing, present;
    for (int i = 1; i <= Version().segments(); ++i)
        addFiles(Files::readText("gamecore/config/exclude" + std::to_string(i) + ".xml"),
                 !isDesktop && isLoaded(i) ? present : missing);
    for (const std::string& file : present) missing.erase(file);  // several segments may bring it
    return missing;
}
