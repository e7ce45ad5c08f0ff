#pragma once
#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

/// Places that data names: quest lines, letters, announcements, the guide, townspeople.
///     Links::follow("open|4|1");           // a window and its tab, also "4|1"; "npc|10000216" walks to somebody
///     Links::open("FORGE");                // letters call it by its name
/// A feature whose window wants more than a tab says what to do, when it starts:
///     Links::provide(Links::Chat, 211, [](const Links::Values& item) { … });
namespace Links {
/// Two sets of numbers that only look alike: 8 opens the guild in a quest and applies to one in the chat.
enum Set { Guide, Chat };
using Values = std::vector<int64_t>;  // what stands behind the number

/// `arrived` is called at the end of a walk to somebody. False for a text that is no link.
bool follow(std::string_view href, std::function<void()> arrived = {});
/// Whoever recommends places leaves out those that this game does not have; for `anyhow`, another one in its stead will do.
bool leads(std::string_view href, bool anyhow = false);
/// The player reads why when a window is not there yet. False for a number that nobody gave a meaning.
bool open(Set set, int id, const Values& values = {});
bool open(std::string_view name, const Values& values = {});
/// "4|1" or "4,1": the numbers up to the first that is none.
Values numbersOf(std::string_view text);
bool isThere(std::string_view name);  // its window stands already

void provide(Set set, int id, std::function<void(const Values&)> action);
void provide(std::string_view name, std::function<void(const Values&)> action);
}  // namespace Links

#include "gamecore/manager/Event.h"
struct Href {
    std::string_view href;
    std::function<void()> callback;  // on arrival
};
namespace EventType {
inline constexpr Event<Links::Values> DO_CONFIG_EVENT{"DO_CONFIG_EVENT"};  // number and values
inline constexpr Event<Href> DO_HREF{"DO_HREF"};
inline constexpr Event<std::string_view> DO_LINK{"DO_LINK"};  // markup with a link in it
}  // namespace EventType
