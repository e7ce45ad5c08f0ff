// 行会活动: what a guild does together, and the way to each.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/chengZhan/ChengZhanEvents.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"

namespace {

// With My the handler of this event closes the own guild's window and leaves an open list of
// guilds alone.
void closeOwn() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::My});
}

// Without a guild nothing happens at all; too low a guild level or already being on the map is
// answered with a message. Only after these tests is the choice between walking and flying
// offered.
void goToGuardian(const p_family_info& guild) {
    constexpr int kLand = 52101, kKeeper = 10000310, kGuildLevel = 6, kGuildsWay = 1;
    if (!guild.family_id) return;
    if (guild.level < kGuildLevel) return NotifyOnScreen::add("行会等级达到6级开放守护神");
    if (GameGlobal().map.mapId == kLand) return NotifyOnScreen::add("您已在此地图");
    const auto walk = [] {
        closeOwn();
        GameUtil::findNpcAndOpen(kKeeper);
    };
    // walk is captured by copy, because the alert's buttons are pressed after this function has
    // returned.
    const auto fly = [walk] {
        // Who cannot fly is sent on foot instead of being turned away.
        if (!Helper::isMyRoleCanFly()) return walk();
        closeOwn();
        SceneModule::startTransfer(kLand, 12, 25, kGuildsWay);
    };
    ui::createAlertView({.btns = {{"自动寻路", walk}, {"立即传送", fly}},
                         .text = "您是否要消耗一个飞符进入行会地图？？？",
                         .alertTag = "costentermap"});
}

/// Whoever sends the guild's cart has the task.
void fetchTask(const p_family_info&) {
    constexpr int kCarter = 10000311;
    const auto walk = [] {
        closeOwn();
        GameUtil::findNpcAndOpen(kCarter);
    };
    // Unlike the way to the guardian, this one does not fall back to walking: who cannot fly gets
    // a second alert that explains it and leads to the VIP window.
    const auto fly = [] {
        if (Helper::isMyRoleCanFly()) return closeOwn(), GameUtil::carryToNpcAndOpen(kCarter);
        ui::createAlertView(
            {.btns = {{"成为VIP", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_VIP_VIEW, kOpen); }}},
             .text = "您所拥有的飞符不足，可以进入商城购买飞符！注：成为月卡会员可以无限免费传送哦！",
             .alertTag = "get_family_task_tip"});
    };
    ui::createAlertView({.btns = {{"自动寻路", walk}, {"立即传送", fly}},
                         .text = "是否前往接取行会任务？",
                         .alertTag = "get_family_task_tip"});
}

}  // namespace

// The table is built on the first call and kept, so the reference stays valid for callers. Each
// act carries its id, its name and what a press does with the guild's record; acts that lead
// nowhere get an empty function, which can be called like the others.
const std::vector<FamilyModel::Act>& FamilyModel::getFamilyActConfig() {
    constexpr int kForAShortTime = 2;
    const auto none = [](const p_family_info&) {};
    static const std::vector<Act> all{
        {1001, "行会红包", none},
        {1002, "行会BOSS",
         [](const p_family_info&) {
             Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW,
                                       OpenActivityHall{{.index = 1}, kForAShortTime});
         }},
        {1003, "行会排位", none},
        {1004, "行会守护神", goToGuardian},
        {1005, "攻城战",
         [](const p_family_info&) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHENGZHAN_VIEW, kOpen); }},
        {1006, "行会任务", fetchTask}};
    return all;
}
