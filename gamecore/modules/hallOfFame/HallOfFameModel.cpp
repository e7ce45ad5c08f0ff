/*
 * Answers questions about the ladder of stages from the config tables and the hero's class and
 * level. Stage ids and places are different numbers: placeOf() turns an id into its place, and
 * next() steps on by place. Apart from isNotice(), the functions here are static and read no state
 * of the model.
 */
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/modules/role/RoleModel.h"

using gameconfig::hallOfFameVO;

bool HallOfFameModel::isOpen() { return myRole().attr.level >= kFromLevel; }
int HallOfFameModel::isNotice() const { return isOpen() ? remain_times : 0; }

int HallOfFameModel::placeOf(int stage) {
    const auto* row = hallOfFameVO[stage];
    return row ? row->arrayOrder : 0;
}
// An unknown stage has place 0, so its successor is the stage on place 1. Past the last place the
// result is null, which callers must check.
const hallOfFameVORow* HallOfFameModel::next(int stage) { return gameconfig::hallOfFameVO2[placeOf(stage) + 1]; }

int HallOfFameModel::bossOf(const hallOfFameVORow& stage) { return stage.mid[myRole().attr.category]; }
std::vector<p_goods> HallOfFameModel::rewardsOf(const hallOfFameVORow& stage) {
    std::vector<p_goods> goods{{.typeid_ = stage.reward1, .num = stage.num1, .bind = true}};
    const auto* boss = gameconfig::monsterVO[bossOf(stage)];
    if (boss && !boss->DropShowId.empty()) goods.push_back({.typeid_ = boss->DropShowId[0], .num = 1, .bind = true});
    return goods;
}

int HallOfFameModel::lengthsFor(int place) {
    const int last = int(hallOfFameVO.rows().size());
    // Rounded up so that the following place fits in: 5 gives 7 / 2 = 3 lengths, 6 gives 8 / 2 =
    // 4. From the last but one on, nothing is added for a following place.
    return place + 1 >= last ? (place + 1) / 2 : (place + 2) / 2;
}

std::vector<std::string> HallOfFameModel::conditionsOf(std::string_view tests, int category) {
    constexpr size_t kMost = 10;
    // Takes the text up to the mark and drops the mark too. Without a mark the whole rest is
    // taken, and min() keeps remove_prefix() within the text.
    const auto cut = [](std::string_view& from, char end) {
        const std::string_view part = from.substr(0, from.find(end));
        from.remove_prefix(std::min(from.size(), part.size() + 1));
        return part;
    };
    std::vector<std::string> conditions;
    while (conditions.size() < kMost) {
        std::string_view line = cut(tests, '\n');
        if (line.empty() || line == "0") break;
        const bool isByClass = line.find('#') != line.npos;
        std::string& condition = conditions.emplace_back(cut(line, '#'));
        // For class 3, "攻击达到#30|29|28" leaves "30|29|28" after the first cut; two parts are
        // skipped and "28" is appended.
        for (int i = 1; isByClass && i < category; ++i) cut(line, '|');
        if (isByClass) condition += cut(line, '|');
    }
    return conditions;
}
