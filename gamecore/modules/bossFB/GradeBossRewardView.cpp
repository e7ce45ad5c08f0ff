/*
 * Offers the experience of a beaten grade boss, plain or multiplied for gold, and sends the choice
 * to the server. Amount and price come from the row of gradeBoss(); without one, the plain claim
 * is the only offer. The claim itself does not close the panel, and the close handler refuses as
 * long as the hero is on a grade boss map.
 */
#include "gamecore/modules/bossFB/GradeBossRewardView.h"

#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

GradeBossRewardView::GradeBossRewardView()
    : BasePanel({.style = 3, .size = {520, 380}, .title = "#common/fontTips.png"}) {
    constexpr int kExperience = 22800100;
    Layout layout("GradeBossRewardView");
    layout.add(this, ui::newRays(), "item", -1);
    layout.add(this, make<GoodsItem>(p_goods{.typeid_ = kExperience, .num = 1}, GoodsItem::Options{}), "item");
    std::vector<ClaimButtons::Offer> offers{{.text = "领取奖励"}};
    if (const auto* row = BossFBModel::gradeBoss()) {
        layout.add(this,
                   make<MultiLabel>(MultiLabel::Parts{{"经验 ", ui::color::white},
                                                      {std::to_string(row->reward_exp), ui::color::orange}},
                                    MultiLabel::Options{.fontSize = 24}),
                   "exp", Vec2{0.5f, 0.5f});
        // Asked once, so that the factor and the words on the button agree.
        const bool celebrates = DungeonModel::isHaveCeleBrationActivity();
        offers.push_back(
            {.times = celebrates ? 5 : 3, .gold = row->jieri_mult, .text = celebrates ? "五倍领取" : "三倍奖励"});
    }
    const auto claim = [](int times) {
        // The request carries a kind of claim, not the factor: 3 and 5 both go out as 2, and 1 as
        // 1.
        Dispatcher::dispatchEvent(EventType::REQUEST_GRADE_BOSS_FETCH, times > 1 ? 2 : 1);
    };
    layout.add(
        this,
        make<ClaimButtons>(ClaimButtons::Options{.offers = offers, .claim = claim, .onlyMembers = false, .step = 230}),
        "claim");
}

/// Outside there may be nothing left to claim: whoever leaves has it with him.
void GradeBossRewardView::onCloseClickedHandler() {
    if (BossFBModel::isGradeBossMap()) NotifyOnScreen::add("您还未领取奖励");
    else BasePanel::onCloseClickedHandler();
}
