// Magic seals: the next grade, other luck, and stones for those that nobody wears.
#include "gameconfig/itemVO.h"
#include "gameconfig/moyinVO.h"
#include "gamecore/common/goods/SealLuck.h"
#include "practice/Growth.h"
#include "practice/Pieces.h"
#include "practice/Seals.h"
#include "proto/moyin.h"

namespace {

// Lets players upgrade, recast and recycle magic seals, and adds the worn ones to their strength.
// Each request finds its seals by id and answers with an error code or a refusal text when it
// cannot go on. Upgrade and recast take their price first and then change the seal in place, so it
// keeps its id; recycle removes seals and hands out stones. Worn seals count through the hook in
// world.strength, and a count event gives a first set.
constexpr int kSystem = 10, kFirstSlot = 803, kLastSlot = 806;

// Null both for a missing seal and for goods without a row in moyinVO, so callers answer
// NoSuchItem to either with one test.
const moyinVORow* rowOf(const p_goods* seal) { return seal ? gameconfig::moyinVO[seal->typeid_] : nullptr; }

void upgrade(World& world, Player& p, int64_t id) {
    const auto* row = rowOf(p.account->findGoods(id));
    if (!row) return p.send(m_moyin_upgrade_toc{.err_code = Refusal::NoSuchItem});
    if (!row->next_grade) return refusePiece(p, "魔印已达到最高阶");
    const Reward& cost = row->upgrade_cost.front();
    // Only counts the stones. They are taken after the gold has been paid, so a player short of
    // gold keeps them.
    if (world.countItems(p, cost.id) < cost.count) return refusePiece(p, "魔印石不足");
    if (const int why = world.pay(p, Money::AnyGold, row->gold)) return p.send(m_moyin_upgrade_toc{.err_code = why});
    world.takeItems(p, cost.id, cost.count);
    p_goods& seal = *p.account->findGoods(id);  // the bag has moved
    const auto& next = *gameconfig::itemVO[row->next_grade];
    seal.typeid_ = next.typeid_;
    seal.name = next.name;
    // Binding only ever gets stricter: a bound seal stays bound even if the next grade is not.
    seal.bind = seal.bind || next.bind;
    seal.moyin_attr_list = GameUtil::getSealLuck(next.typeid_, seal.moyin_attr_list);
    tellPiece(p, seal);
    p.send(m_moyin_upgrade_toc{});
    world.showStrength(p);
}

void recast(World& world, Player& p, int64_t id) {
    const auto* row = rowOf(p.account->findGoods(id));
    if (!row) return p.send(m_moyin_recast_toc{.err_code = Refusal::NoSuchItem});
    const Reward& cost = row->recast_cost.front();
    if (!world.takeItems(p, cost.id, cost.count)) return refusePiece(p, "魔印石不足");
    p_goods& seal = *p.account->findGoods(id);
    seal.moyin_attr_list = newSealLuck(world, *gameconfig::moyin_attr[seal.typeid_]);
    tellPiece(p, seal);
    p.send(m_moyin_recast_toc{.new_equip = seal});
    world.showStrength(p);
}

void recycle(World& world, Player& p, const std::vector<int64_t>& ids) {
    std::vector<Reward> stones;
    m_goods_update_toc gone;
    for (const int64_t id : ids) {
        const p_goods* seal = p.account->findGoods(id);
        const auto* row = rowOf(seal);
        // An id listed twice pays once, since the first pass has erased its seal and the second
        // finds none.
        if (!row || seal->bagid != 1 || row->recycle.empty()) continue;
        stones.push_back(row->recycle.front());
        gone.goods.push_back({.id = id, .typeid_ = seal->typeid_});
        // The pointer in seal must not be used after this erase, so the stones and the notice are
        // collected before it.
        std::erase_if(p.account->goods, [id](auto& g) { return g.id == id; });
    }
    if (stones.empty()) return p.send(m_moyin_recycle_toc{.err_code = Refusal::NoSuchItem});
    p.send(gone);
    world.give(p, stones);
    p.send(m_moyin_recycle_toc{});
}

void addSeals(Player& p, p_role_fight& f) {
    for (const p_goods& g : p.account->goods) {
        const auto* row =
            g.loadposition >= kFirstSlot && g.loadposition <= kLastSlot ? gameconfig::moyin_attr[g.typeid_] : nullptr;
        if (!row) continue;
        // Magic and daoshu share one field and only the larger counts: 30 and 45 add 45, not 75.
        f.max_attack += row->max_attack, f.max_magic += std::max(row->max_magic, row->max_daoshu);
        f.defence += row->defence, f.magic_defence += row->magic_defence;
        f.max_hp += p.category == 3 ? row->max_hp_3 : p.category == 2 ? row->max_hp_2 : row->max_hp_1;
        f.combat_power += powerOfLuck(g);
    }
}

}  // namespace

FAMILY(moyin) {
    requests.on<m_moyin_upgrade_tos>(
        [&world](Player& p, const m_moyin_upgrade_tos& m) { upgrade(world, p, m.equip_id); });
    requests.on<m_moyin_recast_tos>([&world](Player& p, const m_moyin_recast_tos& m) { recast(world, p, m.equip_id); });
    requests.on<m_moyin_recycle_tos>(
        [&world](Player& p, const m_moyin_recycle_tos& m) { recycle(world, p, m.goods_id_list); });
    world.strength.push_back(addSeals);
    // whoever may wear them finds one of each
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        // Slots 803 to 806 give the items 8031001, 8041001, 8051001 and 8061001.
        if (what == "open " + std::to_string(kSystem))
            for (int slot = kFirstSlot; slot <= kLastSlot; ++slot) world.give(p, slot * 10000 + 1001, 1);
    });
}
