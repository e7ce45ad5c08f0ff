// A day of which something is done already, at an hour at which something goes on.
#include "gameconfig/activeTaskInfo.h"
#include "gameconfig/activity.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/modules/activityPlay/TierRewardView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Fills the models before the panel opens. `today` is assigned directly, which emits no signal, so
// a panel that was open already would not hear of it.
static void open(int tab) {
    myRole().attr.level = 80, myRole().attr.grade = 1;
    // The first tier is marked as claimed, which gives the page both a taken reward and others.
    m_completion_info_toc today{.cmpl_score = 640, .fetch_history = {1}};
    // Tasks whose id divides by 3 are finished, the others are half done, rounded down: 2 of 5.
    for (const auto& row : gameconfig::activeTaskInfo.rows())
        today.completions.push_back({row.id, row.id % 3 ? row.total_num / 2 : row.total_num});
    ActivityPlayModel::getInstance().today = today;
    constexpr int kWorldBoss = 21;
    ActivityState::getInstance().actlist_list[kWorldBoss] = true;
    // A flat list in threes: a dungeon id and two counts. The zeros give the page some dungeons
    // without entries.
    DungeonModel::getInstance().saveCopyProgress(
        {52102, 1, 0, 530001, 3, 0, 640001, 3, 2, 640002, 0, 0, 640003, 1, 0, 640004, 0, 0});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(ActivityPlayView) { open(1); }
SHOW_VIEW(TimingActivityView) { open(2); }
SHOW_VIEW(EveryDayFBActView) { open(3); }
// Skips open(), so no day is prepared and the page shows whatever the model holds.
SHOW_VIEW(ActivenessNone) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kOpen); }
SHOW_VIEW(TierRewardView) {
    open(1);
    // Pushed after the page has been asked for, so the reward view is shown over a prepared day.
    PanelManager::push(make<TierRewardView>(2));
}
// Sets the level alone; unlike open(), it leaves the day's tasks and entries as they are.
static void openDetail(OpenActivityDetail::Kind kind, int id) {
    myRole().attr.level = 82;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW, OpenActivityDetail{{}, kind, id});
}
SHOW_VIEW(ActivityDetailView) { openDetail(OpenActivityDetail::Calendar, 17); }
SHOW_VIEW(ActivityDetailOfDungeon) { openDetail(OpenActivityDetail::Dungeon, 640007); }
