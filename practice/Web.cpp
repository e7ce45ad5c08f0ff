#include "practice/Server.h"

namespace {

struct Entry {
    const char *name, *status, *time;
};
constexpr Entry kServers[] = {{"练习1区 龙腾四海", "0", "2026-12-20 10:00:00"},
                              {"练习2区 风云再起", "0", "2026-12-12 10:00:00"},
                              {"练习3区 剑指天下", "1", "2026-12-01 10:00:00"}};

std::string text(std::string_view value) {
    return std::string{char(value.size() >> 8), char(value.size())} + std::string(value);
}

std::string binaryList(const std::string& port) {
    std::string out = std::string{0, 1} + text(kServers[0].name) + text("100") + text(kServers[0].name);
    out += std::string{0, char(std::size(kServers))} + text("停机维护中，请稍后再来");
    for (const Entry& s : kServers)
        out += text(s.name) + text("127.0.0.1") + text(port) + text(s.status) + text(s.time) + text("") + text("");
    return out;
}

std::string jsonList(const std::string& port) {
    std::string out = "{\"default\":\"" + std::string(kServers[0].name) + "\",\"weight\":{\"" + kServers[0].name +
                      "\":100},\"list\":{";
    for (const Entry& s : kServers)
        out += (&s == kServers ? "\"" : ",\"") + std::string(s.name) + "\":{\"ip\":\"127.0.0.1\",\"port\":\"" + port +
               "\",\"status\":\"" + s.status + "\",\"time\":\"" + s.time + "\"}";
    return out + "}}";
}

/// An archive with one stored file.
std::string archive(const std::string& name, const std::string& data) {
    uint32_t crc = ~0u;
    for (const char c : data) {
        crc ^= uint8_t(c);
        for (int bit = 0; bit < 8; ++bit) crc = (crc >> 1) ^ (crc & 1 ? 0xedb88320u : 0);
    }
    crc = ~crc;
    const auto number = [](uint64_t value, int bytes) {
        std::string out;
        for (int i = 0; i < bytes; ++i) out += char(value >> (8 * i));
        return out;
    };
    const std::string entry = number(20, 2) + number(0, 8) + number(crc, 4) + number(data.size(), 4) +
                              number(data.size(), 4) + number(name.size(), 2) + number(0, 2);
    const std::string local = std::string("PK\x03\x04") + entry + name + data,
                      index = std::string("PK\x01\x02") + number(20, 2) + entry + std::string(14, '\0') + name;
    return local + index + "PK\x05\x06" + number(0, 4) + number(1, 2) + number(1, 2) + number(index.size(), 4) +
           number(local.size(), 4) + number(0, 2);
}

/// A segment of the game; the first three take a while.
std::string segment(const std::string& path) {
    const int number = std::atoi(path.c_str() + path.find("/segments/") + 10);
    return archive("segments/" + std::to_string(number) + ".txt", std::string(number <= 3 ? 2 << 20 : 64, 'x'));
}

constexpr const char* kNotice =
    "<font color='#ffdd67' size='24'>欢迎来到练习世界</font><br/>这里的一切都在你自己的电脑上运行。<br/><br/>"
    "<font color='#23e342'>【更新内容】</font><br/>1. 咸阳城开放，东门外的郊野已有野兽出没。<br/>2. "
    "战士、法师、道士三大职业任你选择。<br/>"
    "3. 击败怪物可获得金币、药品和装备。<br/>#####<font color='#ffdd67' size='24'>开服活动</font><br/>"
    "登录即送新手装备一套，祝各位少侠游戏愉快！";

}  // namespace

std::string webPage(const std::string& path, const Server& server) {
    const auto asks = [&](const char* page) { return path.find(page) != std::string::npos; };
    const std::string port = std::to_string(server.port());
    if (asks("newnewserverlists.php"))
        return asks("form=binary") || asks("platform=binary") ? binaryList(port) : jsonList(port);
    if (asks("/segments/")) return segment(path);
    if (asks("/notice")) return kNotice;
    if (asks("version.php") || asks("upgrade.php")) return "1.0.0.1";
    return {};
}
