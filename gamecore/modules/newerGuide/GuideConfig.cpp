/*
 * Maps quest ids to the window and control that the guide should point at, and answers questions
 * about the quest now being guided. All lookups go through find() on one constant table; the
 * quests themselves come from MissionModel. One group of answers looks at the guide quest and only
 * while it is under way, another at the main quest in any state, and one searches all quests for
 * the window behind an NPC. Nothing is stored here, so each answer follows the model at the moment
 * of asking.
 */
#include "gamecore/modules/newerGuide/GuideConfig.h"

#include <algorithm>
#include <iterator>

#include "gamecore/modules/mission/MissionModel.h"

namespace {

// Window names are compared as text with what callers pass in, so a renamed window needs its new
// name here. The table and the functions below share these constants and so can't drift apart.
constexpr std::string_view kStages = "DominateView", kRecycle = "EquipRecycleView", kMaterial = "CaiLiaoFBView",
                           kDaily = "EveryDayFBView", kShow = "OPEN_CLOSE_JIPIN_SHOW_VIEW",
                           kOpenRecycle = "OPEN_CLOSE_EQUIP_RECYCLE_VIEW", kOpenMaterial = "OPEN_CLOSE_CAILIAO_FB_VIEW",
                           kOpenDaily = "OPEN_CLOSE_EVERYDAY_FB_VIEW", kOpenBosses = "OPEN_CLOSE_BOSSFB_VIEW";
constexpr auto kTarget = GuideRow::kTarget, kWarGod = GuideRow::kDominate, kNothing = GuideRow::kNothing;
constexpr const char *kHere = "点击这里", *kFight = "点击开始挑战", *kExp = "回收装备得经验";

// Ids have fixed meanings, whether their quest exists yet or not. A control's name is that of its node.
// clang-format off
constexpr GuideRow kRows[] = {
    {10000101, "", "", kHere, 0, "", kShow},
    {10000102, "", "", kHere, 0, "", kShow},
    {10000103, "", "", kHere, 0, "", kShow},
    {10000104, "", "", kHere, 0, "", kShow},
    {10000111, kStages, kTarget, kFight, 2, kWarGod},
    {10000112, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000113, "", "", kHere, 0, "", kNothing},
    {10000122, kStages, kTarget, kFight, 2, kWarGod},
    {10000123, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000125, kMaterial, "enterBtn1", kFight, 5, kOpenMaterial, "", 1},
    {10000126, kStages, kTarget, kFight, 2, kWarGod},
    {10000133, kStages, kTarget, kFight, 5, kWarGod},
    {10000134, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000136, kMaterial, "enterBtn2", kFight, 5, kOpenMaterial, "", 2},
    {10000143, kStages, kTarget, kFight, 2, kWarGod},
    {10000144, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000146, kMaterial, "enterBtn3", kFight, 5, kOpenMaterial, "", 3},
    {10000147, "ShenDianFBView", "enterBtn1", kFight, 2, "OPEN_CLOSE_SHENDIAN_FB_VIEW"},
    {10000154, kStages, kTarget, kFight, 2, kWarGod},
    {10000155, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000157, kMaterial, "enterBtn4", kFight, 5, kOpenMaterial, "", 4},
    {10000158, "SilverFbView", "enterBtn", kFight, 0, "OPEN_CLOSE_SILVERFB_VIEW"},
    {10000165, kStages, kTarget, kFight, 2, kWarGod},
    {10000166, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000169, "", "", kHere, 0, "OPEN_CLOSE_ESCORT_PRISONER_VIEW"},
    {10000170, "TDBossFBEntryView", "enterBtn", "点击进入副本", 0, "OPEN_CLOSE_TD_BOSS_ENTRY_VIEW"},
    {10000176, kStages, kTarget, kFight, 2, kWarGod},
    {10000177, kRecycle, "roleBtn", kExp, 3, kOpenRecycle},
    {10000178, "", "", kHere, 0, kOpenBosses, "", 2},
    {10000182, "ForgeBaseView", "shenghuaBtn", "点击升华装备", 5},
    {10000194, kDaily, "enterBtn1", kFight, 0, kOpenDaily, "", 1},
    {10000200, kDaily, "enterBtn2", kFight, 0, kOpenDaily, "", 2},
    {10000206, kDaily, "enterBtn3", kFight, 0, kOpenDaily, "", 3},
    {10000212, kDaily, "enterBtn4", kFight, 0, kOpenDaily, "", 4},
    {10000218, kDaily, "enterBtn5", kFight, 0, kOpenDaily, "", 5},
    {10000224, kDaily, "enterBtn6", kFight, 0, kOpenDaily, "", 6},
    {10000230, kDaily, "enterBtn7", kFight, 0, kOpenDaily, "", 7},
    {10000401, kStages, kTarget, kFight, 2, kWarGod},
    {10000402, kStages, kTarget, kFight, 2, kWarGod},
    {10000403, kStages, kTarget, kFight, 2, kWarGod},
    {10000404, kStages, kTarget, kFight, 2, kWarGod},
    {10000405, kStages, kTarget, kFight, 2, kWarGod},
    {10000406, kStages, kTarget, kFight, 2, kWarGod},
    {10000407, kStages, kTarget, kFight, 2, kWarGod},
    {10000408, kStages, kTarget, kFight, 2, kWarGod},
    {10000409, kStages, kTarget, kFight, 2, kWarGod},
    {10000410, kStages, kTarget, kFight, 2, kWarGod},
    {10000411, "HeroTrialView", "enter", kFight, 2, "OPEN_CLOSE_HERO_TRIAL_VIEW"},
    {10000412, "", "", kHere, 0, kOpenBosses, "", 2},
    {10000413, kMaterial, "enterBtn5", kFight, 5, kOpenMaterial, "", 5},
    {10000414, kMaterial, "enterBtn6", kFight, 5, kOpenMaterial, "", 6},
    {10000415, kMaterial, "enterBtn8", kFight, 5, kOpenMaterial, "", 8},
    {10000416, kMaterial, "enterBtn9", kFight, 5, kOpenMaterial, "", 9},
    {10000417, "", "", kHere, 0, kOpenBosses, "", 2},
    {10000418, "", "", kHere, 0, "OPEN_CLOSE_ESCORT_PRISONER_VIEW"},
    {10000419, "", "", kHere, 0, kOpenBosses, "", 2},
    {10000420, "ShenDianFBView", "enterBtn3", kFight, 2, "OPEN_CLOSE_SHENDIAN_FB_VIEW"},
    {10000421, kStages, kTarget, kFight, 2, kWarGod},
    {10000422, kStages, kTarget, kFight, 2, kWarGod},
    {10000423, kStages, kTarget, kFight, 2, kWarGod},
    {10000424, kStages, kTarget, kFight, 2, kWarGod},
};
// clang-format on

MissionModel& model() { return MissionModel::getInstance(); }

}  // namespace

// A binary search, so kRows must stay in ascending order of id; a row put in the wrong place may
// not be found, or may hide others. The search stops at the first id not below the wanted one: for
// 10000124 that is 10000125, which differs, so the result is null. The end is tested before the
// row is read, for ids above the last. Rows are constants, so the pointer stays valid.
const GuideRow* GuideConfig::find(int id) {
    const auto* row = std::lower_bound(std::begin(kRows), std::end(kRows), id, [](auto& r, int i) { return r.id < i; });
    return row != std::end(kRows) && row->id == id ? row : nullptr;
}

// Tells which numbered entry of an NPC's window a quest asks for. With \"244\" and quest 10000136
// open, the material window matches and the result is 2. The result 0 stands for an NPC other than
// these two and for no fitting quest alike.
int GuideConfig::paramOfNpc(std::string_view npcFunction) {
    const std::string_view window = npcFunction == "177" ? kDaily : npcFunction == "244" ? kMaterial : "";
    if (window.empty()) return 0;
    // The first fitting quest in the model's order wins, so if two quests lead to the same window
    // that order decides between their numbers.
    for (const missionVO* mission : model().getMissionSortArr()) {
        const bool isYoung = mission->current_status == MissionConstant::STATUS_CANNOT_ACCEPT;  // its door is closed
        if (const GuideRow* row = find(mission->id); row && !isYoung && row->viewname == window) return row->param;
    }
    return 0;
}

// The row of the guide quest, or null if there is no such quest, if it isn't in progress, or if
// the table has no row for it. A quest that is merely on offer or already fulfilled therefore
// guides nowhere.
static const GuideRow* current() {
    const missionVO* mission = model().getGuideMission();
    return mission && mission->current_status == MissionConstant::STATUS_INDO ? GuideConfig::find(mission->id)
                                                                              : nullptr;
}
bool GuideConfig::isInGuideMission() { return current(); }
// The view asks with its own name, so that a number meant for another window is not taken for its
// own: during 10000157 the material window gets 4 and the daily one 0. Rows without a number give
// 0 as well, so 0 doesn't prove that no quest is under way.
int GuideConfig::getMissionParam(std::string_view viewName) {
    const GuideRow* row = current();
    return row && row->viewname == viewName ? row->param : 0;
}
// Unlike current() this takes the main quest and leaves its status aside, so it also holds before
// that quest is accepted and after it is fulfilled, as long as the model still returns it.
bool GuideConfig::isMissionInZhuShenZhan() {
    const missionVO* main = model().getMissionByType(MissionConstant::MISSION_TYPE_MAIN);
    const GuideRow* row = main ? find(main->id) : nullptr;
    return row && row->viewname == kStages;
}
