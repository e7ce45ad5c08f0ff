/*
 * Turns one tab-separated table row into typed values. Each read() takes its cell from next(), so
 * calls must follow the order of the columns. Numbers and truth values go through number() and
 * mark(). A badly written cell doesn't stop the reading: it clears fits_, which nothing sets
 * again, so one look at fits() after the last read judges the whole row. Nested lists go to
 * parseCellLiteral(), whose Parser eats the text from the front and calls itself for lists within
 * lists.
 */
#include "gamecore/config/Cells.h"

#include <charconv>
#include <cstring>

// Bounds the recursion of Parser::value(): sixteen lists within one another still parse, a
// seventeenth makes the whole text fail.
static constexpr int kDeepest = 16;

std::string_view Cells::next() {
    const char* tab = static_cast<const char*>(std::memchr(rest_.data(), '\t', rest_.size()));
    const size_t length = tab ? size_t(tab - rest_.data()) : rest_.size();
    const std::string_view cell = rest_.substr(0, length);
    // The last cell has no tab behind it, so length + 1 would overrun. A row that has run out goes
    // on giving empty cells.
    rest_.remove_prefix(std::min(length + 1, rest_.size()));
    return cell;
}

static std::string_view trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(' ');
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}
/// Nothing reads as 0, "+7" as 7.
template <class T>
void Cells::number(std::string_view cell, T& out) {
    cell = trimmed(cell);
    // from_chars takes no plus sign. "+-7" keeps its plus and so fails, instead of reading as -7.
    if (cell.size() > 1 && cell[0] == '+' && cell[1] != '-') cell.remove_prefix(1);
    // from_chars leaves `out` alone when it finds no number, so the 0 must be there first. "12x"
    // gives 12, but clears fits_.
    out = 0;
    const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), out);
    if (!cell.empty() && (error != std::errc() || end != cell.data() + cell.size())) fits_ = false;
}
void Cells::mark(std::string_view cell, bool& out) {
    cell = trimmed(cell);
    out = cell == "1" || cell == "true";
    if (!out && !cell.empty() && cell != "0" && cell != "false") fits_ = false;
}
/// Calls `each` for the pieces between "|" or ",".
template <class Each>
static void pieces(std::string_view cell, std::string_view at, Each each) {
    // A separator at the end adds no piece, a doubled one gives an empty piece: "5||6|" yields
    // "5", "" and "6".
    while (!cell.empty()) {
        const size_t end = cell.find_first_of(at);
        each(cell.substr(0, end));
        cell = end == cell.npos ? std::string_view() : cell.substr(end + 1);
    }
}
/// Tables write "id,count|id,count" and "id|count,id|count": what comes first stands within the entries.
static std::pair<char, std::string_view> separators(std::string_view cell) {
    const size_t first = cell.find_first_of(",|");
    return first != cell.npos && cell[first] == '|' ? std::pair('|', ",") : std::pair(',', "|");
}

void Cells::read(int32_t& out) { number(next(), out); }
void Cells::read(int64_t& out) { number(next(), out); }
void Cells::read(double& out) { number(next(), out); }
void Cells::read(bool& out) { mark(next(), out); }
// Adds to what the list already holds, as the reads of the other lists do.
void Cells::read(std::vector<int32_t>& out) {
    pieces(next(), "|,", [&](std::string_view p) { number(p, out.emplace_back()); });
}
void Cells::read(std::vector<std::string_view>& out) {
    pieces(next(), "|", [&](std::string_view p) { out.push_back(p); });
}
void Cells::read(std::vector<IdCount>& out) {
    const std::string_view cell = next();
    // A lone "0" means no entries, not one entry with id 0.
    if (trimmed(cell) == "0") return;
    const auto [within, between] = separators(cell);
    pieces(cell, between, [&](std::string_view p) {
        const size_t at = p.find(within);
        number(p.substr(0, at), out.emplace_back().id);
        // "5" without a separator keeps the count of 1 that IdCount starts with.
        if (at != p.npos) number(p.substr(at + 1), out.back().count);
    });
}
void Cells::read(PerClass& out) {
    std::vector<int32_t> values;
    pieces(next(), "|,", [&](std::string_view p) { number(p, values.emplace_back()); });
    // The last value fills the places that are left: "10|12" becomes 10, 12, 12.
    for (size_t i = 0; i < 3; ++i) out.values[i] = values.empty() ? 0 : values[std::min(i, values.size() - 1)];
}
void Cells::read(TimeOfDay& out) {
    out.seconds = 0;
    // "9:20:00" adds up to 9 * 3600 + 20 * 60 + 0 = 33600. After the seconds `unit` is 0, so
    // further pieces add nothing.
    int32_t unit = 3600;
    pieces(next(), ":", [&](std::string_view p) {
        int32_t value = 0;
        number(p, value);
        out.seconds += value * unit;
        unit /= 60;
    });
    if (out.seconds < 0 || out.seconds > 24 * 3600) fits_ = false;
}
void Cells::read(ServerDays& out) {
    std::string_view cell = trimmed(next());
    if (cell.starts_with('{') && cell.ends_with('}')) cell = cell.substr(1, cell.size() - 2);
    std::vector<int32_t> days;
    pieces(cell, "|,", [&](std::string_view p) { number(p, days.emplace_back()); });
    if (days.empty()) days = {0};
    // One day alone is both ends: "14" becomes 14 to 14, "-1" becomes -1 to -1.
    out = {days[0], days.back()};
    if (days.size() > 2 || out.first < -1 || out.last < out.first) fits_ = false;
}

void Cells::reward(std::string_view cell, char at, std::vector<Reward>& out) {
    Reward reward;
    int place = 0;
    pieces(cell, std::string_view(&at, 1), [&](std::string_view p) {
        if (place == 0) number(p, reward.id);
        else if (place == 1) number(p, reward.count);
        else if (place == 2) mark(p, reward.boundMark.emplace());
        ++place;  // some lists go on with a weight, which is the server's
    });
    // Entries whose id reads as 0, such as empty ones, are dropped without clearing fits_.
    if (reward.id) out.push_back(reward);
}
void Cells::read(std::vector<Reward>& out) {
    std::string_view cell = next();
    if (cell.find('{') == cell.npos) {
        const auto [within, between] = separators(cell);
        pieces(cell, between, [&, at = within](std::string_view p) { reward(p, at, out); });
        return;
    }
    // Only what stands in braces is read, so the commas and square brackets around them fall away.
    // A brace that is never closed ends the reading; the rewards before it stay in `out`.
    for (size_t open = 0; (open = cell.find('{')) != cell.npos;) {
        const size_t close = cell.find('}', open);
        if (close == cell.npos) return void(fits_ = false);
        reward(cell.substr(open + 1, close - open - 1), ',', out);
        cell.remove_prefix(close + 1);
    }
}
void Cells::read(CellLiteral& out) {
    // tables also write "[…]" and bare lists "{…},{…}"
    std::string text(next());
    if (text.empty()) return;
    if (text.starts_with('[') && text.ends_with(']')) text.front() = '{', text.back() = '}';
    auto value = parseCellLiteral(text);
    // "{1},{2}" fails at first, since text is left after "{1}"; within added braces it parses as
    // one list of two. The added pair counts towards kDeepest.
    if (!value) value = parseCellLiteral("{" + text + "}");
    if (!value) fits_ = false;
    out = value.value_or(CellLiteral{});
}

const CellLiteral& CellLiteral::operator[](size_t i) const {
    // One shared empty value, so that a chain such as value[1][0] still works when the outer list
    // is too short.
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
    // Takes one value off the front of `rest`. After a false, `rest`, `depth` and `out` are left
    // half done, so the whole parse must be given up.
    bool value(CellLiteral& out) {
        blanks();
        if (take('{')) {
            if (++depth > kDeepest) return false;
            out.kind = CellLiteral::Kind::List;
            while (!take('}')) {
                if (!value(out.list.emplace_back())) return false;
                // A comma before the closing brace passes, so "{1,2,}" has two members, while "{1
                // 2}" fails.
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
        // A dot belongs to the number only with a digit behind it. "1." and "1e5" leave text over,
        // which makes the parse fail.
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
