/*
 * Builds the window of the opening week from today's types. `tabsOfToday` makes one tab for each,
 * with its page from `newPage`, its rules and its banner; the shared `EventWindow` receives that
 * function together with the model as the source of events. The small functions at the top are
 * where the pages' buttons lead: recharge, rebirth, the siege or the system of the day. Once open,
 * the window watches the model's dots to show the way out when the last reward has been taken.
 */
#include "gamecore/modules/openServerAct/OpenServerActView.h"

#include "gameconfig/openServerActivity.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/IngotBossPage.h"
#include "gamecore/events/RandomBossPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/openServerAct/RebatePage.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

using Model = OpenServerActModel;

void toRealm() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_VIEW, kOpen); }
void toSiege() {
    constexpr int kSiege = 2;
    // `openByName` gives false when it could not open the view; then a notice appears, so that the
    // tap is not left without an answer.
    if (!Dispatcher::openByName("OPEN_CLOSE_DOMINATE_VIEW", {false, kSiege})) NotifyOnScreen::add("系统尚未开放");
}
/// To the dialog that leads today's system on.
void toAdvancement() {
    using A = AdvanceSystems;
    // Pairs a type of activity with the position its dialog is opened by. A type that leads to
    // such a dialog needs a line here; the others fall through to the god stone view below.
    constexpr std::pair<int, int> kPositions[] = {{2, A::ZUOQILOADPOSITION},   {3, A::JUEWEILOADPOSITION},
                                                  {4, A::CHIBANGLOADPOSITION}, {18, A::LINGHUOLOADPOSITION},
                                                  {19, A::XINHUNLOADPOSITION}, {20, A::YIJINGLOADPOSITION},
                                                  {21, A::ZHENFALOADPOSITION}};
    const auto* system = std::ranges::find(kPositions, Model::getAdvancement(), &std::pair<int, int>::first);
    // Reached for a system outside the table, such as 27, and also when no system has its day and
    // the type is 0.
    if (system == std::end(kPositions)) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
    openAdvancement(system->second, system->second == A::ZUOQILOADPOSITION ? 3 : 79);
}
void toPurchase(const Goal& goal) {
    constexpr int kPages[] = {RechargePage::Investment, RechargePage::Fund, RechargePage::Gold,
                              RechargePage::MonthCard};
    // Goal ids count from 1 and the pages from 0: goal 3 opens `kPages[2]`, the gold page. Ids
    // outside 1 to 4 lead there as well, instead of reading past the table.
    openRecharge(goal.id >= 1 && goal.id <= int(std::size(kPages)) ? kPages[goal.id - 1] : RechargePage::Gold);
}

EventPage::Maker newRows(RewardPage how) {
    // The function is handed over, not a finished list, so one setup serves each type that shows
    // rows.
    how.goals = Model::getGoals;
    return rewardPage(std::move(how));
}
/// A single goal has the page for itself.
EventPage::Maker newRace() {
    // The config decides the form: one goal gets the picture page, none or several get rows. The
    // rewards are copied into the callback, because `goals` is gone once this function returns.
    const auto goals = Model::getGoals(Model::RebirthRace);
    if (goals.size() != 1) return newRows({});
    return giftPage({.picture = "#openServerAct/ground5.png",
                     .text = goals.front().text,
                     .rewards = [rewards = goals.front().rewards] { return rewards; },
                     .way = "前往转生",
                     .go = toRealm});
}
GoodsList firstRewards(int type) {
    const auto goals = Model::getGoals(type);
    // Empty when the config has no goal for today, so that the page is built without rewards
    // instead of reading a missing first one.
    return goals.empty() ? GoodsList() : goals.front().rewards;
}

EventPage::Maker newPage(int type) {
    // A type without a case of its own gets plain rows of goals, as login, bounties and privileges
    // do. The systems are sorted out under `default` by `isAdvancement`, since their type changes
    // with the day and a case for `Advancement` would match just the one numbered 2.
    switch (type) {
        case Model::Recharge:
            return newRows({.rows = {.way = "前往充值", .go = [](const Goal&) { openRecharge(); }},
                            .deed = "充值",
                            .leaves = true});
        case Model::Rebate:
            return EventPage::of<RebatePage>();
        case Model::RebirthRace:
            return newRace();
        case Model::Castle:
            return giftPage({.picture = "#openServerAct/ground23.png",
                             .rewards = [] { return firstRewards(Model::Castle); },
                             .way = "查看详情",
                             .go = toSiege});
        case Model::RandomBoss:
            return randomBossPage();
        case Model::Investments:
            return newRows({.rows = {.way = "前往购买", .go = toPurchase}});
        case Model::IngotBoss:
            return IngotBossPage::during(66);
        case Model::IngotRebate:
            return giftPage({.picture = "#openServerAct/ground34.png",
                             .way = "立即充值",
                             .go = [] { openRecharge(); },
                             .leaves = true,
                             .promise = "每笔充值 返还一成绑定元宝"});
        default:
            if (!Model::isAdvancement(type)) return newRows({});
            return newRows({.rows = {.way = "前往进阶", .go = [](const Goal&) { toAdvancement(); }}});
    }
}

std::string rulesOf(int type) {
    // The first row with a description speaks for the whole type. The exchange rate is added for
    // recharging only, and only if there is such a description.
    for (const auto* row : Model::getRows(type))
        if (!row->desc.empty()) return std::string(row->desc) + (type == Model::Recharge ? "1RMB=100元宝" : "");
    return {};
}
std::string bannerOf(int type) {
    static const std::map<int, std::string> kSubjects{{Model::Recharge, "gold"},     {Model::Advancement, "rise"},
                                                      {Model::RebirthRace, "race"},  {Model::Bounties, "hunt"},
                                                      {Model::Privileges, "castle"}, {Model::Investments, "tree"}};
    // Looked up by group, so that types of one group share a picture. Login has its own file; a
    // group of `Recharge` gives `#events/banner_gold.png`, and a group without an entry gives an
    // empty name.
    if (openServerGroup(type) == Model::Login) return "#openServerAct/login.png";
    const auto subject = kSubjects.find(openServerGroup(type));
    return subject == kSubjects.end() ? "" : "#events/banner_" + subject->second + ".png";
}

// Reads the types anew on each call, so the result fits the day on which it is called. The tabs
// keep the order of `getTypes`.
std::vector<EventTab> tabsOfToday() {
    std::vector<EventTab> tabs;
    for (const int type : Model::getTypes()) {
        EventTab tab{.type = type,
                     .title = std::string(openServerActName(type)),
                     .page = newPage(type),
                     .rules = rulesOf(type),
                     .banner = bannerOf(type)};
        // Lets the number of any system open today's tab: on day 3 a request for 20 lands on the
        // tab of type 3.
        if (Model::isAdvancement(type)) tab.also = {2, 3, 4, 18, 19, 20, 21, 27};
        tabs.push_back(std::move(tab));
    }
    return tabs;
}

}  // namespace

OpenServerActView::OpenServerActView()
    : EventWindow({.title = "开服活动", .event = Model::getInstance(), .tabs = tabsOfToday, .nothing = "活动已结束"}) {}

void OpenServerActView::onEnter() {
    EventWindow::onEnter();
    // Noted before listening: whoever opens the window with nothing to fetch gets no hint, even if
    // the dots change later.
    cameForRewards_ = Model::getInstance().hasReady();
    Model::getInstance().dots.connect(scope, [this] {
        // The order of the two checks matters. While something is ready the first one returns and
        // the flag stays; when nothing is left, `std::exchange` reads and clears it, so the hint
        // comes once per opening. The connection is bound to `scope`.
        if (Model::getInstance().hasReady() || !std::exchange(cameForRewards_, false)) return;
        SystemGuideModule::addGuideOnViewChild(
            getCloseBtn(), {.text = "点击关闭", .dir = GuideTip::Dir::BelowLeft, .levelCheck = false});
    });
}
