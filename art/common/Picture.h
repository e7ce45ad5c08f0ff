#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace art {

/// A colour with straight (not premultiplied) alpha; in memory r, g, b, a.
struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Pixel&) const = default;
};

struct Box {
    int x = 0, y = 0, w = 0, h = 0;
};

class Picture {
public:
    Picture() = default;
    Picture(int width, int height) : w(width), h(height), px(size_t(width) * height) {}

    static std::optional<Picture> load(const std::string& path);  // png, jpg or webp
    bool savePng(const std::string& path) const;                  // false when it cannot be written
    bool saveJpg(const std::string& path, int quality = 88) const;
    /// A third of what png needs, two thirds of a jpg. From `alphaQuality` 70 to 100 transparency has 16 to 256 steps:
    /// with 32 soft light shows rings, with 56 nobody can tell.
    bool saveWebp(const std::string& path, int quality, int alphaQuality = 75) const;

    Pixel& at(int x, int y) { return px[size_t(y) * w + x]; }
    const Pixel& at(int x, int y) const { return px[size_t(y) * w + x]; }

    void draw(const Picture& other, int x, int y);            // alpha-blended over this one, clipped
    void draw(const Picture& other, Box part, int x, int y);  // a part of the other one
    Picture cut(Box box) const;
    Picture scaled(int width, int height) const;  // area-averaged down, bicubic up
    Picture mirrored() const;
    Box opaqueBox() const;  // smallest box around everything visible; empty when nothing is

    int w = 0, h = 0;
    std::vector<Pixel> px;
};

}  // namespace art
