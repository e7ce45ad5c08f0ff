// A gift for each of the first seven days on which somebody comes.
#include <algorithm>

#include "gameconfig/welfare.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/welfare.h"

namespace {

constexpr int kSevenDays = 3, kDays = 7, kOpenLevel = 79;
enum Status { Ahead, Ready, Taken };
const Kept<std::vector<int>> taken{"seven days"};

std::vector<int32_t> statusOf(World& world, Player& p) {
    std::vector<int32_t> all;
    const int64_t came = p.level < kOpenLevel ? 0 : world.counted(p, "login");  // nothing shines before he may take it
    for (int day = 1; day <= kDays; ++day)
        all.push_back(std::ranges::count(taken(p), day) ? Taken : day <= came ? Ready : Ahead);
    return all;
}

void give(World& world, Player& p, const std::vector<int32_t>& byClass, int count) {
    if (byClass.empty() || byClass.front() == 0) return;
    const size_t own = byClass.size() == 3 ? size_t(p.category) - 1 : 0;
    world.give(p, byClass[own], count, true);
}

void fetch(World& world, Player& p, int day) {
    const auto* row = gameconfig::welfare2(kSevenDays, day);
    const bool may = row && statusOf(world, p)[size_t(day) - 1] == Ready;
    if (!may) return p.send(m_welfare_fetch_toc{.err_code = Refusal::NothingToFetch, .welfare_type = kSevenDays});
    taken(p).push_back(day);
    give(world, p, row->reward1, row->num1), give(world, p, row->reward2, row->num2);
    give(world, p, row->reward3, row->num3), give(world, p, row->reward4, row->num4);
    give(world, p, row->reward5, row->num5), give(world, p, row->reward6, row->num6);
    p.send(m_welfare_fetch_toc{.welfare_type = kSevenDays});
}

}  // namespace

FAMILY(welfare) {
    const auto tell = [&world](Player& p) {
        p.send(m_welfare_query_toc{.welfare_type = kSevenDays, .reward_status = statusOf(world, p)});
    };
    requests.on<m_welfare_query_tos>([tell](Player& p, const m_welfare_query_tos& m) {
        if (m.welfare_type == kSevenDays) tell(p);
    });
    world.onRise.push_back([tell](Player& p) {
        if (p.level >= kOpenLevel) tell(p);
    });
    requests.on<m_welfare_fetch_tos>([&world](Player& p, const m_welfare_fetch_tos& m) {
        if (m.welfare_type == kSevenDays) fetch(world, p, m.reward_id);
    });
}
