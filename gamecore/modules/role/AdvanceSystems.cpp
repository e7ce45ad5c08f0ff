/*
 * Keeps how far each system of the role has advanced and which of its skills are active, and
 * derives from that what can be upgraded, the notice counts and the tabs of the panel. The
 * server's lists replace the records, single messages change one of them, and each change is
 * announced to observers and then to the HUD entry "role". Systems are addressed in two ways: by
 * position, as the records are, and by an index from 1 into kSystems, which getIndexByKind finds.
 */
#include "gamecore/modules/role/AdvanceSystems.h"

#include <algorithm>
#include <iterator>

#include "gameconfig/jinjie_skill.h"
#include "gameconfig/mount2.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

static constexpr int kSoulMaterial = 20000628;

const p_equip_upgrade* AdvanceSystems::getEquipUpgradeInfos(int itemType) const {
    const auto it = records_.find(itemType);
    return it == records_.end() ? nullptr : &it->second;
}
// No record and a negative order both give 0, which the tabs read as not opened.
int AdvanceSystems::getOrder(int itemType) const {
    const auto* record = getEquipUpgradeInfos(itemType);
    return record ? std::max(0, record->order) : 0;
}

void AdvanceSystems::updateEquipUpgradeInfos(const std::vector<p_equip_upgrade>& all) {
    records_.clear();
    for (const p_equip_upgrade& record : all) records_[record.item_type] = record;
    // 0 goes out for the whole list, where the updates of a single record send its item type.
    equip_upgrade_infos(0);
    HudEntries::noticeChanged("role");
}
// Replaces a record that is already known; an unknown one is not added. isUp is set before the
// announcement, so that observers find it there.
void AdvanceSystems::updateEquipUpgradeInfosByLoadposition(const p_equip_upgrade& advanced) {
    const auto it = records_.find(advanced.item_type);
    if (it == records_.end()) return;
    it->second = advanced;
    isUp = true;
    equip_upgrade_infos(advanced.item_type);
    HudEntries::noticeChanged("role");
}
// `gain` is added to what is there, and the order stays as it is even if the experience now
// suffices.
void AdvanceSystems::updateEquipUpgradeExp(int itemType, int64_t gain) {
    const auto it = records_.find(itemType);
    if (it == records_.end()) return;
    it->second.exp += gain;
    equip_upgrade_infos(itemType);
    HudEntries::noticeChanged("role");
}

// Order 3 adds 3 to position * 10000, but 301 at ZHENFALOADPOSITION, whose rows leave two digits
// after the order.
int AdvanceSystems::getAdvanceKey(int position, int order) {
    return position == ZHENFALOADPOSITION ? position * 10000 + order * 100 + 1 : position * 10000 + order;
}
// Needs a record, a row for the present order and a row for the highest one; if any is missing the
// answer is no. At the highest order nothing more can be done, however much experience there is.
bool AdvanceSystems::isCanUpgradeByLoadPosition(int position) const {
    const auto* record = getEquipUpgradeInfos(position);
    const auto* row = record ? gameconfig::mount2[getAdvanceKey(position, record->order)] : nullptr;
    const auto* last = gameconfig::mountMaxLevel[position];
    return row && last && record->order < last->propLevel && record->exp >= row->needExp &&
           myRole().attr.grade >= row->needGrade;
}

// Counts from 1, so that 0 can mean that no system has this position.
int AdvanceSystems::getIndexByKind(int position) {
    const auto it =
        std::find_if(std::begin(kSystems), std::end(kSystems), [&](auto& s) { return s.position == position; });
    return it == std::end(kSystems) ? 0 : int(it - kSystems) + 1;
}
// 1 or 0 for each index. Beyond the systems only kSoulTraining can give 1, once it is open and its
// material is in the bag.
int AdvanceSystems::getTipNum(int index) const {
    if (index >= 1 && index <= int(std::size(kSystems)))
        return isCanUpgradeByLoadPosition(kSystems[index - 1].position);
    return index == kSoulTraining && GameUtil::whyClosed(GameUtil::LaterSystem::SoulTraining).empty() &&
           BagModel::getInstance().getGoodsNumByTypeId(kSoulMaterial) > 0;
}
int AdvanceSystems::isNotice() const {
    int sum = 0;
    for (int index = 1; index <= kSoulTraining; ++index) sum += getTipNum(index);
    return sum;
}
// One digit for each index, which works because getTipNum never exceeds 1: the digit for index 3
// is the third.
std::string AdvanceSystems::getNoticeTab() const {
    std::string counts;
    for (int index = 1; index <= kSoulTraining; ++index) counts += std::to_string(getTipNum(index));
    return counts;
}
bool AdvanceSystems::isPanelTabOpened(int index) const {
    return index >= 1 && index <= int(std::size(kSystems)) && getOrder(kSystems[index - 1].position) > 0;
}
int AdvanceSystems::getPanelTabNum() const { return getPanelTabRealIndex(int(std::size(kSystems))) + 1; }
// Counts the opened tabs up to and including this one, with one more in front if isOpenPeiYangSys
// is set. With only 1 and 3 opened, index 3 gives 2, or 3 with that extra tab. A closed index
// gives the same as the one before it.
int AdvanceSystems::getPanelTabRealIndex(int index) const {
    int tab = isOpenPeiYangSys ? 1 : 0;
    for (int i = 1; i <= index; ++i) tab += isPanelTabOpened(i);
    return tab;
}

void AdvanceSystems::setJinJieSKillInfo(const std::vector<p_jinjie_skill>& all) {
    // Cleared first, so skills that the new list lacks don't live on.
    skills_.clear();
    for (const p_jinjie_skill& skill : all) changeJinJieSkillInfoModel(skill);
}
void AdvanceSystems::changeJinJieSkillInfoModel(const p_jinjie_skill& skill) { skills_[skill.type][skill.id] = skill; }
// Counts the unbroken run from id 1: with 1, 2 and 4 held it is 2. An unknown type gives 0.
int AdvanceSystems::countActive(int skillType) const {
    const auto group = skills_.find(skillType);
    int n = 0;
    while (group != skills_.end() && group->second.contains(n + 1)) ++n;
    return n;
}
// With 2 active, id 3 is Next and id 4 is Locked.
AdvanceSystems::SkillTag AdvanceSystems::getJinJieSkillTag(int skillType, int skillId) const {
    const int active = countActive(skillType);
    return skillId <= active ? SkillTag::Active : skillId == active + 1 ? SkillTag::Next : SkillTag::Locked;
}
// Looks at the order of the system and at the tag; the price is canPayFor's part.
bool AdvanceSystems::jinJieSkillIsCanActivited(const jinjie_skillRow& skill) const {
    return getOrder(skill.system_type) >= skill.open_jiewei &&
           getJinJieSkillTag(skill.skill_type, skill.skill_id) != SkillTag::Active;
}
bool AdvanceSystems::canPayFor(const jinjie_skillRow& skill) const {
    // Bound and free silver count together.
    return myRole().attr.silver + myRole().attr.silver_bind >= skill.active_cost_silver;
}
int AdvanceSystems::getJinJieSkillMaxIdByLoadPosition(int position) const {
    const auto* row = gameconfig::getSkillTypeByLoadposition[position];
    return row ? countActive(row->skill_type) : 0;
}

// Returns whether the window was asked to open. An unknown position fails without a word;
// otherwise the first reason is told, the level before the missing activation.
bool openAdvancement(int position, int level) {
    const int index = AdvanceSystems::getIndexByKind(position);
    if (!index) return false;
    const std::string why = myRole().attr.level < level ? "功能尚未开启"
                            : myRole().getOrder(position) < 1
                                ? "还未激活" + std::string(AdvanceSystems::kSystems[index - 1].name) + "!"
                                : "";
    if (!why.empty()) NotifyOnScreen::add(why);
    else
        Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW,
                                  RoleWindow{.loadPositions = position, .openAdvanceView = true});
    return why.empty();
}
