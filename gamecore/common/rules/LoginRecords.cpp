/*
 * Keeps small lists and marks as text in Settings. The servers and the heroes are rows in one text
 * each: saving reads them all, drops the row of that server, adds the new one and writes
 * everything back, so a server has one row. The account names lie under ten numbered keys instead.
 * A mark for a prompt has role, tag and money in its key, and the day and the highest price in its
 * value; it runs out by comparison with today, not by removal.
 */
#include "gamecore/common/rules/LoginRecords.h"

#include <cstdlib>

#include "engine/app/Clock.h"
#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"

namespace GameUtil {

namespace {
constexpr const char* kServers = "lastLoginServerInfo";
constexpr const char* kHeroes = "allLoginServerHeroInfo";
constexpr int kNames = 10;
std::string nameKey(int number) { return "name_" + std::to_string(number); }
using Rows = std::vector<std::vector<std::string>>;

// Rows are joined by ";", their fields by "#"; a name may hold both.
std::string escaped(std::string_view text) {
    // "%" is replaced as well, or a name holding "%23" would come back with "#".
    std::string out;
    for (const char c : text) {
        if (c == '%') out += "%25";
        else if (c == '#') out += "%23";
        else if (c == ';') out += "%3B";
        else out += c;
    }
    return out;
}
std::string unescaped(std::string_view text) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        // Near the end this is shorter than three characters and matches nothing; an unknown code
        // stays as it is.
        const std::string_view code = text.substr(i, 3);
        const char c = code == "%25" ? '%' : code == "%23" ? '#' : code == "%3B" ? ';' : 0;
        out += c ? c : text[i];
        if (c) i += 2;
    }
    return out;
}

Rows read(const char* key) {
    const std::string text = Settings::getText(key);
    Rows rows;
    if (text.empty()) return rows;
    rows.emplace_back(1);
    std::string field;
    // The added ";" ends the last field like any other: "a#1;b" gives {a, 1} and {b}. It also
    // starts one row too many, removed below.
    for (const char c : text + ";") {
        if (c != '#' && c != ';') {
            field += c;
            continue;
        }
        // Unescaped after the split, so that a "#" in a name does not divide it. Each row has at
        // least one field, which the uses of row[0] rely on.
        rows.back().back() = unescaped(std::exchange(field, {}));
        if (c == '#') rows.back().emplace_back();
        else rows.emplace_back(1);
    }
    rows.pop_back();
    return rows;
}
void write(const char* key, const Rows& rows) {
    std::string text;
    for (auto& row : rows) {
        if (!text.empty()) text += ';';
        for (size_t i = 0; i < row.size(); ++i) text += (i ? "#" : "") + escaped(row[i]);
    }
    Settings::setText(key, text);
}
void removeServer(Rows& rows, const std::string& name) {
    std::erase_if(rows, [&](auto& row) { return row[0] == name; });
}

std::string markKey(std::string_view tag, std::string_view money) {
    return std::to_string(DataGlobal().myId).append("dontShowAgain").append(tag).append(money);
}
std::string today() {
    const auto d = localTime(Clock::unixTime());
    char text[16];
    std::strftime(text, sizeof text, "%Y%m%d", &d);
    return text;
}
/// What a question says that it costs: the first sum of some money in it.
struct Price {
    int64_t amount = 0;
    std::string_view money;
    static Price in(std::string_view question);
};
Price Price::in(std::string_view question) {
    std::string text;
    // Tags go first, or digits in a colour or size would be taken for a sum. The flag is set
    // before a character is copied and cleared after, so both brackets vanish.
    for (bool isMarkup = false; const char c : question) {
        isMarkup |= c == '<';
        if (!isMarkup) text += c;
        isMarkup &= c != '>';
    }
    constexpr const char* kDigits = "0123456789";
    // A number with no money behind it is passed over: in "3次50元宝" the price is 50.
    for (size_t at = text.find_first_of(kDigits), end; at != text.npos; at = text.find_first_of(kDigits, end)) {
        end = std::min(text.find_first_not_of(kDigits, at), text.size());
        std::string_view rest = std::string_view(text).substr(end);
        const auto skip = [&rest](std::string_view word) {
            const bool isThere = rest.starts_with(word);
            if (isThere) rest.remove_prefix(word.size());
            return isThere;
        };
        // "5万绑定元宝" gives an amount of 50000.
        const int64_t amount = std::atoll(text.c_str() + at) * (skip("万") ? 10000 : 1);
        // Bound and unbound sums count as the same money, so they share a mark.
        for (const char* word : {"点", "不绑定", "绑定"}) skip(word);
        for (const std::string_view money : {"元宝", "金币", "贡献", "积分"})
            if (skip(money)) return {amount, money};
    }
    return {};
}

}  // namespace

std::vector<std::string> getRecentServers() {
    std::vector<std::string> names;
    for (auto& row : read(kServers)) names.push_back(row[0]);
    return names;
}
void saveCurrServerToRecentList(const std::string& name) {
    Rows rows = read(kServers);
    removeServer(rows, name);
    rows.insert(rows.begin(), {name});
    write(kServers, rows);
}
void clearLastLoginServerList() { write(kServers, {}); }

std::vector<HeroRecord> getAllServerHeroInfo() {
    std::vector<HeroRecord> heroes;
    for (auto& row : read(kHeroes))
        if (row.size() >= 3) heroes.push_back({row[0], std::atoi(row[1].c_str()), std::atoi(row[2].c_str())});
    return heroes;
}
void saveCurrHeroInfoToRecord(const std::string& name, int category, int level) {
    Rows rows = read(kHeroes);
    removeServer(rows, name);
    rows.push_back({name, std::to_string(category), std::to_string(level)});
    write(kHeroes, rows);
}
void clearAllServerHeroInfo() { write(kHeroes, {}); }

std::vector<std::string> getLoginNames() {
    std::vector<std::string> names;
    for (int i = 1; i <= kNames; ++i)
        if (std::string name = Settings::getText(nameKey(i)); !name.empty()) names.push_back(std::move(name));
    return names;
}
std::string getLastLoginName() {
    const std::string last = Settings::getText("lastLoginName");
    const auto names = getLoginNames();
    return last.empty() && !names.empty() ? names.back() : last;
}
void setLastLoginName(const std::string& account) {
    Settings::setText("lastLoginName", account);
    if (!GameGlobal().isDebug) return;
    auto names = getLoginNames();
    std::erase(names, account);
    // The account was taken out first, so entering again with a known one pushes nobody out of a
    // full list.
    if (names.size() == kNames) names.erase(names.begin());
    names.push_back(account);
    for (size_t i = 0; i < names.size(); ++i) Settings::setText(nameKey(int(i) + 1), names[i]);
}

bool isMarkedToday(std::string_view tag, std::string_view question) {
    const Price price = Price::in(question);
    const std::string mark = Settings::getText(markKey(tag, price.money)), day = today();
    // With a mark up to 500, a question for 300 is covered and one for 600 is asked again. A mark
    // without a price reads as 0, and "null" begins with no day.
    return mark.starts_with(day) && std::atoll(mark.c_str() + day.size()) >= price.amount;
}
void setAlertTag(std::string_view tag, bool marked, std::string_view question) {
    const Price price = Price::in(question);
    const std::string upTo = price.amount ? " " + std::to_string(price.amount) : "";
    Settings::setText(markKey(tag, price.money), marked ? today() + upTo : "null");
}
bool getDontShowAgain(std::string_view tag) {
    // Tested before it is marked, or the first question of the day would already be held back.
    if (isMarkedToday(tag)) return true;
    setAlertTag(tag);
    Settings::flush();
    return false;
}

}  // namespace GameUtil
