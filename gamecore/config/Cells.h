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

private:
    std::string_view next();
    std::string_view rest_;
};
