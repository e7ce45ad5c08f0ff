#include "engine/node/Shapes.h"

#include "engine/draw/Painter.h"

static std::vector<Vec2> disc(Vec2 center, float radius, int corners = 40) {
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) {
        const float a = float(i) * 6.2831853f / float(corners);
        points.push_back(center + Vec2{std::cos(a), std::sin(a)} * radius);
    }
    return points;
}

void ColorBox::draw(Painter& painter) { painter.fill(getBox(), getColor()); }

void DrawNode::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 along = to - from;
    const float length = along.length();
    if (length <= 0) return;
    const Vec2 side = Vec2{-along.y, along.x} * (width / 2 / length);
    fill({from + side, to + side, to - side, from - side}, color);
}
void DrawNode::dot(Vec2 center, float radius, Color color) { fill(disc(center, radius, 20), color); }
void DrawNode::fill(std::vector<Vec2> polygon, Color color) { shapes_.push_back({std::move(polygon), color}); }

void DrawNode::draw(Painter& painter) {
    std::vector<Painter::Vertex> corners;
    std::vector<uint16_t> order;
    for (const Shape& s : shapes_) {
        corners.clear();
        order.clear();
        for (const Vec2 p : s.points) corners.push_back({p, s.color, {}});
        for (uint16_t i = 2; i < s.points.size(); ++i) order.insert(order.end(), {0, uint16_t(i - 1), i});
        painter.triangles(nullptr, corners, order);
    }
}

void ClipNode::visit(Painter& painter) {
    if (!isVisible() || getOpacity() == 0) return;
    const Painter::State outside = painter.enter(toParent(), 255, false, false);
    if (radius_ > 0) painter.pushClipCircle(center_, radius_);
    else painter.pushClip(getBox());
    painter.leave(outside);
    Node::visit(painter);
    painter.popClip();
}
bool ClipNode::passesTouch(Vec2 at) const {
    return radius_ > 0 ? (fromScreen(at) - center_).length() <= radius_ : isHit(at);
}

void Spotlight::draw(Painter& painter) {
    // a ring from the hole's rim far beyond the screen; the clip does the rest
    const std::vector<Vec2> rim = disc(hole_, radius_, 48), far = disc(hole_, 4000, 48);
    const uint16_t n = uint16_t(rim.size());
    std::vector<Painter::Vertex> corners;
    std::vector<uint16_t> order;
    for (const Vec2 p : rim) corners.push_back({p, getColor(), {}});
    for (const Vec2 p : far) corners.push_back({p, getColor(), {}});
    for (uint16_t i = 0; i < n; ++i) {
        const uint16_t j = uint16_t((i + 1) % n);
        order.insert(order.end(), {i, j, uint16_t(n + i), j, uint16_t(n + j), uint16_t(n + i)});
    }
    painter.pushClip(getBox());
    painter.triangles(nullptr, corners, order);
    painter.popClip();
}
