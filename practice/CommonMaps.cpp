/*
 * Answers the requests to enter and to leave common instances by looking up a table that maps
 * register themselves in, with running instances and the city as the other ways out.
 */
#include "practice/CommonMaps.h"

#include "gameconfig/mapClientVO.h"
#include "practice/Instance.h"
#include "proto/dungeon.h"

// A function's static is built at its first use, so registrations from static initialisers of
// other files find the table ready, in whatever order they run.
std::map<int, CommonMap>& commonMaps() {
    static std::map<int, CommonMap> maps;
    return maps;
}

FAMILY(commonMaps) {
    requests.on<m_common_fb_enter_tos>([&world](Player& p, const m_common_fb_enter_tos& m) {
        const auto it = commonMaps().find(m.fb_map_id);
        const int refusal = it == commonMaps().end() || p.map->isCopy ? 1 : it->second.enter(world, p);
        if (refusal) return p.send(m_common_fb_enter_toc{.err_code = refusal});
        p.whenThere([&p] { p.send(m_common_fb_enter_toc{}); });
    });
    requests.on<m_common_fb_quit_tos>([&world](Player& p, const m_common_fb_quit_tos&) {
        // The order decides: a running instance comes first, then the map's own `quit`, and the
        // city last.
        if (Instance* instance = Instance::of(world, p)) instance->leave(p);
        else if (const auto it = commonMaps().find(p.map->id); it != commonMaps().end() && it->second.quit)
            it->second.quit(world, p);
        else if (const auto* city = gameconfig::mapClientVO[kCity])
            world.moveTo(p, kCity, {city->liveMapX, city->liveMapY});
        p.send(m_common_fb_quit_toc{});
    });
}
