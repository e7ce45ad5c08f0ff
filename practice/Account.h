#pragma once
#include <map>
#include <string>
#include <vector>

#include "proto/mission.h"
#include "proto/shared.h"
#include "proto/skill.h"
#include "proto/system.h"

/// A role as it is kept between two visits.
struct Account {
    p_role_details role;
    std::vector<p_goods> goods;  // the bag and what is worn
    std::vector<p_role_skill> skills;
    p_sys_config config;
    std::vector<p_mission> missions;
    std::vector<int32_t> missionsDone;
    int bagCells = 30;

    bool hasRole() const { return role.base.role_id != 0; }
    p_goods* findGoods(int64_t id);
    p_goods* inCell(int cell);  // of the bag
    int freeCell();             // 0: the bag is full
    /// All of it, for the file: what stands here is kept.
    static auto parts(auto& a) {
        return std::tie(a.role, a.goods, a.skills, a.config, a.bagCells, a.missions, a.missionsDone);
    }
};

class Accounts {
public:
    explicit Accounts(std::string file);
    ~Accounts() { save(); }
    Account& get(const std::string& name) { return all_[name]; }
    bool isNameTaken(const std::string& roleName) const;
    int64_t newId() { return ++lastId_; }
    void save() const;

private:
    std::string file_;
    std::map<std::string, Account> all_;
    int64_t lastId_ = 100000;
};
