#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vuzivu {

/// A tall picture of the map; whoever stands above its foot line is behind it. Map pixels, y down.
struct MapThing {
    std::string frame;
    int x = 0, y = 0;
    int footY = 0;
};

/// One map's data: size, tiles and the things to walk behind.
class VuzivuMcm {
public:
    static constexpr int kLongestSide = 255;  // tiles; a coordinate is one byte in path strings

    int mapId = 0;
    int width = 0, height = 0;  // pixels
    int cols = 0, rows = 0;     // tiles
    std::string mapUrl;         // folder of its pictures
    std::vector<MapThing> things;

    /// Nothing, and `error` says why, when the file is missing or bent.
    static std::optional<VuzivuMcm> load(const std::filesystem::path& file, std::string& error);
    static std::optional<VuzivuMcm> parse(std::string_view text, std::string& error);

    /// Nothing is walkable outside the map.
    bool isWalkable(int tx, int ty) const { return at(tx, ty) != '#'; }
    bool isSafe(int tx, int ty) const { return at(tx, ty) == 's'; }
    bool isWet(int tx, int ty) const { return at(tx, ty) == 'w'; }  // one wades there

private:
    char at(int tx, int ty) const {
        return tx >= 0 && ty >= 0 && tx < cols && ty < rows ? tiles_[size_t(ty) * cols + tx] : '#';
    }
    std::string tiles_;
};

}  // namespace vuzivu
