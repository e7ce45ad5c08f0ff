// What children learn and wear.
#include <algorithm>

#include "gameconfig/children_equip_lv.h"
#include "gameconfig/children_equip_recycle.h"
#include "gameconfig/children_quality.h"
#include "gameconfig/children_skill_hole.h"
#include "gameconfig/children_skill_learn.h"
#include "gameconfig/children_skill_level.h"
#include "gameconfig/children_upgrade_talent.h"
#include "gameconfig/itemVO.h"
#include "practice/Announce.h"
#include "practice/Children.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "proto/children.h"
#include "proto/goods.h"

namespace {

// Handles what a player asks for his children's skills, talent and gear. A request first looks up
// the child or the piece, refuses with a reason or an error code, then takes the price if there is
// one, and after that changes the record and replies. Pieces are grown, advanced and recycled
// while they lie in the bag; recycling fills an energy store kept per player, and growing spends
// it. Talent and worn gear feed a child's values, so those paths pass through Children::reckon
// before the child is sent.
struct Energy {
    std::map<int, int64_t> byKind;
};
const Kept<Energy> energy{"childenergy"};

void tellEnergy(Player& p) {
    m_children_equip_exp_info_toc reply;
    for (int kind = 1; kind <= 3; ++kind) reply.exp_list.push_back({kind, energy(p).byKind[kind]});
    p.send(reply);
}

// Null for an unknown id as well as for a piece outside bag 1, so one test refuses both. The
// pointer leads into the player's own goods and may dangle once something is added or removed
// there.
p_goods* inBag(Player& p, int64_t id) {
    p_goods* g = p.account->findGoods(id);
    return g && g->bagid == 1 ? g : nullptr;
}

// --- skills ---

void openHole(World& world, Player& p, const m_children_skill_num_add_tos& m) {
    p_child* child = Children::find(p, m.children_id);
    const auto* hole = gameconfig::children_skill_hole[m.skill_hole_num];
    // Holes open strictly in turn: with 2 open, 3 is accepted while 2 and 4 are refused. Payment
    // comes after this, so a refusal here is free.
    if (!child || !hole || child->skill_hole_num != m.skill_hole_num - 1 || child->children_level < hole->level)
        return p.send(m_children_skill_num_add_toc{.err_code = 6});
    if (const int missing = world.pay(p, Money::Gold, hole->cost_gold))
        return p.send(m_children_skill_num_add_toc{.err_code = missing});
    child->skill_hole_num = m.skill_hole_num;
    p.send(m_children_skill_num_add_toc{.children_id = m.children_id, .skill_hole_num = m.skill_hole_num});
}

void learn(World& world, Player& p, const m_children_skill_learn_tos& m) {
    const auto refuse = [&](const char* why) { p.send(m_children_skill_learn_toc{.reason = why}); };
    p_child* child = Children::find(p, m.children_id);
    const p_goods* book = inBag(p, m.goods_id);
    const auto* row = book ? gameconfig::childrenSkillByItemID[book->typeid_] : nullptr;
    if (!child || !row || m.skill_hole_id < 1 || m.skill_hole_id > child->skill_hole_num) return refuse("无法学习");
    if (row->need_quality > child->children_quality) return refuse("子女资质不足");
    auto& skills = child->children_skill;
    // These two may hit different skills: what sits in the chosen hole, and the skill of the
    // book's team wherever it sits. The first sets the odds, the second blocks a book that
    // wouldn't raise that skill.
    const auto known = std::ranges::find(skills, m.skill_hole_id, &p_child_skill::skill_hole_id);
    const auto same = std::ranges::find(skills, row->team, &p_child_skill::skill_type);
    if (same != skills.end() && same->cur_level >= row->level) return refuse("子女已领悟更高阶的同类技能");
    // Levels skipped, counted from the skill in the hole even if that is of another team. A level
    // 3 book gives 2 for an empty hole, 0 over a level 2 skill and -1 over a level 3 one, which is
    // refused below.
    const int across = row->level - 1 - (known == skills.end() ? 0 : known->cur_level);
    const auto& chances = gameconfig::children_skill_learn.rows();
    const auto chance = std::ranges::find_if(chances, [across](auto& c) { return c.across_level == across; });
    if (across < 0 || chance == chances.end()) return refuse("技能书等级不符");
    // The book goes before the roll, so a failure costs it too. row stays usable, since it points
    // into the table and not into the bag.
    world.takeItems(p, book->typeid_, 1);
    if (!succeeds(world, p, chance->pro / 100)) return refuse("学习失败，技能书化为了灰烬");
    const p_child_skill learned{
        .skill_hole_id = m.skill_hole_id, .skill_type = row->team, .skill_id = row->skill, .cur_level = row->level};
    // Keeps one skill per hole and one per team: a team's level 1 skill in hole 2 vanishes when
    // its level 2 is learned in hole 1.
    std::erase_if(skills, [&](const p_child_skill& s) {
        return s.skill_type == learned.skill_type || s.skill_hole_id == learned.skill_hole_id;
    });
    skills.push_back(learned);
    p.send(m_children_skill_learn_toc{.is_succ = true, .children_id = m.children_id, .update_skill = learned});
}

void forget(World& world, Player& p, const m_children_skill_del_tos& m) {
    p_child* child = Children::find(p, m.children_id);
    // Hole 1 can't be emptied. Another hole stays open when its skill goes, as skill_hole_num
    // isn't touched, and can be filled again by learn.
    if (!child || m.skill_hole_id == 1) return p.send(m_children_skill_del_toc{.error_code = 6});
    auto& skills = child->children_skill;
    const auto known = std::ranges::find(skills, m.skill_hole_id, &p_child_skill::skill_hole_id);
    const auto* row = known == skills.end() ? nullptr : gameconfig::childrenSkillBySkillID[known->skill_id];
    if (!row) return p.send(m_children_skill_del_toc{.error_code = 6});
    if (const int missing = world.pay(p, Money::BoundSilver, row->forget_silver))
        return p.send(m_children_skill_del_toc{.error_code = missing});
    // Copied first, because erase ends the iterator and the reply still names the skill.
    const p_child_skill gone = *known;
    skills.erase(known);
    p.send(m_children_skill_del_toc{.children_id = m.children_id, .del_skill = gone});
}

void addTalent(World& world, Player& p, const m_children_add_talent_tos& m) {
    constexpr int kFruit = 20000803;
    const auto refuse = [&](const char* why) { p.send(m_children_add_talent_toc{.reason = why}); };
    p_child* child = Children::find(p, m.children_id);
    if (!child) return refuse("没有这个孩子");
    // Fits the rows of both tables, as they share talent_min and talent_max. It reads the child
    // anew at each call, so the search for the rank below sees the raised talent.
    const auto holds = [&](const auto& row) {
        return row.talent_min <= child->children_talent && child->children_talent <= row.talent_max;
    };
    const auto& steps = gameconfig::children_upgrade_talent.rows();
    const auto step = std::ranges::find_if(steps, holds);
    const int top = gameconfig::children_quality[6]->talent_max;
    if (step == steps.end() || child->children_talent >= top) return refuse("当前已是最高悟性");
    if (!world.takeItems(p, kFruit, step->num)) return refuse("材料不足");
    if (!succeeds(world, p, step->pro / 100)) return refuse("提升失败，再接再厉");
    // Cut at the top: if that were 100, a step of 5 would lift 98 to 100. Without the cut the
    // talent could pass the upper bound of rank 6.
    child->children_talent = std::min(top, child->children_talent + step->add);
    // The rank follows the talent and must be settled before reckon, which takes its base values
    // from it. If no row fits, the old rank stays.
    for (const auto& rank : gameconfig::children_quality.rows())
        if (holds(rank)) child->children_quality = rank.quality_lv;
    Children::reckon(*child);
    p.send(m_children_add_talent_toc{.is_succ = true, .children = *child});
}

// --- toys and clothes: they stay whose they were as long as he is a parent, although a child has two ---

bool isOfOther(const Player& p, const p_child& child, const p_goods& worn) {
    // roleid is whoever put the piece on. Once he is no longer a parent of this child the test
    // fails, and the one who remains may remove or replace the piece.
    return worn.roleid != p.id && Children::isParent(worn.roleid, child.children_id);
}
constexpr const char* kOfOther = "这件装备是另一位家长的，需由对方卸下";

void wear(Player& p, const m_children_equip_load_tos& m) {
    p_child* child = Children::find(p, m.children_id);
    const p_goods* piece = inBag(p, m.equip_id);
    const auto* item = piece ? gameconfig::itemVO[piece->typeid_] : nullptr;
    if (!child || !item || !gameconfig::children_equip_lv[piece->typeid_])
        return p.send(m_children_equip_load_toc{.err_code = 6});
    const auto former = std::ranges::find(child->children_equips, item->kind, &p_goods::loadposition);
    if (former != child->children_equips.end() && isOfOther(p, *child, *former))
        return p.send(m_children_equip_load_toc{.err_code = 1, .reason = kOfOther});
    // A copy, since the erasure below takes the piece out of the goods that the pointer leads
    // into.
    p_goods worn = *piece;
    worn.roleid = p.id;
    const int cell = worn.position;
    std::erase_if(p.account->goods, [&](const p_goods& g) { return g.id == m.equip_id; });
    worn.bind = true, worn.bagid = 0, worn.position = 0, worn.loadposition = item->kind;
    m_goods_update_toc back;  // what was worn there takes its cell
    // Position 0 marks a piece as taken off, and the erase_if after the loop drops what is so
    // marked. The new piece has to join after both, or the loop would take it off as well.
    for (p_goods& old : child->children_equips)
        if (old.loadposition == item->kind) {
            old.loadposition = 0, old.bagid = 1, old.position = cell;
            p.account->goods.push_back(old), back.goods.push_back(old);
        }
    std::erase_if(child->children_equips, [](const p_goods& g) { return g.loadposition == 0; });
    child->children_equips.push_back(worn);
    Children::reckon(*child);
    // The figure's looks depend on the gear, so a child that is out must be shown anew.
    if (Children::fighting(p) == m.children_id) Children::show(p);
    p.send(m_children_equip_load_toc{
        .load_equip = worn, .unload_equip = {.id = worn.id, .num = 0, .bagid = 1}, .new_children = *child});
    if (!back.goods.empty()) p.send(back);
}

void takeOff(Player& p, const m_children_equip_unload_tos& m) {
    p_child* child = Children::find(p, m.children_id);
    // Unlike wear, which reuses the cell of the piece put on, this needs a free one; freeCell
    // gives 0 when the bag is full.
    const int cell = p.account->freeCell();
    if (!cell) return p.send(m_children_equip_unload_toc{.err_code = 1, .reason = "背包已满"});
    if (!child) return p.send(m_children_equip_unload_toc{.err_code = 6});
    const auto worn = std::ranges::find(child->children_equips, m.equip_id, &p_goods::id);
    if (worn == child->children_equips.end()) return p.send(m_children_equip_unload_toc{.err_code = 6});
    if (isOfOther(p, *child, *worn)) return p.send(m_children_equip_unload_toc{.err_code = 1, .reason = kOfOther});
    p_goods piece = *worn;
    child->children_equips.erase(worn);
    piece.loadposition = 0, piece.bagid = 1, piece.position = cell;
    p.account->goods.push_back(piece);
    Children::reckon(*child);
    if (Children::fighting(p) == m.children_id) Children::show(p);
    p.send(m_children_equip_unload_toc{.unload_equip = piece, .new_children = *child});
}

// Raises a piece by one level. A worn piece isn't found by inBag, so no child's values change here
// and nothing has to be reckoned.
void growPiece(Player& p, int64_t id) {
    p_goods* piece = inBag(p, id);
    const auto* row = piece ? gameconfig::children_equip_lv[piece->typeid_] : nullptr;
    const int level = piece && piece->children_fengling ? piece->children_fengling->level : 0;
    if (!row || level >= row->level_max) return p.send(m_children_equip_up_level_toc{.err_code = 6});
    // The index is the level to be reached: a piece without a growth record counts as level 0 and
    // pays exp[1].
    const int64_t need = row->exp[size_t(level) + 1];
    int64_t& have = energy(p).byKind[row->item_type];
    if (have < need) return p.send(m_children_equip_up_level_toc{.err_code = 1, .reason = "能量不足"});
    have -= need;
    p_level_value grown = piece->children_fengling.value_or(p_level_value{});
    // total_value sums up the energy spent on the piece, which recycle pays back.
    ++grown.level, grown.total_value += need;
    piece->children_fengling = grown;
    tellEnergy(p);
    p.send(m_children_equip_up_level_toc{.new_equip = *piece});
}

void advance(World& world, Player& p, int64_t id) {
    const p_goods* full = inBag(p, id);
    const auto* row = full ? gameconfig::children_equip_lv[full->typeid_] : nullptr;
    const int level = full && full->children_fengling ? full->children_fengling->level : 0;
    const auto* next = row ? gameconfig::itemVO[row->upitem] : nullptr;
    if (!next || level < row->level_max) return p.send(m_children_equip_up_grade_toc{.err_code = 6});
    if (!world.takeItems(p, row->consume_item, row->consume))
        return p.send(m_children_equip_up_grade_toc{.err_code = 1, .reason = "主宰锻造石不足"});
    p_goods* piece = inBag(p, id);  // the bag has moved
    piece->typeid_ = next->typeid_, piece->name = std::string(next->name), piece->bind = true;
    // Growth starts again from 0 under the new type, while total_value is kept, so recycling later
    // returns the energy of earlier grades too.
    piece->children_fengling->level = 0;
    announce(world, p, row->showoff, {std::to_string(next->typeid_)});
    p.send(m_children_equip_up_grade_toc{.new_equip = *piece});
}

void recycle(Player& p, int64_t id) {
    const p_goods* piece = inBag(p, id);
    const auto* parts = piece ? gameconfig::children_equip_recycle[piece->typeid_] : nullptr;
    const auto* row = piece ? gameconfig::children_equip_lv[piece->typeid_] : nullptr;
    if (!parts || !row) return p.send(m_children_equip_urecycle_toc{.err_code = 6});
    // With a sale_get of 50 and 300 energy grown into the piece, the store gains 350.
    energy(p).byKind[row->item_type] +=
        parts->sale_get + (piece->children_fengling ? piece->children_fengling->total_value : 0);
    // Sent before the erasure, because the type is still read from the piece.
    p.send(m_goods_update_toc{.goods = {{.id = id, .typeid_ = piece->typeid_}}});
    std::erase_if(p.account->goods, [id](const p_goods& g) { return g.id == id; });
    tellEnergy(p);
    p.send(m_children_equip_urecycle_toc{});
}

}  // namespace

// Handlers that need the world hold it by reference, so it has to outlive them.
FAMILY(childgrowth) {
    requests.on<m_children_skill_num_add_tos>([&world](Player& p, const auto& m) { openHole(world, p, m); });
    requests.on<m_children_skill_learn_tos>([&world](Player& p, const auto& m) { learn(world, p, m); });
    requests.on<m_children_skill_del_tos>([&world](Player& p, const auto& m) { forget(world, p, m); });
    requests.on<m_children_add_talent_tos>([&world](Player& p, const auto& m) { addTalent(world, p, m); });
    requests.on<m_children_equip_load_tos>(wear);
    requests.on<m_children_equip_unload_tos>(takeOff);
    requests.on<m_children_equip_exp_info_tos>([](Player& p, const auto&) { tellEnergy(p); });
    requests.on<m_children_equip_up_level_tos>([](Player& p, const auto& m) { growPiece(p, m.equip_id); });
    requests.on<m_children_equip_up_grade_tos>([&world](Player& p, const auto& m) { advance(world, p, m.equip_id); });
    requests.on<m_children_equip_recycle_tos>([](Player& p, const auto& m) { recycle(p, m.equip_id); });
}
