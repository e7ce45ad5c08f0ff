#pragma once
#include <functional>
#include <string>
#include <vector>

#include "practice/World.h"

struct Guild;

/// People who fight each other in camps: heroes, and strangers of other servers who come for a contest. A stranger walks to
/// his nearest foe, strikes with the skills of his class, falls, and rises at his camp.
///     Fighters::enlist(hero, {.camp = 1, .home = {12, 15}});                     // where he has just come to
///     Fighters::call(world, *hero.map, {.camp = 2, .home = {21, 15}, .strength = 80}, hero);
namespace Fighters {
struct Post {
    int camp = 0;   // who has the same one is a friend
    Tile home;      // where he comes, and rises again
    int rises = 5;  // seconds after his fall; 0: the contest decides what becomes of him
    int strength =
        100;  // of a stranger, in hundredths of a hero's: with as much they fall to each other in ten seconds
    std::string server = "练习二区", name{};  // none: one of many
    const Guild* guild = nullptr;
    /// What he does before he looks for a foe; answers for how many seconds, 0: nothing, he fights.
    std::function<double(Player& stranger)> duty{};
    int category = 0;  // his class; 0: they take turns
};
void enlist(Player& hero, const Post& post);  // until he leaves this map
Player& call(World& world, Map& map, const Post& post, const Player& measure);
void deal(Player& fighter, int camp, Tile home);  // into another camp, where he stands
void dismiss(Player& stranger);                   // he goes home; he is still there until the next second
void dismissAll(Map& map);                        // strangers

const Post* of(const Player& p);   // nothing: he belongs to no camp
int campOf(const Player& p);       // 0: to none
int64_t powerOf(const Player& p);  // combat power; a stranger's is his share of the hero's
std::vector<Player*> standing(const Map& map, int camp);
void walk(Player& stranger, Tile to, size_t steps = 5);
/// A stranger goes to something that can fall, and strikes it. Answers for how many seconds he is busy; whoever sent him
/// looks whether it has fallen. `spares`: so much of its life is a hero's.
double assail(Player& stranger, Beast& at, int64_t damage, int64_t spares = 0);
bool rise(Player& p);  // at his camp, with all his life; false: he has none
/// Somebody of a camp has fallen, by the hand of another or by none.
std::vector<std::function<void(Player& fallen, Player* by)>>& onFall();
void fell(Player& fallen, Player* by);
}  // namespace Fighters

/// An event that is a contest: of all of them only one goes on at a time, and whoever is due waits for it.
///     CONTEST(duels, 120, 41) { begins ? open(world) : finish(world); }
std::vector<int>& contests();
#define CONTEST(name, seconds, ...)                                                                                   \
    [[maybe_unused]] static const bool isContest_##name = (contests().insert(contests().end(), {__VA_ARGS__}), true); \
    EVENT(name, seconds, __VA_ARGS__)
