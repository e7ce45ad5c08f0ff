/*
 * Builds in memory what an update server would hand out: a signed manifest, zip archives and an
 * app file. The manifest names the size and SHA-256 of the same bytes that later requests return,
 * so the builders must give equal output for equal input. The manifest and the package are made
 * once and then kept, so the mode and assets of the first request for each decide its content for
 * the rest of the run. The modes differ in what the manifest lists, which key signs it and whether
 * the package is altered on its way out.
 */
#include "practice/UpdatePage.h"

#include <fstream>
#include <map>

#include "vuzivu/Proof.h"

namespace {

constexpr const char *kNewest = "1.0.1.0", *kOlder = "1.0.0.1";
constexpr int kSegments = 29;

const vuzivu::SigningKey& ownKey() {
    // Made at the first call and kept for the run, so publicKey and the manifest's signature
    // belong together.
    static const vuzivu::SigningKey key;
    return key;
}

/// An archive of stored files.
std::string archive(const std::vector<std::pair<std::string, std::string>>& files) {
    // Lowest byte first, as zip wants it: number(20, 2) gives the bytes 20 and 0.
    const auto number = [](uint64_t value, int bytes) {
        std::string out;
        for (int i = 0; i < bytes; ++i) out += char(value >> (8 * i));
        return out;
    };
    std::string all, index;
    for (const auto& [name, data] : files) {
        // The CRC-32 of zip: it starts with all bits set and is inverted when written below.
        uint32_t crc = ~0u;
        for (const char c : data) {
            crc ^= uint8_t(c);
            for (int bit = 0; bit < 8; ++bit) crc = (crc >> 1) ^ (crc & 1 ? 0xedb88320u : 0);
        }
        // These fields stand in the same order in a file's local header and in its index record,
        // so they are built once. The eight zero bytes include the method, 0 for stored, which is
        // why both sizes are the same.
        const std::string entry = number(20, 2) + number(0, 8) + number(~crc, 4) + number(data.size(), 4) +
                                  number(data.size(), 4) + number(name.size(), 2) + number(0, 2);
        // Must come before the file is appended: all.size() is still the offset where its local
        // header will begin.
        index +=
            std::string("PK\x01\x02") + number(20, 2) + entry + std::string(10, '\0') + number(all.size(), 4) + name;
        all += std::string("PK\x03\x04") + entry + name + data;
    }
    return all + index + "PK\x05\x06" + number(0, 4) + number(files.size(), 2) + number(files.size(), 2) +
           number(index.size(), 4) + number(all.size(), 4) + number(0, 2);
}

/// A segment of the game; the first three take a while.
std::string segment(int number) {
    // The first three hold 2 MiB each, the others 64 bytes.
    return archive({{"segments/" + std::to_string(number) + ".txt", std::string(number <= 3 ? 2 << 20 : 64, 'x')}});
}

/// One sees that it is there: the login screen stands before another scene.
std::string update(const std::string& mode, const std::string& assets) {
    std::ostringstream picture;
    picture << std::ifstream(assets + "/platform/loading.jpg", std::ios::binary).rdbuf();
    std::string version = "<version currentVersion=\"";
    version.append(kNewest).append("\" noticeVersion=\"0.0.6\" segPackageInfo=\"");
    for (int i = 0; i < kSegments; ++i) version += "4194304 ";
    std::vector<std::pair<std::string, std::string>> files{{"gamecore/config/version.xml", version + "\"/>"},
                                                           {"platform/loginBj.jpg", picture.str()}};
    if (mode == "slow") files.emplace_back("platform/much.txt", std::string(8 << 20, 'x'));
    return archive(files);
}

std::string app() { return std::string(3 << 20, 'a'); }

// Names go in unescaped, so they must hold no quotes or backslashes.
std::string entry(const std::string& name, const std::string& file) {
    return "{\"name\":\"" + name + "\",\"size\":" + std::to_string(file.size()) + ",\"sha256\":\"" +
           vuzivu::sha256(file) + "\"}";
}

std::string manifest(const std::string& mode, const std::string& assets) {
    const bool brings = mode == "good" || mode == "slow" || mode == "broken" || mode == "forged";
    const std::string version = brings ? kNewest : kOlder;
    std::string text = "{\"version\":\"" + version + "\",\"packages\":[";
    // With "none" and "newapp" the package list stays empty; "older" offers a package under the
    // older version.
    if (brings || mode == "older") text += entry(version, update(mode, assets));
    text += "],\"segments\":[";
    for (int i = 1; i <= kSegments; ++i) text += (i > 1 ? "," : "") + entry(std::to_string(i), segment(i));
    text += "]";
    // Dropping the first character of the entry removes its brace, so its fields join the version
    // in one object.
    if (mode == "newapp") text += ",\"app\":{\"version\":2000," + entry("app", app()).substr(1);
    text += "}";
    // A forged manifest is signed with a key made for this call only, so it does not match
    // publicKey().
    const std::string signature = mode == "forged" ? vuzivu::SigningKey().sign(text) : ownKey().sign(text);
    return signature + "\n" + text;
}

}  // namespace

bool UpdatePage::isMode(const std::string& mode) {
    constexpr const char* kModes[] = {"none", "good", "slow", "forged", "broken", "older", "newapp"};
    return std::find(std::begin(kModes), std::end(kModes), mode) != std::end(kModes);
}

std::string UpdatePage::publicKey() { return ownKey().publicKey(); }

std::string UpdatePage::page(const std::string& path, const std::string& mode, const std::string& assets) {
    const auto asks = [&](const std::string& page) { return path.find(page) != std::string::npos; };
    static std::map<std::string, std::string> made;  // by their pages; all stay as they are
    // Hands out a copy, so a caller may change the body without touching the kept one.
    const auto once = [&](const std::string& page, auto make) {
        std::string& body = made[page];
        if (body.empty()) body = make();
        return body;
    };
    if (asks("/version.php")) return once("manifest", [&] { return manifest(mode, assets); });
    // 10 is the length of "/segments/"; atoi reads the digits after it and stops at the first
    // other character.
    if (const size_t at = path.find("/segments/"); at != path.npos) return segment(std::atoi(path.c_str() + at + 10));
    if (asks("/apk/apkmd5.php")) return vuzivu::md5(app());
    if (asks(".apk")) return app();
    if (!asks(std::string(kNewest) + ".zip")) return {};
    std::string file = once("package", [&] { return update(mode, assets); });
    // Flips one bit in the last byte of the copy: the size still agrees with the manifest, the
    // hash does not.
    if (mode == "broken") file.back() ^= 1;
    return file;
}
