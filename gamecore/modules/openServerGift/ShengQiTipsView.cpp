#include "gamecore/modules/openServerGift/ShengQiTipsView.h"

#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/ui.h"

ShengQiTipsView::ShengQiTipsView() : BasePanel({.style = 5, .size = {404, 530}, .title = "神影-影魅极刃"}) {
    const float middle = getContentSize().width / 2;
    const Vec2 blade{middle, 326};
    addChild(ui::newRays(), blade)->setScale(0.9f);
    Node* glow = addChild(ui::newSpr("particle/spark.png"), blade);
    glow->setScale(340 / glow->getContentSize().width);
    glow->setColor({150, 70, 255});
    glow->setAdditive(true);
    addChild(ui::newSpr("#rewardSquare/weapon.png"), blade)->setRotation(28);
    const auto line = [&](const char* text, Vec2 at, Color color) {
        return addChild(ui::newLabel(text, {.size = 20, .color = color}), at);
    };
    line("激活后获得神技-召唤影魅极刃", {middle, 156}, ui::color::white);
    line("使用技能后获得以下属性", {middle, 122}, ui::color::yellow);
    constexpr const char* kGains[] = {"攻击:+15400", "魔法:+15400", "道术:+15400", "武器攻击加成:5%"};
    for (int i = 0; i < int(std::size(kGains)); ++i)
        line(kGains[i], {i % 2 ? middle - 4 : 34, i < 2 ? 84.f : 50.f}, ui::color::green)->setAnchorPoint({0, 0.5f});
}

bool ShengQiTipsView::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
