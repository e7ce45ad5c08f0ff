#pragma once
#include <string>
#include <string_view>

/// What belongs to whoever publishes the game and to no source: hosts, keys, codes. Lines "name value" in
/// gamecore/config/build.txt, which is not kept here; build.sample.txt names them all. A name without a line is empty, and what
/// needs it is skipped.
namespace BuildSettings {
const std::string& get(std::string_view name);
void set(std::string_view name, std::string value);  // for this run
}  // namespace BuildSettings
