#include "gamecore/modules/newerGuide/JipinShowView.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jipinshow.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/common/TalkLayer.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"

static constexpr float kCell = 100, kStamp = 32;

JipinView::JipinView(const char* title, const char* hint) {
    const Size screen = Screen::size();
    setContentSize(screen);
    TalkLayer::waitsFor(this);
    addChild(ui::newLayer(screen, {0, 0, 0, 220}), -2);
    const Vec2 middle{screen.width / 2, screen.height / 2};
    light_ = AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = middle, .z = -1});
    addChild(ui::newCaption(title, 38), middle + Vec2{0, 230}, 1);  // wings and horns reach behind it
    Node* go = addChild(ui::newLabel(hint, {.size = 20, .color = ui::color::gold, .stroke = 2}), middle - Vec2{0, 270});
    go->setAnchorPoint({0.5f, 0.5f});
    go->runAction(action::forever(action::sequence(action::fadeTo(0.8f, 110), action::fadeTo(0.8f, 255))));
}

void JipinView::onCloseClickedHandler() {
    removeSelf();
    MissionModel::getInstance().autoFindTarget();
}

JipinShowView::JipinShowView(const jipinshowRow& row) : JipinView("获得限时珍品", "点击任意处继续") {
    setName("JipinShowView");
    const int piece = row.piece[myRole().attr.category];
    p_skin skin = myRole().attr.skin;
    const auto* item = gameconfig::itemVO[piece];
    const int kind = piece / 10000;
    if (kind == 124) skin.mounts = piece;
    else
        skin.mounts = 0, (kind == 123                 ? skin.fashion_wing
                          : item && item->kind == 101 ? skin.weapon
                                                      : skin.clothes) = piece;
    const Vec2 middle{Screen::size().width / 2, Screen::size().height / 2};
    const bool rides = skin.mounts != 0;
    const float scale = rides ? 0.8f : kind == 123 ? 0.95f : 1.15f;  // a horse is tall, and wings rise over his head
    Node* hero =
        addChild(ui::createPlayerManager(myRole().base.sex, skin, scale), middle - Vec2{0, rides ? 120.f : 150.f});
    hero->setOpacity(0);
    hero->runAction(action::fadeIn(0.4f));
    addChild(ui::newCaption(GameUtil::getItemName(piece), 32), middle - Vec2{0, 195}, 1);
    addChild(ui::newLabel("借你十分钟，尽情施展", {.size = 24, .color = ui::color::gold, .stroke = 2}),
             middle - Vec2{0, 234})
        ->setAnchorPoint({0.5f, 0.5f});
}

JipinExpireView::JipinExpireView(const std::vector<int>& expired) : JipinView("珍品已到期", "点击任意处继续") {
    setName("JipinExpireView");
    const Vec2 middle{Screen::size().width / 2, Screen::size().height / 2};
    if (light_) {  // what remains of their splendour
        light_->setPosition(middle + Vec2{0, 50});
        light_->setGrey(true);
        light_->setOpacity(60);
    }
    Node* row = addChild(ui::newNode({kCell * float(expired.size()), kCell + kStamp}), middle + Vec2{0, 50});
    row->setAnchorPoint({0.5f, 0.5f});
    float x = kCell / 2;
    for (const int type : expired) {
        GoodsItem* cell = row->addChild(ui::newGoodsItem(type, 1), {x, kStamp + kCell / 2});
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setNotShowEff(true);
        cell->setOpacity(110);  // in its colours: white wings are a mere blot in grey
        row->addChild(ui::newLabel("已过期", {.size = 20, .color = ui::color::red, .stroke = 2}), {x, kStamp / 2});
        x += kCell;
    }
    addChild(ui::newLabel("真正属于你的，要靠自己去挣", {.size = 24, .color = ui::color::def, .stroke = 2}),
             middle - Vec2{0, 50})
        ->setAnchorPoint({0.5f, 0.5f});
}
