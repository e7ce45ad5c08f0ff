#pragma once
#include <filesystem>
#include <string>
#include <vector>

/// The versions of the game's data on this device, each in a folder of its own that came into place by one rename:
/// whoever is killed meanwhile has the old or the new one.
namespace Packages {
/// Where all of it lies.
std::filesystem::path folder();
/// What is loaded while one plays.
std::filesystem::path segments();
/// From here on the game reads the newest version that it has. Call it before anything else was read.
void mount();
/// The login screen stands: what the game reads no more can go.
void forgetOlder();

/// Makes `version` out of the newest one in `folder` and the archives, in their order. Why not; empty when it is there.
/// Touches nothing but that folder: it may run beside the game.
std::string install(const std::filesystem::path& folder, const std::string& version,
                    const std::vector<std::filesystem::path>& archives);
/// The newest whole version in there, or nothing.
std::string newestIn(const std::filesystem::path& folder);
}  // namespace Packages
