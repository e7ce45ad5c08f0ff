// The college: shards become essence, essence and coins become stars.
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/school.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/school.h"

namespace {

constexpr int kFirst = 601, kLast = 604, kOpens = 22, kFirstStar = 100;
constexpr int kShard = 20000511, kAnyShard = 6110001;  // of the first type; of all four

struct Grade {
    int stars = 0;
    int64_t essence = 0;
};
struct School {
    std::map<int, Grade> grades;
    bool isWelcome = false;  // he has got the essence of his first star
};
const Kept<School> school{"school"};

/// The row of so many stars; nothing before the first and after the last.
const schoolRow* rowOf(int type, int stars) {
    for (const auto* row : gameconfig::schoolSteps[type])
        if (--stars == 0) return row;
    return nullptr;
}
p_school_info describe(Player& p, int type) {
    const Grade& grade = school(p).grades[type];
    const int before = std::max(0, grade.stars - 1);
    return {.type = type, .level = before / 10 + 1, .star = grade.stars ? before % 10 + 1 : 0, .exp = grade.essence};
}
void learn(Player& p, int type, int64_t essence) {
    school(p).grades[type].essence += essence;
    p.send(m_school_info_toc{.info = describe(p, type)});
}
void welcome(Player& p) {
    if (p.level < kOpens || std::exchange(school(p).isWelcome, true)) return;
    learn(p, kFirst, kFirstStar);
}

int rise(World& world, Player& p, int type) {
    Grade& grade = school(p).grades[type];
    const auto* next = rowOf(type, grade.stars + 1);
    if (!next || p.level < next->need_level || grade.essence < next->exp) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::BoundSilver, next->money)) return missing;
    grade.essence -= next->exp;
    ++grade.stars;
    world.showStrength(p);
    return 0;
}

}  // namespace

FAMILY(school) {
    requests.on<m_school_infos_tos>([](Player& p, const m_school_infos_tos&) {
        m_school_infos_toc reply;
        for (int type = kFirst; type <= kLast; ++type) reply.info_list.push_back(describe(p, type));
        p.send(reply);
    });
    requests.on<m_school_upgrade_tos>([&world](Player& p, const m_school_upgrade_tos& m) {
        if (m.item_type < kFirst || m.item_type > kLast)
            return p.send(m_school_upgrade_toc{.err_code = Refusal::Failed});
        const int why = rise(world, p, m.item_type);
        p.send(m_school_upgrade_toc{.err_code = why, .info = describe(p, m.item_type)});
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const auto& [type, grade] : school(p).grades)
            if (const auto* row = rowOf(type, grade.stars)) addItem(p, *gameconfig::itemVO[row->id], f);
    });
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        const int type = item.typeid_ == kAnyShard ? 0 : kFirst + item.typeid_ - kShard;
        if (type && (type < kFirst || type > kLast)) return false;
        for (int each = type ? type : kFirst; each <= (type ? type : kLast); ++each)
            learn(p, each, int64_t(item.reserveField) * count);
        return true;
    });
    constexpr int kShards = 611;
    Giving::ways()[kShards] = [](Player& p, const itemVORow& item, const m_item_use_tos&) -> std::string {
        const int only = item.typeid_ == kAnyShard ? 0 : kFirst + item.typeid_ - kShard;
        for (int type = kFirst; type <= kLast; ++type)
            if ((!only || only == type) && rowOf(type, school(p).grades[type].stars + 1)) return {};
        return "已达最高等级，无需更多精华";
    };
    world.onRise.push_back(welcome);
    world.onEnter.push_back(welcome);
    world.onKill.push_back([&world](Player& p, int typeId) {
        constexpr int kPercent = 5;
        const auto* beast = gameconfig::monsterVO[typeId];
        if (beast && beast->type == 1 && p.level >= kOpens && world.random(1, 100) <= kPercent)
            world.drop(*p.map, p.tile, kShard + world.random(0, kLast - kFirst), 1, false, p.id);
    });
}
COMMAND(school) {  // so many stars of a type: school 601 12
    const int type = int(words.number(0, kFirst));
    school(p).grades[type].stars = int(words.number(1));
    p.send(m_school_info_toc{.info = describe(p, type)});
}
