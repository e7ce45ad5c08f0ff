#include "gamecore/modules/treasureHunter/TreasureHunterViews.h"

#include <algorithm>
#include <cstdlib>

#include "gameconfig/catch_mission.h"
#include "gameconfig/catch_monster.h"
#include "gameconfig/misc_config.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/treasureHunter/TreasureHunterEvents.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

static constexpr int kEnvoy = 10000313, kCommissions = 1, kTrial = 2;
static TreasureHunterModel& model() { return TreasureHunterModel::getInstance(); }

// --- the envoy ---

TreasureHunterView::TreasureHunterView() : BasePanel({.style = 2, .size = {740, 440}, .title = "追捕逃犯"}) {
    Layout layout("TreasureHunterView");
    layout.add(this, ui::newPage({getInner().width, 302}), "back", -2);
    layout.add(this,
               ui::newLabel("行会贡献：" + std::to_string(gameconfig::catch_mission[1]->pay_gongxian),
                            {.size = 21, .color = ui::color::green}),
               "price", {0, 0.5f});
    left_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "left", {1, 0.5f});
    const auto* envoy = gameconfig::npcBaseVo[kEnvoy];
    layout.add(
        this,
        make<HtmlLabel>(envoy ? std::string(envoy->content) : "",
                        HtmlLabel::Options{.width = 480, .fontSize = 20, .color = ui::color::plain, .lineGap = 6}),
        "desc", {0, 1});
    layout.add(this, ui::newCaption("可能获得", 24), "rewardText", {0, 0.5f});
    layout.add(this, make<Stage>(Size{196, 286}), "fugitive", -1)->show(gameconfig::catch_monster[1]->boss_id);
    layout.add(this, make<RewardRow>(TreasureHunterModel::getReward(), RewardRow::Options{.width = 480}), "rewards",
               {0, 0});
    accept_ = layout.add(this, ui::newRedButton("接受委托", {170, 56}), "acceptBtn");
    accept_->setCoolingTime(2);
    accept_->onClick([this] {
        if (model().missionInfo.mission_state != 1) return (void)ProtoManager::send(m_catch_mission_do_tos{});
        onCloseClickedHandler();
        model().carryAndTouch();
    });
    finish_ = layout.add(this, ui::newBlueButton("直接完成", {170, 56}), "finishBtn");
    layout.add(this, make<MoneyLabel>(Money::Gold, std::to_string(TreasureHunterCompleteView::priceOf(kCommissions))),
               "finishPrice", {0, 0.5f});
    finish_->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW,
                                  OpenClose{.index = kCommissions});
    });
}
void TreasureHunterView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &TreasureHunterModel::missionInfo, [this] { updateView(); });
    askAnew(scope, [] { ProtoManager::send(m_catch_mission_info_tos{}); });
    updateView();
}
void TreasureHunterView::updateView() {
    if (!model().missionInfo.total_num) return;
    const int left = model().getLeft();
    left_->setString("剩余次数：" + std::to_string(left) + "次");
    const bool isUnderWay = model().missionInfo.mission_state == 1;
    accept_->setString(isUnderWay ? "前往追捕" : "接受委托");
    accept_->setGrey(left <= 0 && !isUnderWay);
    finish_->setGrey(left <= 0);
}

// --- beside the fugitive ---

TreasureHunterFBEntryView::TreasureHunterFBEntryView()
    : BasePanel({.style = 2, .size = {600, 400}, .title = "发现逃犯"}) {
    Layout layout("TreasureHunterFBEntryView");
    layout.add(this, ui::newPage({getInner().width, 262}), "back", -2);
    const auto* boss = gameconfig::monsterVO[gameconfig::catch_monster[1]->boss_id];
    layout.add(this,
               make<HtmlLabel>("追捕目标：<font color='#6ccb5c'>" + (boss ? std::string(boss->displayName) : "") +
                                   "</font><font color='#ff7562'>（0/1）</font>",
                               HtmlLabel::Options{.fontSize = 20, .color = ui::color::plain}),
               "target", {0, 0.5f});
    layout.add(this, ui::newLabel("剩余时间：", {.size = 20, .color = ui::color::plain}), "timeText", {0, 0.5f});
    time_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::white}), "time", {0, 0.5f});
    layout.add(this, ui::newCaption("可能掉落", 24), "dropText", {0, 0.5f});
    layout.add(this, make<Stage>(Size{190, 246}), "fugitive", -1)->show(gameconfig::catch_monster[1]->boss_id);
    layout.add(this, make<RewardRow>(TreasureHunterModel::getReward(), RewardRow::Options{.width = 340}), "drops",
               {0, 0});
    UIButton* enter = layout.add(this, ui::newRedButton("进 入"), "enterBtn");
    enter->onClick([] { ProtoManager::send(m_catch_mission_enter_tos{}); });
    enter->setCoolingTime(1);  // he is on his way
}
void TreasureHunterFBEntryView::onEnter() {
    BasePanel::onEnter();
    TimerManager::every(scope, 1, [this](float) { updateTime(); });
    updateTime();
}
/// He is gone when his time is up; without one he stays.
void TreasureHunterFBEntryView::updateTime() {
    const int64_t end = model().missionInfo.mission_end_time;
    if (!end) return;
    const int64_t left = end - GameGlobal().serverTime;
    if (left <= 0) return onCloseClickedHandler();
    time_->setString(GameUtil::getFormatTimes2(left));
}

// --- at once, for gold ---

int TreasureHunterCompleteView::priceOf(int type) {
    if (type != kTrial) return gameconfig::catch_mission[1]->finish_dia;
    const auto* row = gameconfig::misc_config["finish_dia"];
    return row ? std::atoi(std::string(row->value).c_str()) : 0;
}
int TreasureHunterCompleteView::mostOf(int type) {
    const auto& trial = TrialModel::getInstance().info;
    return type == kTrial ? std::max(0, trial.max_round - trial.current_round + 1) : model().getLeft();
}

TreasureHunterCompleteView::TreasureHunterCompleteView(const OpenClose& how)
    : BasePanel({.style = 2, .size = {600, 310}, .title = "直接完成", .isQuestion = true}),
      type_(how.index == kTrial ? kTrial : kCommissions) {
    Layout layout("TreasureHunterCompleteView");
    const int most = mostOf(type_), price = priceOf(type_);
    const TextStyle plain{.size = 20, .color = ui::color::plain};
    layout.add(this, ui::newPage({getInner().width, 172}), "back", -2);
    layout.add(this, ui::newInLight("#asked/wanted.png", 120), "picture");
    layout.add(this, ui::newLabel("直接完成数量：", plain), "numText", {0, 0.5f});
    layout.add(this, ui::newLabel("总支付非绑定元宝：", plain), "totalText", {0, 0.5f});
    total_ = layout.add(this,
                        make<MoneyLabel>(Money::Gold, std::to_string(int64_t(most) * price),
                                         MoneyLabel::Options{.color = ui::color::white}),
                        "total", {0, 0.5f});
    auto* num = layout.add(
        this,
        make<NumberSelect>(NumberSelect::Options{
            .max = most, .start = most, .onChange = [this, price](int64_t n) { total_->setMoney(n * price); }}),
        "num");
    layout.add(this, ui::newCommonButton("取 消"), "cancelBtn")->onClick([this] { onCloseClickedHandler(); });
    UIButton* sure = layout.add(this, ui::newRedButton("确 定"), "sureBtn");
    sure->onClick([this, num] { confirm(num->getNum()); });
    sure->setCoolingTime(2);  // whoever is not asked any more would pay twice
}

void TreasureHunterCompleteView::confirm(int64_t num) {
    const auto finish = [type = type_, num = int(num)] {
        const int trial = TrialModel::getInstance().info.task_id;
        constexpr int kFinish = 3;
        if (type == kCommissions) ProtoManager::send(m_catch_mission_finish_tos{.num = num});
        else if (trial) ProtoManager::send(m_round_mission_do_tos{.task_id = trial, .op = kFinish, .num = num});
    };
    ui::createAlertView({.btns = {{}, {.action = finish}},
                         .text = "是否确定消费" + std::to_string(num * priceOf(type_)) + "元宝？",
                         .alertTag = "treasureHunterComplete",
                         .silence = AlertView::Silence::Offer});
}
