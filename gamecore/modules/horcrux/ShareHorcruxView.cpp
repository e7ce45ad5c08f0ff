/*
 * Draws a picture that explains sharing: two figures in a hall with the same artifact beside each
 * of them, and the words on how to share below. All of it is built once in the constructor from
 * the player's look at that moment, and no handler is connected, so a later change of the role
 * does not show here.
 */
#include "gamecore/modules/horcrux/ShareHorcruxView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

/// Two who stand together, and one piece that both have.
ShareHorcruxView::ShareHorcruxView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const float middle = room.width / 2;
    addChild(ui::newPage(room), getBox().center(), -1);

    // kWords is the strip at the bottom kept for the text, and the hall takes what remains: a room
    // 600 high leaves 600 - 112 - 12 = 476.
    constexpr float kWords = 112, kAir = 12, kApart = 270, kBetween = 130, kFigure = 0.9f, kFeet = 56;
    const Size hall{room.width - 2 * kAir, room.height - kWords - kAir};
    Node* both = addChild(ui::newScene("#horcrux/hall.png", hall), {middle, kWords + hall.height / 2});
    const float centre = hall.width / 2, items = 0.55f * hall.height;  // in the round window
    const p_skin friends{.weapon = 1012015, .clothes = 1022014};
    // A copy, so that taking the mount away for this picture leaves the role itself as it is.
    p_skin own = myRole().attr.skin;
    own.mounts = 0;
    // Glow and shadow share one layer and are drawn in the order they are added; the figure lies
    // one above, so it covers both.
    const auto stand = [&](int sex, const p_skin& skin, float x) {
        // on a dark floor nobody has a shadow
        both->addChild(ui::newGlow({300, 110}, {255, 226, 190}, 180), {x, kFeet});
        Node* shadow =
            both->addChild(ui::newSpr("#common/shadow.png"), {x, kFeet - 8});  // one foot is before the other
        // Width and height are scaled apart, so the shadow comes out 190 by 52 whatever the size
        // of its picture.
        shadow->setScale(190 / shadow->getContentSize().width, 52 / shadow->getContentSize().height);
        both->addChild(ui::createPlayerManager(sex, skin, kFigure), {x, kFeet}, 1);
    };
    stand(myRole().base.sex, own, centre - kApart);
    stand(2, friends, centre + kApart);
    both->addChild(ui::newRays(), {centre, items});
    both->addChild(ui::newSpr("#horcrux/rings.png"), {centre, items}, 1);
    // Both sides take the same first entry, which makes it one piece that two have. The catalogue
    // must not be empty here.
    for (const float x : {centre - kBetween, centre + kBetween})
        both->addChild(ui::newGoodsItem(HorcruxModel::getCatalogue().front(), 1, 1.1f), {x, items}, 1);
    both->addChild(ui::newCaption("魂器共鸣", 34), {centre, hall.height - 40}, 1);

    addChild(ui::newLabel("点击其他玩家的头像，选择“分享魂器”，双方都不会失去自己的魂器",
                          {.size = 20, .color = ui::color::plain}),
             {middle, 86});
    // Added before the words at the same place, so that it lies behind them.
    addChild(ui::new9Spr("#common/smalltitlebg.png", {520, 44}), {middle, 38});
    addChild(make<MultiLabel>(MultiLabel::Parts{{"月卡会员", ui::color::green},
                                                {"可增加每日分享和被分享", ui::color::white},
                                                {"次数", ui::color::green},
                                                {"!", ui::color::white}},
                              MultiLabel::Options{.fontSize = 21}),
             {middle, 38})
        ->setAnchorPoint({0.5f, 0.5f});
}
