#include "practice/Server.h"
#include "practice/UpdatePage.h"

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

constexpr const char* kNotice =
    "<font color='#ffdd67' size='24'>欢迎来到练习世界</font><br/>这里的一切都在你自己的电脑上运行。<br/><br/>"
    "<font color='#23e342'>【更新内容】</font><br/>1. 咸阳城开放，东门外的郊野已有野兽出没。<br/>2. "
    "战士、法师、道士三大职业任你选择。<br/>"
    "3. 击败怪物可获得金币、药品和装备。<br/>#####<font color='#ffdd67' size='24'>开服活动</font><br/>"
    "初到咸阳的少侠，记得查收信中的疗伤药。<br/>在奖励大厅输入激活码<font "
    "color='#23e342'>XIANYANG888</font>，可领取新手礼包。祝各位游戏愉快！";

}  // namespace

std::string webPage(const std::string& path, const Server& server) {
    const auto asks = [&](const char* page) { return path.find(page) != std::string::npos; };
    const std::string port = std::to_string(server.port());
    if (asks("newnewserverlists.php"))
        return asks("form=binary") || asks("platform=binary") ? binaryList(port) : jsonList(port);
    if (asks("/notice")) return kNotice;
    if (asks("upgrade.php")) return "1.0.0.1";
    return UpdatePage::page(path, server.options().update, server.options().assets);
}
