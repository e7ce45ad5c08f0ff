#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/ActivityRewardView.h"
#include "gamecore/modules/dungeon/DungeonListView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/RewardConfirmView.h"
#include "gamecore/modules/dungeon/ShenDianFBView.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/util/VisibleRect.h"

/// What can be done today, below the quests; gone when no entry is left.
static std::vector<TrackerRow> rowsOfToday() {
    constexpr int kAdvancing = 10000219, kMaterials = 10000231;  // the townspeople who lead there
    const DungeonModel& model = DungeonModel::getInstance();
    std::vector<TrackerRow> rows;
    if (model.checkCaiLiaoFbTimes())
        rows.push_back({.title = TrackerRows::title("[日常]", "养成碎片", "寻找", "材料副本"),
                        .link = TrackerLink::toNpc(kMaterials)});
    if (model.checkEveryDayFbTimes())
        rows.push_back({.title = TrackerRows::title("[日常]", "进阶丹", "寻找", "进阶副本"),
                        .link = TrackerLink::toNpc(kAdvancing)});
    return rows;
}

/// At the left edge, under every window: nobody has to answer at once.
static void openCloseActivityReward(OpenClose how) {
    static Ref<ActivityRewardView> view;
    if (view) return view->removeSelf();
    if (how.close) return;
    view = LayerManager().windowLayer->addChild(make<ActivityRewardView>(),
                                                Vec2{VisibleRect::panelLeft(), VisibleRect::center().y}, 10);
    view->setAnchorPoint({0, 0.5f});
}

MODULE(dungeonWindows) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, openCloseActivityReward);
    PanelManager::opens<EveryDayFBView>(EventType::OPEN_CLOSE_EVERYDAY_FB_VIEW);
    PanelManager::opens<CaiLiaoFBView>(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW);
    PanelManager::opens<ShenDianFBView>(EventType::OPEN_CLOSE_SHENDIAN_FB_VIEW);
    PanelManager::opens<RewardConfirmView>(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW);
    constexpr int kAfterTrials = 9;
    TrackerRows::provide(kAfterTrials, rowsOfToday);
}
