#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_family_applicant.h"
#include "proto/p_family_info.h"
#include "proto/p_family_job_reward.h"
#include "proto/p_family_log.h"
#include "proto/p_family_member.h"
#include "proto/p_family_mission.h"
#include "proto/p_family_row.h"
#include "proto/p_family_skill.h"

struct familySkill2Row;

/// The own guild as the server last told it, and the list of all guilds. There is one list of members: the own entry is
/// found in it. The own contribution is a number of the role.
class FamilyModel : public BaseModel<FamilyModel> {
public:
    static constexpr int LIMIT_LEVEL = 45;  // to found one, or to ask for admission
    static constexpr int PAGE = 30;         // guilds
    enum Title { Leader = 1, ViceLeader, Elder, Elite, Member };
    static const char* getTitleByType(int title);

    // --- observed ---
    p_family_info family_info;  // `family_id` 0: none, or not told yet
    std::vector<p_family_log> logs;
    std::vector<p_family_mission> familyMissionData;  // what can be fetched first; a fetched one has the status −1
    std::vector<p_family_job_reward> familyJobRewardData;
    std::vector<p_family_skill> family_newSkills;  // in their order
    std::map<int, p_family_skill> family_skill;    // of the guild itself, by type; no server tells them
    struct Listed : p_family_row {
        bool isRequest = false;  // the player has applied there
    };
    std::map<int, std::vector<Listed>> family_list;  // by page, from 1
    int total_page = 1;

    // --- the own guild ---
    bool isThere() const { return family_info.family_id != 0; }
    const p_family_member* getMember(int64_t role) const;
    const p_family_member* getFamilyMyinfo() const;  // nothing without a guild
    int getTitle() const;                            // the own one; 0 without a guild
    bool isMasterOfFml() const { return getTitle() >= Leader && getTitle() <= Elder; }
    bool mayDecide() const { return getTitle() == Leader || getTitle() == ViceLeader; }
    std::vector<p_family_member> getFamilyMembersOnline() const;
    int getMemberLimit() const;
    static int64_t getMySelfFamilyContribution();
    /// Founded, joined or left: what was the former guild's is gone. Skills stay with the player.
    void belongTo(int64_t role, int64_t family);

    void updateFamilyInfo(const p_family_info& info);
    template <class T, class V>
    void updateFamilySelfInfo(T p_family_info::*field, V&& value) {
        if (!isThere()) return;
        family_info.*field = std::forward<V>(value);
        modelChanged(&FamilyModel::family_info);
    }
    void updateFamilyMemberTitle(int64_t role, int title);  // a new leader's predecessor is a plain member then
    void removeFamilyMember(int64_t role);
    void addFamilyMembersInfo(const p_family_member& member);
    void updateFamilyMemberInfo(const p_family_member& member);
    void setOwnContribution(int64_t now);  // as the list of members shows it
    void updateFamilyRequest(const p_family_applicant& who);
    void removeFamilyRequest(int64_t role);
    void addLog(const p_family_log& entry);

    // --- all guilds ---
    void updateFamilyList(int page, int pages, const std::vector<p_family_row>& rows, const std::vector<bool>& asked);
    void setRequested(int64_t family, bool asked);
    /// The reserved word in a name; nothing when it can be had.
    static std::string_view findReservedWord(std::string_view name);

    // --- duties and gains ---
    void setFamilyMissionData(const std::vector<p_family_mission>& told);
    void setFamilyJobRewardData(std::vector<p_family_job_reward> told);
    void setFamilyNewSkillDatas(const std::vector<p_family_skill>& told);
    void raiseFamilySkill(int type);
    struct SkillStep {
        const familySkill2Row *first = nullptr, *now = nullptr, *next = nullptr;  // no next one at the top
        int top = 0;
        bool hasGuildLevel = false, hasGrade = false, hasContribution = false;
        bool isPossible = false;
    };
    SkillStep getSkillStep(const p_family_skill& skill) const;
    bool isFamilySkillCanUpgrade() const;
    static std::string getFamilyNewSkillAttr(const std::vector<std::string_view>& desc);  // the own class's part

    /// What a guild does together, for whoever lists it.
    struct Act {
        int id;
        std::string_view name;
        std::function<void(const p_family_info& guild)> go;
    };
    static const std::vector<Act>& getFamilyActConfig();

    // --- red dots, counted when asked ---
    bool isNotice() const;   // a mission or a position pays
    bool isNotice2() const;  // somebody waits for an answer
    bool isNotice3() const;  // a token can be raised
    static bool getDecreeNotice(int position);

private:
    int64_t whose_ = 0;
    void sort();
};
