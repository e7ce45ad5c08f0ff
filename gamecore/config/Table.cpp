/*
 * Finds the tables' files under the root folders, joins each table with its parts and splits it
 * into rows. readTable() serves the typed tables, which sign up through Known and are reached
 * through its two function pointers. For access by name, asText() keeps a second copy of a table
 * as strings, loaded at first use; cellOf() reads that copy, while writeCell() and addRow() hand a
 * changed row to the typed table first and then to the copy, so that the two agree.
 */
#include "gamecore/config/ReadAhead.h"
#include "gamecore/config/TableLoad.h"
#include "gamecore/config/Written.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <deque>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>
#include <unordered_map>

#include "roots.h"

static constexpr const char* kFolder = "/gamecore/config/auto/";

// Built at the first call, so it is ready however early another file's statics ask for it.
static std::vector<std::string>& roots() {
    static std::vector<std::string> folders{SOURCE_ROOT};
    return folders;
}
// Replaces all folders, while addRoot() puts one behind them, where it wins over the earlier ones.
// Nothing here locks the list, so the folders must be set before readAhead() starts its thread.
void gameconfig::setRoot(const std::string& folder) { roots() = {folder}; }
void gameconfig::addRoot(const std::string& folder) { roots().push_back(folder); }

std::mutex& gameconfig::reading() {
    static std::mutex one;
    return one;
}
namespace {
struct KnownTable {
    std::string_view name;
    void (*read)();
    bool (*put)(std::string_view line);
};
}  // namespace
// A static within the function, since Known objects may be built before the statics of this file.
static std::vector<KnownTable>& known() {
    static std::vector<KnownTable> tables;
    return tables;
}
gameconfig::Known::Known(const char* table, void (*read)(), bool (*put)(std::string_view)) {
    known().push_back({table, read, put});
}
void gameconfig::readAhead() {
    // Statics are destroyed in reverse order of their making. Touched first, these two outlive the
    // thread, whose destructor asks it to stop and waits for it.
    roots(), reading();  // they end after the thread
    // Being static, it starts once, however often readAhead() is called. The stop is looked for
    // between tables, so the program's end waits for one table at most.
    static const std::jthread reader([](const std::stop_token& end) {
        for (const KnownTable& table : known())
            if (!end.stop_requested()) table.read();
    });
}

/// "\n" written out in a cell is a line break, "\t" a blank, since tabs part the cells. The text only gets shorter.
static size_t unescape(char* text, size_t length) {
    char* out = static_cast<char*>(std::memchr(text, '\\', length));
    if (!out) return length;
    for (const char* in = out, *end = text + length; in < end; ++in) {
        const char next = in + 1 < end ? in[1] : 0;
        // Both characters are taken at once, so an escaped backslash before an "n" gives a
        // backslash and an "n", not a line break. A backslash before anything else, or at the very
        // end, stays as it is.
        if (*in == '\\' && (next == 'n' || next == 't' || next == '\\')) {
            *out++ = next == 'n' ? '\n' : next == 't' ? ' ' : '\\';
            ++in;
        } else {
            *out++ = *in;
        }
    }
    return size_t(out - text);
}

/// The file's end gets a line break, since more rows may follow.
static std::vector<char> read(const std::string& path) {
    // Opened at its end, so that tellg() gives the size. An empty file still yields one line
    // break; an empty result therefore means that the file couldn't be opened, which readTable()
    // relies on.
    std::ifstream in(path, std::ios::binary | std::ios::ate);
    if (!in) return {};
    std::vector<char> text(size_t(in.tellg()) + 1, '\n');
    in.seekg(0);
    in.read(text.data(), std::streamsize(text.size() - 1));
    return text;
}

// Returns what stands before `at` and moves `rest` past it. Without an `at` it returns everything
// and leaves `rest` empty, which ends the callers' loops.
static std::string_view cut(std::string_view& rest, char at) {
    const size_t end = rest.find(at);
    const std::string_view part = rest.substr(0, end);
    rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    return part;
}
static std::string_view cutLine(std::string_view& rest) {
    const std::string_view line = cut(rest, '\n');
    return line.ends_with('\r') ? line.substr(0, line.size() - 1) : line;
}

/// Names of the columns, without their types.
static std::vector<std::string_view> readHead(std::string_view& rest) {
    std::vector<std::string_view> names;
    // "id:int", a tab and "name:string" give "id" and "name". The lines starting with "%" right
    // below the head are skipped too, so `rest` ends up at the first row.
    for (std::string_view line = cutLine(rest); !line.empty();) {
        std::string_view cell = cut(line, '\t');
        names.push_back(cut(cell, ':'));
    }
    while (rest.starts_with('%')) cutLine(rest);
    return names;
}

using Owners = std::unordered_map<std::string, std::string>;  // key → file

/// Adds the rows of a part to those of its table, cell by cell under the table's columns. Keys belong to the first file
/// that gives them.
static void addPart(const std::string& file, std::string_view part, const std::vector<std::string_view>& columns,
                    Owners& owners, std::vector<char>& rows) {
    const auto names = readHead(part);
    std::vector<size_t> places;  // of each of the table's columns among the part's cells
    // A column that the part lacks gets names.size(), a place behind its last named cell, and so
    // comes out empty. With the table's columns id, a, b and the part's id, b the places are 0, 2,
    // 1, and the cells 7, x become 7, nothing, x.
    for (const auto column : columns)
        places.push_back(size_t(std::find(names.begin(), names.end(), column) - names.begin()));
    std::vector<std::string_view> cells;
    while (!part.empty()) {
        std::string_view line = cutLine(part);
        if (line.empty()) continue;
        for (cells.clear(); !line.empty();) cells.push_back(cut(line, '\t'));
        // try_emplace keeps an owner that is already there, so a file may repeat its own keys but
        // not take another's. The key is the part's first cell, so its first column must be the
        // table's key.
        const auto& [key, owner] = *owners.try_emplace(std::string(cells[0]), file).first;
        if (owner != file) {
            std::fprintf(stderr, "%s gives key %s, which belongs to %s\n", file.c_str(), key.c_str(), owner.c_str());
            continue;
        }
        for (const size_t place : places) {
            if (place < cells.size()) rows.insert(rows.end(), cells[place].begin(), cells[place].end());
            rows.push_back('\t');
        }
        // The tab after the last cell becomes the row's line break, on which the splitting in
        // readTable() depends.
        rows.back() = '\n';
    }
}

/// Where the tables' file of this name lies; the last root that has it counts.
static std::string find(const std::string& name) {
    for (size_t i = roots().size(); i > 0; --i) {
        std::string path = roots()[i - 1] + kFolder + name;
        if (std::filesystem::exists(path)) return path;
    }
    return {};
}

/// The files of `auto/NAME/`, which add rows to the table NAME: "NAME/part.tsv".
static std::set<std::string> partsOf(const std::string& name) {
    // A set, so a part found under several roots is listed once, and find() then picks the last
    // root's. Its sorting also fixes which part comes first and so owns a key, whatever order the
    // folder is listed in.
    std::set<std::string> parts;
    // With an error code a missing folder counts as empty instead of throwing; most roots need not
    // have one for each table.
    std::error_code none;
    for (const std::string& root : roots())
        for (const auto& file : std::filesystem::directory_iterator(root + kFolder + name, none))
            if (file.path().extension() == ".tsv") parts.insert(name + '/' + file.path().filename().string());
    return parts;
}

gameconfig::TableText gameconfig::readTable(const char* name) {
    TableText text{read(find(std::string(name) + ".tsv")), {}};
    auto& bytes = text.bytes;
    if (bytes.empty()) return std::fprintf(stderr, "no table %s.tsv\n", name), TableText();

    std::string_view rest(bytes.data(), bytes.size());
    const auto columns = readHead(rest);
    // Kept as a number, since adding the parts' rows below may move the bytes and leave `rest`
    // pointing at nothing.
    const size_t head = bytes.size() - rest.size();
    if (const auto parts = partsOf(name); !parts.empty()) {
        Owners owners;
        // The table's own keys are entered first, so no part can replace a row of the main file.
        while (!rest.empty()) {
            std::string_view line = cutLine(rest);
            owners.emplace(cut(line, '\t'), std::string(name) + ".tsv");
        }
        std::vector<char> rows;
        for (const std::string& part : parts) {
            const auto more = read(find(part));
            addPart(part, {more.data(), more.size()}, columns, owners, rows);
        }
        bytes.insert(bytes.end(), rows.begin(), rows.end());
    }
    // The views are made only now that `bytes` has its final size. Each line ends in a line break,
    // from read() or addPart(), so memchr always finds one. Escapes are resolved after the split;
    // otherwise a line break written within a cell would cut its row in two.
    for (char *at = bytes.data() + head, *end = bytes.data() + bytes.size(); at < end;) {
        char* stop = static_cast<char*>(std::memchr(at, '\n', size_t(end - at)));
        size_t length = size_t(stop - at);
        if (length && at[length - 1] == '\r') --length;
        if (length) text.lines.emplace_back(at, unescape(at, length));
        at = stop + 1;
    }
    return text;
}

// --- cells by name ---

namespace {
/// A table as its files write it, with what was written since.
struct AsText {
    std::vector<std::string> columns;
    std::map<std::string, std::vector<std::string>, std::less<>> rows;  // cells by key
    std::map<std::pair<std::string, std::string>, std::string> notes;   // by key and a name that is no column
};
}  // namespace

static const KnownTable* tableOf(std::string_view name) {
    const auto it = std::ranges::find(known(), name, &KnownTable::name);
    return it == known().end() ? nullptr : &*it;
}
// Reads the files once for each table. Later calls return the same copy with all changes, and the
// reference stays good, as a map doesn't move its entries.
static AsText& asText(const KnownTable& table) {
    static std::map<std::string_view, AsText> all;
    const auto [it, isNew] = all.try_emplace(table.name);
    AsText& t = it->second;
    if (!isNew) return t;
    // The name was made from a `const char*`, so data() still ends in a zero. The lines look into
    // `bytes`, which ends with this call, hence the copies into strings.
    const auto [bytes, lines] = gameconfig::readTable(table.name.data());
    std::string_view head(bytes.data(), bytes.size());
    for (const std::string_view name : readHead(head)) t.columns.emplace_back(name);
    for (std::string_view line : lines) {
        std::vector<std::string> cells;
        while (!line.empty()) cells.emplace_back(cut(line, '\t'));
        // Rows may stop before their last columns. Filled up to the full width, they can be
        // indexed by any column's place.
        cells.resize(t.columns.size());
        t.rows.insert_or_assign(cells[0], cells);
    }
    return t;
}
static bool put(const KnownTable& table, const std::vector<std::string>& cells) {
    // A deque doesn't move its strings when it grows, so views into them stay good. No line is
    // ever removed, and each write adds one.
    static std::deque<std::string> lines;  // rows look into them
    std::string& line = lines.emplace_back();
    for (const std::string& cell : cells) (line += cell) += '\t';
    return table.put(line);
}

std::optional<std::string> gameconfig::cellOf(std::string_view table, std::string_view key, std::string_view name) {
    const KnownTable* known = tableOf(table);
    if (!known) return {};
    const AsText& t = asText(*known);
    const auto row = t.rows.find(key);
    if (row == t.rows.end()) return {};
    // Columns come before notes. An empty cell gives an empty string; nothing comes back only for
    // an unknown table, key or name.
    if (const auto column = std::ranges::find(t.columns, name); column != t.columns.end())
        return row->second[size_t(column - t.columns.begin())];
    const auto note = t.notes.find({std::string(key), std::string(name)});
    return note == t.notes.end() ? std::nullopt : std::optional(note->second);
}

gameconfig::Written gameconfig::writeCell(std::string_view table, std::string_view key, std::string_view name,
                                          std::string_view cell) {
    const KnownTable* known = tableOf(table);
    if (!known) return Written::Refused;
    AsText& t = asText(*known);
    const auto row = t.rows.find(key);
    // The key can't be rewritten, since `rows` is sorted by it.
    if (row == t.rows.end() || name == t.columns[0]) return Written::Refused;
    const auto column = std::ranges::find(t.columns, name);
    if (column == t.columns.end()) {
        // A name that is no column is kept only here, for cellOf(); the typed table never hears of
        // it.
        t.notes.insert_or_assign({std::string(key), std::string(name)}, cell);
        return Written::Noted;
    }
    // Changed in a copy, which replaces the row only once the typed table has taken it. A refusal
    // leaves the old text in place.
    auto cells = row->second;
    cells[size_t(column - t.columns.begin())] = cell;
    if (!put(*known, cells)) return Written::Refused;
    row->second = std::move(cells);
    return Written::Changed;
}

gameconfig::Written gameconfig::addRow(std::string_view table, std::vector<std::string> cells) {
    const KnownTable* known = tableOf(table);
    if (!known || cells.empty()) return Written::Refused;
    AsText& t = asText(*known);
    // Existing keys are refused, not overwritten. Too few cells are filled up with empty ones
    // below, too many are refused.
    if (t.rows.contains(cells[0]) || cells.size() > t.columns.size()) return Written::Refused;
    cells.resize(t.columns.size());
    if (!put(*known, cells)) return Written::Refused;
    t.rows.emplace(cells[0], std::move(cells));
    return Written::Added;
}
