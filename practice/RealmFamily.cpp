// Rebirth, and the cultivation that leads there.
#include <algorithm>
#include <cmath>

#include "gameconfig/buffVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/realm.h"
#include "proto/role.h"

namespace {

// Turns experience, quests, kills and pills into cultivation, and spends cultivation on the next
// grade. What deeds and pills earn goes through learn, which scales it by the grade, and then
// through cultivate; exchange calls cultivate directly, at the rate in the grade's row. rise takes
// the cost off again and raises the grade, from which addGrade draws the strength it lends.
constexpr int kLowest = 79, kExchangesADay = 10, kPill = 227;
constexpr int kOfQuest = 150, kOfBoss = 200, kOfElite = 20, kOfBeast = 2, kOfPill = 100;

struct Exchanged {
    int count = 0;
};
const KeptToday<Exchanged> exchanged{"exchanged levels"};

// Below level 79 the amount is dropped, not saved up for later.
void cultivate(World& world, Player& p, int64_t amount) {
    if (p.account && p.level >= kLowest)
        world.set(p, "next_level_cultivation", p.account->role.attr.next_level_cultivation + amount);
}
/// Deeds and pills teach the more, the higher he has risen: each rebirth asks for so much more.
void learn(World& world, Player& p, int64_t amount) {
    // Grade 0 counts once, grade 2 nine times: a quest of 150 then teaches 150 * 3 * 3 = 1350.
    const int64_t risen = p.account ? p.account->role.attr.grade + 1 : 1;
    cultivate(world, p, amount * risen * risen);
}

const buffVORow* blessingOf(const Player& p, int grade) {
    const auto* row = gameconfig::flyRaiseVO[grade];
    return row ? gameconfig::buffVO[p.category == 1   ? row->buff_id1
                                    : p.category == 2 ? row->buff_id2
                                                      : row->buff_id3]
               : nullptr;
}

void addGrade(Player& p, p_role_fight& f) {
    const int grade = p.account->role.attr.grade;
    const auto* buff = blessingOf(p, grade);
    if (!buff) return;
    f.max_attack += buff->attack;
    f.max_magic += std::max(buff->magic, buff->daoshu);
    f.defence += buff->fangyu;
    f.magic_defence += buff->mofang;
    f.max_hp += buff->hp_limit;
    f.immune += buff->physics_hurt;
    f.combat_power += rebirthPower(p, grade);
}

/// A level becomes cultivation; he is as far into the one below as he was into this one.
int exchange(World& world, Player& p) {
    auto& a = p.account->role.attr;
    const auto *now = gameconfig::levelVO[p.level], *lower = gameconfig::levelVO[p.level - 1];
    const auto* grade = gameconfig::flyRaiseVO[a.grade];
    // Level 79 itself is refused, so that he lands on 79 at the lowest, where cultivate still
    // accepts the amount.
    if (p.level <= kLowest || exchanged(p).count >= kExchangesADay || !now || !lower || !grade) return Refusal::Failed;
    // Paying is the last of the checks because it takes the silver: whoever is refused above has
    // lost nothing.
    if (const int missing = world.pay(p, Money::BoundSilver, grade->need_silver)) return missing;
    // What he gives and what he keeps add up to what he had. With 500 of 1000 and a lower level of
    // 800, done is 0.5, given is 500 + 400 = 900, and 400 stay with him. The cap at 1 matters when
    // he holds more than the level asks.
    const double done = std::min(1.0, double(a.exp) / double(now->exp));
    const double given = std::floor(double(a.exp) + (1 - done) * double(lower->exp));
    const double rate = p.account->monthCard == 3 ? grade->yueka_get_exp : grade->get_exp;
    ++exchanged(p).count;
    world.count(p, "cultivate");
    world.setLevel(p, p.level - 1, int64_t(done * double(lower->exp)));
    // The small addition keeps a product such as 100 * 0.29, which a double holds just under 29,
    // from being cut to 28.
    cultivate(world, p, int64_t(given * rate + 1e-6));
    return 0;
}
int rise(World& world, Player& p) {
    auto& a = p.account->role.attr;
    const auto* next = gameconfig::flyRaiseVO[a.grade + 1];
    if (!next || a.next_level_cultivation < next->need_exp || p.level < next->needLevel) return Refusal::Failed;
    // Only the cost goes: 1200 against a need of 1000 leaves 200 towards the next grade.
    world.set(p, "next_level_cultivation", a.next_level_cultivation - next->need_exp);
    world.set(p, "grade", a.grade + 1);
    world.count(p, "rebirth");
    // Comes after the grade is written, since addGrade reads it from the account.
    world.showStrength(p);
    announceSystems(world, p);
    return 0;
}

}  // namespace

int64_t rebirthPower(const Player& p, int grade) {
    const auto* buff = blessingOf(p, grade);
    return buff ? 10 * (std::max({buff->attack, buff->magic, buff->daoshu}) + buff->fangyu) + buff->hp_limit : 0;
}

FAMILY(realm) {
    world.strength.push_back(addGrade);
    requests.on<m_grade_pannel_tos>([](Player& p, const m_grade_pannel_tos&) {
        p.send(m_grade_pannel_toc{.remain_times = std::max(0, kExchangesADay - exchanged(p).count)});
    });
    requests.on<m_grade_operate_tos>([&world](Player& p, const m_grade_operate_tos& m) {
        const int why = m.type == 1 ? exchange(world, p) : m.type == 2 ? rise(world, p) : Refusal::Failed;
        p.send(m_grade_operate_toc{.type = m.type, .err_code = why});
    });
    world.onMission.push_back([&world](Player& p, int) { learn(world, p, kOfQuest); });
    world.onKill.push_back([&world](Player& p, int typeId) {
        // From level 79 on, the bound stays at 79: a beast of level 69 still teaches somebody of
        // level 100, one of 68 does not.
        const auto* beast = gameconfig::monsterVO[typeId];
        // the grounds of the reborn are all of the lowest level, however far he has come since
        if (!beast || beast->type != 1 || beast->level + 10 < std::min<int>(p.level, kLowest)) return;
        learn(world, p, beast->displayColor >= 6 ? kOfBoss : beast->displayColor >= 4 ? kOfElite : kOfBeast);
    });
    Giving::ways()[kPill] = [](Player& p, const itemVORow&, const m_item_use_tos&) -> std::string {
        if (p.level < kLowest) return std::to_string(kLowest) + "级后方可服用";
        return gameconfig::flyRaiseVO[p.account->role.attr.grade + 1] ? "" : "您已达到最高转生，无需更多修为";
    };
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        if (item.kind != kPill) return false;
        // A field below 100 counts as 100: three such pills at grade 1 teach 300 * 4 = 1200.
        learn(world, p, int64_t(std::max(item.reserveField, kOfPill)) * count);
        return true;
    });
}
