#pragma once
#include <functional>
#include <map>

class Player;

/// What somebody takes from the ground of a map: pickedOn()[300008] = [](Player& p, int typeId) { … };
std::map<int, std::function<void(Player&, int typeId)>>& pickedOn();
