/*
 * Fills the escort model with made-up data and then brings up one escort window or map panel for
 * each entry, so that it can be looked at with known contents. Each entry calls fill before it
 * opens anything, because the windows read the shared model while they are built or shown.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/kfEscort/KFEscortController.h"
#include "gamecore/modules/kfEscort/KFEscortEvents.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "gamecore/ui/ViewRegistry.h"

// A cart of 0 leaves isEscorting false, and 2 is the advanced cart on its way. The camps are
// assigned directly and do not pass through setCamps, so they must be written best first here; the
// two with 96000 stand in order of their ids.
static void fill(int cart) {
    KFEscortModel& model = KFEscortModel::getInstance();
    model.info =
        m_cross_yabiao_monster_info_toc{.task_type = cart, .camp_id = 2, .end_time = GameGlobal().serverTime + 900};
    model.place = p_escort_place{2, 3};
    model.advancedLeft = 2;
    model.camps = {
        {3, 128000, "华东二百五十六区"}, {1, 96000, "江南二区"}, {2, 96000, "江南一区"}, {4, 100, "江南三区"}};
}
SHOW_VIEW(KFEscortView) {
    fill(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_VIEW, kOpen);
}
SHOW_VIEW(KFEscortRewardView) {
    fill(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_REWARD_VIEW, kOpen);
}
SHOW_VIEW(KFEscortRankInfoView) {
    fill(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_RANK_VIEW, kOpen);
}
SHOW_VIEW(KFEscortGetView) {
    fill(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_GET_VIEW, OpenCarts{.npcId = 12006003});
}
SHOW_VIEW(KFEscortFinishView) {
    fill(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_FINISH_VIEW, kOpen);
}
SHOW_VIEW(KFEscortInfoView) {
    fill(0);
    MapPanels::showFor(GameGlobal().map.mapId = KFEscortModel::kMap);
    // 754 seconds are 12 minutes and 34 seconds.
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(KFEscortOnTheWay) {
    fill(2);
    MapPanels::showFor(GameGlobal().map.mapId = KFEscortModel::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
