#include <algorithm>

#include "gameconfig/skillIdToScoreId.h"
#include "gameconfig/skillLevelVO.h"
#include "gameconfig/skillVO.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/role.h"

static constexpr int kPage = 50;  // experience from one page

static p_role_skill* find(Account& account, int skillId) {
    const auto it =
        std::find_if(account.skills.begin(), account.skills.end(), [&](auto& s) { return s.skill_id == skillId; });
    return it == account.skills.end() ? nullptr : &*it;
}
static int scoreOf(int skillId) {
    const auto* row = gameconfig::skillIdToScoreId[skillId];
    return row ? row->scoreId : 0;
}

static void gainSkillExp(Player& p, int skillId, int exp) {
    p_role_skill* skill = find(*p.account, skillId);
    if (!skill) return;
    skill->skill_exp += exp;
    p.send(m_role_score_change_toc{.type = scoreOf(skillId), .score = exp});
}

static const Kept<std::vector<p_shortcut>> shortcuts{"shortcuts"};

/// Whoever logs out and comes back has not rested longer for it.
struct Resting {
    std::map<int, int64_t> until;  // by skill: unix milliseconds
};
static const Kept<Resting> resting{"resting skills"};
static void keepResting(Player& p) {
    if (!p.hasCome) return;  // his line was cut again before he stood there: they rest on
    resting(p) = {};
    for (const auto& [skill, ready] : p.cooling)
        if (const double left = ready - now(); left > 0)
            resting(p).until[skill] = unixTime() * 1000 + int64_t(left * 1000);
}
static void restOn(Player& p) {
    m_skill_use_time_toc told{.server_time = unixTime() * 1000};
    for (const auto& [skill, until] : std::exchange(resting(p), {}).until) {
        const auto* row = gameconfig::skillVO[skill];
        const int64_t left =
            row ? std::min<int64_t>(until - told.server_time, row->cd_time) : 0;  // a clock can go back
        if (left <= 0) continue;
        p.cooling[skill] = now() + double(left) / 1000;
        told.skill_time.push_back({skill, told.server_time + left - row->cd_time});
    }
    if (!told.skill_time.empty()) p.send(told);
}

/// Practice makes him stronger by what the skill's page tells. Its first level comes with his own and is in their
/// growth.
static void addPractised(Player& p, p_role_fight& f) {
    const auto* first = gameconfig::skillLevelVO[1];
    for (const auto& skill : p.account->skills) {
        const auto* row = gameconfig::skillLevelVO[skill.cur_level];
        if (!row || !first || skill.cur_level <= 1) continue;
        (p.category == 1 ? f.max_attack : f.max_magic) += row->add_attr - first->add_attr;
        f.defence += row->add_phy_def - first->add_phy_def;
        f.magic_defence += row->add_mgc_def - first->add_mgc_def;
        f.combat_power += row->combatPower - first->combatPower;
    }
}

FAMILY(skill) {
    world.strength.push_back(addPractised);
    world.onQuit.push_back(keepResting);
    world.onEnter.push_back(restOn);
    requests.on<m_shortcut_update_tos>(
        [](Player& p, const m_shortcut_update_tos& m) { shortcuts(p) = m.shortcut_list; });
    requests.on<m_skill_learn_tos>([&world](Player& p, const m_skill_learn_tos& m) {
        p_role_skill* skill = find(*p.account, m.skill_id);
        const auto refuse = [&](const char* why) { p.send(m_skill_learn_toc{.reason = why}); };
        const auto* level = skill ? gameconfig::skillLevelVO[skill->cur_level] : nullptr;
        const auto* next = skill ? gameconfig::skillLevelVO[skill->cur_level + 1] : nullptr;
        if (!level || !next || skill->cur_level >= level->max_level) return refuse("该技能无法继续升级");
        if (next->need_period > p.account->role.attr.grade) return refuse("转生等级不足，无法升级该技能");
        if (skill->skill_exp < level->max_exp) return refuse("熟练度不足，无法升级该技能");
        ++skill->cur_level;
        gainSkillExp(p, m.skill_id, -level->max_exp);
        p.send(m_skill_learn_toc{.succ = true, .skill = *skill});
        world.showStrength(p);
    });
    requests.on<m_role_score_query_tos>([](Player& p, const m_role_score_query_tos& m) {
        m_role_score_query_toc reply{.type = m.type, .score = scores(p)[m.type]};
        for (auto& skill : p.account->skills)
            if (scoreOf(skill.skill_id) == m.type) reply.score = skill.skill_exp;
        p.send(reply);
    });
}

void World::learnSkills(Player& p) {
    int32_t p_sys_config::*keys[] = {&p_sys_config::skillkey1, &p_sys_config::skillkey2, &p_sys_config::skillkey3,
                                     &p_sys_config::skillkey4, &p_sys_config::skillkey5, &p_sys_config::skillkey6};
    for (int n = 1; n <= 7; ++n) {
        const int id = p.category * 100 + n;
        const auto* row = gameconfig::skillVO[id];
        if (!row || p.level < row->learn_level || find(*p.account, id)) continue;
        const auto& skill =
            p.account->skills.emplace_back(p_role_skill{.skill_id = id, .cur_level = 1, .skill_exp = p.level});
        if (p.map) {  // his client puts it on a key
            p.send(m_skill_learn_toc{.succ = true, .skill = skill});
            p.send(m_role_score_change_toc{.type = scoreOf(id), .score = skill.skill_exp});
        } else if (n >= 2) {
            p.account->config.*keys[n - 2] = id;
        }
    }
}

void World::sendSkills(const Player& p) {
    if (const auto& kept = shortcuts(*p.account); !kept.empty()) p.send(m_shortcut_init_toc{.shortcut_list = kept});
    p.send(m_skill_getskills_toc{.succ = true, .skills = p.account->skills});
    m_role_score_list_toc scores;
    for (auto& skill : p.account->skills)
        if (const int score = scoreOf(skill.skill_id))
            scores.score_list.push_back({.key = score, .val = skill.skill_exp});
    p.send(scores);
}

bool World::readBook(Player& p, int itemType, int count) {
    for (const auto& row : gameconfig::skillVO.rows()) {
        p_role_skill* known = find(*p.account, row.sid);
        if (row.upgrate_item == itemType && known)  // a master has nothing more to learn from it
            return gameconfig::skillLevelVO[known->cur_level + 1] && (gainSkillExp(p, row.sid, kPage * count), true);
        if (row.learn_item != itemType || known || row.category != p.category) continue;
        p.account->skills.push_back({.skill_id = row.sid, .cur_level = 1});
        p.send(m_skill_learn_toc{.succ = true, .skill = p.account->skills.back()});
        return true;
    }
    return false;
}
