/*
 * Shows the points of the day with a row of reward tiers, and below them the tasks as cards. The
 * constructor builds the nodes once, and refresh fills them from ActivityPlayModel, on entering
 * and after the model tells of a change. Tiers are numbered from 1 towards the model, while tiers_
 * and the table are indexed from 0. The list reads the tasks from a member of the view, so that
 * has to be filled before the list is flushed.
 */
#include "gamecore/modules/activityPlay/ActivenessView.h"

#include "gameconfig/activeTaskRewards.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activityPlay/TaskCard.h"
#include "gamecore/modules/activityPlay/TierRewardView.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kHead = 146;
static void toHall() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{}); }

ActivenessView::ActivenessView(Size room) {
    setContentSize(room);
    // What the head and a gap of 6 leave: a room 500 high gives 500 - 146 - 6 = 348.
    const float below = room.height - kHead - 6;
    addChild(ui::newPage({room.width, kHead}), Vec2{room.width / 2, room.height - kHead / 2}, -3);
    addChild(ui::newPage({room.width, below}), Vec2{room.width / 2, below / 2}, -3);
    Layout layout("ActivenessView");
    layout.add(this, ui::newLabel("今日活跃", {.size = 20, .color = ui::color::def}), "scoreTitle");
    score_ = layout.add(this, ui::newLabel("0", {.size = 36, .color = ui::color::gold, .stroke = 2}), "score");
    UIButton* hall = layout.add(this, ui::newBlueButton("活动大厅", {120, 44}), "hall");
    hall->getLabel()->setFontSize(20);
    hall->onClick(toHall);
    const Vec2 bar = layout.at("bar");
    // A float, so that the division below keeps its fraction.
    const auto count = float(gameconfig::activeTiers.size());
    // Each tier's icon stands on the end of its part, so 48 stay free at the right for the last
    // one. With five tiers, a room of 800 and the bar at 92, a part is (800 - 92 - 48) / 5 = 132
    // wide.
    const float part = (room.width - bar.x - 48) / count;
    for (int tier = 1; tier <= int(count); ++tier) addTier(tier, bar.x + part * float(tier - 1), part);

    // Takes the place of the cards when there are none. Its button is a child and so comes and
    // goes with it.
    empty_ = addChild(ui::newNothing("今日没有活跃任务", "#nothing/bag.png"), Vec2{room.width / 2, below / 2 - 4});
    empty_->addChild(ui::newBlueButton("查看活动"), {0, -106})->onClick(toHall);
    // The table holds the address of tasks_, so new tasks are put into that same vector.
    list_ = layout.add(this,
                       ui::newTableview<TaskCard>({.viewSize = {room.width - 16, below - 12},
                                                   .cellSize = TaskCard::kSize,
                                                   .columns = 2,
                                                   .selected = 0,
                                                   .scrollBar = true},
                                                  &tasks_),
                       "list");
}

void ActivenessView::addTier(int tier, float left, float width) {
    Layout layout("ActivenessView");
    const float y = layout.at("bar").y;
    const auto& row = *gameconfig::activeTiers[size_t(tier) - 1];
    // Two wider than its part, so that it overlaps the next piece and the row looks like one bar.
    ProgressBar* bar = addChild(make<ProgressBar>(ProgressBar::Options{.size = {width + 2, 18}}), Vec2{left, y});
    bar->setAnchorPoint({0, 0.5f});
    const float end = left + width;
    // A row without a reward still gets an icon with an empty one. Leaving the tier out would
    // shift the ones after it in tiers_.
    const Reward reward = row.reward1.empty() ? Reward() : row.reward1.front();
    auto* icon = addChild(make<GoodsItem>(p_goods{.typeid_ = reward.id, .num = 1, .bind = reward.isBound()},
                                          GoodsItem::Options{.clickEnable = true, .notShowEff = true, .scale = 0.9f}),
                          Vec2{end, layout.at("tier").y}, 2);
    icon->setName("tier" + std::to_string(tier));
    icon->setAnchorPoint({0.5f, 0.5f});
    // The number is copied into the callback, as the parameter is gone when the tap comes.
    icon->setClickCallback([this, tier](GoodsModel&) { open(tier); });
    // beside the icon, which is grey when it comes
    Node* stamp = addChild(ui::newSpr("#common/taken.png"), icon->getPosition() + Vec2{20, 0}, 3);
    Label* label = addChild(ui::newLabel("", {.size = 18}), Vec2{end, layout.at("tierName").y}, 2);
    // Tiers are added from 1 upwards, so tier n lies at n - 1, where showTier and open look for
    // it.
    tiers_.push_back({icon, label, bar, stamp});
}

void ActivenessView::onEnter() {
    ActivityPlayModel::getInstance().update_activeness_data.connect(scope, [this] { refreshSoon(); });
    refresh();
}
void ActivenessView::onExit() {
    // The reward window was pushed through PanelManager and is no child of this view, so it has to
    // be taken down by hand.
    if (reward_) reward_->removeSelf();
}

void ActivenessView::showTier(int tier) {
    const ActivityPlayModel& model = ActivityPlayModel::getInstance();
    const auto& [icon, label, bar, stamp] = tiers_[size_t(tier) - 1];
    // Three cases follow from these two: claimed, ready to be claimed, and not reached yet.
    const bool isClaimed = model.isClaimed(tier), isReady = model.isReached(tier) && !isClaimed;
    // The model gives the share of this one tier, and the bar wants percent: 0.4 fills it to 40.
    bar->setPercentage(100 * model.getTierProgress(tier));
    const int points = gameconfig::activeTiers[size_t(tier) - 1]->proceeds;
    // A claimed tier has no words, as the stamp speaks for it; a ready one invites to tap; one not
    // reached shows the points it needs, such as "60活跃".
    label->setString(isClaimed ? "" : isReady ? "点击领取" : std::to_string(points) + "活跃");
    label->setColor(isReady ? ui::color::green : ui::color::plain);
    icon->setNotShowEff(!isReady);
    // A tier not reached yet can still be tapped, which opens its window too.
    icon->setClickEnable(!isClaimed);
    icon->setGrey(isClaimed);
    stamp->setVisible(isClaimed);
    // Runs at each refresh, so the old hint goes first; otherwise it would stay on a tier that has
    // been claimed since.
    SystemGuideModule::removeGuideOnViewChild(icon);
    // At most one tier gets the hint. At the last one it turns to the other side, because that
    // icon stands near the right edge.
    if (tier == model.getNextClaim())
        SystemGuideModule::addGuideOnViewChild(
            icon, {.text = "",  // stands below it
                   .dir = tier == int(tiers_.size()) ? GuideTip::Dir::Left : GuideTip::Dir::Right,
                   .touchDismiss = false});
}

void ActivenessView::refresh() {
    const ActivityPlayModel& model = ActivityPlayModel::getInstance();
    score_->setString(std::to_string(model.today.cmpl_score));
    for (int tier = 1; tier <= int(tiers_.size()); ++tier) showTier(tier);
    // Filled before the flush, which is given the new count and has to find as many tasks in the
    // vector.
    tasks_ = model.getAllTaskList();
    empty_->setVisible(tasks_.empty());
    list_->flushView(int(tasks_.size()));
}

void ActivenessView::open(int tier) {
    // The hint is not dismissed by touch, so the tap takes it away here.
    SystemGuideModule::removeGuideOnViewChild(tiers_[size_t(tier) - 1].icon);
    // Kept so that onExit can close the window together with this view.
    reward_ = PanelManager::pushAnew(make<TierRewardView>(tier));
}
