#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"

class Label;

/// The own titles: how one looks with them, what they give, and which one is worn.
class RoleTitleView : public BasePanel {
public:
    RoleTitleView();
    void onEnter() override;
    void choose(int index) { list_->setItemSelected(index); }

private:
    void refresh() override;
    void select(int title);
    void preview();
    void showAttributes();
    void press();
    bool isWorn(int title) const;

    Layout layout_{"RoleTitleView"};
    std::vector<int> titles_;  // owned, as the list shows them
    int selected_ = 0, previewed_ = 0;
    TableView* list_ = nullptr;
    Label *worn_ = nullptr, *hint_ = nullptr;
    UIButton* button_ = nullptr;
    Node *title_ = nullptr, *attributes_ = nullptr;
};
