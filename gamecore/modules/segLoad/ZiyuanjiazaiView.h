#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class TableView;

/// The segments of the game with their progress, and the reward for each. A page that any window can hold.
class ZiyuanjiazaiView : public BaseLayer {
public:
    explicit ZiyuanjiazaiView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void askToReload();

    Layout layout_;
    TableView* list_;
};
