#pragma once
#include "engine/node/Node.h"

class MapView;
namespace vuzivu {
class VuzivuMcm;
}

/// The map on the screen, and the finger on it: a tap walks, talks, attacks or picks up; a held finger leads.
class SceneView : public Node {
public:
    explicit SceneView(const vuzivu::VuzivuMcm& data);
    void onEnter() override;
    MapView* map;

private:
    void tap(Vec2 screen);
    void lead();
    void markGround(Vec2 at);

    bool held_ = false;
    double heldSince_ = 0, ledAt_ = 0;
    Vec2 finger_;
};
