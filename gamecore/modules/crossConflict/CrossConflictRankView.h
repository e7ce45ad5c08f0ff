#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

class TableView;

/// The guilds by their prestige, a page for each grade, and what two ranks bring every week.
class CrossConflictRankView : public BaseLayer {
public:
    CrossConflictRankView(Size room, std::function<void()> back);
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void show(int entry);  // 1 and 2 the rewards, then the grades
    void showRewards(int type);
    void showGrade(int grade);
    void addFoot(const std::string& text);
    TableView* list_;
    Node* page_ = nullptr;
    int entry_ = 0;
};
