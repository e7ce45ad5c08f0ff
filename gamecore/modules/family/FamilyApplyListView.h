#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class UIButton;
class CheckBoxButton;
class TableView;

/// Who wants to become a member, and whether anybody is asked about it.
class FamilyApplyListView : public BaseLayer {
public:
    explicit FamilyApplyListView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    TableView* list_;
    Node* none_;
    UIButton *many_, *clear_;
    CheckBoxButton *judged_, *automatic_;
};
