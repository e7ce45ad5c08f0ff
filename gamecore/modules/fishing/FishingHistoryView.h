#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class TableView;

/// Who caught what: all, or he himself.
class FishingHistoryView : public BasePanel {
public:
    FishingHistoryView();

private:
    void choose(int tab);

    Layout layout_;
    Node* nothing_;
    TableView* list_;
    bool onlyMine_ = false;
};
