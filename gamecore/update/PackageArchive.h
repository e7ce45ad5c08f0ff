#pragma once
#include <filesystem>
#include <string>
#include <string_view>

/// Archives with resources that a server sends. They hold data only, nothing leaves their folder, and they are taken
/// whole or not at all.
namespace PackageArchive {
/// Why it was refused; empty when its files are in place, each as it was or as it is in the archive.
std::string unpack(const std::filesystem::path& archive, const std::filesystem::path& folder);
/// The same into a folder that nobody reads yet; what was refused leaves some files behind.
std::string extract(const std::filesystem::path& archive, const std::filesystem::path& folder);
/// "art/sheets/bag.webp": a relative path to a kind of file that the game reads as data.
bool isAllowed(std::string_view name);
}  // namespace PackageArchive
