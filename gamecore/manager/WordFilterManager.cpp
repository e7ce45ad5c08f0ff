#include "gamecore/manager/WordFilterManager.h"

#include <algorithm>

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
    // one may talk of them, but nobody is called so
    constexpr std::string_view kNoNames[] = {"管理员", "管理員", "色情", "强暴", "強暴",
                                             "大麻",   "外挂",   "外掛", "军火", "軍火"};
    const bool isRefused = std::ranges::any_of(kNoNames, [=](auto word) { return name.find(word) != name.npos; });
    std::vector<std::string> out;
    if (isRefused || filter(name).text != name) out.emplace_back("角色名字包含敏感字符");
    if (name.find_first_of("<>\"") != name.npos) out.emplace_back("角色名字包含特殊字符");
    if (name.size() > kBytes) out.emplace_back("名字长度超过显示，请重新输入");
    return out;
}
