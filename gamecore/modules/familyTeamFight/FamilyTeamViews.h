#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class RewardRow;
class Stage;
class TableView;

/// Where a team takes the task to fight a demon for its guild.
class FamilyTeamManagerView : public BasePanel {
public:
    FamilyTeamManagerView();
};

/// Before the demon's hall: who of the team may enter, and what is to be won.
class FamilyTeamEntryView : public BasePanel {
public:
    FamilyTeamEntryView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_{"FamilyTeamEntryView"};
    Label* band_;
    RewardRow* prizes_;
    TableView* members_;
    UIButton* enter_;
};
