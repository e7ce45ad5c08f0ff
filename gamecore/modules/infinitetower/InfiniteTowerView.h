#pragma once
#include <vector>

#include "gamecore/modules/infinitetower/TowerFloor.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class PageTableview;

/// The rune tower: its floors, what the chosen one brings and asks for, and the way to the next fight.
class InfiniteTowerView : public BasePanel {
public:
    InfiniteTowerView();
    static const char* nameOfFloor(int level);

private:
    void addTower();
    void select(int row);
    void scrollRefresh(int page);
    void show(int row);
    void showSkills(TowerFloor floor);
    void showButton(int level);
    void challenge();
    bool isOpen(int row) const;  // a floor that was cleared or may be fought now

    Layout layout_{"InfiniteTowerView"};
    const TowerFloor cleared_, challenge_;  // as it was opened
    const std::vector<int> rows_;           // floors, from above
    PageTableview* list_ = nullptr;
    Node *preview_ = nullptr, *heading_ = nullptr;
    Node *above_ = nullptr, *below_ = nullptr;  // arrows: there is more
    UIButton* button_ = nullptr;
    int index_ = 0, page_ = 1;
    int refresh_ = 0;
    Scope waiting_;  // for the button
};
