// Beast-soul gear: next grades, and crystals of which ten wake their set.
#include <map>

#include "gameconfig/equip_fursuit.h"
#include "gameconfig/equip_fursuit_stone.h"
#include "gameconfig/equip_fursuit_suit.h"
#include "gameconfig/itemVO.h"
#include "practice/Growth.h"
#include "practice/Pieces.h"
#include "proto/fursuit.h"

namespace {

// Both ends belong to the range: 921 to 930 are ten slots.
constexpr int kSystem = 14, kFirstSlot = 921, kLastSlot = 930, kWindCrystal = 20041301;

// Null for no piece as well as for one that is not beast-soul gear, so the callers need a single
// check.
const equip_fursuitRow* rowOf(const p_goods* piece) {
    return piece ? gameconfig::equip_fursuit[piece->typeid_] : nullptr;
}
// The type must have a row in itemVO, since it is read without asking.
p_fursuit_stone crystalOf(int typeId) {
    const auto& item = *gameconfig::itemVO[typeId];
    return {.type_id = typeId, .grade = item.level, .kind = item.kind};
}

// The piece keeps its id and its crystal, as only type, name and binding are written over. Taking
// the stones is the last step that can refuse, so whoever is refused has spent nothing.
void upgrade(World& world, Player& p, int64_t id) {
    const auto* row = rowOf(p.account->findGoods(id));
    if (!row) return p.send(m_equip_fursuit_upgrade_toc{.err_code = Refusal::NoSuchItem});
    if (!row->next_grade) return refusePiece(p, "兽魂装备已达到最高阶");
    if (p.account->role.attr.grade < row->upgrade_grade) return refusePiece(p, "转生等级不足");
    const Reward& cost = row->upgrade_cost.front();
    if (!world.takeItems(p, cost.id, cost.count)) return refusePiece(p, "兽魂石不足");
    p_goods& piece = *p.account->findGoods(id);  // the bag has moved
    const auto& next = *gameconfig::itemVO[row->next_grade];
    piece.typeid_ = next.typeid_;
    piece.name = next.name;
    // A bound piece stays bound even if the next grade is not.
    piece.bind = piece.bind || next.bind;
    tellPiece(p, piece);
    p.send(m_equip_fursuit_upgrade_toc{});
    world.showStrength(p);
}

void setCrystal(World& world, Player& p, const m_equip_fursuit_stone_up_tos& m) {
    p_goods *piece = p.account->findGoods(m.equip_id), *stone = p.account->findGoods(m.stone_id);
    // The crystal must lie in bag 1 and have a row of its own; takeCrystalOut later reads its
    // price from that row.
    if (!rowOf(piece) || !stone || stone->bagid != 1 || !gameconfig::equip_fursuit_stone[stone->typeid_])
        return p.send(m_equip_fursuit_stone_up_toc{.err_code = Refusal::NoSuchItem});
    if (!piece->fursuit_stone_list.empty()) return refusePiece(p, "请先拆卸");
    // The crystal is read before putInto, while the pointer to the stone still holds. Afterwards
    // the piece is looked up anew by its id.
    piece->fursuit_stone_list = {crystalOf(stone->typeid_)};
    putInto(world, p, m.equip_id, m.stone_id);
    const p_goods& changed = *p.account->findGoods(m.equip_id);
    world.showStrength(p);
    tellPiece(p, changed);
    p.send(m_equip_fursuit_stone_up_toc{.new_equip = changed});
}

void takeCrystalOut(World& world, Player& p, int64_t id) {
    p_goods* piece = p.account->findGoods(id);
    if (!rowOf(piece) || piece->fursuit_stone_list.empty())
        return p.send(m_equip_fursuit_stone_down_toc{.err_code = Refusal::NoSuchItem});
    // Copied before the list is cleared, since it decides the price and which crystal he gets
    // back. If he cannot pay, the crystal stays in.
    const int stone = piece->fursuit_stone_list.front().type_id;
    if (const int why = world.pay(p, Money::Gold, gameconfig::equip_fursuit_stone[stone]->gold))
        return p.send(m_equip_fursuit_stone_down_toc{.err_code = why});
    piece->fursuit_stone_list.clear();
    takeOutOf(world, p, id, stone, 1);
    const p_goods& changed = *p.account->findGoods(id);
    world.showStrength(p);
    tellPiece(p, changed);
    p.send(m_equip_fursuit_stone_down_toc{.new_equip = changed});
}

/// Each worn piece tells how far the set of its crystal has come.
void tellSets(Player& p, const std::map<std::pair<int, int>, int>& worn) {
    for (p_goods& g : p.account->goods) {
        if (!rowOf(&g)) continue;
        std::vector<p_fursuit_suit> sets;
        if (g.loadposition)
            for (const p_fursuit_stone& stone : g.fursuit_stone_list)
                sets.push_back({stone.kind, stone.grade, worn.at({stone.kind, stone.grade}),
                                gameconfig::equip_fursuit_suit2(stone.kind, stone.grade)->num});
        // Only a changed list is stored. A piece that was taken off gets an empty list, which
        // differs from its old one just once.
        if (sets == g.fursuit_suit_attr_list) continue;
        g.fursuit_suit_attr_list = std::move(sets);
        if (g.loadposition) tellPiece(p, g);  // what has just been taken off is told by that
    }
}

// Works as one of the steps that add up his strength. Each piece in the ten slots adds what its
// crystal gives; then a set that has enough pieces adds its own values once. Kind and grade count
// together: where a set asks for ten, six crystals of grade 1 and four of grade 2 fill none,
// though they are of one kind.
void addCrystals(Player& p, p_role_fight& f) {
    std::map<std::pair<int, int>, int> worn;  // by kind and grade
    for (const p_goods& g : p.account->goods)
        if (g.loadposition >= kFirstSlot && g.loadposition <= kLastSlot)
            for (const p_fursuit_stone& stone : g.fursuit_stone_list) {
                addItem(p, *gameconfig::itemVO[stone.type_id], f);
                ++worn[{stone.kind, stone.grade}];
            }
    for (const auto& [which, pieces] : worn) {
        const auto* set = gameconfig::equip_fursuit_suit2(which.first, which.second);
        if (!set || pieces < set->num) continue;
        f.amplify += set->amplify, f.immune += set->immune, f.crit += set->crit;
        f.crit_damage += set->crit_damage, f.tough += set->tough;
        f.combat_power += set->power;
    }
    // Comes last because the pieces tell the finished counts.
    tellSets(p, worn);
}

/// Ten pieces, of which one still waits for its crystal.
void welcome(World& world, Player& p) {
    for (int slot = kFirstSlot; slot <= kLastSlot; ++slot) {
        // Category 1 and slot 921 make 20000000 + 100000 + 92100 + 1 = 20192101.
        const int typeId = 20000000 + p.category * 100000 + slot * 100 + 1;
        p_goods* piece = world.gainItem(p, typeId, 1);
        if (!piece) world.give(p, typeId, 1);  // with the next free cell
        // Without a piece in hand there is nothing to set a crystal into, so one that comes later
        // comes bare, as does the one for the last slot.
        if (!piece || slot == kLastSlot) continue;
        piece->fursuit_stone_list = {crystalOf(kWindCrystal)};
        tellPiece(p, *piece);
    }
    world.give(p, kWindCrystal, 4);
}

}  // namespace

FAMILY(fursuit) {
    requests.on<m_equip_fursuit_upgrade_tos>(
        [&world](Player& p, const m_equip_fursuit_upgrade_tos& m) { upgrade(world, p, m.equip_id); });
    requests.on<m_equip_fursuit_stone_up_tos>(
        [&world](Player& p, const m_equip_fursuit_stone_up_tos& m) { setCrystal(world, p, m); });
    requests.on<m_equip_fursuit_stone_down_tos>(
        [&world](Player& p, const m_equip_fursuit_stone_down_tos& m) { takeCrystalOut(world, p, m.equip_id); });
    world.strength.push_back(addCrystals);
    // The opening of a system arrives as a counted deed, here with the text open 14.
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what == "open " + std::to_string(kSystem)) welcome(world, p);
    });
}
