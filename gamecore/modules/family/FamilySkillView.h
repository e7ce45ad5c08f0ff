#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"

class Label;
class GrowthStep;
class MultiLabel;
class Sprite;
class TableView;
struct familySkillRow;

/// Skills of the guild itself: its leaders open them with its money, then members raise them with their own.
class FamilySkillView : public FamilyDialog {
public:
    FamilySkillView();
    void onEnter() override;

private:
    void refresh() override;
    void show(int type);
    void act();
    TableView* list_;
    GrowthStep* step_;
    MultiLabel* money_;
    Label *note_, *name_;
    Node* purse_ = nullptr;
    Sprite* icon_;  // of the chosen one
    int chosen_ = 1;
};
