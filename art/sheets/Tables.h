#pragma once
#include <string>

namespace art {

/// Recipes may take their names from the game's tables, so that a new item has an icon without a new line:
///
///     from itemVO itemPicTempName groundPicId
///       kind=101 category_limit=1 -> 68x68 goods flare=96,97,98
///       name~药|丹                -> 68x68 goods emoji=1f9ea
///       -> 68x68 goods emoji=1f4e6
///
/// The first rule that fits a row decides; of a list in its values the number at the name's end picks one.
/// Returns the recipe with these blocks turned into plain lines.
std::string expandTables(const std::string& recipe, const std::string& tablesFolder);

}  // namespace art
