#pragma once
#include <vector>

#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/ui/BaseLayer.h"

class GoodsItem;
class Label;
class ProgressBar;
class TableView;

/// Tasks of the day as cards, and over them what their points give.
class ActivenessView : public BaseLayer {
public:
    explicit ActivenessView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    struct Tier {
        GoodsItem* icon;
        Label* label;
        ProgressBar* bar;
        Node* stamp;
    };
    void addTier(int tier, float left, float width);
    void showTier(int tier);
    void refresh() override;
    void open(int tier);

    std::vector<ActivityPlayModel::Task> tasks_;
    std::vector<Tier> tiers_;
    Label* score_;
    TableView* list_;
    Node* empty_;
    Ref<Node> reward_;  // the open one
};
