#pragma once
#include <string>
#include <string_view>

/// What opens a player's account: in the phone's protected store, or else in files that only their owner reads. Never
/// in the settings, never in a log.
namespace Secrets {
std::string get(std::string_view name);
void set(std::string_view name, const std::string& value);  // empty: forgotten
}  // namespace Secrets
