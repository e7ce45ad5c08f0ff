#pragma once
#include <string>
#include <vector>

#include "art/common/Picture.h"

namespace art {

struct Caps {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool any() const { return left || top || right || bottom; }
};

/// Packs pictures into pages and writes `<dir>/<name>.atlas` with its page pictures.
class Atlas {
public:
    enum class Border { Trimmed, Kept };  // kept: for pictures that are cut into cells
    /// `points` is the size in which it is shown when that is less than its pixels.
    void add(std::string frame, Picture picture, Caps caps = {}, Border border = Border::Trimmed, Box points = {});
    /// Pages stay within maxSide; empty borders are trimmed except where caps are given. False when writing fails.
    bool write(const std::string& dir, const std::string& name, int maxSide = 2048, int quality = 95);

    struct Frame {
        std::string name;
        Picture picture;  // as given; trimmed while packing
        Caps caps;
        Border border = Border::Trimmed;
        Box points;
        int page = 0, x = 0, y = 0;
        Box visible;
    };
    /// Packs without writing, for formats of their own (figures): afterwards frames() have page, x, y and visible.
    std::vector<Picture> pack(int maxSide = 2048);
    const std::vector<Frame>& frames() const { return frames_; }

private:
    std::vector<Frame> frames_;
};

}  // namespace art
