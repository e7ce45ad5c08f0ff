/*
 * Reads pictures into a chain of ever smaller levels and samples them with smooth blending and
 * wrapped edges. A dds file may bring several levels, which readDds unpacks block by block; other
 * pictures bring one. Either way addLevels continues the chain down to a single pixel, which at()
 * then reads as the average. Textures loaded by path are shared through a table behind a lock,
 * while those made by of() are not entered there.
 */
#include "art/mesh/Texture.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <stdexcept>

#include "art/common/Vec.h"
#include "art/common/Work.h"

namespace art {
namespace {

// Four by four pixels, row by row: pixel i lies at column i % 4, row i / 4.
struct Block {
    Pixel px[16];
};

/// Two colours and what lies between them; `solid` blocks know no holes.
void readColours(const uint8_t* from, bool solid, Block& block) {
    // Both colours are 16 bits, low byte first: five bits of red, six of green, five of blue.
    // 0xF800 has 31 in its red bits, which widens to 31 * 255 / 31 = 255.
    const int a = from[0] | from[1] << 8, b = from[2] | from[3] << 8;
    const auto wide = [](int c) {
        return Pixel{uint8_t((c >> 11) * 255 / 31), uint8_t((c >> 5 & 63) * 255 / 63), uint8_t((c & 31) * 255 / 31),
                     255};
    };
    Pixel colours[4] = {wide(a), wide(b)};
    const auto between = [&](int first, int second, int sum) {
        const auto mix = [&](int x, int y) { return uint8_t((x * first + y * second) / sum); };
        return Pixel{mix(colours[0].r, colours[1].r), mix(colours[0].g, colours[1].g), mix(colours[0].b, colours[1].b),
                     255};
    };
    // The order of the two numbers is itself a flag. If a is not above b in a block that may have
    // holes, the third colour is the even mixture and the fourth stays value-initialised.
    if (solid || a > b) colours[2] = between(2, 1, 3), colours[3] = between(1, 2, 3);
    else colours[2] = between(1, 1, 2);
    // One byte for each row, two bits for each pixel, the leftmost in the lowest bits.
    for (int i = 0; i < 16; ++i) block.px[i] = colours[from[4 + i / 4] >> (i % 4 * 2) & 3];
}

void readAlpha(const uint8_t* from, bool stepped, Block& block) {
    if (stepped) {  // four bits each
        // Times 17 spreads 0 to 15 over the full range, as 15 * 17 = 255.
        for (int i = 0; i < 16; ++i) block.px[i].a = uint8_t((from[i / 2] >> (i % 2 * 4) & 15) * 17);
        return;
    }
    int steps[8] = {from[0], from[1]};
    // Again the order decides: 200 and 60 give six steps between them, the first (200 * 6 + 60) /
    // 7 = 180. If the first is not greater there are only four, and the last two places become
    // fully clear and fully opaque.
    const int count = steps[0] > steps[1] ? 7 : 5;
    for (int i = 1; i < count; ++i) steps[i + 1] = (steps[0] * (count - i) + steps[1] * i) / count;
    if (count == 5) steps[6] = 0, steps[7] = 255;
    uint64_t bits = 0;
    // Sixteen indices of three bits fill 48 bits, hence six bytes. Copying them straight into the
    // number relies on a machine that stores the low byte first.
    std::memcpy(&bits, from + 2, 6);
    for (int i = 0; i < 16; ++i) block.px[i].a = uint8_t(steps[bits >> (i * 3) & 7]);
}

std::vector<Picture> readDds(const std::string& data) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(data.data());
    const auto word = [&](size_t at) {
        uint32_t value = 0;
        std::memcpy(&value, bytes + at, 4);
        return int(value);
    };
    if (data.size() < 128) return {};
    const std::string kind = data.substr(84, 4);
    const bool small = kind == "DXT1";
    if (!small && kind != "DXT3" && kind != "DXT5") return {};
    std::vector<Picture> levels;
    const size_t step = small ? 8 : 16;
    size_t at = 128;
    // Height, width and the number of levels sit at fixed places in the 128-byte header; a count
    // of 0 still means one picture.
    for (int w = word(16), h = word(12), left = std::max(1, word(28)); left > 0; --left) {
        if (w < 1 || h < 1 || w > 8192 || h > 8192) return {};
        // Sizes round up to whole blocks: a width of 5 takes 2 columns, and the pixels beyond the
        // edge are dropped below.
        const size_t columns = size_t(w + 3) / 4, rows = size_t(h + 3) / 4;
        // A file that ends early keeps the levels that were complete; addLevels makes the rest.
        if (at + columns * rows * step > data.size()) break;
        Picture level(w, h);
        for (size_t i = 0; i < columns * rows; ++i, at += step) {
            Block block;
            readColours(bytes + at + (small ? 0 : 8), !small, block);
            // Must follow readColours, which sets every alpha in the block to 255. The alpha half
            // comes first in the 16 bytes, so the colours start at 8.
            if (!small) readAlpha(bytes + at, kind == "DXT3", block);
            const int x = int(i % columns) * 4, y = int(i / columns) * 4;
            for (int k = 0; k < 16; ++k)
                if (x + k % 4 < w && y + k / 4 < h) level.at(x + k % 4, y + k / 4) = block.px[k];
        }
        levels.push_back(std::move(level));
        if (w == 1 && h == 1) break;
        w = std::max(1, w / 2), h = std::max(1, h / 2);
    }
    return levels;
}

}  // namespace

std::shared_ptr<const Texture> Texture::load(const std::string& path) {
    static std::mutex lock;
    static std::map<std::string, std::shared_ptr<const Texture>> known;
    {
        const std::scoped_lock hold(lock);
        if (const auto it = known.find(path); it != known.end()) return it->second;
    }
    // Read without holding the lock, so that slow files do not block other threads. Two threads
    // may thus read the same file; try_emplace keeps the first and hands it to both. A failure
    // throws before anything is entered, so a later call tries again.
    auto texture = std::make_shared<Texture>();
    if (path.ends_with(".dds")) texture->levels_ = readDds(readText(path));
    else if (auto picture = Picture::load(path)) texture->levels_.push_back(std::move(*picture));
    if (texture->levels_.empty()) throw std::runtime_error("no texture " + path);
    texture->addLevels();
    const std::scoped_lock hold(lock);
    return known.try_emplace(path, std::move(texture)).first->second;
}

std::shared_ptr<const Texture> Texture::of(Picture picture) {
    auto texture = std::make_shared<Texture>();
    texture->levels_.push_back(std::move(picture));
    texture->addLevels();
    return texture;
}

void Texture::addLevels() {
    while (levels_.back().w > 1 || levels_.back().h > 1) {
        // Good only until push_back at the end of the round, which may move the levels; it is
        // taken anew each time.
        const Picture& last = levels_.back();
        Picture next(std::max(1, last.w / 2), std::max(1, last.h / 2));
        for (int y = 0; y < next.h; ++y) {
            for (int x = 0; x < next.w; ++x) {
                int sum[4]{}, weight = 0;
                for (int i = 0; i < 4; ++i) {
                    // A side that is already 1 long is clamped, so its only row or column counts
                    // twice: 4 by 1 becomes 2 by 1, then 1 by 1.
                    const Pixel p = last.at(std::min(last.w - 1, 2 * x + i % 2), std::min(last.h - 1, 2 * y + i / 2));
                    // An opaque pixel weighs 256 and a clear one 1. The added 1 also keeps the sum
                    // above 0 where all four are clear.
                    const int w = p.a + 1;  // what is nearly clear lends little of its colour
                    sum[0] += p.r * w, sum[1] += p.g * w, sum[2] += p.b * w, sum[3] += p.a, weight += w;
                }
                next.at(x, y) = {uint8_t(sum[0] / weight), uint8_t(sum[1] / weight), uint8_t(sum[2] / weight),
                                 uint8_t(sum[3] / 4)};
            }
        }
        levels_.push_back(std::move(next));
    }
    // Level 99 is clamped to the last one, whose single pixel stands for the whole picture. It has
    // to wait until the chain is complete.
    average_ = at(0, 0, 99);
}

Texture::Texel Texture::at(float u, float v, float level) const {
    // Takes the nearest level and does not blend two: 1.4 reads level 1, 1.5 reads level 2.
    const Picture& p = levels_[size_t(std::clamp(level + 0.5f, 0.f, float(levels_.size() - 1)))];
    // Pixel centres lie half a pixel in: at u = 0.5 in a picture 4 wide, x is 1.5, halfway between
    // columns 1 and 2.
    const float x = (u - float(below(u))) * float(p.w) - 0.5f, y = (v - float(below(v))) * float(p.h) - 0.5f;
    const int fx = below(x), fy = below(y);
    const float tx = x - float(fx), ty = y - float(fy);
    // One step beyond an edge comes back at the other side: -1 becomes the last column, and the
    // one after the last becomes 0.
    const auto within = [](int i, int end) { return i < 0 ? i + end : i >= end ? i - end : i; };
    const int x0 = within(fx, p.w), y0 = within(fy, p.h), x1 = within(x0 + 1, p.w), y1 = within(y0 + 1, p.h);
    Texel sum;
    const auto add = [&](const Pixel& q, float weight) {
        weight *= 1.f / 255;
        sum.r += float(q.r) * weight, sum.g += float(q.g) * weight, sum.b += float(q.b) * weight;
        sum.a += float(q.a) * weight;
    };
    add(p.at(x0, y0), (1 - tx) * (1 - ty)), add(p.at(x1, y0), tx * (1 - ty));
    add(p.at(x0, y1), (1 - tx) * ty), add(p.at(x1, y1), tx * ty);
    return sum;
}

}  // namespace art
