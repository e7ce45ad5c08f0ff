#include "gamecore/ui/Reach.h"

#include "gamecore/ui/ui.h"

void ui::setReach(Node& cell, Node& picture, Reach reach, bool grey) {
    constexpr Color kDark{138, 132, 126, 255};
    constexpr float kCorner = 0.34f, kLight = 2.3f;  // of the picture's width
    for (const char* mark : {"reachMark", "reachLight"})
        if (Node* former = cell.getChildByName(mark)) former->removeSelf();
    const bool isLocked = reach == Reach::Locked;
    picture.setGrey(isLocked || (grey && reach != Reach::Own));
    picture.setColor(isLocked ? kDark : color::white);
    if (reach == Reach::Own) return;
    const float width = picture.getContentSize().width * picture.getScaleX();
    const Vec2 at = picture.getPosition();
    if (reach != Reach::Next)
        cell.addChild(newSpr(isLocked ? "#common/lock.png" : "#common/dpsup.png"),
                      at + Vec2{kCorner * width, -kCorner * width}, picture.getZ() + 2)
            ->setName("reachMark");
    if (isLocked) return;
    Node* light = cell.addChild(newSpr("particle/goods.png"), at, picture.getZ() - 3);
    light->setName("reachLight");
    light->setScale(kLight * width / light->getContentSize().width);
    light->setColor({255, 200, 80, 255});
    light->setAdditive(true);
}
