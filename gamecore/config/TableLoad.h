/*
 * Reads a table on first use and builds each index from its rows in the same way. Table::data()
 * takes the lines from readTable, fills the rows and publishes them through data_. The indexes
 * pass the rows through chosenRows and keep pointers or cells, so a loaded row must not move: a
 * change while the game runs is assigned into the old row. New keys go to addedRows, which
 * operator[] of a Table falls back to; rows(), allcount() and the indexes do not see them.
 */
#pragma once
#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <unordered_map>

#include "gamecore/config/Table.h"

// Tables and indexes stay for the life of the program, so nothing here is given back.

namespace gameconfig {
/// A table's file without its head. The lines, and later the rows, look into the bytes.
struct TableText {
    std::vector<char> bytes;
    std::vector<std::string_view> lines;
};
TableText readTable(const char* name);

std::mutex& reading();  // one table at a time: whoever needs the one that is being read gets it sooner by waiting
/// Each table says once how it is read, and how a line takes the place of a row; one that does not fit is refused.
struct Known {
    Known(const char* table, void (*read)(), bool (*put)(std::string_view line));
};
/// Rows that came while the game ran: few, and in a developer's game alone.
template <class Row, class Key>
std::unordered_map<Key, Row>& addedRows() {
    // One map for each pair of Row and Key, not for each table object. Its rows keep their address
    // when it grows, so pointers that operator[] gave out stay valid.
    static std::unordered_map<Key, Row> rows;
    return rows;
}
/// The line stays for the life of the program.
template <class Row, class Key>
bool putRow(const Table<Row, Key>& table, std::string_view line) {
    Cells cells(line);
    Row row;
    // Read in full before anything is changed: a line that does not fit leaves the table as it
    // was.
    row.read(cells);
    if (!cells.fits()) return false;
    Key key{};
    Cells(line).read(key);
    // Assigned in place, so whoever holds the pointer, an index too, sees the new cells. A row
    // added earlier is found here as well and changed the same way.
    if (const Row* known = table[key]) const_cast<Row&>(*known) = std::move(row);
    else addedRows<Row, Key>().emplace(key, std::move(row));
    return true;
}
}  // namespace gameconfig

template <class Row, class Key>
struct Table<Row, Key>::Data {
    std::vector<char> text;
    std::vector<Row> rows;
    std::unordered_map<Key, size_t> places;
    int allcount = 0;
};

template <class Row, class Key>
auto Table<Row, Key>::data() const -> const Data& {
    const std::atomic_ref data(data_);
    // The common way takes no lock. The acquire pairs with the release below, so a thread that
    // sees the pointer also sees the filled rows.
    if (const Data* known = data.load(std::memory_order_acquire)) return *known;
    const std::lock_guard alone(gameconfig::reading());
    // Another thread may have loaded the table while this one waited; without a second look it
    // would be read twice.
    if (const Data* known = data.load(std::memory_order_acquire)) return *known;
    auto* d = new Data;
    auto [text, lines] = gameconfig::readTable(name_);
    // Text cells look into these bytes; moving the vector keeps its buffer, so the lines stay
    // valid.
    d->text = std::move(text);
    d->allcount = int(lines.size());
    d->rows.reserve(lines.size());
    d->places.reserve(lines.size());
    for (const std::string_view line : lines) {
        Key key{};
        Cells(line).read(key);
        // A key that comes again empties the row of the first and fills it in its old place, so no
        // old cell is left over: keys a, b, a give the second a, then b, with an allcount of 3.
        const auto [it, isNew] = d->places.try_emplace(key, d->rows.size());
        Row& row = isNew ? d->rows.emplace_back() : d->rows[it->second] = Row{};
        Cells cells(line);
        row.read(cells);
    }
    data.store(d, std::memory_order_release);
    return *d;
}
template <class Row, class Key>
const Row* Table<Row, Key>::operator[](Key key) const {
    const Data& d = data();
    if (const auto it = d.places.find(key); it != d.places.end()) return &d.rows[it->second];
    const auto& added = gameconfig::addedRows<Row, Key>();
    const auto it = added.find(key);
    return it == added.end() ? nullptr : &it->second;
}
template <class Row, class Key>
const std::vector<Row>& Table<Row, Key>::rows() const {
    return data().rows;
}
template <class Row, class Key>
int Table<Row, Key>::allcount() const {
    return data().allcount;
}

template <class Row, class Key, class Item>
std::vector<const Row*> chosenRows(const IndexRule<Row, Key, Item>& rule) {
    std::vector<const Row*> chosen;
    for (const Row& row : rule.rows())
        if (!rule.keep || rule.keep(row)) chosen.push_back(&row);
    // Stable, so rows that less holds equal stay in file order; that also settles which of two
    // with one key is first or last.
    if (rule.less)
        std::stable_sort(chosen.begin(), chosen.end(), [&](const Row* a, const Row* b) { return rule.less(*a, *b); });
    return chosen;
}

template <class Row, class Key, class Item>
struct MapIndex<Row, Key, Item>::Data {
    std::map<Key, size_t> places;
    std::vector<Item> items;
};
template <class Row, class Key, class Item>
auto MapIndex<Row, Key, Item>::data() const -> const Data& {
    if (data_) return *data_;
    auto* d = new Data;
    for (const Row* row : chosenRows(rule_)) {
        // A key keeps the place where it was first met, whichever row wins. Keys 1, 2, 1 give the
        // third row and the second; with isFirst, the first and the second.
        const auto [it, isNew] = d->places.try_emplace(rule_.by(*row), d->items.size());
        if (isNew) d->items.push_back(rule_.item(*row));
        else if (!rule_.isFirst) d->items[it->second] = rule_.item(*row);
    }
    return *(data_ = d);
}
template <class Row, class Key, class Item>
Item MapIndex<Row, Key, Item>::operator[](const Key& key) const {
    const Data& d = data();
    const auto it = d.places.find(key);
    // Null for an index of rows, 0 for one of numbers; contains tells a missing key from a stored
    // 0.
    return it == d.places.end() ? Item{} : d.items[it->second];
}
template <class Row, class Key, class Item>
bool MapIndex<Row, Key, Item>::contains(const Key& key) const {
    return data().places.contains(key);
}
template <class Row, class Key, class Item>
const std::vector<Item>& MapIndex<Row, Key, Item>::items() const {
    return data().items;
}

template <class Row, class Key, class Item>
struct ListsIndex<Row, Key, Item>::Data {
    std::map<Key, std::vector<Item>> lists;
    std::vector<Key> keys;
};
template <class Row, class Key, class Item>
auto ListsIndex<Row, Key, Item>::data() const -> const Data& {
    if (data_) return *data_;
    auto* d = new Data;
    for (const Row* row : chosenRows(rule_)) d->lists[rule_.by(*row)].push_back(rule_.item(*row));
    for (const auto& [key, list] : d->lists) d->keys.push_back(key);
    return *(data_ = d);
}
template <class Row, class Key, class Item>
const std::vector<Item>& ListsIndex<Row, Key, Item>::operator[](const Key& key) const {
    // Shared by all missing keys, so that a reference can be returned.
    static const std::vector<Item> none;
    const auto& lists = data().lists;
    const auto it = lists.find(key);
    return it == lists.end() ? none : it->second;
}
template <class Row, class Key, class Item>
const std::vector<Key>& ListsIndex<Row, Key, Item>::keys() const {
    return data().keys;
}

template <class Row, class Item>
const std::vector<Item>& ListIndex<Row, Item>::items() const {
    if (items_) return *items_;
    auto* items = new std::vector<Item>;
    for (const Row* row : chosenRows(rule_)) items->push_back(rule_.item(*row));
    return *(items_ = items);
}
