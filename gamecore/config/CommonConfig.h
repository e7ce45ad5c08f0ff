#pragma once
#include <string>

/// The game server that the player chose.
struct CommonConfigState {
    std::string ip;
    int port = 443;
    int serverId = 0;
    std::string platform_name;  // of a scanned login
};
CommonConfigState& CommonConfig();
