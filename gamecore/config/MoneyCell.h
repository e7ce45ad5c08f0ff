#pragma once
#include <charconv>
#include <cstdint>
#include <string_view>

/// A price as some tables write it, "gold_unbind,250": the currency and how much of it.
struct MoneyCell {
    std::string_view currency;
    int64_t amount = 0;

    explicit MoneyCell(std::string_view cell) : currency(cell.substr(0, cell.find(','))) {
        if (currency.size() == cell.size()) return;
        std::from_chars(cell.data() + currency.size() + 1, cell.data() + cell.size(), amount);
    }
};
