#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"

class GoodsModel;
class Label;
class MoneyLabel;
class TableView;

/// Lists what has worn down, in the bag and on the body, and has it repaired.
class MaintainEquipView : public BasePanel {
public:
    MaintainEquipView();
    void onEnter() override;
    void choose(int index);

private:
    void refresh() override;
    void chosen(int index);
    void showChosen();
    static int costOf(const GoodsModel& goods);

    std::vector<GoodsModel*> damaged_;  // the worn ones last
    size_t inBag_ = 0;
    GoodsModel* chosen_ = nullptr;
    Label* endurance_ = nullptr;
    MoneyLabel *cost_ = nullptr, *whole_ = nullptr;
    TableView* list_ = nullptr;
    class UIButton* repair_ = nullptr;
    Scope watching_;
};
