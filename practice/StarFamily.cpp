// Star souls: five floors, one beast on each. A challenge begins on the first one and goes on until the last has fallen.
#include "gameconfig/mapServerVO.h"
#include "gameconfig/xinghunFB.h"
#include "gameconfig/xinghunFB_monster.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "proto/dungeon.h"
#include "proto/system.h"

namespace {

struct Souls {
    int floor = 1;  // to be fought
};
const Kept<Souls> souls{"souls"};
struct Challenges {
    int used = 0, bought = 0;
};
const KeptToday<Challenges> challenges{"soulsToday"};

const xinghunFBRow& rules() { return *gameconfig::xinghunFB[1]; }
// Null when no row has this mission; onEnd takes that as the sign that the last floor has fallen.
const xinghunFB_monsterRow* floorOf(int mission) {
    for (const auto& row : gameconfig::xinghunFB_monsterTable.rows())
        if (row.mission == mission) return &row;
    return nullptr;
}
// With times at 2, one bought and two used, 2 + 1 - 2 = 1 is left.
int left(Player& p) { return rules().times + challenges(p).bought - challenges(p).used; }
void tell(Player& p) {
    const int bought = challenges(p).bought;
    p.send(m_xinghun_fb_info_toc{
        .gk_num = souls(p).floor, .tz_num = left(p), .gm_num = rules().buy_times - bought, .ygm_num = bought});
}

/// Who has just come of age for this wins within a minute.
Instance::Plan planOf(World& world, const xinghunFB_monsterRow& floor) {
    constexpr int kEndurance = 400000;
    enum { Dead = 1, Alive };
    const int seconds = gameconfig::mapServerVO[floor.map]->countdown;
    Instance::Plan plan{.name = "souls", .map = floor.map, .seconds = seconds, .stay = 120};
    // The beast's endurance grows with the floor: 400000 on the first, 1200000 on the third.
    plan.waves = {{{floor.monster, {floor.pos[0], floor.pos[1]}, kEndurance * floor.mission}}};
    // Only entry on floor 1 counts a challenge, so only floor 1 gives one back. A count already at
    // 0 stays there, or it would turn into an extra challenge.
    if (floor.mission == 1)  // from the others he goes on
        plan.refund = [](Account& hero) {
            challenges(hero).used = std::max(0, challenges(hero).used - 1);
            return std::vector<Reward>();
        };
    // Runs after planOf has returned; floor may be held by reference because it is a row of the
    // config table, not a local.
    plan.onArrive = [&floor](Instance& here, Player& p) {
        Dungeons::tellEnd(p, here.secondsLeft());
        p.send(m_dabao_fb_boss_update_toc{.boss_info = {floor.monster, Alive, 0}});
    };
    plan.onEnd = [&world, &floor](Instance& here, Player& p, bool won) {
        if (!won) {
            p.send(m_common_error_toc{.error_str = "时间已到，挑战失败"});
            return here.leave(p);
        }
        // Mission 3 leads to 4; after the last one floorOf finds nothing and he stands at 1 again.
        // This comes before tell, which sends the new floor. A lost fight leaves the floor as it
        // was.
        souls(p).floor = floorOf(floor.mission + 1) ? floor.mission + 1 : 1;
        world.give(p, rules().preview);
        p.send(m_dabao_fb_boss_update_toc{.boss_info = {floor.monster, Dead, 0}});
        tell(p);
    };
    return plan;
}

std::string enter(World& world, Player& p) {
    const int floor = souls(p).floor;
    if (p.account->role.attr.grade < rules().jingjie) return "转生等级不足，无法进入";
    if (!world.isMerged() && world.serverDay() < rules().open_day) return "副本尚未开放";
    if (floor == 1 && left(p) <= 0) return "今日挑战次数已用完";
    if (!Instance::open(world, {&p}, planOf(world, *floorOf(floor)))) return "现在不能进入副本";
    // Counted only once the instance has opened, and only for floor 1: who lost on floor 3 gets
    // back in there even with no challenge left.
    if (floor == 1) ++challenges(p).used;
    tell(p);
    return {};
}

}  // namespace

FAMILY(starSouls) {
    requests.on<m_xinghun_fb_info_tos>([](Player& p, const m_xinghun_fb_info_tos&) { tell(p); });
    requests.on<m_xinghun_fb_enter_tos>([&world](Player& p, const m_xinghun_fb_enter_tos&) {
        if (const std::string why = enter(world, p); !why.empty()) p.send(m_common_error_toc{.error_str = why});
    });
    requests.on<m_xinghun_fb_next_tos>([&world](Player& p, const m_xinghun_fb_next_tos&) {
        Instance* here = Instance::of(world, p);
        const auto* next = floorOf(souls(p).floor);
        // After the last floor the stored one is 1 again, so it does not go on from here: a new
        // challenge has to pass enter, which counts it.
        if (here && here->isOver() && here->plan().name == "souls" && next && next->mission > 1)
            here->goOn(planOf(world, *next));
    });
    requests.on<m_xinghun_fb_buy_tos>([&world](Player& p, const m_xinghun_fb_buy_tos&) {
        int& bought = challenges(p).bought;
        const auto& prices = rules().consume;
        if (bought >= rules().buy_times) return p.send(m_common_error_toc{.error_str = "购买次数已用完"});
        // The price is picked by the number already bought and stays at the last entry: with three
        // prices the fifth purchase costs prices[2]. A non-zero answer from pay means failure, so
        // bought grows only after payment.
        if (world.pay(p, Money::Gold, prices[std::min(size_t(bought), prices.size() - 1)]))
            return p.send(m_common_error_toc{.error_str = "元宝不足"});
        ++bought;
        tell(p);
    });
    requests.on<m_xinghun_fb_reset_tos>([](Player& p, const m_xinghun_fb_reset_tos&) {
        // Takes no challenge by itself, but the next entry is then on floor 1 and does.
        souls(p).floor = 1;
        tell(p);
    });
}
COMMAND(souls) {  // as if those before had fallen: souls 5
    souls(p).floor = std::clamp(int(words.number(0, 1)), 1, 5);
    tell(p);
}
