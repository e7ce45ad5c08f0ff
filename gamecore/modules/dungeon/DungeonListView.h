#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"

class HtmlLabel;
class Label;
class RewardRow;
class Stage;
class TableView;
struct everyDayFBVORow;

/// Dungeons with entries a day: a list of them, and what the chosen one asks and gives. One can enter, sweep it, or buy
/// the scrolls that it costs; an arrow points at what makes sense next.
class DungeonListView : public BasePanel {
public:
    using Rows = std::vector<const everyDayFBVORow*>;
    void onEnter() override;
    void onExit() override { cost_.end(); }
    void showIndex(int index) override;

protected:
    DungeonListView(const char* title, Rows rows);

private:
    void addDetail();
    void show(int index);
    void refresh() override;
    void onStarSouls();
    void showFacts();
    void showStarSouls();
    void showGuide();
    void observeCost();
    void reset();
    void buyChallenge();

    Rows rows_;
    const everyDayFBVORow* row_ = nullptr;  // on show
    bool isChosen_ = false;                 // by the player, or by whoever sent him here
    Scope cost_;
    TableView* list_;
    Node* detail_;
    Stage* stage_;
    Label *name_, *notOpen_, *free_;
    MultiLabel *condition_, *price_, *left_, *time_;
    HtmlLabel* desc_;
    RewardRow* rewards_;
    class UIButton *enter_, *sweep_, *buy_, *reset_, *more_;
};

struct EveryDayFBView : DungeonListView {  // one for each system that advances
    EveryDayFBView();
};
struct CaiLiaoFBView : DungeonListView {  // materials, and the floors of the star souls
    CaiLiaoFBView();
    void onEnter() override;
};
