/*
 * Reads a signed list of packages and tells which of them a given version still lacks. `read`
 * checks the signature before it parses, fills a separate `Manifest` and moves it into this one
 * only after the last check, so a refused page leaves the earlier content untouched.
 */
#include "gamecore/update/Manifest.h"

#include <nlohmann/json.hpp>

#include "gamecore/Version.h"
#include "vuzivu/Proof.h"

namespace {

using Json = nlohmann::json;
constexpr size_t kSignature = 128, kDigest = 64;
// 4 GiB; the cast comes before the shift because the result does not fit into 32 bits.
constexpr int64_t kMostBytes = int64_t(4) << 30;

struct Wrong {};  // signed, but not what it should be

// Throws `Wrong` for a bad value, while a missing field throws out of the JSON library; `read`
// catches both. "1.2_a" passes as a name, "1..2" and "A1" do not.
Package packageOf(const Json& json) {
    Package package{json.at("name"), json.at("size"), json.at("sha256")};
    // both become part of an address and of a path
    const bool isPlain = !package.name.empty() && std::all_of(package.name.begin(), package.name.end(), [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '.' || c == '_';
    });
    if (!isPlain || package.name.find("..") != package.name.npos || package.size <= 0 || package.size > kMostBytes ||
        package.sha256.size() != kDigest || package.sha256.find_first_not_of("0123456789abcdef") != package.sha256.npos)
        throw Wrong();
    return package;
}

std::vector<Package> packagesOf(const Json& json, const char* name) {
    std::vector<Package> all;
    // A missing list is no error and gives an empty one.
    if (const auto list = json.find(name); list != json.end())
        for (const Json& each : *list) all.push_back(packageOf(each));
    return all;
}

}  // namespace

Manifest::Answer Manifest::read(std::string_view page, std::string_view publicKey) {
    const std::string_view signature = page.substr(0, page.find('\n'));
    // Without a line break the whole page counts as signature; the second test refuses one of
    // exactly 128 characters, which has no text to cut out.
    if (signature.size() != kSignature || page.size() <= kSignature) return Answer::NotOurs;
    const std::string_view text = page.substr(kSignature + 1);
    if (!vuzivu::isSigned(text, signature, publicKey)) return Answer::Forged;
    try {
        const Json json = Json::parse(text);
        Manifest m;
        m.version = json.at("version");
        m.packages = packagesOf(json, "packages");
        m.segments = packagesOf(json, "segments");
        if (const auto app = json.find("app"); app != json.end())
            m.appVersion = app->at("version"), m.app = packageOf(*app);
        // each is newer than the one before, and the last one makes the version
        std::string before;
        for (const Package& package : m.packages) {
            if (!VersionRecord::isNewer(package.name, before)) throw Wrong();
            before = package.name;
        }
        // With packages "1.1" and "1.2" the version has to be "1.2"; without packages there is
        // nothing to match.
        if (!VersionRecord::isNewer(m.version, {}) || (!before.empty() && before != m.version)) throw Wrong();
        *this = std::move(m);
        return Answer::Good;
    } catch (const Json::exception&) {
    } catch (const Wrong&) {
    }
    // Signed text that is malformed or breaks a rule ends here too, with the same answer as a bad
    // signature.
    return Answer::Forged;
}

std::vector<Package> Manifest::missingFor(std::string_view present) const {
    std::vector<Package> missing;
    for (const Package& package : packages)
        if (VersionRecord::isNewer(package.name, present)) missing.push_back(package);
    return missing;
}

// Points into `segments`, so it holds only until the next successful `read` or the end of this
// object; null if there is no such number.
const Package* Manifest::segment(int number) const {
    const auto found = std::find_if(segments.begin(), segments.end(),
                                    [&](const Package& each) { return each.name == std::to_string(number); });
    return found == segments.end() ? nullptr : &*found;
}
