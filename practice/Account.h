#pragma once
#include <map>
#include <string>
#include <vector>

#include "practice/Kept.h"
#include "proto/shared.h"
#include "proto/skill.h"
#include "proto/system.h"

/// A role as it is kept between two visits: here what all families share, in the drawers what each keeps for itself
/// (Kept<…>, see Kept.h).
struct Account {
    p_role_details role;
    std::vector<p_goods> goods;  // the bag and what is worn
    std::vector<p_role_skill> skills;
    p_sys_config config;
    int bagCells = 80;
    int monthCard = 0;  // its kind
    Drawers drawers;

    bool hasRole() const { return role.base.role_id != 0; }
    p_goods* findGoods(int64_t id);
    p_goods* inCell(int cell);  // of the bag
    int freeCell();             // 0: the bag is full
};

class Accounts {
public:
    explicit Accounts(std::string file);
    ~Accounts() { save(); }
    Account& get(const std::string& name) { return all_[name]; }
    bool isNameTaken(const std::string& roleName) const;
    Account* ofRole(int64_t id);  // also of who is away; nothing for a stranger
    std::vector<Account*> heroes();
    int64_t newId() { return ++lastId_; }
    void save() const;

    Drawers world;  // what belongs to nobody

private:
    std::string file_;
    std::map<std::string, Account> all_;
    int64_t lastId_ = 100000;
};
