// The war of guilds for flags: one is everybody's, one the hero's own guild's, one another's.
#include "practice/World.h"
#include "proto/crossgvg.h"

FAMILY(cross) {
    requests.on<m_cross_gvg_flag_list_tos>([](Player& p, const m_cross_gvg_flag_list_tos&) {
        const auto& own = p.account->role.base;
        const int map = p.map ? p.map->id : 0;
        p.send(m_cross_gvg_flag_list_toc{.flag_list = {{.pos = {map, 40, 40}},
                                                       {{own.family_id, "练习一区", own.family_name}, {map, 22, 24}},
                                                       {{77001, "练习二区", "凌霄阁"}, {map, 58, 56}}}});
    });
}
