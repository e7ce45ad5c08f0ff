#pragma once
#include <functional>
#include <string>

#include "vuzivu/MCAstar.h"

class Player;
class World;

/// How players come into the instances that several features enter by the same two requests.
namespace Dungeons {

/// common_fb_enter and copy_enter for these maps: the feature opens its Instance, or says why not.
///     FAMILY(temple) { Dungeons::enter(520001, 520212, [&world](Player& p, int map) { …; return ""; }); }
using Enter = std::function<std::string(Player& p, int map)>;
void enter(int firstMap, int lastMap, Enter how);

/// Where people arrive on a map unless somebody says otherwise.
vuzivu::Tile arrivalOn(int map);

/// A gate leads to this map: true when a feature has its door there and has taken him in, or he was told why not.
bool through(Player& p, int map);

/// copy_reward on this map, so many times over: the feature gives it, or says why not.
void pays(int map, std::function<std::string(Player& p, int times)> reward);
/// Where sweeping is paid and done in one step: what it brings.
void sweeps(int map, std::function<void(Player& p)> reward);

/// A land that is not always there for everybody says why not, whatever way leads to it and before that costs anything.
void closes(int map, std::string (*why)(World& world, const Player& p));
/// Why a player may not travel to a map; it has taken what the way costs if he may. Instances have doors of their own.
std::string admit(World& world, Player& p, int map);

// Entries a day of the rows of everyDayFBVO
int left(Player& p, int map);
void use(Player& p, int map);  // and tells his client
void tellLeft(Player& p);      // all of them anew
/// Whom a quest sends there has what the door asks for, and loses nothing before he has done what he came for.
void equipFor(World& world, Player& p, int map);
void giveBack(World& world, Player& p, int map);
/// The server stops: nobody pays for what he cannot bring to its end.
void breakOff(World& world);

/// When his map ends, for the panels at its edge. 0 seconds: nobody knows.
void tellEnd(Player& p, int seconds);
}  // namespace Dungeons
