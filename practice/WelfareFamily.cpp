// A gift for each of the first seven days on which somebody comes, and for each of fifteen days in all.
#include <algorithm>

#include "gameconfig/welfare.h"
#include "practice/Plot.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/welfare.h"

namespace {

struct Days {
    int type, count, level;  // kind of welfare; who may take it
};
constexpr Days kSeven{3, 7, 79}, kFifteen{9, 15, 70};
enum Status { Ahead, Ready, Taken };
const Kept<std::vector<int>> takenOfSeven{"seven days"}, takenOfFifteen{"fifteen days"};
std::vector<int>& taken(Player& p, const Days& days) {
    return days.type == kSeven.type ? takenOfSeven(p) : takenOfFifteen(p);
}

std::vector<int32_t> statusOf(World& world, Player& p, const Days& days) {
    std::vector<int32_t> all;
    const int64_t came = p.level < days.level ? 0 : world.counted(p, "login");  // nothing shines before he may take it
    for (int day = 1; day <= days.count; ++day)
        all.push_back(std::ranges::count(taken(p, days), day) ? Taken : day <= came ? Ready : Ahead);
    return all;
}

void give(World& world, Player& p, const std::vector<int32_t>& byClass, int count) {
    if (byClass.empty() || byClass.front() == 0) return;
    const size_t own = byClass.size() == 3 ? size_t(p.category) - 1 : 0;
    world.give(p, byClass[own], count, true);
}

void fetch(World& world, Player& p, const Days& days, int day) {
    const auto* row = gameconfig::welfare2(days.type, day);
    const bool may = row && statusOf(world, p, days)[size_t(day) - 1] == Ready;
    if (!may) return p.send(m_welfare_fetch_toc{.err_code = Refusal::NothingToFetch, .welfare_type = days.type});
    taken(p, days).push_back(day);
    give(world, p, row->reward1, row->num1), give(world, p, row->reward2, row->num2);
    give(world, p, row->reward3, row->num3), give(world, p, row->reward4, row->num4);
    give(world, p, row->reward5, row->num5), give(world, p, row->reward6, row->num6);
    p.send(m_welfare_fetch_toc{.welfare_type = days.type});
}

}  // namespace

FAMILY(welfare) {
    const auto tell = [&world](Player& p, const Days& days) {
        constexpr int kCastleDays = 7, kDay = 86400;
        p.send(m_welfare_query_toc{.welfare_type = days.type,
                                   .reward_status = statusOf(world, p, days),
                                   .reserve_field2 = world.openedTime() + kCastleDays * kDay});
    };
    constexpr int kNear = 70;          // whoever has a long way to go to his gifts is not told of them all the while
    static std::set<int64_t> waiting;  // no gift calls anybody out of the opening story: it is told afterwards
    requests.on<m_welfare_query_tos>([tell](Player& p, const m_welfare_query_tos& m) {
        if (m.welfare_type == kSeven.type && p.level < kNear) return;
        if (m.welfare_type == kSeven.type && p.map && p.map->id == Plot::kMap) return void(waiting.insert(p.id));
        for (const Days& days : {kSeven, kFifteen})
            if (m.welfare_type == days.type) tell(p, days);
    });
    world.onArrive.push_back([tell](Player& p) {
        if (p.map->id != Plot::kMap && waiting.erase(p.id)) tell(p, kSeven);
    });
    world.onRise.push_back([tell](Player& p) {
        if (p.level >= kNear) tell(p, kSeven);
    });
    requests.on<m_welfare_fetch_tos>([&world](Player& p, const m_welfare_fetch_tos& m) {
        for (const Days& days : {kSeven, kFifteen})
            if (m.welfare_type == days.type) fetch(world, p, days, m.reward_id);
    });
}
