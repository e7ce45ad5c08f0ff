#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// "2000179,1|21000116,20": items or attributes with a number each.
struct IdCount {
    int32_t id = 0;
    int64_t count = 1;
    bool operator==(const IdCount&) const = default;
};

/// What a table gives away.
struct Reward {
    int32_t id = 0;
    int64_t count = 1;
    std::optional<bool> boundMark;  // nothing: as the item's own row says
    bool isBound() const;
    bool operator==(const Reward&) const = default;
};

/// "9:20:00" as seconds since midnight.
struct TimeOfDay {
    int32_t seconds = 0;
    constexpr operator int32_t() const { return seconds; }
};

/// Days since the server opened, both included: "14|16"; "-1" is for merged servers, "0" or nothing for all.
struct ServerDays {
    static constexpr int32_t kNoEnd = 999999;
    int32_t first = 0, last = 0;
    bool isAlways() const { return first == 0 && last == 0; }
    /// A merged server is past all days, so only windows without an end hold there.
    bool holds(int day, bool isMerged) const {
        if (isAlways()) return true;
        return isMerged ? first < 0 || last >= kNoEnd : first >= 0 && first <= day && day <= last;
    }
};

/// A list literal of a cell, "{2001,{3,4}}": numbers, truth values and lists within lists. Words hold nothing but keep
/// their place. Never evaluated.
struct CellLiteral {
    enum class Kind : uint8_t { Nothing, Number, Bool, List };
    Kind kind = Kind::Nothing;
    double number = 0;
    std::vector<CellLiteral> list;

    size_t size() const { return list.size(); }
    const CellLiteral& operator[](size_t i) const;  // from 0; nothing beyond the end
    int64_t integer() const { return int64_t(number); }
    explicit operator bool() const { return kind != Kind::Nothing; }
};
/// Nothing when the text is not a literal, or nests deeper than any table does.
std::optional<CellLiteral> parseCellLiteral(std::string_view text);

/// One value for each class, or one for all: "10|12|11" or "10".
struct PerClass {
    std::array<int32_t, 3> values{};
    int32_t operator[](int category) const { return category >= 1 && category <= 3 ? values[size_t(category) - 1] : 0; }
};

/// The cells of one row, read from left to right.
class Cells {
public:
    explicit Cells(std::string_view row) : rest_(row) {}
    void read(int32_t& out);
    void read(int64_t& out);
    void read(double& out);
    void read(bool& out);
    void read(std::string_view& out) { out = next(); }
    void read(std::vector<int32_t>& out);
    void read(std::vector<std::string_view>& out);
    void read(std::vector<IdCount>& out);
    void read(CellLiteral& out);
    void read(PerClass& out);
    void read(TimeOfDay& out);
    void read(ServerDays& out);
    /// Item, count and bound mark, in any of the ways in which tables write them:
    ///     5|2    5,2|6,1    5|2,6|1    5|2|1,6|1|0    5,2,true|6,1,false    {5,2},{6,1,0}    [{5,2,true}]
    void read(std::vector<Reward>& out);
    /// Whether every cell so far was written as its type asks.
    bool fits() const { return fits_; }

private:
    std::string_view next();
    template <class T>
    void number(std::string_view cell, T& out);
    void mark(std::string_view cell, bool& out);
    void reward(std::string_view cell, char at, std::vector<Reward>& out);

    std::string_view rest_;
    bool fits_ = true;
};
