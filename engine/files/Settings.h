#pragma once
#include <string>
#include <string_view>

/// What the device remembers, by key, in the profile folder. A kill at any moment leaves the old or the new state.
namespace Settings {
std::string getText(std::string_view key, std::string_view otherwise = {});
int getInt(std::string_view key, int otherwise = 0);
bool getBool(std::string_view key, bool otherwise = false);
void setText(std::string_view key, std::string_view value);
void setInt(std::string_view key, int value);
void setBool(std::string_view key, bool value);
void remove(std::string_view key);
/// Writes now and waits for the disk. It also happens by itself on pause and at the end.
void flush();
/// Writes what changed without holding up the game; the frame loop does it every second.
void save();
}  // namespace Settings
