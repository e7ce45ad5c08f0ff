#pragma once
#include "gamecore/ui/BasePanel.h"

struct everyDayFBVORow;

/// The daily dungeon around the player is cleared: its reward once for free, or several times over for gold. It stays
/// until he has chosen; the game goes on beside it.
class ActivityRewardView : public BasePanel {
public:
    ActivityRewardView();
    void onEnter() override;
    void onCloseClickedHandler() override;

private:
    void addRewards(const everyDayFBVORow& row);
    class ClaimButtons* claim_ = nullptr;
};
