// The warehouse of each player. Members use it from anywhere, the others beside its keeper.
#include <algorithm>

#include "gameconfig/depotExtend.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/itemVO.h"
#include "practice/Refusals.h"
#include "practice/Tidy.h"
#include "practice/World.h"
#include "proto/depot.h"
#include "proto/goods.h"

namespace {

constexpr int kBag = 1, kDepot = 6, kKeeper = 10000217, kMember = 3, kNear = 8;
constexpr int kExtension = 20000201, kLastCell = 105;

struct Depot {
    int cells = 15;
    std::vector<p_goods> goods;
};
const Kept<Depot> depot{"depot"};

bool isServed(const Player& p) {
    if (p.account->role.attr.super_vip_level >= kMember) return true;
    const auto& people = gameconfig::elementmapnpc[p.map->id];
    return std::any_of(people.begin(), people.end(), [&](auto* npc) {
        return npc->id == kKeeper && distance({npc->tx, npc->ty}, p.tile) <= kNear;
    });
}
constexpr const char* kFar = "请到仓库保管员处存取物品";

/// The wanted cell, or the first free one when something else came there meanwhile; 0: full.
int cellFor(const Depot& d, int wanted) {
    const auto isFree = [&](int cell) {
        return std::none_of(d.goods.begin(), d.goods.end(), [&](auto& g) { return g.position == cell; });
    };
    if (wanted >= 1 && wanted <= d.cells && isFree(wanted)) return wanted;
    for (int cell = 1; cell <= d.cells; ++cell)
        if (isFree(cell)) return cell;
    return 0;
}

/// Out of one store and into the other; what is left behind tells the client which cell is empty now.
void move(Player& p, std::vector<p_goods>& from, std::vector<p_goods>& to, int64_t id, int bagid, int cell) {
    const auto it = std::find_if(from.begin(), from.end(), [&](auto& g) { return g.id == id; });
    p_goods goods = *it, gone = *it;
    from.erase(it);
    gone.num = 0;
    goods.bagid = bagid, goods.position = cell;
    to.push_back(goods);
    if (bagid == kBag) p.send(m_goods_update_toc{.goods = {goods}});
    p.send(m_depot_swap_toc{.goods1 = gone, .goods2 = goods});
}

}  // namespace

FAMILY(depot) {
    requests.on<m_depot_info_tos>([](Player& p, const m_depot_info_tos&) {
        if (!isServed(p)) return p.send(m_depot_info_toc{.err_code = Refusal::Failed, .reason = kFar});
        p.send(m_depot_info_toc{.depot_num = depot(p).cells, .goods_lst = depot(p).goods});
    });
    requests.on<m_depot_swap_tos>([](Player& p, const m_depot_swap_tos& m) {
        const auto refuse = [&](const char* why) {
            p.send(m_depot_swap_toc{.err_code = Refusal::Failed, .reason = why});
        };
        if (!isServed(p)) return refuse(kFar);
        Depot& d = depot(p);
        Account& account = *p.account;
        if (m.tbagid == kDepot) {
            const p_goods* goods = account.findGoods(m.goodsid);
            const auto* item = goods ? gameconfig::itemVO[goods->typeid_] : nullptr;
            if (!item || goods->bagid != kBag || goods->loadposition) return refuse("物品不存在");
            if (item->canDepot != 1) return refuse("该物品不能放入仓库");
            const int cell = cellFor(d, m.position);
            if (!cell) return refuse("仓库已满");
            return move(p, account.goods, d.goods, m.goodsid, kDepot, cell);
        }
        const bool isThere = std::any_of(d.goods.begin(), d.goods.end(), [&](auto& g) { return g.id == m.goodsid; });
        if (!isThere) return refuse("物品不存在");
        const bool fits = m.position >= 1 && m.position <= account.bagCells && !account.inCell(m.position);
        const int cell = fits ? m.position : account.freeCell();
        if (!cell) return refuse("背包已满");
        move(p, d.goods, account.goods, m.goodsid, kBag, cell);
    });
    requests.on<m_depot_tidy_tos>([](Player& p, const m_depot_tidy_tos&) {
        p.send(m_depot_tidy_toc{.goods_list = tidy(depot(p).goods, kDepot)});
    });
    requests.on<m_depot_extend_tos>([&world](Player& p, const m_depot_extend_tos& m) {
        Depot& d = depot(p);
        if (m.depot_num <= d.cells || m.depot_num > kLastCell)
            return p.send(m_depot_extend_toc{.err_code = Refusal::Failed, .reason = "无法扩展仓库"});
        int gold = 0, items = 0;
        for (int cell = d.cells + 1; cell <= m.depot_num; ++cell)
            if (const auto* row = gameconfig::depotExtend[(cell + 4) / 5])
                gold += row->needGold, items += row->needItem;
        if (!world.takeItems(p, kExtension, items))
            if (const int missing = world.pay(p, Money::Gold, gold))
                return p.send(m_depot_extend_toc{.err_code = missing});
        d.cells = m.depot_num;
        p.send(m_depot_extend_toc{.depot_num = d.cells});
    });
}
