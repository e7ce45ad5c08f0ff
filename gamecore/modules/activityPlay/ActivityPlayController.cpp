// 精彩活动, 活跃度: what there is to do today.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activityPlay/ActivityDetailView.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/modules/activityPlay/ActivityPlayView.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"

static ActivityPlayModel& model() { return ActivityPlayModel::getInstance(); }

MODULE(activityPlay) {
    PanelManager::opens<ActivityPlayView>(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW);
    PanelManager::opens<ActivityDetailView>(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW);
    // Data of another role is cleared at once, while the request for new data waits for the timer.
    // For the same role the old data stays until the answer replaces it.
    renewDaily([] {
        model().belongTo(DataGlobal().myId);
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_completion_info_tos{}); }, 1);
    });
    // The model stores the message and then emits its signal, which also reaches the HUD count
    // connected below.
    ProtoManager::addListenServer([](const m_completion_info_toc& m) { model().updateActivnessData(m); });
    ProtoManager::addListenServer([](const m_completion_reward_toc&) { NotifyOnScreen::add("领取奖励成功！"); });

    // The mark is computed when asked for; `count` only announces that the answer may differ.
    HudEntries::provide("activity", {.notice = [] { return RedMark(model().isNotice()); }});
    const auto count = [] { HudEntries::noticeChanged("activity"); };
    model().update_activeness_data.connect(count).keep();
    // Running activities and remaining entries are part of isNotice but do not pass through the
    // model's signal, so their events are listened to here. The same holds for the hero's level
    // below.
    for (const auto& moment : {EventType::ICON_STATUS_CHANGE, EventType::UPDATE_COPY_REMAIN_NUM})
        Dispatcher::addEventListener(moment, count);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [count] { count(); });
}
