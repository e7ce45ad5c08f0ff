// 等级礼包: gifts for levels reached.
#include "gameconfig/levelGifBag.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/levelReward/LevelRewardEvents.h"
#include "gamecore/modules/levelReward/LevelRewardModel.h"
#include "gamecore/modules/levelReward/LevelRewardView.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/smallGifts.h"

namespace {

LevelRewardModel& model() { return LevelRewardModel::getInstance(); }
void open() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL, kOpen); }

void setLevel(int level) {
    model().setModel(&LevelRewardModel::level, level);
    TrackerRows::changed();
    if (!level) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL, kClose);
}

void told(const m_gift_level_toc& m) {
    enum { Gift = 2, Waits = 1, Gone = 2 };
    if (m.type != Gift) return;
    if (m.sub_type == Gone) setLevel(0);
    if (m.sub_type != Waits) return;
    setLevel(m.level);
    Unasked::window("levelReward" + std::to_string(m.level), open,
                    [level = m.level] { return model().level == level; });
}

/// Whoever closed the window finds it again.
std::vector<TrackerRow> rows() {
    if (!model().level) return {};
    return {{.title = TrackerRows::title("[奖励]", "等级礼包", "领取",
                                         std::to_string(LevelRewardModel::getShownLevel()) + "级礼包"),
             .link = TrackerLink::doing(open)}};
}

}  // namespace

GoodsList LevelRewardModel::rewardsOf(int level) {
    const auto* row = gameconfig::levelGifBag[level];
    if (!row) return {};
    const int own = myRole().attr.category;
    return own == 2 ? row->fs_reward : own == 3 ? row->ds_reward : row->zs_reward;
}

int LevelRewardModel::getShownLevel() {
    return gameconfig::levelGifBag[model().level] ? model().level : myRole().attr.level;
}

MODULE(levelReward) {
    constexpr int kGifts = 33;  // below the other reminders
    PanelManager::opens<LevelRewardView>(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL);
    TrackerRows::provide(kGifts, rows);
    ProtoManager::addListenServer(told);
}

SHOW_VIEW(LevelRewardView) {
    setLevel(50);
    open();
}
