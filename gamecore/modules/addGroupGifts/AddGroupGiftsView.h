#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class RewardRow;
class TableView;

/// What joining one of the official groups brings, and which of them have room.
class AddGroupGiftsView : public BasePanel {
public:
    AddGroupGiftsView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    RewardRow* rewards_;
    TableView* groups_;
    Node *none_, *soon_, *giftsTitle_, *groupsTitle_;
};

/// The group of the player's own channel; all else is hidden meanwhile.
class AddGroupGiftsOtherView : public BasePanel {
public:
    AddGroupGiftsOtherView();
    void onEnter() override;
    void onExit() override;

private:
    bool hidden_ = false;
};
