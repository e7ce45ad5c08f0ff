#pragma once
#include <vector>

#include "gamecore/modules/talent/TalentModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class CheckBoxButton;
class GoodsItem;
class Label;
class TableView;
class UIButton;

/// Three places to train potential: 4, 8 or 12 hours, and crystals at the end.
class TalentTrainingView : public BaseLayer {
public:
    explicit TalentTrainingView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void choose(int slot);
    void showSlot();
    void setHours(int hours);
    void act();
    void askOpen();
    void pointTheWay();
    int getSlot() const;

    Layout layout_;
    TableView* list_;
    Label *name_, *state_;
    std::vector<CheckBoxButton*> lengths_;  // from the longest
    int hours_ = 4;
    int idle_ = 0;  // the slot that they are chosen for
    bool hasBegun_ = false;
    GoodsItem* reward_;
    UIButton* act_;
    std::string guide_;  // what the hand says; empty: there is none
};
