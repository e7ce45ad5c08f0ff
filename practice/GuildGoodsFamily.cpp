// What a guild owns together: the money that its members give, its depot, its shop.
#include <algorithm>

#include "gameconfig/family.h"
#include "gameconfig/familyShop.h"
#include "gameconfig/itemVO.h"
#include "practice/Events.h"
#include "practice/Guilds.h"
#include "proto/familylife.h"
#include "proto/goods.h"

namespace {

// A player gives whole units, and the silver is derived from them. Three units cost 30000 silver
// and bring 30 contribution; 30 points exchanged at kPerPoint come back as 27000.
constexpr int kBag = 1, kUnit = 10000;         // silver
constexpr int kPerUnit = 10, kPerPoint = 900;  // contribution for a unit; silver for a point of it
constexpr const char* kNoGuild = "您还没有加入行会";
// The counts in `items` hold only for the shop day in `day`. Read them through bought(), which
// empties them once that day has passed.
struct Bought {
    int64_t day = 0;
    std::map<int, int> items;
};
const Kept<Bought> boughtOf{"guild shop of the day"};
/// The shop has new goods at six in the morning.
int64_t shopDay() {
    constexpr int64_t kDay = 86400, kMorning = 6 * 3600;
    // Before six, more than 18 hours are left until midnight, so the comparison yields 1 and the
    // day before still counts. At 05:00 there are 68400 seconds left, more than 64800: yesterday.
    // At 06:00 sharp it is 64800, which is not more: today.
    return today() - (nextMidnight() - unixTime() > kDay - kMorning);
}
/// By item, since then.
std::map<int, int>& bought(Player& p) {
    const int64_t day = shopDay();
    // The exchange stores the new day and hands back the old one, so the counts are cleared once,
    // on the first look after the change. No timer is needed for it.
    if (std::exchange(boughtOf(p).day, day) != day) boughtOf(p).items.clear();
    return boughtOf(p).items;
}

template <class Reply>
void refuse(const Player& p, const std::string& why) {
    // Only the reason is filled in; the other fields stay at their defaults, so Reply must be a
    // message that has a `reason`.
    Reply reply{};
    reply.reason = why;
    p.send(reply);
}
/// Who did it reads so; the others only see it gone or there.
template <class M>
void tellAll(World& world, const Guild& guild, const Player& p, M message) {
    // The message is a copy of our own, so the flag set on the next line reaches the doer alone.
    // He is left out here, or he would get it twice.
    Guilds::tell(world, guild, message, &p);
    message.return_self = true;
    p.send(message);
}

void donate(World& world, Player& p, int64_t units) {
    using Toc = m_family_donate_toc;
    constexpr int kSilver = 1;  // as the log calls it
    Guild* guild = Guilds::of(world, p);
    if (!guild) return refuse<Toc>(p, kNoGuild);
    // The limit stands before any multiplication: 10000 units are 100000000 silver at most,
    // whatever number the client sent.
    if (units < 1 || units > kUnit) return refuse<Toc>(p, "捐献数量不对");
    // A true result means that the payment failed. It is the last check because success has
    // already taken the silver.
    if (world.pay(p, Money::Silver, units * kUnit)) return refuse<Toc>(p, "金币不足");
    Guilds::contribute(world, p, units * kPerUnit);
    Guilds::earn(world, *guild, units * kUnit);
    // The order of the numbers matters: newsOf in Guilds.cpp takes the second one, the silver, for
    // the line in the chat.
    Guilds::note(world, *guild, Guilds::Donated, p.name, {kSilver, units * kUnit, units * kPerUnit, units * kUnit});
    p.send(Toc{.succ = true, .donate_value = units, .add_contribute = units * kPerUnit});
}

void exchange(World& world, Player& p, int64_t points) {
    using Toc = m_family_exchange_toc;
    Guild* guild = Guilds::of(world, p);
    if (!guild) return refuse<Toc>(p, kNoGuild);
    if (points < 1) return refuse<Toc>(p, "请输入需要兑换的捐献度！");
    // Guilds::contribute stops at zero instead of failing, so without this check a player with 5
    // points could be paid for 100. It also bounds the product below by what he holds.
    if (p.account->role.attr.family_contribute < points) return refuse<Toc>(p, "行会贡献度不足");
    Guilds::contribute(world, p, -points);
    world.gain(p, Money::BoundSilver, points * kPerPoint);
    Guilds::note(world, *guild, Guilds::Exchanged, p.name, {points, points * kPerPoint});
    p.send(Toc{.succ = true, .gain_value = points * kPerPoint});
}

void putIn(World& world, Player& p, int64_t id) {
    using Toc = m_fmldepot_putin_toc;
    Guild* guild = Guilds::of(world, p);
    const p_goods* g = p.account->findGoods(id);
    // Only goods in the bag kBag count. An unknown id, another bag or a type without a row all end
    // as a null `item` and are refused below with the same words.
    const auto* item = g && g->bagid == kBag ? gameconfig::itemVO[g->typeid_] : nullptr;
    if (!guild) return refuse<Toc>(p, kNoGuild);
    if (!item || item->family_cont <= 0 || g->bind) return refuse<Toc>(p, "该物品不能捐献");
    if (int(guild->depot.size()) >= gameconfig::family[guild->level]->depot_grid) return refuse<Toc>(p, "行会仓库已满");
    // `g` points into the list that the next line shrinks, so the piece is copied first and `g` is
    // not used again.
    p_goods given = *g;
    std::erase_if(p.account->goods, [&](auto& other) { return other.id == id; });
    p.send(m_goods_update_toc{.goods = {{.id = id, .typeid_ = given.typeid_}}});
    // In the depot it lies in no bag; takeOut gives it a new bag and cell.
    given.bagid = given.position = 0;
    guild->depot.push_back(given);
    Guilds::contribute(world, p, item->family_cont);
    tellAll(world, *guild, p, Toc{.succ = true, .item = given});
    Guilds::note(world, *guild, Guilds::GaveGoods, p.name, {}, &given);
    world.count(p, "guild gift");
}

void takeOut(World& world, Player& p, int64_t id) {
    using Toc = m_fmldepot_takeout_toc;
    Guild* guild = Guilds::of(world, p);
    if (!guild) return refuse<Toc>(p, kNoGuild);
    const auto it = std::ranges::find(guild->depot, id, &p_goods::id);
    if (it == guild->depot.end()) return refuse<Toc>(p, "该物品已被取走");
    // The row is used without a test: putIn, trade and someGoods look it up before they put
    // anything into a depot. A new way to fill the depot has to do so too. A cell of 0 means that
    // the bag is full.
    const int price = gameconfig::itemVO[it->typeid_]->family_cont, cell = p.account->freeCell();
    if (p.account->role.attr.family_contribute < price) return refuse<Toc>(p, "行会贡献度不足");
    if (!cell) return refuse<Toc>(p, "背包已满");
    // Everything that can refuse is behind us, so the piece cannot leave the depot and then fail
    // to arrive. The copy is needed because erase ends `it`.
    p_goods taken = *it;
    guild->depot.erase(it);
    Guilds::contribute(world, p, -price);
    // Bound goods are refused by putIn, so a piece taken out cannot be given again for more
    // contribution.
    taken.bagid = kBag, taken.position = cell, taken.bind = true;
    p.account->goods.push_back(taken);
    p.send(m_goods_update_toc{.goods = {taken}});
    tellAll(world, *guild, p, Toc{.succ = true, .item_id = id, .shenhua_level = taken.shenhua_level});
    Guilds::note(world, *guild, Guilds::TookGoods, p.name, {}, &taken);
}

/// Those that are still there.
std::vector<int64_t> destroy(World& world, Player& p, const std::vector<int64_t>& ids) {
    std::vector<int64_t> gone;
    // There must be a guild: callers ask forbidsDestroying first, which refuses whoever has none.
    Guild& guild = *Guilds::of(world, p);
    for (const int64_t id : ids) {
        const auto it = std::ranges::find(guild.depot, id, &p_goods::id);
        // An id that is gone is passed over without an error. One that comes twice in the list is
        // therefore destroyed, logged and returned once.
        if (it == guild.depot.end()) continue;
        const p_goods lost = *it;
        guild.depot.erase(it);
        gone.push_back(id);
        Guilds::note(world, guild, Guilds::DestroyedGoods, p.name, {}, &lost);
    }
    return gone;
}
// Null means that he may. Titles count downwards in rank, so 1 to 3 pass, 4 and 5 are refused, and
// 0 is somebody without a guild.
const char* forbidsDestroying(World& world, const Player& p) {
    const int title = Guilds::titleOf(world, p);
    return !title ? kNoGuild : title > Guilds::Elder ? "您没有权限销毁物品" : nullptr;
}

/// A stronger guild has more to sell, anew each day.
std::vector<p_fmlshop_item> offers(Player& p, const Guild& guild) {
    std::vector<p_fmlshop_item> all;
    // What is left is the row's number less what this player bought today: of 5 with 2 bought, 3
    // are offered. Rows sold out for him or above the guild's level are missing from the list
    // altogether.
    for (const auto& row : gameconfig::familyShop.rows())
        if (const int left = row.num - bought(p)[row.id]; row.level <= guild.level && left > 0)
            all.push_back({.id = row.id, .price = row.fee, .num = left});
    return all;
}

void buy(World& world, Player& p, int id) {
    using Toc = m_fmlshop_buy_toc;
    Guild* guild = Guilds::of(world, p);
    if (!guild) return refuse<Toc>(p, kNoGuild);
    // The offers are worked out anew, so one search covers an unknown id, a level too high and an
    // empty stock, whatever list the client still shows.
    const auto all = offers(p, *guild);
    const auto offer = std::ranges::find(all, id, &p_fmlshop_item::id);
    if (offer == all.end()) return refuse<Toc>(p, "物品已经没有库存了！");
    if (p.account->role.attr.family_contribute < offer->price) return refuse<Toc>(p, "贡献度不足！");
    Guilds::contribute(world, p, -offer->price);
    ++bought(p)[id];
    world.give(p, id, 1, true);
    Guilds::note(world, *guild, Guilds::Bought, p.name, {id});
    // `offer` belongs to the list made before the purchase, so its number is the old one and the
    // new piece has to be taken off here.
    p.send(Toc{.succ = true, .item_id = id, .item_num = offer->num - 1});
}

/// Somebody of the guild gives a piece, or takes one that nobody has missed.
void trade(World& world, Guild& guild) {
    // The guild needs at least one member, or the range would end at -1. A member whose player is
    // connected is left alone, so nothing happens in the name of somebody at the keyboard.
    const p_family_member& m = guild.members[size_t(world.random(0, int(guild.members.size()) - 1))];
    if (world.player(m.role_id) && world.player(m.role_id)->session) return;
    constexpr size_t kFew = 8, kMany = 16;
    // Up to 8 pieces somebody gives, above 16 somebody takes, and between them a coin decides. So
    // left to itself the depot stays at about 8 to 17 pieces.
    if (guild.depot.size() > kMany || (guild.depot.size() > kFew && world.random(0, 1))) {
        const p_goods taken = guild.depot[size_t(world.random(0, int(guild.depot.size()) - 1))];
        std::erase_if(guild.depot, [&](auto& g) { return g.id == taken.id; });
        Guilds::tell(world, guild, m_fmldepot_takeout_toc{.succ = true, .item_id = taken.id});
        return Guilds::note(world, guild, Guilds::TookGoods, m.role_name, {}, &taken);
    }
    // For example 1010004 + 2 * 1000 + 3 = 1012007. Not every sum needs to have a row; without one
    // this turn simply passes.
    const int typeId = (world.random(0, 1) ? 1010004 : 1020004) + world.random(1, 3) * 1000 + world.random(0, 4);
    const auto* item = gameconfig::itemVO[typeId];
    if (!item) return;
    guild.depot.push_back({.id = world.newId(),
                           .typeid_ = typeId,
                           .num = 1,
                           .name = std::string(item->name),
                           .level = item->levelNeed,
                           .current_endurance = item->naijiudu,
                           .endurance = item->naijiudu});
    Guilds::tell(world, guild, m_fmldepot_putin_toc{.succ = true, .item = guild.depot.back()});
    Guilds::note(world, guild, Guilds::GaveGoods, m.role_name, {}, &guild.depot.back());
}

}  // namespace

FAMILY(guildGoods) {
    // Each second a guild with a connected player has one chance in about ninety, so something
    // moves there every minute and a half or so. trade changes the guild but not the list that is
    // walked here.
    Event::everySecond().push_back([](World& w) {
        if (Event::onlyWished) return;
        for (Guild& guild : Guilds::all(w))
            if (std::ranges::any_of(Guilds::present(w, guild), [](Player* p) { return p->session; }) &&
                w.random(0, 90) == 0)
                trade(w, guild);
    });
    // The handlers pass on the client's numbers as they come; donate, exchange and the others do
    // their own checking.
    requests.on<m_family_donate_tos>(
        [&world](Player& p, const m_family_donate_tos& m) { donate(world, p, m.donate_value); });
    requests.on<m_family_exchange_tos>(
        [&world](Player& p, const m_family_exchange_tos& m) { exchange(world, p, m.consume_value); });
    requests.on<m_fmldepot_info_tos>([&world](Player& p, const m_fmldepot_info_tos&) {
        if (const Guild* guild = Guilds::of(world, p)) p.send(m_fmldepot_info_toc{.items = guild->depot});
    });
    requests.on<m_fmldepot_putin_tos>(
        [&world](Player& p, const m_fmldepot_putin_tos& m) { putIn(world, p, m.item_id); });
    requests.on<m_fmldepot_takeout_tos>(
        [&world](Player& p, const m_fmldepot_takeout_tos& m) { takeOut(world, p, m.item_id); });
    requests.on<m_fmldepot_destroy_tos>([&world](Player& p, const m_fmldepot_destroy_tos& m) {
        using Toc = m_fmldepot_destroy_toc;
        if (const char* why = forbidsDestroying(world, p)) return refuse<Toc>(p, why);
        if (destroy(world, p, {m.item_id}).empty()) return refuse<Toc>(p, "该物品已被取走");
        // The guild cannot be null here, since forbidsDestroying has already let him pass.
        tellAll(world, *Guilds::of(world, p), p, Toc{.succ = true, .item_id = m.item_id});
    });
    requests.on<m_fmldepot_destroy_all_tos>([&world](Player& p, const m_fmldepot_destroy_all_tos& m) {
        using Toc = m_fmldepot_destroy_all_toc;
        if (const char* why = forbidsDestroying(world, p)) return refuse<Toc>(p, why);
        // The goods are destroyed while the message is being built, so it lists only the ids that
        // were really there. That list may be empty, and the answer is a success all the same.
        tellAll(world, *Guilds::of(world, p), p, Toc{.succ = true, .item_id_list = destroy(world, p, m.item_id_list)});
    });
    const auto tellShop = [&world](Player& p) {
        if (const Guild* guild = Guilds::of(world, p)) p.send(m_fmlshop_list_toc{.items = offers(p, *guild)});
    };
    Event::whenOther([](Player&) { return shopDay(); }, tellShop);
    // The handler keeps a copy of tellShop, because the local one ends with this function.
    requests.on<m_fmlshop_list_tos>([tellShop](Player& p, const auto&) { tellShop(p); });
    requests.on<m_fmlshop_buy_tos>([&world](Player& p, const m_fmlshop_buy_tos& m) { buy(world, p, m.item_id); });
}
