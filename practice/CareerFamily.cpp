// Another class: skills, and things that each class has alike, turn into those of the new one; gear that no longer fits
// comes off.
#include "gameconfig/itemVO.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/zhuanzhi.h"
#include "practice/Post.h"
#include "practice/Scores.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/career.h"
#include "proto/skill.h"

namespace {

const Kept<int64_t> nextChange{"next class change"};
constexpr int kFirstSlot = 101, kLastSlot = 110;

int secondsLeft(Player& p) { return int(std::max<int64_t>(0, nextChange(p) - unixTime())); }

std::string whyNot(Player& p, int category) {
    const auto& rules = *gameconfig::zhuanzhi.rows().begin();
    if (category < 1 || category > 3 || category == p.category) return "不能转换为该职业";
    if (secondsLeft(p) > 0) return "转职冷却中，无法进行转职";
    if (p.account->role.attr.grade < rules.jingjie)
        return "角色需要达到" + std::to_string(rules.jingjie) + "转才可进行转职";
    for (const p_goods& g : p.account->goods)
        if (g.loadposition >= kFirstSlot && g.loadposition <= kLastSlot && !g.baoshi_list.empty())
            return "需要卸下装备的宝石才可以转职";
    return {};
}

/// Skills are numbered alike in all classes: 103 and 203, 1103 and 1203. Medicine and flames belong to none of them.
void turnSkills(Account& account, int from, int to) {
    constexpr int kPerClass = 100;
    const auto turn = [=](int32_t& id) {
        const auto* row = gameconfig::skillVO[id];
        if (row && row->category == from) id += (to - from) * kPerClass;
    };
    for (p_role_skill& skill : account.skills) turn(skill.skill_id);
    auto& c = account.config;
    for (int32_t* key : {&c.skillkey1, &c.skillkey2, &c.skillkey3, &c.skillkey4, &c.skillkey5, &c.skillkey6})
        turn(*key);
}

/// Gems of attack, guild tokens, god souls and beast gear: of each kind and level every class has one.
bool isAlike(int kind) {
    constexpr int kGem = 286, kTokens[] = {801, 802}, kGodSouls[] = {907, 911}, kBeastGear[] = {921, 930};
    const auto isAmong = [kind](const auto& kinds) { return kind >= kinds[0] && kind <= kinds[1]; };
    return kind == kGem || isAmong(kTokens) || isAmong(kGodSouls) || isAmong(kBeastGear);
}
void turnThings(Account& account, int from, int to) {
    for (p_goods& g : account.goods) {
        const auto* former = gameconfig::itemVO[g.typeid_];
        if (!former || former->category_limit != from || !isAlike(former->kind)) continue;
        for (const auto& item : gameconfig::itemVO.rows())
            if (item.category_limit == to && item.kind == former->kind && item.level == former->level)
                g.typeid_ = item.typeid_, g.name = item.name;
    }
}

/// Into the bag; what has no room there comes by letter.
void takeOffForeign(World& world, Player& p) {
    std::vector<p_goods> rest;
    for (p_goods& g : p.account->goods) {
        const auto* item = g.loadposition ? gameconfig::itemVO[g.typeid_] : nullptr;
        if (!item || !item->category_limit || item->category_limit == p.category) continue;
        g.loadposition = 0;
        if (const int cell = p.account->freeCell()) g.bagid = 1, g.position = cell;
        else rest.push_back(g), g.num = 0;
    }
    std::erase_if(p.account->goods, [](auto& g) { return g.num <= 0; });
    if (rest.empty()) return;
    for (p_goods& g : rest) g.bagid = 0;
    sendBack(world, p.name, "转职", "背包已满，不再适合新职业的装备随信寄回。", std::move(rest));
}

}  // namespace

FAMILY(career) {
    requests.on<m_role2_tranf_career_info_tos>([](Player& p, const m_role2_tranf_career_info_tos&) {
        p.send(m_role2_tranf_career_info_toc{.cool_cd = secondsLeft(p)});
    });
    requests.on<m_role2_tranf_career_tos>([&world](Player& p, const m_role2_tranf_career_tos& m) {
        const auto& rules = *gameconfig::zhuanzhi.rows().begin();
        std::string why = whyNot(p, m.catetory);
        if (why.empty() && !world.takeItems(p, rules.item, 1)) why = "转职之证不足";
        if (!why.empty()) return p.send(m_role2_tranf_career_toc{.reason = why});
        turnSkills(*p.account, p.category, m.catetory);
        turnThings(*p.account, p.category, m.catetory);
        auto& role = p.account->role;
        role.attr.category = p.category = m.catetory;
        isChampion(p) = false;  // of those he has left; the next evening tells who leads the others
        role.base.sex = p.sex = rules.sex[size_t(m.catetory) - 1];
        takeOffForeign(world, p);
        nextChange(p) = unixTime() + rules.cd;
        world.calculate(p);
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}}, &p);
        world.keep(p);
        for (auto& told : world.onRename) told(p);  // lists tell the class beside the name
        p.send(m_role2_tranf_career_toc{.succ = true});
        Teams::await(p);  // his client begins anew
    });
}
