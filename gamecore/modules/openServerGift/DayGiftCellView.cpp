#include "gamecore/modules/openServerGift/DayGiftCellView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/ui/ui.h"

DayGiftCellView::DayGiftCellView(int day, Size size) : BaseLayer({.enabled = false}), day_(day) {
    constexpr float kRewards = 392, kSmall = 0.74f;  // six fit beside each other
    setContentSize(size);
    const float middle = size.height / 2, right = size.width - 80;
    addChild(ui::new9Spr("#common/smallBj.png", size), getBox().center(), -1);
    addChild(ui::newCaption("第" + std::to_string(day) + "天", 26), {64, middle});
    addChild(make<RewardRow>(GoodsList(OpenServerGiftModel::rewardsOf(day)),
                             RewardRow::Options{.width = kRewards, .scale = kSmall, .gap = 6}),
             {112, middle})
        ->setAnchorPoint({0, 0.5f});
    button_ = addChild(ui::newGreenButton("领 取", {130, 50}), {right, middle});
    button_->setCoolingTime(1);
    button_->onClick([this] { take(); });
    ahead_ = addChild(ui::newLabel("条件未满足", {.size = 20, .color = ui::color::red}), {right, middle});
    setBtnImg(OpenServerGiftModel::getInstance().getStatus(day));
}

void DayGiftCellView::setBtnImg(int status) {
    const bool isTaken = status == OpenServerGiftModel::Taken;
    ahead_->setVisible(status == OpenServerGiftModel::Ahead);
    button_->setVisible(status != OpenServerGiftModel::Ahead);
    button_->setString(isTaken ? "已领取" : "领 取");
    button_->enable(!isTaken);
}
void DayGiftCellView::take() {
    if (taken_) taken_();
    OpenServerGiftController::m_welfare_fetch_tos(OpenServerGiftModel::kSevenDays, day_);
}
