#include "gamecore/modules/crossServer/CsClimbTowerInfoView.h"

#include "gameconfig/crossClimb.h"
#include "gameconfig/crossClimbPoint.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossServer/ClimbTowerModel.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using Model = ClimbTowerModel;
static Model& model() { return Model::getInstance(); }

CsClimbTowerInfoView::CsClimbTowerInfoView()
    : ContestPanel({.title = "神塔第" + std::to_string(Model::floorOf(GameGlobal().map.mapId)) + "层",
                    .clock = "剩余时间：",
                    .over = "已结束"}) {
    const auto counts = [this](const char* name) {
        return addLine(
            {{name, ui::color::white}, {"", ui::color::green}, {"  波数:", ui::color::white}, {"", ui::color::green}});
    };
    pig_ = addLine("幸运猪:", ui::color::red);
    chests_ = counts("铜宝箱:");
    bosses_ = counts("封印秦皇:");
    close({{"神塔路线",
            [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CS_CLIMB_TOWER_VIEW, OpenClose{.index = 2}); }}});
}

void CsClimbTowerInfoView::onEnter() {
    ContestPanel::onEnter();
    model().registerModelChanged(scope, &Model::changes, [this] { refresh(); });
    TimerManager::every(scope, 0.3f, [this](float) { tick(); });
    ProtoManager::send(m_cross_climb_points_tos{});
    ProtoManager::send(m_cross_climb_pig_tos{});
    ProtoManager::send(m_cross_climb_info_tos{});
    refresh();
}

void CsClimbTowerInfoView::refresh() {
    const auto* row = gameconfig::crossClimb[1];
    const auto& c = model().counts;
    if (!row) return;
    bosses_->setString(std::to_string(c[2]), 2);
    bosses_->setString(std::to_string(c[1]) + "/" + std::to_string(row->boss_round), 4);
    chests_->setString(std::to_string(c[4]), 2);
    chests_->setString(std::to_string(c[3]) + "/" + std::to_string(row->box_round), 4);
}

/// Whoever steps into an exit wants to go through, once.
void CsClimbTowerInfoView::tick() {
    const int64_t pig = model().nextPig - GameGlobal().serverTime;
    pig_->setString(model().nextPig ? GameUtil::secondFormatTime(std::max<int64_t>(0, pig)) : "");
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || me->isDead) return;
    if (me->isSteered()) model().goal = 0;  // he has something else in mind
    const Tile at = me->gridPosition();
    const crossClimbPointRow* exit = nullptr;
    for (const auto& row : gameconfig::crossClimbPoint.rows())
        if (!exit && std::abs(row.x - at.x) <= 1 && std::abs(row.y - at.y) <= 1) exit = &row;
    if (std::exchange(isAtExit_, exit != nullptr) || !exit) return;
    model().jumpedFrom = GameGlobal().map.mapId;
    model().hasRisen = false;  // he rose where he fell: it is the exit that leads him on
    ProtoManager::send(m_cross_climb_jump_tos{.point = exit->id});
}
