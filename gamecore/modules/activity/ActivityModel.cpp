/*
 * Keeps the counts of taking part and works out what the hall can list. The counts come from the
 * server, whole or one at a time, and are looked up by id. Calendar rows come from the tables, and
 * whether one is running is read from ActivityState. Launchers are fixed lists filtered at each
 * call by what other modules say at that moment, so nothing of the result is stored and callers
 * ask again after a change.
 */
#include "gamecore/modules/activity/ActivityModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/dailyRecharge/DailyRechargeEvents.h"
#include "gamecore/modules/diamondGet/DiamondGetModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/share/ShareModel.h"

void ActivityModel::saveActivityList(const std::vector<p_activity_count>& counts) {
    // An id that the new list lacks is gone afterwards; of an id that comes twice the later entry
    // stays.
    activity_list.clear();
    for (const auto& count : counts) updateActivityList(count);
}
// Replaces the whole entry or adds it; nothing is added up, so the counts must come as totals.
void ActivityModel::updateActivityList(const p_activity_count& count) { activity_list[count.id] = count; }
const p_activity_count* ActivityModel::getActivityInfoById(int id) const {
    // A mere look must not create an entry, as the brackets of a map would. The pointer holds
    // until the next whole list clears the map; a single update writes into the same entry.
    const auto it = activity_list.find(id);
    return it == activity_list.end() ? nullptr : &it->second;
}

std::vector<const activityplayRow*> ActivityModel::getCalendar(int specificType) {
    std::vector<const activityplayRow*> rows;
    // Rows are compared by address: of three rows with one name only the first of its group
    // passes, so the activity gets one card. That first row also decides the tab.
    for (const auto& row : gameconfig::activityplay.rows())
        if (row.specificType == specificType && gameconfig::activityplay2[row.actName].front() == &row)
            rows.push_back(&row);
    // Stable, so rows with the same sortIndex keep the order of the table.
    std::ranges::stable_sort(rows, {}, &activityplayRow::sortIndex);
    return rows;
}

/// Those of all day by the entries that are left.
bool ActivityModel::isRunning(const activityplayRow& row) {
    constexpr int kPersonalBosses = 6001;
    // These are not looked up among the running activities: one entry left in the dungeon is
    // enough to light the card.
    if (row.icon == kPersonalBosses) return DungeonModel::getInstance().getFBRemainNum() > 0;
    // The two tables are matched by name, for the list holds ids of the activity table. Entries
    // that are false have ended and are skipped.
    return std::ranges::any_of(ActivityState::getInstance().actlist_list, [&](const auto& entry) {
        const auto* running = entry.second ? gameconfig::activity[entry.first] : nullptr;
        return running && running->actName == row.actName;
    });
}

std::string ActivityPicture::of(std::string_view actName) {
    const auto& rows = gameconfig::activityplay2[actName];
    // A name with first icon 77 gives "#activity/77.png", an unknown one "#activity/any.png".
    return "#activity/" + (rows.empty() ? "any" : std::to_string(rows.front()->icon)) + ".png";
}

// --- launchers ---

namespace {

using Launcher = ActivityModel::Launcher;

// Cards appear in the order written here. An empty key means that no button lends its dot; without
// a condition at the end an entry is listed whenever its window has a listener.
constexpr Launcher kSettings[] = {
    {"设置", "4017", "settingpanel", "OPEN_CLOSE_SETTING_PANEL", "画面、声音与挂机"},
    {"成就", "4014", "achievement", "OPEN_CLOSE_ACHIEVEMENT_VIEW", "达成目标领奖励"},
    {"排行榜", "4015", "ranking", "OPEN_CLOSE_RANKING_VIEW", "看看谁是高手"},
    {"新手指南", "4012", "", "OPEN_CLOSE_NEWER_GUIDE_VIEW", "升级变强的门路"},
    {"公告", "4016", "notice", "OPEN_CLOSE_NOTICE_VIEW", "更新与活动消息"},
    {"联系GM", "4011", "", "OPEN_CLOSE_CONTACTGM_VIEW", "提问与建议"},
};
// Two entries may open the same window: those for "OPEN_CLOSE_BIND_ACCOUNT_VIEW" differ by the
// index they pass, 1 and 0, and by their condition.
constexpr Launcher kRewards[] = {
    {"奖励大厅", "10001", "rewardsquare", "OPEN_CLOSE_ONLINEREWARD_VIEW", "签到、在线好礼"},
    {"七日活动", "10002", "qirimubiao", "OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW", "七天目标，天天有奖",
     Launcher::WithButton},
    {"激情开服", "4013", "", "OPEN_CLOSE_7_DAY_LOGIN_VIEW", "新服登录与冲榜", Launcher::BeforeMerge},
    {"新服特惠", "10008", "xinfutehui", "OPEN_CLOSE_XINFUTEHUI_VIEW", "新服限时折扣", Launcher::WithButton},
    {"元旦活动", "10009", "yuandan", "OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW", "新年祈愿迎好礼", Launcher::WithButton},
    {"节日活动", "10010", "jieri", "OPEN_CLOSE_JIERI_VIEW", "佳节同庆有惊喜", Launcher::WithButton},
    {"投资计划", "10004", "recharge", "OPEN_CLOSE_RECHARGE_VIEW", "一次投资，多倍返还", Launcher::WithFunds,
     RechargePage::Investment},
    {"每日特惠", "10005", "", "OPEN_CLOSE_DAYBARGIN_VIEW", "每天一份超值礼"},
    {"每日特卖", "10006", "", "OPEN_CLOSE_DAYSPECIAL_VIEW", "每天换一批好货"},
    {"充值返礼", "10007", "dailyrecharge", "OPEN_CLOSE_DAILY_RECHARGE_VIEW", "当日充值送好礼", Launcher::WithTiers},
    {"红包", "4018", "", "OPEN_CLOSE_DIAMOND_GET_VIEW", "抢红包，沾喜气", Launcher::WithPacket},
    {"直播抽奖", "10011", "", "OPEN_CLOSE_BIND_ACCOUNT_VIEW", "看直播，赢大礼", Launcher::Always, 1},
    {"绑定有礼", "10012", "", "OPEN_CLOSE_BIND_ACCOUNT_VIEW", "绑定直播账号领鱼丸", Launcher::UntilBound},
    {"分享", "4023", "", "OPEN_CLOSE_SHARE_VIEW", "邀好友，领奖励", Launcher::WhereShared},
};

}  // namespace

bool Launcher::isThere() const {
    // Comes before all conditions: without a listener for the event a press would open nothing.
    if (!Dispatcher::hasListener(event)) return false;
    const HudEntry* button = HudEntries::find(key);
    switch (listed) {
        case WithButton:
            // A key that finds no button counts as closed, so an entry with this condition needs a
            // valid key.
            return button && button->isOpen();
        case WithTiers:
            return button && button->isOpen() && hasDailyTiersLeft();
        case BeforeMerge:
            // As long as it is unknown whether the server was merged, it counts as not merged.
            // Then either a scheduled opening activity or a gift still to come is enough.
            return !GameGlobal().isMerge.value_or(false) &&
                   (!openServerSchedule().openServerAct.empty() || OpenServerGiftModel::getInstance().getNextDay() > 0);
        case WithFunds:
            return std::ranges::count(RechargeView::getPages(), RechargePage::Investment) > 0;
        case UntilBound:
            return !Settings::getBool("bindDouYuAccount");
        case WithPacket:
            return DiamondGetModel::getInstance().can_fetch_id != 0;
        case WhereShared:
            return ShareModel::getInstance().isNeedShare();
        default:
            return true;
    }
}
bool Launcher::hasNews() const {
    // It is listed only while a packet can be fetched, so being there is already the news.
    if (listed == WithPacket) return true;
    const HudEntry* button = key.empty() ? nullptr : HudEntries::find(key);
    return button && button->notice().shown;
}
void Launcher::open() const {
    constexpr int kRedPackets = 40;
    // At level 39 he gets the notice, at 40 the window. The card itself is listed without regard
    // to level.
    if (listed == WithPacket && myRole().attr.level < kRedPackets) return NotifyOnScreen::add("红包系统40级开放！");
    Dispatcher::openByName(event, {.index = index});
}

std::vector<const Launcher*> ActivityModel::getLaunchers(Kind kind) {
    // Pointers into the constant tables above, which stay valid however long a card keeps them.
    std::vector<const Launcher*> there;
    // Generic because the two tables differ in length and so in type.
    const auto add = [&](const auto& all) {
        for (const Launcher& launcher : all)
            if (launcher.isThere()) there.push_back(&launcher);
    };
    // For Calendar neither applies and the list stays empty; its cards come from getCalendar().
    if (kind == Settings) add(kSettings);
    if (kind == Rewards) add(kRewards);
    return there;
}
