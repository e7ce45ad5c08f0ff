/*
 * Replaces the "from" blocks of a recipe by lines made from table rows. expandTables walks the
 * recipe and gathers a block's heading and rules; the next "from" or the end of the text makes
 * finish read the table, find the first fitting Rule for each named cell and let chosen write out
 * its look. The set of names already used is shared by all blocks and plain lines, so a name gets
 * no second line from a table. Plain lines go out at once and therefore stand before the lines of
 * a block they follow, and their names win over its rows.
 */
#include "art/sheets/Tables.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>
#include <vector>

#include "art/common/Work.h"

namespace art {
namespace {

std::vector<std::string> split(const std::string& text, char by) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    // Runs of blanks count as one, but empty parts between tabs must stay, or later cells would
    // slide under the wrong column. An empty part at the very end is not returned by getline.
    for (std::string part; std::getline(in, part, by);)
        if (by != ' ' || !part.empty()) parts.push_back(part);
    return parts;
}

using Row = std::map<std::string, std::string>;

// The first line that is not skipped names the columns, "kind:int" as "kind". Each file has its
// own heading, so the order of columns may differ between files that fill the same rows.
void readRows(const std::string& path, std::vector<Row>& rows) {
    std::istringstream in(readText(path));
    std::vector<std::string> columns;
    for (std::string line; std::getline(in, line);) {
        if (line.empty() || line[0] == '#' || line[0] == '%') continue;
        const auto cells = split(line, '\t');
        if (columns.empty()) {
            for (const std::string& cell : cells) columns.push_back(cell.substr(0, cell.find(':')));
            continue;
        }
        Row row;
        // A short row simply lacks its last columns, which the lookups below treat as not found.
        for (size_t i = 0; i < std::min(columns.size(), cells.size()); ++i) row[columns[i]] = cells[i];
        rows.push_back(std::move(row));
    }
}

/// The table's own rows, then those of the files in the folder of its name.
std::vector<Row> readTable(const std::string& path) {
    std::vector<Row> rows;
    readRows(path + ".tsv", rows);
    std::error_code none;
    // Sorted, because a directory is listed in no fixed order and the first row with a name
    // decides its picture.
    std::set<std::filesystem::path> parts;
    // With the error code a missing folder gives an empty loop instead of an exception.
    for (const auto& file : std::filesystem::directory_iterator(path, none))
        if (file.path().extension() == ".tsv") parts.insert(file.path());
    for (const auto& part : parts) readRows(part.string(), rows);
    return rows;
}

struct Rule {
    std::vector<std::string> conditions;
    std::string look;

    // All conditions must hold, so a rule without any fits every row and belongs last.
    // "kind=100|101" wants the whole cell to equal one of the two, "name~药" only needs the text
    // somewhere in it. A condition without a sign, or on a column the row lacks, fails.
    bool fits(const Row& row) const {
        return std::all_of(conditions.begin(), conditions.end(), [&](const std::string& condition) {
            const size_t sign = condition.find_first_of("=~");
            const auto cell = row.find(condition.substr(0, sign));
            if (sign == std::string::npos || cell == row.end()) return false;
            const auto wanted = split(condition.substr(sign + 1), '|');
            return std::any_of(wanted.begin(), wanted.end(), [&](const std::string& one) {
                return condition[sign] == '~' ? cell->second.find(one) != std::string::npos : cell->second == one;
            });
        });
    }
};

/// With the row's cell where {COLUMN} stands. One of a list: by the last two digits of the name where it ends in some,
/// else spread by its letters.
std::string chosen(const std::string& look, const Row& row, const std::string& name) {
    std::string result;
    for (const std::string& word : split(look, ' ')) {
        const size_t equals = word.find('=');
        // For "look={name}" the column is what lies between the braces. If the cell is missing or
        // empty, the whole word is dropped and not written with an empty value.
        if (equals != std::string::npos && word[equals + 1] == '{') {
            const auto cell = row.find(word.substr(equals + 2, word.size() - equals - 3));
            if (cell != row.end() && !cell->second.empty()) result += ' ' + word.substr(0, equals + 1) + cell->second;
            continue;
        }
        const auto list =
            equals == std::string::npos ? std::vector<std::string>{} : split(word.substr(equals + 1), ',');
        if (list.size() < 2) {
            result += ' ' + word;
            continue;
        }
        // Names reach this with ".png" at their end, so there is a dot. A name of digits alone
        // finds no other character, and npos + 1 makes the start 0.
        const size_t dot = name.rfind('.'), digits = name.find_last_not_of("0123456789", dot - 1) + 1;
        size_t index = 0;
        // "1003.png" with flare=1,2,3 reads "03": 3 + 3 - 1 = 5, and 5 % 3 = 2 picks the third.
        // Adding the size before taking 1 off keeps 00 from going below zero; it picks the last.
        if (digits < dot)
            index = size_t(std::atoi(name.substr(std::max(digits, dot - std::min<size_t>(dot, 2))).c_str())) +
                    list.size() - 1;
        else
            for (const char c : name) index = index * 31 + uint8_t(c);
        result += ' ' + word.substr(0, equals + 1) + list[index % list.size()];
    }
    return result;
}

}  // namespace

std::string expandTables(const std::string& recipe, const std::string& tablesFolder) {
    // Without a block the text comes back unchanged; otherwise it is written anew line by line.
    if (recipe.find("\nfrom ") == std::string::npos) return recipe;
    std::string result;
    std::vector<std::string> source;
    std::vector<Rule> rules;
    std::set<std::string> done;
    const auto finish = [&] {
        // Word 0 is "from", word 1 the table, and the rest are columns that hold picture names, so
        // fewer than three give nothing.
        if (source.size() > 2)
            for (const Row& row : readTable(tablesFolder + "/" + source[1]))
                for (size_t column = 2; column < source.size(); ++column) {
                    const auto cell = row.find(source[column]);
                    if (cell == row.end() || cell->second.empty() || cell->second == "0") continue;
                    const std::string name = cell->second.ends_with(".png") ? cell->second : cell->second + ".png";
                    const auto rule =
                        std::find_if(rules.begin(), rules.end(), [&](const Rule& r) { return r.fits(row); });
                    // The name is only taken once a rule fits; a row that fits none leaves it free
                    // for a later row.
                    if (rule != rules.end() && done.insert(name).second)
                        result += name + chosen(rule->look, row, name) + '\n';
                }
        source.clear(), rules.clear();
    };
    std::istringstream in(recipe);
    for (std::string line; std::getline(in, line);) {
        const size_t arrow = line.find("->");
        // The previous block must be finished first, since its rows are looked up with the old
        // source and rules.
        if (line.starts_with("from ")) finish(), source = split(line, ' ');
        else if (!source.empty() && arrow != std::string::npos)
            rules.push_back({split(line.substr(0, arrow), ' '), line.substr(arrow + 2)});
        else {
            if (const auto word = split(line, ' '); !word.empty() && word[0].ends_with(".png")) done.insert(word[0]);
            result += line + '\n';
        }
    }
    // The last block has no further "from" to set it off.
    finish();
    return result;
}

}  // namespace art
