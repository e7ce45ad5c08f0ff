/*
 * Builds heads as maps of distance from a point between the ears, together with a painted skin,
 * and hands out one shared Head for a name and kind. The constructor fills the shape first,
 * derives the smoothed skull from it and paints the skin last, since each step reads the shape.
 * Later lookups turn u and v into places on those maps and blend between neighbours.
 */
#include "art/figures/model/Head.h"

#include <algorithm>
#include <map>
#include <mutex>

#include "art/common/Numbers.h"
#include "art/common/Work.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/Likeness.h"

namespace art {
namespace {

// The angle at v = 0, about 72 degrees below the level of the eyes; v = 1 points straight up.
constexpr float lowest = -1.25f;

/// Takes the least, or the mean, of all places up to `reach` away.
std::vector<float> spread(const std::vector<float>& map, int w, int h, int reach, bool least) {
    // Runs along the rows and then along the columns of that result, which gives the same as a
    // full square window for far less work. Columns wrap around the head, so x = 0 with k = -22
    // reads column 490 of 512, while rows repeat at the top and bottom edge. The start value 9
    // must stay above any radius.
    std::vector<float> now = map, next(map.size());
    for (const bool upright : {false, true}) {
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                float low = 9, sum = 0;
                for (int k = -reach; k <= reach; ++k) {
                    const float r = upright ? now[size_t(std::clamp(y + k, 0, h - 1)) * w + x]
                                            : now[size_t(y) * w + (x + k + w) % w];
                    low = std::min(low, r), sum += r;
                }
                next[size_t(y) * w + x] = least ? low : sum / float(2 * reach + 1);
            }
        std::swap(now, next);
    }
    return now;
}

}  // namespace

// The lock is held while a head is built, so others who ask wait and no head is made twice;
// nothing run in building it may ask for a head itself. If featuresOf() throws, nothing has been
// stored. References stay valid, as a std::map does not move its entries.
const Head& Head::named(const std::string& name, Kind kind) {
    static std::mutex mutex;
    static std::map<std::pair<std::string, Kind>, Head> all;
    const std::lock_guard lock(mutex);
    const std::pair key(name, kind);
    if (const auto it = all.find(key); it != all.end()) return it->second;
    Features features = featuresOf(name);
    if (kind == Kind::Speaks) features.gaze = 0.032f;
    return all.emplace(key, Head(features, kind == Kind::Likeness ? Likeness::of(name) : nullptr)).first->second;
}

Head::Head(const Features& features, const class Likeness* likeness) : w_(512), h_(448) {
    shape_.resize(size_t(w_) * h_);
    std::vector<std::function<bool()>> bands;  // everybody else waits for this head
    constexpr int high = 28;
    // Sixteen bands of 28 rows write to separate rows, so they need no lock. The number top is
    // copied because the loop changes it.
    for (int top = 0; top < h_; top += high)
        bands.emplace_back([&, top] {
            for (int y = top; y < std::min(h_, top + high); ++y)
                for (int x = 0; x < w_ / 2; ++x) {  // both halves are alike
                    const Vec at = way((float(x) + 0.5f) / float(w_), 1 - (float(y) + 0.5f) / float(h_)).direction();
                    float* row = &shape_[size_t(y) * w_];
                    // Column 511 - x has u mirrored to 1 - u. The width must be even, or the
                    // middle column would stay 0.
                    row[x] = row[w_ - 1 - x] = sculpted(features, at);
                }
            return true;
        });
    inParallel(bands);
    // The least within 22 places cuts off what is narrower than 45, such as the nose; the mean
    // then smooths the steps this leaves.
    skull_ = spread(spread(shape_, w_, h_, 22, true), w_, h_, 18, false);
    Picture skin(512, 640);
    for (int y = 0; y < skin.h; ++y)
        for (int x = 0; x < skin.w; ++x) {
            const float u = (float(x) + 0.5f) / float(skin.w), v = 1 - (float(y) + 0.5f) / float(skin.h);
            const Vec at = way(u, v).direction() * radius(u, v);
            const Colour bare = painted(features, at),
                         c = likeness ? likeness->over(bare, {at.x, at.y * lower(features, at.y), at.z}) : bare;
            // Clamped first, because converting a float outside the range of uint8_t is undefined.
            const auto byte = [](float c) { return uint8_t(255 * std::clamp(c, 0.f, 1.f) + 0.5f); };
            skin.at(x, y) = {byte(c.r), byte(c.g), byte(c.b), 255};
        }
    skin_ = Texture::of(std::move(skin));
}

Vec Head::Way::direction() const {
    return {std::sin(around) * std::cos(high), std::sin(high), std::cos(around) * std::cos(high)};
}

Head::Way Head::way(float u, float v) {
    const float t = 2 * u - 1;  // the face is drawn larger than the back
    // At the face a step in u turns about a fifth as far as at the back (0.42 against 2.16), so
    // the face gets that much more detail.
    return {pi * t * (0.42f + 0.58f * t * t), std::lerp(lowest, pi / 2, v)};
}

float Head::at(const std::vector<float>& map, float u, float v) const {
    // Values belong to the middles of pixels. At u = 0, x is -0.5, which blends columns 511 and 0
    // across the seam. The limit for y keeps y0 + 1 on the last row.
    const float x = u * float(w_) - 0.5f, y = std::clamp((1 - v) * float(h_) - 0.5f, 0.f, float(h_) - 1.001f);
    const int x0 = below(x), y0 = int(y);
    const float tx = x - float(x0), ty = y - float(y0);
    const auto row = [&](int line) {
        const float* r = &map[size_t(line) * w_];
        return std::lerp(r[(x0 + w_) % w_], r[(x0 + 1 + w_) % w_], tx);
    };
    return std::lerp(row(y0), row(y0 + 1), ty);
}

Colour Head::skin(float u, float v, float level) const {
    // Rows of the picture run downwards, v upwards.
    const Texture::Texel t = skin_->at(u, 1 - v, level);
    return {t.r, t.g, t.b};
}

}  // namespace art
