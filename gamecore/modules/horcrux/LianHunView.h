#pragma once
#include "gamecore/ui/BaseLayer.h"

class GoodsItem;
class GrowthStep;
class HorcruxShelf;
class Label;
class MultiLabel;
class ProgressBar;
struct p_hunqi;

/// An artifact learns, for experience or for pills, a few times a day.
class LianHunView : public BaseLayer {
public:
    explicit LianHunView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    void show(const p_hunqi& artifact);
    void refresh() override;  // what a training costs, and how many are left
    void pointTheWay();
    void train(bool asOftenAsItGoes);

    GoodsItem* item_;
    Label *name_, *effect_;
    GrowthStep* step_;
    ProgressBar* bar_;
    Node* training_;  // what it costs and how often it goes
    MultiLabel *cost_, *left_;
    int type_ = 0;
    bool isTop_ = false, wasGuided_ = false, isGuiding_ = false;
};
