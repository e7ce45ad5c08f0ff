#pragma once
#include <memory>
#include <string>
#include <vector>

#include "art/common/Picture.h"

namespace art {

/// A picture that is wrapped around a model, with smaller versions of itself for what is seen from afar.
class Texture {
public:
    /// png, jpg or dds; the same file is read once. Throws std::runtime_error when it cannot be read.
    static std::shared_ptr<const Texture> load(const std::string& path);
    static std::shared_ptr<const Texture> of(Picture picture);

    struct Texel {
        float r = 0, g = 0, b = 0, a = 0;  // 0 to 1, as stored
    };
    /// v runs down the picture. Each level has half the size of the one before; it may lie between two.
    Texel at(float u, float v, float level = 0) const;
    /// Of the whole picture.
    const Texel& average() const { return average_; }
    int width() const { return levels_[0].w; }
    int height() const { return levels_[0].h; }

private:
    void addLevels();
    std::vector<Picture> levels_;
    Texel average_;
};

}  // namespace art
