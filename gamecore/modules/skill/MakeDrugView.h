#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class Label;
class MultiLabel;
class ProgressBar;
class TableView;
class UIButton;
struct zhiyao_jinengRow;

/// Making medicine: the skills on the left, on the right what the chosen one makes, its next level and the energy.
class MakeDrugView : public BaseLayer {
public:
    explicit MakeDrugView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void show(int index);
    void showEnergy();

    Layout layout_;
    std::vector<int> skills_;
    int chosen_ = 0;
    TableView* list_;
    Label* name_;
    GoodsItem* medicine_;
    MultiLabel *level_, *price_, *now_, *next_, *medicineName_, *cost_, *energy_, *wait_;
    ProgressBar* exp_;
    UIButton *make_, *upgrade_;
};
