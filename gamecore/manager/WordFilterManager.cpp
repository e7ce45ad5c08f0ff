#include "gamecore/manager/WordFilterManager.h"

#include "gameconfig/worldfilter.h"
#include "gamecore/util/Text.h"

WordFilterManager::Filtered WordFilterManager::filter(std::string_view text) {
    Filtered out{std::string(text)};
    std::string& t = out.text;
    std::erase(t, ' ');
    t = std::string(trimmed(t));
    for (const auto& row : gameconfig::worldfilter.rows()) {
        if (row.name.empty()) continue;
        for (size_t at = 0; (at = t.find(row.name, at)) != t.npos; at += 3) {
            t.replace(at, row.name.size(), "***");
            out.masked = true;
        }
    }
    return out;
}

std::vector<std::string> WordFilterManager::faultsOfName(std::string_view name) {
    constexpr size_t kBytes = 15;  // five Chinese characters
    std::vector<std::string> out;
    if (filter(name).text != name) out.emplace_back("角色名字包含敏感字符");
    if (name.find_first_of("<>\"") != name.npos) out.emplace_back("角色名字包含特殊字符");
    if (name.size() > kBytes) out.emplace_back("名字长度超过显示，请重新输入");
    return out;
}
