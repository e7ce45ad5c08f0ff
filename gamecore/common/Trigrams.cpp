#include "gamecore/common/Trigrams.h"

#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

Owned<Node> ui::newTrigrams(float diameter) {
    auto circle = newSpr("other/trigrams.png");
    circle->setScale(diameter / circle->getContentSize().width);
    circle->setOpacity(100);  // words and numbers lie over it
    circle->runAction(action::forever(action::rotateBy(90, 360)));
    return circle;
}
