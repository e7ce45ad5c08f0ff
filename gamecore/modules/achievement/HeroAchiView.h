#pragma once
#include <vector>

#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;
class UITabBar;

/// Deeds by their classes, a card each: what it asks, what it gives.
class HeroAchiView : public BaseLayer {
public:
    explicit HeroAchiView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void showClaimable(int from);  // the class from which on something waits
    void choose(int classId);

    bool isTold_ = false;  // the server's list has come since the page is open
    int chosen_ = 1;
    std::vector<AchievementModel::Achievement> shown_;
    UITabBar* classes_;
    TableView* list_;
};
