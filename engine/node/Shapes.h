#pragma once
#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// A rectangle of one colour: veils, rules, backgrounds.
class ColorBox : public Node {
public:
    ColorBox(Size size, Color color) : Node(size) { setColor(color); }
    void draw(Painter&) override;
};

/// Free lines, discs and polygons, kept until cleared.
class DrawNode : public Node {
public:
    void line(Vec2 from, Vec2 to, float width, Color color);
    void dot(Vec2 center, float radius, Color color);
    void fill(std::vector<Vec2> convexPolygon, Color color);
    void clear() { shapes_.clear(); }
    void draw(Painter&) override;

private:
    struct Shape {
        std::vector<Vec2> points;
        Color color;
    };
    std::vector<Shape> shapes_;  // convex polygons
};

/// Shows what is in it only inside its box or inside a circle; touches outside hit nothing in it.
class ClipNode : public Node {
public:
    explicit ClipNode(Size size) : Node(size) {}
    void setCircle(Vec2 center, float radius) { center_ = center, radius_ = radius; }  // instead of the box
    void visit(Painter&) override;
    bool passesTouch(Vec2 screenPoint) const override;

protected:
    virtual void pushClip(Painter&) const;

private:
    Vec2 center_;
    float radius_ = 0;
};

/// Everything dark but a round hole.
class Spotlight : public Node {
public:
    Spotlight(Size size, Vec2 hole, float radius, Color dark = {0, 0, 0, 150})
        : Node(size), hole_(hole), radius_(radius) {
        setColor(dark);
    }
    void draw(Painter&) override;

private:
    Vec2 hole_;
    float radius_;
};
