#pragma once
#include <string>
#include <string_view>

/// What the SDK says: "function#code#message". While the game is in the background it waits, and is heard two seconds
/// after the return; what comes meanwhile goes behind it, so that an old logout never follows a new login.
namespace AndroidMessageQueue {
struct Message {
    std::string function, code, text;  // the text may hold "#"
    static Message parse(std::string_view message);
};
void init();
void enqueue(const std::string& message);
}  // namespace AndroidMessageQueue
