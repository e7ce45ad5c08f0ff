// 设置: pictures, sound, fighting by itself.
#include "gamecore/modules/setting/SettingController.h"

#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/setting/PickUp.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/setting/SettingView.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/system.h"

namespace {

// Known by name only: the same string serves to ask whether a window listens and to open it.
constexpr std::string_view kContactGM = "OPEN_CLOSE_CONTACTGM_VIEW";
constexpr int kNoticeLevel = 85;

SettingModel& model() { return SettingModel::getInstance(); }

/// Where the state of a skill that stays on is kept.
constexpr std::pair<int, bool p_sys_config::*> kSkillSwitches[] = {
    {102, &p_sys_config::auto_fight4}, {103, &p_sys_config::auto_fight1}, {107, &p_sys_config::auto_fight7}};

// Copies the switches out of the settings to where skills and scene read them; a changed config
// has no effect there until this has run.
void applyFightSwitches() {
    const p_sys_config& c = model().config;
    for (const auto& [skill, isOn] : kSkillSwitches) SkillModel::getInstance().setOpened(skill, c.*isOn);
    auto& rules = ElementsManager::rules();
    rules.fightsOnlyMonsters = c.auto_fight6;
    rules.picksFirst = c.auto_pick11;
    rules.showsHp = c.show_hp;
    rules.showsItemNames = c.show_item_name;
}

// Passes each flag on under the name of what it hides.
void applyHideSwitches() {
    const p_sys_config& c = model().config;
    const std::pair<const char*, bool> switches[] = {{"role", c.role},
                                                     {"roletitle", c.roletitle},
                                                     {"selftitle", c.selftitle},
                                                     {"skilleffect", c.skilleffect},
                                                     {"godWar", c.godWar}};
    for (auto& [kind, hide] : switches) ElementsManager::getAndHideRoleTiltleAndSkillEffect(kind, hide, true);
}

/// A line may break before the server has learned of a change, also while a window is open that changes something.
struct Known {
    p_sys_config answered, sent;  // what the server has for sure, and what it was told last
};
// One record for each role, so edits of one role are not compared with the settings of another.
Known& known() { return ofRole<Known>(); }

void requestSystemConfigChange() {
    if (!model().isLoaded) return;  // nothing must take the place of what the server keeps
    // The handler of the answer takes the settings from this copy, as the player may have edited
    // the config again by then.
    known().sent = model().config;
    ProtoManager::send(m_system_config_change_tos{.sys_config = model().config});
    SettingController::setEffects(model().config.game_sound);
}

// Takes the server's settings unless the player has edits that it has not confirmed; those win and
// are sent again. If the server last had 60 and the player chose 35, a new message with 60 leaves
// 35 in force and sends it. Without such edits the server's value replaces the local one.
void system_config(const m_system_config_toc& m) {
    // Must come before the next two lines, which overwrite both things it compares. On the first
    // message isLoaded is still false, so the defaults never count as edits.
    const bool hasOwn = model().isLoaded && model().config != known().answered;
    known().answered = m.sys_config;
    model().isLoaded = true;
    // The copy keeps setModel from being handed the very field that it writes.
    model().setModel(&SettingModel::config, hasOwn ? p_sys_config(model().config) : m.sys_config, true);
    applyFightSwitches();
    Dispatcher::dispatchEvent(EventType::SYSTEM_CONFIG_CHANGE);
    GameMusicManager::setMusicAllowed(model().config.back_sound);
    SettingController::setEffects(model().config.game_sound);
    applyHideSwitches();
    if (hasOwn) requestSystemConfigChange();
}

/// The key whose default the skill is, else the first free one.
int freeKey(int skillId) {
    // Skill 104 has key 3 of its own, from 104 % 10 - 1, and so has 1104; whichever comes second
    // gets the first free key. Skill 101 yields 0, which is no key, and goes straight to the
    // search. The result is 0 when nothing is free.
    const auto defaults = SkillModel::getDefaultSkillIdList();
    const auto isFree = [&](int key) {
        // The range is tested first because it guards the index into the defaults below. A key is
        // also closed while its default skill is not learned, and all are before the settings have
        // come.
        return model().isLoaded && key >= 1 && key <= 6 && model().getSystemSkillkeyByIndex(key) == 0 &&
               SkillModel::hasSkill(defaults[size_t(key) - 1]);
    };
    if (const int own = skillId % 10 - 1; isFree(own)) return own;
    for (int key = 1; key <= 6; ++key)
        if (isFree(key)) return key;
    return 0;
}

void requestSkillKeySet(const SkillKey& wanted) {
    // A key that the player named skips the search and replaces whatever lies on it.
    const int key = wanted.index ? wanted.index : freeKey(wanted.sid);
    if (key == 0) return;
    model().setSystemSkillkey(key, wanted.sid);
    // The key was written inside config, past setModel, so the watchers have to be told by hand.
    model().modelChanged(&SettingModel::config);
    requestSystemConfigChange();
}

void setNoticeGM(bool on) {
    model().isNoticeGM = on;
    HudEntries::noticeChanged("settingpanel");
}

// The role's id is part of the key, so each role on this device has its own mark.
std::string noticeKey() { return std::to_string(DataGlobal().myId) + "isNoticeGm"; }

// Only the step across the threshold invites: 84 to 86 does, 85 to 86 does not.
void noticeGameMaster(const LevelChange& change) {
    if (model().isNoticeGM || Settings::getText(noticeKey()) == "havenNoticeGm") return;
    if (change.oldValue < kNoticeLevel && change.newValue >= kNoticeLevel) setNoticeGM(true);
}

}  // namespace

void SettingController::finishEditing() {
    requestSystemConfigChange();
    model().modelChanged(&SettingModel::config);
}

void SettingController::setEffects(bool on) {
    model().isPlayAttackMusic = on;
    // SettingModel reads any value but 2 as on, so off has to be written as 2.
    Settings::setInt("isPlayGameEffectTag", on ? 1 : 2);
    GameMusicManager::setEffectsAllowed(on);
}

// The skill's switch is mirrored into the config so that applyFightSwitches later sets the same
// state again.
void SettingController::keepSkillSwitch(int skillId, bool on) {
    for (const auto& [skill, isOn] : kSkillSwitches)
        if (skill == skillId) model().config.*isOn = on;
    requestSystemConfigChange();
}

bool SettingController::canContactGM() { return Dispatcher::hasListener(kContactGM); }
void SettingController::contactGM() {
    // Must come before the flag is cleared below. Writing without having been invited leaves no
    // mark, so the invitation can still come later.
    if (model().isNoticeGM) Settings::setText(noticeKey(), "havenNoticeGm");
    setNoticeGM(false);
    Dispatcher::openByName(kContactGM);
}

MODULE(setting) {
    PanelManager::opens<SettingView>(EventType::OPEN_CLOSE_SETTING_PANEL, {.toggles = true});
    Dispatcher::addEventListener(EventType::REQUEST_SYSTEM_CONFIG_CHANGE, requestSystemConfigChange);
    Dispatcher::addEventListener(EventType::REQUEST_SKILL_KEY_CONFIG_SET, requestSkillKeySet);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, noticeGameMaster);
    // Reads the config anew for each drop, so edited pick-up switches count at once, without
    // applyFightSwitches.
    ElementsManager::rules().wantsDrop = [](const p_map_drop& drop) { return PickUp::wants(model().config, drop); };
    HudEntries::provide("settingpanel", {.notice = []() -> RedMark {
                            return model().isNoticeGM && SettingController::canContactGM() ? "N" : "";
                        }});
    ProtoManager::addListenServer(system_config);
    ProtoManager::addListenServer(
        [](const m_system_config_change_toc& m) {
            known().answered = known().sent;
            if (!Helper::errorHandler(m.succ, m.reason)) return;
            // Edits made in place reach the skills and the scene rules here, after the server has
            // agreed.
            applyFightSwitches();
            Dispatcher::dispatchEvent(EventType::SYSTEM_CONFIG_CHANGE);
        },
        ProtoManager::Refusals::Heard);
}
