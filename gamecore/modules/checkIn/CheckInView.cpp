#include "gamecore/modules/checkIn/CheckInView.h"

#include <algorithm>

#include "gameconfig/checkinVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/checkIn.h"

int CheckInView::getNextRewardId(const Record& record) {
    if (record.reward_id < 0) return 0;
    for (const auto id : gameconfig::checkinIds)
        if (id > record.reward_id) return id <= int(record.checks.size()) ? id : 0;
    return 0;
}

CheckInView::CheckInView(Size room, Record record) : layout_("CheckInView"), record_(std::move(record)) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -3);
    addMonth();
    addTiers();
}

void CheckInView::addMonth() {
    constexpr int kWeek = 7, kCells = 42;
    constexpr Size kCell{72, 58};
    const std::tm now = GameUtil::localTime(GameGlobal().serverTime);
    const GameUtil::Month month{now.tm_year + 1900, now.tm_mon + 1};
    const int days = GameUtil::getDays(month), before = GameUtil::getDays(GameUtil::getPreMonth(month));
    const int first = ((now.tm_wday - (now.tm_mday - 1)) % kWeek + kWeek) % kWeek;  // Sundays begin the week
    layout_.add(
        this, ui::newCaption(std::to_string(month.month) + "月签到" + std::to_string(record_.checks.size()) + "次", 28),
        "month", {0, 0.5f});
    const Vec2 corner = layout_.at("days");
    for (int i = 0; i < kCells; ++i) {
        const int day = i - first + 1;
        const bool isHere = day >= 1 && day <= days;
        Node* cell = addChild(ui::newNode(kCell), corner + Vec2{float(i % kWeek) * (kCell.width + 4),
                                                                -float(i / kWeek) * (kCell.height + 4)});
        const Vec2 middle = cell->getBox().center();
        const bool isToday = isHere && day == now.tm_mday;
        const bool isDone = isHere && std::ranges::count(record_.checks, day);
        const bool isMissed = isHere && !isDone && day < now.tm_mday;
        cell->addChild(ui::new9Spr(isDone ? "#common/celBg1_2.png" : "#common/smallBj.png", kCell), middle);
        if (isToday) cell->addChild(ui::new9Spr("#common/goodsBjSelected.png", kCell), middle);
        cell->addChild(ui::newLabel(std::to_string(day < 1  ? before + day
                                                   : isHere ? day
                                                            : day - days),
                                    {.size = 20,
                                     .color = isToday    ? ui::color::gold
                                              : isMissed ? ui::color::tabOff
                                                         : ui::color::plain}),
                       middle + Vec2{0, isMissed ? 8.f : 0.f});
        if (isMissed) cell->addChild(ui::newLabel("未签", {.size = 14, .color = ui::color::tabOff}), {middle.x, 14});
        if (isDone) cell->addChild(ui::newSpr("#common/checkBtn1.png"), Vec2{kCell.width - 16, 16}, 1)->setScale(0.7f);
        constexpr uint8_t kDim = 153;
        if (!isHere) cell->setOpacity(kDim);
    }
    const bool isSigned = std::ranges::count(record_.checks, now.tm_mday);
    UIButton* sign = layout_.add(this, ui::newRedButton(isSigned ? "已签到" : "签 到"), "sign");
    sign->setGrey(isSigned);
    sign->setCoolingTime(1);
    sign->onClick([] { ProtoManager::send(m_sign_in_info_tos{}); });
}

void CheckInView::addTiers() {
    std::vector<std::string> names;
    int chosen = 1;
    const int next = getNextRewardId(record_);
    for (const auto id : gameconfig::checkinIds) {
        names.push_back("签到" + std::to_string(id) + "次");
        if (id == next) chosen = int(names.size());
    }
    layout_.add(this, ui::newLightBand({330, 96}), "rewardsBack", -1);
    rewards_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 330}), "rewards", {0, 0.5f});
    auto* tiers = layout_.add(this,
                              make<UITabBar>(UITabBar::Options{.labels = names,
                                                               .vertical = true,
                                                               .off = "#common/menuItem1.png",
                                                               .on = "#common/menuItem2.png",
                                                               .btnSize = {320, 48},
                                                               .defaultSelected = chosen}),
                              "tiers", {0, 1});
    const int done = int(record_.checks.size());
    int tier = 0;
    for (const int needed : gameconfig::checkinIds) {
        const bool isTaken = needed <= record_.reward_id, isReady = !isTaken && needed <= done;
        const std::string state = isTaken   ? "已领取"
                                  : isReady ? "可领取"
                                            : std::to_string(done) + "/" + std::to_string(needed);
        tiers->getButtonAtIndex(++tier)->setState(state, isTaken   ? ui::color::tabOff
                                                         : isReady ? ui::color::green
                                                                   : ui::color::plain);
    }
    tiers->onButtonSelectChanged([this](int chosenTier) { showTier(chosenTier); });
    UIButton* take = layout_.add(this, ui::newGreenButton("领取奖励"), "take");
    take->setGrey(!next);
    take->setCoolingTime(1);
    take->onClick([next] {
        if (!next) return NotifyOnScreen::add("不可领取");
        ProtoManager::send(m_sign_in_op_tos{});
    });
}
void CheckInView::showTier(int tier) { rewards_->setGoods(gameconfig::checkinVO.rows()[size_t(tier) - 1].reward); }

SHOW_VIEW(CheckInView) {
    auto window = make<BasePanel>(BasePanel::Options{.title = "每 月 签 到"});
    const Rect inner = window->getInner();
    window->addChild(make<CheckInView>(Size{inner.width, inner.height},
                                       CheckInView::Record{.checks = {1, 2, 3, 5, 8, 13}, .reward_id = 2}),
                     Vec2{inner.x, inner.y});
    PanelManager::pushView(std::move(window));
}
