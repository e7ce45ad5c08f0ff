#pragma once

#include "engine/node/Node.h"

class Element;

/// What a blow feels like where it lands.
namespace Impact {
/// A round patch that fades towards its edge: shadow or light below what lies or stands there.
Owned<Node> newGlow(Size size, Color color);
/// Light is seen before dark ground; so it can be soft enough to cover nobody.
void darkenGround(Element& under);

/// Plays once on the ground, below everybody.
void mark(std::string_view effect, std::string_view action, Vec2 at);

/// Where a giant is met: on the side from which the blow comes. From its feet.
Vec2 placeOnGiant(const Element& giant, const Element& striker);
/// Of a light on somebody, beside one on a man. Spells are painted large and grow less on giants.
float sizeOn(const Element& body, bool isSpell);

struct Hit {
    int direction = 0;     // it came this way
    bool isOwn = false;    // of the own fight, on either side: both stop short, there is light
    bool isHeavy = false;  // the ground shakes
    int category = 1;      // of the skill: steel, storm and spirits burst in colours of their own
};
void land(Element& on, Element* striker, const Hit& hit);
}  // namespace Impact
