/*
 * Draws plain shapes and cuts what lies in a node to a box or a circle. DrawNode turns lines and
 * discs into polygons, keeps them and paints them in the order they came. ClipNode wraps the usual
 * visit in a clip whose shape a subclass may choose through pushClip. Spotlight builds its
 * triangles anew whenever it is drawn.
 */
#include "engine/node/Shapes.h"

#include "engine/draw/Painter.h"

static constexpr float kTurn = 6.2831853f;
static Vec2 onCircle(Vec2 center, float radius, float turn) {
    return center + Vec2{std::cos(turn * kTurn), std::sin(turn * kTurn)} * radius;
}

void ColorBox::draw(Painter& painter) { painter.fill(getBox(), getColor()); }

void DrawNode::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 along = to - from;
    const float length = along.length();
    if (length <= 0) return;
    // Across the line and half its width long: (0, 0) to (10, 0) with width 2 gives (0, 1). A line
    // of no length has left above, as it would divide by zero.
    const Vec2 side = Vec2{-along.y, along.x} * (width / 2 / length);
    fill({from + side, to + side, to - side, from - side}, color);
}
void DrawNode::dot(Vec2 center, float radius, Color color) {
    // Radius 2 gets 12 corners, radius 10 gets 30, and from about 21.4 on it stays at 64.
    const int corners = std::clamp(int(radius * 3), 12, 64);
    std::vector<Vec2> disc;
    for (int i = 0; i < corners; ++i) disc.push_back(onCircle(center, radius, float(i) / float(corners)));
    fill(std::move(disc), color);
}
void DrawNode::fill(std::vector<Vec2> polygon, Color color) { shapes_.push_back({std::move(polygon), color}); }

void DrawNode::draw(Painter& painter) {
    for (const Shape& s : shapes_) painter.polygon(s.points, s.color);
}

void ClipNode::visit(Painter& painter) {
    if (!isVisible() || getOpacity() == 0) return;
    // The clip is given in this node's own coordinates, so its transform holds just while the clip
    // is pushed. It is left before Node::visit; the clip itself stays until the children are
    // drawn.
    const Painter::State outside = painter.enter(toParent(), 255, false, false);
    pushClip(painter);
    painter.leave(outside);
    Node::visit(painter);
    painter.popClip();
}
void ClipNode::pushClip(Painter& painter) const {
    if (radius_ > 0) painter.pushClipCircle(center_, radius_);
    else painter.pushClip(getBox());
}
bool ClipNode::passesTouch(Vec2 at) const {
    return radius_ > 0 ? (fromScreen(at) - center_).length() <= radius_ : isHit(at);
}

void Spotlight::draw(Painter& painter) {
    // rings from the hole's soft rim to far beyond the screen; the clip does the rest
    constexpr uint16_t kCorners = 64;
    std::array<Painter::Vertex, 3 * kCorners> corners;
    std::array<uint16_t, 12 * kCorners> order;
    for (uint16_t i = 0; i < kCorners; ++i) {
        const float turn = float(i) / kCorners;
        corners[i] = {onCircle(hole_, radius_ - 1, turn), getColor().withAlpha(0), {}};
        corners[kCorners + i] = {onCircle(hole_, radius_ + 2, turn), getColor(), {}};
        corners[2 * kCorners + i] = {onCircle(hole_, 4000, turn), getColor(), {}};
        // The last corner joins up with the first, which closes the ring.
        const uint16_t next = uint16_t((i + 1) % kCorners);
        for (uint16_t ring = 0; ring < 2; ++ring) {
            const uint16_t inner = uint16_t(ring * kCorners), outer = uint16_t(inner + kCorners);
            const uint16_t quad[6] = {uint16_t(inner + i),    uint16_t(inner + next), uint16_t(outer + i),
                                      uint16_t(inner + next), uint16_t(outer + next), uint16_t(outer + i)};
            // Two quads per corner, six indices each: 64 × 2 × 6 fills the 12 × 64 places exactly.
            std::ranges::copy(quad, &order[size_t(i * 2 + ring) * 6]);
        }
    }
    painter.pushClip(getBox());
    painter.triangles(nullptr, corners, order);
    painter.popClip();
}
