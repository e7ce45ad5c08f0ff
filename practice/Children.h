#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "proto/p_child.h"

class Player;
class World;

/// The children of a player, whoever he is married to; the record of a marriage tells the same ones.
namespace Children {
std::vector<p_child> of(Player& player);
int64_t fighting(Player& player);  // who walks beside him; 0: nobody
/// Why the couple can't have another child yet; empty: it can. Marriage decides.
inline std::function<std::string(Player&)> refusal;

p_child* find(Player& player, int64_t id);
bool isParent(int64_t role, int64_t child);
/// What a child is worth after something about it has changed.
void reckon(p_child& child);
void show(Player& player);                  // who fights, as he is dressed now
void gainExp(Player& player, int64_t exp);  // who fights, else the eldest
}  // namespace Children
