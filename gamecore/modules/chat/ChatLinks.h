#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

struct ChatRecord;

/// Where a touch on a chat line leads.
namespace ChatLinks {
void open(const std::string& href, Vec2 screenPoint, const ChatRecord& record);

struct Player {
    int64_t id;
    std::string name;
};
/// What one can do with another player. The own one has no menu.
void showPlayerMenu(const Player& player, Vec2 screenPoint);
}  // namespace ChatLinks
