#pragma once
#include "engine/node/Node.h"
#include "gamecore/manager/Event.h"

struct Showcase : OpenClose {  // index: one of its kinds
    enum Kind { Mounts = 1, Wings, Titles, Seals };
    bool showGuide = false;  // on closing it flies to where its button is
};
namespace EventType {
inline constexpr Event<Showcase> OPEN_CLOSE_GOD_EQUIPS_VIEW{"OPEN_CLOSE_GOD_EQUIPS_VIEW"};
}

/// Leads there from where one has them.
Owned<Node> newShowcaseLink(Showcase::Kind kind, const char* text);
/// Something of that kind is for sale that is finer than this order.
bool showsFiner(Showcase::Kind kind, int order);
