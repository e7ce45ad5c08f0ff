// Companions: who has joined a player, who walks and fights beside him.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/zhanshen.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "practice/Events.h"
#include "practice/Follower.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/zhanshen.h"

namespace {

constexpr int kFirst = 1, kWithToken = 2;
// Keeps her id apart from that of any player, as long as their own ids stay below this number.
constexpr int64_t kCompanion = int64_t(1) << 41;  // added to the player's id
// Summoning leads to CanMerge and merging from there to Merged. Her fall or the end of the merging
// leads back to Free. While merged she is still the called one, though she has no body on the map.
enum State { Free, CanMerge, Merged };

struct Companions {
    std::vector<int> joined;
    // A called of 0 means nobody; calls are the free ones left.
    int called = 0, state = Free, calls = 8;
    // A recoversSince of 0 means that no call is being recovered. Her life is kept here and not
    // with her body, so it lasts when she is hidden and shown on another map.
    int64_t recoversSince = 0, hp = 0;
};
const Kept<Companions> companions{"companions"};

const zhanshenRow& rules() { return *gameconfig::zhanshen[1]; }
const zhanshen_shuxingRow* rowOf(int id) { return gameconfig::zhanshen_shuxing[id]; }
bool isMine(Player& p, int id) { return std::ranges::count(companions(p).joined, id) > 0; }
// The highest id among those who joined decides; before anybody has, the row of the first one
// does.
int mostCalls(Player& p) {
    const auto& joined = companions(p).joined;
    return rowOf(joined.empty() ? kFirst : *std::ranges::max_element(joined))->frequency_max;
}

/// One more free call for every half hour.
void recover(Player& p) {
    Companions& c = companions(p);
    const int most = mostCalls(p);
    if (!c.recoversSince) c.recoversSince = unixTime();
    // The start moves on by whole periods, so the rest is not lost: with 1800 seconds a period and
    // 4000 gone by, two calls come back and 400 seconds count towards the next.
    for (; c.calls < most && unixTime() - c.recoversSince >= rules().recovery_time; ++c.calls)
        c.recoversSince += rules().recovery_time;
    // At the most the clock stops, so that time spent with all calls in hand earns nothing later.
    if (c.calls >= most) c.recoversSince = 0;
}

void tellInfo(Player& p) {
    // Telling also changes things: whoever is old enough and has nobody gets the first companion
    // here. Summon relies on this.
    if (p.level >= rules().open_lv && companions(p).joined.empty()) companions(p).joined.push_back(kFirst);
    recover(p);
    const Companions& c = companions(p);
    p.send(m_zhanshen_info_toc{.list = {c.joined.begin(), c.joined.end()},
                               .zhanshen_id = c.called,
                               .state = c.state,
                               .use_num = c.calls,
                               .timesec = c.recoversSince ? int(unixTime() - c.recoversSince) : -1});
}

Follower followers(kCompanion);
// Does nothing if nobody is called or she is merged, so it may be called on each arrival.
void show(Player& p) {
    const Companions& c = companions(p);
    const auto* row = rowOf(c.called);
    const auto* body = row ? gameconfig::monsterVO[row->monsterId] : nullptr;
    if (!body || c.state == Merged) return;
    followers.show(p, {.typeid_ = row->monsterId,
                       .monster_name = std::string(row->name),
                       .monster_type = 10,  // nobody's prey
                       .hp = c.hp,
                       .max_hp = body->hp});
}
// Takes away only her body; the callers settle what becomes of called and state.
void leave(Player& p) {
    if (p.map) followers.hide(p, *p.map);
}

// An op_type of 0 spends a free call, any other pays. Everything that can refuse comes before the
// first change, and a new companion takes the place of the one beside him.
void summon(World& world, Player& p, const m_zhanshen_summon_tos& m) {
    Companions& c = companions(p);
    const auto refuse = [&](int code) { p.send(m_zhanshen_summon_toc{.err_code = code}); };
    if (p.level < rules().open_lv || c.state == Merged) return refuse(Refusal::Failed);
    tellInfo(p);  // the first one comes by herself
    const auto* row = rowOf(m.zhanshen_id);
    if (!row || !isMine(p, row->id) || c.called == row->id) return refuse(Refusal::Failed);
    recover(p);
    if (m.op_type == 0 && c.calls == 0) return refuse(Refusal::Failed);
    if (m.op_type != 0)
        if (const int missing = world.pay(p, Money::AnyGold, rules().price)) return refuse(missing);
    if (m.op_type == 0) --c.calls;
    // The old body goes before called and life are those of the new one.
    leave(p);
    c.called = row->id, c.state = CanMerge, c.hp = gameconfig::monsterVO[row->monsterId]->hp;
    show(p);
    p.send(m_zhanshen_summon_toc{.zhanshen_id = row->id});
    // This also starts the clock for the call just spent.
    tellInfo(p);
}

// She joins either for a token or for a grade and a price. In the second case frequency holds
// both: with 3 and 500 he needs grade 3 and pays 500. One who has joined already is refused before
// anything is taken.
void activate(World& world, Player& p, const m_zhanshen_active_tos& m) {
    const auto* row = rowOf(m.zhanshen_id);
    const auto refuse = [&](int code) {
        p.send(m_zhanshen_active_toc{.err_code = code, .op_type = m.op_type, .zhanshen_id = m.zhanshen_id});
    };
    if (!row || isMine(p, row->id) || p.level < rules().open_lv) return refuse(Refusal::Failed);
    if (m.op_type == kWithToken) {
        if (!row->item || !world.takeItems(p, row->item, 1)) return refuse(Refusal::Failed);
    } else {
        if (row->frequency.size() < 2 || p.account->role.attr.grade < row->frequency[0]) return refuse(Refusal::Failed);
        if (const int missing = world.pay(p, Money::AnyGold, row->frequency[1])) return refuse(missing);
    }
    companions(p).joined.push_back(row->id);
    p.send(m_zhanshen_active_toc{.op_type = m.op_type, .zhanshen_id = row->id});
}

void fall(Player& p) {
    companions(p).called = 0, companions(p).state = Free;
    p.send(m_zhanshen_notice_toc{});
}

/// As long as her strength lasts in him.
bool isStrengthened(Player& p) {
    constexpr int kHerStrength = 13001;  // kind of buff
    return p.buffed([](const buffVORow& b) { return int(b.buff_type == kHerStrength); });
}
// She does not return to his side: he has to summon again. The row is read before called is
// cleared, because the buff hangs on it.
void part(Player& p) {
    Companions& c = companions(p);
    const auto* row = rowOf(c.called);
    if (const auto* buff = row ? gameconfig::buffVO[row->buff] : nullptr) p.addBuff(*buff, 0);
    c.called = 0, c.state = Free;
    p.send(m_zhanshen_merge_end_toc{});
}

/// What she fights strikes back.
void suffer(World& world, Player& p, const Beast& by) {
    Companions& c = companions(p);
    const auto* body = gameconfig::monsterVO[rowOf(c.called)->monsterId];
    // Half her defense is taken off, but at least 1 remains: a roll of 100 against a defense of 60
    // does 70, against 300 it does 1.
    const int64_t damage = std::max<int64_t>(1, world.random(by.row->minAttack, by.row->maxAttack) - body->defense / 2);
    c.hp = std::max<int64_t>(0, c.hp - damage);
    p.map->tell(m_fight_attack_toc{
        .src_monster = true,
        .src_id = by.id,
        .tx = int16_t(by.tile.x),
        .ty = int16_t(by.tile.y),
        .dir = int8_t(directionTo(by.tile, followers.placeOf(p))),
        .hits = {{.is_monster = true, .id = p.id + kCompanion, .damage = int32_t(damage), .multiple = 1, .hp = c.hp}}});
    if (c.hp > 0) return;
    // Only now, since the blow told above still needed her place.
    followers.forget(p);
    fall(p);
}

/// Beside whoever fights she strikes what attacks him, as hard as he does at most: the fight stays his.
void fight(World& world, Player& p) {
    // Somebody must be called, as the row is read without asking; the loop of every second sees to
    // that.
    const auto* body = gameconfig::monsterVO[rowOf(companions(p).called)->monsterId];
    Beast* prey = Follower::preyOf(p);
    if (!prey) return;
    // A roll of 400 makes 100, but a player with an attack of 80 holds it to 80. Against a defense
    // of 40, 60 are left.
    const int64_t blow = std::min<int64_t>(world.random(body->minAttack, body->maxAttack) / 4, p.attack);
    followers.strike(world, p, *prey, blow - prey->row->defense / 2);
    if (!prey->isDead() && world.random(0, 1)) suffer(world, p, *prey);
}

}  // namespace

FAMILY(companions) {
    world.onEnter.push_back([](Player& p) { tellInfo(p); });
    world.onArrive.push_back([](Player& p) { show(p); });
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        // The map he leaves is handed over, so p.map is not relied on here.
        if (p.account && companions(p).called) followers.hide(p, from);
    });
    world.onBlow.push_back([](Player& p, bool given) {
        Companions& c = companions(p);
        // Only a blow he has received and died of counts. A merged companion has no body that
        // could fall.
        if (given || !p.isDead() || !c.called || c.state == Merged) return;
        leave(p);  // she falls with him
        fall(p);
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            if (!p->account || !p->session || !p->map || !p->isThere || !companions(*p).called) continue;
            // Read before part changes the state. Otherwise the loop would go on to follow and
            // fight with nobody called.
            const bool isMerged = companions(*p).state == Merged;
            if (isMerged && !isStrengthened(*p)) part(*p);
            if (isMerged || p->isDead()) continue;
            followers.follow(*p);
            fight(w, *p);
        }
    });
    requests.on<m_zhanshen_info_tos>([](Player& p, const m_zhanshen_info_tos&) { tellInfo(p); });
    requests.on<m_zhanshen_active_tos>([&world](Player& p, const m_zhanshen_active_tos& m) { activate(world, p, m); });
    requests.on<m_zhanshen_summon_tos>([&world](Player& p, const m_zhanshen_summon_tos& m) { summon(world, p, m); });
    requests.on<m_zhanshen_merge_start_tos>([](Player& p, const m_zhanshen_merge_start_tos&) {
        Companions& c = companions(p);
        const auto* row = rowOf(c.called);
        if (!row || !row->fuse || c.state != CanMerge)
            return p.send(m_zhanshen_merge_start_toc{.err_code = Refusal::Failed});
        // Her body goes while she is still called. Called stays set through the merging, because
        // part finds the buff by it.
        leave(p);
        c.state = Merged;
        if (const auto* buff = gameconfig::buffVO[row->buff]) p.addBuff(*buff, buff->duration);
        p.send(m_zhanshen_merge_start_toc{});
    });
    requests.on<m_zhanshen_merge_end_tos>([](Player& p, const m_zhanshen_merge_end_tos&) {
        // The other way to part is the loop above, once her strength has run out.
        if (companions(p).state == Merged) part(p);
        else p.send(m_zhanshen_merge_end_toc{.err_code = Refusal::Failed});
    });
}

COMMAND(companion) {  // joins him; the one beside him has so much life left
    const int id = int(words.number(0, 1));
    if (rowOf(id) && !isMine(p, id)) companions(p).joined.push_back(id);
    // The life goes to whoever is called, not to the id named first: companion 2 500 lets 2 join
    // and gives 500 to the one beside him. Zero or no word changes nothing.
    if (const int64_t hp = int64_t(words.number(1))) companions(p).hp = hp, show(p);
    tellInfo(p);
}
