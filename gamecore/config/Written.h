#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// For who tries a value out without a new build: cells by name, written as the files write them. Whoever holds the row
/// sees it change; indexes keep the order they were made in, and the files stay as they are.
namespace gameconfig {

/// What stands in a cell now; nothing: no such table, row or name.
std::optional<std::string> cellOf(std::string_view table, std::string_view key, std::string_view name);

enum class Written {
    Changed,  // a column
    Noted,    // the table has no such column: this row alone keeps it, for cellOf
    Added,    // a row, which is found by its key but counts and indexes do without it
    Refused   // no such table or row, a key that is taken, a cell that does not fit its column
};
Written writeCell(std::string_view table, std::string_view key, std::string_view name, std::string_view cell);
Written addRow(std::string_view table, std::vector<std::string> cells);

}  // namespace gameconfig
