/*
 * Draws a straight wire between two fixed places as a soft glow with a sharp line over it. The
 * light is set at construction, so a change of state takes a new Wire. Both layers get their width
 * from across().
 */
#pragma once
#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/node/Node.h"

/// A wire of light from one talent, or point, to the next; a faint thread before both are awake.
class Wire : public Node {
public:
    Wire(Vec2 from, Vec2 to, bool isLit) : from_(from), to_(to), isLit_(isLit) {}
    void draw(Painter& painter) override {
        if (isLit_) {
            shine(painter, 9, {255, 150, 40, 150});
            line(painter, 3.4f, {255, 206, 104, 255});
            line(painter, 1.4f, {255, 246, 214, 255});
        } else {
            shine(painter, 7, {12, 10, 30, 170});
            line(painter, 1.8f, {176, 188, 222, 190});
        }
    }

private:
    // A vector at right angles to the wire, of length half: for a way of (30, 40) and half 5 it is
    // (-4, 3). The floor of 1 avoids dividing by zero when both ends meet.
    Vec2 across(float half) const {
        const Vec2 way = to_ - from_;
        const float length = std::max(1.f, std::hypot(way.x, way.y));
        return {-way.y / length * half, way.x / length * half};
    }
    void line(Painter& painter, float width, Color color) const {
        const Vec2 side = across(width / 2);
        painter.polygon(std::array{from_ - side, to_ - side, to_ + side, from_ + side}, color);
    }
    /// Strongest in its middle, nothing at its edges.
    void shine(Painter& painter, float half, Color color) const {
        // Corners 2 and 3 lie on the wire itself and 0, 1, 4, 5 on its edges, so two triangles on
        // either side fade from full colour to none.
        static constexpr uint16_t kTriangles[] = {0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5};
        const Vec2 side = across(half);
        Color edge = color;
        edge.a = 0;
        const Painter::Vertex corners[] = {{from_ - side, edge, {}}, {to_ - side, edge, {}},   {from_, color, {}},
                                           {to_, color, {}},         {from_ + side, edge, {}}, {to_ + side, edge, {}}};
        painter.triangles(nullptr, corners, kTriangles);
    }
    Vec2 from_, to_;
    bool isLit_;
};
