/*
 * Shows the pond, offers casts and lists the rewards for casting often. A button only asks the
 * controller to cast; the server's answer changes line and count in the model, and these changes
 * come back here: the line to showLine, which picks the pictures and runs the gauge, the count to
 * refresh. The gauge is given the controller's struggle to report its result. The children are
 * made once in the constructor, except the rewards, which refresh builds anew.
 */
#include "gamecore/modules/fishing/FishingView.h"

#include "gameconfig/hefuFishEtc.h"
#include "gameconfig/hefuFishTimesReward.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/fishing/FishingController.h"
#include "gamecore/modules/fishing/FishingModel.h"
#include "gamecore/modules/fishing/ReelGauge.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

static constexpr int kRules = 141;
static FishingModel& model() { return FishingModel::getInstance(); }

FishingView::FishingView() : BasePanel({.title = "#fishing/title.png"}), layout_("FishingView") {
    addPond();
    // Without a row of prices both buttons are still made and show 0.
    const auto* prices = gameconfig::hefuFishEtc[1];
    addCast(1, "钓鱼1次", prices ? prices->value2 : 0, "castOneBtn", "priceOne");
    addCast(2, "钓鱼10次", prices ? prices->value4 : 0, "castTenBtn", "priceTen");
    UIButton* record = layout_.add(this, ui::newBlueButton("钓鱼记录", {190, 56}), "recordBtn");
    record->setCoolingTime(1);
    record->onClick(FishingController::askRecord);
    layout_.add(this, ui::newHelpButton(kRules), "helpBtn");
    layout_.add(this, ui::newPage({196, 502}), "side", -1);
    layout_.add(this, ui::newCaption("次数奖励", 26), "rewardTitle");
    time_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::white}), "time");
}

void FishingView::addPond() {
    layout_.add(this, ui::newSpr("#fishing/pond.png"), "pond", -1);
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {700, 104}), "shelf", -1);
    const TextStyle words{.size = 22, .color = ui::color::def, .stroke = 2};
    layout_.add(this, ui::newLabel("今日钓鱼次数:", words), "today", {0, 0.5f});
    todayNum_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::green, .stroke = 2}), "todayNum",
                            {0, 0.5f});
    layout_.add(this, ui::newLabel("钓鱼次数每日清空", {.size = 18, .color = ui::color::red, .stroke = 2}), "daily",
                {0, 0.5f});
    // Both effects lie on the same spot: ripples_ is seen from the cast to its end, reeling_ only
    // during the fight.
    ripples_ = layout_.add(this, ui::newNode({1, 1}), "float");
    AnimationManager::showEffect(ripples_, {.id = "shuibo", .soft = true});
    reeling_ = layout_.add(this, ui::newNode({1, 1}), "float");
    AnimationManager::showEffect(reeling_, {.id = "shougan", .soft = true});
    // held_, rod_ and bent_ share one place; showLine leaves just one of them visible.
    held_ = layout_.add(this, ui::newSpr("#fishing/held.png"), "rod");
    rod_ = layout_.add(this, ui::newSpr("#fishing/rod.png"), "rod");
    bent_ = layout_.add(this, ui::newSpr("#fishing/bent.png"), "rod");
    bent_->setName("bent");
    gauge_ = layout_.add(this, make<ReelGauge>(FishingController::struggle), "gauge", {0.5f, 0.5f});
}

void FishingView::addCast(int type, const char* words, int price, const char* button, const char* place) {
    UIButton* go = layout_.add(this, ui::newRedButton(words, {190, 56}), button);
    // Kept, like the price below, so that showLine can grey the buttons and hide the prices
    // together.
    casts_.push_back(go);
    go->setCoolingTime(1);
    // type and price are captured by value, as the button is pressed long after this method has
    // ended. A failed check shows its reason and sends nothing; gold equal to the price is enough.
    go->onClick([type, price] {
        if (model().isFishing()) return NotifyOnScreen::add("正在钓鱼中");
        if (myRole().attr.gold < price) return NotifyOnScreen::add("元宝不够");
        FishingController::cast(type);
    });
    prices_.push_back(
        layout_.add(this, make<MoneyLabel>(Money::Gold, std::to_string(price), MoneyLabel::Options{}), place));
}

void FishingView::onEnter() {
    BasePanel::onEnter();
    // The listeners stand before the question is asked, so its answer finds them ready.
    model().registerModelChanged(scope, &FishingModel::daily_times, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &FishingModel::line, [this] { showLine(); });
    askAnew(scope, FishingController::askInfo);
    // Brings the pictures in step with the line; before it, all three rods would lie on top of
    // each other.
    showLine();
    // An end time of 0 means that nothing has been told yet; count and time then stay blank until
    // the answer.
    if (model().endTime) refresh();  // it was open before
}

void FishingView::onCloseClickedHandler() {
    // Closing by hand waits for Idle, which comes with the catch, the timeout or a lost
    // connection.
    if (model().isFishing()) return NotifyOnScreen::add("正在钓鱼中");
    BasePanel::onCloseClickedHandler();
}

void FishingView::showLine() {
    using Line = FishingModel::Line;
    const Line line = model().line;
    for (UIButton* cast : casts_) ui::setWhyGrey(*cast, line != Line::Idle, "正在钓鱼中");
    for (Node* price : prices_) price->setVisible(line == Line::Idle);
    ripples_->setVisible(line != Line::Idle);
    held_->setVisible(line == Line::Idle);
    rod_->setVisible(line == Line::Cast);
    bent_->setVisible(line == Line::Fight);
    reeling_->setVisible(line == Line::Fight);
    // Every state but Fight stops the gauge, so a catch or a timeout leaves none running.
    if (line == Line::Fight) gauge_->start();
    else gauge_->stop();
}

void FishingView::refresh() {
    todayNum_->setString(std::to_string(model().daily_times));
    const int64_t left = model().endTime - GameGlobal().serverTime;
    // A day that has begun counts as whole: 1 second left gives 1, 86400 give 1 and 86401 give 2.
    time_->setString("剩余时间：" + (left > 0 ? std::to_string((left + 86399) / 86400) + "天" : "无"));
    time_->setColor(left > 0 ? ui::color::white : ui::color::red);
    addRewards();
}

/// A letter brings them as soon as he has cast often enough. Each row names the kind of event that it is not for.
void FishingView::addRewards() {
    // The old rows go as one node, and the pointer gets the new one right after, so it does not
    // keep a removed node.
    if (rewards_) rewards_->removeSelf();
    rewards_ = layout_.add(this, ui::newNode({180, 420}), "rewards");
    constexpr float kStep = 136;
    // y is the middle of a row: 352, 216, 80. The next would be -56, so three rows fit and the
    // others are skipped.
    float y = 420 - kStep / 2;
    for (const auto& row : gameconfig::hefuFishTimesReward.rows()) {
        // The check for an empty reward guards reward[0] below, the only one shown of each row. A
        // skipped row leaves y alone, so no gap arises.
        if (row.type == model().activityType || row.reward.empty() || y < 0) continue;
        // Reaching the condition is enough: for a condition of 10, the tenth cast turns the gift
        // grey and the words green.
        const bool isSent = model().daily_times >= row.condition;
        auto* gift = rewards_->addChild(ui::newGoodsItem(row.reward[0].id, row.reward[0].count), {90, y + 18});
        gift->setAnchorPoint({0.5f, 0.5f});
        gift->setGrey(isSent);
        if (isSent) rewards_->addChild(ui::newSpr("#common/taken.png"), {112, y + 18}, 1);
        rewards_->addChild(ui::newLabel("钓鱼" + std::to_string(row.condition) + "次",
                                        {.size = 20, .color = isSent ? ui::color::green : ui::color::def}),
                           {90, y - 40});
        y -= kStep;
    }
}
