#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class TableView;

/// The warehouse beside the bag: one tap moves a thing across.
class DepotView : public BasePanel {
public:
    DepotView();
    void onEnter() override;

private:
    void fill();

    Layout layout_;
    TableView *depot_, *bag_;
};
