#include "engine/draw/Painter.h"

#include <SDL.h>

#include "engine/draw/Device.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"

struct Painter::Corner : SDL_Vertex {};

/// Grown once, then reused: an unchanged frame allocates nothing.
struct PainterBuffers {
    std::vector<Painter::Corner> vertices;
    std::vector<int> indices;
    std::vector<Painter::Corner> polygon, clipped;
    SDL_Texture* texture = nullptr;
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
};
static PainterBuffers& buffers() {
    static PainterBuffers b;
    return b;
}

// --- the frame ---

void Painter::begin(float pixelsPerPoint, Size pixels) {
    scale_ = pixelsPerPoint;
    pixels_ = pixels;
    state_ = {};
    clips_.clear();
    clips_.push_back({{}, 0, 0, pixels.width, pixels.height});
    drawCalls = quads = 0;
}
void Painter::end() { flush(); }

void Painter::flush() {
    auto& b = buffers();
    if (b.indices.empty()) return;
    SDL_Renderer* device = Device::renderer();
    if (b.texture) SDL_SetTextureBlendMode(b.texture, b.blend);
    else SDL_SetRenderDrawBlendMode(device, b.blend);
    SDL_RenderGeometry(device, b.texture, b.vertices.data(), int(b.vertices.size()), b.indices.data(), int(b.indices.size()));
    b.vertices.clear();
    b.indices.clear();
    ++drawCalls;
}

Painter::State Painter::enter(const Affine& toParent, int opacity, bool grey, bool additive) {
    const State outside = state_;
    state_.transform = state_.transform * toParent;
    state_.opacity *= float(opacity) / 255;
    state_.grey |= grey;
    state_.additive |= additive;
    return outside;
}

Vec2 Painter::toDevice(Vec2 own) const {
    const Vec2 p = state_.transform(own) * scale_;
    return {p.x, pixels_.height - p.y};
}

// --- clipping ---

Painter::Clip Painter::narrowed(std::vector<Vec2> polygon) const {
    const Clip& outer = clips_.back();
    Clip c{std::move(polygon), 1e9f, 1e9f, -1e9f, -1e9f};
    for (const Vec2 p : c.polygon) {
        c.x0 = std::min(c.x0, p.x), c.x1 = std::max(c.x1, p.x);
        c.y0 = std::min(c.y0, p.y), c.y1 = std::max(c.y1, p.y);
    }
    c.x0 = std::max(c.x0, outer.x0), c.y0 = std::max(c.y0, outer.y0);
    c.x1 = std::min(c.x1, outer.x1), c.y1 = std::min(c.y1, outer.y1);
    // a mirrored node turns its corners round
    float area = 0;
    for (size_t i = 0; i < c.polygon.size(); ++i) {
        const Vec2 a = c.polygon[i], b = c.polygon[(i + 1) % c.polygon.size()];
        area += a.x * b.y - b.x * a.y;
    }
    if (area > 0) std::reverse(c.polygon.begin(), c.polygon.end());
    // a round clip inside a box is cut by both; two round ones in each other do not occur
    if (c.polygon.empty()) c.polygon = outer.polygon;
    return c;
}

void Painter::pushClip(Rect r) {
    std::vector<Vec2> corners{toDevice({r.x, r.y}), toDevice({r.right(), r.y}), toDevice({r.right(), r.top()}),
                              toDevice({r.x, r.top()})};
    Clip c = narrowed(corners);
    if (state_.transform.upright()) c.polygon = clips_.back().polygon;
    clips_.push_back(std::move(c));
}
void Painter::pushClipCircle(Vec2 center, float radius) {
    constexpr int kCorners = 40;
    std::vector<Vec2> round;
    for (int i = 0; i < kCorners; ++i) {
        const float angle = float(i) * 6.2831853f / kCorners;
        round.push_back(toDevice(center + Vec2{std::cos(angle), std::sin(angle)} * radius));
    }
    clips_.push_back(narrowed(std::move(round)));
}
void Painter::popClip() { clips_.pop_back(); }

bool Painter::isInSight(Rect own) const {
    const Rect box = state_.transform.box(own);
    const Clip& c = clips_.back();
    return box.x * scale_ < c.x1 && box.right() * scale_ > c.x0 && pixels_.height - box.top() * scale_ < c.y1 &&
           pixels_.height - box.y * scale_ > c.y0;
}

// --- collecting ---

/// Cuts a convex polygon at the line p·n = d, keeping what lies on the side of n.
template <class V>
static void cut(const std::vector<V>& in, std::vector<V>& out, float nx, float ny, float d) {
    out.clear();
    for (size_t i = 0; i < in.size(); ++i) {
        const V &a = in[i], &b = in[(i + 1) % in.size()];
        const float da = a.position.x * nx + a.position.y * ny - d, db = b.position.x * nx + b.position.y * ny - d;
        if (da >= 0) out.push_back(a);
        if ((da >= 0) == (db >= 0)) continue;
        const float t = da / (da - db);
        const auto mix = [t](float x, float y) { return x + (y - x) * t; };
        const auto mixed = [&](uint8_t x, uint8_t y) { return uint8_t(mix(x, y) + 0.5f); };
        V v = a;
        v.position = {mix(a.position.x, b.position.x), mix(a.position.y, b.position.y)};
        v.tex_coord = {mix(a.tex_coord.x, b.tex_coord.x), mix(a.tex_coord.y, b.tex_coord.y)};
        v.color = {mixed(a.color.r, b.color.r), mixed(a.color.g, b.color.g), mixed(a.color.b, b.color.b),
                   mixed(a.color.a, b.color.a)};
        out.push_back(v);
    }
}

void Painter::emit(Texture* texture, std::span<const Corner> convex) {
    auto& b = buffers();
    SDL_Texture* handle = !texture ? nullptr : state_.grey ? texture->getGrey() : texture->get();
    if (texture && !handle) return;  // its pixels are on their way
    const SDL_BlendMode blend = state_.additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
    if (handle != b.texture || blend != b.blend || b.vertices.size() > 60000) {
        flush();
        b.texture = handle;
        b.blend = blend;
    }
    const int first = int(b.vertices.size());
    b.vertices.insert(b.vertices.end(), convex.begin(), convex.end());
    for (int i = 2; i < int(convex.size()); ++i) b.indices.insert(b.indices.end(), {first, first + i - 1, first + i});
    ++quads;
}

void Painter::clipAndEmit(Texture* texture, std::vector<Corner>& shape) {
    const Clip& c = clips_.back();
    float x0 = 1e9f, y0 = 1e9f, x1 = -1e9f, y1 = -1e9f;
    for (const Corner& v : shape) {
        x0 = std::min(x0, v.position.x), x1 = std::max(x1, v.position.x);
        y0 = std::min(y0, v.position.y), y1 = std::max(y1, v.position.y);
    }
    if (x1 <= c.x0 || x0 >= c.x1 || y1 <= c.y0 || y0 >= c.y1) return;
    auto& spare = buffers().clipped;
    const auto cutAt = [&](float nx, float ny, float d) {
        cut(shape, spare, nx, ny, d);
        std::swap(shape, spare);
    };
    if (x0 < c.x0) cutAt(1, 0, c.x0);
    if (x1 > c.x1) cutAt(-1, 0, -c.x1);
    if (y0 < c.y0) cutAt(0, 1, c.y0);
    if (y1 > c.y1) cutAt(0, -1, -c.y1);
    for (size_t i = 0; i < c.polygon.size() && !shape.empty(); ++i) {
        // the corners run so that the inside lies to their left as the player sees them
        const Vec2 a = c.polygon[i], b = c.polygon[(i + 1) % c.polygon.size()];
        const float nx = b.y - a.y, ny = a.x - b.x;
        cutAt(nx, ny, a.x * nx + a.y * ny);
    }
    if (shape.size() >= 3) emit(texture, shape);
}

static constexpr float kLargest = 256;

void Painter::quad(const Picture* p, Rect source, Rect box, Color top, bool flipX, bool flipY, const Color* bottom) {
    const auto faded = [&](Color c) { return SDL_Color{c.r, c.g, c.b, uint8_t(float(c.a) * state_.opacity + 0.5f)}; };
    const SDL_Color high = faded(top), low = bottom ? faded(*bottom) : high;
    if (high.a == 0 && low.a == 0) return;
    if (!isInSight(box)) return;
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    Texture* texture = nullptr;
    if (p && !bottom && Device::isSoftware() && std::max(source.width, source.height) > kLargest) {
        // without a graphics card large triangles overflow: two halves
        Rect s1 = source, s2 = source, b1 = box, b2 = box;
        if (source.width > source.height) {
            s1.width = s2.width = source.width / 2, s2.x += s1.width;
            b1.width = b2.width = box.width / 2, (flipX ? b1 : b2).x += b1.width;
        } else {
            s1.height = s2.height = source.height / 2, s2.y += s1.height;
            b1.height = b2.height = box.height / 2, (flipY ? b2 : b1).y += b1.height;
        }
        const bool before = std::exchange(onPixels_, state_.transform.upright());  // and no seam between them
        quad(p, s1, b1, top, flipX, flipY, nullptr);
        quad(p, s2, b2, top, flipX, flipY, nullptr);
        onPixels_ = before;
        return;
    }
    if (p) {
        texture = p->texture.get();
        u0 = source.x / float(texture->width), u1 = source.right() / float(texture->width);
        v0 = source.y / float(texture->height), v1 = (source.y + source.height) / float(texture->height);
        if (flipX) std::swap(u0, u1);
        if (flipY) std::swap(v0, v1);
    }
    const auto corner = [&](float x, float y, float u, float v, SDL_Color c) {
        Vec2 at = toDevice({x, y});
        if (onPixels_) at = {std::round(at.x), std::round(at.y)};
        return Corner{{{at.x, at.y}, c, {u, v}}};
    };
    auto& shape = buffers().polygon;
    shape.assign({corner(box.x, box.top(), u0, v0, high), corner(box.right(), box.top(), u1, v0, high),
                  corner(box.right(), box.y, u1, v1, low), corner(box.x, box.y, u0, v1, low)});
    clipAndEmit(texture, shape);
}

// --- what nodes call ---

void Painter::part(const Picture& p, Rect source, Rect box, Color tint, bool flipX, bool flipY) {
    if (!p.texture || source.width <= 0 || source.height <= 0) return;
    // the visible pixels may be less than the picture
    const float sx = box.width / source.width, sy = box.height / source.height;
    const float left = std::max(source.x, p.offset.x), top = std::max(source.y, p.offset.y);
    const float right = std::min(source.right(), p.offset.x + p.pixels.width);
    const float bottom = std::min(source.y + source.height, p.offset.y + p.pixels.height);
    if (left >= right || top >= bottom) return;
    const float fromLeft = flipX ? source.right() - right : left - source.x;
    const float fromTop = flipY ? source.y + source.height - bottom : top - source.y;
    const Rect at{box.x + fromLeft * sx, box.top() - (fromTop + bottom - top) * sy, (right - left) * sx, (bottom - top) * sy};
    quad(&p, {p.pixels.x + left - p.offset.x, p.pixels.y + top - p.offset.y, right - left, bottom - top}, at, tint, flipX, flipY,
         nullptr);
}
void Painter::picture(const Picture& p, Rect box, Color tint, bool flipX, bool flipY) {
    part(p, {0, 0, p.size.width, p.size.height}, box, tint, flipX, flipY);
}
void Painter::gradient(const Picture& p, Rect box, Color top, Color bottom) { quad(&p, p.pixels, box, top, false, false, &bottom); }

void Painter::stretched(const Picture& p, Rect box, Color tint) {
    if (!p.caps.any()) return picture(p, box, tint);
    // corners shrink together when the box is smaller than they are
    const float w = p.size.width, h = p.size.height;
    const float fx = std::min(1.f, box.width / std::max(p.caps.left + p.caps.right, 1.f));
    const float fy = std::min(1.f, box.height / std::max(p.caps.top + p.caps.bottom, 1.f));
    const float sx[4] = {0, p.caps.left, w - p.caps.right, w}, sy[4] = {0, p.caps.top, h - p.caps.bottom, h};
    const float dx[4] = {0, p.caps.left * fx, box.width - p.caps.right * fx, box.width};
    const float dy[4] = {0, p.caps.top * fy, box.height - p.caps.bottom * fy, box.height};
    onPixels_ = state_.transform.upright();  // the parts meet without a seam
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i)
            if (dx[i + 1] > dx[i] && dy[j + 1] > dy[j])
                part(p, {sx[i], sy[j], sx[i + 1] - sx[i], sy[j + 1] - sy[j]},
                     {box.x + dx[i], box.top() - dy[j + 1], dx[i + 1] - dx[i], dy[j + 1] - dy[j]}, tint);
    onPixels_ = false;
}

void Painter::fill(Rect box, Color color) { quad(nullptr, {}, box, color, false, false, nullptr); }

void Painter::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 along = to - from;
    const float length = along.length();
    if (length <= 0) return;
    const Vec2 side = Vec2{-along.y, along.x} * (width / 2 / length);
    const Vertex corners[4] = {{from + side, color, {}}, {to + side, color, {}}, {to - side, color, {}}, {from - side, color, {}}};
    constexpr uint16_t order[6] = {0, 1, 2, 0, 2, 3};
    triangles(nullptr, corners, order);
}

void Painter::triangles(const Picture* p, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    Texture* texture = p ? p->texture.get() : nullptr;
    auto& shape = buffers().polygon;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        shape.clear();
        for (size_t k = 0; k < 3; ++k) {
            const Vertex& v = vertices[indices[i + k]];
            const Vec2 at = toDevice(v.at);
            SDL_FPoint uv{0, 0};
            if (texture)
                uv = {(p->pixels.x + v.source.x - p->offset.x) / float(texture->width),
                      (p->pixels.y + v.source.y - p->offset.y) / float(texture->height)};
            shape.push_back({{{at.x, at.y}, {v.color.r, v.color.g, v.color.b, uint8_t(float(v.color.a) * state_.opacity)}, uv}});
        }
        clipAndEmit(texture, shape);
    }
}
