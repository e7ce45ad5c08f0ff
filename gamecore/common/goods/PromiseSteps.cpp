#include <cstdlib>

#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/modules/role/RoleModel.h"

// Steps of driven runs with goods: `wear BagView/新兵铁剑` uses something by its card. Others hold a window to its word:
//     promised  remembers how much stronger the next step makes the hero, as the open window says
//     kept      he is stronger by just that much
//     measured  remembers how strong he is; stronger, weaker: than that

namespace {

using Drive::Answer;

int64_t power = 0, promise = 0;

void addTexts(const Node& from, std::vector<std::string>& texts) {
    for (const auto& child : from.getChildren()) {
        if (const std::string text = child->getText(); !text.empty()) texts.push_back(text);
        addTexts(*child, texts);
    }
}

Answer promised(Drive::Step& step) {
    step.why = "no window says what the next step is worth";
    const Node* window = Drive::find("GrowthStep");
    std::vector<std::string> texts;
    if (window) addTexts(*window, texts);
    for (size_t i = 0; i + 2 < texts.size(); ++i) {
        if (!texts[i].starts_with("战力")) continue;
        power = myRole().fight.combat_power;
        promise = std::atoll(texts[i + 2].c_str()) - std::atoll(texts[i + 1].c_str());
        return Answer::Done;
    }
    return step.waitFor(3);
}

Answer kept(Drive::Step& step) {
    const int64_t gained = myRole().fight.combat_power - power;
    step.why = "promised " + std::to_string(promise) + ", and it was " + std::to_string(gained);
    return promise > 0 && gained == promise ? Answer::Done : step.waitFor(3);
}

Answer compare(Drive::Step& step, int sign) {
    const int64_t gained = myRole().fight.combat_power - power;
    step.why = "his strength has changed by " + std::to_string(gained);
    return gained * sign > 0 ? Answer::Done : step.waitFor(3);
}

[[maybe_unused]] const bool known = [] {
    Drive::add("wear",
               {"tap $1", "wait GoodsTip 3", "sleep 0.3", "tap \"GoodsTip/使 用\"", "gone GoodsTip 3", "sleep 0.3"});
    Drive::add("promised", promised);
    Drive::add("kept", kept);
    Drive::add("measured", [](Drive::Step&) {
        power = myRole().fight.combat_power;
        return Answer::Done;
    });
    Drive::add("stronger", [](Drive::Step& step) { return compare(step, 1); });
    Drive::add("weaker", [](Drive::Step& step) { return compare(step, -1); });
    return true;
}();

}  // namespace
