#include "gameconfig/npcBaseVo.h"
#include "gameconfig/sendNpc.h"
#include "gameconfig/sendNpcExp.h"
#include "gamecore/modules/escort/EscortGifts.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Follower.h"
#include "practice/Quests.h"
#include "practice/World.h"
#include "practice/WorldLevel.h"
#include "proto/escort.h"
#include "proto/system.h"

namespace {

constexpr int kAsked = 62;  // quests want one more from whoever has led all of today's in vain
constexpr int kDoubleHour = 45, kADay = 3, kFreeADay = 3, kSeconds = 300, kBest = kBestPrisoner, kTaker = 21000106;
constexpr int64_t kPrisoner = int64_t(1) << 40;  // added to the player's id

struct Escort {
    int level = 1;          // of the prisoner that waits, or is led away
    int64_t endsAt = 0;     // 0: none is under way
    bool finished = false;  // for gold; waits to be claimed
    bool isDouble = false;  // he set out in the hour that pays twice
    int64_t day = 0;        // on which he set out: it counts among those of that day
};
const Kept<Escort> escorts{"escort"};
struct Today {
    int done = 0, drawn = 0;
};
const KeptToday<Today> todays{"escorts"};

int remain(Player& p) { return std::max<int>(kADay - todays(p).done, Quests::asksFor(p, kAsked) > 0); }

void tell(Player& p) {
    const Escort& e = escorts(p);
    if (e.endsAt)
        p.send(m_send_npc_info_toc{
            .type = 1, .level = e.level, .countdown = int(std::max<int64_t>(0, e.endsAt - unixTime()))});
}

/// He stands beside who leads him, on every map anew.
Follower prisoners(kPrisoner);
void showPrisoner(Player& p) {
    const auto* row = gameconfig::sendNpc[escorts(p).level];
    if (escorts(p).endsAt && row)
        prisoners.show(p, {.typeid_ = row->monsterID,
                           .monster_name = std::string(row->monsterName),
                           .monster_type = 1,
                           .hp = 1,
                           .max_hp = 1});
}

void end(Player& p, int how) {
    Escort& e = escorts(p);
    if (e.endsAt && p.map) prisoners.hide(p, *p.map);
    if (e.day == today()) ++todays(p).done;
    e = {};
    p.send(m_send_npc_end_toc{.type = how});
}

/// Who is young may only take the best one along: each is better than the last.
int draw(World& world, const Player& p, int last) {
    constexpr int kStrong = 80;
    if (p.level < kStrong) return world.random(std::min(last + 1, kBest), kBest);
    int left = world.random(1, 1000);
    for (const auto& row : gameconfig::sendNpc.rows())
        if ((left -= row.weight) <= 0) return row.level;
    return 1;
}
const sendNpcExpRow& payOf(const Player& p) {
    const auto& rows = gameconfig::sendNpcExp.rows();
    return *gameconfig::sendNpcExp[std::clamp<int>(p.level, rows.front().level, rows.back().level)];
}

}  // namespace

EVENT(doubleEscorts, 300, kDoubleHour) {}

FAMILY(escort) {
    Quests::early().push_back([](World&, Player& p) { todays(p).done = kADay; });  // all three have escaped
    const auto refuse = [](Player& p, const char* why) { p.send(m_common_error_toc{.error_str = why}); };
    world.onArrive.push_back([](Player& p) { tell(p), showPrisoner(p); });
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        if (p.account && escorts(p).endsAt) prisoners.hide(p, from);
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            if (!p->account || !p->session || !escorts(*p).endsAt) continue;
            if (unixTime() >= escorts(*p).endsAt) end(*p, 3);
            else prisoners.follow(*p);
        }
    });
    requests.on<m_send_npc_type_tos>([](Player& p, const m_send_npc_type_tos&) {
        p.send(m_send_npc_type_toc{.status = escorts(p).finished ? 2 : 0, .type = 1, .remain = remain(p)});
    });
    requests.on<m_send_npc_random_tos>([&world, refuse](Player& p, const m_send_npc_random_tos& m) {
        Escort& e = escorts(p);
        if (m.type == 2 && !e.endsAt) {
            if (todays(p).drawn >= kFreeADay && world.pay(p, Money::BoundSilver, payOf(p).needSilver))
                return refuse(p, "金币不足");
            ++todays(p).drawn;
            e.level = draw(world, p, e.level);
        }
        p.send(m_send_npc_random_toc{
            .type = m.type, .level = e.level, .free_num = std::max(0, kFreeADay - todays(p).drawn)});
    });
    requests.on<m_send_npc_gold_finish_tos>([&world, refuse](Player& p, const m_send_npc_gold_finish_tos&) {
        Escort& e = escorts(p);
        if (e.endsAt || e.finished || !remain(p)) return refuse(p, "今天的押送次数已用完");
        if (!p.account->monthCard && world.pay(p, Money::AnyGold, payOf(p).goldFinish)) return refuse(p, "元宝不足");
        e.finished = true, e.day = today();
        e.isDouble = Event::endOf(world, kDoubleHour) > 0;
        p.send(m_send_npc_gold_finish_toc{});
    });
    requests.on<m_send_npc_start_tos>([&world, refuse](Player& p, const m_send_npc_start_tos&) {
        Escort& e = escorts(p);
        if (e.endsAt || !remain(p)) return refuse(p, "今天的押送次数已用完");
        e.endsAt = unixTime() + kSeconds, e.day = today();
        e.isDouble = Event::endOf(world, kDoubleHour) > 0;
        tell(p), showPrisoner(p);
        p.send(m_send_npc_start_toc{});
    });
    requests.on<m_send_npc_end_tos>([&world, refuse](Player& p, const m_send_npc_end_tos& m) {
        enum { GiveUp = 2, Threefold = 5, Fivefold };
        const Escort e = escorts(p);
        if (!e.endsAt && !e.finished) return;
        if (m.type == GiveUp) return end(p, GiveUp);
        const auto* taker = gameconfig::npcBaseVo[kTaker];
        const bool isThere = p.map && p.map->id == taker->mapid && distance(p.tile, {taker->xpos, taker->ypos}) < 8;
        if (!e.finished && !isThere) return refuse(p, "离交接人太远了");
        const sendNpcExpRow& pay = payOf(p);
        const int times = m.type == Threefold ? 3 : m.type == Fivefold ? 5 : 1, grade = e.finished ? kBest : e.level;
        if (times > 1 && times != Feasts::times(world)) return refuse(p, "无法领取多倍奖励");
        if (times > 1 && world.pay(p, Money::AnyGold, pay.tripleReward)) return refuse(p, "元宝不足");
        const int paid = times * (e.isDouble ? 2 : 1);
        const int exp[] = {pay.m1exp, pay.m2exp, pay.m3exp, pay.m4exp, pay.m5exp};
        constexpr int kBeasts = 15;  // for each grade
        world.gainExp(p, std::max<int64_t>(exp[grade - 1], lessonOf(p, kBeasts * grade)) * paid);
        for (const Reward& gift : escortGifts(pay, grade)) world.give(p, gift.id, gift.count * paid, gift.isBound());
        end(p, 1);
        world.count(p, "escort");
    });
}
COMMAND(escort) { escorts(p).endsAt = unixTime() + words.number(0, 300), tell(p); }  // so many seconds are left
