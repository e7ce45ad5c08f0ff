#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Four children wait to be born; gold brings others.
class ChildrenBornView : public BasePanel {
public:
    ChildrenBornView();
    void onEnter() override;
    void showcase();  // new ones have come for gold: the best are shown to everybody who looks

private:
    Layout layout_;
    class TableView* list_;
};
