/*
 * Keeps each role's shortcut bar in step with the server. A bar that the server sends replaces the
 * local one; a role that enters the game without one gets a default, sent two seconds later.
 * Changes are made to the local list, and send always passes on the whole of it.
 */
#include "gamecore/modules/skill/SkillShortcuts.h"

#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/SkillModule.h"

namespace {

constexpr int kSkill = 1, kFiller = 4;
constexpr size_t kFirstFree = 10, kEnd = 16;  // places for what is learned later

struct HotBar : std::vector<p_shortcut> {};
// Held for each role, so changing roles does not carry over the former one's bar.
HotBar& list() { return ofRole<HotBar>(); }

void send() { ProtoManager::send(m_shortcut_update_tos{.shortcut_list = list()}); }

void setDefault() {
    // Nine fillers take the places 0 to 8, and the learned skills follow from place 9, the basic
    // attack first.
    list().assign(9, {.type = kFiller});
    const int basic = SkillModule::getBasicAttack();
    for (int id = basic; id < basic + 6; ++id)
        if (SkillModel::hasSkill(id)) list().push_back({.id = id, .type = kSkill});
}

/// What the hero could only do in the story's beginning leaves its key; he will learn it in time.
void clear() {
    setDefault();
    SettingModel& settings = SettingModel::getInstance();
    // Only the skill keys are looked at. Keys 7 and 8 hold things, which hasSkill would not know,
    // and they would be emptied.
    for (int key = 1; key <= 6; ++key)
        if (!SkillModel::hasSkill(settings.getSystemSkillkeyByIndex(key))) settings.setSystemSkillkey(key, 0);
    // Cutting to 10 drops the skills that setDefault put behind place 9; growing to 16 then leaves
    // the places 10 to 15 empty for add.
    list().resize(kFirstFree, {.type = kFiller});
    list().resize(kEnd, {.type = kSkill});
}

}  // namespace

void SkillShortcuts::init() {
    ProtoManager::addListenServer([](const m_shortcut_init_toc& m) { list() = {m.shortcut_list}; });
    Dispatcher::addEventListener(EventType::CLEAR_SKILL_SHORT_CUT, clear);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // A list that is already there came from the server and must not be overwritten by the
        // default.
        if (!list().empty()) return;
        setDefault();
        TimerManager::addTimeOut([](float) { send(); }, 2);
    });
}

void SkillShortcuts::add(int skillId) {
    // With no bar received or made yet, sending would give the server one that holds a single
    // skill.
    if (list().empty()) return;
    for (size_t place = kFirstFree; place < kEnd; ++place) {
        // A shorter bar grows by one place at a time, and the new place has id 0, so it is taken
        // at once. If 10 to 15 are all in use the skill is left out.
        if (place >= list().size()) list().resize(place + 1, {.type = kSkill});
        if (list()[place].id != 0) continue;
        list()[place] = {.id = skillId, .type = kSkill};
        break;
    }
    send();
}
