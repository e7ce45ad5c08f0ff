// The treasure hunt: keys on the way, draws, and the depot in which prizes wait.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/xunbao.h"
#include "practice/Announce.h"
#include "practice/Feasts.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "practice/Tidy.h"
#include "practice/World.h"
#include "proto/hunt.h"
#include "proto/role.h"

namespace {

// Sells draws from a weighted prize table for free turns or keys, and keeps the prizes in a depot
// of their own until the player takes them out. `fetch` checks and charges, calls `draw` for each
// turn, then stores, records and announces the prize and adds points. `takeOut` later moves prizes
// to the bag as far as there is room. Depot and used free turns belong to a player, while the
// record of recent prizes is shared by the whole world.
constexpr int kKey = 20000401, kGoldenKey = 20000402, kPoints = 2, kPointsOfDraw = 50;
constexpr int kFromLevel = 30, kFreeFrom = 6, kFreeDraws = 5;
constexpr int kDepot = 7, kCells = 100;
constexpr size_t kRemembered = 40;

struct Hunt {
    std::vector<p_goods> depot;
    bool hasKeys = false;
};
const Kept<Hunt> hunt{"hunt"};
const KeptToday<int> drawnFree{"free draws"};
const Kept<std::vector<p_hunt_record>> history{"hunt records"};  // of the world

// Free draws begin at `super_vip_level` 6; below it there are none, whatever was used today.
int freeLeft(Player& p) {
    return p.account->role.attr.super_vip_level < kFreeFrom ? 0 : std::max(0, kFreeDraws - drawnFree(p));
}

// A limit of 0 is open to every class, and the grade in the row is the least that he needs.
bool isFor(const Player& p, const xunbaoRow& row) {
    return (!row.category_limit || row.category_limit == p.category) && row.grade <= p.account->role.attr.grade;
}

/// One draw in fifty is a great one: everybody hears of it. On the days of some feasts there are twice as many.
const xunbaoRow* draw(World& world, const Player& p) {
    // Whether the draw is great is rolled first, and weights then compete within that group alone.
    // Changing the weight of a common prize therefore leaves the odds of the great ones as they
    // are.
    const bool isGreat = world.random(1, Feasts::luckyDays(world) ? 25 : 50) == 1;
    const auto weightOf = [&](const xunbaoRow& row) {
        return isFor(p, row) && bool(row.broadcast) == isGreat ? row.weight0 : 0;
    };
    int all = 0;
    for (const auto& row : gameconfig::xunbao.rows()) all += weightOf(row);
    int left = world.random(1, all);
    // Takes weights off the roll until it is used up. With weights 10, 30 and 60 a roll of 35
    // leaves 25, then -5, so the second row wins. Rows of weight 0 are passed over, as the roll
    // starts at 1 or more.
    for (const auto& row : gameconfig::xunbao.rows())
        if ((left -= weightOf(row)) <= 0) return &row;
    return nullptr;
}

/// While a hundred servers celebrate one draw in four brings one of 百服同庆盛世长歌 as well, the last two seldom.
int drawCharacter(World& world) {
    // The shares must add up to `kAll`, or a roll could run past the last character. A roll of 35
    // uses up four shares of 8 and then the first 3, which gives 404105; 40 gives the last,
    // 404108.
    constexpr int kFirst = 404101, kShares[] = {8, 8, 8, 8, 3, 3, 1, 1}, kAll = 40, kOneIn = 4;
    if (!Calendar::now(world, "hundred") || world.random(1, kOneIn) != 1) return 0;
    int left = world.random(1, kAll), character = kFirst;
    for (const int share : kShares) {
        if ((left -= share) <= 0) break;
        ++character;
    }
    return character;
}

// Both the text in `tell` and the gain in `fetch` ask here, so the points promised are the points
// given.
int pointsOfDraw(World& world) { return kPointsOfDraw * (Calendar::now(world, "newyear") ? 2 : 1); }

void tell(World& world, Player& p) {
    const auto lucky = Feasts::luckyDays(world);
    const std::string points = std::to_string(pointsOfDraw(world));
    m_hunt_info_toc info{.free_times = freeLeft(p),
                         .end_time = lucky ? lucky.end() : 0,
                         .advert_tips = (lucky ? "节庆期间，稀世珍宝现世几率<font color='#ffdd67'>翻倍</font>，每次另得"
                                               : "每次探宝必得宝物，并获得") +
                                        ("<font color='#ffdd67'>" + points + "点宝藏积分</font>！"),
                         .history = history(world)};
    // The first suitable row goes to the centre and the next twelve around it. Unlike `isFor` this
    // ignores the grade, so he also sees prizes that he cannot draw yet.
    for (const auto& row : gameconfig::xunbao.rows()) {  // the rarest stand first
        if (row.category_limit && row.category_limit != p.category) continue;
        if (!info.center_item) info.center_item = row.typeid_;
        else if (info.side_items.size() < 12) info.side_items.push_back(row.typeid_);
    }
    p.send(info);
}

void fetch(World& world, Player& p, int times) {
    const auto refuse = [&](const char* why) { p.send(m_hunt_fetch_toc{.err_code = Refusal::Failed, .reason = why}); };
    Hunt& own = hunt(p);
    if (times != 1 && times != 5 && times != 10) return refuse("次数不对");
    if (p.level < kFromLevel) return refuse("宝藏系统30级开放！");
    // Room for all the prizes is required before anything is paid.
    if (int(own.depot.size()) + times > kCells) return refuse("宝藏仓库已满，请先取出物品");
    // Free draws go first, then plain keys, then golden ones: for ten draws with five free and
    // three plain keys, two golden keys are needed.
    const int free = std::min(times, freeLeft(p));
    const int keys = int(std::min<int64_t>(times - free, world.countItems(p, kKey)));
    // The golden keys are taken first because just they can be lacking; the plain ones were
    // counted above. A refusal thus leaves everything as it was.
    if (!world.takeItems(p, kGoldenKey, times - free - keys)) return refuse("宝藏密钥不足");
    world.takeItems(p, kKey, keys);
    drawnFree(p) += free;

    m_hunt_fetch_toc won;
    // Stores a prize and notes it for the answer; `item` and `num` must grow together, as they are
    // matched by position.
    const auto keep = [&](int typeId, int num, std::string_view name) {
        const auto* item = gameconfig::itemVO[typeId];
        own.depot.push_back({.id = world.newId(),
                             .typeid_ = typeId,
                             .num = num,
                             .bind = item && item->bind,
                             .bagid = kDepot,
                             .name = std::string(name)});
        won.item.push_back(typeId);
        won.num.push_back(num);
    };
    for (int i = 0; i < times; ++i) {
        const xunbaoRow* prize = draw(world, p);
        if (!prize) continue;
        keep(prize->typeid_, prize->num, prize->item_name);
        const auto* character = gameconfig::itemVO[drawCharacter(world)];
        // The extra one may not take the room of prizes still to come. For ten draws into a depot
        // of 90, the first prize makes 91, and 91 + 10 is over 100, so it is left out; from 89 it
        // just fits.
        if (character && int(own.depot.size()) + times - i <= kCells) keep(character->typeid_, 1, character->name);
        auto& log = history(world);
        // The newest stands first, so cutting the end off drops the oldest.
        log.insert(log.begin(), {p.id, p.name, prize->typeid_, prize->num, 1});
        if (log.size() > kRemembered) log.resize(kRemembered);
        if (prize->broadcast) announce(world, p, 283, {std::to_string(prize->typeid_)});
    }
    if (times > free) world.count(p, "hunt", times - free);  // gifts are for who brings keys
    // Points come for free draws too: ten draws bring 500, or 1000 at new year.
    gainScore(p, kPoints, pointsOfDraw(world) * times);
    p.send(won);
}

void takeOut(World& world, Player& p, const std::vector<int64_t>& ids) {
    m_hunt_depot_update_toc out;
    auto& depot = hunt(p).depot;
    for (const int64_t id : ids) {
        // Searched anew for each id, because erasing moves the others. An id that is sent twice is
        // not found the second time.
        const auto goods = std::ranges::find(depot, id, &p_goods::id);
        // The room is asked for each time, as every prize given may fill the bag. What does not
        // fit stays in the depot, and the rest still succeeds.
        if (goods == depot.end() || !p.account->freeCell()) continue;
        world.give(p, goods->typeid_, goods->num, goods->bind);
        // Has to come before the erase, after which `goods` no longer points at this prize.
        out.goods.push_back(*goods);
        depot.erase(goods);
    }
    if (out.goods.empty()) return p.send(m_hunt_depot_fetch_toc{.err_code = Refusal::Failed, .reason = "背包已满"});
    p.send(m_hunt_depot_fetch_toc{});
    p.send(out);
}

void giveKeys(World& world, Player& p) {
    // The exchange stands last, so a player below level 30 is not marked and gets his keys when he
    // rises.
    if (!p.account || p.level < kFromLevel || std::exchange(hunt(p).hasKeys, true)) return;
    writeLetter(world, p.name, "宝藏开启", "寻宝阁的大门已为你敞开，先送你五把密钥试试手气。", {{kKey, 5}});
}

/// He wears the weapon that his points exchange for the best one of his rebirth.
void dressForExchange(World& world, Player& p) {
    const auto worn = std::ranges::find(p.account->goods, 101, &p_goods::loadposition);
    if (worn == p.account->goods.end()) return;
    const npcExchangeRow* best = nullptr;
    // The last suitable row wins, so the rows should rise in worth. The size is tested because
    // `deduct2[1]` is read below.
    for (const auto* row : gameconfig::npcExchangeConfig["6_1"])
        if (row->category == p.category && row->jingjie <= p.account->role.attr.grade && row->deduct2.size() > 1)
            best = row;
    if (!best) return;
    const auto* item = gameconfig::itemVO[best->deduct2[1]];
    if (!item) return;
    // Changes the worn weapon in place, so it keeps its id and its position; its endurance is
    // filled to that of the new type.
    worn->typeid_ = item->typeid_;
    worn->name = item->name;
    worn->current_endurance = worn->endurance = item->naijiudu;
    p.send(m_equip_update_toc{.equips = {*worn}});
    world.showStrength(p);
    // Gives him the very points that the exchange asks for.
    gainScore(p, kPoints, best->deduct1[1]);
}

}  // namespace

FAMILY(hunt) {
    world.onEnter.push_back([&world](Player& p) { giveKeys(world, p); });
    world.onRise.push_back([&world](Player& p) { giveKeys(world, p); });
    world.onKill.push_back([&world](Player& p, int typeId) {
        constexpr int kBoss = 6;
        const auto* beast = gameconfig::monsterVO[typeId];
        // The roll stands last, so it is made just for beasts and players that qualify; one such
        // kill in four drops a key.
        if (beast && beast->type == 1 && beast->displayColor >= kBoss && p.level >= kFromLevel &&
            world.random(1, 4) == 1)
            world.drop(*p.map, p.tile, kKey, 1, false, p.id);
    });
    requests.on<m_hunt_info_tos>([&world](Player& p, const m_hunt_info_tos&) { tell(world, p); });
    requests.on<m_hunt_fetch_tos>([&world](Player& p, const m_hunt_fetch_tos& m) { fetch(world, p, m.num); });
    requests.on<m_hunt_depot_info_tos>([](Player& p, const m_hunt_depot_info_tos&) {
        p.send(m_hunt_depot_info_toc{.depot_num = kCells, .goods_lst = hunt(p).depot});
    });
    requests.on<m_hunt_depot_tidy_tos>([](Player& p, const m_hunt_depot_tidy_tos&) {
        p.send(m_hunt_depot_tidy_toc{.goods_list = tidy(hunt(p).depot, kDepot)});
    });
    requests.on<m_hunt_depot_fetch_tos>(
        [&world](Player& p, const m_hunt_depot_fetch_tos& m) { takeOut(world, p, m.goodsid); });
}
COMMAND(successor) { dressForExchange(world, p); }
