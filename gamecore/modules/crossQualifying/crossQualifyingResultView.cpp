#include "gamecore/modules/crossQualifying/crossQualifyingResultView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/cross_rankmatch_reward.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingEvents.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

using Model = CrossQualifyingModel;
using Look = TierPicture::Look;
static constexpr TextStyle kTip{.size = 18, .color = ui::color::def};

crossQualifyingResultView::crossQualifyingResultView(bool won, const Tier& before, const Tier& now)
    : BasePanel({.style = 4, .size = {760, 500}, .needCloseBtn = false}), layout_("crossQualifyingResultView") {
    ui::addOutcome(*this, won);
    layout_.add(this, make<TierPicture>(now, Look::Great), "node");
    layout_.add(this, make<TierPicture>(before, Look::Small), "oldNode");
    layout_.add(this, make<TierPicture>(now, Look::Small), "newNode");
    layout_.add(this, ui::newSpr("#common/ydjt.png"), "arrow");
    layout_.add(this, ui::newLabel(tellChange(before, now), kTip), "tips");
    addReward(won);
    addButton(true);
}

crossQualifyingResultView::crossQualifyingResultView(const Tier& inherited)
    : BasePanel({.style = 4, .size = {520, 480}, .needCloseBtn = false}), layout_("crossQualifyingSeasonView") {
    const Size hall{getContentSize().width - 12, getContentSize().height - 12};
    constexpr float kSunk = 220;  // the sun stands right behind the emblem
    Node* view = addChild(make<ClipNode>(hall), Vec2{6, 6}, -3);
    view->addChild(ui::newScene("#crossQualifying/back.png", {hall.width, hall.height + kSunk}, {20, 8, 10, 120}),
                   {hall.width / 2, (hall.height - kSunk) / 2});
    layout_.add(this, ui::newRays(), "node_extend", -1);
    layout_.add(this, make<TierPicture>(inherited, Look::Great), "node_extend");
    layout_.add(this, ui::newCaption("新赛季段位继承", 28), "tips_extend");
    addButton(false);
}

void crossQualifyingResultView::addReward(bool won) {
    const auto kind = won ? Model::Won : Model::Lost;
    const auto* row = Model::getInstance().rewardOf(kind);
    if (!row) return;
    // two columns, each below the tier it stands under
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {372, 118}), "rewards", -1);
    layout_.add(this, ui::newLabel("经验值：", {.size = 18, .color = ui::color::plain}), "reward_2");
    layout_.add(this, ui::newLabel("+" + std::to_string(row->exp), {.size = 24, .color = ui::color::green}), "exp");
    layout_.add(this, ui::newLabel("获得道具：", {.size = 18, .color = ui::color::plain}), "reward_1");
    layout_.add(this,
                make<RewardRow>(Model::getInstance().goodsOf(kind), RewardRow::Options{.width = 160, .centered = true}),
                "goods");
}

void crossQualifyingResultView::addButton(bool isFight) {
    layout_.add(this, ui::newRedButton("继 续"), "button")->onClick([this, isFight] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_VIEW, kOpen);
        if (isFight) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kOpen);
    });
}
