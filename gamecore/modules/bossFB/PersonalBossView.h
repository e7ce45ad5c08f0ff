#pragma once
#include <vector>

#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/ui/BaseLayer.h"

class Stage;
class Label;
class MultiLabel;
class RewardRow;
class TableView;
class UIButton;
struct everyDayFBVORow;

/// Bosses that one faces alone, once a day each: what the chosen one asks, what he leaves, and the way in. New counts
/// keep the choice: one enters what one looks at.
class PersonalBossView : public BaseLayer {
public:
    PersonalBossView(Size room, bool needGuide);
    void onEnter() override;
    void onExit() override { cost_.end(); }

private:
    void refresh() override;
    void choose(int index);
    void showConditions();
    void spreadConditions(size_t count);
    void enter();

    const bool needGuide_;
    std::vector<const everyDayFBVORow*> rows_;
    const everyDayFBVORow* row_ = nullptr;  // on show
    bool isSettled_ = false;                // by the first counts, or by the player
    bool enoughEnter_ = false;
    Scope cost_;  // the scrolls in the bag
    TableView* list_;
    Node *detail_, *reborn_;
    Stage* figure_;
    Label* name_;
    MultiLabel* conditions_[3];
    RewardRow* rewards_;
    UIButton *enterBtn_, *buyBtn_;
};
