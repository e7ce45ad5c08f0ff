#pragma once
#include <string>

/// Turns a freshly launched engine into a client that shows the login screen.
namespace Enter {
struct Options {
    std::string baseUrl;     // of the web endpoints; empty: the build's own
    std::string show, shot;  // a single view and its picture instead of the game
};
void enterGame(const Options& options);
/// The core's services without any screen: what enterGame and the tests begin with.
void startCore(const std::string& baseUrl);
}  // namespace Enter
