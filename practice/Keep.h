/*
 * Turns values into bytes and back, choosing the form by the type at compile time. write and read
 * call themselves for the parts of a value; add puts a length before each part, and take uses it
 * to cut the part out again. The bytes say nothing of their type, so the type given to read
 * decides how they are understood. The branches of the two must agree, and their order matters
 * where a type fits several concepts.
 */
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

/// Anything as bytes that outlive a change of its type: records of messages go by the names of their fields, plain
/// structs by the order of theirs, each with its length. New fields keep their defaults, lost ones are skipped.
namespace keep {

// Keeps the lowest `size` bytes and drops what is above: number(300, 1) leaves 44.
std::string number(uint64_t value, int size);
/// Takes a number off the front; 0 when there is too little.
uint64_t takeNumber(std::string_view& bytes, int size);
// The length has four bytes, so a piece must stay below 4 GiB.
inline void add(std::string& out, std::string_view piece) { out += number(piece.size(), 4), out += piece; }
// The piece is a view into the same buffer and lives no longer than it.
std::string_view take(std::string_view& bytes);  // the piece in front, off it

template <class T>
concept Record = requires {
    T::eachField([](std::string_view, auto) {});
};
template <class T>
concept MapLike = requires {
    typename T::mapped_type;
};
// Strings, maps and arrays fit this too, so branches that treat them differently have to come
// earlier.
template <class T>
concept ListLike = requires(const T& t) {
    t.begin(), t.end();
};
template <class T>
concept Optional = requires(T& t) {
    t.has_value(), t.emplace();
};
template <class T>
concept Pair = requires(T& t) {
    t.first, t.second;
};

namespace detail {
// Stands in for a field of whatever type. The conversion has no body, because it is used only in
// expressions that are checked and never run.
struct Anything {
    template <class T>
    operator T() const;
};
// Tries to brace-initialize T with one more Anything each time until that no longer compiles. A
// struct of three fields accepts three and refuses a fourth, so the answer is 3. A bare array
// would take one for each of its elements and spoil the count.
template <class T, class... Given>
constexpr size_t countFields() {
    if constexpr (requires { T{Given{}..., Anything{}}; }) return countFields<T, Given..., Anything>();
    else return sizeof...(Given);
}
}  // namespace detail

/// The fields of a plain struct, up to sixteen; none of them std::optional or a bare array.
auto fieldsOf(auto& s) {
    constexpr size_t count = detail::countFields<std::remove_cvref_t<decltype(s)>>();
    static_assert(count <= 16, "put some of the fields into a struct of their own");
// A structured binding has to name exactly as many fields as there are, hence one line per count.
// The tie holds references, so read can fill the struct through it.
#define FIELDS(n, ...)                \
    if constexpr (count == n) {       \
        auto& [__VA_ARGS__] = s;      \
        return std::tie(__VA_ARGS__); \
    }
    if constexpr (count == 0) return std::tuple<>();
    FIELDS(1, a)
    FIELDS(2, a, b)
    FIELDS(3, a, b, c)
    FIELDS(4, a, b, c, d)
    FIELDS(5, a, b, c, d, e)
    FIELDS(6, a, b, c, d, e, f)
    FIELDS(7, a, b, c, d, e, f, g)
    FIELDS(8, a, b, c, d, e, f, g, h)
    FIELDS(9, a, b, c, d, e, f, g, h, i)
    FIELDS(10, a, b, c, d, e, f, g, h, i, j)
    FIELDS(11, a, b, c, d, e, f, g, h, i, j, k)
    FIELDS(12, a, b, c, d, e, f, g, h, i, j, k, l)
    FIELDS(13, a, b, c, d, e, f, g, h, i, j, k, l, m)
    FIELDS(14, a, b, c, d, e, f, g, h, i, j, k, l, m, n)
    FIELDS(15, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o)
    FIELDS(16, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p)
#undef FIELDS
}

template <class T>
std::string write(const T& value) {
    std::string out;
    if constexpr (std::integral<T> || std::is_enum_v<T>) {
        // Each integer takes eight bytes whatever its type, so an int may later become an int64_t.
        // Negative ones are sign-extended: -3 comes back as -3 in either width.
        out = number(uint64_t(value), 8);
    } else if constexpr (std::floating_point<T>) {
        out = std::to_string(value);
    } else if constexpr (std::same_as<T, std::string>) {
        out = value;
    } else if constexpr (Record<T>) {
        // Fields that equal those of a fresh T are left out. Their value is therefore whatever the
        // default is at the time of reading.
        static const T fresh{};
        T::eachField([&](std::string_view name, auto member) {
            if (value.*member == fresh.*member) return;
            add(out, name);
            add(out, write(value.*member));
        });
    } else if constexpr (ListLike<T>) {
        for (const auto& entry : value) add(out, write(std::remove_cvref_t<decltype(entry)>(entry)));
    } else if constexpr (Optional<T>) {
        // Nothing at all means empty. An optional that holds an empty string still writes its four
        // bytes of length, so the two stay apart.
        if (value) add(out, write(*value));
    } else if constexpr (Pair<T>) {
        add(out, write(value.first)), add(out, write(value.second));
    } else {
        std::apply([&](auto&... field) { (add(out, write(field)), ...); }, fieldsOf(value));
    }
    return out;
}

template <class T>
void read(std::string_view bytes, T& value) {
    if constexpr (std::integral<T> || std::is_enum_v<T>) {
        value = T(takeNumber(bytes, 8));
    } else if constexpr (std::floating_point<T>) {
        value = T(std::atof(std::string(bytes).c_str()));
    } else if constexpr (std::same_as<T, std::string>) {
        value = bytes;
    } else if constexpr (Record<T>) {
        // Fields not named in the bytes are left alone and not reset, so `value` should be fresh.
        // A name that no field has matches nothing, and its piece is dropped.
        while (!bytes.empty()) {
            const std::string_view name = take(bytes), piece = take(bytes);
            T::eachField([&](std::string_view field, auto member) {
                if (field == name) read(piece, value.*member);
            });
        }
    } else if constexpr (requires { std::tuple_size<T>::value, value.fill({}); }) {
        // An array can be neither cleared nor grown, so it is handled before the lists. Entries
        // for which there are no bytes keep what they hold.
        for (auto& entry : value)
            if (!bytes.empty()) read(take(bytes), entry);
    } else if constexpr (MapLike<T>) {
        value.clear();
        while (!bytes.empty()) {
            // The map's own value_type has a const key, which could not be read into. If a key
            // comes twice, insert keeps the first.
            std::pair<typename T::key_type, typename T::mapped_type> entry{};
            read(take(bytes), entry);
            value.insert(std::move(entry));
        }
    } else if constexpr (ListLike<T>) {
        value.clear();
        while (!bytes.empty()) {
            typename T::value_type entry{};
            read(take(bytes), entry);
            // Insertion at the end appends to a vector and is merely a hint to a set, so one line
            // serves both.
            value.insert(value.end(), std::move(entry));
        }
    } else if constexpr (Optional<T>) {
        value.reset();
        if (!bytes.empty()) read(take(bytes), value.emplace());
    } else if constexpr (Pair<T>) {
        read(take(bytes), value.first), read(take(bytes), value.second);
    } else {
        std::apply(
            [&](auto&... field) {
                const auto one = [&](auto& f) {
                    // When the pieces run out, the remaining fields keep their defaults. That
                    // works only if new fields are put last, since pieces are matched by place.
                    if (!bytes.empty()) read(take(bytes), f);
                };
                (one(field), ...);
            },
            fieldsOf(value));
    }
}

}  // namespace keep
