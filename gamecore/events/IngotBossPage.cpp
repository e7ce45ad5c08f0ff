/*
 * Shows today's boss on a stage at the left, his hours, loot and state at the right, and a button
 * that asks the server for the way into his map. The boss is chosen once, when the page is built,
 * and there may be none. What changes later is read from the shared models: the listeners only
 * call refresh, and show derives label and button anew from getState.
 */
#include "gamecore/events/IngotBossPage.h"

#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/zuanShiBoss.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ui.h"
#include "proto/openact.h"

// The first fitting row of the table wins. isHefu must match the kind of page, and the same flag
// picks the calendar by which opendays is read. Null where no row fits today.
static const zuanShiBossRow* bossOfToday(bool afterMerge) {
    for (const auto& row : gameconfig::zuanShiBoss.rows())
        if (bool(row.isHefu) == afterMerge &&
            (afterMerge ? Schedule::isTodayAfterMerge(row.opendays) : Schedule::isToday(row.opendays)))
            return &row;
    return nullptr;
}

EventPage::Maker IngotBossPage::during(int activity, bool afterMerge) {
    return of<IngotBossPage>(activity, afterMerge);
}

IngotBossPage::IngotBossPage(const Place& place, int activityId, bool afterMerge)
    : EventPage(place), activity_(activityId), boss_(bossOfToday(afterMerge)) {
    constexpr float kAround = 16;
    const Size size = place.size;
    // The stage takes 54% of the width, and middle is the centre line of the rest: a page 700 wide
    // gives 378 and 539.
    const float left = size.width * 0.54f, middle = left + (size.width - left) / 2;
    auto* stage = addChild(make<Stage>(Size{left, size.height}), Vec2{left / 2, size.height / 2});
    stage->setAnchorPoint({0.5f, 0.5f});
    stage->show(boss_ ? boss_->bossId : 0);
    const auto word = [&](std::string text, float y, float size_, Color color) {
        Label* label = addChild(ui::newLabel(std::move(text), {.size = size_, .color = color}), Vec2{middle, y});
        label->setAnchorPoint({0.5f, 0.5f});
        return label;
    };
    const auto* monster = boss_ ? gameconfig::monsterVO[boss_->bossId] : nullptr;
    addChild(ui::newCaption(monster ? std::string(monster->displayName) : "元宝BOSS", 30),
             Vec2{middle, size.height - 34});
    // Without a row for the activity the hours are left out and the list of rewards stays empty.
    const auto* activity = gameconfig::activity[activity_];
    if (activity)
        word("每日开放：" + Schedule::text(activity->startTime, activity->endTime), size.height - 78, 20,
             ui::color::plain);
    word("击败首领即可获得", size.height - 122, 20, ui::color::def);
    std::vector<IdCount> rewards;
    for (const int id : activity ? activity->rewardsId : std::vector<int32_t>()) rewards.push_back({id, 1});
    addChild(make<RewardRow>(rewards, RewardRow::Options{.width = size.width - left - 2 * kAround, .centered = true}),
             Vec2{middle, size.height - 186});
    // Empty until show fills it. enter repeats these words at a tap, so they have to tell why the
    // way is closed.
    state_ = word("", 98, 24, ui::color::green);
    state_->setName("state");
    button_ = addChild(ui::newRedButton("进入地图", {190, 58}), Vec2{middle, kAround + 30});
    button_->setName("enter");
    button_->setCoolingTime(1);
    button_->onClick([this] { enter(); });
}

void IngotBossPage::onEnter() {
    EventPage::onEnter();
    Dispatcher::addEventListener(scope, EventType::UPDATE_GOLDBOSS_STATE, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::ICON_STATUS_CHANGE, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { leave(); });  // he was let in
    // Asked last, when the listeners already stand, so that the answer finds them.
    Dispatcher::dispatchEvent(EventType::REQUEST_DABAO_FB_INFO);
}

IngotBossPage::State IngotBossPage::getState() const {
    // Closed comes first and covers a missing boss, so in the other states boss_ is set; show and
    // enter rely on that when they read it. Unknown lasts until goldbossInfo has an entry for this
    // boss, and whatever is not Alive there counts as beaten.
    if (!boss_ || !ActivityState::getInstance().isActivityOpenedById(activity_)) return State::Closed;
    const auto& told = BossFBModel::getInstance().goldbossInfo;
    const auto it = std::ranges::find(told, boss_->bossId, &p_dabao_boss::typeid_);
    return it == told.end() ? State::Unknown : it->state == BossFBModel::Alive ? State::Alive : State::Beaten;
}

void IngotBossPage::show(const EventRecord&) {
    const State now = getState();
    state_->setString(now == State::Closed    ? "活动未开启"
                      : now == State::Unknown ? "正在打探BOSS的消息"
                      : now == State::Alive   ? "BOSS存活中"
                      : boss_->isHefu         ? "BOSS被击杀"
                                              : "BOSS已被击杀");
    state_->setColor(now == State::Alive     ? ui::color::green
                     : now == State::Unknown ? ui::color::plain
                                             : ui::color::red);
    button_->setGrey(now != State::Alive);
}

void IngotBossPage::enter() {
    // The state is asked anew at the tap, since the hours may have ended since the last show.
    if (getState() != State::Alive) return NotifyOnScreen::add(state_->getString());
    ProtoManager::send(m_copy_open_activity_enter_tos{.map_id = boss_->map_id});
}
