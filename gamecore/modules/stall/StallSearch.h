#pragma once
#include <string_view>
#include <vector>

#include "proto/stall.h"

/// What the player last asked the market for. Each of its buttons changes one thing in it and sends it again.
class StallSearch {
public:
    static constexpr int kAny = -1;
    struct Filters {
        int color = kAny, grade = kAny, level = kAny;
    };
    Filters filters;
    bool isReverse = false;

    /// A category from 1, and one of its entries; entry 0: all of it. Clears the filters.
    m_stall_search_tos inCategory(int category, int entry = 0);
    /// Everything with that in its name. Keeps the filters for later and minds none.
    m_stall_search_tos byKeyword(std::string_view name);
    m_stall_search_tos again(int page = 1) const;

    struct Entry {
        std::string_view name;
        const std::vector<int32_t>* types;
    };
    static std::vector<Entry> entriesOf(int category);

private:
    enum Type { Keyword = 1, Category = 2 };
    Type type_ = Category;
    std::vector<int32_t> marketTypes_;  // of the category that was last chosen
    std::vector<int32_t> kinds_;        // that the last keyword found
};
