/*
 * Builds the hall of activities from five tabs and decides which one is in front. Callers name a
 * kind and a detail, and tabOf turns them into a tab number, both for a new hall and for one that
 * already stands. A tab carries a function that makes its cards for the room it is given.
 */
#include "gamecore/modules/activity/ActivityView.h"

#include "gamecore/modules/activity/ActivityItem.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/jieRi/JieRiEvents.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/Toggles.h"

static UITabBasePanel::Tab calendar(const char* label, int type) {
    return {label, [type](Size room) { return make<ActivityCards>(room, ActivityCards::calendar(type)); }};
}
static UITabBasePanel::Tab launchers(const char* label, ActivityModel::Kind kind, const char* ground = "") {
    return {label, [=](Size room) {
                // Asks about festival rewards each time these cards are made, before they are
                // built.
                if (kind == ActivityModel::Rewards) Dispatcher::dispatchEvent(EventType::REQUEST_FESTIVAL_ISREWARD);
                return make<ActivityCards>(room, ActivityCards::launchers(kind), ground);
            }};
}

/// The calendar's own tabs come first.
int ActivityView::tabOf(int kind, int detail) {
    constexpr int kDetails = 3;
    // Kind 1 with detail 2 gives tab 2, and a detail of 0 or 9 is drawn to 1 or 3. Kind 3 gives 3
    // + 3 - 1 = 5, whatever the detail.
    return kind <= ActivityModel::Calendar ? std::clamp(detail, 1, kDetails) : kDetails + kind - 1;
}

ActivityView::ActivityView(const OpenActivityHall& how)
    : UITabBasePanel({.title = "活 动 大 厅"},
                     {calendar("日常", 1), calendar("限时", 2), calendar("其他", 3),
                      launchers("功能", ActivityModel::Settings, "platform/filmHero.jpg"),
                      launchers("奖励", ActivityModel::Rewards, "#events/gift.png")},
                     {.first = tabOf(how.index, how.detailindex)}) {
    ui::layGround(*this, "grounds/events.jpg");
}

void ActivityView::showIndex(int kind) {
    // For the calendar the chosen tab stays as it is; for the other kinds the detail 0 has no
    // effect.
    if (kind > ActivityModel::Calendar) getTabBar()->onSetButtonSelected(tabOf(kind, 0));
}
