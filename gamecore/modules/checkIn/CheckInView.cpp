/*
 * Draws the current month as a calendar of signed, missed and coming days, with the rewards for
 * numbers of sign-ins beside it. Each refresh() copies the model's month into month_, throws the
 * old page node away and builds a new one, first the calendar, then the tiers, both from that same
 * copy. Taps send requests to the server and change nothing on screen themselves; the picture
 * follows when the model reports a change.
 */
#include "gamecore/modules/checkIn/CheckInView.h"

#include <algorithm>

#include "gameconfig/checkinVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/checkIn.h"

static CheckInModel& model() { return CheckInModel::getInstance(); }

// The backdrop hangs on the panel itself, not on page_, so it outlives the rebuilding in
// refresh().
CheckInView::CheckInView() : BasePanel({.title = "每 月 签 到"}), layout_("CheckInView") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
}

void CheckInView::onEnter() {
    BasePanel::onEnter();
    // Connected before the question goes out, so that the answer finds a listener. The refresh()
    // at the end draws at once what the model already holds.
    model().changed.connect(scope, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_sign_in_info_tos{}); });
    refresh();
}
void CheckInView::refresh() {
    month_ = model().month;
    // Null on the first call only. Later the old page goes with all its buttons and labels, and
    // rewards_ points into it until addTiers() sets it again.
    if (page_) page_->removeSelf();
    const Rect inner = getInner();
    // The page starts at the corner of the inner area, so its children are placed relative to that
    // corner.
    page_ = addChild(ui::newNode({inner.width, inner.height}), Vec2{inner.x, inner.y});
    addMonth();
    addTiers();
}

void CheckInView::addMonth() {
    constexpr int kWeek = 7, kCells = 42;
    constexpr uint8_t kDim = 153, kMissed = 110;
    constexpr Size kCell{72, 60};
    // Today comes from the server's time, not from the clock of the device.
    const std::tm now = GameUtil::localTime(GameGlobal().serverTime);
    const GameUtil::Month month{now.tm_year + 1900, now.tm_mon + 1};
    const int days = GameUtil::getDays(month), before = GameUtil::getDays(GameUtil::getPreMonth(month));
    // Column of the 1st. If the 10th is a Wednesday, 3 - 9 = -6; the remainder in C++ keeps the
    // sign, so 7 is added and the result is 1, a Monday.
    const int first = ((now.tm_wday - (now.tm_mday - 1)) % kWeek + kWeek) % kWeek;  // Sundays begin the week
    layout_.add(
        page_, ui::newCaption(std::to_string(month.month) + "月签到" + std::to_string(month_.checks.size()) + "次", 28),
        "month", {0, 0.5f});
    const Vec2 corner = layout_.at("days");
    const char* const kNames[kWeek] = {"日", "一", "二", "三", "四", "五", "六"};
    // i % 6 is 0 for both 0 and 6, so Sunday and Saturday are gold.
    for (int i = 0; i < kWeek; ++i)
        page_->addChild(ui::newLabel(kNames[i], {.size = 17, .color = i % 6 ? ui::color::def : ui::color::gold}),
                        corner + Vec2{float(i) * (kCell.width + 4) + kCell.width / 2, kCell.height + 13});
    // Six weeks hold the longest case: 31 days that begin on a Saturday reach cell 37.
    for (int i = 0; i < kCells; ++i) {
        // Runs below 1 and above days for the neighbouring months. With first = 1, cell 0 gives 0
        // and shows the last day of the month before; in a month of 30 days cell 31 gives 31 and
        // shows 1.
        const int day = i - first + 1;
        const bool isHere = day >= 1 && day <= days;
        Node* cell = page_->addChild(ui::newNode(kCell), corner + Vec2{float(i % kWeek) * (kCell.width + 4),
                                                                       -float(i / kWeek) * (kCell.height + 4)});
        const Vec2 middle = cell->getBox().center();
        const bool isToday = isHere && day == now.tm_mday;
        const bool isDone = isHere && std::ranges::count(month_.checks, day);
        // Today is not missed as long as it lasts, hence the strict comparison.
        const bool isMissed = isHere && !isDone && day < now.tm_mday;
        if (isHere) {  // other months have their days, but no places
            Node* back =
                cell->addChild(ui::new9Spr(isDone ? "#common/celBg1_2.png" : "#common/smallBj.png", kCell), middle);
            if (isMissed) back->setOpacity(kMissed);
        }
        if (isToday) cell->addChild(ui::new9Spr("#common/goodsBjSelected.png", kCell), middle);
        // On a signed day the number moves left to leave room for the mark at the right.
        cell->addChild(ui::newLabel(std::to_string(day < 1  ? before + day
                                                   : isHere ? day
                                                            : day - days),
                                    {.size = 20,
                                     .color = isToday    ? ui::color::gold
                                              : isMissed ? ui::color::tabOff
                                                         : ui::color::plain}),
                       middle - Vec2{isDone ? 13.f : 0, 0});
        if (isDone) cell->addChild(ui::newSpr("#checkIn/yiqian.png"), middle + Vec2{15, 0}, 1);
        if (!isHere) cell->setOpacity(kDim);
    }
    const bool isSigned = std::ranges::count(month_.checks, now.tm_mday);
    UIButton* sign = layout_.add(page_, ui::newRedButton(isSigned ? "已签到" : "签 到"), "sign");
    sign->setGrey(isSigned);
    sign->setCoolingTime(1);
    // The captured value stays right because the whole button is made anew with each refresh. A
    // signed day answers with a message instead of a second request.
    sign->onClick([isSigned] {
        if (isSigned) NotifyOnScreen::add("今日已签到");
        else askOnce(m_sign_in_op_tos{});
    });
}

void CheckInView::addTiers() {
    std::vector<std::string> names;
    // Counted from 1, as the tab bar does. The first tier stays chosen when nothing can be
    // claimed.
    int chosen = 1;
    const int next = month_.getNextRewardId();
    for (const auto id : gameconfig::checkinIds) {
        names.push_back("签到" + std::to_string(id) + "次");
        // The name has just been added, so the size of the list is this tier's own number: 3 for
        // the third.
        if (id == next) chosen = int(names.size());
    }
    layout_.add(page_, ui::newLightBand({330, 96}), "rewardsBack", -1);
    // Made before the handler below is connected, since showTier() writes into it.
    rewards_ = layout_.add(page_, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 330}), "rewards", {0, 0.5f});
    auto* tiers = layout_.add(page_,
                              make<UITabBar>(UITabBar::Options{.labels = names,
                                                               .vertical = true,
                                                               .off = "#common/menuItem1.png",
                                                               .on = "#common/menuItem2.png",
                                                               .btnSize = {320, 48},
                                                               .defaultSelected = chosen}),
                              "tiers", {0, 1});
    const int done = int(month_.checks.size());
    int tier = 0;
    for (const int needed : gameconfig::checkinIds) {
        // reward_id is the highest tier already taken, so all tiers up to it count as taken. With
        // 6 sign-ins and reward_id 2, a tier of 2 is taken, one of 5 is ready and one of 10 shows
        // 6/10.
        const bool isTaken = needed <= month_.reward_id, isReady = !isTaken && needed <= done;
        const std::string state = isTaken   ? "已领取"
                                  : isReady ? "可领取"
                                            : std::to_string(done) + "/" + std::to_string(needed);
        tiers->getButtonAtIndex(++tier)->setState(state, isTaken   ? ui::color::tabOff
                                                         : isReady ? ui::color::green
                                                                   : ui::color::plain);
    }
    tiers->onButtonSelectChanged([this](int chosenTier) { showTier(chosenTier); });
    // Claims the next open tier, whichever tab is chosen: the request names none. next is 0 when
    // there is nothing to claim.
    UIButton* take = layout_.add(page_, ui::newGreenButton("领取奖励"), "take");
    take->setGrey(!next);
    take->setCoolingTime(1);
    take->onClick([next] {
        if (!next) return NotifyOnScreen::add("不可领取");
        askOnce(m_sign_in_reward_tos{});
    });
    ui::setRedPoint(*take, next > 0);
}
// Tabs count from 1 and rows from 0. The rows must stand in the order of checkinIds, from which
// the tabs were made.
void CheckInView::showTier(int tier) { rewards_->setGoods(gameconfig::checkinVO.rows()[size_t(tier) - 1].reward); }

SHOW_VIEW(CheckInView) {
    // The days have gaps, and six sign-ins against a reward_id of 2 leave room for tiers in
    // different states.
    model().month = {.checks = {1, 2, 3, 5, 8, 13}, .reward_id = 2};
    PanelManager::pushView(make<CheckInView>());
}
