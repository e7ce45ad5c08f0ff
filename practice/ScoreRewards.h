#pragma once
#include <map>
#include <string>

#include "practice/Post.h"
#include "practice/World.h"

/// What somebody did in a contest for scores, by the names of its reward table: "rank" "stay" "kill_role" "be_killed"…
using Deeds = std::map<std::string, int, std::less<>>;

inline std::string praiseFor(std::string_view deed, const Deeds& done) {
    const int value = done.at(std::string(deed));
    if (deed == "rank") return "您获得了第" + std::to_string(value) + "名";
    if (deed == "stay") return "您坚持参战" + std::to_string(value) + "秒";
    if (deed == "kill_role") return "您击败了" + std::to_string(value) + "名对手";
    if (deed == "be_killed") return "您虽败犹荣";
    if (deed == "pick_flag") return "您夺得了" + std::to_string(value) + "面战旗";
    return "感谢您的参与";
}
/// A letter for each row that he earned.
void payDeeds(World& world, const std::string& who, const std::string& contest, const auto& table, const Deeds& done,
              std::optional<bool> bound = {}) {
    for (const auto* row : table) {
        const auto it = done.find(row->reward_type);
        if (it == done.end() || row->para.empty()) continue;
        const int value = it->second, first = row->para.front(), last = row->para.back();
        if (value < first || (row->reward_type == "rank" && value > last)) continue;
        std::vector<Reward> goods = row->rewards;
        for (Reward& one : goods)
            if (bound) one.boundMark = bound;
        writeLetter(world, who, contest, praiseFor(row->reward_type, done) + "，奖励已随信送达。", goods);
    }
}
