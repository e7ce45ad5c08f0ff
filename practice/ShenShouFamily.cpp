// Divine beasts: fruit raises their common level, which wakes one after the other; later they let him ride.
#include "gameconfig/monsterVO.h"
#include "gameconfig/shenshou.h"
#include "practice/Growth.h"
#include "practice/Hoards.h"
#include "practice/World.h"
#include "proto/shenshou.h"

namespace {

const Kept<int> level{"beasts"};

const shenshouRow& firstOf(int type) { return **gameconfig::shenshouByType[type].begin(); }
int riddenBy(const Player& p) {
    for (const int type : gameconfig::shenshouByType.keys())
        if (p.skin.mounts == firstOf(type).image) return type;
    return 0;
}
std::string grow(World& world, Player& p) {
    const auto& now = *gameconfig::shenshouLv[level(p)];
    if (!gameconfig::shenshouLv[level(p) + 1]) return "已达到最高等级";
    if (!world.takeItems(p, now.item[0].id, now.item[0].count)) return "神兽灵果不足";
    ++level(p);
    world.showStrength(p);
    return {};
}

}  // namespace

FAMILY(shenshou) {
    requests.on<m_shenshou_info_tos>([](Player& p, const m_shenshou_info_tos&) {
        p.send(m_shenshou_info_toc{
            .level = level(p), .type = gameconfig::shenshouLv[level(p)]->type, .ride_type = riddenBy(p)});
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        constexpr int kFrom = 70, kLord = 6, kEach = 5;
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || beast->displayColor < kLord || beast->level < kFrom || !hoards(typeId, 1))
            return;
        world.drop(*p.map, p.tile, firstOf(1).item[0].id, kEach, false, p.id);
    });
    requests.on<m_shenshou_peiyang_tos>([&world](Player& p, const m_shenshou_peiyang_tos&) {
        const std::string why = grow(world, p);
        p.send(m_shenshou_peiyang_toc{
            .is_succ = why.empty(), .reason = why, .level = level(p), .type = gameconfig::shenshouLv[level(p)]->type});
    });
    requests.on<m_shenshou_ride_tos>([](Player& p, const m_shenshou_ride_tos& m) {
        if (gameconfig::shenshouByType[m.type].empty()) return p.send(m_shenshou_ride_toc{.reason = "没有此神兽"});
        const auto& beast = firstOf(m.type);
        if (m.ride && level(p) < beast.activation)
            return p.send(m_shenshou_ride_toc{.reason = std::string(beast.name) + "尚不愿让你骑乘"});
        ride(p, m.ride ? beast.image : 0);
        p.send(m_shenshou_ride_toc{.is_succ = true, .type = riddenBy(p)});
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        const auto& row = *gameconfig::shenshouLv[level(p)];
        f.max_attack += row.gongji;
        f.max_magic += p.category == 3 ? row.daoshu : row.mofa;
        f.defence += row.fangyu;
        f.magic_defence += row.mofang;
        f.max_hp += p.category == 1 ? row.hp1 : p.category == 2 ? row.hp2 : row.hp3;
        f.crit += row.baoji;
        f.tough += row.renxing;
        f.combat_power += row.zhanli;
    });
}
COMMAND(beasts) {  // their common level
    if (!gameconfig::shenshouLv[int(words.number(0))]) return words.refuse("没有这一级");
    level(p) = int(words.number(0));
    p.send(m_shenshou_info_toc{.level = level(p), .type = gameconfig::shenshouLv[level(p)]->type});
    world.showStrength(p);
}
