#pragma once
#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "gamecore/config/Cells.h"

namespace gameconfig {
/// Folder that holds `gamecore/config/auto`; set before the first table is used. The build knows its own.
void setRoot(const std::string& folder);
/// Lines of a table's file without its head; the text stays for the run, rows look into it.
std::vector<std::string_view> readTable(const char* name);
}  // namespace gameconfig

/// A game-data table. Loads when it is first used and never changes:
///     if (const auto* item = gameconfig::itemVO[typeId]) …        // a missing row is a null pointer
///     for (const auto& row : gameconfig::mapClientVO.rows()) …    // in file order
template <class Row, class Key>
class Table {
public:
    constexpr explicit Table(const char* name) : name_(name) {}
    const Row* operator[](const Key& key) const {
        const Data& d = data();
        const auto it = d.byKey.find(key);
        return it == d.byKey.end() ? nullptr : &d.rows[it->second];
    }
    const std::vector<Row>& rows() const { return data().rows; }
    /// Rows in the file, also those that a later row with the same key replaced.
    int allcount() const { return data().allcount; }
    std::vector<const Row*> rowPointers() const {
        std::vector<const Row*> all;
        for (const Row& row : rows()) all.push_back(&row);
        return all;
    }

private:
    struct Data {
        std::vector<Row> rows;
        std::unordered_map<Key, size_t> byKey;
        int allcount = 0;
    };
    const Data& data() const {
        if (!data_) load();
        return *data_;
    }
    void load() const {
        auto* d = new Data;
        const auto lines = gameconfig::readTable(name_);
        d->allcount = int(lines.size());
        d->rows.reserve(lines.size());
        d->byKey.reserve(lines.size());
        for (const std::string_view line : lines) {
            Cells first(line);
            Key key{};
            first.read(key);
            const auto [it, isNew] = d->byKey.try_emplace(key, d->rows.size());
            if (isNew) d->rows.emplace_back();
            else d->rows[it->second] = Row{};
            Cells cells(line);
            d->rows[it->second].read(cells);
        }
        data_ = d;  // for the life of the program
    }
    const char* name_;
    mutable const Data* data_ = nullptr;
};

// --- derived indexes, declared by the %index lines of a table's file ---

template <class Row, class Key>
struct IndexSource {
    using Rows = std::vector<const Row*> (*)();
    using Keep = bool (*)(const Row&);
    using KeyOf = Key (*)(const Row&);
    using Less = bool (*)(const Row*, const Row*);
    Rows all;
    Keep keep;
    KeyOf keyOf = nullptr;
    Less less = nullptr;

    std::vector<const Row*> rows() const {
        std::vector<const Row*> list = all();
        std::erase_if(list, [this](const Row* r) { return !keep(*r); });
        if (less) std::stable_sort(list.begin(), list.end(), less);
        return list;
    }
};

/// From a column's value (or several) to its row; the last one wins.
template <class Row, class Key>
class MapIndex {
public:
    constexpr MapIndex(typename IndexSource<Row, Key>::Rows all, typename IndexSource<Row, Key>::Keep keep,
                       typename IndexSource<Row, Key>::KeyOf keyOf, typename IndexSource<Row, Key>::Less less = nullptr)
        : source_{all, keep, keyOf, less} {}
    const Row* operator[](const Key& key) const {
        const auto& m = map();
        const auto it = m.find(key);
        return it == m.end() ? nullptr : it->second;
    }
    template <class... K>
        requires(sizeof...(K) > 1)
    const Row* operator()(K... keys) const {
        return (*this)[Key{keys...}];
    }
    const std::map<Key, const Row*>& map() const {
        if (!made_) {
            auto* m = new std::map<Key, const Row*>;
            for (const Row* r : source_.rows()) (*m)[source_.keyOf(*r)] = r;
            made_ = m;
        }
        return *made_;
    }
    std::vector<const Row*> rows() const { return source_.rows(); }

private:
    IndexSource<Row, Key> source_;
    mutable const std::map<Key, const Row*>* made_ = nullptr;
};

/// From a column's value to all its rows; an empty list when there are none.
template <class Row, class Key>
class ListsIndex {
public:
    using List = std::vector<const Row*>;
    constexpr ListsIndex(typename IndexSource<Row, Key>::Rows all, typename IndexSource<Row, Key>::Keep keep,
                         typename IndexSource<Row, Key>::KeyOf keyOf, typename IndexSource<Row, Key>::Less less = nullptr)
        : source_{all, keep, keyOf, less} {}
    const List& operator[](const Key& key) const {
        static const List none;
        const auto& m = map();
        const auto it = m.find(key);
        return it == m.end() ? none : it->second;
    }
    const std::map<Key, List>& map() const {
        if (!made_) {
            auto* m = new std::map<Key, List>;
            for (const Row* r : source_.rows()) (*m)[source_.keyOf(*r)].push_back(r);
            made_ = m;
        }
        return *made_;
    }
    std::vector<const Row*> rows() const { return source_.rows(); }

private:
    IndexSource<Row, Key> source_;
    mutable const std::map<Key, List>* made_ = nullptr;
};

/// Chosen rows in an order of their own.
template <class Row>
class ListIndex {
public:
    constexpr ListIndex(typename IndexSource<Row, int>::Rows all, typename IndexSource<Row, int>::Keep keep,
                        typename IndexSource<Row, int>::Less less = nullptr)
        : source_{all, keep, nullptr, less} {}
    const std::vector<const Row*>& rows() const {
        if (!made_) made_ = new std::vector<const Row*>(source_.rows());
        return *made_;
    }
    auto begin() const { return rows().begin(); }
    auto end() const { return rows().end(); }
    size_t size() const { return rows().size(); }

private:
    IndexSource<Row, int> source_;
    mutable const std::vector<const Row*>* made_ = nullptr;
};

/// Whether a value occurs in a column.
template <class Row, class Key>
class SetIndex {
public:
    constexpr SetIndex(typename IndexSource<Row, Key>::Rows all, typename IndexSource<Row, Key>::Keep keep,
                       typename IndexSource<Row, Key>::KeyOf keyOf)
        : source_{all, keep, keyOf} {}
    bool contains(const Key& key) const {
        if (!made_) {
            auto* s = new std::set<Key>;
            for (const Row* r : source_.rows()) s->insert(source_.keyOf(*r));
            made_ = s;
        }
        return made_->contains(key);
    }

private:
    IndexSource<Row, Key> source_;
    mutable const std::set<Key>* made_ = nullptr;
};

/// The distinct values of a column, in order of first appearance.
template <class Row, class Value>
class ValuesIndex {
public:
    constexpr ValuesIndex(typename IndexSource<Row, Value>::Rows all, typename IndexSource<Row, Value>::Keep keep,
                          typename IndexSource<Row, Value>::KeyOf pick, typename IndexSource<Row, Value>::Less less = nullptr)
        : source_{all, keep, pick, less} {}
    const std::vector<Value>& values() const {
        if (!made_) {
            auto* v = new std::vector<Value>;
            for (const Row* r : source_.rows())
                if (const Value value = source_.keyOf(*r); std::find(v->begin(), v->end(), value) == v->end()) v->push_back(value);
            made_ = v;
        }
        return *made_;
    }

private:
    IndexSource<Row, Value> source_;
    mutable const std::vector<Value>* made_ = nullptr;
};
