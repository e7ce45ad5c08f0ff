#include "gamecore/modules/crossConflict/CrossConflictInfoView.h"

#include "gameconfig/cross_familylol.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

using Model = CrossConflictModel;
static constexpr int kAlive = 1;
static Model& model() { return Model::getInstance(); }

static void fightAt(const std::vector<IdCount>& point) {
    if (!point.empty())
        SkillModule::mapMove(Model::kMap, point[0].id, int(point[0].count),
                             [] { Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true); });
}
static void goToBoss() {
    const auto* rules = gameconfig::cross_familylol[1];
    if (!model().boss || model().boss->state != kAlive) return NotifyOnScreen::add("BOSS还未复活");
    if (rules) fightAt(rules->boss_point);
}

/// At the end of a line, so that all four can be compared at a glance.
static ProgressBar* addBar(Node& line, const char* fill) {
    constexpr Size kSize{60, 20};
    const float right = ContestPanel::kSize.width - 10;
    return line.getParent()->addChild(make<ProgressBar>(ProgressBar::Options{
                                          .size = kSize, .fill = fill, .groove = "#common/expbj.png", .border = 2}),
                                      {right - kSize.width / 2, line.getPosition().y});
}

CrossConflictInfoView::CrossConflictInfoView()
    : ContestPanel({.title = "跨服争霸赛", .clock = "副本剩余时间：", .step = 29}) {
    addLine({{"目标：摧毁敌方大本营", ui::color::green}});
    enemyDoor_ = addWay("敌方城门血量：100%", [] {
        if (const auto* camp = Model::enemyCamp()) fightAt(camp->door_point);
    });
    enemyBase_ = addWay("敌方大本营血量：100%", [] {
        if (const auto* camp = Model::enemyCamp()) fightAt(camp->base_point);
    });
    for (auto* enemy : {enemyDoor_, enemyBase_}) enemy->setColor(ui::color::red, ui::color::red);
    door_ = addLine({{"我方城门血量：", ui::color::green}, {"", ui::color::green}});
    base_ = addLine({{"我方大本营血量：", ui::color::green}, {"", ui::color::green}});
    enemyDoorBar_ = addBar(*enemyDoor_, "#common/elementhp1.png");
    enemyBaseBar_ = addBar(*enemyBase_, "#common/elementhp1.png");
    doorBar_ = addBar(*door_, "#common/elementhp3.png");
    baseBar_ = addBar(*base_, "#common/elementhp3.png");
    const auto* rules = gameconfig::cross_familylol[1];
    const auto* boss = rules ? gameconfig::monsterVO[rules->bossid] : nullptr;
    const std::string name = (boss ? std::string(boss->displayName) : "BOSS") + "：";
    const auto* way = addWay(name, goToBoss);
    sameLine();
    boss_ = addLine("", ui::color::red, 18 + way->getContentSize().width);
    close();
}

void CrossConflictInfoView::onEnter() {
    ContestPanel::onEnter();
    model().registerModelChanged(scope, &Model::battle, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::boss, [this] { tick(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    refresh();
    tick();
}

void CrossConflictInfoView::refresh() {
    const m_cross_familylol_info_toc all{
        .enmy_door_hp = 100, .enmy_base_hp = 100, .my_door_hp = 100, .my_base_hp = 100};
    const auto& now = model().battle ? *model().battle : all;
    const auto percent = [](int left) { return std::to_string(std::max(0, left)) + "%"; };
    enemyDoor_->setString("敌方城门血量：" + percent(now.enmy_door_hp));
    enemyBase_->setString("敌方大本营血量：" + percent(now.enmy_base_hp));
    door_->setString(percent(now.my_door_hp));
    base_->setString(percent(now.my_base_hp));
    enemyDoorBar_->setPercentage(float(now.enmy_door_hp));
    enemyBaseBar_->setPercentage(float(now.enmy_base_hp));
    doorBar_->setPercentage(float(now.my_door_hp));
    baseBar_->setPercentage(float(now.my_base_hp));
}

void CrossConflictInfoView::tick() {
    const auto& boss = model().boss;
    const int64_t left = model().bossAt - GameGlobal().serverTime;
    boss_->setString(!boss                   ? ""
                     : boss->state == kAlive ? "可击杀"
                                             : GameUtil::secondFormatTime(std::max<int64_t>(0, left)));
}
