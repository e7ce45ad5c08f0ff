/*
 * Turns the player's choices on the market page into search requests. A choice of category or a
 * keyword is remembered here, and again() builds the whole request from that memory, so paging,
 * sorting and filtering need no other state.
 */
#include "gamecore/modules/stall/StallSearch.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/market.h"

// Unused places, named "" or "0", are left out, so an entry's number counts the kept ones: if the
// second place is "0", the third becomes entry 2. The types point into the config row and are not
// copied. An unknown category gives an empty list.
std::vector<StallSearch::Entry> StallSearch::entriesOf(int category) {
    std::vector<Entry> entries;
    const marketRow* row = gameconfig::market[category];
    if (!row) return entries;
    for (const Entry& entry : {Entry{row->name1, &row->type1},
                               {row->name2, &row->type2},
                               {row->name3, &row->type3},
                               {row->name4, &row->type4},
                               {row->name5, &row->type5},
                               {row->name6, &row->type6},
                               {row->name7, &row->type7},
                               {row->name8, &row->type8},
                               {row->name9, &row->type9},
                               {row->name10, &row->type10}})
        if (!entry.name.empty() && entry.name != "0") entries.push_back(entry);
    return entries;
}

static void addTypes(std::vector<int32_t>& to, int category) {
    for (const auto& entry : StallSearch::entriesOf(category))
        to.insert(to.end(), entry.types->begin(), entry.types->end());
}

m_stall_search_tos StallSearch::inCategory(int category, int entry) {
    const auto entries = entriesOf(category);
    const auto* types = entry >= 1 && entry <= int(entries.size()) ? entries[size_t(entry) - 1].types : nullptr;
    // An entry means everything if its types are empty or begin with 0. Without a valid entry,
    // only category 1 does.
    const bool isEverything = types ? types->empty() || types->front() == 0 : category == 1;
    marketTypes_.clear();
    if (isEverything)
        for (const auto& row : gameconfig::market.rows()) addTypes(marketTypes_, row.Type);
    else if (types) marketTypes_ = *types;
    else addTypes(marketTypes_, category);
    type_ = Category;
    filters = {};
    return again();
}

m_stall_search_tos StallSearch::byKeyword(std::string_view name) {
    kinds_.clear();
    for (const auto* item : gameconfig::shopItem)
        if (item->name.find(name) != item->name.npos) kinds_.push_back(item->typeid_);
    type_ = Keyword;
    m_stall_search_tos request = again();
    // Cleared in the request alone. marketTypes_ and filters stay as they are, so the next again()
    // sends them along with the found kinds.
    request.item_types.clear();
    request.color_filter = request.grade_filter = request.level_filter = kAny;
    return request;
}

m_stall_search_tos StallSearch::again(int page) const {
    constexpr int kByUnitPrice = 1;
    return {.item_types = marketTypes_,
            .type_ids = type_ == Keyword ? kinds_ : std::vector<int32_t>(),
            .page = page,
            .search_type = type_,
            .color_filter = filters.color,
            .grade_filter = filters.grade,
            .level_filter = filters.level,
            .sort_type = kByUnitPrice,
            .is_reverse = isReverse};
}
