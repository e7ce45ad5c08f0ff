#pragma once
#include <bit>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "gamecore/proto/Message.h"

/// Bodies on the wire: fields in order, big-endian; texts, lists and optional fields with their length in front.
class Writer {
public:
    template <std::integral T>
    void number(T value) {
        using U = std::make_unsigned_t<std::conditional_t<std::same_as<T, bool>, uint8_t, T>>;
        const U bits = U(value);
        for (int shift = int(sizeof(U)) * 8 - 8; shift >= 0; shift -= 8) bytes.push_back(char(bits >> shift));
    }
    void text(std::string_view value) {
        value = value.substr(0, 0xffff);
        number(uint16_t(value.size()));
        bytes.append(value);
    }
    std::string bytes;
};

/// Trusts no length: what a body does not hold reads as 0, and the whole message counts as unreadable.
class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}
    template <std::integral T>
    T number() {
        using U = std::make_unsigned_t<std::conditional_t<std::same_as<T, bool>, uint8_t, T>>;
        if (rest_.size() < sizeof(U)) return fail(), T{};
        U bits = 0;
        for (size_t i = 0; i < sizeof(U); ++i) bits = U(uint64_t(bits) << 8 | uint8_t(rest_[i]));
        rest_.remove_prefix(sizeof(U));
        return T(bits);
    }
    std::string_view text() {
        const size_t length = number<uint16_t>();
        if (length > rest_.size()) return fail(), std::string_view();
        const std::string_view value = rest_.substr(0, length);
        rest_.remove_prefix(length);
        return value;
    }
    size_t left() const { return rest_.size(); }
    bool good() const { return good_; }
    void fail() { good_ = false, rest_ = {}; }
    int depth = 0;  // records within records

private:
    std::string_view rest_;
    bool good_ = true;
};

namespace codec {

template <class T>
void put(Writer& out, const T& value) {
    if constexpr (std::integral<T>) out.number(value);
    else if constexpr (std::same_as<T, double>) out.number(std::bit_cast<uint64_t>(value));
    else if constexpr (std::same_as<T, std::string>) out.text(value);
    else value.encode(out);
}
template <class T>
void put(Writer& out, const std::vector<T>& list) {
    const size_t count = std::min<size_t>(list.size(), 0xffff);
    out.number(uint16_t(count));
    for (size_t i = 0; i < count; ++i) put(out, T(list[i]));
}
template <class T>
void put(Writer& out, const std::optional<T>& value) {
    out.number(value.has_value());
    if (value) put(out, *value);
}

template <class T>
void take(Reader& in, T& value) {
    if constexpr (std::integral<T>) {
        value = in.number<T>();
    } else if constexpr (std::same_as<T, double>) {
        value = std::bit_cast<double>(in.number<uint64_t>());
    } else if constexpr (std::same_as<T, std::string>) {
        value = in.text();
    } else {
        if (++in.depth > 16) return in.fail();
        value.decode(in);
        --in.depth;
    }
}
template <class T>
void take(Reader& in, std::vector<T>& list) {
    list.clear();
    // an entry takes at least a byte, so a bent count cannot claim more than the body has
    const size_t count = in.number<uint16_t>();
    if (count > in.left()) return in.fail();
    for (size_t i = 0; i < count && in.good(); ++i) {
        T entry{};
        take(in, entry);
        list.push_back(std::move(entry));
    }
}
template <class T>
void take(Reader& in, std::optional<T>& value) {
    value.reset();
    if (in.number<bool>()) take(in, value.emplace());
}

}  // namespace codec

/// A message's body, and back; nothing when the body is cut, bent or too long.
template <class M>
std::string encodeBody(const M& message) {
    Writer out;
    message.encode(out);
    return std::move(out.bytes);
}
template <class M>
std::optional<M> decodeBody(std::string_view body) {
    Reader in(body);
    M message;
    if (!message.decode(in) || in.left() > 0) return {};
    return message;
}
