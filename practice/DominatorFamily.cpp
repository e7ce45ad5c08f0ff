// Dominator gear: spirit levels, promotion to the next tier, decomposition and inscription.
#include <algorithm>
#include <array>

#include "gameconfig/fengling.h"
#include "gameconfig/fengling_item.h"
#include "gameconfig/fuling_item.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Hoards.h"
#include "practice/Looks.h"
#include "practice/Pieces.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/zhulin.h"

namespace {

// The numbers from kFirst to kLast are load positions in addDominators and, times 10000 plus 1,
// the type ids that onKill drops: position 188 makes 1880001.
constexpr int kFirst = 188, kLast = 193, kStone = 20000603, kRune = 20000638, kLevel = 80, kFirstSoul = 907,
              kEssence = 20000636;

// A type that he has no points of yet reads as 0, since the map creates it on first access.
const Kept<std::map<int, int64_t>> spirit{"spirit value"};  // by type

// An index outside the list gives 0, so a level that a table does not list adds no strength.
int64_t at(const std::vector<int32_t>& list, int index) {
    return index >= 0 && index < int(list.size()) ? list[size_t(index)] : 0;
}
// A piece without a fengling value counts as level 0, just like one that was promoted and starts
// again.
int levelOf(const p_goods& g) { return g.fengling ? g.fengling->level : 0; }

void tellSpirit(Player& p) {
    m_fengling_info_toc reply;
    for (int type = 1; type <= 3; ++type) reply.list.push_back({type, spirit(p)[type]});
    p.send(reply);
}
// The refusal travels in the same message type as success, so the caller has to name it. It
// returns nothing, which lets a handler refuse and leave in one statement.
template <class Reply>
void refuse(Player& p, const char* why) {
    p.send(Reply{.err_code = Refusal::Failed, .reason = why});
}

// Raises one piece by one level for spirit points of its own type. An unknown id, a type without a
// row and a full level all get the same refusal.
void inject(World& world, Player& p, int64_t id) {
    p_goods* g = p.account->findGoods(id);
    const auto* row = g ? gameconfig::fengling[g->typeid_] : nullptr;
    if (!row || levelOf(*g) >= row->level_max) return refuse<m_fengling_zhu_toc>(p, "已达到最高等级");
    // The list is indexed by the level to be reached: a piece at level 2 pays exp[3].
    const int64_t need = at(row->exp, levelOf(*g) + 1);
    if (spirit(p)[row->item_type] < need) return refuse<m_fengling_zhu_toc>(p, "灵值不足");
    spirit(p)[row->item_type] -= need;
    const int64_t held = g->fengling ? g->fengling->total_value : 0;
    // The total grows by what was paid, because decompose hands it back: 100 for the first level
    // and 250 for the second make 350.
    g->fengling = p_level_value{.level = levelOf(*g) + 1, .total_value = held + need};
    tellSpirit(p);
    p.send(m_fengling_zhu_toc{.equip = *g});
    world.showStrength(p);
}

// Turns a piece of full level into its next tier in place, so it keeps its id. A row whose upitem
// is 0 is the last tier.
void promote(World& world, Player& p, int64_t id) {
    const p_goods* g = p.account->findGoods(id);
    const auto* row = g ? gameconfig::fengling[g->typeid_] : nullptr;
    if (!row || levelOf(*g) < row->level_max || !row->upitem) return refuse<m_fengling_feng_toc>(p, "还不能晋升");
    const auto bound = useUp(world, p, kStone, row->consume);
    if (!bound) return refuse<m_fengling_feng_toc>(p, "主宰锻造石不足");
    p_goods* piece = p.account->findGoods(id);  // the bag has moved
    piece->typeid_ = row->upitem;
    piece->name = gameconfig::itemVO[row->upitem]->name;
    // Once bound it stays bound; otherwise what useUp reports about the stones decides.
    piece->bind = piece->bind || *bound;
    // The level falls back to 0 but the total stays, so points spent on the lower tier still come
    // back on decomposing.
    piece->fengling = p_level_value{.total_value = piece->fengling ? piece->fengling->total_value : 0};
    p.send(m_fengling_feng_toc{.equip = *piece});
    world.showStrength(p);
}

// Only a piece in bag 1 qualifies. Each type in fengling_item needs a row in fengling too, for its
// item_type is read unchecked.
void decompose(Player& p, int64_t id) {
    const p_goods* g = p.account->findGoods(id);
    const auto* row = g && g->bagid == 1 ? gameconfig::fengling_item[g->typeid_] : nullptr;
    if (!row) return refuse<m_fengling_decompose_toc>(p, "只能分解背包中的主宰装备");
    // With a sale_get of 50 and 350 points put in, 400 come back.
    spirit(p)[gameconfig::fengling[g->typeid_]->item_type] +=
        row->sale_get + (g->fengling ? g->fengling->total_value : 0);
    // Id and type are copied first, since the erase leaves g pointing at nothing valid.
    const p_goods gone{.id = id, .typeid_ = g->typeid_};
    std::erase_if(p.account->goods, [&](auto& o) { return o.id == id; });
    p.send(m_goods_update_toc{.goods = {gone}});
    tellSpirit(p);
    p.send(m_fengling_decompose_toc{});
}

// Works on worn pieces alone. The table is asked for the level after the present one, so the last
// level is recognised by a missing row.
void inscribe(World& world, Player& p, int64_t id) {
    const p_goods* g = p.account->findGoods(id);
    const auto* item = g && g->loadposition ? gameconfig::itemVO[g->typeid_] : nullptr;
    const auto* next = item ? gameconfig::fuling_item2(item->kind, g->fuling_level + 1) : nullptr;
    if (!next) return refuse<m_equip_fuling_toc>(p, "不能继续铭刻");
    if (!world.takeItems(p, next->use_item, next->use_num)) return refuse<m_equip_fuling_toc>(p, "铭刻符石不足");
    p_goods* piece = p.account->findGoods(id);  // the bag has moved
    ++piece->fuling_level;
    p.send(m_equip_fuling_toc{.is_load = true, .new_equip = *piece});
    world.showStrength(p);
}

// Adds worn dominator gear to his strength and, on the way, writes the five souls into his look.
void addDominators(Player& p, p_role_fight& f) {
    const auto add = [&](int64_t attack, int64_t magic, int64_t daoshu, int64_t defence, int64_t mofang,
                         int64_t power) {
        f.max_attack += int32_t(attack);
        // Magic and daoshu share one figure, and the greater counts: 30 and 45 add 45.
        f.max_magic += int32_t(std::max(magic, daoshu));
        f.defence += int32_t(defence);
        f.magic_defence += int32_t(mofang);
        f.combat_power += power;
    };
    p_skin& skin = ownLook(p);
    int32_t* const souls[] = {&skin.zhenling_jin, &skin.zhenling_mu, &skin.zhenling_huo, &skin.zhenling_shui,
                              &skin.zhenling_tu};
    // Cleared before the goods are read, or a soul that was taken off would go on showing.
    for (int32_t* soul : souls) *soul = 0;
    for (const p_goods& g : p.account->goods) {
        // Positions 907 to 911 map onto the five fields in order, so 909 fills zhenling_huo.
        if (g.loadposition >= kFirstSoul && g.loadposition < kFirstSoul + int(std::size(souls)))
            *souls[g.loadposition - kFirstSoul] = g.typeid_;
        if (g.loadposition < kFirst || g.loadposition > kLast) continue;
        const int level = levelOf(g);
        if (const auto* r = level ? gameconfig::fengling[g.typeid_] : nullptr)
            add(at(r->attack, level), at(r->magic, level), at(r->daoshu, level), at(r->defense, level),
                at(r->mofang, level), at(r->sword, level));
        // Inscription counts even at spirit level 0. The table is keyed by load position here and
        // by item kind in inscribe, so both must agree for these pieces.
        if (const auto* r = gameconfig::fuling_item2(g.loadposition, g.fuling_level))
            add(r->attack, r->magic, r->daoshu, r->defense, r->mofang, r->power);
    }
}

}  // namespace

FAMILY(dominator) {
    world.strength.push_back(addDominators);
    requests.on<m_fengling_info_tos>([](Player& p, const m_fengling_info_tos&) { tellSpirit(p); });
    requests.on<m_fengling_zhu_tos>([&world](Player& p, const m_fengling_zhu_tos& m) { inject(world, p, m.equip_id); });
    requests.on<m_fengling_feng_tos>(
        [&world](Player& p, const m_fengling_feng_tos& m) { promote(world, p, m.equip_id); });
    requests.on<m_fengling_decompose_tos>([](Player& p, const m_fengling_decompose_tos& m) { decompose(p, m.id); });
    requests.on<m_equip_fuling_tos>(
        [&world](Player& p, const m_equip_fuling_tos& m) { inscribe(world, p, m.equip_id); });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        // The killer needs level 80, and the beast must be of type 1 with a colour of 6 or more.
        if (!beast || beast->type != 1 || beast->displayColor < 6 || !p.account || p.level < kLevel) return;
        if (hoards(typeId, 0)) world.drop(*p.map, p.tile, world.random(kFirst, kLast) * 10000 + 1, 1, false, p.id);
        // The type id picks the material, so the same beast yields the same one each time: 1000 /
        // 300 is 3, and 3 % 3 is 0, the stone. Three pieces fall at once.
        const std::array materials{kStone, kRune, kEssence};
        if (hoards(typeId, 1))
            world.drop(*p.map, p.tile, materials[size_t(typeId / 300 % 3)], int(materials.size()), false, p.id);
    });
}
