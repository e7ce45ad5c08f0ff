#pragma once
#include <optional>

struct p_map_role;

/// Who is friend and who is foe of the own hero.
namespace Sides {
std::optional<bool> isOurs(const p_map_role& role);  // in a contest; nothing: it has put him on no side
bool isMate(const p_map_role& role);                 // there, else in the own team or guild
void colourAll();                                    // the names of everybody: the own side has changed
}  // namespace Sides
