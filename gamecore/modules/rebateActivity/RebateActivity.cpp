// 返利大厅: goals of a server's second and third week.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/rebate_activity.h"
#include "gameconfig/rebate_days.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GoalActivity.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SideTip.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/rebateActivity/RebateEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/goalact.h"

namespace {

// Places count from 1 in the order of today's rows, as placeOf returns them. Reordering the rows
// of a set therefore changes how the goals of a type are worded and which page they get.
enum Place { Recharge = 1, Bounties, Rebirth, City };  // a tab's place decides what its goals mean

/// The set whose days hold today: its rows are the tabs.
std::vector<const rebate_daysRow*> rowsOfToday() {
    // Both ends of a range belong to it, and the first range that holds the day wins. Its start
    // day is also the key under which the set's tabs are found. An empty result means that the
    // event is off, and isOn, tabs and tellRecharge take it so.
    const int day = GameUtil::getFewDaysAfterOpenSever();
    for (const auto* row : gameconfig::rebate_days2)
        if (row->start <= day && day <= row->ended) {
            const auto& set = gameconfig::rebate_days[row->start];
            return {set.begin(), set.end()};
        }
    return {};
}
// A type that is not among today's rows lands one past the last place: with four rows that is 5,
// which textOf treats like City.
int placeOf(int type) {
    const auto rows = rowsOfToday();
    return int(std::ranges::find(rows, type, &rebate_daysRow::type) - rows.begin()) + 1;
}

struct Rebates : GoalActivity {
    bool lists(int type) const override { return !gameconfig::rebate_activity[type].empty(); }
    bool isOn() const override { return !rowsOfToday().empty(); }
};
Rebates& event() { return singleton<Rebates>(); }

std::string textOf(const rebate_activityRow& row) {
    constexpr const char* kCity[] = {"加入一个行会", "参加活动3次", "参加活动10次"};
    // The number in the text is the last entry of the condition, so a single entry and a pair of
    // level and count both work: {60, 3} gives 3 victories over bosses of level 60.
    const std::string number = row.reward_condition.empty() ? "" : std::to_string(row.reward_condition.back());
    switch (placeOf(row.type)) {
        case Recharge:
            return "累计充值" + number + "元宝";
        case Bounties: {
            // A level of 1 or less is left out of the text, which then speaks of bosses in
            // general.
            const int level = row.reward_condition[0];
            return "击败" + (level > 1 ? std::to_string(level) + "级" : std::string()) + "首领" + number + "次";
        }
        case Rebirth:
            return "达到" + number + "转";
        default:
            // Here the row's id picks the text: 1 gives the first, 3 the last, and ids beyond stay
            // at the nearest end.
            return kCity[size_t(std::clamp<int>(row.id, 1, std::size(kCity)) - 1)];
    }
}
std::vector<Goal> goals(int type) {
    auto goals = goalsOfTable<rebate_activityRow>(gameconfig::rebate_activity[type], DataGlobal().myCategory, textOf);
    if (placeOf(type) == Rebirth)
        for (Goal& goal : goals) goal.target = 0;
    return goals;
}
void toRealm(const Goal&) {
    constexpr int kFirstLevel = 79;
    // Tells a role below 79 that the way is still closed, instead of sending him to the window.
    if (myRole().attr.level < kFirstLevel) return NotifyOnScreen::add("功能尚未开启");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_VIEW, kOpen);
}

std::vector<EventTab> tabs() {
    constexpr const char* kTitles[] = {"充值返利", "赏金猎人", "转生比拼", "皇城限量"};
    std::vector<EventTab> tabs;
    for (const auto* row : rowsOfToday()) {
        // Each tab takes its title by its place, so rows beyond the four titles are dropped rather
        // than read past the array.
        if (tabs.size() == std::size(kTitles)) break;
        const int place = int(tabs.size()) + 1;
        RewardPage page{.goals = goals};
        // The commas join three assignments into one statement, so all of them hang on this if.
        if (place == Recharge)
            page.rows = {.way = "立即充值", .go = [](const Goal&) { openRecharge(); }}, page.deed = "充值",
            page.leaves = true;
        if (place == Bounties) page.banner = "#events/banner_hunt.png";
        if (place == Rebirth) page.rows = {.way = "前往转生", .go = toRealm, .thing = "#events/trophy.png"};
        tabs.push_back({.type = row->type,
                        .title = kTitles[place - 1],
                        .page = rewardPage(std::move(page)),
                        .rules = std::string(row->desc) + (place == Recharge ? "1RMB=100元宝" : "")});
    }
    return tabs;
}
struct RebateActivityView : EventWindow {
    RebateActivityView() : EventWindow({.title = "返利大厅", .event = event(), .tabs = tabs}) {}
};

// What the card told last. Goal and amount are kept together, because a smaller amount missing for
// the same goal is news too.
struct Next {
    int id = 0;
    int64_t missing = 0;
};
/// It comes also where nothing has changed: then he has been told.
void tellRecharge(const m_goal_activity_notify_toc& m) {
    constexpr const char* kCard = "rebateRecharge";
    const auto rows = rowsOfToday();
    // Type 0 stands for a day without a set. The goals then stay empty, the search finds nothing
    // and the card is closed below.
    const int type = rows.empty() ? 0 : rows[Recharge - 1]->type;
    const auto all = type ? goals(type) : std::vector<Goal>();
    const auto next = std::ranges::find(all, m.next_fetch_id, &Goal::id);
    if (next == all.end() || m.next_need_gold <= 0) return SideTip::close(kCard);
    Next& told = ofRole<Next>();
    // Goal 2 with 700 missing is shown once; the same message again changes nothing, even if he
    // has closed the card, while 300 missing brings it back.
    if (told.id == m.next_fetch_id && told.missing == m.next_need_gold) return;
    told = {m.next_fetch_id, m.next_need_gold};
    // The first function takes him to the recharge tab. The second tells whether that very tab is
    // open, where he sees the goal without the card; another tab of the window does not count.
    SideTip::showNext(
        kCard, told.missing, *next,
        [type] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REBATE_ACT_VIEW, OpenClose{.index = type}); },
        [type] {
            const auto* view = PanelManager::getView<RebateActivityView>();
            return view && view->getType() == type;
        });
}

}  // namespace

MODULE(rebateActivity) {
    HudEntries::add({"fanlidating",
                     "返利大厅",
                     "#mainui/mainui_fanlidating.png",
                     "OPEN_CLOSE_REBATE_ACT_VIEW",
                     {.switched = true, .closesWithIcon = true}});
    event().start("fanlidating");
    // The condition is asked when the window is about to open, so an event sent on a day without a
    // set does not bring up a window without tabs.
    PanelManager::opens<RebateActivityView>(EventType::OPEN_CLOSE_REBATE_ACT_VIEW,
                                            {.may = [](auto&) { return event().isOn(); }});
    ProtoManager::addListenServer(tellRecharge);
}

namespace {
// Moves the server's opening ten days back, which makes today its day 11, and only then asks for
// the goals, since their texts depend on today's rows. The record is told before the window opens,
// so the page has its state from the start.
void show(int type) {
    constexpr int kDay = 86400;
    GameGlobal().openedTime = GameGlobal().serverTime - 10 * kDay;
    const int64_t far = type == 11 ? 15000 : 70;
    EventRecord record{.goals = Goals::reached(goals(type), far),
                       .start = GameGlobal().serverTime - kDay,
                       .end = GameGlobal().serverTime + 5 * kDay,
                       .total = far};
    // Taking the id as the number left gives the rows different values to look at.
    if (type > 12)
        for (Goal& goal : record.goals) goal.left = goal.id;
    event().told(type, record);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REBATE_ACT_VIEW, OpenClose{.index = type});
}
}  // namespace
SHOW_VIEW(RebateActivityView) { show(11); }
SHOW_VIEW(RebateBounties) { show(12); }
SHOW_VIEW(RebateRebirth) { show(13); }
