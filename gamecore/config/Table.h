#pragma once
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "gamecore/config/Cells.h"

// What the members below do stands in TableLoad.h, which only the generated sources include: reading a table costs the
// files that do it next to no compile time.

namespace gameconfig {
/// Folder that holds `gamecore/config/auto`. Tables that are loaded already keep their rows.
void setRoot(const std::string& folder);
/// One whose files win over those of the roots before: a downloaded package.
void addRoot(const std::string& folder);
}  // namespace gameconfig

/// A game-data table. Loads when it is first used and never changes:
///     if (const auto* item = gameconfig::itemVO[typeId]) …        // a missing row is a null pointer
///     for (const auto& row : gameconfig::mapClientVO.rows()) …    // in file order
template <class Row, class Key>
class Table {
public:
    constexpr explicit Table(const char* name) : name_(name) {}
    const Row* operator[](Key key) const;
    const std::vector<Row>& rows() const;
    /// Rows in the file, also those that a later row with the same key replaced.
    int allcount() const;

private:
    struct Data;
    const Data& data() const;
    const char* name_;
    mutable const Data* data_ = nullptr;
};

/// What an %index line says. Without `keep` it takes every row, without `less` in file order.
template <class Row, class Key, class Item>
struct IndexRule {
    const std::vector<Row>& (*rows)();
    Key (*by)(const Row&) = nullptr;
    Item (*item)(const Row&);
    bool (*keep)(const Row&) = nullptr;
    bool (*less)(const Row&, const Row&) = nullptr;
    bool isFirst = false;  // of several rows with one key the first stays, not the last
};

/// One row (or one of its cells) for each key; nothing for others. Goes over what it holds in the order it was met.
template <class Row, class Key, class Item = const Row*>
class MapIndex {
public:
    constexpr explicit MapIndex(const IndexRule<Row, Key, Item>& rule) : rule_(rule) {}
    Item operator[](const Key& key) const;
    template <class... Part>
    Item operator()(const Part&... parts) const {
        return (*this)[Key(parts...)];
    }
    bool contains(const Key& key) const;
    size_t size() const { return items().size(); }
    auto begin() const { return items().begin(); }
    auto end() const { return items().end(); }
    /// All rows of the table, in file order.
    const std::vector<Row>& rows() const { return rule_.rows(); }

private:
    struct Data;
    const Data& data() const;
    const std::vector<Item>& items() const;
    IndexRule<Row, Key, Item> rule_;
    mutable const Data* data_ = nullptr;
};

/// All rows (or one of their cells) for each key; an empty list for others.
template <class Row, class Key, class Item = const Row*>
class ListsIndex {
public:
    constexpr explicit ListsIndex(const IndexRule<Row, Key, Item>& rule) : rule_(rule) {}
    const std::vector<Item>& operator[](const Key& key) const;
    template <class... Part>
    const std::vector<Item>& operator()(const Part&... parts) const {
        return (*this)[Key(parts...)];
    }
    /// The keys, in ascending order.
    const std::vector<Key>& keys() const;
    const std::vector<Row>& rows() const { return rule_.rows(); }

private:
    struct Data;
    const Data& data() const;
    IndexRule<Row, Key, Item> rule_;
    mutable const Data* data_ = nullptr;
};

/// Chosen rows (or one of their cells) in an order of their own.
template <class Row, class Item = const Row*>
class ListIndex {
public:
    constexpr explicit ListIndex(const IndexRule<Row, int, Item>& rule) : rule_(rule) {}
    typename std::vector<Item>::const_reference operator[](size_t i) const { return items()[i]; }
    size_t size() const { return items().size(); }
    auto begin() const { return items().begin(); }
    auto end() const { return items().end(); }
    const std::vector<Row>& rows() const { return rule_.rows(); }

private:
    const std::vector<Item>& items() const;
    IndexRule<Row, int, Item> rule_;
    mutable const std::vector<Item>* items_ = nullptr;
};
