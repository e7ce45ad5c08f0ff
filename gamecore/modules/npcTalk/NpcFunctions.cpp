/*
 * Maps the key of a townsperson to a row of kFunctions and carries that row out. find looks the
 * key up; run then checks in turn whether the row applies at all, whether anybody listens for its
 * event, and whether its refusal function objects, and only after that opens the window by name
 * with a page number. The refusal functions take their limits from the config tables and return
 * the text the player reads, or an empty string if he may go on. The result of run tells the
 * caller whether the request is settled or he should do something else, such as talk.
 */
#include "gamecore/modules/npcTalk/NpcFunctions.h"

#include <algorithm>
#include <iterator>

#include "gameconfig/mapServerVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/round_mission_reward.h"
#include "gameconfig/shendian.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"

namespace {

// With a limit of 53, a player of level 52 gets "53级开启" and one of level 53 gets the empty string,
// which means no refusal. A limit of 0, passed by callers that find no config row, therefore turns
// nobody away.
std::string opensAt(int level) { return myRole().attr.level >= level ? "" : std::to_string(level) + "级开启"; }
std::string temples() {
    // The first row of hard_lv 1 and section_id 1 decides, and the search ends there. Without such
    // a row there is no refusal.
    for (const auto& row : gameconfig::shendian.rows())
        if (row.hard_lv == 1 && row.section_id == 1) return opensAt(row.enter_lv);
    return {};
}
std::string crystalRealm() {
    constexpr int kKeeper = 10000233;
    // The limit is taken from the map that this person's row names, so it follows the tables.
    // Either row may be missing, and then the limit is 0.
    const auto* npc = gameconfig::npcBaseVo[kKeeper];
    const auto* map = npc ? gameconfig::mapServerVO[npc->mapid] : nullptr;
    return opensAt(map ? map->enter_level : 0);
}
std::string heroTrial() {
    constexpr int kTerrace = 640010;
    const auto* rules = gameconfig::mapServerVO[kTerrace];
    return opensAt(rules ? rules->enter_level : 0);
}
std::string endlessTrial() {
    const auto* first = gameconfig::round_mission_reward[1];
    // Either condition is enough: isMerge counts whatever the day, and an unset isMerge counts as
    // false. Without a first row only isMerge is looked at.
    const bool isOld =
        GameGlobal().isMerge.value_or(false) || (first && GameUtil::getFewDaysAfterOpenSever() >= first->open_day);
    // The missing row has to be dealt with here, because the text below reads first. With open_day
    // 3 and jingjie 2, a player of grade 2 is refused on day 2 and let in on day 3, while grade 1
    // is refused on both.
    if (!first || (isOld && myRole().attr.grade >= first->jingjie)) return {};
    return "条件不足，开服第" + std::to_string(first->open_day) + "天、转生等级达到" + std::to_string(first->jingjie) +
           "转才可领取任务";
}
/// While his beast is there, he puts nobody off.
std::string feastBeast() { return ElementsManager::curMapIsHaveBossExist() ? "" : "暂未开放,敬请期待！"; }

// These two are named because run treats them specially, apart from what their rows say.
constexpr std::string_view kSides = "499", kPrisoners = "169";  // who takes them over

// A key is compared as a whole, so "214|221" is one key and not two. Keys must be unique, since
// find stops at the first match, but several rows may share an event and differ in the page. An
// index of 0 means that the row fixes no page.
constexpr NpcFunction kFunctions[] = {
    {"31", "OPEN_CLOSE_DEPOT_VIEW"},
    {"36", "OPEN_CLOSE_EQUIP_MAINTAIN_VIEW"},
    {"105", "OPEN_CLOSE_ROLE_SHOP_VIEW"},
    {"168", "REQUEST_SEND_NPC_TYPE"},
    {kPrisoners, "OPEN_CLOSE_ESCORT_COMPLETE_VIEW"},
    {"177", "OPEN_CLOSE_EVERYDAY_FB_VIEW"},
    {"218", "OPEN_CLOSE_TD_BOSS_ENTRY_VIEW"},
    {"220", "OPEN_CLOSE_EQUIP_RECYCLE_VIEW"},
    {"239", "OPEN_CLOSE_CASTELLAN_VIEW", 1},
    {"240", "OPEN_ANSWER_ENTER_VIEW"},
    {"242", "OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW", 1},
    {"234_37", "OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW", 2},
    {"martial", "OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW", 3},
    {"244", "OPEN_CLOSE_CAILIAO_FB_VIEW"},
    {"245", "OPEN_CLOSE_SHENDIAN_FB_VIEW", 0, temples},
    {"246", "OPEN_CLOSE_SILVERFB_VIEW", 0, crystalRealm},
    {"247", "OPEN_CLOSE_JEWELER_VIEW"},
    {"furnace", "OPEN_CLOSE_FURNACE_VIEW"},
    {"realm", "OPEN_CLOSE_REALM_COPY_PANEL"},
    {"280", "OPEN_CLOSE_YIJIERUQIN_VIEW"},
    {"281", "OPEN_CLOSE_SILVERFB_VIEW", 2},
    {"282", "OPEN_CLOSE_SILVERFB_VIEW", 3},
    {"283", "OPEN_CLOSE_CASTELLAN_VIEW", 2},
    {"284", "OPEN_CLOSE_CASTELLAN_VIEW", 3},
    {"285", "OPEN_CLOSE_CASTELLAN_VIEW", 4},
    {"286", "OPEN_CLOSE_JINJIE_BOSS_VIEW"},
    {"288", "OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW"},
    {"289", "OPEN_CLOSE_MISSION_TRIAL_VIEW", 0, endlessTrial},
    {"310", "OPEN_CLOSE_FAMILYMAP_VIEW"},
    {"313", "OPEN_CLOSE_TREASURE_HUNTER_VIEW"},
    {"314", "OPEN_CLOSE_MARRIAGE_ENTER_VIEW"},
    {"315", "OPEN_CLOSE_MARRIAGE_NPC_VIEW"},
    {kSides, "OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW"},
    {"214|221", "OPEN_CLOSE_SIGN_UP_VIEW"},
    {"175_点击进入皇宫_10532_38_50", "OPEN_CLOSE_SIGN_UP_VIEW", 2},
    {"175_进入竞技场_66002_35_56", "OPEN_CLOSE_SIGN_UP_VIEW", 3},
    {"familyShop", "OPEN_CLOSE_FAMILY_SHOP_VIEW"},
    {"guidePs", "OPEN_CLOSE_GUIDE_PS_VIEW"},
    {"yunsong", "OPEN_CLOSE_FAMILYMAP_TASK_VIEW"},
    {"yunsongEnd", "OPEN_CLOSE_FAMILYMAP_TASK_FINISH_VIEW"},
    {"heroTrial", "OPEN_CLOSE_HERO_TRIAL_VIEW", 0, heroTrial},
    {"fairLair", "ALERT_ENTER_RANDOM_FB_VIEW", 10000325},
    {"youming", "OPEN_CLOSE_SHENDIAN_VIEW"},
    {"guaji", "OPEN_CLOSE_GUAJI_PRACTICE_VIEW"},
    {"DaBaoFB_182", "OPEN_CLOSE_VIP_DABAO_FB_VIEW"},
    {"DaBaoFB_223", "OPEN_CLOSE_XUKONGHAIYU_FB_VIEW"},
    {"DaBaoFB_226", "OPEN_CLOSE_ANQUANGUAJI_FB_VIEW"},
    {"DaBaoFB_227", "OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW"},
    {"DaBaoFB_244", "OPEN_CLOSE_NEWPLAYER_DABAO_FB_VIEW"},
    {"DaBaoFB_248", "OPEN_CLOSE_YUEKADABAO_VIEW"},
    {"TransferStone_192", "OPEN_CLOSE_TRANSFER_STONE_VIEW"},
    {"TransferStone_193", "OPEN_CLOSE_TRANSFER_STONE_VIEW"},
    {"NpcActivity_1", "OPEN_CLOSE_NPC_ACTIVITY_VIEW", 1},
    {"NpcActivity_2", "OPEN_CLOSE_NPC_ACTIVITY_VIEW", 2},
    {"NpcActivity_3", "OPEN_CLOSE_NPC_ACTIVITY_VIEW", 3},
    {"NpcActivity_6", "OPEN_CLOSE_NPC_ACTIVITY_VIEW", 6},
    {"WorldBossFB_178", "OPEN_CLOSE_WORLD_BOSS_FB_VIEW", 2},
    {"WorldBossFB_189", "", 0, feastBeast},
    {"WorldBossFB_219", "OPEN_CLOSE_WORLD_BOSS_FB_VIEW", 1},
};

}  // namespace

bool NpcFunction::run(int tabIndex) const {
    // Outside an escort this counts as having no function, and the caller falls back to talk.
    if (key == kPrisoners && !EscortModel::getInstance().isEscorting()) return false;
    // This comes before the refusal, so a window without a listener gives false and no notice. An
    // empty event has no listener to look for and passes.
    if (!event.empty() && !Dispatcher::hasListener(event)) return false;
    if (const std::string why = refusal ? refusal() : ""; !why.empty()) {
        NotifyOnScreen::add(why);
        // The notice is the answer, so this is true; false would make the caller open the talk as
        // well.
        return true;
    }
    if (event.empty()) return true;  // nothing keeps the player from what is right there
    // Zero means "not given" at each stage. Key "242" has index 1: a tabIndex of 3 gives page 3, a
    // tabIndex of 0 gives page 1. Key "31" has no index and takes its page from GuideConfig.
    int page = tabIndex ? tabIndex : index ? index : GuideConfig::paramOfNpc(key);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // The player's battle_team replaces any page found above, even one that was asked for.
    if (key == kSides && me) page = me->mdata.battle_team;
    return Dispatcher::openByName(event, {false, page});
}

const NpcFunction* NpcFunctions::find(std::string_view key) {
    // The pointer returned leads into the constant table, so it stays valid and nobody has to free
    // it.
    const auto* it = std::find_if(std::begin(kFunctions), std::end(kFunctions), [&](auto& f) { return f.key == key; });
    return it == std::end(kFunctions) ? nullptr : it;
}
