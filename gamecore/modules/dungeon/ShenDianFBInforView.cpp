// 神殿: the panel beside its fights.
#include "gamecore/modules/dungeon/ShenDianFBInforView.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/shendian.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kPad = -42, kItemRow = 25;
constexpr int kUntilNext = 15, kUntilLeft = 30;  // seconds
constexpr int kTrustCard = 2;
TempleModel& model() { return TempleModel::getInstance(); }
bool mayTrust() { return DataGlobal().month_vip_lv >= kTrustCard; }
// The number goes in front of the text: 15 with "秒后进入下一关" reads "15秒后进入下一关".
void notice(int64_t seconds, const char* what) {
    NotifyOnScreen::add(std::to_string(seconds) + what, {.delay = 1.5f, .counts = true});
}

}  // namespace

// floor_ is dereferenced at once, so the panel may only be made on a map in the shendian table, as
// the provider at the end ensures. next_ is null on the last section, and the methods below take
// that as the sign to leave instead of going on.
ShenDianFBInforView::ShenDianFBInforView()
    : BossBaseView({.pad = kPad, .title = ""}),
      floor_(*gameconfig::shendian[GameGlobal().map.mapId]),
      next_(TempleModel::getShenDianData(floor_.hard_lv, floor_.section_id + 1)),
      autoNext_(kUntilNext),
      leftFubenTime_(kUntilLeft) {
    addTexts();
    Layout layout("ShenDianFBInforView");
    // addTexts must have run by now, since the child named "item" exists only if the floor has a
    // known reward item. Without it the panel is 25 shorter, and both buttons are raised by 25
    // below.
    const float unused = getLayer()->getChildByName("item") ? 0 : kItemRow;
    setBackgroundHeight(kSize.height + kPad - unused);
    nextBtn_ = layout.add(getLayer(), ui::newGreenButton("下一关", {124, 46}), "nextBtn");
    nextBtn_->setGrey(true);
    nextBtn_->onClick([this] { next(); });
    // whoever may use it has it within reach while the panel is folded, too
    trustBtn_ = layout.add(mayTrust() ? this : getLayer(), ui::newBlueButton("", {124, 46}), "trustBtn");
    trustBtn_->onClick([this] { toggleTrust(); });
    for (Node* button : {nextBtn_, trustBtn_}) button->setPosition(button->getPosition() + Vec2{0, unused});
    showTrust();
}

void ShenDianFBInforView::addTexts() {
    Layout layout("ShenDianFBInforView");
    Node* layer = getLayer();
    layout.add(layer, ui::newCaption(GameUtil::getMapName(floor_.map), 28), "name");
    target_ = layout.add(
        layer, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20, .color = ui::color::white, .stroke = 1.5f}),
        "target", Vec2{0, 0.5f});
    const auto line = [&](const MultiLabel::Parts& parts, const char* place) {
        layout.add(
            layer,
            make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 20, .color = ui::color::white, .stroke = 1.5f}),
            place, Vec2{0, 0.5f});
    };
    line({{"本关经验："}, {std::to_string(TempleModel::experienceOf(floor_)), ui::color::green}}, "exp");
    line({{"通关总经验："}, {std::to_string(TempleModel::totalExperience(floor_.hard_lv)), ui::color::green}}, "total");
    // Only the first reward item is shown.
    const auto* item = floor_.reward_item.empty() ? nullptr : gameconfig::itemVO[floor_.reward_item[0].id];
    if (item)
        line({{"奖励："},
              {std::string(item->name), ui::goodsColor(item->color)},
              {"X" + std::to_string(floor_.reward_item[0].count), ui::color::red}},
             "item");
    Node* note = layout.add(
        layer, ui::newLabel("击杀boss后自动领取本层奖励", {.size = 19, .color = ui::color::red, .stroke = 1.5f}),
        "note", Vec2{0, 0.5f});
    // With no item line the note moves up into its place, which closes the gap.
    if (!item) note->setPosition(layout.at("item"));
}

void ShenDianFBInforView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &TempleModel::monsters, [this] { setMonsterInfor(); });
    // The result and the monster count can both report the clear, in either order; setButtonEnable
    // lets only the first one act.
    model().registerModelChanged(scope, &TempleModel::result, [this](int result) {
        if (result == TempleModel::Cleared || result == TempleModel::WayOpen) setButtonEnable();
    });
    Dispatcher::addEventListener(scope, EventType::MAINUI_FUBEN_INFOR, [this](FubenPanel panel) {
        // Only a button that hangs on the panel itself has to slide; inside the layer it is left
        // where it is.
        if (trustBtn_->getParent() != this) return;
        const float home = Layout("ShenDianFBInforView").at("trustBtn").x;
        constexpr float kAtTheEdge = 70;
        // A slide still under way is stopped first, so that folding and unfolding quickly doesn't
        // leave two moves pulling at the button. Only x comes from the layout; y is kept because
        // the constructor may have raised it.
        trustBtn_->stopAllActions();
        trustBtn_->runAction(
            action::moveTo(0.4f, {panel == FubenPanel::Folded ? kAtTheEdge : home, trustBtn_->getPosition().y}));
    });
    TimerManager::every(scope, 1, [this](float) { second(); });
    // The monsters may have been told before the panel opened, so they are drawn once without
    // waiting for a change.
    setMonsterInfor();
}

// Only the first entry counts, as the guardian. With max_num 1 and cur_num 1 the line ends in a
// red (0/1), with cur_num 0 in a green (1/1).
void ShenDianFBInforView::setMonsterInfor() {
    const auto& list = model().monsters.monster_statistic;
    if (list.empty()) return;
    const p_monster_statistic& guardian = list[0];
    const bool isDead = guardian.cur_num <= 0;
    const std::string count =
        "(" + std::to_string(guardian.max_num - guardian.cur_num) + "/" + std::to_string(guardian.max_num) + ")";
    target_->setString("击杀" + HtmlUtil::plain(guardian.monster_name) +
                       HtmlUtil::font(count, isDead ? ui::color::green : ui::color::red, 18));
    isKillAll_ = isDead;
    if (isDead) {
        // The countdown starts from its full 15 seconds with each report of the fallen guardian.
        autoNext_ = kUntilNext;
        return setButtonEnable();
    }
    // A living guardian takes the clear back, so that his fall can be handled anew. A releaseNext
    // still waiting then finds isFinish_ false and does nothing.
    isFinish_ = isReleased_ = false;
    nextBtn_->setGrey(true);
    SystemGuideModule::removeGuideOnViewChild(nextBtn_);
}

/// The guardian has fallen; it may be told twice.
void ShenDianFBInforView::setButtonEnable() {
    // The exchange sets the flag and returns its old value, so a second report ends here and
    // doesn't restart the 30 seconds.
    if (std::exchange(isFinish_, true)) return;
    leftFubenTime_ = kUntilLeft;
    // The button opens 1.5 seconds after the clear; on the last floor there is nothing to open and
    // the way out is pointed to.
    if (next_) TimerManager::after(scope, 1.5f, [this] { releaseNext(); });
    else Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
}

void ShenDianFBInforView::releaseNext() {
    if (!isFinish_) return;
    isReleased_ = true;
    nextBtn_->setGrey(false);
    SystemGuideModule::addGuideOnViewChild(nextBtn_, {.text = "前往下一关",
                                                      .dir = GuideTip::Dir::BelowRight,
                                                      .levelCheck = false,
                                                      .waits = PlayerGuideModule::hasLoot});
}

void ShenDianFBInforView::second() {
    const int64_t left = MapTime::left();
    // 0 stands for a map without a known end as well as for one that is over; either way no
    // countdown moves on.
    if (left <= 0) return;
    // A cleared last floor has its own countdown, and returning here keeps the map's closing
    // notice from being shown beside it.
    if (!next_ && isFinish_) return countDownToLeave(left);
    if (left <= kUntilLeft) notice(left, "秒后退出副本");
    if (model().isTrust && isKillAll_) countDownToNext();
}

// Counts from 30 down to 1 in notices, asks to quit at 0 and rests at -1, so the request goes out
// once. The map's own end may be nearer: with 20 here and 12 left on the map, the notice says 12.
void ShenDianFBInforView::countDownToLeave(int64_t left) {
    if (leftFubenTime_ < 0) return;  // asked already
    if (leftFubenTime_ == 0) Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_QUIT);
    else notice(std::min<int64_t>(leftFubenTime_, left), "秒后退出副本");
    --leftFubenTime_;
}

void ShenDianFBInforView::countDownToNext() {
    notice(autoNext_, "秒后进入下一关");
    // The old value is tested and then lowered: the calls show 15 down to 0, and the one that
    // shows 0 goes on to enter the next floor.
    if (autoNext_-- > 0) return;
    // Cleared so that second() stops calling this and the request isn't repeated while the next
    // map loads.
    isKillAll_ = false;
    if (next_) Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_ENTER, next_->map);
}

void ShenDianFBInforView::next() {
    if (!next_) return NotifyOnScreen::add("已经是最后一关");
    if (!isReleased_) return NotifyOnScreen::add("击杀本关BOSS后方可前往下一关");
    constexpr double kPause = 1;
    const double now = Clock::seconds();
    // Taps within a second of the last accepted one are dropped, so a double tap sends one
    // request.
    if (now - lastTouch_ <= kPause) return;
    lastTouch_ = now;
    Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_ENTER, next_->map);
}

/// For holders of the second month card.
void ShenDianFBInforView::toggleTrust() {
    if (!mayTrust())  // no window here: the countdown goes on behind it
        return NotifyOnScreen::add("自动闯关为【王者特权】月卡专享");
    // The choice lives in the model and not in the panel, so it holds on the next floor, too.
    // Switching also restores the full 15 seconds, whatever was left of the countdown.
    model().isTrust = !model().isTrust;
    autoNext_ = kUntilNext;
    showTrust();
}
void ShenDianFBInforView::showTrust() {
    trustBtn_->setString(model().isTrust ? "停止自动" : "自动闯关");
    // The label follows the model's choice, while the grey look and its reason depend on the month
    // card alone.
    ui::setWhyGrey(*trustBtn_, !mayTrust(), "王者特权专享");
}

MODULE(templePanel) {
    MapPanels::provide([](int map) { return gameconfig::shendian[map] != nullptr; },
                       [] { return make<ShenDianFBInforView>(); });
}
