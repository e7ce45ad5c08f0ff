#pragma once
#include <cmath>

#include "gamecore/ui/ui.h"

/// A wire of light from one talent, or point, to the next; dark before both are awake.
inline void addWire(Node& parent, Vec2 from, Vec2 to, bool isLit) {
    const Vec2 way = to - from;
    const float length = std::hypot(way.x, way.y), turn = -std::atan2(way.y, way.x) * 180 / float(M_PI);
    const auto line = [&](float width, Color color) {
        Node* wire = parent.addChild(ui::newLayer({length, width}, color), (from + to) * 0.5f);
        wire->setAnchorPoint({0.5f, 0.5f});
        wire->setRotation(turn);
    };
    line(10, isLit ? Color{255, 176, 64, 70} : Color{0, 0, 0, 90});
    line(4, isLit ? Color{255, 222, 130, 255} : Color{110, 100, 92, 255});
}
