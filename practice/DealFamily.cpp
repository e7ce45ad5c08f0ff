// Trades. Who wanders about pays in coins for things and gives potions for money, once he has seen the offer. One of
// them never trades, and one always changes his mind.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Proud.h"
#include "practice/World.h"
#include "proto/deal.h"
#include "proto/goods.h"
#include "proto/system.h"

namespace {

constexpr const char* kFickle = "墨染青衣";
constexpr size_t kSlots = 12;
constexpr int64_t kMostMoney = 999999;
constexpr int kPotion = 601011, kPotionPrice = 60, kSilverOfGold = 100, kBrought = 5;
constexpr double kThinks = 2, kPatience = 60;  // seconds

struct Side {
    int64_t role = 0;
    bool isLocked = false, isConfirmed = false;
    std::vector<p_goods> goods;
    int64_t gold = 0, silver = 0;
};
struct Deal {
    Side sides[2];
    double since = now();  // something happened last
    bool isOver = false;
    Side& of(int64_t role) { return sides[sides[0].role == role ? 0 : 1]; }
    Side& otherThan(int64_t role) { return sides[sides[0].role == role ? 1 : 0]; }
};
struct Request {
    int64_t from = 0, to = 0;
    double since = now();
};
std::vector<Deal> deals;
std::vector<Request> asked;

Deal* dealOf(int64_t role) {
    for (Deal& d : deals)
        if (!d.isOver && (d.sides[0].role == role || d.sides[1].role == role)) return &d;
    return nullptr;
}

/// To both; each learns whether it was he who acted.
template <class M>
void tell(World& world, Deal& d, int64_t actor, M message) {
    constexpr int kPeace = 60;  // nobody else comes up to them meanwhile
    d.since = now();
    for (const Side& side : d.sides)
        if (Player* p = world.player(side.role)) {
            p->nextApproach = std::max(p->nextApproach, d.since + kPeace);
            message.return_self = side.role == actor;
            p->send(message);
        }
}

void cancel(World& world, Deal& d, int64_t actor) {
    d.isOver = true;
    tell(world, d, actor, m_exchange_cancel_toc{.succ = true});
}

/// Whether he still has what he offered, as the other one has seen it.
bool holds(const Player& p, const Side& side) {
    if (!p.account) return true;
    const auto& role = p.account->role.attr;
    return role.gold >= side.gold && role.silver >= side.silver &&
           std::all_of(side.goods.begin(), side.goods.end(), [&](auto& given) {
               const p_goods* there = p.account->findGoods(given.id);
               p_goods seen = given;
               if (there) seen.position = there->position;
               return there && there->bagid == 1 && !there->bind && *there == seen;
           });
}
bool hasRoom(const Player& p, const Side& given, const Side& taken) {
    if (!p.account) return true;
    const auto& goods = p.account->goods;
    const auto used = size_t(std::count_if(goods.begin(), goods.end(), [](auto& g) { return g.bagid == 1; }));
    return used - given.goods.size() + taken.goods.size() <= size_t(p.account->bagCells);
}

void hand(World& world, Player& p, const Side& given) {
    m_goods_update_toc gone;
    for (const p_goods& goods : given.goods) {
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == goods.id; });
        gone.goods.push_back({.id = goods.id, .typeid_ = goods.typeid_});
    }
    p.send(gone);
    world.gain(p, Money::Gold, -given.gold);
    world.gain(p, Money::Silver, -given.silver);
}
void take(World& world, Player& p, const Side& taken) {
    m_goods_update_toc come;
    for (p_goods goods : taken.goods) {
        goods.bagid = 1, goods.position = p.account->freeCell();
        p.account->goods.push_back(goods);
        come.goods.push_back(goods);
    }
    p.send(come);
    world.gain(p, Money::Gold, taken.gold);
    world.gain(p, Money::Silver, taken.silver);
}

void confirm(World& world, Deal& d, int64_t actor) {
    Side &own = d.of(actor), &other = d.otherThan(actor);
    if (!own.isLocked || !other.isLocked || own.isConfirmed) return;
    own.isConfirmed = true;
    if (!other.isConfirmed) return tell(world, d, actor, m_exchange_confirm_toc{.succ = true});
    d.isOver = true;
    Player *one = world.player(own.role), *two = world.player(other.role);
    if (!one || !two || !holds(*one, own) || !holds(*two, other)) return cancel(world, d, 0);
    if (!hasRoom(*one, own, other) || !hasRoom(*two, other, own))
        return tell(world, d, hasRoom(*one, own, other) ? other.role : own.role, m_exchange_confirm_toc{});
    tell(world, d, actor, m_exchange_confirm_toc{.succ = true});
    for (const auto& [p, given] : {std::pair(one, &own), {two, &other}})
        if (p->account) hand(world, *p, *given);
    for (const auto& [p, taken] : {std::pair(one, &other), {two, &own}})
        if (p->account) take(world, *p, *taken);
}

void lock(World& world, Deal& d, int64_t actor, Side offer) {
    offer.role = actor, offer.isLocked = true;
    d.of(actor) = offer;
    tell(world, d, actor,
         m_exchange_lock_toc{.succ = true, .goods = offer.goods, .gold = offer.gold, .silver = offer.silver});
}

void begin(World& world, Player& from, Player& to) {
    std::erase_if(asked, [&](auto& r) { return r.from == from.id && r.to == to.id; });
    Deal& d = deals.emplace_back();
    d.sides[0].role = from.id, d.sides[1].role = to.id;
    tell(world, d, to.id, m_exchange_agree_toc{.succ = true, .target_role_id = to.id, .target_role_name = to.name});
    if (!from.session)
        to.send(m_common_error_toc{.error_str = from.name + "：给你带了几瓶药，有好东西也卖我几样，放好就锁定！"});
}

// --- those who wander about ---

int64_t worth(const p_goods& goods) {
    const auto* item = gameconfig::itemVO[goods.typeid_];
    return item ? int64_t(std::max({item->sellPrice * 2, item->color * item->color * 50, 1})) * goods.num : 0;
}

void think(World& world, Deal& d, const Player& p) {
    Side& own = d.of(p.id);
    const Side& other = d.otherThan(p.id);
    if (now() - d.since < kThinks) return;
    if (p.name == kFickle) return cancel(world, d, p.id);
    if (own.isLocked) return confirm(world, d, p.id);
    if (!other.isLocked) return;
    Side offer;
    for (const p_goods& goods : other.goods) offer.silver += worth(goods);
    offer.silver = std::min(offer.silver, kMostMoney);
    const int64_t brought = &own == &d.sides[0] ? kBrought * kPotionPrice : 0;  // who has asked doesn't come in vain
    if (const int64_t money = other.silver + other.gold * kSilverOfGold + brought)
        offer.goods = {{.id = world.newId(),
                        .typeid_ = kPotion,
                        .num = int32_t(std::clamp<int64_t>(money / kPotionPrice, 1, 99)),
                        .name = std::string(gameconfig::itemVO[kPotion]->name)}};
    if (!offer.silver && offer.goods.empty()) return cancel(world, d, p.id);  // nothing for nothing
    lock(world, d, p.id, offer);
}

bool asks(const Player& from, const Player& to) {
    if (from.session || dealOf(from.id) || dealOf(to.id) || to.account->config.reject_deal) return false;
    asked.push_back({from.id, to.id});
    to.send(m_exchange_request_toc{.succ = true, .src_role_id = from.id, .src_role_name = from.name});
    return true;
}

std::string whyNot(const Player& p, Player* other) {
    if (!other || other == &p || other->map != p.map) return "对方不在附近，无法交易";
    if (Friends::shuns(*other, p)) return "您已被对方屏蔽";
    if (dealOf(p.id)) return "你正在交易中";
    if (dealOf(other->id)) return "对方正在交易中";
    if (other->account && other->account->config.reject_deal) return "对方拒绝他人发起交易";
    return {};
}

}  // namespace

FAMILY(deal) {
    requests.on<m_exchange_request_tos>([&world](Player& p, const m_exchange_request_tos& m) {
        Player* other = world.player(m.target_roleid);
        if (const std::string why = whyNot(p, other); !why.empty())
            return p.send(m_exchange_request_toc{.reason = why});
        std::erase_if(asked, [&](auto& r) { return r.from == p.id && r.to == other->id; });
        asked.push_back({p.id, other->id});
        p.send(m_exchange_request_toc{.succ = true, .return_self = true});
        other->send(m_exchange_request_toc{.succ = true, .src_role_id = p.id, .src_role_name = p.name});
    });
    requests.on<m_exchange_agree_tos>([&world](Player& p, const m_exchange_agree_tos& m) {
        const auto refuse = [&](const std::string& why) {
            p.send(m_exchange_agree_toc{.reason = why, .return_self = true});
        };
        const bool isAsked =
            std::any_of(asked.begin(), asked.end(), [&](auto& r) { return r.from == m.src_roleid && r.to == p.id; });
        if (!isAsked) return refuse("该交易请求已失效");
        Player* from = world.player(m.src_roleid);
        if (const std::string why = whyNot(p, from); !why.empty()) return refuse(why);
        begin(world, *from, p);
    });
    requests.on<m_exchange_refuse_tos>([&world](Player& p, const m_exchange_refuse_tos& m) {
        if (!std::erase_if(asked, [&](auto& r) { return r.from == m.src_roleid && r.to == p.id; })) return;
        const Player* from = world.player(m.src_roleid);
        p.send(m_exchange_refuse_toc{
            .succ = true, .return_self = true, .role_id = m.src_roleid, .role_name = from ? from->name : ""});
        if (from) from->send(m_exchange_refuse_toc{.succ = true, .role_id = p.id, .role_name = p.name});
    });
    requests.on<m_exchange_lock_tos>([&world](Player& p, const m_exchange_lock_tos& m) {
        const auto refuse = [&] {
            p.send(m_exchange_lock_toc{.reason = "交易物品有误，请重新选择", .return_self = true});
        };
        Deal* d = dealOf(p.id);
        if (!d || d->of(p.id).isLocked || m.goods.size() > kSlots || m.gold < 0 || m.silver < 0) return refuse();
        Side offer{.gold = m.gold, .silver = m.silver};
        for (const int64_t id : m.goods) {
            const p_goods* goods = p.account->findGoods(id);
            const bool isTwice =
                std::any_of(offer.goods.begin(), offer.goods.end(), [&](auto& g) { return g.id == id; });
            if (!goods || isTwice) return refuse();
            offer.goods.push_back(*goods);
        }
        if (!holds(p, offer) || std::max(m.gold, m.silver) > kMostMoney) return refuse();
        lock(world, *d, p.id, offer);
    });
    requests.on<m_exchange_confirm_tos>([&world](Player& p, const m_exchange_confirm_tos&) {
        if (Deal* d = dealOf(p.id)) confirm(world, *d, p.id);
    });
    requests.on<m_exchange_cancel_tos>([&world](Player& p, const m_exchange_cancel_tos&) {
        if (Deal* d = dealOf(p.id)) cancel(world, *d, p.id);
    });
    world.onQuit.push_back([&world](Player& p) {
        if (Deal* d = dealOf(p.id)) cancel(world, *d, p.id);
        std::erase_if(asked, [&](auto& r) { return r.from == p.id || r.to == p.id; });
    });
    Event::everySecond().push_back([](World& w) {
        std::erase_if(deals, [](auto& d) { return d.isOver; });
        for (Deal& d : deals) {
            const Player *one = w.player(d.sides[0].role), *two = w.player(d.sides[1].role);
            if (!d.isOver && one && two && (one->map != two->map || one->isDead() || two->isDead())) cancel(w, d, 0);
        }
        for (Deal& d : deals)
            for (const int64_t role : {d.sides[0].role, d.sides[1].role})
                if (const Player* p = w.player(role); p && !p->session && !d.isOver) think(w, d, *p);
        const auto waiting = asked;
        for (const Request& r : waiting) {
            Player *from = w.player(r.from), *to = w.player(r.to);
            if (from && to && !from->session && to->session) {  // somebody who wanders about waits for no answer
                if (from->map == to->map && now() - r.since < kPatience) continue;
                std::erase_if(asked, [&](auto& a) { return a.from == r.from && a.to == r.to; });
                to->send(m_exchange_refuse_toc{.succ = true, .return_self = true, .role_id = from->id});
                continue;
            }
            if (!from || !to || to->session || now() - r.since < kThinks) continue;
            std::erase_if(asked, [&](auto& a) { return a.from == r.from && a.to == r.to; });
            if (to->name == kProud || dealOf(from->id) || dealOf(to->id))
                from->send(m_exchange_refuse_toc{.succ = true, .role_id = to->id, .role_name = to->name});
            else begin(w, *from, *to);
        }
    });
}

APPROACH(trade) {
    return std::any_of(p.map->players.begin(), p.map->players.end(),
                       [&](const Player* other) { return other->name != kProud && asks(*other, p); });
}
/// `gm trade NAME`: that one asks for a trade.
COMMAND(trade) {
    for (const auto& other : world.players)
        if (other->name == words.text(0) && asks(*other, p)) return;
    words.refuse("无人前来：" + words.text(0));
}
