// Alchemists: what they put into worn pieces, by their segment and specialization or by a contract of somebody else.
#include <algorithm>

#include "gameconfig/alchemist_attr.h"
#include "gameconfig/alchemist_div.h"
#include "gameconfig/alchemist_focus.h"
#include "gameconfig/alchemist_level.h"
#include "gameconfig/alchemist_misc.h"
#include "gameconfig/itemVO.h"
#include "gamecore/config/MoneyCell.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/Growth.h"
#include "practice/Pieces.h"
#include "practice/Talents.h"
#include "proto/alchemist.h"
#include "proto/ranking.h"

namespace {

// Lets players put random properties into worn pieces, and turns those properties into fighting
// strength. A rinse goes through shuffle(): it takes segment and specialization from the player's
// kept record or from a contract, checks and charges, draws the properties with newProperties(),
// then adds score and proficiency to the record. The score places him on the board that
// listMasters() builds, while proficiency raises the segment, which sets costs, limits and the
// pieces allowed. addRinsed() and inGear() later read the properties back from the worn pieces, so
// the layout written by newProperties() binds them too.
constexpr int kSystem = 8, kBoard = 115, kEnhancers[] = {20000633, 20000634}, kContract = 20000635;
// kSegmentKey marks the entry of a property list that carries the segment instead of an attribute.
// kLife and kMana are attribute keys that addRinsed() and rinsedPower() treat apart.
constexpr int kSegmentKey = 100, kMasters = 30, kLife = 6, kMana = 8;
enum Kinds { Strengthens = 1, Resists };  // of attributes that belong to a skill

// `exp` is what has been gathered within the present level, not the total. `major` is 0 until a
// specialization is chosen.
struct Alchemist {
    int level = 0, exp = 0, major = 0, score = 0;
};
const Kept<Alchemist> alchemist{"alchemist"};

const alchemist_levelRow& rowOf(int level) {
    // Clamping to the level of the last row makes a level past the end read the top row. The table
    // needs a row for each level in between, because the result is dereferenced.
    return *gameconfig::alchemist_level[std::clamp(level, 0, gameconfig::alchemist_level.rows().back().level)];
}
int pay(World& world, Player& p, std::string_view cell, int64_t times = 1) {
    // The cell names currency and amount; a currency other than the two gold ones is charged as
    // bound silver. As with world.pay, 0 means paid.
    const MoneyCell price(cell);
    const Money money = price.currency == "gold_unbind" ? Money::Gold
                        : price.currency == "gold_bind" ? Money::BoundGold
                                                        : Money::BoundSilver;
    return world.pay(p, money, price.amount * times);
}

void tell(Player& p) {
    const Alchemist& a = alchemist(p);
    p.send(m_alchemist_info_toc{.level = a.level, .exp = a.exp, .major = a.major, .score = a.score});
}
void gainProficiency(Player& p, int64_t exp) {
    Alchemist& a = alchemist(p);
    a.exp += int(exp);
    // One gain can raise several levels, and the rest carries over: with 90 gathered, 80 gained
    // and 100 needed, he rises one level and keeps 70. A row whose exp is 0 ends the climb.
    for (int whole; (whole = rowOf(a.level).exp) && a.exp >= whole; ++a.level) a.exp -= whole;
    // At the top there is nothing to fill, so the surplus is dropped.
    if (!rowOf(a.level).exp) a.exp = 0;
}

// --- what a rinse brings ---

template <class Rows, class Weight>
auto draw(World& world, const Rows& rows, Weight weightOf) {
    // Picks a row in proportion to its weight. With weights 3, 5 and 2, a roll of 4 leaves 1 after
    // the first row and -4 after the second, which is taken. `rows` must not be empty; if the
    // weights are all 0, the last row comes out.
    int64_t sum = 0;
    for (const auto* row : rows) sum += weightOf(*row);
    int64_t at = world.random(1, int(std::max<int64_t>(1, sum)));
    for (const auto* row : rows)
        if ((at -= weightOf(*row)) <= 0) return row;
    return rows.back();
}

/// The most of an attribute that a master of this segment puts into such a piece.
int64_t limitOf(const alchemist_attrRow& row, int level, int major) {
    const std::vector<IdCount>* limits[] = {&row.limit0, &row.limit1, &row.limit2, &row.limit3,
                                            &row.limit4, &row.limit5, &row.limit6, &row.limit7,
                                            &row.limit8, &row.limit9, &row.limit10};
    // Segments above 10 share limit10. A specialization without an entry has the limit 0, which
    // newProperties() lifts to a value of 1.
    const auto& all = *limits[std::clamp(level, 0, int(std::size(limits)) - 1)];
    const auto it = std::ranges::find(all, major, &IdCount::id);
    return it == all.end() ? 0 : it->count;
}

/// What strengthens the skills of other classes is no use to him.
bool helps(const alchemist_attrRow& row, int category) {
    // The hundreds of a skill's number are its class: skill 203 belongs to class 2. A row with
    // category 0 suits all classes, and resistance to foreign skills passes.
    return (!row.category || row.category == category) && (row.type != Strengthens || row.skill_id / 100 == category);
}

std::vector<p_prop> newProperties(World& world, int category, int level, int major, int enhancer) {
    std::vector<const alchemist_attrRow*> attributes;
    // An id without a row in the attribute table is passed over, as is one that doesn't help this
    // class.
    for (const int id : gameconfig::alchemist_focus[major]->arr_type)
        if (const auto* row = gameconfig::alchemist_attr[id]; row && helps(*row, category)) attributes.push_back(row);
    std::vector<const alchemist_divRow*> grades;
    for (const auto& row : gameconfig::alchemist_div.rows()) grades.push_back(&row);

    // The list opens with the segment under its own key, so a rinsed piece has one entry more than
    // it has properties.
    std::vector<p_prop> all{{kSegmentKey, level, 0}};
    // Empty draws use up a turn too. After the last turn the loop goes on while the segment stands
    // alone in the list, so that a paid rinse yields at least one property.
    for (int i = 0; i < gameconfig::alchemist_misc.rows().front().max_arr || all.size() < 2; ++i) {
        const auto* what = draw(world, attributes, [](auto& row) { return row.weight; });
        if (!what->id) continue;  // nothing this time
        // The enhancer adds weight to the grades that name it, as add1 or add2; for other grades
        // the plain weight stands.
        const auto* grade = draw(world, grades, [enhancer](auto& row) {
            return row.weight + (enhancer == row.add1 ? row.weight1 : enhancer == row.add2 ? row.weight2 : 0);
        });
        // The grade takes its share of the limit: grade 3 of 5 with a limit of 200 gives 200 * 3 /
        // 5 = 120. Division rounds down, so a small limit can give 0, which the next line raises
        // to 1.
        const int64_t value = limitOf(*what, level, major) * grade->div_id / int64_t(grades.size());
        all.push_back({what->id, int32_t(std::max<int64_t>(1, value)), grade->div_id});
        // Taking the attribute out of the pool keeps it from appearing twice on one piece.
        std::erase(attributes, what);
    }
    return all;
}

// An empty answer means the rinse is allowed. The order matters: the specialization is tested for
// 0 before its row is dereferenced.
std::string whyNot(const p_goods* piece, const p_goods* contract, int level, int major) {
    const auto* item = piece && piece->loadposition ? gameconfig::itemVO[piece->typeid_] : nullptr;
    if (!item || item->gradeNeed <= 0) return "只能洗炼已穿戴的转生装备";
    if (contract && (contract->typeid_ != kContract || contract->bagid != 1)) return "契约已失效";
    if (!major) return "请先选择一种洗炼专精";
    if (!std::ranges::count(gameconfig::alchemist_focus[major]->equip_type, item->kind)) return "该专精无法洗炼此装备";
    const auto& row = rowOf(level);
    if (item->gradeNeed >= row.min_grade && item->gradeNeed <= row.grade) return {};
    return std::to_string(level) + "段只能洗炼" + std::to_string(row.min_grade) + "-" + std::to_string(row.grade) +
           "转装备";
}

/// Heroes climb among them with their achievements.
void listMasters(World& world, const Player& p, m_ranking_list_toc& reply) {
    struct Master {
        std::string name;
        int score, major, level;
        int64_t role = 0;
    };
    std::vector<Master> masters;
    // These masters come from the leaders that describeLeader() finds. Number 1 gets score 600 and
    // segment 9, number 30 gets 20 and segment 0. Their role stays 0, which tells them from
    // heroes.
    for (int i = 1; i <= kMasters; ++i)
        if (m_role2_getroleattr_toc who; describeLeader(i, who))
            masters.push_back({who.role_base.role_name, 600 / i, i % 4 + 1, std::max(0, 9 - i / 3)});
    for (Account* hero : world.accounts.heroes()) {
        const Alchemist& a = alchemist(*hero);
        const auto& base = hero->role.base;
        // A hero without a specialization is left off the board, whatever his score.
        if (a.major) masters.push_back({base.role_name, a.score, a.major, a.level, base.role_id});
    }
    // Equal scores keep the order of insertion, so a hero with 300 stands behind the leader with
    // 300 until he scores more.
    std::ranges::stable_sort(masters, std::greater(), &Master::score);
    for (size_t i = 0; i < masters.size(); ++i) {
        const auto& [name, score, major, level, role] = masters[i];
        const auto text = [](auto number) { return std::to_string(number) + "|"; };
        // The client gets one string for a master, for example "1|name||600||||2|9": place, name,
        // score, specialization and segment, with empty fields between them.
        reply.ranking_list.push_back(text(i + 1) + name + "||" + text(score) + "|||" + text(major) +
                                     std::to_string(level));
        if (role == p.id) reply.self_ranking = int32_t(i) + 1;
    }
}

int placeOf(World& world, const Player& p) {
    m_ranking_list_toc board;
    listMasters(world, p, board);
    return board.self_ranking;
}
/// All hear of rare properties, and of him whom they have raised among the masters.
void achieve(World& world, Player& p, int score) {
    const auto& rules = gameconfig::alchemist_misc.rows().front();
    // The old place must be read before the score is added, or there would be nothing to compare
    // with.
    const int before = placeOf(world, p);
    alchemist(p).score += score;
    announce(world, p, rules.achieve_show, {std::to_string(score)});
    const int place = placeOf(world, p);
    // Place 0 means not listed, and a smaller number is a better place. Somebody who rinses by
    // contract without a specialization of his own stays at 0, so just the first announcement is
    // made for him.
    if (place && place < before) announce(world, p, rules.rank_show, {std::to_string(place)});
}

void shuffle(World& world, Player& p, const m_alchemist_shuffle_tos& m) {
    Alchemist& a = alchemist(p);
    const auto refuse = [&p](int code, std::string why) {
        p.send(m_alchemist_shuffle_toc{.err_code = code, .reason = std::move(why)});
    };
    const p_goods* contract = m.contract ? p.account->findGoods(m.contract) : nullptr;
    if (m.contract && !contract) return refuse(Refusal::Failed, "契约已失效");
    // A contract with a maker keeps the specialization in `engrave` and the segment in
    // `reinforce_result`, as makeContract() writes them. With engrave 0 the player's own values
    // are used.
    const bool isMasters = contract && contract->engrave;  // one bought for scores has no maker
    const int level = isMasters ? contract->reinforce_result : a.level, major = isMasters ? contract->engrave : a.major;
    const std::string maker = isMasters ? contract->alchemist_signature : p.name;
    if (std::string why = whyNot(p.account->findGoods(m.equip_id), contract, level, major); !why.empty())
        return refuse(Refusal::Failed, std::move(why));
    // Costs and proficiency follow the player's own segment, even when a contract lends a higher
    // one.
    const auto& row = rowOf(a.level);
    const auto potions = row.cost_num.front();
    if (!std::ranges::count(kEnhancers, m.up_item_id) || !world.countItems(p, m.up_item_id))
        return refuse(Refusal::Failed, "请放入增强剂");
    if (world.countItems(p, potions.id) < potions.count) return refuse(Refusal::Failed, "洗炼药水不足");
    // Payment is the last check, so a refusal has cost nothing. The items were counted above and
    // can be taken after it.
    if (const int why = pay(world, p, row.coin)) return refuse(why, {});
    world.takeItems(p, potions.id, potions.count);
    world.takeItems(p, m.up_item_id, 1);
    if (m.contract) {
        // `contract` must not be used after this. That is why segment, specialization and maker
        // were copied out earlier.
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == m.contract; });
        p.send(m_goods_update_toc{.goods = {{.id = m.contract, .typeid_ = kContract}}});
    }

    // The piece is looked up again, since removing goods can shift the others and leave an older
    // pointer on the wrong one.
    p_goods& piece = *p.account->findGoods(m.equip_id);
    // The new list replaces the old one whole; properties aren't added to those of an earlier
    // rinse.
    piece.alchemist_prop_list = newProperties(world, p.category, level, major, m.up_item_id);
    piece.alchemist_signature = maker;
    int score = 0;
    // value2 holds the grade of a property. An entry whose value2 has no row in the grade table
    // adds no score.
    for (const p_prop& prop : piece.alchemist_prop_list)
        if (const auto* grade = gameconfig::alchemist_div[prop.value2]) score += grade->score;
    if (score) achieve(world, p, score);
    gainProficiency(p, row.once_exp);
    p.send(m_alchemist_shuffle_toc{.new_equip = piece});
    tell(p);
    world.showStrength(p);
}

void reset(Player& p, int64_t id) {
    p_goods* piece = p.account->findGoods(id);
    if (!piece || piece->bagid != 1 || piece->alchemist_prop_list.empty())
        return p.send(m_alchemist_reset_toc{.err_code = Refusal::Failed, .reason = "只能重置背包中已洗炼的装备"});
    piece->alchemist_prop_list.clear();
    piece->alchemist_signature.clear();
    p.send(m_alchemist_reset_toc{.new_equip = *piece});
}

// --- what he makes of himself ---

void chooseMajor(World& world, Player& p, int major) {
    Alchemist& a = alchemist(p);
    const auto* focus = gameconfig::alchemist_focus[major];
    if (!focus || major == a.major)
        return p.send(m_alchemist_choose_major_toc{.err_code = Refusal::Failed, .reason = "已是当前专精"});
    // The first choice is free, a later change costs the price of the new specialization. Segment,
    // proficiency and score are kept.
    if (const int why = a.major ? pay(world, p, focus->gold) : 0)
        return p.send(m_alchemist_choose_major_toc{.err_code = why});
    a.major = major;
    p.send(m_alchemist_choose_major_toc{.major = major});
}

void makeContract(World& world, Player& p) {
    const Alchemist& a = alchemist(p);
    const auto refuse = [&p](int code, const char* why) {
        p.send(m_alchemist_make_contract_toc{.err_code = code, .reason = why});
    };
    if (!a.major) return refuse(Refusal::Failed, "请先选择一种洗炼专精");
    // The free cell is checked before payment, because the item gained below is dereferenced
    // without a test.
    if (!p.account->freeCell()) return refuse(Refusal::Failed, "背包已满");
    if (const int why = pay(world, p, rowOf(a.level).copy_cost)) return refuse(why, "");
    p_goods& contract = *world.gainItem(p, kContract, 1);
    // The contract freezes the maker's segment and specialization of this moment; his later
    // progress doesn't change it. tellPiece() has to follow, so that the client sees the stamped
    // values.
    contract.reinforce_result = a.level, contract.engrave = a.major;
    contract.alchemist_signature = p.name;
    tellPiece(p, contract);
    p.send(m_alchemist_make_contract_toc{});
}

void train(World& world, Player& p, int times) {
    const Alchemist& a = alchemist(p);
    const auto& row = rowOf(a.level);
    // Portions to the next level, rounded up: with 100 needed, 35 gathered and 20 a portion, (65 +
    // 19) / 20 = 4. In a top row with exp 0 the result is 0, so training is refused there.
    // exp_fast must not be 0.
    const int left = (std::max(0, row.exp - a.exp) + row.exp_fast - 1) / row.exp_fast;
    if (times < 1 || times > left)
        return p.send(m_alchemist_fast_exp_toc{.err_code = Refusal::Failed, .reason = "达到该等级上限"});
    if (const int why = pay(world, p, row.gold, times)) return p.send(m_alchemist_fast_exp_toc{.err_code = why});
    gainProficiency(p, int64_t(times) * row.exp_fast);
    // `a` refers to the kept record, so these are the values after the gain, while `row` is still
    // that of the old level.
    p.send(m_alchemist_fast_exp_toc{.level = a.level, .exp = a.exp});
}

void addRinsed(Player& p, p_role_fight& f) {
    // Keys 2 and 3 both feed max_magic. The segment entry with key 100 matches no field and so
    // changes nothing here.
    const std::pair<int, int32_t p_role_fight::*> fields[] = {
        {1, &p_role_fight::max_attack}, {2, &p_role_fight::max_magic},     {3, &p_role_fight::max_magic},
        {4, &p_role_fight::defence},    {5, &p_role_fight::magic_defence}, {7, &p_role_fight::tough},
        {9, &p_role_fight::crit},       {13, &p_role_fight::crit_damage},  {14, &p_role_fight::amplify},
        {15, &p_role_fight::immune},    {10, &p_role_fight::hit},          {11, &p_role_fight::dodge},
        {12, &p_role_fight::luck}};
    for (const p_goods& g : p.account->goods) {
        if (!g.loadposition) continue;
        f.combat_power += rinsedPower(g);
        for (const p_prop& prop : g.alchemist_prop_list) {
            for (const auto& [key, field] : fields)
                if (key == prop.key) f.*field += prop.value;
            if (prop.key == kLife) f.max_hp += prop.value;
            if (prop.key == kMana) f.max_mp += prop.value;
        }
    }
}

int inGear(const Player& p, Kinds kind, int skill) {
    constexpr int kOfSeals = 100000;  // they number what they do by its kind and the skill
    int all = 0;
    if (!p.account) return all;
    // The skill is first reduced to the number under which the tables below know it.
    skill %= Talents::kProfound;
    for (const p_goods& g : p.account->goods) {
        if (!g.loadposition) continue;
        for (const p_prop& prop : g.alchemist_prop_list) {
            const auto* row = gameconfig::alchemist_attr[prop.key];
            if (row && row->type == kind && row->skill_id == skill) all += prop.value;
        }
        // Seals join kind and skill in one number: resistance to skill 203 is 2 * 100000 + 203 =
        // 200203. So the values of Kinds must stay as they are.
        for (const p_skill_value& luck : g.moyin_attr_list)
            if (luck.skill_id == kind * kOfSeals + skill) all += luck.value;
    }
    return all;
}

}  // namespace

int gearFor(const Player& p, int skill) { return inGear(p, Strengthens, skill); }
int gearAgainst(const Player& p, int skill) { return inGear(p, Resists, skill); }

/// Life counts a tenth of attack and defence, mana still less.
int64_t rinsedPower(const p_goods& piece) {
    // With power 20, a value of 50 counts 1000 for attack, 100 for life and 10 for mana. Keys
    // without a row add nothing.
    int64_t power = 0;
    for (const p_prop& prop : piece.alchemist_prop_list)
        if (const auto* row = gameconfig::alchemist_attr[prop.key])
            power += int64_t(prop.value) * row->power / (prop.key == kLife ? 10 : prop.key == kMana ? 100 : 1);
    return power;
}

FAMILY(alchemist) {
    requests.on<m_alchemist_info_tos>([](Player& p, const m_alchemist_info_tos&) { tell(p); });
    requests.on<m_alchemist_choose_major_tos>(
        [&world](Player& p, const m_alchemist_choose_major_tos& m) { chooseMajor(world, p, m.major); });
    requests.on<m_alchemist_shuffle_tos>(
        [&world](Player& p, const m_alchemist_shuffle_tos& m) { shuffle(world, p, m); });
    requests.on<m_alchemist_reset_tos>([](Player& p, const m_alchemist_reset_tos& m) { reset(p, m.equip_id); });
    requests.on<m_alchemist_make_contract_tos>(
        [&world](Player& p, const m_alchemist_make_contract_tos&) { makeContract(world, p); });
    requests.on<m_alchemist_fast_exp_tos>(
        [&world](Player& p, const m_alchemist_fast_exp_tos& m) { train(world, p, m.times); });
    world.strength.push_back(addRinsed);
    boards()[kBoard] = [&world](Player& p, m_ranking_list_toc& reply) { listMasters(world, p, reply); };
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        // The hook hears of other counts as well; the gift belongs to the opening of system 8.
        if (what != "open " + std::to_string(kSystem)) return;
        world.gain(p, Money::BoundSilver, 10'000'000);  // five rinses
        // he has learned enough for what he wears
        int& level = alchemist(p).level;
        while (rowOf(level).grade < p.account->role.attr.grade) ++level;
        tell(p);
    });
}
COMMAND(contract) {  // of a master with that segment and specialization
    // Filling the same fields as makeContract() lets shuffle() treat the item as a contract with a
    // maker.
    if (p_goods* contract = world.gainItem(p, kContract, 1)) {
        contract->reinforce_result = int(words.number(0, 9)), contract->engrave = int(words.number(1, 2));
        contract->alchemist_signature = "欧冶子";
        tellPiece(p, *contract);
    }
}
