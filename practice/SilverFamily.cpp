// The field of crystals: each gathered one has a purity, the best of each kind counts, and new ones grow.
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/silver_fb.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "proto/dungeon.h"
#include "proto/silver.h"

namespace {

constexpr int kField = 530001, kFirst = 53000101, kKinds = 5, kOfEach = 4;

struct Visit {
    bool isOn = false;
    std::vector<p_silver_crystal> info;
    int total_purity = 0;
};
const Kept<Visit> visits{"crystals"};
void tell(const Player& p, const Visit& visit) {
    p.send(m_copy_silver_fb_toc{.info = visit.info, .total_purity = visit.total_purity});
}

void grow(World& world, Map& map, int kind) { world.place(map, kind, {world.random(9, 38), world.random(9, 40)}); }

int purityOf(World& world, int kind) {
    const auto* row = gameconfig::silver_fb[kind];
    int all = 0;
    for (const auto& step : row->weight) all += int(step.count);
    int at = world.random(1, std::max(1, all));
    for (const auto& step : row->weight)
        if ((at -= int(step.count)) <= 0) return step.id;
    return 1;
}

std::vector<Reward> rewardOf(int purity) {
    std::vector<Reward> reward;
    for (int band = 1; band <= 10; ++band)
        if (const auto* row = gameconfig::silver_fb[band]; row && row->interval_1 <= purity) reward = row->reward;
    return reward;
}

/// Who goes without his reward has it with him all the same.
void end(World& world, Player& p) {
    if (!visits(p).isOn) return;
    const auto reward = rewardOf(visits(p).total_purity);
    visits(p) = {};
    if (!reward.empty()) world.countKind(p, "dungeon", kField);
    world.give(p, reward);
}

}  // namespace

FAMILY(silver) {
    Dungeons::enter(kField, kField, [&world](Player& p, int map) -> std::string {
        const auto* rules = gameconfig::mapServerVO[map];
        if (p.level < rules->enter_level) return "等级不足，需要达到" + std::to_string(rules->enter_level) + "级";
        if (Dungeons::left(p, map) <= 0) return "你今天不能再进入这个地图了";
        Instance::Plan plan{.name = "silver", .map = map, .seconds = rules->countdown};
        plan.onArrive = [](Instance& here, Player& hero) {
            hero.send(m_copy_enter_toc{.map_id = kField, .remain_time = here.secondsLeft()});
            Dungeons::tellEnd(hero, here.secondsLeft());
            tell(hero, visits(hero));
        };
        Instance* field = Instance::open(world, {&p}, plan);
        if (!field) return "现在不能进入副本";
        Visit& visit = visits(p) = {.isOn = true};
        for (int kind = kFirst; kind < kFirst + kKinds; ++kind) {
            visit.info.push_back({kind, 0});
            for (int i = 0; i < kOfEach; ++i) grow(world, field->map(), kind);
        }
        Dungeons::use(p, map);
        return {};
    });
    Dungeons::pays(kField, [&world](Player& p, int times) -> std::string {
        const auto reward = rewardOf(visits(p).total_purity);
        if (reward.empty()) return "当前总纯度过低，没有奖励可领取。";
        const auto* row = gameconfig::everyDayFBVO[kField];
        if (times > 1 && p.account->role.attr.super_vip_level <= 0) return "VIP1可领取多倍";
        if (times > 1 && world.pay(p, Money::AnyGold, row->muti_gold[1])) return "元宝不足";
        if (times > 1) world.give(p, reward);
        end(world, p);
        if (Instance* field = Instance::of(world, p)) field->leave(p);
        return {};
    });
    world.onLeaveMap.push_back([&world](Player& p, Map& from) {
        if (from.id == kField && p.account && !Instance::isAwaited(world, p)) end(world, p);
    });
    world.onEnter.push_back([&world](Player& p) {  // his line was cut, and the time is over
        if (p.map->id != kField) end(world, p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        Instance* field = Instance::of(world, p);
        if (!field || typeId < kFirst || typeId >= kFirst + kKinds || !p.account || !visits(p).isOn) return;
        Visit& visit = visits(p);
        int& best = visit.info[size_t(typeId - kFirst)].intergal;
        best = std::max(best, purityOf(world, typeId));
        visit.total_purity = 0;
        for (const auto& crystal : visit.info) visit.total_purity += crystal.intergal;
        tell(p, visit);
        grow(world, field->map(), typeId);
    });
}
