#include "gamecore/config/Cells.h"

#include <charconv>
#include <cstring>

static constexpr int kDeepest = 16;

std::string_view Cells::next() {
    const char* tab = static_cast<const char*>(std::memchr(rest_.data(), '\t', rest_.size()));
    const size_t length = tab ? size_t(tab - rest_.data()) : rest_.size();
    const std::string_view cell = rest_.substr(0, length);
    rest_.remove_prefix(std::min(length + 1, rest_.size()));
    return cell;
}

template <class T>
static void number(std::string_view cell, T& out) {
    out = 0;
    std::from_chars(cell.data(), cell.data() + cell.size(), out);
}
/// Calls `each` for the pieces between "|" or ",".
template <class Each>
static void pieces(std::string_view cell, const char* at, Each each) {
    while (!cell.empty()) {
        const size_t end = cell.find_first_of(at);
        each(cell.substr(0, end));
        cell = end == cell.npos ? std::string_view() : cell.substr(end + 1);
    }
}

void Cells::read(int32_t& out) { number(next(), out); }
void Cells::read(int64_t& out) { number(next(), out); }
void Cells::read(double& out) { number(next(), out); }
void Cells::read(bool& out) {
    const std::string_view cell = next();
    out = cell == "1" || cell == "true";
}
void Cells::read(std::vector<int32_t>& out) {
    pieces(next(), "|,", [&](std::string_view p) { number(p, out.emplace_back()); });
}
void Cells::read(std::vector<std::string_view>& out) {
    pieces(next(), "|", [&](std::string_view p) { out.push_back(p); });
}
void Cells::read(std::vector<IdCount>& out) {
    const std::string_view cell = next();
    // "id|count" without a comma is one pair
    if (cell.find(',') == cell.npos && cell.find('|') != cell.npos) {
        number(cell.substr(0, cell.find('|')), out.emplace_back().id);
        number(cell.substr(cell.find('|') + 1), out.back().count);
        return;
    }
    pieces(cell, "|", [&](std::string_view p) {
        const size_t comma = p.find(',');
        number(p.substr(0, comma), out.emplace_back().id);
        if (comma != p.npos) number(p.substr(comma + 1), out.back().count);
    });
}
void Cells::read(PerClass& out) {
    std::vector<int32_t> values;
    pieces(next(), "|,", [&](std::string_view p) { number(p, values.emplace_back()); });
    for (size_t i = 0; i < 3; ++i) out.values[i] = values.empty() ? 0 : values[std::min(i, values.size() - 1)];
}
void Cells::read(CellLiteral& out) {
    // tables also write "[…]" and bare lists "{…},{…}"
    std::string text(next());
    if (text.empty()) return;
    if (text.starts_with('[') && text.ends_with(']')) text.front() = '{', text.back() = '}';
    auto value = parseCellLiteral(text);
    if (!value) value = parseCellLiteral("{" + text + "}");
    out = value.value_or(CellLiteral{});
}

const CellLiteral& CellLiteral::operator[](size_t i) const {
    static const CellLiteral nothing;
    return i < list.size() ? list[i] : nothing;
}

namespace {
struct Parser {
    std::string_view rest;
    int depth = 0;

    void blanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }
    bool take(char c) {
        blanks();
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }
    bool value(CellLiteral& out) {
        blanks();
        if (take('{')) {
            if (++depth > kDeepest) return false;
            out.kind = CellLiteral::Kind::List;
            while (!take('}')) {
                if (!value(out.list.emplace_back())) return false;
                if (!take(',') && !rest.starts_with('}')) return false;
            }
            --depth;
            return true;
        }
        const auto letter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; };
        const auto digit = [](char c) { return c >= '0' && c <= '9'; };
        size_t n = 0;
        if (!rest.empty() && letter(rest[0])) {
            while (n < rest.size() && (letter(rest[n]) || digit(rest[n]))) ++n;
            const std::string_view word = rest.substr(0, n);
            if (word == "true" || word == "false") out.kind = CellLiteral::Kind::Bool, out.number = word == "true";
            rest.remove_prefix(n);
            return true;
        }
        if (n < rest.size() && rest[n] == '-') ++n;
        const size_t first = n;
        while (n < rest.size() && digit(rest[n])) ++n;
        if (n == first) return false;
        if (n + 1 < rest.size() && rest[n] == '.' && digit(rest[n + 1]))
            for (++n; n < rest.size() && digit(rest[n]);) ++n;
        out.kind = CellLiteral::Kind::Number;
        std::from_chars(rest.data(), rest.data() + n, out.number);
        rest.remove_prefix(n);
        return true;
    }
};
}  // namespace

std::optional<CellLiteral> parseCellLiteral(std::string_view text) {
    Parser p{text};
    CellLiteral value;
    if (!p.value(value)) return {};
    p.blanks();
    return p.rest.empty() ? std::optional(std::move(value)) : std::nullopt;
}
