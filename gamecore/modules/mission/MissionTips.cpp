/*
 * Decides for a quest id which rows of its tips table count now, and carries out the row that is
 * picked. A row's command is a list of parts told apart by position, and a part beyond its end
 * reads as empty, so short commands need no length checks. The two questions about further ways
 * apply different tests to the same rows. Carrying a row out turns it into a link, a hunt or a
 * window event, and the result tells the caller whether to look for another way.
 */
#include "gamecore/modules/mission/MissionTips.h"

#include <algorithm>

#include "gameconfig/mission_tips.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/BagNotices.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"

static constexpr int kWorship = 3, kOfferQuest = 10000147, kEarlyHelp = 10000130;
static constexpr std::string_view kQuickGet = "46", kBossInstance = "247", kHunt = "279";
static constexpr int kOpeningDays = 7;

static std::string_view part(const mission_tipsRow& tip, size_t i) {
    return i < tip.s5cmd.size() ? std::string_view(tip.s5cmd[i]) : std::string_view();
}

/// Whether this counts as another way now.
static bool isThere(const mission_tipsRow& tip) {
    // A merge flag not set yet counts as unmerged. On an unmerged server a row with disappear 1 is
    // there on day 7 and gone on day 8, one with 2 stays; on a merged server only 0 is left.
    const bool merged = GameGlobal().isMerge.value_or(false);
    return tip.disappear == 0 ||
           (!merged && (tip.disappear == 2 || GameUtil::getFewDaysAfterOpenSever() <= kOpeningDays));
}

bool MissionTips::hasOtherFinishWay(int id) {
    const auto& tips = gameconfig::mission_tips2[id];
    const missionVO* mission = MissionModel::getInstance().getListMission(id);
    // Without a listed quest there is no status to go by, so only this one id passes, and one tip
    // is enough for it.
    if (!mission) return id == kWorship && !tips.empty();
    if (mission->current_status == MissionConstant::STATUS_CANNOT_ACCEPT) return id == kEarlyHelp && !tips.empty();
    // The size test also keeps begin() + 1 below within the table; row 0 is the main way and does
    // not count as another.
    if (mission->current_status != MissionConstant::STATUS_INDO || tips.size() < 2) return false;
    if (id == kOfferQuest && !HudEntries::rechargeOffer()) return false;
    return std::any_of(tips.begin() + 1, tips.end(), [](const auto* tip) { return isThere(*tip); });
}

/// The quick way through an offer is there as long as one is, the way to a statue until it was worshipped.
static bool isOffered(const mission_tipsRow& tip) {
    // The view is copied into a string because atoi needs a closing null; a missing part 3 gives
    // type 0.
    if (part(tip, 2) == "worship")
        return WarOfCityModel::getInstance().getLeftWorshipByType(std::atoi(std::string(part(tip, 3)).c_str())) > 0;
    return part(tip, 1) != kQuickGet || HudEntries::rechargeOffer();
}
MissionTips::Rows MissionTips::offered(int id) {
    Rows rows;
    for (const auto* tip : gameconfig::mission_tips2[id])
        if (isOffered(*tip)) rows.push_back(tip);
    return rows;
}

/// "link|65", "link|247|2", "gotoNpc|10000216"
bool MissionTips::run(const mission_tipsRow& tip) {
    // The word may stand first or second, and the id is the part after it: "gotoNpc|10000216"
    // becomes "npc|10000216".
    for (const size_t i : {0, 1})
        if (part(tip, i) == "gotoNpc") return Links::follow("npc|" + std::string(part(tip, i + 1)));
    if (part(tip, 1).empty()) return false;
    if (part(tip, 1) == kHunt) {
        // what he hunts for would stay where it falls
        if (const BagModel& bag = BagModel::getInstance(); bag.bagOpenNum > 0 && bag.getRemainingSpace() <= 0) {
            NotifyOnScreen::add("背包已满，请先清理背包");
            BagNotices::makeRoom();
            // True although he goes nowhere: the row is dealt with, so onMissionLink does not open
            // a window on top.
            return true;
        }
        // in the city there is nothing to hunt
        TrackerLink::toPrey(myRole().attr.level).follow();
        return true;
    }
    if (part(tip, 1) == kBossInstance) {  // its tabs are counted from the first, unlike those of other links
        const int tab = std::atoi(std::string(part(tip, 2)).c_str());
        return Dispatcher::openByName("OPEN_CLOSE_BOSSFB_VIEW", {.index = tab});
    }
    // "link|65" becomes "open|65"; a third part is appended as a further field, and anything after
    // it is dropped.
    std::string link = "open|" + std::string(part(tip, 1));
    if (!part(tip, 2).empty()) link += "|" + std::string(part(tip, 2));
    return Links::follow(link);
}

bool MissionTips::runFirst(int id) {
    const auto& tips = gameconfig::mission_tips2[id];
    return !tips.empty() && run(*tips.front());
}
