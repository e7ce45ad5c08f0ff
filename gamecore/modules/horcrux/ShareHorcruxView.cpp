#include "gamecore/modules/horcrux/ShareHorcruxView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

ShareHorcruxView::ShareHorcruxView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const float middle = room.width / 2;
    addChild(ui::newPage(room), getBox().center(), -1);
    addChild(ui::newSpr("#horcrux/share.png"), {middle, room.height - 140});
    constexpr float kApart = 190;  // one piece, with both
    for (const float x : {middle - kApart, middle + kApart})
        addChild(ui::newGoodsItem(HorcruxModel::getCatalogue().front(), 1, 1.3f), {x, room.height - 130});
    addChild(ui::newCaption("魂器共鸣", 30), {middle, 206});
    addChild(ui::newLabel("点击其他玩家的头像，选择“分享魂器”，双方都不会失去自己的魂器",
                          {.size = 20, .color = ui::color::plain}),
             {middle, 142});
    addChild(ui::new9Spr("#common/smalltitlebg.png", {520, 44}), {middle, 76});
    addChild(make<MultiLabel>(MultiLabel::Parts{{"月卡会员", ui::color::green},
                                                {"可增加每日分享和被分享", ui::color::white},
                                                {"次数", ui::color::green},
                                                {"!", ui::color::white}},
                              MultiLabel::Options{.fontSize = 21}),
             {middle, 76})
        ->setAnchorPoint({0.5f, 0.5f});
}
