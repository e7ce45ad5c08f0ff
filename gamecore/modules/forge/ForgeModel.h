#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Signal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_slot_foster.h"

/// What forging made of the ten slots, how far they may go, and what can be done with the gear. The levels themselves
/// are the role's (RoleModel::slotFoster); the server decides them.
class ForgeModel : public BaseModel<ForgeModel> {
public:
    enum Kind { Strengthen = 1, Sublimation = 2 };

    // --- slots, by load position or by their place in the window, 1 to 10 ---
    static int getSlotByIndex(int index);
    void setSlotData(const std::vector<p_slot_foster>& all);
    void updateSlotData(const p_slot_foster& record);
    /// Level 0 for a slot that the server has not told of.
    p_slot_foster getSlotInfoByKind(int slot) const;
    p_slot_foster getSlotInfoByIndex(int index) const { return getSlotInfoByKind(getSlotByIndex(index)); }
    int getLevel(Kind kind, int slot) const;
    int64_t getPower(Kind kind) const;
    /// The highest level that a slot may have at this level of the role.
    static int getSlotCanLv(Kind kind, int slot, int roleLevel);
    /// The place that comes next: the lowest one that may still grow.
    int getCanUpgradeMinLvSlotIndex(Kind kind) const;

    // --- grading up ---
    struct TiPinStatus {
        enum { Eligible = 1, Begun, Top, None } status;
        std::string descStr, lvStr;
        Color color;
    };
    static TiPinStatus getEquipTiPinStatus(const GoodsModel& goods);
    static bool isCanTiPin(const GoodsModel& goods);  // worn, below its top, and the material is there
    static std::vector<GoodsModel*> getTiPinEnableEquips();
    static bool hasCanTiPinEquip();
    static bool hasEquipTiPinEnable();
    /// Of the ten pieces on the body; merit gear doesn't count.
    static int getTiPinSuitLevel(std::span<const GoodsModel* const> worn);
    static int getTiPinSuitLevel();
    static int getTiPinEquipNum(std::span<const GoodsModel* const> worn, int fromLevel = 1);
    static int getTiPinEquipNumByLevel(int level);

    // --- smelting ---
    const std::vector<GoodsModel*>& resetSmeltList();
    std::vector<GoodsModel*> getSmeltList() const;      // without what left the bag
    void setSmeltTargetModel(const GoodsModel* goods);  // the cost is chosen anew
    void setSmeltCostModel(const GoodsModel* goods);
    GoodsModel* getSmeltTargetModel() const;
    GoodsModel* getSmeltCostModel() const;
    static int64_t getSmeltPower(const GoodsModel& goods);

    Signal<> slotsTold;                  // all of them anew, as after a lost line
    Signal<const p_goods&> gemsChanged;  // set into this piece or taken out of it
    struct BoundGems {
        int64_t equip = 0;
        std::vector<int32_t> positions;
    };
    BoundGems boundGems;  // of the piece that was asked for last
    Signal<> boundGemsTold;
    Signal<> gemsRecycled;

private:
    std::vector<GoodsModel*> smeltList_;
    int64_t smeltTarget_ = 0, smeltCost_ = 0;  // goods ids: a model serves the next piece of its kind, too
};
