/*
 * Shows the present beast with the gain and cost of its next level, and sends the request to raise
 * it. The window never changes the level itself: the answer goes into ShenShouModel::info, and
 * that change brings refresh() back, which redraws and shows the rise.
 */
#include "gamecore/modules/shenshou/ShenShouAdvanceView.h"

#include "gameconfig/shenshou.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/shenshou/BeastAttributes.h"
#include "gamecore/modules/shenshou/ShenShouModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/ui.h"
#include "proto/shenshou.h"

static ShenShouModel& model() { return ShenShouModel::getInstance(); }

ShenShouAdvanceView::ShenShouAdvanceView()
    : BasePanel({.size = {760, 520}, .title = "#shenshou/sjssxy.png", .isQuestion = true}),
      layout_("ShenShouAdvanceView") {
    stage_ = layout_.add(this, make<Stage>(Size{350, 442}, Stage::Hall::Yes), "stage", -2);
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 2}), "name");
    step_ = layout_.add(
        this, make<GrowthStep>(GrowthStep::Options{.size = {360, 442}, .buttons = {{"升 级", [this] { advance(); }}}}),
        "step");
    step_->getButton()->setName("advance");
}

void ShenShouAdvanceView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &ShenShouModel::info, [this] { refresh(); });
    refresh();
    askAnew(scope, [] { ProtoManager::send(m_shenshou_info_tos{}); });
}

void ShenShouAdvanceView::refresh() {
    const auto* row = model().info ? ShenShouModel::getRow(model().info->level) : nullptr;
    // Hiding the step hides its button too. advance() relies on this, as it reads info without a
    // test.
    step_->setVisible(row != nullptr);
    if (!row) return;  // nothing is invented before the answer
    // level_ starts at -1, so the first drawing is not taken for a rise. Afterwards 87 followed by
    // 88 shows the effect, while 88 drawn again does not.
    if (const int before = std::exchange(level_, int(row->level)); before >= 0 && before < level_)
        GameEffects::showRise(this, layout_.at("stage"));
    // The effect is started only when the picture differs from the last one, so a new level with
    // the same beast does not restart it. Image 3 plays "3_1".
    if (std::exchange(shown_, int(row->image)) != row->image) stage_->showEffect(std::to_string(row->image) + "_1");
    name_->setString(std::string(row->name) + " Lv" + std::to_string(row->level));
    auto content = BeastAttributes::of(row->level);
    // BeastAttributes leaves the costs open; the fruit for the next level stands in the row of the
    // present one.
    if (!content.isTop) content.costs = {{row->item[0].id, row->item[0].count}};
    step_->show(content);
}

void ShenShouAdvanceView::advance() {
    if (!ShenShouModel::getRow(model().info->level + 1)) return NotifyOnScreen::add("已达到最高等级");
    if (!step_->canPay()) {
        const auto& fruit = ShenShouModel::getRow(model().info->level)->item[0];
        // Needing 500 and having 420 makes 80 the number proposed in the purchase window.
        const int missing = int(fruit.count) - BagModel::getInstance().getGoodsNumByTypeId(int(fruit.id));
        NotifyOnScreen::add("神兽灵果不足");
        // An item without a quick-buy offer gets the notice only.
        if (const auto* offer = gameconfig::quickbuyshop2[fruit.id])
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                      OpenGoodsBuy{.data = *offer, .num = missing});
        return;
    }
    // Settled by the controller when m_shenshou_peiyang_toc arrives.
    asking_.send(m_shenshou_peiyang_tos{});
}
