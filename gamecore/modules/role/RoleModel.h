#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "gamecore/modules/role/AdvanceSystems.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"
#include "proto/p_role_attr.h"
#include "proto/p_role_base.h"
#include "proto/p_role_details.h"
#include "proto/p_role_ext.h"
#include "proto/p_role_fight.h"
#include "proto/p_role_pos.h"
#include "proto/p_slot_foster.h"

class GoodsModel;

/// The own character as the server last told it. Only the role's controller changes it.
class RoleModel : public BaseModel<RoleModel>, public AdvanceSystems {
public:
    RoleModel();
    ~RoleModel();

    p_role_base base;    // who he is
    p_role_attr attr;    // level, money, looks
    p_role_fight fight;  // life, buffs, strength
    p_role_pos pos;      // where he entered
    p_role_ext ext;

    bool isShowEff = true;         // the screen tells how his strength changed
    int curRideMount = -1;         // the mount ridden: 0 none, −1 not known yet
    int lastMount = 0;             // asked for in this run
    int64_t leftMountAt = 0;       // server seconds
    std::vector<int> havedTitles;  // those worn are in `base`
    int titleLimit = 1;            // how many may be worn at once

    void setRoleDetail(const p_role_details& details);

    /// For data that names a field; code reads the parts above. The first part that has the field answers.
    std::optional<int64_t> getValueByFieldName(std::string_view name) const;
    bool setValueByFieldName(std::string_view name, int64_t value);  // tells nobody

    // --- what he wears, by load position: 101 to 110 are weapon, armour, necklace, belt, shoes, helmet, rings,
    // bracelets ---
    GoodsModel* getEquipsByLoadPosition(int position) const;  // id 0 when the slot is free; nothing for an unknown one
    GoodsModel* getEquipsById(int64_t id) const;
    std::vector<GoodsModel*> getLoadedEquips() const;   // on the body
    std::vector<GoodsModel*> getAllLoadEquips() const;  // also what the systems have, by their places
    /// The slot that this item would take, whether something is in it or not.
    GoodsModel* getEquipModelOnSameLoadposition(const GoodsModel& goods) const;
    void loadEquip(const p_goods& record);
    void unloadEquip(int position);
    std::map<int, p_slot_foster> slotFoster;  // what forging made of the slots, by load position

    static bool isSpecialRing(int kind) { return getSpecialRingPlace(kind) > 0; }
    static int getSpecialRingIndexByKindid(int kind) { return std::max(1, getSpecialRingPlace(kind)); }
    static std::string getRoleImg(int category, int variant);  // "#common/head_1_3.png"

    void forget();

private:
    static int getSpecialRingPlace(int kind);  // from 1; 0: none

    std::map<int, std::unique_ptr<GoodsModel>> equipsByLoadPosition_;
    std::map<int64_t, GoodsModel*> equipsById_;
};
inline RoleModel& myRole() { return RoleModel::getInstance(); }
