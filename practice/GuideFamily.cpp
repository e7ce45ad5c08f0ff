// Advice for who wants to grow: what he has of each way to strength, and what somebody of his level should have.
#include <algorithm>

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "proto/guide.h"
#include "proto/role.h"

namespace {

constexpr int kRing = 140;
constexpr std::pair<int, int> kSystems[] = {{124, 5}, {123, 6}, {125, 7}, {kRing, 8}, {169, 9}, {170, 10}, {171, 11}};

int64_t powerOf(int system, int order) {
    const auto* item = gameconfig::itemVO[system == kRing ? system * 10000 + order * 100 + 1 : system * 10000 + order];
    return item ? item->combatPower : 0;
}

}  // namespace

FAMILY(guide) {
    requests.on<m_guide_strong_info_tos>([](Player& p, const m_guide_strong_info_tos&) {
        m_guide_strong_info_toc reply;
        const auto tell = [&](int way, int64_t now, int64_t advised) {
            reply.list.push_back({way, now, advised});
            reply.curr_power += now, reply.advise_power += advised;
        };
        // a little more than he has, or what is usual at his level; who is at the top has all of it
        const auto add = [&](int way, int64_t now, int64_t usual, bool goesOn) {
            tell(way, now, goesOn ? std::max(now * 11 / 10, usual) : now);
        };
        const int grade = p.account->role.attr.grade;
        const auto* next = gameconfig::flyRaiseVO[grade + 1];
        const bool mayRise = next && p.level >= next->needLevel;
        tell(1, rebirthPower(p, grade), rebirthPower(p, mayRise ? grade + 1 : grade));
        for (const int type : {1, 2})
            add(1 + type, forgedPower(p, type), p.level * p.level * (type == 1 ? 2 : 1), canForgeFurther(p, type));
        m_role2_getroleattr_toc grown;
        describeGrowth(p, grown);
        // the pills that he finds bring the second order of all by level 80, those of later dungeons more and more
        const int usual = std::min(1 + (p.level > 40) + std::max(0, p.level - 80) * 2 / 3, 15);
        for (const auto& [system, way] : kSystems) {
            const auto it =
                std::find_if(grown.equips.begin(), grown.equips.end(), [&, s = system](auto& e) { return e.id == s; });
            const int order = it == grown.equips.end() ? 0 : it->level;
            add(way, powerOf(system, order), powerOf(system, usual), powerOf(system, order + 1) > 0);
        }
        p.send(reply);
    });
}
