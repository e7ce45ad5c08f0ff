// 等级礼包: gifts for levels reached, and notices of what a level brings.
#include "gameconfig/levelGifBag.h"
#include "gameconfig/levelNotice.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/levelReward/LevelNoticePanel.h"
#include "gamecore/modules/levelReward/LevelRewardEvents.h"
#include "gamecore/modules/levelReward/LevelRewardModel.h"
#include "gamecore/modules/levelReward/LevelRewardView.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/smallGifts.h"

namespace {

using Model = LevelRewardModel;
Model& model() { return Model::getInstance(); }
void open() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL, kOpen); }

// 0 stands for no gift and closes the window as well; another level leaves opening to the caller.
// The tracker rows are told in both cases, as rows() answers from this value.
void setLevel(int level) {
    model().setModel(&LevelRewardModel::level, level);
    TrackerRows::changed();
    if (!level) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL, kClose);
}

void openNotice() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_NOTICE_PANEL, kOpen); }

// Both a fresh notice and a change of the hero's level end here. Wait leaves a notice that is
// already shown untouched; Claim and Hide clear it and close the panel.
void judgeNotice(const levelNoticeRow* row) {
    const int level = myRole().attr.level;
    const auto step = Model::getNoticeStep(row, level);
    if (step == Model::Wait) return;
    if (step == Model::Claim) ProtoManager::send(m_gift_level_tos{.type = Model::Notice});
    model().setModel(&Model::notice, step == Model::Show ? row : nullptr);
    if (step != Model::Show) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LEVEL_NOTICE_PANEL, kClose);
    // The hero's level is part of the key, so the same notice gets a new key at the next level.
    // The condition compares the row again, since the notice may have changed before the window's
    // turn comes.
    Unasked::window("levelNotice" + std::to_string(row->id) + "at" + std::to_string(level), openNotice,
                    [row] { return model().notice == row; });
}
// Outside debug the judging waits two seconds and takes the hero's level of that later moment. A
// level without a row counts as Hide and clears the notice.
void toldNotice(int level) {
    const float pause = GameGlobal().isDebug ? 0 : 2;
    TimerManager::addTimeOut(
        [level](float) {
            model().noticeLevel = level;
            judgeNotice(gameconfig::levelNotice[level]);
        },
        pause);
}

// A gift message with another sub_type than these two changes nothing.
void told(const m_gift_level_toc& m) {
    enum { Waits = 1, Gone = 2 };
    if (m.type == Model::Notice) toldNotice(m.level);
    if (m.type != Model::Gift) return;
    if (m.sub_type == Gone) setLevel(0);
    if (m.sub_type != Waits) return;
    // Has to come before the window is asked for, whose condition compares the model with this
    // very level.
    setLevel(m.level);
    Unasked::window("levelReward" + std::to_string(m.level), open,
                    [level = m.level] { return model().level == level; });
}

/// Whoever closed the window finds it again.
std::vector<TrackerRow> rows() {
    if (!model().level) return {};
    return {{.title = TrackerRows::title("[奖励]", "等级礼包", "领取",
                                         std::to_string(LevelRewardModel::getShownLevel()) + "级礼包"),
             .link = TrackerLink::opening(open),
             .isGift = true}};
}

}  // namespace

// 2 takes the fs list, 3 the ds list, and whatever else the zs list. A level without a row gives
// an empty list.
GoodsList LevelRewardModel::rewardsOf(int level) {
    const auto* row = gameconfig::levelGifBag[level];
    if (!row) return {};
    const int own = myRole().attr.category;
    return own == 2 ? row->fs_reward : own == 3 ? row->ds_reward : row->zs_reward;
}

// With a row for 50 a gift of 50 shows 50; without one a hero of level 47 sees 47.
int LevelRewardModel::getShownLevel() {
    return gameconfig::levelGifBag[model().level] ? model().level : myRole().attr.level;
}

// With show_level 10 and level 12, a hero of 9 gets Hide, of 10 or 11 Wait, and from 12 on Claim
// if check_type is 1, else Show if autoPop is set, else Wait.
Model::Step LevelRewardModel::getNoticeStep(const levelNoticeRow* row, int heroLevel) {
    if (!row || row->show_level > heroLevel) return Hide;
    if (heroLevel < row->level) return Wait;
    return row->check_type == 1 ? Claim : row->autoPop ? Show : Wait;
}

MODULE(levelReward) {
    constexpr int kGifts = 33;  // below the other reminders
    PanelManager::opens<LevelRewardView>(EventType::OPEN_CLOSE_LEVEL_REWARD_PANEL);
    PanelManager::opens<LevelNoticePanel>(EventType::OPEN_CLOSE_LEVEL_NOTICE_PANEL);
    // A notice that had to wait is judged again with each new level. Without a row nothing happens
    // here, while toldNotice would close the panel.
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [] {
        if (const auto* row = gameconfig::levelNotice[model().noticeLevel]) judgeNotice(row);
    });
    TrackerRows::provide(kGifts, rows);
    ProtoManager::addListenServer(told);
}

SHOW_VIEW(LevelRewardView) {
    setLevel(50);
    open();
}
SHOW_VIEW(LevelNoticePanel) {
    // Static because the model keeps only a pointer to the row.
    static const levelNoticeRow kSample{.level = 1,
                                        .autoPop = true,
                                        .desc2 = "将为您增加大量属性，<br/>并且可以骑在马上战斗",
                                        .name = "1240001",
                                        .s5action = "1240001_1",
                                        .s5actionx = 300,
                                        .s5actiony = 278};
    model().notice = &kSample;
    openNotice();
}
