#pragma once
#include <functional>
#include <map>
#include <string>

class Player;
class World;

/// What other features give for things of their own, by the item: takes the price and gives it, or says why not. No trader
/// may offer the same item.
using ExchangeOffer = std::function<std::string(World& world, Player& player, int amount)>;
std::map<int, ExchangeOffer>& exchangeOffers();
