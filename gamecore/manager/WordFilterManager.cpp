#include "gamecore/manager/WordFilterManager.h"

#include "gameconfig/worldfilter.h"

WordFilterManager::Filtered WordFilterManager::filter(std::string_view text) {
    Filtered out{std::string(text)};
    std::string& t = out.text;
    std::erase(t, ' ');
    constexpr const char* kBlank = "\t\n\r";
    t.erase(t.find_last_not_of(kBlank) + 1);
    t.erase(0, std::min(t.find_first_not_of(kBlank), t.size()));
    for (const auto& row : gameconfig::worldfilter.rows()) {
        if (row.name.empty()) continue;
        for (size_t at = 0; (at = t.find(row.name, at)) != t.npos; at += 3) {
            t.replace(at, row.name.size(), "***");
            out.masked = true;
        }
    }
    return out;
}
