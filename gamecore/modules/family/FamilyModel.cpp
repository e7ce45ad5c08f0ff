/*
 * Holds the guild, its members, requests, log, missions and skills in memory and changes them
 * through small update methods that end in a change notice, upon which registered views redraw.
 * Updates that can alter the order of the members sort the list before the notice, so a view may
 * show it as it stands. belongTo decides when the data of a former guild is dropped. The remaining
 * methods work out their answers when asked, from this data, the role's attributes and the config
 * tables, and store nothing.
 */
#include "gamecore/modules/family/FamilyModel.h"

#include <algorithm>
#include <tuple>

#include "gameconfig/equipToken.h"
#include "gameconfig/family.h"
#include "gameconfig/familySkill2.h"
#include "gameconfig/family_mission.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

// Titles count from 1 and the names from 0, so 2 gives "副会长". Title 0, which getTitle returns
// without a guild, and anything above 5 give an empty text.
const char* FamilyModel::getTitleByType(int title) {
    static constexpr const char* kNames[] = {"会长", "副会长", "长老", "精英", "会员"};
    return title >= Leader && title <= Member ? kNames[title - 1] : "";
}

// The result points into the members vector. Adding, removing, sorting or replacing members makes
// it stale, so use it at once and do not keep it across an update.
const p_family_member* FamilyModel::getMember(int64_t role) const {
    const auto it = std::ranges::find(family_info.members, role, &p_family_member::role_id);
    return it == family_info.members.end() ? nullptr : &*it;
}
const p_family_member* FamilyModel::getFamilyMyinfo() const { return getMember(myRole().base.role_id); }
int FamilyModel::getTitle() const {
    const p_family_member* me = getFamilyMyinfo();
    return me ? me->title : 0;
}
std::vector<p_family_member> FamilyModel::getFamilyMembersOnline() const {
    std::vector<p_family_member> online = family_info.members;
    std::erase_if(online, [](const p_family_member& m) { return !m.online; });
    return online;
}
// Before the guild is told its level is 0; it is then read as level 1. A level without a row gives
// the limit 0.
int FamilyModel::getMemberLimit() const {
    const auto* row = gameconfig::family[std::max(1, family_info.level)];
    return row ? row->member_limit : 0;
}
int64_t FamilyModel::getMySelfFamilyContribution() { return myRole().attr.family_contribute; }

// Drops the guild data when the role changes, when the guild is left (family 0) or when another
// one replaces it. With guild 7 held, being told 7 for the same role changes nothing, while 9 or 0
// clears. If no guild was held yet, a first id for the same role clears nothing either. Skills go
// only with a change of role.
void FamilyModel::belongTo(int64_t role, int64_t family) {
    const bool isOther = std::exchange(whose_, role) != role;
    if (isOther) setModel(&FamilyModel::family_newSkills, std::vector<p_family_skill>(), true);
    if (!isOther && family && (!isThere() || family_info.family_id == family)) return;
    family_info = {}, logs.clear(), family_list.clear(), familyMissionData.clear(), familyJobRewardData.clear();
    modelChanged(&FamilyModel::family_info);
    modelChanged(&FamilyModel::familyMissionData);
    modelChanged(&FamilyModel::familyJobRewardData);
}

/// Who is there comes first, by position; the others as they were last seen.
void FamilyModel::sort() {
    // Smaller keys come first, so the numbers that should lead when high are negated. An online
    // elder (title 3) stands before an online member (title 5) of any level; within a title the
    // higher level leads, then the higher contribution. Offline members follow, the latest login
    // first. The casts and the padding zeros give both branches the same tuple type, which the
    // conditional needs.
    const auto key = [](const p_family_member& m) {
        return m.online ? std::tuple(0, int64_t(m.title), int64_t(-m.role_level), -m.family_contribution)
                        : std::tuple(1, -m.last_login_time, int64_t(0), int64_t(0));
    };
    std::ranges::stable_sort(family_info.members, {}, key);
}

void FamilyModel::updateFamilyInfo(const p_family_info& info) {
    family_info = info;
    sort();
    modelChanged(&FamilyModel::family_info);
}

// An unknown role is ignored. Naming a leader also demotes the former one and moves the owner's id
// and name, so that the list and the owner fields agree when the notice goes out.
void FamilyModel::updateFamilyMemberTitle(int64_t role, int title) {
    auto& members = family_info.members;
    const auto it = std::ranges::find(members, role, &p_family_member::role_id);
    if (it == members.end()) return;
    if (title == Leader) {
        for (auto& m : members)
            if (m.title == Leader && m.role_id != role) m.title = Member;
        family_info.owner_role_id = role, family_info.owner_role_name = it->role_name;
    }
    // This has to come before the sort, which moves the entries and may leave the iterator on
    // somebody else.
    it->title = title;
    sort();
    modelChanged(&FamilyModel::family_info);
}

// A role that is not in the list returns early, so being told twice lowers the count only once.
// The count never falls below 1. Removing keeps the order, hence no sort.
void FamilyModel::removeFamilyMember(int64_t role) {
    if (!std::erase_if(family_info.members, [&](auto& m) { return m.role_id == role; })) return;
    family_info.cur_members = std::max(1, family_info.cur_members - 1);
    modelChanged(&FamilyModel::family_info);
}

// Being admitted also settles the request. Somebody already listed is updated instead of counted
// again. The request vanishes without a notice of its own because both ways from here end in one.
void FamilyModel::addFamilyMembersInfo(const p_family_member& member) {
    if (!isThere()) return;
    std::erase_if(family_info.request_list, [&](auto& a) { return a.role_id == member.role_id; });
    if (getMember(member.role_id)) return updateFamilyMemberInfo(member);
    family_info.members.push_back(member);
    ++family_info.cur_members;
    sort();
    modelChanged(&FamilyModel::family_info);
}

void FamilyModel::updateFamilyMemberInfo(const p_family_member& member) {
    const auto it = std::ranges::find(family_info.members, member.role_id, &p_family_member::role_id);
    if (it == family_info.members.end()) return;
    *it = member;
    sort();
    modelChanged(&FamilyModel::family_info);
}

// Works on a copy and hands it to updateFamilyMemberInfo, since the contribution takes part in the
// order and the list must be sorted anew. An unchanged number causes no redraw.
void FamilyModel::setOwnContribution(int64_t now) {
    const p_family_member* me = getFamilyMyinfo();
    if (!me || me->family_contribution == now) return;
    p_family_member changed = *me;
    changed.family_contribution = now;
    updateFamilyMemberInfo(changed);
}

void FamilyModel::updateFamilyRequest(const p_family_applicant& who) {
    if (!isThere()) return;
    // Removing first keeps one request for each role: a repeated one replaces the old entry and
    // moves to the end.
    removeFamilyRequest(who.role_id);
    family_info.request_list.push_back(who);
    modelChanged(&FamilyModel::family_info);
}
void FamilyModel::removeFamilyRequest(int64_t role) {
    if (std::erase_if(family_info.request_list, [&](auto& a) { return a.role_id == role; }))
        modelChanged(&FamilyModel::family_info);
}
void FamilyModel::addLog(const p_family_log& entry) {
    logs.push_back(entry);
    modelChanged(&FamilyModel::logs);
}

void FamilyModel::updateFamilyList(int page, int pages, const std::vector<p_family_row>& rows,
                                   const std::vector<bool>& asked) {
    std::vector<Listed> list;
    // The flags run parallel to the rows and may be fewer; a row without one counts as not applied
    // for.
    for (size_t i = 0; i < rows.size(); ++i) list.push_back({rows[i], i < asked.size() && asked[i]});
    std::ranges::stable_sort(list, {}, [](const Listed& f) { return std::pair(-f.level, -f.cur_members); });
    total_page = std::max(1, pages);
    // Only this page is replaced, the others stay as they were told. Within it, higher guild
    // levels lead, then more members.
    family_list[page] = std::move(list);
    modelChanged(&FamilyModel::family_list);
}
void FamilyModel::setRequested(int64_t family, bool asked) {
    for (auto& [page, list] : family_list)
        for (Listed& f : list)
            if (f.id == family) f.isRequest = asked;
    modelChanged(&FamilyModel::family_list);
}

// Gives the first entry in the order of the table, not the longest: "副会长" is reported as "会长",
// which stands earlier. The result points to a literal and therefore outlives the name passed in.
std::string_view FamilyModel::findReservedWord(std::string_view name) {
    static constexpr std::string_view kReserved[] = {
        "恶霸",     "穷凶极恶", "十大恶人", "护国精英", "护国英雄", "初级导师", "中级导师", "高级导师",
        "一代名师", "武林高手", "盖世豪侠", "武林至尊", "独孤求败", "会长",     "副会长",   "内务使",
        "左护法",   "右护法",   "大英雄",   "帮主",     "副帮主",   "国王",     "皇帝",     "势力",
        "蚩尤",     "神农",     "轩辕",     "文曲太傅", "天纵神将", "禁卫统领", "管理员"};
    for (const std::string_view word : kReserved)
        if (name.find(word) != name.npos) return word;
    return {};
}

// Merges by id, so a message may carry just the missions that changed.
void FamilyModel::setFamilyMissionData(const std::vector<p_family_mission>& told) {
    auto& all = familyMissionData;
    for (p_family_mission m : told) {
        // The sort below puts high states first. As 2 a fetched mission would lead; as −1 it comes
        // last, giving the order 1, 0, −1.
        if (m.status == 2) m.status = -1;
        const auto it = std::ranges::find(all, m.id, &p_family_mission::id);
        if (it == all.end()) all.push_back(m);
        else *it = m;
    }
    const int day = GameUtil::getFewDaysAfterOpenSever();
    const bool isMerged = GameGlobal().isMerge.value_or(false);
    // Checks all missions held, not just those told now, so one whose days are over disappears
    // with the next message.
    std::erase_if(all, [&](auto& m) {
        const auto* row = gameconfig::family_mission[m.id];
        return !row || !row->open_day.holds(day, isMerged);
    });
    std::ranges::sort(all, {}, [](auto& m) { return std::pair(-m.status, m.id); });
    modelChanged(&FamilyModel::familyMissionData);
}
void FamilyModel::setFamilyJobRewardData(std::vector<p_family_job_reward> told) {
    std::ranges::sort(told, {}, &p_family_job_reward::id);
    setModel(&FamilyModel::familyJobRewardData, std::move(told), true);
}

void FamilyModel::setFamilyNewSkillDatas(const std::vector<p_family_skill>& told) {
    auto& all = family_newSkills;
    for (const auto& skill : told) {
        const auto it = std::ranges::find(all, skill.id, &p_family_skill::id);
        if (it == all.end()) all.push_back(skill);
        else *it = skill;
    }
    // This must precede the sort, which reads the first row of each skill. It also lets views rely
    // on getSkillStep finding a first row.
    std::erase_if(all, [](auto& s) { return gameconfig::familyNewSkill2[s.id].empty(); });
    std::ranges::sort(all, {}, [](auto& s) { return gameconfig::familyNewSkill2[s.id][0]->tabOrder; });
    modelChanged(&FamilyModel::family_newSkills);
}
// The comparison adds 1 to the matching skill and 0 to the others. There is no upper bound here;
// getSkillStep clamps the level when it looks up rows.
void FamilyModel::raiseFamilySkill(int type) {
    for (auto& skill : family_newSkills) skill.level += skill.id == type;
    modelChanged(&FamilyModel::family_newSkills);
}

// The rows are indexed by level, starting at 0. With 11 rows the top is 10; level 3 has rows 3 and
// 4 as now and next, while level 10 has no next one. Grade and contribution then count as not met,
// so isPossible is false at the top. Without rows the pointers stay null.
FamilyModel::SkillStep FamilyModel::getSkillStep(const p_family_skill& skill) const {
    const auto& rows = gameconfig::familyNewSkill2[skill.id];
    if (rows.empty()) return {};
    SkillStep s{.first = rows[0], .top = int(rows.size()) - 1};
    const size_t level = size_t(std::clamp(skill.level, 0, s.top));
    s.now = rows[level];
    s.next = int(level) < s.top ? rows[level + 1] : nullptr;
    // The guild level needed comes from the first row and holds for the whole skill; grade and
    // price come from the next row and differ by step.
    s.hasGuildLevel = isThere() && family_info.level >= s.first->familylevel;
    s.hasGrade = s.next && myRole().attr.grade >= s.next->needGrade;
    s.hasContribution = s.next && getMySelfFamilyContribution() >= s.next->payvalua;
    s.isPossible = skill.active && s.hasGuildLevel && s.hasGrade && s.hasContribution;
    return s;
}
bool FamilyModel::isFamilySkillCanUpgrade() const {
    return std::ranges::any_of(family_newSkills, [&](auto& s) { return getSkillStep(s).isPossible; });
}
// Categories count from 1, so category 2 reads the second text. A single text serves every
// category. Category 0 wraps round to a huge index, fails the size check and gets the first text.
std::string FamilyModel::getFamilyNewSkillAttr(const std::vector<std::string_view>& desc) {
    const size_t mine = size_t(myRole().attr.category) - 1;
    return desc.empty() ? "" : std::string(desc.size() > 1 && mine < desc.size() ? desc[mine] : desc[0]);
}

bool FamilyModel::isNotice() const {
    const auto pays = [](auto& entry) { return entry.status == 1; };
    return std::ranges::any_of(familyMissionData, pays) || std::ranges::any_of(familyJobRewardData, pays);
}
bool FamilyModel::isNotice2() const { return mayDecide() && !family_info.request_list.empty(); }
bool FamilyModel::isNotice3() const { return getDecreeNotice(801) || getDecreeNotice(802); }

// A worn token of level 4 looks up the row for level 5 and needs at least its item_count in the
// bag. No worn item, no config or no further row means no dot.
bool FamilyModel::getDecreeNotice(int position) {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(position);
    if (!worn || !worn->p_goods.id || !worn->itemConfig) return false;
    const auto* next = gameconfig::equipToken(myRole().attr.category, position, worn->itemConfig->level + 1);
    return next && BagModel::getInstance().getGoodsNumByTypeId(next->itemId) >= next->item_count;
}
