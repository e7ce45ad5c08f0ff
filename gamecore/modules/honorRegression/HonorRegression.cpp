// 老玩家回归: welcome back: what awaits somebody who was away for long. The server names the tabs and their times.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/honorRegression/HonorRegressionEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/regression.h"

namespace {

// These are the server's own `type` numbers. They also index kTitles in tabs(), so they must stay
// without gaps from 1 to Payments, and Gifts and Payments must remain the ends that listed()
// checks against.
enum Kind { Gifts = 1, SevenDays, FirstPayment, Payments };

// Turns the general requests of an event window into the messages of this one: each kind has its
// own pair of info and fetch messages. An unknown kind matches no branch and sends nothing.
struct HonorRegression : EventModel {
    void ask(int kind) override {
        if (kind == Gifts) ProtoManager::send(m_regression_denglu_info_tos{});
        if (kind == SevenDays) ProtoManager::send(m_regression_seven_day_info_tos{});
        if (kind == FirstPayment) ProtoManager::send(m_regression_first_pay_info_tos{});
        if (kind == Payments) ProtoManager::send(m_regression_total_pay_info_tos{});
    }
    // Gifts have no branch here because told() never makes one of them Ready. `id` is the reward's
    // `type` as goalOf() took it over.
    void claim(int kind, int id) override {
        if (kind == SevenDays) ProtoManager::send(m_regression_seven_day_fetch_tos{.type = id});
        if (kind == FirstPayment) ProtoManager::send(m_regression_first_pay_fetch_tos{.type = id});
        if (kind == Payments) ProtoManager::send(m_regression_total_pay_fetch_tos{.type = id});
    }
    std::vector<p_regression_act> acts;
    // Holds back further requests while the button stays on. A new day and a change of role clear
    // it, so the next look at the icons asks again.
    bool isAsked = false;    // since its button is there
    // Set together with the request and spent by the next listed(). It makes the rewards be asked
    // for even when the list turns out to be the one already known.
    bool wantsDots = false;  // with the next list
};
HonorRegression& event() { return singleton<HonorRegression>(); }

// --- what the server says ---

void askActs() { ProtoManager::send(m_regression_info_tos{}); }
/// The dot of a button that appears needs an answer; nobody has opened the window yet.
void askWithButton() {
    // Runs at every change of the icon list, so it must act only when the button goes from off to
    // on. A button missing from HudEntries counts as off.
    const HudEntry* button = HudEntries::find("new_regression");
    const bool isOn = button && MainUIModel::getInstance().isIconOn(button->id);
    if (isOn && !event().isAsked) event().wantsDots = true, askActs();
    // Follows the button both ways: once it has vanished, its return counts as a new appearance
    // and asks again.
    event().isAsked = isOn;
}

void listed(const m_regression_info_toc& m) {
    auto acts = m.list;
    // A kind outside the enum would read past the end of kTitles, so it is dropped before anything
    // is kept.
    std::erase_if(acts, [](const auto& act) { return act.type < Gifts || act.type > Payments; });
    // Sorting comes before the comparison, so the same tabs sent in another order are no news as
    // long as their sort_id differ.
    std::ranges::stable_sort(acts, {}, &p_regression_act::sort_id);
    const bool isNews = event().acts != acts;
    event().acts = std::move(acts);
    if (isNews) event().tabsMayChange();
    // The flag is read and cleared first, whether or not there is news; otherwise it would linger
    // and make a later, unchanged list ask for everything again. With neither flag nor news the
    // rewards are left as they are.
    if (!std::exchange(event().wantsDots, false) && !isNews) return;
    // Gifts are left out: they come by themselves, so there is nothing to claim that a dot could
    // announce.
    for (const auto& act : event().acts)
        if (act.type != Gifts) event().ask(act.type);
}

// Keeps the order: first `list`, then `more`. The second goalOf() relies on it, since its `extra`
// is the size of list2 and those goods stand at the end of the rewards.
GoodsList goodsOf(const std::vector<p_regression_goods>& list, const std::vector<p_regression_goods>& more = {}) {
    std::vector<p_goods> goods;
    for (const auto* part : {&list, &more})
        for (const auto& item : *part)
            goods.push_back({.typeid_ = item.type_id, .num = item.num, .bind = item.is_bind});
    return goods;
}
Goal goalOf(const p_regression_reward& r) { return {.id = r.type, .text = r.desc, .rewards = goodsOf(r.list)}; }
Goal goalOf(const p_regression_double& r) {
    return {.id = r.type,
            .text = r.desc,
            .rewards = goodsOf(r.list1, r.list2),
            .extra = int(r.list2.size()),
            .extraOf = "回归玩家额外奖励"};
}
// The common path for the answers of all four kinds: sorts the rewards, turns each into a Goal
// with the goalOf() that fits its type, and hands the record to the event. `total` is the days or
// the payment shown above the rows.
template <class Reward>
void told(int kind, std::vector<Reward> list, int64_t total = 0) {
    std::ranges::stable_sort(list, {}, &Reward::sort_id);
    EventRecord record{.total = total};
    for (const Reward& reward : list) {
        Goal goal = goalOf(reward);
        // State 2 is Taken, 1 is Ready and any other number is Ahead. Gifts with state 1 become
        // Taken too, so no button is offered for them.
        goal.state = reward.state == 2                     ? Goal::Taken
                     : reward.state != 1                   ? Goal::Ahead
                     : kind == Gifts /* comes by itself */ ? Goal::Taken
                                                           : Goal::Ready;
        record.goals.push_back(std::move(goal));
    }
    // Without rewards nothing can be ready, so the mark of this kind is put out explicitly.
    if (record.goals.empty()) event().setReady(kind, false);
    event().told(kind, std::move(record));
}
// The fetch answers are not read for an id: the event learns only that something of this kind was
// claimed.
void taken(int kind) {
    NotifyOnScreen::add("领取成功！");
    event().claimed(kind);
}

// --- the window ---

std::vector<EventTab> tabs() {
    // The empty first title fills index 0, because the kinds begin at 1.
    constexpr const char* kTitles[] = {"", "回归送礼", "七日登陆", "首充送礼", "每日累充"};
    std::vector<EventTab> all;
    for (const auto& act : event().acts) {
        // `sorted` is false because told() has already put the rows in the order of sort_id.
        RewardPage page{.rows = {.ahead = "未达成", .words = act.type == Payments ? 0.2f : 0.3f, .sorted = false}};
        // Only these two kinds receive a total from told(), the days and today's payment, so only
        // they get words for it.
        if (act.type == SevenDays) page.total = "连续登陆第", page.unit = "天";
        if (act.type == Payments) page.total = "今日已充值：";
        all.push_back({.type = act.type,
                       .title = kTitles[act.type],
                       .page = rewardPage(std::move(page)),
                       .rules = act.desc,
                       .banner = "#regression/banner" + std::to_string(act.type) + ".png",
                       .start = act.start_time,
                       .end = act.end_time});
    }
    return all;
}
struct HonorRegressionView : EventWindow {
    HonorRegressionView() : EventWindow({.title = "荣耀回归", .event = event(), .tabs = tabs}) {}
    void onEnter() override {
        EventWindow::onEnter();
        // Opening the window does not set wantsDots, so a list equal to the known one ends in
        // listed() without a round of further requests.
        askAnew(scope, askActs);
    }
};

}  // namespace

MODULE(honorRegression) {
    // Without this the next role would begin with the tabs of the last one, and an equal list
    // would not count as news for it.
    forgetWithRole([] { event().acts.clear(), event().isAsked = false; });
    event().start("new_regression");
    PanelManager::opens<HonorRegressionView>(EventType::OPEN_CLOSE_HONORREGRESSION_VIEW);
    // isAsked has to fall first; with the button still on, askWithButton() would otherwise take
    // the day's request as already made.
    renewDaily([] { event().isAsked = false, askWithButton(); });
    Dispatcher::addEventListener(EventType::UPDATE_ICON_LIST, askWithButton);
    ProtoManager::addListenServer(listed);
    ProtoManager::addListenServer([](const m_regression_denglu_info_toc& m) { told(Gifts, m.list); });
    ProtoManager::addListenServer([](const m_regression_seven_day_info_toc& m) { told(SevenDays, m.list, m.days); });
    ProtoManager::addListenServer([](const m_regression_first_pay_info_toc& m) { told(FirstPayment, m.list); });
    ProtoManager::addListenServer(
        [](const m_regression_total_pay_info_toc& m) { told(Payments, m.list, m.today_pay); });
    ProtoManager::addListenServer([](const m_regression_seven_day_fetch_toc&) { taken(SevenDays); });
    ProtoManager::addListenServer([](const m_regression_first_pay_fetch_toc&) { taken(FirstPayment); });
    ProtoManager::addListenServer([](const m_regression_total_pay_fetch_toc&) { taken(Payments); });
}

// Fills the window without a server by calling the same handlers its answers would reach. The tabs
// go first, then their rewards, and the window opens last on the wanted kind.
static void showKind(int kind) {
    const int64_t now = GameGlobal().serverTime;
    std::vector<p_regression_act> acts;
    for (int type = Gifts; type <= Payments; ++type)
        acts.push_back(
            {type, type, now - 86400, now + 600000, "久别重逢，咸阳为你备下厚礼。活动期间每日皆可领取，逾期不候。"});
    listed({.list = acts});
    std::vector<p_regression_reward> rows;
    std::vector<p_regression_double> doubles;
    for (int i = 1; i <= 5; ++i) {
        // Shows each state once at least: row 1 is taken, row 2 can be claimed, rows 3 to 5 lie
        // ahead. For payments row 2 asks for 2 * 600 = 1200, just the total passed below.
        const int state = i == 1 ? 2 : i == 2 ? 1 : 0;
        const std::vector<p_regression_goods> goods{
            {21000116, i, true}, {20000702, i + 1, true}, {22700101, 2 * i, true}};
        const std::vector<p_regression_goods> more{{21000117, i, true}};
        rows.push_back({i, i, "第" + std::to_string(i) + "天奖励", state, goods});
        doubles.push_back({i, i, "今日累计充值" + std::to_string(i * 600) + "元宝", state, goods, more});
    }
    told(Gifts, rows), told(SevenDays, rows, 2), told(FirstPayment, rows), told(Payments, doubles, 1200);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HONORREGRESSION_VIEW, OpenClose{.index = kind});
}
SHOW_VIEW(HonorRegressionView) { showKind(SevenDays); }
SHOW_VIEW(HonorRegressionPayments) { showKind(Payments); }
