/*
 * Plain value types for positions, areas, colors and transforms, shared by layout, drawing and
 * input. Rectangles and transforms work in float with no tolerance, so their comparisons are
 * exact. An Affine carries points from an inner space to an outer one, products chain such steps,
 * and inverse() leads back, as a hit test needs.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

struct Vec2 {
    float x = 0, y = 0;
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
    float width = 0, height = 0;
    constexpr bool operator==(const Size&) const = default;
};

/// Lower-left corner and size; y points up.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    // Left and bottom edges belong to it, right and top ones do not, so a point on the border of
    // two neighbours hits just one.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < top(); }
    constexpr bool intersects(const Rect& o) const {
        // Rectangles that merely touch do not intersect.
        return x < o.right() && o.x < right() && y < o.top() && o.y < top();
    }
    /// What lies in both; a negative size: nothing does.
    constexpr Rect cutBy(const Rect& o) const {
        // Spans 0 to 10 and 15 to 20 give a width of 10 − 15 = −5; touching ones give 0. Check
        // both sides before using the result.
        const float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::min(right(), o.right()) - left, std::min(top(), o.top()) - bottom};
    }
    /// The smallest one around both.
    constexpr Rect joined(const Rect& o) const {
        // An empty rectangle counts too: a default one pulls the result to the origin.
        const float left = std::min(x, o.x), bottom = std::min(y, o.y);
        return {left, bottom, std::max(right(), o.right()) - left, std::max(top(), o.top()) - bottom};
    }
    constexpr bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr bool operator==(const Color&) const = default;
    // Keeps the low eight bits only: 256 becomes 0, so alpha has to be within 0 … 255.
    constexpr Color withAlpha(int alpha) const { return {r, g, b, uint8_t(alpha)}; }
    /// This one at 0, the other one at 1.
    constexpr Color mixedWith(Color o, float part) const {
        // The difference is an int and may be negative; the half rounds. From 200 to 100 at 0.25
        // is 175. A part outside 0 … 1 can leave the range of a byte.
        const auto mix = [part](uint8_t from, uint8_t to) {
            return uint8_t(float(from) + float(to - from) * part + 0.5f);
        };
        return {mix(r, o.r), mix(g, o.g), mix(b, o.b), mix(a, o.a)};
    }
    /// 0xrrggbb, opaque.
    static constexpr Color hex(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255}; }
};

/// x' = a·x + c·y + tx, y' = b·x + d·y + ty
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First `inner`, then this one.
    constexpr Affine operator*(const Affine& inner) const {
        // Order matters: a shift by 10 times a scale of 2 takes x = 3 to 16, the other way round
        // to 26.
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// Of a flattened node (scale 0) nothing can be hit: everything maps far away.
    Affine inverse() const {
        const float det = a * d - b * c;
        if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, -1e9f, -1e9f};
        const float i = 1 / det;
        // For scale 2 and shift 10 this is scale 0.5 and shift −5, which takes 16 back to 3.
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
    Rect box(const Rect& r) const {
        // All four corners are needed, as a turn can make any of them the outermost: 4 × 2 turned
        // by a quarter becomes 2 × 4.
        const Vec2 p[4] = {(*this)({r.x, r.y}), (*this)({r.right(), r.y}), (*this)({r.x, r.top()}),
                           (*this)({r.right(), r.top()})};
        const auto [x0, x1] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
        const auto [y0, y1] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
        return {x0, y0, x1 - x0, y1 - y0};
    }
    // Mirrored or scaled still counts as upright; a half turn does only if b and c are exactly 0.
    bool upright() const { return b == 0 && c == 0; }
};
