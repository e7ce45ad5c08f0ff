#pragma once
#include <string>

/// Turns a freshly launched engine into a client that shows the login screen.
namespace Enter {
struct Options {
    std::string baseUrl;     // of the web endpoints; empty: the build's own
    std::string updateKey;   // who signs updates, in debug builds; empty: the build's own
    std::string phone;       // "android" or "ios": debug builds play one; empty: this build's own
    std::string edition;     // of the publisher that it is played for
    std::string show, shot;  // a single view and its picture instead of the game
};
/// What a launched client does: the film, the update, the login screen. A desktop has the last one at once.
void begin(const Options& options);
/// Who this client is, its way to the web, and the layers of the screen: all that the update needs.
void startNative(const Options& options);
/// The core's services without any screen: what enterGame and the tests begin with.
void startCore();
void enterGame();
}  // namespace Enter
