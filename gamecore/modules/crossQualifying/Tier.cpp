#include "gamecore/modules/crossQualifying/Tier.h"

#include <cstdlib>

#include "gameconfig/cross_rankmatch_dan.h"

const cross_rankmatch_danRow* Tier::row() const {
    return gameconfig::cross_rankmatch_dan(dan, dan == kLast ? 1 : level);
}
std::string Tier::name() const {
    // of these signs the typeface has some, wide ones, and leaves others blank
    static constexpr std::pair<std::string_view, std::string_view> kNumbers[] = {
        {"Ⅰ", "I"}, {"Ⅱ", "II"}, {"Ⅲ", "III"}, {"Ⅳ", "IV"}, {"Ⅴ", "V"}};
    std::string name(row() ? row()->dan_name : "");
    for (const auto& [sign, letters] : kNumbers)
        if (const size_t at = name.find(sign); at != std::string::npos) name.replace(at, sign.size(), letters);
    return name;
}

std::string tellChange(const Tier& before, const Tier& now) {
    const std::string result = "本局比赛结果：" + before.name();
    if (before == now) return result + "保持不变";
    const bool isSameLevel = before.row() == now.row();
    const bool rose =
        isSameLevel ? now.stars > before.stars : std::pair(now.dan, now.level) > std::pair(before.dan, before.level);
    if (!isSameLevel) return result + (rose ? "提升到" : "下降到") + now.name();
    return result + (rose ? "增加" : "减少") + std::to_string(std::abs(now.stars - before.stars)) + "颗星";
}
