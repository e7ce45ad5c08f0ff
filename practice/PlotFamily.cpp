// The story before the first day: a new hero holds the gate.
#include "gameconfig/mapClientVO.h"
#include "practice/Instance.h"
#include "practice/Plot.h"
#include "proto/newcomer.h"

static constexpr int kLord = 7;

namespace {
struct Awaited {
    bool plot = false;
};
const Kept<Awaited> awaited{"plot"};
int kindOf(const Player& p, int number) { return 10000000 + (p.category + 3) * 100 + number; }
}  // namespace

void Plot::await(Account& account) { awaited(account).plot = true; }

bool Plot::begin(World& world, Player& p) {
    if (!std::exchange(awaited(p).plot, false)) return false;
    Instance::Plan plan{.name = "plot", .map = Plot::kMap, .seconds = 300, .stay = 12};
    plan.onKill = [](Instance& i, Player& hero, int typeId) {
        if (typeId == kindOf(hero, kLord)) i.end(true);
    };
    Instance* i = Instance::open(world, {&p}, plan);
    if (!i) return false;
    static constexpr Tile kPlaces[] = {{18, 21}, {14, 20}, {22, 20}, {12, 22}, {16, 23},
                                       {20, 23}, {24, 22}, {15, 26}, {21, 26}};
    for (int n = 0; n < 9; ++n) world.place(i->map(), kindOf(p, n < 3 ? n + 1 : 8 + n), kPlaces[n]);
    return true;
}

FAMILY(plot) {
    requests.on<m_newbie_king_appear_tos>([&world](Player& p, const m_newbie_king_appear_tos&) {
        Instance* i = Instance::of(world, p);
        if (!i || i->plan().map != Plot::kMap || i->isOver()) return;
        const int lord = kindOf(p, kLord);
        for (const Beast& b : i->map().beasts)
            if (b.row->typeid_ == lord) return;
        world.place(i->map(), lord, {18, 25});
        p.send(m_newbie_king_appear_toc{});
    });
}

COMMAND(plot) {  // once more
    Plot::await(*p.account);
    if (!Plot::begin(world, p)) words.refuse("无法进入剧情");
}
