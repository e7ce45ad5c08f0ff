#pragma once
#include <array>
#include <map>
#include <vector>

#include "gamecore/modules/skill/DrugMaking.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_role_skill.h"

struct skillVORow;

/// What the role has learned. Skills of a class are class × 100 + 1 (the basic attack) to + 7.
class SkillModel : public BaseModel<SkillModel>, public DrugMaking {
public:
    struct Skill {
        const skillVORow* row;
        int cur_level;
        bool opened;  // of those that stay on until switched off
    };
    const std::map<int, Skill>& getSkills() const { return skills_; }
    const Skill* getSkill(int id) const;
    static bool hasSkill(int id) { return getInstance().getSkill(id); }
    /// A skill's own round picture; what only lies in a book has the book's.
    static std::string getPicture(const skillVORow& skill);
    static int getSidByBookid(int itemType);  // 0: it teaches nothing
    /// The own class's skills as the skill window lists them: 1 basic, 2 profound.
    static std::vector<const skillVORow*> getSkillsOfTab(int tab);
    static bool isToggle(int id) { return id == 102 || id == 103 || id == 107; }
    void setOpened(int id, bool opened);  // kept also for a skill that is learned later

    void clear() { skills_.clear(); }
    void apply(const p_role_skill& record);

    /// Keys 1 to 6 are skills, 7 and 8 things. A skill key opens with the skill it has by default.
    static std::array<int, 8> getDefaultSkillIdList();

    // experience, kept by the score that carries it
    Signal<> curExp;
    int64_t getCurExpById(int skillId) const;
    static int getScoreIdBySkillId(int skillId);
    static bool isSkillScore(int scoreId);
    void updateCurExp(int scoreId, int64_t value) { exp_[scoreId] = value; }
    void addCurExp(int scoreId, int64_t change) { exp_[scoreId] += change; }

    /// Its book lies in the bag, or it has the experience for its next level.
    bool canImprove(int skillId) const;
    bool canImproveDrug(int skillId) const;
    /// 1: something in this tab can be improved. The third is making medicine.
    int getTipNum(int tab) const;
    int isNotice() const { return getTipNum(1) + getTipNum(2) + getTipNum(3); }

private:
    std::map<int, Skill> skills_;
    std::map<int, bool> opened_;
    std::map<int, int64_t> exp_;
};
