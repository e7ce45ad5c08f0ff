/*
 * Works out how a player can grow stronger and where things are done. The functions take what they
 * need as arguments and keep nothing: rank sorts the table's ways and derives the power to reach,
 * rating turns a power and such a figure into a mark, and whyLocked gives the reason for a closed
 * way. getConfigByName stands apart and searches a fixed list of places.
 */
#include "gamecore/modules/newerGuide/NewerGuideModel.h"

#include <algorithm>
#include <iterator>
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
        // The id is inserted last, so a row that does not fit leaves room for a later one with the
        // same id; of several that fit, the first counts.
        if (!fits || !Links::leads(row.command_mobile) || !taken.insert(row.id).second) continue;
        const bool isLocked = !hero.known.contains(row.id) &&
                              (hero.level < row.open_lv || (!hero.isMerged && hero.serverDay < row.open_day));
        // The sort runs downwards, so a locked way of day 3 has -3 and comes before one of day 7
        // with -7.
        sorted.emplace_back(isLocked ? -row.open_day : row.rank, &row);
        if (const auto it = advice.find(row.id); !isLocked && it != advice.end())
            now += it->second.curr_power, advised += it->second.advise_power;
    }
    // Equal values go by the lower open level, and after that keep the table's order.
    std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) {
        return a.first != b.first ? a.first > b.first : a.second->open_lv < b.second->open_lv;
    });
    for (const auto& [value, row] : sorted) out.ways.push_back(row);
    // Replaces what the open ways give now by what is advised: 1000 with 100 now and 300 advised
    // makes 1200.
    out.recommended = hero.power - now + advised;
    return out;
}

// Names only the first obstacle, day before level before grade. A way he already walks has none,
// and on a merged server the day does not matter.
std::string NewerGuideModel::whyLocked(const guide_bianqiangRow& way, const Hero& hero) {
    if (hero.known.contains(way.id)) return {};
    if (!hero.isMerged && hero.serverDay < way.open_day) return "开服第" + std::to_string(way.open_day) + "天开启";
    if (hero.level < way.open_lv) return std::to_string(way.open_lv) + "级开启";
    if (hero.grade < way.open_grade) return std::to_string(way.open_grade) + "转开启";
    return {};
}

char NewerGuideModel::rating(int64_t power, int64_t recommended) {
    constexpr std::pair<int, char> kMarks[] = {{80, 'S'}, {70, 'A'}, {60, 'B'}, {40, 'C'}};
    // Multiplied out to stay in whole numbers: 7999 of 10000 gives 799900, short of 800000, and so
    // an A. The recommended power counts as at least 1, or 0 against 0 would rate S.
    for (const auto& [percent, mark] : kMarks)
        if (power * 100 >= std::max<int64_t>(1, recommended) * percent) return mark;
    return 'D';
}

const NewerGuideModel::Place* NewerGuideModel::getConfigByName(std::string_view key) {
    static constexpr Place kPlaces[] = {
        {"expTask", "经验任务", 85100777},
        {"daycopy", "进阶副本", 5100309},
        {"yasongqiufan", "押送囚犯", 10000225},
        {"tdboss", "封魔岭", 10000228},
        {"guideboss", "行会BOSS", 10000227},
        {"youmingdad", "幽冥大殿", 5100351},
        {"goldtask", "金币任务", 10000233},
        {"guyutai", "古域台", 10000228},
        {"ssfb", "神石神本", 10000231},
        {"xunbao", "寻宝", 0, "OPEN_CLOSE_FIND_TREASURE_VIEW"},
        {"chengzhudiaoxiang", "开服礼包", 0, "OPEN_CLOSE_OPEN_SERVER_ACT_VIEW"},
        {"chengzhuactivy", "膜拜城主活动", 10000218},
        {"guajixiulian", "挂机修练", 5100314},
        {"gongchengzhan", "攻城战"},
        {"family", "行会交流", 0, "OPEN_CLOSE_FAMILY_VIEW"},
        {"equipzhuzao", "装备铸造", 0, "OPEN_CLOSE_FORGE_VIEW", 3},
        {"equipronglian", "装备熔练", 0, "OPEN_CLOSE_FURNACE_VIEW"},
        {"dabaoditu", "打宝地图", 5100317},
        {"shengbingboss", "神兵BOSS", 5100311},
        {"darkboss", "暗之BOSS", 5100312},
        {"worldboss", "世界BOSS", 10000307},
        {"herocopy", "英雄副本", 10000243},
        {"onlinegift", "在线礼包", 0, "OPEN_CLOSE_ONLINEREWARD_VIEW"},
        {"shop", "商城购买", 0, "OPEN_CLOSE_SHOP_VIEW"},
        {"fetchreward", "排行奖励", 0, "OPEN_CLOSE_RANKING_VIEW"},
        {"equipstrong", "装备强化", 0, "OPEN_CLOSE_FORGE_VIEW", 1},
        {"wearchenghao", "佩戴称号", 0, "OPEN_CLOSE_TITLE_VIEW"},
        {"tishengjingjie", "提升境界", 0, "OPEN_CLOSE_REALM_VIEW"},
        {"shiwangdian", "尸王殿", 5100312},
        {"sqjh", "神器激活", 0, "OPEN_CLOSE_SHENQISYSTEM_VIEW"},
        {"sqqh", "神器强化", 0, "OPEN_CLOSE_SHENQISYSTEM_VIEW"},
        {"cjxz", "成就勋章", 0, "OPEN_CLOSE_ACHIEVEMENT_VIEW"},
        {"jinengshengji", "打宝地图", 5100317},
        {"czgz", "城主工资", 10000218},
        {"bsjf", "BOSS积分", 0, "OPEN_CLOSE_BOSSFB_VIEW", 3},
        {"bxzdz", "宝箱争夺战", 0, "OPEN_CLOSE_CS_BATTLE_CHEST_VIEW"},
    };
    // The result points into the static list and stays valid. An entry may have neither npcId nor
    // event, as gongchengzhan.
    const auto* it = std::ranges::find(kPlaces, key, &Place::key);
    return it == std::end(kPlaces) ? nullptr : it;
}
