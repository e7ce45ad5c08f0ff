// 神塔: the climbing tower: what the server tells, and what is said to a climber.
#include <algorithm>

#include "gameconfig/crossClimbFirst.h"
#include "gameconfig/crossClimbTop.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/crossServer/ClimbTowerModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/CsClimbTowerInfoView.h"
#include "gamecore/modules/crossServer/CsClimbTowerView.h"
#include "gamecore/modules/crossServer/GirlTipsView.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/util/VisibleRect.h"

namespace {

using Model = ClimbTowerModel;
Model& model() { return Model::getInstance(); }
int here() { return GameGlobal().map.mapId; }
void hint(const std::string& msg) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GIRL_TIPS_VIEW, GirlTip{kOpen, msg});
}

/// Without an index one wants to go there.
void openClose(const OpenClose& how) {
    // Closing is looked at first. A call without an index only asks the server to enter the first
    // floor; the window itself opens later, when points() dispatches this event with index 2. A
    // window that is already there is raised rather than pushed a second time.
    auto* shown = PanelManager::getView<CsClimbTowerView>();
    if (how.close) return PanelManager::popView(shown);
    if (!how.index) return CrossHub::enter(Model::kFirstMap);
    if (shown) return void(PanelManager::raise(*shown));
    PanelManager::push(make<CsClimbTowerView>())->setCloseEvent(EventType::OPEN_CLOSE_CS_CLIMB_TOWER_VIEW);
}

void changeMap() {
    // The order matters. arrive() reads jumpedFrom and hasRisen, which clear() resets, so it goes
    // first. Outside the tower clear() also drops the goal, so walkOn() then has nowhere to go; on
    // a floor it continues the climb.
    if (const std::string words = model().arrive(here()); !words.empty()) NotifyOnScreen::add(words);
    if (!Model::isIn(here())) model().clear();
    model().walkOn();
}

/// The floors begin fights by themselves: who is on his way goes on, unless he wants to fight.
void fight(const AutoFight& how) {
    if (!how.on || !model().goal) return;
    // A fight begun by hand gives up the goal. One that began by itself is answered by walking on,
    // through a timer of zero delay rather than from within the event.
    if (how.byHand) model().goal = 0;
    else TimerManager::addTimeOut([](float) { model().walkOn(); }, 0);
}

void points(const m_cross_climb_points_toc& m) {
    model().setModel(&Model::points, m.point, true);
    // The flag is exchanged last in the chain, so it is used up only when he is inside and at
    // least one exit is known. Points that arrive too early don't spend the one opening; clear()
    // allows it again for the next visit.
    if (!Model::isIn(here()) || !model().isKnown() || std::exchange(model().wasGuided, true)) return;
    if (here() != Model::kTop)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CS_CLIMB_TOWER_VIEW, OpenClose{.index = 2});
}

void notify(const m_cross_climb_notify_toc& m) {
    const auto* map = gameconfig::mapClientVO[here()];
    if (m.floor == 1) hint("神塔20层宝藏无数，勇士，赶紧去登塔吧！");
    NotifyOnScreen::add("恭喜您成功进入" + std::string(map ? map->mapName : "") + "，获得神塔参与礼包");
    const auto* first = gameconfig::crossClimbFirst[m.floor];
    // Floors 5, 10, 15 and 20 qualify, provided the table has a row with a reward. Only the first
    // reward is named, even if there are more.
    if (m.floor % 5 == 0 && first && !first->reward.empty())
        hint("恭喜您成功进入神塔" + std::to_string(m.floor) + "层,获得奖励:" +
             GameUtil::getItemName(first->reward[0].id) + "x" + std::to_string(first->reward[0].count));
    if (m.floor != Model::kFloors) return;
    // The table is looked up by the order of arrival. Without a row for that number the text
    // leaves out both the place and the reward.
    const auto* top = gameconfig::crossClimbTop[m.nth];
    const std::string text = top ? "恭喜你是第" + std::to_string(m.nth) + "个到达顶层，奖励" +
                                       std::to_string(top->reward) + "绑定元宝！赶快去探寻宝藏吧"
                                 : "恭喜你达到了顶层，赶紧去探寻宝藏吧。";
    // The text is captured by value because it may be shown after this function has returned.
    Unasked::soon("towerTop", [text] {
        ui::createAlertView({.btns = {{}, {}}, .text = text, .silence = AlertView::Silence::Ignore});
    });
}

}  // namespace

MODULE(climbTower) {
    using namespace EventType;
    Dispatcher::addEventListener(OPEN_CLOSE_CS_CLIMB_TOWER_VIEW, openClose);
    Dispatcher::addEventListener(OPEN_CLOSE_GIRL_TIPS_VIEW, [](const GirlTip& tip) {
        if (!tip.close)
            LayerManager().windowLayer->addChild(make<GirlTipsView>(tip.msg), VisibleRect::center(),
                                                 PanelManager::getNextOrder());
    });
    MapPanels::provide<CsClimbTowerInfoView>(Model::kFirstMap, Model::kTop);
    WaysOut::add({.first = Model::kFirstMap,
                  .last = Model::kTop,
                  .leave = WaysOut::quitCrossServer,
                  .isPrivate = true,
                  .opensBar = true});
    Dispatcher::addEventListener(CHANGED_MAP, changeMap);
    Dispatcher::addEventListener(AUTO_FIGHT_CHANGED, fight);
    // Only noted here; the words follow when the next map change calls arrive(). A revival outside
    // the tower sets the flag to false.
    Dispatcher::addEventListener(REBORTH_SUCCESS, [] { model().hasRisen = Model::isIn(here()); });
    forgetWithRole([] { model().clear(); });
    ProtoManager::addListenServer(points);
    ProtoManager::addListenServer(notify);
    ProtoManager::addListenServer([](const m_cross_climb_rank_toc& m) {
        // The message is const, so a copy is sorted. The stable sort keeps climbers of equal rank
        // in the order they were sent.
        auto list = m.list;
        std::ranges::stable_sort(list, {}, &p_climber::rank);
        model().setModel(&Model::ranks, std::move(list));
    });
    ProtoManager::addListenServer([](const m_cross_climb_pig_toc& m) { model().nextPig = m.time; });
    ProtoManager::addListenServer([](const m_cross_climb_info_toc& m) {
        // counts has five places and types run from 1 to 4, leaving place 0 unused. Anything
        // outside that range would at best land in a place that isn't meant, at worst beyond the
        // array.
        if (m.type < 1 || m.type > 4) return;
        model().counts[m.type] = m.value;
        // counts is a plain array that isn't observed itself; raising this number is what tells
        // the views to read it again.
        model().setModel(&Model::changes, model().changes + 1);
    });
}
