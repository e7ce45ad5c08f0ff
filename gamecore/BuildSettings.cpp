#include "gamecore/BuildSettings.h"

#include <map>

#include "engine/base/Singleton.h"
#include "engine/files/Files.h"
#include "gamecore/util/Text.h"

namespace {
struct Settings {
    std::map<std::string, std::string, std::less<>> values;

    Settings() {
        std::istringstream lines(Files::readText("gamecore/config/build.txt"));
        for (std::string line; std::getline(lines, line);) {
            const std::string_view text = trimmed(line);
            const size_t end = text.find(' ');
            if (!text.empty() && text.front() != '#' && end != text.npos)
                values.insert_or_assign(std::string(text.substr(0, end)), trimmed(text.substr(end)));
        }
    }
};
}  // namespace

const std::string& BuildSettings::get(std::string_view name) {
    static const std::string none;
    const auto& values = singleton<Settings>().values;
    const auto it = values.find(name);
    return it == values.end() ? none : it->second;
}
void BuildSettings::set(std::string_view name, std::string value) {
    singleton<Settings>().values.insert_or_assign(std::string(name), std::move(value));
}
