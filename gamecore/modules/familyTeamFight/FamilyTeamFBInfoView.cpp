#include "gamecore/modules/familyTeamFight/FamilyTeamFBInfoView.h"

#include "gamecore/modules/dungeon/KillLine.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static FamilyTeamFightModel& model() { return FamilyTeamFightModel::getInstance(); }

FamilyTeamFBInfoView::FamilyTeamFBInfoView() : BossBaseView({.title = "行会诛魔"}) {
    target_ = getLayer()->addChild(
        make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
        {14, kSize.height - kHead - 46});
    target_->setAnchorPoint({0, 0.5f});
    setBackgroundHeight(68);
}

void FamilyTeamFBInfoView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &FamilyTeamFightModel::fight, [this] { refresh(); });
    refresh();
}

void FamilyTeamFBInfoView::refresh() {
    const auto& fight = model().fight;
    target_->setString(fight.monster ? killLine("击杀：", {fight.monster, 1, fight.isWon}) : "");
    if (fight.leavesAt) exit_.leaveAt(fight.leavesAt);
}
