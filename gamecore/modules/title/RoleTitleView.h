#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class TableView;
class UIButton;

/// A page for whoever only wants to change what stands over his head: the titles he owns, and the members' own.
class RoleTitleView : public BaseLayer {
public:
    explicit RoleTitleView(Size room);
    void onEnter() override;
    void select(int title);

private:
    void refresh() override;
    void wear();

    Layout layout_{"RoleTitleView"};
    std::vector<int> titles_;
    int selected_ = 0;
    TableView* list_;
    Label *worn_, *vipOnly_;
    UIButton* button_;
    Node* detail_ = nullptr;
};
