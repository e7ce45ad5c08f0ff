// What a member does each day, and what he makes of his contribution: missions, positions, skills, tokens.
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/OfRole.h"
#include "proto/family.h"
#include "proto/familylife.h"

// Goes with the handlers that read succ or err_code themselves, because a refused step has to free
// its entry in Rising as well.
static constexpr auto kHeard = ProtoManager::Refusals::Heard;

static FamilyModel& model() { return FamilyModel::getInstance(); }

namespace {
/// A step that was asked for. However fast one taps, the next one waits until the former is seen.
struct Rising {
    // In skills an upgrade waits as the type and an activation as its negative, so the two don't
    // block each other. In levels the single value 0 serves as a flag.
    std::set<int> skills, levels;
    std::map<int, int> tokens;  // by position: what was worn then
    std::set<int> granted;      // of these the answer is there, the new token not yet
};
Rising& rising() { return ofRole<Rising>(); }

// An empty place counts as 0, so putting on a first token is seen as a change too.
int wornToken(int position) {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position);
    return worn ? worn->p_goods.typeid_ : 0;
}
// Frees a position once its step was granted and another token is worn; the two may come in either
// order. Say 100 was worn when asking: after the answer the entry stays while 100 is still worn,
// and goes when the equipment event finds 101. The last erase runs only if both hold, and its
// result of 1 lets the entry in tokens go too.
void noticeTokens() {
    std::erase_if(rising().tokens, [](auto& t) {
        return rising().granted.contains(t.first) && wornToken(t.first) != t.second && rising().granted.erase(t.first);
    });
}
}  // namespace

void FamilyController::fetchMission(int id) { ProtoManager::send(m_family_mission_fetch_tos{.id = id}); }
void FamilyController::requestJobRewards() { ProtoManager::send(m_family_job_reward_info_tos{}); }
void FamilyController::fetchJobReward(int id) { ProtoManager::send(m_family_job_reward_fetch_tos{.id = id}); }
void FamilyController::raiseLevel() {
    // The insert fails while a request is waiting, so further taps send nothing until risen()
    // clears the set.
    if (rising().levels.insert(0).second) ProtoManager::send(m_family_uplevel_tos{});
}
void FamilyController::raiseSkill(int type) {
    if (rising().skills.insert(type).second) ProtoManager::send(m_family_skill_upgrade_tos{.id = type});
}
void FamilyController::activateSkill(int type) {
    if (rising().skills.insert(-type).second) ProtoManager::send(m_family_skill_active_tos{.id = type});
}
void FamilyController::raiseToken(int position) {
    // What is worn now is kept for comparison in noticeTokens(); emplace leaves the entry of a
    // waiting request untouched.
    if (rising().tokens.emplace(position, wornToken(position)).second)
        ProtoManager::send(m_equip_token_level_up_tos{.type = position});
}

void FamilyController::listenToDuties() {
    ProtoManager::addListenServer([](const m_family_mission_info_toc& m) { model().setFamilyMissionData(m.list); });
    ProtoManager::addListenServer([](const m_family_mission_fetch_toc&) {});
    ProtoManager::addListenServer(
        [](const m_family_job_reward_info_toc& m) { model().setFamilyJobRewardData(m.list); });
    ProtoManager::addListenServer([](const m_family_job_reward_fetch_toc&) {});
    ProtoManager::addListenServer(
        [](const m_family_skill_list_toc& m) { model().setFamilyNewSkillDatas(m.role_list); });
    ProtoManager::addListenServer(
        [](const m_family_skill_active_toc& m) {
            // Cleared before the result is looked at, so a refusal also lets the player try again.
            rising().skills.clear();
            Helper::errorHandler(m.err_code, m.reason);
        },
        kHeard);
    // Shared by rise and fall of the guild's level, as both answers carry the new money and level.
    // Nothing is written on failure or when the model has no guild.
    const auto risen = [](const auto& m) {
        rising().levels.clear();
        if (!Helper::errorHandler(m.succ, m.reason) || !model().isThere()) return;
        // Money goes in first, so it is already right when the level is updated through the model.
        model().family_info.money = m.money;
        model().updateFamilySelfInfo(&p_family_info::level, m.new_level);
        ProtoManager::send(m_family_skill_list_tos{});  // some may be open now
    };
    ProtoManager::addListenServer([risen](const m_family_uplevel_toc& m) { risen(m); }, kHeard);
    ProtoManager::addListenServer([risen](const m_family_reducelevel_toc& m) { risen(m); }, kHeard);
    ProtoManager::addListenServer(
        [](const m_family_skill_upgrade_toc& m) {
            rising().skills.clear();
            if (!m.succ) return void(Helper::errorHandler(m.err_code));
            NotifyOnScreen::add("升级成功");
            model().raiseFamilySkill(m.id);
        },
        kHeard);
    ProtoManager::addListenServer(
        [](const m_equip_token_level_up_toc& m) {
            // No new token will come after a refusal, so the position is freed right here.
            if (!Helper::errorHandler(m.err_code)) return void(rising().tokens.erase(m.type));
            // Must be marked before noticeTokens() runs, or a token that arrived ahead of the
            // answer would keep its position blocked.
            rising().granted.insert(m.type);
            noticeTokens();
            NotifyOnScreen::add("穿戴成功");
            NotifyOnScreen::add("兑换成功");
        },
        kHeard);
    Dispatcher::addEventListener(EventType::ROLE_EQUIP_CHANGED, noticeTokens);
    // Requests left unanswered before entering the game would otherwise block their buttons for
    // good.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { rising() = {}; });
}
