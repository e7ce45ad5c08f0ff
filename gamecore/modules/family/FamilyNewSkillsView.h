#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class GrowthStep;
class Sprite;
class TableView;

/// What a member learns for his contribution. It stays with him when he leaves.
class FamilyNewSkillsView : public BaseLayer {
public:
    explicit FamilyNewSkillsView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void show(int index);
    void raise();

    Layout layout_;
    TableView* list_;
    Sprite* icon_;
    Label *name_, *need_, *have_;
    GrowthStep* step_;
    int chosen_ = 0;       // its type
    bool leadsOn_ = true;  // to what can be raised now
};
