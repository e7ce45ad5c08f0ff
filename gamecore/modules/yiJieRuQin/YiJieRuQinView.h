#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"

class TableView;

/// The eight forts that invaders come to: how it stands there, and the way to each.
class YiJieRuQinView : public BasePanel {
public:
    YiJieRuQinView();
    void onEnter() override;

private:
    void refresh() override;
    static void enter(int mapId);
    std::vector<int> maps_;
    TableView* list_;
};
