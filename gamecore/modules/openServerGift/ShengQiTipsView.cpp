#include "gamecore/modules/openServerGift/ShengQiTipsView.h"

#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/ui.h"

ShengQiTipsView::ShengQiTipsView() : BasePanel({.style = 5, .size = {404, 530}, .title = "神影-影魅极刃"}) {
    const float middle = getContentSize().width / 2;
    const Vec2 blade{middle, 346};
    addChild(ui::newRays(), blade)->setScale(0.9f);
    Node* glow = addChild(ui::newSpr("particle/spark.png"), blade);
    glow->setScale(340 / glow->getContentSize().width);
    glow->setColor({150, 70, 255});
    glow->setAdditive(true);
    addChild(ui::newSpr("#rewardSquare/weapon.png"), blade)->setRotation(32);
    float y = 206;
    const auto line = [&](const char* text, Color color) {
        addChild(ui::newLabel(text, {.size = 20, .color = color}), {middle, y});
        y -= 32;
    };
    line("激活后获得神技-召唤影魅极刃", ui::color::white);
    line("使用技能后获得以下属性", ui::color::yellow);
    for (const char* gain : {"攻击:+15400", "魔法:+15400", "道术:+15400", "武器攻击加成:5%"})
        line(gain, ui::color::green);
}

bool ShengQiTipsView::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
