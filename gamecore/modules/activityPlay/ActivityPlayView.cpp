/*
 * Sets up a window of three tabs whose pages are made by factories from the room they are given.
 * The marks on the tab bar are read from the model through a callback, so on entering it is enough
 * to listen for changes and flush the bar. Entering also sends a request for completion data
 * through askAnew.
 */
#include "gamecore/modules/activityPlay/ActivityPlayView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activityPlay/ActivenessView.h"
#include "gamecore/modules/activityPlay/ActivityLines.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/scene/SceneEvents.h"

// Tabs count from 1: an index of 0 is raised to 1, while 3 stays 3.
ActivityPlayView::ActivityPlayView(const OpenClose& how)
    : UITabBasePanel({.title = "#activityPlay/title.png"},
                     {{"活跃度", [](Size room) { return make<ActivenessView>(room); }},
                      {"定时活动", [](Size room) { return make<TimingActivityView>(room); }},
                      {"日常副本", [](Size room) { return make<EveryDayFBActView>(room); }}},
                     {.first = std::max(1, how.index),
                      .notice = [](int tab) -> RedMark { return ActivityPlayModel::getInstance().getTipNum(tab); }}) {
    openClassName = "hd";
}

void ActivityPlayView::onEnter() {
    UITabBasePanel::onEnter();
    const auto count = [this] { getTabBar()->flushView(); };
    ActivityPlayModel::getInstance().update_activeness_data.connect(scope, count);
    for (const auto& moment : {EventType::ICON_STATUS_CHANGE, EventType::UPDATE_COPY_REMAIN_NUM})
        Dispatcher::addEventListener(scope, moment, count);
    Dispatcher::addEventListener(scope, EventType::MAP_TRANSFER_SUCC, [this] { onCloseClickedHandler(); });
    askAnew(scope, [] { ProtoManager::send(m_completion_info_tos{}); });
}
