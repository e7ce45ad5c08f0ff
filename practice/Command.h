#pragma once
#include <map>
#include <string>
#include <vector>

class Player;
class World;

/// What follows a command's name, as words.
struct Words {
    std::vector<std::string> all;
    std::string refusal;  // the player reads it

    std::string text(size_t i) const { return i < all.size() ? all[i] : std::string(); }
    int64_t number(size_t i, int64_t otherwise = 0) const;
    void refuse(std::string why) { refusal = std::move(why); }
};

/// A wish that the world grants its own clients on this machine: "@lv 80" in the chat, `gm lv 80` in a driven run.
///     COMMAND(depot) { depot(p).cells = int(words.number(0, 30)); }          // `world`, `p` and `words` are there
struct Command {
    using Obey = void (*)(World& world, Player& p, Words& words);
    static std::map<std::string, Obey>& all();
    /// What went wrong, or nothing.
    static std::string obey(World& world, Player& p, const std::string& line);
};
#define COMMAND(name)                                                                                      \
    static void obey_##name(World& world, Player& p, Words& words);                                        \
    [[maybe_unused]] static const bool command_##name = Command::all().emplace(#name, obey_##name).second; \
    static void obey_##name([[maybe_unused]] World& world, [[maybe_unused]] Player& p, [[maybe_unused]] Words& words)
