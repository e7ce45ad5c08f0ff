// The market: offers of the wanderers beside those of players, and somebody who buys what is worth its price.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/market.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/shop2.h"
#include "practice/Giving.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/goods.h"
#include "proto/stall.h"
#include "proto/system.h"

namespace {

constexpr int kPage = 10, kPerType = 3, kMostOfOne = 12, kCoins = 210;
constexpr int kDay = 86400, kUntilSold = 12;

struct Till {
    int64_t income = 0;
    std::vector<p_stall_log> log;  // the newest first
};
const Kept<std::vector<p_stall_goods>> market{"market"};
const Kept<std::map<int64_t, Till>> tills{"market tills"};  // by role

/// What a system has grown to, or a look, is an item without ever lying in a bag. Nobody sells gold for gold; nor, for the
/// little that others pay, a pack with more in it, a month card or a title.
bool isTradable(const itemVORow& item) {
    static constexpr int kGrown[] = {123, 124, 125, 140, 169, 170, 171}, kDear[] = {205, 206, 244, 248};
    const int kind = item.kind;
    const bool isStep = std::ranges::count(kGrown, kind) && item.typeid_ / 10000 == kind;
    const bool isDear = std::ranges::count(kDear, kind) || (kind == kCoins && item.magic > 0);
    return !item.bind && !isStep && !isDear && !(kind >= 501 && kind <= 505) && !(kind >= 601 && kind <= 604);
}

/// The class of its market that a thing belongs to.
int marketType(const itemVORow& item) {
    static constexpr int kPlaces[] = {1, 2, 3, 4, 5, 6, 7, 7, 8, 8};  // of kinds 101 to 110
    const int kind = item.kind;
    if (kind >= 101 && kind <= 110) return (item.category_limit ? item.category_limit : 6) * 1000 + kPlaces[kind - 101];
    if (kind >= 188 && kind <= 197) return 6101;
    if (kind >= 803 && kind <= 806) return 6102;
    if (kind >= 901 && kind <= 906) return 6103;
    if (kind == 399) return 5011;
    if (const int books = item.typeid_ / 1000; books == 2111 || books == 2113) return 5010;  // pages of skills
    if (kind == kCoins) return 4002;
    if (kind == 286) return 8000 + std::clamp(item.typeid_ / 1000 % 10, 1, 7);
    if (kind >= 413 && kind <= 417) return 8008;
    if (kind == 228) return 404;
    if (kind == 201 || kind == 203 || kind == 240) return 9101;
    return item.name == "书页" ? 5010 : 4001;
}

/// What traders and the mall ask for a hundred pieces that can be sold again, in gold.
const std::map<int, int64_t>& pricesElsewhere() {
    static const auto all = [] {
        constexpr int kForGold = 2, kSilverOfGold = 10000;
        std::map<int, int64_t> prices;
        const auto add = [&prices](int typeId, int64_t price) {
            int64_t& known = prices.try_emplace(typeId, price).first->second;
            known = std::min(known, price);
        };
        for (const auto& offer : gameconfig::shop2.rows())
            if (offer.currency == kForGold && !offer.isBind) add(offer.typeId, int64_t(offer.price) * offer.discount);
        for (const auto* offer : gameconfig::npcExchangeConfig["2_8"])
            add(offer->exchangeId, int64_t(offer->deduct1[1]) * 100 / kSilverOfGold);
        return prices;
    }();
    return all;
}
/// What one would pay for so many: half of what they cost elsewhere at most. Whoever sells here asks for more, so nobody
/// lives on buying and selling the same thing.
int64_t worth(const itemVORow& item, int64_t num) {
    const int64_t own = num * (2 + int64_t(item.color) * item.color * (1 + item.levelNeed / 20 + item.gradeNeed));
    const auto price = pricesElsewhere().find(item.typeid_);
    return price == pricesElsewhere().end() ? own : std::min(own, price->second * num / 200);
}

const std::map<int, std::vector<const itemVORow*>>& goodsByType() {
    static const auto all = [] {
        std::map<int, std::vector<const itemVORow*>> types;
        for (const auto& item : gameconfig::itemVO.rows())
            if (isTradable(item) && item.color > 0 && !item.name.empty()) types[marketType(item)].push_back(&item);
        return types;
    }();
    return all;
}

const Player* wanderer(World& world) {
    std::vector<const Player*> all;
    for (auto& p : world.players)
        if (!p->session) all.push_back(p.get());
    return all.empty() ? nullptr : all[size_t(world.random(0, int(all.size()) - 1))];
}

p_stall_goods offerOf(World& world, const itemVORow& item) {
    const Player* seller = wanderer(world);
    const int num = item.diejiaNum > 1 ? world.random(1, std::min(20, item.diejiaNum)) : 1;
    const int64_t id = world.newId();
    const int lasts = world.random(0, 19) ? world.random(3600, kDay) : world.random(60, 300);
    return {id,
            seller ? seller->id : 1,
            {.id = id, .typeid_ = item.typeid_, .num = num, .name = std::string(item.name)},
            std::max<int64_t>(1, worth(item, num) * world.random(120, 200) / 100),
            num,
            unixTime() + lasts};
}

/// Old offers go, and every class of goods has some new ones.
std::vector<p_stall_goods>& stocked(World& world) {
    auto& offers = market(world);
    std::map<int, int> there;
    std::erase_if(offers, [&](auto& o) {
        const bool isOfWorld = !tills(world).contains(o.owner_id);
        const auto* item = gameconfig::itemVO[o.detail.typeid_];
        return isOfWorld && (o.expiration <= unixTime() || !item || !isTradable(*item));
    });
    for (const auto& o : offers)
        if (const auto* item = gameconfig::itemVO[o.detail.typeid_]) ++there[marketType(*item)];
    for (const auto& [type, goods] : goodsByType())
        for (int n = there[type]; n < kPerType; ++n)
            offers.push_back(offerOf(world, *goods[size_t(world.random(0, int(goods.size()) - 1))]));
    return offers;
}

void sell(World& world, const p_stall_goods& offer, const std::string& buyer) {
    Till& till = tills(world)[offer.owner_id];
    const auto* item = gameconfig::itemVO[offer.detail.typeid_];
    till.income += offer.price;
    till.log.insert(till.log.begin(), {unixTime(), buyer, offer.price, 2, offer.num, std::string(item->name),
                                       offer.detail.ronglian, offer.detail.shenhua_level, item->color});
    if (till.log.size() > 30) till.log.resize(30);
}

/// What a player offers at a fair price finds its buyer while nobody looks.
void settle(World& world, const Player& p) {
    tills(world)[p.id];  // from now on he is a trader
    std::erase_if(market(world), [&](auto& o) {
        const auto* item = gameconfig::itemVO[o.detail.typeid_];
        const bool isSold = o.owner_id == p.id && item && o.expiration > unixTime() &&
                            o.expiration - kDay + kUntilSold <= unixTime() && o.price <= worth(*item, o.num);
        const Player* buyer = isSold ? wanderer(world) : nullptr;
        if (buyer) sell(world, o, buyer->name);
        return buyer != nullptr;
    });
}

bool passes(const p_stall_goods& offer, const m_stall_search_tos& m) {
    constexpr int kByKind = 1;
    const auto* item = gameconfig::itemVO[offer.detail.typeid_];
    const auto& wanted = m.search_type == kByKind ? m.type_ids : m.item_types;
    const int what = m.search_type == kByKind ? offer.detail.typeid_ : item ? marketType(*item) : 0;
    return item && offer.expiration > unixTime() && std::find(wanted.begin(), wanted.end(), what) != wanted.end() &&
           (m.color_filter < 0 || item->color == m.color_filter) &&
           (m.grade_filter < 0 || item->gradeNeed == m.grade_filter) &&
           (m.level_filter < 0 || item->levelNeed / 10 * 10 == m.level_filter);
}

/// Into the bag, as it is. False: it has no room.
bool hand(Player& p, p_goods goods) {
    const int cell = p.account->freeCell();
    if (!cell) return false;
    goods.bagid = 1, goods.position = cell;
    p.account->goods.push_back(goods);
    p.send(m_goods_update_toc{.goods = {goods}});
    return true;
}

auto mine(World& world, const Player& p, int64_t id) {
    auto& offers = market(world);
    return std::find_if(offers.begin(), offers.end(), [&](auto& o) { return o.id == id && o.owner_id == p.id; });
}

std::vector<p_stall_goods> offersOf(World& world, const Player& p) {
    std::vector<p_stall_goods> own;
    std::ranges::copy_if(market(world), std::back_inserter(own), [&](auto& o) { return o.owner_id == p.id; });
    return own;
}

}  // namespace

FAMILY(stall) {
    requests.on<m_stall_search_tos>([&world](Player& p, const m_stall_search_tos& m) {
        settle(world, p);
        std::vector<p_stall_goods> found;
        for (const auto& offer : stocked(world))
            if (passes(offer, m)) found.push_back(offer);
        std::stable_sort(found.begin(), found.end(), [&](auto& a, auto& b) {
            const int64_t first = a.price * b.num, second = b.price * a.num;
            return m.is_reverse ? first > second : first < second;
        });
        m_stall_search_toc reply{.total_page = (int(found.size()) + kPage - 1) / kPage};
        reply.cur_page = std::clamp(m.page, 1, std::max(1, reply.total_page));
        const size_t from = size_t(reply.cur_page - 1) * kPage;
        for (size_t i = from; i < std::min(found.size(), from + kPage); ++i) reply.goods_list.push_back(found[i]);
        p.send(reply);
    });
    requests.on<m_stall_buy_goods_tos>([&world](Player& p, const m_stall_buy_goods_tos& m) {
        auto& offers = market(world);
        const auto offer = std::find_if(offers.begin(), offers.end(),
                                        [&](auto& o) { return o.id == m.id && o.owner_id == m.role_id; });
        if (offer == offers.end() || offer->expiration <= unixTime())
            return p.send(m_stall_buy_goods_toc{.error_code = Refusal::Failed, .reason = "该商品已售出或已下架"});
        if (offer->owner_id == p.id)
            return p.send(m_stall_buy_goods_toc{.error_code = Refusal::Failed, .reason = "不能购买自己的商品"});
        if (!p.account->freeCell())
            return p.send(m_stall_buy_goods_toc{.error_code = Refusal::Failed, .reason = "背包已满"});
        if (const int missing = world.pay(p, Money::Gold, offer->price))
            return p.send(m_stall_buy_goods_toc{.error_code = missing});
        const p_stall_goods sold = *offer;
        offers.erase(offer);
        hand(p, sold.detail);
        p.send(m_stall_buy_goods_toc{});
        if (!tills(world).contains(sold.owner_id)) return;
        sell(world, sold, p.name);
        if (const Player* seller = world.player(sold.owner_id)) {
            seller->send(m_stall_visit_toc{.role_id = seller->id, .goods_list = offersOf(world, *seller)});
            seller->send(m_common_error_toc{.error_str = "您的" +
                                                         std::string(gameconfig::itemVO[sold.detail.typeid_]->name) +
                                                         "已售出，请到市场提取收益"});
        }
    });
    requests.on<m_stall_mystall_tos>([&world](Player& p, const m_stall_mystall_tos&) {
        settle(world, p);
        p.send(m_stall_mystall_toc{.goods_list = offersOf(world, p)});
    });
    requests.on<m_stall_add_goods_tos>([&world](Player& p, const m_stall_add_goods_tos& m) {
        const auto refuse = [&](const char* why) { p.send(m_stall_add_goods_toc{Refusal::Failed, why}); };
        settle(world, p);
        const p_goods* goods = p.account->findGoods(m.goods_id);
        if (!goods || goods->bagid != 1 || m.num != goods->num || m.price < 1 || m.price > 999999)
            return refuse("物品无法上架");
        if (goods->bind) return refuse("绑定物品无法上架");
        const auto& offers = market(world);
        if (std::count_if(offers.begin(), offers.end(), [&](auto& o) { return o.owner_id == p.id; }) >= kMostOfOne)
            return refuse("摊位已满");
        p_goods given = *goods;
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == given.id; });
        p.send(m_goods_update_toc{.goods = {{.id = given.id, .typeid_ = given.typeid_}}});
        market(world).push_back({world.newId(), p.id, given, m.price, given.num, unixTime() + kDay});
        p.send(m_stall_add_goods_toc{});
    });
    requests.on<m_stall_del_goods_tos>([&world](Player& p, const m_stall_del_goods_tos& m) {
        const auto offer = mine(world, p, m.id);
        if (offer == market(world).end()) return p.send(m_stall_del_goods_toc{Refusal::Failed, "该商品已售出"});
        if (!hand(p, offer->detail)) return p.send(m_stall_del_goods_toc{Refusal::Failed, "背包已满"});
        market(world).erase(offer);
        p.send(m_stall_del_goods_toc{});
    });
    requests.on<m_stall_change_price_tos>([&world](Player& p, const m_stall_change_price_tos& m) {
        const auto offer = mine(world, p, m.id);
        if (offer == market(world).end() || m.price < 1 || m.price > 999999)
            return p.send(m_stall_change_price_toc{Refusal::Failed, "该商品已售出"});
        offer->price = m.price;
        offer->id = world.newId();  // whoever agrees to the old price finds nothing
        offer->expiration = unixTime() + kDay;
        p.send(m_stall_change_price_toc{});
    });
    requests.on<m_stall_broadcast_tos>([&world](Player& p, const m_stall_broadcast_tos& m) {
        const auto offer = mine(world, p, m.id);
        if (offer == market(world).end()) return;
        const auto* item = gameconfig::itemVO[offer->detail.typeid_];
        world.tell(m_chat_in_channel_toc{
            .succ = true,
            .channel_sign = "channel_world",
            .role_info = {.roleid = p.id, .rolename = p.name, .category = p.category, .head = p.category * 10 + p.sex},
            .msg = "市场出售<u><a href='event:link_vip_211_" + std::to_string(item->typeid_) +
                   "'><font color='#23f58b'>[" + std::string(item->name) + "]，仅需" + std::to_string(offer->price) +
                   "元宝</font></a></u>！"});
    });
    requests.on<m_stall_sale_info_tos>([&world](Player& p, const m_stall_sale_info_tos&) {
        settle(world, p);
        const Till& till = tills(world)[p.id];
        p.send(m_stall_sale_info_toc{.gold_income = till.income, .log_list = till.log});
    });
    requests.on<m_stall_fetch_profit_tos>([&world](Player& p, const m_stall_fetch_profit_tos&) {
        Till& till = tills(world)[p.id];
        if (!till.income) return p.send(m_stall_fetch_profit_toc{Refusal::Failed, "当前没有可提取的收益"});
        world.gain(p, Money::Gold, std::exchange(till.income, 0));
        p.send(m_stall_fetch_profit_toc{});
    });
    // the pearl of the mall: newcomers get to where the market is open
    constexpr int kPearl = 22800107;
    Giving::ways()[kPearl] = [&world](Player& p, const itemVORow&, const m_item_use_tos& m) {
        constexpr int kLevels = 10, kTop = 160;
        const auto& now = p.account->role.attr;
        if (now.level >= kTop) return "您已达到160级，无法再使用";
        world.setLevel(p, std::min(kTop, now.level + kLevels * m.usenum), now.exp);  // what he had gathered stays his
        return "";
    };
}
