/*
 * Draws one day of the seven-day gift as a row with its name, its rewards and, at the right,
 * either a button or a red note. The constructor builds all parts and lets `setBtnImg` choose
 * among them by the model's status. A tap runs the owner's callback and sends the claim; the look
 * changes when `setBtnImg` is called again.
 */
#include "gamecore/modules/openServerGift/DayGiftCellView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/ui/ui.h"

DayGiftCellView::DayGiftCellView(int day, Size size) : BaseLayer({.enabled = false}), day_(day) {
    constexpr float kName = 78, kButton = 112, kMargin = 10, kGap = 4, kMost = 6;  // gifts beside each other
    setContentSize(size);
    const float middle = size.height / 2, right = size.width - kMargin - kButton / 2;
    const float room = size.width - kName - kButton - 2 * kMargin;
    addChild(ui::new9Spr("#common/smallBj.png", size), getBox().center(), -2);
    today_ = addChild(ui::new9Spr("#common/celBg1_2.png", size), getBox().center(), -1);
    name_ = addChild(ui::newCaption("第" + std::to_string(day) + "天", 24), {kName / 2 + 2, middle});
    // Shrinks the gifts so that six fit, but does not enlarge them. At the default width the room
    // is 662 - 78 - 112 - 20 = 452, which leaves (452 + 4) / 6 - 4 = 72 for each.
    rewards_ = addChild(
        make<RewardRow>(
            GoodsList(OpenServerGiftModel::rewardsOf(day)),
            RewardRow::Options{
                .width = room, .scale = std::min(1.f, ((room + kGap) / kMost - kGap) / GoodsItem::kSize), .gap = kGap}),
        {kName, middle});
    rewards_->setAnchorPoint({0, 0.5f});
    button_ = addChild(ui::newGreenButton("领 取", {kButton, 50}), {right, middle});
    button_->setCoolingTime(1);
    button_->onClick([this] { take(); });
    ahead_ = addChild(ui::newLabel("条件未满足", {.size = 20, .color = ui::color::red}), {right, middle});
    // Has to come last, since it touches the button, the note, the name and the rewards made
    // above.
    setBtnImg(OpenServerGiftModel::getInstance().getStatus(day));
}

void DayGiftCellView::setBtnImg(int status) {
    const bool isTaken = status == OpenServerGiftModel::Taken;
    // The note and the button share one place, so exactly one of them is visible. A taken day
    // keeps its button, disabled and renamed, and its name and gifts fade; the highlight belongs
    // to a day that can be taken now.
    ahead_->setVisible(status == OpenServerGiftModel::Ahead);
    button_->setVisible(status != OpenServerGiftModel::Ahead);
    button_->setString(isTaken ? "已领取" : "领 取");
    button_->enable(!isTaken);
    today_->setVisible(status == OpenServerGiftModel::Ready);
    constexpr int kOver = 150;
    for (Node* part : {name_, rewards_}) part->setOpacity(isTaken ? kOver : 255);
}
void DayGiftCellView::take() {
    // The callback is optional and runs before the claim goes out, so it must not count on the
    // server's answer.
    if (taken_) taken_();
    OpenServerGiftController::m_welfare_fetch_tos(OpenServerGiftModel::kSevenDays, day_);
}
