/*
 * Turns the server's reply into a sorted list and keeps the current one for the whole login.
 * ServerList::parse reads JSON or a binary form into Raw, draws the recommended server, drops
 * entries meant for another client version and puts the newest first. setCurrent stores the result
 * and also files each entry by name; whyClosed and openingDay look there, so they still know
 * servers of earlier lists.
 */
#include "gamecore/modules/login/ServerList.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/util/Text.h"

namespace {

struct Weight {
    std::string name;
    double rate;
};
struct Raw {
    std::vector<std::pair<ServerEntry, std::string>> servers;  // with the client version each is meant for
    std::vector<Weight> recommended;
    // The JSON form leaves maintainText empty; only the binary one fills it.
    std::string standard, maintainText;
};

/// Texts with a 16-bit length in front; `ok` turns false when one does not fit into what is left.
struct Reader {
    // A view into the reply, which must live as long as the reader. After the first failure
    // number() gives 0 and text() nothing, so callers may read on and check `ok` once at the end.
    std::string_view rest;
    bool ok = true;
    size_t number() {
        if (!ok || rest.size() < 2) return ok = false, 0;
        // High byte first: 0x01 0x2C is 300. Without the casts a byte from 0x80 on could turn
        // negative where char is signed.
        const size_t n = uint8_t(rest[0]) << 8 | uint8_t(rest[1]);
        rest.remove_prefix(2);
        return n;
    }
    std::string text() {
        const size_t n = number();
        if (!ok || n > rest.size()) return ok = false, std::string();
        std::string out(rest.substr(0, n));
        rest.remove_prefix(n);
        return out;
    }
};

std::optional<Raw> parseServerListBinary(std::string_view reply) {
    Reader in{reply};
    Raw out;
    // Testing `ok` ends the loop at the first gap instead of adding empty entries up to the
    // announced count.
    for (size_t n = in.number(); in.ok && n > 0; --n) {
        std::string name = in.text();
        out.recommended.push_back({std::move(name), std::atof(in.text().c_str())});
    }
    out.standard = in.text();
    const size_t count = in.number();
    out.maintainText = in.text();
    for (size_t n = count; in.ok && n > 0; --n) {
        // Braces evaluate from left to right, so the five reads follow the order of the fields.
        // Round brackets would not promise that.
        ServerEntry s{in.text(), in.text(), in.text(), in.text(), in.text()};
        std::string version = in.text();
        // Each server has a seventh text. It is not used, but must be read so that the next server
        // starts at the right place.
        in.text();
        out.servers.emplace_back(std::move(s), std::move(version));
    }
    if (!in.ok) return {};
    return out;
}

std::optional<Raw> parseJson(std::string_view reply) {
    using Json = nlohmann::ordered_json;
    constexpr int kDeepest = 3;  // the fields of a server; what is nested further may be nested without end
    // The root counts as depth 0, "list" as 1, a server as 2 and its fields as 3. The last
    // argument turns exceptions off: broken text gives a discarded value, which fails the test for
    // an object.
    const Json json = Json::parse(
        reply, [](int depth, auto, auto&) { return depth <= kDeepest; }, false);
    if (!json.is_object()) return {};
    // ports and versions come as numbers or as texts
    const auto text = [](const Json& in, const char* key) {
        // The number 8080 becomes "8080". What is absent, null or nested becomes an empty text.
        const auto it = in.find(key);
        if (it == in.end() || it->is_null()) return std::string();
        if (it->is_string()) return it->get<std::string>();
        return it->is_structured() ? std::string() : it->dump();
    };
    Raw out{.standard = text(json, "default")};
    if (const auto list = json.find("list"); list != json.end() && list->is_object())
        for (const auto& [name, s] : list->items())
            if (s.is_object())
                out.servers.emplace_back(
                    ServerEntry{name, text(s, "ip"), text(s, "port"), text(s, "status"), text(s, "time")},
                    text(s, "clientver"));
    if (const auto weights = json.find("weight"); weights != json.end() && weights->is_object())
        for (const auto& [name, weight] : weights->items())
            out.recommended.push_back({name, weight.is_number() ? weight.get<double>() : 0});
    return out;
}

/// The weights are per cent; the rest of them belongs to the default.
std::string pickRecommendedServer(const Raw& raw, double drawn) {
    // Each weight takes the next stretch: with 30 and 20, a draw of 45 lies in 30 to 50 and picks
    // the second, while 80 lies past both and picks the default. A draw right on a border goes to
    // the earlier one.
    double low = 0;
    for (const Weight& w : raw.recommended) {
        if (drawn >= low && drawn <= low + w.rate) return w.name;
        low += w.rate;
    }
    return raw.standard;
}

/// The third and fourth part of a version count.
long clientNumber(std::string_view version) {
    int a, b, c, d;
    return std::sscanf(std::string(version).c_str(), "%d.%d.%d.%d", &a, &b, &c, &d) == 4 ? c * 1'000'000L + d : 0;
}

}  // namespace

const ServerEntry* ServerList::find(std::string_view name) const {
    const auto it = std::find_if(servers.begin(), servers.end(), [&](auto& s) { return s.name == name; });
    return it == servers.end() ? nullptr : &*it;
}

std::optional<ServerList> ServerList::parse(std::string_view reply, std::string_view clientVersion,
                                            const std::function<double()>& draw) {
    std::string_view text = reply;
    if (text.starts_with("\ufeff")) text.remove_prefix(3);
    text = trimmed(text);
    // The binary form gets the untouched reply, since trimming could take away bytes that belong
    // to a length or a text.
    auto raw = text.starts_with('{') ? parseJson(text) : parseServerListBinary(reply);
    if (!raw) return {};
    ServerList out{.suggested = pickRecommendedServer(*raw, draw()),
                   .maintainText = Endpoint::unescapedHtml(raw->maintainText)};
    const long client = clientNumber(clientVersion);
    for (auto& [server, version] : raw->servers) {
        const long meant = std::atol(version.c_str());
        // Versions less than 20 apart still match: for client 3000045 an entry for 3000064 stays
        // and one for 3000065 goes. A 0 on either side lets the entry through.
        if (meant != 0 && client != 0 && std::labs(meant - client) >= 20) continue;
        // Sorts behind each time that begins with a later digit, and is too short for openingDay
        // to make a day of it.
        if (server.time.empty()) server.time = '0';
        out.servers.push_back(std::move(server));
    }
    // A list that is returned has at least one server, which the front() below needs.
    if (out.servers.empty()) return {};
    std::stable_sort(out.servers.begin(), out.servers.end(), [](auto& a, auto& b) { return a.time > b.time; });
    // The recommended server may have been dropped above or never been in the list; then the
    // newest takes its place.
    if (!out.find(out.suggested)) out.suggested = out.servers.front().name;
    return out;
}

namespace {
struct Known {
    ServerList current;
    // Only ever added to or overwritten, so it may hold more than `current`. std::less<> allows
    // looking up by string_view without making a string.
    std::map<std::string, ServerEntry, std::less<>> byName;
};
}  // namespace

const ServerList& ServerList::getCurrent() { return singleton<Known>().current; }
void ServerList::setCurrent(ServerList list) {
    // A reply without such a text leaves the former one in force.
    if (!list.maintainText.empty()) DataGlobal().server_maintain_str = list.maintainText;
    // Must come before the move below, which empties `list`.
    for (const ServerEntry& server : list.servers) singleton<Known>().byName[server.name] = server;
    singleton<Known>().current = std::move(list);
}

const std::map<std::string, ServerEntry, std::less<>>& serverlist() { return singleton<Known>().byName; }

// An empty result means that he may enter. An unknown name is refused before isNeedConsiderStatus
// is asked; for known ones that switch lifts both status "1" and "2".
std::string whyClosed(std::string_view name, bool inShort) {
    const auto it = serverlist().find(name);
    if (it == serverlist().end()) return DataGlobal().server_maintain_str;
    if (LoginController::isNeedConsiderStatus()) return {};
    if (it->second.status == "1") return DataGlobal().server_maintain_str;
    if (it->second.status != "2") return {};
    int year, month, day, hour, minute, second;
    // "2024-05-01 10:00:00" gives 2024年5月1日10时0分开服. At least one character that is no digit must
    // part day and hour, and the seconds must be there although they are not shown; otherwise the
    // short text is used.
    if (inShort || std::sscanf(it->second.time.c_str(), "%4d-%2d-%2d%*[^0-9]%2d:%2d:%2d", &year, &month, &day, &hour,
                               &minute, &second) != 6)
        return "服务器尚未开启";
    char text[64];
    std::snprintf(text, sizeof text, "%d年%d月%d日%d时%d分开服", year, month, day, hour, minute);
    return text;
}

std::string openingDay(const ServerEntry& server) {
    const auto record = serverlist().find(server.name);
    const std::string& time = record == serverlist().end() ? server.time : record->second.time;
    // Cuts by position: "2024-05-01" gives 05月01日. Shorter times, such as the "0" from parse(),
    // give nothing.
    return time.size() < 10 ? std::string() : time.substr(5, 2) + "月" + time.substr(8, 2) + "日";
}

int serverNumber(std::string_view name) {
    // Strings all digits together, so "S12-3" gives 123, and a name without digits gives 0. The
    // limit stops at 999999999 at most, which still fits into an int.
    int64_t number = 0;
    for (const char c : name)
        if (c >= '0' && c <= '9' && number < 100'000'000) number = number * 10 + (c - '0');
    return int(number);
}
