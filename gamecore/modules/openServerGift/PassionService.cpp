// 激情开服: the hub of a young server.
#include <algorithm>

#include "gameconfig/mergeServerGiftVO.h"
#include "gameconfig/openServerActivityRank.h"
#include "gameconfig/openServerGiftVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/openServerGift/OpenServerGiftView.h"
#include "gamecore/modules/openServerGift/PassionPages.h"
#include "gamecore/modules/openServerGift/PassionPopups.h"
#include "gamecore/modules/openServerGift/PassionServiceModel.h"
#include "gamecore/modules/openServerGift/RacePage.h"
#include "gamecore/modules/openServerGift/ShengQiTipsView.h"
#include "gamecore/modules/openServerGift/SkillShowView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/openact.h"
#include "proto/youngserver.h"

namespace {

using Model = PassionServiceModel;
// Short access to the one shared model, which the tab list, the listeners and the sample views
// below all use.
Model& model() { return Model::getInstance(); }

/// At what it really costs.
std::string weaponRules() {
    // The first pack supplies the price in the sentence. With no packs configured the price is an
    // empty string, so front() is not called on an empty list.
    const auto& packs = gameconfig::openServerGiftVO2[PassionPages::kWeaponPacks];
    const std::string price = packs.empty() ? "" : std::to_string(packs.front()->nowPrice);
    return "开服前三天，只需<font color='#ffdd67'>" + price +
           "</font>元宝，即可获得<font color='#ffdd67'>价值15000元宝的神器大礼包</font>";
}

// Without races the list holds the login tab alone; otherwise it holds login, weapon, castle and
// contest, then the races that pass the check in the loop. Weapon and contest share one span, from
// the opening time to one less than getEndTimeByDays(3) gives. Castle gets no span here, because
// followLogin supplies it from the seven-day data.
std::vector<EventTab> tabs() {
    const int64_t start = GameGlobal().openedTime, end = GameUtil::getEndTimeByDays(3) - 1;
    const EventTab login{.type = Model::Login, .title = "七天登录", .page = PassionPages::login(), .isBare = true};
    if (!model().hasRaces()) return {login};  // who came late still has gifts to take
    std::vector<EventTab> tabs = {login,
                                  {.type = Model::Weapon,
                                   .title = "神器降临",
                                   .page = PassionPages::weapon(),
                                   .rules = weaponRules(),
                                   .start = start,
                                   .end = end},
                                  {.type = Model::Castle,
                                   .title = "王城争霸",
                                   .page = PassionPages::castle(),
                                   .rules = "活动期间,占领行会<font color='#6fdc6a'>会长</font>每天可以界面中选择<font "
                                            "color='#6fdc6a'>一件装备</font>作为城主奖励"},
                                  {.type = Model::Contest,
                                   .title = "逐鹿新服",
                                   .page = PassionPages::contest(),
                                   .rules = "开服前三日,各排行榜前三名玩家将获得绑定元宝奖励",
                                   .start = start,
                                   .end = end}};
    // The condition both fetches the race and ends the loop, as raceOf answers null after the last
    // one.
    for (int tab = Model::FirstRace; const auto* race = Model::raceOf(tab); ++tab) {
        const auto& places = gameconfig::openServerActivityRank[race->type];
        // rowsOf returns the places plus the targets of the current schedule, so a larger count
        // means at least one target. With 3 places, 3 rows leave the race out and 4 let it in. The
        // emptiness check also protects places.front() in the rules.
        if (!places.empty() && Model::rowsOf(tab).size() > places.size())  // the week has targets for it
            tabs.push_back({.type = tab,
                            .title = race->title,
                            .page = EventPage::of<RacePage>(),
                            .rules = "前三资格：" + std::string(places.front()->limitDesc),
                            .banner = "#events/banner_race.png"});
    }
    return tabs;
}
// The function tabs itself is handed over and not a finished list, because its result depends on
// the schedule and the opening time.
struct PassionServiceView : EventWindow {
    PassionServiceView() : EventWindow({.title = "激 情 开 服", .event = model(), .tabs = tabs}) {}
};

// The message is read backwards, its last entry being the first place, and each place is the size
// before the push plus one: values 111, 114 and 118 become places 3, 2 and 1. A name of a single
// space becomes empty, which RaceRow::words shows as a vacant place while the race runs. An entry
// without values counts as 0.
void ranked(const m_open_server_act_rank_info_toc& m) {
    std::vector<Ranked> ranking;
    for (auto entry = m.list.rbegin(); entry != m.list.rend(); ++entry)
        ranking.push_back({.place = int(ranking.size()) + 1,
                           .role = entry->role_id,
                           .name = entry->name == " " ? "" : entry->name,
                           .value = entry->value.empty() ? 0 : entry->value.front()});
    // The race types are distinct, so at most one tab takes the ranking, and a type that is no
    // race changes nothing.
    for (int tab = Model::FirstRace; const auto* race = Model::raceOf(tab); ++tab)
        if (race->type == m.type) model().ranked(tab, ranking);
}

// The message appears for each purchase reply, but only a gift of activity type 13 uses up the
// lord's daily piece. A gift id without a row leaves the flag alone.
void bought(const m_merge_shop_buy_toc& m) {
    constexpr int kCastle = 13;
    NotifyOnScreen::add("领取奖励成功！");
    const auto* gift = gameconfig::mergeServerGiftVO[m.gift_id];
    if (gift && gift->activityType == kCastle) model().hasKingReward = false;
}

// Carries the seven-day data into two tabs of this window: the span of the castle and the ready
// mark of the login.
void followLogin() {
    const auto& days = OpenServerGiftModel::getInstance();
    // An end of 0 leaves the castle's record as it was. The call names EventModel because
    // PassionServiceModel has its own told, which takes a message and hides the one of the base
    // class.
    if (const int64_t end = days.sevenDays.reserve_field2)
        model().EventModel::told(Model::Castle, {.start = GameGlobal().openedTime, .end = end});
    // Both are needed for the mark: a reward that waits does not light it while the player's level
    // is too low.
    model().setReady(Model::Login, OpenServerGiftModel::isOldEnough() && days.isHaveSevenDayLoginRward());
}

}  // namespace

MODULE(passionService) {
    PanelManager::opens<PassionServiceView>(EventType::OPEN_CLOSE_7_DAY_LOGIN_VIEW);
    PanelManager::opens<TaoZhuangView>(EventType::OPEN_CLOSE_TAO_ZHUANG_VIEW);
    PanelManager::opens<CurRankView>(EventType::OPEN_CLOSE_CUR_RANK_VIEW);
    PanelManager::opens<ShengQiTipsView>(EventType::OPEN_CLOSE_SHENG_QI_TIPS_VIEW);
    PanelManager::opens<SkillShowWindow>(EventType::OPEN_CLOSE_SKILL_SHOW_VIEW);
    // The level is read when the check runs, not at registration: 44 gets the message and false,
    // 45 gets true.
    PanelManager::opens<OpenServerGiftView>(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, {.may = [](auto&) {
                                                constexpr int kFrom = 45;
                                                const bool may = myRole().attr.level >= kFrom;
                                                if (!may) NotifyOnScreen::add("等级不够,达到45级后才可以进入!");
                                                return may;
                                            }});
    // Static, so that the scope outlives this block; the listener for sevenDays is tied to it and
    // has to serve as long as the program runs.
    static Scope lasting;
    OpenServerGiftModel::getInstance().registerModelChanged(lasting, &OpenServerGiftModel::sevenDays, followLogin);
    // Counterpart of bought, which clears the flag once the piece has been taken.
    renewDaily([] { model().hasKingReward = true; });
    ProtoManager::addListenServer(ranked);
    ProtoManager::addListenServer(bought);
}

// Fills the models with a sample player and a server opened one day ago, then opens the window on
// the given tab. The dispatch comes last, so the window finds its data in place.
static void show(int tab) {
    DataGlobal().myId = 7;
    myRole().attr.level = 114;
    const int64_t now = GameGlobal().serverTime;
    GameGlobal().openedTime = now - 86400;
    OpenServerGiftModel::getInstance().set7DayServerData(
        {.welfare_type = 3, .reward_status = {2, 1, 0, 0, 0, 0, 0}, .reserve_field2 = int(now + 5 * 86400)});
    reloadOpenServerConfig(3);
    // Race type 1 has run for a day and has two to go, so its page shows a running race. Goal 102
    // stands for place 2, being 100 + 2, and ids 1 to 5 are targets.
    model().told({.type = 1,
                  .start_time = now - 86400,
                  .end_time = now + 2 * 86400,
                  .list = {{.id = 102, .status = 1, .remain_num = -1},
                           {.id = 1, .status = 2, .remain_num = 311},
                           {.id = 2, .status = 1, .remain_num = 184},
                           {.id = 3, .remain_num = 98},
                           {.id = 4, .remain_num = 50},
                           {.id = 5, .status = 3}}});
    // Role 7 is the sample player and ends up in place 2, which agrees with goal 102 above.
    ranked({.type = 1, .list = {{3, "独孤长歌", {111}}, {7, "剑舞红尘", {114}}, {1, "慕容听雨", {118}}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_7_DAY_LOGIN_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(PassionLogin) { show(Model::Login); }
SHOW_VIEW(PassionWeapon) { show(Model::Weapon); }
SHOW_VIEW(PassionCastle) { show(Model::Castle); }
SHOW_VIEW(PassionContest) { show(Model::Contest); }
SHOW_VIEW(PassionRace) { show(Model::FirstRace); }
SHOW_VIEW(TaoZhuangView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TAO_ZHUANG_VIEW, OpenTaoZhuang{{.index = 1}, "战士战神套装"});
}
// show runs first because it supplies the ranking of the first race; the second event then opens
// the panel for that same tab.
SHOW_VIEW(CurRankView) {
    show(Model::FirstRace);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CUR_RANK_VIEW, OpenClose{.index = Model::FirstRace});
}
