#pragma once
#include "gamecore/modules/title/TitleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class TableView;
class UITabBar;

/// All titles: how one looks with them, what they give, how they are won, and which are worn.
class TitleView : public BasePanel {
public:
    TitleView();
    void onEnter() override;
    void select(int title);

private:
    void refresh() override;
    void toggle(int title);  // puts it on, or off
    void showDetail();
    void showTime();

    Layout layout_{"TitleView"};
    TitleModel::Category category_ = TitleModel::All;
    std::vector<int> titles_;  // as the list shows them
    int selected_ = 0, shown_ = 0;
    bool isChosen_ = false;  // by the player; else the first one of the list is shown
    TableView* list_ = nullptr;
    Label *worn_ = nullptr, *time_ = nullptr;
    UIButton* button_ = nullptr;
    Node* detail_ = nullptr;
};
