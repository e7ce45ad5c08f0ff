#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class TableView;
class UIButton;

/// Fifteen days, what each brings, and the ring that grows with them.
class TotalLoginView : public BasePanel {
public:
    TotalLoginView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    Label* level_;
    TableView* days_;
    UIButton* take_;
};
