/*
 * Reads the client's version record from XML and compares version numbers. All callers of
 * Version() share one record, and reloadVersion() fills that same one again from the file. A file
 * that can't be parsed gives an empty record, which has no segments.
 */
#include "gamecore/Version.h"

#include <charconv>
#include <pugixml.hpp>

#include "engine/base/Singleton.h"
#include "engine/files/Files.h"

namespace {
constexpr const char* kFile = "gamecore/config/version.xml";
struct Current {
    VersionRecord record = VersionRecord::read(Files::readText(kFile));
};

/// The four numbers, or none.
std::vector<uint32_t> numbersOf(std::string_view text) {
    std::vector<uint32_t> numbers;
    const char *at = text.data(), *const end = at + text.size();
    // The step over the dot comes after the break, so at never passes end. "1.2.3" leaves with
    // three numbers and counts as none.
    for (; numbers.size() < 4; ++at) {
        uint32_t number = 0;
        const auto [rest, error] = std::from_chars(at, end, number);
        if (error != std::errc{}) return {};
        numbers.push_back(number);
        at = rest;
        if (at == end || *at != '.') break;
    }
    return at == end && numbers.size() == 4 ? numbers : std::vector<uint32_t>{};
}
}  // namespace

VersionRecord VersionRecord::read(std::string_view file) {
    pugi::xml_document document;
    if (!document.load_buffer(file.data(), file.size())) return {};
    const pugi::xml_node node = document.child("version");
    VersionRecord record{node.attribute("currentVersion").value(), node.attribute("noticeVersion").value(), {}};
    std::istringstream sizes(node.attribute("segPackageInfo").value());
    // Stops at the first word that is no number: "10 20 x 30" makes two segments.
    for (int64_t size; sizes >> size;) record.segPackageInfo.push_back(size);
    return record;
}

bool VersionRecord::isNewer(std::string_view version, std::string_view than) {
    return numbersOf(version) > numbersOf(than);
}

const VersionRecord& Version() { return singleton<Current>().record; }
void reloadVersion() { singleton<Current>() = {}; }
