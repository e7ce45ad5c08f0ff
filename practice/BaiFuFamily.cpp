// A hundred servers celebrate. There is no button: the chat tells of it, with the way there.
#include <algorithm>

#include "gameconfig/baifu_all.h"
#include "gameconfig/baifu_choujiang.h"
#include "gameconfig/baifu_danri.h"
#include "gameconfig/baifu_denglu.h"
#include "gameconfig/baifu_hongbao.h"
#include "gameconfig/baifu_nobility.h"
#include "gameconfig/mergeServerGiftVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Campaign.h"
#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/baifu.h"
#include "proto/chat.h"

namespace {

enum Kind { Login = 1, RedPacket = 3, Siege, DayRecharge = 9, Lottery, Nobility = 99 };
constexpr char kSeason[] = "hundred";
constexpr int kForADraw = 1000, kFreeDraws = 3, kCollect = 2;

struct Feast {
    int64_t run = 0;
    int32_t drawn = 0, waits = 0;  // draws made; the cell whose gold was not fetched yet
    int64_t gold = 0;              // out of packets
    int32_t lordly = 0;            // what he has chosen as the lord of the castle
};
const Kept<Feast> feasts{"hundredServers"};
const KeptToday<int64_t> today_{"hundredServersPacket"};  // taken today
const Kept<std::vector<p_bf_log>> winners{"hundredServersWinners"};

/// What was drawn waits until it is fetched, also over a lost line and the end of the feast.
bool payDraw(World& world, Player& p) {
    const auto* row = gameconfig::baifu_choujiang[std::exchange(feasts(p).waits, 0)];
    if (!row) return false;
    world.gain(p, Money::Gold, row->gold_count);
    auto& log = winners(world);
    log.push_back({unixTime(), p.name, row->gold_count});
    if (log.size() > 20) log.erase(log.begin());
    return true;
}
Feast& feastOf(World& world, Player& p) {
    Feast& own = feasts(p);
    const int64_t run = Calendar::now(world, kSeason).first;
    if (own.run != run) {
        payDraw(world, p);
        own = {.run = run};
    }
    return own;
}
int drawsLeft(World& world, Player& p) {
    const Feast& own = feastOf(world, p);
    return own.run ? kFreeDraws + int(world.counted(p, "recharge", own.run) / kForADraw) - own.drawn : 0;
}

void tellTimes(World& world, Player& p) {
    const auto run = Calendar::now(world, kSeason);
    m_bf_time_toc times;
    for (const auto& row : gameconfig::baifu_all.rows())
        times.bf_info.push_back({row.type, bool(run), run ? run.start() : 0, run ? run.end() : 0});
    p.send(times);
}
void tellPacket(World& world, Player& p) {
    p.send(m_bf_hongbao_toc{today_(p), feastOf(world, p).gold, feastOf(world, p).run && !today_(p)});
}
void tellLottery(World& world, Player& p, int cell = 0) {
    const auto* row = gameconfig::baifu_choujiang[cell];
    p.send(m_bf_lottery_toc{drawsLeft(world, p), cell, row && row->gold_count > 0});
}

/// By weight, out of a table with such a column.
template <class Rows, class Weight>
const auto* drawOne(World& world, const Rows& rows, Weight weight) {
    int all = 0;
    for (const auto& row : rows) all += weight(row);
    int at = world.random(1, std::max(1, all));
    for (const auto& row : rows)
        if ((at -= weight(row)) <= 0) return &row;
    return &*rows.begin();
}

int openPacket(World& world, Player& p) {
    if (!feastOf(world, p).run || today_(p)) return Refusal::NothingToFetch;
    const auto* packet = drawOne(world, gameconfig::baifu_hongbao.rows(), [](const auto& row) { return row.weight; });
    world.gain(p, Money::BoundGold, today_(p) = packet->gold);
    feastOf(world, p).gold += packet->gold;
    tellPacket(world, p);
    return 0;
}
int lottery(World& world, Player& p, int what) {
    if (what == kCollect) return payDraw(world, p) ? 0 : Refusal::NothingToFetch;
    if (drawsLeft(world, p) <= 0) return Refusal::NothingToFetch;
    payDraw(world, p);
    Feast& own = feastOf(world, p);
    ++own.drawn;
    const auto* row = drawOne(world, gameconfig::baifu_choujiang.rows(), [](const auto& r) { return r.quan; });
    if (row->gold_count) own.waits = row->reward_id;
    tellLottery(world, p, row->reward_id);
    return 0;
}

/// For all whose guild has taken the castle during the feast.
auto guildsGift(World& world) {
    return [&world](Player& p) {
        const int64_t run = Calendar::now(world, kSeason).first;
        Campaign::Goal goal{.progress = world.counted(p, "castle 1", run) + world.counted(p, "castle 2", run)};
        for (const auto& row : gameconfig::baifu_nobility.rows()) goal.rewards.push_back({row.reward_id, 1});
        return std::vector{goal};
    };
}
/// Whoever has led it there chooses one piece.
int choose(World& world, Player& p, int typeId) {
    constexpr int kLordly = 14, kGold = 1000;
    Feast& own = feastOf(world, p);
    if (!own.run || own.lordly || !world.counted(p, "castle 1", own.run)) return Refusal::NothingToFetch;
    for (const auto* row : gameconfig::mergeServerGiftVO_type[kLordly]) {
        const std::vector<Reward>* const all[] = {&row->categoryReward1, &row->categoryReward2, &row->categoryReward3};
        const auto& piece = *all[std::clamp(p.category, 1, 3) - 1];
        if (piece.empty() || piece[0].id != typeId) continue;
        own.lordly = typeId;
        world.give(p, piece);
        world.gain(p, Money::BoundGold, kGold);
        return 0;
    }
    return Refusal::NothingToFetch;
}

constexpr int kBoss = 22001001;
/// Whoever is there has his share; the killer finds his on the ground.
void shareBoss(World& world, const Player& killer) {
    constexpr int kNear = 18;
    for (Player* p : std::vector(killer.map->players))
        if (p != &killer && p->session && distance(p->tile, killer.tile) <= kNear)
            for (const int id : gameconfig::monsterVO[kBoss]->DropShowId) world.give(*p, id, 1, true);
}
/// The super boss comes back as long as the feast lasts; he is as strong as who waits for him.
void raiseBoss(World& world) {
    constexpr int kMarsh = 51003, kRests = 300, kBlows = 120;
    constexpr Tile kLair{19, 94};
    static double next = 0;
    const auto* row = gameconfig::monsterVO[kBoss];
    Map* land = row && Calendar::now(world, kSeason) ? world.map(kMarsh) : nullptr;
    if (!land) return;
    const auto hero = std::ranges::find_if(land->players, [](const Player* p) { return p->session && p->isThere; });
    if (std::ranges::any_of(land->beasts, [=](const Beast& b) { return b.row == row && !b.isDead(); }))
        next = now() + kRests;
    else if (hero != land->players.end() && now() >= next)
        world.place(*land, kBoss, kLair, int64_t(std::max((*hero)->attack, 10)) * kBlows);
}

}  // namespace

FAMILY(baifu) {
    Event::everySecond().push_back(raiseBoss);
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (typeId == kBoss) shareBoss(world, p);
    });
    Campaign& feast = Campaign::start(
        world, {.season = kSeason,
                .pages = {{.type = Login,
                           .counter = "login",
                           .goals = [](Player&) -> std::vector<Campaign::Goal> {
                               return {{0, 1, {{gameconfig::baifu_denglu.rows().begin()->reward_id, 1}}}};
                           },
                           .daily = true},
                          {.type = DayRecharge,
                           .counter = "recharge",
                           .goals = Campaign::each(gameconfig::baifu_danri,
                                                   [](const auto& row) -> Campaign::Goal {
                                                       return {row.activity, row.gold, {{row.reward_id, 1}}};
                                                   }),
                           .daily = true,
                           .late = "累充有礼"},
                          {.type = Nobility, .counter = "castle", .goals = guildsGift(world)}},
                .tell = [](Player& p, const Campaign::Answer& a) {
                    m_bf_info_toc reply{.type = a.type, .pay_total = a.total};
                    for (const auto& goal : a.goals) {
                        reply.ids.push_back(goal.id);
                        reply.status.resize(std::max(reply.status.size(), size_t(std::max(1, goal.id))));
                        reply.status[size_t(std::max(1, goal.id)) - 1] = goal.status;  // by the id, from 1
                    }
                    p.send(reply);
                }});
    const auto tellAll = [](World& w, Player& p) {
        tellTimes(w, p);
        if (Calendar::now(w, kSeason) && !Event::onlyWished)
            p.send(m_broadcast_general_toc{.type = {2910},
                                           .sub_type = 2915,
                                           .content = "百服同庆！<u><a href='event:999,1'>前往百服庆典</a></u>"});
    };
    world.onEnter.push_back([&world, tellAll](Player& p) {
        if (p.account) feastOf(world, p);
        tellAll(world, p);
    });
    Calendar::follow(kSeason, [tellAll](World& w, bool) {
        for (const auto& p : w.players)
            if (p->hasCome) tellAll(w, *p);
    });
    requests.on<m_bf_info_tos>([&](Player& p, const auto& m) {
        if (m.type == RedPacket) tellPacket(world, p);
        else if (m.type == Lottery) tellLottery(world, p);
        else feast.ask(p, m.type);
    });
    requests.on<m_bf_fetch_tos>([&](Player& p, const auto& m) {
        const int why = m.type == RedPacket ? (m.id == kCollect ? 0 : openPacket(world, p))  // it pays at once
                        : m.type == Lottery ? lottery(world, p, m.id)
                        : m.type == Siege   ? choose(world, p, m.id)
                                            : feast.claim(p, m.type, m.id);
        p.send(m_bf_fetch_toc{why, m.type});
    });
    requests.on<m_bf_log_tos>([&](Player& p, const auto&) { p.send(m_bf_log_toc{winners(world)}); });
}

COMMAND(hundred) { Calendar::wish(world, kSeason, words.number(0, 1) != 0); }
