#pragma once
#include "engine/node/Node.h"

class Element;
class MapView;
namespace vuzivu {
class VuzivuMcm;
}

/// The map on the screen, and the finger on it: a tap walks, talks, attacks or picks up; a held finger leads.
class SceneView : public Node {
public:
    explicit SceneView(const vuzivu::VuzivuMcm& data);
    void onEnter() override;
    /// Who a tap there chooses; nobody where it leads the hero.
    static Element* elementAt(Vec2 onMap);
    MapView* map;

private:
    void tap();
    void lead();
    void markGround(Vec2 at);

    bool held_ = false, led_ = false;
    double heldSince_ = 0, ledAt_ = 0;
    Vec2 finger_, landed_;  // where it is, and where it came down
    Vec2 pressed_;          // on the map, which goes on under the finger
    Ref<Element> chosen_;
};
