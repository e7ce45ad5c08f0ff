// A child's life: birth, name, the way beside a parent, farewell.
#include "practice/Children.h"

#include <algorithm>

#include "gameconfig/children_create.h"
#include "gameconfig/children_equip_lv.h"
#include "gameconfig/children_level.h"
#include "gameconfig/children_quality.h"
#include "gameconfig/children_skill_level.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Couples.h"
#include "practice/Events.h"
#include "practice/Follower.h"
#include "practice/Giving.h"
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/children.h"
#include "proto/goods.h"

namespace {

// Keeps one record of children for the whole world, each with the set of its parents, and carries
// a child from birth through naming, levels and fights to its farewell. What concerns a single
// parent, such as his offers or who walks beside him, lies in his own Nursery. Requests change the
// record through the pointer that Children::find gives, call Children::reckon when level, rank or
// gear has changed, and Children::show when the figure on the map must follow. World events do the
// rest: entering, arriving, killing and the tick of each second.
constexpr int kPill = 20000805, kRanks = 6, kOffers = 4;
constexpr int64_t kChild = int64_t(1) << 42;  // added to the player's id

/// Both parents have their child in their records, whatever becomes of their marriage.
struct Born {
    p_child child;
    std::set<int64_t> parents;
    int64_t turned = 0;  // pills that a parent has had who parted with it
};
const Kept<std::map<int64_t, Born>> born{"children born"};  // of the world, by their ids
// Set when the family is registered. The functions of Children that are given no World reach the
// record through it, so they must not run earlier.
World* home = nullptr;

// One parent's own side of things. fighting is a child's id that may outlast the child, so users
// look it up with Children::find, which then gives null.
struct Nursery {
    std::vector<p_child> children;  // where earlier worlds kept them
    int64_t fighting = 0;
    std::vector<p_child_offer> offers;
    std::vector<int64_t> renamed;  // each time
    int64_t gathered = 0;          // experience that nobody was told of yet
};
const Kept<Nursery> nursery{"children"};
Follower followers(kChild, 3);

const children_createRow& rules() { return *gameconfig::children_create[1]; }
// Goes through the children of the whole world. For 0, a player without a spouse, it gives 0,
// because 0 is not put among the parents; callers can pass the spouse unchecked.
int countOf(int64_t parent) {
    return int(std::ranges::count_if(born(*home), [parent](auto& b) { return b.second.parents.contains(parent); }));
}
void tellOther(World& world, Player& p) {
    if (Player* other = world.player(Couples::spouse(world, p))) Couples::tell(world, *other);
}

// --- birth ---

/// From his own record into the world's: the other parent has them, too, as far as there is room beside the own ones.
void moveIn(World& world, Player& p) {
    // exchange empties the old list at once, so entering again moves nothing and can't overwrite
    // what has changed in the world's record since.
    for (p_child& child : std::exchange(nursery(p).children, {})) {
        Born& one = born(world)[child.children_id];
        one = {std::move(child), {p.id}};
        Account* other = world.accounts.ofRole(Couples::spouse(world, p));
        const int64_t role = other ? other->role.base.role_id : 0;
        // Children still waiting in the other's own list count as well. With a limit of 2, one in
        // the record and one waiting leave no room, and the child gets a single parent.
        if (role && countOf(role) + int(nursery(*other).children.size()) < rules().number) one.parents.insert(role);
    }
}

/// For gold one of them is gifted.
void offerOthers(World& world, Player& p, bool isPaid) {
    constexpr int kChances[kRanks] = {40, 28, 16, 9, 5, 2};
    auto& offers = nursery(p).offers;
    offers.clear();
    for (int i = 1; i <= kOffers; ++i) {
        // The last of a paid set is at least of rank 3; the others keep what they rolled.
        const int least = isPaid && i == kOffers ? 3 : 1;
        int rank = 1;
        // The chances add up to 100, and luck walks down them. A 70 loses 40 and then 28, and the
        // 2 left is below 16, so the rank is 3; a 99 ends at rank 6.
        for (int luck = world.random(0, 99); rank < kRanks && luck >= kChances[rank - 1]; ++rank)
            luck -= kChances[rank - 1];
        rank = std::max(rank, least);
        const auto* row = gameconfig::children_quality[rank];
        // Talent is drawn from the lower half of the rank's range, which leaves room for raising
        // it.
        offers.push_back({.id = i,
                          .quality = rank,
                          .talent = world.random(row->talent_min, (row->talent_min + row->talent_max) / 2),
                          .type = "gold_unbind"});
    }
}

void bear(World& world, Player& p, int rank, int talent, int sex) {
    const auto* row = gameconfig::children_quality[rank];
    const auto* skill = gameconfig::childrenSkillBySkillID[row->skill];
    p_child child{.children_id = world.newId(),
                  .children_name = sex == 2 ? "小妹" : "小宝",
                  .children_sex = sex,
                  .children_level = 1,
                  .children_quality = rank,
                  .children_talent = talent,
                  .skill_hole_num = 1};
    if (skill)
        child.children_skill = {
            {.skill_hole_id = 1, .skill_type = skill->team, .skill_id = skill->skill, .cur_level = skill->level}};
    // Reckoned before it is moved into the record, since child is empty afterwards. The rank,
    // level and skill set above have to be in place by then.
    Children::reckon(child);
    Born& one = born(world)[child.children_id];
    one = {std::move(child), {p.id}};
    if (const int64_t other = Couples::spouse(world, p)) one.parents.insert(other);
}

void birth(World& world, Player& p, const m_children_birth_tos& m) {
    const auto refuse = [&](const std::string& why) { p.send(m_children_birth_toc{.err_code = 1, .reason = why}); };
    auto& offers = nursery(p).offers;
    const auto offer = std::ranges::find(offers, m.id, &p_child_offer::id);
    if (countOf(p.id) >= rules().number) return refuse("您已拥有了二胎，少生优生，幸福一生！");
    if (countOf(Couples::spouse(world, p)) >= rules().number) return refuse("对方已拥有了二胎，少生优生，幸福一生！");
    // An offer serves for one birth, after which its status is set. An unknown offer and a sex
    // other than 1 or 2 get the same answer.
    if (offer == offers.end() || offer->status || (m.sex != 1 && m.sex != 2)) return refuse("这个孩子已经出生了");
    // refusal may be unset, which counts as no objection; calling an empty std::function would
    // throw.
    if (const std::string why = Children::refusal ? Children::refusal(p) : ""; !why.empty()) return refuse(why);
    offer->status = true;
    bear(world, p, offer->quality, offer->talent, m.sex);
    p.send(m_children_birth_toc{});
    tellOther(world, p);
}

// --- beside a parent ---

/// Rows of monsterVO count the steps of dress and toy.
int bodyOf(const p_child& child) {
    // The last two digits of a worn piece's type are its step, and an empty place counts as 0.
    // Step 3 at place 902 and step 2 at 901 add 320 to the row for the child's sex.
    const auto step = [&](int place) {
        const auto worn = std::ranges::find(child.children_equips, place, &p_goods::loadposition);
        return worn == child.children_equips.end() ? 0 : worn->typeid_ % 100;
    };
    return rules().monster[size_t(child.children_sex == 2)] + 100 * step(902) + 10 * step(901);
}

/// Half as hard as a parent at most, nearly as hard with level, gear and skills.
void fight(World& world, Player& p, const p_child& child) {
    enum Family { Strong = 1, Stunning, Bleeding, Piercing };
    Beast* prey = Follower::preyOf(p);
    if (!prey) return;
    // Percent of the parent's attack. Rank 3, level 40 and two pieces give 20 + 9 + 10 + 10 = 49;
    // the part for level stops growing at 120.
    int64_t share = 20 + child.children_quality * 3 + std::min(30, child.children_level / 4) +
                    5 * int64_t(child.children_equips.size());
    int64_t armour = prey->row->defense / 2;
    for (const p_child_skill& skill : child.children_skill) {
        const int level = skill.cur_level;
        // Adds 5% of the share per level, not 5 points: 49 at level 2 gains 4 and becomes 53.
        // Whole numbers round down, so the product comes before the division.
        if (skill.skill_type == Strong) share += share * 5 * level / 100;
        if (skill.skill_type == Piercing) armour -= armour * 4 * level / 100;
        // Chances in percent: at level 3 a stun comes in 7 of 100 blows and bleeding in 9.
        if (skill.skill_type == Stunning && world.random(1, 100) <= 1 + 2 * level) prey->nextBlow = now() + 2;
        if (skill.skill_type == Bleeding && world.random(1, 100) <= 3 * level)
            prey->sickUntil = now() + 5, prey->sickenedBy = p.id, prey->sickness = p.attack / 10;
    }
    // The cap of 95 holds after all additions. An attack of 1000 with a share of 53 against an
    // armour of 100 strikes for 430.
    followers.strike(world, p, *prey, p.attack * std::min<int64_t>(share, 95) / 100 - armour);
}

/// The next one of a skill that one of his children can learn; 0: they have read them all.
int bookFor(World& world, Player& p) {
    std::vector<int> books;
    for (const p_child& child : Children::of(p))
        for (const auto& row : gameconfig::children_skill_level.rows()) {
            // A skill not yet known counts as level 0, so its level 1 book fits; one known at
            // level 2 asks for level 3. A book that suits two children is entered twice and is
            // drawn twice as often.
            const auto known = std::ranges::find(child.children_skill, row.team, &p_child_skill::skill_type);
            const int level = known == child.children_skill.end() ? 0 : known->cur_level;
            if (row.level == level + 1 && row.need_quality <= child.children_quality) books.push_back(row.item);
        }
    return books.empty() ? 0 : books[size_t(world.random(0, int(books.size()) - 1))];
}

/// On farming maps children learn by looking on; now and then a beast has a toy or a book.
void learnFrom(World& world, Player& p) {
    constexpr int kFarming = 182, kTold = 10;
    constexpr int kLeft[] = {20051101, 20051201, 20051301, 20051401, 20051501, 20051601, kPill};
    Nursery& mine = nursery(p);
    const auto* map = gameconfig::dabaoFbVO[p.map->id];
    if (!countOf(p.id)) return;
    // Rolled before the map is looked at, so the drop isn't bound to farming maps. One kill in 40
    // leaves something, half of the time a book; if no book fits, one of the items in kLeft takes
    // its place.
    if (p.level >= 80 && world.random(1, 40) == 1) {
        const int book = world.random(0, 1) ? bookFor(world, p) : 0;
        world.drop(*p.map, p.tile, book ? book : kLeft[world.random(0, int(std::size(kLeft)) - 1)], 1, false, p.id);
    }
    if (!map || map->npcActionType != kFarming) return;
    constexpr int64_t kEach = 2000;
    mine.gathered += kEach;
    // With 2000 for each kill, the tenth one reaches 20000 and hands the whole sum over. Until
    // then it waits in the Nursery, and the client gets no message.
    if (mine.gathered < kEach * kTold) return;
    Children::gainExp(p, std::exchange(mine.gathered, 0));
}

// --- the rest of it ---

void rename(World& world, Player& p, const m_children_rename_tos& m) {
    p_child* child = Children::find(p, m.id);
    auto& renamed = nursery(p).renamed;
    // The first renaming of a child is free for each parent, as the list is his own. An empty name
    // is refused before anything is paid.
    const bool isFree = !std::ranges::count(renamed, m.id);
    if (!child || m.name.empty()) return p.send(m_children_rename_toc{.reason = "请输入子女的新名字！"});
    if (!isFree && world.pay(p, Money::Gold, rules().rename_cost))
        return p.send(m_children_rename_toc{.reason = "元宝不足"});
    child->children_name = m.name;
    renamed.push_back(m.id);
    p.send(m_children_rename_toc{.is_succ = true});
    if (nursery(p).fighting == m.id) Children::show(p);
    tellOther(world, p);
}

/// It leaves a couple's home; of parents who have parted, the other one keeps it, and with it half of its pills.
void sayFarewell(World& world, Player& p, int64_t id) {
    constexpr int64_t kInPill = 100000, kMost = 999;
    const p_child* child = Children::find(p, id);
    if (!child) return p.send(m_children_hualing_toc{.err_code = 6});
    Born& one = born(world)[id];
    auto& parents = one.parents;
    const int64_t other = Couples::spouse(world, p);
    // isOurs: the present spouse is a parent too, and the child leaves both. staysThere: another
    // parent exists who isn't the present spouse, and keeps it. With neither, the player is the
    // last parent and the child is erased.
    const bool isOurs = parents.contains(other), staysThere = !isOurs && parents.size() > 1;
    Account* theirs = isOurs ? world.accounts.ofRole(other) : nullptr;
    if (id == nursery(p).fighting) return p.send(m_children_hualing_toc{.err_code = 1, .reason = "出战的子女无法化灵"});
    if (theirs && id == nursery(*theirs).fighting)
        return p.send(m_children_hualing_toc{.err_code = 1, .reason = "子女正随伴侣出战，无法化灵"});
    // whoever goes takes along what is his; what the other one has put on stays where the child stays
    if (std::ranges::any_of(child->children_equips,
                            [&](const p_goods& worn) { return !staysThere || worn.roleid == p.id; }))
        return p.send(m_children_hualing_toc{.err_code = 1, .reason = "子女有装备未脱下"});
    int64_t exp = child->children_exp;
    // Adds back what riseOne took for each level, so a child at level 3 counts the prices of
    // levels 2 and 3 besides its unspent experience.
    for (int level = 2; level <= child->children_level; ++level) exp += gameconfig::children_level[level]->exp;
    // Written before the record is erased, because the letter needs the child's name.
    if (theirs && !world.player(other))
        writeLetter(world, theirs->role.base.role_name, "子女化灵",
                    p.name + "让你们的子女" + child->children_name + "化灵离去了。", {});
    // What an earlier parent took is subtracted. At 750000 experience there are 7 pills: the first
    // to go gets (7 + 1) / 2 = 4, and the other, leaving later, 3. With a single pill the second
    // one gets nothing, hence the test before giving.
    const int64_t pills = std::clamp<int64_t>(exp / kInPill, 1, kMost) - one.turned;
    const int64_t share = staysThere ? (pills + 1) / 2 : pills;
    // child, one and parents lead into the record and are dead after the erasure, so nothing below
    // may use them.
    if (staysThere) parents.erase(p.id), one.turned += share;
    else born(world).erase(id);
    p.send(m_children_hualing_toc{});
    tellOther(world, p);
    if (share > 0) world.give(p, kPill, share, true);
}

void riseOne(Player& p, int64_t id) {
    p_child* child = Children::find(p, id);
    const auto* next = child ? gameconfig::children_level[child->children_level + 1] : nullptr;
    // At the highest level there is no next row, which ends here as well. One request raises one
    // level, and experience beyond the price is kept.
    if (!next || child->children_exp < next->exp)
        return p.send(m_children_up_level_toc{.err_code = 1, .reason = "当前升级经验不足"});
    child->children_exp -= next->exp;
    ++child->children_level;
    Children::reckon(*child);
    p.send(m_children_up_level_toc{.children = *child});
}

void send(World& world, Player& p, int64_t id) {
    if (!Children::find(p, id)) return p.send(m_children_battle_toc{.err_code = 6});
    // A child walks beside one parent at a time. If the other one is in the game, he keeps it; if
    // he is away, his claim is cleared, and on his return Children::show finds nobody to show.
    for (const int64_t parent : born(world)[id].parents) {
        Account* other = parent == p.id ? nullptr : world.accounts.ofRole(parent);
        if (!other || nursery(*other).fighting != id) continue;
        if (world.player(parent)) return p.send(m_children_battle_toc{.err_code = 1, .reason = "子女正随伴侣出战"});
        nursery(*other).fighting = 0;  // who is away has nobody beside him
    }
    nursery(p).fighting = id;
    Children::show(p);
    p.send(m_children_battle_toc{.cur_battle_id = id});
}

}  // namespace

// Copies, in the order of their ids: changing them leaves the record untouched. Whoever wants to
// change a child goes through find.
std::vector<p_child> Children::of(Player& player) {
    std::vector<p_child> all;
    for (const auto& [id, one] : born(*home))
        if (one.parents.contains(player.id)) all.push_back(one.child);
    return all;
}
int64_t Children::fighting(Player& player) { return nursery(player).fighting; }
// Null for an unknown child and for one that isn't the player's, so a null test also serves as the
// check of ownership. The pointer holds until the child is erased, as a map doesn't move its
// entries.
p_child* Children::find(Player& player, int64_t id) {
    const auto at = born(*home).find(id);
    return at == born(*home).end() || !at->second.parents.contains(player.id) ? nullptr : &at->second.child;
}

bool Children::isParent(int64_t role, int64_t child) {
    const auto at = born(*home).find(child);
    return at != born(*home).end() && at->second.parents.contains(role);
}

void Children::show(Player& p) {
    const p_child* child = find(p, nursery(p).fighting);
    if (!child || !p.map) return;
    // The old figure goes first, so the call can be repeated after a change of clothes or name
    // without leaving two.
    followers.hide(p, *p.map);
    followers.show(p, {.typeid_ = bodyOf(*child),
                       .monster_name = child->children_name,
                       .monster_type = 16,  // nobody's prey
                       .hp = 1,
                       .max_hp = 1});
}

// Starts from the rank's values every time and not from the former result, so calling it again
// adds nothing twice.
void Children::reckon(p_child& child) {
    const auto* rank = gameconfig::children_quality[child.children_quality];
    child.children_hp = rank->value[0], child.children_attack = rank->value[1], child.children_defence = rank->value[2];
    // A tenth of the base for each level above the first: 200 at level 11 becomes 400, and 15 at
    // level 2 becomes 16, rounded down.
    const auto grown = [&](int born) { return born + born * (child.children_level - 1) / 10; };
    child.children_base_hp = grown(child.children_hp);
    child.children_base_attack = grown(child.children_attack);
    child.children_base_defence = grown(child.children_defence);
    for (const p_goods& g : child.children_equips) {
        const auto* item = gameconfig::itemVO[g.typeid_];
        const auto* row = gameconfig::children_equip_lv[g.typeid_];
        if (!item || !row) continue;
        const size_t level = g.children_fengling ? size_t(g.children_fengling->level) : 0;
        // A level beyond the end of the list adds nothing, and the item's own values still count.
        const auto at = [level](const std::vector<int32_t>& list) { return level < list.size() ? list[level] : 0; };
        child.children_base_hp += item->children_hp + at(row->children_hp);
        child.children_base_attack += item->children_attack + at(row->children_attack);
        child.children_base_defence += item->children_defence + at(row->children_defence);
    }
    // Attack 30, defence 20 and 400 hp give 10 * 50 + 400 = 900; with a talent of 50 the score is
    // 59.
    child.combat_power =
        10 * (int64_t(child.children_base_attack) + child.children_base_defence) + child.children_base_hp;
    child.score = child.children_talent + child.combat_power / 100;
}

void Children::gainExp(Player& player, int64_t exp) {
    p_child* child = find(player, fighting(player));
    // Without a fighting child the one with the lowest id learns. Its id is looked up again,
    // because all holds copies. With no child at all the experience is lost.
    if (const auto all = of(player); !child && !all.empty()) child = find(player, all.front().children_id);
    if (!child) return;
    child->children_exp += exp;
    player.send(m_children_add_exp_toc{.children = *child, .add_exp = exp});
}

FAMILY(children) {
    home = &world;
    world.onEnter.push_back([&world](Player& p) { moveIn(world, p); });
    world.onArrive.push_back([](Player& p) { Children::show(p); });
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        if (p.account && nursery(p).fighting) followers.hide(p, from);
    });
    world.onKill.push_back([&world](Player& p, int) {
        if (p.account && p.session && p.map) learnFrom(world, p);
    });
    constexpr int kPills = 215;
    Giving::ways()[kPills] = [](Player& p, const itemVORow&, const m_item_use_tos&) {
        return std::string(countOf(p.id) ? "" : "您还没生育子女");
    };
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        // False leaves the item to others. The cast comes before the product, so a large count
        // can't overflow an int.
        if (item.typeid_ != kPill) return false;
        Children::gainExp(p, int64_t(item.reserveField) * count);
        return true;
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            // Players who are away, between maps or dead are passed over, so their child neither
            // follows nor strikes in that second.
            if (!p->account || !p->session || !p->map || !p->isThere || p->isDead()) continue;
            const p_child* child = Children::find(*p, nursery(*p).fighting);
            if (!child) continue;
            followers.follow(*p);
            fight(w, *p, *child);
        }
    });
    // what one parent does for a child, the other one sees at once; experience is told as it comes
    Event::whenOther(
        [](Player& p) {
            m_children_info_toc all{.children_list = Children::of(p)};
            // Experience is blanked in this copy, so a gain alone leaves the number as it was and
            // doesn't cause the full list to be sent.
            for (p_child& child : all.children_list) child.children_exp = 0;
            return int64_t(std::hash<std::string>{}(encodeBody(all)));
        },
        [&world](Player& p) {
            p.send(m_children_info_toc{.children_list = Children::of(p)});
            Couples::tell(world, p);
        });
    requests.on<m_children_info_tos>(
        [](Player& p, const m_children_info_tos&) { p.send(m_children_info_toc{.children_list = Children::of(p)}); });
    requests.on<m_children_open_birth_tos>([&world](Player& p, const m_children_open_birth_tos&) {
        // True for an empty list too, so the first visit makes offers. Later visits show the same
        // ones until each has been born; only paying replaces them sooner.
        if (std::ranges::all_of(nursery(p).offers, &p_child_offer::status)) offerOthers(world, p, false);
        p.send(m_children_open_birth_toc{.refresh_list = nursery(p).offers});
    });
    requests.on<m_children_refresh_tos>([&world](Player& p, const m_children_refresh_tos&) {
        if (const int missing = world.pay(p, Money::Gold, rules().expend))
            return p.send(m_children_refresh_toc{.err_code = missing});
        offerOthers(world, p, true);
        p.send(m_children_refresh_toc{.refresh_list = nursery(p).offers});
    });
    requests.on<m_children_birth_tos>([&world](Player& p, const m_children_birth_tos& m) { birth(world, p, m); });
    requests.on<m_children_rename_open_tos>([](Player& p, const m_children_rename_open_tos& m) {
        p.send(m_children_rename_open_toc{.type = "gold_unbind",
                                          .val = rules().rename_cost,
                                          .times = int(std::ranges::count(nursery(p).renamed, m.id))});
    });
    requests.on<m_children_rename_tos>([&world](Player& p, const m_children_rename_tos& m) { rename(world, p, m); });
    requests.on<m_children_up_level_tos>(
        [](Player& p, const m_children_up_level_tos& m) { riseOne(p, m.children_id); });
    requests.on<m_children_battle_tos>(
        [&world](Player& p, const m_children_battle_tos& m) { send(world, p, m.children_id); });
    requests.on<m_children_rest_tos>([](Player& p, const m_children_rest_tos&) {
        if (p.map) followers.hide(p, *p.map);
        nursery(p).fighting = 0;
        p.send(m_children_rest_toc{});
    });
    requests.on<m_children_hualing_tos>(
        [&world](Player& p, const m_children_hualing_tos& m) { sayFarewell(world, p, m.children_id); });
}

COMMAND(child) {  // so many he has, of that level and rank
    // Clamped to the number of children allowed. Surplus ones are erased from the world's record,
    // highest id first, and so vanish for the other parent as well.
    const int count = int(std::clamp<int64_t>(words.number(0, 1), 0, rules().number));
    if (p.map) followers.hide(p, *p.map);
    while (countOf(p.id) > count) born(world).erase(Children::of(p).back().children_id);
    // The child beside him may have been among the erased.
    if (!Children::find(p, nursery(p).fighting)) nursery(p).fighting = 0;
    while (countOf(p.id) < count) {
        const int rank = int(std::clamp<int64_t>(words.number(2, 4), 1, kRanks));
        bear(world, p, rank, gameconfig::children_quality[rank]->talent_min, countOf(p.id) % 2 ? 1 : 2);
    }
    // count guards back() against an empty list. The level goes to the child with the highest id;
    // left out or 0, it changes nothing.
    if (count && words.number(1)) {
        p_child& last = *Children::find(p, Children::of(p).back().children_id);
        last.children_level = int(std::clamp<int64_t>(words.number(1), 1, 300));
        Children::reckon(last);
    }
    Children::show(p);
    p.send(m_children_info_toc{.children_list = Children::of(p)});
}
