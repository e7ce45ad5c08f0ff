#include "gamecore/modules/crossServer/GirlTipsView.h"

#include "engine/node/Shapes.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

GirlTipsView::GirlTipsView(const std::string& msg) {
    constexpr Size kCard{560, 200};
    const Rect screen = VisibleRect::getVisibleRect();
    setContentSize({screen.width, screen.height});
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newLayer({screen.width, screen.height}, {1, 1, 1, 100}));
    const Vec2 middle = getBox().center();
    Node* card = addChild(ui::new9Spr("#common/middleBj2.png", kCard), middle);
    card->setAnchorPoint({0.5f, 0.5f});
    Node* guide = card->addChild(ui::newSpr("icon/head/halfhead/n003.png"), {102, 0});
    guide->setAnchorPoint({0.5f, 0});
    guide->setScale(0.74f);    // her flowers and pins are clear of the frame
    constexpr float kRim = 5;  // runs before her
    card->addChild(make<ClipNode>(Size{kCard.width, kRim}), 1)
        ->addChild(ui::new9Spr("#common/middleBj2.png", kCard), Vec2{kCard.width / 2, kCard.height / 2});
    card->addChild(make<HtmlLabel>(HtmlUtil::font(HtmlUtil::createHtmlExpression(msg), "#ffffff", 28),
                                   HtmlLabel::Options{.width = 325, .fontSize = 28, .phrases = true}),
                   {kCard.width - 345, kCard.height / 2})
        ->setAnchorPoint({0, 0.5f});
    Node* go = addChild(ui::newLabel("点击任意处继续", {.size = 22, .color = ui::color::gold, .stroke = 2}),
                        middle - Vec2{0, kCard.height / 2 + 30});
    go->setAnchorPoint({0.5f, 0.5f});
    // often a contest has begun, and all its buttons wait under her
    constexpr float kReads = 5;
    TimerManager::after(scope, kReads, [this] { removeSelf(); });
    // what she said was about a place; often she greets whoever has just come there
    const int next = SceneModule::getNextMap(), place = next ? next : GameGlobal().map.mapId;
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this, place] {
        if (GameGlobal().map.mapId != place) removeSelf();
    });
}
