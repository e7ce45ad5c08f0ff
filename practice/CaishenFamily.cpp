#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/caishen.h"

namespace {
constexpr int kRest = 120, kForced = 20;  // seconds between two free shakes; gold for a forced one

struct Tree {
    int used = 0;
    int64_t readyAt = 0;
};
const KeptToday<Tree> tree{"moneytree"};

int restOf(Player& p) { return p.account->monthCard ? 0 : int(std::max<int64_t>(0, tree(p).readyAt - unixTime())); }
int timesOf(const Player& p) { return 10 + 3 * p.account->role.attr.super_vip_level; }
void tell(Player& p) {
    p.send(m_caishen_info_toc{
        .cd = restOf(p), .used_times = tree(p).used, .max_times = timesOf(p), .force_cost_gold = kForced});
}
}  // namespace

FAMILY(caishen) {
    requests.on<m_caishen_info_tos>([](Player& p, const m_caishen_info_tos&) { tell(p); });
    Event::whenOther(timesOf, tell);
    Event::whenOther([](Player& p) { return p.account->monthCard; }, tell);
    requests.on<m_caishen_fetch_tos>([&world](Player& p, const m_caishen_fetch_tos& m) {
        const auto refuse = [&](int code, const char* why = "") {
            p.send(m_caishen_fetch_toc{.err_code = code, .reason = why, .is_force = m.is_force});
        };
        const int64_t free = 20000 + int64_t(p.account->role.attr.level) * 1000;
        if (m.is_force) {
            if (const int missing = world.pay(p, Money::AnyGold, kForced)) return refuse(missing);
            world.gain(p, Money::Silver, 3 * free);
            p.send(m_caishen_fetch_toc{.is_force = true, .cost_gold = kForced, .silver = 3 * free});
        } else {
            if (tree(p).used >= timesOf(p)) return refuse(Refusal::Failed, "免费次数已用完");
            if (restOf(p)) return refuse(Refusal::Failed, "摇钱树还在休息");
            tree(p).used += 1;
            tree(p).readyAt = unixTime() + kRest;
            world.gain(p, Money::BoundSilver, free);
            p.send(m_caishen_fetch_toc{.silver = free});
        }
        tell(p);
    });
    requests.on<m_caishen_clear_cd_tos>([&world](Player& p, const m_caishen_clear_cd_tos&) {
        if (const int missing = world.pay(p, Money::AnyGold, (restOf(p) + 59) / 60))
            return p.send(m_caishen_clear_cd_toc{.err_code = missing});
        tree(p).readyAt = 0;
        p.send(m_caishen_clear_cd_toc{});
        tell(p);
    });
}
