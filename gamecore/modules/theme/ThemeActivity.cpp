// 战国荣耀 and its kin: a week with a theme, in one window of five pages.
#include "gameconfig/zhuti_activity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/theme/ThemeActivityModel.h"
#include "gamecore/modules/theme/ThemeEvents.h"
#include "gamecore/modules/theme/ThemePages.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/theme.h"

namespace {

using Model = ThemeActivityModel;
Model& model() { return Model::getInstance(); }
constexpr const char* kButtons[] = {"themeActivity1", "themeActivity2", "themeActivity3", "themeActivity4"};

// The boss, prayer and exchange activities have pages of their own; the two for recharging share
// the generic reward page and differ in its options. The default branch serves Recharge and also
// takes in an id the enum does not know, so a new config row still gets a page.
EventPage::Maker pageOf(int activity) {
    const RewardRows::Options rows{.way = "前往充值", .go = [](const Goal&) { openRecharge(); }};
    switch (activity) {
        case Model::Boss:
            return themeBossPage;
        case Model::Prayer:
            return themePrayerPage;
        case Model::Exchange:
            return themeExchangePage;
        case Model::DaysOfRecharge:
            return rewardPage(
                {.rows = rows, .total = "已连充：", .unit = "天", .leaves = true, .banner = "#events/banner_gold.png"});
        default:
            return rewardPage({.rows = rows, .total = "今日已充值:", .leaves = true});
    }
}
// A row's id is used directly as its Activity, so id 4 gets the prayer page and id 5 the exchange
// page. Tabs keep the order of the config rows.
std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    for (const auto* row : Model::getThemeDataList())
        tabs.push_back({.type = row->id,
                        .title = std::string(row->name),
                        .page = pageOf(row->id),
                        .rules = std::string(row->desc)});
    return tabs;
}
/// As the button that stands on the main screen.
std::string title() {
    constexpr const char* kThemes[] = {"战国荣耀", "端午节活动", "中秋节活动", "春节活动"};
    const auto rows = Model::getThemeDataList();
    // The first open row names the whole week. Its zhuti is held within 1 to 4 so that the index
    // below stays in the array: 0 gives the first name, 9 the last, and without open rows it is
    // the first again.
    const int theme = rows.empty() ? 1 : std::clamp<int>(rows[0]->zhuti, 1, std::size(kThemes));
    return kThemes[theme - 1];
}
struct ThemeActivityView : EventWindow {
    ThemeActivityView() : EventWindow({.title = title(), .event = model(), .tabs = tabs}) {}
};

}  // namespace

MODULE(theme) {
    model().start("");
    // The buttons differ in name alone: each reads the same model, so they light up, open and run
    // out together.
    for (const char* button : kButtons)
        HudEntries::provide(button, {.notice = [] { return model().hasReady(); },
                                     .isOpen = [] { return model().isOn(); },
                                     .endTime = [] { return model().getEnd(); }});
    model()
        .dots
        .connect([] {
            // The mark on a button covers the whole model, so a change in one activity has to be
            // told to every button.
            for (const char* button : kButtons) HudEntries::noticeChanged(button);
        })
        .keep();
    // Static, because the bag must go on reaching the model after this block has ended and while
    // no window is open.
    static Scope always;
    BagModel::getInstance().goodsByBagPosition.connect(always, [] { model().updateShenZhuangRedPoint(); });
    PanelManager::opens<ThemeActivityView>(EventType::OPEN_CLOSE_THEME_ACTIVITY_VIEW);
    // The boss page reads this copy when it refreshes on the same event, so it counts on the copy
    // being stored first.
    Dispatcher::addEventListener(EventType::THEME_BOSS_INFO, [](const p_dabao_boss& boss) { model().boss = boss; });
    ProtoManager::addListenServer([](const m_theme_info_toc& m) { model().updateThemeData(m.data); });
    // This answer brings a whole record and replaces the stored one; the one below brings a single
    // item's remaining count, which is patched into it.
    ProtoManager::addListenServer([](const m_theme_exchange_toc& m) { model().updateThemeData(m.data); });
    ProtoManager::addListenServer(
        [](const m_theme_exchange_single_toc& m) { model().updateExchangeData(m.item_id, m.remain_num); });
    ProtoManager::addListenServer([](const m_theme_reward_list_toc& m) {
        model().setReady(m.type_list);
        // Comes after setReady so that the mark of the exchange follows the medals in the bag,
        // whatever the list said about it.
        model().updateShenZhuangRedPoint();
    });
    ProtoManager::addListenServer([](const m_theme_fetch_toc&) {});  // the page is told anew
    ProtoManager::addListenServer([](const m_theme_qifu_toc& m) {
        // A multiple of 1 is an ordinary prayer and gets no caption.
        if (m.multiple > 1) showPrayerLuck(m.multiple);
    });
}

namespace {
// Fills the model with a made-up record through the same call a server message takes, then opens
// the window at that activity's tab. The data goes in first so that the page finds it when it is
// shown.
void show(int activity) {
    const p_theme_goods goods{{{22700101, 2, 1}, {20000609, 20, 1}, {20000702, 10, 1}}};
    p_theme_record record{
        .id = activity, .time = 200000, .start_time = GameGlobal().serverTime - 300000, .days = 2, .pay_total = 7200};
    if (activity == Model::Prayer) {
        // One of three free prayers is used and no wait is left, so the page shows 2/3 and a live
        // button.
        record.ids = {1, 2, 3}, record.limits = {3}, record.status = {1}, record.intervals = {0};
    } else if (activity == Model::Exchange) {
        BagModel::getInstance().getKindOfGoodsModelByTypeid(Model::kMedal).p_goods.num = 80;
        // With 80 medals the rows cover each state: the one for 10 is ready, the one for 40 is
        // sold out with 5 of 5 taken, and those for 100 and 200 are too dear.
        record.ids = {22700101, 20000702, 20000401, 21000117}, record.deducts = {10, 40, 100, 200};
        record.totals = {5, 5, 5, 1}, record.exchanges = {0, 5, 0, 0};
    } else {
        // The statuses 2, 1 and 0 show a reward taken, one ready and one still ahead.
        record.ids = {1, 2, 3}, record.status = {2, 1, 0}, record.rewards = {goods, goods, goods};
        record.conditions = {3000, 6000, 12800};
        if (activity == Model::DaysOfRecharge) record.conditions = {64800, 64800, 64800};
    }
    model().updateThemeData(record);
    // The time is the present moment, so nothing is left to count down and the page shows the boss
    // as returned.
    if (activity == Model::Boss) model().boss = {.typeid_ = 87000101, .state = 2, .time = GameGlobal().serverTime};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_THEME_ACTIVITY_VIEW, OpenClose{.index = activity});
}
}  // namespace
SHOW_VIEW(ThemeActivityView) { show(Model::DaysOfRecharge); }
SHOW_VIEW(ThemeBoss) { show(Model::Boss); }
SHOW_VIEW(ThemeRecharge) { show(Model::Recharge); }
SHOW_VIEW(ThemePrayer) { show(Model::Prayer); }
SHOW_VIEW(ThemeExchange) { show(Model::Exchange); }
