#pragma once
#include <algorithm>
#include <bit>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/proto/Message.h"

namespace codec {

/// Bodies on the wire: fields in order, numbers big-endian, texts and lists with their length in front (16 bits), a
/// byte before what may be absent.
class Writer {
public:
    void number(uint64_t value, int size);
    void text(std::string_view value);
    std::string bytes;
};

/// Trusts no length: what a body does not hold reads as 0, and the whole message counts as unreadable.
class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}
    uint64_t number(int size);
    std::string_view text();
    size_t left() const { return rest_.size(); }
    bool good() const { return good_; }
    void fail();
    int depth = 0;  // records within records

private:
    std::string_view rest_;
    bool good_ = true;
};

inline constexpr size_t kMostEntries = 0xffff;
inline constexpr int kDeepest = 16;

template <class T>
void put(Writer& out, const T& value) {
    if constexpr (std::integral<T>) out.number(uint64_t(value), sizeof(T));
    else if constexpr (std::same_as<T, double>) out.number(std::bit_cast<uint64_t>(value), 8);
    else if constexpr (std::same_as<T, std::string>) out.text(value);
    else value.encode(out);
}
template <class T>
void put(Writer& out, const std::vector<T>& list) {
    const size_t count = std::min(list.size(), kMostEntries);
    out.number(count, 2);
    for (size_t i = 0; i < count; ++i) {
        const T& entry = list[i];
        put(out, entry);
    }
}
template <class T>
void put(Writer& out, const std::optional<T>& value) {
    out.number(value.has_value(), 1);
    if (value) put(out, *value);
}

template <class T>
void take(Reader& in, T& value) {
    if constexpr (std::integral<T>) {
        value = T(in.number(sizeof(T)));
    } else if constexpr (std::same_as<T, double>) {
        value = std::bit_cast<double>(in.number(8));
    } else if constexpr (std::same_as<T, std::string>) {
        value = in.text();
    } else {
        if (++in.depth > kDeepest) return in.fail();
        value.decode(in);
        --in.depth;
    }
}
template <class T>
void take(Reader& in, std::vector<T>& list) {
    list.clear();
    // an entry takes at least a byte, so a bent count cannot claim more than the body has
    const size_t count = in.number(2);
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
    if (in.number(1)) take(in, value.emplace());
}

}  // namespace codec

/// A message's body, and back; nothing when the body is cut, bent or too long.
template <class M>
std::string encodeBody(const M& message) {
    codec::Writer out;
    message.encode(out);
    return std::move(out.bytes);
}
template <class M>
std::optional<M> decodeBody(std::string_view body) {
    codec::Reader in(body);
    M message;
    if (!message.decode(in) || in.left() > 0) return {};
    return message;
}
