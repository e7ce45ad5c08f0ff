#include "gamecore/modules/horcrux/ShareHorcruxView.h"

#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

/// Two who stand together, and one piece that both have.
ShareHorcruxView::ShareHorcruxView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const float middle = room.width / 2;
    addChild(ui::newPage(room), getBox().center(), -1);

    constexpr float kWords = 112, kAir = 12, kApart = 270, kBetween = 130, kFigure = 0.95f, kFeet = 44,
                    kNear = 1.6f;  // so large is the stage that both stand on it
    const Size hall{room.width - 2 * kAir, room.height - kWords - kAir};
    Stage* both = addChild(make<Stage>(hall, Stage::Hall::Empty), {middle, kWords + hall.height / 2});
    both->approach(kNear);
    const float centre = hall.width / 2, items = hall.height / 2 - 10;
    const p_skin friends{.weapon = 1012015, .clothes = 1022014};
    p_skin own = myRole().attr.skin;
    own.mounts = 0;
    both->getRoom().addChild(ui::createPlayerManager(myRole().base.sex, own, kFigure), {centre - kApart, kFeet}, 1);
    both->getRoom().addChild(ui::createPlayerManager(2, friends, kFigure), {centre + kApart, kFeet}, 1);
    both->addChild(ui::newRays(), {centre, items});
    both->addChild(ui::newSpr("#horcrux/rings.png"), {centre, items}, 1);
    for (const float x : {centre - kBetween, centre + kBetween})
        both->addChild(ui::newGoodsItem(HorcruxModel::getCatalogue().front(), 1, 1.1f), {x, items}, 1);
    both->addChild(ui::newCaption("魂器共鸣", 34), {centre, hall.height - 40}, 1);

    addChild(ui::newLabel("点击其他玩家的头像，选择“分享魂器”，双方都不会失去自己的魂器",
                          {.size = 20, .color = ui::color::plain}),
             {middle, 86});
    addChild(ui::new9Spr("#common/smalltitlebg.png", {520, 44}), {middle, 38});
    addChild(make<MultiLabel>(MultiLabel::Parts{{"月卡会员", ui::color::green},
                                                {"可增加每日分享和被分享", ui::color::white},
                                                {"次数", ui::color::green},
                                                {"!", ui::color::white}},
                              MultiLabel::Options{.fontSize = 21}),
             {middle, 38})
        ->setAnchorPoint({0.5f, 0.5f});
}
