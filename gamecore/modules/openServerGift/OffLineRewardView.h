#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsGrid;
class Label;
class TableView;
class UIButton;

/// What was earned while he was away: what happened at the left, the gear that he found at the right.
class OffLineRewardView : public BasePanel {
public:
    OffLineRewardView();
    void onEnter() override;

private:
    void refresh() override;
    void showDepot();
    void fetchExpLayer();
    void addGuide();

    Layout layout_;
    Label *time_, *exp_, *capacity_;
    TableView* log_;
    Node *nothing_, *empty_;
    GoodsGrid* grid_;
    UIButton *claim_, *take_;
    Ref<> guide_;
    std::vector<int32_t> rizhiData_;  // of the last visit: it stays while he takes things
};

/// Once for free, or three times over for gold. It goes as soon as the server has answered.
class FetchOffLineRewardView : public BasePanel {
public:
    FetchOffLineRewardView();
    void onEnter() override;
};
