#pragma once
#include <string>

namespace art {

/// A map at half its size, with what is blocked in red and its places of the tables marked.
bool drawMapProof(const std::string& assets, const std::string& mapId, const std::string& file);

}  // namespace art
