/*
 * Holds up precious things in the middle of a darkened screen. The base view brings the darkness,
 * the hint and the touch that closes it; the two derived views add their pictures in their
 * constructors. One shows a thing just lent, chosen from a table row by the player's category and
 * either worn by his figure or drawn alone; the other shows a row of greyed things that have run
 * out. A touch closes either and resumes the quests, while the second view's own timer closes it
 * without that.
 */
#include "gamecore/modules/newerGuide/JipinShowView.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jipinshow.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"

JipinView::JipinView() {
    const Size screen = Screen::size();
    setContentSize(screen);
    TalkLayer::waitsFor(this);
    addChild(ui::newLayer(screen, {0, 0, 0, 220}), -2);
}

void JipinView::addHint(float below) {
    Node* go = addChild(ui::newLabel("点击任意处继续", {.size = 20, .color = ui::color::gold, .stroke = 2}),
                        getBox().center() - Vec2{0, below});
    go->setAnchorPoint({0.5f, 0.5f});
    go->runAction(action::forever(action::sequence(action::fadeTo(0.8f, 110), action::fadeTo(0.8f, 255))));
}

/// Over the whole screen, also where its layer is smaller.
void JipinView::onEnter() {
    BaseLayer::onEnter();
    // The inverse of the parent's transform cancels it: under a parent at (100, 50) scaled by 0.5
    // the view goes to (-200, -100) with scale 2. This has to wait for onEnter, as the constructor
    // has no parent yet.
    const Affine toLayer = getParent()->toScreen().inverse();
    setPosition(toLayer({0, 0}));
    setScale(toLayer.a, toLayer.d);
}

void JipinView::onCloseClickedHandler() {
    removeSelf();
    MissionModel::getInstance().autoFindTarget();
}

JipinShowView::JipinShowView(const jipinshowRow& row) {
    setName("JipinShowView");
    const Vec2 middle = getBox().center();
    constexpr Size kHall{620, 372};
    constexpr float kAbove = 18;
    auto* hall = addChild(make<Stage>(kHall), middle + Vec2{0, kAbove}, -2);
    AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = middle + Vec2{0, kAbove}, .z = -1});
    addChild(ui::newCaption("获得限时珍品", 38), middle + Vec2{0, 230}, 1);  // wings and horns reach behind it
    addHint(270);
    const int piece = row.piece[myRole().attr.category];
    // A copy, so that dressing the figure leaves the role's real look alone.
    p_skin skin = myRole().attr.skin;
    const auto* item = gameconfig::itemVO[piece];
    // 1240009 / 10000 gives 124, a mount, and 1230009 gives 123, a wing. A weapon is told by the
    // item's own kind, and what fits none of these is worn as clothes, also when the table lacks
    // the item.
    const int kind = piece / 10000;
    if (kind == 124) skin.mounts = piece, skin.fashion_wing = 0;  // up there they would lie behind the title
    else
        skin.mounts = 0, (kind == 123                 ? skin.fashion_wing
                          : item && item->kind == 101 ? skin.weapon
                                                      : skin.clothes) = piece;
    // His own mount was cleared above, so this means that a mount is the prize.
    const bool rides = skin.mounts != 0;
    const float scale = rides ? 0.66f : kind == 123 ? 0.84f : 0.98f;  // a horse is tall, and wings rise over his head
    const Vec2 feet = middle + Vec2{0, kAbove - kHall.height / 2 + hall->getFeet() - 14};
    const bool isBlade = item && item->kind == 101;  // in his hand one would see little of it
    const Vec2 above = middle + Vec2{0, kAbove + 14};
    // Only one of the two is built; a blade needs a picture named after its id, such as
    // 1011019.png.
    Node* prize = isBlade ? addChild(ui::newSpr("#newerGuide/" + std::to_string(piece) + ".png"), above)
                          : addChild(ui::createPlayerManager(myRole().base.sex, skin, scale), feet);
    if (isBlade) addChild(ui::newRays(), above, -1)->setScale(0.95f);
    prize->setOpacity(0);
    prize->runAction(action::fadeIn(0.4f));
    addChild(ui::newCaption(GameUtil::getItemName(piece), 32), middle - Vec2{0, 195}, 1);
    addChild(ui::newLabel("借你十分钟，尽情施展", {.size = 24, .color = ui::color::gold, .stroke = 2}),
             middle - Vec2{0, 234})
        ->setAnchorPoint({0.5f, 0.5f});
}

JipinExpireView::JipinExpireView(const std::vector<int>& expired) {
    setName("JipinExpireView");
    constexpr float kStep = 128, kMargin = 40, kLeast = 480, kHeight = 310;
    // Up to three things fit the least width, since 3 * 128 + 80 = 464; four make it 592.
    const Size plate{std::max(kLeast, kStep * float(expired.size()) + 2 * kMargin), kHeight};
    const Vec2 middle = getBox().center();
    addChild(ui::newShadow(plate), middle - Vec2{plate.width, plate.height} / 2, -1);
    addChild(ui::new9Spr("#common/tipsPanel.png", plate), middle);
    addChild(ui::new9Spr("other/victoryband.png", {360, 76}), middle + Vec2{0, plate.height / 2 - 4}, 1);
    addChild(ui::newCaption("珍品已到期", 38), middle + Vec2{0, plate.height / 2 - 2}, 2);
    // Centres the row: four things stand at -192, -64, 64 and 192.
    float x = -kStep * float(expired.size() - 1) / 2;
    for (const int type : expired) {
        GoodsItem* cell = addChild(make<GoodsItem>(p_goods{.typeid_ = type}, GoodsItem::Options{.notShowEff = true}),
                                   middle + Vec2{x, 32}, 1);  // a tap on it goes on, too
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setScale(1.25f);
        cell->setGrey(true);
        addChild(ui::newSpr("#newerGuide/expired.png"), middle + Vec2{x, -40}, 2);
        x += kStep;
    }
    addChild(ui::newLabel("真正属于你的，要靠自己去挣", {.size = 24, .color = ui::color::def}), middle - Vec2{0, 100},
             1)
        ->setAnchorPoint({0.5f, 0.5f});
    addHint(plate.height / 2 + 40);
}
void JipinExpireView::onEnter() {
    constexpr float kRead = 8;
    JipinView::onEnter();
    // Goes through removeSelf and not onCloseClickedHandler, since that would also call
    // autoFindTarget.
    TimerManager::after(scope, kRead, [this] { removeSelf(); });  // who did not touch it may be away: he stays
}
