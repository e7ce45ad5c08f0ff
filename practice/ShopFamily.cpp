#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/shop2.h"
#include "practice/Refusals.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/shop.h"

namespace {
constexpr int kFreeArea = 99901, kMost = 999999;  // a late order of the wings takes 140000 pills at once
/// The daily specials: for everybody, and for three levels of VIP.
constexpr int kSpecials = 6001, kSpecialsVip[] = {0, 1, 3, 5};
bool isSpecials(int shop) { return shop >= kSpecials && shop < kSpecials + int(std::size(kSpecialsVip)); }
bool isLetIn(const Player& p, int shop) {
    return !isSpecials(shop) || p.account->role.attr.super_vip_level >= kSpecialsVip[shop - kSpecials];
}
/// Those and the ones of the growing systems also show what is sold out.
bool showsSoldOut(int shop) { return isSpecials(shop) || shop == 4002 || (shop > 8000 && shop <= 8201); }

const Kept<std::vector<p_goods>> sold{"sold"};  // the last ones can be bought back
constexpr size_t kBuyBack = 8;
const KeptToday<std::map<int, int>> bought{"bought"};  // by offer
const Kept<std::map<int, int>> boughtInAll{"boughtInAll"};
/// What there are few of is sold to whoever comes first; the mystery shop lays out some for everybody.
constexpr int kMystery = 7001;
const KeptToday<std::map<int, int>> stock{"sold of the stock"};  // of the world, by offer
World* server = nullptr;
int soldOf(Player& p, const shop2Row& offer) {
    return offer.shopId == kMystery ? bought(p)[offer.goodsId] : stock(*server)[offer.goodsId];
}
std::map<int, int64_t> saleEnds;
bool isFlashSale(int shop) { return shop >= 9001 && shop <= 9005; }
/// As each tells it: flash sales the seconds that are left, the others the moment.
int64_t endOf(int shop) {
    return isFlashSale(shop) ? std::max<int64_t>(0, saleEnds[shop] - unixTime()) : nextMidnight();
}

Money moneyOf(int currency) {
    return currency == 2   ? Money::Gold
           : currency >= 4 ? Money::BoundGold
           : currency == 3 ? Money::BoundSilver
                           : Money::Silver;
}

int freeCells(const Account& account) {
    return account.bagCells -
           int(std::count_if(account.goods.begin(), account.goods.end(), [](auto& g) { return g.bagid == 1; }));
}

int64_t priceOf(const shop2Row& offer, int num) { return (int64_t(offer.price) * offer.discount * num + 99) / 100; }

void count(Player& p, int goodsId, int num) {
    bought(p)[goodsId] += num, boughtInAll(p)[goodsId] += num, stock(*server)[goodsId] += num;
}
void give(World& world, Player& p, const itemVORow& item, int num, bool bound) {
    for (int left = num, pile = std::max(1, item.diejiaNum); left > 0; left -= pile)
        world.gainItem(p, item.typeid_, std::min(left, pile), bound);
}
bool hasRoom(const Player& p, const itemVORow& item, int num) {
    const int pile = std::max(1, item.diejiaNum);
    return freeCells(*p.account) >= (num + pile - 1) / pile;
}
}  // namespace

int Shops::left(Player& p, const shop2Row& offer) {
    int left = kMost;
    const int today = bought(p)[offer.goodsId];
    if (offer.totalNum) left = std::min(left, offer.totalNum - today);
    if (offer.saleNum) left = std::min(left, offer.saleNum - soldOf(p, offer));
    if (offer.restrictNum) left = std::min(left, offer.restrictNum - boughtInAll(p)[offer.goodsId]);
    return std::max(0, left);
}

Shops::Bought Shops::purchases(Player& p, int goodsId) { return {bought(p)[goodsId], boughtInAll(p)[goodsId]}; }

Shops::Refused Shops::buy(World& world, Player& p, const shop2Row& offer, int num) {
    const auto* item = gameconfig::itemVO[offer.typeId];
    if (!item || num < 1 || num > kMost) return {Refusal::Failed};
    if (isFlashSale(offer.shopId) && !endOf(offer.shopId)) return {Refusal::Failed, "抢购活动已结束"};
    if (const auto season = seasons.find(offer.goodsId); season != seasons.end() && !season->second())
        return {Refusal::Failed, "活动已结束"};
    if (p.account->role.attr.super_vip_level < offer.vip_limit) return {Refusal::Failed, "VIP等级不足，无法购买"};
    const auto changing = offers.find(offer.shopId);
    if (left(p, offer) < num || (changing != offers.end() && !changing->second(p, offer.goodsId)))
        return {Refusal::Failed, "剩余数量不足"};
    if (!hasRoom(p, *item, num)) return {Refusal::BagFull};
    if (const int missing = world.pay(p, moneyOf(offer.currency), priceOf(offer, num))) return {missing};
    count(p, offer.goodsId, num);
    world.countKind(p, "buy", offer.shopId, num);
    give(world, p, *item, num, offer.isBind);
    return {};
}

void Shops::setSaleEnd(int shop, int64_t end) { saleEnds[shop] = end; }

FAMILY(shop) {
    server = &world;
    requests.on<m_shop_items_tos>([](Player& p, const m_shop_items_tos& m) {
        m_shop_items_toc reply{.shop_id = m.shop_id};
        const int64_t end = endOf(m.shop_id);
        if (!end) return p.send(reply);
        for (const auto* offer : gameconfig::shopIds[m.shop_id]) {
            const int left = Shops::left(p, *offer);
            if (left <= 0 && !showsSoldOut(m.shop_id)) continue;
            reply.sale_list.push_back(offer->goodsId);
            reply.amount_list.push_back(left);
            reply.time_list.push_back(end);
            reply.today_bought_list.push_back(bought(p)[offer->goodsId]);
            reply.total_bought_list.push_back(boughtInAll(p)[offer->goodsId]);
        }
        p.send(reply);
    });
    requests.on<m_shop_buy_tos>([&world](Player& p, const m_shop_buy_tos& m) {
        const bool free = m.shop_id == kFreeArea;
        const auto* offer = free ? nullptr : gameconfig::shop3[m.buy_itemid];
        const auto* item = gameconfig::itemVO[offer ? offer->typeId : free ? m.buy_itemid : 0];
        m_shop_buy_toc reply{.shop_id = m.shop_id, .typeid_ = item ? item->typeid_ : 0, .buy_num = m.buy_num};
        const auto refuse = [&](int code, const std::string& why = "") {
            reply.err_code = code, reply.reason = why;
            p.send(reply);
        };
        if (!item || m.buy_num < 1 || m.buy_num > kMost || (offer && offer->shopId != m.shop_id))
            return refuse(Refusal::Failed);
        if (!isLetIn(p, m.shop_id)) return refuse(Refusal::Failed, "VIP等级不足，无法购买");
        if (offer) {
            if (const auto no = Shops::buy(world, p, *offer, m.buy_num)) return refuse(no.code, no.why);
        } else if (hasRoom(p, *item, m.buy_num)) give(world, p, *item, m.buy_num, false);
        else return refuse(Refusal::BagFull);
        p.send(reply);
    });
    requests.on<m_shop_auto_buy_tos>([&world](Player& p, const m_shop_auto_buy_tos& m) {
        const auto refuse = [&](int code, const char* why = "") {
            p.send(m_shop_auto_buy_toc{.err_code = code, .reason = why, .shop_id = m.shop_id});
        };
        if (!isSpecials(m.shop_id)) return refuse(Refusal::Failed);
        if (!isLetIn(p, m.shop_id)) return refuse(Refusal::Failed, "VIP等级不足，无法购买");
        int64_t price = 0;
        for (const auto* offer : gameconfig::shopIds[m.shop_id])
            price += priceOf(*offer, 1) * Shops::left(p, *offer) * 8 / 10;
        if (!price) return refuse(Refusal::Failed, "商品已经售罄");
        if (const int missing = world.pay(p, Money::Gold, price)) return refuse(missing);
        for (const auto* offer : gameconfig::shopIds[m.shop_id]) {
            const int left = Shops::left(p, *offer);
            count(p, offer->goodsId, left);
            if (left) world.give(p, offer->typeId, left, offer->isBind);
        }
        p.send(m_shop_auto_buy_toc{.shop_id = m.shop_id});
    });
    requests.on<m_shop_sale_tos>([&world](Player& p, const m_shop_sale_tos& m) {
        m_shop_sale_toc reply;
        m_goods_update_toc gone;
        for (const int64_t id : m.goods_ids) {
            const p_goods* g = p.account->findGoods(id);
            const auto* item = g && g->bagid == 1 ? gameconfig::itemVO[g->typeid_] : nullptr;
            if (!item || item->sellPrice <= 0) continue;
            reply.sale_goods.push_back(*g);
            reply.get_silver += int64_t(item->sellPrice) * g->num;
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            sold(p).push_back(*g);
            std::erase_if(p.account->goods, [&](auto& o) { return o.id == id; });
        }
        if (gone.goods.empty()) return p.send(m_shop_sale_toc{.err_code = Refusal::Failed});
        if (auto& all = sold(p); all.size() > kBuyBack) all.erase(all.begin(), all.end() - kBuyBack);
        world.gainMoney(p, reply.get_silver);
        p.send(gone);
        p.send(reply);
    });
    requests.on<m_shop_repo_tos>([&world](Player& p, const m_shop_repo_tos& m) {
        auto& mine = sold(p);
        const auto g = std::find_if(mine.begin(), mine.end(), [&](auto& o) { return o.id == m.goods_id; });
        if (g == mine.end()) return p.send(m_shop_repo_toc{.err_code = Refusal::Failed});
        const int cell = p.account->freeCell();
        if (!cell) return p.send(m_shop_repo_toc{.err_code = Refusal::Failed, .reason = "背包已满"});
        if (const int missing =
                world.pay(p, Money::BoundSilver, int64_t(gameconfig::itemVO[g->typeid_]->sellPrice) * g->num * 2))
            return p.send(m_shop_repo_toc{.err_code = missing});
        g->position = cell;
        p.account->goods.push_back(*g);
        mine.erase(g);
        p.send(m_goods_update_toc{.goods = {p.account->goods.back()}});
        p.send(m_shop_repo_toc{});
    });
}
