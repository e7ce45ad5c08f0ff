#pragma once
#include <array>

#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// The ten slots of the gear with their levels, and the next step of the chosen one: strengthening for coins,
/// sublimation for gold.
class StrengthView : public BaseLayer {
public:
    StrengthView(Size room, ForgeModel::Kind kind);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void select(int index);
    void autoSelect() { select(model().getCanUpgradeMinLvSlotIndex(kind_)); }
    void grown(int slot);
    void guide();
    void showWayOut(const char* text);
    static ForgeModel& model() { return ForgeModel::getInstance(); }

    ForgeModel::Kind kind_;
    Layout layout_;
    std::array<class SlotCell*, 10> slots_{};
    class PowerPlinth* power_ = nullptr;
    class MultiLabel* cap_ = nullptr;
    class GrowthStep* step_ = nullptr;
    Node* light_ = nullptr;       // of what has grown: it ends with the page
    Node* boundFirst_ = nullptr;  // how sublimation is paid
    int index_ = 0;
    bool guided_ = false;
};
