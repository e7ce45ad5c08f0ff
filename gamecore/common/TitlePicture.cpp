#include "gamecore/common/TitlePicture.h"

#include "engine/node/Action.h"
#include "gameconfig/titleVO.h"
#include "gamecore/ui/ui.h"

Owned<Node> ui::newTitlePicture(int titleId) {
    const auto* row = gameconfig::titleVO[titleId];
    auto name = newSpr("title/" + (row ? std::string(row->url) : std::to_string(titleId)) + ".png");
    if (!name) return nullptr;
    auto title = newNode({});
    const Size size = name->getContentSize();
    Node* back = title->addChild(new9Spr("title/back.png", {size.width + 70, 44}));
    if (back) back->setOpacity(190);
    // breathes a little, so that it is seen in a crowd
    name->runAction(action::forever(action::sequence(action::scaleTo(0.9f, 1.05f), action::scaleTo(0.9f, 1))));
    title->addChild(std::move(name));
    return title;
}
