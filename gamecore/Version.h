#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// What this client is: the server list and the login tell it to the server. Stands in gamecore/config/version.xml, which an
/// update brings anew.
struct VersionRecord {
    std::string currentVersion;           // four numbers, joined by dots
    std::string noticeVersion;            // of the notice page
    std::vector<int64_t> segPackageInfo;  // bytes of each segment that is loaded while one plays
    int segments() const { return int(segPackageInfo.size()); }

    static VersionRecord read(std::string_view file);
    /// "1.0.0.7540" comes after "1.0.0.998". What is no version comes before all that are.
    static bool isNewer(std::string_view version, std::string_view than);
};
const VersionRecord& Version();
void reloadVersion();  // after an update
