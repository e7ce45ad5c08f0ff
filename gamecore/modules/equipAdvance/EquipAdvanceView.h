#pragma once
#include "gamecore/modules/equipAdvance/EquipAdvanceEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// A worn part of wings, mount, seal and the like becomes the next one of its line.
class EquipAdvanceView : public BasePanel {
public:
    explicit EquipAdvanceView(const EquipAdvanceWindow& what);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void advance();
    int getPart() const;  // what is worn there now

    Layout layout_;
    int position_, asked_;
    class GoodsItem *now_ = nullptr, *next_ = nullptr;
    class Label *nowName_ = nullptr, *nextName_ = nullptr;
    Node* arrow_ = nullptr;
    class GrowthStep* step_ = nullptr;
};
