#pragma once
#include <functional>
#include <string>
#include <string_view>

/// Files by relative name. Those of a downloaded package win over those that came with the game.
namespace Files {
/// Later roots win. The game adds its art, its own data, then a downloaded package.
void addRoot(const std::string& folder);
void clearRoots();

std::string find(std::string_view name);  // full path; empty when there is no such file
inline bool exists(std::string_view name) { return !find(name).empty(); }
std::string readText(std::string_view name);  // all its bytes; empty when missing

/// Where this player's files go; created on first use.
void setProfile(const std::string& folder);
const std::string& profile();
/// Full path of a file in there, its folders created; empty when the name leads elsewhere.
std::string writable(std::string_view name);

/// Calls back when a file was written anew: layouts while one works on them.
void onChange(const std::string& name, std::function<void()> changed);
void checkChanges();  // the frame loop calls it now and then
}  // namespace Files
