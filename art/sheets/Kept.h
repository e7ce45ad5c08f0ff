#pragma once
#include <optional>
#include <string>

#include "art/sheets/kinds/Kinds.h"

/// Pictures that were painted once, in the user's cache: a table's new row paints one item, not all of them, and what one
/// clone has painted no other one paints again. `key` tells all that shapes the picture.
namespace art::kept {
std::optional<Painted> load(const std::string& key);
void save(const std::string& key, const Painted& painted);
void sweep();  // those that nobody asked for in two weeks
}  // namespace art::kept
