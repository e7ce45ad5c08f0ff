/*
 * Shows how many fighters of each side still stand, as one coloured line below the head of the
 * panel. The numbers come from ThreeVsThreeModel: they are written once when the panel enters, and
 * again whenever the model's heads field changes.
 */
#include "gamecore/modules/crossServer/CSThreeVsThreeInfoView.h"

#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using Model = ThreeVsThreeModel;

CSThreeVsThreeInfoView::CSThreeVsThreeInfoView() : BossBaseView({.title = "跨服3V3", .clock = "PK时间:"}) {
    heads_ = getLayer()->addChild(make<MultiLabel>(MultiLabel::Parts{{"我方 ", ui::color::green},
                                                                     {"0", ui::color::green, 26},
                                                                     {"   VS   ", ui::color::gold},
                                                                     {"敌方 ", ui::color::red},
                                                                     {"0", ui::color::red, 26}},
                                                   MultiLabel::Options{.fontSize = 20, .stroke = 1.5f}),
                                  {kSize.width / 2, kSize.height - kHead - 56});
    heads_->setAnchorPoint({0.5f, 0.5f});
    setBackgroundHeight(84);
}
void CSThreeVsThreeInfoView::onEnter() {
    BossBaseView::onEnter();
    Model::getInstance().registerModelChanged(scope, &Model::heads, [this] { refresh(); });
    refresh();
}
void CSThreeVsThreeInfoView::refresh() {
    const auto& heads = Model::getInstance().heads;
    // MultiLabel's parts are counted from one here, so 2 and 5 are the two "0" parts given in the
    // constructor. A part added or removed before them shifts these numbers.
    heads_->setString(std::to_string(heads.mine), 2);
    heads_->setString(std::to_string(heads.theirs), 5);
}
