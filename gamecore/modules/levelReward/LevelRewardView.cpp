/*
 * Shows the waiting gift: a caption with the level before rays of light, the goods, and a button
 * that claims them. The constructor builds what stays the same, and refresh fills in what depends
 * on the model, on entering and after each change of the level. The button sends the claim and
 * closes the window, but leaves the model's level to the server's answer.
 */
#include "gamecore/modules/levelReward/LevelRewardView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/levelReward/LevelRewardModel.h"
#include "gamecore/ui/ui.h"
#include "proto/smallGifts.h"

static LevelRewardModel& model() { return LevelRewardModel::getInstance(); }

LevelRewardView::LevelRewardView()
    : BasePanel({.style = 3, .size = {600, 380}, .title = "等 级 礼 包"}), layout_("LevelRewardView") {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    auto light = make<ClipNode>(Size{inner.width - 8, 150});
    light->addChild(ui::newRays(), light->getBox().center());
    layout_.add(this, std::move(light), "caption", {0.5f, 0.5f}, -2);
    rewards_ =
        layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 510, .centered = true}), "rewards");
    UIButton* take = layout_.add(this, ui::newGreenButton("领 取"), "take");
    take->onClick([this] {
        ProtoManager::send(m_gift_level_tos{.type = LevelRewardModel::Gift});
        onCloseClickedHandler();
    });
}

void LevelRewardView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &LevelRewardModel::level, [this] { refreshSoon(); });
    refresh();
}

void LevelRewardView::refresh() {
    // Once the gift is gone the last content stays, instead of a caption for level 0.
    if (!model().level) return;
    // The caption is made anew each time; before the first refresh there is none to remove.
    if (caption_) caption_->removeSelf();
    caption_ =
        layout_.add(this, ui::newCaption("恭喜达到" + std::to_string(LevelRewardModel::getShownLevel()) + "级", 36),
                    "caption", {0.5f, 0.5f});
    rewards_->setGoods(LevelRewardModel::rewardsOf(model().level));
}
