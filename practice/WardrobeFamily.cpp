// Garments: a stone of one activates it, up to three times. Who wears one looks like it; spare stones raise the wardrobe.
#include <algorithm>
#include <map>
#include <span>

#include "gameconfig/buffVO.h"
#include "gameconfig/fashions_activate.h"
#include "gameconfig/fashions_wardrobe.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/suitVO.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/Looks.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/clothespress.h"
#include "proto/goods.h"
#include "proto/role.h"

namespace {

constexpr int kMost = 3;
constexpr int kWeapon = 501, kClothes = 502, kTrail = 503, kMount = 504, kWings = 505;
constexpr int kDivineWeapon = 190, kDivineArmour = 193;

struct Wardrobe {
    std::map<int, int> clothes;  // how often each was activated
    int level = 0, exp = 0;
    std::map<int, int> worn;  // by kind
    std::set<int> hidden;     // kinds
};
const Kept<Wardrobe> wardrobe{"wardrobe"};

struct OwnLook {
    p_skin skin;
    bool isKnown = false;  // earlier worlds kept nothing but what is shown
};
const Kept<OwnLook> own{"own look"};

int kindOf(int type) {
    const auto* item = gameconfig::itemVO[type];
    return item ? item->kind : 0;
}
p_clothes recordOf(int type, int times) { return {.type_id = type, .kind = kindOf(type), .fashion_level = times}; }

void tellChange(Player& p, std::vector<p_clothes> gained = {}, std::vector<p_clothes> lost = {}) {
    const Wardrobe& w = wardrobe(p);
    p.send(m_clothespress_update_toc{.lv = w.level,
                                     .cur_exp = w.exp,
                                     .cfg = {w.hidden.begin(), w.hidden.end()},
                                     .list = std::move(gained),
                                     .del_list = std::move(lost)});
}

void activate(World& world, Player& p, int type, int times) {
    int& has = wardrobe(p).clothes[type];
    has = std::min(kMost, has + times);
    tellChange(p, {recordOf(type, has)});
    world.showStrength(p);
}

void lose(World& world, Player& p, int type) {
    Wardrobe& w = wardrobe(p);
    if (!w.clothes.erase(type)) return;
    std::erase_if(w.worn, [&](auto& slot) { return slot.second == type; });
    tellChange(p, {}, {recordOf(type, 0)});
    world.showStrength(p);
}

/// A set has its effect as soon as all its pieces hang there.
void addSets(Player& p, p_role_fight& f) {
    const auto& owned = wardrobe(p).clothes;
    for (const auto& set : gameconfig::suitVO.rows()) {
        const int pieces[] = {set.kind1, set.kind2, set.kind3, set.kind4, set.kind5,
                              set.kind6, set.kind7, set.kind8, set.kind9, set.kind10};
        const auto shown = std::span(pieces).first(size_t(std::clamp<int>(set.suitNum, 0, int(std::size(pieces)))));
        if (!std::ranges::all_of(shown, [&](int piece) { return owned.contains(piece); })) continue;
        f.crit += set.crit, f.tough += set.tough, f.crit_damage += set.crit_damage;
        f.amplify += set.amplify, f.immune += set.immune;
    }
}

void addGarments(Player& p, p_role_fight& f) {
    const auto add = [&](const auto& row) {
        (p.category == 1 ? f.max_attack : f.max_magic) += p.category == 1   ? row.attack1
                                                          : p.category == 2 ? row.attack2
                                                                            : row.attack3;
        f.defence += row.defence, f.magic_defence += row.magic_defence, f.combat_power += row.combat_power;
    };
    for (const auto& [type, times] : wardrobe(p).clothes)
        if (const auto* row = gameconfig::fashions_activate2(type, times)) add(*row);
    if (const auto* row = gameconfig::fashions_wardrobe[wardrobe(p).level]) {
        add(*row);
        f.max_hp += p.category == 1 ? row->hp1 : p.category == 2 ? row->hp2 : row->hp3;
    }
}

/// Every stone counts for itself, also when it lies in a stack. All of them, or none; what is wrong, or nothing.
std::string breakDown(World& world, Player& p, const std::vector<int64_t>& ids) {
    constexpr size_t kSlots = 6;
    Wardrobe& w = wardrobe(p);
    std::map<int64_t, int> wanted;
    for (const int64_t id : ids) ++wanted[id];
    if (ids.empty() || ids.size() > kSlots) return "请放入召唤石";
    int exp = 0;
    for (const auto& [id, count] : wanted) {
        const p_goods* g = p.account->findGoods(id);
        const auto* row = g ? gameconfig::fashions_stone[g->typeid_] : nullptr;
        if (!row || g->bagid != 1 || g->num < count) return "召唤石不足";
        const auto it = w.clothes.find(row->fashions);
        if (it == w.clothes.end() || it->second < kMost) return "该时装尚未激活三件，不能分解";
        exp += row->exp * count;
    }
    m_goods_update_toc left;
    for (const auto& [id, count] : wanted) {
        p_goods& g = *p.account->findGoods(id);
        g.num -= count;
        left.goods.push_back(g);
    }
    std::erase_if(p.account->goods, [](auto& g) { return g.bagid == 1 && g.num <= 0; });
    p.send(left);
    w.exp += exp;
    while (const auto* next = gameconfig::fashions_wardrobe[w.level + 1]) {
        if (w.exp < next->exp) break;
        w.exp -= next->exp, ++w.level;
    }
    tellChange(p);
    world.showStrength(p);
    return {};
}

/// A lord of the first lands has a stone on him now and then; the first one whom somebody fells, always.
void leaveStone(World& world, Player& p, const monsterVORow& lord) {
    constexpr int kFirstLands = 50, kLord = 6, kRare = 15, kPlainExp = 50;
    if (!p.account || lord.type != 1 || lord.displayColor < kLord || lord.level > kFirstLands) return;
    if (!wardrobe(p).clothes.empty() && world.random(1, 100) > kRare) return;
    std::vector<int> stones;
    for (const auto& row : gameconfig::fashions_activate.rows())
        if (row.activate == 1 && row.isshow == 1 && row.exp == kPlainExp && row.combat_power < 10000)
            stones.push_back(row.stone);
    world.drop(*p.map, p.tile, stones[size_t(world.random(0, int(stones.size()) - 1))], 1, false, p.id);
}

/// Who is there to be played with has a garment of each kind, one of them complete, and stones to spare.
void greet(World& world, Player& p) {
    constexpr int kComplete = 5020006, kSpare = 2472006, kCertificate = 21700201;
    static const Kept<int> greeted{"fashion gifts"};
    if (!isGrown(world, p) || std::exchange(greeted(p), 1)) return;
    for (const int type : {5010004, 5030001, 5040005, 5050005}) activate(world, p, type, 1);
    activate(world, p, kComplete, kMost);
    world.give(p, kSpare, 9, true);
    world.give(p, kCertificate, 1, true);
}

}  // namespace

p_skin& ownLook(Player& p) {
    OwnLook& look = own(p);
    if (!look.isKnown) look = {p.account->role.attr.skin, true};
    return look.skin;
}

void composeLook(Player& p) {
    const Wardrobe& w = wardrobe(p);
    p_skin skin = ownLook(p);
    constexpr int kGrown = 124;  // divine beasts are nobody's disguise
    for (const p_goods& g : p.account->goods) {
        if (p.sex != 1 || w.hidden.contains(g.loadposition)) continue;  // they are made for warriors
        if (g.loadposition == kDivineWeapon) skin.weapon = g.typeid_;
        if (g.loadposition == kDivineArmour) skin.clothes = g.typeid_;
    }
    for (const auto& [kind, type] : w.worn) {
        if (w.hidden.contains(kind)) continue;
        if (kind == kWeapon) skin.weapon = type;
        if (kind == kClothes) skin.clothes = type;
        if (kind == kTrail) skin.footmark = type;
        if (kind == kMount && skin.mounts / 10000 == kGrown) skin.mounts = type;
        if (kind == kWings) skin.fashion_wing = type;
    }
    p.account->role.attr.skin = p.skin = skin;
    const auto form = int(p.buffed([](const buffVORow& b) { return b.body_skin; }));  // a spell's, over all of it
    if (form) p.skin = {.skinid = form};
}

void showLook(Player& p) {
    composeLook(p);
    p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
}

void dressUp(Player& p, int luck) {
    constexpr int kClothesOf[] = {5020001, 5020002, 5020005, 5020009};
    constexpr int kWingsOf[] = {5050002, 5050004, 5050006};
    if (luck % 3 == 0) p.skin.clothes = kClothesOf[luck / 3 % 4];
    if (luck % 4 == 0) p.skin.fashion_wing = kWingsOf[luck / 4 % 3];
    if (luck % 5 == 0) p.skin.footmark = 5030001 + luck / 5 % 7;
}

FAMILY(wardrobe) {
    requests.on<m_clothespress_info_tos>([](Player& p, const m_clothespress_info_tos&) {
        const Wardrobe& w = wardrobe(p);
        m_clothespress_info_toc reply{.lv = w.level, .cur_exp = w.exp, .cfg = {w.hidden.begin(), w.hidden.end()}};
        for (const auto& [kind, type] : w.worn) reply.loaded_list.push_back(type);
        for (const auto& [type, times] : w.clothes) reply.clothes.push_back(recordOf(type, times));
        p.send(reply);
    });
    requests.on<m_clothespress_skin_tos>([](Player& p, const m_clothespress_skin_tos& m) {
        Wardrobe& w = wardrobe(p);
        if (!w.clothes.contains(m.type_id)) return p.send(m_clothespress_skin_toc{.reason = "尚未激活该时装"});
        if (m.loaded) w.worn[kindOf(m.type_id)] = m.type_id;
        else std::erase_if(w.worn, [&](auto& slot) { return slot.second == m.type_id; });
        showLook(p);
        p.send(m_clothespress_skin_toc{.succ = true, .type_id = m.type_id, .loaded = m.loaded});
    });
    requests.on<m_clothespress_cfg_tos>([](Player& p, const m_clothespress_cfg_tos& m) {
        if ((m.type < kWeapon || m.type > kWings) && m.type != kDivineWeapon && m.type != kDivineArmour)
            return p.send(m_clothespress_cfg_toc{.reason = "该形象不能隐藏", .type = m.type, .flag = m.flag});
        if (m.flag) wardrobe(p).hidden.erase(m.type);
        else wardrobe(p).hidden.insert(m.type);
        showLook(p);
        p.send(m_clothespress_cfg_toc{.succ = true, .type = m.type, .flag = m.flag});
    });
    requests.on<m_clothespress_fashion_decompose_tos>(
        [&world](Player& p, const m_clothespress_fashion_decompose_tos& m) {
            const std::string why = breakDown(world, p, m.goods_id_list);
            p.send(m_clothespress_fashion_decompose_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why});
        });
    constexpr int kStone = 247;
    Giving::ways()[kStone] = [&world](Player& p, const itemVORow& item, const m_item_use_tos& m) -> std::string {
        const auto* row = gameconfig::fashions_stone[item.typeid_];
        if (!row) return "该物品不能直接使用";
        // what would be too many is worth something elsewhere
        const auto has = wardrobe(p).clothes.find(row->fashions);
        const int left = kMost - (has == wardrobe(p).clothes.end() ? 0 : has->second);
        if (left <= 0) return "该时装已激活三件，多余的魂石可在衣橱中分解";
        if (m.usenum > left) return "该时装还能激活" + std::to_string(left) + "件";
        activate(world, p, row->fashions, m.usenum);
        return {};
    };
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (const auto* row = gameconfig::monsterVO[typeId]) leaveStone(world, p, *row);
    });
    world.onEnter.push_back([&world](Player& p) { greet(world, p); });
    world.strength.push_back(addSets);
    world.strength.push_back(addGarments);
}

COMMAND(fashion) {  // fashion 5020001 2: so many of a garment; 0: it goes
    const int type = int(words.number(0)), times = int(words.number(1, 1));
    if (!gameconfig::fashions_activate2(type, 1)) return words.refuse("没有此时装");
    if (times > 0) activate(world, p, type, times);
    else lose(world, p, type);
}
