#pragma once
#include <exception>
#include <source_location>
#include <string_view>

/// The client's diagnostic output: `["<file>":<line>] text`, in debug builds or when the remote terminal is on.
namespace Log {
void init();
void open();
void close();
bool isOpen();
/// A named channel of the developer switches; an unknown one is off.
void channel(std::string_view name, std::string_view text, std::source_location at = std::source_location::current());
}  // namespace Log

void gprint(std::string_view text, std::source_location at = std::source_location::current());
/// The channel that most modules use.
inline void debugprint(std::string_view text, std::source_location at = std::source_location::current()) {
    Log::channel("debugprint", text, at);
}

void logFailure(std::string_view what, std::string_view why);

/// Runs a handler of somebody else: a failure is logged and ends that handler only.
template <class F>
void guarded(std::string_view what, F&& handler) {
    try {
        handler();
    } catch (const std::exception& e) {
        logFailure(what, e.what());
    }
}
