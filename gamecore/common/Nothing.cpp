#include "gamecore/common/Nothing.h"

#include "gamecore/common/Trigrams.h"
#include "gamecore/ui/ui.h"

Owned<Node> ui::newNothing(const std::string& words, std::vector<std::string_view> pictures) {
    constexpr float kPicture = 84, kStep = 66;
    auto nothing = newNode({});
    if (Node* ground = nothing->addChild(newTrigrams(172), {0, 46}, -1)) ground->setOpacity(90);
    float x = -kStep * float(pictures.size() - 1) / 2;
    for (const std::string_view picture : pictures) {
        Node* shade = nothing->addChild(newSpr(picture), {x, 46});
        x += kStep;
        if (!shade) continue;
        shade->setScale(kPicture / shade->getContentSize().height);
        shade->setOpacity(205);  // in its own colours: grey metal is a stone
    }
    nothing->addChild(newLabel(words, {.size = 22, .color = color::plain}), {0, -58});
    return nothing;
}
