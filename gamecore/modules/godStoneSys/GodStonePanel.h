#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// The god stone grows with the essence that beasts leave.
class GodStonePanel : public BasePanel {
public:
    GodStonePanel();
    void onEnter() override;

protected:
    void refresh() override;

private:
    int64_t getExp() const;
    void upgrade();
    void buy();

    Layout layout_;
    bool isAdvancedDiscount_ = false;
    class GoodsItem* stone_ = nullptr;
    class Label* name_ = nullptr;
    class GrowthStep* step_ = nullptr;
    Node* rays_ = nullptr;  // at the top
};
