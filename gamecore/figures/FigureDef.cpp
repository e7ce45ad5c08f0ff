#include "gamecore/figures/FigureDef.h"

#include <charconv>
#include <unordered_map>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/base/Words.h"
#include "engine/files/Files.h"
#include "gamecore/DataGlobal.h"

namespace {

/// A new land brings tens of thousands of them in one frame: no word is cut out, and no library asked.
bool takeNumbers(std::string_view& line, float* out, int count) {
    const char *at = line.data(), *const end = at + line.size();
    for (int i = 0; i < count; ++i) {
        while (at != end && isBlank(*at)) ++at;
        const bool isNegative = at != end && *at == '-';
        at += isNegative;
        const char* const first = at;
        float value = 0;
        for (; at != end && *at >= '0' && *at <= '9'; ++at) value = value * 10 + float(*at - '0');
        if (at == first) return false;
        out[i] = isNegative ? -value : value;
        while (at != end && !isBlank(*at)) ++at;
    }
    line.remove_prefix(size_t(at - line.data()));
    return true;
}

struct Loaded {
    struct Entry {
        std::shared_ptr<const FigureDef> def;
        double lookAgain = 0;
    };
    std::unordered_map<std::string, Entry> all;
};

}  // namespace

const FigureDef::Frame& FigureDef::Action::at(float time, bool loop) const {
    if (time < 0) time = 0;
    if (loop) time = std::fmod(time, seconds);
    for (const Frame& f : frames)
        if ((time -= f.seconds) < 0) return f;
    return frames.back();
}

std::optional<FigureDef::Found> FigureDef::find(std::string_view action, int direction) const {
    if (actions.empty()) return {};
    if (!directional) {
        const auto it = actions.find(action);
        return Found{it == actions.end() ? &actions.begin()->second : &it->second, false};
    }
    direction &= 7;
    const bool mirrored = direction > 4;
    const int wanted = mirrored ? 8 - direction : direction;
    const std::string_view other = action == "run" ? "walk" : action == "walk" ? "run" : "stand";
    for (const std::string_view name : {action, other, std::string_view("stand")})
        for (const int away : {0, 1, -1, 2, -2, 3, -3, 4, -4}) {
            const int d = wanted + away;
            if (d < 0 || d > 4) continue;
            const auto it = actions.find(std::string(name) + "_d" + char('0' + d));
            if (it != actions.end()) return Found{&it->second, mirrored};
        }
    return Found{&actions.begin()->second, mirrored};
}

std::shared_ptr<const FigureDef> FigureDef::parse(std::string_view text) {
    auto def = std::make_shared<FigureDef>();
    Action* action = nullptr;
    float detail = 1;  // points for one of its pixels
    while (!text.empty()) {
        std::string_view line = takeLine(text), numbers = line;
        const std::string_view kind = takeWord(line);
        if (kind.empty() || kind[0] == '#') continue;
        if (kind == "figure") {
            takeWord(line), takeWord(line);
            def->directional = takeWord(line) == "1";
            for (std::string_view word = takeWord(line); !word.empty(); word = takeWord(line)) {
                if (word == "seat") takeNumbers(line, &def->seat, 1);
                if (word == "girth") takeNumbers(line, &def->girth, 1);
                if (word == "detail" && takeNumbers(line, &detail, 1)) detail = 100 / std::max(detail, 1.f);
            }
        } else if (kind == "sheet") {
            Sheet sheet{std::string(takeWord(line)), {}};
            if (takeWord(line) == "tint") {
                const std::string_view hex = takeWord(line);
                uint32_t rgb = 0xffffff;
                std::from_chars(hex.data(), hex.data() + hex.size(), rgb, 16);
                sheet.tint = Color::hex(rgb);
            }
            def->sheets.push_back(std::move(sheet));
        } else if (kind == "action") {
            action = &def->actions[std::string(takeWord(line))];
        } else {
            float n[8];
            if (!action || !takeNumbers(numbers, n, 8) || n[0] < 0 || n[0] >= float(def->sheets.size())) return nullptr;
            const float seconds = std::max(n[7], 1.f) / 60;
            action->frames.push_back({uint8_t(n[0]),
                                      {n[1], n[2], n[3], n[4]},
                                      {n[5] * detail, n[6] * detail},
                                      {n[3] * detail, n[4] * detail},
                                      seconds});
            action->seconds += seconds;
        }
    }
    std::erase_if(def->actions, [](auto& a) { return a.second.frames.empty(); });
    if (def->actions.empty()) return nullptr;
    for (int d = 0; d < 8; ++d) def->heights[size_t(d)] = -def->find("stand", d)->action->frames[0].offset.y;
    return def;
}

std::shared_ptr<const FigureDef> FigureDef::load(std::string_view folder, std::string_view id) {
    const std::string name = std::string(folder) + std::string(id);
    auto& [def, lookAgain] = singleton<Loaded>().all[name];
    if (!def && Clock::seconds() >= lookAgain) {
        constexpr double kRest = 3;  // it may still be painted
        lookAgain = Clock::seconds() + kRest;
        def = parse(Files::readText(name + ".fig"));
    }
    // a later segment brings its pictures
    if (def && DataGlobal().segCache.contains(name + "0.pvr.ccz")) return nullptr;
    return def;
}
