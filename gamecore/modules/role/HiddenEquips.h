#pragma once
#include <vector>

#include "proto/p_goods.h"

/// Stones of weapon and clothes that the server counts among what is worn, though they have no slot: gems ask for them.
namespace HiddenEquips {
const std::vector<p_goods>& getCannotSeeEquips();
/// False: it is something that shows.
bool keep(const p_goods& record);
void forget();  // another role has its own
}  // namespace HiddenEquips
