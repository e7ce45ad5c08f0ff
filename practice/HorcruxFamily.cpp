// Soul artifacts: hunted for gold, worn in holes, trained; whoever shares one gets another one back.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiHole.h"
#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/misc_config.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/modules/horcrux/SoulElement.h"
#include "practice/Artifacts.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/Shown.h"
#include "proto/horcrux.h"

namespace {

// Gives a player a collection of artifacts, one of a type at most, and turns the worn ones into
// fighting strength. Requests and world events come in through the handlers registered near the
// end. `begin` opens the system once; after that hunts, stones, shares and a command all bring
// artifacts through `add`, which alone lengthens the list and so keeps types unique. `wear`,
// `train` and `convert` change an artifact in place and then call `showStrength`, while
// `strengthen` reads the list to work out the gains. `find` returns pointers into that list, so
// none may be held across an `add` for the same player.
constexpr int kOpenFrom = 80, kStone = 27400002, kOpenerOffer = 1002013, kCollection = 100001;
constexpr int kHunted = 33, kCrit = 10;                // percent
constexpr int kTrainings = 20, kTrainingsByCard = 10;  // a day

// A `loadposition` of 0 means that the artifact lies in the depot. Holes are a set, so that
// walking them goes from the lowest number up.
struct Souls {
    std::vector<p_hunqi> all;  // worn ones have their hole in `loadposition`
    std::set<int> holes;
    bool hasBegun = false;
    int trainings = 0;  // bought, and not yet used: no midnight takes them
};
// Counts what is used up, not what is left: the allowance is worked out on reading, so a month
// card raises it at once, even in the middle of a day.
struct Today {
    int openings = 0, trainings = 0, shares = 0, gifts = 0;  // done
};
const Kept<Souls> souls{"soul artifacts"};
const KeptToday<Today> done{"soul artifacts today"};

// All odds and prices come from the first row, so the table must not be empty.
const hunqiBasicRow& rules() { return gameconfig::hunqiBasic.rows().front(); }
// Looks by type, not by the id of the single thing; the `goods_id` in requests is such a type too.
// The pointer dies with the next `add` for this player, as the vector may move.
p_hunqi* find(Player& p, int type) {
    auto& all = souls(p).all;
    const auto it = std::ranges::find_if(all, [type](auto& a) { return a.goods.typeid_ == type; });
    return it == all.end() ? nullptr : &*it;
}
/// By its id, or by the hole that it is worn in.
const p_goods* findShown(Player& p, int64_t id) {
    // Without the test of `id`, an id of 0 would match the first artifact that is not worn, since
    // its `loadposition` is 0 as well.
    for (const p_hunqi& a : souls(p).all)
        if (a.goods.id == id || (id && a.goods.loadposition == id)) return &a.goods;
    return nullptr;
}

// --- what he is told ---

void tellDepot(Player& p) {
    m_hunqi_depot_info_toc m;
    std::ranges::copy_if(souls(p).all, std::back_inserter(m.goods_lst), [](auto& a) { return !a.goods.loadposition; });
    p.send(m);
}
void tellWorn(Player& p) {
    m_hunqi_info_toc m;
    std::ranges::copy_if(souls(p).all, std::back_inserter(m.equip_list), [](auto& a) { return a.goods.loadposition; });
    p.send(m);
}
bool hasBestCard(const Player& p) { return p.account->monthCard >= 3; }
// The best card adds two tries to the number in the table. Clamped at 0, because the allowance may
// fall below what is already done when the card changes.
int openingsLeft(Player& p) {
    constexpr int kMore = 2;
    const auto* row = gameconfig::misc_config["hunqi_unlock_times"];
    const int all = std::atoi(std::string(row->value).c_str()) + (hasBestCard(p) ? kMore : 0);
    return std::max(0, all - done(p).openings);
}
// With a card 30 a day, without one 20: after 25 trainings that leaves 5 or, clamped, 0.
int freeTrainings(Player& p) {
    const int all = kTrainings + (p.account->monthCard ? kTrainingsByCard : 0);
    return std::max(0, all - done(p).trainings);
}
int trainingsLeft(Player& p) { return freeTrainings(p) + souls(p).trainings; }
// `type` is 1 when the state of the holes is merely told and 2 after a try to open one;
// `isSuccess` matters for the latter.
void tellHoles(Player& p, int type, bool isSuccess) {
    m_hunqi_hole_info_toc m{.is_succ = isSuccess, .type = type, .unlock_times = openingsLeft(p)};
    for (const auto& row : gameconfig::hunqiHole.rows())
        m.hole_info.push_back({.position = row.holeId, .is_open = souls(p).holes.contains(row.holeId)});
    p.send(m);
}

// --- collecting ---

/// How large a collection is, he sees among his buffs.
void showCollection(World& world, Player& p) {
    // Steps and buff rows are walked side by side, so the rows must stand in the order of the
    // steps. With 12 artifacts the rows for 5 and 10 pass and the one for 15 does not, so the
    // second row is the best. Below 5 there is none.
    constexpr size_t kSteps[] = {5, 10, 15, 20, 26, 32, 40, 47};
    const buffVORow* best = nullptr;
    size_t step = 0;
    for (const auto* row : gameconfig::buff_type[kCollection])
        if (step < std::size(kSteps) && souls(p).all.size() >= kSteps[step++]) best = row;
    const auto& buffs = p.account->role.fight.buffs;
    const auto known = std::ranges::find(buffs, kCollection, &p_buff::buff_type);
    // A buff that he already has is not added again; it is replaced by a call just when the
    // collection has reached another step.
    if (best && (known == buffs.end() || known->buff_id != best->buff_id)) p.addBuff(*best, -1);
    world.showStrength(p);
}
/// By luck, the best one seldom.
int drawElement(World& world, int type) {
    // One roll decides among three ranges. Were the two odds 5 and 20, then 1 to 5 would give the
    // best element, 6 to 25 the worst, and the rest a usual one.
    const int luck = world.random(1, 100);
    if (luck <= rules().optimal_prob) return gameconfig::hunqiVO[type]->optimal_wx;
    if (luck <= rules().optimal_prob + rules().worst_prob) return gameconfig::hunqiVO[type]->worst_wx;
    // Rolls again until the element is a usual one for this type. At least one of the five must
    // be, or the loop would not end.
    int element = 0;
    do element = world.random(1, 5);
    while (SoulElement::fit(type, element) != SoulElement::Usual);
    return element;
}
/// Of each type he has one; what he gets in place of a second is the caller's.
bool add(World& world, Player& p, int type) {
    // The later code leans on this check: `drawElement` and `train` read the row in `hunqiVO`, and
    // `wear` the one in `itemVO`, without asking whether it exists.
    const auto* item = gameconfig::itemVO[type];
    if (!item || !gameconfig::hunqiVO[type] || find(p, type)) return false;
    // It starts at level 1, as `reinforce_result` is the level and part of the key into
    // `hunqi_up`.
    souls(p).all.push_back({.goods = {.id = world.newId(),
                                      .typeid_ = type,
                                      .num = 1,
                                      .bind = true,
                                      .type = item->kind,
                                      .name = std::string(item->name),
                                      .roleid = p.id,
                                      .reinforce_result = 1,
                                      .wuxing = drawElement(world, type)}});
    // Comes after the push, so that the new artifact already counts for the collection.
    showCollection(world, p);
    return true;
}
/// By the odds of their table; 0: he has all of them. Those of other classes come for his collection, once he has his own.
int drawn(World& world, Player& p, bool onlyMissing) {
    // Each type is put in as often as its `prob` says and one ticket is picked. With a `prob` of 3
    // and of 1 there are four tickets, and the first type wins three times in four.
    std::vector<int> tickets;
    // A `category_limit` of 0 suits every class.
    const auto suits = [&p](const auto& row) {
        const auto* item = gameconfig::itemVO[row.type_id];
        return item && (!item->category_limit || item->category_limit == p.category);
    };
    // Types that do not suit him count as fulfilled here, so this turns true once he owns all that
    // do.
    const bool hasHisOwn = std::ranges::all_of(gameconfig::hunqiVO.rows(),
                                               [&](const auto& row) { return !suits(row) || find(p, row.type_id); });
    // Without `onlyMissing` the types that he owns stay among the tickets. A hunt may thus draw
    // one of them, which `add` then turns down.
    for (const auto& row : gameconfig::hunqiVO.rows())
        if ((hasHisOwn || suits(row)) && !(onlyMissing && find(p, row.type_id)))
            tickets.insert(tickets.end(), size_t(row.prob), row.type_id);
    return tickets.empty() ? 0 : tickets[size_t(world.random(0, int(tickets.size()) - 1))];
}
void begin(World& world, Player& p) {
    Souls& s = souls(p);
    // The level is tested first: below it `hasBegun` stays untouched and a later rise can still
    // begin. Afterwards the exchange lets the gifts come once, though this runs at each entry and
    // rise.
    if (p.level < kOpenFrom || std::exchange(s.hasBegun, true)) return;
    constexpr int kFirst[] = {1420001, 1430002, 1440032}, kPillsForTwoLevels = 18;
    // Sets the holes anew instead of adding one, which is fine just because it happens before any
    // can be opened.
    s.holes = {1};
    for (const int type : kFirst) add(world, p, type);
    world.give(p, rules().refine_consume_item, kPillsForTwoLevels, true);
    tellDepot(p);
    tellHoles(p, 1, true);
}

// The price is gone whatever comes. `pay` gives 0 when it went well, else a code that is passed on
// to the client. He gets the consolation when luck fails, when nothing could be drawn, and when he
// already owns the type drawn.
void hunt(World& world, Player& p) {
    if (const int missing = world.pay(p, Money::AnyGold, rules().advanced_gold))
        return p.send(m_hunqi_fetch_toc{.err_code = missing});
    const int type = succeeds(world, p, kHunted) ? drawn(world, p, false) : 0;
    if (type && add(world, p, type)) return p.send(m_hunqi_fetch_toc{.goods = {find(p, type)->goods}});
    world.give(p, rules().fail_award, 1, true);
    p.send(m_hunqi_fetch_toc{.goods = {{.typeid_ = rules().fail_award, .num = 1, .bind = true}}});
}

// --- wearing ---

void wear(World& world, Player& p, const m_hunqi_equip_tos& m) {
    // Type 1 puts on, any other takes off. Putting on what is already worn changes nothing, but is
    // answered as a success.
    const auto refuse = [&](const char* why) { p.send(m_hunqi_equip_toc{.err_code = Refusal::Failed, .reason = why}); };
    p_hunqi* artifact = find(p, m.goods_id);
    if (!artifact) return refuse("您还没有这件魂器");
    if (m.type == 1 && !artifact->goods.loadposition) {
        const auto isFree = [&](int hole) {
            return std::ranges::none_of(souls(p).all, [hole](auto& a) { return a.goods.loadposition == hole; });
        };
        // Takes the lowest free hole: with holes 1, 2 and 3 open and 1 and 3 in use, it goes into
        // 2.
        const auto hole = std::ranges::find_if(souls(p).holes, isFree);
        if (hole == souls(p).holes.end()) return refuse("没有空余的魂器孔位");
        const auto* item = gameconfig::itemVO[m.goods_id];
        if (item->category_limit && item->category_limit != p.category) return refuse("职业不符，无法穿戴");
        artifact->goods.loadposition = *hole;
    } else if (m.type != 1) artifact->goods.loadposition = 0;
    p.send(m_hunqi_equip_toc{.type = m.type, .equip = {*artifact}});
    world.showStrength(p);
}

// All conditions are checked before the payment, so that a refusal for grade, tries or an open
// hole costs nothing.
void openHole(World& world, Player& p, int position) {
    const auto refuse = [&](int code, const std::string& why = {}) {
        p.send(m_hunqi_hole_info_toc{.err_code = code, .reason = why, .type = 2, .unlock_times = openingsLeft(p)});
    };
    const auto* row = gameconfig::hunqiHole[position];
    if (!row || souls(p).holes.contains(position)) return refuse(Refusal::Failed, "该孔位无需开启");
    if (p.account->role.attr.grade < row->jingjie) return refuse(Refusal::Failed, "转生等级不足");
    if (!openingsLeft(p)) return refuse(Refusal::Failed, "今日开孔次数已用完");
    // A hole with a `num1` of 0 is free. Else he pays with openers or, if `takeItems` refuses,
    // with gold for all of them, not just for those he lacks.
    if (row->num1 && !world.takeItems(p, row->needItem1, row->num1))
        if (const int missing = world.pay(p, Money::Gold, int64_t(gameconfig::shop3[kOpenerOffer]->price) * row->num1))
            return refuse(missing);
    // Counted before the roll: a failed try uses up one of today's openings, and its price, as
    // well.
    ++done(p).openings;
    constexpr int kByCard = 10;
    const bool isOpen = succeeds(world, p, row->rate + (hasBestCard(p) ? kByCard : 0));
    if (isOpen) souls(p).holes.insert(position);
    tellHoles(p, 2, isOpen);
}

// --- training ---

/// A pill, else experience: what he has left of it is told once, at the end.
bool payTraining(World& world, Player& p, int64_t& exp) {
    // `exp` is the caller's own copy, so paying here changes nothing of the player until `train`
    // writes the rest back.
    if (world.takeItems(p, rules().refine_consume_item, rules().refine_consume_num)) return true;
    if (exp < rules().refine_need_exp) return false;
    exp -= rules().refine_need_exp;
    return true;
}
// Trains once, or up to `auto_refine` times for type 2, and stops early at the top level, without
// trainings or without means. What was done until then stands and is told in one answer.
void train(World& world, Player& p, const m_hunqi_refine_tos& m) {
    const auto refuse = [&](const char* why) {
        p.send(m_hunqi_refine_toc{.err_code = Refusal::Failed, .reason = why});
    };
    p_hunqi* artifact = find(p, m.goods_id);
    if (!artifact) return refuse("您还没有这件魂器");
    // Looks the row up anew at each call, since the level grows meanwhile. Type 1420001 at level 3
    // has the key 142000103.
    const auto stepOf = [&] { return gameconfig::hunqi_up[m.goods_id * 100 + artifact->goods.reinforce_result]; };
    const auto isTop = [&] { return artifact->goods.reinforce_result >= gameconfig::hunqiVO[m.goods_id]->max_level; };
    if (isTop()) return refuse("魂器已达到最高等级");
    if (!trainingsLeft(p)) return refuse("今日培养次数已用完");
    int times = m.type == 2 ? rules().auto_refine : 1, crits = 0, trained = 0;
    int64_t exp = p.account->role.attr.exp;
    // The payment stands last in the condition, so nothing is taken for a step that the top level
    // or a lack of trainings forbids.
    for (; times > 0 && trainingsLeft(p) && !isTop() && payTraining(world, p, exp); --times) {
        // Today's free ones go first, because those he bought outlast the day.
        if (freeTrainings(p)) ++done(p).trainings;
        else --souls(p).trainings;
        ++trained;
        // A month card doubles the chance, from 10 to 20 percent.
        const bool isCrit = world.random(1, 100) <= kCrit * (p.account->monthCard ? 2 : 1);
        crits += isCrit;
        // A pill brings as much as paid experience does; a lucky step brings twice that.
        artifact->exp += rules().refine_need_exp * (isCrit ? 2 : 1);
        // One step may bring several levels, and what is over stays for the next. With 270
        // gathered and levels that ask for 100 and then 150, he rises twice and keeps 20. `isTop`
        // is asked first, so no step is read past the top level.
        while (!isTop() && artifact->exp >= stepOf()->exp) {
            artifact->exp -= stepOf()->exp;
            ++artifact->goods.reinforce_result;
        }
    }
    if (!trained) return refuse("经验与魂器培养丹不足");
    // Skipped when pills paid for everything. The level passed on is the one he has; just the
    // experience changes.
    if (exp != p.account->role.attr.exp) world.setLevel(p, p.level, exp);
    world.count(p, "soul trained", trained);
    p.send(m_hunqi_refine_toc{.goods_id = m.goods_id,
                              .cur_level = artifact->goods.reinforce_result,
                              .cur_exp = artifact->exp,
                              .double_times = crits});
    p.send(m_hunqi_refine_times_toc{.left_refine_times = trainingsLeft(p)});
    world.showStrength(p);
}

// Draws a new element for a worn artifact, for gold with type 2 and for experience otherwise. The
// draw does not exclude the old element, so he may pay and get the same.
void convert(World& world, Player& p, const m_hunqi_wuxing_tos& m) {
    p_hunqi* artifact = find(p, m.goods_id);
    const auto refuse = [&](int code, const char* why = "") {
        p.send(m_hunqi_wuxing_toc{.err_code = code, .reason = why});
    };
    if (!artifact || !artifact->goods.loadposition) return refuse(Refusal::Failed, "请装备魂器！");
    if (m.type == 2) {
        if (const int missing = world.pay(p, Money::Gold, rules().consume_gold)) return refuse(missing);
    } else {
        // The rest is worked out before anything is written, so too little experience shows as a
        // negative number and is refused.
        const int64_t exp = p.account->role.attr.exp - rules().consume_exp;
        if (exp < 0) return refuse(Refusal::Failed, "经验不足！");
        world.setLevel(p, p.level, exp);
    }
    artifact->goods.wuxing = drawElement(world, m.goods_id);
    p.send(m_hunqi_wuxing_toc{.goods_id = m.goods_id, .wuxing = artifact->goods.wuxing});
    world.showStrength(p);
}

// --- sharing ---

int sharesADay(const Player& p) { return p.account->monthCard ? 3 : 1; }

/// False: he has it, or has been given enough today.
bool receive(World& world, Player& p, const std::string& from, int type) {
    // `add` comes last, so that nobody over his limit is given anything. The limit is the
    // receiver's own: 3 with a month card, else 1.
    if (done(p).gifts >= sharesADay(p) || !add(world, p, type)) return false;
    ++done(p).gifts;
    world.count(p, "soul received");
    tellDepot(p);
    // `find` is called after `add`, as the push may have moved the list.
    p.send(m_hunqi_copy_share_toc{.role_id = p.id, .role_name = from, .hunqi = find(p, type)->goods});
    return true;
}
// The sharer keeps his artifact. The other gets a new one of that type through `add`, at level 1
// and with an element drawn for it, whatever level the shared one has.
void share(World& world, Player& p, const m_hunqi_copy_share_tos& m) {
    const auto refuse = [&](const char* why) {
        p.send(m_hunqi_copy_share_toc{.err_code = Refusal::Failed, .reason = why});
    };
    Player* other = world.player(m.role_id);
    const p_hunqi* artifact = find(p, m.goods_id);
    if (!other || other == &p) return refuse("对方不在线");
    if (!artifact) return refuse("您还没有这件魂器");
    if (done(p).shares >= sharesADay(p)) return refuse("今日分享次数已用完");
    const p_goods shared = artifact->goods;
    // A player without an account receives nothing, yet the share succeeds and counts.
    if (other->account && !receive(world, *other, p.name, m.goods_id)) return refuse("对方今日无法接受此魂器");
    ++done(p).shares;
    world.count(p, "soul shared");
    p.send(m_hunqi_copy_share_toc{.role_id = other->id, .role_name = p.name, .hunqi = shared});
    // One without a session gives something back at once, drawn from what the sharer lacks. It
    // passes through `receive`, so it counts against the sharer's gifts of today and may fail
    // without a word.
    if (!other->session) receive(world, p, other->name, drawn(world, p, true));
}

// --- strength ---

/// What a worn one gives, as its element suits it.
struct Given {
    int kind = 0, amount = 0;  // as `hunqi_up` numbers them; 0: it is not worn
    int64_t power = 0;
};
// An artifact that is not worn, or whose level has no row, gives the empty `Given` with kind 0,
// which changes nothing for the callers.
Given giftOf(const p_goods& artifact) {
    const auto* row = gameconfig::hunqi_up[artifact.typeid_ * 100 + artifact.reinforce_result];
    if (!artifact.loadposition || !row) return {};
    const int percent = SoulElement::percent(SoulElement::fit(artifact.typeid_, artifact.wuxing));
    // Adding 50 before dividing rounds to the nearest: 30 with 15 percent more is 3450, then 3500,
    // which gives 35. The product is taken in 64 bits so that it cannot overflow an int.
    return {row->attr_type, int((int64_t(row->attr) * (100 + percent) + 50) / 100),
            row->combat_power + SoulElement::ofPower(row->combat_power, percent)};
}
// Adds to `f` and resets nothing, so `f` must come without these gains, or they would count twice.
void strengthen(Player& p, p_role_fight& f) {
    // The values are those of `attr_type` in `hunqi_up`: Magic is 2, Life 6 and Harm 20. A new
    // name in the middle would shift those behind it.
    enum Gives { Attack = 1, Magic, Tao, Defence, MagicDefence, Life, Immune = 19, Harm };
    const Souls& s = souls(p);
    for (const p_hunqi& a : s.all) {
        const Given gift = giftOf(a.goods);
        f.combat_power += gift.power;
        switch (gift.kind) {
            case Attack:
                f.max_attack += gift.amount;
                break;
            case Magic:
            case Tao:
                f.max_magic += gift.amount;
                break;
            case Defence:
                f.defence += gift.amount;
                break;
            case MagicDefence:
                f.magic_defence += gift.amount;
                break;
            case Life:
                f.max_hp += gift.amount;
                break;
            case Immune:
                f.immune += gift.amount;
                break;
            case Harm:
                f.amplify += gift.amount;
                break;
            default:
                // Such gifts add their power above but no number here; `Artifacts::of` gives them
                // to whoever asks.
                break;  // Artifacts
        }
    }
    // Raises attack and magic alike but counts the power once: 20 more of both are worth 200.
    const auto harden = [&f](int attack) {
        f.max_attack += attack, f.max_magic += attack, f.combat_power += 10 * attack;
    };
    // The collection buff depends on how many he owns, so artifacts in the depot help here too.
    for (const p_buff& buff : p.account->role.fight.buffs)
        if (buff.buff_type == kCollection) harden(buff.buff_value);
    // Comparing sizes is enough for a full collection, because `add` lets no type in twice.
    if (s.all.size() < gameconfig::hunqiVO.rows().size()) return;
    const auto& full = rules();
    harden(full.attack);
    f.max_hp += p.category == 1 ? full.hp : p.category == 2 ? full.hp2 : full.hp3;
    f.defence += full.defence, f.magic_defence += full.magic_defence;
    f.combat_power += 10 * full.defence;
}

/// Until when neither medicine nor a stone helps a player.
std::map<std::pair<int64_t, int>, double> spoilt;

}  // namespace

// Sums one kind of gift over what he wears. The kind should not be 0, which stands for artifacts
// that give nothing.
int Artifacts::of(Player& p, int gift) {
    int all = 0;
    if (!p.account) return all;
    for (const p_hunqi& a : souls(p).all)
        if (const Given one = giftOf(a.goods); one.kind == gift) all += one.amount;
    return all;
}

void Artifacts::spoil(World& world, Player& p, Player& rival) {
    constexpr double kLasts = 5;
    constexpr struct {
        Help help;
        int spoils, keeps;
        const char* tells;
    } kBoth[] = {{Medicine, SpoilsMedicine, KeepsMedicine, "疗伤药暂时失效"},
                 {Flight, SpoilsFlight, KeepsFlight, "传送道具暂时失效"}};
    for (const auto& one : kBoth) {
        // The difference is the chance in percent: 30 against 10 leaves 20, so rolls of 1 to 20
        // spoil. At 0 or below no roll does. Medicine and flight are rolled for separately.
        if (world.random(1, 100) > of(p, one.spoils) - of(rival, one.keeps)) continue;
        // Overwrites the older time: a second hit starts the five seconds anew and does not add to
        // them.
        spoilt[{rival.id, one.help}] = now() + kLasts;
        rival.send(m_common_error_toc{.error_str = one.tells});
    }
}
bool Artifacts::isSpoilt(const Player& p, Help help) {
    // Entries are not removed when their time is over, so finding one is not enough and the time
    // must be compared.
    const auto at = spoilt.find({p.id, help});
    return at != spoilt.end() && at->second > now();
}

FAMILY(horcrux) {
    requests.on<m_hunqi_info_tos>([](Player& p, const m_hunqi_info_tos&) { tellWorn(p); });
    requests.on<m_hunqi_depot_info_tos>([](Player& p, const m_hunqi_depot_info_tos&) { tellDepot(p); });
    requests.on<m_hunqi_fetch_tos>([&world](Player& p, const m_hunqi_fetch_tos&) { hunt(world, p); });
    requests.on<m_hunqi_equip_tos>([&world](Player& p, const m_hunqi_equip_tos& m) { wear(world, p, m); });
    requests.on<m_hunqi_refine_tos>([&world](Player& p, const m_hunqi_refine_tos& m) { train(world, p, m); });
    requests.on<m_hunqi_refine_times_tos>([&world](Player& p, const m_hunqi_refine_times_tos& m) {
        // The clamp keeps a negative number from lowering both price and trainings. A `buy` of 0
        // has a price of 0 and just tells what is left.
        const int more = std::clamp(m.buy, 0, 100);
        if (const int missing = world.pay(p, Money::BoundSilver, int64_t(rules().consume_silver) * more))
            return p.send(m_hunqi_refine_times_toc{.err_code = missing});
        souls(p).trainings += more;
        p.send(m_hunqi_refine_times_toc{.left_refine_times = trainingsLeft(p)});
    });
    requests.on<m_hunqi_wuxing_tos>([&world](Player& p, const m_hunqi_wuxing_tos& m) { convert(world, p, m); });
    requests.on<m_hunqi_hole_info_tos>([&world](Player& p, const m_hunqi_hole_info_tos& m) {
        if (m.type == 2) openHole(world, p, m.position);
        else tellHoles(p, 1, true);
    });
    requests.on<m_hunqi_share_list_tos>([&world](Player& p, const m_hunqi_share_list_tos& m) {
        m_hunqi_share_list_toc list;
        Player* other = world.player(m.role_id);
        for (const p_hunqi& a : souls(p).all)
            if (!other || !other->account || !find(*other, a.goods.typeid_)) list.list.push_back(a.goods);
        p.send(list);
    });
    requests.on<m_hunqi_copy_share_tos>([&world](Player& p, const m_hunqi_copy_share_tos& m) { share(world, p, m); });

    world.strength.push_back(strengthen);
    // Both entry and rise are needed: one catches players who already have the level, the other
    // those who reach it while playing.
    world.onEnter.push_back([&world](Player& p) { begin(world, p); });
    world.onRise.push_back([&world](Player& p) { begin(world, p); });
    world.onRename.push_back([&world](Player& p) {  // who is of another class now keeps on what that one may wear
        for (p_hunqi& a : souls(p).all) {
            const auto* item = gameconfig::itemVO[a.goods.typeid_];
            // Taking the hole away sends the artifact to the depot; its level and element stay.
            if (item && item->category_limit && item->category_limit != p.category) a.goods.loadposition = 0;
        }
        tellWorn(p), tellDepot(p);
        world.showStrength(p);
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        if (item.typeid_ != kStone || !souls(p).hasBegun) return false;
        m_hunqi_fetch_toc come;  // told as after a hunt
        // Draws anew for each stone, as the last `add` changed what is missing. Five stones with
        // two types missing give two artifacts and three consolations.
        for (; count > 0; --count) {
            const int type = drawn(world, p, true);
            if (type && add(world, p, type)) come.goods.push_back(find(p, type)->goods);
            else if (!come.goods.empty()) world.give(p, rules().fail_award, 1, true);  // he has all of them now
        }
        // With a full collection from the start nothing was drawn and no consolation given, so the
        // use is reported as not done.
        if (come.goods.empty()) return false;
        p.send(come);
        tellDepot(p);
        return true;
    });
    world.onKill.push_back([&world](Player& killer, int typeId) {
        constexpr int kBoss = 6, kOpener = 20000601;
        const auto* beast = gameconfig::monsterVO[typeId];
        // Great beasts of level 80 and above drop one to three of both the training pill and the
        // hole opener.
        if (!beast || beast->type != 1 || beast->displayColor < kBoss || beast->level < kOpenFrom || !killer.account)
            return;
        for (const int typeId : {rules().refine_consume_item, kOpener})
            world.drop(*killer.map, killer.tile, typeId, world.random(1, 3), false, killer.id);
    });
    shownElsewhere().push_back(findShown);
}

COMMAND(add_hq) {  // that soul artifact is his
    // Before `begin` has run he has no holes, so the command waits for it as the stones do.
    if (!souls(p).hasBegun) return words.refuse("魂器80级开启");
    if (!add(world, p, int(words.number(0)))) return words.refuse("没有此魂器，或已经拥有");
    tellDepot(p);
}
