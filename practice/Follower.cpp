/*
 * Lets a figure walk behind a player by telling everybody on the map where it appears, walks and
 * vanishes. What is known of it is its last place and look, kept in all_ by the player's id. show
 * has to run first on each map, since follow starts from the place it stored and does nothing
 * without one. strike deals its blows from that same place, and hide or forget ends it.
 */
#include "practice/Follower.h"

#include <algorithm>

#include "practice/Artifacts.h"
#include "practice/World.h"

/// Beside him, not in him.
static Tile besides(const Player& p, int far) {
    // The first walkable place wins. For a follower two steps behind that is two tiles left, then
    // two right, then above and below; if all are blocked, he shares the player's tile.
    for (const auto& [dx, dy] : {std::pair{-far, far - 2}, {far, far - 2}, {0, 2}, {0, -2}, {1, 1}, {-1, 1}})
        if (p.map->way.isWalkable(p.tile.x + dx, p.tile.y + dy)) return {p.tile.x + dx, p.tile.y + dy};
    return p.tile;
}

void Follower::show(Player& p, p_map_monster look) {
    if (!p.map) return;
    const Tile at = besides(p, behind_);
    look.monsterid = p.id + offset_;
    look.roleid = p.id;
    look.move_speed = int16_t(p.speed);
    look.pos = {int16_t(at.x), int16_t(at.y), 4};
    all_[p.id] = {at, look};
    p.map->tell(m_map_sight_toc{.monsters = {look}});
}

/// Where he will be when his follower is told the next time; both would else be seen far apart.
static Tile soon(const Player& p) {
    constexpr int kToATile = 70;  // of his speed, in a second
    const size_t ahead = size_t(p.speed / kToATile);
    // The path has its goal first and the next step last. At speed 140 he is two steps on in a
    // second, so the second from the end is taken; slower ones still look one step ahead.
    return p.path.empty() ? p.tile : p.path[p.path.size() - std::clamp<size_t>(ahead, 1, p.path.size())];
}

void Follower::follow(Player& p) {
    constexpr int kLost = 20;
    const auto found = all_.find(p.id);
    if (found == all_.end() || !p.map || !p.isThere) return;
    One& one = found->second;
    const Tile goal = soon(p);
    if (distance(one.at, goal) <= behind_) return;
    // Too far to walk, so he appears beside the player anew.
    if (distance(one.at, p.tile) > kLost) return show(p, one.look);
    const std::string way =
        p.map->way.findPath(one.at.x, one.at.y, goal.x, goal.y);  // the goal first, two bytes a step
    if (way.size() <= 2 * size_t(behind_)) return;
    // Cutting the first steps off makes him stop that far short of the goal.
    const std::string path = way.substr(2 * size_t(behind_));
    p.map->tell(m_move_walk_path_toc{
        .is_monster = true, .id = p.id + offset_, .tx = int16_t(one.at.x), .ty = int16_t(one.at.y), .path = path});
    // The path now begins with the tile where he will stop. It counts as his place at once, though
    // on the screens he is still walking there.
    one.at = {uint8_t(path[0]), uint8_t(path[1])};
}

Beast* Follower::preyOf(Player& p) {
    constexpr int kNear = 6, kStillFights = 4;
    // Long after the last fight nothing is prey, even if a beast is still angry.
    if (now() - p.foughtAt > kStillFights) return nullptr;
    for (Beast& prey : p.map->beasts)
        if (!prey.isDead() && !prey.isThing() && prey.angryAt == p.id && distance(prey.tile, p.tile) <= kNear)
            return &prey;
    return nullptr;
}

void Follower::strike(World& world, Player& p, Beast& prey, int64_t damage) {
    const Tile at = placeOf(p);
    // At least 1, so that a blow is never empty.
    world.wound(p, prey, std::max<int64_t>(1, damage + Artifacts::of(p, Artifacts::Companions)),
                {.src_monster = true,
                 .src_id = p.id + offset_,
                 .tx = int16_t(at.x),
                 .ty = int16_t(at.y),
                 .dir = int8_t(directionTo(at, prey.tile))});
}

void Follower::hide(Player& p, Map& map) {
    // The map is told only if he really had a follower.
    if (all_.erase(p.id)) map.tell(m_map_quit_toc{.monsters = {p.id + offset_}});
}
