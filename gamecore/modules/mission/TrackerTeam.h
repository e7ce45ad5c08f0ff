#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

class TableView;
class UIButton;

/// The other page of the tracker: who fights beside the player, or the way to find somebody.
class TrackerTeam : public BaseLayer {
public:
    TrackerTeam(Size row, int shown);  // so many members without scrolling
    void onEnter() override;
    int getRows() const;  // that need room
    std::function<void()> onChanged;

private:
    void updateTeamContent();

    int shown_;
    TableView* list_;
    UIButton* search_;
    Node* more_;
};
