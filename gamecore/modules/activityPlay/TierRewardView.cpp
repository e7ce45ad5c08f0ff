/*
 * Builds a small window for one tier: its points, the goods it gives and a claim button whose look
 * follows from the model. All of it is worked out in the constructor, so the window shows the
 * state at its opening. A claim sends a request and closes the window without waiting for the
 * reply.
 */
#include "gamecore/modules/activityPlay/TierRewardView.h"

#include "gameconfig/activeTaskRewards.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/ui/ui.h"

TierRewardView::TierRewardView(int tier)
    : BasePanel({.style = 3, .size = {500, 290}, .title = "#common/fontTips.png", .isQuestion = true}) {
    Layout layout("TierRewardView");
    const ActivityPlayModel& model = ActivityPlayModel::getInstance();
    // Tier 1 reads entry 0, so the tier must lie between 1 and the number of rows.
    const auto& row = *gameconfig::activeTiers[size_t(tier) - 1];
    layout.add(this, ui::newLabel(std::to_string(row.proceeds) + "活跃奖励：", {.size = 20, .color = ui::color::def}),
               "caption", {0, 0.5f});
    std::vector<int> gift;
    for (const Reward& reward : row.reward1) gift.push_back(reward.id);
    layout.add(
        this,
        make<RewardRow>(GameUtil::getGiftGoodsIdByGiftId(gift), RewardRow::Options{.width = 440, .centered = true}),
        "rewards");
    layout.add(this, ui::newCommonButton("取 消"), "cancel")->onClick([this] { onCloseClickedHandler(); });
    const bool isClaimed = model.isClaimed(tier);
    auto* claim = layout.add(this,
                             ui::newGreenButton(isClaimed               ? "已领取"
                                                : model.isReached(tier) ? "点击领取"
                                                                        : "领 取"),
                             "claim");
    claim->enable(!isClaimed);
    // Grey does not mean dead: a tier not yet reached looks grey but is left enabled, while a
    // claimed one is both grey and disabled.
    claim->setGrey(!model.isReached(tier) || isClaimed);
    claim->onClick([this, tier] {
        ProtoManager::send(m_completion_reward_tos{.reward_id = tier});  // who asks too early reads why
        onCloseClickedHandler();
    });
}
