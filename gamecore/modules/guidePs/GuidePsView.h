#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class GrowthStep;
class Label;
class Stage;
struct GuardianResult;

/// The guild's guardian, what he gives to its members now, and what he will.
class GuidePsView : public BasePanel {
public:
    GuidePsView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_{"GuidePsView"};
    Stage* guardian_;
    GrowthStep* step_;
    Label *level_, *value_;
    Node *asleep_, *why_ = nullptr;  // why nobody can give yet
};

/// Coins for the guardian's shelter.
class DonateTipsView : public BasePanel {
public:
    DonateTipsView();

private:
    void donate();
    EditBox* box_;
};

/// Whether he stands by the guild from now on.
class GuidePsFinishView : public BasePanel {
public:
    explicit GuidePsFinishView(const GuardianResult& result);
};
