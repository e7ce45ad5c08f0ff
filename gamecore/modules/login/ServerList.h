#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// One game server. Status: "1" under maintenance, "2" not open yet, anything else open. Time: "2026-03-05 08:00:00".
struct ServerEntry {
    std::string name, ip, port, status, time = "0";
    bool operator==(const ServerEntry&) const = default;
};

/// What the web endpoint told about the servers of this edition.
struct ServerList {
    std::vector<ServerEntry> servers;  // that suit this client, the newest first
    std::string suggested;             // drawn by weight, or the endpoint's default
    std::string maintainText;          // empty: keep the old one

    const ServerEntry* find(std::string_view name) const;
    /// From now on the login screen and the server window show it.
    static void setCurrent(ServerList list);
    static const ServerList& getCurrent();
    /// In either form, a JSON object or the compact one. Nothing when it is cut short, damaged or lists no server.
    /// `draw` gives a number from 0 to 100.
    static std::optional<ServerList> parse(std::string_view reply, std::string_view clientVersion,
                                           const std::function<double()>& draw);
};

/// Everything that any list of this run told, by name. Status and time are always read here: an entry may be older.
const std::map<std::string, ServerEntry, std::less<>>& serverlist();

/// Why a player cannot enter it, as he reads it; empty: he can. `inShort` leaves out when it opens.
std::string whyClosed(std::string_view serverName, bool inShort = false);
/// "03月05日", on which it opens or has opened; empty when nobody told.
std::string openingDay(const ServerEntry& server);
/// All digits of the name, read as one number.
int serverNumber(std::string_view serverName);
