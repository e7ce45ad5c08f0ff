#pragma once
#include <cstdint>
#include <optional>
#include <string>

/// What the client was built for. A desktop is where the game is made.
enum class Platform { Desktop, Android, Ios };
#if defined(__ANDROID__)
inline constexpr Platform kBuiltFor = Platform::Android;
#elif defined(__APPLE__)
inline constexpr Platform kBuiltFor = Platform::Ios;
#else
inline constexpr Platform kBuiltFor = Platform::Desktop;
#endif

/// The map the player stands on, set by the scene when it enters one. Lengths in map pixels, y up.
struct MapRecord {
    static constexpr int TILE_WIDTH = 60, TILE_HEIGHT = 30;
    static constexpr int MAP_SLICE_WIDTH = 600, MAP_SLICE_HEIGHT = 400;
    int mapId = 0;
    std::string name;
    std::string music;  // file name, without folder and type
    int width = 0, height = 0;
    int titleCol = 0, titleRow = 0;  // tiles
    float ssscale = 0;               // thumbnail ÷ map
    int xSliceNum = 0, ySliceNum = 0;
};

/// What every room reads: connection, clock and map.
struct GameGlobalState {
    Platform targetPlatform = kBuiltFor;  // a desktop may play a phone: --phone
    MapRecord map;

    int64_t serverTime = 0;  // seconds, kept current by the scene
    int64_t openedTime = 0;  // when this server opened
    int netDelay = 0;        // milliseconds

    bool isDebug = true;
    int real_server_id = 1;
    std::string server_name;

    int netState = 1;  // 0 connected
    int connectCount = 0;
    bool isLogined = false;         // authenticated
    bool loaded = false;            // the loading screen has closed
    bool isNewRole = false;         // a role was created in this run
    bool alreadyEnterGame = false;  // the scene has entered its map; false again after every disconnect
    int systemErrorNo = 0;          // last system error of the login road, 0 none
    bool forbidReconnect = false;
    std::optional<bool> isMerge;  // unknown until the server told

    bool isAutoRunTask = true;  // walks by himself to what a quest wants
};
GameGlobalState& GameGlobal();

/// Tile steps by direction: 0 up, clockwise; rows count downward.
inline constexpr int DIR_OFFSET1_X[8] = {0, 1, 1, 1, 0, -1, -1, -1};
inline constexpr int DIR_OFFSET1_Y[8] = {-1, -1, 0, 1, 1, 1, 0, -1};

namespace GameConstants {
inline constexpr const char* categoryName[] = {"战士", "法师", "道士"};  // by category − 1
inline constexpr const char* MONEY_GOLD_NAME = "元宝";
inline constexpr const char* MONEY_BGOLD_NAME = "绑定元宝";
inline constexpr const char* MONEY_SILVER_NAME = "金币";
inline constexpr const char* MONEY_BSILVER_NAME = "绑定金币";
inline constexpr const char* NOT_ENOUGH_GOLD = "元宝不足";
inline constexpr const char* NOT_ENOUGH_BGOLD = "绑定元宝不足";
inline constexpr const char* NOT_ENOUGH_SILVER = "金币不足";
inline constexpr const char* NOT_ENOUGH_BSILVER = "绑定金币不足";
}  // namespace GameConstants
