#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>

/// A number of a message or record by the name of its field; nothing when it has no such number.
template <class M>
std::optional<int64_t> numberField(const M& message, std::string_view name) {
    std::optional<int64_t> found;
    M::eachField([&](std::string_view field, auto member) {
        if constexpr (std::integral<std::remove_cvref_t<decltype(message.*member)>>)
            if (field == name) found = int64_t(message.*member);
    });
    return found;
}
/// False when it has no such number.
template <class M>
bool setNumberField(M& message, std::string_view name, int64_t value) {
    bool isThere = false;
    M::eachField([&](std::string_view field, auto member) {
        using Number = std::remove_cvref_t<decltype(message.*member)>;
        if constexpr (std::integral<Number>)
            if (field == name) message.*member = Number(value), isThere = true;
    });
    return isThere;
}
