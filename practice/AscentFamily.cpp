// Goals of the seven systems that advance: each stage is rewarded once, in whichever of the event's times.
#include <algorithm>
#include <set>

#include "practice/Campaign.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/upgradeact.h"

namespace {

constexpr int kIcon = 63;
const Kept<std::set<int>> taken{"ascent"};  // stages

constexpr int kOrders[] = {3, 5, 7, 9, 11, 13};
constexpr int kPills[] = {2, 5, 12, 30, 60, 100};
/// In the order of the window's tabs: where each lies, and what advances it.
constexpr std::pair<int, int> kSystems[] = {{171, 23500117}, {170, 23500116}, {169, 23500115}, {140, 23500114},
                                            {125, 23500113}, {123, 23500112}, {124, 23500111}};

std::vector<p_upgrade_stage> stagesOf(Player& p) {
    std::vector<p_upgrade_stage> stages;
    int type = 0;
    for (const auto& [system, pill] : kSystems) {
        ++type;
        const int order = orderOf(p, system);
        for (int i = 0; i < int(std::size(kOrders)); ++i) {
            const int id = type * 100 + i + 1;
            stages.push_back({id,
                              type,
                              kOrders[i],
                              taken(p).contains(id) ? 2
                              : order >= kOrders[i] ? 1
                                                    : 0,
                              {{pill, kPills[i]}, {22700101, i + 1}}});
        }
    }
    return stages;
}

void tell(World& world, Player& p) {
    const auto run = Calendar::now(world, "ascent");
    if (run) p.send(m_upgrade_activity_detail_toc{run.start(), run.end(), stagesOf(p)});
    else p.send(m_upgrade_activity_detail_toc{});
}
void tellStates(Player& p) {
    m_upgrade_activity_state_toc now;
    for (const auto& stage : stagesOf(p)) now.state_list.push_back({stage.id, stage.state});
    p.send(now);
}

int take(World& world, Player& p, int id) {
    const auto stages = stagesOf(p);
    const auto stage = std::ranges::find(stages, id, &p_upgrade_stage::id);
    if (!Calendar::now(world, "ascent") || stage == stages.end() || stage->state != 1) return Refusal::NothingToFetch;
    taken(p).insert(id);
    for (const auto& prop : stage->prop_list) world.give(p, prop.prop_id, prop.prop_num, true);
    return 0;
}

}  // namespace

FAMILY(ascent) {
    Campaign::start(world, {.season = "ascent", .icon = kIcon});
    requests.on<m_upgrade_activity_detail_tos>([&world](Player& p, const auto&) { tell(world, p); });
    requests.on<m_upgrade_activity_state_tos>([](Player& p, const auto&) { tellStates(p); });
    requests.on<m_upgrade_activity_fetch_tos>([&world](Player& p, const m_upgrade_activity_fetch_tos& m) {
        p.send(m_upgrade_activity_fetch_toc{.err_code = take(world, p, m.id), .id = m.id});
    });
    const auto orders = [](Player& p) {
        int64_t sum = 0;
        for (const auto& [system, pill] : kSystems) sum += orderOf(p, system);
        return sum;
    };
    Event::whenOther(orders, [&world](Player& p) {
        if (Calendar::now(world, "ascent")) tellStates(p);
    });
}
