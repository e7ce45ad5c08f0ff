/*
 * Shows up to three bosses on cards and one way in for them together. The cards are built once, in
 * the constructor, from the month card level of that moment; refresh() changes only the number of
 * runs left. That number and enter() read the level anew, while locks and frames stay as they were
 * until the view is built again.
 */
#include "gamecore/modules/bossFB/PrerogativeBossView.h"

#include "gameconfig/bossInfo.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/yueka_boss.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {
// kMap serves both the count and the entry, so the cards share their runs and the request does not
// say which boss is meant.
constexpr int kMap = 650001, kMonthCardTab = 4, kRules = 115;
constexpr Size kCard{290, 350};
// Read at tier - 1, as is kPlaces in addCard(); the limit of 3 in the constructor's loop has to
// fit both.
constexpr const char* kTiers[] = {"贵族月卡", "王者月卡", "至尊月卡"};
}  // namespace

PrerogativeBossView::PrerogativeBossView(Size room) {
    setContentSize(room);
    addChild(ui::newPage(room), {room.width / 2, room.height / 2}, -2);
    Layout layout("PrerogativeBossView");
    const auto* bosses = BossFBModel::getPrerogativeBossConfig();
    // Tiers count from 1, so tier 1 takes boss_id[0]. Without a config there are no cards, and
    // bosses beyond the third are left out.
    for (int tier = 1; bosses && tier <= int(bosses->boss_id.size()) && tier <= 3; ++tier)
        addCard(tier, bosses->boss_id[size_t(tier) - 1]);
    remainTimes_ = layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"剩余挑战次数: ", ui::color::def}, {""}}),
                              "times", Vec2{0, 0.5f});
    layout.add(this, ui::newLabel("注：BOSS等级随角色转生提升", {.size = 18, .color = ui::color::red}), "note",
               Vec2{0, 0.5f});
    layout.add(this, ui::newHelpButton(kRules), "helpBtn");
    UIButton* go = layout.add(this, ui::newRedButton("进入副本"), "enterBtn");
    go->setCoolingTime(1);  // a second tap would be refused
    go->onClick(enter);
}

void PrerogativeBossView::addCard(int tier, int typeId) {
    const auto* monster = gameconfig::monsterVO[typeId];
    const auto* info = gameconfig::bossInfo[typeId];
    // An unknown monster leaves its place empty; the other cards do not move up, since the place
    // goes by the tier.
    if (!monster) return;
    const int mine = DataGlobal().month_vip_lv;
    constexpr const char* kPlaces[] = {"card1", "card2", "card3"};
    Node* card = Layout("PrerogativeBossView").add(this, ui::newNode(kCard), kPlaces[tier - 1], Vec2{0.5f, 0.5f});
    // Level 2 marks the second card. Without a month card the level 0 is raised to 1, so the first
    // card is marked though it is locked.
    const bool marked = tier == std::max(mine, 1);
    card->addChild(ui::new9Spr(marked ? "#common/celBg1_2.png" : "#common/celBg1_1.png", kCard),
                   card->getBox().center(), -1);
    const float middle = kCard.width / 2;
    // A higher card opens the lower ones too: with level 2 the first and second are open and the
    // third is grey under its lock.
    const bool open = mine >= tier;
    auto* stage = card->addChild(make<Stage>(Size{kCard.width - 20, 182}), {middle, 217});
    stage->show(typeId);
    stage->setGrey(!open);
    if (!open) card->addChild(ui::newSpr("#common/lock3.png"), {kCard.width - 50, 170}, 1);
    Node* name = card->addChild(ui::newLabel(std::string(monster->displayName),
                                             {.size = 24, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                                {18, 326});
    Node* level =
        card->addChild(ui::newLabel("Lv." + std::to_string(monster->level), {.size = 18, .color = ui::color::def}),
                       {kCard.width - 18, 326});
    name->setAnchorPoint({0, 0.5f});
    level->setAnchorPoint({1, 0.5f});
    card->addChild(ui::newLabel(open ? kTiers[tier - 1] : "开启" + std::string(kTiers[tier - 1]) + "可挑战",
                                {.size = 18, .color = open ? ui::color::green : ui::color::lightBlue, .stroke = 2}),
                   {middle, 107}, 1);
    std::vector<p_goods> rewards;
    // Without an entry in bossInfo the row of rewards stays empty, but the card is still shown.
    if (info)
        for (const int item : info->rewardsId) rewards.push_back({.typeid_ = item, .num = 1});
    card->addChild(make<RewardRow>(rewards, RewardRow::Options{.width = kCard.width - 20, .centered = true}),
                   {middle, 49});
}

void PrerogativeBossView::onEnter() {
    // Nothing is asked of the server here: the view shows what DungeonModel holds and follows its
    // changes.
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
    refresh();
}

void PrerogativeBossView::refresh() {
    const auto* row = gameconfig::everyDayFBVO[kMap];
    const int left = DungeonModel::getInstance().getFBRemainNum(kMap);
    // The runs left come from the model and only the total from the config, which shows as 0 if
    // the row is missing.
    remainTimes_->setString(std::to_string(left) + " / " + std::to_string(row ? row->freeNum : 0), 2);
    // Green takes both a month card and a run left: someone without a card sees even 2 runs in
    // red.
    remainTimes_->setColor(DataGlobal().month_vip_lv > 0 && left > 0 ? ui::color::green : ui::color::red, 2);
}

// Uses no member, so it can be static and serve as the click handler itself. With a month card it
// only sends the request, whatever the count says, and leaves the window open; without one it
// leads to the recharge page and closes this window.
void PrerogativeBossView::enter() {
    if (DataGlobal().month_vip_lv > 0) return DungeonController::requestEnterFB(kMap);
    NotifyOnScreen::add("开通月卡即可击杀特权BOSS");
    openRecharge(kMonthCardTab);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kClose);
}
