// The gate to the bosses of the reborn: he of one's own rebirths first; once he has fallen, the next one.
#include "gameconfig/mapServerVO.h"
#include "gameconfig/zhuansheng_boss.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Instance.h"
#include "proto/bossfb.h"

namespace {

constexpr const char* kName = "grade boss";
constexpr int kFirst = 620007, kLast = 620013, kADay = 10, kMultiple = 2;
constexpr int kBlows = 40;  // that his own boss stands of a hero; the next one has all his strength
enum Result { Beaten = 1, Lost };

const KeptToday<int> beaten{kName};                   // the map of the last one
// Points into the config table rather than copying, and holds one row per player, so a further win
// replaces whatever is still waiting.
std::map<int64_t, const zhuansheng_bossRow*> unpaid;  // rewards, by player

// Null means no row's grade is reached yet; callers must check for it.
const zhuansheng_bossRow* foeOf(Player& p) {
    const zhuansheng_bossRow* own = nullptr;
    // The last row that matches wins, so the table must run from low grade to high for this to
    // find the highest one reached.
    for (const auto& row : gameconfig::zhuansheng_boss.rows())
        if (row.grade[0] <= p.account->role.attr.grade) own = &row;
    // With 620009 as his own and 620009 last beaten, the foe becomes 620010; where no such row
    // exists he meets his own again.
    if (!own || beaten(p) != own->map) return own;
    const auto* next = gameconfig::zhuansheng_boss[own->map + 1];
    return next ? next : own;
}

int leftOf(Player& p) { return std::max(0, kADay - Instance::entriesToday(p, kName)); }
void tell(Player& p) {
    if (const auto* foe = foeOf(p)) p.send(m_grade_boss_info_toc{.map_id = foe->map, .left_times = leftOf(p)});
}

// Returns the text shown to the player on refusal, or an empty string once the instance is open.
std::string enter(World& world, Player& p) {
    const auto* foe = foeOf(p);
    const auto* rules = foe ? gameconfig::mapServerVO[foe->map] : nullptr;
    if (!rules) return "转生后方可挑战此地首领";
    const bool isOwn = beaten(p) < foe->map - 1 || !beaten(p);
    Instance::Plan plan{.name = kName, .map = foe->map, .seconds = rules->countdown, .entriesADay = kADay, .stay = 60};
    // An attack of 500 gives 500 * 40 = 20000. The floor of 1 matters because 0 here means full
    // strength, and the 64-bit product keeps large attacks from overflowing.
    plan.waves = {{{foe->boss_id[p.category],
                    {foe->boss_pos[0], foe->boss_pos[1]},
                    isOwn ? int64_t(std::max(p.attack, 1)) * kBlows : 0}}};
    plan.onArrive = [foe](Instance& here, Player& hero) {
        hero.send(m_grade_boss_info_toc{.map_id = foe->map, .left_times = leftOf(hero)});
        Dungeons::tellEnd(hero, here.secondsLeft());
    };
    // The foe is the one chosen at entry, so a change of grade during the fight alters neither the
    // record nor the reward.
    plan.onEnd = [foe](Instance& instance, Player& hero, bool won) {
        hero.send(m_grade_boss_result_toc{.result = won ? Beaten : Lost});
        if (!won) {
            if (!hero.isDead()) instance.leave(hero);  // his time was up
            return;
        }
        beaten(hero) = foe->map;
        unpaid[hero.id] = foe;
        Dungeons::tellEnd(hero, instance.plan().stay);
    };
    return Instance::open(world, {&p}, plan) ? "" : "现在不能进入副本";
}

}  // namespace

FAMILY(gradeBoss) {
    world.onEnter.push_back(tell);
    // Foe and entries left packed in one number: 620008 with 7 left is 62000807. At most 10
    // entries are left, so the two parts cannot collide.
    Event::whenOther(
        [](Player& p) {
            const auto* foe = foeOf(p);
            return foe ? int64_t(foe->map) * 100 + leftOf(p) : 0;
        },
        tell);
    // The map asked for is ignored; enter() picks the foe itself.
    Dungeons::enter(kFirst, kLast, [&world](Player& p, int) { return enter(world, p); });
    // A hero's death ends the fight as lost, which runs onEnd; there he is not made to leave,
    // being dead.
    world.onBlow.push_back([&world](Player& p, bool given) {
        if (given || !p.isDead()) return;
        Instance* instance = Instance::of(world, p);
        if (instance && instance->plan().name == kName) instance->end(false);
    });
    requests.on<m_grade_boss_fetch_tos>([&world](Player& p, const m_grade_boss_fetch_tos& m) {
        const auto it = unpaid.find(p.id);
        if (it == unpaid.end()) return p.send(m_grade_boss_fetch_toc{.err_code = 1, .reason = "没有可领取的奖励"});
        const bool multiple = m.type == kMultiple;
        // A true result from pay means failure; the reward stays unpaid, so he can ask again.
        if (multiple && world.pay(p, Money::AnyGold, it->second->jieri_mult))
            return p.send(m_grade_boss_fetch_toc{.err_code = 1, .reason = "元宝不足"});
        const int64_t exp = int64_t(it->second->reward_exp) * (multiple ? Feasts::times(world) : 1);
        // The experience is worked out first because erasing invalidates the iterator.
        unpaid.erase(it);
        world.gainExp(p, exp);
        p.send(m_grade_boss_fetch_toc{});
    });
    // who goes without his reward has it with him all the same
    world.onLeaveMap.push_back([&world](Player& p, Map&) {
        // Runs on leaving whatever map, but finds something only after an uncollected win; he then
        // gets the single amount, without the multiple.
        const auto it = unpaid.find(p.id);
        if (it == unpaid.end()) return;
        const int64_t exp = it->second->reward_exp;
        unpaid.erase(it);
        world.gainExp(p, exp);
    });
}
