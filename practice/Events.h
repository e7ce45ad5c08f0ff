#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

class Player;
class World;

/// What begins by itself for everybody. When, says its row in `activity`, in the quick day of events; how long it lasts
/// here stands with it:
///     EVENT(quiz, 240, 47) { begins ? open(world) : finish(world); }        // `world` and `id` are there
/// `gm event 47` begins it at once, `gm event 47 0` ends it.
struct Event {
    using Turn = void (*)(World& world, int id, bool begins);
    int seconds;
    std::vector<int> ids;
    Turn turn;

    /// Its beginning asks everybody whether he comes along. That happens once in ten minutes at most: the others wait.
    bool asks() const;
    /// For whoever asks at other times than the table's: true when it is his turn, which he takes by that.
    static bool mayCall(World& world);
    static std::vector<Event>& all();
    static inline bool onlyWished = false;  // a driven run is disturbed by none but its own
    static void step(World& world);
    /// For whoever has something to do while his event runs, or at other times.
    static std::vector<std::function<void(World& world)>>& everySecond();
    /// For what follows no deed: tells him when a number of his has become another one.
    static void whenOther(std::function<int64_t(Player& p)> number, std::function<void(Player& p)> tell);
    /// One that has its days only begins by itself while this says so.
    static std::map<int, bool (*)(World& world)>& onlyWhen();
    static bool begin(World& world, int id);  // false: there is none of that id
    /// One that a stop of the server has interrupted, and whose family knows how it stands.
    static void goOn(World& world, int id, int64_t seconds);
    static void end(World& world, int id);
    static int64_t endOf(World& world, int id);  // in unixTime(); 0: it doesn't run
    /// He takes part: counted once each time. Who comes to a land where `activityplay` places it does so by that.
    static void join(World& world, Player& player, int id);
};
#define EVENT(name, seconds, ...)                                               \
    static void event_##name(World& world, int id, bool begins);                \
    [[maybe_unused]] static const bool comes_##name =                           \
        (Event::all().push_back({seconds, {__VA_ARGS__}, event_##name}), true); \
    static void event_##name([[maybe_unused]] World& world, [[maybe_unused]] int id, [[maybe_unused]] bool begins)
