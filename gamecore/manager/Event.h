#pragma once
#include <cstdint>
#include <string_view>

/// An event's payload has one type, written where the event is declared:
///     namespace EventType { inline constexpr Event<OpenClose> OPEN_CLOSE_BAG_VIEW{"OPEN_CLOSE_BAG_VIEW"}; }
/// The name is the identity: data rows call events by it.
template <class Payload = void>
struct Event {
    std::string_view name;
};

/// Payload of the window events. Features with more to say derive their own.
struct OpenClose {
    bool close = false;  // else open
    int index = 0;       // the tab or entry to show, from 1; 0: the window's own choice
};
inline constexpr OpenClose kOpen{false}, kClose{true};
