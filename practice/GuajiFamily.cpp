#include "gameconfig/guaji.h"
#include "gameconfig/levelVO.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/guaji.h"

namespace {
constexpr int kADay = 4 * 3600, kFaster = 10, kStep = 6;

struct Rest {
    int64_t exp = 0;
};
const Kept<Rest> rests{"rest"};
struct Used {
    int seconds = 0;
};
const KeptToday<Used> useds{"rested"};

void rest(Player& p) {
    const auto* level = gameconfig::levelVO[p.level];
    if (!p.account || !p.session || !p.map || p.map->id != kCity || !level || useds(p).seconds >= kADay) return;
    ++useds(p).seconds;
    rests(p).exp = std::min<int64_t>(gameconfig::guaji[1]->max_exp,
                                     rests(p).exp + int64_t(level->onlinePracticeExp) * kFaster / kStep);
}
void tell(Player& p) { p.send(m_guaji_info_toc{.time = useds(p).seconds, .exp = rests(p).exp}); }
}  // namespace

FAMILY(guaji) {
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) rest(*p);
    });
    requests.on<m_guaji_info_tos>([](Player& p, const m_guaji_info_tos&) { tell(p); });
    requests.on<m_guaji_fetch_tos>([&world](Player& p, const m_guaji_fetch_tos& m) {
        const guajiRow& rule = *gameconfig::guaji[1];
        if (m.type < 0 || m.type > 2) return p.send(m_guaji_fetch_toc{.reason_code = 1});  // once, twice or threefold
        const int64_t exp = rests(p).exp, units = (exp + rule.perExp - 1) / rule.perExp;
        const int64_t price = units * (m.type == 1 ? rule.fee_rate2 : m.type == 2 ? rule.fee_rate3 : 0);
        if (const int missing = world.pay(p, Money::AnyGold, price))
            return p.send(m_guaji_fetch_toc{.reason_code = missing});
        world.gainExp(p, exp * (m.type + 1));
        rests(p).exp = 0;
        p.send(m_guaji_fetch_toc{});
    });
}
