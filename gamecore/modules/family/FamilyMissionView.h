#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"
#include "gamecore/ui/Layout.h"

class TableView;
class UIButton;

/// What the guild wants from its members today, and what it pays.
class FamilyMissionView : public BaseLayer {
public:
    explicit FamilyMissionView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    TableView* list_;
    Node* none_;
    UIButton* positions_;
};

/// What a position brings each day.
class FamilyJobRewardView : public FamilyDialog {
public:
    FamilyJobRewardView();
    void onEnter() override;

private:
    void refresh() override;
    TableView* list_;
};
