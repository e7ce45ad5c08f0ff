#include "gamecore/modules/newerGuide/NewerGuideModel.h"

#include <algorithm>
#include <set>

#include "gameconfig/guide_bianqiang.h"
#include "gamecore/common/rules/Links.h"

NewerGuideModel::Ranking NewerGuideModel::rank(const Hero& hero, const std::map<int, p_strong>& advice) {
    Ranking out;
    std::set<int> taken;
    std::vector<std::pair<int, const guide_bianqiangRow*>> sorted;
    int64_t now = 0, advised = 0;
    for (const auto& row : gameconfig::guide_bianqiang.rows()) {
        const bool fits =
            hero.level >= row.lv_min && hero.level <= row.lv_max &&
            (row.zhuansheng_max == 0 || (hero.grade >= row.zhuansheng_min && hero.grade <= row.zhuansheng_max));
        if (!fits || !Links::leads(row.command_mobile) || !taken.insert(row.id).second) continue;
        const bool isLocked = !hero.known.contains(row.id) &&
                              (hero.level < row.open_lv || (!hero.isMerged && hero.serverDay < row.open_day));
        sorted.emplace_back(isLocked ? -row.open_day : row.rank, &row);
        if (const auto it = advice.find(row.id); !isLocked && it != advice.end())
            now += it->second.curr_power, advised += it->second.advise_power;
    }
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) {
        return a.first != b.first ? a.first > b.first : a.second->open_lv < b.second->open_lv;
    });
    for (const auto& [value, row] : sorted) out.ways.push_back(row);
    out.recommended = hero.power - now + advised;
    return out;
}

std::string NewerGuideModel::whyLocked(const guide_bianqiangRow& way, const Hero& hero) {
    if (hero.known.contains(way.id)) return {};
    if (!hero.isMerged && hero.serverDay < way.open_day) return "开服第" + std::to_string(way.open_day) + "天开启";
    if (hero.level < way.open_lv) return std::to_string(way.open_lv) + "级开启";
    if (hero.grade < way.open_grade) return std::to_string(way.open_grade) + "转开启";
    return {};
}

char NewerGuideModel::rating(int64_t power, int64_t recommended) {
    constexpr std::pair<int, char> kMarks[] = {{80, 'S'}, {70, 'A'}, {60, 'B'}, {40, 'C'}};
    for (const auto& [percent, mark] : kMarks)
        if (power * 100 >= std::max<int64_t>(1, recommended) * percent) return mark;
    return 'D';
}
