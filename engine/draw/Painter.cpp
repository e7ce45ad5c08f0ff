#include "engine/draw/Painter.h"

#include "engine/draw/Glyphs.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"

using Device::Corner;

// --- the frame ---

void Painter::begin(float pixelsPerPoint, Rect area) {
    state_ = {};
    state_.transform = {pixelsPerPoint, 0, 0, -pixelsPerPoint, area.x, area.top()};
    clips_.assign({{area.x, area.y, area.right(), area.top(), 0, 0, 0}});
    clipCorners_.clear();
    fades_.clear();
    greys_.clear();
    runs_ = 0;
    quads = 0;
    ++frame;
}
void Painter::send() {
    Texture::make(greys_);
    for (const Run& run : std::span(all_).first(runs_)) Device::draw(run.image, run.corners, run.triangles);
}

Painter::State Painter::enter(const Affine& toParent, int opacity, bool grey, bool additive) {
    const State outside = state_;
    state_.transform = state_.transform * toParent;
    state_.opacity *= float(opacity) / 255;
    state_.grey |= grey;
    state_.additive |= additive;
    return outside;
}

// --- clipping ---

/// Cuts a convex polygon at a line, keeping what lies on the side of the normal (x, y).
static void cut(std::vector<Corner>& shape, std::vector<Corner>& spare, float x, float y, float distance) {
    spare.clear();
    for (size_t i = 0; i < shape.size(); ++i) {
        const Corner &a = shape[i], &b = shape[i + 1 < shape.size() ? i + 1 : 0];
        const float da = a.at.x * x + a.at.y * y - distance, db = b.at.x * x + b.at.y * y - distance;
        if (da >= 0) spare.push_back(a);
        if ((da >= 0) == (db >= 0)) continue;
        const float t = da / (da - db);
        spare.push_back({a.at + (b.at - a.at) * t, a.color.mixedWith(b.color, t), a.texel + (b.texel - a.texel) * t});
    }
    std::swap(shape, spare);
}
/// …along all edges of another one, whose corners run so that its inside lies to their right, y down.
static void cut(std::vector<Corner>& shape, std::vector<Corner>& spare, std::span<const Vec2> by) {
    for (size_t i = 0; i < by.size() && !shape.empty(); ++i) {
        const Vec2 a = by[i], b = by[i + 1 < by.size() ? i + 1 : 0];
        const Vec2 inward{a.y - b.y, b.x - a.x};
        cut(shape, spare, inward.x, inward.y, a.x * inward.x + a.y * inward.y);
    }
}

void Painter::pushClip(Rect r) {
    const Affine& t = state_.transform;
    if (!t.upright())
        return pushClip(std::array{t({r.x, r.y}), t({r.right(), r.y}), t({r.right(), r.top()}), t({r.x, r.top()})});
    const Rect box = t.box(r);
    Clip c = clips_.back();
    c.x0 = std::max(c.x0, box.x), c.x1 = std::min(c.x1, box.right());
    c.y0 = std::max(c.y0, box.y), c.y1 = std::min(c.y1, box.top());
    clips_.push_back(c);
}
void Painter::pushClip(Rect r, Fades fades) {
    pushClip(r);
    const Affine& t = state_.transform;
    const auto add = [&](Vec2 edge, Vec2 inward, float length) {
        if (length <= 0) return;
        const Vec2 from = t(edge), way = t(edge + inward * length) - from;
        const float part = 1 / std::max(way.x * way.x + way.y * way.y, 1e-6f);
        fades_.push_back({way.x * part, way.y * part, (from.x * way.x + from.y * way.y) * part});
    };
    add({r.x, r.y}, {1, 0}, fades.left);
    add({r.right(), r.y}, {-1, 0}, fades.right);
    add({r.x, r.top()}, {0, -1}, fades.top);
    add({r.x, r.y}, {0, 1}, fades.bottom);
    clips_.back().fades = fades_.size();
    if (aside_.size() < fades_.size()) aside_.resize(fades_.size());
}
void Painter::pushClipCircle(Vec2 center, float radius) {
    std::array<Vec2, 48> round;
    for (size_t i = 0; i < round.size(); ++i) {
        const float angle = float(i) * 6.2831853f / float(round.size());
        round[i] = state_.transform(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    pushClip(round);
}
void Painter::pushClip(std::span<const Vec2> convex) {
    float area = 0;
    shape_.clear();
    for (size_t i = 0; i < convex.size(); ++i) {
        const Vec2 a = convex[i], b = convex[(i + 1) % convex.size()];
        area += a.x * b.y - b.x * a.y;
        shape_.push_back({a, {}, {}});
    }
    if (area < 0) std::reverse(shape_.begin(), shape_.end());  // a mirrored node turns its corners round
    Clip c = clips_.back();
    cut(shape_, spare_, std::span(clipCorners_).subspan(c.first, c.corners));
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    c.first = clipCorners_.size();
    c.corners = shape_.size();
    for (const Corner& corner : shape_) {
        const Vec2 p = corner.at;
        clipCorners_.push_back(p);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    c.x0 = std::max(c.x0, low.x), c.x1 = std::min(c.x1, high.x);
    c.y0 = std::max(c.y0, low.y), c.y1 = std::min(c.y1, high.y);
    clips_.push_back(c);
}
void Painter::popClip() {
    clips_.pop_back();
    clipCorners_.resize(clips_.back().first + clips_.back().corners);
    fades_.resize(clips_.back().fades);
}

/// Nearly everything stands upright, and a frame asks thousands of times.
static Rect boxOf(const Affine& t, const Rect& r) {
    if (!t.upright()) return t.box(r);
    const float width = t.a * r.width, height = t.d * r.height;
    return {t.a * r.x + t.tx + std::min(width, 0.f), t.d * r.y + t.ty + std::min(height, 0.f), std::abs(width),
            std::abs(height)};
}
static bool touches(const Rect& box, float x0, float y0, float x1, float y1) {
    return box.x < x1 && box.right() > x0 && box.y < y1 && box.top() > y0;
}
static Rect boxAround(std::span<const Corner> shape) {
    Vec2 low = shape[0].at, high = low;
    for (const Corner& c : shape.subspan(1)) {
        low = {std::min(low.x, c.at.x), std::min(low.y, c.at.y)};
        high = {std::max(high.x, c.at.x), std::max(high.y, c.at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
bool Painter::isInSight(Rect own) const {
    const Clip& c = clips_.back();
    return touches(boxOf(state_.transform, own), c.x0, c.y0, c.x1, c.y1);
}

// --- collecting ---

void Painter::emit(Device::Image* image, std::span<const Corner> convex, const Rect& box) {
    // it may join an earlier run when it covers nothing that came since
    constexpr size_t kLookBack = 8;
    size_t at = runs_;
    for (size_t i = runs_; i > 0 && runs_ - i < kLookBack; --i) {
        const Run& run = all_[i - 1];
        if (run.image == image) {
            at = i - 1;
            break;
        }
        if (touches(box, run.x0, run.y0, run.x1, run.y1)) break;
    }
    if (at == runs_) {
        if (++runs_ > all_.size()) all_.emplace_back();
        Run& fresh = all_[at];
        fresh.image = image;
        fresh.x0 = fresh.y0 = 1e9f, fresh.x1 = fresh.y1 = -1e9f;
        fresh.corners.clear();
        fresh.triangles.clear();
    }
    Run& run = all_[at];
    run.x0 = std::min(run.x0, box.x), run.x1 = std::max(run.x1, box.right());
    run.y0 = std::min(run.y0, box.y), run.y1 = std::max(run.y1, box.top());
    const int first = int(run.corners.size());
    run.corners.resize(run.corners.size() + convex.size());
    Corner* corner = &run.corners[size_t(first)];
    for (const Corner& c : convex)  // rounding must not lead out of the image
        *corner++ = {c.at, c.color, {std::clamp(c.texel.x, 0.f, 1.f), std::clamp(c.texel.y, 0.f, 1.f)}};
    run.triangles.resize(run.triangles.size() + 3 * (convex.size() - 2));
    int* index = run.triangles.data() + run.triangles.size() - 3 * (convex.size() - 2);
    for (int i = 2; i < int(convex.size()); ++i) *index++ = first, *index++ = first + i - 1, *index++ = first + i;
    ++quads;
}

void Painter::emitClipped(Device::Image* image) {
    const Clip& c = clips_.back();
    const Rect box = boxAround(shape_);
    if (!touches(box, c.x0, c.y0, c.x1, c.y1)) return;
    if (box.x < c.x0) cut(shape_, spare_, 1, 0, c.x0);
    if (box.right() > c.x1) cut(shape_, spare_, -1, 0, -c.x1);
    if (box.y < c.y0) cut(shape_, spare_, 0, 1, c.y0);
    if (box.top() > c.y1) cut(shape_, spare_, 0, -1, -c.y1);
    cut(shape_, spare_, std::span(clipCorners_).subspan(c.first, c.corners));
    emitFaded(image, 0);
}

/// Cuts off what lies in the zone of each fade, so that colours run evenly across it.
void Painter::emitFaded(Device::Image* image, size_t i) {
    for (; i < clips_.back().fades && shape_.size() >= 3; ++i) {
        const Fade fade = fades_[i];
        if (std::ranges::all_of(shape_, [&](const Corner& c) { return fade.at(c.at) >= 1; })) continue;
        aside_[i] = shape_;
        cut(shape_, spare_, -fade.x, -fade.y, -fade.from - 1);
        for (Corner& c : shape_) c.color = Color{0, 0, 0, 0}.mixedWith(c.color, std::clamp(fade.at(c.at), 0.f, 1.f));
        emitFaded(image, i + 1);
        std::swap(shape_, aside_[i]);
        cut(shape_, spare_, fade.x, fade.y, fade.from + 1);
    }
    if (shape_.size() >= 3) emit(image, shape_, boxAround(shape_));
}

/// What goes to the device: faded, greyed, multiplied by alpha; a glow has none.
Color Painter::ink(Color c, bool onWhite) const {
    if (state_.grey) c.r = c.g = c.b = uint8_t(onWhite ? greyOf(c) : greyOf(c) * 6 / 5);
    const float alpha = state_.opacity * float(c.a) / 255;
    const auto part = [alpha](uint8_t v) { return uint8_t(float(v) * alpha + 0.5f); };
    return {part(c.r), part(c.g), part(c.b), state_.additive ? uint8_t(0) : part(255)};
}

/// Plain colours come from a white spot beside the glyphs: bars and the names over them go out together.
bool Painter::find(const Picture* picture, Rect source, Texels& t) {
    if (!picture) {
        picture = &Glyphs::whiteSpot();
        const Vec2 middle = picture->pixels.center();
        source = {middle.x, middle.y, 0, 0};
    }
    Texture* texture = picture->texture.get();
    if (!texture) return false;
    float width = float(texture->width), height = float(texture->height);
    if (state_.grey && !texture->isWhite) {
        const Rect& part = picture->pixels;
        t.image = texture->getGrey(part, !picture->caps.any(), greys_);  // what stretches is a frame or a button
        source.x -= part.x, source.y -= part.y;
        width = part.width, height = part.height;
    } else {
        t.image = texture->get();
    }
    t.from = {source.x / width, source.y / height};
    t.to = {source.right() / width, source.top() / height};
    return t.image != nullptr;
}

void Painter::quad(const Picture* picture, Rect source, Rect own, Color top, Color bottom, bool flipX, bool flipY) {
    const Affine& t = state_.transform;
    const Clip& c = clips_.back();
    const Rect box = boxOf(t, own);
    if (!touches(box, c.x0, c.y0, c.x1, c.y1)) return;
    const bool onWhite = !picture || (picture->texture && picture->texture->isWhite);
    const Color high = ink(top, onWhite), low = top == bottom ? high : ink(bottom, onWhite);
    if (high == Color{0, 0, 0, 0} && low == high) return;
    Corner corners[4] = {
        {t({own.x, own.top()})}, {t({own.right(), own.top()})}, {t({own.right(), own.y})}, {t({own.x, own.y})}};
    if (picture) {
        // enlarged, it would show a trace of its neighbours in the sheet
        const auto inset = [](float& from, float& length, Vec2 edge) {
            const float pixels = edge.length();
            if (pixels <= length) return;
            const float part = 0.5f - 0.5f * length / pixels;
            from += part, length -= 2 * part;
        };
        inset(source.x, source.width, corners[1].at - corners[0].at);
        inset(source.y, source.height, corners[3].at - corners[0].at);
    }
    Texels texels;
    if (!find(picture, source, texels)) return;  // its pixels are on their way
    auto [u0, v0] = texels.from;
    auto [u1, v1] = texels.to;
    if (flipX) std::swap(u0, u1);
    if (flipY) std::swap(v0, v1);
    corners[0].texel = {u0, v0}, corners[1].texel = {u1, v0}, corners[2].texel = {u1, v1}, corners[3].texel = {u0, v1};
    corners[0].color = corners[1].color = high, corners[2].color = corners[3].color = low;
    if (!c.corners && !c.fades && box.x >= c.x0 && box.y >= c.y0 && box.right() <= c.x1 && box.top() <= c.y1)
        return emit(texels.image, corners, box);
    shape_.assign(std::begin(corners), std::end(corners));
    emitClipped(texels.image);
}

// --- what nodes call ---

void Painter::part(const Picture& p, Rect source, Rect box, Color tint, bool flipX, bool flipY) {
    if (!p.texture || source.width <= 0 || source.height <= 0) return;
    // the visible pixels may be less than the picture
    const float sx = box.width / source.width, sy = box.height / source.height;
    const float left = std::max(source.x, p.offset.x), top = std::max(source.y, p.offset.y);
    const float right = std::min(source.right(), p.offset.x + p.pixels.width / p.density);
    const float bottom = std::min(source.y + source.height, p.offset.y + p.pixels.height / p.density);
    if (left >= right || top >= bottom) return;
    const float fromLeft = flipX ? source.right() - right : left - source.x;
    const float fromTop = flipY ? source.y + source.height - bottom : top - source.y;
    const Rect at{box.x + fromLeft * sx, box.top() - (fromTop + bottom - top) * sy, (right - left) * sx,
                  (bottom - top) * sy};
    const Rect pixels{p.pixels.x + (left - p.offset.x) * p.density, p.pixels.y + (top - p.offset.y) * p.density,
                      (right - left) * p.density, (bottom - top) * p.density};
    quad(&p, pixels, at, tint, tint, flipX, flipY);
}
void Painter::picture(const Picture& p, Rect box, Color tint, bool flipX, bool flipY) {
    part(p, {0, 0, p.size.width, p.size.height}, box, tint, flipX, flipY);
}
void Painter::gradient(const Picture& p, Rect box, Color top, Color bottom) { quad(&p, p.pixels, box, top, bottom); }

void Painter::pixels(const Picture& p, Vec2 corner, Color top, Color bottom) {
    const Affine outside = std::exchange(state_.transform, {1, 0, 0, -1, corner.x, corner.y + p.pixels.height});
    quad(&p, p.pixels, {0, 0, p.pixels.width, p.pixels.height}, top, bottom);
    state_.transform = outside;
}

void Painter::stretched(const Picture& p, Rect box, Color tint, bool flipX, bool flipY) {
    if (!p.caps.any()) return picture(p, box, tint, flipX, flipY);
    const Affine outside = state_.transform;
    if (flipX) state_.transform = state_.transform * Affine{-1, 0, 0, 1, box.x + box.right(), 0};
    if (flipY) state_.transform = state_.transform * Affine{1, 0, 0, -1, 0, box.y + box.top()};
    // corners shrink together when the box is smaller than they are
    const float w = p.size.width, h = p.size.height;
    const float fx = std::min(1.f, box.width / std::max(p.caps.left + p.caps.right, 1.f));
    const float fy = std::min(1.f, box.height / std::max(p.caps.top + p.caps.bottom, 1.f));
    const float sx[4] = {0, p.caps.left, w - p.caps.right, w}, sy[4] = {0, p.caps.top, h - p.caps.bottom, h};
    const float dx[4] = {0, p.caps.left * fx, box.width - p.caps.right * fx, box.width};
    const float dy[4] = {0, p.caps.top * fy, box.height - p.caps.bottom * fy, box.height};
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i)
            if (dx[i + 1] > dx[i] && dy[j + 1] > dy[j])
                part(p, {sx[i], sy[j], sx[i + 1] - sx[i], sy[j + 1] - sy[j]},
                     {box.x + dx[i], box.top() - dy[j + 1], dx[i + 1] - dx[i], dy[j + 1] - dy[j]}, tint);
    state_.transform = outside;
}

void Painter::fill(Rect box, Color color) { quad(nullptr, {}, box, color, color); }

void Painter::polygon(std::span<const Vec2> convex, Color color) {
    Texels white;
    if (convex.size() < 3 || !find(nullptr, {}, white)) return;
    const Vec2 texel = white.from;
    const Color full = ink(color, true), none{0, 0, 0, 0};
    const auto at = [&](size_t i) { return state_.transform(convex[i % convex.size()]); };
    float area = 0;
    for (size_t i = 0; i < convex.size(); ++i) area += at(i).x * at(i + 1).y - at(i + 1).x * at(i).y;
    // the colour fades out over one pixel across each edge
    const auto outward = [&](size_t i) {
        const auto normal = [&](Vec2 a, Vec2 b) {
            const Vec2 n{b.y - a.y, a.x - b.x};
            return n * ((area > 0 ? 1.f : -1.f) / std::max(n.length(), 1e-6f));
        };
        const Vec2 a = normal(at(i + convex.size() - 1), at(i)), b = normal(at(i), at(i + 1));
        return (a + b) * (0.5f / std::max(1 + a.x * b.x + a.y * b.y, 0.2f));
    };
    Vec2 before = outward(0), first = before;
    for (size_t i = 0; i < convex.size(); ++i) {
        const Vec2 next = i + 1 < convex.size() ? outward(i + 1) : first, a = at(i), b = at(i + 1);
        shape_.assign(
            {{a - before, full, texel}, {b - next, full, texel}, {b + next, none, texel}, {a + before, none, texel}});
        emitClipped(white.image);
        before = next;
    }
    shape_.clear();
    for (size_t i = 0; i < convex.size(); ++i) shape_.push_back({at(i) - outward(i), full, texel});
    emitClipped(white.image);
}

void Painter::triangles(const Picture* p, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    Texels texels;
    if (!find(p, p ? p->pixels : Rect{}, texels)) return;
    const bool onWhite = !p || p->texture->isWhite;
    const auto corner = [&](const Vertex& v) {
        Vec2 along{0.5f, 0.5f};
        if (p)
            along = (v.source - p->offset) * p->density,
            along = {along.x / p->pixels.width, along.y / p->pixels.height};
        const Vec2 size = texels.to - texels.from;
        return Corner{state_.transform(v.at), ink(v.color, onWhite),
                      texels.from + Vec2{size.x * along.x, size.y * along.y}};
    };
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        shape_.assign(
            {corner(vertices[indices[i]]), corner(vertices[indices[i + 1]]), corner(vertices[indices[i + 2]])});
        emitClipped(texels.image);
    }
}
