#pragma once
#include <vector>

#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/ui/BasePanel.h"

/// Nine lines of stones, each with its next stage and what it costs.
class GodStoneExchangePanel : public BasePanel {
public:
    GodStoneExchangePanel();
    void onEnter() override;

protected:
    void refresh() override;

private:
    std::vector<GodStoneModel::Stone> stoneData_;
    class TableView* list_ = nullptr;
};
