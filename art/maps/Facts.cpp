/*
 * Joins the rows of several config tables by map id into one record for each map, then groups the
 * records by the part of their url before the first dash. mapFacts() does the reading; sitesOf()
 * takes its result and copies each record into the site of its layout. No state is kept between
 * calls.
 */
#include "art/maps/Facts.h"

#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gamecore/config/Places.h"

namespace art {

std::vector<Facts> mapFacts() {
    std::vector<Facts> maps;
    const auto places = instancePlaces();
    for (const auto& row : gameconfig::mapClientVO.rows()) {
        if (row.cols <= 0) continue;
        // Null when the server table has no row for this map, which then counts as not safe.
        const auto* rules = gameconfig::mapServerVO[row.mapId];
        Facts map{.mapId = row.mapId,
                  .url = std::string(row.mapUrl),
                  .cols = row.cols,
                  .rows = row.rows,
                  .isSafe = rules && rules->force_pk_mode == 0,
                  .places = {}};
        map.places.push_back({"arrival", row.liveMapX, row.liveMapY});
        for (const auto& gate : gameconfig::mapTransferVO.rows()) {
            const std::string id = std::to_string(gate.id);
            // Tested apart from the next condition, so a gate that leads back into its own map
            // adds two places.
            if (gate.mapId == map.mapId) map.places.push_back({"gate " + id, gate.mapX, gate.mapY});
            if (gate.parChildMapId == map.mapId)
                map.places.push_back({"arrival through gate " + id, gate.tar_tx, gate.tar_ty});
        }
        // Type 4 keeps its surroundings clear, the rest do not.
        for (const auto& element : gameconfig::elementpos.rows())
            if (element.mapid == map.mapId)
                map.places.push_back({(element.type == 4 ? "NPC " : "monster ") + std::to_string(element.id),
                                      element.tx, element.ty, element.type == 4});
        // These monsters keep the default, so unlike those above nothing may stand close to them.
        for (const Place& at : places)
            if (at.map == map.mapId) map.places.push_back({"monster " + std::to_string(at.monster), at.x, at.y});
        maps.push_back(std::move(map));
    }
    return maps;
}

// Without a dash find() gives npos and the whole url is the layout; "a-b-c" gives "a", and
// lightOf() "b-c".
std::string layoutOf(const std::string& url) { return url.substr(0, url.find('-')); }

std::string lightOf(const std::string& url) {
    const size_t dash = url.find('-');
    return dash == std::string::npos ? "" : url.substr(dash + 1);
}

std::vector<Site> sitesOf(const std::vector<Facts>& maps) {
    std::vector<Site> sites;
    for (const Facts& map : maps) {
        const std::string layout = layoutOf(map.url);
        auto site = std::find_if(sites.begin(), sites.end(), [&](const Site& s) { return s.layout == layout; });
        // insert() returns an iterator to the new site, which stays good when the vector has
        // moved.
        if (site == sites.end()) site = sites.insert(site, {.layout = layout, .maps = {}});
        site->maps.push_back(map);
    }
    return sites;
}

std::vector<std::string> Site::urls() const {
    std::vector<std::string> all;
    for (const Facts& map : maps)
        if (std::find(all.begin(), all.end(), map.url) == all.end()) all.push_back(map.url);
    return all;
}

}  // namespace art
