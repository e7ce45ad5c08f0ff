#pragma once
#include <charconv>
#include <string_view>
#include <utility>

/// Passes bought at once: nobody needs hundreds for a few entries a day.
inline constexpr int kMostPasses = 99;

/// What entering a map costs, as its row says it: "20000701|2" is two of an item, "3|500" is money and how much of it.
/// Nothing stands as "0" or an empty cell.
inline std::pair<int, int> enterCost(std::string_view cell) {
    int what = 0, count = 0;
    const char* const end = cell.data() + cell.size();
    const auto first = std::from_chars(cell.data(), end, what);
    if (first.ptr == end || std::from_chars(first.ptr + 1, end, count).ec != std::errc{}) return {};
    return {what, count};
}

/// So many entries a day a member of that grade may buy; the highest grades are treated alike.
inline constexpr int kBestMember = 3;
template <class Row>
int mostBought(const Row& row, int member) {
    const int most[] = {row.vip0BuyNum, row.vip1BuyNum, row.vip2BuyNum, row.vip3BuyNum};
    return most[member < 0 ? 0 : member > kBestMember ? kBestMember : member];
}
