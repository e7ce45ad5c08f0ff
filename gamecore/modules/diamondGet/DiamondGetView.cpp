#include "gamecore/modules/diamondGet/DiamondGetView.h"

#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/ui.h"
#include "proto/offers.h"

DiamondGetView::DiamondGetView()
    : BasePanel({.size = {420, 540}, .bgImg = "#diamondGet/bg.png", .isQuestion = true}), layout_("DiamondGetView") {
    layout_.add(this, ui::newSpr("#diamondGet/desText.png"), "desText");
    layout_
        .add(this,
             ui::newLabel("准时在线的勇士，\n人人有份，打开就有元宝！",
                          {.size = 22, .color = ui::color::def, .stroke = 2}),
             "words")
        ->setAlign(Label::Align::Center);
    UIButton* open = layout_.add(this, ui::newGreenButton("领取红包", {200, 60}), "openBtn");
    open->setCoolingTime(1);
    open->onClick([] { ProtoManager::send(m_online_hongbao_fetch_tos{}); });
}
