#include "gamecore/common/TitlePicture.h"

#include "engine/node/Action.h"
#include "gameconfig/titleVO.h"
#include "gamecore/ui/ui.h"

Owned<Node> ui::newTitlePicture(int titleId, bool breathes) {
    const auto* row = gameconfig::titleVO[titleId];
    auto plate = newSpr("title/" + (row ? std::string(row->url) : std::to_string(titleId)) + ".png");
    if (!plate->getPicture()) return nullptr;
    if (breathes)  // a little, so that it is seen in a crowd
        plate->runAction(action::forever(action::sequence(action::scaleTo(0.9f, 1.04f), action::scaleTo(0.9f, 1))));
    auto title = newNode({});
    title->addChild(std::move(plate));
    return title;
}
