/*
 * Builds a node whose origin lies just above the gap between picture and words: the picture grows
 * upwards, the words downwards.
 */
#include "gamecore/common/Nothing.h"

#include "gamecore/ui/ui.h"

Owned<Node> ui::newNothing(const std::string& words, std::string_view picture) {
    auto nothing = newNode({});
    if (Node* shape = nothing->addChild(newSpr(picture), {0, -38})) {
        shape->setAnchorPoint({0.5f, 0});
        shape->setColor(Color::hex(0xffd596));  // by lamplight
    }
    nothing->addChild(newLabel(words, {.size = 22, .color = color::plain}), {0, -45})->setAnchorPoint({0.5f, 1});
    return nothing;
}
