// What heroes earn while nobody plays them. Here a minute counts as an hour.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/offline.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/offline.h"

namespace {

constexpr int kFaster = 60, kLevel = 79, kCells = 50, kFindsEvery = 600;
struct Away {
    int64_t left = 0;  // when he went; 0: he is here
    int seconds = 0;
    int64_t exp = 0;
    std::vector<p_goods> depot;
    std::vector<int32_t> found;
    int byLevel = 0, level = 60, byGrade = 0, grade = 1;
};
const Kept<Away> aways{"away"};

const offlineRow* rowOf(const Player& p) {
    const int grade = p.account->role.attr.grade;
    for (const auto& row : gameconfig::offline.rows())
        if (row.grade_min <= grade && grade <= row.grade_max) return &row;
    return nullptr;
}

bool isWanted(const Away& a, int typeId) {
    const auto* item = gameconfig::itemVO[typeId];
    return item && (!a.byLevel || item->levelNeed >= a.level) && (!a.byGrade || item->gradeNeed >= a.grade);
}

void tell(Player& p) {
    const Away& a = aways(p);
    p.send(m_offline_hang_info_toc{.offline_time = a.seconds,
                                   .offline_exp = a.exp,
                                   .get_equip_num = int(a.depot.size()),
                                   .pick_level = a.byLevel,
                                   .pick_level_num = a.level,
                                   .pick_grade = a.byGrade,
                                   .pick_grade_num = a.grade,
                                   .ids = a.found});
    p.send(m_offline_hang_notice_toc{.is_show = a.exp > 0 || !a.depot.empty()});
}

void earn(World& world, Player& p, int64_t seconds) {
    const auto* row = rowOf(p);
    if (!row || p.level < kLevel) return;
    Away& a = aways(p);
    a.found.clear();
    const int more = int(std::clamp<int64_t>(seconds, 0, row->time_max - a.seconds));
    a.seconds += more;
    a.exp += int64_t(more) * row->exp;
    for (int i = 0; i < more / kFindsEvery && a.depot.size() < kCells; ++i) {
        const int typeId = row->drop[size_t(world.random(0, int(row->drop.size()) - 1))].id;
        if (!isWanted(a, typeId)) continue;
        a.depot.push_back({.id = world.newId(), .typeid_ = typeId, .num = 1, .bind = true});
        a.found.push_back(typeId);
    }
}

}  // namespace

FAMILY(away) {
    world.onQuit.push_back([](Player& p) { aways(p).left = unixTime(); });
    world.onEnter.push_back([&world](Player& p) {
        if (!p.account) return;
        if (const int64_t left = std::exchange(aways(p).left, 0)) earn(world, p, (unixTime() - left) * kFaster);
    });
    requests.on<m_offline_exp_op_tos>([](Player& p, const m_offline_exp_op_tos& m) {
        p.send(m_offline_exp_op_toc{.op_type = m.op_type, .type = m.type});
    });
    requests.on<m_offline_hang_info_tos>([](Player& p, const m_offline_hang_info_tos&) { tell(p); });
    requests.on<m_offline_hang_fetch_tos>([&world](Player& p, const m_offline_hang_fetch_tos& m) {
        Away& a = aways(p);
        constexpr int kThreefold = 3, kPerSeconds = 10000;
        const auto* row = rowOf(p);
        if (!row || a.exp <= 0) return p.send(m_offline_hang_fetch_toc{.err_code = Refusal::NothingToFetch});
        const bool isThreefold = m.type == kThreefold;
        const int64_t price = isThreefold ? int64_t(row->gold) * a.seconds / kPerSeconds : 0;
        if (const int missing = world.pay(p, Money::AnyGold, price))
            return p.send(m_offline_hang_fetch_toc{.err_code = missing});
        a.seconds = 0;
        world.gainExp(p, std::exchange(a.exp, 0) * (isThreefold ? kThreefold : 1));
        tell(p);
    });
    requests.on<m_offline_hang_pick_setting_tos>([](Player& p, const m_offline_hang_pick_setting_tos& m) {
        Away& a = aways(p);
        const auto* row = rowOf(p);
        for (const auto& [key, val] : m.setting) {
            if (key == 1) a.byLevel = val == 1;
            if (key == 3) a.byGrade = val == 1;
            if (key == 2 && row) a.level = std::clamp<int>(val, 1, row->pick_level);
            if (key == 4 && row) a.grade = std::clamp<int>(val, 1, row->pick_grade);
        }
        tell(p);
    });
    requests.on<m_offline_depot_info_tos>([](Player& p, const m_offline_depot_info_tos&) {
        p.send(m_offline_depot_info_toc{.depot_num = kCells, .goods_lst = aways(p).depot});
    });
    requests.on<m_offline_depot_fetch_tos>([&world](Player& p, const m_offline_depot_fetch_tos& m) {
        m_offline_depot_fetch_toc reply;
        auto& depot = aways(p).depot;
        for (const int64_t id : m.goodsid) {
            const auto it = std::ranges::find(depot, id, &p_goods::id);
            if (it == depot.end() || !world.gainItem(p, it->typeid_, it->num, it->bind)) continue;
            reply.goods.push_back(*it);
            depot.erase(it);
        }
        constexpr int kBagFull = 7;
        if (reply.goods.empty()) reply.err_code = kBagFull;
        p.send(reply);
        tell(p);
    });
}
COMMAND(away) {  // away 3600: as if he had been away for an hour
    earn(world, p, words.number(0, 3600));
    tell(p);
}
