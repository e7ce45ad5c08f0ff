// 名人堂: the panel of its fights.
#include "gamecore/modules/hallOfFame/HallOfFameInfoView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// With rewards the background is kSize.height - 136 high, without them another 76 less.
static constexpr float kPad = -136, kRewards = 76;

HallOfFameInfoView::HallOfFameInfoView() : BossBaseView({.pad = kPad, .clock = "副本剩余时间:"}) {
    Layout layout("HallOfFameInfoView");
    const MultiLabel::Options style{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f};
    target_ = layout.add(getLayer(), make<MultiLabel>(MultiLabel::Parts{{"通关条件:"}, {"", ui::color::green}}, style),
                         "target", Vec2{0, 0.5f});
    rewardName_ =
        layout.add(getLayer(), make<MultiLabel>(MultiLabel::Parts{{"挑战奖励:"}}, style), "reward", Vec2{0, 0.5f});
    rewards_ = layout.add(getLayer(), make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 180}), "rewards");
}

// The listener follows later changes of the stage. The direct refresh() is needed as well, because
// the stage may have been set before the panel came up.
void HallOfFameInfoView::onEnter() {
    BossBaseView::onEnter();
    HallOfFameModel::getInstance().registerModelChanged(scope, &HallOfFameModel::stage, [this] { refresh(); });
    refresh();
}

void HallOfFameInfoView::refresh() {
    const auto* stage = gameconfig::hallOfFameVO[HallOfFameModel::getInstance().stage];
    // For an unknown stage the panel keeps what it showed before.
    if (!stage) return;
    target_->setString("击杀" + GameUtil::getMonsterName(stage->mid[myRole().attr.category]));
    // Places are compared, not stage ids. With cleared at 5, the stage on place 5 hides its
    // rewards and the one on place 6 shows them.
    const bool isFirst = stage->arrayOrder > HallOfFameModel::getInstance().cleared;  // nothing is given twice
    rewardName_->setVisible(isFirst);
    rewards_->setVisible(isFirst);
    setBackgroundHeight(kSize.height + kPad - (isFirst ? 0 : kRewards));
    std::vector<p_goods> goods;
    // A reward slot with id 0 is empty and is skipped, so the row holds between none and three
    // goods.
    for (const auto& [id, count] : {std::pair{stage->reward1, stage->num1}, std::pair{stage->reward2, stage->num2},
                                    std::pair{stage->reward3, stage->num3}})
        if (id) goods.push_back({.typeid_ = id, .num = count, .bind = true});
    rewards_->setGoods(goods);
}

// Both ends belong to the range: maps 510001 to 510010 get this panel.
MODULE(hallOfFamePanel) {
    MapPanels::provide<HallOfFameInfoView>(HallOfFameModel::kFirstMap, HallOfFameModel::kLastMap);
}
