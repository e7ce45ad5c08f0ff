/*
 * Softens, grows, shrinks, moves and combines coverage masks. Blurring repeats a moving average
 * over rows and columns. Growing and shrinking instead measure exact distances to a set of seed
 * points, in one pass over columns and one over rows, and turn these distances back into cover.
 * Two masks that are combined must have the same size, as they are walked by one index.
 */
#include "art/sheets/paint/Mask.h"

#include <algorithm>
#include <cmath>

#include "art/common/Vec.h"

namespace art {
namespace {

/// One pass of a moving average along a line whose points lie `step` apart.
void average(const float* from, float* to, int count, int step, int radius) {
    float sum = 0;
    const float share = 1.f / float(2 * radius + 1);
    // The window for point 0 is summed in full, with points beyond the line as zero. After that
    // one value enters and one leaves per step, so the cost does not grow with the radius.
    for (int i = -radius; i <= radius; ++i) sum += i >= 0 && i < count ? from[i * step] : 0;
    for (int i = 0; i < count; ++i) {
        to[i * step] = sum * share;
        const int in = i + radius + 1, out = i - radius;
        if (in < count) sum += from[in * step];
        if (out >= 0) sum -= from[out * step];
    }
}

/// Squared distances along one line to the nearest seed (lower envelope of parabolas).
void spread(std::vector<float>& line, std::vector<int>& at, std::vector<float>& border, std::vector<float>& out) {
    const int n = int(line.size());
    int k = 0;
    // The first border lies so far left that the first parabola is not removed, which keeps `k`
    // from going below zero.
    at[0] = 0, border[0] = -1e20f, border[1] = 1e20f;
    for (int q = 1; q < n; ++q) {
        float s;
        do {
            const int p = at[k];
            // Where parabola `q` begins to lie below `p`. Seeds at 0 and 4 meet at 16 / 8 = 2. If
            // that is not beyond the start of `p`, then `p` is hidden and dropped.
            s = ((line[q] + float(q) * float(q)) - (line[p] + float(p) * float(p))) / float(2 * (q - p));
        } while (s <= border[k] && --k >= 0);
        ++k;
        at[k] = q, border[k] = s, border[k + 1] = 1e20f;
    }
    k = 0;
    for (int q = 0; q < n; ++q) {
        while (border[k + 1] < float(q)) ++k;
        out[q] = float((q - at[k]) * (q - at[k])) + line[at[k]];
    }
}

/// Distance of every point to the nearest one where `isSeed`; what lies outside the picture counts as `outside`.
template <class F>
std::vector<float> distances(int w, int h, bool outside, const F& isSeed) {
    // A frame one point wide stands for everything outside the picture.
    const int pw = w + 2, ph = h + 2;
    std::vector<float> grid(size_t(pw) * ph);
    for (int y = 0; y < ph; ++y)
        for (int x = 0; x < pw; ++x) {
            const bool edge = x == 0 || y == 0 || x == pw - 1 || y == ph - 1;
            // The large value is finite on purpose, as `spread` subtracts these numbers. With no
            // seed at all, distances come out at 31000 or more.
            grid[size_t(y) * pw + x] = (edge ? outside : isSeed(x - 1, y - 1)) ? 0 : 1e9f;
        }
    const int longest = std::max(pw, ph);
    std::vector<int> at(longest);
    // One longer than `at`, because `spread` also writes the border after the last parabola.
    std::vector<float> border(longest + 1);
    std::vector<float> line(ph), out(ph);
    for (int x = 0; x < pw; ++x) {
        for (int y = 0; y < ph; ++y) line[y] = grid[size_t(y) * pw + x];
        spread(line, at, border, out);
        for (int y = 0; y < ph; ++y) grid[size_t(y) * pw + x] = out[y];
    }
    line.resize(pw), out.resize(pw);
    std::vector<float> result(size_t(w) * h);
    for (int y = 0; y < h; ++y) {
        std::copy_n(&grid[size_t(y + 1) * pw], pw, line.begin());
        spread(line, at, border, out);
        for (int x = 0; x < w; ++x) result[size_t(y) * w + x] = std::sqrt(out[x + 1]);
    }
    return result;
}

}  // namespace

Mask Mask::blurred(float radius) const {
    // Three averages in a row come close to a Gaussian. Radius 12 gives windows of 13 points and
    // reaches 18 points out.
    const int r = std::max(1, int(std::lround(radius / 2)));
    Mask a = *this, b(w, h);
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < h; ++y) average(&a.v[size_t(y) * w], &b.v[size_t(y) * w], w, 1, r);
        // The column pass writes back into `a`, ready for the next round.
        for (int x = 0; x < w; ++x) average(&b.v[x], &a.v[x], h, w, r);
    }
    return a;
}

Mask Mask::grown(float radius) const {
    const auto far = distances(w, h, false, [this](int x, int y) { return at(x, y) >= 0.5f; });
    Mask result(w, h);
    // With radius 2, a point 1 away is full, 2 away half and 3 away empty. The maximum keeps the
    // shape's own soft edge.
    for (size_t i = 0; i < v.size(); ++i) result.v[i] = std::max(v[i], std::clamp(radius + 0.5f - far[i], 0.f, 1.f));
    return result;
}

Mask Mask::shrunk(float radius) const {
    // The picture's edge counts as uncovered here, so shapes touching it shrink there too.
    const auto deep = depth();
    Mask result(w, h);
    for (size_t i = 0; i < v.size(); ++i) result.v[i] = std::min(v[i], std::clamp(deep[i] - radius, 0.f, 1.f));
    return result;
}

Mask Mask::moved(int dx, int dy) const {
    Mask result(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) result.at(x, y) = safe(x - dx, y - dy);
    return result;
}

std::vector<float> Mask::depth(bool runsOff) const {
    return distances(w, h, !runsOff, [this](int x, int y) { return at(x, y) < 0.5f; });
}

Mask Mask::operator*(const Mask& other) const {
    Mask result = *this;
    for (size_t i = 0; i < v.size(); ++i) result.v[i] *= other.v[i];
    return result;
}
Mask Mask::operator*(float factor) const {
    Mask result = *this;
    for (float& value : result.v) value *= factor;
    return result;
}
Mask Mask::operator-(const Mask& other) const {
    Mask result = *this;
    // Soft edges multiply: 0.8 without 0.5 leaves 0.4.
    for (size_t i = 0; i < v.size(); ++i) result.v[i] *= 1 - std::min(1.f, other.v[i]);
    return result;
}
Mask Mask::operator+(const Mask& other) const {
    Mask result = *this;
    // The larger value, not the sum, so overlapping shapes do not exceed full cover.
    for (size_t i = 0; i < v.size(); ++i) result.v[i] = std::max(v[i], other.v[i]);
    return result;
}
}  // namespace art
