#include "gamecore/common/TitlePicture.h"

#include "engine/node/Action.h"
#include "gameconfig/titleVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

Owned<Node> ui::newTitlePicture(int titleId, bool breathes) {
    const auto* row = gameconfig::titleVO[titleId];
    const std::string picture = row ? std::string(row->url) : std::to_string(titleId);
    if (breathes && FigureDef::load(AnimationManager::TYPE_EFFECT, picture)) {  // the great ones gleam
        constexpr float kAnchor = 22;                                           // so far below their middle
        auto title = newNode({});
        AnimationManager::showEffect(title.get(), {.id = picture, .at = {0, -kAnchor}});
        return title;
    }
    auto plate = newSpr("title/" + picture + ".png");
    if (!plate->getPicture()) return nullptr;
    if (breathes)  // a little, so that it is seen in a crowd
        plate->runAction(action::forever(action::sequence(action::scaleTo(0.9f, 1.04f), action::scaleTo(0.9f, 1))));
    auto title = newNode({});
    title->addChild(std::move(plate));
    return title;
}
