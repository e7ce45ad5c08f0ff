// Traders who give things for money and scores, rewards of war merit, and the festival's exchange for its token.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/skillIdToScoreId.h"
#include "gamecore/proto/Fields.h"
#include "practice/Announce.h"
#include "practice/ExchangeOffers.h"
#include "practice/Growth.h"
#include "practice/Pieces.h"
#include "practice/Plot.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/exchange.h"
#include "proto/goods.h"
#include "proto/role.h"

// Trades items for money, scores, essences, older pieces or festival tokens, and hands out scores
// for kills. A request enters deal, which asks the offers registered here first, then the
// npcExchange table, then the festival list; pay takes the price and returns an empty string once
// it is paid, and after that the goods are given and logged. Scores move through gainScore in both
// directions. The map is a static inside the function, so it exists from the first call, whichever
// feature registers first.
std::map<int, ExchangeOffer>& exchangeOffers() {
    static std::map<int, ExchangeOffer> offers;
    return offers;
}

// Takes negative amounts too, which is how payScore spends. Spending lowers the balance and the
// practice of skills tied to that score, but not the week's earned merit, which adds up gains
// alone. The client is sent the change, not the new balance.
void gainScore(Player& p, int type, int64_t amount) {
    constexpr int kOfWar = 3;
    if (type == kOfWar && amount > 0) earnedMerit(p)[weekOf(today())] += amount;
    scores(p)[type] += amount;
    for (p_role_skill& skill : p.account->skills)  // what he has practised stands with the skill
        if (const auto* own = gameconfig::skillIdToScoreId[skill.skill_id]; own && own->scoreId == type)
            skill.skill_exp += int(amount);
    p.send(m_role_score_change_toc{.type = type, .score = amount});
}

namespace {

constexpr int kAchievement = 1, kTreasure = 2, kMerit = 3, kBoss = 4, kGems = 27;
constexpr int kMost = 99, kLogged = 20;
constexpr int kToken = 20503004, kTokenChance = 6;  // in a hundred beasts
constexpr int64_t kFirstMerit = 120;                // enough for the first reward

// The key is the item given, the value its price in tokens for one piece.
const std::vector<p_kv> kFestival = {{20505001, 3},  {20503001, 5},  {20500101, 8},  {2000180, 10},
                                     {20505003, 30}, {20505004, 60}, {20000630, 40}, {21000104, 80}};

const Kept<std::set<int>> claimed{"merit rewards"};
const Kept<std::vector<p_exchange_log>> deals{"exchange log"};  // of the world

// A cost is a pair whose second number counts; a missing or shorter list reads as 0, which callers
// take as no cost. For deduct2 that second number is not a quantity but the type of the piece to
// be handed over.
int64_t amountOf(const std::vector<int>& cost) { return cost.size() > 1 ? cost[1] : 0; }

bool payScore(Player& p, int type, int64_t price) {
    if (scores(p)[type] < price) return false;
    gainScore(p, type, -price);
    return true;
}

// A nonzero loadposition marks a piece as worn. The result is an iterator into his goods, so it
// must not be used after they change.
auto wornOf(Player& p, int typeId) {
    return std::ranges::find_if(p.account->goods, [=](auto& g) { return g.typeid_ == typeId && g.loadposition; });
}
/// The piece before it is worn and goes; the new one comes into the bag.
bool takePredecessor(World& world, Player& p, int typeId) {
    const auto worn = wornOf(p, typeId);
    if (worn == p.account->goods.end()) return false;
    // The slot is read before the erase, which invalidates worn.
    p.send(m_equip_del_toc{.slot_nums = {worn->loadposition}});
    p.account->goods.erase(worn);
    world.showStrength(p);
    return true;
}

/// Gems are worth more than what holds them.
bool holdsGems(Player& p, int typeId) {
    const auto worn = wornOf(p, typeId);
    return worn != p.account->goods.end() && !worn->baoshi_list.empty();
}

/// A jade costs its own essence, and from the second stage on the stage before it, from the bag.
std::string payJade(World& world, Player& p, const npcExchangeRow& row) {
    constexpr std::string_view kEssences[] = {"red_elite", "blue_elite", "yellow_elite", "agate_elite", "mystery_elite",
                                              "sun_elite", "moon_elite", "star_elite",   "jade_elite"};
    // Kinds 11 to 19 become indexes 0 to 8. A kind below 11 wraps round to a huge unsigned number,
    // so the single comparison below refuses both ends.
    const size_t kind = size_t(row.deduct1[0]) - 11;
    if (kind >= std::size(kEssences)) return "没有这项兑换";
    const int64_t have = numberField(p.account->role.attr, kEssences[kind]).value_or(0);
    if (have < amountOf(row.deduct1)) return "精华不足";
    // The last digit of the id is the stage: an id ending in 3 uses up the item ending in 2, and
    // one ending in 1 needs nothing.
    if (row.exchangeId % 10 > 1 && !world.takeItems(p, row.exchangeId - 1, 1)) return "背包中没有上一阶的神石";
    world.set(p, kEssences[kind], have - amountOf(row.deduct1));
    return "";
}

/// Why not, or nothing: then it is paid.
std::string pay(World& world, Player& p, const npcExchangeRow& row, int count) {
    const int64_t price = amountOf(row.deduct1) * count;
    const auto& role = p.account->role.attr;
    if (row.moduleId == "jade") return payJade(world, p, row);
    if (row.moduleId == "2_8")
        return world.pay(p, row.bind ? Money::BoundSilver : Money::Silver, price) ? "金币不足" : "";
    // For this module the first number of deduct1 names the score to be charged.
    if (row.moduleId == "2_6") return payScore(p, row.deduct1[0], price) ? "" : "荣誉不足";
    if (row.moduleId == "2_9") return payScore(p, kGems, price) ? "" : "宝石积分不足";
    if (row.moduleId == "2_5") {
        if (scores(p)[kAchievement] < price) return "成就积分不足";
        const int before = int(amountOf(row.deduct2));
        const auto& held = p.account->goods;
        if (before && std::ranges::none_of(held, [&](auto& g) { return g.typeid_ == before; })) return "没有上一枚勋章";
        if (world.pay(p, Money::BoundSilver, amountOf(row.deduct3))) return "金币不足";
        // The earlier medal may be worn or lie in the bag; the worn one goes first, and the bag is
        // tried if none is worn.
        if (before && !takePredecessor(world, p, before)) world.takeItems(p, before, 1);
        return payScore(p, kAchievement, price) ? "" : "成就积分不足";
    }
    if (role.grade < row.jingjie || role.level < row.level) return "等级不足，无法兑换";
    if (scores(p)[kTreasure] < price) return "宝藏积分不足";
    const int before = int(amountOf(row.deduct2));
    if (holdsGems(p, before)) return "需要拆卸宝石才可以兑换";
    // Comes after the score check because it destroys the worn piece; a later refusal would cost
    // him the piece for nothing.
    if (before && !takePredecessor(world, p, before)) return "没有穿戴所需装备";
    return payScore(p, kTreasure, price) ? "" : "宝藏积分不足";
}

void claim(World& world, Player& p, const npcExchangeRow& row) {
    const auto refuse = [&](const char* why) {
        p.send(m_exchange_npc_deal_toc{.err_code = Refusal::Failed, .reason = why});
    };
    // Merit must be reached but is not spent. The reward is marked as claimed after this check, so
    // asking too early does not use it up.
    if (scores(p)[kMerit] < amountOf(row.deduct1)) return refuse("战功不足");
    if (!claimed(p).insert(row.exchangeId).second) return refuse("已经领取过该奖励");
    world.give(p, row.exchangeId, 1, row.bind);
    p.send(m_exchange_npc_deal_toc{});
    p.send(m_exchange_4v4_log_update_toc{.deal_id = row.exchangeId});
}

// The newest deal stands in front, so cutting to kLogged drops the oldest.
void note(World& world, const Player& p, int item, int deified) {
    auto& log = deals(world);
    log.insert(log.begin(), {.role_name = p.account->role.base.role_name, .item_id = item, .shenhua_level = deified});
    if (log.size() > kLogged) log.resize(kLogged);
}

void deal(World& world, Player& p, const m_exchange_npc_deal_tos& m) {
    const auto refuse = [&](const std::string& why) {
        p.send(m_exchange_npc_deal_toc{.err_code = Refusal::Failed, .reason = why});
    };
    if (m.deal_amount < 1 || m.deal_amount > kMost) return refuse("数量不对");
    // A registered offer takes precedence over the tables and does its own paying and giving, so
    // the bag, category and logging steps below do not apply to it.
    if (const auto other = exchangeOffers().find(m.deal_id); other != exchangeOffers().end()) {
        if (const std::string why = other->second(world, p, m.deal_amount); !why.empty()) return refuse(why);
        return p.send(m_exchange_npc_deal_toc{});
    }
    const auto* row = gameconfig::npcExchange[m.deal_id];
    const auto offer = std::ranges::find(kFestival, m.deal_id, &p_kv::key);
    if (row && row->moduleId == "21_1") return claim(world, p, *row);
    if (!p.account->freeCell()) return refuse("背包已满");
    // Festival goods have no row and may be bought in numbers, as may two of the modules; the rest
    // trade one piece at a time.
    const bool isMany = !row || row->moduleId == "2_8" || row->moduleId == "2_9";
    if (!isMany && m.deal_amount != 1) return refuse("一次只能兑换一件");
    if (row && row->category && row->category != p.category) return refuse("职业不符，无法兑换");
    const auto worn = row ? wornOf(p, int(amountOf(row->deduct2))) : p.account->goods.end();
    // Copied before pay, which may erase the worn piece. The copy is needed later for its level
    // and for giving back what was spent on it.
    p_goods before = worn == p.account->goods.end() ? p_goods{} : *worn;
    if (row) {
        if (const std::string why = pay(world, p, *row, m.deal_amount); !why.empty()) return refuse(why);
    } else if (offer == kFestival.end()) {
        return refuse("没有这项兑换");
    } else if (!world.takeItems(p, kToken, offer->val * m.deal_amount)) {
        return refuse("节日兑换券不足");
    }
    // The level is moved out of the copy, so giveBackSpent sees 0 for what lives on in the new
    // piece.
    const int deified = std::exchange(before.shenhua_level, 0);
    if (deified) {  // it stays so
        // row is not null here: without one, before is an empty piece and deified is 0.
        p_goods& heir = *world.gainItem(p, m.deal_id, 1, row->bind);
        const int64_t id = heir.id;
        heir.shenhua_level = deified;
        // Worth is computed after the level is set, so that it counts the level.
        heir.power = worthOf(heir);
        p.send(m_goods_update_toc{.goods = {heir}});
        giveBackSpent(world, p, before);
        passOn(world, before.id, id);
    } else {
        world.give(p, m.deal_id, m.deal_amount, row ? row->bind : true);
        giveBackSpent(world, p, before);
    }
    if (row && !isMany) announce(world, p, row->showOff, {std::to_string(m.deal_id)});  // no potions
    note(world, p, m.deal_id, deified);
    p.send(m_exchange_npc_deal_toc{});
}

void reward(World& world, Player& p, int typeId) {
    const auto* beast = gameconfig::monsterVO[typeId];
    if (!beast || beast->type != 1 || !p.account || p.map->id == Plot::kMap) return;  // merit begins with the first day
    // Colour 6 and above earns three scores, 4 and 5 earn two smaller ones, and lower beasts none;
    // the token is rolled for whichever colour.
    if (beast->displayColor >= 6) {
        gainScore(p, kBoss, 10);
        gainScore(p, kMerit, 50);
        gainScore(p, kTreasure, 20);
    } else if (beast->displayColor >= 4) {
        gainScore(p, kBoss, 1);
        gainScore(p, kMerit, 5);
    }
    if (world.random(1, 100) <= kTokenChance) world.drop(*p.map, p.tile, kToken, 1, false, p.id);
}

}  // namespace

FAMILY(exchange) {
    world.onEnter.push_back([](Player& p) {
        // emplace leaves an existing balance alone, so entering again does not refill it.
        if (p.account) scores(p).emplace(kMerit, kFirstMerit);
    });
    world.onKill.push_back([&world](Player& p, int typeId) { reward(world, p, typeId); });
    requests.on<m_exchange_npc_deal_tos>([&world](Player& p, const m_exchange_npc_deal_tos& m) { deal(world, p, m); });
    requests.on<m_exchange_npc_log_tos>([&world](Player& p, const m_exchange_npc_log_tos&) {
        p.send(m_exchange_npc_log_toc{.deal_logs = deals(world)});
    });
    requests.on<m_exchange_4v4_log_tos>([](Player& p, const m_exchange_4v4_log_tos&) {
        const auto& ids = claimed(p);
        p.send(m_exchange_4v4_log_toc{.deal_list = {ids.begin(), ids.end()}});
    });
    requests.on<m_jieri_kesmor_exchange_tos>([](Player& p, const m_jieri_kesmor_exchange_tos&) {
        p.send(m_jieri_kesmor_exchange_toc{.item_id = kToken, .exchange_list = kFestival});
    });
}
COMMAND(score) {  // score TYPE AMOUNT
    const int type = int(words.number(0, 1));
    gainScore(p, type, words.number(1, 1000));
}
COMMAND(set_score) {
    const int type = int(words.number(0, 1));
    // Sets the score by its difference: from 120 to 500 gains 380, while going down counts as
    // spending.
    gainScore(p, type, words.number(1) - scores(p)[type]);
}
