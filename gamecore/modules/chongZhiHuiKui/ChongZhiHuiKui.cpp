// 暴击来袭, 神装来袭: recharges of the second week pay back each day anew; beside them a contest of hammers, then one of
// suits. Two buttons, two models, one window.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/competition.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chongZhiHuiKui/ChongZhiHuiKuiEvents.h"
#include "gamecore/modules/chongZhiHuiKui/SuitContest.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shenqi/ShenQiModel.h"
#include "gamecore/ui/ViewRegistry.h"

using EventType::OPEN_CLOSE_CHONGZHIHUIKUI_VIEW;

namespace {

// The numbers are the server's: they go out as `type` in the messages that carry one, pick the
// table in gameconfig::competition, and are the index with which a window is opened. Renumbering
// them here alone would break all three.
enum List { Recharge = 1, Hammer = 3, SuitRecharge = 4, Suit = 7 };
constexpr int kAnySuit = 2;  // links say so

// A button that HudEntries does not know counts as off.
bool isOn(const char* button) {
    const HudEntry* entry = HudEntries::find(button);
    return entry && MainUIModel::getInstance().isIconOn(entry->id);
}

// Turns the two wishes of an event page into messages. Recharge lists share one pair, told apart
// by `type`; the hammer and the suits have pairs of their own. A suit claim carries no type, just
// the condition that SuitContest::goalsOf put into the goal's id.
struct ChongZhiHuiKui : EventModel {
    void ask(int type) override {
        if (type == Hammer) ProtoManager::send(m_competition_level_info_tos{.type = type});
        else if (type == Suit) ProtoManager::send(m_shenhua_competition_info_tos{});
        else ProtoManager::send(m_competition_pay_info_tos{.type = type});
    }
    void claim(int type, int id) override {
        if (type == Hammer) ProtoManager::send(m_competition_level_get_reward_tos{.type = type, .id = id});
        else if (type == Suit) ProtoManager::send(m_shenhua_competition_fetch_tos{.cond_id = id});
        else ProtoManager::send(m_competition_pay_get_reward_tos{.type = type, .id = id});
    }
};
// Empty on purpose: singleton goes by type, so two types give two objects, and each of the two
// periods keeps its own records and its own dot.
struct HammerDays : ChongZhiHuiKui {};
struct SuitDays : ChongZhiHuiKui {};
// Whatever is neither 1 nor 3 falls to the suits, so a caller with a number from outside must sort
// it first, as told() does.
ChongZhiHuiKui& eventOf(int type) {
    if (type == Recharge || type == Hammer) return singleton<HammerDays>();
    return singleton<SuitDays>();
}

/// How far his hammer is.
std::string gradeOf(const competitionRow& row) {
    // Read while the goals are made. At level 3 with condition 5 it says 3/5 in the plain colour;
    // from 5/5 on it is green.
    const int now = ShenQiModel::getInstance().level;
    return HtmlUtil::font("(当前阶位:" + std::to_string(now) + "/" + std::to_string(row.condition) + ")",
                          now < row.condition ? ui::color::plain : ui::color::green, 18);
}
// Makes the rows from the config alone. What the server says of them comes separately through
// told() and is matched by id, so the id must stay that of the row.
std::vector<Goal> goalsOf(int type) {
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::competition[type]) {
        // One reward list for each category. The clamp keeps the index within the three: category
        // 0 takes the first list, 5 the third. The category's own rewards stand first, those
        // common to everybody follow.
        const std::vector<Reward>* const kOwn[] = {&row->categoryreward1, &row->categoryreward2, &row->categoryreward3};
        std::vector<Reward> rewards = *kOwn[std::clamp(DataGlobal().myCategory, 1, 3) - 1];
        rewards.insert(rewards.end(), row->reward.begin(), row->reward.end());
        const std::string gold = "累计充值<br/><font color='#ffdf5f'>" + std::to_string(row->condition) + "元宝</font>";
        // A hammer goal has target 0, since its progress is already written in the text by
        // gradeOf; a recharge goal gives the sum to be reached.
        goals.push_back({.id = row->id,
                         .text = type == Hammer ? std::string(row->name) + "<br/>" + gradeOf(*row) : gold,
                         .rewards = rewards,
                         .target = type == Hammer ? 0 : row->condition});
    }
    if (type == Hammer) std::ranges::reverse(goals);  // of several that can be taken the highest stands first
    return goals;
}
// The text is taken from the first row of the list; an empty list has none.
std::string rulesOf(int type) {
    const auto& rows = gameconfig::competition[type];
    return rows.empty() ? "" : std::string(rows.front()->desc);
}

// Below grade 4 the player just gets a notice and this window stays. Otherwise the forge opens
// first and then this window closes.
void forgeOn(const Goal&) {
    constexpr int kGrade = 4;
    if (myRole().attr.grade < kGrade) return NotifyOnScreen::add("雷神之锤4转开启");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEM_VIEW, kOpen);
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, kClose);
}

// Serves both periods; `type` decides which goals, rules and claims it works with.
EventTab rechargeTab(int type) {
    return {
        .type = type,
        .title = "充值回馈",
        .page = rewardPage({.goals = goalsOf,
                            .rows = {.ready = "领取奖励", .way = "立即充值", .go = [](const Goal&) { openRecharge(); }},
                            .total = "今日已充值：",
                            .leaves = true}),
        .rules = rulesOf(type)};
}
std::vector<EventTab> tabsOfHammer() {
    return {rechargeTab(Recharge),
            {.type = Hammer,
             .title = "神锤比拼",
             .page = rewardPage({.goals = goalsOf, .rows = {.ready = "领取奖励", .way = "前往升阶", .go = forgeOn}}),
             .rules = rulesOf(Hammer)}};
}
std::vector<EventTab> tabsOfSuit() {
    EventTab recharges = rechargeTab(SuitRecharge);
    // Index 2 names no list of its own, so it is tied to this tab: a link with 2 lands here and
    // list 4 is asked for.
    recharges.also = {kAnySuit};
    return {recharges,
            {.type = Suit,
             .title = "套装比拼",
             .page = SuitContest::page(),
             .rules = rulesOf(Suit),
             .undated = "活动倒计时：仅限今日"}};
}

// Index 0 and unknown ones count as the hammer's.
bool isOfSuit(const OpenClose& what) {
    return what.index == kAnySuit || what.index == SuitRecharge || what.index == Suit;
}
// Title, event and tabs are settled once, when the window is built, so it can't turn into the
// other one and has to be popped instead. The base is built before `ofSuit` has a value, which is
// why isOfSuit is called again for each argument rather than the member being read.
struct ChongZhiHuiKuiView : EventWindow {
    explicit ChongZhiHuiKuiView(const OpenClose& what)
        : EventWindow({.title = isOfSuit(what) ? "神装来袭" : "暴击来袭",
                       .event = eventOf(isOfSuit(what) ? Suit : Hammer),
                       .tabs = isOfSuit(what) ? tabsOfSuit : tabsOfHammer}),
          ofSuit(isOfSuit(what)) {}
    const bool ofSuit;
};

// Puts a server list into the record of its event. Of {1, 3}, {2, 1}, {3, 2} the first is taken,
// the second ready, the third still ahead; any value but 1 and 3 means ahead. The total is one
// number for the whole list and becomes the progress of each goal.
void told(int type, int64_t end, const std::vector<p_competition>& list, int64_t total) {
    if (type != Recharge && type != Hammer && type != SuitRecharge) return;  // the suits have a message of their own
    EventRecord record{.end = end, .total = total};
    for (const auto& entry : list)
        record.goals.push_back({.id = entry.key,
                                .state = entry.val == 1   ? Goal::Ready
                                         : entry.val == 3 ? Goal::Taken
                                                          : Goal::Ahead,
                                .progress = total});
    eventOf(type).told(type, std::move(record));
}

/// Its button opens the window of its own days; as soon as that shows, its dot is asked for.
void start(const char* button, std::vector<int> types) {
    struct Always : Scope {};
    // The lambdas below keep this reference; it holds because the event is a singleton and no
    // local object.
    ChongZhiHuiKui& event = eventOf(types.front());
    event.start(button);
    HudEntries::Feature feature = HudEntries::feature(button);
    feature.open = [type = types.front()] {
        Dispatcher::dispatchEvent(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, OpenClose{.index = type});
    };
    feature.glows = [&event] { return !event.hasReady(); };  // else its dot calls the player
    HudEntries::provide(button, std::move(feature));
    // One request for each list, and none while the button is off.
    const auto ask = [&event, button, types] {
        if (!isOn(button)) return;
        for (const int type : types) event.ask(type);
    };
    renewDaily(ask);
    MainUIModel::getInstance().registerModelChanged(
        singleton<Always>(), &MainUIModel::icon_list,
        [ask, id = HudEntries::find(button)->id, &event](const std::set<int>& now, const std::set<int>& before) {
            // Asks just when the icon is new in the list; otherwise each change to some other icon
            // would send the requests again.
            if (now.contains(id) && !before.contains(id)) ask();
            auto* shown = PanelManager::getView<ChongZhiHuiKuiView>();  // the other one may begin in the same night
            // Closes the window when its own icon went away. Comparing the events keeps the end of
            // the hammer's days from closing a window of the suits, and the other way round.
            if (!now.contains(id) && before.contains(id) && shown &&
                &eventOf(shown->ofSuit ? Suit : Recharge) == &event)
                PanelManager::popView(shown);
        });
}

}  // namespace

MODULE(chongZhiHuiKui) {
    start("competition", {Recharge, Hammer});
    start("shenhuataozhuang", {SuitRecharge, Suit});
    // A window of the other period is popped, because `ofSuit` is fixed and a new one must be
    // built with the right tabs. Closing, or opening with index 0, leaves the shown one alone.
    Dispatcher::addEventListener(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, [](const OpenClose& what) {
        auto* shown = PanelManager::getView<ChongZhiHuiKuiView>();  // the other one makes way
        if (shown && !what.close && what.index && shown->ofSuit != isOfSuit(what)) PanelManager::popView(shown);
    });
    PanelManager::opens<ChongZhiHuiKuiView>(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW);
    // One listener body for three messages, some of which may lack `gold`; the requires test lets
    // it compile for those too. The hammer's progress is his level even if gold is there: type 1
    // with gold 9000 tells 9000, type 3 tells the level.
    const auto hear = [](const auto& m) {
        int64_t reached = ShenQiModel::getInstance().level;
        if constexpr (requires { m.gold; })
            if (m.type != Hammer) reached = m.gold;
        told(m.type, m.end_time, m.list, reached);
    };
    ProtoManager::addListenServer([=](const m_competition_pay_info_toc& m) { hear(m); });
    ProtoManager::addListenServer([=](const m_competition_level_info_toc& m) { hear(m); });
    ProtoManager::addListenServer([=](const m_competition_rank_info_toc& m) { hear(m); });
    // The record gets goals and no end, hence the `undated` text of that tab.
    ProtoManager::addListenServer(
        [](const m_shenhua_competition_info_toc& m) { eventOf(Suit).told(Suit, {SuitContest::goalsOf(m.list)}); });
    // After a claim that succeeded the list is asked for again, so the row's new state comes from
    // the server and is not guessed here.
    ProtoManager::addListenServer([](const m_competition_pay_get_reward_toc& m) { eventOf(m.type).claimed(m.type); });
    ProtoManager::addListenServer([](const m_competition_level_get_reward_toc&) { eventOf(Hammer).claimed(Hammer); });
    ProtoManager::addListenServer([](const m_shenhua_competition_fetch_toc&) { eventOf(Suit).claimed(Suit); });
    struct Always : Scope {};
    // The server decides which goals are reached, so a new level means asking for the hammer's
    // list again, but not outside its days.
    ShenQiModel::getInstance().registerModelChanged(singleton<Always>(), &ShenQiModel::level, [](int now, int before) {
        if (now != before && isOn("competition")) eventOf(Hammer).ask(Hammer);
    });
}

SHOW_VIEW(BaoJiLaiXiView) {
    // Shows one goal taken, one ready and two ahead, with 5000 recharged.
    told(Recharge, GameGlobal().serverTime + 90000, {{1, 3}, {2, 1}, {3, 2}, {4, 2}}, 5000);
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, OpenClose{.index = Recharge});
}
SHOW_VIEW(BiPingView) {
    // Must come before the window opens, as gradeOf reads the level while the goals are made.
    ShenQiModel::getInstance().level = 3;
    told(Hammer, GameGlobal().serverTime + 90000, {{1, 3}, {2, 3}, {3, 1}, {4, 2}, {5, 2}, {6, 2}}, 3);
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, OpenClose{.index = Hammer});
}
SHOW_VIEW(TaoZhuangBiPingView) {
    constexpr int kSword = 1011012, kGrade = 5;
    // Fills slots 101 to 110 with deified pieces before goalsOf counts what is worn.
    for (int slot = 101; slot <= 110; ++slot)
        myRole().loadEquip({.id = slot, .typeid_ = kSword, .num = 1, .loadposition = slot, .shenhua_level = 1});
    std::vector<p_shenhua_competition> list;
    for (const auto* row : gameconfig::competition[Suit]) {
        // Below grade 5 the state is 2, taken; at 5 the comparison yields 1, ready; above it 0,
        // ahead.
        list.push_back({row->id, std::string(row->name), "当前穿戴", row->condition,
                        row->condition < kGrade ? 2 : row->condition == kGrade});
        for (const Reward& r : row->reward) list.back().goods_list.push_back({r.id, int(r.count), true});
    }
    eventOf(Suit).told(Suit, {SuitContest::goalsOf(list)});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, OpenClose{.index = Suit});
}
