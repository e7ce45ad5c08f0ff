#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

/// Every view of the game by name, with sample data: `build/client --show BagView --shot bag.png`, and the test over
/// all windows opens them one after the other. A feature writes its own, beside its views (BagShow.cpp):
///     SHOW_VIEW(BagView) {
///         BagModel::getInstance().setGoods({…});
///         Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
///     }
namespace ViewRegistry {
using Open = void (*)();
bool add(std::string_view name, Open open);
const std::map<std::string_view, Open>& all();
bool show(std::string_view name);  // false: there is no such view
void loadSheets();                 // what the loading screen has loaded when a player comes to see any view

/// Instead of the game: one view on the screen, or in a picture, after which the client ends.
void run(const std::string& name, const std::string& shot);

/// Behind a view lies its map (`GameGlobal().map.mapId`) as one sees it on arrival, unless its player went on.
struct Tile {
    int tx, ty;
};
inline std::optional<Tile> standsAt;
inline constexpr Tile kBridge{60, 50};  // in the fields, which lie behind views without a map

/// People and guilds for sample data, from 0 on and then over again.
const char* somebody(int i);
const char* someGuild(int i);

/// Views that open while it lives leave out what only developers see.
class AsPlayer {
public:
    AsPlayer();
    ~AsPlayer();
    AsPlayer(const AsPlayer&) = delete;

private:
    const bool before_;
};
}  // namespace ViewRegistry

#define SHOW_VIEW(Name)                                                                    \
    static void show##Name();                                                              \
    [[maybe_unused]] static const bool known##Name = ViewRegistry::add(#Name, show##Name); \
    static void show##Name()
