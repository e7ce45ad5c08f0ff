#include <algorithm>
#include <cmath>

#include "gameconfig/itemVO.h"
#include "gameconfig/shop2.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/shop.h"

namespace {
constexpr int kFreeArea = 99901, kMost = 1000, kDay = 86400;
constexpr int kNoGold = 4, kNoSilver = 5, kNoBoundGold = 21, kImpossible = 1401;

/// What somebody sold and bought since the world began.
struct Trade {
    std::vector<p_goods> sold;  // the last one can be bought back first
    std::map<int, int> bought;  // by offer
};

/// Takes the price in its currency, bound coins before others; what is missing, or 0.
int pay(Player& p, int currency, int64_t price) {
    auto& money = p.account->role.attr;
    const auto take = [&](int64_t& purse, int code, int64_t amount) {
        if (amount <= 0) return;
        purse -= amount;
        p.send(m_role2_attr_change_toc{.roleid = p.id, .changes = {{.change_type = code, .new_value = purse}}});
    };
    if (currency == 2) {
        if (money.gold < price) return kNoGold;
        take(money.gold, 8, price);
    } else if (currency >= 4) {
        if (money.gold_bind < price) return kNoBoundGold;
        take(money.gold_bind, 9, price);
    } else {
        const int64_t bound = currency == 3 ? std::min(money.silver_bind, price) : 0;
        if (money.silver < price - bound) return kNoSilver;
        take(money.silver_bind, 7, bound);
        take(money.silver, 6, price - bound);
    }
    return 0;
}

int freeCells(const Account& account) {
    return account.bagCells -
           int(std::count_if(account.goods.begin(), account.goods.end(), [](auto& g) { return g.bagid == 1; }));
}

int64_t priceOf(const shop2Row& offer, int num) {
    return int64_t(std::ceil(offer.discount / 100.0 * offer.price * num));
}

int leftOf(const shop2Row& offer, Trade& trade) {
    const int most = offer.restrictNum ? offer.restrictNum : offer.saleNum;
    return most ? most - trade.bought[offer.goodsId] : kMost;
}
}  // namespace

FAMILY(shop) {
    const auto trades = std::make_shared<std::map<int64_t, Trade>>();
    requests.on<m_shop_items_tos>([trades](Player& p, const m_shop_items_tos& m) {
        m_shop_items_toc reply{.shop_id = m.shop_id};
        for (const auto* offer : gameconfig::shopIds[m.shop_id]) {
            const int left = leftOf(*offer, (*trades)[p.id]);
            if (left <= 0) continue;
            reply.sale_list.push_back(offer->goodsId);
            reply.amount_list.push_back(left);
            reply.time_list.push_back((unixTime() / kDay + 1) * kDay);
        }
        p.send(reply);
    });
    requests.on<m_shop_buy_tos>([&world, trades](Player& p, const m_shop_buy_tos& m) {
        const bool free = m.shop_id == kFreeArea;
        const auto* offer = free ? nullptr : gameconfig::shop3[m.buy_itemid];
        const auto* item = gameconfig::itemVO[offer ? offer->typeId : free ? m.buy_itemid : 0];
        m_shop_buy_toc reply{.shop_id = m.shop_id, .typeid_ = item ? item->typeid_ : 0, .buy_num = m.buy_num};
        const auto refuse = [&](int code, const char* why = "") {
            reply.err_code = code, reply.reason = why;
            p.send(reply);
        };
        if (!item || m.buy_num < 1 || m.buy_num > kMost || (offer && offer->shopId != m.shop_id))
            return refuse(kImpossible);
        int& bought = (*trades)[p.id].bought[m.buy_itemid];
        const int pile = std::max(1, item->diejiaNum), piles = (m.buy_num + pile - 1) / pile;
        if (offer && leftOf(*offer, (*trades)[p.id]) < m.buy_num) return refuse(kImpossible, "剩余数量不足");
        if (freeCells(*p.account) < piles) return refuse(kImpossible, "背包已满");
        if (offer)
            if (const int missing = pay(p, offer->currency, priceOf(*offer, m.buy_num))) return refuse(missing);
        bought += m.buy_num;
        for (int left = m.buy_num; left > 0; left -= pile) world.gainItem(p, item->typeid_, std::min(left, pile));
        p.send(reply);
    });
    requests.on<m_shop_sale_tos>([&world, trades](Player& p, const m_shop_sale_tos& m) {
        m_shop_sale_toc reply;
        m_goods_update_toc gone;
        for (const int64_t id : m.goods_ids) {
            const p_goods* g = p.account->findGoods(id);
            const auto* item = g && g->bagid == 1 ? gameconfig::itemVO[g->typeid_] : nullptr;
            if (!item || item->sellPrice <= 0) continue;
            reply.sale_goods.push_back(*g);
            reply.get_silver += int64_t(item->sellPrice) * g->num;
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            (*trades)[p.id].sold.push_back(*g);
            std::erase_if(p.account->goods, [&](auto& o) { return o.id == id; });
        }
        if (gone.goods.empty()) return p.send(m_shop_sale_toc{.err_code = kImpossible});
        world.gainMoney(p, reply.get_silver);
        p.send(gone);
        p.send(reply);
    });
    requests.on<m_shop_repo_tos>([trades](Player& p, const m_shop_repo_tos& m) {
        auto& sold = (*trades)[p.id].sold;
        const auto g = std::find_if(sold.begin(), sold.end(), [&](auto& o) { return o.id == m.goods_id; });
        if (g == sold.end()) return p.send(m_shop_repo_toc{.err_code = kImpossible});
        const int cell = p.account->freeCell();
        if (!cell) return p.send(m_shop_repo_toc{.err_code = kImpossible, .reason = "背包已满"});
        if (const int missing = pay(p, 3, int64_t(gameconfig::itemVO[g->typeid_]->sellPrice) * g->num * 2))
            return p.send(m_shop_repo_toc{.err_code = missing});
        g->position = cell;
        p.account->goods.push_back(*g);
        sold.erase(g);
        p.send(m_goods_update_toc{.goods = {p.account->goods.back()}});
        p.send(m_shop_repo_toc{});
    });
}
